// The player at a glance, in three tabs: the card with all achievements, the level of fame, the settings.
#pragma once
#include "ui/menus/BaseTagMenu.h"
#include "ui/menus/UIBase.h"

class CommonItemAniTip;

class FameMenu : public UIBase {
public:
    enum class PageMode { Identity = 0, Fame = 1, Setting = 2 };
    void InitData() override;
    void DoOnEntering(const Args& args) override;        // the tab
    void DoOnExiting() override;
    void RefreshTabRD() const;                           // whether an achievement's reward waits
};

// Its third tab.
class HubSettingBoard : public BaseBoard {
public:
    void InitData() override;
    void DoOnShow() override;
    void DoOnHide() override {}
};
