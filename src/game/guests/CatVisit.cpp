/*
 * Keeps a cat's visit in the player's stored data and moves it from step to step. Start stores a
 * fresh visit, Read brings it back, and Leave and CheckMessage save each step at once. Running out
 * of time changes no step by itself: IsVisitorLeave only compares the clock, and Leave has to be
 * called.
 */
#include "game/guests/CatVisit.h"

#include <cstdio>
#include <cstdlib>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr const char* idKey = "Player_Prefs_Key_VisitorCatId";
}  // namespace

CatVisit CatVisit::Read() {
    // Without a stored time or step, the defaults stay: nobody is here.
    CatVisit visit;
    if (const std::string time = PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefab_VisitorCatLeaveTime); !time.empty()) visit.leaveTime = std::atoll(time.c_str());
    if (PlayerPrefabsUtil::HasPlayerDataKey(Const::Player_Prefab_VisitorCatStep)) visit.visitorStep = PlayerPrefabsUtil::GetPlayerDataInt(Const::Player_Prefab_VisitorCatStep);
    visit.catId = PlayerPrefabsUtil::GetPlayerDataInt(idKey);
    return visit;
}
void CatVisit::Save() const {
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefab_VisitorCatLeaveTime, std::to_string(leaveTime));
    PlayerPrefabsUtil::SavePlayerDataInt(Const::Player_Prefab_VisitorCatStep, visitorStep);
    PlayerPrefabsUtil::SavePlayerDataInt(idKey, catId);
}
void CatVisit::Start(int catId) {
    CatVisit visit;
    visit.catId = catId;
    visit.leaveTime = DateUtils::AddSec(visitTime);
    visit.visitorStep = Visiting;
    // Without a cat nothing is written, and a visit stored earlier stays.
    if (catId > 0) visit.Save();
}
void CatVisit::Leave() {
    leaveTime = -1;
    // Only a running visit leaves a message, so leaving again after it was read brings none back.
    if (visitorStep == Visiting) visitorStep = MessageWaits;
    Save();
}
void CatVisit::CheckMessage() {
    visitorStep = None;
    Save();
}
bool CatVisit::IsVisitorLeave() const { return leaveTime < DateUtils::GetNowTimeUnix(); }
std::string CatVisit::GetLeftTime() const {
    const int left = static_cast<int>(leaveTime - DateUtils::GetNowTimeUnix());
    if (left <= 0) return "拜拜啦~";
    char text[40];
    // 125 seconds read as 2:05.
    std::snprintf(text, sizeof text, "拜访中 %d:%02d", left / 60, left % 60);
    return text;
}
