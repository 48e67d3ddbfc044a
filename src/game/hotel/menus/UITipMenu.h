// A picture that explains something new to a player of old. It stays for three seconds at least.
#pragma once
#include "ui/menus/UIBase.h"

class UITipMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // which picture; without one the last

private:
    void SetTip(int secondsLeft);
    bool doTiping = false;
};
