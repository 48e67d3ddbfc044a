// The two questions of whoever lacks money: to change crystal into snapper, and to get more crystal.
#pragma once
#include "ui/menus/UIBase.h"

class Crystal2SnapperMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;     // the amount; an OwnedCall<bool>: whether it was changed, however the menu closes

private:
    void Confirm();
    int amount = 0;
    bool changed = false;
};

class CrystalNotEnoughMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;     // how much crystal is missing
    static void GoBuy(int missing);                   // the store is told how much the player needs in all

private:
    void Ignore();                                    // and not ask again
    int missing = 0;
};
