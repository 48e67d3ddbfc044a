/*
 * Shows how much of the activity's own currency the player holds, and leads to the level menu, the
 * exchange menu and the daily gift. _InitData ties the buttons once, while _UpdateInfo draws the
 * amounts and decides which buttons are seen, and runs again when the gift has been answered.
 */
#include "game/activity/pages/ConvertPage.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

void ActivityPageType_5::_InitData() {
    OnTap("Btn", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_MinesLevel, {"11@"}); });
    OnTap("DailyRwdBtn", [this] { OnClickDailyRwdBtn(); });
    OnTap("OpenConvertMenuBtn", [this] { SceneManager::GetInstance().PushUIPanel("Activity/ActivityConvertMenu", {GetActivityData().activityID, static_cast<int>(GetActivityData().activityGroup)}); });
}
void ActivityPageType_5::_UpdateInfo() {
    const auto* content = Content<ActivityType_5>();
    const auto* shop = content ? Table<ActivityLoader>().GetConvertActivityData(content->activityID) : nullptr;
    // Without content or a shop for it the page is left as it was. Past this line content cannot
    // be null, which the last line of the method needs.
    if (!shop) return;
    // The amount of 1 is not shown; the item is built for its picture and name.
    const RewardItem money(RewardType::Item, shop->GetActivityConvertItemID(), 1);
    for (const char* icon : {"Tip/Icon", "DailyRwdBtn/Icon"}) CommonUtils::SetItemSprite(Need<Image>(icon), money);
    Need<Text>("Tip/Word_2").SetText(money.GetRwdItemName() + "：");
    Need<Text>("Tip/NowProgress").SetText(std::to_string(Data<ItemPlayerData>().GetItemAmount(money.rewardItemID)));
    Need("DailyRwdBtn").SetActive(GetActivityData().CheckSpecialRD());
    Need("Btn").SetActive(!storyHooks.isLocked(UIConstant::Func_GoActivity) && content->openGoBtn && content->CheckLevelOpen());
}
void ActivityPageType_5::OnClickDailyRwdBtn() {
    // The gift can change both the amount held and the button, so the page is drawn again before
    // its tab.
    Data<ActivityPlayerData>().ReqGetActivityDailyReward(Content<ActivityType_5>()->activityID, {Showing(), [this, work = Work()](const Json&) {
        _UpdateInfo();
        UpdateTab();
    }});
}
