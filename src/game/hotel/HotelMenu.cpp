#include "game/hotel/HotelMenu.h"

#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "game/achievements/AchievementPlayerData.h"
#include "game/hotel/DayNightCycleManager.h"
#include "game/messages/MessageManager.h"
#include "sdk/GameSDKManager.h"

void Indoor_Manager::SetUI() { PushUIPanel("HotelMenu", {}); }

void HotelMenu::DoOnEntering(const Args& args) {
    UIBase::DoOnEntering(args);
    FmodSoundManager::GetInstance().ChangeBgmEvent(FmodSoundPathConst::fmodEvent_hotelMainMenu);
    SetBGEF(DayNightCycleManager::NeedLight());
    TimeUtils::GetInstance().AddInterval(Showing(), [this](int) { ChangeBGEF(); }, {.time = 5});
    InitRedData();
}

void HotelMenu::InitRedData() {
    const auto* achievements = GameManager::GetPlayerData<AchievementPlayerData>(PlayerDataKind::Achievement);
    if (achievements && achievements->CheckAchievementComplete()) MessageManager::GetInstance().AddRedDotMessageKey(RD_7(), 0);
    GameSDKManager::GetInstance().CheckRD_CustomSystem();
}

void HotelMenu::SetBGEF(bool night) {
    isNight = night;
    Need<CanvasGroup>("BG/Street/Night").alpha = night ? 1.0f : 0.0f;
}

void HotelMenu::ChangeBGEF() {
    const bool night = DayNightCycleManager::NeedLight();
    if (night == isNight) return;
    isNight = night;
    CanvasGroup& dark = Need<CanvasGroup>("BG/Street/Night");
    Sequence(&dark).Append(Tween::Alpha(dark, night ? 1.0f : 0.0f, 1));
}
