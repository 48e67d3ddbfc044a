// The player gives the hotel its name. A cat sits beside it and is glad.
#pragma once
#include "ui/menus/UIBase.h"

class SetNameMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // without arguments it proposes a name: the hotel has none yet

private:
    void ClickRandomBtn();
    void ClickDoneBtn();
    void DoChange(const std::string& name);
};
