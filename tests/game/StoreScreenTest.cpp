// The store by a player's taps.
#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "engine/Time.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/store/StoreLoader.h"
#include "game/store/StorePlayerData.h"
#include "game/store/TimeGifts.h"
#include "local/Trade.h"
#include "support/SdkGame.h"
#include "game/items/CommonUseItemMenu.h"
#include "ui/lists/LoopScroll.h"
#include "ui/widgets/MyButton.h"

// Each test starts logged in, shortly before midnight, so a few seconds of Advance can bring a new
// day. The helpers tap by path and wait; amounts are read before and after, so the checks compare
// differences.
class StoreScreenTest : public SdkGame {
protected:
    // tabs ends just before the tab's number and quantity ends with a slash, so both are completed
    // by appending.
    const std::string tabs = "NewStoreMenu/Board/TabViewList/List/Tab_", quantity = "NewStoreMenu/BuyItemMenu/BuyNode/", rewards = "CommonShowRwdMenu/CloseBtn 480 0";
    void SetUp() override {
        SdkGame::SetUp();
        // GetDayStart works in seconds and the clock in milliseconds, hence the division and the
        // factor. 24 * 3600 - 60 is 86340 seconds after the day's start, 23:59:00. It comes before
        // Login so that the login already sees this time.
        Time::UseManualClock((DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + 24 * 3600 - 60) * 1000);  // a minute before midnight
        Login();
    }
    void Open(const std::string& menu, const Args& args) {
        ASSERT_TRUE(SceneManager::GetInstance().PushUIPanel(menu, args));
        Advance(1);
    }
    void Press(const std::string& button, double then = 1) {
        Tap(button);
        Advance(then);
    }
    // Two steps: the way to pay is chosen in the game, then the payment is confirmed on the
    // phone's card. The choice must already be open.
    void Pay() {
        Press("CommonSelectPayTypeMenu/Board/Btn_WX");
        Press("Phone/PayCard/Card/Pay");
    }
    // Changes the account on the server, not in the running game, so the relaunch and login are
    // needed to load it. A negative number takes items away.
    void Give(const std::string& item, int number) {
        server->For("10001", [&](Json& account) { ChangeItem(account.at("pages"), item, number); });
        RelaunchAtServer();
        Login();
    }
    std::string Says(const std::string& label) { return Need(label).Need<Text>().GetText(); }
    // atoi gives 0 for a text that does not start with a number, so a broken label shows up as a
    // wrong count.
    int Number() { return std::atoi(Says(quantity + "RollNode/BuyCount").c_str()); }
    static int Has(const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); }
};

TEST_F(StoreScreenTest, APackIsPaidShownAndBringsThePrizesNearerBeforeThePageChanges) {
    const std::string pack = tabs + "2/PageView/Viewport/Content/Page_2/View_0/Item_1/";
    Open("NewStoreMenu", {2, 2});
    EXPECT_TRUE(Shown(pack + "Mark_1")) << "double, the first time";
    const int fish = Has("2_2");
    Press(pack + "Name");
    Pay();
    EXPECT_EQ(Has("2_2"), fish + 600);
    EXPECT_TRUE(Shown(pack + "Mark_1")) << "not before all is shown";
    // The long wait leaves time for the prizes' menu to follow the closed rewards; its button is
    // tapped next.
    Press(rewards, 8);
    const int invitations = Has("1_6");
    Press("AccruingProcessMenu/Content/Receive", 2);
    EXPECT_GT(Has("1_6"), invitations);
    Press(rewards, 2);
    EXPECT_FALSE(Shown(pack + "Mark_1"));
}

TEST_F(StoreScreenTest, HeldTheNumberGoesOnUntilTheFingerSlidesOffAndMoneyEndsIt) {
    Open("NewStoreMenu", {3, 1});
    Press(tabs + "3/PageView/Viewport/Content/Page_1/View_0/Item_1/ItemName");
    EXPECT_EQ(Number(), 1);
    Press(quantity + "RollNode/AddBtn", 0.1);
    EXPECT_EQ(Number(), 2);
    const GameObject& add = Need(quantity + "RollNode/AddBtn");
    // The pointer takes places on the screen, so the button's centre is carried from its own space
    // to the world and from there to the screen.
    const Vec2 finger = Screen::FromWorld(add.ToWorld()(add.GetRect().Center()));
    Pointer::Feed(0, PointerEvent::Kind::Down, finger);
    // After 0.9 seconds of holding nothing has been added; the next 0.4 must bring at least three,
    // from 2 to above 4.
    Advance(0.9);
    EXPECT_EQ(Number(), 2) << "not yet";
    Advance(0.4);
    const int reached = Number();
    EXPECT_GT(reached, 4);
    // The finger is still down but 200 away from the button, so the count must stop without an Up.
    Pointer::Feed(0, PointerEvent::Kind::Drag, finger + Vec2{0, 200});
    Advance(1);
    EXPECT_EQ(Number(), reached);
    // Ends the touch before the next tap; otherwise finger 0 would still be held.
    Pointer::Feed(0, PointerEvent::Kind::Up, finger + Vec2{0, 200});
    const int gold = Has("2_1");
    Press(quantity + "BuyDoneBtn");
    // Each piece costs 1200 gold, so a count of 5 would take 6000.
    EXPECT_EQ(Has("2_1"), gold - 1200 * reached);
}

TEST_F(StoreScreenTest, ARecipeIsLearntAndSoldOnce) {
    constexpr const char* dish = "8_16";
    Open("NewStoreMenu", {3, 3});
    const GameObject* shelf = nullptr;
    // Looks for the recipe by its name, since its place on the page is not fixed here. The shelf
    // is the label's parent, and the ASSERT below guards its use.
    for (const Text* name : Need(tabs + "3/PageView/Viewport/Content/Page_3").GetInChildren<Text>())
        if (name->GetText() == "热可可菜谱") shelf = name->Object().Parent();
    ASSERT_TRUE(shelf);
    shelf->Need<Button>().Press();
    Advance(1);
    EXPECT_FALSE(Need(quantity + "RollNode/AddBtn").Need<HoldableButton>().interactable) << "one is enough";
    const int fish = Has("2_2");
    Press(quantity + "BuyDoneBtn", 3);
    EXPECT_TRUE(Data<KitchPlayerData>().GetKitchenItemData(dish));
    EXPECT_EQ(Has("2_2"), fish - 80);
    EXPECT_FALSE(shelf->Need<Button>().interactable);
}

TEST_F(StoreScreenTest, AtMidnightTheShelvesAreFullAgain) {
    const std::int64_t today = DateUtils::GetCurrDayStart();
    // Written to the server while the game runs, with no relaunch after it.
    server->For("10001", [&](Json& account) { account.at("pages").at("2").at("storePlayerData").set("limitData", std::to_string(today - 44 * DateUtils::Day) + "#7#1#0"); });
    const std::string gift = tabs + "5/PageView/Viewport/Content/Page_0/Content/Item_0/";
    Open("NewStoreMenu", {5});
    Press(gift + "Buy");
    Press(rewards);
    EXPECT_EQ(Says(gift + "CantBuy/Text"), "明天再来");
    // The clock was set to 23:59:00 before the login, so 70 more seconds pass midnight for
    // certain.
    Advance(70);
    EXPECT_TRUE(Shown(gift + "Buy"));
    EXPECT_TRUE(Data<StorePlayerData>().IsDayLimitGiftOpen()) << "the next series begins on its day, not a day later";
}

TEST_F(StoreScreenTest, TheCardsLastRewardCanBeLeftWhenItsDayIsOver) {
    server->For("10001", [](Json& account) { account.at("pages").at("2").at("storePlayerData").set("subscribeData", Json::array({"1#1#0"})); });
    RelaunchAtServer();
    Login();
    Open("SubscribeRwdMenu", {});
    EXPECT_FALSE(Shown("SubscribeRwdMenu/Content/Close")) << "what waits is taken first";
    // One second into the next day. The menu stays open over the jump and has to notice the change
    // itself.
    Time::UseManualClock((DateUtils::GetCurrDayStart() + DateUtils::Day + 1) * 1000);
    Advance(3);
    EXPECT_TRUE(Shown("SubscribeRwdMenu/Content/Close"));
}

TEST_F(StoreScreenTest, AnOfferThatEndsInViewStaysAndCannotBeBought) {
    const std::string offer = "TimeGiftStore/Content/PageView/Viewport/Content/Page_0/Offer/";
    // The second argument is the sum needed: 100000 less the 600 in hand leaves 99400, shown as
    // 99.40k.
    Open("TimeGift/TimeGiftStore", {1, 100000});
    EXPECT_FALSE(Shown(offer + "Closed"));
    EXPECT_EQ(Says("TimeGiftStore/Content/Lack/Text"), "现有 600，还差 99.40k");
    Time::UseManualClock(Time::DeviceMilliseconds() + 2 * 3'600'000);
    Advance(2);
    EXPECT_TRUE(Shown(offer + "Closed"));
    // The offer is still in view, but tapping its price must not open the choice of payment.
    Press(offer + "Cost");
    EXPECT_FALSE(Shown("CommonSelectPayTypeMenu/Board"));
}

TEST_F(StoreScreenTest, TheMerchantTakesThingsAsOftenAsTheCardSays) {
    Give("15_4", 9);
    Open("Barter/RozuzShopMenu", {});
    const GameObject& card = *Need("RozuzShopMenu/Shop").Need<LoopScroll>().CellAt(0);
    const auto says = [&card](const char* label) { return card.Need<Text>(label).GetText(); };
    EXPECT_EQ(says("Content/Limit"), "购买次数 : ( 0 / 5 )");
    const int invitations = Has("1_6"), ambers = Has("15_4");
    // Two and then three purchases make up the limit of five. The menu starts at 1, so Inc is
    // tapped once and then twice. Nine ambers were given and five are spent, so Buy goes because
    // of the limit and not for lack of ambers.
    for (const int times : {2, 3}) {
        card.Need<Button>("Buy").Press();
        Advance(1);
        for (int i = 1; i < times; ++i) Press("CommonBuyItem/Content/Multi/Inc", 0.2);
        Press("CommonBuyItem/Content/Btn_buy", 2);
        Press(rewards);
    }
    EXPECT_EQ(says("Content/Limit"), "购买次数 : ( 5 / 5 )");
    EXPECT_FALSE(card.Need("Buy").ActiveSelf());
    EXPECT_EQ(Has("1_6"), invitations + 5);
    EXPECT_EQ(Has("15_4"), ambers - 5);
}

TEST_F(StoreScreenTest, WhoPlaysOverMidnightCanBuyTheNextSuit) {
    Give("2_2", 1200);
    RelaunchAtServer();
    // Set between the relaunch and the login. Thirty seconds before April, the 60 seconds below
    // lead to 00:00:30 on the first.
    Time::UseManualClock(DateUtils::DateTimeToUnix({2027, 3, 31, 23, 59, 30}) * 1000);
    Login();
    Open("FurnLotteryMenu", {1});
    EXPECT_EQ(Says("FurnLotteryMenu/Board/Store/Page/Days"), "今天最后一天");
    SceneManager::GetInstance().PopUIPanel();
    Advance(60);
    Open("FurnLotteryMenu", {1});
    // From 1 April to 30 June: 29 days left in April, 31 in May and 30 in June make 90.
    EXPECT_EQ(Says("FurnLotteryMenu/Board/Store/Page/Days"), "还卖 90 天");
    Press("FurnLotteryMenu/Board/Store/Page/Buy", 2);
    EXPECT_TRUE(Shown("FurnLotteryMenu/Board/Store/Page/Collected"));
}

TEST_F(StoreScreenTest, TheSuitStaysAsideWhenAPhoneIsUnfolded) {
    Open("FurnLotteryMenu", {});
    Screen::SetSize(1408, 576);
    Advance(0.1);
    // The place must follow the new width: one whole screen to the side keeps the suit out of
    // view.
    EXPECT_FLOAT_EQ(Need("FurnLotteryMenu/Board/Store").AnchoredPosition().x, 1408);
}

TEST_F(StoreScreenTest, ASuitBesideTheCapsulesComesWholeAndOnce) {
    const std::string offer = "FurnLotteryMenu/Board/Store/Page/";
    Give("2_2", 1200);
    Open("FurnLotteryMenu", {1});
    // The price is read from the button, so the test holds when the price changes, as long as the
    // 1200 given cover it.
    const int fish = Has("2_2"), price = std::atoi(Says(offer + "Buy/Num").c_str());
    Press(offer + "Buy", 2);
    EXPECT_EQ(Has("2_2"), fish - price);
    EXPECT_TRUE(Shown("LotteryResultsBox/ten"));
    EXPECT_TRUE(Shown(offer + "Collected"));
    EXPECT_FALSE(Shown(offer + "Buy"));
}

// The payment service says "paid", and the goods follow.
TEST_F(StoreScreenTest, GoodsThatFollowLaterAreSeenWhereTheyWereSold) {
    struct Case {
        std::string menu;
        Args args;
        std::string button, price;                 // the second: gone when it is bought
    };
    const std::string cards = tabs + "1/View/M/";
    const Case cases[] = {
        {"Store/ZerEvoBuildStoreMenu", {}, "ZerEvoBuildStoreMenu/Content/Buy_MilkTee", "ZerEvoBuildStoreMenu/Content/Buy_All"},
        {"NewStoreMenu", {1}, cards + "Buy", ""},
    };
    for (const auto& [menu, args, button, price] : cases) {
        SCOPED_TRACE(button);
        RelaunchAtServer();
        Login();
        Open(menu, args);
        Press(button);
        // Pay is not used here, because the platform's message has to come between its two taps:
        // first "paid, wait for the server", then the goods. The open menu must show them without
        // being opened again.
        Press("CommonSelectPayTypeMenu/Board/Btn_WX");
        Say(Json::object({{"type", static_cast<int>(SDKEventConstant::PaySever)}, {"result", PayState_Cuccess_WaitServer}}).dump());
        Advance(1);
        Press("Phone/PayCard/Card/Pay", 3);
        if (!price.empty()) EXPECT_FALSE(Shown(price));
        else EXPECT_EQ(Says(cards + "LeftTime"), "星愿卡有效期剩余 30天");
    }
}

TEST_F(StoreScreenTest, GiftsThatBeginAtMidnightStandThereAtOnce) {
    const std::string pages = tabs + "5/PageView/Viewport/Content/";
    // Only the first entry names std::pair; it gives the type to the bare braces after it.
    for (const auto& [midnight, gift] : {std::pair("2027-01-25", "Page_4/Content/Item_0/Name"), {"2027-12-01", "Page_3/Content/Item_0/Name"}, {"2028-03-01", "Page_5/Content/Item_1/Name"}}) {
        RelaunchAtServer();
        // Four seconds are left: Open uses one, and the five after it reach past midnight with the
        // store still open.
        Time::UseManualClock((DateUtils::GetTimeStampFromString(midnight) - 4) * 1000);
        Login();
        Open("NewStoreMenu", {5, 0});
        // A gift that is not there yet counts as "", so both a new gift and a new name in the same
        // place pass the check.
        const std::string before = Shown(pages + gift) ? Says(pages + gift) : "";
        Advance(5);
        ASSERT_TRUE(Shown(pages + gift)) << midnight;
        EXPECT_NE(Says(pages + gift), before) << "the next season's";
    }
}

TEST_F(StoreScreenTest, WhoHasNoTicketForANewNameBuysOneOnTheWay) {
    // Taking away exactly what is held leaves zero, whatever a new player starts with.
    Give(Const::ReNameTicketId, -Has(Const::ReNameTicketId));
    bool isUsed = false;
    PopUp<CommonUseItemMenu>().DoShow(Const::ReNameTicketId, &listener, [&] { isUsed = true; });
    Advance(1);
    EXPECT_FALSE(Shown("CommonUseItemMenu/Content/DoneBtn"));
    Picture("no ticket");
    Press("CommonUseItemMenu/Content/BuyBtn");
    Pay();
    Press(rewards, 2);
    Press("CommonUseItemMenu/Content/DoneBtn");
    EXPECT_TRUE(isUsed);
}

TEST_F(StoreScreenTest, TheLightOverTheLastPieceOfASetOutlivesAReconnect) {
    const auto set = Table<StoreLoader>().GetShopItem<FurnShopItemDataRef>("101");
    // Starts at index 1, so the first piece is the only one missing and the purchase below
    // completes the set.
    server->For("10001", [&](Json& account) {
        for (std::size_t i = 1; i < set->rwdList.size(); ++i) account.at("pages").at("1").at("itemPlayerData").push(set->rwdList[i].rewardItemID + "#1");
    });
    RelaunchAtServer();
    Login();
    Open("NewStoreMenu", {4});
    Press(tabs + "4/Buy/Once");
    Press("CommonSelectPayTypeMenu/Board/Btn_WX");
    // Only 0.05 seconds pass, so the snapshot is loaded anew while the purchase is still being
    // shown.
    Press("Phone/PayCard/Card/Pay", 0.05);
    Session().RefreshSnapshot();
    Advance(3);
    EXPECT_TRUE(Shown(tabs + "4/Buy/Complate"));
}

TEST_F(StoreScreenTest, TheWayFromTheStoreToALotteryAndIntoTheStoreLeadsBackAsItCame) {
    Open("NewStoreMenu", {0});
    Press(tabs + "0/BtnList/Btn_2", 2);
    Press("CatsLotteryMenu/Pages/Viewport/Content/Page_2/ShopBtn");
    ASSERT_TRUE(Shown("NewStoreMenu/Board"));
    Press("NewStoreMenu/Board/BtnList/ReturnBtn");
    // Return leaves the second store for the lottery it was opened from. The first store comes
    // back into view only when the lottery is closed, still on its tab.
    EXPECT_FALSE(Shown("NewStoreMenu"));
    Press("CatsLotteryMenu/BackBtn");
    EXPECT_TRUE(Shown(tabs + "0/BtnList/Btn_2"));
}
