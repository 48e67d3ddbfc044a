// Calendars of seven days: today is signed with a button, a day that was missed for an advert. A new player has two weeks of them, one who
// comes back after long has one.
#pragma once
#include <functional>
#include <vector>

#include "game/activity/centre/BaseActivityPageType.h"
#include "game/items/RewardItem.h"
#include "net/ReplyCall.h"

class CalendarPage : public BaseActivityPageType {
protected:
    virtual int Today() const = 0;               // from 1
    virtual bool IsSigned(int day) const = 0;    // also where there is no such day
    virtual std::vector<RewardItem> Rewards(int day) const = 0;
    virtual void SignIn(ReplyCall done) = 0;
    virtual void MakeUp(int day, ReplyCall done) = 0;
    void _InitData() override;
    void ShowWeek(int firstDay);
    void SetSignBtn() const;

private:
    void Supplement(int day);
    int firstDay_ = 1;
};

class ActivityPageType_8 : public CalendarPage {
public:
    void DoOnResume() override {}

private:
    void _InitData() override;
    void _UpdateInfo() override;
    void SwitchWeek(int week);
    int Today() const override;
    bool IsSigned(int day) const override;
    std::vector<RewardItem> Rewards(int day) const override;
    void SignIn(ReplyCall done) override;
    void MakeUp(int day, ReplyCall done) override;
    int onShowWeek = 1;
};

class ActivityPageType_12 : public CalendarPage {
public:
    void DoOnResume() override {}

private:
    void _UpdateInfo() override;
    int Today() const override;
    bool IsSigned(int day) const override;
    std::vector<RewardItem> Rewards(int day) const override;
    void SignIn(ReplyCall done) override;
    void MakeUp(int day, ReplyCall done) override;
};
