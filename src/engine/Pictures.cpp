#include <cmath>
#include <cstdlib>
#include <unordered_map>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Sprite.h"
#include "lib/Log.h"

namespace {
struct Hash {  // looks up a string_view without making a string
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
std::unordered_map<std::string, SpritePtr, Hash, std::equal_to<>>& Known() {
    static std::unordered_map<std::string, SpritePtr, Hash, std::equal_to<>> sprites;
    return sprites;
}

// The value of an attribute of the SVG's root element; the rasteriser does not tell.
std::string RootAttribute(const std::string& svg, const std::string& name) {
    const std::size_t start = svg.find("<svg"), end = svg.find('>', start), at = svg.find(" " + name + "=\"", start);
    if (start == std::string::npos || at == std::string::npos || at > end) return {};
    const std::size_t value = at + name.size() + 3;
    return svg.substr(value, svg.find('"', value) - value);
}

Sprite FromSvg(const std::string& svg) {
    constexpr float sharpness = 2;  // pixels a unit: phones show more than the design size
    Sprite sprite;
    sprite.size = {std::strtof(RootAttribute(svg, "width").c_str(), nullptr), std::strtof(RootAttribute(svg, "height").c_str(), nullptr)};
    if (sprite.size.x < 1 || sprite.size.y < 1 || sprite.size.x > 4096 || sprite.size.y > 4096) throw std::runtime_error("no sound width and height");
    if (const std::string border = RootAttribute(svg, "data-border"); !border.empty()) FieldText::Parse(border, sprite.border);
    if (App::HasRenderer())
        sprite.texture = App::GetRenderer().CreateTexture(RasteriseSvg(svg, static_cast<int>(sprite.size.x * sharpness), static_cast<int>(sprite.size.y * sharpness)));
    return sprite;
}

SpritePtr Load(const std::string& name) {
    SpritePtr loaded;
    Guard("Picture " + name, [&] {
        if (name.find("..") != std::string::npos) throw std::runtime_error("the name leaves the folder");
        const std::string path = Files::Content() + "art/" + name;
        if (const auto svg = Files::Read(path + ".svg")) {
            Sprite sprite = FromSvg(*svg);
            sprite.name = name;
            loaded = std::make_shared<const Sprite>(std::move(sprite));
        } else if (const auto png = Files::Read(path + ".png")) {
            loaded = Pictures::FromBitmap(DecodeBitmap(*png), name);
        } else {
            throw std::runtime_error("missing");
        }
    });
    return loaded;
}
}  // namespace

SpritePtr Pictures::Find(std::string_view kindAndKey) {
    if (kindAndKey.empty()) return nullptr;
    if (const auto found = Known().find(kindAndKey); found != Known().end()) return found->second;
    const std::string name(kindAndKey);
    return Known()[name] = Load(name);
}

SpritePtr Pictures::FromBitmap(const Bitmap& bitmap, std::string name) {
    Sprite sprite;
    sprite.name = std::move(name);
    sprite.size = {static_cast<float>(bitmap.width), static_cast<float>(bitmap.height)};
    if (App::HasRenderer()) sprite.texture = App::GetRenderer().CreateTexture(bitmap);
    return std::make_shared<const Sprite>(std::move(sprite));
}
void Pictures::Clear() { Known().clear(); }
