/*
 * Keeps server time as a pair, the last time received and the clock reading at that moment, and
 * derives the present from both. Times from the login snapshot and from replies all pass through
 * SetNowTime, which corrects the timers, lets PassDay decide whether a day has ended, and tells
 * those who wait to go on. The tick and a return of focus only send the question; the listeners
 * registered in InitData take the answer. TimePlayerData works the same way for the play time and
 * the count of days.
 */
#include "core/GameTimeManager.h"

#include <cmath>

#include "core/ClientMessageConst.h"
#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "engine/Time.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr int reqNow = ProtocolConst::Client_Time_Start + 1, reqPlayTime = ProtocolConst::Client_Time_Start + 3, reqTotalDays = ProtocolConst::Client_Time_Start + 4;
// Server time at a reading of the real-time clock: it runs on by itself, also through a relogin.
std::int64_t serverTime = 0;
// Belongs to serverTime: both are set together, or the elapsed part in Now would be measured from
// the wrong moment.
double readAt = 0;
}  // namespace

std::int64_t GameTimeManager::Now() {
    if (!serverTime) return Time::DeviceMilliseconds() / 1000;
    // Only whole elapsed seconds count: a server time of 1000 read at 5.5 gives 1002 at 8.2, since
    // 2.7 is rounded down.
    return serverTime + static_cast<std::int64_t>(std::floor(Time::SinceStart() - readAt));
}
bool GameTimeManager::HasServerTime() { return serverTime != 0; }
void GameTimeManager::ForgetServerTime() { serverTime = 0; }
float GameTimeManager::GetMinSecond() {
    // With server time a second begins at the fraction of `readAt`, not of the device's clock, so
    // this returns to 0 just when Now moves on.
    const double seconds = serverTime ? Time::SinceStart() - readAt : static_cast<double>(Time::DeviceMilliseconds() % 1000) / 1000;
    return static_cast<float>(seconds - std::floor(seconds));
}
void GameTimeManager::StartTime(float customScale) { Time::SetScale(customScale); }

void GameTimeManager::InitData() {
    QEventSystem::GetInstance().Register(KbeConst::Client_Start + reqNow, this, [this](int, const Json& reply) {
        const std::int64_t now = GameManager::flag_ForceLocalTime ? DateUtils::GetNowTime() : MyJsonUtils::readLong(reply, "nowTime");
        // Has to be read before SetNowTime, which may move today_ on.
        const std::int64_t before = today_;
        // A refused request passes 0, which leaves the clock alone but still sends the message to
        // resume.
        SetNowTime(reply["state"].i32() == 1 ? now : 0, false);
        if (before != 0 && today_ > before) GameKbeManager::GetInstance().RefreshSnapshot();
    });
    QEventSystem::GetInstance().Register(KbeConst::Client_Start + ProtocolConst::Client_Time_Refresh, this, [](int, const Json& reply) {
        if (reply["state"].i32() != 1) return;
        Manager<PlayerDataManager>().ResetDayilyData();  // it is the next day there
        GameKbeManager::GetInstance().RefreshSnapshot();
    });
}

void GameTimeManager::TestCoverNowTime(int deltaDays) {
    const std::int64_t before = Now();
    const int former = std::exchange(DeltaDays, deltaDays);
    // Now already contains the former shift, and SetNowTime adds the new one, so the former is
    // taken off first. Going from 2 days to 3 moves the clock by one day, not by three.
    SetNowTime(before - former * DateUtils::Day, false);
    Log::Warning("GameTimeManager::TestCoverNowTime " + DateUtils::getFormatTime(before) + " -> " + DateUtils::getFormatTime(Now()));
}

// The day turns with the server's time alone: before its midnight the server still has yesterday's counts to tell. A second later all that
// begins at midnight has begun.
void GameTimeManager::_UpdateData() {
    // today_ + Day is the next midnight, and "<=" holds the question back until one second after
    // it. With no server time yet there is no day to end.
    if (today_ == 0 || Now() <= today_ + DateUtils::Day || asking_.Busy() || !GameKbeManager::GetInstance().IsConnected()) return;
    // The callback does nothing with the reply, which the listener from InitData handles. It only
    // carries what Take returned, and Busy keeps later ticks from asking again meanwhile.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", reqNow}}), this, [asking = asking_.Take()](const Json&) {}, nullptr, false);
}

void GameTimeManager::OnFocus(bool focused) {
    if (!focused || !isInit || !GameKbeManager::GetInstance().IsConnected()) return;
    // The pause is sent only when the request went out. Its counterpart is the resume at the end
    // of SetNowTime, which comes whether or not the reply holds a usable time.
    if (GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", reqNow}}), this, nullptr, nullptr, false))
        QEventSystem::GetInstance().Send(ClientMessageConst::GameMessage_PauseGameTime);
}

void GameTimeManager::ReadNowTime(const Json& snapshot, bool firstInit) { SetNowTime(MyJsonUtils::readLong(snapshot["timePlayerData"], "nowTime"), firstInit); }

// Whoever waits for the time goes on in any case.
void GameTimeManager::SetNowTime(std::int64_t now, bool isFirstInit) {
    if (now > 0) {
        now += DeltaDays * DateUtils::Day;
        serverTime = now;
        readAt = Time::SinceStart();
        isInit = true;
        // Elapsed time is worked out anew from the end time: with a total of 60, an end at 1060
        // and `now` at 1020, 20 seconds have passed. A timer that is over by then finishes at its
        // next UpdateTimer.
        for (auto& [id, timer] : allTimers) timer.RefreshCountDown(now);
        // Comes after the clock is set, so that whatever the daily reset calls already reads the
        // new time.
        PassDay(DateUtils::GetDayStart(now), isFirstInit);
    } else {
        Log::Warning("GameTimeManager: no time came, the clock runs on");
    }
    QEventSystem::GetInstance().Send(ClientMessageConst::GameMessage_ResumeGameTime);
}

// The first time of a session begins its day; only a later one ends it.
void GameTimeManager::PassDay(std::int64_t day, bool isFirstInit) {
    // A time from an earlier day neither resets anything nor moves today_ back; only the first
    // time of a session may do that.
    const bool passed = !isFirstInit && today_ != 0 && day > today_;
    if (isFirstInit || today_ == 0 || passed) today_ = day;
    if (!passed) return;
    Log::Info("Zuvo::Pass A day!");
    if (auto* players = FindManager<PlayerDataManager>()) players->ResetDayilyData();
}

Timer& GameTimeManager::SetNewTimer(int id, std::int64_t endTime) {
    const auto [place, isNew] = allTimers.try_emplace(id);
    // An end time already past gives a negative count-down, which the first UpdateTimer finishes.
    // The reset also sets the timer ticking, so a new one has to be paused after it.
    place->second.ResetTimerTime(endTime - Now(), endTime);
    if (isNew) place->second.PauseTimer();
    return place->second;
}
Timer* GameTimeManager::GetTimer(int id) {
    const auto found = allTimers.find(id);
    return found == allTimers.end() ? nullptr : &found->second;
}

void Timer::ResetTimerTime(std::int64_t countDown, std::int64_t endTime) {
    totalCountDown = countDown;
    EndTime = endTime;
    currentTime = 0;
    StartTimer();
}
// Leaves currentTime as it is: after a pause the timer goes on where it was, after StopTimer it
// runs its whole length again.
void Timer::StartTimer() {
    countDownFinish = false;
    isTicking = true;
}
void Timer::StopTimer() {
    currentTime = 0;
    countDownFinish = true;
    isTicking = false;
}
void Timer::UpdateTimer(float deltaTime) {
    if (!isTicking) return;
    currentTime += deltaTime;
    if (currentTime > static_cast<double>(totalCountDown)) StopTimer();
}
// Rounded up, so that 0.8 seconds left still show as 1 while the timer ticks. A paused timer gives
// 0 as well.
int Timer::secLeft() const { return isTicking ? static_cast<int>(std::ceil(static_cast<double>(totalCountDown) - currentTime)) : 0; }

std::string TimePlayerData::GetPlayerDataKey() const { return Const::Player_Prefs_Key_Time; }
void TimePlayerData::InitData() {
    QEventSystem::GetInstance().Register(KbeConst::Client_Start + reqPlayTime, this, [this](int, const Json& reply) {
        if (reply["state"].i32() >= 0) playTime = MyJsonUtils::readLong(reply, "playTime");
    });
    QEventSystem::GetInstance().Register(KbeConst::Client_Start + reqTotalDays, this, [this](int, const Json& reply) {
        if (reply["state"].i32() >= 0) totalDays = MyJsonUtils::readLong(reply, "totalDays");
    });
}
void TimePlayerData::ToWrite() {
    // Written as text, which readLong can parse as well as a number.
    PlayerPrefabsUtil::SavePlayerData(GetPlayerDataKey(), Json::object({{"totalDays", std::to_string(totalDays)}}).dump());
}
void TimePlayerData::ToRead(const Json& snapshot) {
    const Json& part = snapshot["timePlayerData"];
    totalDays = MyJsonUtils::readLong(part, "totalDays");
    registerTime = MyJsonUtils::readLong(part, "registerTime");
    lastLoginTime = MyJsonUtils::readLong(part, "lastLoginTime");
}
std::string TimePlayerData::GetFormatLastLoginTime() const { return DateUtils::getFormatTime(lastLoginTime); }
void TimePlayerData::ReqPlayTime(const Owner& owner, ReplyCall success, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", reqPlayTime}}), owner, std::move(success), std::move(fail));
}
void TimePlayerData::ReqTotalDays(const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Runs before `success` is moved into the request below, and gets an empty Json, so the
    // callback must take the days from totalDays and not from its argument.
    if (success && totalDays > 0) success(Json());
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", reqTotalDays}}), owner, std::move(success), std::move(fail));
}
