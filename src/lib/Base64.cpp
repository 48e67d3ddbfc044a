/*
 * Turns each three bytes into four letters and back; both ways use one alphabet, in which a
 * letter's position is its value.
 */
#include "lib/Base64.h"

#include <stdexcept>

namespace {
constexpr std::string_view digits = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
}

std::string Base64::Encode(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        unsigned three = 0;
        for (std::size_t k = 0; k < 3; ++k) three = three << 8 | (i + k < bytes.size() ? static_cast<unsigned char>(bytes[i + k]) : 0u);
        // A last group of one byte gives two letters and two '='. For "M", 77, the top six bits
        // are 19 and the next 16, so the text is "TQ==".
        for (std::size_t k = 0; k < 4; ++k) text += i + k <= bytes.size() ? digits[three >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

std::string Base64::Decode(std::string_view text) {
    std::string bytes;
    unsigned kept = 0;
    int bits = 0;
    for (const char letter : text.substr(0, text.find('='))) {
        const std::size_t digit = digits.find(letter);
        if (digit == std::string_view::npos) throw std::runtime_error("no Base64 text");
        kept = kept << 6 | static_cast<unsigned>(digit);
        bits += 6;
        // Old bits needn't be cleared from kept: the cast takes the low eight. Fewer than eight
        // left at the end are dropped.
        if (bits >= 8) bytes += static_cast<char>(kept >> (bits -= 8));
    }
    return bytes;
}
