// The event of a new player's first fifteen days: its calendar, what counts for its tasks, and that nothing is given twice.
#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "game/newguide/NewGuidePlayerData.h"
#include "game/newguide/NewGuideTaskBar.h"
#include "game/services/OthersPlayerData.h"
#include "support/ServerGame.h"

// Takes accounts of different ages through the event and compares the server's answers with the
// client's days, points and red dots. The kind of account has to be chosen before Login(), as it
// decides on which day of the event the test begins. Requests run through Refused(), which turns
// the failure callback into a state. Where the client can't get to a situation quickly, the test
// writes it into the server's account and has the client read it again, by a dropped connection or
// a new login.
class NewGuideTest : public ServerGame {
protected:
    static NewGuidePlayerData& Event() { return Data<NewGuidePlayerData>(); }
    static ItemPlayerData& Bag() { return Data<ItemPlayerData>(); }
    static int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    static bool Dot(const RedDotClientMessage& dot) { return MessageManager::GetInstance().CheckRedDotMessageKey(dot); }
    // The first task of that kind on that day.
    static NewGuideTaskId Task(int day, NewGuideTaskType type) {
        // The table's order decides between tasks of the same kind and day. The throw makes a gap
        // in the table fail the test here and not at some later check.
        for (const NewGuideTask& task : Table<NewGuideLoader>().GetAllTasks())
            if (task.id.day == day && task.taskType == type) return task.id;
        throw std::runtime_error("no such task");
    }
    int Refused(const std::function<void(const ReplyCall& fail)>& ask) {  // the state; 1: it isn't
        // Only the failure callback writes to this, so 1 also stands for a request that got no
        // answer at all. That is why the tests check gold, points or signed days as well.
        int state = 1;
        ask([&state](const Json& reply) { state = reply["state"].i32(); });
        Advance(0.5);
        return state;
    }
};

TEST_F(NewGuideTest, EachDayIsSignedOnceAndPastOnesCanBeMadeUp) {
    server->accountKind = "week";                  // the eighth day; the third, sixth and seventh were missed
    Login();
    EXPECT_EQ(Event().currDay, 8);
    EXPECT_TRUE(Dot(RD_21()));
    const int gold = Gold(), tickets = Bag().GetItemAmount("1_1");
    const auto sign = [](const ReplyCall& fail) { Event().Req_SignIn(&Event(), nullptr, fail); };
    const auto makeUp = [](int day) { return [day](const ReplyCall& fail) { Event().Req_Supplement(day, &Event(), nullptr, fail); }; };
    EXPECT_EQ(Refused(sign), 1);
    EXPECT_EQ(Refused(sign), -2);
    EXPECT_EQ(Gold(), gold + 800);
    EXPECT_FALSE(Dot(RD_21()));
    // Day 9 is still to come, day 4 was signed already, and day 3 was missed, so only the last can
    // be made up. Day 6, missed too, must stay open.
    EXPECT_EQ(Refused(makeUp(9)), -3);
    EXPECT_EQ(Refused(makeUp(4)), -2);
    EXPECT_EQ(Refused(makeUp(3)), 1);
    EXPECT_TRUE(Event().IsDaySigned(3));
    EXPECT_FALSE(Event().IsDaySigned(6));
    EXPECT_EQ(Bag().GetItemAmount("1_1"), tickets);
}

TEST_F(NewGuideTest, TheServerCountsWhatItSeesAndTheClientReportsTheRest) {
    server->accountKind = "new";
    Login();
    const NewGuideTaskId boards = Task(1, NewGuideTaskType::Collect), fed = Task(1, NewGuideTaskType::FeedCat), later = Task(2, NewGuideTaskType::FeedCat);
    EXPECT_FALSE(Event().IsTaskFinished(boards));
    EXPECT_FALSE(Dot(RD_22(1)));
    Bag().AddItem("5_1", 20, ItemUsage::Debug, &listener);
    Advance(0.5);
    EXPECT_TRUE(Event().IsTaskFinished(boards));
    EXPECT_TRUE(Dot(RD_22(1)));
    NewGuidePlayerData::CheckTask_Type(NewGuideTaskType::FeedCat, "1#7");
    // Neither task may count this one: the first day's stays at 1 from the report before it, and
    // the second day's at 0 because its day hasn't come.
    NewGuidePlayerData::CheckTask_Type(NewGuideTaskType::FeedCat, "5#7");  // another cat, another day
    Advance(0.5);
    EXPECT_EQ(Event().GetNewGuidTaskState(fed).taskProcess, 1);
    EXPECT_EQ(Event().GetNewGuidTaskState(later).taskProcess, 0);

    const auto take = [](const NewGuideTaskId& id) { return [id](const ReplyCall& fail) { Event().Req_GetTaskRwd(id, &Event(), nullptr, fail); }; };
    const int gold = Gold();
    EXPECT_EQ(Refused(take(boards)), 1);
    EXPECT_EQ(Refused(take(boards)), -1);
    // A task that isn't finished gets the same state as one whose reward was taken, so the gold
    // below is what shows that just one reward of 150 was paid.
    EXPECT_EQ(Refused(take(Task(1, NewGuideTaskType::Cook))), -1);
    EXPECT_EQ(Gold(), gold + 150);
    EXPECT_EQ(Event().processPoint, 50);
    EXPECT_EQ(Refused([](const ReplyCall& fail) { Event().Req_GetAllProcessRwd(&Event(), nullptr, fail); }), -1) << "too few points";

    server->Drop();                                // what came meanwhile is read again
    // The points stand before the #, the rewards already taken after it, joined by _. So this is
    // 500 points and nothing taken, which is enough for the first two rewards but not for the
    // third.
    server->Account("10001")->at("pages").at("4").at("newGuidePD").set("processData", "500#");
    Advance(5);
    EXPECT_EQ(Event().processPoint, 500);
    EXPECT_TRUE(Dot(RD_23()));
    EXPECT_EQ(Refused([](const ReplyCall& fail) { Event().Req_GetAllProcessRwd(&Event(), nullptr, fail); }), 1);
    EXPECT_TRUE(Event().IsProcessRcvd("1") && Event().IsProcessRcvd("2") && !Event().IsProcessRcvd("3"));
    EXPECT_FALSE(Dot(RD_23()));
}

TEST_F(NewGuideTest, AtMidnightTheNextDayBeginsAndAfterTheLastNothingIsLeft) {
    server->accountKind = "week";
    Login();
    std::int64_t midnight = DateUtils::GetDayStart(GameTimeManager::Now()) + DateUtils::Day;
    // The account starts on day 8, so the first midnight begins day 9. Each round sets the clock
    // to one second before midnight and lets three pass, so the day turns while the client is
    // running.
    for (int day = 9; day <= 16; ++day, midnight += DateUtils::Day) {
        Time::UseManualClock((midnight - 1) * 1000);
        Advance(3);
        EXPECT_EQ(Event().currDay, day);
        // The dot calls for signing on days 9 to 14 and is gone from day 15 on. Day 9 is signed in
        // the round itself, so on day 10 the dot has to come back by itself.
        EXPECT_EQ(Dot(RD_21()), day < 15) << day;
        if (day == 9) EXPECT_EQ(Refused([](const ReplyCall& fail) { Event().Req_SignIn(&Event(), nullptr, fail); }), 1);
    }
    EXPECT_FALSE(Event().IsActivityOpen());
    EXPECT_EQ(Event().GetLeftTime(), "活动已结束");
    EXPECT_FALSE(Dot(RD_22(1)));
    const auto letters = [this] { return std::ranges::count_if((*server->Account("10001"))["pages"]["letters"].items(), [](const Json& letter) { return letter["title"].str() == "七日任务的奖励"; }); };
    // The rewards that were left come in one letter, not in one for each task or day.
    EXPECT_EQ(letters(), 1) << "what was reached and never taken";
    EXPECT_EQ(Refused([](const ReplyCall& fail) { Event().Req_GetTaskRwd(Task(1, NewGuideTaskType::PassLevel), &Event(), nullptr, fail); }), -1);
}

TEST_F(NewGuideTest, WhoWasInvitedGetsThePresentAlsoWithoutATap) {
    server->accountKind = "week";
    Login();
    // All ten rewards count as taken here, so the letter that comes at the end can't be about
    // them. The change is made before the relaunch, so that the login reads it.
    server->For("10001", [](Json& account) {
        account.at("pages").at("social").set("inviter", 10002);
        account.at("pages").at("4").at("newGuidePD").set("processData", "1500#1_2_3_4_5_6_7_8_9_10");
    });
    RelaunchAtServer();
    Login();
    ASSERT_TRUE(Steps::Run("open HotelMenu; wait 2"));
    EXPECT_TRUE(Dot(RD_15()));
    const auto letters = [this] {
        std::string rewards;
        for (const Json& letter : (*server->Account("10001"))["pages"]["letters"])
            if (letter["title"].str() == "七日任务的奖励") rewards += letter["rewardList"].dump();
        return rewards;
    };
    EXPECT_EQ(letters(), "");
    const std::int64_t since = (*server->Account("10001"))["since"].i64();
    // Day 1 starts at the midnight before the account was made, so day 16 starts 15 days after
    // that. This is the second before it, and the wait below crosses the end of the event.
    Time::UseManualClock((DateUtils::GetDayStart(since) + 15 * DateUtils::Day - 1) * 1000);
    Advance(3);
    EXPECT_NE(letters().find("1#17_12#1"), std::string::npos) << letters();
    // The letter has settled the invitation, so asking for it by hand must be refused.
    EXPECT_EQ(Refused([](const ReplyCall& fail) { Data<OthersPlayerData>().Req_42_SubmitInviteTask(&Event(), nullptr, fail); }), -3) << "once";
}

TEST_F(NewGuideTest, ARowShowsWhatCanBeDoneNow) {
    server->accountKind = "new";
    Login();
    // Joins the names of all states that are on, so a row that showed two at once would fail the
    // comparison as well. The bar is returned too, for its button to be pressed later.
    const auto row = [this](const NewGuideTaskId& id) {
        GameObject* bar = Templates::Instantiate("Activity/NewGuideTaskBar", &Need("TopCanvas"));
        bar->Need<NewGuideTaskBar>().Init(id);
        std::string shown;
        for (const char* state : {"Locked", "UnFnshed", "GetRwd", "Rcved", "Buy"})
            if (bar->Need(std::string("Content/") + state).ActiveSelf()) shown += state;
        return std::pair(bar, shown);
    };
    EXPECT_EQ(row({true, 2, 1}).second, "Locked");
    EXPECT_EQ(row(Task(1, NewGuideTaskType::Cook)).second, "UnFnshed");
    const auto [gift, state] = row({true, 1, 1});
    EXPECT_EQ(state, "Buy");
    // Leaves exactly 99 gold, which has to be too little for the gift. The row was built before
    // that and still offers Buy, so the refusal comes on the press.
    Data<CurrencyPlayerData>().ReduceCurrency(CurrencyKind::Gold, Gold() - 99, &listener);
    Advance(0.5);
    gift->Need<Button>("Content/Buy").Press();
    Advance(0.1);
    EXPECT_EQ(LineTip(), "货币不足");
}
