// Local caches and settings. A key belongs to the player who is logged in, unless it is asked for as everybody's.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "lib/Json.h"
#include "net/KbeConfigConst.h"

namespace PlayerPrefabsUtil {
void SavePlayerData(const std::string& key, const std::string& content, bool usePlayerID = true);
std::string GetPlayerData(const std::string& key, bool usePlayerID = true);
void SavePlayerDataInt(const std::string& key, std::int32_t content, bool usePlayerID = true);
std::int32_t GetPlayerDataInt(const std::string& key, bool usePlayerID = true);
// Nothing when the text is damaged or no object.
std::optional<Json> GetPlayerDataJsonObject(const std::string& key, bool usePlayerID = true);
bool HasPlayerDataKey(const std::string& key, bool usePlayerID = true);
void DeletePlayerDataKey(const std::string& key, bool usePlayerID = true);
// Short names under one key: what has been paid and goes on. Written with whatever is written next, so that a mark and what it stands for are on disk together.
bool IsMarked(const std::string& key, const std::string& name);
void Mark(const std::string& key, const std::string& name, bool isOn);
bool StandsOnlyHere(const std::string& storedKey);  // of any player: no server knows what is lost with it
void DeleteAll();                  // the saved platform login; everything else stays
}  // namespace PlayerPrefabsUtil
