// The day's newspaper: what happened at the hotel, and which guests come. Whoever puts it down gets what the event brings.
#pragma once
#include "game/dailyevent/DailyRewardMenu.h"

class NewPaperMenu : public DailyRewardMenu {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnNewData() override;
    void DoOnResuming() override;        // the event may have been drawn or paid meanwhile

private:
    void SetTime();
    void SetDailyEvent();
    void SetCustomEvent();
};
