// What the player may know of an item: a full card, and a small label beside a reward that was tapped.
#pragma once
#include "ui/menus/UIBase.h"

class CommonItemInfoView : public UIBase {
public:
    void DoOnEntering(const Args& args) override;  // the item's id
};

class CommonItemInfoMini : public UIBase {
public:
    void DoOnEntering(const Args& args) override;  // a RewardItem, and the icon that was tapped (GameObject*)

private:
    void SetPos(const GameObject& icon);
};
