/*
 * Builds the catalogue's garden records from table rows: a decoration's sizes become the cells it
 * covers and the offsets of its middle and picture, and a background's numbers become a resource
 * name. Members are set in the order of their declaration, so sizes must stay ahead of what is
 * computed from them.
 */
#include "game/items/GardenItems.h"

#include "core/JsonReaders.h"
#include "engine/World.h"

using MyJsonUtils::readInt;

GardenDecoItem::GardenDecoItem(int id, const Json& row)
    : Item(id, row),
      refGardendecoId(MyJsonUtils::ParseInt(resId.substr(resId.find('_') + 1))),
      itemNameType(MyJsonUtils::ReadEnum<PlaceItemType>(row, "itemNameType")),
      visualType(MyJsonUtils::ReadEnum<VisualType>(row, "visualType")),
      size_build{readInt(row, "gridType_buildX"), readInt(row, "gridType_buildY")},
      size_ground{readInt(row, "gridType_groundX"), readInt(row, "gridType_groundY")},
      gridType_build(GardenArea{0, 0, size_build.x, size_build.y}.Cells()),
      gridType_ground(GardenArea{0, 0, size_ground.x, size_ground.y}.Cells()),
      focusOffset(size_build.Point() * 0.5f),
      imageOffset(Vec2{MyJsonUtils::readFloat(row, "imageOffset_X"), MyJsonUtils::readFloat(row, "imageOffset_Y")} * (1 / pixelsPerCell)) {}

Vec2 GardenDecoItem::ImageOffsetUI() const {
    // The division drops halves: pieces 1 and 2 cells wide both move right by 29.5, one 4 wide by
    // 0.
    constexpr float unit = 29.5f;
    return imageOffset * unit + Vec2{static_cast<float>((4 - size_build.x) / 2) * unit, 0};
}

// Part 0 with bgResId 3 gives "BG_1_3"; partId itself still counts from 0.
GardenBgItem::GardenBgItem(int id, const Json& row)
    : Item(id, row), partId(readInt(row, "partId")), bgResId("BG_" + std::to_string(partId + 1) + "_" + std::to_string(readInt(row, "bgResId"))) {}
