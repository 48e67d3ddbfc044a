// Votes for one of two cats: how it stands, what each vote brings, who has voted most, and who has won.
#pragma once
#include "game/activity/centre/ActivityHostPages.h"
#include "ui/menus/UIBase.h"

// One page in four layouts: what a template lacks, that page doesn't have.
class ActivityVoteType : public BaseActivityVoteType {
public:
    std::string tip_1 = "vote", tip_2;           // what the player holds: "vote", "vote2", or "shop" for what the shop takes
    std::string ground;                          // a picture for an open vote, and one for each winner: "vote_" and 0, 1, 2
    void Fields(FieldVisitor& field) override;

private:
    void _InitData() override;
    void _UpdateInfo() override;
    void _UpdateText() override;
    const VoteActivityData& Row() const;
    ActivityVoteServerData* State() const;       // null: not known yet
    void Vote(VoteSide side);
    void ShowRank(VoteSide side);
    void UpdateSlider();
    void CheckPageState();
    void PlayerStory(int storyIndex, bool isCheckSaveKey);
    std::string ItemOf(const std::string& tip) const;
};

// How much to give for a side: of one item, or of two.
class ActivityVoteDoneMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the vote, the side

private:
    void UpdateItemTip();
    void OnClickDoneBtn();
    bool HasTwo() const;
    const VoteActivityData* row_ = nullptr;
    int index = 0;
};
