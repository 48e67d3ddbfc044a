// All guests there are: whom the player has met, and who is still to come.
#pragma once
#include "ui/menus/UIBase.h"

class CustomCollectionMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override;
    void OnFrame() override;
};
