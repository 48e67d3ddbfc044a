// Who has everything that one can own once: none of it is sold again, and what is won again comes as its worth.
#include <algorithm>
#include <map>

#include "core/Const.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/collect/CommonRewardPoolLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/Item.h"
#include "game/items/ItemPlayerData.h"
#include "game/mail/MailPlayerData.h"
#include "game/store/StoreLoader.h"
#include "game/store/StorePlayerData.h"
#include "local/Trade.h"
#include "support/SdkGame.h"

// Every test here starts logged in. Own edits the account on the server, and the game takes that
// up only with the relaunch and login that follow.
class OwnedTest : public SdkGame {
protected:
    void SetUp() override {
        SdkGame::SetUp();
        Login();
    }
    // Gives one of each item that can be held once, is chosen by the caller and isn't owned yet.
    // The caller's test runs before the look into the bag, so a test that counts its calls also
    // counts items already owned.
    void Own(const std::function<bool(const Item&)>& which) {
        server->For(KbeConfigConst::playerID, [&](Json& player) {
            Json& pages = player.at("pages");
            for (const auto& [id, row] : GameServer::Table("AdvBonus").members())
                if (const Item* item = Table<AdvBonusLoader>().Find(std::string(id)); item && item->maxCount == 1 && which(*item) && Owned(pages, item->itemID) == 0) ChangeItem(pages, item->itemID, 1);
        });
        RelaunchAtServer();
        Login();
    }
    void OwnAll() {
        Own([](const Item&) { return true; });
    }
    static int Has(const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); }
    // Opens the page and returns the path of the card with its last slash, so that a caller only
    // adds the name of a button.
    std::string OpenPack() {                       // 月下的衣箱, among clothes for cats
        SceneManager::GetInstance().PushUIPanel("Activity/ActivityMenu", {"228", 2});
        Advance(1.5);
        return "ActivityMenu/Content/PageParent/Page_228/Gifts/439/";
    }
    // Needs the window with the ways to pay to be open already; the second tap confirms on the
    // phone's own card.
    void Pay() {
        Tap("CommonSelectPayTypeMenu/Board/Btn_WX/BG");
        Advance(0.5);
        Tap("Phone/PayCard/Card/Pay");
        Advance(1);
    }
};

TEST_F(OwnedTest, ClothesThatHangInTheWardrobeAreSoldInNoSeason) {
    OwnAll();
    // Collects the ids of the limited gifts that can be bought now and hold at least one reward
    // whose id starts with 25_. Each id is followed by a space, hence "440 " with a single gift
    // left.
    const auto onSale = [] {
        std::string open;
        for (const auto& [product, yuan] : Table<StoreLoader>().ProductPrices()) {
            const auto gift = Table<StoreLoader>().GetShopItem<LimitShopItemDataRef>(product);
            if (gift && Data<StorePlayerData>().CanBuyNow(*gift) && std::ranges::any_of(gift->GetRwdList(), [](const RewardItem& reward) { return reward.rewardItemID.starts_with("25_"); })) open += gift->id + " ";
        }
        return open;
    };
    EXPECT_EQ(onSale(), "440 ") << "its fish alone are worth the price";
    EXPECT_FALSE(Shown(OpenPack() + "Buy"));
    // End() counts in seconds and the clock in milliseconds; 3'600'000 more is one hour past the
    // end of the time in which 439 is sold.
    Time::UseManualClock(Table<StoreLoader>().GetShopItem<LimitShopItemDataRef>("439")->GetEnableSubActivity()->End() * 1000 + 3'600'000);
    Advance(2);
    EXPECT_EQ(onSale(), "440 ") << "the next season";
}

TEST_F(OwnedTest, WhoHasSomeOfItIsAskedAndGetsTheRestAndWhatWasSaid) {
    const std::vector<RewardItem> pack = Table<StoreLoader>().GetShopItem<LimitShopItemDataRef>("439")->GetRwdList();
    // Only the first piece of the pack is owned, so the purchase brings both new things and one
    // that is there already.
    Own([&](const Item& item) { return item.itemID == pack.front().rewardItemID; });
    const int fish = Has(Const::CrystalId);
    const std::string card = OpenPack();
    Tap(card + "Buy");
    Advance(1);
    // Whoever declines the question must not arrive at the ways to pay; the card can then be
    // tapped again.
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnCancle");
    Advance(1);
    EXPECT_FALSE(Shown("CommonSelectPayTypeMenu/Board"));
    Tap(card + "Buy");
    Advance(1);
    // The space before 60 belongs to the search: without it 160 or 260 would be found as well.
    EXPECT_NE(Need("CommonMSGBox/Board/ContentView/Viewport/Content").Need<Text>().GetText().find(" 60 金枪鱼"), std::string::npos);
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    Advance(1);
    Pay();
    // One of each, and also of the piece that was there before: it must not be counted twice. The
    // crystals are compared below, since they add up.
    for (const RewardItem& piece : pack)
        if (piece.rewardItemID != Const::CrystalId) EXPECT_EQ(Has(piece.rewardItemID), 1) << piece.rewardItemID;
    EXPECT_EQ(Has(Const::CrystalId), fish + 60 + 60) << "those in the pack, and a quarter of the rest of its price";
}

// Whoever buys, and whatever lies in the bag already.
TEST_F(OwnedTest, EachThingInAPaidPackComesOrCrystalsForIt) {
    int bought = 0;
    // The rounds go from an empty bag to a full one because Own only adds and what was bought
    // stays.
    for (const int part : {0, 2, 1}) {             // nothing is there, half of it, all
        int place = 0;
        // Part 2 gives the items at places 0, 2, 4 and so on, part 1 gives each of them. With part
        // 0 nothing is given, and the modulo by zero is never reached.
        if (part > 0) Own([&](const Item&) { return place++ % part == 0; });
        for (const auto& [product, yuan] : Table<StoreLoader>().ProductPrices()) {
            const ShopItemPtr pack = Table<StoreLoader>().FindShopItem(product);
            if (!pack || pack->GetRwdList().empty() || !Data<StorePlayerData>().CanBuyNow(*pack)) continue;
            const std::vector<RewardItem> goods = pack->GetRwdList();
            std::map<std::string, int> before;
            for (const RewardItem& good : goods) before[good.rewardItemID] = Has(good.rewardItemID);
            // Starting from minus the present crystals, the later addition leaves the gain alone:
            // with 500 before and 560 after, fish becomes 60.
            int missing = 0, fish = -Has(Const::CrystalId);
            Sdk().ReqBuyItem({PayType::Wechat, product, {pack->cost, pack->GetDescribe()}, "test"}, &listener, Note());
            Advance(0.6);
            Tap("Phone/PayCard/Card/Pay");
            Advance(0.5);
            EXPECT_EQ(Results(), "4 ") << product;
            fish += Has(Const::CrystalId);
            // Crystals that the pack itself promises are taken off, so fish keeps only what came
            // in place of goods. Missing counts entries that brought less than they name, not
            // single pieces.
            for (const RewardItem& good : goods) {
                if (good.rewardItemID == Const::CrystalId) fish -= good.rewardItemNum;
                else missing += Has(good.rewardItemID) < before[good.rewardItemID] + good.rewardItemNum;
            }
            // At least 30 crystals stand for each missing entry. The next line holds it in both
            // directions: nothing missing means no extra crystals either.
            EXPECT_GE(fish, missing * 30) << product << " " << pack->GetDescribe();
            EXPECT_EQ(fish > 0, missing > 0) << product;
            ++bought;
        }
    }
    // Products that can't be bought are skipped above, so this makes sure that the rounds did buy.
    EXPECT_GT(bought, 40);
}

TEST_F(OwnedTest, WhatIsWonAgainComesAsItsWorth) {
    OwnAll();
    // Sends one request and returns by how much the crystals grew. Both callbacks are the same, so
    // a refusal is heard too, and without a reply the state stays 0 and fails.
    const auto gain = [&](const Json& request) {
        const int fish = Has(Const::CrystalId);
        int state = 0;
        const auto hear = [&](const Json& reply) { state = reply["state"].i32(); };
        Session().ReqCommonMsgWithKey(request, &listener, hear, hear);
        Advance(0.5);
        EXPECT_EQ(state, 1) << request.dump();
        return Has(Const::CrystalId) - fish;
    };
    // Looks for a tile whose first reward is one of the clothes and writes its place as
    // size#index; if several fit, the last one stays.
    const auto& pool = *Table<CommonRewardPoolLoader>().FindPool(1);
    std::string slot;
    for (const auto& [size, tiles] : pool.allRwdDataDic)
        for (const auto& [index, tile] : tiles)
            if (tile.rewardItems.front().rewardItemID.starts_with("25_")) slot = std::to_string(static_cast<int>(size)) + "#" + std::to_string(index);
    server->For(KbeConfigConst::playerID, [&](Json& player) {
        Json& pages = player.at("pages");
        // The pool is saved with a single slot, the one found above, whose piece the player
        // already owns. The requests below are answered from these pages, so no relaunch is
        // needed.
        pages.set("gameTicketPaid", 1).at("rewardPools").set("1", Json::object({{"cat", 1}, {"refreshed", 0}, {"rank", 6}, {"slots", Json::array({slot})}}));
        pages.at("3").at("achievementPlayerData").set("dataList", Json::array({"0#0_2#10#1"}));
    });
    EXPECT_EQ(gain(Json::object({{"type", 5904}, {"rewardPoolID", 1}})), 30);
    EXPECT_EQ(gain(Json::object({{"type", 2602}, {"id", "0#0_2"}})), 30);
    const int fish = Has(Const::CrystalId);
    SceneManager::GetInstance().PushUIPanel("NewStoreMenu", {1});
    Advance(1);
    Tap("NewStoreMenu/Board/TabViewList/List/Tab_1/View/M/Buy");
    Advance(1);
    Pay();
    EXPECT_EQ(Has(Const::CrystalId), fish + 300 + 30) << "a card, whose frame is there";
}

TEST_F(OwnedTest, AGardenThatIsFullIsSoldNoMoreForIt) {
    const std::string buy = "ZerEvoBuildStoreMenu/Content/Buy_";
    // Adds to each piece what it lacks to its maxCount: of 6 with 2 held, 4 come. Has still shows
    // the state before the relaunch, which is the one that is being edited.
    const auto fill = [this](std::initializer_list<const char*> pieces) {
        server->For(KbeConfigConst::playerID, [&](Json& player) {
            for (const char* piece : pieces) ChangeItem(player.at("pages"), piece, Table<AdvBonusLoader>().Find(piece)->maxCount - Has(piece));
        });
        RelaunchAtServer();
        Login();
        SceneManager::GetInstance().PushUIPanel("Store/ZerEvoBuildStoreMenu");
        Advance(1);
    };
    fill({"24_10", "24_14"});
    EXPECT_TRUE(Shown(buy + "Ceek")) << "the other half";
    EXPECT_FALSE(Shown(buy + "All"));
    // The first two pieces are still full from the call before, so now all four are.
    fill({"24_25", "24_37"});
    EXPECT_FALSE(Shown(buy + "Ceek"));
    EXPECT_TRUE(Shown("ZerEvoBuildStoreMenu/Content/Bought_All"));
}

TEST_F(OwnedTest, AShopSaysWhyItSellsNoMore) {
    OwnAll();
    // OwnAll gives only what can be held once. These two have higher limits and are filled by
    // hand, to 99 and to 6.
    server->For(KbeConfigConst::playerID, [](Json& player) { for (const auto& [item, most] : {std::pair("9_1", 99), {"24_29", 6}}) ChangeItem(player.at("pages"), item, most - Has(item)); });
    RelaunchAtServer();
    Login();
    // The words tell the cases apart: owned already, a set that is complete, and no room for more.
    for (const auto& [goods, word] : {std::pair("1#6_204#1", "已拥有"), {"1#1_5#1", "已集齐"}, {"1#9_1#1", "放不下啦"}, {"1#24_29#1", "已集齐"}}) EXPECT_STREQ(WhyNoUse(RewardItem(goods)), word) << goods;
    SceneManager::GetInstance().PushUIPanel("Activity/ActivityConvertMenu", {"103", 0});
    Advance(1);
    for (const GameObject* card : Need("ActivityConvertMenu/Content/ItemView/Viewport/Content").Children())
        if (card->Need<Text>("Name").GetText() == "鲤鱼灯挂画") EXPECT_EQ(card->Need<Text>("ConverTip").GetText(), "已拥有");
}

TEST_F(OwnedTest, ADayOfTheCalendarShowsWhatWillCome) {
    // Opens the calendar anew with each call, since OwnAll relaunches the game, and reads the name
    // on the last entry of the list.
    const auto last = [this] {                     // 旋转木马猫爬架
        SceneManager::GetInstance().PushUIPanel("Activity/ActivityMenu", {"102", 0});
        Advance(1);
        return Need("ActivityMenu/Content/PageParent/Page_102/ItemList/ItemView").Need<ScrollView>().content->Children().back()->Need<Text>("ItemName").GetText();
    };
    EXPECT_EQ(last(), "旋转木马猫爬架");
    OwnAll();
    EXPECT_EQ(last(), "金枪鱼");
}

TEST_F(OwnedTest, AnEmptyMachineTakesNoTicketsAndNobodySellsThem) {
    OwnAll();
    const int tickets = Has(Const::FurnLotTicketId);
    // Without tickets in the bag the exchange further down would have nothing to change.
    ASSERT_GT(tickets, 0);
    int state = 0;
    const auto hear = [&](const Json& reply) { state = reply["state"].i32(); };
    Data<StorePlayerData>().ReqBuyShopItem(2, "5", 1, &listener, hear, hear);
    Advance(0.5);
    EXPECT_EQ(state, -4);
    EXPECT_FALSE(IsOfUse(RewardItem("1#1_5#1")));
    // Ten tickets at 20 each become 200 of 2_2, the same rate by which the letter below is
    // checked.
    EXPECT_EQ(RewardTexts(Fitting((*server->Account(KbeConfigConst::playerID))["pages"], Json("1#1_5#10"))).dump(), R"(["1#2_2#200"])") << "from a pack";
    SceneManager::GetInstance().PushUIPanel("FurnLotteryMenu");
    Advance(1);
    EXPECT_TRUE(Shown("FurnLotteryMenu/Board/Normal/Page/Empty"));
    EXPECT_FALSE(Shown("FurnLotteryMenu/Board/Normal/Page/one"));
    for (int day = 0; day < 2; ++day) {            // the letter comes once
        // The time is read before the relaunch and set a day later after it, so the second round
        // lies two days on. Both rounds expect exactly one letter: the second shows that no other
        // was sent.
        const std::int64_t now = Time::DeviceMilliseconds();
        RelaunchAtServer();
        Time::UseManualClock(now + 86'400'000);
        Login();
        EXPECT_EQ(Has(Const::FurnLotTicketId), 0);
        EXPECT_EQ(std::ranges::count_if(Data<MailPlayerData>().MailDic(), [&](const auto& letter) {
            return letter.second.title == "家具券换成金枪鱼啦" && letter.second.rewardList.front().rewardItemNum == tickets * 20;
        }), 1);
    }
}
