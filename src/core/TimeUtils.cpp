/*
 * Runs callbacks on a period, after a delay or once, driven by one Frame call per frame. Frame
 * works out the time spent in the background, drops timers whose owner is gone, and passes the
 * others to Tick, which turns time into a count of periods; Beat then delivers that count and ends
 * timers that are used up or have failed. Timers are held by shared pointers, since a callback may
 * remove any timer, its own included, while it runs. Callbacks run inside Frame, or inside the
 * call that starts or completes a timer.
 */
#include "core/TimeUtils.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "engine/Time.h"
#include "lib/Log.h"

namespace {
// The loop in Tick stops once the count has passed this, so one call gets at most 101 periods. The
// rest of the time stays in nowTime for later frames.
constexpr int callCountMaxSize = 100;
constexpr double longestFrame = 10;  // seconds, while something loads
}

struct TimeUtils::MyInterval {
    std::string key;
    Owner owner;
    std::function<void(int)> fun;
    Options options;
    float nowTime = 0;        // not yet turned into periods
    double lastRealTime = 0;
    // Periods delivered so far, compared with options.loopNum.
    int nowLoopNum = 0;
    // `idle` marks a timer whose only call was made at once by Start: it stays in the list, so
    // that its key can still restart it, but Tick skips it.
    bool delaying = false, isPause = false, idle = false;
};

TimeUtils& TimeUtils::GetInstance() {
    static TimeUtils service;
    return service;
}

std::string TimeUtils::AddInterval(const Owner& owner, std::function<void(int)> fun, Options options) {
    const std::string key = "interval_" + std::to_string(intervalKey++);
    const auto interval = std::make_shared<MyInterval>(MyInterval{key, owner, std::move(fun), std::move(options)});
    // Listed before Start, because a delay of -1 makes Start run the callback, which may already
    // look at the list.
    intervalList[key] = interval;
    try {
        Start(*interval);
    } catch (...) {  // its first call failed, and nobody gets the key
        RemoveInterval(key);
        throw;
    }
    return key;
}

// With loopNum 1, Beat removes the timer at its first call, so the count is of no use to `fun`.
std::string TimeUtils::AddOnceInterval(const Owner& owner, std::function<void()> fun, float time, Options options) {
    options.time = time;
    options.loopNum = 1;
    return AddInterval(owner, [fun = std::move(fun)](int) { fun(); }, std::move(options));
}

std::string TimeUtils::AddUpdateInterval(const Owner& owner, std::function<void(float)> fun, float updateTime, float updateDelTime, Options options) {
    options.time = updateDelTime;
    options.loopNum = 0;
    const bool realTime = options.isIgnoreTimeScale;
    // The callback must know its own key to remove itself, but the key exists only after
    // AddInterval returns; the shared string is filled in then.
    const auto key = std::make_shared<std::string>();
    *key = AddInterval(owner, [=, this, elapsed = 0.0f, start = Time::SinceStart()](int count) mutable {
        if (updateDelTime != 0) elapsed += updateDelTime * static_cast<float>(count);
        else if (realTime) elapsed = static_cast<float>(Time::SinceStart() - start);
        else elapsed += Time::Delta() * static_cast<float>(count);
        // With updateTime 1 and updateDelTime 0.3 `fun` gets about 0.3, 0.6, 0.9 and then 1: the
        // overshoot is cut off. The timer is removed before that last call.
        if (elapsed >= updateTime) {
            elapsed = updateTime;
            RemoveInterval(*key);
        }
        fun(elapsed);
    }, std::move(options));
    return *key;
}

void TimeUtils::Start(MyInterval& interval) {
    interval.nowTime = 0;
    interval.nowLoopNum = 0;
    interval.lastRealTime = Time::SinceStart();
    interval.delaying = interval.options.delay > 0;
    interval.isPause = false;
    interval.idle = false;
    // -1 counts as the first period: with loopNum 3, two more follow after this call. The fields
    // are set before `fun` runs, so a callback that resets the timer isn't overwritten afterwards.
    if (interval.options.delay != -1) return;
    interval.nowLoopNum = 1;
    interval.idle = interval.options.loopNum == 1;
    interval.fun(1);
}

TimeUtils::IntervalPtr TimeUtils::Find(const std::string& key) const {
    const auto found = intervalList.find(key);
    return found == intervalList.end() ? nullptr : found->second;
}

// What a callback holds may come back here when it is let go: they are destroyed after the list is in order.
template <class Test>
void TimeUtils::Drop(Test test) {
    std::vector<IntervalPtr> ended;
    std::erase_if(intervalList, [&](const auto& entry) {
        if (test(*entry.second)) ended.push_back(entry.second);
        // True just when the line above has stored this entry, so the test runs once per timer.
        return !ended.empty() && ended.back() == entry.second;
    });
}
// Extracting keeps the entry alive until the function ends, so its callback is destroyed when the
// map is whole again.
void TimeUtils::RemoveInterval(const std::string& key) { const auto ended = intervalList.extract(key); }
void TimeUtils::RemoveInterval(const Owner& owner) {
    Drop([&](const MyInterval& interval) { return interval.owner.Identity() == owner.Identity(); });
}
// One call, however many periods were left. The local pointer keeps the callback alive after the
// removal.
void TimeUtils::QuickCompleteAndRemoveInterval(const std::string& key) {
    const IntervalPtr interval = Find(key);
    if (!interval) return;
    RemoveInterval(key);
    interval->fun(1);
}
void TimeUtils::ResetInterval(const std::string& key, float time, int loopNum, float delay) {
    const IntervalPtr interval = Find(key);
    if (!interval) return;
    // The two flags go back to false and only errCall is kept, so a real-time timer becomes a
    // game-time one.
    interval->options = {time, loopNum, delay, false, false, interval->options.errCall};
    Start(*interval);
}
void TimeUtils::RestartInterval(const std::string& key) {
    if (const IntervalPtr interval = Find(key)) Start(*interval);
}
void TimeUtils::PasueInterval(const std::string& key) {
    if (const IntervalPtr interval = Find(key)) interval->isPause = true;
}
void TimeUtils::ContinueInterval(const std::string& key) {
    if (const IntervalPtr interval = Find(key)) interval->isPause = false;
}
void TimeUtils::PauseAllInterval() {
    for (const auto& [key, interval] : intervalList) interval->isPause = true;
}
void TimeUtils::ContinueAllInterval() {
    for (const auto& [key, interval] : intervalList) interval->isPause = false;
}

// Never ends by itself, and the first call comes after one full wait.
Routine TimeUtils::setLoopInterval(float time, std::function<void()> Call) {
    for (;;) {
        co_await Seconds(time);
        Call();
    }
}

void TimeUtils::Frame() {
    OffLineTime = TakeOffLineTime();
    Drop([](const MyInterval& interval) { return !interval.owner.Alive(); });
    // Callbacks may change the list, so a copy is walked. A timer added meanwhile waits for the
    // next frame, and one removed meanwhile is skipped by the check below. The order is that of
    // the keys as text: "interval_10" runs before "interval_2".
    std::vector<IntervalPtr> current;
    for (const auto& [key, interval] : intervalList) current.push_back(interval);
    for (const IntervalPtr& interval : current)
        if (Find(interval->key) == interval && interval->owner.Alive()) Tick(*interval);
}

// A slow frame is caught up in one call with a count. A period is over only when more than its time has passed.
void TimeUtils::Tick(MyInterval& interval) {
    if (interval.isPause || interval.idle) return;
    float passed = Time::Delta(), away = interval.options.isIgnoreOffLine ? 0 : OffLineTime;
    if (interval.options.isIgnoreTimeScale) {  // the real-time clock has counted the background already
        passed = static_cast<float>(Time::SinceStart() - interval.lastRealTime);
        interval.lastRealTime = Time::SinceStart();
        // If 30.02 seconds passed and 30 of them were in the background, -30 leaves 0.02.
        away = interval.options.isIgnoreOffLine ? -std::min(OffLineTime, passed) : 0;
    }
    // When game time stands still nothing is added. A period of 0 would also make the loop below
    // spin to its cap.
    if (passed == 0) return;
    interval.nowTime += passed + away;
    if (interval.delaying) {
        if (interval.nowTime <= interval.options.delay) return;
        interval.delaying = false;
        interval.nowTime = 0;  // the period starts in the next frame
        return;
    }
    // A timer that runs once a frame takes the frame itself as its period. As the comparison is
    // strict, its first call comes in the second frame.
    const float period = interval.options.time != 0 ? interval.options.time : passed;
    int count = 0;
    while (interval.nowTime > period && count <= callCountMaxSize) {
        interval.nowTime -= period;
        ++count;
    }
    if (count > callCountMaxSize)
        Log::Warning("TimeUtilsUpdateTimer::Update CallCount(" + std::to_string(count) + ") > callCountMaxSize(" + std::to_string(callCountMaxSize) + ")");
    if (count > 0) Beat(interval, count);
}

void TimeUtils::Beat(MyInterval& interval, int count) {
    const int limit = interval.options.loopNum;
    // With a limit of 3, 1 delivered and 5 due, the callback gets 2, never more than were asked
    // for.
    if (limit > 0 && interval.nowLoopNum + count >= limit) {
        RemoveInterval(interval.key);  // first: the callback may look for it, or register it anew
        count = limit - interval.nowLoopNum;
        interval.nowLoopNum = limit;
    } else if (limit > 0) {
        interval.nowLoopNum += count;
    }
    try {
        interval.fun(count);
    } catch (const std::exception& error) {
        Log::Warning("TimeUtils 发生错误！注意当对象删除时及时取消注册的计时器 key:" + interval.key + " err:" + error.what());
        if (interval.options.errCall) interval.options.errCall(error.what());
        // A failing callback would fail again each period, so its timer ends. If it was removed
        // above, this does nothing.
        RemoveInterval(interval.key);
    }
}

void TimeUtils::OnFocus(bool focused) {
    if (focused && away) returned = true;
    away = !focused;
}

// Whole seconds that no frame has brought. A window may lose the focus and run on: that time has been counted already. And a device
// may sleep without taking the focus away.
// Measured on the real-time clock, since the device's calendar clock can be set meanwhile.
float TimeUtils::TakeOffLineTime() {
    const double now = Time::SinceStart();
    const double missed = std::floor(now - lastFrame - Time::UnscaledDelta());
    lastFrame = now;
    // The flag is cleared whatever the outcome. A gap of 8 seconds counts only after a return of
    // the focus, one of 12 seconds counts anyway.
    return (std::exchange(returned, false) && missed > 0) || missed > longestFrame ? static_cast<float>(missed) : 0;
}
