// The game clock: server time once the login has brought it, the device's before. And what the server knows of the player's days.
#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "core/BaseManager.h"
#include "lib/Json.h"
#include "lib/Lock.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

// A count-down that the clock keeps by id. Its owner moves it on every frame; each new server time puts it right again, so that
// time in the background counts too.
class Timer : public Living {
public:
    void ResetTimerTime(std::int64_t countDown, std::int64_t endTime);  // whole, and ticking
    void StartTimer();
    void StopTimer();
    void PauseTimer() { isTicking = false; }
    void ContinueTimer() { isTicking = true; }
    void UpdateTimer(float deltaTime);
    void RefreshCountDown(std::int64_t now) { currentTime = static_cast<double>(totalCountDown - (EndTime - now)); }
    bool IsTimerTicking() const { return isTicking; }
    bool IsFinished() const { return countDownFinish; }
    int secLeft() const;                      // 0 when it does not tick
    int GetCountDown() const { return static_cast<int>(totalCountDown); }

private:
    std::int64_t totalCountDown = 0, EndTime = 0;
    double currentTime = 0;
    bool isTicking = false, countDownFinish = false;
};

class GameTimeManager : public BaseMonoManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::Time;
    void InitData() override;                 // after the login: listens for the time's replies
    void _UpdateData() override;              // asks for the time at midnight
    void OnFocus(bool focused) override;      // asks for the time again
    static std::int64_t Now();                // Unix seconds
    static float GetMinSecond();              // how much of the current second has passed, from 0 to 1
    static bool HasServerTime();
    static void ForgetServerTime();           // at the start of the program

    // The snapshot's time. A missing or empty one leaves the clock running as it was.
    void ReadNowTime(const Json& snapshot, bool firstInit);
    static inline int DeltaDays = 0;          // for trying things out: every server time is moved by so many days
    void TestCoverNowTime(int deltaDays);     // from now on
    static void StartTime(float customScale); // how fast the game runs

    // A new one waits for StartTimer; a known one starts afresh.
    Timer& SetNewTimer(int id, std::int64_t endTime);
    Timer& SetNewTimerFor(int id, int seconds) { return SetNewTimer(id, Now() + seconds); }
    Timer* GetTimer(int id);                  // null when there is none

private:
    void SetNowTime(std::int64_t now, bool isFirstInit);
    void PassDay(std::int64_t day, bool isFirstInit);
    std::map<int, Timer> allTimers;
    std::int64_t today_ = 0;                  // start of the day of the last server time; 0: none yet
    Lock asking_;                             // whether the new day has begun
    bool isInit = false;
};

class TimePlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Time;
    std::int64_t playTime = 0;                // seconds, as of the last ReqPlayTime
    std::int64_t totalDays = 0, registerTime = 0, lastLoginTime = 0;

    std::string GetPlayerDataKey() const override;
    void InitData() override;
    void ToWrite() override;
    void ToRead(const Json& snapshot) override;
    std::int64_t GetNowPlayTimeHour() const { return playTime / 3600; }
    std::string GetFormatLastLoginTime() const;
    void ReqPlayTime(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    // `success` runs at once when the days are known, and again with the reply.
    void ReqTotalDays(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
};
