/*
 * Shows how much of a score item the player carries and a list of rewards along that amount. The
 * table gives the item and the rewards, the server data tells how far the player has taken them,
 * and a claim redraws the page when it is answered. Two buttons lead to the cat house and to
 * another activity.
 */
#include "game/activity/pages/LinePage.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "game/activity/ActivityExtendPlayerData.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/activity/extend/ScoreLineList.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "lib/Log.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

void ActivityPageType_22::_InitData() {
    OnTap("Btn_1", [] { SceneManager::GetInstance().OpenAnew(UIConstant::UI_Menu_CatHouse, {CatHouseMenu::Panel::expand}); });
    OnTap("Btn_2", [this] { Menu().TryOpenActivityByActivityID("900"); });
}

void ActivityPageType_22::_UpdateInfo() {
    // A player who already has something in the cat house keeps the button even while the story
    // locks that menu.
    Need("Btn_1").SetActive(!storyHooks.isLocked(UIConstant::UI_Menu_CatHouse) || !Data<CatHousePlayerData>().IsEmpty());
    const int id = Content<ActivityType_22>() ? Content<ActivityType_22>()->activityID : 0;
    const auto& lines = Table<ActivityLoader>().allLineActivityDataDic;
    const auto line = lines.find(id);
    if (line == lines.end()) return Log::Error("不存在的线性活动策划数据！ id:" + std::to_string(id));
    const auto& states = Data<ActivityExtendPlayerData>().allLineServerData;
    const auto state = states.find(id);
    const int held = Data<ItemPlayerData>().GetItemAmount(line->second.scoreItemID);
    Need<Image>("ScoreBar/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(line->second.scoreItemID));
    Need<Text>("ScoreBar/Score").SetText(std::to_string(held));
    // No server data for this line means that nothing was taken yet, so the list starts at index
    // 0.
    Need<ScoreLineList>("RwdListMenu").Show(line->second.allLineRwdList, held, state == states.end() ? 0 : state->second.curRewardIndex, [this, id] {
        Data<ActivityExtendPlayerData>().ReqGetNowLineRwdData(id, {Showing(), [this, work = Work()](const Json&) { UpdateInfo(); }});
    });
}
