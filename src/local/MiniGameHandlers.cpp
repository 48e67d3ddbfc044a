// The hall of games: who enters pays, and the play is gone, however it ends. A score is worth something once for each play that was paid.
#include <algorithm>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/hub/NewMiniGameLoader.h"
#include "game/items/RewardItem.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int tooPoor = -1;
const NewMiniGameLoader& Rules() { return NewMiniGameLoader::Get(); }
Json& Mine(Json& pages) { return pages.at("4").at("newMiniGamePlayerData"); }
// Kept apart from the client's data: "paidGame" holds the plays that await a score, "taken" the
// purchases per offer, and "day" the last day that was begun.
Json& Known(Json& pages) { return pages.at("miniGames"); }  // what only the server knows
bool IsUnlocked(Json& pages, const std::string& game) {
    return std::ranges::any_of(Mine(pages)["unlockMiniGames"].items(), [&game](const Json& id) { return id.str() == game; });
}

// The price is taken only after the checks, and the game is added only after the price was paid.
int Unlock(GameServer& server, Json& pages, const std::string& id, Json& reply) {
    constexpr int refused = -2;
    const NewMiniGameCommonData* game = Rules().GetGame(id);
    if (!game || IsUnlocked(pages, id)) return refused;
    if (!Trade(server, pages, std::vector{game->unlockCost}, {})) return tooPoor;
    Mine(pages).at("unlockMiniGames").push(id);
    reply.set("unlockMiniGames", Mine(pages)["unlockMiniGames"]);
    return 1;
}
int Enter(GameServer& server, Json& pages, const std::string& id) {
    constexpr int usedUp = -2, locked = -3;
    const NewMiniGameCommonData* game = Rules().GetGame(id);
    if (!game || !IsUnlocked(pages, id)) return locked;
    const int played = Mine(pages)["playCount"].i32();
    // Tested before the trade, so a player without plays left isn't charged.
    if (played >= Rules().eventCount) return usedUp;
    if (!Trade(server, pages, std::vector{game->enterCost}, {})) return tooPoor;
    Mine(pages).set("playCount", played + 1);
    // Leaves a note of the paid play, which Score uses up. Without it a score brings nothing.
    Remember(Known(pages).at("paidGame"), id);
    return 1;
}
int Score(GameServer& server, Json& pages, const std::string& id, int score, Json& reply) {
    constexpr int unknown = -1, locked = -2, failed = -3;
    // Set before the checks, so a refused score tells the play count as well.
    reply.set("playCount", Mine(pages)["playCount"].i32());
    if (!Rules().GetGame(id)) return unknown;
    if (!IsUnlocked(pages, id)) return locked;
    // Answered with success but without a "rewardList", so a score that is sent twice is no error
    // and pays only once.
    if (!Redeem(Known(pages).at("paidGame"), id)) return 1;  // it has been rewarded, or was never paid
    const std::vector<RewardItem>& reward = Rules().GetReward(id, score);
    if (!Trade(server, pages, {}, reward)) return failed;
    reply.set("rewardList", RewardTexts(reward));
    return 1;
}

int BuyOffers(GameServer& server, Json& pages, const Json& orders, Json& reply) {
    constexpr int usedUp = -2, unknown = -3;
    Json& taken = Known(pages).at("taken");
    std::vector<RewardItem> given;
    for (const Json& order : orders) {
        // An order is the offer's index and a number of times: "5#2" buys offer 5 twice.
        const std::vector<std::string> parts = MyStringUtil::Split(order.str(), '#');
        const NewMiniGameRewardData* offer = Rules().GetOffer(parts.at(0));
        const int times = MyJsonUtils::ParseInt(parts.at(1)), before = taken[parts[0]].i32();
        // The upper bound limits the loop below and keeps the sum with "before" small.
        if (!offer || times < 1 || times > 99) return unknown;
        // A negative limit means none. With a limit of 3 and 2 already taken, one more passes and
        // two are refused.
        if (offer->limit >= 0 && before + times > offer->limit) return usedUp;
        // Bought one at a time, so that IsOfUse sees what the previous round has given: a reward
        // that is of use only once stops the second round.
        for (int i = 0; i < times; ++i) {
            if (!IsOfUse(pages, offer->rewardList)) return usedUp;
            if (!Trade(server, pages, std::vector{offer->cost}, offer->rewardList)) return tooPoor;
            given.insert(given.end(), offer->rewardList.begin(), offer->rewardList.end());
        }
        // Stored after each order, so a second order for the same offer in one request counts
        // against the same limit.
        taken.set(parts[0], before + times);
    }
    reply.set("rewardList", RewardTexts(given));
    return 1;
}
// Rebuilds the client's list from the server's own counts, as "5#2" for offer 5 taken twice. It
// must follow every change of "taken".
void TellTaken(Json& pages) {
    Json records = Json::array();
    for (const auto& [offer, times] : Known(pages)["taken"].members()) records.push(std::string(offer) + "#" + std::to_string(times.i32()));
    Mine(pages).set("conversionDatas", records);
}

// Whoever stays away on a Sunday has new offers all the same.
void BeginDay(Json& pages, const NewDay& day) {
    // The last day has to be read before it is overwritten below, since the refresh times are
    // reckoned from it.
    const std::int64_t now = day.now, last = Known(pages)["day"].i64();
    Mine(pages).set("playCount", 0);
    // Asks for the first refresh after the last day seen, not after today, so one that fell into
    // an absence still counts. An end of 0 means that the offer has no refresh.
    for (const NewMiniGameRewardData& offer : Rules().offers)
        if (const std::int64_t end = offer.NextRefresh(last); end && end <= now) Known(pages).at("taken").erase(offer.index);
    Known(pages).set("day", now);
    TellTaken(pages);
}
}  // namespace

void InstallMiniGameHandlers(GameServer& game) {
    game.onceADay.push_back(BeginDay);
    GameServer::On(4601, [&game](Json& pages, const Json& request, Json& reply) { return Unlock(game, pages, request["miniGameID"].str(), reply); });
    GameServer::On(4603, [&game](Json& pages, const Json& request, Json& reply) {
        const int state = BuyOffers(game, pages, request["conversionList"], reply);
        // Done whatever the state is, so that the reply carries the counts even if the purchase
        // was refused.
        TellTaken(pages);
        reply.set("conversionDatas", Mine(pages)["conversionDatas"]);
        return state;
    });
    GameServer::On(4604, [&game](Json& pages, const Json& request, Json& reply) { return Score(game, pages, request["miniGameID"].str(), request["score"].i32(), reply); });
    GameServer::On(4605, [&game](Json& pages, const Json& request, Json&) { return Enter(game, pages, request["miniGameID"].str()); });
}
