// A thing that the player carries: the more of it, the further along its rewards.
#pragma once
#include "game/activity/centre/BaseActivityPageType.h"

class ActivityPageType_22 : public BaseActivityPageType {
    void _InitData() override;
    void _UpdateInfo() override;
};
