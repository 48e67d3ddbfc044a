// The store: what is for sale and for whom, what each purchase brings, the cards' days, and the prizes for all that was ever paid. How often
// something was bought lies in the snapshot's own records: "2#405-A7#3".
//
// Goods for money are handed over by the order service, in the same way as those without.
#include <algorithm>
#include <optional>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Files.h"
#include "engine/Random.h"
#include "game/items/Item.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/store/StoreLoader.h"
#include "game/store/StorePlayerData.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// Negative results say why nothing was sold, and 1 is success. Some requests below use local codes
// instead, so -3 is unknown for a single good but "all owned" for a suit. HandOverPaid treats
// closed apart from the others: what is closed is still handed over once it is paid.
constexpr int refused = -1, tooPoor = -2, unknown = -3, atLimit = -4, closed = -5;

const StoreLoader& Store() { return Table<StoreLoader>(); }
Json& Mine(Json& pages) { return pages.at("2").at("storePlayerData"); }

// --- how often ---

std::string CountId(const BaseShopItemDataRef& item) {   // gifts of an activity are counted for it alone
    const auto* gift = dynamic_cast<const LimitShopItemDataRef*>(&item);
    // A gift without a running activity falls back to its plain id, so its purchases then share
    // one count.
    const auto* running = gift ? gift->GetEnableSubActivity() : nullptr;
    // "2#405" with the activity "A7" gives "2#405-A7#". The closing # keeps prefixes exact:
    // "2#40#" doesn't match the record "2#405#3".
    return item.FullId() + (running ? "-" + running->activityId : "") + "#";
}
int Bought(const Json& pages, const BaseShopItemDataRef& item) {
    const std::string id = CountId(item);
    // The number follows directly on the id, so the text from id.size() on is the count. What was
    // never bought has no record and gives 0.
    for (const Json& record : pages["2"]["storePlayerData"]["giftBuyCount"])
        if (record.str().starts_with(id)) return std::atoi(record.str().c_str() + id.size());
    return 0;
}
void Count(Json& pages, const BaseShopItemDataRef& item) {
    // The old count has to be read before its record is erased: "2#405-A7#3" becomes "2#405-A7#4".
    // Erasing by the id without its number keeps one record per id.
    const std::string id = CountId(item), record = id + std::to_string(Bought(pages, item) + 1);
    auto& records = Mine(pages).at("giftBuyCount").items();
    std::erase_if(records, [&id](const Json& known) { return known.str().starts_with(id); });
    records.push_back(record);
}

// What was ordered before counts began anew counts for nobody's limit any more.
bool CountsNow(const BaseShopItemDataRef& item, std::int64_t ordered) {
    // An end of 0 means that the limit isn't renewed, and such an order counts whenever it is
    // paid. With a daily limit, an order of yesterday that is paid today no longer counts.
    const std::int64_t end = NextRefresh(item.GetRefreshType(), ordered);
    return end == 0 || GameServer::Now() < end;
}

// --- the cards: "1#28#0", made from "dates": the day on which each "end"s, and the one of its last "gift" ---

SubscribeData CardOf(const Json& pages, SubscribeType type) {
    for (const Json& record : pages["2"]["storePlayerData"]["subscribeData"])
        if (const SubscribeData card(record.str()); card.subscribeType == type) return card;
    // A card that was never bought reads as one with no days and no gift taken, so callers need no
    // case for a missing record.
    return SubscribeData(std::to_string(static_cast<int>(type)) + "#0#0");
}
Json& DatesOf(Json& pages, SubscribeType type) { return pages.at("dates").at("cards").at(std::to_string(static_cast<int>(type))); }
// Replaces the card's record, so that there is one for each type, and returns its text for the
// reply. Type 1 with 28 days and today's gift still to come is "1#28#0".
std::string SetCard(Json& pages, const SubscribeData& card) {
    const std::string id = std::to_string(static_cast<int>(card.subscribeType)) + "#", record = id + std::to_string(card.leftSubscribeDay) + (card.isGetRwd ? "#1" : "#0");
    auto& cards = Mine(pages).at("subscribeData").items();
    std::erase_if(cards, [&id](const Json& known) { return known.str().starts_with(id); });
    cards.push_back(record);
    return record;
}

// --- the days' series of gifts: "start#days with a purchase#prize taken#bought today" ---

std::array<std::int64_t, 4> Series(const Json& pages) {
    // Fields that the text lacks stay 0, and more than four are ignored. The indexes used below
    // are 0 for the start, 1 for the days, 2 for the prize and 3 for today's purchase.
    std::array<std::int64_t, 4> series{};
    const std::vector<std::string> fields = MyStringUtil::Split(pages["2"]["storePlayerData"]["limitData"].str(), '#');
    for (std::size_t i = 0; i < std::min(series.size(), fields.size()); ++i) series[i] = std::atoll(fields[i].c_str());
    return series;
}
void SetSeries(Json& pages, const std::array<std::int64_t, 4>& series) {
    std::string text;
    for (const std::int64_t field : series) text += (text.empty() ? "" : "#") + std::to_string(field);
    Mine(pages).set("limitData", text);
}

// --- what is sold, and what it brings ---

std::vector<RewardItem> MissingPieces(const Json& pages, const FurnShopItemDataRef& set) {
    // A piece is missing when the player owns none of it. CanSell, GoodsOf and BuyRestOfSet all
    // ask here, so they agree on what is left of a set.
    std::vector<RewardItem> missing;
    std::ranges::copy_if(set.rwdList, std::back_inserter(missing), [&pages](const RewardItem& piece) { return Owned(pages, piece.rewardItemID) == 0; });
    return missing;
}
// Must run before Count, because a pack's first purchase is recognised by a count of 0. For a set
// it draws at random, so a second call may bring another piece: HandOver calls it once and uses
// that list for both the trade and the reply.
std::vector<RewardItem> GoodsOf(GameServer& game, const Json& pages, const BaseShopItemDataRef& item, std::int64_t ordered) {
    std::vector<RewardItem> goods = item.GetRwdList();
    const auto add = [&goods](const std::vector<RewardItem>& more) { goods.insert(goods.end(), more.begin(), more.end()); };
    if (const auto* pack = dynamic_cast<const PackShopItemDataRef*>(&item)) {
        add({pack->GetMainGood()});
        add(Bought(pages, item) == 0 ? pack->firstRwdList : pack->othersRwdList);
    } else if (const auto* set = dynamic_cast<const FurnShopItemDataRef*>(&item)) {
        const std::vector<RewardItem> missing = MissingPieces(pages, *set);
        // One of the missing pieces is drawn, so a set never brings a piece that is already there.
        // At least one must be missing, since at throws on an empty list.
        add({missing.at(Random::Range(0, static_cast<int>(missing.size())))});
    } else if (const auto* card = dynamic_cast<const SubscribeShopItemDataRef*>(&item)) {
        add(card->firstRwdList);
        // The time runs from the account's beginning, and the moment of the order decides, not
        // that of the payment. With a start at 1000 and a time of 600, an order at 1599 still
        // brings these gifts and one at 1600 doesn't. A negative time has no end.
        const std::int64_t started = game.Account(game.Asking())->at("since").i64();
        if (card->tmLmtRwdTime < 0 || ordered < started + card->tmLmtRwdTime) add(card->tmLmtRwdList);
    }
    return Fitting(pages, goods, item.WorthOfOwned());
}

// Gives 1 or the reason against a sale. Ownership is asked before the sale's time, because
// HandOverPaid gives goods that are closed but turns atLimit into crystals.
int CanSell(const Json& pages, const BaseShopItemDataRef& item, std::int64_t ordered = GameServer::Now()) {
    if (item.IsAllOwned(HolderOf(pages))) return atLimit;
    const auto* gift = dynamic_cast<const LimitShopItemDataRef*>(&item);
    // Gifts of the days' series close together, once LimitGiftStayTime has passed since the
    // series' start, even if they are on sale by themselves.
    if (!item.IsOnSale() || (gift && gift->continuous && Series(pages)[0] + StorePlayerData::LimitGiftStayTime <= GameServer::Now())) return closed;
    // A maximum of 0 is no limit. An order from before the last renewal isn't held to the present
    // count: with one a day, yesterday's order passes although today's was bought already.
    if (item.GetMaxBuyCount() > 0 && CountsNow(item, ordered) && Bought(pages, item) >= item.GetMaxBuyCount()) return atLimit;
    const auto* card = dynamic_cast<const SubscribeShopItemDataRef*>(&item);
    // The whole purchase has to fit under maxDay. If that were 180 and a card added 30 days, 150
    // days left would just fit and 151 would not.
    if (card && CardOf(pages, card->subscribeType).leftSubscribeDay + card->addDay > card->maxDay) return atLimit;
    const auto* set = dynamic_cast<const FurnShopItemDataRef*>(&item);
    return set && MissingPieces(pages, *set).empty() ? atLimit : 1;
}
void TellSale(const Json& pages, const BaseShopItemInfo& item, const std::vector<RewardItem>& goods, Json& reply) {
    // The chosen name is the key both in the snapshot and in the reply. Callers change the records
    // first, so that the client gets the new state.
    const char* records = dynamic_cast<const TimeGift*>(&item) ? "timeGift" : dynamic_cast<const SubscribeShopItemDataRef*>(&item) ? "subscribeData" : "giftBuyCount";
    reply.set("rwdList", RewardTexts(goods)).set(records, pages["2"]["storePlayerData"][records]);
}

// Hands over one purchase that was already checked. The goods are chosen before the count rises,
// and the records change after the trade has succeeded, so a failed trade leaves counts, cards and
// series as they were. Paid orders come with an empty price.
int HandOver(GameServer& game, Json& pages, const BaseShopItemDataRef& item, const Goods& price, std::int64_t ordered, Json& reply) {
    const std::vector<RewardItem> goods = GoodsOf(game, pages, item, ordered);
    if (goods.empty()) return refused;             // its last variant has ended since
    // Without a price, a failure can't be for lack of means, hence the two answers.
    if (!Trade(game, pages, price, goods)) return price.empty() ? refused : tooPoor;
    if (CountsNow(item, ordered)) Count(pages, item);
    if (const auto* card = dynamic_cast<const SubscribeShopItemDataRef*>(&item)) {
        SubscribeData days = CardOf(pages, card->subscribeType);
        constexpr int month = 1, year = 2, daysOfYear = 360;
        // Has to look at the days before the new ones are added. A month bought while a year's
        // card still runs keeps the year's look; with no days left it changes to the month's.
        if (card->addDay >= daysOfYear || days.leftSubscribeDay < 1) pages.set("card", card->addDay >= daysOfYear ? year : month);  // how the player's own card looks
        // A card that had run out starts with its gift untaken. One that still runs keeps the
        // mark, so that adding days brings no second gift on the same day.
        days.isGetRwd &= days.leftSubscribeDay > 0;
        days.leftSubscribeDay += card->addDay;
        // The end is counted from the start of today: 30 days bought today leave 29 tomorrow.
        // Without a known date it stays 0, and CountDays sets it as soon as there is one.
        DatesOf(pages, card->subscribeType).set("end", GameServer::KnowsDate() ? DateUtils::GetDayStart(GameServer::Now()) + days.leftSubscribeDay * DateUtils::Day : 0);
        SetCard(pages, days);
    }
    // A day counts once for the series, however much is bought. The first purchase takes it from 2
    // days to 3 and sets the mark, the next one finds the mark, and BeginDay clears it.
    if (auto series = Series(pages); Store().IsShopItemForContinousBuyCount(item.id) && !series[3]) {
        ++series[1];
        series[3] = 1;
        SetSeries(pages, series);
    }
    TellSale(pages, item, goods, reply);
    return 1;
}
// A time gift has no price here: BuyFree lets through those without one, and HandOverPaid comes
// after the payment. It is noted as used after the trade, so that a refused one can still be
// taken.
int HandOver(GameServer& game, Json& pages, const TimeGift& gift, Json& reply) {
    const Goods goods = Fitting(pages, gift.rewardList);
    if (!Trade(game, pages, {}, goods)) return refused;
    Mine(pages).at("timeGift").push(gift.refId);
    TellSale(pages, gift, goods, reply);
    return 1;
}
// A time gift can be had once. Its refId in the list is the whole record, without a count.
bool IsUsed(const Json& pages, const TimeGift& gift) {
    const Json& used = pages["2"]["storePlayerData"]["timeGift"];
    return std::find(used.begin(), used.end(), Json(gift.refId)) != used.end();
}

// --- without money ---

int BuyFree(GameServer& game, Json& pages, const std::string& id, Json& reply) {
    const std::string product = StoreProductId(id);
    reply.set("itemID", product).set("createTime", GameServer::Now());
    // Time gifts are looked for before the other goods. What costs money is unknown to this
    // request, whichever kind it is.
    if (const TimeGift* gift = Store().GetTimeGift(product)) return gift->GetYuan() > 0 ? unknown : IsUsed(pages, *gift) ? atLimit : HandOver(game, pages, *gift, reply);
    const ShopItemPtr item = Store().FindShopItem(product);
    if (!item || item->GetYuan() > 0) return unknown;
    // The same check as for paid goods, but here closed ends the purchase, since nothing has been
    // paid yet.
    const int state = CanSell(pages, *item);
    return state == 1 ? HandOver(game, pages, *item, item->GetCostItem(), GameServer::Now(), reply) : state;
}

// For the game's own money: all of it must find room.
int BuyItems(GameServer& game, Json& pages, const std::string& id, int count, Json& reply) {
    const std::vector<std::string> parts = MyStringUtil::SplitByFirst(id, "#");
    // The number before the # is an offset to the shop pages from 300 on: "4#17" is the good "17"
    // on page 304.
    const auto page = static_cast<ShopPageDataType>(300 + std::atoi(parts[0].c_str()));
    const auto good = std::dynamic_pointer_cast<const ItemShopItemDataRef>(Store().GetBaseShopItem(page, parts.back()));
    if (!good || count < 1 || count > 99) return unknown;
    // A copy, because the amounts are multiplied below and the table has to keep those of a single
    // purchase.
    std::vector<RewardItem> goods = good->rwdList;
    for (RewardItem& reward : goods) {
        // A cookbook is sold singly. Its amount isn't multiplied, so a larger count would be paid
        // for without bringing more.
        if (reward.rewardType == RewardType::CookBook && count > 1) return atLimit;
        if (reward.rewardType != RewardType::Item) continue;
        // The room is asked for the whole amount: a good of 5 pieces bought 3 times needs room for
        // 15. This happens before anything is paid.
        reward.rewardItemNum *= count;
        if (!HasRoom(pages, {reward})) return atLimit;
    }
    RewardItem price = good->GetPrice();
    price.rewardItemNum *= count;
    // Asked separately because Trade tells only that it failed, not why. After this check a
    // failure is answered with refused.
    if (Owned(pages, price.rewardItemID) < price.rewardItemNum) return tooPoor;
    if (!Trade(game, pages, std::vector{price}, goods)) return refused;
    reply.set("rwdList", RewardTexts(goods));
    return 1;
}
int BuyRestOfSet(GameServer& game, Json& pages, const std::string& id, Json& reply) {
    const auto set = Store().GetShopItem<FurnShopItemDataRef>(id);
    if (!set) return unknown;
    const std::vector<RewardItem> missing = MissingPieces(pages, *set);
    if (missing.empty()) return atLimit;
    // The price grows with what is missing: 3 pieces at 60 crystals each would cost 180. All of
    // them come in one trade, and the set's purchase count stays as it is.
    if (!Trade(game, pages, {Const::CrystalId, set->crystal * static_cast<int>(missing.size())}, missing)) return tooPoor;
    reply.set("itemID", id).set("rwdList", RewardTexts(missing));
    return 1;
}
int BuySuit(GameServer& game, Json& pages, const Json& request, Json& reply) {  // of the furniture lottery: "3#1"
    constexpr int allOwned = -3;
    const std::vector<std::string> order = MyStringUtil::SplitByFirst(request["shopList"][0].str(), "#");
    const auto sale = Store().GetFurnStoreList().find(std::atoi(order[0].c_str()));
    // The order of the conditions matters: the sale has to be found before it is asked whether it
    // is open. After the # this request accepts nothing but "1".
    if (sale == Store().GetFurnStoreList().end() || !sale->second.IsOpen(GameServer::Now()) || order.back() != "1") return refused;
    const FurnStoreGood& good = sale->second;
    std::vector<RewardItem> missing;
    for (const std::string& piece : ItemPlayerData::GetDecoSuit(good.suitId))
        if (Owned(pages, piece) == 0) missing.emplace_back(RewardType::Item, piece, 1);
    if (missing.empty()) return allOwned;
    // The price depends on how many pieces are missing, so owned ones lower the number it is made
    // from. It is paid in the item whose id is "2_" and the price's type.
    if (!Trade(game, pages, {"2_" + std::to_string(static_cast<int>(good.price.type)), good.PriceOf(missing.size())}, missing)) return tooPoor;
    // The answer names the suit, while the request named the sale.
    reply.at("shopList").push(std::to_string(good.suitId) + "#1");
    return 1;
}

// --- what comes by itself ---

int TakeCardReward(GameServer& game, Json& pages, SubscribeType type, Json& reply) {
    SubscribeData card = CardOf(pages, type);
    const auto product = Store().GetShopItem<SubscribeShopItemDataRef>(Mine(pages)["isOldRwd"].i32() ? "1" : "3");
    // The trade stands last, so nothing is given unless all other conditions hold. Any card's gift
    // also needs days left on the BaseMonth card.
    if (card.leftSubscribeDay < 1 || card.isGetRwd || CardOf(pages, SubscribeType::BaseMonth).leftSubscribeDay < 1 || !Trade(game, pages, {}, product->rewardList)) return refused;
    card.isGetRwd = true;
    // The day is noted beside the mark, so that CountDays still knows of today's gift after the
    // date has jumped away and come back.
    DatesOf(pages, type).set("gift", DateUtils::GetDayStart(GameServer::Now()));
    reply.set("subscribeData", SetCard(pages, card)).set("rwdList", RewardTexts(product->rewardList));
    return 1;
}
// Read from the shipped file on each call. TakeSeriesPrize and BeginDay both use it, so a prize
// that is sent later is the same as one that was fetched.
Goods SeriesPrize() { return Json::parse(Files::ReadShipped("local/services.json").value_or("{}"))["continuous"]; }
int TakeSeriesPrize(GameServer& game, Json& pages, Json& reply) {
    constexpr int taken = -3, tooFewDays = -2;
    auto series = Series(pages);
    // A prize already taken is told apart from too few days, and asked first.
    if (series[2]) return taken;
    if (series[1] < StorePlayerData::LimitGiftReqDay) return tooFewDays;
    series[2] = 1;
    SetSeries(pages, series);
    return Award(game, pages, SeriesPrize(), reply.at("rwdList")) ? 1 : refused;
}
int TakePrizes(GameServer& game, Json& pages, Json& reply) {
    const AccruingAmountsData paid(Mine(pages)["accruingAmounts"].str());
    std::vector<RewardItem> prizes;
    int reached = paid.currentIndex;
    for (const RewardTier& tier : Store().GetAccruingAmounsData()) {
        // Gives all tiers above the last one taken whose need is met. With "100#1" and tiers 2, 3
        // and 4 that need 60, 100 and 200, tiers 2 and 3 come together and the record becomes
        // "100#3".
        if (tier.index <= paid.currentIndex || tier.need > paid.accruing) continue;
        reached = tier.index;
        prizes.insert(prizes.end(), tier.rewardList.begin(), tier.rewardList.end());
    }
    // An unchanged index means that no new tier was reached, and then nothing is awarded. The
    // index is written after the award, so a refusal leaves the tiers open.
    if (reached == paid.currentIndex || !Award(game, pages, prizes, reply.at("rwdList"))) return refused;
    Mine(pages).set("accruingAmounts", std::to_string(paid.accruing) + "#" + std::to_string(reached));
    reply.set("currentRewardIndex", reached);
    return 1;
}

// A wrong date comes and goes: it takes no day away, and brings no second gift. A card that was bought without a date begins with the first one.
void CountDays(Json& pages, SubscribeType type, const NewDay& day) {
    SubscribeData card = CardOf(pages, type);
    Json& dates = DatesOf(pages, type);
    const std::int64_t today = DateUtils::GetDayStart(day.now);
    const int gone = dates.has("end") ? 0 : std::max(day.passed, 0);  // of an account from before ends were noted
    // Turns days left into a fixed end once the date is known. In an old account with 10 days
    // left, of which 2 passed since, the end lies 8 days from today.
    if (dates["end"].i64() == 0 && card.leftSubscribeDay > 0 && GameServer::KnowsDate()) dates.set("end", today + std::int64_t{card.leftSubscribeDay - gone} * DateUtils::Day);
    // With an end, the days are worked out anew each time instead of being counted down, so a date
    // that goes back gives them back. A past end gives 0; without an end the recorded number
    // stays.
    const int left = dates["end"].i64() == 0 ? card.leftSubscribeDay : static_cast<int>(std::max<std::int64_t>(dates["end"].i64() - today, 0) / DateUtils::Day);
    // Without a card no record is made. A card that ends just now goes on, so that its 0 is
    // written.
    if (left == 0 && card.leftSubscribeDay == 0) return;
    card.leftSubscribeDay = left;
    // The gift counts as taken if it was noted for today, or if no day has passed since it was
    // marked. The second part holds when the date goes back.
    card.isGetRwd = dates["gift"].i64() == today || (day.passed < 1 && card.isGetRwd);
    SetCard(pages, card);
}
// Counts of another day, week or month wait in "dates" with its end: a date that is put right finds them again.
void CountAnew(Json& pages, std::int64_t last, std::int64_t now) {
    constexpr std::size_t most = 99;
    // Gives the end of the period in which the time lies, for the item of this record:
    // "2#405-A7#3" leads to item "405". Goods that aren't found give 0 for any time, so their
    // records stay where they are.
    const auto endOf = [](const Json& record, std::int64_t time) {
        const std::vector<std::string> fields = MyStringUtil::Split(record.str(), '#');
        const ShopItemPtr item = fields.size() > 1 ? Store().FindShopItem(MyStringUtil::SplitByFirst(fields[1], "-")[0]) : nullptr;
        return item ? NextRefresh(item->GetRefreshType(), time) : 0;
    };
    Json &records = Mine(pages).at("giftBuyCount"), &others = pages.at("dates").at("gifts");
    std::vector<Json> all = others.isArray() ? others.items() : std::vector<Json>();
    // Present counts belong to the period of the last day, so they get its end, not today's. They
    // are put behind the waiting ones, which lets the limit below drop the oldest from the front.
    for (const Json& record : records) all.push_back(Json::array({record, endOf(record, last)}));
    if (all.size() > most) all.erase(all.begin(), all.end() - most);
    records = others = Json::array();
    for (const Json& entry : all) {
        // A daily count of Monday carries Tuesday's start as its end. On Tuesday the current end
        // is Wednesday's start, so it waits; if the date returns to Monday, the ends match and it
        // counts again.
        if (entry[1].i64() == endOf(entry[0], now)) records.push(entry[0]);
        else others.push(entry);
    }
}
void BeginDay(GameServer& game, Json& pages, const NewDay& day) {
    const auto [now, passed] = day;
    // The start of the day for which the snapshot was last made ready. CountAnew needs it to know
    // the period of the present counts.
    const std::int64_t last = DateUtils::GetDayStart(now) - passed * DateUtils::Day;
    const auto& sales = Store().GetFurnStoreList();
    const auto sale = std::ranges::find_if(sales, [&day](const auto& entry) { return entry.second.IsOpen(day.now); });
    Mine(pages).set("activityId", sale == sales.end() ? "" : std::to_string(sale->first));
    for (const SubscribeType type : {SubscribeType::BaseMonth, SubscribeType::SuperMonth}) CountDays(pages, type, day);
    CountAnew(pages, last, now);
    // Cards and counts are worked out above even when the date stands still or goes back. The
    // series moves only when a day has passed.
    if (passed < 1) return;
    auto series = Series(pages);
    series[3] = 0;
    if (DateUtils::GetDayStart(now) >= DateUtils::GetDayStart(series[0] + StorePlayerData::LimitGiftReStarTime)) {
        // A prize that was earned but not fetched is sent before the new series wipes its marks.
        if (series[1] >= StorePlayerData::LimitGiftReqDay && !series[2]) SendRest(game, pages, "七日好礼", SeriesPrize());
        series = {DateUtils::GetDayStart(now), 0, 0, 0};
    }
    SetSeries(pages, series);
}
}  // namespace

// --- for the order service ---

namespace {
// A gift of the season stays the one that was ordered, however late it is paid.
std::optional<LimitShopItemDataRef> AsOrdered(const BaseShopItemInfo* item, std::int64_t ordered) {
    const auto* gift = dynamic_cast<const LimitShopItemDataRef*>(item);
    // For everything else the caller keeps the table's own item.
    if (!gift || !gift->IsSubActivityGift()) return std::nullopt;
    LimitShopItemDataRef known = *gift;
    // Keeps the seasons that ran at the time of the order; an end of 0 is none. An order at 500
    // keeps a season from 400 to 600 and drops one that begins at 550.
    std::erase_if(known.subActivities, [ordered](const LimitGiftSubActivityConfig& season) { return season.Start() > ordered || (season.End() && season.End() < ordered); });
    // Clears the times of the seasons that are left. The assignment reaches only the
    // BaseTimeChecker part, so what the config adds to it stays. All this happens to the copy, not
    // to the table.
    for (BaseTimeChecker& season : known.subActivities) season = {};
    return known;
}
int CanSellForMoney(const Json& pages, const BaseShopItemInfo* item, std::int64_t ordered) {
    // A missing item ends here, so the lines below, and HandOverPaid when it hands over, can rely
    // on there being one.
    if (!item || item->GetYuan() < 1) return unknown;
    if (const auto* gift = dynamic_cast<const TimeGift*>(item)) return IsUsed(pages, *gift) ? atLimit : 1;
    return CanSell(pages, dynamic_cast<const BaseShopItemDataRef&>(*item), ordered);
}
}  // namespace

int CanSellForMoney(const Json& pages, const std::string& product) { return CanSellForMoney(pages, Store().GetBaseShopItem(product), GameServer::Now()); }

// What was paid is given, also when its time is over by now. What the player can't have any more comes back as crystals for that money.
void HandOverPaid(GameServer& game, Json& pages, const std::string& product, int yuan, std::int64_t ordered, Json& reply) {
    const BaseShopItemInfo* item = Store().GetBaseShopItem(product);
    const std::optional<LimitShopItemDataRef> seasonal = AsOrdered(item, ordered);
    // The pointer now leads into seasonal, which has to live as long as item is used.
    if (seasonal) item = &*seasonal;
    const auto* gift = dynamic_cast<const TimeGift*>(item);
    const int state = CanSellForMoney(pages, item, ordered);
    // The reply carries the type that the client's own request for such goods would have, as they
    // are registered below. An unknown product without "_" gets 1212.
    reply.set("type", product.find('_') != std::string::npos ? 1241 : dynamic_cast<const SubscribeShopItemDataRef*>(item) ? 1213 : 1212).set("itemID", product);
    const bool given = (state == 1 || state == closed) && (gift ? HandOver(game, pages, *gift, reply) : HandOver(game, pages, dynamic_cast<const BaseShopItemDataRef&>(*item), {}, ordered, reply)) == 1;
    if (!given) {
        // The crystals follow the money paid, not the goods: at 10 a yuan, 6 yuan would bring 60.
        const std::vector<RewardItem> back{{RewardType::Item, Const::CrystalId, yuan * crystalsAYuan}};
        // Neither goods nor crystals could be given, so the order must not pass for done.
        if (!Trade(game, pages, {}, back)) throw std::runtime_error("the order " + product + " can't be given back");
        if (item) TellSale(pages, *item, back, reply);
        else reply.set("rwdList", RewardTexts(back));
    }
    // The money counts for the prizes whether goods or crystals were given. Only the sum changes;
    // the index moves when TakePrizes hands the prizes out.
    const AccruingAmountsData paid(Mine(pages)["accruingAmounts"].str());
    Mine(pages).set("accruingAmounts", std::to_string(paid.accruing + yuan) + "#" + std::to_string(paid.currentIndex));
}

void InstallStoreHandlers(GameServer& game) {
    game.newDay.push_back([&game](Json& pages, const NewDay& day) { BeginDay(game, pages, day); });
    GameServer::On(1201, [&game](Json& pages, const Json& request, Json& reply) { return BuySuit(game, pages, request, reply); });
    GameServer::On(1202, [&game](Json& pages, const Json& request, Json& reply) { return BuyRestOfSet(game, pages, request["itemID"].str(), reply); });
    GameServer::On(1210, [](Json& pages, const Json& request, Json& reply) {
        for (const Json& asked : request["itemList"])
            if (const ShopItemPtr item = Store().FindShopItem(MyStringUtil::SplitByFirst(asked.str(), "#").back())) reply.at("countList").push(CountId(*item) + std::to_string(Bought(pages, *item)));
        // Items that aren't found add nothing to the list, so a shorter list shows that at least
        // one was unknown.
        return reply["countList"].size() == request["itemList"].size() ? 1 : unknown;
    }, false);
    GameServer::On(1211, [&game](Json& pages, const Json& request, Json& reply) { return BuyItems(game, pages, request["itemID"].str(), request["buyCount"].i32(), reply); });
    // The three types differ for the client; BuyFree finds the kind of goods by the id.
    for (const int type : {1212, 1213, 1241}) GameServer::On(type, [&game](Json& pages, const Json& request, Json& reply) { return BuyFree(game, pages, request["itemID"].str(), reply); });
    GameServer::On(1214, [&game](Json& pages, const Json& request, Json& reply) { return TakeCardReward(game, pages, static_cast<SubscribeType>(request["subScribeType"].i32()), reply); });
    GameServer::On(1221, [&game](Json& pages, const Json&, Json& reply) { return TakeSeriesPrize(game, pages, reply); });
    GameServer::On(1252, [&game](Json& pages, const Json&, Json& reply) { return TakePrizes(game, pages, reply); });
}
