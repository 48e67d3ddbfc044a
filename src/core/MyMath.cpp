/*
 * Computes curve points, eased progress, a test for points in a polygon, and conversions of
 * colours to and from texts or hue, saturation and value. No state is shared between calls. An
 * ease is written once as its ease-in curve and mirrored for the other modes, except that Back and
 * Elastic have their own in-out formulas. Both hex readers use one parser and differ in their
 * fallback for an unreadable text.
 */
#include "core/MyMath.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <optional>

namespace {
constexpr double pi = 3.14159265358979323846;

double In(EaseType type, double x) {
    constexpr double overshoot = 1.70158;
    switch (type) {
        case EaseType::Back: return (overshoot + 1) * x * x * x - overshoot * x * x;
        case EaseType::Circle: return 1 - std::sqrt(std::max(0.0, 1 - x * x));
        case EaseType::Quadratic: return std::pow(x, 2);
        case EaseType::Cubic: return std::pow(x, 3);
        case EaseType::Quartic: return std::pow(x, 4);
        case EaseType::Quintic: return std::pow(x, 5);
        case EaseType::Exponential: return x <= 0 ? 0 : std::pow(2, 10 * x - 10);
        case EaseType::Sine: return 1 - std::cos(pi * x / 2);
        case EaseType::Elastic: return x <= 0 || x >= 1 ? x : -std::pow(2, 10 * x - 10) * std::sin((10 * x - 10.75) * 2 * pi / 3);
        case EaseType::Bounce: {
            // Measured from the end, since the arcs are those of the ease-out. An x of 0.5 gives
            // left 0.5, which lies in the second arc, is shifted to about -0.045 and returns 1 -
            // 0.766, about 0.234.
            double left = 1 - x;
            constexpr double steps[][2] = {{0, 0}, {1.5, 0.75}, {2.25, 0.9375}, {2.625, 0.984375}};
            const int step = left < 1 / 2.75 ? 0 : left < 2 / 2.75 ? 1 : left < 2.5 / 2.75 ? 2 : 3;
            left -= steps[step][0] / 2.75;
            return 1 - (7.5625 * left * left + steps[step][1]);
        }
        default: return x;
    }
}
double InOutBack(double x) {
    constexpr double c = 2.5949095;
    if (x < 0.5) return std::pow(2 * x, 2) * ((c + 1) * 2 * x - c) / 2;
    return (std::pow(2 * x - 2, 2) * ((c + 1) * (2 * x - 2) + c) + 2) / 2;
}
double InOutElastic(double x) {
    // The ends are returned as they are, because the wave would miss 0 and 1 slightly.
    if (x <= 0 || x >= 1) return x;
    const double wave = std::sin((20 * x - 11.125) * 2 * pi / 4.5);
    return x < 0.5 ? -std::pow(2, 20 * x - 10) * wave / 2 : std::pow(2, 10 - 20 * x) * wave / 2 + 1;
}

// "#f80" loses its mark, doubles to "ff8800" and gains "ff" as full alpha. Length and digits are
// tested before strtoul, so the number fits 32 bits: the colour in the upper 24, alpha in the
// lowest 8.
std::optional<Color> ParseHex(std::string hex) {
    if (hex.starts_with('#')) hex.erase(0, 1);
    if (hex.size() == 3 || hex.size() == 4) {
        std::string doubled;
        for (const char digit : hex) doubled += std::string(2, digit);
        hex = doubled;
    }
    if (hex.size() == 6) hex += "ff";
    if (hex.size() != 8 || hex.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos) return std::nullopt;
    const auto number = std::strtoul(hex.c_str(), nullptr, 16);
    return Color::Hex(static_cast<std::uint32_t>(number >> 8), static_cast<float>(number & 255) / 255);
}
}  // namespace

Vec2 MyMath::Bezier(float t, const std::vector<Vec2>& points) {
    std::vector<Vec2> left = points;  // drawn together pair by pair
    // Each round leaves one point fewer. It must go upwards, as left[i + 1] still has to hold its
    // value from the round before. Values 0, 10, 10 with t 0.5 become 5, 10 and then 7.5. An empty
    // list makes at throw.
    for (std::size_t count = left.size(); count > 1; --count)
        for (std::size_t i = 0; i + 1 < count; ++i) left[i] = left[i] + (left[i + 1] - left[i]) * t;
    return left.at(0);
}
std::vector<Vec2> MyMath::GetBezierPoints(int pointNum, const std::vector<Vec2>& points) {
    std::vector<Vec2> curve;
    for (int i = 0; i <= pointNum; ++i) curve.push_back(Bezier(pointNum ? static_cast<float>(i) / static_cast<float>(pointNum) : 0, points));
    return curve;
}

float MyMath::GetEasingTime(EaseType type, EaseMode mode, float percent) {
    const double x = std::clamp(percent, 0.0f, 1.0f);
    if (type <= EaseType::None || type > EaseType::Sine) return static_cast<float>(x);
    if (mode < EaseMode::EaseIn || mode > EaseMode::EaseInOut) return 0;
    double eased = 0;
    // Ease-out runs the ease-in backwards: Quadratic at 0.25 gives 1 - 0.5625 = 0.4375. In-out
    // fits one of each into the halves: at 0.75 it gives 1 - 0.25 / 2 = 0.875.
    if (mode == EaseMode::EaseIn) eased = In(type, x);
    else if (mode == EaseMode::EaseOut) eased = 1 - In(type, 1 - x);
    else if (type == EaseType::Back) eased = InOutBack(x);
    else if (type == EaseType::Elastic) eased = InOutElastic(x);
    else eased = x < 0.5 ? In(type, 2 * x) / 2 : 1 - In(type, 2 - 2 * x) / 2;
    return static_cast<float>(eased);
}

Vec2 MyMath::GetControlPosition(Vec2 start, Vec2 end, float angle, float percent) {
    const float turn = angle * Deg2Rad, distance = (end - start).Length();
    if (distance == 0) return start;
    // Dividing by the cosine keeps the point level with that share of the straight way: from (0,
    // 0) to (10, 0), 45 degrees and 0.5 give about (5, 5).
    const float along = std::atan2(end.y - start.y, end.x - start.x) + turn, length = distance * percent / std::cos(turn);
    return start + Vec2{std::cos(along), std::sin(along)} * length;
}

double CommonUtils::ChinaRound(double value, int decimals) {
    const double scale = std::pow(10, std::clamp(decimals, 0, 15));
    return std::round(value * scale) / scale;
}

// An odd number of edges to the right of it. Left and lower edges belong to the polygon.
bool CommonUtils::IsPointInPolygon(Vec2 p, const std::vector<Vec2>& vertexs) {
    bool inside = false;
    for (std::size_t i = 0; i < vertexs.size(); ++i) {
        const Vec2 a = vertexs[i], b = vertexs[(i + 1) % vertexs.size()];
        // An edge counts only when its ends lie on different sides of p.y, so a level edge never
        // reaches the division, where its height would be zero.
        if ((a.y <= p.y) != (b.y <= p.y) && p.x < a.x + (p.y - a.y) / (b.y - a.y) * (b.x - a.x)) inside = !inside;
    }
    return inside;
}

std::string CommonUtils::Color2Hex(Color color, bool alpha) {
    const auto byte = [](float channel) { return static_cast<int>(std::lround(std::clamp(channel, 0.0f, 1.0f) * 255)); };
    char text[9];
    std::snprintf(text, sizeof text, "%02X%02X%02X%02X", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
    return std::string(text).substr(0, alpha ? 8 : 6);
}
Color CommonUtils::HexRGB2Color(const std::string& hex, float alpha) { return ParseHex(hex).value_or(Color{0, 0, 0, 1}).WithAlpha(alpha); }
Color CommonUtils::HexRGBA2Color(const std::string& hex) { return ParseHex(hex).value_or(Color{0, 0, 0, 0}); }

void CommonUtils::Color2HSV(Color c, float& h, float& s, float& v) {
    v = std::max({c.r, c.g, c.b});
    const float range = v - std::min({c.r, c.g, c.b});
    s = v > 0 ? range / v : 0;
    h = 0;
    if (range <= 0) return;
    // Hue in sixths of a turn, by the largest channel: pure blue gives 4, thus 4 / 6. Red with
    // more blue than green comes out negative, and the next line adds a full turn.
    h = v == c.r ? (c.g - c.b) / range : v == c.g ? 2 + (c.b - c.r) / range : 4 + (c.r - c.g) / range;
    h = h < 0 ? h / 6 + 1 : h / 6;
}
Color CommonUtils::HSV2Color(float h, float s, float v) {
    const auto channel = [&](float turn) {
        // With h 0 and s 1 the places are 5, 3 and 1 and the clamps give 0, 1 and 1: red stays at
        // v, the others fall to 0. fmod makes an h of 1 the same as 0.
        const float place = std::fmod(turn + h * 6, 6.0f);
        return v - v * s * std::clamp(std::min(place, 4 - place), 0.0f, 1.0f);
    };
    return {channel(5), channel(3), channel(1), 1};
}
