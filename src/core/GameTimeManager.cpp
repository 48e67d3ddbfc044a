#include "core/GameTimeManager.h"

#include <cmath>

#include "core/ClientMessageConst.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "engine/Time.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerDataManager.h"

namespace {
constexpr int reqNow = 3401;
// Server time at a reading of the real-time clock: it runs on by itself, also through a relogin.
std::int64_t serverTime = 0;
double readAt = 0;
}  // namespace

std::int64_t GameTimeManager::Now() {
    if (!serverTime) return Time::DeviceMilliseconds() / 1000;
    return serverTime + static_cast<std::int64_t>(std::floor(Time::SinceStart() - readAt));
}
bool GameTimeManager::HasServerTime() { return serverTime != 0; }
void GameTimeManager::ForgetServerTime() { serverTime = 0; }
int GameTimeManager::DeltaDays(std::int64_t from) { return static_cast<int>((DateUtils::GetDayStart(Now()) - DateUtils::GetDayStart(from)) / DateUtils::Day); }

void GameTimeManager::InitData() {
    QEventSystem::GetInstance().Register(reqNow, this, [this](int, const Json& reply) {
        if (reply["state"].i32() == 1) SetNowTime(MyJsonUtils::readLong(reply, "nowTime"), false);
    });
}

void GameTimeManager::OnFocus(bool focused) {
    auto* session = GameManager::GetInstance().GetBaseManager<GameKbeManager>(BaseManagerKind::GameKbe);
    if (!focused || !isInit || !session || !session->IsConnected()) return;
    QEventSystem::GetInstance().Send(ClientMessageConst::GameMessage_PauseGameTime);
    session->ReqCommonMsgWithKey(Json::object({{"type", 1401}}), this, nullptr, nullptr, false);
}

void GameTimeManager::ReadNowTime(const Json& snapshot, bool firstInit) { SetNowTime(MyJsonUtils::readLong(snapshot["timePlayerData"], "nowTime"), firstInit); }

void GameTimeManager::SetNowTime(std::int64_t now, bool isFirstInit) {
    if (now <= 0) return Log::Warning("GameTimeManager: no time came, the clock runs on");
    serverTime = now;
    readAt = Time::SinceStart();
    isInit = true;
    const std::int64_t day = DateUtils::GetDayStart(now);
    const bool passed = !isFirstInit && day > today_;
    if (isFirstInit || passed) today_ = day;
    if (passed) {
        Log::Info("Zuvo::Pass A day!");
        if (auto* players = GameManager::GetInstance().GetBaseManager<PlayerDataManager>(BaseManagerKind::PlayerData)) players->ResetDayilyData();
    }
    QEventSystem::GetInstance().Send(ClientMessageConst::GameMessage_ResumeGameTime);
}
