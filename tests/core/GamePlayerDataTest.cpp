/*
 * Checks what the game knows and tells about the player. A first login is followed through the
 * analytics file, tutorial progress through the text that is saved for the player, and the short
 * server name through a table of its four forms. The tests use the account kind "new", so that
 * registration happens.
 */
#include "core/GamePlayerData.h"

#include <sstream>

#include "engine/Files.h"
#include "game/tutorial/PlayerTempData.h"
#include "game/tutorial/TutorialManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "support/ServerGame.h"

class GamePlayerTest : public ServerGame {
protected:
    // Set in the constructor, so that it stands before SetUp runs.
    GamePlayerTest() { account = "new"; }
    // The analytics events that carry a player, with it; and forgets them.
    static std::string Told() {
        const std::string file = Files::Persistent() + "analytics.jsonl";
        std::istringstream lines(Files::Read(file).value_or(""));
        // Deleted after reading, so the next call reports only what came since; a missing file
        // counts as empty.
        Files::Delete(file);
        std::string told;
        for (std::string line; std::getline(lines, line);) {
            const Json event = Json::parse(line);
            if (event["params"].has("playerID")) told += event["eventName"].str() + " " + event["params"]["playerID"].str() + " ";
        }
        return told;
    }
};

TEST_F(GamePlayerTest, ALoginTellsWhoPlaysAndANewPlayerIsRegistered) {
    Login();
    EXPECT_EQ(Data<GamePlayerData>().GetPlayerID_Int(), 10001);
    EXPECT_EQ(Told(), "Login 10001 First_Login_Kbe 10001 Register 10001 ");
    // The second login meets a player whom the server knows already, so only Login is told.
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Told(), "Login 10001 ");
}

TEST_F(GamePlayerTest, TheTutorialSharesItsProgressWithThePlayersData) {
    Login();
    auto& progress = Data<PlayerTempData>();
    progress.ToRead(Json::parse(R"({"tutorialPlayerData": {"currentTutorial": "1_1", "tutorialStep": ["0_1"]}})"));
    EXPECT_TRUE(GameManager::isFirstEnterGame);
    progress.InitOver();
    auto& tutorial = Manager<TutorialManager>();
    // The list is reached through a pointer that both sides use: what is pushed here appears in
    // the text saved by progress, after the "0_1" that came from the server. The current period is
    // replaced, "1_1" by "1_3".
    tutorial.DoneStoryPeriod->push_back("1_1");
    tutorial.StoryPeriod = "1_3";
    progress.SaveTempPara();
    EXPECT_EQ(PlayerPrefabsUtil::GetPlayerData(progress.GetPlayerDataKey()), R"({"SPeriod":"1_3","DoneStoryPeriod":[{"sid":"0_1"},{"sid":"1_1"}]})");
}

TEST_F(GamePlayerTest, TheServersNameIsShownInShort) {
    // The first text is the full name, the next four are the results for modes 0 to 3, hence mode
    // + 1 below. A name without dashes stays whole, and an empty one gets a general word.
    const std::vector<std::string> cases[] = {{"猫-一-x", "猫一", "猫 - 一区", "一", "猫-一-x"}, {"正式服", "正式服", "正式服", "正式服", "正式服"}, {"", "服务器", "服务器", "服务器", "服务器"}};
    // The name is static and would reach later tests, so it is put back at the end.
    const std::string before = KbeConfigConst::Server_Current.Server_Name;
    for (const auto& names : cases) {
        KbeConfigConst::Server_Current.Server_Name = names[0];
        for (int mode = 0; mode < 4; ++mode) EXPECT_EQ(GamePlayerData::GetShortServerName(mode), names[static_cast<std::size_t>(mode) + 1]) << mode;
    }
    KbeConfigConst::Server_Current.Server_Name = before;
}
