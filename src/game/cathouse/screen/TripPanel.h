// Where the cat is taken: three places, each from a certain bond on.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"

class TripPanel : public CatHousePanel {
public:
    void Open(const Args& args) override;

private:
    void OnClickPlaceBtn(TripPlace place);
};
