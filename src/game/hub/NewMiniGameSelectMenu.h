// The hall of games: what there is to play, what it costs, and how often one may still play today.
#pragma once
#include <string>

#include "ui/menus/UIBase.h"

class NewMiniGameSelectMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoOnResuming() override;
    void DoOnNewData() override { RefreshAllInfo(); }

private:
    void InitInfo(const std::string& miniGameID);
    void RefreshAllInfo();
    void OnClickEnterBtn(const std::string& miniGameID);
    void OnClickTryBtn(const std::string& miniGameID);
};
