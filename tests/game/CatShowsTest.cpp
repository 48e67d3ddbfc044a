// How a cat grows before the player's eyes: its stars, its gifts.
#include <algorithm>
#include <set>

#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "game/building/IndoorManager.h"
#include "game/cats/PlayerCatsData.h"
#include "game/cats/UIClosenessProgress.h"
#include "game/items/ItemPlayerData.h"
#include "support/ServerGame.h"
#include "ui/lists/LoopScroll.h"

// Steps through the shows that play when a cat gains a star or grows closer, checking which board
// is up and what it says after so many seconds. Start comes first in each test: it sets the
// account's kind before the login that brings the account in. Boards are then pushed as panels and
// driven by Press, which taps and waits, or Hold, which keeps the pointer down. The last test does
// without panels and watches one progress bar frame by frame.
class CatShowsTest : public ServerGame {
protected:
    const std::string star = "CatStarUpMenu/", tips = star + "Content/Tip_", gifts = "CatLevelUpMenu/Content/";
    static PlayerCatsData& Cats() { return Data<PlayerCatsData>(); }
    static ItemPlayerData& Bag() { return Data<ItemPlayerData>(); }
    void Start(const char* kind) {
        server->accountKind = kind;
        Login();
        Advance(3);
    }
    void Press(const std::string& path, double seconds = 1) {
        Tap(path);
        Advance(seconds);
    }
    std::string Says(const std::string& path) { return Need(path).Need<Text>().GetText(); }
    void Hold(const std::string& path, double seconds) {
        GameObject& button = Need(path);
        // Down and Up use one pixel, worked out before the press, so the button has to stay where
        // it is while it is held.
        const Vec2 pixel = Screen::FromWorld(button.ToWorld()(button.GetRect().Center()));
        Pointer::Feed(0, PointerEvent::Kind::Down, pixel);
        Advance(seconds);
        Pointer::Feed(0, PointerEvent::Kind::Up, pixel);
        Advance(0.3);
    }
};

TEST_F(CatShowsTest, AStarIsToldWithEachSkillThatItChanges) {
    Start("month");
    int ended = 0;
    SceneManager::GetInstance().PushUIPanel("CatPage/CatStarUpMenu", {4, Json::object(), OwnedCall<>(&listener, [&] { ++ended; })});
    Advance(1);
    // About a second in, this press must be swallowed; the first board comes up by itself within
    // the next 2.5 seconds.
    Press(star + "BlackBG", 0.2);                        // too early
    EXPECT_FALSE(Shown(tips + "1"));
    Advance(2.5);
    EXPECT_TRUE(Shown(tips + "1"));
    std::set<std::string> skills;
    for (int skill = 0; skill < 2; ++skill) {
        Press(star + "BlackBG");
        // Collected in a set, so that the same skill told twice would leave its size at 1.
        skills.insert(Says(tips + "2/Tip_2_0/SkillName"));
    }
    EXPECT_EQ(skills.size(), 2);
    Press(star + "BlackBG");
    EXPECT_TRUE(Shown(tips + "3"));
    // The callback belongs to the end of the show: still silent while board 3 is up, then called
    // once by the closing press.
    EXPECT_EQ(ended, 0);
    Press(star + "BlackBG");
    EXPECT_FALSE(Shown(star));
    EXPECT_EQ(ended, 1);
}

TEST_F(CatShowsTest, SeveralStarsAtOnceTellOfAllThatTheyChange) {
    Start("month");
    Cats().AllCatsData.at(4).catStar = 4;                // its skills change at other stars than the last
    SceneManager::GetInstance().PushUIPanel("CatPage/CatStarUpMenu", {4, Json::object(), OwnedCall<>(), 0});
    Advance(3.5);
    EXPECT_NE(Says(tips + "1/Content").find("学会了"), std::string::npos) << "not that a skill is better which it never had";
    for (int skill = 0; skill < 2; ++skill) {
        Press(star + "BlackBG");
        EXPECT_TRUE(Shown(tips + "2"));
        EXPECT_FALSE(Says(tips + "2/Tip_2_0/Change/Val").empty());
    }
}

TEST_F(CatShowsTest, ClothesThatComeWithAStarArePutOn) {
    Start("hour");
    // Three join the three already held. At three a star the cat goes from star 1 to 3.
    Cats().ReceiveCatPieces(1, 3, &listener);            // six: two stars, the second brings clothes
    Advance(0.3);
    Cats().ReqMaxStarUp(1, &listener, [](const Json& reply) { SceneManager::GetInstance().PushUIPanel("CatPage/CatStarUpMenu", {1, reply}); });
    Advance(4);
    EXPECT_EQ(Cats().GetCatTempData(1).catStar, 3);
    EXPECT_NE(Says(tips + "1/Content").find("勇气创可贴"), std::string::npos);
    Advance(2);
    Picture("star_clothes");
    Press(star + "BlackBG");
    EXPECT_FALSE(Shown(star));
}

TEST_F(CatShowsTest, AGrownBondMayBeLeftAfterASecond) {
    Start("month");
    // A null reply, where the tests above pass an object, brings up the show of the bond instead
    // of the stars.
    SceneManager::GetInstance().PushUIPanel("CatPage/CatStarUpMenu", {4, Json()});
    Advance(1.1);
    Press(star + "BlackBG", 0.5);
    EXPECT_FALSE(Shown(star));
    Advance(3);                                          // nothing goes on behind it
}

TEST_F(CatShowsTest, GiftsAreCountedWhileTheButtonIsHeld) {
    Start("month");
    IndoorManager::CatToInviteOrFeed = 1;                // a level below its last one, 805 points to go
    Bag().AddItem("17_12", 9, ItemUsage::Debug, &listener);
    Advance(0.3);
    SceneManager::GetInstance().PushUIPanel("CatPage/CatLevelUpMenu", {});
    Advance(1);
    const int lunches = Bag().GetItemAmount("17_1");
    // Four seconds are enough to reach the whole stock of 17_1, and the counter has to stop there.
    // Cancel puts it back to 1.
    Hold(gifts + "UseItem/AddBtn", 4);
    EXPECT_EQ(Says(gifts + "UseItem/UseNum"), std::to_string(lunches)) << "to the last one";
    Press(gifts + "CancleBtn");
    EXPECT_EQ(Says(gifts + "UseItem/UseNum"), "1");
}

TEST_F(CatShowsTest, WhatTheLastLevelCannotHoldIsLostOnlyWithLeave) {
    Start("month");
    IndoorManager::CatToInviteOrFeed = 1;                // a level below its last one, 805 points to go
    Bag().AddItem("17_12", 15, ItemUsage::Debug, &listener);
    Advance(0.3);
    const int boxes = Bag().GetItemAmount("17_12");
    SceneManager::GetInstance().PushUIPanel("CatPage/CatLevelUpMenu", {});
    Advance(1);
    auto& shelf = Need(gifts + "LitemList").Need<LoopScroll>();
    // Starts the list at its last cell, so that the cell exists when CellAt asks for it.
    shelf.RefillCells(shelf.totalCount - 1);
    shelf.CellAt(shelf.totalCount - 1)->Need<Button>().Press();  // the rarest: 80 points each
    Hold(gifts + "UseItem/AddBtn", 3);
    // 805 points at 80 each take 11 boxes, since 10 give 800. Those 11 give 880, hence the 75
    // points that the warning names.
    EXPECT_EQ(Says(gifts + "UseItem/UseNum"), "11");
    Press(gifts + "DoneBtn");
    EXPECT_NE(Says("CatLevelUpMenu/TipView/Board/Content").find("溢出 75 点"), std::string::npos);
    Press("CatLevelUpMenu/TipView/Board/BtnCancle");
    EXPECT_EQ(Bag().GetItemAmount("17_12"), boxes);
    Press(gifts + "DoneBtn");
    Press("CatLevelUpMenu/TipView/Board/BtnDone", 2);
    EXPECT_EQ(Bag().GetItemAmount("17_12"), boxes - 11);
    EXPECT_EQ(Cats().GetCatTempData(1).closenessLv, 15);
    EXPECT_TRUE(Shown(gifts + "Info/LevelTip/MaxLevelTipWord"));
    EXPECT_FALSE(Shown(gifts + "DoneBtn"));
}

TEST_F(CatShowsTest, ABarShowsEachLevelThatACatHasGained) {
    Start("hour");
    GameObject& node = *Templates::Instantiate("Cats/ClosenessProgress", &Need("TopCanvas"));
    // From level 2 to 4 with 30 points left over: two levels gained mean two flashes, and the bar
    // ends at 30 of the 220 that level 4 asks for.
    node.Need<UIClosenessProgress>().DoShow({30, 2, 4});
    int flashes = 0;
    bool flashed = false;
    float most = 0;
    for (int frame = 0; frame < 60 * 12 && node.ActiveSelf(); ++frame) {
        Advance(1.0 / 60);
        const bool flash = node.Need("LvUpLighting").ActiveSelf() && node.Need<CanvasGroup>("LvUpLighting").alpha > 0.9f;
        // Counts the frame on which the light comes up, not those it stays up, so a flash lasting
        // many frames is one.
        flashes += flash && !flashed;
        flashed = flash;
        most = std::max(most, node.Need<Image>("Foreground").fillAmount);
    }
    EXPECT_EQ(flashes, 2);
    EXPECT_EQ(most, 1);
    EXPECT_FALSE(node.ActiveSelf());
    EXPECT_FLOAT_EQ(node.Need<Image>("Foreground").fillAmount, 30.0f / 220);
}
