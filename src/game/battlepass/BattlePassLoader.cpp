/*
 * Turns the battle pass tables into seasons, score sources, level costs, shops, gachas and tasks,
 * and answers lookups on them. Loading runs in a fixed order: seasons, shops and gachas are read
 * first, then seasons marked as like another are filled from that one. Season falls back to some
 * season rather than fail, while Score and GetTaskRef return null for what they don't know. Check
 * goes over the finished result and only logs what doesn't fit.
 */
#include "game/battlepass/BattlePassLoader.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
BattlePassSeasonRef ReadSeason(const Json& row) {
    BattlePassSeasonRef season;
    season.refId = readInt(row, "refId");
    season.startTime = DateUtils::GetTimeStampFromString(readString(row, "startTime"));
    season.endTime = DateUtils::GetTimeStampFromString(readString(row, "endTime"));
    season.price = readInt(row, "price");
    season.scoreRate = readInt(row, "scoreRate");
    season.couPon = readString(row, "couPon");
    season.resId = readString(row, "resId");
    season.tip = CommonTip(row["tip"]);
    // Two parts are needed, title and frame in that order; with fewer both ids stay empty.
    if (const std::vector<std::string> proud = MyStringUtil::Split(readString(row, "specialRwd"), '#'); proud.size() > 1) {
        season.titleId = proud[0];
        season.frameId = proud[1];
    }
    for (const auto& [key, level] : row["content"].members())
        season.levels.push_back({readInt(level, "refId"), readInt(level, "score"), readInt(level, "isBetter") == 1, MyJsonUtils::ReadRewardItemList(level, "rwd_Free"), MyJsonUtils::ReadRewardItemList(level, "rwd_Pass")});
    // Puts the levels in order whatever the order of the rows; Check expects LevelAt(n) to be
    // level n.
    std::sort(season.levels.begin(), season.levels.end(), [](const auto& a, const auto& b) { return a.level < b.level; });
    return season;
}
}  // namespace

// Adds up the free and the paid track over all levels: 10 on a free level and 20 on a paid one
// give 30.
int BattlePassSeasonRef::GetRwdCountOf(const std::string& itemID) const {
    int count = 0;
    for (const BattlePassSeasonContentRef& level : levels)
        for (const auto* rewards : {&level.rwd_Free, &level.rwd_Pass})
            for (const RewardItem& reward : *rewards) count += reward.rewardItemID == itemID ? reward.rewardItemNum : 0;
    return count;
}

void BattlePassLoader::LoadGameObjectData(const Json& data) {
    *this = BattlePassLoader();
    for (const auto& [key, row] : Rows(data, "season").members()) dic_BattlePassSeason[readInt(row, "refId")] = ReadSeason(row);
    // A missing max_day or max_week is read as -1, which keeps it apart from a limit of 0.
    for (const auto& [key, row] : Rows(data, "score").members())
        scores.push_back({MyJsonUtils::ReadEnum<SrcType_BattlePassScore>(row, "refId"), readInt(row, "max_day", -1), readInt(row, "max_week", -1), readInt(row, "score"), readString(row, "name")});
    for (const auto& [key, row] : Rows(data, "levelUp").members()) levelUpCosts.push_back(readInt(row, "cost"));
    for (const auto& [key, row] : Rows(data, "shop").members())
        for (const auto& [number, suit] : row["content"].members())
            shops[readInt(row, "refId")].push_back({readInt(suit, "suitId"), MyJsonUtils::ReadIntList(suit, "cost"), MyJsonUtils::ReadIntList(suit, "crystal")});
    for (const auto& [key, row] : Rows(data, "gacha").members()) {
        BattlePassGachaRef& gacha = gachas[readInt(row, "refId")];
        // Only the first cost counts; at() throws if the list is empty, as it does for each prize
        // below.
        gacha.cost = MyJsonUtils::ReadRewardItemList(row, "cost").at(0);
        gacha.tip = CommonTip(row["tip"]);
        for (const auto& [number, prize] : row["content"].members()) gacha.prizes.emplace_back(MyJsonUtils::ReadRewardItemList(prize, "rwd").at(0)).rewardItemWeight = MyJsonUtils::readFloat(prize, "weight");
    }
    // A second pass, because it copies from seasons, shops and gachas that must all be read by
    // now. If season 12 is like 3, it takes the levels, price and rewards of 3 but keeps its own
    // id, start and end.
    for (const auto& [key, row] : Rows(data, "season").members()) {
        const int id = readInt(row, "refId"), like = readInt(row, "like");  // an earlier year's
        if (!like) continue;
        // A copy, so setting the id and times below leaves the season it came from unchanged.
        BattlePassSeasonRef season = Season(like);
        season.refId = id;
        season.startTime = dic_BattlePassSeason[id].startTime;
        season.endTime = dic_BattlePassSeason[id].endTime;
        dic_BattlePassSeason[id] = std::move(season);
        shops[id] = shops[like];
        gachas[id] = gachas[like];
    }
    // try_emplace keeps the first row of a type; later rows with the same type are ignored.
    for (const auto& [key, row] : Rows(data, "task").members())
        dic_BattlePassTask.try_emplace(readInt(row, "type"), BattlePassTaskRef{readInt(row, "type"), readInt(row, "score"), readString(row, "desc"), MyJsonUtils::ReadStringList(row, "contentPool")});
    // With several rows the last one sets both the cost and the limit.
    for (const auto& [key, row] : Rows(data, "taskLimit").members()) {
        taskDayRollCost = MyJsonUtils::ReadRewardItem(row, "rollCost");
        taskDayRollLimit = readInt(row, "rollLimit");
    }
}

// An unknown id gets the first season, and an empty table gets a shared blank one, so callers
// needn't test for null. The blank has one default level, so its list of levels isn't empty.
const BattlePassSeasonRef& BattlePassLoader::Season(int id) const {
    static const BattlePassSeasonRef none = [] {
        BattlePassSeasonRef empty;
        empty.levels.emplace_back();
        return empty;
    }();
    const auto found = dic_BattlePassSeason.find(id);
    return found != dic_BattlePassSeason.end() ? found->second : dic_BattlePassSeason.empty() ? none : dic_BattlePassSeason.begin()->second;
}
// Takes the last season in the map's order that has begun: with starts at 100, 200 and 300, time
// 250 gives the second. The end isn't looked at, so a gap between seasons belongs to the earlier
// one. Before the first start the first id is returned, and 1 if there are no seasons.
int BattlePassLoader::SeasonAt(std::int64_t time) const {
    int now = dic_BattlePassSeason.empty() ? 1 : dic_BattlePassSeason.begin()->first;
    for (const auto& [id, season] : dic_BattlePassSeason)
        if (season.startTime <= time) now = id;
    return now;
}
// The pointer leads into the loader's own list and doesn't survive another load.
const BattlePassScoreRef* BattlePassLoader::Score(SrcType_BattlePassScore source) const {
    const auto found = std::find_if(scores.begin(), scores.end(), [source](const auto& score) { return score.refId == source; });
    return found == scores.end() ? nullptr : &*found;
}
const BattlePassTaskRef* BattlePassLoader::GetTaskRef(int taskType) const {
    const auto found = dic_BattlePassTask.find(taskType);
    return found == dic_BattlePassTask.end() ? nullptr : &found->second;
}

void BattlePassLoader::Check(const ContentCheck& check) const {
    if (dic_BattlePassSeason.empty()) Log::Error("BattlePass: no season");
    for (const auto& [id, season] : dic_BattlePassSeason) {
        const std::string place = "BattlePass, season " + std::to_string(id);
        for (const std::string& item : {season.couPon, season.titleId, season.frameId}) check.Item(place, item);
        // Levels count from 1, without gaps or repeats, and each needs a score of at least 1.
        for (int level = 1; level <= season.LevelCount(); ++level)
            if (season.LevelAt(level).level != level || season.LevelAt(level).score < 1) Log::Error(place + ": level " + std::to_string(level));
        if (!shops.contains(id) || !gachas.contains(id)) Log::Error(place + ": its tokens buy nothing");
    }
    for (const auto& [id, suits] : shops)
        for (const BattlePassSuitShopRef& suit : suits) {
            // Both price lists are matched to pieces by position, so each must have exactly as
            // many entries as there are pieces.
            const auto pieces = static_cast<std::size_t>(BattlePassSuitShopRef::pieces);
            if (suit.cost_Coin.size() != pieces || suit.cost_Crystal.size() != pieces) Log::Error("BattlePass, suit " + std::to_string(suit.suitId) + ": nine prices each");
            for (int piece = 1; piece <= BattlePassSuitShopRef::pieces; ++piece) check.Item("BattlePass, shop", suit.Piece(piece));
        }
}
