// From launch to the hotel, as players go: by the buttons on the screen.
#include <algorithm>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GamePlayerData.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Scenes.h"
#include "engine/Time.h"
#include "game/clipart/ClipArtSnapShot.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/console/MyConsole.h"
#include "game/guests/GuestManager.h"
#include "game/guests/ShoppingManager.h"
#include "game/hotelevents/HotelEventPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/start/UIStart.h"
#include "lib/Log.h"
#include "net/PlayerPrefabsUtil.h"
#include "support/SdkGame.h"
#include "ui/menus/UIManager.h"

// Shared by the tests of the way in. They reach the screens by object paths and let time pass
// through Advance, so each wait is either a fixed number of seconds or an Until with an upper
// limit. Tests that begin at the start screen use AtEntry; those that need the hotel run the
// "login" step first.
class StartTest : public SdkGame {
protected:
    // The test framework builds the fixture before it calls SetUp, so the flag already stands when
    // the base class prepares the game.
    StartTest() { goesOn = true; }
    // Members are initialised in the order of declaration, so page must stay ahead of phonePage,
    // which is built from it. phonePage ends with a slash and takes a field's name directly; page
    // does not.
    const std::string entry = "UIStart/ClearPanel/EnterBtn", page = "UILogin/_tf_Content", phonePage = page + "/_tf_Login_Phone/";

    // In few frames, until something shows that the player can use.
    bool Until(const std::string& path, double seconds = 30) {
        // Looks before each step, so a path that is already there costs no time here. With the
        // default of 30 seconds it gives up after about 300 steps of 0.1.
        for (double passed = 0; passed < seconds && !Shown(path); passed += 0.1) Advance(0.1);
        // Spent after a failure too. The path is then asked for again, so a thing that showed for
        // a moment and went away counts as not shown.
        Advance(0.6);  // it has come to rest
        return Shown(path);
    }
    bool AtEntry() {
        // The result is dropped, because the return line below decides: the button must be there
        // and the announcement gone.
        Until(entry);
        if (Shown("AnnouncementMenu")) Tap("AnnouncementMenu/ContentNode/Hint");  // read, from the second start on
        Advance(0.6);
        return Shown(entry) && !Shown("AnnouncementMenu");
    }
    // An ASSERT in here ends only this helper, not the test that called it. The caller goes on,
    // and its own checks then fail on a page that never opened.
    void EnterPhonePage() {
        ASSERT_TRUE(AtEntry());
        Tap(entry);
        ASSERT_TRUE(Until(page));
        Tap(page + "/_tf_Login_OtherMethoud/_btn_SwitchModeToPhone");
    }
    // Puts the whole text in at once, not key by key. What the field keeps may differ from what it
    // was given, so tests that care read it back.
    void Type(const std::string& field, const std::string& text) { Need(phonePage + field).Get<InputField>()->SetText(text); }
    // Reads the current player at each call; to compare two players, keep the first result before
    // the second logs in.
    static std::string PlayerID() { return Data<GamePlayerData>().GetPlayerID(); }
};

// Without news.
TEST_F(StartTest, FewWindowsStandBeforeTheHotel) {
    std::string seen;
    // Each opened panel adds its name and one space, so the number of spaces is the number of
    // panels. Messages that do not start with the prefix are passed over.
    Log::Listen(&listener, [&seen](Log::Level, const std::string& text) {
        if (const std::string opens = "UIManager::PushUIPanel UIName:"; text.starts_with(opens)) seen += text.substr(opens.size()) + " ";
    });
    std::int64_t now = DateUtils::GetTimeStampFromString("2027-04-14 10:00:00");
    // Starts the game again, goes to the hotel and returns how many other panels opened on the
    // way. The hours are added to now for good: windows(0) stays at 10:00 on 14 April, windows(24)
    // moves to 10:00 on the 15th. The clock takes milliseconds, hence the factor 1000.
    const auto windows = [&](int hoursLater) {
        RelaunchAtServer();
        Time::UseManualClock((now += hoursLater * 3600) * 1000);
        EXPECT_TRUE(Until(entry) && !Shown("AnnouncementMenu"));
        // Forgets what opened during the relaunch, so that only panels after the tap are counted.
        seen.clear();
        Tap(entry);
        EXPECT_TRUE(Until("HotelMenu"));
        Advance(3);
        UIManager& menus = *SceneManager::GetInstance().GetCurrentSceneManager();
        // Closes one window per round and gives the next 2 seconds to come. The limit of 20 rounds
        // ends the loop if a window will not close.
        for (int i = 0; i < 20 && !menus.IsTopUIBase("HotelMenu"); ++i, Advance(2)) {
            // The daily reward is taken by its button unless the black background lies there;
            // other windows get the back command.
            if (Shown("DailyRwdMenu") && !Shown("DoneBtn/BlackBG")) Tap("DoneBtn/BG");
            else menus.GoBack();
        }
        // With "HotelMenu DailyRwdMenu " there are two spaces, so the result is 1.
        return std::ranges::count(seen, ' ') - 1;  // beside the hotel
    };
    Time::UseManualClock(now * 1000);
    ASSERT_TRUE(Steps::Run("login"));
    EXPECT_EQ(windows(0), 0) << seen;
    EXPECT_LE(windows(24), 4) << seen;
}

TEST_F(StartTest, ANewPlayerStandsInTheHotelAfterTwoTapsAndStaysThereThroughAReconnect) {
    ASSERT_TRUE(Steps::Run("login"));
    EXPECT_EQ(Scenes::ActiveName(), "Indoor");
    EXPECT_FALSE(PlayerID().empty());
    for (const MobPushEnum kind : {MobPushEnum::HourType_24, MobPushEnum::HourType_48}) EXPECT_TRUE(Sdk().mobPushSDKManager.CheckMobPushType(kind));
    // Counts from here, after the login has loaded its scene. Zero at the end shows that the
    // reconnect went by without loading a scene again.
    int loaded = 0;
    Scenes::Loaded().Add(&listener, [&] { ++loaded; });
    server->Drop();
    Advance(3);
    EXPECT_TRUE(Session().IsConnected() && Shown("HotelMenu"));
    EXPECT_EQ(loaded, 0);

    RelaunchAtServer();  // the second time, one tap does
    ASSERT_TRUE(AtEntry());
    Tap(entry);
    EXPECT_TRUE(Until("HotelMenu"));
}

TEST_F(StartTest, WhoTestsStartsAnewFromTheConsoleAndTheStartWaitsUntilItCloses) {
    Files::Write(Files::Persistent() + "server.json", R"({"isTestAccount": 1})");
    ASSERT_TRUE(Steps::Run("login"));
    MyConsole::Current()->Open();
    MyConsole::Current()->SetupViewType(MyConsole::commandView);
    // Gives the chosen view a moment before its buttons are searched.
    Advance(0.1);
    // Found by its label, since the test knows no path for it. If no label matched, nothing would
    // be pressed and the check for UIStart below would fail.
    for (Button* button : Need("TopCanvas/MyConsole/Window/Commands").GetInChildren<Button>())
        if (const Text* label = button->Find<Text>("label"); label && label->GetText() == "重新登录") button->Press();
    // Here false is the good result: for 12 seconds the start screen stands without its button,
    // because the console is still open.
    EXPECT_FALSE(Until(entry, 12));
    EXPECT_TRUE(Shown("UIStart"));
    Tap("TopCanvas/MyConsole/lilBut");
    EXPECT_TRUE(AtEntry());
}

TEST_F(StartTest, AnotherPlayerComesInWithoutATraceOfTheFirst) {
    ASSERT_TRUE(Steps::Run("login"));
    const std::string first = PlayerID();
    // Left behind by the first player; the last line of the test asks for the same key as the
    // second player and must get nothing.
    PlayerPrefabsUtil::SavePlayerData("mine", "secret");
    GameManager::GetInstance().Relogin();
    ASSERT_TRUE(AtEntry());
    Tap("UIStart/ClearPanel/LogoutBtn");
    Advance(0.6);
    EXPECT_EQ(Need("UIStart/ClearPanel/LogoutDoneMenu/Content/Info/Tip_1").Get<Text>()->GetText(), "目前使用的登录方式为 Taptap登录");
    Picture("filled logout");
    Tap("UIStart/ClearPanel/LogoutDoneMenu/ButtonList/Btn_2");
    Advance(0.6);
    EXPECT_FALSE(Shown("UIStart/ClearPanel/LogoutBtn"));
    // Held by reference, so the check after the new login reads this same label again.
    const Text& shownID = *Need("UIStart/PlayerText").Get<Text>();
    EXPECT_EQ(shownID.text, "");

    EnterPhonePage();
    EXPECT_FALSE(Shown(phonePage + "_input_Id") || Shown(phonePage + "_btn_LoginById")) << "for testers";
    // The blanks are meant: phones.json is asked below for the bare number, so the login works
    // only if the game strips them.
    Type("_tf_Phone", " 13800138000 ");
    Tap(phonePage + "_btn_SendCaptcha");
    Advance(0.5);
    EXPECT_FALSE(Shown(phonePage + "_btn_SendCaptcha")) << "one tap, one code";
    // Read after the request, because the code is looked up under the number it was sent to and is
    // not fixed in the test.
    Type("_tf_Captcha", Json::parse(*Files::Read(Files::Persistent() + "phones.json"))["13800138000"].str());
    Advance(0.05);
    Picture("filled phone login");
    Tap(phonePage + "_btn_Regist");
    Advance(1);
    // Checked before the wait for the hotel, while the start screen's label can still be read.
    EXPECT_EQ(shownID.text, "玩家ID:" + PlayerID());
    ASSERT_TRUE(Until("HotelMenu"));
    EXPECT_NE(PlayerID(), first);
    EXPECT_EQ(PlayerPrefabsUtil::GetPlayerData("mine"), "");
}

TEST_F(StartTest, ANewPlayerBuysCrystalsAndWatchesAnAdvertForATicket) {
    const auto count = [](const char* itemID) { return Data<ItemPlayerData>().GetItemAmount(itemID); };
    ASSERT_TRUE(Steps::Run("login"));
    // Kept as a base, so the checks below measure gains and do not depend on what a new player
    // starts with.
    const int crystals = count(Const::CrystalId), tickets = count("1_1");
    ASSERT_TRUE(Steps::Run("buy 202; wait 1; tap Phone/PayCard/Card/Pay; wait 2; find CommonShowRwdMenu"));
    EXPECT_EQ(count(Const::CrystalId), crystals + 600);
    Picture("owned");
    ASSERT_TRUE(Steps::Run("tap CommonShowRwdMenu/CloseBtn 0 -250; wait 1; advert; wait 6; find CommonRwdTip; find ItemCard"));
    EXPECT_EQ(count("1_1"), tickets + 1);
}

TEST_F(StartTest, TheBackKeyClosesWhatOpensBeforeTheLogin) {
    ASSERT_TRUE(AtEntry());
    // Each pair is a button under ClearPanel and the window it opens. One window must be gone
    // before the next button can be tapped.
    constexpr std::pair<const char*, const char*> windows[] = {{"ClearBtn", "ClearDoneMenu"}, {"Protocol", "EnterTipNode"}, {"Tip", "UIStart/TipNode/BlackBG"}};
    for (const auto& [button, window] : windows) {
        Tap(std::string("UIStart/ClearPanel/") + button);
        Advance(1);
        // An ASSERT, since the back key would prove nothing if no window had opened.
        ASSERT_TRUE(Shown(window)) << window;
        App::onBack();
        Advance(1);
        EXPECT_FALSE(Shown(window)) << window;
    }
}

TEST_F(StartTest, WhateverIsTypedGetsAClearWordAndStaysWhereItIs) {
    // Opens the fields for testers. Without this file _input_Id stays hidden, as the test of the
    // second player expects, and the last row below could not type into it.
    Files::Write(Files::Persistent() + "server.json", R"({"isTestAccount": 1})");
    EnterPhonePage();
    const std::string longText = std::string(5000, '9');
    // The order of the rows matters. The fifth leaves 13800138000 in the phone field, and the
    // sixth writes to another field, so the wrong code further down is sent with a good number.
    const struct {
        const char *field, *button;
        std::string typed, tip;
    } cases[] = {{"_tf_Phone", "_btn_Regist", "", "请输入手机号"},
                 {"_tf_Phone", "_btn_Regist", "12345678901", "手机号格式错误"},
                 {"_tf_Phone", "_btn_Regist", "+86 138 0013 8000", "手机号格式错误"},
                 {"_tf_Phone", "_btn_SendCaptcha", longText, "手机号格式错误"},
                 {"_tf_Phone", "_btn_Regist", "13800138000", "请输入验证码"},
                 {"_input_Id", "_btn_LoginById", "   ", "请输入账号"}};
    for (const auto& one : cases) {
        Type(one.field, one.typed);
        // Read back instead of taken from the row, so a field that limits its length still passes;
        // only a change made by the button counts.
        const std::string kept = Need(phonePage + one.field).Get<InputField>()->GetText();
        Tap(phonePage + one.button);
        EXPECT_EQ(LineTip(), one.tip) << one.typed.substr(0, 40);
        EXPECT_EQ(Need(phonePage + one.field).Get<InputField>()->GetText(), kept);
        EXPECT_TRUE(Shown(page));
    }
    Type("_tf_Captcha", "000000");
    Tap(phonePage + "_btn_Regist");
    EXPECT_TRUE(Until("CommonLineTip/Warning", 5));
    EXPECT_TRUE(Until(page)) << "a wrong code leads back to the page";
    EXPECT_EQ(Need(phonePage + "_tf_Phone").Get<InputField>()->GetText(), "13800138000");

    // Quotes, a closing brace and a tag would break text that is pasted together unescaped. In
    // UTF-8 this start has 16 bytes and each cat adds 3, so the loop stops at 5002 bytes and never
    // inside a character.
    std::string strange = "🐱\"};DROP--<b>";
    while (strange.size() < 5000) strange += "猫";
    Type("_input_Id", strange);
    Advance(0.05);
    Picture("strange account");
    Tap(phonePage + "_btn_LoginById");
    EXPECT_TRUE(Until("HotelMenu"));
}

TEST_F(StartTest, NoFailureOfTheOutsideIsADeadEnd) {
    const std::string box = "CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone";
    const Json saved = Json::object({{"result", 1}, {"userId", "tuan"}, {"loginType", 5}, {"loginMethod", 0}});
    // Takes the login by value and sets the type on that copy, so each step chooses its type
    // without touching saved.
    const auto save = [](Json login, int type) { PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_Login, login.set("loginType", type).dump(), false); };

    save(saved, 5);
    server->loginCode = 40;  // refused by the game server: said, then from the entry again
    ASSERT_TRUE(AtEntry());
    Tap(entry);
    ASSERT_TRUE(Until(box));
    Tap(box);
    ASSERT_TRUE(AtEntry());

    save(saved, 8);          // the channel's platform refuses, or says something that nobody understands
    for (const int result : {0, 7}) {
        // The platform gives no answer of its own from here, so the line passed to Say is the one
        // the game hears. Relogin at the end of the round brings back the entry for the next
        // result.
        BeSilent();
        Tap(entry);
        Advance(0.5);
        Say("{\"type\": 11, \"loginType\": 8, \"result\": " + std::to_string(result) + "}");
        ASSERT_TRUE(Until(page)) << result;
        GameManager::GetInstance().Relogin();
        ASSERT_TRUE(AtEntry());
    }

    save(saved, 5);          // the connection is lost before the player's data has come, and does not come back
    server->loginCode = 0;
    // Empties the pages on their way, so the login is accepted but no player data arrives.
    server->badNetwork = [](std::vector<std::string>& pages) { pages.clear(); };
    Bridge().baseSDK = nullptr;
    Tap(entry);
    Advance(1);
    // Changed only after the first login has passed with 0. The drop then forces a new login, and
    // that one is refused.
    server->loginCode = 1;
    server->Drop();
    ASSERT_TRUE(Until(box));
    Tap(box);

    server->loginCode = 0;   // all is well again
    server->badNetwork = nullptr;
    ASSERT_TRUE(AtEntry());
    Tap(entry);
    EXPECT_TRUE(Until("HotelMenu"));
}

TEST_F(StartTest, WhileAServiceSaysNothingThePlayerReadsWhatIsGoingOn) {
    // Every web reply gets status 0, and this stands before the first frames pass, so the start
    // screen meets it from its first request.
    world->web.onTheWay = [](const WebServer::Request&, WebServer::Reply& reply) { reply.status = 0; };
    EXPECT_TRUE(Until("UIStart/BottomBar", 5));
    EXPECT_TRUE(Until("UIStart/ReportBtn", 10));
}

TEST_F(StartTest, ATipThatStandsTooLongOffersAReport) {
    ASSERT_TRUE(AtEntry());
    UIStart& start = *UIStart::Current();
    start.SetTips("x");
    // Longer than the wait that brings the button further down, so it is the open ClearPanel that
    // keeps the button away.
    Advance(9);
    EXPECT_FALSE(Shown("UIStart/ReportBtn")) << "the player can go on";
    Need("UIStart/ClearPanel").SetActive(false);
    start.SetTips("x");
    Advance(7);
    // A new text starts the wait again: at the check "y" is 7 seconds old, although 14 have passed
    // since the panel was hidden.
    start.SetTips("y");
    Advance(7);
    EXPECT_FALSE(Shown("UIStart/ReportBtn"));
    start.SetTips("y");      // nothing new
    // The repeated "y" did not restart the wait, so it is now 8.5 seconds old. The limit therefore
    // lies above 7 and not beyond 8.5.
    Advance(1.5);
    EXPECT_TRUE(Shown("UIStart/ReportBtn"));
    // With false the button goes at once; no time passes before the check.
    start.SetTips("z", false);
    EXPECT_FALSE(Shown("UIStart/ReportBtn"));
}

TEST_F(StartTest, ClearingKeepsTheLoginAndTheDevice) {
    ASSERT_TRUE(AtEntry());
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_Login, "{\"result\": 1}", false);
    // The last argument, false, leaves the keys as written, player number included. One key has no
    // number and two players are among the rest, so the checks can tell what is kept by its name
    // from what is kept by its owner.
    for (const char* key : {"cache", "10001_Player_Prefs_Key_OfflineTips", "10002_Player_Prefs_Key_Diary", "10001_Player_Prefs_Key_SelectRoom"}) PlayerPrefabsUtil::SavePlayerData(key, "x", false);
    const std::string device = Device::Id();
    Tap("UIStart/ClearPanel/ClearBtn");
    Advance(0.6);
    Tap("UIStart/ClearPanel/ClearDoneMenu/ButtonList/Btn_2");
    EXPECT_FALSE(Preferences::Has("cache") || Preferences::Has("10001_Player_Prefs_Key_SelectRoom"));
    EXPECT_TRUE(Preferences::Has("10001_Player_Prefs_Key_OfflineTips") && Preferences::Has("10002_Player_Prefs_Key_Diary")) << "no server knows them";
    EXPECT_TRUE(GameSDKManager::SavedLogin());
    EXPECT_EQ(Device::Id(), device);
}

TEST_F(StartTest, WhoClearsTheCacheLosesNothingAndIsPaidOnce) {
    constexpr std::int64_t hour = 3600 * 1000;
    const std::int64_t begun = DateUtils::GetTimeStampFromString("2027-04-14 10:00:00") * 1000;
    Time::UseManualClock(begun);
    ASSERT_TRUE(Steps::Run("login"));
    // These lines change three kinds of player data: a ticket use, the chosen level and an event.
    // Their traces are looked for after the cache has been cleared.
    Data<ItemPlayerData>().UseItem("1_1", 3, ItemUsage::CollectGameTicket, &GameManager::GetInstance());
    CollectGamePlayerData::chooseCollectGameLevel = {CollectType::Main, 1, 2};
    CollectGamePlayerData::SaveLevelData();
    Data<HotelEventPlayerData>().AddPoolHitEvent("1", "4");
    Advance(1);
    // Lists the coins lying in the hall, tips and costs together, as text. The hall is looked up
    // at each call, so no reference is carried over a relaunch.
    const auto coins = [] {
        auto& hall = *GameManager::GetInstance().GetBaseManager<ShoppingManager>(BaseManagerKind::Shopping);
        std::vector<std::string> texts;
        for (const auto* drops : {&hall.tipDropManager, &hall.costDropManager})
            for (const LocalDropItemData& coin : drops->GetLocalData()) texts.push_back(coin.ToString());
        return texts;
    };
    RelaunchAtServer();
    Time::UseManualClock(begun + 2 * hour);
    ASSERT_TRUE(Steps::Run("login"));
    const auto before = coins();
    // More than five are needed, or a second payment of the same hours could hide among the five
    // extra coins allowed below.
    ASSERT_GT(before.size(), 5u);
    ClipArtSnapShot::CheckVersion();
    ClipArtSnapShot::Save({{.id = 3, .position = {10, 20}, .size = {80, 60}}});
    const auto orders = [] {
        std::string all;
        // Stops at the first slot without an order, so an order behind an empty slot would not be
        // seen.
        for (int slot = 0; const CustomerOrderDataRef* order = Manager<GuestManager>().GetOrderData(slot); ++slot) all += order->ToString() + "\n";
        return all;
    };
    const std::string todays = orders();
    ASSERT_NE(todays, "");

    RelaunchAtServer();
    // Only 20 seconds after the last start, so hardly anything new can be earned and a jump in
    // coins would mean the two hours were paid again.
    Time::UseManualClock(begun + 2 * hour + 20'000);
    ASSERT_TRUE(AtEntry());
    Tap("UIStart/ClearPanel/ClearBtn");
    Advance(0.6);
    Tap("UIStart/ClearPanel/ClearDoneMenu/ButtonList/Btn_2");
    Advance(1);
    ASSERT_TRUE(Steps::Run("login"));
    const auto after = coins();
    // Compares by content and not by position, as the order of the coins may change.
    EXPECT_TRUE(std::ranges::all_of(before, [&after](const std::string& coin) { return std::ranges::find(after, coin) != after.end(); }));
    EXPECT_LE(after.size(), before.size() + 5) << "the hours are paid once";
    EXPECT_EQ(Data<HotelEventPlayerData>().dic_PoolEventHit["1"], "4");
    EXPECT_EQ(orders(), todays);
    ClipArtSnapShot::CheckVersion();                 // as its screen does
    EXPECT_EQ(ClipArtSnapShot::Read().size(), 1u);
    const int tickets = Data<ItemPlayerData>().GetItemAmount("1_1");
    ASSERT_TRUE(Steps::Run("open CommonTicketBackMenu; wait 1"));
    Tap("CommonTicketBackMenu/Content/Btn_2");
    Advance(2);
    EXPECT_GT(Data<ItemPlayerData>().GetItemAmount("1_1"), tickets);
}
