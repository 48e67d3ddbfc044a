// Local caches and settings. A key belongs to the player who is logged in, unless it is asked for as everybody's.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "lib/Json.h"

namespace KbeConfigConst {
inline std::string playerID;       // decimal; empty before the first login on this device
void LoadPlayerID();
void SavePlayerID(int id);
}  // namespace KbeConfigConst

namespace PlayerPrefabsUtil {
void SavePlayerData(const std::string& key, const std::string& content, bool usePlayerID = true);
std::string GetPlayerData(const std::string& key, bool usePlayerID = true);
void SavePlayerDataInt(const std::string& key, std::int32_t content, bool usePlayerID = true);
std::int32_t GetPlayerDataInt(const std::string& key, bool usePlayerID = true);
std::optional<Json> GetPlayerDataJsonObject(const std::string& key, bool usePlayerID = true);  // nothing when damaged or no object
bool HasPlayerDataKey(const std::string& key, bool usePlayerID = true);
void DeletePlayerDataKey(const std::string& key, bool usePlayerID = true);
void DeleteAll();                  // the saved platform login; everything else stays
}  // namespace PlayerPrefabsUtil
