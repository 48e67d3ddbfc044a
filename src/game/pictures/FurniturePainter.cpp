/*
 * Builds SVG pictures of furniture from numbers whose last digit is the part and whose other
 * digits are the suit: 123 is part 3 of suit 12. Shapes fetches a part's drawing from the suit's
 * figure; the places table gives its size and, for PaintRoom, where it stands.
 */
#include "game/pictures/FurniturePainter.h"

#include <algorithm>
#include <array>
#include <string>

#include "engine/Figure.h"

namespace {
struct Place {
    float x, y, width, height;  // the middle, from that of the room; y grows upwards
};
// Part n is entry n - 1. Floor (8) and wall (9) meet at y = -72 and fill 1280 by 576, which
// PaintRoom shrinks to 320 by 144.
constexpr std::array<Place, 9> places{{{-372, 96, 190, 170}, {-176, -92, 300, 170}, {-40, 96, 230, 250}, {176, 132, 120, 110}, {228, -84, 180, 220}, {320, 150, 110, 110},
                                       {424, -10, 170, 300}, {0, -180, 1280, 216}, {0, 108, 1280, 360}}};
constexpr std::array order{9, 8, 3, 1, 4, 6, 7, 2, 5};  // from the back to the front
const Place& PlaceOf(int part) { return places[std::clamp(part, 1, 9) - 1]; }

std::string Shapes(const std::string& suit, const std::string& piece) {
    Figure furniture;
    furniture.skeleton = Figures::Find("Furniture/" + suit);
    return furniture.PieceSvg("part", piece).first;
}
Painting Picture(float width, float height, const std::string& body) {
    const std::string w = std::to_string(static_cast<int>(width)), h = std::to_string(static_cast<int>(height));
    return {"<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + w + "\" height=\"" + h + "\" viewBox=\"0 0 " + w + " " + h + "\">" + body + "</svg>", {}};
}
std::string Moved(float x, float y, float scale, const std::string& shapes) {
    return "<g transform=\"translate(" + std::to_string(x) + " " + std::to_string(y) + ") scale(" + std::to_string(scale) + ")\">" + shapes + "</g>";
}
}  // namespace

Painting PaintFurniture(int number, bool atNight) {
    const Place& place = PlaceOf(number % 10);
    return Picture(place.width, place.height, Shapes(std::to_string(number / 10) + (atNight ? "_night" : ""), std::to_string(number % 10)));
}

Painting PaintFurnitureItem(int number) {
    const int part = number % 10;
    if (part >= 8) return Picture(96, 96, Shapes(std::to_string(number / 10), part == 8 ? "floor" : "wall"));
    const Place& place = PlaceOf(part);
    // The longer side becomes 90, which leaves 3 at each end. Part 2, 300 wide, gets 0.3; below
    // 0.6 the lines would grow thin, so the "_item" look with its thicker pen is taken.
    const float scale = 90 / std::max(place.width, place.height);
    return Picture(96, 96, Moved(48 - place.width * scale / 2, 48 - place.height * scale / 2, scale, Shapes(std::to_string(number / 10) + (scale < 0.6f ? "_item" : ""), std::to_string(part))));
}

Painting PaintRoom(int suit) {
    constexpr float scale = 0.25f;
    std::string body;
    for (const int part : order) {
        const Place& place = PlaceOf(part);
        // SVG counts y downwards from the top, so the height is subtracted: part 1 lands at 43.25,
        // 26.75.
        body += Moved(160 + (place.x - place.width / 2) * scale, 72 - (place.y + place.height / 2) * scale, scale, Shapes(std::to_string(suit), std::to_string(part)));
    }
    return Picture(320, 144, body);
}
