/*
 * Finds houses by slot or cat, and keeps small notes on the device through PlayerPrefabsUtil. The
 * notes are strings under keys built from a prefix and one or two numbers, so that houses and cats
 * don't overwrite each other's. Reading and writing share the same key builders, which have to
 * stay in step.
 */
#include "game/cathouse/CatHouses.h"

#include <algorithm>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
std::string Key(const std::string& prefix, int first, int second) { return prefix + "_" + std::to_string(first) + "_" + std::to_string(second); }
std::string FirstVisitKey(int index) { return std::string(Const::Player_Prefab_CathouseFirstVisit) + "_" + std::to_string(index); }
}  // namespace

CatHouseData* CatHouses::NowCatHouseData() const {
    // The cast turns a negative index into a huge one, so the single comparison below rejects it
    // as well.
    const auto slot = static_cast<std::size_t>(nowCatHouseIndex);
    return slot < catHouses.size() ? catHouses[slot].get() : nullptr;
}
CatHouseData* CatHouses::GetHouseDataByCatId(int catId) const {
    // Slots may be null where nothing is built, hence the test before catId is read.
    const auto house = std::find_if(catHouses.begin(), catHouses.end(), [&](const auto& one) { return one && one->catId == catId; });
    return house == catHouses.end() ? nullptr : house->get();
}
int CatHouses::FinishedVal(CatHouseLoader::SpEventRwd::ReqType type) const {
    // Looks up without inserting; a type that has no entry counts as 0.
    const auto value = spEventFinishedVal.find(type);
    return value == spEventFinishedVal.end() ? 0 : value->second;
}

bool CatHouses::AwaitsFirstVisit(int index) { return PlayerPrefabsUtil::GetPlayerDataInt(FirstVisitKey(index)) == 1; }
void CatHouses::SetAwaitsFirstVisit(int index, bool awaits) { PlayerPrefabsUtil::SavePlayerData(FirstVisitKey(index), awaits ? "1" : ""); }

std::string CatHouses::GetDailyEventKey(CHstoryTriggerType keyType, int index) {
    return Key(Const::Player_Prefab_CathouseDailyEvent, index, static_cast<int>(keyType));
}
void CatHouses::SetDailyEventKey(CHstoryTriggerType keyType, int index) {
    PlayerPrefabsUtil::SavePlayerData(GetDailyEventKey(keyType, index), std::to_string(DateUtils::GetNowTimeUnix()));
}
// The time itself is stored, so the note lapses when the day changes and needs no clearing.
bool CatHouses::WasToldToday(CHstoryTriggerType keyType, int index) {
    const std::string time = PlayerPrefabsUtil::GetPlayerData(GetDailyEventKey(keyType, index));
    return !time.empty() && DateUtils::IsToday(std::strtoll(time.c_str(), nullptr, 10));
}

// Overwrites info in either case; it is left empty when the result is false.
bool CatHouses::GetFavorEventInfo(CHactionType favorType, int catId, std::string& info) {
    info = PlayerPrefabsUtil::GetPlayerData(Key(Const::Player_Prefab_CathouseFavorEvent, catId, static_cast<int>(favorType)));
    return !info.empty();
}
void CatHouses::SetFavorEventInfo(CHactionType favorType, int catId, const std::string& info) {
    PlayerPrefabsUtil::SavePlayerData(Key(Const::Player_Prefab_CathouseFavorEvent, catId, static_cast<int>(favorType)), info);
}
