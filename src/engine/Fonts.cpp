#include "engine/Fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include FT_OUTLINE_H

#include <cstdlib>
#include <cstring>
#include <unordered_map>

#include "engine/Files.h"
#include "lib/Log.h"

namespace {
constexpr int atlasSize = 2048;

// In a collection the Simplified Chinese face: the first one draws Japanese forms.
FT_Face OpenFace(FT_Library library, const std::string& path) {
    FT_Face face = nullptr;
    if (FT_New_Face(library, path.c_str(), 0, &face)) return nullptr;
    for (FT_Long i = 1, count = face->num_faces; i < count && !std::strstr(face->family_name, " SC"); ++i) {
        FT_Face other = nullptr;
        if (FT_New_Face(library, path.c_str(), i, &other)) break;
        std::swap(face, other);
        FT_Done_Face(other);
    }
    return face;
}

struct Library {
    FT_Library library = nullptr;
    FT_Face normal = nullptr, bold = nullptr;
    Library() {
        FT_Init_FreeType(&library);
        const char* wanted = std::getenv("GAME_FONT");
        for (const std::string& path : {std::string(wanted ? wanted : ""), Files::Content() + "font.ttf",
                                        std::string("/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc")})
            if (!normal && !path.empty()) normal = OpenFace(library, path);
        bold = OpenFace(library, "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc");
        if (!bold) bold = normal;
        if (!normal) Log::Error("Fonts: no font found, labels stay empty; install fonts-noto-cjk or set GAME_FONT");
    }
    ~Library() { FT_Done_FreeType(library); }
    FT_Face Face(bool heavy) const { return heavy ? bold : normal; }
};
Library& Opened() {
    static Library library;
    return library;
}

struct Atlas {
    TexturePtr texture, former;  // the former one may still be drawn in this frame
    std::unordered_map<std::uint64_t, Fonts::Glyph> glyphs;
    int x = 1, y = 1, row = 0, generation = 0;
};
Renderer* renderer = nullptr;
Atlas atlas;

void StartAfresh() {
    atlas.former = std::move(atlas.texture);
    atlas.texture = renderer->CreateGlyphTexture(atlasSize, atlasSize);
    atlas.glyphs.clear();
    atlas.x = atlas.y = 1;
    atlas.row = 0;
    ++atlas.generation;
}

Fonts::Glyph Store(const FT_BitmapGlyph glyph) {
    const int width = static_cast<int>(glyph->bitmap.width), height = static_cast<int>(glyph->bitmap.rows);
    if (!width || !height || width + 2 > atlasSize || height + 2 > atlasSize) return {};
    if (atlas.x + width + 1 > atlasSize) {
        atlas.x = 1;
        atlas.y += atlas.row + 1;
        atlas.row = 0;
    }
    if (atlas.y + height + 1 > atlasSize) StartAfresh();
    std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    for (int line = 0; line < height; ++line)
        std::memcpy(&pixels[static_cast<std::size_t>(line) * static_cast<std::size_t>(width)], glyph->bitmap.buffer + line * glyph->bitmap.pitch,
                    static_cast<std::size_t>(width));
    renderer->Update(*atlas.texture, atlas.x, atlas.y, width, height, pixels.data());
    const float unit = 1.0f / atlasSize, w = static_cast<float>(width), h = static_cast<float>(height);
    const Rect uv{static_cast<float>(atlas.x) * unit, static_cast<float>(atlas.y) * unit, w * unit, h * unit};
    atlas.x += width + 1;
    atlas.row = std::max(atlas.row, height);
    return {static_cast<float>(glyph->left), static_cast<float>(glyph->top), w, h, uv};
}

Fonts::Glyph Render(char32_t character, int pixels, Fonts::Look look) {
    const FT_Face face = Opened().Face(look == Fonts::Look::Bold || look == Fonts::Look::BoldOutline);
    if (!face) return {};
    FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(pixels));
    FT_Glyph glyph = nullptr;
    if (FT_Load_Char(face, character, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) || FT_Get_Glyph(face->glyph, &glyph)) return {};
    if (look == Fonts::Look::Outline || look == Fonts::Look::BoldOutline) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(Opened().library, &stroker);
        FT_Stroker_Set(stroker, std::max(96, pixels * 7), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker, 0, 1);
        FT_Stroker_Done(stroker);
    }
    Fonts::Glyph stored;
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, 1)) stored = Store(reinterpret_cast<FT_BitmapGlyph>(glyph));
    FT_Done_Glyph(glyph);
    return stored;
}
}  // namespace

void Fonts::UseRenderer(Renderer* value) {
    atlas = {};
    renderer = value;
    if (renderer) StartAfresh();
}

float Fonts::Advance(char32_t character, bool bold) {
    static std::unordered_map<char32_t, float> known[2];
    const auto [found, added] = known[bold].try_emplace(character, 0.5f);
    const FT_Face face = added ? Opened().Face(bold) : nullptr;
    if (face && !FT_Load_Char(face, character, FT_LOAD_NO_SCALE))
        found->second = static_cast<float>(face->glyph->metrics.horiAdvance) / static_cast<float>(face->units_per_EM);
    return found->second;
}

const Fonts::Glyph& Fonts::Get(char32_t character, int pixels, Look look) {
    const std::uint64_t key = character | static_cast<std::uint64_t>(pixels) << 24 | static_cast<std::uint64_t>(look) << 48;
    if (const auto found = atlas.glyphs.find(key); found != atlas.glyphs.end()) return found->second;
    const Glyph glyph = Render(character, pixels, look);
    return atlas.glyphs[key] = glyph;
}
const Texture* Fonts::Atlas() { return atlas.texture.get(); }
int Fonts::Generation() { return atlas.generation; }

std::u32string Fonts::Decode(std::string_view utf8) {
    std::u32string characters;
    for (std::size_t i = 0; i < utf8.size();) {
        const auto first = static_cast<unsigned char>(utf8[i++]);
        int more = first < 0x80 ? 0 : first >> 5 == 6 ? 1 : first >> 4 == 14 ? 2 : first >> 3 == 30 ? 3 : -1;
        char32_t character = more <= 0 ? first : first & (0x3F >> more);
        if (more < 0) character = 0xFFFD;
        for (; more > 0; --more) {
            if (i >= utf8.size() || (static_cast<unsigned char>(utf8[i]) & 0xC0) != 0x80) {
                character = 0xFFFD;
                break;
            }
            character = character << 6 | (static_cast<unsigned char>(utf8[i++]) & 0x3F);
        }
        characters += character;
    }
    return characters;
}
std::string Fonts::Encode(char32_t c) {
    const auto byte = [](char32_t value) { return static_cast<char>(value); };
    if (c < 0x80) return {byte(c)};
    if (c < 0x800) return {byte(0xC0 | c >> 6), byte(0x80 | (c & 63))};
    if (c < 0x10000) return {byte(0xE0 | c >> 12), byte(0x80 | (c >> 6 & 63)), byte(0x80 | (c & 63))};
    return {byte(0xF0 | c >> 18), byte(0x80 | (c >> 12 & 63)), byte(0x80 | (c >> 6 & 63)), byte(0x80 | (c & 63))};
}
