// What the hall sells while the player is away, and how its money is written down.
#include <algorithm>
#include <numeric>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "engine/Preferences.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/ShoppingManager.h"
#include "game/guests/ShoppingPlayerData.h"
#include "lib/Log.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
// Upper limit for one lot in DealShoppingCatBuyItem. Smaller lots spread the sales more evenly
// over the goods but need more draws: 25 buyers with ample stock make lots of 10, 10 and 5.
constexpr int eachDealNum = 10;
// In seconds, compared with the time away plus what was carried over from earlier.
constexpr std::int64_t NeedShowOfflineBenefitsMenuTime = 60;
constexpr const char* openDeals = "Player_Prefs_Key_OpenDeals";


Json TextsOf(const std::vector<LocalDropItemData>& coins) {
    Json texts = Json::array();
    for (const LocalDropItemData& coin : coins) texts.push(coin.ToString());
    return texts;
}
std::vector<LocalDropItemData> CoinsOf(const Json& texts) {
    std::vector<LocalDropItemData> coins;
    for (const Json& text : texts) {
        try {
            coins.push_back(LocalDropItemData::Of(text.str()));
        } catch (const std::exception& error) {  // damaged: it costs only itself
            Log::Warning(std::string("ShoppingManager: ") + error.what());
        }
    }
    return coins;
}
Json WriteCounts(const ShoppingManager::Counts& counts) {
    Json goods = Json::object();
    for (const auto& [item, count] : counts) goods.set(item, count);
    return goods;
}
Json WriteDeal(int key, const Deal& deal) {
    return Json::object({{"key", key}, {"goods", WriteCounts(deal.goods)}, {"gold", deal.gold}, {"tips", TextsOf(deal.tips)}, {"costs", TextsOf(deal.costs)}});
}
// The key is not part of the Deal, so ReadTrade takes it from the same JSON itself.
Deal ReadDeal(const Json& saved) {
    Deal deal{{}, saved["gold"].i32(), CoinsOf(saved["tips"]), CoinsOf(saved["costs"])};
    for (const auto& [item, count] : saved["goods"].members()) deal.goods.Set(std::string(item), count.i32());
    return deal;
}
}  // namespace

// --- away ---

// The day on which the player left may have had other guests.
void ShoppingManager::CheckOffLineTime(std::int64_t elapsed) {
    // Reading the old time and moving the clock to now happen in one step, so the same stretch is
    // not counted by a second check.
    const std::int64_t now = GameTimeManager::Now(), left = std::exchange(Data<ShoppingPlayerData>().lastCreateshoppingTime, now);
    // Only what is left of GetMaxOfflineTime counts, and usedOfflineTime may already exceed it,
    // hence the floor at 0. The counted time is then cut at the end of the day of leaving: 36000
    // seconds away with 7200 left of that day give 7200 for the first mix and 28800 for today's.
    const std::int64_t counted = std::min(elapsed, std::max<std::int64_t>(0, GetMaxOfflineTime - usedOfflineTime)), lastDay = std::min(counted, DateUtils::GetTheDayLeftTime(left));
    // The whole time is kept, not the counted part; the menu and its threshold work with this one.
    offlineTime = elapsed;
    const auto& days = Data<DailyEventPlayerData>();
    const CustomerMix& then = DateUtils::IsToday(left) ? days.today : days.last;
    for (const auto& [mix, time, seconds] : {std::tuple{&then, left, lastDay}, std::tuple{&days.today, now, counted - lastDay}}) {
        OfflineShoppingTimeCheck(time, seconds, *mix);
        OfflineTipTimeCheck(time, seconds, mix->selectAtk, mix->selectAtkVal);
    }
    // Settling comes before the save, so the record shows the tallies as they stand afterwards:
    // taken out if they were paid at once, still full if they wait for the menu.
    SettleOfflineBenefits();
    SaveTrade();                                // first: the server takes these hours for paid
    Data<ShoppingPlayerData>().ReqSubmitShoppingData(this);
}

// Turns a stretch of time into buyers without simulating guests. One guest comes per creation
// interval, and the buying chance is the average of both customer groups weighted by mainPercent.
// With 100 guests, a share of 0.75 and chances of 0.5 and 0.25, that is 0.4375, so 43 buyers after
// truncation.
void ShoppingManager::OfflineShoppingTimeCheck(std::int64_t time, std::int64_t seconds, const CustomerMix& guestsOfDay) {
    if (GetAllLeftItemAmount() < 1) return;
    const int guests = static_cast<int>(static_cast<float>(seconds) / _Float_ShoppingCatCreateTime());
    const float share = guestsOfDay.mainPercent;
    const int buyers = static_cast<int>((GetBuyPercent(guestsOfDay.mainCustom) * share + GetBuyPercent(guestsOfDay.subCustom) * (1 - share)) * static_cast<float>(guests));
    int rest = buyers, types = 0;
    const OrderedMap<int, float> mix = guestsOfDay.GetCustomTypePercent();
    for (const auto& [type, percent] : mix) {
        // The last type takes whatever remains, so rounding down loses nobody: 10 buyers in three
        // equal parts become 3, 3 and 4.
        const int of = ++types == static_cast<int>(mix.Size()) ? rest : static_cast<int>(percent * static_cast<float>(buyers));
        DealShoppingCatBuyItem(type, of, time);
        rest -= of;
    }
}
// Sells by weighted draws, one lot at a time, until every buyer is served or no good is left to
// draw. Buyers who remain then go without.
void ShoppingManager::DealShoppingCatBuyItem(int customType, int buyers, std::int64_t time) {
    constexpr float usualWeight = 50;
    const CustomData* guest = CustomLoader::Find(customType);
    // Keyed by item, so a good that lies in two places has no double chance. An unknown guest type
    // gives all goods the usual weight.
    OrderedMap<std::string, float> weights;
    for (const std::string& item : Data<CustomPlayerData>().shoppingSelectItemList)
        if (!item.empty() && GetLeftItemAmount(item) > 0) weights.Set(item, guest && guest->IsLikeItem(item) ? guest->shoppingPowDic.At(item).weight : usualWeight);
    while (buyers > 0 && !weights.Empty()) {
        const auto item = CommonUtils::GetRandomDataFromWeightList(weights);
        if (!item) return;
        // One buyer takes one unit. With 12 buyers and 7 in stock the lot is 7, and the other 5
        // buyers go into the next draw.
        const int count = std::min({GetLeftItemAmount(*item), eachDealNum, buyers});
        // Buyers and lot limit are both above 0 here, so only the stock can cause this. The good
        // must leave the draw, or it could be drawn again and again without serving anyone.
        if (count < 1) {
            weights.Erase(*item);
            continue;
        }
        // Each unit added to the tally goes with a PreOrderItem, as in Owe. Whoever changes one
        // must keep the other in step.
        PreOrderItem(*item, count);
        offlineBenefit_Sale += GetBaseCost(customType, *item) * count;
        offlineRemoveItemAmountDic[*item] += count;
        BuyItem(customType, *item, time, count);
        buyers -= count;
    }
}
void ShoppingManager::OfflineTipTimeCheck(std::int64_t time, std::int64_t seconds, int attribute, int required) {
    const TipRate tips = GetTipRatePercent(attribute, required, Waiters());
    const int guests = static_cast<int>(static_cast<float>(seconds) / _Float_ShoppingCatCreateTime());
    // Truncated, then capped by the tips still allowed: a rate of 0.25 on 100 guests gives 25, but
    // only 20 if GetTipLeft says 20.
    const int count = std::min(static_cast<int>(tips.rate * static_cast<float>(guests)), GetTipLeft());
    OrderedMap<int, int> shares;
    // With nobody in the able list, the best one gets the whole count; otherwise weighted draws
    // divide it.
    if (tips.able.Empty()) shares[tips.best] = count;
    else shares = CommonUtils::GetHitTimesFromWeightList(tips.able, count);
    for (const auto& [cat, number] : shares)
        for (int i = 0; i < number; ++i) tipDropManager.CreateAndAdd({cat, Tip().tip, time});
}

// Who was in the game all the time is paid at once; others are shown what was sold.
void ShoppingManager::SettleOfflineBenefits() {
    // These three hold what the menu shows, rebuilt from the chosen goods in their order, each
    // good once and unsold ones with 0. A good in the tally that is no longer chosen is not
    // listed, yet it is still settled.
    offlineProductIds.clear();
    offlineSales.Clear();
    offlineStock.Clear();
    for (const std::string& item : Data<CustomPlayerData>().shoppingSelectItemList) {
        if (item.empty() || offlineStock.Contains(item)) continue;
        offlineProductIds.push_back(item);
        const int* sold = offlineRemoveItemAmountDic.Find(item);
        offlineSales.Set(item, sold ? *sold : 0);
        offlineStock.Set(item, GetLeftItemAmount(item));
    }
    changed_ = true;
    // Time carried over from an unsettled absence counts too: 40 seconds now and 25 from before
    // make 65, so the menu is due.
    NeedShowOfflineBenefitsMenu = !isDoneFirstCheck && offlineTime + usedOfflineTime >= NeedShowOfflineBenefitsMenuTime;
    if (!NeedShowOfflineBenefitsMenu) ReceiveOfflineBenefits();
    SpawnGrader(10);
}
void ShoppingManager::ReceiveOfflineBenefits() {
    NeedShowOfflineBenefitsMenu = false;
    // The tallies are emptied before the request goes out, so sales made while it runs start a new
    // tally and are not mixed into this deal. If payment fails, Owe adds the deal back on top of
    // them.
    const Deal deal{std::exchange(offlineRemoveItemAmountDic, {}), std::exchange(offlineBenefit_Sale, 0), {}, {}};
    offlineTime = usedOfflineTime = 0;
    changed_ = true;
    Settle(deal, true, [this, deal](bool paid) {
        if (!paid) Owe(deal);                   // at the next start
    });
}
std::string ShoppingManager::OfflineTime_Show() const { return DateUtils::getFormatDeltaTime(offlineTime + usedOfflineTime); }

// --- on disk ---

void ShoppingManager::Owe(const Deal& deal) {
    // Puts a deal back among the unpaid things. Coins return to the drop managers, while gold and
    // goods are added to the offline tallies, so amounts already there survive.
    for (const LocalDropItemData& tip : deal.tips) tipDropManager.CreateAndAdd(tip);
    for (const LocalDropItemData& cost : deal.costs) costDropManager.CreateAndAdd(cost);
    offlineBenefit_Sale += deal.gold;
    for (const auto& [item, count] : deal.goods) {
        offlineRemoveItemAmountDic[item] += count;
        PreOrderItem(item, count);
    }
}

void ShoppingManager::SaveTrade(bool now) {
    changed_ = false;
    // Guests in the hall are not saved as such. What they owe is written as if it were already
    // lying there, so ReadTrade needs no guest to restore it.
    std::vector<LocalDropItemData> tips = tipDropManager.GetLocalData();
    Json buyers = Json::array(), deals = Json::array(), products = Json::array(), sales = Json::array();
    for (const GuestPtr& guest : shoppingCatList) {
        if (guest->OwesTip()) tips.push_back({guest->waiterId, guest->tipValue, guest->createTime});
        // A guest who has not confirmed leaves no trace, and one whose purchase was submitted must
        // not be written as a buyer again.
        if (!guest->isConfirmBuy || guest->hasSubmitBuyItem) continue;
        // Positions matter to ReadTrade: type, item, count, and a fourth entry only if the cost is
        // still owed.
        Json& buyer = buyers.push(Json::array({guest->customType, guest->buyItemID, guest->GetBuyCount()}));
        if (guest->OwesCost()) buyer.push(LocalDropItemData{guest->waiterId, guest->costValue, guest->createTime}.ToString());
    }
    for (const auto& [key, deal] : open_) deals.push(WriteDeal(key, deal));
    // Two parallel lists; the same index in both belongs to one good.
    for (const auto& [item, count] : offlineRemoveItemAmountDic) {
        products.push(item);
        sales.push(count);
    }
    const auto save = [](const char* key, const Json& value) { PlayerPrefabsUtil::SavePlayerData(key, value.dump()); };
    save(Const::Player_Prefs_Key_OfflineTips, Json::object({{"TipData", TextsOf(tips)}}));
    save(Const::Player_Prefs_Key_OfflineCosts, Json::object({{"CostData", TextsOf(costDropManager.GetLocalData())}, {"BuyerData", buyers}}));
    save(openDeals, deals);
    save(Const::Player_Prefs_Key_OfflineBenefits,
         Json::object({{"ProductsList", products}, {"SalesList", sales}, {"OfflineTime", offlineTime + usedOfflineTime}, {"Sales", offlineBenefit_Sale}}));
    // The clock is written together with the money, so that the hours and their proceeds match on
    // disk.
    Data<ShoppingPlayerData>().SaveLastCreateShoppingTime();
    if (now) Preferences::Save();
}

// Rebuilds the unpaid trade from four records, each parsed on its own, so a damaged one does not
// stop the others. Loose coins, buyers and offline sales are gathered in one deal for Owe;
// requests that were still open are judged by their key.
void ShoppingManager::ReadTrade(int lastKey) {
    const auto read = [](const char* key) {
        try {
            return Json::parse(PlayerPrefabsUtil::GetPlayerData(key));
        } catch (const Json::ParseError&) {
            return Json();                      // nothing yet, or damaged
        }
    };
    Deal owed{{}, 0, CoinsOf(read(Const::Player_Prefs_Key_OfflineTips)["TipData"]), {}};
    const Json costs = read(Const::Player_Prefs_Key_OfflineCosts), record = read(Const::Player_Prefs_Key_OfflineBenefits);
    owed.costs = CoinsOf(costs["CostData"]);
    for (const Json& buyer : costs["BuyerData"]) {  // it has gone, and taken its goods along
        owed.goods[buyer[1].str()] += buyer[2].i32();
        // The offline sales below get no such call, because DealShoppingCatBuyItem made it when it
        // sold them.
        BuyItem(buyer[0].i32(), buyer[1].str(), GameTimeManager::Now(), buyer[2].i32());
        if (buyer.size() > 3) owed.costs.push_back(CoinsOf(Json::array({buyer[3]})).at(0));
    }
    owed.gold = record["Sales"].i32();
    usedOfflineTime = record["OfflineTime"].i64();
    // Stops at the shorter list, so a count without its good, or the reverse, is ignored.
    for (std::size_t i = 0; i < std::min(record["ProductsList"].size(), record["SalesList"].size()); ++i)
        owed.goods[record["ProductsList"][i].str()] += record["SalesList"][i].i32();
    Owe(owed);
    for (const Json& saved : read(openDeals)) {
        const Deal deal = ReadDeal(saved);
        // Tested before the comparison with lastKey, which is meant for the other deals. Its goods
        // are reserved again but stay out of the tallies, since the deal is settled separately
        // below.
        if (saved["key"].i32() == promised) {
            for (const auto& [item, count] : deal.goods) PreOrderItem(item, count);
            open_[promised] = deal;             // settled as what it was: it counts for more than other sales
            continue;
        }
        // A key above lastKey was not carried out by the server, so the deal is owed again. With
        // lastKey 41, deal 42 comes back whole, while deal 40 is done and only its tips still go
        // into the local records.
        if (saved["key"].i32() > lastKey) {
            Owe(deal);
            continue;
        }
        for (const LocalDropItemData& tip : deal.tips) Data<CustomPlayerData>().AddNewTipDataWithoutSave(tip.createTime, tip.waiterId, tip.value);
    }
    // The tips above were added without saving; this writes them all at once.
    Data<CustomPlayerData>().SaveLocalSellData();
    // The callback holds its own copy of the deal, so it does not depend on the entry in open_
    // still being there when the reply comes.
    if (const auto promotion = open_.find(promised); promotion != open_.end())
        SettlePromised([this, deal = promotion->second](bool paid) {
            if (!paid) Owe(deal);
        });
}
