#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <cstdlib>
#include <stdexcept>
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

constexpr float sharpness = 2;  // pixels a unit: phones show more than the design size

Vec2 SizeOf(const std::string& svg) {
    const Vec2 size{std::strtof(RootAttribute(svg, "width").c_str(), nullptr), std::strtof(RootAttribute(svg, "height").c_str(), nullptr)};
    if (!(size.x >= 1 && size.y >= 1 && size.x <= 4096 && size.y <= 4096)) throw std::runtime_error("no sound width and height");
    return size;
}

// The face that labels are written in; none where the font is not installed.
class LabelFace {
public:
    LabelFace() {
        constexpr FT_Long simplifiedChinese = 2;
        if (FT_Init_FreeType(&library_) != 0) return;
        for (const char* path : {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc"})
            if (FT_New_Face(library_, path, simplifiedChinese, &face_) == 0) return;
        face_ = nullptr;
        Log::Warning("No font for the labels of painted pictures");
    }
    ~LabelFace() {
        if (face_) FT_Done_Face(face_);
        if (library_) FT_Done_FreeType(library_);
    }
    LabelFace(const LabelFace&) = delete;
    LabelFace& operator=(const LabelFace&) = delete;
    FT_Face Get() const { return face_; }

private:
    FT_Library library_ = nullptr;
    FT_Face face_ = nullptr;
};

// Broken bytes become question marks.
std::u32string Characters(std::string_view text) {
    std::u32string characters;
    for (std::size_t at = 0; at < text.size();) {
        const auto first = static_cast<unsigned char>(text[at++]);
        const int more = first < 0x80 ? 0 : first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : -1;
        char32_t character = more <= 0 ? first : first & (0x3Fu >> more);
        int read = 0;
        for (; read < more && at < text.size() && (static_cast<unsigned char>(text[at]) & 0xC0) == 0x80; ++read)
            character = character << 6 | (static_cast<unsigned char>(text[at++]) & 0x3Fu);
        characters += read == more ? character : U'?';
    }
    return characters;
}

void Blend(Bitmap& bitmap, int x, int y, Color color, float coverage) {
    if (x < 0 || y < 0 || x >= bitmap.width || y >= bitmap.height || coverage <= 0) return;
    std::uint8_t* pixel = &bitmap.rgba[(static_cast<std::size_t>(y) * static_cast<std::size_t>(bitmap.width) + static_cast<std::size_t>(x)) * 4];
    const float below = static_cast<float>(pixel[3]) / 255 * (1 - coverage), alpha = coverage + below;
    const float channels[] = {color.r, color.g, color.b};
    for (int i = 0; i < 3; ++i)
        pixel[i] = static_cast<std::uint8_t>(std::clamp((channels[i] * 255 * coverage + static_cast<float>(pixel[i]) * below) / alpha, 0.0f, 255.0f));
    pixel[3] = static_cast<std::uint8_t>(std::min(alpha, 1.0f) * 255 + 0.5f);
}

float WidthOf(FT_Face face, const std::u32string& text) {
    float width = 0;
    for (const char32_t character : text)
        if (FT_Load_Char(face, character, FT_LOAD_DEFAULT) == 0) width += static_cast<float>(face->glyph->advance.x) / 64;
    return width;
}

void Write(Bitmap& bitmap, const Painting::Label& label) {
    static const LabelFace labelFace;
    FT_Face face = labelFace.Get();
    if (!face) return;
    const std::u32string text = Characters(label.text);
    float height = label.height * sharpness;
    FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(std::max(height, 1.0f)));
    if (const float width = WidthOf(face, text); width > label.width * sharpness) {
        height *= label.width * sharpness / width;
        FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(std::max(height, 1.0f)));
    }
    float pen = label.centre.x * sharpness - WidthOf(face, text) / 2;
    const int baseline = static_cast<int>(label.centre.y * sharpness + height * 0.36f);  // capitals stand in the middle
    for (const char32_t character : text) {
        if (FT_Load_Char(face, character, FT_LOAD_RENDER) != 0) continue;
        const FT_GlyphSlot glyph = face->glyph;
        for (int y = 0; y < static_cast<int>(glyph->bitmap.rows); ++y)
            for (int x = 0; x < static_cast<int>(glyph->bitmap.width); ++x)
                Blend(bitmap, static_cast<int>(pen) + glyph->bitmap_left + x, baseline - glyph->bitmap_top + y, label.color,
                      label.color.a * static_cast<float>(glyph->bitmap.buffer[y * glyph->bitmap.pitch + x]) / 255);
        pen += static_cast<float>(glyph->advance.x) / 64;
    }
}

Sprite FromPainting(const Painting& painting) {
    Sprite sprite;
    sprite.size = SizeOf(painting.svg);
    if (const std::string border = RootAttribute(painting.svg, "data-border"); !border.empty()) FieldText::Parse(border, sprite.border);
    if (App::HasRenderer()) sprite.texture = App::GetRenderer().CreateTexture(Pictures::Draw(painting));
    return sprite;
}

Painting (*painter)(std::string_view kind, std::string_view key) = nullptr;

Painting Paint(std::string_view name) {
    const std::size_t slash = name.find('/');
    if (!painter) return {};
    return slash == std::string_view::npos ? painter("", name) : painter(name.substr(0, slash), name.substr(slash + 1));
}

// Names come from outside too: each part must be a plain one, so that none leaves the folder.
bool StaysInside(std::string_view name) {
    for (std::size_t slash; (slash = name.find('/')) != std::string_view::npos; name.remove_prefix(slash + 1))
        if (!Files::PlainName(name.substr(0, slash))) return false;
    return Files::PlainName(name);
}

SpritePtr Load(const std::string& name) {
    SpritePtr loaded;
    Guard("Picture " + name, [&] {
        if (!StaysInside(name)) throw std::runtime_error("the name leaves the folder");
        const std::string path = Files::Content() + "art/" + name;
        Painting painting;
        if (auto svg = Files::Read(path + ".svg")) {
            painting.svg = std::move(*svg);
        } else if (const auto png = Files::Read(path + ".png")) {
            loaded = Pictures::FromBitmap(DecodeBitmap(*png), name);
            return;
        } else {
            painting = Paint(name);
        }
        if (painting.svg.empty()) throw std::runtime_error("missing");
        Sprite sprite = FromPainting(painting);
        sprite.name = name;
        loaded = std::make_shared<const Sprite>(std::move(sprite));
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

Bitmap Pictures::Draw(const Painting& painting) {
    const Vec2 size = SizeOf(painting.svg);
    Bitmap bitmap = RasteriseSvg(painting.svg, static_cast<int>(size.x * sharpness), static_cast<int>(size.y * sharpness));
    for (const Painting::Label& label : painting.labels) Write(bitmap, label);
    return bitmap;
}

void Pictures::SetPainter(Painting (*newPainter)(std::string_view kind, std::string_view key)) {
    painter = newPainter;
    Clear();  // what was missing may now be painted
}

void Pictures::Clear() { Known().clear(); }
