/*
 * Measures characters with FreeType and draws them, either into a texture for the renderer or
 * straight into a bitmap. Get looks a glyph up in the atlas; if it is new, Render shapes it and
 * Store copies it into the next free place. When the texture is full, StartAfresh begins another
 * and raises the generation, by which holders of older glyphs learn to fetch them again. Get needs
 * UseRenderer first, while Advance and Write do without a renderer. The fonts are opened at their
 * first use and stay open until the program ends.
 */
#include "engine/Fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cstring>
#include <unordered_map>

#include "engine/Files.h"
#include "lib/Log.h"
#include "lib/Utf8.h"

namespace {
constexpr int atlasSize = 2048;

struct Library {
    FT_Library library = nullptr;
    struct Font {
        std::string bytes;  // read as long as the face is
        FT_Face face = nullptr;
        bool Has(char32_t character) const { return face && FT_Get_Char_Index(face, character); }
    };
    Font regular, bold, emoji, signs;
    Library() {
        FT_Init_FreeType(&library);
        Open(regular, "regular.otf");
        Open(bold, "bold.otf");
        Open(emoji, "emoji.ttf");
        Open(signs, "signs.ttf");
    }
    // Closes the faces too. The fonts' bytes are members and so outlive this body, as FreeType
    // needs.
    ~Library() { FT_Done_FreeType(library); }
    void Open(Font& font, const std::string& name) const {
        // Read past any patch. A font that fails to open has no face, so Has denies every
        // character and the next font is asked.
        font.bytes = Files::ReadShipped("fonts/" + name).value_or("");
        if (FT_New_Memory_Face(library, reinterpret_cast<const FT_Byte*>(font.bytes.data()), static_cast<FT_Long>(font.bytes.size()), 0, &font.face))
            Log::Error("Fonts: " + name + " can't be read");
    }
    // Rare characters are never bold. What no font has is the regular one's empty box.
    FT_Face Face(char32_t character, bool heavy) const {
        for (const Font* font : {heavy ? &bold : &regular, &regular, &emoji, &signs})
            if (font->Has(character)) return font->face;
        return regular.face;
    }
};
Library& Opened() {
    static Library library;
    return library;
}

struct Atlas {
    TexturePtr texture, former;  // the former one may still be drawn in this frame
    std::unordered_map<std::uint64_t, Fonts::Glyph> glyphs;
    // The next free place, the height of the tallest glyph in the current row, and the number of
    // textures begun so far. Starting at 1 leaves an empty pixel at the edge, as there is one
    // between glyphs.
    int x = 1, y = 1, row = 0, generation = 0;
};
Renderer* renderer = nullptr;
Atlas atlas;

// The former texture is kept for one change: the next call lets it go. The glyphs must be cleared
// along with it, as their uv point into the old texture.
void StartAfresh() {
    atlas.former = std::move(atlas.texture);
    atlas.texture = renderer->CreateGlyphTexture(atlasSize, atlasSize);
    atlas.glyphs.clear();
    atlas.x = atlas.y = 1;
    atlas.row = 0;
    ++atlas.generation;
}

// Fills the texture in rows from left to right. At x = 2020 a glyph 30 wide would reach 2051, past
// 2048, so it starts a new row; with y = 1 and a tallest glyph of 40 that row begins at 42. An
// empty bitmap, such as that of a space, or one too large for the texture gives an empty glyph.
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
    // FreeType's rows lie `pitch` bytes apart, which may be more than the width; Update gets them
    // without gaps.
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
    const FT_Face face = Opened().Face(character, look == Fonts::Look::Bold || look == Fonts::Look::BoldOutline);
    if (!face) return {};
    FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(pixels));
    FT_Glyph glyph = nullptr;
    // NO_BITMAP asks for shapes, as the stroker can't widen pixels. FT_Get_Glyph makes a copy of
    // its own, which has to be freed below.
    if (FT_Load_Char(face, character, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) || FT_Get_Glyph(face->glyph, &glyph)) return {};
    if (look == Fonts::Look::Outline || look == Fonts::Look::BoldOutline) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(Opened().library, &stroker);
        // The radius is in 64ths of a pixel: at 32 pixels 224, that is 3.5 pixels; at 13 pixels 91
        // is raised to 96, that is 1.5.
        FT_Stroker_Set(stroker, std::max(96, pixels * 7), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border, which gives the whole character grown fatter rather than a
        // hollow line. The last argument frees the shape it replaces.
        FT_Glyph_StrokeBorder(&glyph, stroker, 0, 1);
        FT_Stroker_Done(stroker);
    }
    Fonts::Glyph stored;
    // On success `glyph` is now the bitmap and the shape is freed; on failure it is still the
    // shape. Either way one FT_Done_Glyph is due.
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, 1)) stored = Store(reinterpret_cast<FT_BitmapGlyph>(glyph));
    FT_Done_Glyph(glyph);
    return stored;
}

// Lays a colour over a pixel whose alpha is not multiplied into its channels. White at coverage
// 0.5 over opaque black: below = 0.5, alpha = 1, each channel 127. Coverage above 0 also keeps the
// division by alpha from being one by 0. Points outside the bitmap are dropped, so text may run
// over its edge.
void Mix(Bitmap& bitmap, int x, int y, Color color, float coverage) {
    if (x < 0 || y < 0 || x >= bitmap.width || y >= bitmap.height || coverage <= 0) return;
    std::uint8_t* pixel = &bitmap.rgba[(static_cast<std::size_t>(y) * static_cast<std::size_t>(bitmap.width) + static_cast<std::size_t>(x)) * 4];
    const float below = static_cast<float>(pixel[3]) / 255 * (1 - coverage), alpha = coverage + below;
    const float channels[] = {color.r, color.g, color.b};
    for (int i = 0; i < 3; ++i)
        pixel[i] = static_cast<std::uint8_t>(std::clamp((channels[i] * 255 * coverage + static_cast<float>(pixel[i]) * below) / alpha, 0.0f, 255.0f));
    pixel[3] = static_cast<std::uint8_t>(std::min(alpha, 1.0f) * 255 + 0.5f);
}
}  // namespace

void Fonts::UseRenderer(Renderer* value) {
    const int generation = atlas.generation;
    atlas = {};
    // Counting on from the old number, not from 0, makes sure that a new renderer's first texture
    // differs from the last one's.
    atlas.generation = generation;  // texts notice
    renderer = value;
    if (renderer) StartAfresh();
}

// Taken in the font's own units, so it holds for each size: 600 of 1000 units give 0.6. Where no
// glyph can be loaded, 0.5 is remembered instead.
float Fonts::Advance(char32_t character, bool bold) {
    static std::unordered_map<char32_t, float> known[2];
    const auto [found, added] = known[bold].try_emplace(character, 0.5f);
    const FT_Face face = added ? Opened().Face(character, bold) : nullptr;
    if (face && !FT_Load_Char(face, character, FT_LOAD_NO_SCALE))
        found->second = static_cast<float>(face->glyph->metrics.horiAdvance) / static_cast<float>(face->units_per_EM);
    return found->second;
}

bool Fonts::Unseen(char32_t character) {
    struct Range { char32_t first, last; };
    constexpr Range unseen[] = {{0, 9}, {11, 31}, {0x7F, 0x9F}, {0xAD, 0xAD}, {0x200B, 0x200F}, {0x2028, 0x202E}, {0x2060, 0x206F}, {0xFEFF, 0xFEFF},  // all but the line break
                                {0xFE00, 0xFE0F}, {0xE0100, 0xE01EF},  // a look
                                {0x1F3FB, 0x1F3FF}, {0xE0000, 0xE007F}, {0x20E3, 0x20E3}};  // the colour of a skin, the letters of a flag, the key below a digit
    return std::ranges::any_of(unseen, [character](Range range) { return character >= range.first && character <= range.last; });
}

// The reference holds until the atlas starts afresh or the renderer changes, as both clear the
// map; more glyphs alone don't move it.
const Fonts::Glyph& Fonts::Get(char32_t character, int pixels, Look look) {
    // Character in the lowest 24 bits, size in the next 24, look above: "A" at 32 pixels in Bold
    // is 0x1000020000041. The size must not be negative, or it would spill into the look.
    const std::uint64_t key = character | static_cast<std::uint64_t>(pixels) << 24 | static_cast<std::uint64_t>(look) << 48;
    if (const auto found = atlas.glyphs.find(key); found != atlas.glyphs.end()) return found->second;
    const Glyph glyph = Render(character, pixels, look);
    // Entered after Render, which may have cleared the map to start afresh. Empty glyphs are kept
    // too and not tried again.
    return atlas.glyphs[key] = glyph;
}
const Texture* Fonts::Atlas() { return atlas.texture.get(); }
int Fonts::Generation() { return atlas.generation; }

void Fonts::Write(Bitmap& bitmap, std::string_view text, Vec2 centre, float height, float width, Color color) {
    std::u32string characters = Utf8::Decode(text);
    // This takes out the joiner as well, so a joined emoji is drawn as its parts side by side.
    std::erase_if(characters, Unseen);
    float length = 0;  // at a height of 1
    for (const char32_t character : characters) length += Advance(character, true);
    // A length of 10 at height 40 would take 400; with a width of 300 the size becomes 30. Empty
    // text has length 0 and keeps the height, without a division.
    const float size = std::max(1.0f, length * height > width ? width / length : height);
    float pen = centre.x - length * size / 2;
    const int baseline = static_cast<int>(centre.y + size * 0.36f);  // capitals stand in the middle
    for (const char32_t character : characters) {
        const FT_Face face = Opened().Face(character, true);
        const bool drawn = face && !FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(size)) && !FT_Load_Char(face, character, FT_LOAD_RENDER);
        const FT_GlyphSlot glyph = drawn ? face->glyph : nullptr;
        for (int y = 0; glyph && y < static_cast<int>(glyph->bitmap.rows); ++y)
            for (int x = 0; x < static_cast<int>(glyph->bitmap.width); ++x)
                Mix(bitmap, static_cast<int>(pen) + glyph->bitmap_left + x, baseline - glyph->bitmap_top + y, color,
                      color.a * static_cast<float>(glyph->bitmap.buffer[y * glyph->bitmap.pitch + x]) / 255);
        pen += Advance(character, true) * size;
    }
}
