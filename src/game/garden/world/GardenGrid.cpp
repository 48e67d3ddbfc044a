/*
 * Keeps maps from world cells to what occupies them, and answers from these maps whether a cell
 * can be built on. Add and Remove shift a decoration's footprint by its position, then update the
 * count per cell and the tap and drag maps. The footprint depends on `room`, so `room` must be the
 * same at Remove as it was at Add. Fixed places have a map of their own, and Block refills another
 * from the whole list, which Add and Remove leave as it is.
 */
#include "game/garden/world/GardenGrid.h"

#include <algorithm>

#include "core/GameManager.h"
#include "game/garden/GardenLoader.h"

namespace {
bool LiesFlat(const GardenDecoItem& deco) { return deco.itemNameType == PlaceItemType::carpet || deco.itemNameType == PlaceItemType::wallDeco; }
template <class Value>
const Value* At(const std::map<GardenCell, Value>& cells, GardenCell cell) {
    const auto found = cells.find(cell);
    return found == cells.end() ? nullptr : &found->second;
}
}  // namespace

void GardenGrid::Clear() {
    built_.clear();
    blocked_.clear();
    consts_.clear();
    click_.clear();
    drag_.clear();
}

GardenCells GardenGrid::Footprint(const GardenDecoItem& deco) const {
    if (!room || LiesFlat(deco)) return deco.gridType_build;
    GardenCells cells;                             // a room is seen from nearer: things take a column less
    // Moves the ground cells one column left and drops column 0: columns 0, 1, 2 become 0, 1. A
    // thing only one column wide would lose all its cells, so it keeps its ground footprint.
    for (const GardenCell cell : deco.gridType_ground)
        if (cell.x > 0) cells.push_back({cell.x - 1, cell.y});
    return cells.empty() ? deco.gridType_ground : cells;
}

void GardenGrid::Add(const GardenDecoItem& deco, GardenCell pos, PlaceItem& item) {
    const GardenLoader::SpDecoInfo* special = deco.visualType == VisualType::image ? nullptr : Table<GardenLoader>().FindSpDeco(deco.id);
    // Any trigger other than drag counts as a tap; a plain image has no entry and goes into
    // neither map.
    auto* play = !special ? nullptr : special->triggerType == GardenLoader::SpDecoInfo::TriggerType::drag ? &drag_ : &click_;
    for (const GardenCell cell : Footprint(deco)) {
        ++built_[pos + cell];
        if (play) (*play)[pos + cell] = &item;
    }
}
void GardenGrid::Remove(const GardenDecoItem& deco, GardenCell pos) {
    for (const GardenCell cell : Footprint(deco)) {
        // The entry must go at zero, because IsBuilt only asks whether the cell is in the map.
        // With two things on a cell, the first Remove leaves 1 and the cell stays built.
        if (const auto found = built_.find(pos + cell); found != built_.end() && --found->second == 0) built_.erase(found);
        click_.erase(pos + cell);
        drag_.erase(pos + cell);
    }
}
void GardenGrid::AddConst(GardenPlace place, const GardenCells& cells, GardenCell pos) {
    for (const GardenCell cell : cells) consts_[pos + cell] = place;
}
void GardenGrid::RemoveConst(const GardenCells& cells, GardenCell pos) {
    for (const GardenCell cell : cells) consts_.erase(pos + cell);
}
void GardenGrid::Block(const std::vector<PlaceItemPtr>& decorations) {
    blocked_.clear();
    if (room) return;
    for (const PlaceItemPtr& item : decorations)
        if (const GardenDecoItem* deco = item ? Table<GardenLoader>().FindDeco(item->id) : nullptr)
            for (const GardenCell cell : deco->gridType_ground) blocked_[item->pos + cell] = item->id;
}

bool GardenGrid::IsPath(GardenCell cell) const {
    return std::any_of(paths.begin(), paths.end(), [&](const GardenArea& path) { return path.Contains(cell); });
}
const GardenPlace* GardenGrid::ConstAt(GardenCell cell) const { return At(consts_, cell); }
PlaceItem* GardenGrid::ClickDeco(GardenCell cell) const {
    const Ref<PlaceItem>* item = At(click_, cell);
    return item ? item->Get() : nullptr;
}
PlaceItem* GardenGrid::DragDeco(GardenCell cell) const {
    const Ref<PlaceItem>* item = At(drag_, cell);
    return item ? item->Get() : nullptr;
}

GardenArea GardenGrid::Band(bool isWallDeco) const { return isWallDeco ? room->wall : room->floor; }
bool GardenGrid::Allows(GardenCell cell, const GardenDecoItem* deco) const {
    // Only a wall decoration is tested against the wall; everything else, a null `deco` included,
    // belongs on the floor.
    if (room) return Band(deco && deco->itemNameType == PlaceItemType::wallDeco).Contains(cell);
    return InRows(cell) && !IsPath(cell);
}
bool GardenGrid::IsFree(GardenCell cell, const GardenDecoItem* deco) const {
    // What hangs on a wall may share its cell with a fixed place, but not with another decoration.
    const bool hangs = room && deco && deco->itemNameType == PlaceItemType::wallDeco;
    return Allows(cell, deco) && !IsBuilt(cell) && (hangs || !ConstAt(cell));
}
