// Everybody's turnover of the month, the best first; the player's own place above.
#pragma once
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIBase.h"

struct RankRef;

class RankBlock : public BaseLoopScrollPrefab {
public:
    void LoadPrefabWithIdx(int idx) override;

private:
    void SetLikeBtn(const RankRef& entry);
};

class RankMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoOnNewData() override { LoadCurrBoard(); }

private:
    void LoadCurrBoard();
};
