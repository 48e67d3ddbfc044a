#include "game/tutorial/PlayerTempData.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "net/PlayerPrefabsUtil.h"

std::string PlayerTempData::GetPlayerDataKey() const { return Const::Player_Prefs_Key_Temp; }

void PlayerTempData::ToRead(const Json& snapshot) {
    const Json& part = snapshot["tutorialPlayerData"];
    StoryPeriod = MyJsonUtils::readString(part, "currentTutorial");
    *DoneStoryPeriod = MyJsonUtils::ReadStringList(part, "tutorialStep");
    if (StoryPeriod == "1_1") GameManager::isFirstEnterGame = true;
}
void PlayerTempData::InitOver() { GameManager::InitTempPara(); }

void PlayerTempData::ToWrite() {
    Json done = Json::array();
    for (const std::string& act : *DoneStoryPeriod) done.push(Json::object({{"sid", act}}));
    PlayerPrefabsUtil::SavePlayerData(GetPlayerDataKey(), Json::object({{"SPeriod", StoryPeriod}, {"DoneStoryPeriod", done}}).dump());
}
