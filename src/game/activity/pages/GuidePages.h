// What helps new players: the tasks of their first seven days with rewards for the points that these bring, and a handbook.
#pragma once
#include "game/activity/centre/BaseActivityPageType.h"

// Tabs in a row: each has a look when chosen, "On", and one when not, "Off".
void ShowChosen(const GameObject& tabs, int chosen);

// A gift for who has looked at the page: its button, once for each activity.
class ReadReward : public Component {
public:
    void Show(const BaseActivityPageType& page);
};

class ActivityPageType_9 : public BaseActivityPageType {
public:
    void DoOnResume() override {}

private:
    static constexpr int LastDay = 7;
    void _InitData() override;
    void _DoShow() override;
    void _UpdateInfo() override;
    void SwitchPage(int day);
    void SetTadsRd() const;
    void SetProcessRwd() const;
    void SetBtn_GetAllProcessRwd() const;
    int onShowDay = 0;
};

class ActivityPageType_10 : public BaseActivityPageType {  // what the store has for somebody new
public:
    void DoOnResume() override {}

private:
    void _InitData() override;
    void _DoShow() override;
    void _UpdateInfo() override;
    void ShowLimitGift() const;
};

class ActivityPageType_11 : public BaseActivityPageType {
public:
    void DoOnResume() override {}

private:
    void _InitData() override;
    void _UpdateInfo() override;
    void SwitchPage(int page);
};
