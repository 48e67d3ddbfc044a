/*
 * Turns the JSON tables of the mini games into lists and answers lookups by id and by score.
 * LoadGameObjectData clears and refills the lists, while the readers above it take apart the
 * packed strings of a row. GetGame, GetOffer and GetReward hand out pointers and references into
 * those lists, so nobody may keep them across another load. GetReward also relies on the order in
 * which ReadGame sorts the score steps.
 */
#include "game/hub/NewMiniGameLoader.h"

#include <algorithm>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using namespace MyJsonUtils;

namespace {
// Both ends are required: at() throws when the split yields fewer than two parts.
std::pair<float, float> ReadRange(const std::string& text) {  // "3~5.5"
    const std::vector<std::string> ends = MyStringUtil::Split(text, '~');
    return {ParseFloat(ends.at(0)), ParseFloat(ends.at(1))};
}
NewMiniGameType_1 ReadWoodenMen(const Json& row) {
    NewMiniGameType_1 game;
    // Each kind is packed as "min~max#weight": "3~5.5#20" gives minTime 3, maxTime 5.5 and weight
    // 20. Sleeper remembers a kind by its index in this list.
    for (const char* kind : {"ATypeSleepTime", "BTypeSleepTime", "CTypeSleepTime"}) {
        const std::vector<std::string> parts = MyStringUtil::Split(readString(row, kind), '#');
        const auto [shortest, longest] = ReadRange(parts.at(0));
        game.allTypeData.push_back({shortest, longest, ParseFloat(parts.at(1))});
    }
    std::tie(game.catnapMinTime, game.catnapMaxTime) = ReadRange(readString(row, "catnapTime"));
    game.awakeTime = readFloat(row, "awakeTime");
    game.jumpTimeScale = readFloat(row, "jumpTimeScale");
    game.moveTime = readFloat(row, "moveTime");
    game.gameMaxTime = readFloat(row, "gameMaxTime");
    game.sleepPercent = readInt(row, "sleepPercent");
    game.eachGiftScore = readInt(row, "eachGiftScore");
    game.allGiftScore = readInt(row, "allGiftScore");
    return game;
}
NewMiniGameCommonData ReadGame(const Json& row, const Json& settings) {
    // Filled by position, so the values must keep the order of the struct's members. The empty
    // list at the end is filled by the loop below.
    NewMiniGameCommonData game{readString(row, "refId"), readString(row, "name"), readString(row, "iconIndex"), readString(row, "directions"), readInt(row, "showIndex"), ReadRewardItem(row, "enterCost"), ReadRewardItem(row, "unlockCost"), {}};
    for (const Json& step : settings["scroeToReward"]) game.scoreToRewardList.push_back({readInt(step, "score"), ReadRewardItemList(step, "reward")});
    std::ranges::sort(game.scoreToRewardList, {}, &MiniGameScoreToReward::score);
    return game;
}
}  // namespace

const NewMiniGameLoader& NewMiniGameLoader::Get() { return Table<NewMiniGameLoader>(); }

void NewMiniGameLoader::LoadGameObjectData(const Json& data) {
    // Without clearing, a second load would append every game and offer again.
    games.clear();
    offers.clear();
    eventCount = readInt(Rows(data, "BaseData")["1"], "eventCount");
    // The steps of a game lie in a table of its own: id "2" reads row "1" of "MiniGame_2".
    for (const auto& [id, row] : Rows(data, "MiniGameData").members()) games.push_back(ReadGame(row, Rows(data, "MiniGame_" + std::string(id))["1"]));
    for (const auto& [id, row] : Rows(data, "RwdData").members())
        offers.push_back({readString(row, "refId"), ReadRewardItem(row, "cost"), ReadRewardItemList(row, "reward"), readInt(row, "limit"), readInt(row, "showIndex"), ReadEnum<ShopGift_RefreshType>(row, "refreshType")});
    std::ranges::sort(games, {}, &NewMiniGameCommonData::showIndex);
    std::ranges::sort(offers, {}, &NewMiniGameRewardData::showIndex);
    // An empty row leaves woodenMen as it was; guessCat below is overwritten on every load.
    if (const Json& row = Rows(data, "MiniGame_1")["1"]; !row.empty()) woodenMen = ReadWoodenMen(row);
    const Json& quiz = Rows(data, "MiniGame_2")["1"];
    guessCat = {readFloat(quiz, "eachQuestionTime"), readInt(quiz, "questionNum")};
}
void NewMiniGameLoader::Check(const ContentCheck& check) const {
    for (const NewMiniGameCommonData& game : games) {
        check.Picture("NewMiniGame, " + game.gameName, "NewMiniGameSelectBG/" + game.iconIndex);
        // Costs in gold are a rule of the content, because NewMiniGamePlayerData::CanPay compares
        // only the amount with the player's gold.
        if (game.enterCost.rewardItemID != Const::GoldId || game.unlockCost.rewardItemID != Const::GoldId) Log::Error("NewMiniGame, " + game.gameName + ": games are paid with gold");
        if (game.scoreToRewardList.empty()) Log::Error("NewMiniGame, " + game.gameName + ": no score earns anything");
    }
}

const NewMiniGameCommonData* NewMiniGameLoader::GetGame(const std::string& miniGameID) const {
    const auto found = std::ranges::find(games, miniGameID, &NewMiniGameCommonData::miniGameID);
    return found == games.end() ? nullptr : &*found;
}
const NewMiniGameRewardData* NewMiniGameLoader::GetOffer(const std::string& id) const {
    const auto found = std::ranges::find(offers, id, &NewMiniGameRewardData::index);
    return found == offers.end() ? nullptr : &*found;
}
const std::vector<RewardItem>& NewMiniGameLoader::GetReward(const std::string& miniGameID, int score) const {
    // Static, since a reference to it is returned for an unknown game or a score below the first
    // step.
    static const std::vector<RewardItem> nothing;
    const std::vector<RewardItem>* reward = &nothing;
    // The steps ascend, so the last one reached wins: with steps at 10, 20 and 30, a score of 25
    // ends on the one at 20, and exactly 30 earns the third.
    if (const NewMiniGameCommonData* game = GetGame(miniGameID))
        for (const MiniGameScoreToReward& step : game->scoreToRewardList)
            if (score >= step.score) reward = &step.reward;
    return *reward;
}
