/*
 * Draws the hotel, its street and their small list pictures from SVG files and figures. PaintHotel
 * tries the sceneries first, then the framed sky, the cut-outs and the standing figures, and last
 * other backgrounds whose key names a light. For dusk and night, PaintScenery takes the light's
 * name off the key, reads the day drawing, and InLight recolours it and exchanges its gradients. A
 * kind or key that fits nowhere gives an empty Painting.
 */
#include "game/pictures/HotelPainter.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <string>

#include "engine/Figure.h"
#include "engine/Files.h"

namespace {
// What becomes of a drawing. Its own lights are the gradients below "light": by day they glow nowhere.
struct Light {
    // A key that ends with this asks for the light; PaintScenery cuts it off before it looks for
    // the file.
    std::string_view name;
    // A channel becomes itself times the first plus the second, so even black takes on some
    // colour: by night it turns into "#090620".
    std::array<float, 3> times, plus;                 // of red, green and blue
    std::string_view glass, glow, lamp, sky;
    const char* stars;                                // how clearly they are seen
};
constexpr Light lights[] = {
    {"_Dusk", {0.96f, 0.80f, 0.74f}, {6, 8, 30}, R"(<stop offset="0" stop-color="#ffe9b8"/><stop offset="1" stop-color="#ffcf8a"/>)",
     R"(<stop offset="0" stop-color="#ffdf94" stop-opacity="0.36"/><stop offset="0.4" stop-color="#ffc873" stop-opacity="0.14"/><stop offset="1" stop-color="#ffb35a" stop-opacity="0"/>)",
     R"(<stop offset="0" stop-color="#fff0c0"/><stop offset="1" stop-color="#ffd985"/>)",
     R"(<stop offset="0" stop-color="#9488cc"/><stop offset="0.45" stop-color="#eda3ae"/><stop offset="1" stop-color="#ffd29c"/>)", "0.2"},
    {"_Night", {0.50f, 0.463f, 0.624f}, {9.5f, 6.9f, 32.8f}, R"(<stop offset="0" stop-color="#fff0ab"/><stop offset="1" stop-color="#ffbe58"/>)",
     R"(<stop offset="0" stop-color="#ffdf94" stop-opacity="0.62"/><stop offset="0.4" stop-color="#ffc873" stop-opacity="0.24"/><stop offset="1" stop-color="#ffb35a" stop-opacity="0"/>)",
     R"(<stop offset="0" stop-color="#fff3c0"/><stop offset="1" stop-color="#ffd985"/>)",
     R"(<stop offset="0" stop-color="#20235a"/><stop offset="0.5" stop-color="#4a4088"/><stop offset="1" stop-color="#8a5f98"/>)", "1"}};

// These ids are what the drawings refer to, so a new gradient in a day drawing needs its
// counterpart here, or it is gone by dusk and night. "gleam" is wholly transparent in both lights.
std::string Defs(const Light& light) {
    const std::string down = R"( x1="0%" y1="0%" x2="0%" y2="100%">)";
    return R"(<defs><linearGradient id="glass")" + down + std::string(light.glass) + R"(</linearGradient><radialGradient id="glow">)" + std::string(light.glow) +
           R"(</radialGradient><linearGradient id="lamp")" + down + std::string(light.lamp) + R"(</linearGradient><linearGradient id="gleam")" + down +
           R"(<stop offset="0" stop-color="#ffffff" stop-opacity="0"/><stop offset="1" stop-color="#ffffff" stop-opacity="0"/></linearGradient><linearGradient id="sky")" + down +
           std::string(light.sky) + R"(</linearGradient><radialGradient id="star"><stop offset="0" stop-color="#fff3cc" stop-opacity=")" + light.stars +
           R"("/><stop offset="1" stop-color="#fff3cc" stop-opacity=")" + light.stars + R"("/></radialGradient></defs>)";
}

// "#ffffff" at that place, as it looks in another light.
void Shade(std::string& svg, std::size_t at, const Light& light) {
    constexpr const char* digits = "0123456789abcdef";
    // White by night: red 255 * 0.5 + 9.5 = 137, green 124.97 cut to 124, blue 191.92 cut to 191,
    // which makes "#897cbf". The two digits are overwritten in place, so the text keeps its length
    // and positions found earlier stay valid.
    for (std::size_t i = 0; i < 3; ++i) {
        int value = 0;
        char* const two = svg.data() + at + 1 + 2 * i;
        std::from_chars(two, two + 2, value, 16);
        value = std::clamp(static_cast<int>(static_cast<float>(value) * light.times[i] + light.plus[i]), 0, 255);
        two[0] = digits[value / 16];
        two[1] = digits[value % 16];
    }
}

// A room burns its own lamps: of one only what stands between the marks "outside" and "inside" grows dark, window by window.
std::string InLight(std::string svg, const Light& light) {
    constexpr std::string_view open = "<defs id=\"light\">", close = "</defs>";
    const std::size_t own = svg.find(open), rest = svg.find(close, own);
    // A drawing without the marked gradients comes back as it is, in daylight. That also covers
    // the empty text of a file that was not found.
    if (own == std::string::npos || rest == std::string::npos) return svg;
    constexpr std::string_view outside = "class=\"outside\"", inside = "class=\"inside\"";
    // With no "outside" mark behind the gradients, one pass runs from there to the first "inside"
    // or to the end. Otherwise each pass starts at a mark, and what stands before the first one
    // keeps its colours.
    for (std::size_t from = svg.find(outside, rest) == std::string::npos ? rest : svg.find(outside, rest); from != std::string::npos; from = svg.find(outside, from + 1)) {
        const std::size_t end = std::min(svg.find(inside, from), svg.size());
        // The search wants a quote followed by "#", so fill="#aabbcc" is changed and url(#glass)
        // is passed over. What it finds must be six hex digits: a short colour such as "#fff"
        // would have its neighbours overwritten. Quote, "#" and digits are 8 characters, which is
        // both the step and the room needed before the end.
        for (std::size_t at = svg.find("\"#", from); at < end - 8; at = svg.find("\"#", at + 8)) Shade(svg, at + 1, light);
    }
    // This comes last because it changes the length, and with it the positions that the loop
    // relied on.
    return svg.replace(own, rest + close.size() - own, Defs(light));
}

std::string Read(const std::string& name) { return Files::ReadContent("art/" + name + ".svg").value_or(""); }

std::string Root(const std::string& size, const std::string& view) { return "<svg xmlns=\"http://www.w3.org/2000/svg\" " + size + " viewBox=\"" + view + "\">"; }

struct Scenery {
    std::string_view kind;
    // The name of a file in the folder of the same kind, without its ending.
    const char* first;                                // in place of one that a patch has not brought yet
};
constexpr Scenery scenery[] = {{"MainMenuHotel", "0"}, {"BuildBG", "0"}, {"HotelStreet", "1"},
                              {"House_HousePack", "0"}, {"House_Dec", "dec_1"}, {"HouseMap", "ground"}};

Painting PaintScenery(const Scenery& of, std::string_view key) {
    const auto light = std::find_if(std::begin(lights), std::end(lights), [&](const Light& one) { return key.ends_with(one.name); });
    // "2_Night" becomes "2" with the night's light; a key without such an ending is painted as it
    // was drawn.
    if (light != std::end(lights)) key.remove_suffix(light->name.size());
    const std::string kind = std::string(of.kind) + "/";
    std::string svg = Read(kind + std::string(key));
    if (svg.empty()) svg = Read(kind + of.first);
    return {light == std::end(lights) ? svg : InLight(std::move(svg), *light), {}};
}

// The view cuts a part out of the large drawing. Its proportions are about those of the size, so
// the part fills the icon without empty edges.
struct Small {                                        // pictures of lists, from the large ones
    std::string_view kind, of;
    const char *size, *view;
};
constexpr Small small[] = {{"HotelBuildingIcon", "MainMenuHotel", "width=\"176\" height=\"180\"", "400 0 608 622"},
                           {"HotelStreetIcon", "HotelStreet", "width=\"240\" height=\"136\"", "46 268 600 340"}};
// These are figures, not files. Their views end 6 units below y = 0, like those of the garden's
// decorations.
constexpr Small standing[] = {{"HotelMailBoxIcon", "HotelMailBox", "width=\"120\" height=\"120\"", "-64 -122 128 128"},
                              {"HotelDormIcon", "HotelDorm", "width=\"140\" height=\"130\"", "-70 -124 140 130"}};
}  // namespace

Painting PaintHotel(std::string_view kind, std::string_view key) {
    for (const Scenery& of : scenery)
        if (kind == of.kind) return PaintScenery(of, key);
    if (kind == "SkyIcon")                            // a framed piece of it
        if (const std::string svg = Read("HotelOutsideIcon/" + std::string(key)); !svg.empty()) {
            // The tag is left open because it is used twice: closed at once as the clip's shape,
            // and with a stroke as the frame, so both have the same outline. The stroke reaches 18
            // units beyond it, and the view leaves 6 more on each side.
            const std::string place = R"(<rect x="620" y="0" width="470" height="470" rx="80")";
            return {Root("width=\"96\" height=\"96\"", "596 -24 518 518") + "<clipPath id=\"card\">" + place + "/></clipPath>" +
                        svg.substr(svg.find('>') + 1, svg.rfind("</svg>") - svg.find('>') - 1) + place + R"( fill="none" stroke="#7d4f33" stroke-width="36"/></svg>)", {}};
        }
    for (const Small& icon : small)
        if (kind == icon.kind) {
            const std::string svg = Read(std::string(icon.of) + "/" + std::string(key));
            // The drawing's own opening tag is replaced and its closing one kept. The cut is at
            // the first ">", so the file has to begin with the svg tag itself. A missing file
            // falls through to the end.
            if (!svg.empty()) return {Root(icon.size, icon.view) + svg.substr(svg.find('>') + 1), {}};
        }
    for (const Small& icon : standing)
        if (kind == icon.kind) {
            Figure figure;
            figure.skeleton = Figures::Find(std::string(icon.of) + "/" + std::string(key));
            return {Root(icon.size, icon.view) + figure.Svg("", {}) + "</svg>", {}};
        }
    // Only keys with a light are taken here; a plain one of an unknown kind is left to the
    // painters that PaintPicture asks next.
    const bool isLit = std::ranges::any_of(lights, [&](const Light& light) { return key.ends_with(light.name); });
    return isLit ? PaintScenery({kind, ""}, key) : Painting{};  // other backgrounds
}
