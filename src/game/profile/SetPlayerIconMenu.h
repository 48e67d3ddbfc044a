// Where players choose how others see them: avatar, frame and title; and the burst under their own finger.
#pragma once
#include <string>

#include "ui/menus/UIBase.h"

class SetPlayerIconMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnExiting() override;

private:
    void SwitchMode(int tab);
    void ClearNew();                                     // of the tab that is left
    void ShowRedDots();
    void SetTapEFImg();
    void ShowNextTapEF();
    std::string onShowTapEFId;                           // shown beside the boards
};
