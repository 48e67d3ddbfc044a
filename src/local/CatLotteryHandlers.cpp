// The cat lottery: which themes are open, who comes, and what a double turns into. What was drawn stands in "lottery", by kind of theme.
#include <algorithm>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/RewardItem.h"
#include "game/lottery/CatsLotteryLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Lotteries.h"
#include "local/Trade.h"

namespace {
using Themes = CatsLotteryLoader;
// Results below zero tell the client why nothing was done, and 1 means success. These two are
// shared by the requests of this file; further codes are local to each request, so "closed" is -3
// for a draw but -5 for an exchange.
constexpr int refused = -1, tooPoor = -2;
// Applies to each kind of theme on its own, since the history is stored by kind.
constexpr std::size_t keptHistory = 200;

Json& Mine(Json& pages) { return pages.at("3").at("catLotteryPlayerData"); }
Json& History(Json& pages, int kind) { return pages.at("lottery").at("history").at(std::to_string(kind)); }

// The start belongs to the window and the end does not, and an empty date leaves that side
// unbounded. SendTitles passes an earlier moment as now to ask about the past.
bool IsOpen(const CatsLotActivity& theme, std::int64_t now = GameServer::Now()) {
    return (theme.start.empty() || DateUtils::GetTimeStampFromString(theme.start) <= now) && (theme.end.empty() || now < DateUtils::GetTimeStampFromString(theme.end));
}
// An unknown id counts as closed, so a caller that gets true may look the theme up without
// checking for null.
bool IsOpen(const std::string& activityId) {
    const CatsLotActivity* theme = Table<Themes>().GetCatsLotActivity(activityId);
    return theme && IsOpen(*theme);
}
// The list is built anew, so closed themes drop out of it. Draws and exchanges don't rely on it:
// they ask IsOpen at the moment of the request.
void OpenThemes(Json& pages, const NewDay&) {
    Json open = Json::array();
    for (const auto& [id, theme] : Table<Themes>().Activities())
        if (IsOpen(theme)) open.push(id);
    Mine(pages).set("activityId", open);
}

int CoinsFor(int catId) {                          // a double's, by rarity
    // The rarity is the index, so it has to lie between 0 and 8: rarity 4 pays 8 coins, and the
    // two highest both pay 60.
    constexpr int coins[] = {0, 1, 2, 3, 8, 20, 50, 60, 60};
    return coins[static_cast<std::size_t>(Table<CatsInfoLoader>().IsCatSR(catId))];
}

// --- what counts towards the sure ones: "0#1#12" ---

int CountOf(const Json& pages, int kind, int key) {
    // The closing "#" keeps key 1 from matching key 12: "0#1#" fits "0#1#12", which gives 12, but
    // not "0#12#5".
    const std::string start = std::to_string(kind) + "#" + std::to_string(key) + "#";
    for (const Json& record : pages["3"]["catLotteryPlayerData"]["guaranteedData"])
        if (record.str().starts_with(start)) return std::atoi(record.str().c_str() + start.size());
    return 0;
}
// Overwrites the record that CountOf would find, or adds one if there is none, so both must build
// the same prefix.
void Count(Json& pages, int kind, int key, int count) {
    const std::string start = std::to_string(kind) + "#" + std::to_string(key) + "#";
    Json& records = Mine(pages).at("guaranteedData");
    for (Json& record : records.items())
        if (record.str().starts_with(start)) return void(record = start + std::to_string(count));
    records.push(start + std::to_string(count));
}

// --- a draw ---

Goods PriceOf(const Json& pages, int kind, int times) {
    const Json& prices = GameServer::Table("CatsLottery")["constConfig"]["configData"][Themes::priceRow];
    const LotteryPrice ticket(prices["ticket"][std::to_string(kind)].str());
    // Tickets go first and snappers pay for the rest: ten draws with 4 tickets held cost 4 tickets
    // and 6 times the single price.
    const int tickets = std::min(times, static_cast<int>(Owned(pages, ticket.type)));
    Goods price;
    if (tickets > 0) price.emplace_back(RewardType::Item, ticket.type, tickets);
    if (tickets < times) price.emplace_back(RewardType::Item, Const::SnapperId, (times - tickets) * prices["cost"][std::to_string(kind)].i32());
    return price;
}

// The title for a stage on which the player knows everybody.
Goods ForFullStage(const Json& pages, const std::string& activityId) {
    const std::vector<int> stage = Table<Themes>().GetCatsPoolTop5Ids(activityId);
    const std::string title = Table<Themes>().GetTitle(activityId);
    // The check for an empty stage is needed because all_of is true for an empty range, which
    // would give the title away for nothing.
    const bool isFull = !stage.empty() && std::all_of(stage.begin(), stage.end(), [&](int cat) { return FindCat(pages, cat).has_value(); });
    // A title that is owned or still waiting in a letter isn't given again. The theme is looked up
    // without a null check, so activityId must be a known one.
    return isFull && !title.empty() && Owned(pages, title) == 0 && !IsInLetter(pages, title) ? Goods(Table<Themes>().GetCatsLotActivity(activityId)->completeRwd) : Goods();
}
bool GiveForFullStage(GameServer& game, Json& pages, const std::string& activityId, Json& reply) {
    const Goods extra = ForFullStage(pages, activityId);
    // Set even when nothing is due, so the reply then carries an empty list.
    reply.set("extralRwd", RewardTexts(extra));
    return Trade(game, pages, {}, extra);
}

bool Welcome(GameServer& game, Json& pages, int catId, Json& drawn) {
    Goods gifts;
    // Has to be asked before the trade below, which hands the cat over and would make every
    // newcomer look like a double.
    const bool isNew = !FindCat(pages, catId);
    gifts.emplace_back(RewardType::CatPiece, std::to_string(catId), isNew ? 0 : PlayerCatsData::Pieces_StarUpReq);
    if (!isNew) gifts.emplace_back(RewardType::Item, Const::CatCoin, CoinsFor(catId));
    drawn.set("catID", std::to_string(catId)).set("rewards", RewardTexts(gifts));
    return Trade(game, pages, {}, gifts);
}

int Draw(GameServer& game, Json& pages, const std::string& activityId, int times, Json& reply) {
    constexpr int closed = -3;
    if (times != 1 && times != 10) return refused;
    if (!IsOpen(activityId)) return closed;
    const int kind = Table<Themes>().GetActivityKind(activityId);
    // Paid before anything is drawn; on failure neither the counts nor the history have been
    // touched.
    if (!Trade(game, pages, PriceOf(pages, kind, times), {})) return tooPoor;
    // Read once and carried through all the draws, so a ten continues the same count as ten single
    // draws. They are written back after the loop.
    Lotteries::CatCounts counts{CountOf(pages, kind, Themes::SureS), CountOf(pages, kind, Themes::SureR)};
    Json newest = Json::array();
    for (int i = 0; i < times; ++i) {
        const int catId = Lotteries::DrawCat(activityId, counts);
        // Each cat is handed over before the next is drawn, so a cat that comes twice within one
        // ten is a double the second time.
        if (!Welcome(game, pages, catId, reply.at("result").push(Json::object()))) return refused;
        newest.push(std::to_string(kind) + "#" + std::to_string(catId) + "#0#" + std::to_string(GameServer::Now()));
    }
    // History runs from newest to oldest. This draw's entries are turned round, then the earlier
    // ones follow until 200 are reached, so with a full history a ten pushes out the ten oldest.
    std::reverse(newest.items().begin(), newest.items().end());
    for (const Json& before : History(pages, kind))
        if (newest.size() < keptHistory) newest.push(before);
    History(pages, kind) = newest;
    Count(pages, kind, Themes::SureS, counts.s);
    Count(pages, kind, Themes::SureR, counts.r);
    // Comes after both counts are stored, so that the client gets the new values.
    reply.set("guaranteedData", Mine(pages)["guaranteedData"]);
    // Comes last because a cat from this very draw may complete the stage.
    return GiveForFullStage(game, pages, activityId, reply) ? 1 : refused;
}

// Who has met the last one elsewhere needs no draw for it, nor a theme that is still open.
void SendTitles(GameServer& game, Json& pages, const NewDay& day) {
    // The start of the day, moved back by the days passed: with 3 passed, it is the start of the
    // day three days ago. A theme that closed in between was still open then and can still bring
    // its title.
    const std::int64_t last = DateUtils::GetDayStart(day.now) - std::max(day.passed, 0) * DateUtils::Day;
    for (const auto& [id, theme] : Table<Themes>().Activities()) {
        const Goods title = IsOpen(theme) || IsOpen(theme, last) ? ForFullStage(pages, id) : Goods();
        if (title.empty()) continue;
        SendLetter(game, game.Asking(), Json::object({{"title", "「" + theme._name + "」的头衔"}, {"vaildTime", 30 * DateUtils::Day}, {"rewardList", RewardTexts(title)},
                                                      {"content", Json::array({"1#台上的猫咪，你都认识啦！", "1#大家一起挑了这个头衔，送给你。[n][n]　　　　　　　　　　——邮差 布丁"})}}));
    }
}

int ExchangeCoins(GameServer& game, Json& pages, const std::string& activityId, int catId, Json& reply) {
    constexpr int closed = -5, full = -4, notForSale = -3;
    if (!IsOpen(activityId)) return closed;
    // Themes of the collectors' kind sell nothing. A price of 0 from the table means the same for
    // a single cat.
    const int price = Table<Themes>().GetActivityKind(activityId) == Themes::collectorsKind ? 0 : Table<Themes>().GetExchangePrice(activityId, catId, Themes::priceRow).count;
    if (price == 0) return notForSale;
    const auto cat = FindCat(pages, catId);
    // A cat is full once its pieces cover all its missing stars: two stars below the maximum, that
    // is twice Pieces_StarUpReq. Checked before the trade, so no coins are spent on it.
    if (cat && PiecesOf(pages, catId) >= (PlayerCatsData::MaxStar - cat->catStar) * PlayerCatsData::Pieces_StarUpReq) return full;
    if (!Trade(game, pages, {Const::CatCoin, price}, std::vector{RewardItem(RewardType::CatPiece, std::to_string(catId), 0)})) return tooPoor;
    reply.set("cat", std::to_string(catId));
    return GiveForFullStage(game, pages, activityId, reply) ? 1 : refused;
}

int TellHistory(Json& pages, const Json& request, Json& reply) {
    const Json& all = History(pages, request["hisType"].i32());
    // Pages count from 1, and anything lower is read as 1: page 3 of size 20 starts at entry 40
    // and ends at 59. A page past the end gives an empty result, not an error.
    const int size = std::clamp(request["pageSize"].i32(), 1, 50), first = (std::max(1, request["page"].i32()) - 1) * size;
    reply.set("totalCount", static_cast<int>(all.size())).set("result", Json::array());
    for (int i = first; i < std::min(first + size, static_cast<int>(all.size())); ++i) reply.at("result").push(all[i]);
    return 1;
}

// Draws by weight, taking each cat's weight off the number until it falls below zero. With weights
// 1, 3, 1 a drawn 2 becomes 1, then -2, and picks the second cat. An empty list gives 0.
int Of(const std::vector<CatInLotPool>& cats) {    // marked ones come more often
    constexpr int often = 3;
    int sum = 0;
    for (const CatInLotPool& cat : cats) sum += cat.mark > 0 ? often : 1;
    int drawn = Random::Range(0, sum);
    for (const CatInLotPool& cat : cats)
        if ((drawn -= cat.mark > 0 ? often : 1) < 0) return cat.catId;
    return 0;
}
}  // namespace

int Lotteries::DrawCat(const std::string& activityId, CatCounts& counts) {
    const Themes& themes = Table<Themes>();
    const auto share = [&](int type) { return themes.GetPool_Activity_PoolType(activityId, type)->rarity; };
    // Both counters include the present draw, so with a limit of 80 the 80th draw after 79 misses
    // is the sure one.
    ++counts.s;
    ++counts.r;
    int type = Themes::PoolS;
    if (counts.s < themes.GetLotCount(Themes::SureS)) {
        // The pools' shares are weights and needn't add up to 100. With shares 2, 10, 30 and 58, a
        // drawn 11 becomes 9, then -1, and stops at PoolR. The walk relies on the pool types being
        // consecutive, from PoolS to PoolLow.
        int drawn = Random::Range(0, share(Themes::PoolS) + share(Themes::PoolR) + share(Themes::PoolA) + share(Themes::PoolLow));
        while (type < Themes::PoolLow && (drawn -= share(type)) >= 0) ++type;
        // Lifts only the lesser pools, so a lucky PoolS stays.
        if (type > Themes::PoolR && counts.r >= themes.GetLotCount(Themes::SureR)) type = Themes::PoolR;
    }
    // Each pool resets its own counter alone. If PoolS comes while PoolR is due, counts.r stays at
    // its limit and PoolR remains due for the next draw.
    if (type == Themes::PoolS) counts.s = 0;
    if (type == Themes::PoolR) counts.r = 0;
    // A copy, because the star cats are mixed in below and the loaded table must stay as it is.
    std::vector<CatInLotPool> cats = themes.GetPool_Activity_PoolType(activityId, type)->pool;
    if (const StarLotActivity* star = themes.GetCurrStarLotActivity(); star && type == Themes::PoolS)
        for (const CatInLotPool& cat : star->pool) {
            // Removed first so that the cat isn't listed twice, which would raise its chance; the
            // star list's own mark then sets its weight.
            std::erase_if(cats, [&cat](const CatInLotPool& other) { return other.catId == cat.catId; });
            cats.push_back(cat);
        }
    return Of(cats);
}

// The handlers keep a reference to game, so it must outlive them.
void InstallCatLotteryHandlers(GameServer& game) {
    game.newDay.push_back(OpenThemes);
    game.newDay.push_back([&game](Json& pages, const NewDay& day) { SendTitles(game, pages, day); });
    GameServer::On(2501, [&game](Json& pages, const Json& request, Json& reply) { return Draw(game, pages, request["activityId"].str(), request["times"].i32(), reply); });
    GameServer::On(2502, [&game](Json& pages, const Json& request, Json& reply) { return ExchangeCoins(game, pages, request["activityId"].str(), request["catId"].i32(), reply); });
    GameServer::On(2504, [](Json& pages, const Json& request, Json& reply) { return TellHistory(pages, request, reply); }, false);
}
