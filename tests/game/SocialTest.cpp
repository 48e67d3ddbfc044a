// Friends: lists that come in pages, what passes between players, and the boards they write on.
#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/items/ItemPlayerData.h"
#include "game/social/SocialPlayerData.h"
#include "local/Handlers.h"
#include "local/Players.h"
#include "support/ServerGame.h"
#include "ui/lists/LoopScroll.h"

// Many tests let two players take turns on one server: a relaunch ends the first one's game, and a
// login under another name starts the second's. Accounts are numbered in the order of their first
// login, so "first" is 10001 and "second" 10002.
class SocialTest : public ServerGame {
protected:
    static SocialPlayerData& Mine() { return Data<SocialPlayerData>(); }
    static int Tickets() { return Data<ItemPlayerData>().GetItemAmount("1_1"); }
    void Open() {
        SceneManager::GetInstance().PushUIPanel("SocialMenu");
        Advance(1);
    }
    LoopScroll& List(const std::string& tab) { return Need("SocialMenu/Content/BG/Content/" + tab + "/Flist").Need<LoopScroll>(); }
    // The row must be among the cells the list has built at the moment; for a distant one the list
    // has to be moved there first.
    std::string NameAt(const std::string& tab, int row) { return List(tab).CellAt(row)->Need<Text>("BarBG/Content/UserName").GetText(); }
    // A reference into the server's own record, so a test can change it as well as read it. The
    // account must exist, and the reference is of no use once it is erased.
    Json& Account(const std::string& player) { return server->Account(player)->at("pages").at("social"); }
};

TEST_F(SocialTest, WhoAsksBecomesAFriendByTaps) {
    Login();
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    Advance(1);
    Tap("FriendBtn");
    Advance(1);
    EXPECT_EQ(NameAt("Friend", 0), "阿喵掌柜");       // the star
    Tap("SocialMenu/Content/Tags/Msg");
    Advance(1);
    // Read before the tap, since the row leaves this list when the request is accepted.
    const std::string name = NameAt("Msg", 0);
    Tap("SocialMenu/Content/BG/Content/Msg/Flist/Viewport/Content/FMsgBar/BarBG/Content/Accept");
    Advance(1);
    EXPECT_EQ(List("Msg").totalCount, 6);
    Tap("SocialMenu/Content/Tags/Friend");
    Advance(1);
    EXPECT_EQ(NameAt("Friend", 1), name);          // below the stars
    EXPECT_EQ(Mine().friendCount, 9);
}

TEST_F(SocialTest, WhoCannotBeAskedIsToldWhy) {
    Login();
    // Returns the tip that the request brought up, or an empty text when it went through.
    const auto ask = [this](int player) {
        Mine().Req_SendFrdReq(player);
        Advance(1);
        return LineTip();
    };
    EXPECT_EQ(ask(20025), "");
    EXPECT_EQ(ask(20025), "已向对方发送过请求");
    EXPECT_EQ(ask(10001), "不能添加自己为好友");
    // Fills the list to the limit of 50 straight at the server. The ids start at 30000 to stay
    // clear of the players used elsewhere in the test.
    for (int friendOf = 30000; Account("10001")["friends"].size() < 50; ++friendOf) Account("10001").at("friends").push(Json::object({{"id", friendOf}, {"star", 0}}));
    // A player not asked before, or the answer would be that a request was already sent.
    EXPECT_EQ(ask(20030), "当前好友已达上限");
}

TEST_F(SocialTest, WhoAsksTheOneWhoHasAskedIsAFriend) {
    Login("first");
    RelaunchAtServer();
    Login("second");
    Mine().Req_SendFrdReq(10001);
    Advance(1);
    RelaunchAtServer();
    Login("first");
    SceneManager::GetInstance().PushUIPanel("PlayerDetailMenu", {10002});
    Advance(1);
    // The other one's request is already waiting, so asking back makes the two friends at once,
    // without anybody pressing Accept.
    Tap("PlayerDetailMenu/Content/Left/Info/Buttons/Add");
    Advance(1);
    EXPECT_TRUE(Shown("PlayerDetailMenu/Content/Left/Info/Buttons/Sever"));
    // A new friend is put at the end of the list, so the last entry on each side must be the other
    // player.
    for (const char* player : {"10001", "10002"}) EXPECT_EQ(Account(player)["friends"].items().back()["id"].i32(), player == std::string("10001") ? 10002 : 10001);
}

TEST_F(SocialTest, ARequestWaitsForWhoHasNoRoomForFriends) {
    Login("first");
    RelaunchAtServer();
    Login("second");
    Mine().Req_SendFrdReq(10001);
    Advance(1);
    // Filled only after this player has sent a request. Without that, the request from the other
    // side would make them friends at once; now it has to wait among the requests.
    for (int friendOf = 30000; Account("10002")["friends"].size() < 50; ++friendOf) Account("10002").at("friends").push(Json::object({{"id", friendOf}, {"star", 0}}));
    RelaunchAtServer();
    Login("first");
    Mine().Req_SendFrdReq(10002);
    Advance(1);
    EXPECT_EQ(LineTip(), "");
    EXPECT_EQ(Account("10002")["requests"].items().back().i32(), 10001);
}

TEST_F(SocialTest, ASecondTapDoesNothingToTheFriendWhoComesIntoTheRow) {
    Login();
    // With a star on everybody, taking one away moves that friend down and brings another starred
    // one into the same row, right under the finger.
    for (Json& one : Account("10001").at("friends").items()) one.set("star", 1);
    Open();
    // Worked out once, so that all taps hit the same place whoever is in the row.
    const Vec2 place = Screen::FromWorld(List("Friend").CellAt(0)->Need("BarBG/Content/BtnList/Star").WorldPosition());
    const auto tap = [&](double wait) {
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) Pointer::Feed(0, kind, place);
        Advance(wait);
    };
    const auto stars = [this] { return std::ranges::count_if(Account("10001")["friends"], [](const Json& one) { return one["star"].i32() == 1; }); };
    const auto before = stars();
    // The second tap comes 0.4 seconds after the first and must change nothing. The third follows
    // a full second later and counts, so two stars are gone after three taps.
    tap(0.4);
    tap(1);
    EXPECT_EQ(stars(), before - 1);
    tap(1);
    EXPECT_EQ(stars(), before - 2);
}

TEST_F(SocialTest, EveryRowOfALongListGetsItsRecord) {
    server->accountKind = "month";
    Login();
    int asked = 0;
    // Counts only requests of this type, as the comparison stops before the counter for others.
    // The first page asked for is refused and later ones pass.
    server->refuses = [&asked](const Json& request) { return request["type"].i32() == 3932 && ++asked == 1; };  // one page fails
    Open();
    for (const int row : {18, 0, 9, 18}) {         // flung past the pages between
        List("Friend").RefillCells(row);
        Advance(1);
    }
    // Visits all 19 rows, also those of the refused page, which must have been asked for again. A
    // name for the hotel shows that the record has arrived.
    for (int row = 0; row < 19; ++row) {
        List("Friend").RefillCells(row);
        Advance(0.2);
        EXPECT_FALSE(Mine().friends.GetDataAt(row)->hotelName.empty()) << row;
    }
    // At most eight requests for 19 rows, the refused one included: pages are fetched whole and
    // not again for every row.
    EXPECT_LT(asked, 9);
}

TEST_F(SocialTest, AListThatIsAskedForTwiceHoldsEverybodyOnce) {
    Login();
    int drawn = 0;
    for (int i = 0; i < 2; ++i) {                  // opened, closed and opened again before the answer; meanwhile somebody accepts
        Mine().CheckUpdateData();
        Mine().friends.LoadFirstPage(&listener, [&drawn] { ++drawn; });
    }
    // The newcomer reaches the client in two ways, within the list that is still on its way and by
    // a message of its own, and may be entered only once.
    server->For("10001", [&](Json& account) {
        account.at("pages").at("social").at("asked").push(20001);
        account.at("pages").at("social").at("friends").push(Json::object({{"id", 20001}, {"star", 0}}));
        server->Push("10001", Json::object({{"type", 3998}, {"key", 0}, {"state", 1}, {"data", Json::object({{"userId", 20001}, {"info", Players::Info(Players::Person(*server, 20001))}})}}));
    });
    Advance(1);
    // Both callers are answered, though they asked for the same page.
    EXPECT_EQ(drawn, 2);
    // Eight friends of a new account and the newcomer. Lists simply added up would hold more.
    EXPECT_EQ(Mine().friends.DataCount(), 9);
}

TEST_F(SocialTest, TicketsAreTakenUpToTheLimitAndAgainTheNextDay) {
    Login();
    Open();
    const int before = Tickets();
    Tap("SocialMenu/Content/BG/Content/Friend/AcceptAll");
    Advance(1);
    EXPECT_EQ(Tickets(), before + 2);
    EXPECT_EQ(Mine().rcvTktCount, 2);
    Tap("SocialMenu/Content/BG/Content/Friend/AcceptAll");
    Advance(1);
    EXPECT_EQ(LineTip(), "已领取所有好友送来的车票");
    server->For("10001", [&](Json& account) {      // all of them give one
        // Marks a ticket from every friend as given now, which is more than the day still allows.
        for (Json& one : account.at("pages").at("social").at("friends").items()) one.set("got", DateUtils::GetNowTime());
    });
    Mine().Req_18_AccptTkt_All();
    Advance(1);
    // Two were taken before, so only three of the new ones fit under the limit of five.
    EXPECT_EQ(Mine().rcvTktCount, 5);
    // The start of today plus one day, in seconds, times 1000 because the clock takes
    // milliseconds. The count must then fall to zero without another login.
    Time::UseManualClock((DateUtils::GetDayStart(GameTimeManager::Now()) + DateUtils::Day) * 1000);
    Advance(3);
    EXPECT_EQ(Mine().rcvTktCount, 0);
    EXPECT_EQ(Mine().rcvTktMax, 5);
}

TEST_F(SocialTest, TwoWhoPlaySeeEachOther) {
    Login("first");
    RelaunchAtServer();
    Login("second");
    Mine().Req_SendFrdReq(10001);
    Advance(1);
    // The newest request stands last, behind those the account began with.
    EXPECT_EQ(Account("10001")["requests"][Account("10001")["requests"].size() - 1].i32(), 10002);
    RelaunchAtServer();
    Login("first");
    Mine().requests.LoadFirstPage(&listener, nullptr);
    Advance(1);
    Mine().ReqAcceptFriendReq(10002);
    Advance(1);
    Mine().Req_SendTkt(10002, nullptr);
    Advance(1);
    RelaunchAtServer();
    Login("second");
    Mine().friends.LoadFirstPage(&listener, nullptr);
    Advance(1);
    ASSERT_TRUE(Mine().friends.GetData_ById(10001));
    EXPECT_TRUE(Mine().friends.GetData_ById(10001)->CanAcceptTicket());
    Mine().Req_Sever(10001, nullptr);
    Advance(1);
    // One side ends the friendship, and the other side's list must lose it too.
    for (const Json& one : Account("10001")["friends"]) EXPECT_NE(one["id"].i32(), 10002);
}

TEST_F(SocialTest, WhoWasTurnedAwayAsksAgainAndWhoHasGoneLeavesNoTrace) {
    Login("first");
    // Lets the second player ask and returns to the first with the requests loaded, ready to
    // answer them. The request must bring no tip, which shows that an earlier refusal has also
    // cleared the asker's own note of having asked.
    const auto ask = [this] {
        RelaunchAtServer();
        Login("second");
        // Takes away any tip left from the login, so that the empty one expected below speaks for
        // the request alone.
        LineTip();
        Mine().Req_SendFrdReq(10001, nullptr);
        Advance(1);
        EXPECT_EQ(LineTip(), "");
        RelaunchAtServer();
        Login("first");
        Mine().requests.LoadFirstPage(&listener, nullptr);
        Advance(1);
    };
    ask();
    Mine().ReqIgnoreFriendReq(10002);
    Advance(1);
    ask();
    // The second refusal goes through the command for all requests, which has to clear the asker's
    // note just as the single one does.
    Mine().Req_16_IgnFrdReq_ALl();
    Advance(1);
    ask();
    Mine().ReqAcceptFriendReq(10002);
    Advance(1);
    const std::size_t friends = Account("10001")["friends"].size();
    // Erasing an account must also take it out of its friends' lists, hence one friend fewer here.
    server->Erase("10002");
    EXPECT_EQ(Account("10001")["friends"].size(), friends - 1);
}

TEST_F(SocialTest, AnotherNameTakesATicketOnlyWhenItPasses) {
    Login();
    const auto tickets = [] { return Data<ItemPlayerData>().GetItemAmount("1_9"); };
    const int before = tickets();
    // The first good name is free, the refused one costs nothing, and the second good one takes
    // the single ticket.
    for (const auto& [name, passes] : {std::pair("小橘", true), {"a#b", false}, {"大橘", true}}) {
        bool done = false;
        Mine().ReqSetNickName(name, {&listener, [&done] { done = true; }}, nullptr);
        Advance(1);
        EXPECT_EQ(done, passes) << name;
    }
    EXPECT_EQ(Mine().nickName, "大橘");
    EXPECT_EQ(tickets(), before - 1);              // the first is free
}

TEST_F(SocialTest, AFullBoardMakesRoomForTheNextGreeting) {
    Login();
    LiveAmongOthers(*server);
    // The return type is written out because a plain lambda would return a copy, and changes to it
    // would never reach the server's board.
    const auto board = [this](const char* owner) -> Json& { return server->Shared().at("boards").at(owner); };
    server->For("10001", [&](Json&) {
        for (const char* owner : {"10001", "20004"}) {
            board(owner) = Json::array();
            // The parts are divided by #: the number comes first, the writer fourth, and a closing
            // 1 means pinned. So message 1 is pinned, message 2 is by a real player, and the other
            // 28 are by 20005.
            for (int i = 1; i <= 30; ++i) board(owner).push(std::to_string(i) + "#喵#1700000000#" + (i == 2 ? "10001" : "20005") + "#大福#19_1#18_1#" + (i == 1 ? "1" : "0"));
        }
    });
    // The conversion stops at the first #, which leaves just the number of each message, in the
    // order of the board.
    const auto indexes = [&](const char* owner) {
        std::vector<int> known;
        for (const Json& message : board(owner)) known.push_back(std::atoi(message.str().c_str()));
        return known;
    };
    // The player looks at the board before the greetings come, so that the mark in the garden
    // further down stands for what was written afterwards.
    SceneManager::GetInstance().PushUIPanel("LeavingMessageMenu", {"10001", ""});
    Advance(1);
    SceneManager::GetInstance().PopUIPanel();
    for (int i = 0; i < 120 && indexes("10001").back() < 32; ++i) {
        // Setting both values back in each round brings the next visit on at once instead of after
        // its usual wait.
        Account("10001").set("next", 1).set("visited", 0);
        Advance(1.1);
    }
    // Two greetings, 31 and 32, came to the 30 messages, and three had to go. Messages 1 and 2 are
    // protected, so 3, 4 and 5 went: 1, 2 and 6 to 32 make 29, and the third is number 6.
    EXPECT_EQ(indexes("10001").size(), 29u) << "there is room for who wants to write";
    EXPECT_EQ(indexes("10001").back(), 32);
    EXPECT_EQ(indexes("10001")[2], 6) << "what is pinned stays, and so does what somebody who plays has written";
    SceneManager::GetInstance().PushUIPanel("Garden/GardenMenu", {0});
    Advance(3);
    EXPECT_TRUE(Shown("GardenMenu/Panels/View/RightBar/BtnGrid/GoLeavingMsgBtn/Content/RD")) << "also when there are as many as before";
    Mine().ReqSetNickName("小橘", nullptr, nullptr);
    Advance(1);
    // This board was filled with 30 messages as well, and the player must be let in to write all
    // the same.
    SceneManager::GetInstance().PushUIPanel("LeavingMessageMenu", {"20004", "小满"});
    Advance(1);
    Tap("LeavingMessageMenu/Content/Board/Write");
    Advance(1);
    EXPECT_TRUE(Shown("LeavingMessageMenu/Content/Edit/InputField")) << LineTip();

    // Now all messages are by the player and none may be removed, so a greeting has nowhere to go.
    for (Json& message : board("10001").items()) message = "40#喵#1700000000#10001#大福#19_1#18_1#0";
    Account("10001").set("visited", 0);
    // Waits until visited is no longer 0, the sign that somebody did come. Otherwise the unchanged
    // 29 might only mean that there was no visit.
    for (int i = 0; i < 120 && Account("10001")["visited"].i64() == 0; ++i) {
        Account("10001").set("next", 1);
        Advance(1.1);
    }
    EXPECT_EQ(indexes("10001").size(), 29u) << "a greeting takes nobody's place";
}

TEST_F(SocialTest, AMessageShowsAsItWasWrittenAndOncePerDay) {
    Login();
    Mine().ReqSetNickName("小橘", nullptr, nullptr);
    Advance(1);
    SceneManager::GetInstance().PushUIPanel("LeavingMessageMenu", {"20004", "小满"});
    Advance(1);
    Tap("LeavingMessageMenu/Content/Board/Write");
    Advance(1);
    // A wide blank, a line break and a common blank: a message made only of these counts as empty.
    Need("LeavingMessageMenu/Content/Edit/InputField").Need<InputField>().SetText("　\n ");
    Tap("LeavingMessageMenu/Content/Edit/Send");
    EXPECT_EQ(LineTip(), "留言内容不能为空！");
    auto& field = Need("LeavingMessageMenu/Content/Edit/InputField").Need<InputField>();
    field.SetText("一 ");
    // One character and one blank leave 18 of 20.
    EXPECT_EQ(Need("LeavingMessageMenu/Content/Edit/Left").Need<Text>().GetText(), "还能写 18 个字") << "also a blank takes its room";
    field.SetText("一\n二");
    // SetText replaces the text with two full lines, while Type adds to it, so this break would
    // begin a third line.
    field.Type("\n");
    EXPECT_EQ(LineTip(), "最多只能编辑两行！");
    // Holds the sign that divides the parts of a stored message and something that looks like
    // markup. Both have to come back as plain text.
    field.SetText("#1 <b>喵");
    Tap("LeavingMessageMenu/Content/Edit/Send");
    Advance(1);
    EXPECT_EQ(Need("LeavingMessageMenu/Content/Board/List").Need<LoopScroll>().CellAt(0)->Need<Text>("Msg").GetText(), "#1 <b>喵");
    // Clears the tip from sending, so the next one read belongs to the second attempt.
    LineTip();
    Tap("LeavingMessageMenu/Content/Board/Write");
    Advance(1);
    EXPECT_EQ(LineTip(), "需要间隔一天才能再次留言！");

    const std::int64_t today = Time::DeviceMilliseconds();      // what follows was written on a date ahead
    RelaunchAtServer();
    // The clock goes back 300 days, so the last message now lies in the future. That distance is
    // negative and must not pass for less than a day, or the player would be shut out until the
    // old date came round again.
    Time::UseManualClock(today - 300 * DateUtils::Day * 1000);
    Login();
    SceneManager::GetInstance().PushUIPanel("LeavingMessageMenu", {"20004", "小满"});
    Advance(1);
    Tap("LeavingMessageMenu/Content/Board/Write");
    Advance(1);
    Need("LeavingMessageMenu/Content/Edit/InputField").Need<InputField>().SetText("又见面了");
    Tap("LeavingMessageMenu/Content/Edit/Send");
    Advance(1);
    EXPECT_EQ(LineTip(), "添加留言成功！");
}
