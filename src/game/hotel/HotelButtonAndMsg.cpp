#include "game/hotel/HotelButtonAndMsg.h"

#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "ui/menus/UIConstant.h"

namespace {
constexpr int normalActivities = 0, subActivities = 2;  // groups of the activity menu
constexpr int crystalGift = 1;                          // what a time-limited gift holds
constexpr const char* achievements = "Achievement/AchievementMenu";
}  // namespace

HotelButtonAndMsg::HotelButtonAndMsg(UIBase& screen) : screen_(screen) {
    Opens("BtnList/SettingBtn", achievements, {true});
    Opens("BtnList/LeftBar/GoActivity", UIConstant::UI_Menu_Activity, {"", normalActivities});
    Opens("BtnList/LeftBar/GoActivity_2", UIConstant::UI_Menu_Activity, {"", subActivities});
    Opens("BtnList/RightBar/GoQuickStore", UIConstant::UI_Menu_QuickSubscribeStore, {0});
    Opens("BtnList/GoTimeGiftStoreBtn", UIConstant::UI_Menu_TimeGiftStoreMenu, {crystalGift});
    Opens("BtnList/INFOBar/Treasure/Add", UIConstant::UI_Menu_TimeGiftStoreMenu, {crystalGift});
    Opens("AnniversaryActivityBtn", UIConstant::UI_Menu_RedBeanBuildStoreMenu, {});
    screen.Need<Button>("BtnList/INFOBar/Fame/IconNode").OnClick(&screen, [] { SceneManager::GetInstance().PushUIPanel(achievements); });
    screen.Need<Button>("BG/Street/House").OnClick(&screen, GoIndoor);
}

void HotelButtonAndMsg::Opens(const std::string& button, const std::string& menu, const Args& args) {
    Button& node = screen_.Need<Button>(button);
    node.SetActive(SceneManager::HasMenu(menu));
    node.OnClick(&screen_, [menu, args] { SceneManager::GetInstance().PushUIPanel(menu, args); });
}

void HotelButtonAndMsg::GoIndoor() { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_NewIndoor); }
