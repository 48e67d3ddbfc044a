// The player gives himself a name, which others see. A cat sits beside it and is glad.
#pragma once
#include "ui/menus/UIBase.h"

class SetNickNameMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;       // proposes one

private:
    void ClickRandomBtn();
    void ClickDoneBtn();
    void DoChange(const std::string& name);
    void Rejoice();                                // and leaves
};
