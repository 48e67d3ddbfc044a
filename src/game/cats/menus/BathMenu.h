// The hot spring: once a day, for its price, all cats bathe and come closer to the player. Some of them wander in the water then.
#pragma once
#include <vector>

#include "game/cats/menus/BathCat.h"
#include "ui/menus/UIBase.h"

struct BathSetting;

class BathMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnPausing(UIBase* pausedBy) override;
    void DoOnExiting() override;
    void OnFrame() override { SortCatList(); }

    Vec2 TryGetRandomPos() const;                 // in the water, and away from all cats there
    float distance = 0;                           // from one corner of the pool to the other

private:
    void SetPool(bool open);
    void OpenBath();                              // with other cats each time
    BathCat& CreateBathCat();
    void SortCatList() const;

    // --- the board with what there is to bathe in ---
    void DoShow();
    void DoHide();
    void SetItem(GameObject& row, const BathSetting& bath);
    void UseBath(const BathSetting& bath);

    std::vector<Vec2> checkPoiList;               // the pool's outline
    Vec2 checkMin, checkMax;
    std::vector<BathCat*> allBathCatList;         // kept for the next bath
};
