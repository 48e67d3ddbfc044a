/*
 * Keeps three settings of the test player in one shared object, filled from the device's
 * preferences when Instance is first called, and gives the two AI levels their display names.
 */
#include "game/collect/board/CollectAiTestInitSetting.h"

#include "engine/Preferences.h"

namespace {
const std::string key = "CollectAiTestInitSettingDataKey_";
}

CollectAiTestInitSetting& CollectAiTestInitSetting::Instance() {
    static CollectAiTestInitSetting setting;
    return setting;
}
CollectAiTestInitSetting::CollectAiTestInitSetting()
    : testCount(Preferences::GetInt(key + "testCount", 100)), AILevel(Preferences::GetInt(key + "AILevel", 1)), GhostAILevel(Preferences::GetInt(key + "GhostAI", 0)) {}

// Changes to the public fields outlast this run only after this call. The keys must stay the same
// as in the constructor, or a saved value is read back as its default.
void CollectAiTestInitSetting::SaveData() const {
    Preferences::SetInt(key + "testCount", testCount);
    Preferences::SetInt(key + "AILevel", AILevel);
    Preferences::SetInt(key + "GhostAI", GhostAILevel);
}
std::string CollectAiTestInitSetting::GetAIDes() const {
    switch (AILevel) {
        case 1: return "随机乱点AI";
        case 2: return "单向AI";
        case 3: return "双向AI（50%）";
        case 4: return "双向AI（100%）";
        default: return "";
    }
}
std::string CollectAiTestInitSetting::GetGhostAIDes() const { return GhostAILevel >= 0 && GhostAILevel <= 4 ? "幽灵躲避AI_" + std::to_string(GhostAILevel) : ""; }
