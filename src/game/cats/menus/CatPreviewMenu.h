// A cat that is a reward, to be looked at: it stands in a light and says who it is.
//
//     PushUIPanel("Info/CatPreviewMenu", {std::string("12")});
#pragma once
#include "ui/menus/UIBase.h"

class CatPreviewMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;
};
