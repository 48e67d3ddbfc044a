/*
 * Keeps the selected room and the set of changed furniture parts in the player's saved data.
 * Nothing is cached here: each question reads the store, and each change is written back at once.
 */
#include "game/hotel/IndoorManager.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "game/hotel/RoomsData.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
int Flags() {
    const auto saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(Const::Player_Prefs_Key_FurnitureRefreshData);
    return saved ? (*saved)["FurnitureRefreshData"].i32() : 0;
}
void SaveFlags(int flags) {
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_FurnitureRefreshData, Json::object({{"FurnitureRefreshData", flags}}).dump());
}
}  // namespace

std::string IndoorManager::CurrentRoom() {
    const auto* rooms = GameManager::GetPlayerData<RoomsData>(PlayerDataKind::Room);
    const std::string saved = PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefs_Key_SelectRoom);
    // With 4 houses, a saved id that RoomsData doesn't know gives "4_1".
    return rooms->GetRoomInfo(saved) ? saved : std::to_string(rooms->GetBuildingCount()) + "_1";
}
void IndoorManager::SetCurrentRoom(const std::string& roomId) { PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_SelectRoom, roomId); }

bool IndoorManager::IsFurnNeedRefresh(int part) { return Flags() >> part & 1; }
// One bit for each part: marking part 3 turns flags of 1 into 9, and part 0 stays marked.
void IndoorManager::SetFurnRefreshFlag(int part) { SaveFlags(Flags() | 1 << part); }
void IndoorManager::ClearFurnRefreshFlag() { SaveFlags(0); }
