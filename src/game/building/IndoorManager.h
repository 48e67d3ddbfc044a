// Which room the hall shows, who sits there, and which parts of its furniture have changed since it was last looked at. The room and
// those parts are kept for the player.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "lib/Signal.h"

struct Building;

namespace IndoorManager {
std::string CurrentRoom();                    // the newest house's first room, until another of the player's is chosen
void SetCurrentRoom(const std::string& roomId);
const Building* GetCurrentBuilding();         // null while the player has none

constexpr int furniturePartCount = 9;         // parts from 0
bool IsFurnNeedRefresh(int part);             // it is shown with an animation
void SetFurnRefreshFlag(int part);
void ClearFurnRefreshFlag();

// The cat that the player is busy with, and what it eats: the hall, feeding and the cats' own pages share them.
inline int CatToInviteOrFeed = 0;
inline std::string CurFoodToFeed;
inline int GiftMaxIncrease = 0;

// --- seats of the room that is shown, from 0 ---
constexpr int noSeat = 100;
void RefreshCatsOnSeat(const std::string& roomId);
inline void RefreshRoomCats() { RefreshCatsOnSeat(CurrentRoom()); }
inline std::function<bool(int catId)> isAway = [](int) { return false; };  // on an adventure
inline Signal<> onSeats;
inline void RefreshSpawn() { onSeats.Raise(); }  // every seat looks again who has it
int FindSeatByCatId(int catId);               // or noSeat
int GetCatOnSeat(int seatId);                 // 0: nobody
inline bool HaveCatOnSeat(int seatId) { return GetCatOnSeat(seatId) != 0; }
std::vector<int> GetAllCatInDoor();
}  // namespace IndoorManager
