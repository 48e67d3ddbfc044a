#include "game/hotel/HotelMenu.h"

#include <algorithm>

#include "core/TimeUtils.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Canvas.h"
#include "engine/Tween.h"
#include "game/hotel/DayNightCycleManager.h"

void Indoor_Manager::SetUI() { PushUIPanel("HotelMenu", {}); }

void HotelMenu::DoOnEntering(const Args& args) {
    UIBase::DoOnEntering(args);
    OnResize();
    FmodSoundManager::GetInstance().ChangeBgmEvent(FmodSoundPathConst::fmodEvent_hotelMainMenu);
    SetBGEF(DayNightCycleManager::NeedLight());
    TimeUtils::GetInstance().AddInterval(Showing(), [this](int) { ChangeBGEF(); }, {.time = 5});
}

// The street covers the screen whatever its shape; what stands on it grows along.
void HotelMenu::OnResize() {
    GameObject& street = Need("BG");
    const Vec2 screen = Object().Size(), own = street.Size();
    street.SetLocalScale(std::max(screen.x / own.x, screen.y / own.y));
}

void HotelMenu::SetBGEF(bool night) {
    isNight = night;
    Need<CanvasGroup>("BG/Night").alpha = night ? 1.0f : 0.0f;
}

void HotelMenu::ChangeBGEF() {
    const bool night = DayNightCycleManager::NeedLight();
    if (night == isNight) return;
    isNight = night;
    CanvasGroup& dark = Need<CanvasGroup>("BG/Night");
    Sequence(&dark).Append(Tween::Alpha(dark, night ? 1.0f : 0.0f, 1));
}
