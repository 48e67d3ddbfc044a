// The waiting overlay of requests. One that waits too long ends the session: the player is told, and starts anew.
#pragma once
#include "ui/popups/WaitingMenu.h"

class UpLoadingMenu : public WaitingMenu {
public:
    static constexpr PopUpKind kind{"Common/UpLoadingMenu", false, Layer::Waiting};
    UpLoadingMenu() { waitTime = 1; }
    void DoHide() override;

private:
    void ShowContent() override;
    void OnOutTime();
    static void DoOnOutTime();
    std::string showingBugTimeKey;
};
