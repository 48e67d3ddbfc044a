// The testers' console, with the server behind it.
#include "core/GameTimeManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "game/building/RoomsData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/console/ConsoleMsgs.h"
#include "game/console/MyConsole.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/PlayerStoryData.h"
#include "lib/Json.h"
#include "net/GameHttpManager.h"
#include "support/MailServer.h"
#include "support/ServerGame.h"

// Works the testers' console as a tester would, by its button, its lock and its list, and also by
// command lines handed straight to ConsoleMsgs. Configure decides whether the console is there at
// all; Begin adds the login, which the commands that change an account need. Effects are read from
// the player data after an Advance, and sometimes after a relaunch, to see that the server has
// them too. Several commands set static switches or move the date, so the tests put those back at
// the end.
class Console : public ServerGame {
protected:
    // The value has to be in the file before the request starts. With 0 there is no console
    // button, with 1 or 2 there is, and only 1 offers the commands from the beginning.
    void Configure(int isTestAccount) {               // as the server does for this client, at each start
        Files::Write(Files::Persistent() + "server.json", Json::object({{"isTestAccount", isTestAccount}}).dump());
        GameHttpManager::GetInstance().StartHttpReq("2.8.7", 201, ClientRegion::Mainland, &listener, [](ServerState) {});
        Advance(0.5);
    }
    void Begin() {
        Configure(1);
        Login();
    }
    // The lock takes one digit at a time, each confirmed by Done. The field shows the same
    // character whatever was typed, so nobody can read the code from it.
    void Type(const std::string& digits) {
        for (const char digit : digits) {
            Need(lock + "/Input").Need<InputField>().Type(std::string(1, digit));
            EXPECT_EQ(Need(lock + "/Input").Need<InputField>().GetText(), "喵");
            Tap(lock + "/Done");
        }
    }
    // Finds a command by its label and writes the text into the first child beside the button.
    // With an empty text the field keeps what it holds. The first match is pressed and ends the
    // search; if no label fits, the test fails with the title.
    void Press(const std::string& title, const std::string& text = "") {  // in the command list, with what is written before it
        MyConsole::Current()->Open();
        MyConsole::Current()->SetupViewType(MyConsole::commandView);
        Advance(0.1);
        for (Button* button : Need(window + "/Commands").GetInChildren<Button>(false)) {
            const Text* label = button->Find<Text>("label");
            if (!label || label->GetText() != title) continue;
            if (!text.empty()) button->Object().Parent()->Child(0).Need<InputField>().SetText(text);
            return button->Press();
        }
        FAIL() << title;
    }
    // True from Execute means only that the command is known. A known command with wrong arguments
    // also gives true, so its effect has to be checked apart.
    void Do(const std::string& line, double seconds = 1) {
        EXPECT_TRUE(ConsoleMsgs::Execute(line)) << line;
        Advance(seconds);
    }
    // Members are initialised in the order of their declaration: top has to stay first, as the
    // others are built from it.
    const std::string top = "TopCanvas/MyConsole/", button = top + "lilBut", lock = top + "Lock", window = top + "Window";
};

TEST_F(Console, OpensForTestersBehindItsCode) {
    Configure(0);
    EXPECT_FALSE(Shown(button));
    Configure(2);
    Tap(button);
    Type("1580");                                     // one wrong digit: no more of them fits
    EXPECT_TRUE(Shown(lock));
    // Closing the lock forgets what was typed, so the full code fits after it is opened again.
    Tap(button);
    EXPECT_FALSE(Shown(lock));
    Tap(button);
    Type("2580");
    EXPECT_TRUE(Shown(window + "/Log/List"));
    EXPECT_FALSE(Shown(window + "/Log/Command")) << "for accounts of kind 1, or who cheats";
    // This line turns on cheating, after which the commands are offered to an account of kind 2 as
    // well.
    Do("233", 0.1);
    Tap(window + "/Log/Command");
    EXPECT_TRUE(Shown(window + "/Commands"));
    Tap(button);
    EXPECT_FALSE(MyConsole::Current()->IsActice());
    Tap(button);                                      // the code holds until the program ends
    EXPECT_TRUE(Shown(window));
    MyConsole::Current()->SetupViewType(MyConsole::logView);
}

TEST_F(Console, LeavesRoomForWhatItsButtonCovers) {
    Configure(1);
    const Vec2 before = Need(button).WorldPosition(), way{-200, 100};
    // The pointer takes screen coordinates while the button's place is in world coordinates. The
    // short Advance gives each event its own moment, so the drag isn't skipped.
    const auto finger = [this](PointerEvent::Kind kind, Vec2 place) {
        Pointer::Feed(0, kind, Screen::FromWorld(place));
        Advance(0.05);
    };
    finger(PointerEvent::Kind::Down, before);
    // Two steps, to half the way and to its end: (-100, 50) and then (-200, 100) from the start.
    for (const float part : {0.5f, 1.0f}) finger(PointerEvent::Kind::Drag, before + way * part);
    finger(PointerEvent::Kind::Up, before + way);
    // The button may lag a little behind the finger, hence the tolerance of 15. Letting go after a
    // drag must not count as a tap, so the console stays closed.
    EXPECT_LT((Need(button).WorldPosition() - before - way).Length(), 15);
    EXPECT_FALSE(MyConsole::Current()->IsActice());
}

TEST_F(Console, StaysClosedWithoutACode) {
    Configure(1);
    // References into the settings themselves: assigning to them changes what the console finds
    // there.
    std::string &code = BuildSettings()["CATHOTEL_CONSOLE_CODE"], &cheat = BuildSettings()["CATHOTEL_CHEAT_CODE"];
    code = cheat = "";
    Tap(button);
    Tap(lock + "/Done");
    EXPECT_TRUE(Shown(lock));
    EXPECT_FALSE(ConsoleMsgs::Execute(""));
    EXPECT_TRUE(GameManager::isRelease);
    code = "1111";                                    // what the build says, whenever that is read
    // The lock is still open from before. The first tap closes it and the second opens it anew.
    Tap(button);
    Tap(button);
    Type(code);
    EXPECT_TRUE(Shown(window));
}

TEST_F(Console, MailsTheLogToTheDevelopers) {
    Configure(1);
    MailServer server(1);
    BuildSettings()["CATHOTEL_LOG_MAIL"] = "developer@x";
    BuildSettings()["CATHOTEL_LOG_MAIL_HOST"] = "127.0.0.1";
    // The mail server of this test chooses its port, so the setting can be written only once it
    // runs.
    BuildSettings()["CATHOTEL_LOG_MAIL_PORT"] = std::to_string(server.Port());
    MyConsole::Current()->Open();
    Tap(window + "/Log/Mail");
    // Taken out once the mail has been sent, so that no later test finds an address to write to.
    BuildSettings().erase("CATHOTEL_LOG_MAIL");
    for (const char* part : {"RCPT TO:<developer@x>", "_Log.txt.gzip"}) EXPECT_NE(server.Heard().find(part), std::string::npos) << part;
    // The console writes the outcome of the mail into its own log, where it can be read like any
    // other line.
    EXPECT_NE(MyConsole::Current()->LogToJson().find("Send Successfully"), std::string::npos);
}

TEST_F(Console, ListsTheLog) {
    Configure(1);
    MyConsole::Current()->Open();
    // Counts the texts in the list that contain the given part, so one log entry with two rows
    // counts twice if both contain it.
    const auto rows = [this](const std::string& part) {
        int count = 0;
        for (const Text* text : Need(window + "/Log/List").GetInChildren<Text>(false)) count += text->GetText().find(part) != std::string::npos;
        return count;
    };
    // Removes what was logged while starting, so only the lines below are counted.
    Tap(window + "/Log/Clear");
    // Announces the error that Guard is about to log, since an unannounced one would fail the
    // test.
    ExpectError("B is broken");
    Guard("In the kitchen", [] { throw std::runtime_error("B is broken"); });
    for (const char* line : {"A line", "A line", "Another", "A line"}) Log::Info(line);
    Advance(0.1);
    EXPECT_EQ(rows("In the kitchen"), 2) << "an error has a second row, which says where";
    EXPECT_EQ(rows("A line"), 3);
    Tap(window + "/Log/Collapse");
    // Collapse joins only equal lines that follow each other: A, A, Another, A leaves two rows of
    // A.
    EXPECT_EQ(rows("A line"), 2);
    Tap(window + "/Log/Clear");
    // One entry more than the log keeps. Entry 0 drops out, so the first one left begins with 1,
    // and the 200000 characters of each message are cut to fewer than 5000.
    for (int i = 0; i < 501; ++i) Log::Info(std::to_string(i) + " " + std::string(200000, 'x'));
    Advance(0.1);
    const Json log = Json::parse(MyConsole::Current()->LogToJson());
    EXPECT_EQ(log.size(), 500u);
    EXPECT_TRUE(log[0]["Message"].str().starts_with("1 "));
    EXPECT_LT(log[0]["Message"].str().size(), 5000u);
}

// A line that is wrong is a warning: an error would fail here, and open the dialog that leads back to the start.
TEST_F(Console, RefusesWhatIsWrong) {
    EXPECT_TRUE(ConsoleMsgs::Execute("yu1")) << "before the login, too";
    Begin();
    // Known commands with bad, missing or unknown arguments: Do expects them to be recognised, and
    // they may do no more than warn.
    for (const char* line : {"gitem 99_99", "gitem", "sendreq {", "sendreq {\"type\": 1, \"colour\": 3}", "onevent []", "req 103", "req 777", "gt 3 x", "unlockam", "ai 3", "req 601", "req 1302"}) Do(line, 0.3);
    for (const std::string line : {"sendreq {\"type\": 1, \"number\": 5}", "onevent {\"type\": 4702, \"key\": 1}", "catexp 1 10", "gfp 9_1", "grcp 3", "fame 4 2", "tt 1_2", "cd#mood#-20", "unlockam 1_2"})
        for (std::size_t length = 1; length < line.size(); ++length) {  // cut off anywhere
            // The result isn't looked at, because a shortened line may or may not still be a
            // command. For gfp 9_1, seven characters long, the lengths 1 to 6 are tried.
            ConsoleMsgs::Execute(line.substr(0, length));
            Advance(0.05);
        }
    // Unknown words are refused, and so is a known command with a letter attached, such as reqs.
    for (const char* line : {"nonsense", "", "allix", "reqs"}) EXPECT_FALSE(ConsoleMsgs::Execute(line)) << line;
}

TEST_F(Console, OpensEachLevelAndLeavesThePlayersOwnWay) {
    Begin();
    const auto& levels = Data<CollectGamePlayerData>();
    // Two pages beyond the newest level of the player, so this one is certainly locked without the
    // switch.
    const CollectGameLevel own = levels.GetLatestUnlockLevel(CollectType::Main).value(), far(CollectType::Main, own.collectPage + 2, 3);
    ASSERT_FALSE(levels.CheckLevelUnlock(far));
    GameManager::flag_OppenAllCollectGame = true;    // 全关卡
    Session().RefreshSnapshot();
    Advance(1);
    EXPECT_TRUE(levels.CheckLevelUnlock(far));
    // The switch makes a level out of reach count as passed, so winning it isn't reported to a
    // server that would refuse it. The player's own next level still counts as not passed and can
    // be won as usual.
    EXPECT_TRUE(levels.CheckPassLevel(far)) << "the server would refuse it";
    EXPECT_FALSE(levels.CheckPassLevel(own));
    // The flag is static and would leave the levels open in later tests.
    GameManager::flag_OppenAllCollectGame = false;
}

TEST_F(Console, GivesWhatItIsAskedFor) {
    Begin();
    const int gold = Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold), tickets = Data<ItemPlayerData>().GetItemAmount("1_4");
    Do("yu1");
    Do("gt 3 10");
    EXPECT_EQ(Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold), gold + 1000);
    EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount("1_4"), tickets + 10);
    // A cat the player lacks, so that having it afterwards proves the command.
    const int cat = Data<PlayerCatsData>().GetALockedCat();
    Do("gcat " + std::to_string(cat), 3);
    EXPECT_TRUE(Data<PlayerCatsData>().CheckCat(cat));
    Press("播放事件");                                 // the one that stands there
    Advance(1);
    EXPECT_TRUE(Shown("HotelEventMenu/Stage/Title"));
}

TEST_F(Console, BuildsAndPassesAll) {
    Begin();
    Do("unlockh", 10);
    EXPECT_EQ(Data<RoomsData>().GetRoomTotalCount(), 15);
    Do("unlockam 2_3", 5);
    // After the relaunch the client starts from what the server stored, so rooms and level can't
    // come from the old client's memory.
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Data<RoomsData>().GetRoomTotalCount(), 15);
    // The written form begins with the type, 1 for Main, so the level 2_3 given to the command
    // reads 1_2_3.
    EXPECT_EQ(Data<CollectGamePlayerData>().GetLatestUnlockLevel(CollectType::Main)->ToString(), "1_2_3");
}

TEST_F(Console, HasTheNextDayAndMovesTheDate) {
    Begin();
    const int cat = Data<PlayerCatsData>().GetUnlockedCatList().front();
    Data<PlayerCatsData>().ReqCatTouch(cat, &listener);
    Advance(1);
    ASSERT_TRUE(Data<PlayerCatsData>().CheckCatTouch(cat));
    // Asks the server for the next day. The touch of the cat is then forgotten, and a second touch
    // on the same real day is accepted.
    ConsoleMsgs::Req(Json::object({{"type", 1402}}));
    Advance(1);
    EXPECT_FALSE(Data<PlayerCatsData>().CheckCatTouch(cat));
    Data<PlayerCatsData>().ReqCatTouch(cat, &listener);
    Advance(1);
    EXPECT_TRUE(Data<PlayerCatsData>().CheckCatTouch(cat)) << "the server has the new day, too";

    const std::int64_t now = GameTimeManager::Now();
    constexpr int day = 86400;
    // The number counts from the real date and isn't added to the last one: after 1, the entry -3
    // gives three days back, not two. The x is no number and leaves the date at -3.
    for (const auto& [text, days] : {std::pair("1", 1), {"-3", -3}, {"x", -3}}) {
        Press("增减日期", text);
        EXPECT_NEAR(static_cast<double>(GameTimeManager::Now()), static_cast<double>(now + days * day), 2) << text;
    }
    // Back to the real date, for the tests that follow.
    Press("增减日期", "0");
}

TEST_F(Console, UnlocksAllFunctions) {
    server->accountKind = "first";
    Begin();
    // Counts afresh on each call, so the same check serves before and after the command.
    const auto locked = [] {
        int count = 0;
        for (const auto& [id, function] : Table<NewStoryLoader>().getAllUnlockFuncData()) count += !PlayerStoryData::CheckUnlockFunc(id);
        return count;
    };
    // Makes sure that there is something to unlock; otherwise the zero at the end would prove
    // nothing.
    EXPECT_GT(locked(), 5);
    Press("解锁全部功能");
    Advance(2);
    EXPECT_EQ(locked(), 0);
}
