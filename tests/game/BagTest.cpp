// The bag on the screen, tickets that come back, and what happens to somebody who lacks money.
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Text.h"
#include "game/items/AutoRestoreManager.h"
#include "game/items/Crystal2SnapperManager.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "support/ServerGame.h"

class BagTest : public ServerGame {
protected:
    // The callbacks append a word each, so the string tells which of them were called, in what
    // order and how often.
    std::string heard;
    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    static ItemPlayerData& Bag() { return Data<ItemPlayerData>(); }
    static CurrencyPlayerData& Purse() { return Data<CurrencyPlayerData>(); }
    std::string TextAt(const std::string& path) { return Need(path).Get<Text>()->GetText(); }
    // Waits long enough for a page to finish sliding or a window to open before the next look.
    void TapAndWait(const std::string& path) {
        Tap(path);
        Advance(0.8);
    }
};

TEST_F(BagTest, PagesTurnAndAPackIsOpened) {
    const std::string board = "ItemBagMenu/Content/BG";
    // Finds the cell anew at each call, since turning a page changes what is in view, and hands
    // out its path rather than the object.
    const auto cell = [&](int place) { return Need(board + "/ItemList/Viewport/Content").Child(1).Child(place).Path(); };  // of the page in view
    for (const char* item : {"17_12", "21_1"}) Bag().AddItem(item, 1, ItemUsage::Debug, &listener);
    Advance(0.5);
    SceneManager::GetInstance().PushUIPanel("ItemBagMenu");
    Advance(0.6);
    Picture("bag");
    // A drag to the left leads to page 2, the same way to the right leads back to page 1.
    for (const auto& [way, page] : {std::pair(-130.0f, "2/2"), {130.0f, "1/2"}}) {  // two centimetres
        Steps::hand.slips = {way, 0};
        Steps::Press(Need(board + "/ItemList").WorldPosition());
        Advance(0.8);
        EXPECT_EQ(TextAt(board + "/PageTips/Page"), page);
    }
    // The slip stays set until it is taken back, and would turn the taps below into drags.
    Steps::hand = {};
    Tap(board + "/Next");
    Tap(board + "/Tabs/Tab_5");                           // the page still slides
    Advance(0.8);
    EXPECT_EQ(TextAt(board + "/PageTips/Page"), "2/2");

    EXPECT_TRUE(Shown(board + "/Tabs/Tab_3/BG/RD"));
    TapAndWait(board + "/Tabs/Tab_3");
    EXPECT_TRUE(Shown(cell(0) + "/New"));  // the best one stands first
    TapAndWait(board + "/Tabs/Tab_5");
    // The mark was still to be seen while its tab was open. It goes when another tab is chosen.
    EXPECT_FALSE(Bag().IsItemNewGet("17_12"));            // the tab was left
    Picture("bag treasures");

    std::string pack = cell(0);
    // Looks for the pack by its name in the first 16 places. If the loop runs out, pack is the
    // last place, and the check below stops the test.
    for (int i = 1; i < 16 && TextAt(pack + "/Name") != "新店长礼包"; ++i) pack = cell(i);
    ASSERT_EQ(TextAt(pack + "/Name"), "新店长礼包");
    const int packs = Bag().GetItemAmount("21_1"), gold = Bag().GetItemAmount("2_1");
    TapAndWait(pack);
    TapAndWait("AssistCanvas/CommonUseItemMenu/Content/DoneBtn");
    EXPECT_EQ(Bag().GetItemAmount("2_1"), gold + 500);
    EXPECT_EQ(TextAt(pack + "/Num"), std::to_string(packs - 1));
    EXPECT_TRUE(Shown("AssistCanvas/CommonShowRwdMenu"));
    Picture("bag pack");
    // Uses up all the packs that remain, so the same place must now show something else.
    Bag().UseItem("21_1", packs - 1, ItemUsage::Debug, &listener);
    Advance(0.5);
    EXPECT_NE(TextAt(pack + "/Name"), "新店长礼包") << "there is none left";
}

TEST_F(BagTest, TicketsComeBackAlsoForTheTimeAway) {
    // A ticket comes every 600 seconds, up to 50. 48 with 1250 seconds gets 2 and is full, so
    // nothing is left to wait for. 30 with 590 gets none and waits 10 more. 10 with 6050 gets 10,
    // is 50 seconds into the next one and waits 550. 100000 seconds would bring 166, but the count
    // stops at 50.
    const struct {
        int tickets, secondsBehind, after, secondsLeft;
    } cases[] = {{48, 1250, 50, 0}, {30, 590, 30, 10}, {30, 100000, 50, 0}, {50, 100000, 50, 0}, {10, 6050, 20, 550}};
    for (const auto& [tickets, secondsBehind, after, secondsLeft] : cases) {
        Json& pages = server->Account("10001")->at("pages");
        // The # belongs to the prefix, or items such as "1_10" would be changed too.
        for (Json& item : pages.at("1").at("itemPlayerData").items())
            if (item.str().starts_with("1_1#")) item = "1_1#" + std::to_string(tickets);
        pages.at("2").at("restorePlayerData").at("ticketData").set("lastUpdateTime", GameTimeManager::Now() - secondsBehind);
        // The account was changed on the server, so the client has to start again and log in to
        // reckon with the new numbers.
        RelaunchAtServer();
        Login();
        EXPECT_EQ(Bag().GetItemAmount("1_1"), after) << tickets;
        const auto& refill = Manager<AutoRestoreManager>();
        // The login takes some time of its own, hence the margin.
        EXPECT_NEAR(refill.GetTicketLeftTime(), secondsLeft, 4) << tickets;
    }
    // One is spent at the maximum: the clock begins anew.
    Json& pages = server->Account("10001")->at("pages");
    for (Json& item : pages.at("1").at("itemPlayerData").items())
        if (item.str().starts_with("1_1#")) item = "1_1#50";
    RelaunchAtServer();
    Login();
    Bag().UseItem("1_1", 1, ItemUsage::CollectGameTicket, &listener);
    Advance(0.5);
    EXPECT_NEAR(Manager<AutoRestoreManager>().GetTicketLeftTime(), 600, 2);
    EXPECT_EQ(Bag().GetItemAmount("1_1"), 49);
}

TEST_F(BagTest, WhoLacksSnapperMayPayInCrystal) {
    // Asks for as much as there is plus the missing part, so 0 is just enough. With enough the
    // answer is true. Otherwise it is false, and the outcome arrives later through one of the
    // callbacks.
    const auto ask = [this](int missing) {
        return Crystal2SnapperManager::CheckUseSnapper(
            Purse().GetCurrency(CurrencyKind::Snapper) + missing, &listener, [this] { heard += "enough "; },
            [this](int changed) { heard += "changed " + std::to_string(changed) + " "; }, [this] { heard += "no "; });
    };
    const std::string exchange = "AssistCanvas/Crystal2SnapperMenu/Content", shortage = "AssistCanvas/CrystalNotEnoughMenu/Content";
    EXPECT_TRUE(ask(0));
    EXPECT_FALSE(ask(40));
    Advance(0.6);
    Picture("exchange");
    TapAndWait(exchange + "/BtnList/Cancel");
    const int crystal = Purse().GetCurrency(CurrencyKind::Crystal);
    ask(40);
    Advance(0.6);
    TapAndWait(exchange + "/BtnList/Confirm");
    // One crystal pays for one snapper, so the 40 that were missing cost 40.
    EXPECT_EQ(Purse().GetCurrency(CurrencyKind::Crystal), crystal - 40);
    EXPECT_EQ(heard, "enough no changed 40 ");

    ask(crystal);                                         // 40 more than there is
    // "no" is heard at once, before the shortage window has been answered. A caller need not wait
    // for the player here.
    EXPECT_EQ(heard, "enough no changed 40 no ");
    Advance(0.6);
    Picture("shortage");
    EXPECT_EQ(TextAt(shortage + "/Board/Count"), "40X");
    TapAndWait(shortage + "/BtnList/Ignore");
    // The same shortage once more: after Ignore the window does not come up again.
    ask(crystal);
    Advance(0.6);
    EXPECT_FALSE(Shown(shortage));
}
