#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/messages/MessageManager.h"
#include "game/social/SocialPlayerData.h"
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

    // After the relaunch the stage counts as announced, so the dot stays dark until the hotel's
    // menu opens and looks for rewards still to be taken.
    RelaunchAtServer();
    Login();
    Advance(11);
    EXPECT_EQ(Line(2).process, 1);                 // still the same day
    EXPECT_EQ(Line(2).isSendComplete, 1);
    EXPECT_FALSE(Lit());
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    EXPECT_TRUE(Lit());                            // its reward waits
}

TEST_F(AchievementsTest, AStageIsPaidOnceAndTheNextOneBegins) {
    Login();
    server->Push("10001", Json::object({{"type", 2601}, {"key", 0}, {"state", 1}, {"data", "0#1_1#0#0"}}));
    AchievementPlayerData& achievements = Data<AchievementPlayerData>();
    achievements.ReqUpdateAchievement(AchievementType::All, 1, 3, &listener);
    Advance(0.5);
    const int crystals = Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal);
    SceneManager::GetInstance().PushUIPanel("Achievement/AchievementMenu");
    Advance(1);
    Tap("AchievementMenu/HomeContent/AchievementList/AchievementHomeItem_0");
    Advance(1);
    GameObject& take = Need("ItemListView/Viewport/Content").Child(0).Need("State_1");  // what can be taken stands first
    const std::string words = take.Need<Text>("TargetWord").GetText();
    // Both clicks are raised with no time between them, before an answer to the first can arrive;
    // only 5 crystals may come.
    for (int finger = 0; finger < 2; ++finger) take.Need<Button>().onClick.Raise();
    Advance(1);
    EXPECT_EQ(Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal), crystals + 5) << words;
    // Counts the lines whose present stage is reached but not taken; the summary check has to
    // agree with it. A line that has moved past stage 1 must have its flag back at 0, or the new
    // stage would pass for announced already.
    int waiting = 0;
    for (const int line : achievements.GetSortedLines(AchievementType::All)) {
        const PlayerAchievementData& record = Line(line);
        waiting += Table<AchievementLoader>().CheckAchievementComplete(AchievementType::All, record.refID, record.process);
        if (record.Stage() > 1) EXPECT_EQ(record.isSendComplete, 0) << line;
    }
    EXPECT_EQ(achievements.CheckAchievementComplete(), waiting > 0);
}

TEST_F(AchievementsTest, HousesAndRecipesThatNobodyCountedAreMadeUpFor) {
    Login();
    server->For("10001", [](Json& player) {
        player.at("pages").at("1").at("buildPlayerData").set("currentBuild", "4_2");
        player.at("pages").at("3").at("achievementPlayerData").set("dataList", Json::array({"0#7_3#2#0"}));
    });
    for (int login = 0; login < 2; ++login) {      // once
        RelaunchAtServer();
        Login();
        EXPECT_EQ(Line(7).process, 3);
        EXPECT_EQ(Data<AchievementPlayerData>().GetPlayerAchievementData(AchievementType::Collect, 8)->process, 3);
    }
}

TEST_F(AchievementsTest, TitlesFollowTheShareOfTakenStages) {
    Login();
    const AchievementLoader& table = Table<AchievementLoader>();
    // 19 and 20 stand on either side of a boundary, so the title changes exactly at 20.
    EXPECT_EQ(table.GetName(AchievementType::All, 19), "见习店长");
    EXPECT_EQ(table.GetName(AchievementType::All, 20), "热心店长");
    EXPECT_EQ(table.GetName(AchievementType::All, 100), "传说店长");
    EXPECT_TRUE(table.IsMaxLevel(AchievementType::All, "0_4"));
    EXPECT_EQ(table.GetNeedProcess(AchievementType::All, "0_4"), 50);
    EXPECT_EQ(table.GetAchievementDataDescribe(AchievementType::All, "0_3"), "分享旅馆");
}

TEST_F(AchievementsTest, TheCardFollowsThePlayersNameAndLeadsToTheOwnSpace) {
    Login();
    SceneManager::GetInstance().PushUIPanel("Achievement/AchievementMenu");
    Advance(1);
    Tap("AchievementMenu/HomeContent/PlayerName");  // no ticket for the first name
    Advance(1);
    Tap("SetNickNameMenu/Content/Board/BtnList/DoneBtn");
    Advance(2);
    const std::string& name = Data<SocialPlayerData>().nickName;
    EXPECT_NE(name, "");
    EXPECT_EQ(Need("HomeContent/PlayerName/Text").Need<Text>().GetText(), name);
    Tap("AchievementMenu/HomeContent/BtnList/UserSpace");
    Advance(1);
    EXPECT_TRUE(Shown("PlayerDetailMenu/Content/Left/Info"));
}
