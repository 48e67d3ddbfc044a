// Buying: what is paid comes once, limits hold over midnight, and nobody pays who may not.
#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "engine/Device.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/Item.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/store/StoreLoader.h"
#include "game/store/StorePlayerData.h"
#include "game/store/barter/BarterMenus.h"
#include "game/store/barter/BarterPlayerData.h"
#include "local/Players.h"
#include "local/Trade.h"
#include "sdk/AES.h"
#include "support/SdkGame.h"

// Drives purchases from the order to the goods against a server that lives in the same process,
// and compares what the player holds before and after. An order goes through the SDK and is paid
// by tapping the pay card, while free products, shop goods and barters are requested from the
// player data, whose reply carries a state. Each test starts logged in at noon on a clock set by
// hand. Kill and Later then build the world and the game anew, so what a test finds afterwards has
// survived a restart. Where a situation is hard to reach by playing, the test writes it straight
// into the server's account, often between order and payment. Results() hands out the endings
// gathered since it was last read, so some tests call it just to empty it.
class StoreTest : public SdkGame {
protected:
    void SetUp() override {
        SdkGame::SetUp();
        // GetDayStart counts in seconds and the clock in milliseconds, hence the division and the
        // factor 1000. Noon leaves twelve hours on either side, so the short Advance calls don't
        // slip over midnight.
        now_ = (DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + 12 * 3600) * 1000;
        Time::UseManualClock(now_);
        Enter();
    }
    void Enter() {
        Sdk().LoginSDK(0, LoginType::Taptap);
        Advance(1);
    }
    // The old world goes before the relaunch and the new one comes after it. `server` points into
    // the world, so it must be set again before anything uses it. The clock returns to now_, so a
    // Kill alone doesn't change the day, and it is set before the login, which may depend on the
    // date.
    void Kill() {                                  // the game; the player comes back at once
        world = nullptr;
        Relaunch();
        world = std::make_unique<LocalWorld>();
        server = &world->game;
        Choose();
        Time::UseManualClock(now_);
        Enter();
    }
    // The LL suffix makes the product 64 bits wide: 30 days are 2,592,000,000 ms, more than a
    // 32-bit int holds. The new day is met at a login, not by a clock running past midnight.
    void Later(int days) {
        now_ += days * 86'400'000LL;
        Kill();
    }
    static StorePlayerData& Store() { return Data<StorePlayerData>(); }
    // Returns the state of the reply. The same lambda serves both callbacks, so acceptance and
    // refusal are heard alike, and 0 means that no reply came. It writes into a local, so the
    // reply has to arrive within the Advance.
    int Barter(const char* shop, const char* id, int times) {
        int state = 0;
        const auto hear = [&](const Json& reply) { state = reply["state"].i32(); };
        Data<BarterPlayerData>().ReqBarter(shop, id, times, &listener, hear, hear);
        Advance(0.3);
        LineTip();
        return state;
    }
    static int Has(const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); }
    // Orders it and pays: how the order ended is in Results().
    void Pay(const std::string& product) {
        // The product must be in the table, because the result of the lookup is dereferenced at
        // once. The order itself carries the id with "consume_" in front.
        const BaseShopItemInfo& item = *Table<StoreLoader>().GetBaseShopItem(product);
        Sdk().ReqBuyItem({PayType::Wechat, "consume_" + product, {item.cost, item.GetDescribe()}, "test"}, &listener, Note());
        Advance(0.6);
        // A refused order brings up no card. Then nothing is tapped, and the refusal is left for
        // Results() to tell.
        if (Shown("Phone/PayCard/Card/Pay")) Tap("Phone/PayCard/Card/Pay");
        Advance(0.5);
    }
    int Free(const std::string& product) {         // without money; the reply's state
        // Stays 0 when no reply is heard, which none of the expected states (1, -3, -4) can be
        // confused with.
        int state = 0;
        const auto hear = [&](const Json& reply) { state = reply["state"].i32(); };
        Store().ReqBuyFree(*Table<StoreLoader>().GetBaseShopItem(product), &listener, hear, hear);
        Advance(0.3);
        return state;
    }

private:
    // In milliseconds. Tests that set the clock themselves leave this as it is, so their next Kill
    // would bring them back to it.
    std::int64_t now_ = 0;
};

TEST_F(StoreTest, EachKindOfProductComesOnceAlsoWhenTheGameIsKilledBeforeItsDelivery) {
    struct Case {
        const char *product, *item;
        int number;
    };
    // Each case gives the product, the item to look at and how many of it must arrive. The cases
    // share one account, so amounts are compared with what was there just before.
    for (const auto& [product, item, number] : {Case{"202", "2_2", 600}, {"301", "1_1", 21}, {"113", "2_2", 80}, {"408", "5_1", 20}, {"1_1", "2_2", 180}, {"3", "2_2", 300}}) {
        const int before = Has(item);
        const BaseShopItemInfo& info = *Table<StoreLoader>().GetBaseShopItem(product);
        Sdk().ReqBuyItem({PayType::Wechat, std::string("consume_") + product, {info.cost, info.GetDescribe()}, "test"}, &listener, Note());
        Advance(0.6);
        // The connection is cut while the card is open, and the Kill follows the payment without
        // an Advance between them. The money is gone, but this run of the game can't hear of the
        // delivery, so the next login has to bring it.
        Session().DoDisconnect();
        Tap("Phone/PayCard/Card/Pay");
        Kill();
        EXPECT_EQ(Has(item), before + number) << product;
        // A second login finds the same account. If the order were still open there, the goods
        // would come again here.
        Kill();
        EXPECT_EQ(Has(item), before + number) << product << " came twice";
    }
    EXPECT_EQ(Store().GetLeftSubscribeTime(), 30);
    // The six payments add up to 84. An order credited again by one of the restarts would raise
    // the sum even if its goods came once.
    EXPECT_EQ(Store().accruingAmountsData->accruing, 30 + 6 + 6 + 6 + 6 + 30);
}

TEST_F(StoreTest, WhatWasDeliveredButNeverSeenIsShownAtHomeOnce) {
    Pay("202");                                    // nobody has looked yet: the hotel was never reached
    Kill();
    bool shown = Store().ShowDelivered(nullptr);
    EXPECT_TRUE(shown);
    // Lets whatever the showing set going reach its end before the game is killed. The next run
    // must find nothing left to show.
    Advance(0.3);
    Kill();
    EXPECT_FALSE(Store().ShowDelivered(nullptr));
    EXPECT_TRUE((*server->Account("10001"))["orders"].empty()) << "nobody needs it any more";
}

// Works only if the clock starts on a Friday 17 days before the first of a month. The jumps of 1,
// 1, 1 and 14 days then lead to Saturday, Sunday, Monday and a Monday that is the first.
TEST_F(StoreTest, LimitsHoldUntilTheirTimeBeginsAnew) {
    EXPECT_EQ(Free("401"), 1);
    EXPECT_EQ(Free("401"), -4) << "one a day";
    // 402 goes through the same request as the free products, but it costs 30 of "2_2". So that
    // request refuses what costs money, as 202 shows below, and not what is paid in items.
    const int fish = Has("2_2");
    EXPECT_EQ(Free("402"), 1);
    EXPECT_EQ(Has("2_2"), fish - 30) << "the price that stands there";
    Pay("112");
    Pay("112");
    // One string for both payments: 4 for the one that went through, -2 for the one over the
    // limit.
    EXPECT_EQ(Results(), "4 -2 ") << "refused before any money is taken";
    Later(1);
    EXPECT_EQ(Free("401"), 1);
    EXPECT_EQ(Store().GetGiftBuyCount("112"), 1) << "once for good";
    EXPECT_EQ(Free("202"), -3) << "it costs money";
    // Weeks begin on Monday, months with their first day.
    EXPECT_EQ(DateUtils::GetWeekDayNow(), 6);
    EXPECT_EQ(Free("407"), 1);
    Pay("418");
    Later(1);
    // It is Sunday, still the week in which 407 was taken on Saturday. One day later, on Monday,
    // it can be had again.
    EXPECT_EQ(Free("407"), -4);
    Later(1);
    EXPECT_EQ(Free("407"), 1);
    // The new week has freed 407 but not 418, whose count falls back to 0 only with the new month.
    EXPECT_EQ(Store().GetGiftBuyCount("418"), 1);
    Later(14);
    EXPECT_EQ(DateUtils::GetNowTimeDateTime().day, 1);
    EXPECT_EQ(Store().GetGiftBuyCount("418"), 0);
}

TEST_F(StoreTest, ThePrizeForSevenPaidDaysComesAlsoToWhoForgotIt) {
    // Counts on the server by the exact title, so a change of that text in the game has to be made
    // here too.
    const auto letters = [this] {
        return std::ranges::count_if((*server->Account("10001"))["pages"]["letters"].items(), [](const Json& letter) { return letter["title"].str() == "七日好礼的奖励"; });
    };
    // The letters are not cleared between the rounds. The first, with the prize untaken, brings
    // one letter; the second, with the prize taken, must add none, so the count is 1 both times.
    for (const int taken : {0, 1}) {
        server->For("10001", [taken](Json& account) {
            // Together with the Later(1) below, the start lies 45 days back when the player logs
            // in. The day is computed anew in each round, as the clock has moved on by then.
            const std::int64_t start = DateUtils::GetCurrDayStart() - 44 * DateUtils::Day;
            account.at("pages").at("2").at("storePlayerData").set("limitData", std::to_string(start) + "#7#" + std::to_string(taken) + "#0");
        });
        Later(1);
        EXPECT_EQ(letters(), 1) << "taken: " << taken;
        EXPECT_EQ(Store().ContinuousBuyLimitGiftProcess, 0);
    }
}

TEST_F(StoreTest, ACardPaysDailyAndItsDaysPassAlsoWhileThePlayerIsAway) {
    const auto claim = [this] {
        int state = 0;
        const auto hear = [&](const Json& reply) { state = reply["state"].i32(); };
        // The answer is 1 when the day's reward is given, and -1 both without a card and when the
        // day's reward is already taken.
        Store().ReqGetSubscribeRwdKey(SubscribeType::BaseMonth, &listener, hear, hear);
        Advance(0.3);
        return state;
    };
    // Asks the server what it tells of this player: 0 without a card, 1 with the one for a month,
    // 2 with the one for a year.
    const auto look = [this] { return Players::Person(*server, 10001)["card"].i32(); };
    EXPECT_EQ(claim(), -1);
    EXPECT_EQ(look(), 0);
    Pay("3");
    EXPECT_EQ(look(), 1);
    EXPECT_EQ(claim(), 1);
    EXPECT_EQ(claim(), -1) << "once a day";
    Later(3);
    EXPECT_EQ(Store().GetLeftSubscribeTime(), 27);
    EXPECT_EQ(claim(), 1);
    // Now 33 days have passed since the payment for 30. The time left must stop at 0 and not
    // become -3.
    Later(30);
    EXPECT_EQ(Store().GetLeftSubscribeTime(), 0);
    EXPECT_EQ(claim(), -1);
    EXPECT_EQ(look(), 0);
    Pay("4");
    EXPECT_EQ(look(), 2) << "the one for a year";
}

TEST_F(StoreTest, APaidPieceIsAlwaysANewOneAndAFullSetGivesTheMoneyBack) {
    const auto set = Table<StoreLoader>().GetShopItem<FurnShopItemDataRef>("101");
    // Counts pieces held exactly once. A piece that came twice would drop out, so 2 after two
    // payments means two different pieces.
    const auto owned = [&] { return std::ranges::count_if(set->rwdList, [](const RewardItem& piece) { return Has(piece.rewardItemID) == 1; }); };
    Pay("101");
    Pay("101");
    EXPECT_EQ(owned(), 2);
    const BaseShopItemInfo info(set->cost, set->describe);
    Sdk().ReqBuyItem({PayType::Wechat, "consume_101", info, "test"}, &listener, Note());  // the order is open while the rest is bought
    Advance(0.6);
    // The order was accepted while pieces were still missing, so it can't be refused any more.
    // With the set full at the moment of payment, the buyer must get 60 of "2_2" in place of a
    // piece.
    server->For("10001", [&](Json& account) {
        for (const RewardItem& piece : set->rwdList) account.at("pages").at("1").at("itemPlayerData").push(piece.rewardItemID + "#1");
    });
    Results();
    // Read after the account was changed and before the payment, so that the difference is the
    // compensation alone.
    const int fish = Has("2_2");
    Tap("Phone/PayCard/Card/Pay");
    Advance(0.5);
    EXPECT_EQ(Has("2_2"), fish + 60);
}

TEST_F(StoreTest, NobodyPaysForClothesThatHangInTheWardrobe) {
    // Writes the clothes into the server's account. What is already owned thus differs at three
    // moments: before the order, while it is open, and before a login.
    const auto own = [this](const std::vector<std::string>& clothes) {
        server->For("10001", [&](Json& account) {
            for (const std::string& piece : clothes) account.at("pages").at("1").at("itemPlayerData").push(piece + "#1");
        });
    };
    own({"25_74043"});                             // one of the three in the pack
    int fish = Has("2_2");
    Pay("483");
    EXPECT_EQ(Has("25_73001"), 1);
    EXPECT_EQ(Has("2_2"), fish + 40) << "a third of the price, for the one that was there";
    const BaseShopItemInfo& pack = *Table<StoreLoader>().GetBaseShopItem("484");
    Sdk().ReqBuyItem({PayType::Wechat, "consume_484", {pack.cost, pack.GetDescribe()}, "test"}, &listener, Note());
    Advance(0.6);
    // At the order nothing stood against the purchase, so the overlap is settled at delivery: with
    // all three pieces there, 120 comes back, three times the 40 for a single piece above.
    own({"25_94027", "25_95019", "25_91008"});     // while the order is open
    fish = Has("2_2");
    Tap("Phone/PayCard/Card/Pay");
    Advance(0.5);
    EXPECT_EQ(Has("2_2"), fish + 120) << "the whole price";
    own({"25_100009", "25_105018", "25_106009"});
    // The game has to log in again to know of the clothes, since CheckGiftBuyOver is given only
    // the product and judges from the game's side.
    Kill();
    EXPECT_TRUE(StoreLoader::CheckGiftBuyOver(*Table<StoreLoader>().FindShopItem("485")));
    Results();
    Pay("485");
    EXPECT_EQ(Results(), "-2 ") << "refused before any money is taken";
}

TEST_F(StoreTest, AGiftIsWorthAsManyTimesItsPriceAsItsMarkSays) {
    const StoreLoader& store = Table<StoreLoader>();
    constexpr double gold = 1. / 40, closeness = 0.6, yuan = 10;  // in crystals
    // The worth of one piece of each thing, in crystals. Currencies are entered by hand; the rest
    // is derived from the shop below.
    std::map<std::string, double> prices{{Const::CrystalId, 1}, {Const::SnapperId, 1}, {Const::GoldId, gold}};
    // The order of the pages matters: at() throws if an offer is priced in something whose own
    // worth isn't known yet.
    for (const auto page : {ShopPageDataType::Item_Page_Func, ShopPageDataType::Item_Page_Ticket, ShopPageDataType::Item_Page_Food})
        for (const ShopItemPtr& item : store.GetShopPageData(page)->GetShopItemDic()) {
            const auto& offer = dynamic_cast<const ItemShopItemDataRef&>(*item);
            const RewardItem goods = *offer.GetFirstRwdItem(), price = offer.GetPrice();
            // Price divided by amount. Ten pieces for 400 gold, for example, are 400 / 40 / 10 = 1
            // crystal each.
            prices[goods.rewardItemID] = price.rewardItemNum * prices.at(price.rewardItemID) / goods.rewardItemNum;
        }
    const auto worth = [&prices](const RewardItem& reward) {
        const auto* present = dynamic_cast<const GiftItem*>(reward.GetRwdItem());
        // A reward without a known price is entered as 0 by operator[], so it adds nothing and
        // can't help a gift to reach its mark.
        return reward.rewardItemNum * (present ? present->addNum * closeness : prices[reward.rewardItemID]);
    };
    for (const auto page : {ShopPageDataType::Gift_Page_Gift, ShopPageDataType::Gift_Page_Limit})
        for (const ShopItemPtr& gift : store.GetShopPageData(page)->GetShopItemDic()) {
            double sum = 0;
            for (const RewardItem& reward : gift->GetRwdList()) sum += worth(reward);
            // The mark is a percentage. A gift for 6 yuan counts as 60 crystals, so with a mark of
            // 300 it must hold goods worth at least 180. Gifts without a mark promise nothing and
            // are passed over.
            if (!gift->mark.empty()) EXPECT_GE(100 * sum / (gift->GetYuan() * yuan), std::stoi(gift->mark)) << gift->GetDescribe();
        }
}

TEST_F(StoreTest, AGiftOfTheSeasonStaysTheOneThatWasOrdered) {
    const auto gift = Table<StoreLoader>().GetShopItem<LimitShopItemDataRef>("419");
    const LimitGiftSubActivityConfig& winter = *gift->GetEnableSubActivity();
    const std::string piece = winter.rewardList.at(1).rewardItemID;
    const int before = Has(piece);
    // Two seconds before the end leave room for the 0.6 that the order needs.
    Time::UseManualClock((winter.End() - 2) * 1000);
    Sdk().ReqBuyItem({PayType::Wechat, "consume_419", {gift->cost, gift->GetDescribe()}, "test"}, &listener, Note());
    Advance(0.6);
    Time::UseManualClock((winter.End() + 60) * 1000);
    Advance(1);
    // Without this the test would prove nothing: another offer, or none, must have taken the place
    // of the ordered one before the payment.
    ASSERT_NE(gift->GetEnableSubActivity(), &winter);
    Tap("Phone/PayCard/Card/Pay");
    Advance(0.5);
    EXPECT_EQ(Has(piece), before + 1);
}

TEST_F(StoreTest, WhatIsOrderedInTimeComesWholeAndTakesNothingFromTheNextDay) {
    // Orders ten seconds before `end` and pays ten seconds after it. `end` is in seconds, as
    // DateUtils gives it, while the clock wants milliseconds.
    const auto payLate = [this](const char* product, std::int64_t end) {
        Time::UseManualClock((end - 10) * 1000);
        Advance(0.5);
        const BaseShopItemInfo& info = *Table<StoreLoader>().GetBaseShopItem(product);
        Sdk().ReqBuyItem({PayType::Wechat, std::string("consume_") + product, {info.cost, info.GetDescribe()}, "test"}, &listener, Note());
        Advance(0.6);
        Time::UseManualClock((end + 10) * 1000);
        Advance(2);
        Tap("Phone/PayCard/Card/Pay");
        Advance(0.5);
    };
    const int invitations = Has("1_6");
    payLate("3", Store().GetSbuscribeLimitEnd());  // what a new player gets beside the card
    EXPECT_EQ(Has("1_6"), invitations + 3);
    payLate("406", DateUtils::GetCurrDayStart() + DateUtils::Day);
    EXPECT_EQ(Has("1_6"), invitations + 6);
    // This is already the new day. The late payment must have been counted for the day of its
    // order, or this one would be refused and the sum would stay at +6.
    Pay("406");                                    // one a day
    EXPECT_EQ(Has("1_6"), invitations + 9);
}

TEST_F(StoreTest, TheGardenTakesNoMoreThanFits) {
    const std::string full = "24_10", other = "24_14";
    const int most = Table<AdvBonusLoader>().GetItem(full)->maxCount, fish = Has("2_2"), before = Has(other);
    // Fills the one kind up to its maximum by adding what is missing, so that not a single piece
    // more fits.
    server->For("10001", [&](Json& account) { ChangeItem(account.at("pages"), full, most - Has(full)); });
    Pay("469");
    EXPECT_EQ(Owned((*server->Account("10001"))["pages"], full), most);
    EXPECT_EQ(Has(other), before + 1);
    // The purchase brings 490 in all, of which 190 stands in for the piece that found no room. The
    // other piece comes as usual.
    EXPECT_EQ(Has("2_2"), fish + 300 + 190) << "half of what the two cost";
}

TEST_F(StoreTest, WhoIsUnderAgePaysNothing) {
    const auto identity = [this](const std::string& number, int state) {
        server->For("10001", [&](Json& account) {
            // The record is encrypted with the device's id. The birth year sits inside the
            // identity number, so the age has to be read from there.
            const std::string record = AES::AESEncrypt(Json::object({{"name", "小明"}, {"idNum", number}}).dump(), Device::Id());
            account.at("pages").set("identity", Json::object({{"state", state}, {"record", record}}));
        });
    };
    const int year = DateUtils::GetNowTimeDateTime().year;
    identity("110101" + std::to_string(year - 15) + "06010011", 1);
    Pay("202");
    // Old enough, but with state 0. Age alone doesn't open the till: both the state and the age
    // must be right, as in the third attempt.
    identity("110101" + std::to_string(year - 30) + "06010011", 0);
    Pay("202");
    EXPECT_EQ(Results(), "-2 -2 ");
    identity("110101" + std::to_string(year - 30) + "06010011", 1);
    Pay("202");
    EXPECT_EQ(Results(), "4 ");
}

TEST_F(StoreTest, ThingsForFishMustFitAndARecipeIsSoldOnce) {
    std::vector<RewardItem> bought;
    const auto buy = [&](int page, const char* id, int count) {
        int state = 0;
        const auto hear = [&](const Json& reply) {
            state = reply["state"].i32();
            // Overwritten by each reply, so `bought` tells of the last request only.
            bought = MyJsonUtils::ReadRewardItemList(reply, "rwdList");
        };
        Store().ReqBuyShopItem(page, id, count, &listener, hear, hear);
        Advance(0.3);
        return state;
    };
    const int gold = Has("2_1"), flour = Has("4_1");
    EXPECT_EQ(buy(3, "1", 3), 1);
    // Three lots at 400 gold each, with ten pieces in a lot.
    EXPECT_EQ(Has("2_1"), gold - 1200);
    EXPECT_EQ(Has("4_1"), flour + 30);
    EXPECT_EQ(buy(3, "1", 99), -2) << "too poor";
    EXPECT_EQ(buy(3, "7", 1), 1);
    ASSERT_EQ(bought.size(), 1u);
    EXPECT_EQ(bought[0].rewardType, RewardType::CookBook);
    EXPECT_TRUE(Data<KitchPlayerData>().GetKitchenItemData("8_16"));
    EXPECT_EQ(buy(3, "7", 1), -1);
}

// All that costs something, without opening a screen: what the button says is what goes.
TEST_F(StoreTest, ThePriceOnEachButtonIsThePriceThatIsTaken) {
    // Enough of each currency that no purchase below fails for want of money. The Kill then makes
    // the game read the new amounts.
    server->For("10001", [](Json& account) {
        for (const char* money : {"gold", "crystal", "snapper"}) account.at("pages").at("1").at("currencyPlayerData").set(money, 1000000);
    });
    Kill();
    BeSilent();
    for (const auto& [product, yuan] : Table<StoreLoader>().ProductPrices()) {
        const BaseShopItemInfo& item = *Table<StoreLoader>().GetBaseShopItem(product);
        const auto* gift = dynamic_cast<const BaseShopItemDataRef*>(&item);
        if (gift && !Store().CanBuyNow(*gift)) continue;                 // not at this time of the year
        // The caller names a price of "1" on purpose. The amount in the request has to come from
        // the table, not from here.
        Sdk().ReqBuyItem({PayType::Wechat, product, {"1", ""}, "test"}, &listener, Note());
        Advance(0.1);
        const auto order = std::ranges::find_if(silent.asked, [](const Json& request) { return request["type"].i32() == 24; });
        // The request counts in hundredths of a yuan, so 6 yuan appear as 600. If no request was
        // sent, 0 is compared, which fails for a product that has a price.
        EXPECT_EQ(order == silent.asked.end() ? 0 : (*order)["productPrice"].i32(), yuan * 100) << product;
        // Emptied for each product, or find_if would come upon the request of the one before.
        silent.asked.clear();
        Say(R"({"type":24,"result":-1})");
    }
    const auto known = Table<StoreLoader>().ProductPrices();             // to the payment services
    for (const auto trigger : {TimeGiftTriggerType::Crystal, TimeGiftTriggerType::Ticket})
        for (const TimeGift& gift : Table<StoreLoader>().GetTimeGifts(trigger)) EXPECT_TRUE(known.contains(gift.PayId())) << gift.refId;
    // The table knows these pages as 301 to 304, the purchase request as 1 to 4.
    for (int page = 1; page <= 4; ++page)
        for (const ShopItemPtr& item : Table<StoreLoader>().GetShopPageData(static_cast<ShopPageDataType>(300 + page))->GetShopItemDic()) {
            const RewardItem price = dynamic_cast<const ItemShopItemDataRef&>(*item).GetPrice();
            const int before = Has(price.rewardItemID);
            Store().ReqBuyShopItem(page, item->id, 1, &listener, nullptr);
            Advance(0.1);
            EXPECT_EQ(before - Has(price.rewardItemID), price.rewardItemNum) << page << "_" << item->id;
        }
}

TEST_F(StoreTest, BartersEndWithTheirNumberAndSeveralGoTogether) {
    auto& barters = Data<BarterPlayerData>();
    // Starts at -1, so that the 0 expected below shows that an answer came.
    int taken = -1;
    barters.GetBarterHis("31", "4", &listener, [&](int times) { taken = times; });
    Advance(0.3);
    EXPECT_EQ(taken, 0);
    EXPECT_EQ(Barter("31", "4", 2), 1);
    EXPECT_EQ(barters.GetBarterHisValue("31", "4"), 2);
    // Four exceed what may be bartered. Three don't, and are refused for another reason, hence the
    // different state.
    EXPECT_EQ(Barter("31", "2", 4), -4);
    EXPECT_EQ(Barter("31", "2", 3), -6);
    EXPECT_EQ(Barter("99", "1", 1), -2);
    EXPECT_EQ(Barter("1", "1", 1), -5) << "no phone is bound";
    const int coins = Has("1_10");
    int state = 0;
    // The second barter of the list fails, and with it the first, so the coins stay as they are.
    // The states come in the order of the requests.
    barters.ReqMultipleBarter({{"31", "4", 0 + 1}, {"31", "2", 1}}, &listener, nullptr, [&](const Json& reply) { state = reply["stateList"][1].i32(); });
    Advance(0.3);
    EXPECT_EQ(state, -6);
    EXPECT_EQ(Has("1_10"), coins) << "none of them";
}

TEST_F(StoreTest, APhoneHasItsPresentAlsoWhenThePlayerBeganWithIt) {
    EXPECT_EQ(Barter("1", "1", 1), -5);
    // The account's name becomes a phone number. The same request that was refused with -5 must
    // now succeed, and do so once.
    ASSERT_TRUE(server->Rename("10001", "13800000000"));
    EXPECT_EQ(Barter("1", "1", 1), 1);
    EXPECT_EQ(Barter("1", "1", 1), -4) << "once";
}

// Whatever the player has used up comes again with the next season.
TEST_F(StoreTest, ThereIsAlwaysAMerchantAndADiamondShop) {
    std::set<std::string> merchants, gems;
    for (int month = 0; month < 48; ++month) {
        // Noon on the first of each month for four years from January 2027. Month 13, for example,
        // is 2027 + 1 and 13 % 12 + 1, February 2028.
        Time::UseManualClock(DateUtils::DateTimeToUnix({2027 + month / 12, month % 12 + 1, 1, 12, 0, 0}) * 1000);
        Advance(0.1);
        const auto& list = Table<BarterLoader>().GetRozuzList();
        const auto open = std::ranges::find_if(list, [](const RozuzListData& shop) { return Table<BarterLoader>().GetShop(shop.refId)->IsUnlock(); });
        ASSERT_NE(open, list.end()) << month;
        merchants.insert(open->refId);
        ASSERT_TRUE(BarterPlayerData::GetCurrSubscribeShop()) << month;
        gems.insert(BarterPlayerData::GetCurrSubscribeShop()->refId);
    }
    // Over the 48 months 17 different ones must have been the first open one, so a shop that never
    // gets its turn is noticed as well.
    EXPECT_EQ(merchants.size(), 17u);
    EXPECT_EQ(gems.size(), 17u);
}

TEST_F(StoreTest, NobodyPaysForWhatIsOfNoUse) {
    // Leaves the player able to pay but without need: the piece of clothing is there, and so are
    // 500 coins and the cat. It is written before the Kill so that the game loads it.
    server->For("10001", [](Json& account) {
        Json& pages = account.at("pages");
        ChangeItem(pages, "25_4371001", 1);
        ChangeItem(pages, "1_10", 500);
        pages.at("2").set("currentMeetCatData", Json::array({"3_60"}));
    });
    Kill();
    const int fish = Has("2_2"), coins = Has("1_10");
    EXPECT_EQ(Barter("101", "1", 1), -4) << "it hangs in the wardrobe";
    EXPECT_EQ(Barter("31", "1", 1), -4) << "the cat has all its pieces";
    EXPECT_EQ(Has("2_2"), fish);
    EXPECT_EQ(Has("1_10"), coins);
    SceneManager::GetInstance().PushUIPanel("Barter/BarterMenu", {BarterMenuConfig{"31", "1_10"}});
    Advance(1);
    const auto cards = Need("BarterMenu/Content/ItemView/Viewport/Content").Children();
    // The screen must agree with the refusals: exactly one card of this shop says that the limit
    // is reached.
    EXPECT_EQ(std::ranges::count_if(cards, [](const GameObject* card) { return card->Need<Text>("ConverTip").GetText() == "达到兑换上限"; }), 1);
}

// The steps in which a purchase is shown to bring the prizes nearer.
TEST(AccruingSteps, ReplayWhatWaitsThenWhatWasReachedThenWhatIsNext) {
    // The tiers lie at 6, 30 and 68 and hold 1, 2 and 1 rewards, so the stretches between them are
    // 6, 24 and 38 long and their rewards start at 0, 1 and 3.
    const std::vector<RewardTier> tiers{{6, "1", "", 1, {RewardItem("1#1_1#1")}}, {30, "2", "", 2, {RewardItem("1#1_1#1"), RewardItem("1#1_2#1")}}, {68, "3", "", 3, {RewardItem("1#1_4#1")}}};
    using Step = AccruingProcessShowConfig;
    const auto kinds = [&](const char* record, int paid) {
        std::string text;
        // Writes each step as kind:from-to/length@first reward, so that a whole sequence can be
        // compared as one text.
        for (const Step& step : AccruingSteps(tiers, AccruingAmountsData(record), paid)) text += std::to_string(step.showType) + ":" + std::to_string(step.old_Progress) + "-" + std::to_string(step.now_Progress) + "/" + std::to_string(step.max_Progress) + "@" + std::to_string(step.rwdStart) + " ";
        return text;
    };
    // From 0 to 12: the first tier fills up, then 12 - 6 = 6 of the 24 to the second are done.
    EXPECT_EQ(kinds("12#0", 12), "2:0-6/6@0 1:0-6/24@1 ");
    // From 6 to 36: the first tier was reached before but still waits, so it is replayed as kind
    // 0. The second fills up, and 6 of 38 remain as the start of the third.
    EXPECT_EQ(kinds("36#0", 30), "0:0-6/6@0 2:0-24/24@1 1:0-6/38@3 ");
    // From 30 to 98 with two tiers already taken. Their rewards no longer count, so the third
    // tier's begin at 0, and a closing step follows as no further tier exists.
    EXPECT_EQ(kinds("98#2", 68), "2:0-38/38@0 4:1-1/1@0 ");
    EXPECT_EQ(kinds("98#3", 0), "");
}
