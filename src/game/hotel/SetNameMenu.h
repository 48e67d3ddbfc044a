// The player gives the hotel its name. A cat sits beside it and is glad.
#pragma once
#include "ui/menus/UIBase.h"

class SetNameMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // without arguments it proposes a name to a hotel that has none

private:
    void ClickRandomBtn();
    void ClickDoneBtn();
    void DoChange(const std::string& name);
    void Rejoice();                                // and leaves
};
