/*
 * Tells whether the hotel can go up a level, sends the request for it and keeps a red dot for
 * newly unlocked furniture. The needs are worked out afresh when asked, from the level table and
 * the player's items. A change of level sets the dot and saves that it waits, so that it comes
 * back at the next start until it is removed.
 */
#include "game/building/HotelLevelManager.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "game/building/DecoSuitLoader.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/menus/StoryHooks.h"

namespace {
constexpr const char* newFurniture = "HasNewUnLockFurn";

void SaveRDLocalData(bool waits) {
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_FurnNewUnlock, Json::object({{newFurniture, waits ? 1 : 0}}).dump());
}
}  // namespace

HotelLvUpReqTip::HotelLvUpReqTip(int level) : currentLv(level) {
    const auto& table = Table<HotelLevelLoader>();
    isMaxLv = level >= table.GetLastLevel();
    // The last level leads to no other, so its needs are not read and the remaining fields stay as
    // they were initialised.
    if (isMaxLv) return;
    const HotelLvUpReq& need = table.GetRule(level).lvUpReq;
    if (need.suitId > 0) {
        catTarget = DecoSuitLoader::GetMaxFurnitureCount(need.suitId);
        catAmount = DecoSuitLoader::GetCollectFurnitureCount(need.suitId);
    }
    if (!need.material.empty()) {
        materialId = need.material.front().rewardItemID;
        materialTarget = need.material.front().rewardItemNum;
        materialAmount = Data<ItemPlayerData>().GetItemAmount(materialId);
    }
    isMateriaFinished = materialAmount >= materialTarget;
    // A suit of 9 pieces with 8 owned is unfinished, as 8 >= 9 fails, and holds up the whole
    // level.
    isCatFinished = catAmount >= catTarget;
    isReqFinished = isMateriaFinished && isCatFinished;
}

HotelLevelManager& HotelLevelManager::GetInstance() { return Manager<HotelLevelManager>(); }

void HotelLevelManager::InitData() {
    seen = {};
    // Taken off first, so that a second InitData does not leave two listeners.
    Data<HotelLevelPlayerData>().OnLvChange.Remove(this);
    Data<HotelLevelPlayerData>().OnLvChange.Add(this, [this] {
        seen = {.known = true};
        AddAndSendRDMessage();
    });
    const auto saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(Const::Player_Prefs_Key_FurnNewUnlock);
    if (saved && (*saved)[newFurniture].i32() == 1) AddAndSendRDMessage();
}

HotelLvUpReqTip HotelLevelManager::GetReqTip() { return HotelLvUpReqTip(Data<HotelLevelPlayerData>().currentLevel); }
bool HotelLevelManager::CanLevelUp() { return GetReqTip().isReqFinished && !storyHooks.isLocked("LevelUpHotel"); }

void HotelLevelManager::ReqUpHotelLv() {
    // While a request is under way, another press ends here. Both callbacks carry a copy of
    // asking, so the hold outlives this method.
    const Lock::Hold asking = asking_.TryTake();
    if (!asking) return;
    Data<HotelLevelPlayerData>().ReqUpHotelLv(this, [asking](const Json&) {}, [asking](const Json&) {
        SceneManager::GetInstance().ShowCommonLineTip("还差一点点材料，旅馆升不了级喵。");
    });
}

void HotelLevelManager::AddAndSendRDMessage() {
    SaveRDLocalData(true);
    MessageManager::GetInstance().AddRedDotMessageKey(RD_8(), 0);
}
void HotelLevelManager::RemoveRDMessage() {
    MessageManager::GetInstance().RemoveRedDotMessageKey(RD_8());
    SaveRDLocalData(false);
}
