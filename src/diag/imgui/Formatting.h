// Numbers and times as texts at the end of a buffer that is used again. Formats: "D3" at least three digits, "X" hexadecimal, "F2" two
// decimals, cut off and never rounded.
#pragma once
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

namespace Formatting {
void PushFormatted(std::u32string& to, std::string_view format, std::int64_t value);  // throws for an unknown format, with nothing written
void PushFormatted(std::u32string& to, std::string_view format, double value);        // "F" alone

struct TimeDigits {                                  // at least so many; 0 leaves out what is above the first that is shown
    int milliseconds = 3, seconds = 2, minutes = 2, hours = 2, days = 0;
};
void PushTime(std::u32string& to, double seconds, const TimeDigits& digits = {});     // "01:02:03.004"

class TextBuilder {                                  // TextBuilder(text).Push("fps ").Push(60, "D")
public:
    explicit TextBuilder(std::u32string& to) : to_(to) {}
    TextBuilder& Push(std::string_view utf8);
    TextBuilder& Push(bool value) { return Push(std::string_view(value ? "true" : "false")); }
    TextBuilder& Push(const char* utf8) { return Push(std::string_view(utf8)); }
    TextBuilder& Push(std::integral auto value, std::string_view format) { return PushFormatted(to_, format, static_cast<std::int64_t>(value)), *this; }
    TextBuilder& Push(double value, std::string_view format) { return PushFormatted(to_, format, value), *this; }
    TextBuilder& PushTime(double seconds) { return Formatting::PushTime(to_, seconds), *this; }

private:
    std::u32string& to_;
};
}  // namespace Formatting
