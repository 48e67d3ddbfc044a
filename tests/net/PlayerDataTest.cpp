/*
 * Checks how values are stored per player and how PlayerDataManager leads its modules through
 * their calls. Small modules write each call into the shared text `heard`, and the tests compare
 * that text to see the order. Which calls follow InitData depends on whether the player has been
 * here before: on a first run the caches are written, later they are read once the server's data
 * has come. The fixture removes the modules it installed, as they would otherwise stay for the
 * next test.
 */
#include <utility>

#include "core/Const.h"
#include "core/GameManager.h"
#include "engine/Preferences.h"
#include "net/PlayerDataManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "support/TestGame.h"

namespace {
std::string heard;  // what the modules were asked to do, in order

// The letter tells the modules apart in the shared text: Noting<'g'> adds "initg " when it is
// initialised.
template <char name>
class Noting : public PlayerData {
public:
    void InitData() override { Note("init"); }
    void ToWrite() override { Note("write"); }
    void ToRead(const Json&) override { Note("read"); }
    void InitOver() override { Note("over"); }

private:
    void Note(const char* what) { heard += std::string(what) + name + " "; }
};
// Just InitData is replaced, so its later calls are still noted under 't'. What it throws is an
// int, which a handler for std::exception would miss.
class Torn : public Noting<'t'> {
public:
    void InitData() override { throw 7; }  // not even a proper exception
};
}  // namespace

class PlayerDataTest : public TestGame {
protected:
    void SetUp() override {
        TestGame::SetUp();
        heard.clear();
    }
    void TearDown() override {
        for (const PlayerDataKind kind : installed) PlayerDataManager::Uninstall(kind);
        TestGame::TearDown();
    }
    template <class T>
    void Install(PlayerDataKind kind) {
        PlayerDataManager::Install<T>(kind);
        installed.push_back(kind);
    }
    // Takes the text and leaves it empty, so the next check sees just the calls made since this
    // one.
    std::string Heard() { return std::exchange(heard, ""); }
    std::vector<PlayerDataKind> installed;
};

TEST_F(PlayerDataTest, EachPlayerHasOwnValuesAndTheLastPlayerIsRemembered) {
    // No player is known yet, so this lands under "_X", the prefix being empty. With `false` the
    // key is used as it stands, and after SavePlayerID(1234) "X" belongs to that player, who has
    // no value for it yet.
    PlayerPrefabsUtil::SavePlayerData("X", "nobody's");
    PlayerPrefabsUtil::SavePlayerData("X", "everybody's", false);
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_Login, "token", false);
    KbeConfigConst::SavePlayerID(1234);
    EXPECT_FALSE(PlayerPrefabsUtil::HasPlayerDataKey("X"));
    PlayerPrefabsUtil::SavePlayerData("X", "mine");
    PlayerPrefabsUtil::DeleteAll();  // logs out
    // The checks below thus see what was stored and not what was still in memory. The login token
    // is gone, while the player's id and the values have outlived DeleteAll.
    Relaunch();
    EXPECT_EQ(KbeConfigConst::playerID, "1234");
    EXPECT_EQ(PlayerPrefabsUtil::GetPlayerData("X"), "mine");
    EXPECT_EQ(Preferences::GetText("_X"), "nobody's");
    EXPECT_EQ(Preferences::GetText("X"), "everybody's");
    EXPECT_FALSE(Preferences::Has(Const::Player_Prefs_Key_Login));
}

TEST_F(PlayerDataTest, OnlyAWholeObjectIsReadAsACache) {
    // Nothing at all, an array, a bare number, an object cut off, and a whole object with
    // something behind it: being valid JSON, or beginning like it, isn't enough.
    for (const char* text : {"", "[1]", "7", "{\"a\":", "{\"a\":1} x"}) {
        PlayerPrefabsUtil::SavePlayerData("cache", text);
        EXPECT_FALSE(PlayerPrefabsUtil::GetPlayerDataJsonObject("cache")) << text;
    }
    PlayerPrefabsUtil::SavePlayerData("cache", "{\"a\":1}");
    EXPECT_EQ(PlayerPrefabsUtil::GetPlayerDataJsonObject("cache").value()["a"].i32(), 1);
}

TEST_F(PlayerDataTest, ModulesGoInTheFixedOrderAndWriteTheirCachesOnAPlayersFirstRun) {
    // Installed in another order than they are expected to run, which is game, server, common, so
    // the order can't come from the installation.
    Install<Noting<'c'>>(PlayerDataKind::CommonRewardPool);
    Install<Noting<'s'>>(PlayerDataKind::Server);  // the highest number, yet not the last
    Install<Noting<'g'>>(PlayerDataKind::Game);
    KbeConfigConst::SavePlayerID(1);
    PlayerDataManager().InitData();
    EXPECT_EQ(Heard(), "initg inits initc writeg writes writec ");
    EXPECT_EQ(Preferences::GetText("1_Player_Prefs_Key_Version"), "2_8_7");
    Manager<GameDataManager>().LoadAll();
    ExpectError("在服务器数据下发之前不允许进行数据请求");  // some ask for more as soon as they have read: here is no session
    // A second manager for the same player stands for the next start of the game. It finds the
    // caches of the first and therefore reads instead of writing. One step is done for the three
    // modules before the next begins, so "over" comes when the others have read too.
    PlayerDataManager again;
    again.InitData();
    again.InitServerPlayerData(Json::object());
    EXPECT_EQ(Heard(), "initg inits initc readg reads readc overg overs overc ");
    // Another player has no caches yet, so the modules write again although player 1 already has
    // some.
    KbeConfigConst::SavePlayerID(2);
    PlayerDataManager().InitData();
    EXPECT_EQ(Heard(), "initg inits initc writeg writes writec ");
}

TEST_F(PlayerDataTest, AFailingModuleIsNamedAndStopsNoOther) {
    ExpectError("Torn, InitData of module 1");
    Install<Torn>(PlayerDataKind::Game);
    Install<Noting<'m'>>(PlayerDataKind::Mail);
    PlayerDataManager players;
    players.InitData();
    // There is no "initt", since Torn threw instead of noting it. The mail module is still
    // initialised, and the caches of both are written.
    EXPECT_EQ(Heard(), "initm writet writem ");
    // Something is installed as Mail, but it isn't a Torn, so the lookup gives null and not a
    // pointer of the wrong type.
    EXPECT_EQ(players.GetPlayerData<Torn>(PlayerDataKind::Mail), nullptr) << "of another class";
    EXPECT_EQ(players.GetPlayerData<PlayerData>(PlayerDataKind::Login), nullptr);
}
