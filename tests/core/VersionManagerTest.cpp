/*
 * Stores an old data version, runs the upgrade and checks by two marks in the player data which
 * steps were taken. Whatever the start, the stored version must be the newest afterwards.
 */
#include "core/VersionManager.h"

#include "core/Const.h"
#include "net/PlayerPrefabsUtil.h"
#include "support/TestGame.h"

using VersionTest = TestGame;

TEST_F(VersionTest, OldDataGoesThroughTheStepsSinceItsVersion) {
    // The first step applies up to 2_0_6 and the second also to 2_0_7. An empty version skips
    // both, as does the unknown 9_9_9, which is reported as an error.
    struct {
        const char* stored;
        bool recommends, keepsChoice;  // the marks of the two steps
    } const cases[] = {{"", false, true}, {"2_0_5", true, false}, {"2_0_6", true, false}, {"2_0_7", false, false}, {"2_2_8", false, true}, {"2_8_7", false, true}, {"9_9_9", false, true}};
    for (const auto& one : cases) {
        SCOPED_TRACE(one.stored);
        // Both marks are reset for each case, since the cases share the same player data.
        PlayerPrefabsUtil::DeletePlayerDataKey("CurrRecommendShopItem");
        PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_ChooseCatSetting, "5");
        PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_Version, one.stored);
        VersionManager::CheckAndUpgrade();
        EXPECT_EQ(PlayerPrefabsUtil::GetPlayerDataInt("CurrRecommendShopItem"), one.recommends);
        EXPECT_EQ(PlayerPrefabsUtil::HasPlayerDataKey(Const::Player_Prefs_Key_ChooseCatSetting), one.keepsChoice);
        EXPECT_TRUE(VersionManager::IsNewestVersion());
    }
    ExpectError("当前版本不在版本列表中，nowVersion = 9_9_9");
}
