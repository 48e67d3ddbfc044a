// The furniture lottery. A piece serves all rooms, so nobody gets one twice. Each day the first draw is cheaper.
#include <algorithm>
#include <map>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/deeds/AchievementLoader.h"
#include "game/lottery/FurnLotteryLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Lotteries.h"
#include "local/Trade.h"

namespace {
Json& Mine(Json& pages) { return pages.at("3").at("furnLotteryPlayerData"); }
// A record that isn't exactly two numbers joined by "#", an empty one included, gives the fallback
// twice, so callers may index [0] and [1] unchecked.
std::vector<int> Pair(const Json& record, int otherwise) {
    const std::vector<int> pair = record.str().empty() ? std::vector<int>() : MyStringUtil::SplitString2Int(record.str(), '#');
    return pair.size() == 2 ? pair : std::vector{otherwise, otherwise};
}
std::string Text(int first, int second) { return std::to_string(first) + "#" + std::to_string(second); }

// The pool without the pieces the player already has. As every draw picks from this list, it is
// what keeps pieces from coming twice.
std::vector<std::string> Left(const Json& pages) {
    std::vector<std::string> left = FurnLotteryLoader::GetPool();
    std::erase_if(left, [&pages](const std::string& piece) { return Owned(pages, piece) > 0; });
    return left;
}
// An empty machine takes no tickets: they come back as what they are worth.
void BuyBack(GameServer& game, Json& pages) {
    // Without tickets, or while a piece is still left, nothing happens, so it can be called after
    // each draw and each new day.
    const Goods tickets(Const::FurnLotTicketId, static_cast<int>(Owned(pages, Const::FurnLotTicketId)));
    if (tickets.front().rewardItemNum < 1 || !Left(pages).empty()) return;
    // The worth is worked out before the tickets are taken, and the letter goes out only if taking
    // them succeeded.
    const Goods worth = Fitting(pages, tickets);
    if (!Trade(game, pages, tickets, {})) return;
    SendLetter(game, game.Asking(), Json::object({{"title", "家具券换成金枪鱼啦"}, {"vaildTime", 30 * DateUtils::Day}, {"rewardList", RewardTexts(worth)},
                                                  {"content", Json::array({"1#家具扭蛋机空啦，所有的家具都搬进了您的旅馆。", "1#剩下的家具券，都替您换成了金枪鱼。[n][n]　　　　　　　　　　——邮差 布丁"})}}));
}

// The result becomes the reply's state. With a negative one GameServer::Whole puts the pages back
// as they were.
int Draw(GameServer& game, Json& pages, int amount, Json& reply) {
    constexpr int refused = -1, tooPoor = -2, allOwned = -3;
    if (amount != 1 && amount != 10) return refused;
    const FurnLotteryLoader& rules = Table<FurnLotteryLoader>();
    std::vector<std::string> left = Left(pages);
    if (left.empty()) return allOwned;

    // With 4 pieces left, a request for ten becomes 4 draws and pays 4 times the price. The
    // discount slot still follows the amount asked for, not this smaller number.
    const int draws = std::min(amount, static_cast<int>(left.size()));
    std::vector<int> discount = Pair(Mine(pages)["discount"], 0);
    int& isCheaper = discount[amount > 1 ? 1 : 0];
    const LotteryPrice& price = rules.PriceOf(draws, isCheaper == 1, [&pages](const std::string& item) { return Owned(pages, item); });
    // The price is compared by address, so PriceOf has to return a reference into the rules: a
    // copy would never match, and the discount would never be used up.
    if (&price == &rules.DiscountPrice) isCheaper = 0;

    const std::vector<int> insure = Pair(Mine(pages)["insure"], Lotteries::FurnitureCounts::most);
    Lotteries::FurnitureCounts counts{insure[0], insure[1]};
    Goods gifts;
    for (int i = 0; i < draws; ++i) {
        gifts.emplace_back(RewardType::Item, Lotteries::DrawFurniture(left, counts), 1);
        // A drawn piece leaves the list at once, or one request could give it twice. The list
        // can't run empty before a draw, as there are no more draws than pieces.
        std::erase(left, gifts.back().rewardItemID);
        reply.at("getFurn").push(gifts.back().rewardItemID + "#1");
    }
    // The guarantee counts and the discount are written only after the payment, so a player who is
    // too poor keeps both unchanged.
    if (!Trade(game, pages, {price.type, price.count * draws}, gifts)) return tooPoor;
    constexpr std::pair<FurnLevel, int> lines[] = {{FurnLevel::SSR, 4}, {FurnLevel::SR, 5}};
    for (const auto& [level, line] : lines)
        CountAchievement(game, pages, AchievementType::Collect, line,
                         static_cast<int>(std::ranges::count_if(gifts, [&](const RewardItem& piece) { return rules.LevelOf(piece.rewardItemID) == level; })));
    Mine(pages).set("insure", Text(counts.sr, counts.ssr)).set("discount", Text(discount[0], discount[1]));
    for (const char* part : {"insure", "discount"}) reply.set(part, Mine(pages)[part]);
    BuyBack(game, pages);
    return 1;
}
}  // namespace

// The pool must not be empty. The counts say within how many draws an SR and an SSR piece must
// come. With sr at 1 and ssr at 5, this draw is an SR if the pool has one; if both are due, SSR
// goes first and SR follows with the next draw.
std::string Lotteries::DrawFurniture(const std::vector<std::string>& pool, FurnitureCounts& counts) {
    const FurnLotteryLoader& rules = Table<FurnLotteryLoader>();
    std::map<FurnLevel, std::vector<std::string>> byLevel;
    for (const std::string& piece : pool) byLevel[rules.LevelOf(piece)].push_back(piece);
    --counts.sr;
    --counts.ssr;
    const auto has = [&](FurnLevel level) { return byLevel.contains(level); };
    FurnLevel level = byLevel.begin()->first;
    if (counts.ssr <= 0 && has(FurnLevel::SSR)) level = FurnLevel::SSR;
    else if (counts.sr <= 0 && has(FurnLevel::SR)) level = FurnLevel::SR;
    else {
        // Levels without a piece are left out of the sum and the walk, so the others share their
        // chance. With shares 70, 25 and 5, a drawn 80 leaves 10 after the first level and -15
        // after the second, which is taken.
        const std::map<FurnLevel, int>& shares = rules.FurnLotActivityData.begin()->second.levelRarity;
        int sum = 0;
        for (const auto& [one, share] : shares) sum += has(one) ? share : 0;
        int drawn = Random::Range(0, sum);
        for (const auto& [one, share] : shares) {
            if (!has(one)) continue;
            level = one;
            if ((drawn -= share) < 0) break;
        }
    }
    // A count also starts again when the pool has no piece of its level, or it would sink further
    // with each draw. An SSR piece doesn't reset the SR count while SR pieces are left.
    if (level == FurnLevel::SR || !has(FurnLevel::SR)) counts.sr = FurnitureCounts::most;
    if (level == FurnLevel::SSR || !has(FurnLevel::SSR)) counts.ssr = FurnitureCounts::most;
    const std::vector<std::string>& pieces = byLevel.at(level);
    return Random::Any(pieces);
}

void InstallFurnLotteryHandlers(GameServer& game) {
    game.onceADay.push_back([&game](Json& pages, const NewDay&) {
        // Only the first slot, for single draws, is renewed; the second keeps its value. The
        // exchange after it catches tickets that came in once the machine was empty.
        Mine(pages).set("discount", Text(1, Pair(Mine(pages)["discount"], 0)[1]));
        BuyBack(game, pages);
    });
    GameServer::On(2301, [&game](Json& pages, const Json& request, Json& reply) { return Draw(game, pages, request["amount"].i32(), reply); });
}
