// How players show themselves, and what fame brings: by taps.
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "data/FmodSoundManager.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/fame/FamePlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/profile/FameEffectAnimation.h"
#include "game/profile/PersonalDecorationPlayerData.h"
#include "game/social/SocialPlayerData.h"
#include "support/ServerGame.h"

// Each test logs in, works the menus by path and reads the result from the screen or the player
// data. RelaunchAtServer followed by Login is the check that a change has reached the server or
// the device and not just the running game.
class HubTest : public ServerGame {
protected:
    // Both prefixes end with a slash, so a test appends the rest of the path directly.
    const std::string chooser = "SetPlayerIconMenu/Content/", fame = "FameMenu/Board/Boards/FameBoard/";
    Json& Pages() { return server->Account(KbeConfigConst::playerID)->at("pages"); }
    // Waits long enough for the tapped thing to react. Tests that need another pause call Tap and
    // Advance themselves.
    void Press(const std::string& button) {
        Tap(button);
        Advance(0.8);
    }
    std::string Says(const std::string& label) { return Need(label).Need<Text>().GetText(); }
    // A failed ASSERT leaves this helper but not the test that called it, so a menu that didn't
    // open shows up again as failures further down.
    void OpenFame() {
        ASSERT_TRUE(Steps::Run("open FameMenu"));
        Press("FameMenu/Board/Tabs/Fame");
    }
};

TEST_F(HubTest, AFinishedTaskIsCelebratedOnceAndTheLevelPaysOnce) {
    Login();
    // Writes the task list into the server's account and starts over, because the client has to
    // read the list at login. It ends with the fame board open, so the checks after it start in
    // the middle of the celebration.
    const auto set = [this](const Json& tasks) {
        server->For(KbeConfigConst::playerID, [&](Json& account) { account.at("pages").at("1").at("famePlayerData").set("taskIdAndProgress", tasks); });
        RelaunchAtServer();
        Login();
        OpenFame();
    };
    set(Json::array({"2_2", "3_1", "4_7"}));
    Advance(6);
    EXPECT_EQ(Says(fame + "Bar/MissionBlock/FinishText"), "2");
    // With 4_7 two of the three tasks count as finished, with 4_8 all three do. The button stays
    // dead until then.
    EXPECT_FALSE(Need(fame + "Bar/LevelUp/Up").Need<Button>().interactable);

    set(Json::array({"2_2", "3_1", "4_8"}));
    EXPECT_EQ(Says(fame + "Bar/MissionBlock/FinishText"), "2") << "two were celebrated before";
    Advance(6);
    Picture("fame 1");
    EXPECT_EQ(Says(fame + "Bar/MissionBlock/FinishText"), "3");
    // Taken before the tap: the gold to compare the reward with, and the number of tweens that may
    // still be running once the effect has been closed.
    const int gold = Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold), running = Tweens::Running();
    Tap(fame + "Bar/LevelUp/Up");
    Advance(2);
    Picture("fame 2");
    EXPECT_EQ(Data<FamePlayerData>().fameLevel, 2);
    EXPECT_EQ(Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold), gold + 600) << "what the completed level promised";
    // The number is copied before sharing, so the second reading is compared with the old count.
    const int shared = Data<AchievementPlayerData>().GetPlayerAchievementData(AchievementType::All, 0)->process;
    Press("FameMenu/LvUpEffect/Share");
    EXPECT_EQ(Data<AchievementPlayerData>().GetPlayerAchievementData(AchievementType::All, 0)->process, shared + 1);
    Press("FameMenu/LvUpEffect/Close");
    EXPECT_FALSE(Shown("FameMenu/LvUpEffect"));
    EXPECT_LE(Tweens::Running(), running) << "nothing wobbles on unseen";
    // The new level starts with its own tasks unfinished, so a second reward can't be had by
    // tapping again.
    EXPECT_FALSE(Need(fame + "Bar/LevelUp/Up").Need<Button>().interactable);
}

TEST_F(HubTest, ThePhonesOwnWayBackEndsTheCelebrationToo) {
    Login();
    ASSERT_TRUE(Steps::Run("open Achievement/AchievementMenu"));
    OpenFame();
    const std::string music = FmodSoundManager::GetInstance().PlayingBgm();
    // The effect is started by hand instead of earning a level, as the test is about how it ends.
    // The music is noted before, since it has to be the same one afterwards.
    GameObject::FindInScenes("FameMenu/LvUpEffect", true)->Need<FameEffectAnimation>().Init(2, {});
    Advance(1);
    App::onBack();
    Advance(1);
    EXPECT_EQ(FmodSoundManager::GetInstance().PlayingBgm(), music);
    // Leaving by the back key must also reset the effect, otherwise it would be standing there
    // when the menu is opened again.
    OpenFame();
    EXPECT_FALSE(Shown("FameMenu/LvUpEffect"));
}

TEST_F(HubTest, AChosenFaceIsInUseAtOnceAndAfterTheNextLogin) {
    Login();
    ASSERT_TRUE(Steps::Run("open SetPlayerIconMenu"));
    // The block path stops right before the number of the avatar, so "0", "1" or "14" completes
    // it.
    const std::string pages = chooser + "Boards/SPI_AvatarBoard/", block = pages + "List/Pages/Viewport/Content/1/Avatar_";
    EXPECT_TRUE(Shown(block + "0/Used"));
    Press(block + "1");
    EXPECT_TRUE(Shown(block + "1/Chosen"));
    Press(pages + "Preview/Use");
    EXPECT_TRUE(Shown(block + "1/Used"));
    EXPECT_FALSE(Shown(block + "0/Used"));
    const std::string chosen = Data<SocialPlayerData>().avatarIndex;
    EXPECT_NE(chosen, "19_1");
    // Something not owned has neither button: it can't be put on, and it isn't on already.
    Press(block + "14");                          // a cat that the player doesn't have
    EXPECT_FALSE(Shown(pages + "Preview/Use"));
    EXPECT_FALSE(Shown(pages + "Preview/Used"));
    Press(chooser + "Tags/Tag_F");
    const std::string frame = chooser + "Boards/SPI_FrameBoard/List/Pages/Viewport/Content/1/Frame_1";
    Press(frame);
    EXPECT_TRUE(Shown(frame + "/Chosen"));
    RelaunchAtServer();
    Login();
    Advance(1);
    EXPECT_EQ(Data<SocialPlayerData>().avatarIndex, chosen);
}

TEST_F(HubTest, ABurstIsTriedWithoutBeingChosen) {
    Login();
    // Looks the effect up at each call, so a comparison always sees the burst that is set at that
    // moment.
    const auto burst = [] { return GameObject::FindInScenes("TopCanvas/Effect", true)->Need<SkeletonGraphic>().skeleton; };
    const FigurePtr flowers = burst();
    EXPECT_EQ(flowers, PersonalDecorationPlayerData::GetSpineOfTapEffect("3"));
    ASSERT_TRUE(Steps::Run("open SetPlayerIconMenu"));
    // Next alone changes the burst on the screen. Closing without Use has to put the flowers back.
    Press(chooser + "TapEF/Next");
    EXPECT_NE(burst(), flowers);
    Press(chooser + "Close");
    EXPECT_EQ(burst(), flowers);

    ASSERT_TRUE(Steps::Run("open SetPlayerIconMenu"));
    Press(chooser + "Tags/Tag_TE");
    Press(chooser + "TapEF/Next");
    Press(chooser + "TapEF/Use");
    EXPECT_EQ(Data<PersonalDecorationPlayerData>().GetPrefDecoId(ItemType::TapEffect), "22_1");
    const std::string list = chooser + "Boards/SPI_TapEffectBoard/List/Pages/Viewport/Content/1/TapEffect_";
    // The two booleans add up to a number, so exactly one of both marks must be showing, whichever
    // it is.
    EXPECT_EQ(Shown(list + "0/Used") + Shown(list + "1/Used"), 1) << "the page agrees";
    Press(chooser + "Close");
    RelaunchAtServer();
    Login();
    // The stored id is 22_1, and its burst is found under the part after the underscore.
    EXPECT_EQ(burst(), PersonalDecorationPlayerData::GetSpineOfTapEffect("1"));
}

TEST_F(HubTest, TheServerPutsOnWhatThePlayerHas) {
    Login();
    // Captured by reference, so the answers have to arrive during the Advance below, while the
    // counter still exists.
    int refused = 0;
    for (const char* id : {"22_8", "18_1", "22_99", ""})
        Session().ReqCommonMsgWithKey(Json::object({{"type", 4502}, {"itemId", id}}), &listener, nullptr, [&](const Json&) { ++refused; });
    Advance(1);
    EXPECT_EQ(refused, 4);
}

TEST_F(HubTest, AnAvatarComesWithItsCat) {
    Login();
    const auto& bag = Data<ItemPlayerData>();
    EXPECT_TRUE(bag.IsHaveItem("19_8"));          // that cat is here since the first hour
    EXPECT_FALSE(bag.IsHaveItem("19_7"));
    // The cat goes straight into the server's account, past the client. Its record begins with 7,
    // and the avatar that belongs to it is 19_7.
    server->For(KbeConfigConst::playerID, [&](Json& account) { account.at("pages").at("2").at("catPlayerData").push("7##0_0#0#0#0#0#0#1"); });
    Session().ReqCommonMsgWithKey(Json::object({{"type", 1612}}), &listener);
    Advance(1);
    EXPECT_TRUE(bag.IsHaveItem("19_7"));
    EXPECT_TRUE(bag.IsAvatarHasNewGet());
}
