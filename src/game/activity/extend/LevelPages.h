// Rewards for a score: that of runs of levels, and that of a thing which levels bring.
#pragma once
#include "game/activity/centre/ActivityHostPages.h"
#include "ui/menus/UIBase.h"

class ActivityLevel_1 : public BaseActivityLevelType {
    void _InitData() override;
    void _UpdateInfo() override;
    void _UpdateText() override;
    void OnClickGoBtn();
    void OnClickEnergyBarBtn();
    const LevelActivityData& Row() const;
};

// The rewards for that score, and the next one that is special.
class ActivityLevelLineRwdMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the number of the activity

private:
    void UpdateInfo();
    void SetSpecialRwd(int taken);
    void TapSpecial() const;
    const LevelActivityData* row_ = nullptr;
    std::vector<RewardItem> special_;              // in the special place
};

class ActivitySpecialLineType_0 : public BaseSpecialLineType {
    void _InitData() override;
    void _UpdateInfo() override;
    void _UpdateText() override;
    const SpecialLineActivityData& Row() const;
};
