// A shop for what an activity lets the player find, and a gift each day.
#pragma once
#include "game/activity/centre/BaseActivityPageType.h"

class ActivityPageType_5 : public BaseActivityPageType {
    void _InitData() override;
    void _UpdateInfo() override;
    void OnClickDailyRwdBtn();
};
