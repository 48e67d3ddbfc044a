// Points, rectangles, colours and flat transforms. Canvas space: y grows upwards, one unit is one design pixel.
#pragma once
#include <cmath>
#include <cstdint>

struct Vec2 {
    float x = 0, y = 0;
    friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
    friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
    friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    friend Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
    Vec2 operator-() const { return {-x, -y}; }
    Vec2& operator+=(Vec2 b) { return *this = *this + b; }
    Vec2& operator-=(Vec2 b) { return *this = *this - b; }
    friend bool operator==(const Vec2&, const Vec2&) = default;
    float Length() const { return std::hypot(x, y); }
};

struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;
    friend bool operator==(const Vec4&, const Vec4&) = default;
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;  // x, y: the lower left corner
    float Right() const { return x + width; }
    float Top() const { return y + height; }
    Vec2 Size() const { return {width, height}; }
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < Right() && p.y < Top(); }
    friend bool operator==(const Rect&, const Rect&) = default;
};

struct Color {  // 0 to 1, straight alpha
    float r = 1, g = 1, b = 1, a = 1;
    friend bool operator==(const Color&, const Color&) = default;
    Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    static constexpr Color Hex(std::uint32_t rgb, float alpha = 1) {
        return {static_cast<float>(rgb >> 16 & 255) / 255, static_cast<float>(rgb >> 8 & 255) / 255, static_cast<float>(rgb & 255) / 255, alpha};
    }
};

struct Affine {  // x' = a x + c y + tx, y' = b x + d y + ty
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    static Affine Placed(Vec2 place, float degrees, Vec2 scale = {1, 1}) {  // scaled, then turned, then moved there
        if (degrees == 0) return {scale.x, 0, 0, scale.y, place.x, place.y};
        const float angle = degrees * 3.14159265f / 180, cosine = std::cos(angle), sine = std::sin(angle);
        return {cosine * scale.x, sine * scale.x, -sine * scale.y, cosine * scale.y, place.x, place.y};
    }
    Vec2 operator()(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    Vec2 Direction(Vec2 p) const { return {a * p.x + c * p.y, b * p.x + d * p.y}; }
    friend Affine operator*(const Affine& m, const Affine& n) {  // first n, then m
        const Vec2 t = m({n.tx, n.ty});
        return {m.a * n.a + m.c * n.b, m.b * n.a + m.d * n.b, m.a * n.c + m.c * n.d, m.b * n.c + m.d * n.d, t.x, t.y};
    }
    Affine Inverse() const {  // a flattened transform (scale 0) has none: everything maps to its origin
        const float det = a * d - b * c;
        if (std::abs(det) < 1e-12f) return {0, 0, 0, 0, 0, 0};
        const Affine inverse{d / det, -b / det, -c / det, a / det, 0, 0};
        const Vec2 t = inverse.Direction({tx, ty});
        return {inverse.a, inverse.b, inverse.c, inverse.d, -t.x, -t.y};
    }
};
