// The season's pass: a row of levels with what each brings, free and for those with the pass; and the dialogs that sell it.
#pragma once
#include "engine/Tween.h"
#include "game/battlepass/BattlePassPlayerData.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIBase.h"

class BattlePassMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoAfterEntering() override;
    void OnClickLvUp();                            // buys a level, or leads to crystals

private:
    void ShowAll();                                // the list from the player's level on
    void Redraw();
    void SetScore(float shown, float needed);
    void SetTime();
    void ShowLevel(GameObject& row, int index);
    int LastWholeLevel() const;
    void RefreshTarget();
    void DoLvUpAnim(int from, int needed, Lock::Hold work);
    int target = 0;                                // the highlighted level at the right edge
};

// Shows the pass, and sells it.
class BattlePassDetailMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoOnExiting() override;

private:
    void Redraw();
    void OnClickUnlockPass();
    void DoUnlockAnimShow();
    Lock::Hold highlight_;
};

// One level more, for crystals.
class BattlePassLvUpTip : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the OwnedCall for yes

private:
    OwnedCall<> onOK;
};
class BattlePassCouponTip : public UIBase {
public:
    void InitData() override;
};

namespace BattlePassUI {
void ShowBanner(GameObject& place);                // the season's picture and name
void ShowCard(GameObject& card, const RewardItem* reward, int level, bool isPassRwd);
void GoToCrystals(int needed);
}  // namespace BattlePassUI
