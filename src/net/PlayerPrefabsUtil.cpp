#include "net/PlayerPrefabsUtil.h"

#include "core/Const.h"
#include "engine/Preferences.h"
#include "lib/Log.h"

namespace {
constexpr const char* lastPlayer = "SaveLocalPlayerID";
std::string Stored(const std::string& key, bool usePlayerID) { return usePlayerID ? KbeConfigConst::playerID + "_" + key : key; }
}  // namespace

void KbeConfigConst::LoadPlayerID() { playerID = Preferences::GetText(lastPlayer); }
void KbeConfigConst::SavePlayerID(int id) {
    playerID = std::to_string(id);
    Preferences::SetText(lastPlayer, playerID);
}

void PlayerPrefabsUtil::SavePlayerData(const std::string& key, const std::string& content, bool own) { Preferences::SetText(Stored(key, own), content); }
std::string PlayerPrefabsUtil::GetPlayerData(const std::string& key, bool own) { return Preferences::GetText(Stored(key, own)); }
void PlayerPrefabsUtil::SavePlayerDataInt(const std::string& key, std::int32_t content, bool own) { Preferences::SetInt(Stored(key, own), content); }
std::int32_t PlayerPrefabsUtil::GetPlayerDataInt(const std::string& key, bool own) { return Preferences::GetInt(Stored(key, own)); }
std::optional<Json> PlayerPrefabsUtil::GetPlayerDataJsonObject(const std::string& key, bool own) {
    const std::string text = GetPlayerData(key, own);
    if (text.empty()) return std::nullopt;
    try {
        Json value = Json::parse(text);
        if (value.isObject()) return value;
    } catch (const Json::ParseError&) {
        Log::Warning("PlayerPrefabsUtil: " + key + " is damaged");
    }
    return std::nullopt;
}
bool PlayerPrefabsUtil::HasPlayerDataKey(const std::string& key, bool own) { return Preferences::Has(Stored(key, own)); }
void PlayerPrefabsUtil::DeletePlayerDataKey(const std::string& key, bool own) {
    Preferences::Delete(Stored(key, own));
    Preferences::Save();
}
void PlayerPrefabsUtil::DeleteAll() { DeletePlayerDataKey(Const::Player_Prefs_Key_Login, false); }
