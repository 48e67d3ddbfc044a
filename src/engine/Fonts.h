// The game's font: measures without a renderer, and keeps the drawn characters in a texture.
#pragma once
#include <string>

#include "engine/Renderer.h"

namespace Fonts {
void UseRenderer(Renderer* renderer);
float Advance(char32_t character, bool bold);  // at a font height of 1
bool Unseen(char32_t character);               // it only says how its neighbours are to be drawn or where a line may end

struct Glyph {  // pixels; left, top: from the pen on the base line to the upper left corner
    float left = 0, top = 0, width = 0, height = 0;
    Rect uv;
};
enum class Look { Normal, Bold, Outline, BoldOutline };
const Glyph& Get(char32_t character, int pixels, Look look);
const Texture* Atlas();
int Generation();  // grows when the texture was full and started afresh: glyphs fetched before stand in the former one

// Draws into a bitmap, in bold: pixels, y down; smaller where the text is wider than `width`.
void Write(Bitmap& bitmap, std::string_view text, Vec2 centre, float height, float width, Color color);
}  // namespace Fonts
