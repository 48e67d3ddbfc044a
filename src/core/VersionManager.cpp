/*
 * Brings the player's stored data from the release that last saved it to the newest one.
 * CheckAndUpgrade finds the stored version's place in versionArr, runs the steps that start at
 * that place or later, and then stores the newest version. Places are compared and not texts,
 * because as text "2_0_10" would come before "2_0_9". A new release goes to the end of the list,
 * even when it needs no step.
 */
#include "core/VersionManager.h"

#include <algorithm>
#include <iterator>

#include "core/Const.h"
#include "engine/Preferences.h"
#include "lib/Log.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
// In the order of their release; the last is the newest.
constexpr const char* versionArr[] = {
    "0_0_1", "0_0_2", "0_0_3", "0_0_4", "0_0_5", "0_0_6", "0_0_7", "0_0_8", "0_0_9", "0_0_10", "0_0_11", "0_0_12", "0_0_13", "0_0_14",
    "0_0_15", "0_0_16", "0_0_17", "0_0_18", "0_0_19", "0_0_20", "0_0_21", "0_0_22", "0_0_23", "0_0_24", "0_0_25", "0_0_26", "2_0_1",
    "2_0_2", "2_0_3", "2_0_4", "2_0_5", "2_0_6", "2_0_7", "2_0_8", "2_0_9", "2_0_10", "2_1_0", "2_1_1", "2_1_2", "2_1_3", "2_1_4", "2_1_5",
    "2_1_6", "2_1_7", "2_1_8", "2_1_9", "2_1_10", "2_1_11", "2_2_1", "2_2_2", "2_2_3", "2_2_4", "2_2_5", "2_2_6", "2_2_7", "2_2_8", "2_2_9",
    "2_3_0", "2_3_1", "2_3_2", "2_3_3", "2_3_4", "2_3_5", "2_3_6", "2_3_7", "2_3_8", "2_3_9", "2_3_10", "2_3_11", "2_4_0", "2_4_1", "2_4_2",
    "2_4_3", "2_4_4", "2_4_5", "2_4_6", "2_4_7", "2_4_8", "2_4_9", "2_4_10", "2_4_11", "2_4_12", "2_4_13", "2_4_14", "2_4_15", "2_4_17",
    "2_4_19", "2_4_20", "2_4_21", "2_5_1", "2_5_2", "2_5_3", "2_5_4", "2_5_5", "2_5_6", "2_5_7", "2_5_8", "2_5_9", "2_5_11", "2_5_12",
    "2_5_13", "2_6_1", "2_6_3", "2_6_5", "2_7_1", "2_7_2", "2_7_3", "2_7_5", "2_7_7", "2_7_9", "2_8_1", "2_8_3", "2_8_4", "2_8_5", "2_8_6",
    "2_8_7",
};

// `from` is what decides whether a step runs; `to` appears only in the log.
struct Step {
    const char *from, *to;
    void (*upgrade)();
};
// Steps run from top to bottom, so older ones stand first. `from` must be in versionArr: otherwise
// its place is -1 and the step is skipped for every player.
const Step steps[] = {
    {"2_0_6", "2_0_7", [] { PlayerPrefabsUtil::SavePlayerDataInt("CurrRecommendShopItem", 1); }},
    {"2_2_7", "2_2_8", [] { PlayerPrefabsUtil::DeletePlayerDataKey(Const::Player_Prefs_Key_ChooseCatSetting); }},
};
}  // namespace

std::string VersionManager::GetNewestVersion() { return *std::rbegin(versionArr); }
std::string VersionManager::GetNewestVersionByPack() {
    std::string version = GetNewestVersion();
    std::replace(version.begin(), version.end(), '_', '.');
    return version;
}
// A player without stored data counts as up to date, so no step touches a new account.
std::string VersionManager::GetPlayerVersion() {
    const std::string version = PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefs_Key_Version);
    return version.empty() ? GetNewestVersion() : version;
}
// "0_0_1" is 0 and "2_0_1" is 26. Numbers that the list leaves out, such as "2_4_16", give -1.
int VersionManager::GetVersionIndex(const std::string& version) {
    const auto found = std::find(std::begin(versionArr), std::end(versionArr), version);
    return found == std::end(versionArr) ? -1 : static_cast<int>(found - std::begin(versionArr));
}
bool VersionManager::IsNewestVersion() { return GetPlayerVersion() == GetNewestVersion(); }
void VersionManager::SaveNewestVersion() {
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_Version, GetNewestVersion());
    Preferences::Save();
}

void VersionManager::CheckAndUpgrade() {
    if (IsNewestVersion()) return;
    const std::string version = GetPlayerVersion();
    const int known = GetVersionIndex(version);
    if (known < 0) Log::Error("VersionManager::CheckAndUpgrade,当前版本不在版本列表中，nowVersion = " + version);
    for (const Step& step : steps) {
        // A player at "2_1_0", place 36, skips the step from "2_0_6", place 31, and gets the one
        // from "2_2_7", place 54. A player exactly at `from` gets the step too. With an unknown
        // version no step runs, yet the newest version is stored below.
        if (known < 0 || GetVersionIndex(step.from) < known) continue;
        Log::Info(std::string("VersionManager::Upgrade_") + step.from + "_To_" + step.to);
        step.upgrade();
    }
    // Comes last: if a step throws, the old version stays stored and the steps run again next
    // time. So a step must bear being repeated, as setting a value or deleting a key does.
    SaveNewestVersion();
}
