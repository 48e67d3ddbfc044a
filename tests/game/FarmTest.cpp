// The farm: orders and what they bring, the warehouse, levels; and its screen.
#include "game/farm/FarmPlayerData.h"

#include <algorithm>

#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Random.h"
#include "engine/Text.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/farm/FarmSelectCatPanel.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "support/ServerGame.h"

namespace {
constexpr auto Camp = FarmAreaType::Camp, Crop = FarmAreaType::Crop, Seafood = FarmAreaType::Seafood, Mineral = FarmAreaType::Mineral;
}

// Sends farm requests as the screen would, but without it. Each helper goes through Ask and
// returns the state of the reply, so a test can compare refusals as easily as successes.
class FarmTest : public ServerGame {
protected:
    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    static FarmPlayerData& Farm() { return Data<FarmPlayerData>(); }
    // The id must be in the table, because the result of the lookup is dereferenced.
    static const FarmLoader::OrderData& Order(const std::string& id) { return *Table<FarmLoader>().GetOrder(id); }
    static int Bag(const std::string& itemID) { return Data<ItemPlayerData>().GetItemAmount(itemID); }
    static void Wait(int seconds) {                // in few frames
        // A frame stands for a whole second, so an order of ten minutes takes 600 frames.
        for (int i = 0; i < seconds; ++i) App::Frame(1);
    }
    // The state that the server answers with.
    int Ask(const std::function<void(const ReplyCall&)>& request) {
        // Stays 0 if no reply comes within the 0.3 seconds, which none of the expected states
        // equals.
        int state = 0;
        request([&state](const Json& reply) { state = reply["state"].i32(); });
        Advance(0.3);
        return state;
    }
    int Start(const std::string& id, const std::vector<int>& cats) {
        // The same handler is passed for both callbacks, so the state is heard whether the request
        // succeeds or fails.
        return Ask([&](const ReplyCall& hear) { Farm().ReqOrderStart(Order(id), cats, &listener, hear, hear); });
    }
    int Finish(const std::string& id) {
        return Ask([&](const ReplyCall& hear) { Farm().ReqOrderFinish(id, &listener, hear, hear); });
    }
    int LevelUp(FarmAreaType area, const std::vector<RewardItem>& more = {}) {
        return Ask([&](const ReplyCall& hear) { Farm().ReqLvUp(area, more, &listener, hear, hear); });
    }
    int Deal(FarmPlayerData::ItemDealMode mode, const std::string& itemID, int count) {
        return Ask([&](const ReplyCall& hear) { Farm().ReqDealInv(mode, {{RewardType::Item, itemID, count}}, &listener, hear, hear); });
    }
    // Adds to the player's bag, not to the farm's warehouse, and lets the change settle before the
    // next request.
    void Give(const std::string& itemID, int count) {
        Data<ItemPlayerData>().AddItem(itemID, count, ItemUsage::Debug, &listener);
        Advance(0.3);
    }
};

TEST_F(FarmTest, AnOrderHandsOutEachPartOnce) {
    const int carrots = Farm().GetItemAmountInv("13_2"), boards = Bag("5_1"), gold = Bag(Const::GoldId);
    // This order costs 20 gold and ripens in two parts of 300 seconds, each worth seven carrots
    // and one board.
    EXPECT_EQ(Start("1_2", {5}), 1);
    EXPECT_EQ(Bag(Const::GoldId), gold - 20);
    // State 2 means that the order goes on, here with nothing handed out, and state 1 that it is
    // over.
    EXPECT_EQ(Finish("1_2"), 2);
    EXPECT_EQ(Farm().GetItemAmountInv("13_2"), carrots) << "nothing is ripe yet";
    Wait(300);
    EXPECT_EQ(Finish("1_2"), 2);
    EXPECT_EQ(Farm().GetItemAmountInv("13_2"), carrots + 7);
    EXPECT_EQ(Bag("5_1"), boards + 1);
    // Asked again at once, it must not hand out the first part a second time.
    Finish("1_2");
    EXPECT_EQ(Farm().GetItemAmountInv("13_2"), carrots + 7);
    // Two seconds more than the second part needs, so that rounding doesn't decide the result.
    Wait(302);
    EXPECT_EQ(Finish("1_2"), 1);
    EXPECT_EQ(Farm().GetItemAmountInv("13_2"), carrots + 14);
    EXPECT_EQ(Bag("5_1"), boards + 2);
    EXPECT_TRUE(Farm().ProgressOrders().empty());
    EXPECT_FALSE(MessageManager::GetInstance().CheckRedDotMessageType("RD_10"));
}

TEST_F(FarmTest, ABagFullOfBoardsHoldsNoOrderUp) {
    // Leaves room for one board below the limit of 9999, while the order brings two.
    Give("5_1", 9998 - Bag("5_1"));
    const int carrots = Farm().GetItemAmountInv("13_2");
    EXPECT_EQ(Start("1_2", {5}), 1);
    Wait(602);
    // Both parts are collected together. The board that doesn't fit is dropped, and the order
    // still closes with all 14 carrots.
    EXPECT_EQ(Finish("1_2"), 1);
    EXPECT_EQ(Farm().GetItemAmountInv("13_2"), carrots + 14);
    EXPECT_EQ(Bag("5_1"), 9999);
}

TEST_F(FarmTest, BoardsThatAreHarvestedEarlyWaitForRoom) {
    constexpr int most = 9999;
    // No room at all, unlike the test above, and the harvest comes halfway through the order.
    Give("5_1", most - Bag("5_1"));
    const int carrots = Farm().GetItemAmountInv("13_2");
    EXPECT_EQ(Start("1_2", {5}), 1);
    Wait(300);
    EXPECT_EQ(Finish("1_2"), 2) << "also who stops an order harvests first";
    EXPECT_EQ(Farm().GetItemAmountInv("13_2"), carrots + 7);
    // Makes five places free, so the bag holds 9994. The next harvest adds the board that was
    // waiting, which gives 9995, and no carrots, as those were already handed out.
    Data<ItemPlayerData>().UseItem("5_1", 5, ItemUsage::Debug, &listener, nullptr);
    Advance(0.3);
    EXPECT_EQ(Finish("1_2"), 2);
    EXPECT_EQ(Bag("5_1"), most - 4);
    EXPECT_EQ(Farm().GetItemAmountInv("13_2"), carrots + 7);
}

TEST_F(FarmTest, TheServerKeepsTheRulesOfOrders) {
    const int gold = Bag(Const::GoldId);
    // The rows run in this order and build on each other. Once cat 5 is out on 1_1, that order
    // can't be started again (-2) and the cat can't go on 1_2 (-1). Cat 4 then takes 1_2, and with
    // two orders running 1_3 gets -4.
    const struct {
        const char* order;
        std::vector<int> cats;
        int state;
    } cases[] = {{"1_1", {1}, -1}, {"1_1", {77}, -1}, {"1_1", {}, -1}, {"1_1", {5, 4}, -1}, {"1_5", {4, 4}, -5}, {"2_1", {5}, -5},
                 {"1_1", {5}, 1}, {"1_1", {4}, -2}, {"1_2", {5}, -1}, {"1_2", {4}, 1}, {"1_3", {4}, -4}};  // 1 works in the hall
    for (const auto& [order, cats, state] : cases) EXPECT_EQ(Start(order, cats), state) << order;
    // Only the two accepted rows have cost anything, 10 gold for 1_1 and 20 for 1_2.
    EXPECT_EQ(Bag(Const::GoldId), gold - 10 - 20);
    EXPECT_EQ(GetCatsAtWork().at(5), CatState::DutyType_Farm_1);

    const int tuna = Bag(Const::CrystalId);
    // The flag chooses whether the speed-up is paid for with crystals.
    const auto speedUp = [&](bool pays) { return Ask([&](const ReplyCall& hear) { Farm().ReqOrderSpeedUp("1_2", pays, &listener, hear, hear); }); };
    EXPECT_EQ(speedUp(true), 1);
    EXPECT_EQ(Bag(Const::CrystalId), tuna - 5);
    EXPECT_EQ(Farm().GetSpeedUpTickets(), 4);
    EXPECT_TRUE(Farm().FindProgress(Order("1_2"))->IsComplete()) << "half an hour less of ten minutes";
    // The time taken off is three times what the order lasts, so progress has to stop at 100.
    EXPECT_EQ(Farm().FindProgress(Order("1_2"))->Progress(), 100);
    // A finished order can't be hurried again, and the attempt is answered with -3.
    EXPECT_EQ(speedUp(true), -3);
    EXPECT_EQ(Ask([&](const ReplyCall& hear) { Farm().ReqOrderCancel("1_1", &listener, hear, hear); }), 1);
    EXPECT_EQ(Ask([&](const ReplyCall& hear) { Farm().ReqOrderFinishAll(&listener, hear, hear); }), 1);
    EXPECT_TRUE(Farm().ProgressOrders().empty());
    RelaunchAtServer();
    Login();
    EXPECT_TRUE(Farm().ProgressOrders().empty());
    // The 14 are both parts of 1_2, handed out by the request that finishes all orders. They are
    // on the server too, since the client was started anew.
    EXPECT_EQ(Farm().GetItemAmountInv("13_2"), 25 + 14);
}

TEST_F(FarmTest, GoodsAreSoldOrTakenOutOfTheWarehouse) {
    using enum FarmPlayerData::ItemDealMode;
    const int apples = Bag("13_1"), gold = Bag(Const::GoldId), stored = Farm().GetItemAmountInv("13_1");
    // The three refusals come first and must change nothing, or the sums below would be off: more
    // than is stored, goods that can't be dealt with here, and no mode at all.
    EXPECT_EQ(Deal(Take, "13_1", stored + 1), -5);
    EXPECT_EQ(Deal(Take, "14_1", 1), -2);
    EXPECT_EQ(Deal(None, "13_1", 1), -4);
    EXPECT_EQ(Deal(Take, "13_1", 8), 1);
    // Sells what is left at two gold apiece. If 18 were stored, 8 would go to the bag and 10 would
    // bring 20 gold.
    EXPECT_EQ(Deal(Sell, "13_1", stored - 8), 1);
    EXPECT_EQ(Bag("13_1"), apples + 8);
    EXPECT_EQ(Bag(Const::GoldId), gold + 2 * (stored - 8));
    // After reconnecting, the emptied warehouse must not fill up again from an older state.
    server->Drop();
    Advance(8);
    EXPECT_EQ(Farm().GetItemAmountInv("13_1"), 0);
}

TEST_F(FarmTest, ALargerCampOpensAnArea) {
    EXPECT_EQ(LevelUp(Seafood), -2) << "the camp is too small";
    EXPECT_EQ(Farm().GetLevel(Seafood), 0);
    // Both materials are needed for the camp, and a hundred of each is more than enough.
    Give("5_1", 100);
    Give("13_1", 100);
    EXPECT_EQ(LevelUp(Camp), 1);
    EXPECT_EQ(Farm().GetLevel(Camp), 2);
    // The area goes from 0 to 1 through the camp's level alone, without a request of its own.
    EXPECT_EQ(Farm().GetLevel(Seafood), 1);
    // Called once more on purpose: an area that is already open must not gain a level by it.
    Farm().UnlockAreas();
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Farm().GetLevel(Seafood), 1) << "opened once, and no level bought";
    EXPECT_EQ(Farm().GetLevel(Mineral), 0);
}

class OldFarmTest : public FarmTest {
protected:
    // Set in the constructor because SetUp already logs in with it.
    OldFarmTest() { account = "month"; }
};

TEST_F(OldFarmTest, AFailedLevelUpHelpsTheNextOne) {
    const RewardItem more(RewardType::Item, "14_2", 5);
    int failures = 0;
    // Tries again until the level is reached, with a new seed each round, so the sequence of
    // successes and failures is the same in every run.
    for (int seed = 1; Farm().GetLevel(Seafood) == 3; ++seed) {
        // One try uses 60 of this material plus the five extra, and up to 80 of the other, so both
        // are topped up each round.
        Give("14_2", 65);
        Give("14_1", 80);
        // 80 is the plain chance, the extra material adds 5, and half of the last failed chance is
        // added as well, up to 100.
        const int held = Bag("14_2"), banked = Farm().GetExLvUpRate(Seafood), chance = std::min(80 + 5 + banked, 100);
        // Nothing is banked before a failure. The first one failed at 85, which banks 42. A
        // failure after that would have been at 127, cut to 100, which banks 50.
        EXPECT_EQ(banked, failures ? std::min(85 + (failures > 1 ? 42 : 0), 100) / 2 : 0);
        // Seeded right before the request, so nothing drawn earlier in the round shifts the
        // result.
        Random::Seed(static_cast<std::uint64_t>(seed));
        if (const int state = LevelUp(Seafood, {more}); state == 2) {
            ++failures;
            EXPECT_EQ(Farm().GetExLvUpRate(Seafood), chance / 2);
            // Halves are taken for each part and rounded down: 30 of the 60 needed and 2 of the 5
            // added. Someone with 100 is left with 67.
            EXPECT_EQ(Bag("14_2"), held - 65 + 30 + 2) << "half of it comes back";
        } else {
            ASSERT_EQ(state, 1);
        }
    }
    EXPECT_EQ(Farm().GetLevel(Seafood), 4);
    // Success uses up the banked chance, so the next level starts from the plain one.
    EXPECT_EQ(Farm().GetExLvUpRate(Seafood), 0);
    EXPECT_EQ(LevelUp(Crop, {{RewardType::Item, "5_1", 1}}), -2) << "of no use there";

    // Adds up warehouse and bag, so it doesn't matter in which of them the harvest ends up.
    const auto corn = [] { return Farm().GetItemAmountInv("13_3") + Bag("13_3"); };
    const int before = corn();
    // The order 1_3 is already under way in this account, so nothing is started here.
    Wait(905);
    EXPECT_EQ(Finish("1_3"), 1);
    // The order itself is worth 26, and the bonus may be one to three on top, so a range is
    // checked.
    EXPECT_GE(corn(), before + 27) << "a larger camp brings home more than the 26";
    EXPECT_LE(corn(), before + 29);
}

// --- the screen ---

class FarmMenuTest : public FarmTest {
protected:
    // Each path is built from those before it. Members are initialised in the order of their
    // declaration, so a path must stay behind the one it starts with.
    const std::string menu = "FarmMenuVer2", panels = menu + "/Panels", orders = panels + "/OrderPanel/Content", camp = panels + "/CampPanel/Content",
                      selection = panels + "/SelectCatPanel/Content", result = panels + "/ResultPanel";
    void SetUp() override {
        // The login has to come first, as the menu shows the farm of the account.
        FarmTest::SetUp();
        ASSERT_TRUE(Steps::Run("open FarmVer2/FarmMenuVer2"));
        Advance(1);
    }
    // The default leaves time for panels to open and close. Callers that read a line tip
    // afterwards pass less than a second.
    void Press(const std::string& path, double seconds = 1.5) {
        Tap(path);
        Advance(seconds);
    }
    void OpenArea(const std::string& area) { Press(menu + "/FarmArea/" + area + "/AreaBtn"); }
    std::string Card(const std::string& id) { return orders + "/OrderList/Viewport/Content/order_" + id; }
    std::string Goods(const std::string& id) { return camp + "/Inventory/Viewport/Content/goods_" + id; }
    std::string TextAt(const std::string& path) { return Need(path).Get<Text>()->GetText(); }
    bool Hint(const std::string& area, const std::string& mark) { return Shown(menu + "/FarmArea/" + area + "/Hint/" + mark); }
};

TEST_F(FarmMenuTest, EachPlaceOfAnOrderIsOfferedACatThatWillDo) {
    auto& cats = Data<PlayerCatsData>().AllCatsData;
    // Fills the client's own data with a modest version of each cat in the table. The server isn't
    // told, which is enough here because no order is started.
    for (const int cat : Table<CatsInfoLoader>().GetAllCatList()) cats[cat] = {.catId = cat, .closenessLv = 3, .catStar = 1};
    auto& panel = Need(panels).Need<FarmSelectCatPanel>("SelectCatPanel");
    int offered = 0;
    for (const auto area : {Crop, Seafood, Mineral})
        for (const FarmLoader::OrderData* order : Table<FarmLoader>().GetOrders(area)) {
            const auto& places = order->catReqs;
            const auto fitting = [&](const StatusReq& place) { return std::ranges::count_if(cats, [&](const auto& cat) { return place.CheckFit(cat.first); }); };
            // Leaves out orders with a place that fewer cats fit than the order has places. With
            // three places and three fitting cats for each, one is still free for the last place
            // when two have been taken, whatever the panel picked before.
            if (std::ranges::any_of(places, [&](const StatusReq& place) { return fitting(place) < static_cast<int>(places.size()); })) continue;
            panel.Show(*order);
            for (std::size_t i = 0; i < places.size(); ++i) {
                const GameObject& place = Need(selection + "/Places").Child(static_cast<int>(i));
                // The place must show a cat, and that cat must not carry the mark for one that
                // doesn't fit.
                EXPECT_TRUE(place.Need("Show_Content").ActiveSelf() && !place.Need("Show_Content/Unfit").ActiveSelf()) << order->name << " " << i;
                ++offered;
            }
        }
    // Guards the test itself: if the condition above skipped nearly all orders, the loop would
    // pass without having checked much.
    EXPECT_GT(offered, 20);
}

TEST_F(FarmMenuTest, CatsGoOutForAnOrderAndBringItHome) {
    EXPECT_TRUE(Hint("Crop", "NoCat"));
    EXPECT_TRUE(Hint("Seafood", "Locked"));
    OpenArea("Crop");
    Press(Card("1_1") + "/Content_Ready/Start");
    // Goes with the cats that the panel has offered by itself, as none is chosen here.
    Press(selection + "/Btn_Go");
    EXPECT_TRUE(Shown(Card("1_1") + "/Content_Progress/Accelerate"));
    EXPECT_EQ(TextAt(orders + "/Progress"), "1/2 订单进行中");
    // Nothing is ripe after these few seconds, so collecting brings a tip and the order goes on.
    Press(Card("1_1") + "/Content_Progress/Collect", 0.8);
    EXPECT_EQ(LineTip(), "暂时还没有可以收获的东西哦！");
    // The order takes a minute, and the card and the hint on the area have to change while the
    // panel is open.
    Wait(61);
    EXPECT_EQ(TextAt(Card("1_1") + "/Content_Progress/Remain"), "任务已顺利完成！");
    EXPECT_TRUE(Hint("Crop", "Finished"));
    const int apples = Farm().GetItemAmountInv("13_1");
    Press(Card("1_1") + "/Content_Progress/Finish");
    EXPECT_EQ(TextAt(result + "/Content/Title/Progress"), "100%");
    EXPECT_EQ(TextAt(result + "/Content/Hint"), "以上的任务奖励将会被领取到营地仓库中哦~");
    Press(result + "/Content/Hint");                     // anywhere
    EXPECT_TRUE(Shown(Card("1_1") + "/Content_Ready"));
    EXPECT_EQ(Farm().GetItemAmountInv("13_1"), apples + 6);
}

TEST_F(FarmMenuTest, AnOrderThatIsDoneIsNeverStopped) {
    ASSERT_EQ(Start("1_1", {5}), 1);
    OpenArea("Crop");
    // Opens the question whether to stop, and the order is then left to finish behind it.
    Press(Card("1_1") + "/Content_Progress/Cancel");
    ASSERT_TRUE(Shown("CommonMSGBox/Board"));
    Wait(61);
    EXPECT_FALSE(Shown("CommonMSGBox/Board")) << "nothing is left to be asked";
    // Stopping it past the screen is refused with -3 as well. The lambda captures nothing, so it
    // can't name the fixture's listener and passes the farm's data instead.
    EXPECT_EQ(Ask([](const ReplyCall& hear) { Farm().ReqOrderCancel("1_1", &Farm(), hear, hear); }), -3);
    const int apples = Farm().GetItemAmountInv("13_1");
    // The refused stop has cost nothing, and all six apples are still there to be collected.
    EXPECT_EQ(Finish("1_1"), 1);
    EXPECT_EQ(Farm().GetItemAmountInv("13_1"), apples + 6);
}

TEST_F(FarmMenuTest, AnOrderThatIsStoppedHandsOutWhatIsRipeAtEachKill) {
    ASSERT_EQ(Start("1_1", {5}), 1);
    OpenArea("Crop");
    // Three quarters of the minute are over, by which time at least four of the six apples are
    // ripe.
    Wait(45);
    const int apples = Farm().GetItemAmountInv("13_1");
    Press(Card("1_1") + "/Content_Progress/Cancel");
    Picture("stop");
    // The first function plays the stop through to the end. The second holds what must be true
    // when the play was cut short: either the order was stopped and paid, or it is still running
    // and can be collected.
    AtEachKill([&] {
        Press("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
        Picture("stopped");
        EXPECT_GE(Farm().GetItemAmountInv("13_1"), apples + 4);
        Press(result + "/Content/Hint");
        EXPECT_TRUE(Shown(Card("1_1") + "/Content_Ready"));
    }, [&] {
        if (!Farm().ProgressOrders().empty()) EXPECT_GT(Finish("1_1"), 0);  // it goes on
        // At least four and not exactly four, because an order that is still running may have
        // ripened further.
        EXPECT_GE(Farm().GetItemAmountInv("13_1"), apples + 4);
    });
}

TEST_F(FarmMenuTest, NoRemoteIsSpentOnAnOrderThatIsDone) {
    Give(Const::SkipAdTicketId, 1);
    // Counted after the gift, so the comparison at the end shows whether the ticket was used.
    const int remotes = Bag(Const::SkipAdTicketId);
    ASSERT_EQ(Start("1_1", {5}), 1);
    OpenArea("Crop");
    Press(Card("1_1") + "/Content_Progress/Accelerate");
    Press(panels + "/AcceleratePanel/Content/SeeAdBtn");
    // The order finishes while the menu that would spend the ticket is open. Confirming after that
    // must leave the ticket in the bag.
    Wait(61);
    Press("CommonUseItemMenu/Content/DoneBtn");
    EXPECT_EQ(Bag(Const::SkipAdTicketId), remotes);
}

TEST_F(FarmMenuTest, AButtonMeansTheOrderThatItStoodOn) {
    Give("13_1", 100);
    Give("5_1", 100);
    // The larger camp opens the area of order 2_1. If this failed, the start of that order below
    // would stop the test.
    LevelUp(Camp);
    ASSERT_EQ(Start("1_2", {5}), 1);
    ASSERT_EQ(Start("2_1", {4}), 1);
    OpenArea("Crop");
    // The two taps follow each other with no advance in between, so the panel has already turned
    // to another area when the question is answered. The answer must still stop 1_2, on which the
    // button stood.
    Tap(Card("1_2") + "/Content_Progress/Cancel");
    Tap(orders + "/btn_Next 0 0");
    Advance(1);
    Press("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    ASSERT_EQ(Farm().ProgressOrders().size(), 1u);
    EXPECT_EQ(Farm().ProgressOrders()[0].refData->id, "2_1");
}

TEST_F(FarmMenuTest, GoodsAreChosenOneByOneOrAllAtOnce) {
    OpenArea("Camp");
    Steps::hand = {0.5, {0, 12}};                  // slow, and two millimetres off
    Press(camp + "/Buttons/TakeItems");
    // Confirming an empty choice brings a tip and leaves the mode for choosing open, so the
    // buttons below still work.
    Press(camp + "/DealButtons/Confirm", 0.6);
    EXPECT_EQ(LineTip(), "没有选择道具哦！");
    Press(Goods("13_2") + "/Button_add");
    Press(Goods("13_2") + "/Button_add");
    Press(Goods("13_2") + "/Button_minus");
    EXPECT_EQ(TextAt(Goods("13_2") + "/AmountText"), "1/25");
    Press(camp + "/DealButtons/Cancel");
    Press(camp + "/Buttons/SellItems");
    // The one that was chosen for taking out must not carry over into selling.
    EXPECT_EQ(TextAt(Goods("13_2") + "/AmountText"), "0/25");
    Press(camp + "/DealButtons/SelectAll");
    Press(camp + "/DealButtons/Confirm");
    // Read after Confirm on purpose: the goods are sold when the question is answered, not before.
    const int gold = Bag(Const::GoldId);
    Press("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    // All three stocks go at two gold each, 52 pieces for 104 gold.
    EXPECT_EQ(Bag(Const::GoldId), gold + 2 * (18 + 25 + 9));
    EXPECT_TRUE(Shown(camp + "/EmptyHint"));
}

class OldFarmMenuTest : public FarmMenuTest {
protected:
    OldFarmMenuTest() { account = "month"; }
};

TEST_F(OldFarmMenuTest, MoreMaterialMakesALevelUpSafer) {
    const std::string rate = panels + "/RatePanel/Content", row = rate + "/UnlockReq/Row0";
    // Stands in for the server and makes the level-up fail without leaving it to chance. It checks
    // that just the ten extra pieces are sent as such, then returns 25, half of the 50 used, and a
    // bonus of 50 for the next try. The entry with a count of 0 is sent along too.
    GameServer::On(3108, [](Json&, const Json& request, Json& reply) {
        EXPECT_EQ(request["exMat"][0].str(), "1#16_5#10");
        reply.set("returnRate", 50).set("returnList", Json::array({"1#16_5#25", "1#5_1#0"}));
        return 2;
    });
    Give("16_5", 100);
    OpenArea("FarmAnimal");
    Press(orders + "/LvUp");
    Press(panels + "/LvUpPanel/Content/Btn_LvUp");
    EXPECT_EQ(TextAt(rate + "/SuccessRate"), "90%");
    // The 40 that are required can't be taken away, so the button answers with a tip.
    Press(row + "/Button_minus", 0.5);
    EXPECT_EQ(LineTip(), "最少需要40个羊毛团！");
    // Each piece above the 40 adds one percent, so ten lead from 90 to 100.
    for (int i = 0; i < 10; ++i) Press(row + "/Button_add", 0.1);
    EXPECT_EQ(TextAt(row + "/infoGroup/AmountText"), "50/40");
    EXPECT_EQ(TextAt(rate + "/SuccessRate"), "100%");
    // At 100 percent another piece would be wasted, so it isn't accepted.
    Press(row + "/Button_add", 0.5);
    EXPECT_EQ(LineTip(), "已达到最高成功率！");
    Picture("rate");
    Press(rate + "/Btn_LvUp");
    Picture("failed");
    EXPECT_TRUE(Shown(result + "/Content/CryCat"));
    EXPECT_FALSE(Shown(rate));
    EXPECT_EQ(Farm().GetExLvUpRate(FarmAreaType::FarmAnimal), 50);
    Press(result + "/Content/Hint");
    Press(orders + "/LvUp");
    Press(panels + "/LvUpPanel/Content/Btn_LvUp");
    // The plain 90 and the 50 kept from the failure make 140, shown as 100, without any extra
    // material.
    EXPECT_EQ(TextAt(rate + "/SuccessRate"), "100%");
    // This part of the bar leaves the kept bonus out, so it stands at 0.9 although the text says
    // 100%.
    EXPECT_EQ(Need(rate + "/Bar/Own").Get<Image>()->fillAmount, 0.9f);
}
