// A wheel of rewards. The player chooses a cat, pays a ticket, stops the wheel, and gets what lies under the pointer.
#pragma once
#include "game/activity/centre/ActivityHostPages.h"
#include "game/activity/extend/TurntableTable.h"
#include "ui/menus/UIBase.h"

class ActivityTurntableType_1 : public BaseActivityTurnType {
    void _InitData() override;
    void _DoShow() override { isTestMode = false; }
    void _UpdateInfo() override;
    void _UpdateText() override;
    const TurntableActivityData& Wheel() const;
    ActivityTurntableTable& Disc() const { return Need<ActivityTurntableTable>("NormalTable"); }
    void ChangeSelectCat();
    void ChooseCat();
    void UpdateButtons();
    void UpdateDailyRwd();
    void ShowDescribe() const;
    void TryRoll();
    Routine Roll();
    Routine Take(int place);
    Routine Show(std::vector<RewardItem> rewards, bool isReplaced);
    int selectCatID = 1;
    bool isTestMode = false;                     // it turns for nothing, and gives nothing
    Lock rolling_;
    enum class Reply { Waiting, Done, Refused } reply_{};
    Json rewards_;
};

// What there is to collect on a wheel.
class ActivityTurntableDescribeMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the wheel's number
    void DoOnResuming() override;

private:
    void RefreshInfo() const;
    void DoShowDesContent(const RewardItem& reward, const GameObject& row);
    void DoCloseDesContent();
    std::string curShowItem;                     // whose bubble is open
    int nowselectCatID = 0;
    float oldScrollY = 0;
};

// Tickets for other things.
class ActivityTurntableExchangeMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the wheel's number

private:
    void Buy(int offer);
    const TurntableActivityData* wheel_ = nullptr;
};

class ActivityTurntableResultMenu : public UIBase {};  // shows itself, and goes with a tap
