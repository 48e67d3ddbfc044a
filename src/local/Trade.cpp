/*
 * Moves items, money and other rewards between a player's pages and the server. Trade sends its
 * goods one by one through Hand, first what is taken and then what is given; Hand passes items to
 * ChangeItem and other kinds to the exchange that OnReward stored for them. Owned and ChangeItem
 * are the only places here that know how balances are written: money under its currency's name,
 * other items as "id#count" texts in the bag. A kind used as a price needs its exchange registered
 * before the trade, or the trade is refused.
 */
#include "local/Trade.h"

#include <algorithm>
#include <map>
#include <set>

#include "core/Const.h"
#include "core/GameManager.h"
#include "game/activity/MiniGameActivityData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/Item.h"
#include "lib/Log.h"
#include "local/GameServer.h"
#include "local/Handlers.h"

namespace {
// The highest balance a player may hold, which still fits a signed 32-bit integer. ChangeItem
// refuses what would exceed it and doesn't cut it down.
constexpr std::int64_t most = 2'000'000'000;
constexpr const char* currencies[] = {"gold", "crystal", "snapper"};  // by kind, from 1

// Only three-character ids can be money: "2_1" is gold and "2_3" is snapper. "2_4" and "2_10" give
// null and are kept in the bag like other items.
const char* CurrencyOf(const std::string& itemID) {
    const int kind = itemID.size() == 3 && itemID.starts_with("2_") ? itemID[2] - '0' : 0;
    return kind < 1 || kind > 3 ? nullptr : currencies[kind - 1];
}
template <class Bag>  // constant or not
auto* EntryOf(Bag& bag, const std::string& itemID) {
    // The "#" ends the id, so a search for "5_1" doesn't stop at the entry "5_12#3".
    const std::string start = itemID + "#";
    for (auto& entry : bag.items())
        if (entry.str().starts_with(start)) return &entry;
    // Both returns must have the same type for `auto*`, const or not. `decltype` takes only the
    // type, so element 0 isn't touched even when the bag is empty.
    return static_cast<decltype(&bag.items()[0])>(nullptr);
}

// The map is made at the first call, so features can register without depending on the order in
// which global objects are built.
std::map<RewardType, Exchange>& Exchanges() {
    static std::map<RewardType, Exchange> exchanges;
    return exchanges;
}

bool IsItem(const RewardItem& reward) { return reward.rewardType == RewardType::Item; }

// A kind that no feature has brought yet can't be paid with; given, it is left out.
bool Hand(Json& pages, const RewardItem& reward, bool given) {
    // A negative count is refused in both directions: taking -5 would otherwise add 5 to the
    // balance.
    if (IsItem(reward)) return reward.rewardItemNum >= 0 && ChangeItem(pages, reward.rewardItemID, given ? reward.rewardItemNum : -std::int64_t{reward.rewardItemNum});
    if (const auto known = Exchanges().find(reward.rewardType); known != Exchanges().end() && known->second) return known->second(pages, reward, given);
    Log::Warning("GameServer: nobody gives rewards of kind " + std::to_string(static_cast<int>(reward.rewardType)));
    return given;
}

// Only ids go into the message, each once however often it occurs in the goods. Other kinds are
// left to their exchanges, and goods without items send nothing.
void TellTotals(GameServer& game, int type, const Goods& goods) {
    std::set<std::string> told;
    Json ids = Json::array();
    for (const RewardItem& reward : goods)
        if (IsItem(reward) && told.insert(reward.rewardItemID).second) ids.push(reward.rewardItemID);
    if (!ids.empty()) game.Push(game.Asking(), Json::object({{"type", type}, {"key", 0}, {"state", 1}, {"itemList", ids}}));
}
}  // namespace

Goods::Goods(const Json& rewards) {
    if (rewards.isString()) emplace_back(rewards.str());
    for (const Json& reward : rewards) emplace_back(reward.str());
}
Goods::Goods(const MyJsonUtils::ItemCounts& items) {
    for (const auto& [itemID, count] : items) emplace_back(RewardType::Item, itemID, count);
}

std::string RewardText(const RewardItem& reward) {
    return std::to_string(static_cast<int>(reward.rewardType)) + "#" + reward.rewardItemID + "#" + std::to_string(reward.rewardItemNum);
}
Json RewardTexts(const Goods& goods) {
    Json texts = Json::array();
    for (const RewardItem& reward : goods) texts.push(RewardText(reward));
    return texts;
}

// Registering a kind again replaces its earlier exchange.
void OnReward(RewardType kind, Exchange exchange) { Exchanges()[kind] = std::move(exchange); }

// Prices are taken before rewards are given, so a reward can't help to pay for itself: with 150
// gold, a price of 200 and a reward of 100 fail at 150 - 200. The item totals are announced after
// the last Hand has succeeded, so a refused trade announces none.
bool Trade(GameServer& game, Json& pages, const Goods& takes, const Goods& gives) {
    return game.Whole(pages, [&] {
        for (const RewardItem& reward : takes)
            if (!Hand(pages, reward, false)) return false;
        for (const RewardItem& reward : gives)
            if (!Hand(pages, reward, true)) return false;
        TellTotals(game, 603, takes);
        TellTotals(game, 602, gives);
        return true;
    });
}

// The three functions keep a reference to `pages`, so the holder must not outlive them. A cat that
// is owned counts as Here while a piece of it is still of use, and as Complete after that; the
// piece with count 0 serves only for that question.
Holder HolderOf(const Json& pages) {
    return {[&pages](const std::string& itemID) { return Owned(pages, itemID); }, [&pages](int catId) {
        const RewardItem cat(RewardType::CatPiece, std::to_string(catId), 0);
        return !FindCat(pages, catId) ? Holder::Cat::Away : IsOfUse(pages, {cat}) ? Holder::Cat::Here : Holder::Cat::Complete;
    }, [&pages](const std::string& itemID) {
        ActivityMiniGameData open;
        for (const auto& [game, tiles] : pages["activities"]["tiles"].members()) open.SetMiniGameTileData(std::stoi(game), tiles.str());
        return open.IsDoneWith(itemID);
    }};
}
// Rewards for which GetRwdItem finds no item have no limit here and pass.
bool HasRoom(const Json& pages, const std::vector<RewardItem>& rewards) {
    return std::ranges::all_of(rewards, [&](const RewardItem& reward) {
        const Item* item = reward.GetRwdItem();
        return !item || reward.rewardItemNum <= RoomFor(*item, HolderOf(pages));
    });
}
Goods Fitting(const Json& pages, const Goods& rewards, int worth) { return Fitting(rewards, HolderOf(pages), worth); }
// `told` is filled before the trade is tried, so its list holds good only when the result is true.
bool Award(GameServer& game, Json& pages, const Goods& rewards, Json& told) {
    const Goods goods = Fitting(pages, rewards);
    for (const RewardItem& reward : goods) told.push(RewardText(reward));
    return Trade(game, pages, {}, goods);
}

std::int64_t Owned(const Json& pages, const std::string& itemID) {
    if (const char* currency = CurrencyOf(itemID)) return pages["1"]["currencyPlayerData"][currency].i64();
    const Json* entry = EntryOf(pages["1"]["itemPlayerData"], itemID);
    // The count begins after the id and its "#": for "5_12#3" that is offset 4 + 1. An item
    // without an entry counts as 0.
    return entry ? std::atoll(entry->str().c_str() + itemID.size() + 1) : 0;
}

bool ChangeItem(Json& pages, const std::string& itemID, std::int64_t number) {
    // `number` is negative when something is taken. The 64-bit sum can pass the limit without
    // wrapping, and all checks come before the first write, so a refusal leaves the pages as they
    // were.
    const std::int64_t total = Owned(pages, itemID) + number;
    if (!GameServer::Table("AdvBonus").has(itemID) || total < 0 || total > most) return false;
    if (const char* currency = CurrencyOf(itemID)) {
        pages.at("1").at("currencyPlayerData").set(currency, total);
        return true;
    }
    Json& bag = pages.at("1").at("itemPlayerData");
    // An existing entry is overwritten and a missing one appended. Taking the last piece leaves
    // "5_12#0" in the bag, which Owned reads as 0.
    Json* entry = EntryOf(bag, itemID);
    (entry ? *entry : bag.push("")) = itemID + "#" + std::to_string(total);
    return true;
}
