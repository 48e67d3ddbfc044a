/*
 * Converts colours between RGB and HSV, fades them towards grey, and drives an image's colour back
 * and forth over time. The conversions are pure functions without shared state. The breathing
 * component keeps a countdown and a direction, and from these works out one blend factor per frame
 * for all four channels.
 */
#include "ui/effects/ColorUtil.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/Time.h"

std::string ColorUtil::HsvColor::ToString() const {
    char text[80];
    std::snprintf(text, sizeof text, "{%.2f,%.2f,%.2f}", H, S, V);
    return text;
}

Color ColorUtil::GetColorOfSaturation(Color sourceColor, float saturation) {
    const float grey = 0.2125f * sourceColor.r + 0.7154f * sourceColor.g + 0.0721f * sourceColor.b, part = std::clamp(saturation, 0.0f, 1.0f);
    // Blends from the grey towards the channel. Pure red at saturation 0.5 has grey 0.2125, so red
    // becomes 0.606 and the other two 0.106.
    const auto channel = [&](float value) { return grey + (value - grey) * part; };
    return {channel(sourceColor.r), channel(sourceColor.g), channel(sourceColor.b), 1};
}

ColorUtil::HsvColor ColorUtil::HSVUtil::ConvertRgbToHsv(Color color) {
    const auto whole = [](float value) { return std::trunc(static_cast<double>(value) * 255); };
    const double r = whole(color.r), g = whole(color.g), b = whole(color.b);
    const double most = std::max({r, g, b}), range = most - std::min({r, g, b});
    // Equal channels have no hue, and the division by range below would be by zero.
    if (range == 0) return {0, 0, most / 255};
    const double hue = most == r ? 60 * (g - b) / range : most == g ? 120 + 60 * (b - r) / range : 240 + 60 * (r - g) / range;
    // A red with more blue than green gives a negative hue: 255, 0, 127 yields about -29.9, which
    // is turned to 330.1.
    return {hue < 0 ? hue + 360 : hue, range / most, most / 255};
}

Color ColorUtil::HSVUtil::ConvertHsvToRgb(double h, double s, double v, float alpha) {
    // 360 is the same hue as 0. Left alone it would give sector 6, fall to the default case and
    // turn pure red into magenta. For h = 90 the sector is 1.5 and f 0.5, so full saturation and
    // value give 0.5, 1, 0.
    const double sector = h == 360 ? 0 : h / 60, f = sector - std::floor(sector);
    const double p = (1 - s) * v, q = (1 - s * f) * v, t = (1 - s * (1 - f)) * v;
    const auto of = [alpha](double r, double g, double b) { return Color{static_cast<float>(r), static_cast<float>(g), static_cast<float>(b), alpha}; };
    switch (static_cast<int>(sector)) {
        case 0: return of(v, t, p);
        case 1: return of(q, v, p);
        case 2: return of(p, v, t);
        case 3: return of(p, q, v);
        case 4: return of(t, p, v);
        default: return of(v, p, q);
    }
}

void ColorBreath::Fields(FieldVisitor& field) {
    field("image", image);
    field("from", from);
    field("to", to);
    field("curve", curve);
    field("durTime", durTime);
}
void ColorBreath::OnFrame() {
    nowTime -= Time::Delta();
    // The countdown starts at 0, so the first frame already flips playForward to false, and the
    // first half runs from `to` towards `from`.
    if (nowTime <= 0) {
        nowTime = durTime;
        playForward = !playForward;
    }
    const float left = durTime > 0 ? nowTime / durTime : 1;
    // Forward, the share of time gone is used; backward, the share left. With 0.5 of 2 seconds
    // left that is 0.75 or 0.25. Without a duration the factor stays at the curve's value for 1.
    const float part = ValueOf(curve, durTime > 0 && playForward ? 1 - left : left);
    const auto between = [part](float a, float b) { return a + (b - a) * part; };
    image->color = {between(from.r, to.r), between(from.g, to.g), between(from.b, to.b), between(from.a, to.a)};
}
