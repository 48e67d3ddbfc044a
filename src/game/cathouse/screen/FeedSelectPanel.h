// What goes into a bowl: each food with its portions, its taste and its price.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"

class FeedSelectPanel : public CatHousePanel {
public:
    void Open(const Args& args) override;                // the bowl

private:
    void Choose(const CatHouseLoader::FoodInfo& food);
    CHactionType bowl_{};
};
