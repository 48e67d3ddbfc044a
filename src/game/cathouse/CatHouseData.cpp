/*
 * Simulates the needs, mood, health and running states of one house's resident, and turns them
 * into '#'-separated records and back. Update drives it: it measures the time since the last step,
 * lets UseUp drain each of the three stocks in one go, then ends, adds and cures states in a fixed
 * order. Food and water for automatic refills come from counters in the shared CatHouses object,
 * so one house's step reduces what the others can take. Mood and health are stored without the
 * effect of running states; CuledMood and CuledHealth add it on demand, and CheckCancelBuff books
 * it when a state ends.
 */
#include "game/cathouse/CatHouseData.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/cathouse/CatHouses.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/ItemPlayerData.h"
#include "game/store/StorePlayerData.h"

using enum CHbuff;
using enum CHactionType;

namespace {
constexpr double HungryAt = 20, Portion = 80;        // the cat eats at the first, and is filled by the second
constexpr int KeptPortions = 3, MostPortions = 15;   // that the manager cat puts into a bowl; that it hands out in one step
constexpr std::int64_t UntilSick = 24 * DateUtils::Hour, BetweenMedicines = 16 * DateUtils::Hour;

// Whole seconds in which this amount is used up, rounded towards zero. A negative amount gives
// negative seconds, which UseUp relies on for a cat that was hungry before the step; a rate of
// zero gives 0 instead of a division by zero.
std::int64_t Seconds(double amount, double perSecond) { return perSecond > 0 ? static_cast<std::int64_t>(amount / perSecond) : 0; }

std::string Decimals(double number) {                // .50000
    char text[64];
    std::snprintf(text, sizeof text, "%.5f", number);
    std::string digits = text;
    // Only a lone leading zero goes: 0.5 becomes .50000 and -0.5 becomes -.50000, but in 10.5 the
    // "0." is found at position 1 behind a '1', so it stays.
    if (const std::size_t zero = digits.find("0."); zero == 0 || (zero == 1 && digits[0] == '-')) digits.erase(zero, 1);
    return digits;
}
double Number(const std::string& text) {
    const double number = MyJsonUtils::ParseFloat(text);
    // NaN or infinity would spread through every later sum of mood or need, so such a record is
    // refused here.
    if (!std::isfinite(number)) throw std::runtime_error("\"" + text + "\" is no number");
    return number;
}
}  // namespace

// The house keeps a reference to its owner, which must therefore outlive it.
CatHouseData::CatHouseData(CatHouses& houses, int slot) : index(slot), houses_(houses) {}

// --- stocks ---

int CatHouseData::StateValue::Value_invMax() const { return Table<CatHouseLoader>().GetStateInfo(type).InvMax.at(invId); }
void CatHouseData::StateValue::SetFull() {
    value_Cat = CatValueMax;
    value_Inv = KeptPortions;
}
// The two bowls for people share the slots of water and food. Other kinds are used as the index
// itself, so the order of stateValues must follow the enum and the kind must not lie beyond 猫砂.
CatHouseData::StateValue& CatHouseData::Stock(CHactionType kind) {
    return stateValues[kind == 水碗_人形 ? 0 : kind == 饭碗_人形 ? 1 : static_cast<int>(kind)];
}
const CatHouseLoader::FoodInfo* CatHouseData::FoodOf(CHactionType kind, int foodId) const {
    // The stock keeps the cat's bowl type even when a person lives here; only the table lookup
    // switches to the people's kind.
    const bool isPeoples = !CatsInfoLoader::IsCat(catId) && CatHouseDataConfig::HasFoodType(kind);
    return Table<CatHouseLoader>().GetFood(isPeoples ? (kind == 水碗 ? 水碗_人形 : 饭碗_人形) : kind, foodId);
}
bool CatHouseData::IsFavourite(const CatHouseLoader::FoodInfo& food, CHactionType kind) const {
    const auto* cat = Table<CatHouseLoader>().id2CatDic.Find(catId);
    return cat && food.type == (kind == 水碗 ? cat->like_water : cat->like_food);
}
double CatHouseData::FoodGain(const StateValue& stock) const {
    const auto* food = FoodOf(stock.type, stock.foodId);
    return !food ? 0 : IsFavourite(*food, stock.type) ? food->MoodFeed_Taste() : food->MoodFeed();
}

// What the manager cat can add in this step.
int CatHouseData::Allowance(CHactionType kind) const {
    // Litter has no shared counter: an active subscription gives as good as unlimited supply,
    // otherwise there is none. That is why TakeShared ignores it.
    if (kind != 猫砂) return std::min(MostPortions, kind == 饭碗 ? houses_.catMgr_foodInv : houses_.catMgr_waterInv);
    const auto* store = FindData<StorePlayerData>();
    return store && store->GetLeftSubscribeTime() > 0 ? 99999 : 0;
}
void CatHouseData::TakeShared(CHactionType kind, int portions) {
    if (kind == 饭碗) houses_.catMgr_foodInv -= portions;
    if (kind == 水碗) houses_.catMgr_waterInv -= portions;
}

// So many seconds in one step. Meals are due each AutoTriSecs once the need has fallen to HungryAt. True: the manager cat has helped.
bool CatHouseData::UseUp(StateValue& stock, std::int64_t seconds) {
    const auto& info = Table<CatHouseLoader>().GetStateInfo(stock.type);
    // Work out the whole step at once, so its cost does not grow with the time away. Example: need
    // 50, use 0.5 per second, a meal each 160 seconds, 400 seconds passed. The use is 200, but
    // only 30 is left before hunger, so meals have to be reckoned.
    const double use = info.UsePerSec * static_cast<double>(seconds);
    if (seconds <= 0) return false;
    if (use <= stock.value_Cat - HungryAt || info.UsePerSec <= 0) {
        stock.value_Cat -= use;
        return TopUp(stock);
    }
    const auto mealsAfter = [&](std::int64_t hungry) { return static_cast<int>(info.AutoTriSecs > 0 ? hungry / info.AutoTriSecs : 0) + 1; };
    // The seconds of this step after hunger set in: 30 points last 60 seconds, so 340 of the 400
    // remain. If the cat was hungry already, the subtracted part is negative and the earlier
    // hunger is included.
    const std::int64_t hungry = seconds - Seconds(stock.value_Cat - HungryAt, info.UsePerSec);
    // The first meal falls due at once and another after each full interval: 340 / 160 + 1 = 3.
    const int meals = mealsAfter(hungry);
    // Who found an empty bowl before has these counted already: else each step would count them again.
    const int counted = stock.value_Inv == 0 && stock.value_Cat < HungryAt ? mealsAfter(hungry - seconds) : 0;
    if (stock.type == 饭碗) eatAmount += meals - counted;
    if (stock.type == 水碗) drinkAmount += meals - counted;
    if (stock.value_Inv > meals) {
        // Only the time since the last meal still counts: 340 % 160 = 20 seconds cost 10 points,
        // which leaves 90. With 5 portions in the bowl, 2 remain.
        stock.value_Cat = CatValueMax - info.UsePerSec * static_cast<double>(info.AutoTriSecs > 0 ? hungry % info.AutoTriSecs : hungry);
        stock.value_Inv -= meals;
        SetMood(mood + meals * FoodGain(stock));
        return TopUp(stock);
    }
    // The bowl is emptied by this step. The gain must be taken before value_Inv is cleared and
    // before a refill resets foodId, as it depends on both.
    SetMood(mood + stock.value_Inv * FoodGain(stock));
    // May go far below zero; the debt tells CatchUp and CheckHealth how long the cat has starved.
    // With exactly 3 portions the example gives 50 + 240 - 200 = 90, the same as the branch above.
    stock.value_Cat += Portion * stock.value_Inv - use;
    stock.value_Inv = 0;
    return CatchUp(stock);
}

// An empty bowl: a starving cat eats first.
bool CatHouseData::CatchUp(StateValue& stock) {
    const int allowance = Allowance(stock.type);
    if (allowance < 1) return false;
    if (stock.value_Cat >= 0) return Refill(stock, std::min(allowance, KeptPortions));
    // Enough to lift the need above or to zero, plus a full bowl, as far as the allowance goes. At
    // -250 that is 3 + 3 = 6 portions.
    const int portions = static_cast<int>(std::min<double>(allowance, std::ceil(stock.value_Cat / -CatValueMax) + KeptPortions));
    stock.value_Cat += CatValueMax * portions;
    // Whatever exceeds one full cat goes back as bowl portions: -250 + 600 = 350 gives 3 left and
    // a need of 50. With an allowance of only 2 the need ends at -50 and nothing is left.
    const int left = stock.value_Cat > CatValueMax ? static_cast<int>(stock.value_Cat / CatValueMax) : 0;
    stock.value_Cat -= CatValueMax * left;
    // Only the eaten portions are taken here; Refill takes the rest itself, so none is charged
    // twice.
    TakeShared(stock.type, portions - left);
    return Refill(stock, left);
}
// The manager cat never mixes plain food into something special.
bool CatHouseData::TopUp(StateValue& stock) {
    const int allowance = Allowance(stock.type);
    if (allowance < 1 || (stock.foodId != 0 && stock.value_Inv > 0)) return false;
    // Zero or negative when the player has filled the bowl beyond KeptPortions; then nothing is
    // moved.
    const int portions = std::min(allowance, KeptPortions - stock.value_Inv);
    return portions > 0 && Refill(stock, portions);
}
// Callers must have checked the allowance, since nothing is limited here. The true result travels
// up through Update to say that the shared stock has changed.
bool CatHouseData::Refill(StateValue& stock, int portions) {
    TakeShared(stock.type, portions);
    stock.value_Inv += portions;
    stock.foodId = 0;
    return true;
}

bool CatHouseData::Feed(CHactionType kind, bool storageOnly, int foodId) {
    if (kind > 猫砂) return false;
    StateValue& stock = Stock(kind);
    return storageOnly ? FillBowl(stock, foodId) : Eat(stock);
}
bool CatHouseData::FillBowl(StateValue& stock, int foodId) {
    const auto* food = FoodOf(stock.type, foodId);
    if (!food) return false;
    const bool isSame = stock.foodId == foodId;
    // The same food is added up to the bowl's limit; a different one replaces whatever was left,
    // because a bowl knows only one foodId.
    stock.value_Inv = isSame ? std::clamp(stock.value_Inv + food->amountAdd, 0, stock.Value_invMax()) : food->amountAdd;
    stock.foodId = foodId;
    // Raising the need to 21 also wipes out a starvation debt, which would otherwise use up
    // several of the new portions at the next step.
    stock.value_Cat = std::max(stock.value_Cat, HungryAt + 1);  // it comes at the next step
    return true;
}
bool CatHouseData::Eat(StateValue& stock) {
    if (stock.value_Inv < 1) return false;
    const double before = std::exchange(stock.value_Cat, CatValueMax);
    --stock.value_Inv;
    // A cat that was still at 80 or more uses a portion and is counted, but its mood gains
    // nothing.
    if (before < Portion && CatHouseDataConfig::HasFoodType(stock.type)) {
        const double gain = FoodGain(stock);
        SetMood(mood + gain);
        if (gain >= 1) ShowMoodGain(static_cast<int>(gain), false);
    }
    ++(stock.type == 猫砂 ? shitAmount : stock.type == 饭碗 ? eatAmount : drinkAmount);
    return true;
}

// Fills the bowl for real, because GetStateRecords reads the members, and then puts it back.
// Restoring this one stock is enough, as FillBowl changes nothing else.
std::vector<std::string> CatHouseData::RecordsWhenFilled(CHactionType kind, int foodId) {
    StateValue& stock = Stock(kind);
    const StateValue before = stock;
    FillBowl(stock, foodId);
    std::vector<std::string> records = GetStateRecords();
    stock = before;
    return records;
}

// --- mood and health ---

bool CatHouseData::IsOnShow() const { return houses_.NowCatHouseData() == this; }
void CatHouseData::ShowMoodGain(int amount, bool high) {
    if (IsOnShow()) houses_.MoodGained.Raise(amount, high);
}
double CatHouseData::AtLeastGraduate(double value) const {
    const int graduateLv = Table<CatHouseLoader>().GraduateLv;
    // A graduate level of 0 or less switches the floor off.
    return graduateLv > 0 && kizunaLv >= graduateLv ? std::max<double>(value, MoodMinInGraduate) : value;
}
// Takes the mood without the running states. The event compares the felt mood before and after,
// and is raised only when it climbs into another band while this house is on show.
void CatHouseData::SetMood(double value) {
    const double before = CuledMood();
    mood = AtLeastGraduate(value);
    if (IsOnShow() && CuledMood() > before && Table<CatHouseLoader>().GetMoodInfo(CuledMood()) != Table<CatHouseLoader>().GetMoodInfo(before)) houses_.MoodBandRisen.Raise();
}
// What a state has done since it began; one that lies ahead, nothing.
double CatHouseData::EffectOf(const Buff& buff) const {
    const auto* info = Table<CatHouseLoader>().BuffInfoDic.Find(buff.buffType);
    // For the treatment state the same moodPerSec is the rate at which health returns.
    return info ? info->moodPerSec * static_cast<double>(std::max<std::int64_t>(0, DateUtils::GetNowTimeUnix() - buff.startTime)) : 0;
}
double CatHouseData::CuledMood() const {
    double sum = mood;
    for (const Buff& buff : buffs)
        if (CatHouseDataConfig::IsMoodBuff(buff.buffType)) sum += EffectOf(buff);
    return AtLeastGraduate(sum);
}
double CatHouseData::CuledHealth() const {
    const Buff* treatment = FindBuff(治疗中);
    return health + (treatment ? EffectOf(*treatment) : 0);
}
bool CatHouseData::Sleeping() const { return Table<CatHouseLoader>().GetSleepState(DateUtils::GetNowTimeUnix()) == SleepStates::睡觉 || IsLightOff(); }
bool CatHouseData::ShouldLightOff() const {
    const auto* bedtime = Table<CatHouseLoader>().GetSleepInfo(SleepStates::想睡觉);
    return bedtime && bedtime->IsInStateAt(DateUtils::GetNowTimeUnix()) && !IsLightOff();
}
bool CatHouseData::IsEmergency() const {
    // A need of exactly 0 counts as empty, although illness comes only after a further day.
    const auto isEmpty = [](const StateValue& stock) { return stock.value_Cat <= 0; };
    return catId > 0 && (IsSick() || std::any_of(std::begin(stateValues), std::end(stateValues), isEmpty));
}

int CatHouseData::SecretsFound() const {
    const auto* cat = Table<CatHouseLoader>().id2CatDic.Find(catId);
    const auto isKnown = [this](int id) { return houses_.IsUnlockedSecret(id); };
    return cat ? static_cast<int>(std::count_if(cat->secrets.begin(), cat->secrets.end(), isKnown)) : 0;
}
bool CatHouseData::KizunaLvUpable() const {
    const auto next = Table<CatHouseLoader>().KizunaInfoDic.find(kizunaLv + 1);
    if (catId <= 0 || next == Table<CatHouseLoader>().KizunaInfoDic.end()) return false;
    const CatHouseLoader::KizunaLvInfo& needs = next->second;
    const auto& bag = Data<ItemPlayerData>();
    const auto* cats = FindData<PlayerCatsData>();
    const auto has = [&](const RewardItem& item) { return bag.GetItemAmount(item.rewardItemID) >= item.rewardItemNum; };
    // The mood is rounded as on a whole-number scale: 59.6 meets a demand for 60.
    return needs.moodReq <= std::nearbyint(CuledMood()) && cats->GetCatTempData(catId).closenessLv >= needs.loveLvReq && eatAmount >= needs.eatReq &&
           drinkAmount >= needs.drinkReq && shitAmount >= needs.shitReq && ansAmount >= needs.ansReq && tripUpdateAmount >= needs.tripReq &&
           brushAmount >= needs.brushReq && playAmount >= needs.playReq && SecretsFound() >= needs.secretReq &&
           std::all_of(needs.exList.begin(), needs.exList.end(), has);
}

// --- states ---

const CatHouseData::Buff* CatHouseData::FindBuff(CHbuff kind) const {
    const auto found = std::find_if(buffs.begin(), buffs.end(), [&](const Buff& buff) { return buff.buffType == kind; });
    return found == buffs.end() ? nullptr : &*found;
}
// Restarting instead of appending keeps each kind once, which FindBuff and the mood sum rely on.
// Update uses the result to start a waiting period only for a state that is new.
bool CatHouseData::AddBuff(CHbuff kind, std::int64_t start) {
    for (Buff& buff : buffs)
        if (buff.buffType == kind) {
            buff.startTime = start;
            return true;
        }
    buffs.push_back({kind, start});
    return false;
}
void CatHouseData::CancelBuff(CHbuff kind) {
    std::erase_if(buffs, [&](const Buff& buff) { return buff.buffType == kind; });
}
void CatHouseData::ClearAllDebuff() {
    health = Hpmax;
    for (StateValue& stock : stateValues) {
        stock.value_Cat = std::max(0.0, stock.value_Cat);
        stock.value_Inv = std::max(0, stock.value_Inv);
    }
    // Relies on the enum order: everything from 生病 upwards is removed, and the effect it had so
    // far is dropped, not booked.
    std::erase_if(buffs, [](const Buff& buff) { return buff.buffType >= 生病; });
}

bool CatHouseData::CheckGetBuff(CHbuff kind) const {
    const auto& [water, food, litter] = stateValues;
    // One point of tolerance, since a little is used between the meal and the check.
    const auto isFull = [](const StateValue& stock) { return stock.value_Cat >= CatValueMax - 1; };
    const auto allFull = [&] { return std::all_of(std::begin(stateValues), std::end(stateValues), isFull); };
    switch (kind) {
        // The companion 间隔 state blocks a new award until it has run out itself.
        case 干净卫生: return litter.value_Inv >= litter.Value_invMax() && !FindBuff(干净卫生间隔);
        case 心满意足: return allFull() && !FindBuff(心满意足间隔);
        case 太幸福啦: return allFull() && CuledMood() >= 91;
        case 断粮: return food.value_Cat <= 0 && food.value_Inv <= 0;
        case 断水: return water.value_Cat <= 0 && water.value_Inv <= 0;
        case 厕所已满: return litter.value_Inv <= 0;
        // The remaining kinds do not come from this check; hunger, illness and sleep states, for
        // example, are added by their own methods.
        default: return false;
    }
}
bool CatHouseData::CancelAble(const Buff& buff, std::int64_t now) const {
    const auto& [water, food, litter] = stateValues;
    switch (buff.buffType) {
        case 已关灯: case 生病: return false;         // ended by the morning; by a cure
        case 恶心: return litter.value_Inv != 0;
        // The exact opposite of the test in CheckNeeds, so a state ended here is not added again
        // in the same step.
        case 饥饿: return food.value_Cat > HungryAt;
        case 口渴: return water.value_Cat > HungryAt;
        case 孤独: case 遍地猫毛: case 无聊: return true;
        case 想如厕: case 想看电视: case 厕所已满: return litter.value_Inv > 0;
        case 断粮: return food.value_Inv > 0 || food.value_Cat > 0;
        case 断水: return water.value_Inv > 0 || water.value_Cat > 0;
        default: {
            const auto* info = Table<CatHouseLoader>().BuffInfoDic.Find(buff.buffType);
            // A kind that the table does not know is dropped. A duration of 0 means that time
            // alone does not end it.
            return !info || (info->duration != 0 && now - buff.startTime > info->duration);
        }
    }
}
// A state that ends leaves its whole effect behind.
void CatHouseData::CheckCancelBuff(std::int64_t now) {
    for (std::size_t i = 0; i < buffs.size();) {
        // A copy, because the entry is erased before its effect is booked. After erasing, the
        // index stays, as the next entry has moved into its place.
        const Buff buff = buffs[i];
        if (!CancelAble(buff, now)) {
            ++i;
            continue;
        }
        const auto* info = Table<CatHouseLoader>().BuffInfoDic.Find(buff.buffType);
        // A timed state counts for its full duration and no longer: with 3600 seconds, a check
        // after 5000 still books 3600. Untimed ones count up to now.
        const double effect = info && info->duration != 0 ? info->moodPerSec * static_cast<double>(info->duration) : EffectOf(buff);
        buffs.erase(buffs.begin() + static_cast<std::ptrdiff_t>(i));
        if (CatHouseDataConfig::IsMoodBuff(buff.buffType)) mood = AtLeastGraduate(mood + effect);  // it was felt all the time: nothing to celebrate
        else health += effect;
    }
}

// --- time ---

bool CatHouseData::Update() {
    // If the clock was set back, no time passes, and the step goes on from the new time.
    const std::int64_t now = DateUtils::GetNowTimeUnix(), passed = std::max<std::int64_t>(0, now - lastValueUpdateTime);
    // Applies the graduate floor to the stored mood before anything is added to it.
    SetMood(mood);
    bool isHelped = false;
    // The operator does not short-circuit, so each stock is used up even after an earlier one was
    // helped.
    for (StateValue& stock : stateValues) isHelped |= UseUp(stock, passed);
    // Ends what the meals have just settled before new states are looked for.
    CheckCancelBuff(now);
    for (const auto& [kind, info] : Table<CatHouseLoader>().BuffInfoDic) {
        if (!CheckGetBuff(kind) || AddBuff(kind, now)) continue;
        if (kind == 心满意足) AddBuff(心满意足间隔, now);
        if (kind == 干净卫生) AddBuff(干净卫生间隔, now);
    }
    // Remembered before CheckHealth, so a cat already ill does not have its health set to 0 again,
    // and one falling ill now gets its medicine state at the next step.
    const bool wasSick = IsSick();
    if (!wasSick) CheckHealth(now);
    CheckNeeds(now);
    if (wasSick) Cure(now);
    UpdateSleepTime(now);
    // A second pass, because states added above may start in the past and already be over; they
    // then leave their effect within this step.
    CheckCancelBuff(now);
    lastValueUpdateTime = now;
    return isHelped;
}
// Whoever starves for a day falls ill, at the moment when that day was over.
void CatHouseData::CheckHealth(std::int64_t now) {
    for (const CHactionType kind : {饭碗, 水碗, 猫砂}) {
        // The debt below zero divided by the rate: -100 at 0.001 per second is 100000 seconds, so
        // the illness began 13600 seconds ago. A need above zero gives a negative time and is
        // skipped.
        const std::int64_t starving = Seconds(-Stock(kind).value_Cat, Table<CatHouseLoader>().GetStateInfo(kind).UsePerSec);
        if (starving <= UntilSick) continue;
        AddBuff(生病, now - starving + UntilSick);
        health = 0;
    }
}
void CatHouseData::CheckNeeds(std::int64_t now) {
    const auto since = [&](CHactionType kind, double limit) {
        // Dates the state back to when the limit was crossed: at a need of 10, limit 20 and 0.001
        // per second, 10000 seconds ago. Repeating this each step yields the same start, apart
        // from rounding.
        return now - Seconds(limit - Stock(kind).value_Cat, Table<CatHouseLoader>().GetStateInfo(kind).UsePerSec);
    };
    if (Stock(饭碗).value_Cat <= HungryAt) AddBuff(饥饿, since(饭碗, HungryAt));
    if (Stock(水碗).value_Cat <= HungryAt) AddBuff(口渴, since(水碗, HungryAt));
    if (Stock(猫砂).value_Cat <= 0) AddBuff(CatsInfoLoader::IsCat(catId) ? 想如厕 : 想看电视, since(猫砂, 0));
}
void CatHouseData::Cure(std::int64_t now) {
    const Buff* treatment = FindBuff(治疗中);
    // Medicine is possible at once, and again when more than 16 hours have passed since the
    // treatment began.
    if (!treatment || now - treatment->startTime > BetweenMedicines) AddBuff(可喂药, now);
    else CancelBuff(可喂药);
    if (CuledHealth() < Hpmax) return;
    // CancelBuff books no effect, so health has to be set before the treatment that carried it is
    // removed.
    health = Hpmax;
    for (const CHbuff kind : {生病, 治疗中, 可喂药}) CancelBuff(kind);
}
// The light went off: the cat wakes up full of energy when the next night has ended, whenever the player looks in again.
void CatHouseData::UpdateSleepTime(std::int64_t now) {
    const Buff* lightOff = FindBuff(已关灯);
    const auto* night = Table<CatHouseLoader>().GetSleepInfo(SleepStates::睡觉);
    if (!lightOff || !night) return;
    std::int64_t morning = DateUtils::GetDayStart(lightOff->startTime) + night->end;
    // With a night ending at 07:00, a light put out at 23:00 points to the next day, one put out
    // at 01:00 to the same day.
    if (morning <= lightOff->startTime) morning += DateUtils::Day;
    // Also ends the night early if the cat is awake by the clock; the new state then starts ahead
    // of now and has no effect until morning.
    if (now < morning && Table<CatHouseLoader>().GetSleepState(now) != SleepStates::清醒) return;
    CancelBuff(已关灯);
    AddBuff(元气满满, morning);
}

// --- records ---

std::vector<std::string> CatHouseData::GetStateRecords() const {
    std::vector<std::string> records;
    for (const StateValue& stock : stateValues) {
        records.push_back(std::to_string(static_cast<int>(stock.type)) + "#" + Decimals(stock.value_Cat) + "#" + std::to_string(stock.value_Inv));
        if (CatHouseDataConfig::HasFoodType(stock.type)) records.back() += "#" + std::to_string(stock.foodId);
    }
    records.push_back(std::to_string(更新时间ID) + "#" + std::to_string(DateUtils::GetNowTimeUnix()));
    // Full health is left out, which is why ReadStateRecords starts from Hpmax.
    if (health != Hpmax) records.push_back(std::to_string(生命值ID) + "#" + Decimals(health));
    records.push_back(std::to_string(次数记录ID));
    // The order is part of the format and must match the one in ReadCounters.
    for (const int amount : {eatAmount, drinkAmount, shitAmount, ansAmount, tripUpdateAmount, playAmount, brushAmount})
        records.back() += "#" + std::to_string(amount);
    return records;
}
void CatHouseData::ReadStateRecords(const Json& records) {
    health = Hpmax;
    MyJsonUtils::EachRecord(records, [this](const Json& record) {
        const std::vector<std::string> fields = MyStringUtil::Split(record.str(), '#');
        const int id = MyJsonUtils::ParseInt(fields[0]);
        if (id == 更新时间ID) lastVisitTime = lastValueUpdateTime = std::stoll(fields.at(1));
        else if (id == 生命值ID) health = Number(fields.at(1));
        else if (id == 次数记录ID) ReadCounters(fields);
        else if (id >= 0 && id < 3) ReadStock(stateValues[id], fields);
    });
}
void CatHouseData::ReadStock(StateValue& stock, const std::vector<std::string>& fields) {
    // Both numbers are parsed before anything is stored, so an unreadable one leaves the stock as
    // it was.
    const double cat = Number(fields.at(1)), bowl = Number(fields.at(2));
    if (CatHouseDataConfig::HasFoodType(stock.type)) stock.foodId = fields.size() > 3 ? MyJsonUtils::ParseInt(fields[3]) : 0;
    stock.value_Cat = cat;
    // Clamped while still a double, since converting one outside the range of int is undefined.
    // The limit depends on invId, which must be set before the records are read.
    stock.value_Inv = static_cast<int>(std::clamp<double>(std::nearbyint(bowl), 0, stock.Value_invMax()));
}
void CatHouseData::ReadCounters(const std::vector<std::string>& fields) {
    std::vector<int> amounts;
    // All seven must be there and readable before the first counter changes; a short record
    // throws.
    for (std::size_t i = 1; i <= 7; ++i) amounts.push_back(MyJsonUtils::ParseInt(fields.at(i)));
    int* const counters[] = {&eatAmount, &drinkAmount, &shitAmount, &ansAmount, &tripUpdateAmount, &playAmount, &brushAmount};
    for (std::size_t i = 0; i < amounts.size(); ++i) *counters[i] = amounts[i];
}

std::vector<std::string> CatHouseData::GetBuffRecords() const {
    std::vector<std::string> records;
    // Kinds from 无聊 upwards are not saved, so the enum order matters here too.
    for (const Buff& buff : buffs)
        if (buff.buffType < 无聊) records.push_back(std::to_string(static_cast<int>(buff.buffType)) + "#" + std::to_string(buff.startTime));
    return records;
}
void CatHouseData::ReadBuffRecords(const Json& records) {
    MyJsonUtils::EachRecord(records, [this](const Json& record) {
        const std::vector<std::string> fields = MyStringUtil::Split(record.str(), '#');
        const int kind = MyJsonUtils::ParseInt(fields[0]);
        // A start that lies ahead is moved to now. Going through AddBuff keeps a kind that is
        // recorded twice single, with the later record's start.
        if (kind != 7 && kind != 8) AddBuff(static_cast<CHbuff>(kind), std::min<std::int64_t>(std::stoll(fields.at(1)), DateUtils::GetNowTimeUnix()));
    });
}
