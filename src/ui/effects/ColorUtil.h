// Colours: towards grey, between RGB and HSV, and an image that breathes between two of them.
#pragma once
#include <string>

#include "engine/Graphic.h"
#include "engine/Tween.h"

namespace ColorUtil {
struct HsvColor {
    double H = 0, S = 0, V = 0;  // degrees below 360; the others from 0 to 1
    float normalizedH() const { return static_cast<float>(H / 360); }
    float normalizedS() const { return static_cast<float>(S); }
    float normalizedV() const { return static_cast<float>(V); }
    std::string ToString() const;  // {120.00,1.00,1.00}
};

Color GetColorOfSaturation(Color sourceColor, float saturation);  // 1: as it is, 0: its grey; always opaque

namespace HSVUtil {
HsvColor ConvertRgbToHsv(Color color);
Color ConvertHsvToRgb(double h, double s, double v, float alpha);
}  // namespace HSVUtil
}  // namespace ColorUtil

// Swings between two colours: from `to` to `from` in `durTime` seconds, and back, for ever.
class ColorBreath : public Component {
public:
    Ref<Image> image;
    Color from, to;
    Curve curve{{0, 0}, {1, 1}};
    float durTime = 1;            // 0: the colour rests at `to`
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;

private:
    float nowTime = 0;            // left of this half of the swing
    bool playForward = true;
};
