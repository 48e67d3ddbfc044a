// What the player has brought along: an X-ray and a bomb for a tile, boots for a few steps more.
#pragma once
#include <string>

#include "engine/GameObject.h"
#include "lib/OrderedMap.h"

class NewUICollectGrid;
struct BaseNewTile;

class CollectGameItemManager : public Component {
public:
    void InitData(NewUICollectGrid& grid);
    void RefreshData();                             // a board begins
    bool ChooseATile(BaseNewTile& tile);            // false: no item waits for one

private:
    void SelectItem(const std::string& itemID);
    void ChooseItem(const std::string& itemID);     // "": none after all
    void Use(std::string itemID, int tile);         // -1: it needs none
    int Left(const std::string& itemID) const;      // uses on this board
    void RefreshINFO();
    Ref<NewUICollectGrid> grid_;
    std::string _onChoosingItem;                    // waits for a tile
    OrderedMap<std::string, int> nowUseCount;
};
