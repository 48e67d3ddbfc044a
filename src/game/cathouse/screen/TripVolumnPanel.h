// How loud each sound of a trip is. What is changed is heard at once, and kept.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"

class CatHouseTripSound;

class TripVolumnPanel : public CatHousePanel {
public:
    void Open(const Args& args) override;

private:
    void AddRow(CatHouseTripSound& sound) const;
};
