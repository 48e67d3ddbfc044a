/*
 * Appends integers, decimals and times to UTF-32 text. Both PushFormatted check the format before
 * they write a character, which is why a refused one leaves the buffer as it was. PushDigits
 * writes the whole numbers for all of them, and PushFixed adds sign and decimals for fractions and
 * for the seconds of a time.
 */
#include "diag/imgui/Formatting.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "lib/Utf8.h"

namespace {
// A precision of 0 also stands for a missing number, so "F" and "F0" both give two decimals.
struct Format {
    char letter = 0;
    int precision = 0;
};
// Small letters count as capitals: "d3" is "D3". The number must reach to the end, so "D3x" is
// refused; a letter alone is accepted although from_chars finds no number there.
Format Read(std::string_view format) {
    if (format.empty()) throw std::invalid_argument("Empty formatter");
    const char letter = format[0] >= 'a' && format[0] <= 'z' ? static_cast<char>(format[0] - 'a' + 'A') : format[0];
    int precision = 0;
    const auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), precision);
    if (format.size() > 1 && (error != std::errc() || end != format.data() + format.size())) throw std::invalid_argument("Not a valid number!");
    return {letter, precision};
}
[[noreturn]] void Unknown(char letter) { throw std::invalid_argument(std::string("Unknown formatter: ") + letter); }

void PushDigits(std::u32string& to, std::uint64_t value, int atLeast, int base = 10) {
    char digits[64];
    const auto end = std::to_chars(digits, digits + sizeof digits, value, base).ptr;
    // 7 with at least three digits gets two zeros in front. For 1234 the difference is -1, which
    // must become 0 before the cast makes a huge count of it.
    to.append(static_cast<std::size_t>(std::max<std::ptrdiff_t>(atLeast - (end - digits), 0)), U'0');
    to.append(digits, end);
}
void PushFixed(std::u32string& to, double value, int decimals, int atLeast) {
    if (value < 0) to += U'-';
    const double whole = std::floor(std::abs(value));
    PushDigits(to, static_cast<std::uint64_t>(whole), atLeast);
    to += U'.';
    // Each round takes the next digit off the front: 2.75 leaves 0.75, which gives 7, then 0.5,
    // which gives 5. The whole part has to fit into 64 bits.
    for (double rest = std::abs(value) - whole; decimals > 0; --decimals) {
        const double digit = std::floor(rest * 10);
        to += static_cast<char32_t>(U'0' + static_cast<int>(digit));
        rest = rest * 10 - digit;
    }
}
}  // namespace

void Formatting::PushFormatted(std::u32string& to, std::string_view format, std::int64_t value) {
    const auto [letter, precision] = Read(format);
    if (letter != 'D' && letter != 'X' && letter != 'F') Unknown(letter);
    if (value < 0) to += U'-';
    // Negated as an unsigned number, because the lowest int64 has no positive counterpart. -255
    // with "X" becomes "-ff", and 60 with "F" becomes "60.00".
    PushDigits(to, value < 0 ? 0 - static_cast<std::uint64_t>(value) : static_cast<std::uint64_t>(value), letter == 'F' ? 1 : precision, letter == 'X' ? 16 : 10);
    if (letter == 'F') to.append(1, U'.').append(static_cast<std::size_t>(precision ? precision : 2), U'0');
}
void Formatting::PushFormatted(std::u32string& to, std::string_view format, double value) {
    const auto [letter, precision] = Read(format);
    if (letter != 'F') Unknown(letter);
    PushFixed(to, value, precision ? precision : 2, 1);
}

void Formatting::PushTime(std::u32string& to, double seconds, const TimeDigits& digits) {
    // Rounded to milliseconds before it is split, so that a carry reaches the minutes: 59.9996
    // becomes "00:01:00.000" and not 59 seconds with a fraction.
    const auto whole = static_cast<std::int64_t>(std::llround(seconds * 1000)) / 1000, rest = static_cast<std::int64_t>(std::llround(seconds * 1000)) % 1000;
    const std::pair<std::int64_t, int> parts[] = {{whole / 86400, digits.days}, {whole / 3600 % 24, digits.hours}, {whole / 60 % 60, digits.minutes}};
    bool isBegun = false;
    for (const auto& [value, atLeast] : parts) {
        // After the first part shown, the following ones appear with two digits even if their own
        // count is 0: 3725 seconds with one digit for hours and none for minutes give
        // "1:02:05.000".
        if (!isBegun && atLeast < 1) continue;
        PushDigits(to, static_cast<std::uint64_t>(value), isBegun ? 2 : atLeast);
        to += U':';
        isBegun = true;
    }
    if (!isBegun && digits.seconds < 1) return;
    constexpr double aLittleMore = 1e-7;             // cut off, the last digit would be one less
    PushFixed(to, static_cast<double>(whole % 60) + static_cast<double>(rest) * 0.001 + aLittleMore, digits.milliseconds, isBegun ? 2 : digits.seconds);
}

Formatting::TextBuilder& Formatting::TextBuilder::Push(std::string_view utf8) {
    to_ += Utf8::Decode(utf8);
    return *this;
}
