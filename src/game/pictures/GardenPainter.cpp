/*
 * Turns the garden's drawings and moving figures into still SVG pictures. PaintGarden picks a path
 * by kind and by the number that the key begins with, and gives back an empty Painting when none
 * fits, so that its caller can go on to another painter. Parse takes a file apart into view box
 * and body, Root opens a new picture with another size or view, and the functions between them put
 * the two together again. Root leaves its tag open, so what follows it has to bring the closing
 * one.
 */
#include "game/pictures/GardenPainter.h"

#include <algorithm>
#include <sstream>
#include <string>

#include "core/GameManager.h"
#include "engine/Figure.h"
#include "engine/Files.h"
#include "game/garden/GardenLoader.h"
#include "game/items/AdvBonusLoader.h"

namespace {
struct Drawing {
    float x = 0, y = 0, width = 0, height = 0;     // its view box
    std::string body;                              // up to the closing tag
};
// The body starts behind the opening tag and still has its "</svg>": DecoIcon uses that as the end
// of its picture, the others cut it off to add more. Without a view box the result has size 0 and
// an empty body. The four numbers must be parted by spaces, since the stream stops at a comma.
Drawing Parse(const std::string& svg) {
    Drawing drawing;
    const std::size_t box = svg.find("viewBox=\"");
    if (box == std::string::npos) return drawing;
    std::istringstream(svg.substr(box + 9)) >> drawing.x >> drawing.y >> drawing.width >> drawing.height;
    drawing.body = svg.substr(svg.find('>', box) + 1);
    return drawing;
}
std::string Root(float width, float height, const Drawing& view) {
    std::ostringstream root;
    root << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << width << "\" height=\"" << height << "\" viewBox=\"" << view.x << ' ' << view.y << ' '
         << view.width << ' ' << view.height << "\">";
    return root.str();
}

std::string StillFigure(std::string_view key) {
    constexpr float below = 6;                     // its shadow
    Figure figure;
    figure.skeleton = Figures::Find("GardenDeco/" + std::string(key));
    if (!figure.skeleton) return "";
    const auto* decorations = FindTable<GardenLoader>();
    const auto* play = decorations ? decorations->FindSpDeco(std::atoi(std::string(key).c_str())) : nullptr;
    // The skin has to be chosen before Rebuild puts the figure together.
    if (play && play->triggerType == GardenLoader::SpDecoInfo::TriggerType::drag) figure.startSkin = "0";  // as it stands in the garden
    figure.Rebuild();
    figure.Play(0, "Idle", true);
    const Vec2 size = Figures::SizeOf(*figure.skeleton);
    // The figure is centred on x = 0 and the view ends 6 units below y = 0. A size of 100 by 80
    // gives the view "-50 -74 100 80", from -74 to 6.
    return Root(size.x, size.y, {-size.x / 2, below - size.y, size.x, size.y, ""}) + figure.Svg("", {}) + "</svg>";
}
std::string Deco(std::string_view key) { return Files::ReadContent("art/GardenDeco/" + std::string(key) + ".svg").value_or(StillFigure(key)); }

std::string DecoIcon(std::string_view key) {
    constexpr float icon = 96;
    Drawing drawing = Parse(Deco(key));
    // The view grows to a square around the middle of the drawing, so nothing is stretched. A view
    // of 100 by 60 at 0, 0 becomes 100 by 100 at 0, -20.
    const float side = std::max(drawing.width, drawing.height);
    drawing.x -= (side - drawing.width) / 2;
    drawing.y -= (side - drawing.height) / 2;
    drawing.width = drawing.height = side;
    return Root(icon, icon, drawing) + drawing.body;
}

// A window onto the most telling piece of it.
std::string BackgroundIcon(std::string_view key) {
    constexpr float icon = 96;
    const auto* catalogue = FindTable<AdvBonusLoader>();
    const auto* item = catalogue ? dynamic_cast<const GardenBgItem*>(catalogue->Find("26_" + std::string(key))) : nullptr;
    if (!item) return "";
    constexpr Vec4 views[] = {{520, 40, 250, 250}, {680, 0, 80, 80}, {300, 0, 192, 192}, {300, 90, 230, 230}};
    // One view for each partId from 0 to 3; numbers beyond these take the nearest, so the index
    // stays inside the array.
    const Vec4 view = views[std::clamp(item->partId, 0, 3)];
    const std::string name = "art/GardenBackground/" + item->bgResId;
    const Drawing drawing = Parse(Files::ReadContent(name + ".svg").value_or(Files::ReadContent(name + "_1.svg").value_or("")));
    if (drawing.body.empty()) return "";
    std::ostringstream frame;
    // A sixteenth of the view is 6 of the icon's 96 pixels, however large the view is. The frame
    // lies half a pen further in, because a stroke reaches out to both sides of its line.
    const float pen = view.z / 16;
    frame << "<rect x=\"" << view.x + pen / 2 << "\" y=\"" << view.y + pen / 2 << "\" width=\"" << view.z - pen << "\" height=\"" << view.w - pen << "\" rx=\"" << pen
          << "\" fill=\"none\" stroke=\"#7d4f33\" stroke-width=\"" << pen << "\"/></svg>";
    return Root(icon, icon, {view.x, view.y, view.z, view.w, ""}) + drawing.body.substr(0, drawing.body.rfind("</svg>")) + frame.str();
}

// Its pieces side by side on a meadow.
std::string DecoSet(std::string_view key) {
    constexpr float width = 446, height = 220, ground = 196, most = 160;
    const auto* table = FindTable<GardenLoader>();
    if (!table) return "";
    const auto set = std::find_if(table->decoSetInfo.begin(), table->decoSetInfo.end(), [&](const auto& one) { return std::to_string(one.bgId) == key; });
    if (set == table->decoSetInfo.end()) return "";
    std::vector<Drawing> pieces;
    float together = 0;
    for (const int deco : set->items) together += pieces.emplace_back(Parse(Deco(std::to_string(deco)))).width;
    // The row fills at most 410 of the 446 units. Pieces that are 820 wide together get 0.5; a
    // narrow row is not blown up but stays at 410 / 446, about 0.92.
    const float scale = (width - 36) / std::max(together, width);
    std::ostringstream picture;
    picture << Root(width, height, {0, 0, width, height, ""}) << R"(<rect width="446" height="220" rx="14" fill="#bfe6f7"/><path d="M0 118 Q90 84 190 112 Q300 78 446 110 V206 Q446 220 432 220 H14 Q0 220 0 206 Z" fill="#b9dd94"/>)"
            << R"(<path d="M0 158 Q120 136 240 156 Q350 140 446 158 V206 Q446 220 432 220 H14 Q0 220 0 206 Z" fill="#a3cf80"/><circle cx="392" cy="42" r="22" fill="#ffe9a8"/>)";
    float x = (width - together * scale) / 2;
    for (const Drawing& piece : pieces) {
        // A tall piece shrinks further, down to 160 units: at a scale of 0.5 one of 400 would be
        // 200 high, so it gets 0.4. The shift takes the corner of its view box into account, so
        // that its left edge falls on x and its lower edge on the ground.
        const float size = std::min(scale, most / piece.height);
        picture << "<g transform=\"translate(" << x - piece.x * size << ' ' << ground - (piece.y + piece.height) * size << ") scale(" << size << ")\">"
                << piece.body.substr(0, piece.body.rfind("</svg>")) << "</g>";
        // The step uses the common scale even for a piece that was made smaller, which keeps the
        // row as wide as the first x assumed.
        x += piece.width * scale;
    }
    return picture.str() + "</svg>";
}
}  // namespace

Painting PaintGarden(std::string_view kind, std::string_view key) {
    if (kind == "GardenDeco") return {StillFigure(key), {}};
    if (kind == "GardenStoreSet") return {DecoSet(key), {}};
    if (kind != "Item_AdvBonus") return {};
    if (key.starts_with("24_")) return {DecoIcon(key.substr(3)), {}};
    if (key.starts_with("26_")) return {BackgroundIcon(key.substr(3)), {}};
    return {};
}
