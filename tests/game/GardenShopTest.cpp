// The garden's shop: what is on sale, and what the player gets for it.
#include "game/garden/GardenShopMenu.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/garden/GardenPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "local/Trade.h"
#include "support/ServerGame.h"

class GardenShopTest : public ServerGame {
protected:
    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    static GardenPlayerData& Mine() { return Data<GardenPlayerData>(); }
    static int Owned(const std::string& item) { return static_cast<int>(Data<ItemPlayerData>().GetItemAmount(item)); }
    // No arguments open the player's own shop; a list of groups opens it as a visitor sees it.
    void Enter(const Args& args = {}) {
        SceneManager::GetInstance().PushUIPanel("Garden/GardenShopMenu", args);
        Advance(1);
    }
    // Searches the active sheets for an active card with that title and gives null if there is
    // none, which the tests read as not on sale. Sheets without a "Cards" child are passed over.
    GameObject* CardOf(const std::string& name) {
        for (GameObject* sheet : Need("GardenShopMenu/Content/Sheets/Viewport/Content").Children())
            if (const GameObject* cards = sheet->ActiveSelf() ? sheet->Find("Cards") : nullptr)
                for (GameObject* card : cards->Children())
                    if (card->ActiveSelf() && card->Need<Text>("Title").GetText() == name) return card;
        return nullptr;
    }
    // Expects the reward menu to be open, so it has to follow a purchase.
    void CloseRewards() {
        Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
        Advance(1);
    }
};

TEST_F(GardenShopTest, ItSellsWhatTheDayBringsUntilThePlayerHasAll) {
    Enter();
    EXPECT_FALSE(Mine().IsNewShop()) << "seen";
    for (const auto& [id, group] : Table<GardenLoader>().Id2SellGroupIdDic()) {
        // The comparison below works both ways: goods of today's groups must have a card, and
        // goods of other groups must not.
        const bool isOnSale = std::find(Mine().TodaysShop.begin(), Mine().TodaysShop.end(), group) != Mine().TodaysShop.end();
        EXPECT_EQ(CardOf(Table<GardenLoader>().FindDeco(id)->name) != nullptr, isOnSale) << id;
    }
    const GardenDecoItem& deco = *Table<GardenLoader>().FindDeco(40);  // in no group: every day
    const int gold = Owned(Const::GoldId);
    int bought = 0;
    // Buys one at a time up to the limit. With a buyMax of 3 and one owned already, it would take
    // two rounds and cost two prices.
    for (; Owned(deco.itemID) < deco.buyMax; ++bought) {
        CardOf(deco.name)->Need<Button>().Press();
        Advance(0.5);
        Tap("CommonBuyItem/Content/Btn_buy");
        Advance(1.5);
        CloseRewards();
    }
    // Without a purchase the check of the gold would hold by itself and prove nothing.
    EXPECT_GT(bought, 0);
    EXPECT_EQ(Owned(Const::GoldId), gold - bought * deco.price);
    // A card that is sold out stays in its place without a price, and pressing it brings a tip
    // instead of the purchase window.
    EXPECT_FALSE(CardOf(deco.name)->Need("Price").ActiveSelf());
    CardOf(deco.name)->Need<Button>().Press();
    Advance(0.3);
    EXPECT_EQ(LineTip(), "该商品已达到持有上限！");
}

TEST_F(GardenShopTest, NobodyPaysForAnotherOfferWithNothingLeftToBuy) {
    // Sets the amounts at the server, as differences from what the client owns now: with a buyMax
    // of 2 and one owned, a deco gets 1 more, while the missing one gets -1 and ends at 0.
    const auto ownAllBut = [&](int missing) {
        server->For(KbeConfigConst::playerID, [&](Json& player) {
            for (const auto& [id, group] : Table<GardenLoader>().Id2SellGroupIdDic()) {
                const GardenDecoItem& deco = *Table<GardenLoader>().FindDeco(id);
                ChangeItem(player.at("pages"), deco.itemID, (id == missing ? 0 : deco.buyMax) - Owned(deco.itemID));
            }
        });
        // The client still holds the old amounts; it reads the new ones when it starts and logs in
        // again.
        RelaunchAtServer();
        Login();
        Enter();
    };
    const auto& groups = Table<GardenLoader>().Id2SellGroupIdDic();
    // Picks a deco whose group is not on sale today, so that another offer could still bring
    // something. It needs at least one such group.
    const int later = std::ranges::find_if(groups, [](const auto& deco) { return !std::ranges::count(Mine().TodaysShop, deco.second); })->first;
    ownAllBut(later);
    EXPECT_TRUE(Shown("GardenShopMenu/Content/Banner/btn_refresh"));
    // Here 0 means that nothing is missing: all grouped decos are at their limit, and a new offer
    // could bring nothing.
    ownAllBut(0);
    EXPECT_FALSE(Shown("GardenShopMenu/Content/Banner/btn_refresh"));
}

TEST_F(GardenShopTest, ATicketBringsOtherGoodsAndAVisitorSeesThoseOfTheHost) {
    Enter();
    // A copy, since the refresh changes the list it is compared with.
    const std::vector<int> before = Mine().TodaysShop;
    const int tickets = Owned(Table<GardenLoader>().shopRefresh_ticket.rewardItemID);
    Tap("GardenShopMenu/Content/Banner/btn_refresh");
    Advance(1);
    Tap("CommonCostConfirmMenu/Content/Btn/Confirm");
    Advance(1.5);
    EXPECT_NE(Mine().TodaysShop, before);
    EXPECT_EQ(Owned(Table<GardenLoader>().shopRefresh_ticket.rewardItemID), tickets - 1);
    // Looks up a deco of the first new group and expects its card, so the open shop must have been
    // redrawn and not just the data changed.
    EXPECT_TRUE(CardOf(Table<GardenLoader>().FindDeco(std::find_if(Table<GardenLoader>().Id2SellGroupIdDic().begin(), Table<GardenLoader>().Id2SellGroupIdDic().end(), [](const auto& deco) {
        return deco.second == Mine().TodaysShop.front();
    })->first)->name));
    Tap("GardenShopMenu/Content/Close");
    Advance(1);
    // The empty list is what the host has on sale, so goods that belong to a group get no card,
    // whatever the visitor's own shop holds.
    Enter({std::vector<int>()});
    EXPECT_FALSE(CardOf(Table<GardenLoader>().FindDeco(2)->name)) << "the host has no carpets today";
    EXPECT_FALSE(Shown("GardenShopMenu/Content/Banner/btn_refresh"));
}

TEST_F(GardenShopTest, AtMidnightTheOpenShopFillsItselfAnew) {
    const std::int64_t midnight = DateUtils::GetDayStart(GameTimeManager::Now()) + DateUtils::Day;
    // The clock takes milliseconds. It starts 4 seconds before midnight; opening takes 1 and the
    // later wait 8, so the checks run about 5 seconds into the new day.
    Time::UseManualClock((midnight - 4) * 1000);
    Enter();
    const std::vector<int> before = Mine().TodaysShop;
    ASSERT_FALSE(before.empty());
    // One deco speaks for its whole group, so the group must have at least one. The last argument
    // of find makes it compare the group, not the id.
    const auto sells = [this](int group) {
        const auto& groups = Table<GardenLoader>().Id2SellGroupIdDic();
        const auto deco = std::ranges::find(groups, group, [](const auto& entry) { return entry.second; });
        return CardOf(Table<GardenLoader>().FindDeco(deco->first)->name) != nullptr;
    };
    Advance(8);
    ASSERT_NE(Mine().TodaysShop, before);
    // An old group may be drawn again, so its card has to be gone only if the new list lacks it.
    for (const int group : before) EXPECT_EQ(sells(group), std::ranges::find(Mine().TodaysShop, group) != Mine().TodaysShop.end()) << group;
    for (const int group : Mine().TodaysShop) EXPECT_TRUE(sells(group)) << group;
    // The time left is cut to whole minutes: about 23:59:55 reads as 23 hours 59 minutes.
    EXPECT_EQ(Need("GardenShopMenu/Content/Banner/TimeRemain").Need<Text>().GetText(), "23时59分  后更新商品");
}

TEST_F(GardenShopTest, ASetRestsWhileAPieceOfItIsThere) {
    const GardenLoader::GardenStoreItemSetInfo& set = *Table<GardenLoader>().DecoSetInfo_Sellable().back();
    // Opens the tab of the sets and looks the card up anew, so that each check reads what is shown
    // at that moment.
    const auto card = [&] {
        Need("GardenShopMenu/Content/Tabs/4").Need<Button>().Press();
        Advance(0.5);
        for (GameObject* one : Need("GardenShopMenu/Content/Sets/Viewport/Content").Children())
            if (one->Need<Text>("Title").GetText() == set.name) return one;
        // A missing card ends the test with a message, where a null pointer would be followed by
        // the callers.
        throw std::runtime_error("no card");
    };
    Enter();
    const std::string banner = "GardenShopMenu/Content/Banner/title", title = Need(banner).Need<Text>().GetText();
    // The preview tab puts its own title on the banner. The call of card() below goes back to the
    // sets, and so must come before the title is compared again.
    Need("GardenShopMenu/Content/Tabs/9").Need<Button>().Press();
    Advance(0.5);
    EXPECT_NE(Need(banner).Need<Text>().GetText(), title) << "of the preview";
    EXPECT_TRUE(card()->Need<Button>().interactable);
    EXPECT_EQ(Need(banner).Need<Text>().GetText(), title);
    const GardenDecoItem& piece = *Table<GardenLoader>().FindDeco(set.items.front());
    // Fills up one piece to its limit; that alone has to block the whole set, though the others
    // may still be missing.
    Data<ItemPlayerData>().AddItem(piece.itemID, piece.buyMax - Owned(piece.itemID), ItemUsage::Debug, &listener);
    Advance(1);
    EXPECT_FALSE(card()->Need<Button>().interactable);
    EXPECT_EQ(card()->Need<Text>("Owned/Text").GetText(), "已有部分");
    // One of each missing piece is enough for the set to count as owned. The first piece is passed
    // over, as its amount is no longer 0.
    for (const int id : set.items)
        if (const std::string other = Table<GardenLoader>().FindDeco(id)->itemID; Owned(other) == 0) Data<ItemPlayerData>().AddItem(other, 1, ItemUsage::Debug, &listener);
    Advance(1);
    EXPECT_EQ(card()->Need<Text>("Owned/Text").GetText(), "已拥有");
}
