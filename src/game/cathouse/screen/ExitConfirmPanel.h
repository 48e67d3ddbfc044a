// Does the trip end now? The cat would like to stay.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"

class ExitConfirmPanel : public CatHousePanel {
public:
    void Open(const Args& args) override;
};
