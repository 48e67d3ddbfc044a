// The garden: what stands in it, its shop, its litter, its wishes. A layout lies in "garden", by slot, as the client writes it.
#include <algorithm>
#include <map>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "engine/Random.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/RewardItem.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Players.h"
#include "local/Trade.h"

namespace {
// Carries out the garden's requests: reading and editing the layout, buying, clearing litter,
// wishing and visiting. InstallGardenHandlers binds request numbers to functions that check the
// request, pay or award through Trade, change the account's pages and fill the reply. A negative
// result makes the server undo the changes, so a function may write first and refuse afterwards,
// as EditPlaces does. Layout and shop lie in "garden", the chances for litter and wishes in
// "gardenPlayerData"; the onceADay hook refills those chances and moves the shop on.
constexpr int refused = -1;
// A slot is sound from 0 to 98.
constexpr int groupsADay = 3, slots = 99;

Json& Garden(Json& pages) { return pages.at("garden"); }
Json& Chances(Json& pages) { return pages.at("4").at("gardenPlayerData"); }
std::string DecoItem(int id) { return "24_" + std::to_string(id); }
// Range leaves out its upper bound, so this is a valid index as long as count is above 0.
int Chosen(std::size_t count) { return Random::Range(0, static_cast<int>(count)); }

// The groups take turns.
void NextShop(Json& pages) {
    const std::vector<int> groups = Table<GardenLoader>().SellGroups();
    if (groups.empty()) return;
    const Json& last = Garden(pages)["todaysShop"];
    // Goes on behind the last group shown and wraps round: with groups 1 to 5 and a shop of 1, 2,
    // 3, the next is 4, 5, 1, then 2, 3, 4. If that group is no longer in the table, it starts
    // with the first.
    const auto place = std::find(groups.begin(), groups.end(), last.empty() ? 0 : last[last.size() - 1].i32());
    std::size_t next = place == groups.end() ? 0 : static_cast<std::size_t>(place - groups.begin()) + 1;
    Json shop = Json::array();
    for (int i = 0; i < groupsADay; ++i) shop.push(groups[next++ % groups.size()]);
    Garden(pages).set("todaysShop", shop);
}

int Read(Json& pages, Json& reply) {
    // An account without a shop gets one here, so even reading can change the pages.
    if (Garden(pages)["todaysShop"].empty()) NextShop(pages);
    for (const char* part : {"placeDatas", "constDatas", "todaysShop"}) reply.set(part, Garden(pages)[part]);
    return 1;
}

// --- building ---

bool IsSound(const ServerPlaceData& place, bool isConst) {
    const auto& catalogue = Table<AdvBonusLoader>();
    // This one record holds backgrounds, not a decoration: 0 passes, any other id must be in the
    // catalogue.
    if (isConst && place.index == ServerPlaceData::firstConst)
        return std::all_of(place.bgIds.begin(), place.bgIds.end(), [&](int id) { return id == 0 || catalogue.Find("26_" + std::to_string(id)); });
    // Const records count from firstConst, so both kinds are held to the same range. Only the
    // others must name a known decoration.
    const int slot = place.index - (isConst ? ServerPlaceData::firstConst : 0);
    return slot >= 0 && slot < slots && (isConst || Table<GardenLoader>().FindDeco(place.id));
}
// Each record takes its slot, whatever was there; none of them is left of a slot that is emptied.
bool Write(Json& list, const Json& records, bool remove, bool isConst) {
    // Works on a parsed copy, so an unsound record leaves the list as it was. Of two records for
    // one slot, the later one stays.
    PlaceDataList places = ServerPlaceData::ReadList(list);
    for (const Json& record : records) {
        const ServerPlaceData place = ServerPlaceData::Parse(record.str());
        // Removing needs no more than the index, so a record whose decoration is unknown can still
        // be cleared.
        if (!remove && !IsSound(place, isConst)) return false;
        std::erase_if(places, [&](const ServerPlaceData& other) { return other.index == place.index; });
        if (!remove) places.push_back(place);
    }
    list = Json::array();
    for (const ServerPlaceData& place : places) list.push(place.Text());
    return true;
}
bool OwnsPlacedDecorations(const Json& pages) {
    // Garden and cat houses draw on one stock: two pieces in the garden and one in a house need
    // three owned. Const records aren't counted.
    std::map<int, int> placed;
    const auto count = [&](const Json& list) {
        for (const ServerPlaceData& place : ServerPlaceData::ReadList(list)) ++placed[place.id];
    };
    count(pages["garden"]["placeDatas"]);
    for (const auto& [number, house] : pages["catHouses"].members()) count(house["placeDatas"]);
    return std::all_of(placed.begin(), placed.end(), [&](const auto& deco) { return deco.second <= Owned(pages, DecoItem(deco.first)); });
}

// --- the shop ---

std::string MoneyOf(CurrencyKind kind) { return kind == CurrencyKind::Gold ? Const::GoldId : kind == CurrencyKind::Crystal ? Const::CrystalId : Const::SnapperId; }
// The id must be in the table, as the result of FindDeco is used unchecked; Buy looks it up
// beforehand.
bool IsFull(const Json& pages, int id) { return Owned(pages, DecoItem(id)) >= Table<GardenLoader>().FindDeco(id)->buyMax; }

int Buy(GameServer& game, Json& pages, int id, Json& reply) {
    constexpr int tooPoor = -2, unknown = -3, soldOut = -4;
    const GardenDecoItem* deco = Table<GardenLoader>().FindDeco(id);
    if (!deco) return unknown;
    if (IsFull(pages, id)) return soldOut;
    const RewardItem bought(RewardType::Item, DecoItem(id), 1);
    if (!Trade(game, pages, {MoneyOf(deco->priceType), deco->price}, std::vector{bought})) return tooPoor;
    reply.at("rwd").push(RewardText(bought));
    return 1;
}
int BuySet(GameServer& game, Json& pages, int id, Json& reply) {
    constexpr int tooPoor = -2, unknown = -3, full = -4, notNow = -5;
    const auto& sets = Table<GardenLoader>().decoSetInfo;
    const auto set = std::find_if(sets.begin(), sets.end(), [id](const auto& one) { return one.id == id; });
    if (set == sets.end()) return unknown;
    if (GameServer::Now() < set->startTime) return notNow;
    // One decoration at its buyMax refuses the whole set, before anything is paid.
    if (std::any_of(set->items.begin(), set->items.end(), [&](int deco) { return IsFull(pages, deco); })) return full;
    if (!Trade(game, pages, {MoneyOf(set->costType), set->cost}, set->rewards)) return tooPoor;
    reply.set("rwd", RewardTexts(set->rewards));
    return 1;
}
int NewShop(GameServer& game, Json& pages, int mode, Json& reply) {
    constexpr int byTicket = 1, tooPoor = -2;
    // Mode 1 pays with the ticket, any other with the money price. Paying comes first: who can't
    // pay keeps the present shop.
    if (!Trade(game, pages, std::vector{mode == byTicket ? Table<GardenLoader>().shopRefresh_ticket : Table<GardenLoader>().shopRefresh_money}, {})) return tooPoor;
    NextShop(pages);
    reply.set("todaysShop", Garden(pages)["todaysShop"]);
    return 1;
}

// --- litter and wishes ---

int TakeLitter(GameServer& game, Json& pages, Json& reply) {
    constexpr int noneLeft = -2;
    Json& left = Chances(pages).at("garbageChance");
    if (left.i32() < 1) return noneLeft;
    // Three times in four it is 30 to 89 gold, otherwise one to three pieces of one of the items
    // 5_1 to 5_3.
    const RewardItem found = Random::Range(0, 4) > 0 ? RewardItem(RewardType::Item, Const::GoldId, Random::Range(30, 90))
                                                     : RewardItem(RewardType::Item, "5_" + std::to_string(Random::Range(1, 4)), Random::Range(1, 4));
    if (!Trade(game, pages, {}, std::vector{found})) return refused;
    left = Json(left.i32() - 1);
    reply.set("garbageChance", left).at("rwdList").push(RewardText(found));
    return 1;
}

// The pool gives something of the same kind back, a little more of it or a little better (of what is rare only one); now and then it only splashes.
int Wish(GameServer& game, Json& pages, const std::string& itemID, Json& reply) {
    constexpr int noneLeft = -2;
    Json& left = Chances(pages).at("wishPoolChance");
    if (left.i32() < 1) return noneLeft;
    const auto* catalogue = FindTable<AdvBonusLoader>();
    const Item* given = catalogue->Find(itemID);
    if (!given) return refused;
    Goods gifts;
    // Four wishes in five bring a gift. For the fifth, gifts stays empty, yet the item and the
    // chance are spent below.
    if (Random::Range(0, 5) > 0) {
        std::vector<const Item*> kin;
        // Candidates share the given item's type and have its level or the next one up. The given
        // item qualifies by its own level, so there is normally something to draw from.
        for (const auto& [id, item] : *catalogue->GetItemDic(given->itemType))
            if (item->level >= given->level && static_cast<int>(item->level) <= static_cast<int>(given->level) + 1) kin.push_back(item.get());
        // How many depends on the draw: one or two if there was a single candidate, else one to
        // three below level A and one from A upwards.
        const Item& gift = *kin.at(Chosen(kin.size()));
        gifts.emplace_back(RewardType::Item, gift.itemID, kin.size() == 1 ? Random::Range(1, 3) : gift.level < CommonLevel::A ? Random::Range(1, 4) : 1);
    }
    // The offering is taken before the gift is awarded. If the award fails, the refusal makes the
    // server give the offering back.
    if (!Trade(game, pages, {itemID, 1}, {}) || !Award(game, pages, gifts, reply.at("rwdList"))) return refused;
    left = Json(left.i32() - 1);
    reply.set("wishPoolChance", left);
    return 1;
}

// --- visits ---

int Visit(GameServer& game, Json& reply, const std::string& player) {
    // Everything here is read from the host's record; the pages of the player who asks aren't
    // touched. A text that is no number becomes 0 through atoll.
    const Json host = Players::Person(game, std::atoll(player.c_str()));
    if (host["garden"].empty()) return refused;
    for (const char* part : {"placeDatas", "constDatas", "todaysShop"}) reply.set(part, host["garden"][part]);
    reply.set("playerCats", host["cats"]);
    return 1;
}
}  // namespace

// `place` is whatever object holds the two lists, here the garden; `pages` is the whole account,
// needed to count what is owned. Adding and changing run alike: the new record replaces the slot's
// old one.
int EditPlaces(Json& pages, Json& place, const Json& request) {
    constexpr int add = 1, remove = 2, change = 3;
    const int type = request["editType"].i32();
    if (type < add || type > change) return refused;
    const auto write = [&](const char* part, bool isConst) { return Write(place.at(part), request[part], type == remove, isConst); };
    // Ownership is checked last because it counts what the two writes have left. A refusal at that
    // point relies on the server to restore both lists.
    return write("placeDatas", false) && write("constDatas", true) && OwnsPlacedDecorations(pages) ? 1 : refused;
}

void InstallGardenHandlers(GameServer& game) {
    // The handlers are kept by GameServer and hold `game` by reference, so it must outlive them.
    GameServer::On(4901, [](Json& pages, const Json&, Json& reply) { return Read(pages, reply); });
    GameServer::On(4902, [](Json& pages, const Json& request, Json&) { return EditPlaces(pages, Garden(pages), request); });
    GameServer::On(4911, [&game](Json& pages, const Json& request, Json& reply) { return Buy(game, pages, request["id"].i32(), reply); });
    GameServer::On(4913, [&game](Json& pages, const Json& request, Json& reply) { return BuySet(game, pages, request["id"].i32(), reply); });
    GameServer::On(4914, [&game](Json& pages, const Json& request, Json& reply) { return NewShop(game, pages, request["mode"].i32(), reply); });
    GameServer::On(4921, [&game](Json&, const Json& request, Json& reply) { return Visit(game, reply, request["playerId"].str()); });
    GameServer::On(4931, [&game](Json& pages, const Json&, Json& reply) { return TakeLitter(game, pages, reply); });
    GameServer::On(4932, [&game](Json& pages, const Json& request, Json& reply) { return Wish(game, pages, request["itemId"].str(), reply); });
    // Chances are set to the day's number, not added to, so unused ones don't pile up. The shop
    // goes on from wherever it stands, also after a paid change.
    game.onceADay.push_back([](Json& pages, const NewDay&) {
        Chances(pages).set("garbageChance", Table<GardenLoader>().GarbageChanceMax).set("wishPoolChance", GardenPlayerData::WishesADay);
        NextShop(pages);
    });
}
