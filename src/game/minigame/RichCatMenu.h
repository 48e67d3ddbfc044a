// The rich cat pays for company: once for each advert, with a wait between them, or at once for tickets.
#pragma once
#include "ui/menus/UIBase.h"

class RichCatMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnNewData() override { Refresh(); }
    void DoEnteringAnimation(std::function<void()> onComplete) override;

private:
    void Refresh();
    void OnSelectRight();
    void OnSelectSkip();
    void Claim(int times, bool isSkip);
    void DoBtnIn();
    Vec2 rightPos_, skipPos_;
};
