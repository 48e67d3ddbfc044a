/*
 * Installs the daily reward data, registers its three templates and sets the step that shows the
 * menu on entry.
 */
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/dailyrwd/DailyRwdMenu.h"
#include "game/messages/EntryQueue.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

void InstallDailyRwd() {
    PlayerDataManager::Install<DailyRwdPlayerData>();
    Templates::Register<BaseDailyReward>("BaseDailyReward");
    Templates::Register<DailyRwdDot>("DailyRwdDot");
    Templates::Register<DailyRwdMenu>("DailyRwdMenu");
    EntryQueue::Set(EntryQueue::Step::DailyReward, [](const auto&) {
        const char* menu = UIConstant::UI_Menu_DailyRwd;
        // The order matters: TakeOffer uses up the offer, so a locked menu must stop the chain
        // before it.
        return !storyHooks.isLocked(menu) && Data<DailyRwdPlayerData>().TakeOffer() && SceneManager::GetInstance().PushUIPanel(menu);
    });
}
