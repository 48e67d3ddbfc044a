/*
 * Turns numbers and bytes into hexadecimal digits and back, highest digit first, straight in a
 * SerdeBuffer or by way of a string. The two functions for a single digit carry the rest and throw
 * for whatever is no digit; Utf8SerdeSupport builds its numbers on them.
 */
#include "lib/serde/SerdeText.h"

#include <stdexcept>

int HexText::NumberFromHexChar(char digit) {
    if (digit >= '0' && digit <= '9') return digit - '0';
    // Bit 32 makes capitals small: 'F' becomes 'f', which gives 15.
    const char lower = static_cast<char>(digit | 32);
    if (lower >= 'a' && lower <= 'f') return lower - 'a' + 10;
    throw std::invalid_argument("Not a valid hex!");
}
char HexText::HexCharFromNumber(int number) {
    if (number < 0 || number > 15) throw std::invalid_argument("Not a valid hex!");
    return "0123456789abcdef"[number];
}
std::uint64_t HexText::NumberFromHexSeq(std::span<const std::uint8_t> digits) {
    std::uint64_t number = 0;
    // More than 16 digits push the first ones out.
    for (const std::uint8_t digit : digits) number = number << 4 | static_cast<std::uint64_t>(NumberFromHexChar(static_cast<char>(digit)));
    return number;
}
void HexText::WriteNumberAsHexSeq(std::uint64_t number, SerdeBuffer& buffer, int digits) {
    const auto place = buffer.Put(digits);
    // Filled from the back, so short numbers get zeros in front and digits without a place are
    // dropped.
    for (auto digit = place.rbegin(); digit != place.rend(); ++digit, number >>= 4) *digit = static_cast<std::uint8_t>(HexCharFromNumber(number & 15));
}
void HexText::DecodeAsHexSeq(std::string_view digits, SerdeBuffer& buffer) {
    std::vector<std::uint8_t> bytes;
    for (std::size_t i = 0; i + 1 < digits.size(); i += 2) bytes.push_back(static_cast<std::uint8_t>(NumberFromHexChar(digits[i]) << 4 | NumberFromHexChar(digits[i + 1])));
    // Room is taken only after all digits are decoded, so a wrong one leaves the buffer as it was.
    std::ranges::copy(bytes, buffer.Put(static_cast<std::int32_t>(bytes.size())).begin());
}
std::string HexText::EncodeAsHexSeq(const SerdeBufferSlice& slice) {
    std::string text;
    for (const std::uint8_t byte : slice.View()) {
        text += HexCharFromNumber(byte >> 4);
        text += HexCharFromNumber(byte & 15);
    }
    return text;
}
void HexText::WriteStringAsUtf8(std::string_view text, SerdeBuffer& buffer) {
    std::ranges::copy(text, buffer.Put(static_cast<std::int32_t>(text.size())).begin());
}

bool Utf8SerdeSupport::ReadBool(SerdeBuffer& buffer) {
    const bool yes = std::ranges::equal(buffer.At(buffer.offset, 4), std::string_view("true"));
    buffer.offset += yes ? 4 : 5;
    return yes;
}
void Utf8SerdeSupport::Missing() { throw std::logic_error("records have no text form"); }
