// Numbers as hexadecimal digits, and texts by themselves. A whole record has no such form: what isn't here yet throws.
#pragma once
#include "lib/serde/SerSup.h"

namespace HexText {  // of either case; "Not a valid hex!" for all else
int NumberFromHexChar(char digit);
char HexCharFromNumber(int number);
std::uint64_t NumberFromHexSeq(std::span<const std::uint8_t> digits);
// Takes exactly as many places as asked: 0x1F in four becomes 001f.
void WriteNumberAsHexSeq(std::uint64_t number, SerdeBuffer& buffer, int digits);
void DecodeAsHexSeq(std::string_view digits, SerdeBuffer& buffer);  // one left over is none
// Two digits for each byte, so the text is twice as long as the slice.
std::string EncodeAsHexSeq(const SerdeBufferSlice& slice);
void WriteStringAsUtf8(std::string_view text, SerdeBuffer& buffer);  // without its length
}  // namespace HexText

// Reads numbers that stand as a fixed count of hexadecimal digits, two for each byte, so no mark
// is needed between them. Whatever goes through Missing throws std::logic_error; the overrides are
// there because SerSup declares them pure, and without them no object could be made.
class Utf8SerdeSupport : public SerSup {
public:
    bool ReadBool(SerdeBuffer& buffer) override;        // "true"; all else takes the place of "false"
    std::uint8_t ReadByte(SerdeBuffer& buffer) override { return static_cast<std::uint8_t>(HexText::NumberFromHexSeq(buffer.Take(2))); }
    char16_t ReadChar(SerdeBuffer& buffer) override { return static_cast<char16_t>(HexText::NumberFromHexSeq(buffer.Take(4))); }
    // The digits are the bits, highest first: ffffffff gives -1.
    std::int32_t ReadI32(SerdeBuffer& buffer) override { return static_cast<std::int32_t>(HexText::NumberFromHexSeq(buffer.Take(8))); }
    std::int64_t ReadI64(SerdeBuffer& buffer) override { return static_cast<std::int64_t>(HexText::NumberFromHexSeq(buffer.Take(16))); }
    // Takes eight digits where index points and leaves the offset alone, unlike ReadI32.
    std::int32_t ReadIntFixed(const SerdeBuffer& buffer, std::int32_t index) override {
        return static_cast<std::int32_t>(HexText::NumberFromHexSeq(buffer.At(index, 8)));
    }
    std::int16_t ReadI16(SerdeBuffer&) override { Missing(); }
    float ReadF32(SerdeBuffer&) override { Missing(); }
    double ReadF64(SerdeBuffer&) override { Missing(); }
    std::string ReadString(SerdeBuffer&) override { Missing(); }
    std::int64_t ReadTag(SerdeBuffer&) override { Missing(); }
    // Since this throws, ReadEnd does too, and with it the reading of records that have a table of
    // fields.
    void ReserveIntFixed(SerdeBuffer&) override { Missing(); }
    void WriteBool(bool, SerdeBuffer&) override { Missing(); }
    void WriteByte(std::uint8_t, SerdeBuffer&) override { Missing(); }
    void WriteChar(char16_t, SerdeBuffer&) override { Missing(); }
    void WriteI16(std::int16_t, SerdeBuffer&) override { Missing(); }
    void WriteI32(std::int32_t, SerdeBuffer&) override { Missing(); }
    void WriteI64(std::int64_t, SerdeBuffer&) override { Missing(); }
    void WriteF32(float, SerdeBuffer&) override { Missing(); }
    void WriteF64(double, SerdeBuffer&) override { Missing(); }
    void WriteString(std::string_view, SerdeBuffer&) override { Missing(); }
    void WriteIntFixed(std::int32_t, const SerdeBuffer&, std::int32_t) override { Missing(); }
    void WriteTag(const char*, std::int64_t, SerdeBuffer&) override { Missing(); }

private:
    // Being noreturn, it lets overrides with a result end without a return.
    [[noreturn]] static void Missing();
};
