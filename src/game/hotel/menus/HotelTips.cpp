/*
 * Shows how long the running construction still takes, as text and as a filling bar, refreshed at
 * creation and then once a second.
 */
#include "game/hotel/menus/HotelTips.h"

#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "engine/Controls.h"
#include "game/building/RoomsData.h"

void HotelTips::OnCreate() {
    SetTipInfo();
    TimeUtils::GetInstance().AddInterval(this, [this](int) { SetTipInfo(); }, {.time = 1});
}

void HotelTips::SetTipInfo() {
    const auto* rooms = FindData<RoomsData>();
    const int left = rooms ? rooms->getTimeSecLeft() : 0;
    GameObject& tip = Need("Content");
    tip.SetActive(left > 0);
    // Past this point rooms is not null, since left stays 0 without it.
    if (left == 0) return;
    // With 125 seconds left this reads 2分5秒; below a minute the minutes are dropped.
    tip.Need<Text>("Slider/TipInfo").SetText((left >= 60 ? std::to_string(left / 60) + "分" : "") + std::to_string(left % 60) + "秒");
    tip.Need<Slider>("Slider").SetSilently(1 - static_cast<float>(left) / static_cast<float>(rooms->GetBuildTotalTime()));
}
