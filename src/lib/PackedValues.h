// Numbers and colours in few bits, for what is kept by the thousand.
#pragma once
#include <algorithm>
#include <array>
#include <cmath>

#include "lib/serde/Serder.h"

// One byte that can be read as a truth value, a signed or an unsigned fraction. It doesn't record
// which, so a reader must use the form it was written in.
struct NormByte {
    std::uint8_t Value = 0;
    bool Bool() const { return Value != 0; }
    void SetBool(bool value) { Value = value; }
    float Signed() const { return static_cast<float>(static_cast<std::int8_t>(Value)) / 127; }  // -1 to 1
    // Rounds down, not towards zero: 0.5 is stored as 63, -0.5 as -64. The step through int
    // matters, because converting a negative float straight to an unsigned type is undefined.
    void SetSigned(float value) { Value = static_cast<std::uint8_t>(static_cast<int>(std::floor(std::clamp(value, -1.0f, 1.0f) * 127))); }
    float Unsigned() const { return static_cast<float>(Value) / 255; }                          // 0 to 1
    // The fraction is cut off: 0.5 gives 127, which reads back as about 0.498.
    void SetUnsigned(float value) { Value = static_cast<std::uint8_t>(std::clamp(value, 0.0f, 1.0f) * 255); }
    static constexpr auto serde = SerdeFields<SerdeForm::Compact>("Tarvik.NormByte", SerdeField("Value", &NormByte::Value));
};

struct V2Byte {
    NormByte x, y;
    static constexpr auto serde = SerdeFields<SerdeForm::Compact>("Tarvik.V2Byte", SerdeField("x", &V2Byte::x), SerdeField("y", &V2Byte::y));
};

// Five bits for each of red, green and blue, one for what is opaque.
struct Rgba5551 {
    // Bit 0 is the opaque flag; each channel takes the five bits from its number upwards, so red
    // ends at bit 15.
    enum Channel { B = 1, G = 6, R = 11 };              // where each begins
    std::uint16_t data = 0;

    int Bits(Channel channel) const { return data >> channel & 31; }
    // Clears the channel's five bits, then fills them. Only the low five bits of value count, so
    // 32 is stored as 0.
    void SetBits(Channel channel, int value) { data = static_cast<std::uint16_t>((data & ~(31 << channel)) | (value & 31) << channel); }
    bool Opaque() const { return data & 1; }
    void SetOpaque(bool opaque) { data = static_cast<std::uint16_t>((data & ~1) | (opaque ? 1 : 0)); }
    float Part(Channel channel) const { return static_cast<float>(Bits(channel)) / 31; }        // 0 to 1
    // Nothing is clamped here, so value must already lie within 0 to 1.
    void SetPart(Channel channel, float value) { SetBits(channel, static_cast<int>(value * 31)); }

    std::array<std::uint8_t, 4> c32() const {           // red, green, blue, alpha
        return {Byte(R), Byte(G), Byte(B), static_cast<std::uint8_t>(Opaque() ? 255 : 0)};
    }
    // Eight bits shrink to five, rounded down: 200 becomes 24, which c32 returns as 197. The
    // opaque flag stays as it was.
    void SetC32(const std::array<std::uint8_t, 4>& colour) {  // its alpha doesn't count
        SetPart(R, static_cast<float>(colour[0]) / 255);
        SetPart(G, static_cast<float>(colour[1]) / 255);
        SetPart(B, static_cast<float>(colour[2]) / 255);
    }
    static constexpr auto serde = SerdeFields<SerdeForm::Compact>("Tarvik.Rgba5551", SerdeField("data", &Rgba5551::data));

private:
    std::uint8_t Byte(Channel channel) const { return static_cast<std::uint8_t>(Part(channel) * 255); }
};
