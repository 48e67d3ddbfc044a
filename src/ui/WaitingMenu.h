// Blocks all touches while the player must wait. Its picture comes after a moment only, so that short waits do not flash.
#pragma once
#include <string>

#include "engine/Tween.h"
#include "ui/CommonMenu.h"

class WaitingMenu : public CommonMenu {
public:
    void InitData() override;
    void DoShow();
    void DoHide();
    bool IsShowing() const { return showing; }

private:
    void ShowContent();
    Sequence seq_DotJump;
    std::string waitTimeKey;
    bool showing = false;
};
