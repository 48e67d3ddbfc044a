// The farm: its levels, its warehouse, and the orders that cats are out for.
//
// A running order's record has a fifth field: how many percent of each of its rewards have been handed out already.
#include <algorithm>
#include <optional>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/farm/FarmLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// Runs the farm: areas grow, cats go out for orders, and the goods they bring are stored, sold or
// moved to the bag. Start takes the gold and writes a duty record, SpeedUp shortens it, Finish
// pays it out through HandOut, and Stop drops it. Levels, warehouse and duties all lie in
// "farmPlayerData", mostly as text with fields parted by '#'. The levels that LevelUp raises set
// the limits for the rest: room in the warehouse, orders at once and the bonus.
constexpr int refused = -1;
constexpr std::int64_t tolerance = 2;          // seconds by which the player's clock may be ahead
constexpr int partly = 2;                      // a state that is no refusal: the attempt failed, the order still runs

Json& Farm(Json& pages) { return pages.at("3").at("farmPlayerData"); }

// --- levels ---

struct Growth {
    int level = 0, rate = 0;                   // rate: what earlier failures add to the chance, in percent
};
// Null for an area that has no record yet; GrowthOf takes that as level 0. The '#' keeps area 1
// from matching area 12.
Json* AreaRecord(Json& pages, FarmAreaType area) {
    for (Json& record : Farm(pages).at("areaData").items())
        if (record.str().starts_with(std::to_string(static_cast<int>(area)) + "#")) return &record;
    return nullptr;
}
// The camp keeps its numbers in fields of their own, the other areas in a text: "2#3#10" is area 2
// at level 3 with a rate of 10.
Growth GrowthOf(Json& pages, FarmAreaType area) {
    const Json& camp = Farm(pages)["farmData"];
    if (area == FarmAreaType::Camp) return {camp["farmLevel"].i32(), camp["farmExLvUpRate"].i32()};
    const Json* record = AreaRecord(pages, area);
    const std::vector<int> fields = record ? MyStringUtil::SplitString2Int(record->str(), '#') : std::vector{0, 0, 0};
    return {fields.at(1), fields.at(2)};
}
void Grow(Json& pages, FarmAreaType area, Growth to) {
    if (area == FarmAreaType::Camp) {
        Farm(pages).at("farmData").set("farmLevel", to.level).set("farmExLvUpRate", to.rate);
        return;
    }
    // An area that grows for the first time gets its record here.
    Json* record = AreaRecord(pages, area);
    const std::string text = std::to_string(static_cast<int>(area)) + "#" + std::to_string(to.level) + "#" + std::to_string(to.rate);
    (record ? *record : Farm(pages).at("areaData").push("")) = text;
}
int CampLevel(Json& pages) { return GrowthOf(pages, FarmAreaType::Camp).level; }
const FarmLoader::CampLvData& Camp(Json& pages) { return Table<FarmLoader>().GetCampLvData(CampLevel(pages)); }

// What is put in beyond the requirement; nothing that the level has no use for.
std::optional<int> RateOf(const FarmLoader::LvUpReqData& req, const Goods& extras) {
    int rate = req.baseRate;
    for (const RewardItem& extra : extras) {
        const auto known = std::find_if(req.upLevelMatRateReqs.begin(), req.upLevelMatRateReqs.end(),
                                        [&](const FarmLoader::LvUpMat& material) { return material.rewardItem.rewardItemID == extra.rewardItemID; });
        // A material that this level doesn't list, or a number outside 0 to 100, spoils the whole
        // attempt. The bound also keeps the product below small.
        if (known == req.upLevelMatRateReqs.end() || extra.rewardItemNum < 0 || extra.rewardItemNum > 100) return std::nullopt;
        // With a base of 40, two extras of rate 5 make 50.
        rate += known->rate * extra.rewardItemNum;
    }
    return rate;
}

int LevelUp(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int lacking = -2, top = -3, campTooSmall = -4;
    const auto area = static_cast<FarmAreaType>(request["areaId"].i32());
    const Growth now = GrowthOf(pages, area);
    // Set first, so that refusals too tell the player's present state.
    reply.set("lv", now.level).set("returnRate", now.rate);
    if (FarmRefUtils::GetName(area).empty()) return refused;
    if (now.level < 1) {                       // it opens by itself, once the camp is large enough
        if (!Table<FarmLoader>().IsUnlockedAt(area, CampLevel(pages))) return lacking;
        Grow(pages, area, {1, 0});
        reply.set("lv", 1);
        return 1;
    }
    const FarmLoader::LvUpReqData* req = Table<FarmLoader>().GetLvUpReq(area, now.level);
    // No row for the present level means that there is nothing above it.
    if (!req) return top;
    if (area != FarmAreaType::Camp && now.level >= Camp(pages).areaLvMax) return campTooSmall;
    const Goods extras(request["exMat"]);
    const std::optional<int> rate = RateOf(*req, extras);
    Goods price(req->upLevelMatReqs);
    price.insert(price.end(), extras.begin(), extras.end());
    // The rate is checked first, so nothing is paid for extras that don't fit. Requirement and
    // extras are paid in one trade.
    if (!rate || !Trade(game, pages, price, {})) return lacking;
    const int chance = std::min(*rate + now.rate, 100);
    if (Random::Range(0, 100) < chance) {
        Grow(pages, area, {now.level + 1, 0});
        reply.set("lv", now.level + 1).set("returnRate", 0);
        return 1;
    }
    Goods back;                                // half of it can still be used; the gold is spent
    // Halves are rounded down: 5 give back 2, and a single one gives back nothing.
    for (const RewardItem& paid : price)
        if (paid.rewardItemID != Const::GoldId && paid.rewardItemNum > 1) back.emplace_back(RewardType::Item, paid.rewardItemID, paid.rewardItemNum / 2);
    Trade(game, pages, {}, back);
    reply.set("returnList", RewardTexts(back));
    // Half of the chance is carried into the next attempt: 40 fails and leaves 20, the next has 40
    // + 20 = 60, and after another failure 30 are left. Success sets it back to 0.
    Grow(pages, area, {now.level, chance / 2});
    reply.set("returnRate", chance / 2);
    return partly;
}

// --- the warehouse ---

Json& Warehouse(Json& pages) { return Farm(pages).at("farmData").at("farmInventory"); }
// An entry is the item's id, '#' and the number; an item without an entry counts as 0.
int Stored(Json& pages, const std::string& itemID) {
    for (const Json& entry : Warehouse(pages))
        if (entry.str().starts_with(itemID + "#")) return std::atoi(entry.str().c_str() + itemID.size() + 1);
    return 0;
}
// A negative number takes goods out. The total is built before the old entry is erased, since
// Stored reads that entry. At 0 no entry is written; a total such as "#10" doesn't end in "#0" and
// stays.
void Store(Json& pages, const std::string& itemID, int number) {
    const std::string total = itemID + "#" + std::to_string(Stored(pages, itemID) + number);
    auto& entries = Warehouse(pages).items();
    std::erase_if(entries, [&](const Json& entry) { return entry.str().starts_with(itemID + "#"); });
    if (!total.ends_with("#0")) entries.push_back(total);
}
int RoomFor(Json& pages, const std::string& itemID) {
    const FarmAreaType area = FarmRefUtils::AreaOf(itemID);
    // Goods that belong to no growing area count as the camp's, and the warehouse doesn't keep
    // them.
    if (area == FarmAreaType::Camp) return 0;
    int room = Table<FarmLoader>().GetAreaMatMax(area, CampLevel(pages), GrowthOf(pages, area).level);
    // All goods of an area share its room: of 50 places, 30 of one and 15 of another leave 5.
    for (const Json& entry : Warehouse(pages))
        if (FarmRefUtils::AreaOf(entry.str()) == area) room -= std::atoi(entry.str().c_str() + (entry.str().find('#') + 1));
    return std::max(room, 0);
}
// An unknown item has no room, and neither has one whose number is at or above its maximum.
int RoomInBag(const Json& pages, const std::string& itemID) {
    const Item* item = Table<AdvBonusLoader>().Find(itemID);
    return item ? static_cast<int>(std::max<std::int64_t>(item->maxCount - Owned(pages, itemID), 0)) : 0;
}

int PriceOf(const std::string& itemID) {
    const Item* item = Table<AdvBonusLoader>().Find(itemID);
    // The item's level must lie between 1 and 8, as the table has an entry for just these; level 3
    // costs 7.
    constexpr int prices[] = {2, 4, 7, 14, 25, 40, 60, 90};  // by rank, from D
    return item ? prices[static_cast<int>(item->level) - 1] : 0;
}
// Takes goods out of the warehouse: mode 1 sells them for gold, mode 2 moves them to the bag. An
// entry is "id#number".
int Deal(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int notThere = -2, bagFull = -3, unknownMode = -4, tooFew = -5;
    const int mode = request["mode"].i32();
    if (mode != 1 && mode != 2) return unknownMode;
    std::int64_t worth = 0;
    Goods gives;
    for (const Json& entry : request["itemsList"]) {
        const std::vector<std::string> fields = MyStringUtil::Split(entry.str(), '#');
        // Read anew for every entry, after Store has lowered it: with 5 stored, an item listed
        // twice with 3 is refused the second time, as 2 are left.
        const int number = fields.size() > 1 ? std::atoi(fields[1].c_str()) : 0, stored = Stored(pages, fields[0]);
        if (stored < 1) return notThere;
        if (number < 1 || number > stored) return tooFew;
        if (mode == 2 && number > RoomInBag(pages, fields[0])) return bagFull;
        Store(pages, fields[0], -number);
        worth += std::int64_t{number} * PriceOf(fields[0]);
        if (mode == 2) gives.emplace_back(RewardType::Item, fields[0], number);
    }
    // `exMoney` is a percentage: ten pieces at 7 are worth 70, and at 120 they bring 84. It is
    // applied to the sum, so rounding costs at most one coin.
    if (mode == 1) gives = Goods(Const::GoldId, static_cast<int>(worth * Camp(pages).exMoney / 100));
    reply.set("rwd", RewardTexts(gives));
    return Trade(game, pages, {}, gives) ? 1 : refused;
}

// --- orders ---

struct Duty {
    const FarmLoader::OrderData* order = nullptr;
    std::vector<std::string> fields;           // order, cats, start, speed-ups, percents handed out: "40_20"
    std::int64_t Passed() const { return GameServer::Now() - std::stoll(fields.at(2)); }
    // Speed-ups shorten the time needed and leave the start alone: 3600 seconds with two speed-ups
    // of 600 become 2400.
    std::int64_t Duration() const { return order->costTime - std::int64_t{std::stoi(fields.at(3))} * Table<FarmLoader>().speedUp.accTime; }
    // The tolerance lets an order of 600 seconds count as complete from 599 on, since 599 + 2 is
    // more than 600.
    bool IsComplete() const { return Passed() + tolerance > Duration(); }
    int Handed(std::size_t reward) const {     // older records have one number for all
        const std::vector<int> percents = MyStringUtil::SplitString2Int(fields.size() > 4 ? fields[4] : "0", '_');
        // The last number stands for all rewards beyond it: with "40_20" reward 1 has 20, while a
        // plain "40" holds for every reward.
        return percents.at(std::min(reward, percents.size() - 1));
    }
    std::string Text() const {
        std::string text;
        for (const std::string& field : fields) text += (text.empty() ? "" : "#") + field;
        return text;
    }
};
Json* DutyRecord(Json& pages, const std::string& orderId) {
    for (Json& record : Farm(pages).at("catsOnDuty").items())
        if (record.str().starts_with(orderId + "#")) return &record;
    return nullptr;
}
// The fields are a copy of the record, so whoever changes them must write Text() back. Empty when
// either the record or the order's row in the table is lacking.
std::optional<Duty> Find(Json& pages, const std::string& orderId) {
    const Json* record = DutyRecord(pages, orderId);
    const FarmLoader::OrderData* order = Table<FarmLoader>().GetOrder(orderId);
    return record && order ? std::optional(Duty{order, MyStringUtil::Split(record->str(), '#')}) : std::nullopt;
}
void Dismiss(Json& pages, const std::string& orderId) {
    std::erase_if(Farm(pages).at("catsOnDuty").items(), [&](const Json& record) { return record.str().starts_with(orderId + "#"); });
}

// The player's, neither in the hall nor out for another order, and good enough.
bool CanGo(Json& pages, int catId, const StatusReq& req) {
    const auto cat = FindCat(pages, catId);
    if (!cat || cat->roomData == "1_1" || !req.CheckFit(catId, cat->closenessLv)) return false;
    const Json& duties = Farm(pages)["catsOnDuty"];
    return std::none_of(duties.begin(), duties.end(), [&](const Json& duty) {
        // The second field of a duty names its cats, parted by '_'.
        const std::vector<std::string> members = MyStringUtil::Split(MyStringUtil::Split(duty.str(), '#').at(1), '_');
        return std::find(members.begin(), members.end(), std::to_string(catId)) != members.end();
    });
}
bool CanGo(Json& pages, const std::vector<StatusReq>& reqs, const std::vector<std::string>& members) {
    std::vector<int> cats;
    for (const std::string& member : members) cats.push_back(std::atoi(member.c_str()));
    if (cats.size() != reqs.size()) return false;
    // Cats and requirements are matched by position, so their order in the request counts. One cat
    // can't fill two places.
    for (std::size_t i = 0; i < cats.size(); ++i)
        if (std::count(cats.begin(), cats.end(), cats[i]) > 1 || !CanGo(pages, cats[i], reqs[i])) return false;
    return true;
}
int Start(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int running = -2, tooPoor = -3, tooMany = -4, tooSmall = -5;
    const std::string &orderId = request["orderId"].str(), &members = request["memberList"].str();
    const FarmLoader::OrderData* order = Table<FarmLoader>().GetOrder(orderId);
    if (!order) return refused;
    if (DutyRecord(pages, orderId)) return running;
    const int areaLv = GrowthOf(pages, order->area).level;
    // An order that asks for no area level still needs its area opened, at level 1.
    if (areaLv < std::max(order->areaLvReq, 1) || CampLevel(pages) < order->campLvReq) return tooSmall;
    if (static_cast<int>(Farm(pages)["catsOnDuty"].size()) >= Camp(pages).orderMax) return tooMany;
    if (!CanGo(pages, order->catReqs, MyStringUtil::Split(members, '_'))) return refused;
    // The payment is the last check: once the gold is taken, nothing below refuses.
    if (!Trade(game, pages, {Const::GoldId, order->costMoney}, {})) return tooPoor;
    // The last two fields begin at 0: no speed-ups, and nothing handed out.
    Farm(pages).at("catsOnDuty").push(orderId + "#" + members + "#" + std::to_string(GameServer::Now()) + "#0#0");
    reply.set("orderId", orderId).set("startTime", GameServer::Now());
    return 1;
}

// Goods fill the warehouse first; what has no room there, and all else, goes to the bag.
bool HandOut(GameServer& game, Json& pages, const std::vector<RewardItem>& rewards, Json& reply) {
    Goods toBag;
    for (const RewardItem& reward : rewards) {
        // A reward of 10 with room for 6 is split: 6 are stored and 4 go to the bag.
        const int stored = std::min(reward.rewardItemNum, RoomFor(pages, reward.rewardItemID)), rest = reward.rewardItemNum - stored;
        if (rest > RoomInBag(pages, reward.rewardItemID)) return false;
        if (stored > 0) {
            // Stored at once, so that RoomFor sees it when the next reward belongs to the same
            // area.
            Store(pages, reward.rewardItemID, stored);
            reply.at("inventory").push(RewardText({RewardType::Item, reward.rewardItemID, stored}));
        }
        if (rest > 0) toBag.emplace_back(RewardType::Item, reward.rewardItemID, rest);
    }
    for (const RewardItem& item : toBag) reply.at("rwd").push(RewardText(item));
    return Trade(game, pages, {}, toBag);
}
// Whole, or the share that is due by now; each part once. A bag full of what the warehouse never keeps holds nothing up:
// that waits for room, until the order's end.
int Finish(GameServer& game, Json& pages, const std::string& orderId, Json& reply) {
    constexpr int notRunning = -1, noRoom = -3;
    std::optional<Duty> duty = Find(pages, orderId);
    if (!duty) return notRunning;
    const bool complete = duty->IsComplete();
    // After 300 of 1200 seconds 25 percent are due. A start time ahead of the clock gives 0.
    const int due = complete ? 100 : static_cast<int>(std::max<std::int64_t>(duty->Passed(), 0) * 100 / duty->Duration());
    const int bonus = complete ? Random::Range(Camp(pages).exReward_min, Camp(pages).exReward_max + 1) : 0;  // a larger camp has its ways
    std::vector<RewardItem> rewards = duty->order->rwd;
    std::string handed;
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        RewardItem& reward = rewards[i];
        // `now` doesn't fall below what was already handed out, even when the clock gives a
        // smaller share.
        const int whole = reward.rewardItemNum, before = duty->Handed(i), now = std::max(before, due), room = RoomInBag(pages, reward.rewardItemID);
        const bool isStored = FarmRefUtils::AreaOf(reward.rewardItemID) != FarmAreaType::Camp;
        // Subtracting two rounded totals loses nothing between the parts: of 7, 40 percent give 2,
        // and the rest gives 7 - 2 = 5. Taking 60 percent of 7 would give just 4. The bonus goes
        // to the farm's goods.
        reward.rewardItemNum = whole * now / 100 - whole * before / 100 + (isStored ? whole * bonus / 100 : 0);
        const bool waits = !isStored && reward.rewardItemNum > room;
        if (waits) reward.rewardItemNum = complete ? room : 0;
        // A reward that waits keeps its old percentage, so its share is still due next time. At
        // the order's end the bag gets what fits, and the remainder lapses with the record.
        handed += (i > 0 ? "_" : "") + std::to_string(waits ? before : now);
    }
    if (!HandOut(game, pages, rewards, reply)) return noRoom;
    if (complete) {
        Dismiss(pages, orderId);
        return 1;
    }
    // Older records may lack the fifth field, so it is made before it is written.
    duty->fields.resize(5);
    duty->fields[4] = handed;
    *DutyRecord(pages, orderId) = duty->Text();
    return partly;
}
int FinishAll(GameServer& game, Json& pages, const Json& orderIds, Json& reply) {
    constexpr int tooEarly = -2;
    for (const Json& id : orderIds) {
        const int state = Finish(game, pages, id.str(), reply);
        if (state == 1) continue;
        // Clears what earlier orders of the list have put into the reply, as the whole request is
        // answered with a refusal.
        reply.set("rwd", Json::array()).set("inventory", Json::array());
        // A running order is `partly` for Finish but too early here, where just complete ones
        // count: it is told as "id#-2".
        reply.at("stateList").push(id.str() + "#" + std::to_string(state == partly ? tooEarly : state));
        return refused;
    }
    return orderIds.empty() ? refused : 1;
}

int SpeedUp(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int noChance = -2, complete = -3;
    const int chances = Farm(pages)["accChance"].i32();
    std::optional<Duty> duty = Find(pages, request["orderId"].str());
    reply.set("accChance", chances);
    if (!duty) return refused;
    // Comes before the payment, so nothing is spent on an order that can already be collected.
    if (duty->IsComplete()) return complete;
    if (chances < 1) return noChance;
    // For accType 1 the cost is paid on top; a chance is used up either way.
    if (request["accType"].i32() == 1 && !Trade(game, pages, Table<FarmLoader>().speedUp.accCost, {})) return refused;
    duty->fields[3] = std::to_string(std::stoi(duty->fields.at(3)) + 1);
    *DutyRecord(pages, duty->order->id) = duty->Text();
    Farm(pages).set("accChance", chances - 1);
    reply.set("accChance", chances - 1);
    return 1;
}
int Stop(Json& pages, const std::string& orderId) {
    constexpr int notRunning = -2, complete = -3;
    const std::optional<Duty> duty = Find(pages, orderId);
    // Asks for the record and not for the duty, so an order that the table doesn't know can still
    // be dropped.
    if (!DutyRecord(pages, orderId)) return notRunning;
    // A complete order is left for Finish to pay out. Stopping one that still runs gives back
    // neither gold nor goods.
    if (duty && duty->IsComplete()) return complete;
    Dismiss(pages, orderId);
    return 1;
}
}  // namespace

void InstallFarmHandlers(GameServer& game) {
    GameServer::On(3108, [&game](Json& pages, const Json& request, Json& reply) { return LevelUp(game, pages, request, reply); });
    GameServer::On(3141, [&game](Json& pages, const Json& request, Json& reply) { return Start(game, pages, request, reply); });
    GameServer::On(3142, [&game](Json& pages, const Json& request, Json& reply) { return Finish(game, pages, request["orderId"].str(), reply); });
    GameServer::On(3143, [&game](Json& pages, const Json& request, Json& reply) { return SpeedUp(game, pages, request, reply); });
    GameServer::On(3144, [](Json& pages, const Json& request, Json&) { return Stop(pages, request["orderId"].str()); });
    GameServer::On(3145, [&game](Json& pages, const Json& request, Json& reply) { return FinishAll(game, pages, request["orderIdList"], reply); });
    GameServer::On(3151, [&game](Json& pages, const Json& request, Json& reply) { return Deal(game, pages, request, reply); });
    // The chances are set and not added to, so those left from the day before don't pile up.
    game.onceADay.push_back([](Json& pages, const NewDay&) { Farm(pages).set("accChance", Table<FarmLoader>().speedUp.maxTicket); });
}
