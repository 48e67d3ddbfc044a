/*
 * Turns shapes given in a node's space into triangles on the screen. The filled shapes all end in
 * Mesh, which applies the current transform and alpha and calls the renderer, so both have to be
 * set before drawing. Clips and masks are placed here too but skip Mesh, and each push needs its
 * pop.
 */
#include "engine/Painter.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {
const Texture* TextureOf(const SpritePtr& sprite) { return sprite ? sprite->Shown() : nullptr; }

// The corners of a rectangle, with the sprite's part of its texture: v grows downwards.
std::array<Vertex, 4> Corners(const Rect& rect, const SpritePtr& sprite, Color color) {
    const Rect uv = sprite ? sprite->uv : Rect{0, 0, 1, 1};
    const auto bytes = BytesOf(color);
    return {Vertex{{rect.x, rect.Top()}, {uv.x, uv.y}, bytes}, Vertex{{rect.Right(), rect.Top()}, {uv.Right(), uv.y}, bytes},
            Vertex{{rect.Right(), rect.y}, {uv.Right(), uv.Top()}, bytes}, Vertex{{rect.x, rect.y}, {uv.x, uv.Top()}, bytes}};
}
// Indices into Corners, which goes clockwise from the top left; the two triangles share the
// diagonal from 0 to 2.
constexpr std::uint16_t twoTriangles[] = {0, 1, 2, 0, 2, 3};
}  // namespace

std::array<std::uint8_t, 4> BytesOf(Color color) {
    // Adding 0.5 rounds to the nearest: 0.5 gives 127.5 and becomes 128. The clamp keeps the
    // result within a byte.
    const auto byte = [](float value) { return static_cast<std::uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

bool Painter::Sees(const Rect& rect) const {
    const Vec2 screen = renderer_.ScreenSize(), middle = transform(rect.Center()), x = transform.Direction({rect.width / 2, 0}), y = transform.Direction({0, rect.height / 2});
    // Half the size of the upright box around the turned rectangle. A 10 by 10 square turned by 45
    // degrees reaches about 7.07 each way. The test may thus accept a rectangle whose box alone
    // touches the screen, but doesn't reject a visible one.
    const Vec2 reach{std::abs(x.x) + std::abs(y.x), std::abs(x.y) + std::abs(y.y)};
    return middle.x + reach.x > 0 && middle.x - reach.x < screen.x && middle.y + reach.y > 0 && middle.y - reach.y < screen.y;
}

void Painter::Mesh(std::span<const Vertex> vertices, std::span<const std::uint16_t> triangles, const Texture* texture, const Material& material, Blend blend) {
    // Works on a copy, as the caller's vertices are const; the member keeps its memory from call
    // to call.
    placed_.assign(vertices.begin(), vertices.end());
    for (Vertex& vertex : placed_) {
        vertex.position = transform(vertex.position);
        vertex.color[3] = static_cast<std::uint8_t>(static_cast<float>(vertex.color[3]) * std::clamp(alpha, 0.0f, 1.0f) + 0.5f);
    }
    renderer_.Mesh(placed_, triangles, texture, material, blend);
}

void Painter::Quad(const Rect& rect, const SpritePtr& sprite, Color color, const Material& material, Blend blend) {
    Mesh(Corners(rect, sprite, color), twoTriangles, TextureOf(sprite), material, blend);
}

void Painter::Sector(const Rect& rect, float part, const SpritePtr& sprite, Color color, const Material& material) {
    const auto corners = Corners(rect, sprite, color);
    const auto at = [&](float x, float y) {  // -1 to 1 from the middle
        // y is turned round because corner 0 is at the top: (0, 1) gives the share (0.5, 0), the
        // middle of the upper edge.
        const Vec2 share{(x + 1) / 2, (1 - y) / 2};
        Vertex vertex = corners[0];
        vertex.position += share * (corners[2].position - corners[0].position);
        vertex.uv += share * (corners[2].uv - corners[0].uv);
        return vertex;
    };
    std::vector<Vertex> fan{at(0, 0), at(0, 1)};
    constexpr Vec2 turns[] = {{1, 1}, {1, -1}, {-1, -1}, {-1, 1}};  // the corners on the way, at 1/8, 3/8, …
    // Adds the corners the sweep has passed. A part of 0.5 is beyond 1/8 and 3/8 but not 5/8, so
    // two are added.
    for (int i = 0; i < 4 && part > (static_cast<float>(i) * 2 + 1) / 8; ++i) fan.push_back(at(turns[i].x, turns[i].y));
    // Stretches the direction from the circle to the edge of the square: at 1/8 both sides are
    // 0.707, and toEdge of 1.414 leads to the corner (1, 1). The larger of the two is never near
    // 0, so the division holds.
    const float angle = part * 6.2831853f, x = std::sin(angle), y = std::cos(angle), toEdge = 1 / std::max(std::abs(x), std::abs(y));
    fan.push_back(at(x * toEdge, y * toEdge));
    std::vector<std::uint16_t> triangles;
    for (std::size_t i = 2; i < fan.size(); ++i)
        for (const std::size_t corner : {std::size_t{0}, i - 1, i}) triangles.push_back(static_cast<std::uint16_t>(corner));
    Mesh(fan, triangles, TextureOf(sprite), material);
}

// A fan, and around it a strip of one pixel in which it fades: edges stay smooth.
void Painter::Rounded(const Rect& rect, float radius, const SpritePtr& sprite, Color color, const Material& material) {
    const auto corners = Corners(rect, sprite, color);
    const Vec2 half = rect.Size() * 0.5f, middle = rect.Center();
    // pixel is the length of one target pixel in the node's space: at a scale of 2 it is 0.5. The
    // lower bound avoids dividing by 0 when the node is scaled to nothing. The radius is held to
    // half the shorter side, so corners don't overlap.
    const float pixel = 1 / std::max(0.05f, transform.Direction({0, 1}).Length()), round = std::min({radius, half.x, half.y});
    const auto at = [&](Vec2 place) {
        const Vec2 share{std::clamp((place.x - rect.x) / rect.width, 0.0f, 1.0f), std::clamp((rect.Top() - place.y) / rect.height, 0.0f, 1.0f)};
        Vertex vertex = corners[0];
        vertex.position = place;
        vertex.uv += share * (corners[2].uv - corners[0].uv);
        return vertex;
    };
    constexpr int parts = 6;
    constexpr Vec2 ways[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    std::vector<Vertex> vertices{at(middle)};
    for (int i = 0; i < 4; ++i)
        for (int part = 0; part <= parts; ++part) {
            // Each corner takes a quarter turn in 7 points. The last angle of one corner is the
            // first of the next, around another centre, and the line between them is the straight
            // side.
            const float angle = 1.5707963f * (static_cast<float>(i) + static_cast<float>(part) / parts);
            const Vec2 way{std::cos(angle), std::sin(angle)}, centre = middle + ways[i] * (half - Vec2{round, round});
            // The pair lies half a pixel inside and half a pixel outside the true edge; the outer
            // one is transparent.
            vertices.push_back(at(centre + way * (round - pixel / 2)));
            vertices.push_back(at(centre + way * (round + pixel / 2)));
            vertices.back().color[3] = 0;
        }
    std::vector<std::uint16_t> triangles;
    const int ring = static_cast<int>(vertices.size()) - 1;
    for (int i = 0; i < ring; i += 2) {
        // The ring has 4 * 7 * 2 = 56 vertices after the middle. At i = 54 the remainder leads
        // back to vertex 1 and closes it.
        const int inner = 1 + i, outer = inner + 1, nextInner = 1 + (i + 2) % ring, nextOuter = nextInner + 1;
        for (const int corner : {0, inner, nextInner, inner, outer, nextOuter, inner, nextOuter, nextInner}) triangles.push_back(static_cast<std::uint16_t>(corner));
    }
    Mesh(vertices, triangles, TextureOf(sprite), material);
}

void Painter::NineSlice(const Rect& rect, const SpritePtr& sprite, Color color, const Material& material) {
    Vec4 border = sprite ? sprite->border : Vec4{};
    // A missing sprite leaves here as well, so the code below can use it without asking.
    if (border == Vec4{}) return Quad(rect, sprite, color, material);
    // A middle that is too small for its picture is cut: squeezed, it would be blurred beyond the edges.
    const auto cut = [](float& first, float& second, float room, float whole) {
        // A picture 100 wide with borders of 20, in a room of 60, leaves a middle of 20. Each
        // border grows to 30, and the picture's central 40 aren't shown.
        const float middle = room - first - second;
        if (first + second <= 0 || middle <= 0 || room >= whole) return;
        first += middle / 2;
        second += middle / 2;
    };
    cut(border.x, border.z, rect.width, sprite->size.x);
    cut(border.y, border.w, rect.height, sprite->size.y);
    // Borders shrink together when the rectangle is smaller than both.
    const float fitX = std::min(1.0f, rect.width / std::max(border.x + border.z, 0.001f));
    const float fitY = std::min(1.0f, rect.height / std::max(border.y + border.w, 0.001f));
    const Rect& uv = sprite->uv;
    const float xs[] = {rect.x, rect.x + border.x * fitX, rect.Right() - border.z * fitX, rect.Right()};
    const float ys[] = {rect.Top(), rect.Top() - border.w * fitY, rect.y + border.y * fitY, rect.y};
    // Uses the borders before shrinking, so a narrow rectangle squeezes the whole border picture
    // instead of cutting it.
    const float us[] = {uv.x, uv.x + border.x / sprite->size.x * uv.width, uv.Right() - border.z / sprite->size.x * uv.width, uv.Right()};
    const float vs[] = {uv.y, uv.y + border.w / sprite->size.y * uv.height, uv.Top() - border.y / sprite->size.y * uv.height, uv.Top()};
    std::array<Vertex, 16> vertices;
    std::array<std::uint16_t, 54> triangles;
    for (std::size_t i = 0; i < 16; ++i) vertices[i] = {{xs[i % 4], ys[i / 4]}, {us[i % 4], vs[i / 4]}, BytesOf(color)};
    std::size_t next = 0;
    // Nine cells of six indices fill the 54. Row 1, column 2 starts at vertex 6 and uses 6, 7, 11
    // and 10.
    for (std::uint16_t row = 0; row < 3; ++row)
        for (std::uint16_t column = 0; column < 3; ++column)
            for (const std::uint16_t corner : {0, 1, 5, 0, 5, 4}) triangles[next++] = static_cast<std::uint16_t>(row * 4 + column + corner);
    Mesh(vertices, triangles, TextureOf(sprite), material);
}

void Painter::PushClip(const Rect& rect) {
    // Clips stay upright: a turned rectangle clips to the box around it.
    const Vec2 center = transform(rect.Center());
    // For a quarter turn a is 0 and c is 1 or -1, so the width of the box becomes the rectangle's
    // height.
    const float width = std::abs(transform.a) * rect.width + std::abs(transform.c) * rect.height;
    const float height = std::abs(transform.b) * rect.width + std::abs(transform.d) * rect.height;
    renderer_.PushClip(center.x - width / 2, center.y - height / 2, width, height);
}

void Painter::PushMask(const Rect& rect, const SpritePtr& sprite) {
    auto corners = Corners(rect, sprite, Color());
    // Placed here because masks don't pass through Mesh; the painter's alpha therefore has no
    // effect on them.
    for (Vertex& vertex : corners) vertex.position = transform(vertex.position);
    renderer_.PushMask(corners, twoTriangles, TextureOf(sprite));
}
