/*
 * Runs the trade of the hall by the clock: CheckTime lets guests in, and SetShoppingCatInfo_Buy
 * decides by what lies on the counter whether and what they buy, and promises the goods. When a
 * guest leaves, SubmitToServer drops its coins and tip in the hall and settles the goods; the
 * coins are settled apart, once ReceiveAllDrop has collected them. Goods and gold both go through
 * Settle, which keeps the deal in open_ until the answer is there. Open must have run before
 * _UpdateData does anything.
 */
#include "game/guests/ShoppingManager.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/QEventSystem.h"
#include "core/RandomDraws.h"
#include "engine/Time.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/RoomsData.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/deeds/TaskManager.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/ShoppingPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/Item.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "net/GameKbeManager.h"
#include "ui/menus/StoryHooks.h"

namespace {
constexpr int MiddleCenter = 5, bestGrade = 10;
constexpr std::size_t MaxGradesLenth = 20;
constexpr float doubleBuyPercent = 0.1f;
constexpr int tipRate_base = 20, tipRate_ACatAble = 12;
constexpr std::int64_t needOfflineUpdate = 60;

const CustomerMix& Today() { return Data<DailyEventPlayerData>().today; }
// What a guest makes of the counter, by how many of the goods there it likes.
struct ShoppingAndGradeState {
    bool isConfirmBuy;
    int grade;
    float weight;
};
// The row is the number of liked goods, the last one standing for two or more; the draw picks one
// entry by weight. With none liked the buying entries weigh 1 + 1 of 10, with one 5 of 10, with
// two 8 of 10.
constexpr ShoppingAndGradeState reactions[3][3] = {{{false, -1, 8}, {true, 0, 1}, {true, 1, 1}}, {{false, -1, 4}, {false, 0, 1}, {true, 1, 5}}, {{false, -1, 0}, {false, 0, 2}, {true, 1, 8}}};
const ShoppingAndGradeState (&ReactionsTo(std::size_t liked))[3] { return reactions[std::min<std::size_t>(liked, 2)]; }
}  // namespace

int Deal::GetGold() const {
    int sum = gold;
    for (const auto* coins : {&tips, &costs})
        for (const LocalDropItemData& coin : *coins) sum += coin.value;
    return sum;
}

// --- the day's work ---

void ShoppingManager::Clear() {
    isInit = isUnlocked = isDoneFirstCheck = changed_ = NeedShowOfflineBenefitsMenu = false;
    shoppingCatList.clear();
    gradesQueue.clear();
    dealItemAmountDic.Clear();
    open_.clear();
    tipDropManager.Clear();
    costDropManager.Clear();
    receiving_.reset();
    reports_ = received_ = offlineBenefit_Sale = 0;
    offlineTime = usedOfflineTime = 0;
    offlineRemoveItemAmountDic.Clear();
    offlineProductIds.clear();
}
void ShoppingManager::OnClear() { Clear(); }
// Clear has to come before ReadTrade, or it would wipe what was read. isInit is set after the hall
// has its guests, so until then _UpdateData returns at once.
void ShoppingManager::Open(int lastKey) {
    Clear();
    ReadTrade(lastKey);
    SpawanActer();
    isInit = true;
    SaveTrade();
}

void ShoppingManager::_UpdateData() {
    if (!isInit || !Data<ShoppingPlayerData>().IsInit) return;
    if (GameKbeManager::GetInstance().Ended()) return;  // logged in elsewhere: that device sells now, and these minutes would pay twice
    if (!isUnlocked && !(isUnlocked = !storyHooks.isLocked("NewIndoor/NewUIIndoorMenu"))) return;
    for (const GuestPtr& guest : shoppingCatList) guest->UpdateData();
    SubmitToServer();
    if (tipDropManager.Update(Time::Delta())) Submit(true);
    if (costDropManager.Update(Time::Delta())) Submit(false);
    CheckTime();
    if (changed_) SaveTrade(false);
}

void ShoppingManager::CheckTime() {
    const auto elapsed = [] {
        auto& last = Data<ShoppingPlayerData>().lastCreateshoppingTime;
        // If the clock has gone back, the saved time is pulled back to now. The elapsed time is
        // then 0 and not negative, and guests do not stay away until the old time is reached
        // again.
        return GameTimeManager::Now() - (last = std::min(last, GameTimeManager::Now()));  // the clock may have been put right
    };
    if (elapsed() >= needOfflineUpdate) CheckOffLineTime(elapsed());
    else if (!isDoneFirstCheck) SettleOfflineBenefits();
    // The number is worked out once, before the first guest, because CreateGuest sets the saved
    // time to now. With 16 seconds between guests and 40 elapsed, two come and the remaining 8
    // seconds are dropped.
    for (int coming = static_cast<int>(static_cast<float>(elapsed()) / _Float_ShoppingCatCreateTime()); coming > 0; --coming) CreareAndAddAGuest();
    isDoneFirstCheck = true;
}

// Whoever has gone has left its money, and takes its goods along.
void ShoppingManager::SubmitToServer() {
    Deal sold;
    for (const GuestPtr& guest : shoppingCatList) {
        if (guest->stateEnum != GuestStateEnum::Remove) continue;
        changed_ = true;
        if (guest->OwesTip()) PayTip(*guest);
        if (!guest->isBuyItemCustom) continue;
        // exchange marks the purchase as booked while it asks, so the goods and the sales record
        // take it once. For a guest that does not buy, the mark is left alone.
        if (guest->isConfirmBuy && !std::exchange(guest->hasSubmitBuyItem, true)) {
            if (guest->OwesCost()) PayCost(*guest);
            sold.goods[guest->buyItemID] += guest->GetBuyCount();
            BuyItem(guest->customType, guest->buyItemID, GameTimeManager::Now(), guest->GetBuyCount());
        }
        EnQueueGrade(guest->grade);
    }
    std::erase_if(shoppingCatList, [](const GuestPtr& guest) { return guest->stateEnum == GuestStateEnum::Remove; });
    // Goods alone go out here. The price lies in the hall as a coin and reaches the purse through
    // Submit, so this deal carries no gold.
    if (!sold.goods.Empty()) Settle(sold, false);
}

// --- popularity ---

int ShoppingManager::CurrentGrade() const {
    // The limits hold after each step and not just at the end, so the order of the grades counts.
    // Seven times +1 and then -1 go from 5 up to 10 and down to 9; a plain sum would give 11, cut
    // to 10.
    return std::accumulate(gradesQueue.begin(), gradesQueue.end(), MiddleCenter, [](int sum, int grade) { return std::clamp(sum + grade, 1, bestGrade); });
}
float ShoppingManager::_Float_ShoppingCatCreateTime() const {
    constexpr float seconds[] = {20, 18, 16, 14, 10};
    // The grade is between 1 and 10, so the level is between 0 and 4 and fits the table. Grade 5
    // gives level 2, that is 16 seconds.
    return seconds[static_cast<int>(_FaverLevel())];
}
int ShoppingManager::DefaultCount_CustomerIndoor() const {
    constexpr int guests[] = {1, 2, 4, 5, 7};
    return guests[static_cast<int>(_FaverLevel())];
}
void ShoppingManager::EnQueueGrade(int grade) {
    gradesQueue.push_back(grade);
    if (gradesQueue.size() > MaxGradesLenth) gradesQueue.pop_front();
    onGrade.Raise(CurrentGrade());
}

// --- guests ---

// Opinions of guests who were there before: only their grades count.
void ShoppingManager::SpawnGrader(int count) {
    for (int i = 0; i < count; ++i) {
        GuestData guest(Data<DailyEventPlayerData>().GetRandomCustomType(), GameTimeManager::Now(), true);
        SetShoppingCatInfo_Buy(guest, true);
    }
}
void ShoppingManager::SpawanActer() {
    SpawnGrader(5);
    // The wanted number is asked for anew on each turn: a guest just placed has added its grade,
    // so popularity, and the number with it, may shift while the hall fills.
    for (int placed = 0; placed < DefaultCount_CustomerIndoor(); ++placed) {
        const int type = Data<DailyEventPlayerData>().GetRandomCustomType();
        if (!type) return;
        shoppingCatList.push_back(std::make_shared<GuestData>(type, GameTimeManager::Now(), false));
        SetShoppingCatInfo_Buy(*shoppingCatList.back(), true);
    }
}

GuestPtr ShoppingManager::CreateGuest(bool isForPromotion) {
    // Set before the draw, so that a day without guests does not pile up time, for which a crowd
    // would then come at once.
    Data<ShoppingPlayerData>().lastCreateshoppingTime = GameTimeManager::Now();
    const int type = Data<DailyEventPlayerData>().GetRandomCustomType();
    if (!type) return nullptr;                  // a day without guests
    auto guest = std::make_shared<GuestData>(type, GameTimeManager::Now(), true);
    SetShoppingCatInfo_Buy(*guest, false);
    if (isForPromotion || !IsTipFull()) SetShoppingCatInfo_tip(*guest);
    guest->isForPromotion = isForPromotion;
    return guest;
}
GuestPtr ShoppingManager::CreareAndAddAGuest() {
    GuestPtr guest = CreateGuest(false);
    if (guest) shoppingCatList.push_back(guest);
    changed_ = true;
    return guest;
}

std::pair<std::vector<std::string>, std::vector<std::string>> ShoppingManager::CounterFor(int customType) const {
    std::pair<std::vector<std::string>, std::vector<std::string>> goods;
    const CustomData* guest = CustomLoader::Find(customType);
    for (const std::string& item : Data<CustomPlayerData>().shoppingSelectItemList)
        if (!item.empty() && GetLeftItemAmount(item) > 0) (guest && guest->IsLikeItem(item) ? goods.first : goods.second).push_back(item);
    return goods;
}
float ShoppingManager::GetBuyPercent(int customType) const {
    float buying = 0, all = 0;
    for (const ShoppingAndGradeState& reaction : ReactionsTo(CounterFor(customType).first.size())) {
        all += reaction.weight;
        if (reaction.isConfirmBuy) buying += reaction.weight;
    }
    return buying / all;
}

bool ShoppingManager::SetShoppingCatInfo_Buy(GuestData& guest, bool forceNotBuy) {
    constexpr float patience = 0.3f;
    const auto [liked, others] = CounterFor(guest.customType);
    if (liked.empty() && others.empty()) {
        SetInfo_Buy(guest, false, CommonUtils::IsSuccessWithPercent(patience) ? 0 : -1, "", false);
        return false;
    }
    const auto& possible = ReactionsTo(liked.size());
    OrderedMap<int, float> weights;
    for (int i = 0; i < 3; ++i) weights[i] = possible[i].weight;
    const ShoppingAndGradeState& reaction = possible[CommonUtils::GetRandomDataFromWeightList(weights).value_or(0)];
    // forceNotBuy stops the purchase but not the opinion: the grade drawn goes into the queue
    // either way.
    const bool buys = reaction.isConfirmBuy && !forceNotBuy;
    const std::string item = buys ? CommonUtils::GetRandomDataFromWeightList(CreateProductWeightDic(guest.customType, liked, others)).value_or("") : "";
    const bool likes = std::find(liked.begin(), liked.end(), item) != liked.end();
    // Two pieces are for liked goods, and need two that are not promised yet, or more would be
    // promised than the bag holds.
    SetInfo_Buy(guest, buys, reaction.grade, item, likes && GetLeftItemAmount(item) >= 2 && CommonUtils::IsSuccessWithPercent(doubleBuyPercent));
    return buys;
}
void ShoppingManager::SetInfo_Buy(GuestData& guest, bool buys, int grade, const std::string& itemID, bool doubleBuy) {
    guest.isConfirmBuy = buys;
    guest.grade = grade;
    guest.buyItemID = itemID;
    guest.doubleBuy = doubleBuy;
    guest.costValue = buys ? GetBaseCost(guest.customType, itemID) * guest.GetBuyCount() : 0;
    // Promised from here on: GetLeftItemAmount no longer offers these pieces to the next guest.
    // Settle gives the promise back when the sale is answered.
    if (buys) PreOrderItem(itemID, guest.GetBuyCount());
    EnQueueGrade(grade);
}

// Four of five take what they like, where there are both.
ShoppingManager::Counts ShoppingManager::CreateProductWeightDic(int customType, const std::vector<std::string>& liked, const std::vector<std::string>& others) const {
    Counts weights;
    const CustomData* guest = CustomLoader::Find(customType);
    const bool all = guest && !liked.empty() && liked.size() >= guest->shoppingPowDic.Size();
    // Each liked kind weighs 8 times the number of others, each other kind 2 times the number of
    // liked. With 2 liked and 3 others that is 2 × 24 = 48 against 3 × 4 = 12, again four to one.
    // When there are at least as many liked goods as entries in shoppingPowDic, the others are
    // left out.
    for (const std::string& item : liked) weights.Set(item, all ? 1 : 8 * std::max(1, static_cast<int>(others.size())));
    for (const std::string& item : others)
        if (!all) weights.Set(item, liked.empty() ? 1 : 2 * static_cast<int>(liked.size()));
    return weights;
}
int ShoppingManager::GetBaseCost(int customType, const std::string& itemID) {
    const auto* food = dynamic_cast<const FoodProductItem*>(Table<AdvBonusLoader>().GetItem(itemID));
    if (!food) return 0;
    const KitchenItemData* recipe = Data<KitchPlayerData>().GetKitchenItemData(itemID);
    const int base = recipe ? food->GetItemPrice(recipe->itemLevel) : food->price;
    const CustomData* guest = CustomLoader::Find(customType);
    return base + (guest ? guest->GetCost(itemID, base) : 0);
}

// --- tips ---

const std::vector<int>& ShoppingManager::Waiters() {
    static const std::vector<int> nobody;
    const std::vector<int>* cats = Data<RoomsData>().GetCatInRoom("1_1");
    return cats ? *cats : nobody;
}
CustomTip ShoppingManager::Tip() {
    return Table<HotelLevelLoader>().GetTipOfLv(Data<HotelLevelPlayerData>().currentLevel);
}

float ShoppingManager::GetTipWeight(float value, float required) {
    // How far the cat exceeds what is asked, as a share of it: 115 against 100 is 0.15 and weighs
    // 20. required must not be 0; GetTipRatePercent passes at least 1.
    const float more = (value - required) / required;
    if (more < 0) return 0;
    constexpr std::pair<float, float> steps[] = {{0.05f, 10}, {0.1f, 15}, {0.2f, 20}, {0.3f, 25}, {0.4f, 30}};
    for (const auto& [below, weight] : steps)
        if (more < below) return weight;
    return 40;
}
ShoppingManager::TipRate ShoppingManager::GetTipRatePercent(int attribute, int required, const std::vector<int>& cats) {
    TipRate tips;
    int percent = tipRate_base, bestValue = -1;
    for (const int cat : cats) {
        if (!cat) continue;
        const int value = static_cast<int>(Table<CatsInfoLoader>().GetAtkVal(cat, attribute, -1));
        // Each able cat adds 12 to the base of 20, so two give 44, a rate of 0.44. The rest merely
        // compete for best, which SetShoppingCatInfo_tip falls back on when nobody is able.
        if (value >= required) {
            percent += tipRate_ACatAble;
            tips.able[cat] = GetTipWeight(static_cast<float>(value), static_cast<float>(std::max(1, required)));
        } else if (value > bestValue) {
            bestValue = value;
            tips.best = cat;
        }
    }
    tips.rate = static_cast<float>(percent) / 100;
    return tips;
}
bool ShoppingManager::SetShoppingCatInfo_tip(GuestData& guest) {
    const std::vector<int>& cats = Waiters();
    guest.tipValue = Tip().tip;
    if (cats.empty()) return false;
    const TipRate tips = GetTipRatePercent(Today().selectAtk, Today().selectAtkVal, cats);
    guest.isTipCustom = CommonUtils::IsSuccessWithPercent(tips.rate);
    // A tip goes to one of the able cats by weight, or to the best of the rest if there is none.
    // Without a tip, the waiter is drawn regardless of ability.
    guest.waiterId = guest.isTipCustom ? CommonUtils::GetRandomDataFromWeightList(tips.able).value_or(tips.best) : Random::Any(cats);
    return guest.isTipCustom;
}
float ShoppingManager::GetTipValuePM() const {
    // Guests in 600 seconds times the share that tips, so a number of tips and not gold: at 20
    // seconds and a rate of 0.44, 30 × 0.44 = 13.2.
    return Waiters().empty() ? 0 : 600 / _Float_ShoppingCatCreateTime() * GetTipRatePercent(Today().selectAtk, Today().selectAtkVal, Waiters()).rate;
}
int ShoppingManager::GetTipLeft() const {
    // Tips still owed by guests in the hall take up room too, or the coins could exceed maxCount
    // once they leave. With 10 allowed, 6 lying and 3 owed, 1 is left.
    const auto owing = std::count_if(shoppingCatList.begin(), shoppingCatList.end(), [](const GuestPtr& guest) { return guest->OwesTip(); });
    return std::max(0, Tip().maxCount - tipDropManager.GetCount() - static_cast<int>(owing));
}

// --- the counter ---

int ShoppingManager::GetDealItemAmount(const std::string& itemID) const {
    const int* promised = dealItemAmountDic.Find(itemID);
    return promised ? *promised : 0;
}
int ShoppingManager::GetLeftItemAmount(const std::string& itemID) const { return std::max(0, Data<ItemPlayerData>().GetItemAmount(itemID) - GetDealItemAmount(itemID)); }
int ShoppingManager::GetAllLeftItemAmount() const {
    int sum = 0;
    for (const std::string& item : Data<CustomPlayerData>().shoppingSelectItemList) sum += item.empty() ? 0 : GetLeftItemAmount(item);
    return sum;
}
std::vector<std::string> ShoppingManager::GetSoldOutProductList() const {
    std::vector<std::string> soldOut;
    for (const std::string& item : Data<CustomPlayerData>().shoppingSelectItemList)
        if (!item.empty() && !GetLeftItemAmount(item)) soldOut.push_back(item);
    return soldOut;
}
void ShoppingManager::PreOrderItem(const std::string& itemID, int count) {
    int& promised = dealItemAmountDic[itemID];
    // A negative count that exceeds the promise ends at 0, so giving back too much cannot make
    // goods appear.
    promised = std::max(0, promised + count);
    QEventSystem::GetInstance().Send(ClientMessageConst::OnModefineDealItemAmount);
}
void ShoppingManager::BuyItem(int customType, const std::string& itemID, std::int64_t time, int count) {
    if (itemID.empty()) return;
    Data<CustomPlayerData>().AddNewCustomData(time, customType, count * GetBaseCost(customType, itemID));
    Data<CustomPlayerData>().AddNewSellItemData(time, itemID, count);
}

// --- money ---

DropPtr ShoppingManager::PayCost(GuestData& guest) {
    guest.hasPayCost = changed_ = true;
    return costDropManager.CreateAndAdd({guest.waiterId, guest.costValue, guest.createTime});
}
DropPtr ShoppingManager::PayTip(GuestData& guest) {
    guest.hasPayTip = changed_ = true;
    // The coin carries the guest's time, by which Submit later enters the tip in the record,
    // however late it is collected.
    return tipDropManager.CreateAndAdd({guest.waiterId, guest.tipValue, guest.createTime});
}

void ShoppingManager::ReceiveAllDrop(Lock::Hold busy, const std::function<float(const DropPtr&)>& fly) {
    if (reports_ > 0) return;
    receiving_ = std::move(busy);
    // One report for each kind of coin. A kind with nothing to collect reports 0 at once; the
    // other reports from Submit when its request is answered. Until both have, the lock is held
    // and a further call does nothing.
    reports_ = 2;
    received_ = 0;
    isCounted_ = false;
    for (DropManager* coins : {&tipDropManager, &costDropManager})
        if (!coins->ReceiveAll(fly)) Report(0);
    Data<ShoppingPlayerData>().ReqSubmitShoppingData(this);
}
void ShoppingManager::Submit(bool tips) {
    DropManager& coins = tips ? tipDropManager : costDropManager;
    Deal deal;
    (tips ? deal.tips : deal.costs) = coins.TakeLanded();
    // The first kind of coin after ReceiveAllDrop takes the mark, so one collection counts once
    // for the daily task even if both kinds are paid.
    deal.isCollection = !std::exchange(isCounted_, true);
    Settle(deal, true, [this, deal, tips](bool paid) {
        if (!paid) Owe(deal);                   // they lie there again
        for (const LocalDropItemData& tip : deal.tips)
            if (paid) Data<CustomPlayerData>().AddNewTipDataWithoutSave(tip.createTime, tip.waiterId, tip.value);
        if (tips) Data<CustomPlayerData>().SaveLocalSellData();
        Report(paid ? deal.GetGold() : 0);
    });
}
void ShoppingManager::Report(int gold) {
    received_ += gold;
    if (--reports_ > 0) return;
    receiving_.reset();
    onGoldChange.Raise(received_);
}

void ShoppingManager::Settle(const Deal& deal, bool isShowUpMenu, std::function<void(bool)> done) {
    GameKbeManager& session = GameKbeManager::GetInstance();
    auto& purse = Data<CurrencyPlayerData>();
    Counts held;                                // the bag may have less by now
    for (const auto& [item, count] : deal.goods)
        if (const int there = std::min(count, Data<ItemPlayerData>().GetItemAmount(item)); there > 0) held.Set(item, there);
    const int gold = deal.GetGold();
    const bool both = gold > 0 && !held.Empty();
    // Goods and gold together need two requests. The deal is filed under the later key, that of
    // the gold, and only that request has the callbacks that matter, so end runs once for both.
    const int key = session.Keys().GetKey() + (both ? 1 : 0);
    const auto end = [this, key, goods = deal.goods, held, done = std::move(done)](bool paid) {
        open_.erase(key);
        // The whole promise is given back, not just what held has: after payment the bag itself is
        // smaller, after a refusal the goods are free again.
        for (const auto& [item, count] : goods) PreOrderItem(item, -count);
        if (done) done(paid);
        SaveTrade(false);                       // together with whatever `done` has written down
    };
    if (!gold && held.Empty()) return end(true);
    open_[key] = deal;
    SaveTrade();
    const ReplyCall none, success = [end](const Json&) { end(true); }, fail = [end](const Json&) { end(false); };
    MergetMessageData* sale = held.Empty() ? nullptr : Data<ItemPlayerData>().ReduceItem(held, ItemUsage::Shopping, this, both ? none : success, both ? none : fail, true, isShowUpMenu).front();
    session.With(sale, [&] {
        session.With(purse.AddCurrency(CurrencyKind::Gold, gold, this, success, fail, true, isShowUpMenu), [&] {
            for (const auto& [item, count] : held) NewPlayerTaskPlayerData::UpdateTask(NewPlayerTaskTypeEnum::SellItem, count);
            if (deal.isPromotion) onPromotion.Raise(gold);
            if (deal.isCollection) TaskManager::UpdateDailyTaskProcess(DailyTaskType::Tips);
        });
    });
    session._UpdateData();                      // at once: no later request may overtake it
}

void ShoppingManager::Promise(const Deal& deal) {
    // There is one such place, so a second Promise replaces the first. The goods must have gone
    // through PreOrderItem beforehand, because DropPromised and Settle give them back.
    open_[promised] = deal;
    SaveTrade(false);
}
void ShoppingManager::DropPromised() {
    for (const auto& [item, count] : open_[promised].goods) PreOrderItem(item, -count);
    open_.erase(promised);
    SaveTrade();
}
void ShoppingManager::SettlePromised(std::function<void(bool)> done) {
    Deal deal = std::exchange(open_[promised], {});
    deal.isPromotion = true;
    // The place is emptied before Settle files the deal under its real key; both on disk at once
    // would mean paying twice.
    open_.erase(promised);
    Settle(deal, true, std::move(done));
}
