/*
 * Plays the hotel's main screen against a test server: raising the house a level, the pictures for
 * day and night, the sky of a given date, skins, and the hotel's name. Most tests set a manual
 * clock, log in and push HotelMenu, which OpenAt does in one go, then tap, let time pass with
 * Advance, and compare what the scene shows with the player's data. ExpectAtRest describes the
 * screen when no level-up is running, and the tests that break one off end with it. Gold and Level
 * are read afresh from the player data on each call, so a test keeps its own earlier value to
 * compare with.
 */
#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Graphic.h"
#include "engine/Pointer.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "engine/World.h"
#include "game/building/DayNightCycleManager.h"
#include "game/building/HotelLevelManager.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/RoomsData.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "support/ServerGame.h"
#include "ui/popups/UINewsBox.h"

class HotelLevelTest : public ServerGame {
protected:
    // Set in the constructor, so it is in place before a test logs in; a test that needs another
    // account replaces it before OpenAt.
    HotelLevelTest() { account = "new"; }
    // screen has to stay the first of the four: members are initialised in the order they are
    // declared, and the other three are built from it.
    const std::string screen = "Canvas/HotelMenu/", house = screen + "BG/Street/Hotel/Img";
    const std::string title = screen + "LevelUp/Place/LevelUpTitle", rewards = screen + "LevelUp/LevelUpRwd";
    // The time stamp counts seconds and the manual clock thousandths of a second, hence the
    // factor.
    void SetClock(const std::string& moment) { Time::UseManualClock(DateUtils::GetTimeStampFromString(moment) * 1000); }
    void OpenAt(const std::string& moment) {      // the street has nothing else to say
        SetClock(moment);
        Login();
        // This has to follow Login and not precede it, or the time learnt from the server would
        // win over the one from SetClock.
        GameTimeManager::ForgetServerTime();      // by the clock of this machine, which can be set
        SceneManager::GetInstance().PushUIPanel("HotelMenu");
        // The screen gets four seconds to finish opening, so that taps and measured positions meet
        // it at rest.
        Advance(4);
    }
    // A node that cannot be found counts as not shown, like one below an inactive parent; false
    // does not tell the two apart.
    static bool Shown(const std::string& path) {
        const GameObject* node = GameObject::FindInScenes(path, true);
        return node && node->ActiveInHierarchy();
    }
    // The node must exist and carry an Image with a sprite, as nothing is checked on the way to
    // the name.
    std::string Picture(const std::string& path) const { return GameObject::FindInScenes(path)->Need<Image>().sprite->name; }
    static int Gold() { return Data<ItemPlayerData>().GetItemAmount(Const::GoldId); }
    static int Level() { return Data<HotelLevelPlayerData>().currentLevel; }
    // The picture's name is compared whole, so this fits daytime: level 1 gives MainMenuHotel/1,
    // while after dark level 0 shows 0_Night.
    void ExpectAtRest(int level) {
        EXPECT_EQ(Level(), level);
        EXPECT_EQ(Picture(house), "MainMenuHotel/" + std::to_string(level));
        for (const std::string& part : {screen + "EfBackMark", title, rewards}) EXPECT_FALSE(Shown(part)) << part;
        // Order 0 and height 1 are the resting values; a level-up cut short must not leave the
        // house raised above its neighbours or stretched.
        EXPECT_EQ(GameObject::FindInScenes(screen + "BG/Street/Hotel")->Need<Canvas>().order, 0);
        EXPECT_EQ(GameObject::FindInScenes(house)->LocalScale().y, 1);
    }
};

TEST_F(HotelLevelTest, ATapOnTheReadyHouseBringsTheNextOneWithItsRewards) {
    OpenAt("2026-05-05 12:00:00");
    ExpectAtRest(0);
    EXPECT_TRUE(Shown(screen + "BG/Street/CanLvUpTip"));
    // Gold and the notice bar's height are noted before the tap, as the level-up changes both.
    const int gold = Gold();
    const GameObject& notices = Need("HorBar/Bar");
    const float hidden = notices.LocalPosition().y;
    Tap(screen + "BG/Street/CanLvUpTip");
    Advance(0.2);
    EXPECT_TRUE(Shown(screen + "EfBackMark"));
    // 1.2 seconds after the tap the bar must not have moved; 2.7 seconds after it the title and
    // the rewards are up.
    Advance(1);
    EXPECT_EQ(notices.LocalPosition().y, hidden) << "the achievement waits: the title stands there";
    Advance(1.5);
    EXPECT_EQ(GameObject::FindInScenes(title + "/Num")->Need<Text>().text, "1");
    EXPECT_TRUE(Shown(rewards));
    // The 500 are already there while the rewards still show, so closing them is not what pays.
    EXPECT_EQ(Gold(), gold + 500);
    Tap(rewards + "/CloseMark 0 -270");
    Advance(2);
    // Lower than before means the bar has come down into view, now that the title is gone.
    EXPECT_LT(notices.LocalPosition().y, hidden);
    ExpectAtRest(1);
    EXPECT_TRUE(Shown(screen + "BG/Street/LevelTip"));

    // The mark is read after a relaunch, so it must have been stored and not merely remembered.
    // The second relaunch asks the same of its removal.
    RelaunchAtServer();
    Login();
    EXPECT_TRUE(MessageManager::GetInstance().CheckRedDotMessageType("RD_8")) << "nobody has looked at the new furniture yet";
    HotelLevelManager::GetInstance().RemoveRDMessage();
    RelaunchAtServer();
    Login();
    EXPECT_FALSE(MessageManager::GetInstance().CheckRedDotMessageType("RD_8"));
}

TEST_F(HotelLevelTest, ALevelUpThatIsInterruptedAnywhereLeavesTheNewHouseAndNoShadow) {
    // The moments run from the tap itself to the time when the rewards are showing, which the
    // first test finds at 2.7 seconds.
    for (const double moment : {0.0, 0.1, 0.3, 0.6, 1.0, 2.0, 3.0}) {
        SCOPED_TRACE(moment);
        RelaunchAtServer();
        SetClock("2026-05-05 12:00:00");
        // A player of its own for each moment, such as player0.100000, lets each round begin at
        // level 0; otherwise ExpectAtRest(1) would fail from the second round on.
        Login("player" + std::to_string(moment));
        SceneManager::GetInstance().PushUIPanel("HotelMenu");
        Advance(4);
        const int gold = Gold();
        Tap(screen + "BG/Street/CanLvUpTip");
        Advance(moment);
        // Comparing doubles is exact here, because moment is a copy of the same literal. In this
        // round the connection is lost as well, and the level-up must still be complete at the
        // end.
        if (moment == 0.1) server->Drop();
        // Another screen covers the hotel in the middle of the animation, stays for eight seconds
        // and goes; the house below must then look finished.
        SceneManager::GetInstance().PushUIPanel("gallery");
        Advance(8);
        SceneManager::GetInstance().PopUIPanel();
        Advance(2);
        ExpectAtRest(1);
        EXPECT_EQ(Gold(), gold + 500);
    }
}

TEST_F(HotelLevelTest, AGameThatEndsDuringALevelUpIsPaidOnceAndShowsTheRightHouse) {
    // The early moments lie close together, where the request may or may not have reached the
    // server before the game ends.
    for (const double moment : {0.0, 0.02, 0.05, 0.5, 2.5}) {
        SCOPED_TRACE(moment);
        const std::string player = "player" + std::to_string(moment);
        RelaunchAtServer();
        Login(player);
        SceneManager::GetInstance().PushUIPanel("HotelMenu");
        Advance(4);
        const int gold = Gold();
        Tap(screen + "BG/Street/CanLvUpTip");
        Advance(moment);
        RelaunchAtServer();
        // The same player comes back, so what is seen now is what was kept of the level-up.
        Login(player);
        SceneManager::GetInstance().PushUIPanel("HotelMenu");
        Advance(4);
        // Either outcome is right as long as house and gold agree: at level 0 the gold is
        // unchanged, at level 1 it is 500 more. A reward without its level, or one paid twice,
        // fails.
        EXPECT_EQ(Gold(), gold + 500 * Level());
        ExpectAtRest(Level());
    }
}

TEST_F(HotelLevelTest, SkyAndStreetFollowTheClock) {
    OpenAt("2026-05-05 17:29:50");
    EXPECT_EQ(Picture(screen + "BG/Street/Ground"), "HotelStreet/1");
    // OpenAt's four seconds leave the clock before half past five and these sixteen carry it
    // beyond: 17:29:50 plus 20 is 17:30:10.
    Advance(16);
    EXPECT_EQ(Picture(screen + "BG/Street/Ground"), "HotelStreet/1_Dusk");
    SetClock("2026-05-05 19:00:00");
    // The clock has jumped, so the pictures get a few seconds to follow.
    Advance(6);
    EXPECT_EQ(Picture(house), "MainMenuHotel/0_Night");
    SceneManager::GetInstance().PushUIPanel("KitchenMenu");
    // No time passes between the push and this line: a screen opened at night must pick its night
    // picture at once instead of waiting for the next change.
    EXPECT_EQ(Picture("KitchenMenu/Room"), "Kitchen/room_Night");
    SceneManager::GetInstance().PushUIPanel("Activity/ActivityMenu", {std::string("9"), 0});
    EXPECT_EQ(Picture("ActivityMenu/Content/PageParent/Page_9/BGImg"), "ActivityBGPack/gift_hall_Night");
    // This sprite stands in a page of its own and gets its night picture through the Daylight
    // component, not through a menu.
    const auto& beach = OpenPage(R"(<Sprite sprite="CatTrip/1"><With component="Daylight"/></Sprite>)").Need<SpriteRenderer>("");
    EXPECT_EQ(beach.sprite->name, "CatTrip/1_Night") << "also in a garden's world";
    SetClock("2026-05-06 08:00:00");
    Advance(6);
    // The kitchen lies below the activity screen by now, and it has to follow the morning all the
    // same.
    EXPECT_EQ(Picture("KitchenMenu/Room"), "Kitchen/room") << "while one cooks";
    EXPECT_EQ(beach.sprite->name, "CatTrip/1");
}

TEST_F(HotelLevelTest, TheSkyOfTheDay) {
    OpenAt("2026-05-05 12:00:00");
    const struct {
        const char *moment, *why;
        int sky;
    } cases[] = {{"2026-12-25 20:00:00", "a holiday's night", 14}, {"2027-01-19 20:00:00", "the last day of a star sign", 3}, {"2027-01-19 12:00:00", "the same by day", 15},
                 {"2026-09-25 05:59:59", "the night before the morning", 6}, {"2026-09-22 18:00:00", "a sign ends at dusk", 16}};
    for (const auto& one : cases) {
        SetClock(one.moment);
        EXPECT_EQ(DayNightCycleManager::GetInstance().GetHotelOutSideEFData().resId, one.sky) << one.why;
    }
    const auto& calendar = Table<DateLoader>();
    // 摩羯座 is Capricorn. Its span begins in December and ends in January, so its first day is later
    // in the calendar than its last, and a plain test for lying between the two would miss 2
    // January. The day before it begins still belongs to 射手座, Sagittarius.
    EXPECT_EQ(calendar.GetStarName(DateUtils::GetTimeStampFromString("2027-01-02")), "摩羯座") << "it goes over New Year";
    EXPECT_EQ(calendar.GetStarName(DateUtils::GetTimeStampFromString("2026-12-21")), "射手座");

    int special = 0;                              // of the week's ordinary days: one to five, and one of the weekend
    // The 8th to the 14th are seven days in a row, so each day of the week comes up once. Days
    // below ten need the leading zero: 8 becomes 2026-07-08. An ordinary sky has resId 0, so the
    // sum counts the others.
    for (int day = 8; day < 15; ++day) {
        SetClock("2026-07-" + std::string(day < 10 ? "0" : "") + std::to_string(day) + " 12:00:00");
        special += DayNightCycleManager::GetInstance().GetHotelOutSideEFData().resId != 0;
    }
    EXPECT_EQ(special, 2);
}

TEST_F(HotelLevelTest, SkinsAreBoughtAndWornAndLevelsSayWhatTheyTake) {
    // The server's kind of account and the one used to log in must agree, and both are needed
    // before OpenAt.
    account = server->accountKind = "hour";
    OpenAt("2026-05-05 12:00:00");
    const std::string menu = "Canvas/HotelDiyMenu/", list = menu + "Skins/Board/List/Viewport/Content";
    auto& hotel = Data<HotelLevelPlayerData>();
    SceneManager::GetInstance().PushUIPanel("HotelDiyMenu");
    Advance(1);
    const auto says = [&](const std::string& path) { return GameObject::FindInScenes(menu + path)->Need<Text>().text; };
    EXPECT_EQ(says("Content/Unlock/Progress/Bar/Text"), "100%") << "the first level is paid for";
    Tap(menu + "Content/Level/NextLevelBtn");
    Advance(1);
    // The text asks the player to raise the hotel to level 1 first; a level further ahead shows
    // this instead of its progress.
    EXPECT_EQ(says("Content/Unlock/UpdateTip/Text"), "先把旅馆升到 1 级吧");
    EXPECT_FALSE(Shown(menu + "Content/Unlock/Progress"));

    Tap(menu + "Content/DiyBuildingBtn");
    Advance(1);
    Tap(menu + "Skins/Board/Tabs/1");
    Advance(1);
    EXPECT_EQ(says("Skins/Board/Count"), "1/4");
    const int gold = Gold();
    const GameObject* cells = GameObject::FindInScenes(list);
    // BuyBtn merely opens the purchase box; the gold goes when that box's own button is tapped.
    cells->Child(1).Need<Button>("BuyBtn").Press();
    Advance(1);
    Tap("CommonBuyItem/Content/Btn_buy");
    Advance(1);
    EXPECT_EQ(Gold(), gold - 8000);
    // A skin just bought is worn at once. The second cell is 1002 and the first 1001.
    EXPECT_EQ(hotel.NowDiyStreet(), 1002);
    EXPECT_EQ(says("Skins/Board/Count"), "2/4");
    cells->Child(0).Need<Button>("UseBtn").Press();
    Advance(1);
    EXPECT_EQ(hotel.NowDiyStreet(), 1001);
    EXPECT_TRUE(cells->Child(0).Find("Hint_using")->ActiveSelf());
    // The second skin is put on again so that the street seen at the end differs from the one the
    // hotel began with.
    cells->Child(1).Need<Button>("UseBtn").Press();
    Advance(1);
    SceneManager::GetInstance().PopUIPanel();
    Advance(1);
    EXPECT_EQ(Picture(screen + "BG/Street/Ground"), "HotelStreet/2") << "what was chosen below other screens";
}

TEST_F(HotelLevelTest, TheHotelGetsAName) {
    Login();
    const std::string board = "Canvas/SetNameMenu/Content/Board/";
    auto& rooms = Data<RoomsData>();
    // The first round uses up the ticket, so the second is refused without further preparation.
    for (const bool hasTicket : {true, false}) {
        SceneManager::GetInstance().PushUIPanel("SetNameMenu");
        Advance(1);
        InputField& field = GameObject::FindInScenes(board + "InputField")->Need<InputField>();
        const std::string proposed = field.GetText();
        EXPECT_FALSE(proposed.empty());
        Tap(board + "BtnList/RandomBtn");
        EXPECT_NE(field.GetText(), proposed);
        // One full-width and one ordinary blank: a check for the ordinary one alone would let this
        // pass as a name.
        field.SetText("　 ");
        EXPECT_FALSE(Need(board + "BtnList/DoneBtn").Need<Button>().Usable()) << "blanks are no name, however wide";
        Tap(board + "BtnList/CancleBtn");
        Advance(0.5);
        EXPECT_FALSE(Need(board + "BtnList/DoneBtn").Need<Button>().Usable()) << "it rests, and the others stay where they are";
        // The button is not usable, so the press is fed as raw pointer events at its place on the
        // screen; it must neither confirm nor refill the field.
        const Vec2 done = Screen::FromWorld(Need(board + "BtnList/DoneBtn").WorldPosition());
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) {
            Pointer::Feed(0, kind, done);
            Advance(0.1);
        }
        EXPECT_EQ(field.GetText(), "") << "the old name doesn't come back to be taken";
        // Eight characters are typed in the first round and the first six stay, with the emoji
        // uncut.
        field.Type(hasTicket ? "云🐱朵鱼鱼鱼多了" : "别的");
        Tap(board + "BtnList/DoneBtn");
        Advance(4);
        // This holds in both rounds: the refused name must not replace the one from the first.
        EXPECT_EQ(rooms.HotelName, "云🐱朵鱼鱼鱼");
        EXPECT_EQ(Shown(board + "InputField"), !hasTicket) << "a refusal leaves it open";
    }
    // The menu is still open from the refused round; the news box is put away before its button is
    // tapped again.
    PopUp<UINewsBox>().SetActive(false);
    Tap(board + "BtnList/DoneBtn");
    Advance(4);
    EXPECT_FALSE(Shown(board + "InputField")) << "its own name is free";
}
