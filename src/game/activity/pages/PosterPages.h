// Pages that show something and lead somewhere: a poster with a button, a picture from the web, ways to the picture editor, to the cats'
// lottery, to a shop of things for things.
#pragma once
#include "game/activity/centre/BaseActivityPageType.h"

void ShowWay(Button& button, const ActivityType_3* way);  // the look of a button that leads there; null: none

class ActivityPageType_3 : public BaseActivityPageType {
    void _InitData() override;
    void _DoInitInfo() override;
};

class ActivityPageType_6 : public BaseActivityPageType {
    void _InitData() override;
    void _DoShow() override;
    void DoReqImage();
    void OnFail();
    int failTime = 0;                            // after the fourth it is left alone
    bool isShown_ = false;
};

class ActivityPageType_31 : public BaseActivityPageType {
    void _InitData() override;
};

class ActivityPageType_35 : public BaseActivityPageType {
    void _InitData() override;
};

class ActivityPageType_36 : public BaseActivityPageType {  // the same, and a shop beside it
    void _InitData() override;
};
