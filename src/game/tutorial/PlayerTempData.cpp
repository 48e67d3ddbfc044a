/*
 * Carries the player's tutorial progress between the server's snapshot, the TutorialManager and
 * the local store, and keeps a record of the food there, too. ToRead takes the snapshot and
 * InitTempPara hands it to the manager, so they belong in this order; SaveTempPara goes the other
 * way and ends in ToWrite.
 */
#include "game/tutorial/PlayerTempData.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "game/tutorial/TutorialManager.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr const char* foodKey = "Player_Prefs_Key_Food";
}  // namespace

std::string PlayerTempData::GetPlayerDataKey() const { return Const::Player_Prefs_Key_Temp; }

void PlayerTempData::InitData() {
    constexpr int collected = 3101, loaded = 3102;
    for (const int reply : {collected, loaded})
        QEventSystem::GetInstance().Register(reply, this, [this](int, const Json& message) {
            // Both replies have the same shape. One with another state changes nothing, so the
            // last time and amount stay.
            if (message["state"].i32() != 1) return;
            LastCollectTime = MyJsonUtils::readLong(message, "lastUpdateTime");
            RewardAmount = message["rewardAmount"].i32();
        });
}

void PlayerTempData::ToRead(const Json& snapshot) {
    const Json& part = snapshot["tutorialPlayerData"];
    StoryPeriod = MyJsonUtils::readString(part, "currentTutorial");
    *DoneStoryPeriod = MyJsonUtils::ReadStringList(part, "tutorialStep");
    // The flag is only set here; another act leaves it as it was.
    if (StoryPeriod == "1_1") GameManager::isFirstEnterGame = true;
}

void PlayerTempData::InitTempPara() const {
    auto* tutorial = FindManager<TutorialManager>();
    if (!tutorial) return;
    tutorial->StoryPeriod = StoryPeriod;
    tutorial->DoneStoryPeriod = DoneStoryPeriod;
}
void PlayerTempData::SaveTempPara() {
    const auto* tutorial = FindManager<TutorialManager>();
    // Without the manager nothing is taken over, and nothing is written either.
    if (!tutorial) return;
    StoryPeriod = tutorial->StoryPeriod;
    DoneStoryPeriod = tutorial->DoneStoryPeriod;
    ToWrite();
}

void PlayerTempData::ToWrite() {
    Json done = Json::array();
    // Each act becomes an object of its own: 1_1 and 1_2 are stored as
    // [{"sid":"1_1"},{"sid":"1_2"}]. These names differ from those that ToRead expects in the
    // snapshot.
    for (const std::string& act : *DoneStoryPeriod) done.push(Json::object({{"sid", act}}));
    PlayerPrefabsUtil::SavePlayerData(GetPlayerDataKey(), Json::object({{"SPeriod", StoryPeriod}, {"DoneStoryPeriod", done}}).dump());
}

void PlayerTempData::Ask(int type) { GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", type}}), this); }

void PlayerTempData::WriteFoodData(const Food& food) {
    // The names and the 1 or 0 for the bowl must match ReadFoodData, which takes only 1 as empty.
    const Json record = Json::object({{"FoodId", food.FoodId}, {"IsBowlEmpty", food.isBowlEmpty ? 1 : 0}, {"FoodEmptyTime", food.FoodEmptyTime}});
    PlayerPrefabsUtil::SavePlayerData(foodKey, record.dump());
}
PlayerTempData::Food PlayerTempData::ReadFoodData() {
    const auto record = PlayerPrefabsUtil::GetPlayerDataJsonObject(foodKey);
    // Nothing stored yet gives a default Food, not an error.
    if (!record) return {};
    return {(*record)["FoodId"].i32(), (*record)["IsBowlEmpty"].i32() == 1, MyJsonUtils::readLong(*record, "FoodEmptyTime")};
}
