#include "game/hotel/HotelMenu.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Canvas.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "game/achievements/AchievementPlayerData.h"
#include "game/hotel/DayNightCycleManager.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/messages/MessageManager.h"
#include "sdk/GameSDKManager.h"

namespace {
constexpr float untilReminders = 0.5f;
constexpr std::int64_t day = 24 * 3600;

// For whoever stays away: after a day, and after two.
void ScheduleReminders() {
    MobPushSDKManager& reminders = GameSDKManager::GetInstance().mobPushSDKManager;
    const auto remind = [&reminders](MobPushEnum kind, const char* content, std::int64_t delay, MobPushSDKManager::Call then) {
        if (!reminders.CheckMobPushType(kind)) reminders.ReqCreatePost({kind, "澜岫物语", content, delay, true}, std::move(then));
    };
    remind(MobPushEnum::HourType_24, "旅馆里已经堆满了小鱼干，快来领取哦！", day,
           [remind](const std::string&) { remind(MobPushEnum::HourType_48, "猫猫一直在旅馆里等你回来哦~", 2 * day, nullptr); });
}
}  // namespace

void Indoor_Manager::SetUI() { PushUIPanel("HotelMenu", {}); }

void HotelMenu::InitData() {
    hotelButtonAndMsg = std::make_unique<HotelButtonAndMsg>(*this);
    if (auto* purse = GameManager::GetPlayerData<CurrencyPlayerData>(PlayerDataKind::Currency)) purse->ModifySuccess.Add(this, [this] { RefreshINFO(); });
}

void HotelMenu::RefreshINFO() {
    const auto* purse = GameManager::GetPlayerData<CurrencyPlayerData>(PlayerDataKind::Currency);
    if (!purse) return;
    const auto show = [&](const char* bar, CurrencyKind kind) { Need<Text>("BtnList/INFOBar/" + std::string(bar) + "/Text").text = MyStringUtil::MoneyToText(purse->GetCurrency(kind)); };
    show("Money", CurrencyKind::Gold);
    show("Treasure", CurrencyKind::Crystal);
    show("Snapper", CurrencyKind::Snapper);
}

void HotelMenu::DoOnEntering(const Args&) {
    RefreshINFO();
    FmodSoundManager::GetInstance().ChangeBgmEvent(FmodSoundPathConst::fmodEvent_hotelMainMenu);
    TimeUtils::GetInstance().AddOnceInterval(Showing(), ScheduleReminders, untilReminders);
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
