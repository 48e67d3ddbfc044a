#include "core/SceneManager.h"
#include "game/achievements/AchievementPlayerData.h"
#include "game/messages/MessageManager.h"
#include "local/Handlers.h"
#include "support/SdkGame.h"

class AchievementsTest : public SdkGame {
protected:
    static const PlayerAchievementData& Line(int line) { return *Data<AchievementPlayerData>().GetPlayerAchievementData(AchievementType::All, line); }
    static bool Lit() { return MessageManager::GetInstance().CheckRedDotMessageType("RD_7"); }
};

TEST_F(AchievementsTest, TheServerCountsAndAReachedStageIsAnnouncedOnce) {
    AnnounceAchievements(*server);
    Login();
    GameSDKManager::ReqShare("1", "猫", "", "", "", &listener, Note());
    EXPECT_EQ(Line(0).process, 0);                 // the server's word counts
    Advance(0.3);
    EXPECT_EQ(Line(0).process, 1);
    EXPECT_TRUE(Lit());
    Advance(11);                                   // the first day at the hotel
    EXPECT_TRUE(Shown("HorBar/Bar/Hint"));
    EXPECT_EQ(Line(2).process, 1);

    RelaunchAtServer();
    Login();
    Advance(11);
    EXPECT_EQ(Line(2).process, 1);                 // still the same day
    EXPECT_EQ(Line(2).isSendComplete, 1);
    EXPECT_FALSE(Lit());
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    EXPECT_TRUE(Lit());                            // its reward waits
}
