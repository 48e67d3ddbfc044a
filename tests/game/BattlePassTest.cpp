// The season's pass: score, rewards, tasks and seasons that end.
#include <set>

#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/battlepass/BattlePassLoader.h"
#include "game/battlepass/BattlePassPlayerData.h"
#include "game/dailyrwd/DailyRwdPlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/mail/MailPlayerData.h"
#include "net/clientApp.h"
#include "support/ServerGame.h"
#include "ui/lists/LoopScroll.h"

class BattlePassTest : public ServerGame {
protected:
    static BattlePassPlayerData& Pass() { return Data<BattlePassPlayerData>(); }
    static int Crystals() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal); }
};

TEST_F(BattlePassTest, ThePassBringsWhatWasReachedAndEachRewardOnce) {
    Login();
    SceneManager::GetInstance().PushUIPanel("BattlePass/BattlePassMenu");
    Advance(2);
    Tap("BattlePassCouponTip/Content/Board/OK");  // the tip comes by itself
    Advance(1);
    const int before = Crystals();
    // The price while the coupon is held. The same 544 must leave the purse below, and the coupon
    // is gone with the purchase.
    EXPECT_EQ(Pass().GetUnlockPassActulaPrice(), 544);
    Tap("BattlePassDetailMenu/Content/Unlock");
    Advance(1);
    Tap("Confirm");
    Advance(1);
    EXPECT_TRUE(Pass().isPass);
    EXPECT_EQ(Crystals(), before - 544);
    EXPECT_FALSE(Pass().CheckHasCouPon());
    Tap("BattlePassDetailMenu/Effect");
    Advance(1);
    Tap("BattlePassMenu/Content/Rules");
    Advance(1);
    EXPECT_TRUE(Shown("CommonTipMenu"));
    Need("CommonTipMenu/BG").Need<Button>().Press();
    Advance(1);
    const int tokens = Data<ItemPlayerData>().GetItemAmount("1_19");
    Tap("BattlePassMenu/Content/TakeAll");
    Advance(1);
    EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount("1_19"), tokens + 6 + 12 + 12);  // free of level 4; levels 1 and 4 of the pass
    EXPECT_FALSE(Pass().CheckHasRwdToRec());
    bool refused = false;
    // Asks by message for the level that TakeAll has already taken. The server itself has to
    // refuse, whatever the menu would allow.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 4404}, {"level", 4}}), &listener, nullptr, [&refused](const Json&) { refused = true; });
    Advance(1);
    EXPECT_TRUE(refused);
}

TEST_F(BattlePassTest, TheNextHighlightIsTheFirstOneOutOfView) {
    server->accountKind = "month";
    Login();
    // The level is set in the account on the server, so it takes a relaunch and another login
    // before the client knows of it.
    server->For("10001", [](Json& account) { account.at("pages").at("4").at("battlePassPlayerData").set("level", 10); });
    RelaunchAtServer();
    Login();
    SceneManager::GetInstance().PushUIPanel("BattlePass/BattlePassMenu");
    Advance(1);
    EXPECT_EQ(Need("BattlePassMenu/Content/Target/Level/Text").Need<Text>().GetText(), "15级可得");
}

TEST_F(BattlePassTest, TasksAreCountedHandedInAndReplaced) {
    Login();
    // The amounts add up: 19 do not fill task 2, and with the 20 that follow there are 39, which
    // do.
    Pass().CheckTaskAddProcess(BattlePassTask::PromotionEarn, 19);
    Data<ItemPlayerData>().UseItem("5_12", 1, ItemUsage::Feed, &listener);
    Advance(1);
    EXPECT_EQ(Pass().dic_PlayerTask.at(1).process, 3);
    EXPECT_FALSE(Pass().dic_PlayerTask.at(2).CanCommit());
    Pass().CheckTaskAddProcess(BattlePassTask::PromotionEarn, 20);
    Advance(1);
    EXPECT_TRUE(Pass().dic_PlayerTask.at(2).CanCommit());
    // Both are noted before the task is handed in, which takes 12 items and pays 240 points. The
    // place is not left empty, because another task moves in at once.
    const int apples = Data<ItemPlayerData>().GetItemAmount("13_1"), score = Pass().currScore;
    Pass().ReqSuibmitTask(6);                      // 12 of them
    Advance(1);
    EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount("13_1"), apples - 12);
    EXPECT_EQ(Pass().currScore, score + 240);
    EXPECT_FALSE(Pass().dic_PlayerTask.at(6).isEmpty);
}

// Only the first levels, the kitchen and the cats are open to a new player.
TEST_F(BattlePassTest, ANewPlayerHasSixTasksAndAnotherOneForEachReroll) {
    constexpr int reroll = 500;
    server->accountKind = "first";
    Login();
    server->For("10001", [](Json& account) {
        Json& pages = account.at("pages");
        pages.at("2").at("collectGamePlayerData").at("main").set("currentLevel", "1_4");
        // Just enough for the three rerolls in the loop below.
        pages.at("1").at("currencyPlayerData").set("gold", 3 * reroll);
    });
    // Reads the tasks from the server's account and checks that each is of a kind a new player can
    // do. Being a set, it has six members only if all six tasks differ.
    const auto tasks = [this] {
        std::set<std::string> all;
        for (const Json& task : server->Account("10001")->at("pages")["4"]["battlePassPlayerData"]["taskList"]) {
            const std::string& text = task.str();
            const int type = BattlePassTask(text).taskType;
            EXPECT_TRUE(type == BattlePassTask::FeedCat || type == BattlePassTask::PromotionEarn || type == BattlePassTask::CommitProduct || type == BattlePassTask::PopBalloon) << text;
            // Cuts off the place in front and the progress at the end: "3%1%7%7" becomes "%1%7". A
            // task that has merely moved on still counts as the same one.
            all.insert(text.substr(text.find('%'), text.rfind('%') - text.find('%')));
        }
        return all;
    };
    EXPECT_EQ(tasks().size(), 6u);
    for (int roll = 1; roll <= 3; ++roll) {
        const std::set<std::string> before = tasks();
        Pass().ReqRollTask(5);
        Advance(1);
        EXPECT_EQ(tasks().size(), 6u);
        EXPECT_NE(tasks(), before);
        EXPECT_EQ(Pass().rollTaskCount_Today, roll);
    }
    server->For("10001", [](Json& account) {
        auto& kept = account.at("pages").at("4").at("battlePassPlayerData").at("taskList").items();
        // Keeps the first three tasks, so the other three places are empty when the day changes.
        kept.resize(3);
        kept[1] = "2%9%1#5#1%0";                   // dealt when there was such a task
        kept[2] = "3%1%7%7";                       // done
    });
    // The very start of the next day. The seconds that follow give the server and client time to
    // notice.
    Time::UseManualClock((DateUtils::GetDayStart(GameTimeManager::Now()) + DateUtils::Day) * 1000);
    Advance(3);
    EXPECT_EQ(tasks().size(), 6u) << "an empty place is filled the next day, and what can no longer be done makes way";
    // The finished task is still there the next day. Only the one that can no longer be done was
    // replaced.
    EXPECT_TRUE(tasks().contains("%1%7"));
}

// The server has done it, and the line is cut before the client hears of it.
TEST_F(BattlePassTest, WhatIsAnsweredAfterAReconnectCountsOnce) {
    Login();
    const std::string former = Pass().dic_PlayerTask.at(1).GetLanguage();
    Pass().ReqRollTask(1);
    // Lets the server handle the request while no time passes for the client. The line is then cut
    // with the answer still on its way.
    server->Poll();
    clientApp::GetInstance().link.Disconnect(true);
    Advance(8);
    EXPECT_NE(Pass().dic_PlayerTask.at(1).GetLanguage(), former);
    // The new task has arrived after the reconnect, and the roll was counted once, not again for
    // the second connection.
    EXPECT_EQ(Pass().rollTaskCount_Today, 1);
}

TEST_F(BattlePassTest, AQuestionLeftOpenOverASeasonsEndBuysNothingOfTheNext) {
    server->accountKind = "month";
    // Once for the furniture and once for the draw, each at the end of another season.
    for (const int tab : {0, 1}) {
        RelaunchAtServer();
        // Eight seconds before midnight. One second for the menu and eight for the open question
        // lead safely into the next season.
        Time::UseManualClock(DateUtils::GetTimeStampFromString(tab ? "2027-03-31 23:59:52" : "2026-12-31 23:59:52") * 1000);
        Login();
        const int season = Pass().currSeason;
        // Plenty of tokens, so that a refusal cannot be put down to a lack of them.
        Data<ItemPlayerData>().AddItem("1_19", 2000, ItemUsage::Console, &listener);
        SceneManager::GetInstance().PushUIPanel("BattlePass/BattlePassRedeemMenu", {tab});
        Advance(1);
        const std::string boards = "BattlePassRedeemMenu/Content/BG/Content/";
        // This only brings up the question about the cost. It is confirmed further down, after the
        // season has changed.
        Tap(tab ? boards + "Gacha/Draw" : Need(boards + "Furniture/Suits").Need<LoopScroll>().CellAt(0)->Path() + "/Token");
        Advance(8);
        ASSERT_EQ(Pass().currSeason, season + 1);
        if (tab) EXPECT_EQ(Need(boards + "Gacha/Rwds").Child(9).Need<Image>("Icon").sprite, Table<BattlePassLoader>().gachas.at(season + 1).prizes.at(9).GetLook().icon) << "what can be won now";
        // Counted after the change, so that nothing but the confirming tap lies between the two
        // readings.
        const int tokens = Data<ItemPlayerData>().GetItemAmount("1_19");
        Tap("CommonCostConfirmMenu/Content/Btn/Confirm");
        Advance(1);
        EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount("1_19"), tokens);
        EXPECT_EQ(LineTip(), "兑换套装所属畅游活动未开启或已关闭");
    }
}

TEST_F(BattlePassTest, AnotherSeasonBeginsAnewAndASignInPaysIntoIt) {
    Time::UseManualClock(DateUtils::GetTimeStampFromString("2026-12-31 23:59:50") * 1000);
    server->accountKind = "month";
    Login();
    const int tokens = Data<ItemPlayerData>().GetItemAmount("1_19");
    SceneManager::GetInstance().PushUIPanel("BattlePass/BattlePassMenu");
    Advance(2);
    // The clock jumps over the end of the season while the menu is open.
    Time::UseManualClock(DateUtils::GetTimeStampFromString("2027-01-01 00:00:05") * 1000);
    Advance(3);
    EXPECT_EQ(Pass().currSeason, 2);
    EXPECT_EQ(Pass().currLevel, 0);
    EXPECT_FALSE(Pass().CheckHasRwdToRec());
    EXPECT_TRUE(Shown("BattlePassMenu"));
    EXPECT_FALSE(Shown("BattlePassCouponTip"));    // what stood above has closed
    // Rewards that were reached but not taken come by mail when the season ends, so the tokens
    // arrive only once the letters are opened.
    Data<MailPlayerData>().ReqAllMailReward(nullptr, nullptr);
    Advance(1);
    EXPECT_GT(Data<ItemPlayerData>().GetItemAmount("1_19"), tokens) << "what nobody took came by letter";
    Data<DailyRwdPlayerData>().ReqSignToday(nullptr);
    Advance(1);
    // The new season started from nothing, so the 100 points are those of the sign-in alone.
    EXPECT_EQ(Pass().currScore, 100);
    EXPECT_EQ(Pass().counts[SrcType_BattlePassScore::Sign].day, 1);
}
