#include <cstdlib>
#include <optional>
#include <stdexcept>
#include <unordered_map>

#include "engine/App.h"
#include "engine/Figure.h"
#include "engine/Files.h"
#include "engine/Fonts.h"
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

constexpr float sharpness = 2;  // pixels a unit: phones show more than the design size

Vec2 SizeOf(const std::string& svg) {
    const Vec2 size{std::strtof(RootAttribute(svg, "width").c_str(), nullptr), std::strtof(RootAttribute(svg, "height").c_str(), nullptr)};
    if (!(size.x >= 1 && size.y >= 1 && size.x <= 4096 && size.y <= 4096)) throw std::runtime_error("no sound width and height");
    return size;
}

Sprite FromPainting(const Painting& painting) {
    Sprite sprite;
    sprite.size = SizeOf(painting.svg);
    if (const std::string border = RootAttribute(painting.svg, "data-border"); !border.empty()) FieldText::Parse(border, sprite.border);
    sprite.draw = [painting] { return Pictures::Draw(painting); };
    return sprite;
}

Painting (*painter)(std::string_view kind, std::string_view key) = nullptr;

Painting Paint(std::string_view name) {
    const std::size_t slash = name.find('/');
    if (!painter) return {};
    return slash == std::string_view::npos ? painter("", name) : painter(name.substr(0, slash), name.substr(slash + 1));
}

SpritePtr Painted(const Painting& painting, const std::string& name) {
    if (painting.svg.empty()) throw std::runtime_error("missing");
    Sprite sprite = FromPainting(painting);
    sprite.name = name;
    return std::make_shared<const Sprite>(std::move(sprite));
}

std::optional<std::string> Drawn(const std::string& name) {
    if (!Files::PlainPath(name)) throw std::runtime_error("the name leaves the folder");
    for (const char* kind : {".svg", ".png"})
        if (auto bytes = Files::ReadContent("art/" + name + kind)) return bytes;
    return {};
}
bool HoldsPixels(const std::string& bytes) { return bytes.starts_with("\x89PNG") || bytes.starts_with("\xFF\xD8\xFF"); }  // or a JPEG

SpritePtr Load(const std::string& name) {
    SpritePtr loaded;
    Guard("Picture " + name, [&] {
        const auto bytes = Drawn(name);
        loaded = bytes ? Pictures::FromBytes(*bytes, name) : Painted(Paint(name), name);
    });
    return loaded;
}
}  // namespace

const Texture* Sprite::Shown() const {
    if (draw && App::HasRenderer()) {
        const auto once = std::exchange(draw, nullptr);
        Guard("Picture " + name, [&] { texture_ = App::GetRenderer().CreateTexture(once()); });
    }
    return texture_.get();
}

SpritePtr Pictures::Find(std::string_view kindAndKey) {
    if (kindAndKey.empty()) return nullptr;
    if (const auto found = Known().find(kindAndKey); found != Known().end()) return found->second;
    const std::string name(kindAndKey);
    return Known()[name] = Load(name);
}

SpritePtr Pictures::FromBytes(const std::string& bytes, const std::string& name) {
    return HoldsPixels(bytes) ? FromBitmap(DecodeBitmap(bytes), name) : Painted({bytes, {}}, name);
}

SpritePtr Pictures::FromBitmap(const Bitmap& bitmap, std::string name) {
    Sprite sprite;
    sprite.name = std::move(name);
    sprite.size = {static_cast<float>(bitmap.width), static_cast<float>(bitmap.height)};
    sprite.draw = [bitmap] { return bitmap; };
    return std::make_shared<const Sprite>(std::move(sprite));
}

Bitmap Pictures::Pixels(const std::string& kindAndKey) {
    const auto bytes = Drawn(kindAndKey);
    return !bytes ? Draw(Paint(kindAndKey)) : HoldsPixels(*bytes) ? DecodeBitmap(*bytes) : Draw({*bytes, {}});
}

Bitmap Pictures::Draw(const Painting& painting) {
    const Vec2 size = SizeOf(painting.svg);
    Bitmap bitmap = RasteriseSvg(Figures::Posed(painting.svg), static_cast<int>(size.x * sharpness), static_cast<int>(size.y * sharpness));
    for (const Painting::Label& label : painting.labels)
        Fonts::Write(bitmap, label.text, label.centre * sharpness, label.height * sharpness, label.width * sharpness, label.color);
    return bitmap;
}

void Pictures::SetPainter(Painting (*newPainter)(std::string_view kind, std::string_view key)) {
    painter = newPainter;
    Clear();  // what was missing may now be painted
}

void Pictures::ReleaseUnused() {
    std::erase_if(Known(), [](const auto& picture) { return picture.second.use_count() == 1; });
}
void Pictures::Clear() { Known().clear(); }
