/*
 * Reads and writes small texts and numbers in Preferences, under keys that carry the player's id
 * unless the caller asks for a shared one. Keys given by callers go through Stored, so a reader
 * must pass the same usePlayerID as the writer, or it looks at another entry. Two further forms
 * stand on the plain texts: a Json object, and a comma-separated set of names.
 */
#include "net/PlayerPrefabsUtil.h"

#include <algorithm>

#include "core/Const.h"
#include "core/MyStringUtil.h"
#include "engine/Preferences.h"
#include "lib/Log.h"

namespace {
// With playerID 42 the key Abc becomes 42_Abc. StandsOnlyHere cuts at the first underscore, so the
// form of this prefix must change in both places together.
std::string Stored(const std::string& key, bool usePlayerID) { return usePlayerID ? KbeConfigConst::playerID + "_" + key : key; }

// Keys and numbers only: among the texts is the platform login with its token.
void Note(const std::string& operation, const std::string& key, bool usePlayerID, const std::string& more = "") {
    Log::Info("PlayerPrefabsUtil::" + operation + (usePlayerID ? " tKey:" : " key:") + Stored(key, usePlayerID) + more);
}
}  // namespace

void PlayerPrefabsUtil::SavePlayerData(const std::string& key, const std::string& content, bool usePlayerID) {
    Note("SavePlayerData", key, usePlayerID);
    Preferences::SetText(Stored(key, usePlayerID), content);
}
std::string PlayerPrefabsUtil::GetPlayerData(const std::string& key, bool usePlayerID) {
    Note("GetPlayerData", key, usePlayerID);
    return Preferences::GetText(Stored(key, usePlayerID));
}

void PlayerPrefabsUtil::SavePlayerDataInt(const std::string& key, std::int32_t content, bool usePlayerID) {
    Note("SavePlayerDataInt", key, usePlayerID, " content:" + std::to_string(content));
    Preferences::SetInt(Stored(key, usePlayerID), content);
}
std::int32_t PlayerPrefabsUtil::GetPlayerDataInt(const std::string& key, bool usePlayerID) {
    const std::int32_t content = Preferences::GetInt(Stored(key, usePlayerID));
    Note("GetPlayerDataInt", key, usePlayerID, usePlayerID ? "" : " content:" + std::to_string(content));
    return content;
}

std::optional<Json> PlayerPrefabsUtil::GetPlayerDataJsonObject(const std::string& key, bool usePlayerID) {
    const std::string text = GetPlayerData(key, usePlayerID);
    if (text.empty()) return std::nullopt;
    try {
        Json value = Json::parse(text);
        // Valid Json that is an array or a bare number falls through to nullopt without a warning;
        // only text that can't be parsed is reported as damaged.
        if (value.isObject()) return value;
    } catch (const Json::ParseError&) {
        Log::Warning("PlayerPrefabsUtil: " + key + " is damaged");
    }
    return std::nullopt;
}

bool PlayerPrefabsUtil::HasPlayerDataKey(const std::string& key, bool usePlayerID) {
    return Preferences::Has(Stored(key, usePlayerID));
}
void PlayerPrefabsUtil::DeletePlayerDataKey(const std::string& key, bool usePlayerID) {
    Preferences::Delete(Stored(key, usePlayerID));
    Preferences::Save();
    Log::Info("PlayerPrefabsUtil::DeletePlayerDataKey tKey:" + Stored(key, usePlayerID));
}
// The commas around both the list and the name make only whole names match: in ab,c the name b is
// not found, since ,ab,c, has no ,b, in it. A name must therefore hold no comma itself.
bool PlayerPrefabsUtil::IsMarked(const std::string& key, const std::string& name) { return ("," + GetPlayerData(key) + ",").find("," + name + ",") != std::string::npos; }
// Rebuilds the list without the name and then appends it when it is on, so marking twice leaves
// one entry. From a,b marking a gives b,a; unmarking b gives a, with the trailing comma cut off.
void PlayerPrefabsUtil::Mark(const std::string& key, const std::string& name, bool isOn) {
    std::string names;
    for (const std::string& other : MyStringUtil::Split(GetPlayerData(key), ','))
        if (!other.empty() && other != name) names += other + ",";
    names += isOn ? name : "";
    SavePlayerData(key, names.ends_with(',') ? names.substr(0, names.size() - 1) : names);
}
bool PlayerPrefabsUtil::StandsOnlyHere(const std::string& storedKey) {
    constexpr const char* keys[] = {
        Const::Player_Prefs_Key_OfflineTips, Const::Player_Prefs_Key_OfflineCosts, Const::Player_Prefs_Key_OfflineBenefits, "Player_Prefs_Key_OpenDeals",
        Const::Player_Prefs_Key_LastCreateShoppingTime,  // without it the same minutes pay twice
        Const::Player_Prefs_Key_CollectGameLevel, "Player_Prefs_Key_PaidMiniGame", "Player_Prefs_Key_PaidCatStory", "Player_Prefs_Key_KeptMessages",
        Const::Player_Prefab_HotelEvent, Const::Player_Prefs_Key_CatsData, Const::Player_Prefs_Key_Diary, Const::Player_Prefs_Key_FatableCatsFeedCount,
        Const::Player_Prefab_CathouseNickName, "Player_Prefab_ClipArt", "Player_Prefs_Key_RoomPlans", "Save_Local_TimeGift", "Save_Local_CustomSellItem",
        Const::Player_Prefab_CustomOrderData, "Player_Prefs_Key_VisitorCat",  // who comes for one of these orders
        Const::Player_Prefab_RankRwdHis,  // without it a reward that has come is announced again
        "Player_Prefab_GardenCats"};      // who was invited today has been paid for
    // Without an underscore find gives npos, and npos + 1 is 0, so the whole key is kept.
    const std::string key = storedKey.substr(storedKey.find('_') + 1);  // behind the player's id
    // A prefix is enough, so 42_Player_Prefs_Key_RoomPlans_3 counts just like the key without _3.
    return std::ranges::any_of(keys, [&key](const char* known) { return key.starts_with(known); });
}
void PlayerPrefabsUtil::DeleteAll() {
    // This key is used bare, without Stored, so it is the same entry whoever is logged in.
    Preferences::Delete(Const::Player_Prefs_Key_Login);
    Preferences::Save();
}
