// Handing over an invitation is a matter of timing: in each turn a paw runs along the bar, and has to be stopped in the bright part. Who
// did well once has it harder the next time.
#pragma once
#include "engine/Tween.h"
#include "ui/menus/UIBase.h"

class CustomMiniGame : public UIBase {
public:
    static constexpr int allTurns = 3;
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // which guest, whether it only is a try, and who hears how often it went well
    void OnFrame() override;

private:
    void BeginTurn();
    void InitCritArea();
    void ShowPivot();
    void OnClickHitBtn();
    void React(bool isWin);
    void EndTurn(bool isWin);
    void PopPanel();
    void Pause(bool on);
    int customType = 0, nowTurn = 0, nowScore = 0;
    bool waitHitBtn = false, isBack = false;       // the paw runs, and to the left
    float nowPosRate = 0, critFrom = 0, critTo = 0;  // parts of the bar
    OwnedCall<int> ended_;
};
