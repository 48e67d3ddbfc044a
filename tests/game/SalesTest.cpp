/*
 * Plays the shop from the guest's choice to the coin in the purse and checks that goods, gold and
 * counters agree, also when the game is killed or the server refuses. Enter logs in and opens the
 * shop to guests. Stock fills it, Wait lets it sell, and Gold, Pieces and Read tell what came of
 * it. Kill throws away whatever wasn't saved and comes back later. AtEachKill takes an action and
 * a check, and the check accepts either all of the action or nothing of it.
 */
#include <algorithm>

#include "core/GameTimeManager.h"
#include "core/MyStringUtil.h"
#include "core/Steps.h"
#include "engine/Canvas.h"
#include "engine/Pointer.h"
#include "engine/Preferences.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/deeds/TaskManager.h"
#include "game/deeds/TaskPlayerData.h"
#include "game/guests/PromotionActivityPlayerData.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "support/KnownGuests.h"
#include "support/ServerGame.h"
#include "support/TradePlay.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIConstant.h"

class SalesTest : public ServerGame, protected TradePlay {
protected:
    // The guests and the story flag have to be set again after each launch, which is why Kill ends
    // with this and not with Login alone.
    void Enter() {
        Login();
        IntroduceNewGuests();
        GameManager::flag_OppenAllStory = true;
    }
    // Finds the node's centre on the screen and puts a finger there for 0.05 seconds.
    void Press(const GameObject& node) {          // one of several with the same path
        const Vec2 place = Screen::FromWorld(node.ToWorld()(node.GetRect().Center()));
        Pointer::Feed(0, PointerEvent::Kind::Down, place);
        Advance(0.05);
        Pointer::Feed(0, PointerEvent::Kind::Up, place);
    }
    // Reload comes before the relaunch, so that values not yet saved are gone. The time is read
    // before it as well, and the clock is set only after it, away seconds further on.
    void Kill(int away) {                         // what isn't on disk by now is lost
        const std::int64_t now = Time::DeviceMilliseconds();
        Preferences::Reload();
        RelaunchAtServer();
        Time::UseManualClock(now + away * std::int64_t{1000});
        Enter();
    }
};

TEST_F(SalesTest, AShortHourWithCutsAndKillsBalances) {
    // The play calls these two by itself, so they have to be set before it starts.
    cut = [this] { server->Drop(); };
    kill = [this](int away) { Kill(away); };
    Enter();
    const Books books = Play(24);
    // Makes sure that the hour was interrupted and that there was trade to balance.
    EXPECT_GT(kills, 5);
    EXPECT_GT(books.sold, 30);
    EXPECT_GT(books.tips, 0);
    // Each piece sold has left the bag, and the gold grew by exactly the income and the tips, with
    // nothing lost or paid twice.
    EXPECT_EQ(books.sold, -books.pieces);
    EXPECT_EQ(books.gold, books.income + books.tips);
    const int purse = Gold(), bag = Pieces();
    Kill(1);
    EXPECT_EQ(Gold(), purse) << "the server knows another sum";
    EXPECT_EQ(Pieces(), bag);
}

TEST_F(SalesTest, ThePopularityFollowsTheLastTwentyGuests) {
    Enter();
    // Six times -1 among zeros gives grade 1 and a guest every 20 seconds; seven times 1 and one
    // -1 give 9 and 10 seconds; zeros alone lie in the middle with 5 and 16.
    struct {
        std::vector<int> grades;
        int grade, seconds;
    } const cases[] = {{{-1, -1, -1, -1, -1, -1}, 1, 20}, {{1, 1, 1, 1, 1, 1, 1, -1}, 9, 10}, {{0}, 5, 16}};
    for (const auto& [grades, grade, seconds] : cases) {
        // Twenty zeros push out whatever the case before has left, as only the last twenty count.
        for (int i = 0; i < 20; ++i) Shop().EnQueueGrade(0);
        for (const int one : grades) Shop().EnQueueGrade(one);
        EXPECT_EQ(Shop().CurrentGrade(), grade);
        EXPECT_EQ(Shop()._Float_ShoppingCatCreateTime(), seconds);
    }
}

TEST_F(SalesTest, GuestsPreferWhatTheyLikeAndNeverBuyMoreThanThereIs) {
    Enter();
    const auto weights = Shop().CreateProductWeightDic(1, {"8_3", "8_1"}, {"8_2"});
    EXPECT_EQ(weights.At("8_3"), 8);
    EXPECT_EQ(weights.At("8_2"), 4);
    // A preference only shows beside something else: when all of it is liked, the weight falls
    // from 8 to 1.
    EXPECT_EQ(Shop().CreateProductWeightDic(1, {"8_3", "8_1", "8_5"}, {}).At("8_3"), 1) << "all that they like";

    Customers().shoppingSelectItemList = {"8_3", "8_1", "8_5"};
    const int there = Shop().GetAllLeftItemAmount();
    int promised = 0;
    // Stock goes down as soon as a guest chooses, before paying. Six hundred guests are more than
    // enough to empty it, and together they get exactly what was there.
    for (int i = 0; i < 600; ++i)
        if (GuestData guest(1, GameTimeManager::Now(), true); Shop().SetShoppingCatInfo_Buy(guest, false)) promised += guest.GetBuyCount();
    EXPECT_GT(there, 0);
    EXPECT_EQ(promised, there);
    EXPECT_EQ(Shop().GetAllLeftItemAmount(), 0);
    EXPECT_FALSE(Shop().GetSoldOutProductList().empty());
}

TEST_F(SalesTest, BeyondFortyCoinsAPaymentGoesToAnotherOfTheSameCat) {
    DropManager coins;
    // Cats 1 and 2 take turns, so each of them has twenty coins of 10 lying there.
    for (int i = 0; i < 40; ++i) coins.CreateAndAdd({i % 2 + 1, 10, i});
    // The coin of 5 joins one of 10 and makes 15. The next joins another coin of that cat, so it
    // makes 15 again and not 20.
    EXPECT_EQ(coins.CreateAndAdd({2, 5, 100})->value, 15);
    EXPECT_EQ(coins.CreateAndAdd({2, 5, 101})->value, 15) << "the next one of that cat";
    EXPECT_EQ(coins.CreateAndAdd({3, 5, 102})->value, 5) << "it has none yet";
    EXPECT_EQ(coins.Waiting().size(), 41u);
    // Payments are counted here, not coins: 40 and 3 more, although only 41 coins lie there.
    EXPECT_EQ(coins.GetCount(), 43);
}

TEST_F(SalesTest, HoursAwayArePaidOnceAndSixAtMost) {
    Enter();
    Stock(3000);
    // Settles what the login itself may have brought, so that the hours away are measured from
    // here.
    Shop().ReceiveOfflineBenefits();
    Wait(2);
    const int gold = Gold();
    // Ten hours are more than can be paid, so the time used has to show as full.
    Kill(10 * 3600);
    Wait(1);
    ASSERT_TRUE(Shop().NeedShowOfflineBenefitsMenu);
    const int earned = Shop().offlineBenefit_Sale;
    EXPECT_GT(earned, 0);
    EXPECT_GE(Shop().UsedOfflineTimePercent_Show(), 1);
    Kill(3600);                                  // without taking it; nothing more has been sold
    Wait(1);
    // The hour that was added changes nothing: the sum waits as it was until it is taken.
    EXPECT_EQ(Shop().offlineBenefit_Sale, earned);
    ASSERT_TRUE(Steps::Run("open OfflineBenefitsMenu"));
    Advance(1);
    Picture("offline");
    EXPECT_EQ(Need("OfflineBenefitsMenu/Content/Totle/Count/Count").Need<Text>().GetText(), std::to_string(earned));
    Tap("OfflineBenefitsMenu/Content/RewardBtn");
    Advance(2);
    EXPECT_EQ(Gold(), gold + earned);
    // Once taken, the sum is neither offered nor paid again after another launch.
    Kill(10);
    Wait(1);
    EXPECT_FALSE(Shop().NeedShowOfflineBenefitsMenu);
    EXPECT_EQ(Gold(), gold + earned);
}

TEST_F(SalesTest, AKillRightAfterComingHomeLosesNoHours) {
    Time::UseManualClock(Time::DeviceMilliseconds() - 5 * 3'600'000);  // each launch is at the same time: hours later
    Enter();
    Stock(3000);
    Shop().ReceiveOfflineBenefits();
    Wait(2);
    RelaunchAtServer();
    // What Enter does after its login, kept apart because the check needs it without logging in
    // again.
    const auto comeHome = [] {
        IntroduceNewGuests();
        GameManager::flag_OppenAllStory = true;
        Wait(1);
    };
    AtEachKill([&] { Login(), comeHome(); }, [&] {
        comeHome();
        EXPECT_GT(Shop().offlineBenefit_Sale, 0);
    });
}

TEST_F(SalesTest, AFirstSaleIsCountedWithItsPaymentAtEachKill) {
    const auto counted = [] { return Data<NewPlayerTaskPlayerData>().currentTaskProgress; };
    Enter();
    // Written on the server; the game learns of it with the relaunch in Kill.
    server->Account("10001")->at("pages").at("3").at("newPlayerTaskPlayerData").set("currentTaskIndex", 2).set("currentTaskProgress", 0);
    Stock(3000);
    Shop().ReceiveOfflineBenefits();
    Wait(2);
    Kill(3600);
    Wait(1);
    const int bag = Pieces();
    ASSERT_GT(Shop().offlineBenefit_Sale, 0);
    AtEachKill([&] {
        Shop().ReceiveOfflineBenefits();
        Advance(1);
        // Progress and payment belong together: wherever the game was cut off, the task has
        // counted exactly when goods have left the bag.
        EXPECT_GT(counted(), 0);
    }, [&] { EXPECT_EQ(counted() > 0, Pieces() < bag); });
}

TEST_F(SalesTest, WhoHasNothingLeftToSellHasSold) {    // sold before sales were counted with their payment
    server->accountKind = "new";
    Login();
    // Takes the player back to the task of the first sale with no progress, while there is nothing
    // left to sell. The relaunch loads this state.
    server->Account("10001")->at("pages").at("3").at("newPlayerTaskPlayerData").set("currentTaskIndex", 2).set("currentTaskProgress", 0);
    RelaunchAtServer();
    Login();
    EXPECT_TRUE(Data<NewPlayerTaskPlayerData>().GetCurrentExcelData()->CheckTaskComplete());
}

TEST_F(SalesTest, WhatWasSoldOutMeanwhileHasItsSign) {
    Enter();
    Stock(3);
    Shop().ReceiveOfflineBenefits();
    Wait(2);
    Kill(5 * 3600);
    Wait(1);
    ASSERT_TRUE(Steps::Run("open OfflineBenefitsMenu"));
    Advance(1.5);
    const auto images = Need("OfflineBenefitsMenu/Content").GetInChildren<Image>();
    // Counts only signs that can be seen and have nearly grown to full size; there are three, one
    // for each place on the counter.
    EXPECT_EQ(std::ranges::count_if(images, [](const Image* sign) {
        return sign->Object().name == "Empty" && sign->Object().ActiveInHierarchy() && sign->Object().LocalScale().x > 0.7f;
    }), 3);
}

TEST_F(SalesTest, ARefusedCollectionLiesThereAgain) {
    Enter();
    Shop().costDropManager.CreateAndAdd({1, 70, GameTimeManager::Now()});
    const int gold = Gold();
    // Begins at -1, so that a reported 0 can be told from no report at all.
    int shown = -1;
    Shop().onGoldChange.Add(&listener, [&](int sum) { shown = sum; });
    // Replaces the server's answer to requests of type 1 by a refusal, after which the coin must
    // lie there again and the purse be unchanged.
    GameServer::On(1, [](Json&, const Json&, Json&) { return -1; });
    Collect();
    Wait(2);
    EXPECT_EQ(shown, 0);
    EXPECT_EQ(Shop().costDropManager.Waiting().size(), 1u);
    EXPECT_EQ(Gold(), gold);
}

TEST_F(SalesTest, ACollectionCountsOnceWithItsFirstCoinsAtEachKill) {
    Enter();
    // Looks up the daily task for tips with index 1 and makes it the only one, with no progress.
    for (const auto& [id, task] : Table<TasksLoader>().Tasks(TaskPeriod::Day))
        if (task.index == 1 && task.taskType == static_cast<int>(DailyTaskType::Tips))
            server->Account("10001")->at("pages").at("2").at("dailyTaskData").set("taskList", Json::array({Json::object({{"taskId", id}, {"status", 0}, {"position", 1}, {"taskProcess", 0}})}));
    // Loads the new task list from the server without letting time pass.
    Kill(0);
    Shop().tipDropManager.CreateAndAdd({1, 30, GameTimeManager::Now()});
    Shop().costDropManager.CreateAndAdd({1, 70, GameTimeManager::Now()});
    const int gold = Gold();
    const auto counted = [] { return Data<TaskPlayerData>().Find(TaskPeriod::Day, 1)->taskProcess; };
    AtEachKill([&] {
        // The first coin takes 0.2 seconds and the second 0.7, so a kill can fall between the two.
        Shop().ReceiveAllDrop(nullptr, [coins = 0](const DropPtr&) mutable { return 0.2f + 0.5f * static_cast<float>(coins++); });
        Advance(2);
        EXPECT_EQ(Gold(), gold + 100);
        // Two coins came, 30 and 70, but it was one collection.
        EXPECT_EQ(counted(), 1);
    }, [&] { EXPECT_EQ(counted(), Gold() > gold); });
}

TEST_F(SalesTest, InTheHallOneTapTakesAllCoins) {
    Enter();
    Stock(500);
    Data<MiniGamePlayerData>().richCatEventCount = 0;  // it would stand in the finger's way
    ASSERT_TRUE(Steps::Run(std::string("open ") + UIConstant::UI_Menu_NewIndoor));
    Advance(100);
    Picture("hall");
    const auto coins = [] { return Shop().tipDropManager.GetCount() + Shop().costDropManager.GetCount(); };
    ASSERT_GT(coins(), 3);
    const int gold = Gold();
    const std::string turnover = Need("INFOBar/Fame/Money/Text").Need<Text>().GetText();
    Press(Need("TipLayer/TipDrop"));               // perhaps another lies on it
    Advance(0.6);
    Picture("coins");
    Advance(3);
    // Guests go on paying during these seconds, so a coin or two may be new.
    EXPECT_LE(coins(), 2) << "but for those of who has paid meanwhile";
    EXPECT_GT(Gold(), gold);
    EXPECT_EQ(Need("INFOBar/Money/Text").Need<Text>().GetText(), MyStringUtil::MoneyToText(Gold()));
    EXPECT_NE(Need("INFOBar/Fame/Money/Text").Need<Text>().GetText(), turnover);
    Tap("UIButton/Quit");                          // the hall takes touches again
    Advance(1);
    EXPECT_FALSE(Shown("UIIndoor"));
    // A guest may take a while to appear, so the wait ends with the first one and gives up after
    // 300 rounds.
    for (int i = 0; i < 300 && Shop().ShoppingCatList().empty(); ++i) Wait(1);
    EXPECT_FALSE(Shop().ShoppingCatList().empty()) << "it sells on";
}

TEST_F(SalesTest, ARushPaysWhatItsBoardSays) {
    Enter();
    Stock(500);
    ASSERT_TRUE(Steps::Run(std::string("open ") + UIConstant::UI_Menu_NewIndoor));
    const int gold = Gold(), pieces = Pieces(), sold = Read().sold;
    Tap("UIButton/Promotion");
    Advance(4.2);
    Picture("rush");
    Advance(6);
    Picture("board");
    const int says = std::stoi(Need("PromotionActivityCountMenu/Board/Count/Value").Need<Text>().GetText());
    EXPECT_GT(says, 0);
    // The board only tells the sum; the gold comes when it is closed.
    EXPECT_EQ(Gold(), gold);
    Tap("PromotionActivityCountMenu/SceneMask 0 -270");
    Advance(3);
    EXPECT_EQ(Gold(), gold + says);
    EXPECT_EQ(pieces - Pieces(), Read().sold - sold);
    // Pieces of the three dishes on the counter that guests have chosen but not yet paid for.
    const auto promised = [] { return Shop().GetDealItemAmount("8_1") + Shop().GetDealItemAmount("8_4") + Shop().GetDealItemAmount("8_5"); };
    int chosen = 0;                                // by the next guests
    // The shop is open again, so guests who came after the rush may have chosen something. Only
    // their pieces may still be promised.
    for (const auto& guest : Shop().ShoppingCatList()) chosen += guest->isConfirmBuy && !guest->hasSubmitBuyItem ? guest->GetBuyCount() : 0;
    EXPECT_EQ(promised(), chosen) << "nothing stays promised";
    Tap("UIButton/Promotion");
    EXPECT_NE(LineTip(), "") << "the cats need a pause";
    Tap("UIButton/Quit");
    Advance(1);
    EXPECT_FALSE(Shown("UIIndoor"));
}

TEST_F(SalesTest, ARushIsPaidAlthoughTheGameEndsBeforeItsGuestsHaveCome) {
    Enter();
    Stock(500);
    ASSERT_TRUE(Steps::Run(std::string("open ") + UIConstant::UI_Menu_NewIndoor));
    Tap("UIButton/Promotion");
    Advance(1.2);
    // Read while the rush is under way, so that all it brings after the relaunch shows in the
    // difference.
    const int gold = Gold(), pieces = Pieces();
    Kill(1);
    Wait(3);
    const int earned = Gold() - gold;
    EXPECT_GT(earned, 0);
    EXPECT_LT(Pieces(), pieces);
    // The second launch must not settle the same rush again.
    Kill(1);
    Wait(3);
    EXPECT_EQ(Gold(), gold + earned) << "once";
}

TEST_F(SalesTest, ARushIsPaidAtWhateverMomentTheGameEnds) {
    Enter();
    Stock(500);
    ASSERT_TRUE(Steps::Run(std::string("open ") + UIConstant::UI_Menu_NewIndoor));
    const int gold = Gold(), times = Data<PromotionActivityPlayerData>().GetLeftTimes();
    const auto rush = [this] {
        Tap("UIButton/Promotion");
        Advance(0.5);
    };
    AtEachKill(rush, [&] {
        IntroduceNewGuests();
        GameManager::flag_OppenAllStory = true;
        Wait(3);
        // Either the rush has taken one of its times and was paid, or neither has happened.
        EXPECT_EQ(Gold() > gold, Data<PromotionActivityPlayerData>().GetLeftTimes() < times);
    });
}

TEST_F(SalesTest, ARushThatTheServerRefusesSellsNothing) {
    Enter();
    Stock(500);
    ASSERT_TRUE(Steps::Run(std::string("open ") + UIConstant::UI_Menu_NewIndoor));
    // Only this type is refused; the rest of the game goes on talking to the server as usual.
    server->refuses = [](const Json& request) { return request["type"].i32() == 3701; };
    const int stock = Shop().GetAllLeftItemAmount(), sold = Read().sold;
    Tap("UIButton/Promotion");
    Advance(0.2);
    EXPECT_NE(LineTip(), "");
    // Goods set aside for the rush must be back on the counter, and none of them may count as
    // sold.
    EXPECT_EQ(Shop().GetAllLeftItemAmount(), stock);
    EXPECT_EQ(Read().sold, sold);
    Tap("UIButton/Quit");                          // the hall takes touches again
    Advance(1);
    EXPECT_FALSE(Shown("UIIndoor"));
}

TEST_F(SalesTest, TheCounterKeepsItsGoodsWhenTheServerRefusesOthers) {
    Enter();
    const CustomPlayerData::Counter before = Customers().shoppingSelectItemList;
    Customers().ReqSubmitShoppingSelectItemData({"8_24", "", ""}, &Shop());  // no recipe, and none in the bag
    Wait(1);
    EXPECT_EQ(Customers().shoppingSelectItemList, before);
    EXPECT_NE(LineTip(), "");
    // One piece in the bag is enough, even without a recipe. The kill right after the request
    // shows that the choice was kept.
    Bag().AddItem("8_24", 1, ItemUsage::Debug, &Shop());
    Customers().ReqSubmitShoppingSelectItemData({"8_24", "", ""}, &Shop());
    Kill(1);
    EXPECT_EQ(Customers().shoppingSelectItemList, (CustomPlayerData::Counter{"8_24", "", ""})) << "a gift may be sold";
}

TEST_F(SalesTest, TheCounterTakesWhatIsConfirmed) {
    Enter();
    ASSERT_TRUE(Steps::Run("open ShoppingMenu"));
    const auto tapCard = [this](int index) {       // of the dishes: 8_1, 8_5, 8_4
        Press(*Need("ModifySelectItemMenu/Content/ItemBoard").Need<LoopScroll>().CellAt(index));
        Advance(0.3);
    };
    // Closes the window with the given button and returns what then lies on the counter.
    const auto close = [this](const char* button) {
        Tap(std::string("ModifySelectItemMenu/Content/") + button);
        Advance(1);
        return Customers().shoppingSelectItemList;
    };
    using Goods = std::array<std::string, 3>;
    Tap("ShoppingMenu/Content/ShoppingItem_1/Button");
    Advance(1);
    tapCard(0);
    tapCard(1);
    EXPECT_EQ(close("BackBtn"), (Goods{"8_1", "8_4", "8_5"})) << "nothing has been confirmed";
    Tap("ShoppingMenu/Content/ShoppingItem_1/Button");
    Advance(1);
    tapCard(0);                                    // it leaves the first place, which is the next to fill
    tapCard(1);                                    // and so does this one
    // The place that was emptied last is filled first: 8_1 leaves the first place and 8_5 the
    // third, so 8_1 now lands in the third.
    tapCard(0);
    EXPECT_EQ(close("SelectItemInfo/DoneBtn"), (Goods{"", "8_4", "8_1"}));
    // Places are numbered from 0, so this clears the middle one, where 8_4 lies.
    Tap("ShoppingMenu/Content/ShoppingItem_1/CancleBtn");
    Kill(1);
    EXPECT_EQ(Customers().shoppingSelectItemList, (Goods{"", "", "8_1"})) << "the server knows it";
}

TEST_F(SalesTest, AnotherPlayerOfTheSameRunHasOwnCoinsAndSales) {
    Enter();
    Stock(100);
    Wait(200);
    const int coins = Shop().costDropManager.GetCount(), sold = Read().sold;
    ASSERT_GT(coins, 0);
    // Changes the player without a new launch, so whatever is kept in memory for the first one has
    // to go as well.
    const auto changeTo = [this](const char* user) {
        GameManager::GetInstance().Relogin();
        Advance(0.5);
        Choose();
        Login(user);
    };
    changeTo("other");
    EXPECT_EQ(Shop().costDropManager.GetCount(), 0);
    EXPECT_EQ(Read().sold, 0);
    changeTo("tuan");
    // At least as many as before: the shop may have sold more since the numbers were read.
    EXPECT_GE(Shop().costDropManager.GetCount(), coins);
    EXPECT_GE(Read().sold, sold);
}
