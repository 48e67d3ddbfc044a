// The interval timers of the whole client. A timer belongs to its owner and ends with it; its key pauses, restarts or removes it.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/Routine.h"
#include "lib/Life.h"

struct IntervalOptions {
    float time = 0;                  // the period; 0: once a frame
    int loopNum = 0;                 // periods to deliver; below 1: no limit
    float delay = 0;                 // before the first period; exactly -1: one call at once
    bool isIgnoreOffLine = false;    // time in the background does not count
    bool isIgnoreTimeScale = false;  // real time
    std::function<void(const std::string& error)> errCall = nullptr;
};

class TimeUtils {
public:
    using Options = IntervalOptions;
    static TimeUtils& GetInstance();

    // `fun` gets the number of periods that have passed since its last call.
    std::string AddInterval(const Owner& owner, std::function<void(int)> fun, Options options = {});
    std::string AddOnceInterval(const Owner& owner, std::function<void()> fun, float time, Options options = {});
    // `fun` gets the seconds since the start, on each `updateDelTime` (0: each frame), and once exactly `updateTime` at the end.
    std::string AddUpdateInterval(const Owner& owner, std::function<void(float)> fun, float updateTime, float updateDelTime = 0, Options options = {});

    void RemoveInterval(const std::string& key);
    void RemoveInterval(const Owner& owner);
    void QuickCompleteAndRemoveInterval(const std::string& key);
    void ResetInterval(const std::string& key, float time = 0, int loopNum = 0, float delay = 0);
    void RestartInterval(const std::string& key);
    void PasueInterval(const std::string& key);
    void ContinueInterval(const std::string& key);
    void PauseAllInterval();
    void ContinueAllInterval();
    bool Contains(const std::string& key) const { return intervalList.contains(key); }
    std::size_t Count() const { return intervalList.size(); }

    // For a caller who starts and stops it: calls again and again, each `time` seconds of game time.
    static Routine setLoopInterval(float time, std::function<void()> Call);

    void Frame();               // by the application object, every frame
    void OnFocus(bool focused);

private:
    struct MyInterval;
    using IntervalPtr = std::shared_ptr<MyInterval>;
    IntervalPtr Find(const std::string& key) const;
    template <class Test>
    void Drop(Test test);
    void Start(MyInterval& interval);
    void Tick(MyInterval& interval);
    void Beat(MyInterval& interval, int count);
    float TakeOffLineTime();

    std::map<std::string, IntervalPtr> intervalList;
    int intervalKey = 0;        // never starts again: keys are unique for the whole run
    bool away = false, returned = false;  // the player's attention: lost; back since the last frame
    double lastFrame = 0;       // real time
    float OffLineTime = 0;      // what this frame adds for a stay in the background
};
