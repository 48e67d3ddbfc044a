// Who stands on which cells of the world. The cells of what is built change with each move; those that cats go around only with a save.
#pragma once
#include <map>

#include "game/garden/world/GardenPlaceItem.h"

struct GardenDecoItem;

class GardenGrid {
public:
    struct Room {                                  // a cat house: there things stand on their ground footprint, and hang on the wall
        GardenArea floor, wall;
    };
    int firstColumn = 0, endColumn = 0;            // the ends are outside
    int firstRow = 0, endRow = 0;
    std::vector<GardenArea> paths;                 // where nothing may be built
    const Room* room = nullptr;                    // null: the garden

    void Clear();
    GardenCells Footprint(const GardenDecoItem& deco) const;
    void Add(const GardenDecoItem& deco, GardenCell pos, PlaceItem& item);
    void Remove(const GardenDecoItem& deco, GardenCell pos);
    void AddConst(GardenPlace place, const GardenCells& cells, GardenCell pos);
    void RemoveConst(const GardenCells& cells, GardenCell pos);
    void Block(const std::vector<PlaceItemPtr>& decorations);  // anew, from what stands there

    bool InRows(GardenCell cell) const { return cell.y >= firstRow && cell.y < endRow; }
    bool Contains(GardenCell cell) const { return InRows(cell) && cell.x >= firstColumn && cell.x < endColumn; }
    bool IsPath(GardenCell cell) const;
    bool IsBuilt(GardenCell cell) const { return built_.contains(cell); }
    bool BlockedPos(GardenCell cell) const { return blocked_.contains(cell); }
    const GardenPlace* ConstAt(GardenCell cell) const;         // null: no fixed place
    PlaceItem* ClickDeco(GardenCell cell) const;               // that plays when it is tapped there; null: none
    PlaceItem* DragDeco(GardenCell cell) const;                // that a cat can be put on
    GardenArea Band(bool isWallDeco) const;                    // of the cat house
    // What is where `deco` would stand; null for a fixed place that is moved.
    bool Allows(GardenCell cell, const GardenDecoItem* deco) const;  // as far as the ground goes, whoever stands there
    bool IsFree(GardenCell cell, const GardenDecoItem* deco) const;

    const std::map<GardenCell, int>& Built() const { return built_; }
    const std::map<GardenCell, GardenPlace>& Consts() const { return consts_; }

private:
    std::map<GardenCell, int> built_;              // how many stand there: 1, or more in a layout that was saved before something grew
    std::map<GardenCell, int> blocked_;            // by which decoration
    std::map<GardenCell, GardenPlace> consts_;
    std::map<GardenCell, Ref<PlaceItem>> click_, drag_;
};
