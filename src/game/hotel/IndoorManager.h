// Which room the hall shows, and which parts of its furniture have changed since it was last looked at. Both are kept for the player.
#pragma once
#include <string>

namespace IndoorManager {
std::string CurrentRoom();                    // the newest house's first room, until another of the player's is chosen
void SetCurrentRoom(const std::string& roomId);

constexpr int furniturePartCount = 9;         // parts from 0
bool IsFurnNeedRefresh(int part);             // it is shown with an animation
void SetFurnRefreshFlag(int part);
void ClearFurnRefreshFlag();
}  // namespace IndoorManager
