/*
 * Collects rectangles, lines and characters as quads and turns them into meshes in Submit. A quad
 * remembers the clip that was set when it was added, by its index in clips_. Submit splits the
 * list into runs that can share a mesh, and DrawRun builds one from each, turning the upward axis
 * used here into the renderer's downward one. Submitting leaves the lists as they are, so Clear
 * has to come before new content.
 */
#include "diag/imgui/GLTools.h"

#include <algorithm>
#include <cmath>

#include "engine/Fonts.h"
#include "engine/World.h"

// From {0, 0, 10, 10} to {100, 0, 200, 50} the point (5, 5) becomes (200, 25). `from` must have a
// width and a height, and points outside it land outside `to`.
Vec2 GLTools::Transform(const Rect& from, const Rect& to, Vec2 point) {
    return {to.x + (point.x - from.x) / from.width * to.width, to.y + (point.y - from.y) / from.height * to.height};
}
int GLTools::AdvanceOf(char32_t character, int size) {
    // Whole pixels: an advance of 0.5 at size 21 is 10.5 and becomes 11. Control characters take
    // no room, a space does.
    return character < U' ' ? 0 : static_cast<int>(std::lround(Fonts::Advance(character, false) * static_cast<float>(size)));
}

// Quads point into clips_, so the two lists must be emptied together.
void GLTools::Clear() {
    quads_.clear();
    clips_.clear();
    clip_ = -1;
}
// A new clip replaces the current one and is not cut with it. Earlier rectangles stay, because
// quads already added still refer to them.
void GLTools::ClipWorld(const Rect& rect) {
    clip_ = static_cast<int>(clips_.size());
    clips_.push_back(rect);
}

void GLTools::DrawRectScreen(const Rect& rect, Color color) {
    // The corners go round the rectangle, as the two triangles in DrawRun expect. What is fully
    // transparent is not added.
    if (color.a > 0) quads_.push_back({{{rect.x, rect.Top()}, {rect.Right(), rect.Top()}, {rect.Right(), rect.y}, {rect.x, rect.y}}, color, clip_});
}
void GLTools::DrawRectWorld(const Rect& rect, Color color, const Camera& cam) {
    // The two edges are converted separately, which holds as long as the camera does not rotate.
    const Vec2 corner = cam.FromWorld({rect.x, rect.y});
    DrawRectScreen({corner.x, corner.y, cam.FromWorld({rect.Right(), 0}).x - corner.x, cam.FromWorld({0, rect.Top()}).y - corner.y}, color);
}
void GLTools::DrawLineScreen(Vec2 from, Vec2 to, Color color) {
    constexpr float thickness = 1.5f;
    const Vec2 way = to - from;
    if (way.Length() <= 0) return;
    // The way turned by a quarter and shortened to half the thickness: from (0, 0) to (10, 0) it
    // is (0, 0.75). A line without length would divide by zero and has returned above.
    const Vec2 side = Vec2{-way.y, way.x} * (thickness / 2 / way.Length());
    quads_.push_back({{from + side, to + side, to - side, from - side}, color, clip_});
}
void GLTools::DrawLineWorld(Vec2 from, Vec2 to, Color color, const Camera& cam) { DrawLineScreen(cam.FromWorld(from), cam.FromWorld(to), color); }
void GLTools::DrawFrameScreen(const Rect& rect, Color frame, Color fill) {
    DrawRectScreen(rect, fill);
    const Vec2 corners[] = {{rect.x, rect.y}, {rect.Right(), rect.y}, {rect.Right(), rect.Top()}, {rect.x, rect.Top()}};
    for (int i = 0; i < 4; ++i) DrawLineScreen(corners[i], corners[(i + 1) % 4], frame);
}
void GLTools::DrawLineChartOnScreen(const Rect& screen, const IPointChart& points, const Rect& range, Color frame, Color fill, Color line) {
    DrawFrameScreen(screen, frame, fill);
    // Lines join neighbours, so fewer than two points leave just the frame. Points outside `range`
    // are drawn beyond it.
    for (int i = 1; i < points.GetPointCount(); ++i) DrawLineScreen(Transform(range, screen, points.GetPoint(i - 1)), Transform(range, screen, points.GetPoint(i)), line);
}

void GLTools::PushChar(char32_t character, Vec2 pen, int size, Color color) {
    // The glyph is looked up in DrawRun, so the pen is enough here. A character other than 0 is
    // also what tells such a quad from a plain one.
    if (character > U' ') quads_.push_back({{pen}, color, clip_, size, character});
}
void GLTools::DrawTextTl(const Rect& rect, std::u32string_view text, Color color, int size) {
    Vec2 pen{0, -static_cast<float>(size)};
    for (const char32_t character : text) {
        const auto advance = static_cast<float>(AdvanceOf(character, size));
        // With a width of 25 and advances of 10 the third character would end at 30 and moves to
        // the next line. One wider than the rectangle stays at the start of its line, as a break
        // would gain nothing.
        if (character == U'\n' || (pen.x > 0 && pen.x + advance > rect.width)) pen = {0, pen.y - static_cast<float>(size)};
        PushChar(character, {rect.x + pen.x, rect.Top() + pen.y}, size, color);
        pen.x += advance;
    }
}

void GLTools::Submit(Renderer& renderer) const {
    // 16000 quads have 64000 corners, which stays below 65536.
    constexpr std::size_t most = 16000;              // corners are counted in 16 bits
    const float height = renderer.ScreenSize().y;
    // A run ends where the clip changes, or where characters and plain quads meet, since a mesh
    // has one clip and one texture. The quads are not sorted, as later ones must cover earlier
    // ones.
    for (std::size_t from = 0, to = 0; from < quads_.size(); from = to) {
        const Quad& first = quads_[from];
        while (to < quads_.size() && to - from < most && quads_[to].clip == first.clip && (quads_[to].character != 0) == (first.character != 0)) ++to;
        if (first.clip >= 0) {
            const Rect& clip = clips_[first.clip];
            // On a screen 600 high, a clip from 100 to 150 begins at 450 counted from above.
            renderer.PushClip(clip.x, height - clip.Top(), clip.width, clip.height);
        }
        const int generation = Fonts::Generation();
        DrawRun(renderer, from, to);
        if (generation != Fonts::Generation()) DrawRun(renderer, from, to);  // the texture was full: some characters stood in the former
        if (first.clip >= 0) renderer.PopClip();
    }
}
void GLTools::DrawRun(Renderer& renderer, std::size_t from, std::size_t to) const {
    const float height = renderer.ScreenSize().y;
    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> triangles;
    const int generation = Fonts::Generation();
    for (const Quad& quad : std::span(quads_).subspan(from, to - from)) {
        const auto first = static_cast<std::uint16_t>(vertices.size());
        const auto color = BytesOf(quad.color);
        if (quad.character) {
            const Fonts::Glyph glyph = Fonts::Get(quad.character, quad.size, Fonts::Look::Normal);
            for (const Vec2 corner : {Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}})
                vertices.push_back({{quad.corners[0].x + glyph.left + corner.x * glyph.width, height - (quad.corners[0].y + glyph.top - corner.y * glyph.height)},
                                    {glyph.uv.x + corner.x * glyph.uv.width, glyph.uv.y + corner.y * glyph.uv.height}, color});
        } else {
            for (const Vec2 corner : quad.corners) vertices.push_back({{corner.x, height - corner.y}, {}, color});
        }
        for (const int corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(static_cast<std::uint16_t>(first + corner));
    }
    // If the generation changed while the glyphs were fetched, the earlier ones have places in a
    // texture that is no longer current. Nothing is drawn then, and Submit, which sees the same
    // change, calls once more.
    if (generation == Fonts::Generation()) renderer.Mesh(vertices, triangles, quads_[from].character ? Fonts::Atlas() : nullptr);
}
