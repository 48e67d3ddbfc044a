// The list of the houses: they are built, sped up, given to a cat and entered here. Behind a button the manager cat, who feeds all of them.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cats/ChooseACatMenu.h"
#include "lib/Lock.h"

class ExpandPanel : public CatHousePanel {
public:
    void Open(const Args& args) override;                // perhaps a house that somebody has just moved into
    void Resume() override;
    bool LeavesByBackdrop() override;                    // from the manager one comes back to the houses
    static PickCatSource Residents();                    // who may move in, for the menu in which one is chosen

private:
    void AnnounceTrial() const;
    void RefreshExpandItem();
    void FillCell(GameObject& cell, int index);
    void OnClickCatHouseItem(int index);
    void Build(int index);
    void SpeedUp(int index);
    void RefreshInfoWithItemAni(int index);
    void ChooseResident(int index);
    GameObject& Cells() const;
    int BuildedNum() const;                              // with the one that is being built
    void OpenCatManager(bool active);
    void RefreshCatMgr();
};
