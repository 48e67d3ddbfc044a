// What the activities name must exist, and what their pages count on must hold.
#include <algorithm>
#include <cstdlib>

#include "core/GameManager.h"
#include "game/tables/ContentCheck.h"
#include "game/activity/ActivityLoader.h"
#include "game/collect/board/CollectMapData.h"
#include "game/story/NewStoryLoader.h"
#include "lib/Log.h"

namespace {
// A wheel's list must have exactly 10 places; a group of balloons may have up to 5 tiles.
constexpr std::size_t places = 10, balloons = 5;
// Groups of balloons are numbered from 1 to this.
constexpr int bunches = 4;

// Logs and goes on, so that one run can report many problems. It stops nothing: callers have to
// guard a lookup themselves before they use its result.
void Need(bool is, const std::string& where, const std::string& what) {
    if (!is) Log::Error("Activity, " + where + ": " + what);
}
void Story(const std::string& where, const std::string& act) { Need(act.empty() || Table<NewStoryLoader>().GetStory(act), where, "there is no act " + act); }
void Line(const std::string& where, const ScoreLine& line) {
    Need(!line.empty(), where, "it has no rewards");
    for (const LevelLineRwdData& step : line) Need(!step.rwdList.empty(), where, "nothing for " + std::to_string(step.score));
}

void Wheel(const ContentCheck& check, const std::string& where, const TurntableActivityData& wheel) {
    for (const auto* sizes : {&wheel.tableTypeList, &wheel.specialTableTypeList}) {
        Need(sizes->size() == places, where, "a wheel has ten places");
        for (const TurntableTileType size : *sizes) {
            const auto rewards = wheel.allTurntableRwdDataDic.find(size);
            // The test against end comes first, so any_of never looks at a size without an entry.
            // A missing entry and one whose rewards all have collectType 0 give the same message.
            Need(rewards != wheel.allTurntableRwdDataDic.end() && std::ranges::any_of(rewards->second, [](const auto& one) { return one.second.collectType != 0; }), where,
                 "nothing to collect on tiles of the size " + std::to_string(static_cast<int>(size)));
        }
    }
    for (const RewardItem* item : {&wheel.costItem, &wheel.specialCostItem}) check.Item(where, item->rewardItemID);
    Need(wheel.allTurntableExchangeDataList.size() == 2 && wheel.autoRollTime > 2, where, "two offers, and a roll that lasts until the wheel is at full speed");
}
void Vote(const ContentCheck& check, const std::string& where, const VoteActivityData& vote) {
    for (const auto& [id, option] : vote.allCharacterDic) {
        check.Cat(where, option.catID);
        check.Item(where, option.costItemID);
        // Dereferenced at once, so extraIndex must find an option. Each option is compared with
        // that one, the whole reward list included, and an empty list fails even when both agree.
        const VoteCharacter& shown = *vote.GetExtraIndexItem(option.extraIndex);  // the dialog tells both sides of the first one
        Need(option.costItemID == shown.costItemID && option.rwdList == shown.rwdList && !option.rwdList.empty(), where, "both sides cost and bring the same");
    }
    for (const auto& [id, offer] : vote.allConversionDic) check.Item(where, offer.costItemID);
    for (const VoteStory& story : vote.allStoryList) Story(where, story.storyKey);
}
void Tiles(const ContentCheck& check, const std::string& where, const BaseMiniGameActivityData& game, ActivityMiniGameEnum kind) {
    for (const auto& [index, tile] : game.allTileDataDic) {
        check.Item(where, tile.costItemID);
        Need(!game.GetTileGroupList(index).empty(), where, "tile " + std::to_string(index) + " belongs to no group");
        // For the other kinds the first test is already true, so the limit on the cost binds
        // balloons only.
        Need(kind != ActivityMiniGameEnum::Balloon || tile.costItemNum == 1 || tile.costItemNum == 2, where, "a balloon costs one or two");
        if (game.conversionCost.empty()) continue;  // what is sold and opened again and again
        const RewardItem& price = game.conversionCost.front();
        // A tile must not pay for itself. With a price of 10 and a cost of 2 it may bring at most
        // 19 of the price's item, and 20 is reported. Rewards of other items are not limited here.
        for (const RewardItem& reward : tile.rewardList)
            Need(reward.rewardItemID != price.rewardItemID || reward.rewardItemNum < price.rewardItemNum * tile.costItemNum, where, "tile " + std::to_string(index) + " brings more than it costs");
    }
    for (const auto& [id, group] : game.allGroupDataDic) {
        // The lookup gives the tiles that exist, so a count that differs from the group's own list
        // shows an index without a tile.
        Need(game.GetTileDataWithGroupID(id).size() == group.allTileIndexData.size(), where, "group " + std::to_string(id) + " has a tile that there isn't");
        Need(kind != ActivityMiniGameEnum::Balloon || (id >= 1 && id <= bunches && group.allTileIndexData.size() <= balloons), where, "more balloons than the page has");
        Story(where, group.triggerStory);
    }
}
}  // namespace

bool ActivityLoader::HasShop(int rewardPool) const {
    // Content gives null for a row of another type, so each row is tried as both of the types that
    // carry a reward pool.
    const auto sells = [rewardPool](const auto& row) {
        const auto* shop = row->template Content<ActivityType_25>();
        const auto* quiz = row->template Content<ActivityType_30>();
        return (shop && shop->rewardPoolID == rewardPool) || (quiz && quiz->rewardPoolID == rewardPool);
    };
    return std::ranges::any_of(activityDataList, [&](const auto& group) { return std::ranges::any_of(group.second, sells); });
}
// Goes through the pages first and then through the tables of records, so that a record is checked
// even when no page uses it.
void ActivityLoader::Check(const ContentCheck& check) const {
    for (const auto& [group, rows] : activityDataList)
        for (const auto& row : rows) {
            const std::string where = "page " + row->activityID + " (" + row->title + ")";
            // Need puts "Activity, " before the place on its own, while check.Picture gets it here
            // by hand.
            if (!row->contentBGIndex.empty()) check.Picture("Activity, " + where, "ActivityBGPack/" + row->contentBGIndex);
            Need(HasContent(*row), where, "its \"content\" is missing, or names a record that there isn't");
            // HasContent is asked again because Need above only logs: without this test, at would
            // throw for a page whose mini game is not in the table.
            if (const auto* game = row->Content<ActivityType_16>(); game && HasContent(*row)) Tiles(check, where, allActivityMiniGameDic.at(game->miniGameActivityID), game->activityMiniGameEnum);
        }
    for (const auto& [id, shop] : convertActivityDataDic)
        for (const BaseActivityProcessData& offer : shop.activityProcessDataList) check.Item("Activity, shop " + id, offer.costItemID);
    for (const auto& [id, vote] : allVoteActicityDataDic) Vote(check, "vote " + std::to_string(id), vote);
    for (const auto& [id, wheel] : allTurntableActivityDataDic) Wheel(check, "wheel " + std::to_string(id), wheel);
    for (const auto& [id, line] : allLineActivityDataDic) {
        Line("line " + std::to_string(id), line.allLineRwdList);
        check.Item("Activity, line " + std::to_string(id), line.scoreItemID);
    }
    // Special lines have a table of their own but are held to the same rules as the lines above.
    for (const auto& [id, line] : allSpecialLineActivityDataDic) {
        Line("special line " + std::to_string(id), line.allLineRwdList);
        check.Item("Activity, special line " + std::to_string(id), line.scoreItemID);
    }
    for (const auto& [id, level] : allLevelActivityDataDic) {
        const std::string where = "level activity " + std::to_string(id);
        Line(where, level.allLineRwdList);
        check.Item("Activity, " + where, level.energyItemID);
        // LoadFile is called for each map that the level names, and null is what counts as
        // missing.
        for (const std::string& map : level.AllMaps()) Need(CollectMapData::LoadFile(map) != nullptr, where, map + " is missing");
    }
}
