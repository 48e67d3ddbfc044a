// The month's turnover is settled: a notice, a target that was reached, or a place, with what it has earned.
#pragma once
#include "game/rank/RankType.h"
#include "ui/menus/UIBase.h"

class RankRewardMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoBeforeExit() override { Need("Content1").SetActive(false); }

private:
    RankType shown_;
};
