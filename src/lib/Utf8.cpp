/*
 * Turns UTF-8 bytes into code points and back, and lowers or trims text that stays in UTF-8.
 * Decode refuses nothing: what it can't read becomes U+FFFD and it goes on. Trim finds whole
 * characters at either end by their bytes and lets Decode and IsBlank judge them.
 */
#include "lib/Utf8.h"

namespace {
// Some come with what is copied from a chat. A joiner is none: it belongs to an emoji.
bool IsBlank(char32_t character) {
    const auto within = [character](char32_t first, char32_t last) { return character >= first && character <= last; };
    return character <= U' ' || within(0x7F, 0xA0) || within(0x2000, 0x200C) || within(0x200E, 0x200F) || within(0x2028, 0x202F) || within(0x205F, 0x206F) || character == 0x3000 ||
           character == 0xFEFF;
}
}  // namespace

std::u32string Utf8::Decode(std::string_view text) {
    std::u32string characters;
    for (std::size_t i = 0; i < text.size();) {
        const auto first = static_cast<unsigned char>(text[i++]);
        // The high bits of the first byte tell how many bytes follow, -1 that none can begin so.
        // E2 82 AC: E2 >> 4 is 14, so two follow; the mask 0x3F >> 2 leaves 2, and six bits from
        // each of the others make 0x20AC.
        int more = first < 0x80 ? 0 : first >> 5 == 6 ? 1 : first >> 4 == 14 ? 2 : first >> 3 == 30 ? 3 : -1;
        char32_t character = more <= 0 ? first : first & (0x3F >> more);
        if (more < 0) character = 0xFFFD;
        for (; more > 0; --more) {
            // The byte that doesn't fit is not consumed, so it begins the next character: E2 41
            // gives U+FFFD and then A.
            if (i >= text.size() || (static_cast<unsigned char>(text[i]) & 0xC0) != 0x80) {
                character = 0xFFFD;
                break;
            }
            character = character << 6 | (static_cast<unsigned char>(text[i++]) & 0x3F);
        }
        characters += character;
    }
    return characters;
}
std::string Utf8::Encode(char32_t c) {
    const auto byte = [](char32_t value) { return static_cast<char>(value); };
    if (c < 0x80) return {byte(c)};
    if (c < 0x800) return {byte(0xC0 | c >> 6), byte(0x80 | (c & 63))};
    if (c < 0x10000) return {byte(0xE0 | c >> 12), byte(0x80 | (c >> 6 & 63)), byte(0x80 | (c & 63))};
    return {byte(0xF0 | c >> 18), byte(0x80 | (c >> 12 & 63)), byte(0x80 | (c >> 6 & 63)), byte(0x80 | (c & 63))};
}

std::string Utf8::Lower(std::string text) {
    // Bytes of longer characters lie outside A to Z, so they stay whole.
    for (char& letter : text)
        if (letter >= 'A' && letter <= 'Z') letter = static_cast<char>(letter - 'A' + 'a');
    return text;
}

std::string Utf8::Trim(std::string_view text) {
    const auto goesOn = [](char byte) { return (byte & 0xC0) == 0x80; };
    const auto isBlank = [](std::string_view character) { return IsBlank(Decode(character)[0]); };
    for (std::size_t size = 1; !text.empty(); text.remove_prefix(size)) {
        for (size = 1; size < text.size() && goesOn(text[size]);) ++size;
        if (!isBlank(text.substr(0, size))) break;
    }
    // The cut is made in the loop's step, with the place that the body has found. Text of blanks
    // only is empty by now and skips this.
    for (std::size_t at = 0; !text.empty(); text = text.substr(0, at)) {
        for (at = text.size() - 1; at > 0 && goesOn(text[at]);) --at;
        if (!isBlank(text.substr(at))) break;
    }
    return std::string(text);
}
