// Who has voted most: a tab for each side, and on it the hundred who gave it the most votes.
#pragma once
#include "game/activity/VoteActivityData.h"
#include "ui/menus/UIBase.h"

class ActivityRankMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the side, the vote

private:
    void ShowNames() const;                      // of the cats, on the tabs
    void DoChangePage(VoteSide side);
    void ShowRow(const GameObject& row, const VoteRankPlayerData& player);
    int voteActivityID = 0;
};
