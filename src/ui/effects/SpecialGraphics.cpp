/*
 * Holds graphics and a component that change how text is laid out, where touches count and how
 * drawing is clipped. The vertical label lets the usual layout run and then moves each character;
 * its overflow check measures the columns by the same step. The touch tests answer from a polygon
 * or from the sprite's alpha, the latter with pixels kept until the sprite changes. The clip proxy
 * pairs its push before drawing with a pop after it.
 */
#include "ui/effects/SpecialGraphics.h"

#include <algorithm>
#include <cmath>

#include "engine/Painter.h"
#include "lib/Log.h"
#include "lib/Utf8.h"

void VerticalText::Fields(FieldVisitor& field) {
    Text::Fields(field);
    field("IsVirtical", IsVirtical);
}

Vec2 VerticalText::Place(int index) const {
    const auto& starts = LineStarts();
    // The last start that isn't past the index opens its line. With starts 0 and 4, index 5 lies
    // in the second column, one step down. The first start must not exceed the index.
    const auto line = std::upper_bound(starts.begin(), starts.end(), index) - 1;
    const float step = lineSpacing * font, half = static_cast<float>(static_cast<int>(font) / 2);
    const Rect rect = Object().GetRect();
    return {rect.Right() - half - static_cast<float>(line - starts.begin()) * step, rect.Top() - half - static_cast<float>(index - *line) * step};
}

void VerticalText::OnCreate() {
    onCharacter = [this](int index, Vec2, std::span<Vertex> corners) {
        if (!IsVirtical) return;
        // Corners 0 and 2 lie opposite each other, so their mean is the middle of the character;
        // the whole quad moves by the same amount and keeps its shape.
        const Vec2 by = Place(index) - (corners[0].position + corners[2].position) * 0.5f;
        for (Vertex& corner : corners) corner.position += by;
    };
}

bool VerticalText::Spills() const {
    if (!IsVirtical) return Text::Spills();
    const auto& starts = LineStarts();
    const int end = static_cast<int>(Utf8::Decode(text).size());
    int rows = end - starts.back();
    // The 1 taken off is the line break before the next start. In "abc\nde" the starts are 0 and
    // 4: the first column has 3 characters, the last, counted up to the end, 2. Counting decoded
    // characters rather than bytes keeps this right for non-ASCII text.
    for (std::size_t i = 1; i < starts.size(); ++i) rows = std::max(rows, starts[i] - starts[i - 1] - 1);
    const auto length = [this](int count) { return static_cast<float>(count - 1) * lineSpacing * font + font; };
    // Columns are measured against the width, rows against the height, with one unit of tolerance.
    return length(static_cast<int>(starts.size())) > Object().Size().x + 1 || length(rows) > Object().Size().y + 1;
}

void CustomButtonAreaMashedImage::Fields(FieldVisitor& field) {
    Image::Fields(field);
    field("polygon", _polygon);
}
// A line from the point to the right crosses the outline an odd number of times.
bool CustomButtonAreaMashedImage::Hit(Vec2 point) const {
    bool inside = false;
    for (std::size_t i = 0; i < _polygon.size(); ++i) {
        const Vec2 a = _polygon[i], b = _polygon[(i + 1) % _polygon.size()];
        // An edge counts only if its ends lie on different sides of the point's height. So level
        // edges drop out before the division by b.y - a.y, and a corner shared by two edges isn't
        // counted twice. An empty outline is never hit.
        if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (point.y - a.y) / (b.y - a.y) * (b.x - a.x)) inside = !inside;
    }
    return inside;
}

// The mean of the four nearest pixels, weighed by how near they are.
static float AlphaAt(const Bitmap& bitmap, Vec2 part) {
    // Pixel centres lie at halves, hence the 0.5, and rows count from the top, hence the flipped
    // y. In a bitmap 4 wide, part.x = 0.5 gives 1.5, an even blend of columns 1 and 2. At the rim
    // the clamps below repeat the edge pixels.
    const float x = part.x * static_cast<float>(bitmap.width) - 0.5f, y = (1 - part.y) * static_cast<float>(bitmap.height) - 0.5f;
    const int left = static_cast<int>(std::floor(x)), top = static_cast<int>(std::floor(y));
    const auto alpha = [&](int column, int row) {
        const int index = std::clamp(row, 0, bitmap.height - 1) * bitmap.width + std::clamp(column, 0, bitmap.width - 1);
        return static_cast<float>(bitmap.rgba[static_cast<std::size_t>(index) * 4 + 3]) / 255;
    };
    return std::lerp(std::lerp(alpha(left, top), alpha(left + 1, top), x - std::floor(x)), std::lerp(alpha(left, top + 1), alpha(left + 1, top + 1), x - std::floor(x)),
                     y - std::floor(y));
}
bool AlphaButtonClikeMash::Hit(Vec2 point) const {
    if (!Image::Hit(point)) return false;
    if (read != sprite) {
        // Noted before the loading, so a sprite whose pixels can't be had is tried and logged
        // once, not on each touch. Emptying pixels drops those of the former sprite.
        read = sprite;
        pixels = {};
        if (!sprite || !Guard("the pixels of " + sprite->name, [&] { pixels = Pictures::Pixels(sprite->name); }))
            Log::Error("This script need an Image with a readbale Texture2D to work.");
    }
    const Rect rect = Object().GetRect();
    // Without pixels the touch counts, so the button still works as a plain image.
    return pixels.rgba.empty() || AlphaAt(pixels, {(point.x - rect.x) / rect.width, (point.y - rect.y) / rect.height}) > 0.1f;
}

void ClipProxy::Draw(Painter& painter) {
    // The search starts at the parent, so a clip on this very node isn't taken.
    const Clip* clip = Object().Parent() ? Object().Parent()->GetInParents<Clip>() : nullptr;
    clips_ = clip && clip->Enabled() && !clip->byImage;
    if (!clips_) return;
    // Leads from the clip's own space through the world into this node's space, so that the clip's
    // rectangle can be pushed as it stands.
    painter.transform = painter.transform * Object().ToWorld().Inverse() * clip->Object().ToWorld();
    painter.PushClip(clip->Object().GetRect());
}
void ClipProxy::DrawAfter(Painter& painter) {
    // Goes by what Draw did, not by the clip's present state, so that push and pop stay in
    // balance.
    if (clips_) painter.PopClip();
}

void RoundImage::Fields(FieldVisitor& field) {
    Image::Fields(field);
    field("round", round);
}
void RoundImage::Draw(Painter& painter) {
    if (!sprite || color.a <= 0) return;
    const Rect rect = Place();
    painter.Rounded(rect, round, Pictures::Fitting(sprite, rect.Size()), color, material);
}
