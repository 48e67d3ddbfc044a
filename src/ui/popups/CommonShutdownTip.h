// The banner before the server shuts down: a notice that runs by, and the time left. It stands ready in every scene.
#pragma once
#include <cstdint>

#include "ui/menus/CommonMenu.h"

class CommonShutdownTip : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CommonShutdownTip", false, Layer::Top};
    static constexpr int ForceShowSecond = 60;  // the last minute: the player can't put it away
    static constexpr int ShowSecond = 300;      // the last five: it shows by itself
    void InitData() override;
    void DoShow(std::int64_t shutdownTime);     // Unix seconds
    void DoHide();
    void OnFrame() override;

private:
    std::int64_t Left() const;
    void OnClickForceHide();
    void Refresh();
    void RefreshLeftTime(std::int64_t left);
    void RefreshTip();
    std::int64_t shutDownTime = 0;
    bool isShowing = false, forceHide = false;
    float timer = 0, pos = 0;
};
