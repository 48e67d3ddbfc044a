/*
 * Reads the tables of the cat lottery and answers questions about them by theme id. A theme names
 * its pools by id, and a pool's type is the part of its id before the underscore; most questions
 * about cats go from theme to pools to cats on that path. Prices come from a row with one entry
 * for each kind of activity, and what the player holds decides between ticket and snapper. An
 * unknown id gives a default instead of an error, while Check reports gaps in the tables to the
 * log.
 */
#include "game/lottery/CatsLotteryLoader.h"

#include <algorithm>
#include <set>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
// "2026-12-24 00:00:00": the day as players read it.
std::string DayOf(const std::string& time) {
    // Only the part before the first space is split, so a time without a clock works too. An empty
    // time has fewer than three parts and gives an empty day.
    const std::vector<std::string> date = MyStringUtil::Split(time.substr(0, time.find(' ')), '-');
    return date.size() < 3 ? "" : date[0] + "年" + date[1] + "月" + date[2] + "日";
}

std::vector<CatInLotPool> ReadPool(const Json& pool) {
    std::vector<CatInLotPool> cats;
    // The key of each entry is dropped; the place on the stage comes from mark, not from it.
    for (const auto& [place, cat] : pool.members()) cats.push_back({readInt(cat, "catId"), readInt(cat, "mark")});
    return cats;
}

RewardItem Ticket(const Json& text) {
    const LotteryPrice price(text.str());
    return {RewardType::Item, price.type, price.count};
}

// Each name once: the cat of the month may belong to a pool as well.
std::string BuildNames_Cats(const std::vector<int>& cats, const std::vector<int>& without = {}) {
    const auto& table = Table<CatsInfoLoader>();
    std::string names;
    // The set starts with the cats to leave out, so they count as named already. CheckCatBaseInfo
    // stands first in the test because GetBaseInfo is dereferenced right after it. Cats 7, 9, 7
    // without 9 give the name of 7 alone.
    std::set<int> named(without.begin(), without.end());
    for (const int cat : cats)
        if (table.CheckCatBaseInfo(cat) && named.insert(cat).second) names += (names.empty() ? "" : "/") + table.GetBaseInfo(cat)->name;
    return names;
}
std::vector<int> Joined(std::vector<int> first, const std::vector<int>& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}
}  // namespace

std::vector<int> LotPool::GetUpCats() const {
    std::vector<int> cats;
    for (const CatInLotPool& cat : pool)
        if (cat.mark > 0) cats.push_back(cat.catId);
    return cats;
}
// The exact complement of GetUpCats: an entry of the pool is in one of the two lists and not in
// both.
std::vector<int> LotPool::GetUnUpCats() const {
    std::vector<int> cats;
    for (const CatInLotPool& cat : pool)
        if (cat.mark <= 0) cats.push_back(cat.catId);
    return cats;
}

// poolType is cut from refId, so refId must stay declared before it in the struct: members are set
// up in the order of declaration, not of this list. An id without an underscore is its own type.
CatLotPool::CatLotPool(const Json& row) : LotPool{ReadPool(row["pool"])}, refId(readString(row, "refId")), poolType(refId.substr(0, refId.find('_'))), rarity(readInt(row, "rarity")) {}

StarLotActivity::StarLotActivity(const Json& row) : LotPool{ReadPool(row["starPool"])}, startTime(readString(row, "startTime")), endTime(readString(row, "endTime")) {}
// If several cats are marked, the first one in the table counts.
int StarLotActivity::Get_cat_star() const {
    const std::vector<int> cats = GetUpCats();
    return cats.empty() ? 0 : cats.front();
}
std::string StarLotActivity::Get_end_activity() const { return DayOf(endTime); }

CatsLotActivity::CatsLotActivity(const Json& row)
    : BaseTimeChecker(readString(row, "startTime"), readString(row, "endTime")),
      start(readString(row, "startTime")),
      end(readString(row, "endTime")),
      activityKind(MyJsonUtils::NumberOr(row, "activityKind")),
      _refId(readString(row, "refId")),
      _resId(readString(row, "resId")),
      _tagId(readString(row, "tagId")),
      _name(readString(row, "name")),
      pools(MyStringUtil::Split(readString(row, "pools"), ',')),
      rules(row["rules"]),
      completeRwd(MyJsonUtils::ReadRewardItemList(row, "completeRwd")),
      showIndex(readInt(row, "showIndex")),
      hide(readInt(row, "hide") == 1) {}
// The whole prefix is compared as text, so type 1 finds "1_3" but not "10_3". The first match in
// the theme's list wins, and a theme without one leaves a warning in the log each time it is
// asked.
std::string CatsLotActivity::GetPoolId_Type(int poolType) const {
    for (const std::string& pool : pools)
        if (pool.substr(0, pool.find('_')) == std::to_string(poolType)) return pool;
    Log::Warning(_refId + "未找到指定类型池：" + std::to_string(poolType));
    return "";
}
std::string CatsLotActivity::Get_end_activity() const { return DayOf(end); }

CatsLotteryLoader::CatLotConst::CatLotConst(const Json& row) {
    // The order matters: position 0 is kind 0 and position 1 is kind 1, and the price methods use
    // activityKind as the index into both lists.
    for (const char* kind : {"0", "1"}) {
        ticket.push_back(Ticket(row["ticket"][kind]));
        cost.emplace_back(RewardType::Item, Const::SnapperId, readInt(row["cost"], kind));
    }
    // The type is turned into text here because GetExchangePrice compares it with
    // CatLotPool::poolType, which is text.
    for (const Json& price : row["activity"]["catCoin_1"]) ccc1.push_back({readInt(price, "catCoin"), std::to_string(readInt(price, "poolType"))});
}

void CatsLotteryLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [key, row] : Rows(data, "AfricaConfig").members()) africaConfig.Set(MyJsonUtils::ParseInt(std::string(key)), readInt(row, "num"));
    for (const auto& [key, row] : Rows(data, "constConfig").members()) constConfig.Set(std::string(key), CatLotConst(row));
    for (const auto& [key, row] : Rows(data, "activityConfig").members()) activityConfig.Set(std::string(key), CatsLotActivity(row));
    for (const auto& [key, row] : Rows(data, "starConfig").members()) starConfig.Set(std::string(key), StarLotActivity(row));
    for (const auto& [key, row] : Rows(data, "poolConfig").members()) poolConfig.Set(std::string(key), CatLotPool(row));
    for (const auto& [key, row] : Rows(data, "limitRwdConfig").members()) limitRwdConfig.Set(std::string(key), MyJsonUtils::ReadRewardItemList(row, "rwdList"));
}

void CatsLotteryLoader::Check(const ContentCheck& check) const {
    // Pools are compared by address, which works because GetPool_Activity_PoolType points into
    // poolConfig itself. A type that a theme lacks puts a null into the set, and that matches no
    // pool.
    std::set<const CatLotPool*> drawn;
    for (const auto& [id, activity] : activityConfig)
        for (const int type : {PoolS, PoolR, PoolA, PoolLow}) drawn.insert(GetPool_Activity_PoolType(id, type));
    for (const auto& [id, pool] : poolConfig)
        if (!drawn.contains(&pool)) Log::Error("CatsLottery, pool " + id + ": no theme draws from it");
    for (const auto& [id, star] : starConfig) check.Cat("CatsLottery, star " + id, star.Get_cat_star());
    for (const auto& [id, row] : constConfig)
        for (const RewardItem& ticket : row.ticket) check.Reward("CatsLottery, price " + id, ticket);
    for (const auto& [id, activity] : activityConfig) {
        const std::string where = "CatsLottery, activity " + id;
        check.Picture(where, "CatLotteryBG/" + activity._resId);
        check.Picture(where, "CatLotteryTag/" + activity._tagId);
        for (const int type : {PoolS, PoolR, PoolA, PoolLow})
            if (!GetPool_Activity_PoolType(id, type)) Log::Error(where + ": there is no pool of type " + std::to_string(type));
        std::set<int> known;
        // GetCats joins all pools of the theme, so a cat standing in two different pools is
        // reported just like one standing twice in the same pool.
        for (const int cat : GetCats(id)) {
            check.CatToMeet(where, cat);
            if (!known.insert(cat).second) Log::Error(where + ": cat " + std::to_string(cat) + " stands there twice");
        }
    }
}

// --- themes ---

int CatsLotteryLoader::GetActivityKind(const std::string& activityId) const {
    const CatsLotActivity* activity = GetCatsLotActivity(activityId);
    return activity ? activity->activityKind : 1;
}
std::string CatsLotteryLoader::GetResId(const std::string& activityId) const {
    const CatsLotActivity* activity = GetCatsLotActivity(activityId);
    return activity ? activity->_resId : "3";
}
std::string CatsLotteryLoader::GetTagID(const std::string& activityId) const {
    const CatsLotActivity* activity = GetCatsLotActivity(activityId);
    return activity ? activity->_tagId : "";
}
int CatsLotteryLoader::GetShowIndex(const std::string& activityId) const {
    const CatsLotActivity* activity = GetCatsLotActivity(activityId);
    return activity ? activity->showIndex : 0;
}
std::string CatsLotteryLoader::GetEndTime(const std::string& activityId) const {
    const CatsLotActivity* activity = GetCatsLotActivity(activityId);
    return activity ? activity->end : "";
}
std::int64_t CatsLotteryLoader::GetLotteryActivityStartTime(const std::string& activityId) const {
    const CatsLotActivity* activity = GetCatsLotActivity(activityId);
    // An unknown theme and one without a start both give 0.
    return activity && !activity->start.empty() ? DateUtils::GetTimeStampFromString(activity->start) : 0;
}
int CatsLotteryLoader::GetLotteryActivityLeftTime(const std::string& activityId) const {
    const CatsLotActivity* activity = GetCatsLotActivity(activityId);
    // A theme without an end gives 0 as well, so 0 alone doesn't say that the time is up.
    return activity && activity->HasEndTimeSetting() ? static_cast<int>(DateUtils::GetLastDay_CatLot(activity->start, activity->end)) : 0;
}
std::string CatsLotteryLoader::GetTitle(const std::string& activityId) const {
    const CatsLotActivity* activity = GetCatsLotActivity(activityId);
    // The title is the id of the first reward for a full stage; further rewards in that list
    // aren't looked at.
    return activity && !activity->completeRwd.empty() ? activity->completeRwd.front().rewardItemID : "";
}

std::vector<std::string> CatsLotteryLoader::GetAllUnLockActivity() const {
    std::vector<std::string> coming;
    for (const auto& [id, activity] : activityConfig)
        if (!activity.hide && !activity.IsStart()) coming.push_back(id);
    return coming;
}
const StarLotActivity* CatsLotteryLoader::GetCurrStarLotActivity() const {
    // Both bounds are inclusive. Should two periods overlap, the one that comes first in
    // starConfig is taken.
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    for (const auto& [id, star] : starConfig)
        if (DateUtils::GetTimeStampFromString(star.startTime) <= now && now <= DateUtils::GetTimeStampFromString(star.endTime)) return &star;
    return nullptr;
}
std::vector<std::string> CatsLotteryLoader::GetAllCollectTitle() const {
    std::vector<std::string> titles;
    for (const auto& [id, rewards] : limitRwdConfig)
        for (const RewardItem& reward : rewards) titles.push_back(reward.rewardItemID);
    return titles;
}

// Without a cat of the month the lines that speak of it are left out.
std::optional<CommonTip> CatsLotteryLoader::GetRulesDescription(const std::string& activityId) const {
    const CatsLotActivity* activity = GetCatsLotActivity(activityId);
    if (!activity) return std::nullopt;
    const StarLotActivity* star = GetCurrStarLotActivity();
    // Gives the marked or the unmarked cats of one pool of the theme. A missing pool gives an
    // empty list, so its mark in the text is replaced by nothing.
    const auto cats = [&](int type, bool up) {
        const CatLotPool* pool = GetPool_Activity_PoolType(activityId, type);
        return !pool ? std::vector<int>() : up ? pool->GetUpCats() : pool->GetUnUpCats();
    };
    // The marked cats of the month count among the rarest ones that come more often. The joined
    // list serves twice: as s_cats_up, and as what s_cats_un leaves out, so that a cat unmarked in
    // the pool but marked for the month is named in one place only.
    const std::vector<int> stars = star ? star->GetUpCats() : std::vector<int>(), rareUp = Joined(cats(PoolS, true), stars);
    // The marks are replaced one after the other in this order, and text put in by one is searched
    // again for those that follow. A new mark that is part of a longer one has to stand after it,
    // or it would break the longer one up.
    const std::pair<const char*, std::string> marks[] = {
        {"title_activity", activity->_name},
        {"end_activity", activity->Get_end_activity()},
        {"end_star", star ? star->Get_end_activity() : ""},
        {"cat_star", star ? BuildNames_Cats({star->Get_cat_star()}) : ""},
        {"cats_activity", BuildNames_Cats(Joined(Joined(cats(PoolS, true), cats(PoolR, true)), Joined(cats(PoolA, true), cats(PoolLow, true))))},
        {"s_cats_up", BuildNames_Cats(rareUp)},
        {"s_cats_un", BuildNames_Cats(Joined(cats(PoolS, false), star ? star->GetUnUpCats() : std::vector<int>()), rareUp)},
        {"r_cats_up", BuildNames_Cats(cats(PoolR, true))},
        {"r_cats_un", BuildNames_Cats(cats(PoolR, false))},
        {"a_cats_up", BuildNames_Cats(cats(PoolA, true))},
        {"a_cats_un", BuildNames_Cats(cats(PoolA, false))},
        {"bcd_all", BuildNames_Cats(Joined(cats(PoolLow, true), cats(PoolLow, false)))},
    };
    const auto filled = [&](std::string line) {
        for (const auto& [mark, by] : marks) MyStringUtil::ReplaceAll(line, mark, by);
        return line;
    };
    CommonTip rules(filled(activity->rules.tipTitle), {});
    // The raw line is searched, before filled() runs, because the mark is gone from the text
    // afterwards.
    for (const std::string& line : activity->rules.tipList)
        if (star || line.find("cat_star") == std::string::npos) rules.tipList.push_back(filled(line));
    return rules;
}

// --- cats ---

std::vector<const CatLotPool*> CatsLotteryLoader::PoolsOf(const std::string& activityId) const {
    // Keeps the order in which the theme lists its pools, and passes over ids that poolConfig
    // doesn't have. The pointers lead into poolConfig, so they hold no longer than its entries do.
    std::vector<const CatLotPool*> pools;
    if (const CatsLotActivity* activity = GetCatsLotActivity(activityId))
        for (const std::string& id : activity->pools)
            if (const CatLotPool* pool = poolConfig.Find(id)) pools.push_back(pool);
    return pools;
}
const CatLotPool* CatsLotteryLoader::GetPool_Activity_PoolType(const std::string& activityId, int poolType) const {
    const CatsLotActivity* activity = GetCatsLotActivity(activityId);
    return activity ? poolConfig.Find(activity->GetPoolId_Type(poolType)) : nullptr;
}
std::vector<int> CatsLotteryLoader::GetCats(const std::string& activityId) const {
    std::vector<int> cats;
    for (const CatLotPool* pool : PoolsOf(activityId))
        for (const CatInLotPool& cat : pool->pool) cats.push_back(cat.catId);
    return cats;
}
std::vector<CatInLotPool> CatsLotteryLoader::GetAllCatInPool() const {
    std::vector<CatInLotPool> cats;
    // Pools are joined as they are: a cat in the pools of two themes appears twice, each time with
    // the mark it has there.
    for (const auto& [id, pool] : poolConfig) cats.insert(cats.end(), pool.pool.begin(), pool.pool.end());
    return cats;
}
std::vector<int> CatsLotteryLoader::GetCatsPoolTop5Ids(const std::string& activityId) const {
    // Collects the marks 1 to 5 from all pools and sorts by them: marks 3, 0, 1 and 7 leave the
    // cats with 1 and 3, in that order. Cats with a higher mark come more often but don't stand on
    // the stage.
    std::vector<CatInLotPool> marked;
    for (const CatLotPool* pool : PoolsOf(activityId))
        std::copy_if(pool->pool.begin(), pool->pool.end(), std::back_inserter(marked), [](const CatInLotPool& cat) { return cat.mark >= 1 && cat.mark <= static_cast<int>(stagePlaces); });
    std::sort(marked.begin(), marked.end(), [](const CatInLotPool& a, const CatInLotPool& b) { return a.mark < b.mark; });
    // With marks from 1 to 5, more than five cats can only mean that some mark is given twice.
    // Which of two equal marks comes first is not fixed, as std::sort doesn't keep their order.
    // Fewer than five are returned as they are.
    if (marked.size() > stagePlaces) {
        Log::Warning("mark cat count is not 5");
        marked.resize(stagePlaces);
    }
    std::vector<int> cats;
    for (const CatInLotPool& cat : marked) cats.push_back(cat.catId);
    return cats;
}
int CatsLotteryLoader::GetDemoteCatId(const std::string& activityId) const {
    // Drawn anew at each call, so a caller that needs the same cat twice has to keep the id.
    const CatLotPool* pool = GetPool_Activity_PoolType(activityId, PoolLow);
    return pool && !pool->pool.empty() ? Random::Any(pool->pool).catId : 0;
}
int CatsLotteryLoader::GetLotCount(int pityKey) const {
    const int* count = africaConfig.Find(pityKey);
    return count ? *count : 0;
}

// --- prices ---

RewardItem CatsLotteryLoader::GetAimLotPrice(const std::string& row, int activityKind) const {
    const CatLotConst* prices = constConfig.Find(row);
    if (!prices) {
        Log::Warning("CatsLottery: there is no price " + row);
        return {RewardType::Item, Const::SnapperId, 99999};  // nobody can pay that
    }
    // Only kinds 0 and 1 have prices. Any other kind, a negative one included, makes at() throw
    // instead of reading past the list.
    const auto index = static_cast<std::size_t>(activityKind);
    // A ticket goes before snapper, and its own count is returned as the price.
    return Data<ItemPlayerData>().IsHaveItem(prices->ticket.at(index).rewardItemID) ? prices->ticket[index] : prices->cost.at(index);
}
std::vector<RewardItem> CatsLotteryLoader::GetAimLotPrice_Ten_Real(const std::string& row, int activityKind) const {
    constexpr int draws = 10;
    const CatLotConst* prices = constConfig.Find(row);
    RewardItem crystal(RewardType::Item, Const::CrystalId, 0);
    if (!prices) return {crystal, {RewardType::Item, Const::SnapperId, 999999}, {RewardType::Item, Const::CatLotTicketId, 0}};
    const auto index = static_cast<std::size_t>(activityKind);
    const std::string& ticket = prices->ticket.at(index).rewardItemID;
    // Tickets pay as many of the ten draws as they can, and snapper pays the rest. With 3 tickets
    // and a snapper price of 100 the result is 0 crystal, 7 * 100 = 700 snapper and 3 tickets;
    // with 10 or more tickets the snapper part is 0. The three parts keep their places even when
    // they are 0.
    const int tickets = std::min(draws, Data<ItemPlayerData>().GetItemAmount(ticket));
    return {crystal, {RewardType::Item, Const::SnapperId, (draws - tickets) * prices->cost.at(index).rewardItemNum}, {RewardType::Item, ticket, tickets}};
}
LotteryPrice CatsLotteryLoader::GetExchangePrice(const std::string& activityId, int catId, const std::string& row) const {
    const CatLotConst* prices = constConfig.Find(row);
    // Without a price row there are no pools to search, and the price stays 0. Otherwise the cat
    // must be marked in a pool of this theme, and the type of that pool sets the price. An
    // unmarked cat, or one whose pool type has no price, ends at 0 too.
    for (const CatLotPool* pool : prices ? PoolsOf(activityId) : std::vector<const CatLotPool*>())
        for (const CatInLotPool& cat : pool->pool)
            if (cat.catId == catId && cat.mark >= 1)
                for (const CatCoinConst& price : prices->ccc1)
                    if (price.poolType == pool->poolType) return {Const::CatCoin, price.catCoin};
    return {Const::CatCoin, 0};
}
