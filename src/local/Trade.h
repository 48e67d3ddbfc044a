// What changes hands between a player and the server. A handler pays a price and gives a reward in one call:
//
//     if (!Trade(game, pages, {Const::GoldId, 200}, row["reward"])) return tooPoor;
//
// All of it happens, or nothing. The player's client learns the new totals before the handler's reply.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/JsonReaders.h"
#include "game/items/Fitting.h"
#include "game/items/RewardItem.h"

class GameServer;

// Anything that tables and requests write as a reward ("1#5_12#3", one or a list), or counts by item id.
struct Goods : std::vector<RewardItem> {
    Goods() = default;
    Goods(const Json& rewards);
    Goods(const std::string& itemID, int count) { emplace_back(RewardType::Item, itemID, count); }
    Goods(const MyJsonUtils::ItemCounts& items);
    Goods(std::vector<RewardItem> rewards) : std::vector<RewardItem>(std::move(rewards)) {}
};

// As replies and letters write them, whatever the kind: "1#5_12#3".
std::string RewardText(const RewardItem& reward);
Json RewardTexts(const Goods& goods);

// False: the player lacks something of `takes`, or something is unknown.
bool Trade(GameServer& game, Json& pages, const Goods& takes, const Goods& gives);

// How one kind of reward changes hands; a feature says it for its own. `given`: else it is taken. False refuses the whole trade.
// What the client must know goes out with `game.Push`.
using Exchange = std::function<bool(Json& pages, const RewardItem& reward, bool given)>;
void OnReward(RewardType kind, Exchange exchange);

Holder HolderOf(const Json& pages);
Goods Fitting(const Json& pages, const Goods& rewards, int worth = worthOfOwned);  // for who plays here
// For what the player has done: all that fits, and `told` lists it.
bool Award(GameServer& game, Json& pages, const Goods& rewards, Json& told);

bool HasRoom(const Json& pages, const std::vector<RewardItem>& rewards);  // the player may own so many

// Of an item or a kind of money.
std::int64_t Owned(const Json& pages, const std::string& itemID);
bool ChangeItem(Json& pages, const std::string& itemID, std::int64_t number);  // false: unknown, or the balance doesn't allow it
