/*
 * Plays customer orders, cat visits, invitations and the sales record through the game's own
 * menus, and compares gold, bag and saved data before and after. A test logs in, prepares bag or
 * account, opens a menu, taps, and then moves time on by hand so that answers and animations can
 * finish. Later logins and new days come from setting the clock, not from waiting. The helpers
 * read whatever the running game holds at that moment, so a value that is to be compared after a
 * relaunch has to be copied first.
 */
#include "core/DateUtils.h"
#include "core/GamePlayerData.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/guests/CatVisit.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/GuestManager.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "support/KnownGuests.h"
#include "support/ServerGame.h"

// Called again in the middle of a test, it puts the regular handlers back over one that the test
// has replaced.
void InstallGuestHandlers(GameServer& game);

class GuestsTest : public ServerGame {
protected:
    static GuestManager& Guests() { return GuestManager::GetInstance(); }
    int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    ItemPlayerData& Bag() { return Data<ItemPlayerData>(); }
    void Open(const std::string& menu) {
        IntroduceNewGuests();
        ASSERT_TRUE(Steps::Run("open " + menu));
        Advance(3);
    }
    // Adds what the order asks for to whatever the bag holds already, so amounts to compare with
    // must be read after this call and not before.
    void Bring(const CustomerOrderDataRef& order) {
        ItemPlayerData::Counts goods;
        for (const RewardItem& target : order.targetItems) goods.Set(target.rewardItemID, target.rewardItemNum);
        Bag().AddItem(goods, ItemUsage::Debug, &listener);
        Advance(0.5);
    }
    // The orders as text: a snapshot that stays as it is when the manager fills its slots anew,
    // which pointers to the orders would not.
    static std::vector<std::string> Records() {
        std::vector<std::string> records;
        for (int slot = 0; slot < GuestManager::orderCount; ++slot) records.push_back(Guests().GetOrderData(slot)->ToString());
        return records;
    }
    // A hit needs the paw's left anchor strictly within the first 0.08 of the aim: with the aim at
    // 0.40, between 0.40 and 0.48. The first wait ends after 600 frames, ten seconds, even if that
    // never happens. For a miss the paw must also be 0.05 clear of the aim on either side, so that
    // a tap near the edge can't count as a hit.
    void PlayTurn(bool well) {                     // of the game that wins a guest
        Advance(3);
        GameObject &paw = Need("HitBar/Area/Pivot"), &aim = Need("HitBar/Area/Crit");
        const auto isIn = [&] { return paw.AnchorMin().x > aim.AnchorMin().x && paw.AnchorMin().x < aim.AnchorMin().x + 0.08f; };
        for (int frame = 0; frame < 600 && isIn() != well; ++frame) Advance(1 / 60.0);
        if (!well)
            while (paw.AnchorMin().x > aim.AnchorMin().x - 0.05f && paw.AnchorMin().x < aim.AnchorMax().x + 0.05f) Advance(1 / 60.0);
        Tap("CustomMiniGame/HitBtn");
        Advance(0.5);
        Picture(well ? "game-hit" : "game-miss");
    }
    // The time is read before the relaunch and set before the login, so the login already sees the
    // later hour. The 64-bit factor keeps the milliseconds from overflowing an int, which would
    // happen beyond some 24 days.
    void LoginAgain(int seconds) {
        const std::int64_t now = Time::DeviceMilliseconds();
        RelaunchAtServer();
        Time::UseManualClock(now + seconds * std::int64_t{1000});
        Login();
    }
};

TEST_F(GuestsTest, AnOrderThatWasRefusedCanBeHandedInAgain) {
    Login();
    // A copy, as the manager's own order is marked as submitted later on.
    const CustomerOrderDataRef order = *Guests().GetOrderData(0);
    Bring(order);
    Open("CustomerOrderMenu");
    const int gold = Gold(), owned = Bag().GetItemAmount(order.targetItems[0].rewardItemID);
    // From here each order that is handed in gets -1 for an answer, until the regular handlers are
    // installed again.
    GameServer::On(3211, [](Json&, const Json&, Json&) { return -1; });
    Tap("OrderList/0/En");
    Advance(1);
    EXPECT_NE(LineTip(), "");
    EXPECT_EQ(Gold(), gold);
    InstallGuestHandlers(*server);
    Tap("OrderList/0/En");
    Advance(4);
    Picture("order-paid");
    EXPECT_EQ(Gold(), gold + order.GetRewards()[0].rewardItemNum);
    // The amount was read before the refusal, so a single payment missing here shows that the
    // refused attempt took no goods either.
    EXPECT_EQ(Bag().GetItemAmount(order.targetItems[0].rewardItemID), owned - order.targetItems[0].rewardItemNum);
    EXPECT_TRUE(Guests().GetOrderData(0)->isSubmit);

    const auto today = Records();
    LoginAgain(60);
    EXPECT_EQ(Records(), today);
    EXPECT_TRUE(Guests().GetOrderData(0)->isSubmit);
    // The seconds count from the current game time, so this lands a full day after the login above
    // and surely on another date.
    LoginAgain(24 * 3600);
    EXPECT_NE(Records(), today);
    EXPECT_FALSE(Guests().GetOrderData(0)->isSubmit);
}

// Who never closes the game gets new orders, too, but not while looking at the old ones.
TEST_F(GuestsTest, MidnightBringsOtherOrders) {
    const std::int64_t midnight = DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + DateUtils::Day;
    // Twenty seconds are left for the login and for opening the menu, so the sixty seconds below
    // cross midnight while the old orders are on the screen.
    Time::UseManualClock((midnight - 20) * 1000);
    Login();
    const auto old = Records();
    Open("CustomerOrderMenu");
    Advance(60);
    EXPECT_EQ(Records(), old);
    // The day has changed although the orders have not: only closing the menu lets the new ones
    // in.
    EXPECT_EQ(Data<TimePlayerData>().totalDays, 2);
    SceneManager::GetInstance().GetUIBase("CustomerOrderMenu")->DoExit();
    Advance(1);
    EXPECT_NE(Records(), old);
}

// Only an order of type C will do here, so the slots are filled again until the third one has that
// type.
TEST_F(GuestsTest, TheCatOfAnOrderVisitsTheHallAndLeavesAMessage) {
    Login();
    while (Guests().GetOrderData(2)->GetType() != CustomerOrderType::C) Guests().FillTodayOrders();
    Bring(*Guests().GetOrderData(2));
    Open("NewIndoor/NewUIIndoorMenu");
    EXPECT_FALSE(Shown("IndoorCatSpawns/VisitorCat"));
    Tap("Right/GoCustomerOrder");
    Advance(3);
    Tap("OrderList/2/En");
    Advance(5);
    Tap("CommonShowRwdMenu/CloseBtn 0 -270");
    Advance(1);
    Tap("CustomerOrderMenu/Content/Board/Close");
    Advance(10);
    Picture("visit");
    EXPECT_TRUE(Shown("IndoorCatSpawns/VisitorCat"));
    LoginAgain(400);
    Open("NewIndoor/NewUIIndoorMenu");
    EXPECT_FALSE(Shown("IndoorCatSpawns/VisitorCat"));
    // With a message waiting, this button shows the message first. The same button opens the
    // orders once the message has been closed.
    Tap("Right/GoCustomerOrder");
    Advance(2);
    EXPECT_TRUE(Shown("VisitorCatLeaveTip"));
    Tap("VisitorCatLeaveTip/BG 0 -270");
    Advance(2);
    Tap("Right/GoCustomerOrder");
    Advance(2);
    EXPECT_TRUE(Shown("CustomerOrderMenu")) << "the message has been read";
}

TEST_F(GuestsTest, ACatThatWasServedComesThoughTheGameIsClosed) {
    Login();
    while (Guests().GetOrderData(2)->GetType() != CustomerOrderType::C) Guests().FillTodayOrders();
    Bring(*Guests().GetOrderData(2));
    Open("CustomerOrderMenu");
    const auto serve = [this] {
        Tap("OrderList/2/En");
        Advance(1);
    };
    // Read it as "if submitted, then visiting": a kill may lose both the order and the visit, but
    // never the visit alone.
    AtEachKill(serve, [] { EXPECT_TRUE(!Guests().GetOrderData(2)->isSubmit || CatVisit::Read().visitorStep == CatVisit::Visiting); });
    EXPECT_TRUE(Guests().GetOrderData(2)->isSubmit);
}

TEST_F(GuestsTest, WhoIsInvitedComesToday) {
    Login();
    Open("CustomerInviteMenu");
    Tap("Candidates/1/Invite");
    Advance(1);
    Tap("PlayTip/Content/Play");
    // Two hits out of three lead to state 2 and a rate of 70%. Three hits give state 3 in the next
    // test.
    for (const bool well : {true, false, true}) PlayTurn(well);
    Advance(4);
    Picture("game-end");
    EXPECT_EQ(Data<DailyEventPlayerData>().inviteStateToday, 2) << "whoever reads it has the guest, wherever the game ends";
    Tap("CustomMiniGame/EndBar/BG 0 -270");
    Advance(3);
    Picture("invited");
    EXPECT_EQ(Need("CustomerInviteMenu/Content/Result/0/Rate").Need<Text>().GetText(), "70%");
    const auto& day = Data<DailyEventPlayerData>();
    // Copied, because the login below loads the data anew and the comparison needs the values from
    // before it.
    const CustomerMix today = day.today;
    EXPECT_EQ(day.inviteStateToday, 2);
    LoginAgain(60);
    EXPECT_EQ(Data<DailyEventPlayerData>().today.mainCustom, today.mainCustom) << "the server says the same";
    EXPECT_EQ(Data<DailyEventPlayerData>().today.mainPercent, today.mainPercent);
}

TEST_F(GuestsTest, WhoReadsThatSomebodyComesHasTheGuestWhereverTheGameEnds) {
    Login();
    Open("CustomerInviteMenu");
    Tap("Candidates/1/Invite");
    Advance(1);
    Tap("PlayTip/Content/Play");
    for (int turn = 0; turn < 3; ++turn) PlayTurn(true);
    int state = 0;
    // Each check overwrites the state, so what remains is the one found after the last kill.
    AtEachKill([this] {
        while (!Shown("CustomMiniGame/EndBar")) Advance(1 / 60.0);
    }, [&state] { state = Data<DailyEventPlayerData>().inviteStateToday; });
    EXPECT_EQ(state, 3);                           // at the last moment: the panel has just opened
}

TEST_F(GuestsTest, AGuestWhoWasWonOftenCanBeInvitedForGold) {
    Login();
    Json& pages = server->Account(Data<GamePlayerData>().GetPlayerID())->at("pages");
    // Three wins for each candidate on the server's side, set before the menu opens, so it doesn't
    // matter who stands second in the list.
    for (const Json& candidate : pages["invite"]["customs"]) pages.at("wins").set(std::to_string(candidate.i32()), 3);
    const int before = Gold();
    Open("CustomerInviteMenu");
    Tap("Candidates/1/Invite");
    Advance(1);
    Tap("PlayTip/Content/Quick");
    Advance(1);
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    Advance(3);
    EXPECT_EQ(Need("CustomerInviteMenu/Content/Result/0/Rate").Need<Text>().GetText(), "80%");
    EXPECT_EQ(Gold(), before - 500);
    LoginAgain(60);
    EXPECT_EQ(Data<DailyEventPlayerData>().inviteStateToday, 3);
    EXPECT_EQ(Gold(), before - 500);
}

TEST_F(GuestsTest, TheRecordShowsThreeDays) {
    Login();
    auto& trade = Data<CustomPlayerData>();
    const std::int64_t now = DateUtils::GetNowTimeUnix(), yesterday = now - DateUtils::Day;
    for (int i = 1; i < 7; ++i) {
        trade.AddNewSellItemData(now, "8_" + std::to_string(i), i * 3);
        trade.AddNewCustomData(now, i, i * 2100);
        trade.AddNewTipDataWithoutSave(now, i % 4, 10);
    }
    trade.AddNewCustomData(yesterday, 2, 70);
    Open("SellingCountMenu");
    Picture("record");
    const auto income = [this] { return Need("SellingCountMenu/Content/View/MoneyInfo/Num").Need<Text>().GetText(); };
    // The guests pay 2100 times 1 to 6, which is 44100, and six tips of 10 make it 44160. The
    // items sold don't add to the income.
    EXPECT_EQ(income(), std::to_string(21 * 2100 + 60));
    Tap("SwitchPage/BtnLeft");
    Advance(0.5);
    EXPECT_EQ(income(), "70");
    Tap("SwitchPage/BtnLeft");
    Advance(0.5);
    // Each tap to the left goes one day back, and a day without records shows a zero.
    EXPECT_EQ(income(), "0");
}
