// The forms that the player's local data has had, release by release, and the steps that bring older data up to date.
#pragma once
#include <string>

namespace VersionManager {
std::string GetPlayerVersion();         // of the data as last saved; the newest when there is none
std::string GetNewestVersion();         // "2_8_7"
std::string GetNewestVersionByPack();   // "2.8.7": the client's version, as players see it
int GetVersionIndex(const std::string& version);  // -1: none of ours
bool IsNewestVersion();
void SaveNewestVersion();
void CheckAndUpgrade();                 // after the login, before the player's caches are read
}  // namespace VersionManager
