// The catalogue's records of what a garden is made of. Prices and limits stand in the garden's own table: GardenLoader has them whole.
#pragma once
#include "game/items/GardenKinds.h"
#include "game/items/Item.h"

struct GardenDecoItem : Item {
    int refGardendecoId = 0;
    PlaceItemType itemNameType{};
    VisualType visualType{};
    GardenCell size_build, size_ground;
    GardenCells gridType_build;                    // that nothing else may stand on
    GardenCells gridType_ground;                   // that cats go around
    Vec2 focusOffset;                              // its middle
    Vec2 imageOffset;                              // where the middle of its picture is

    int price = 99999;
    CurrencyKind priceType = CurrencyKind::Crystal;
    int buyMax = 1;                                // the most that a player may hold
    int belongSet = -1;
    bool isEventDeco = false;

    GardenDecoItem(int id, const Json& row);
    bool IsBelongSet() const { return belongSet >= 0; }
    Vec2 ImageOffsetUI() const;                    // in the shop's preview
};

struct GardenBgItem : Item {
    int partId = 0;                                // what part of the background it replaces
    std::string bgResId;
    GardenBgItem(int id, const Json& row);
};
