// The small games with the hall's cats, their presents, and the rich cat: counted by the day, and paid here.
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/battlepass/BattlePassTask.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/RewardItem.h"
#include "game/minigame/MiniGameLoader.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// Settles the four small games with cats against day counters in page 4. Each request is checked
// against its counter, which is then lowered and sent back with what was won. Goods go to the
// player through Trade, closeness to the cat through ComeCloser. The rules and rewards come from
// the MiniGameLoader table, the counts from a once-a-day callback that writes all five anew. A
// handler returns 1 when it is done, else one of these two codes.
constexpr int refused = -1, usedUp = -2;
// A reference into the account, so what is set or assigned through it is stored at once.
Json& Mine(Json& pages) { return pages.at("4").at("miniGamePlayerData"); }

// "2#5" is closeness for the cat that played, unless it has all there is; all else goes to the player.
bool Give(GameServer& game, Json& pages, int cat, const std::vector<std::string>& rewards, Json& given) {
    std::vector<RewardItem> items;
    for (const std::string& reward : rewards) {
        const auto parts = MyStringUtil::Split(reward, '#');
        // "1#2_1#30" splits into a first part of "1" and is read whole as a RewardItem, while
        // "2#5" sends 5 to ComeCloser. When that returns false, `continue` skips the push, so the
        // reply doesn't name closeness that the cat didn't get.
        if (parts.at(0) != "2") items.emplace_back(reward);
        else if (!ComeCloser(game, pages, cat, MyJsonUtils::ParseInt(parts.at(1)))) continue;
        given.push(reward);
    }
    return Trade(game, pages, {}, items);
}

int Played(GameServer& game, Json& pages, const Json& request, Json& reply) {
    Json& mine = Mine(pages);
    const int result = request["gameResult"].i32(), cat = request["catID"].i32(), left = mine["leftGameCount"].i32();
    int firstWins = mine["leftPreWinCount"].i32();
    if (left < 1) return usedUp;
    // What passes lies between CatWon and NobodyWon, so the choice of lists below can end in the
    // draw list without another test.
    if (!FindCat(pages, cat) || result < MiniGamePlayerData::CatWon || result > MiniGamePlayerData::NobodyWon) return refused;
    const MiniGameBaseData& rules = Table<MiniGameLoader>().miniGameBaseData();
    // With 2 first wins left, a win takes preWinRwdList and leaves 1; a loss or a draw leaves the
    // 2 alone. At 0 a win falls back to winRwdList.
    const bool isFirstWin = result == MiniGamePlayerData::PlayerWon && firstWins > 0;
    const auto& rewards = isFirstWin ? rules.preWinRwdList : result == MiniGamePlayerData::PlayerWon ? rules.winRwdList : result == MiniGamePlayerData::CatWon ? rules.loseRwdList : rules.DrawRwdList;
    firstWins -= isFirstWin;
    mine.set("leftGameCount", left - 1).set("leftPreWinCount", firstWins);
    CountPassTask(game, pages, BattlePassTask::CatMiniGame, 1);
    // A lost game is reported with 0, a draw not at all.
    if (result != MiniGamePlayerData::NobodyWon) CountPassTask(game, pages, BattlePassTask::CatMiniGameWins, result == MiniGamePlayerData::PlayerWon ? 1 : 0);
    Json given = Json::array();
    const bool isGiven = Give(game, pages, cat, rewards, given);
    reply.set("gameResult", result).set("leftGameCount", left - 1).set("leftPreWinCount", firstWins).set("rwdList", given);
    return isGiven ? 1 : refused;
}

int Visit(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const int times = request["exTimes"].i32(), left = Mine(pages)["richCatEventCount"].i32();
    // With 3 visits left, 3 may be taken at once, but 4 or 0 end here. The upper bound also limits
    // the multiplication below.
    if (times < 1 || times > left) return usedUp;
    // A copy: the amounts are multiplied next, and the table's own list has to stay as it is.
    std::vector<RewardItem> rewards = Table<MiniGameLoader>().richCatEventRef().rightRwd;
    for (RewardItem& reward : rewards) reward.rewardItemNum *= times;
    Mine(pages).set("richCatEventCount", left - times);
    reply.set("leftCount", left - times).set("rwdList", RewardTexts(rewards));
    return Trade(game, pages, {}, rewards) ? 1 : refused;
}

int Present(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const BaseMiniEvent* event = Table<MiniGameLoader>().GetMiniEvent(MiniGameType::Item);
    const int left = Mine(pages)["itemEventCount"].i32(), index = request["itemIndex"].i32();
    if (left < 1) return usedUp;
    // The client names only the place in the table's list, so the place has to exist. `event` is
    // tested first, because the size is read through it.
    if (!event || index < 0 || index >= static_cast<int>(event->rwdList.size())) return refused;
    RewardItem reward = event->rwdList[index];
    if (request["isWatchADS"].i32() == 1) reward.rewardItemNum *= event->rate;
    Mine(pages).set("itemEventCount", left - 1);
    reply.set("itemEventCount", left - 1).set("rwdList", RewardTexts(std::vector{reward}));
    return Trade(game, pages, {}, std::vector{reward}) ? 1 : refused;
}

int Love(GameServer& game, Json& pages, int cat, Json& reply) {
    const BaseMiniEvent* event = Table<MiniGameLoader>().GetMiniEvent(MiniGameType::Cloness);
    const int left = Mine(pages)["clonessEventCount"].i32();
    if (left < 1) return usedUp;
    if (!event || !FindCat(pages, cat)) return refused;
    // The result isn't looked at: the event is used up even for a cat that can't come closer.
    ComeCloser(game, pages, cat, event->rwdNum);
    Mine(pages).set("clonessEventCount", left - 1);
    reply.set("clonessEventCount", left - 1).set("rwdNum", event->rwdNum).set("catID", cat);
    return 1;
}
}  // namespace

// The handlers hold `game` by reference, so it has to outlive them.
void InstallCatGameHandlers(GameServer& game) {
    game.onceADay.push_back([](Json& pages, const NewDay&) {
        MiniGamePlayerData today;                          // what the client counts from, too
        today.ResetDayilyData();
        // The whole object is replaced, so what was left over yesterday isn't added to today's
        // counts.
        Mine(pages) = Json::object({{"leftGameCount", today.leftGameCount}, {"leftPreWinCount", today.leftPreWinCount}, {"clonessEventCount", today.clonessEventCount},
                                    {"itemEventCount", today.itemEventCount}, {"richCatEventCount", today.richCatEventCount}});
    });
    GameServer::On(2401, [&game](Json& pages, const Json& request, Json& reply) { return Played(game, pages, request, reply); });
    GameServer::On(2402, [&game](Json& pages, const Json& request, Json& reply) { return Love(game, pages, request["catID"].i32(), reply); });
    GameServer::On(2403, [&game](Json& pages, const Json& request, Json& reply) { return Present(game, pages, request, reply); });
    GameServer::On(2404, [&game](Json& pages, const Json& request, Json& reply) { return Visit(game, pages, request, reply); });
}
