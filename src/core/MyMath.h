// Curves, eases, geometry and colour texts.
#pragma once
#include <cmath>
#include <string>
#include <vector>

#include "engine/Geometry.h"

enum class EaseType { None = 0, Back = 1, Bounce = 2, Circle = 3, Quadratic = 4, Cubic = 5, Quartic = 6, Quintic = 7, Elastic = 8, Exponential = 9, Sine = 10 };
enum class EaseMode { EaseIn = 0, EaseOut = 1, EaseInOut = 2 };

namespace MyMath {
constexpr float Deg2Rad = 0.017453292f, Rad2Deg = 57.29578f;
// A Bezier curve of two, three or four points: start, control points, end.
Vec2 Bezier(float t, const std::vector<Vec2>& points);
std::vector<Vec2> GetBezierPoints(int pointNum, const std::vector<Vec2>& points);  // pointNum + 1 of them, both ends included
inline Vec2 OneBezier(float t, Vec2 start, Vec2 end) { return Bezier(t, {start, end}); }
inline Vec2 TwoBezier(float t, Vec2 start, Vec2 control, Vec2 end) { return Bezier(t, {start, control, end}); }
inline Vec2 ThreeBezier(float t, Vec2 start, Vec2 control1, Vec2 control2, Vec2 end) { return Bezier(t, {start, control1, control2, end}); }
inline float Onebsr(float t, float start, float end) { return OneBezier(t, {start, 0}, {end, 0}).x; }  // the same of numbers
inline float Twobsr(float t, float start, float control, float end) { return TwoBezier(t, {start, 0}, {control, 0}, {end, 0}).x; }
inline float Threebsr(float t, float start, float control1, float control2, float end) {
    return ThreeBezier(t, {start, 0}, {control1, 0}, {control2, 0}, {end, 0}).x;
}
inline double GetDistance(Vec2 a, Vec2 b) { return std::hypot(static_cast<double>(b.x) - a.x, static_cast<double>(b.y) - a.y); }

float GetEasingTime(EaseType type, EaseMode mode, float percent);  // percent: 0 to 1
// `angle` degrees off the way from start to end, so that the path bows to one side. The start where the two are the same.
Vec2 GetControlPosition(Vec2 start, Vec2 end, float angle, float percent);
}  // namespace MyMath

namespace CommonUtils {
// The eight directions of a grid; 2k and 2k + 1 are the two ends of one line.
constexpr int checkVector2[8][2] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}, {-1, -1}, {1, 1}, {1, -1}, {-1, 1}};
double ChinaRound(double value, int decimals);  // a half goes away from zero
inline float GetPointLength(Vec2 a, Vec2 b) { return (b - a).Length(); }
bool IsPointInPolygon(Vec2 p, const std::vector<Vec2>& vertexs);
std::string Color2Hex(Color color, bool alpha);
Color HexRGB2Color(const std::string& hex, float alpha);
Color HexRGBA2Color(const std::string& hex);
void Color2HSV(Color color, float& h, float& s, float& v);
Color HSV2Color(float h, float s, float v);
}  // namespace CommonUtils
