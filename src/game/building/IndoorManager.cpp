/*
 * Reads the chosen room and the changed parts from the player's saved data at each call, and keeps
 * only the seats in memory. Those are a snapshot: the lookups by cat and by seat answer from the
 * last RefreshCatsOnSeat, which has to run again when the room or its cats change.
 */
#include "game/building/IndoorManager.h"

#include <algorithm>
#include <map>

#include "core/Const.h"
#include "core/GameManager.h"
#include "game/building/RoomsData.h"
#include "game/cats/PlayerCatsData.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
std::map<int, int> seats;                     // by cat

int Flags() {
    const auto saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(Const::Player_Prefs_Key_FurnitureRefreshData);
    return saved ? (*saved)["FurnitureRefreshData"].i32() : 0;
}
void SaveFlags(int flags) {
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_FurnitureRefreshData, Json::object({{"FurnitureRefreshData", flags}}).dump());
}
}  // namespace

std::string IndoorManager::CurrentRoom() {
    const std::string saved = PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefs_Key_SelectRoom);
    // A saved room counts only if the player has it. Otherwise a building count of 3 gives "3_1".
    return Data<RoomsData>().GetRoomInfo(saved) ? saved : std::to_string(Data<RoomsData>().GetBuildingCount()) + "_1";
}
void IndoorManager::SetCurrentRoom(const std::string& roomId) { PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_SelectRoom, roomId); }
const Building* IndoorManager::GetCurrentBuilding() { return Data<RoomsData>().GetBuilding(RoomsData::GetBuildingIdByRoom(CurrentRoom())); }

bool IndoorManager::IsFurnNeedRefresh(int part) { return Flags() >> part & 1; }
// One bit for each part: flags for parts 0 and 2 make 1 + 4 = 5, and 5 >> 2 & 1 finds part 2
// again.
void IndoorManager::SetFurnRefreshFlag(int part) { SaveFlags(Flags() | 1 << part); }
void IndoorManager::ClearFurnRefreshFlag() { SaveFlags(0); }

void IndoorManager::RefreshCatsOnSeat(const std::string& roomId) {
    seats.clear();
    const std::vector<int>* cats = Data<RoomsData>().GetCatInRoom(roomId);
    if (!cats) return;
    auto& all = Data<PlayerCatsData>();
    for (const int catId : *cats) {
        if (isAway(catId)) continue;
        // Gives out seats for the whole house, so the cat is looked up once more below. One that
        // still has none is left out.
        if (!all.GetSeatIdByCat.contains(catId)) all.InitAllCatsSeatsInBuilding(RoomsData::GetBuildingIdByRoom(roomId));
        // Cat 0 must not get in, because GetCatOnSeat returns 0 for an empty seat.
        if (const auto seat = all.GetSeatIdByCat.find(catId); catId && seat != all.GetSeatIdByCat.end()) seats.emplace(catId, seat->second);
    }
}

int IndoorManager::FindSeatByCatId(int catId) {
    const auto found = seats.find(catId);
    return found == seats.end() ? noSeat : found->second;
}
int IndoorManager::GetCatOnSeat(int seatId) {
    const auto found = std::find_if(seats.begin(), seats.end(), [&](const auto& seat) { return seat.second == seatId; });
    return found == seats.end() ? 0 : found->first;
}
std::vector<int> IndoorManager::GetAllCatInDoor() {
    std::vector<int> cats;
    for (const auto& [catId, seat] : seats) cats.push_back(catId);
    return cats;
}
