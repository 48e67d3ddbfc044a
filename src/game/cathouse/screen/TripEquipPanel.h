// What the cat takes along: one thing of each kind.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"

class TripEquipPanel : public CatHousePanel {
public:
    void Open(const Args& args) override;                // the place
    bool LeavesByBackdrop() override;                    // back to the places

private:
    void ShowSlot(TripEquipType kind);
    void AskAndGo();
    TripPlace place_{};
};

// What there is of a kind: things are taken, put back, or bought.
class TripStoragePanel : public CatHousePanel {
public:
    void Open(const Args& args) override;                // the place, the kind
    bool LeavesByBackdrop() override;                    // back to what the cat takes along

private:
    void ShowCell(GameObject& cell, const CatHouseLoader::TripItem& item);
    void OnClickEquipItem(const CatHouseLoader::TripItem& item, GameObject& cell);
    void Buy(const CatHouseLoader::TripItem& item, GameObject& cell);
    TripPlace place_{};
};
