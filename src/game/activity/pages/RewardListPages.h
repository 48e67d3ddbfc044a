// Pages with a row of rewards, one for each step that the player takes: invited friends, money spent, things found, days signed.
#pragma once
#include <string>
#include <vector>

#include "game/activity/centre/BaseActivityPageType.h"
#include "game/items/RewardItem.h"

class ActivityRewardItem : public Component {
public:
    enum class State { Taken = 0, Open = 1, Later = 2 };
    struct Tier {
        std::string name;
        std::vector<RewardItem> rewards;         // the first is shown
        State state = State::Later;
    };
    void SetData(const Tier& tier);

private:
    void ShowWay(const Tier& tier) const;
};

class RewardListPage : public BaseActivityPageType {
protected:
    virtual std::vector<ActivityRewardItem::Tier> Tiers() const = 0;
    virtual void Claim() {}                      // the player has tapped one that can be taken
    void UpdateAllRewardInfo();
};

class ActivityPageType_1 : public RewardListPage {   // friends who came by the player's word
    void _InitData() override;
    void _DoShow() override;
    void _UpdateInfo() override;
    std::vector<ActivityRewardItem::Tier> Tiers() const override;
    void Claim() override;
    void EnterCode();
};

class ActivityPageType_2 : public RewardListPage {   // all that was ever paid
    void _InitData() override;
    void _UpdateInfo() override;
    std::vector<ActivityRewardItem::Tier> Tiers() const override;
    void Claim() override;
};

class ActivityPageType_4 : public RewardListPage {   // a thing that drops everywhere
    void _InitData() override;
    void _UpdateInfo() override;
    std::vector<ActivityRewardItem::Tier> Tiers() const override;
    void Claim() override;
};

class ActivityPageType_7 : public RewardListPage {   // a day each
    void _InitData() override;
    void _UpdateInfo() override;
    std::vector<ActivityRewardItem::Tier> Tiers() const override;
    void Sign();
};
