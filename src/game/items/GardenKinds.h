// The kinds of things in the garden, by the numbers that tables and records use, and its cells.
#pragma once
#include <compare>
#include <vector>

#include "engine/Geometry.h"

enum class GardenPlace { Blocks = 0, Divination, TwistBar, InviteStation, InviteBBQ, WishPool, MsgBoard, house_foodBowl, house_waterBowl, house_shitBowl };
enum class PlaceItemBigType { All = 0, Furniture, Item, Decorate, Set, Wall, Ground, WallDeco, Background, Event };  // of the build bar and the shop
enum class PlaceItemType { carpet = 0, streetLight, appliances, plate, shit, toy, flower, ornament, landscape, wallDeco };
enum class PlaceItemLayer { Ground = 0, Stand = 1 };
enum class VisualType { image = 0, figure = 1 };
enum class GardenCatType { normal = 0, redBean = 1, blackBean = 2 };

// A cell of the world. What stands on it has its lower left corner there.
struct GardenCell {
    int x = 0, y = 0;
    friend auto operator<=>(const GardenCell&, const GardenCell&) = default;
    friend GardenCell operator+(GardenCell a, GardenCell b) { return {a.x + b.x, a.y + b.y}; }
    friend GardenCell operator-(GardenCell a, GardenCell b) { return {a.x - b.x, a.y - b.y}; }
    Vec2 Point() const { return {static_cast<float>(x), static_cast<float>(y)}; }
    static GardenCell At(Vec2 point) { return {static_cast<int>(std::floor(point.x)), static_cast<int>(std::floor(point.y))}; }
    static GardenCell Nearest(Vec2 point) { return {static_cast<int>(std::lround(point.x)), static_cast<int>(std::lround(point.y))}; }
};
using GardenCells = std::vector<GardenCell>;

struct GardenArea {
    int x = 0, y = 0, width = 0, height = 0;
    bool Contains(GardenCell cell) const { return cell.x >= x && cell.x < x + width && cell.y >= y && cell.y < y + height; }
    GardenCells Cells() const {                    // column by column
        GardenCells cells;
        for (int column = x; column < x + width; ++column)
            for (int row = y; row < y + height; ++row) cells.push_back({column, row});
        return cells;
    }
};
