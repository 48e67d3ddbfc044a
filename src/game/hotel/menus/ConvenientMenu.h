// The quick menus: a panel slides in from the left, tells a little about the hotel, and leads on.
#pragma once
#include <vector>

#include "ui/menus/UIBase.h"

class ConvenientPanel : public UIBase {
public:
    void DoOnEntering(const Args& args) override;
    void DoOnNewData() override { DoOnEntering({}); }
    void DoEnteringAnimation(std::function<void()> onComplete) override;
    void DoExitAnim(std::function<void()> onComplete) override;
};

// Sixteen shortcuts, and who works in the hall today.
class ConvenientMenu : public ConvenientPanel {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoAfterEntering() override;

private:
    void ShowCount() const;
    void SetWaiterInfo() const;
};

// Five places around the hotel, and four shortcuts. A place that has just been opened is lit up once.
class NewConvenientMenu : public ConvenientPanel {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;

private:
    void CheckBtnState();
    void OnClickDetailBtn(int index);
    void DoUnlockNewDetailAni(GameObject& button, float to);
    std::vector<int> saveLocalDataList;      // places that the player has seen open
};
