/*
 * Holds the registry that finds types by tag, the parts of reading and writing that don't depend
 * on a C++ type, and the binary form of texts and fixed numbers. A length is written in two steps:
 * room is reserved, and once the content stands the number is put back into it. SerDyn writes a
 * type and then the value through that type's own function; DeDyn goes the same way back and leaps
 * to the stored end, so an unknown type costs only its value.
 */
#include "lib/serde/SerSup.h"

#include <stdexcept>

#include "lib/Utf8.h"

namespace {
// A static inside the function is made on first use, so globals elsewhere can add types before
// main in whatever order.
auto& Types() {
    static std::unordered_map<std::int64_t, const SerdeType*> types;
    return types;
}
}  // namespace

const SerdeType* SerdeType::Find(std::int64_t tag) {
    const auto found = Types().find(tag);
    return found == Types().end() ? nullptr : found->second;
}
const SerdeType& SerdeType::Add(const SerdeType& type) {
    // The same object may be added again; only a second one with the same tag throws. The address
    // is kept, so the type must not go away.
    if (Types().try_emplace(type.Tag(), &type).first->second != &type) throw std::logic_error("two types have the tag of " + type.name);
    return type;
}

std::int32_t SerSup::ReadCount(SerdeBuffer& buffer) {
    const std::int32_t count = ReadI32(buffer);
    if (count < 0 || count > buffer.Size() - buffer.offset) throw std::out_of_range("more is promised than there is");
    return count;
}
std::int32_t SerSup::ReadEnd(SerdeBuffer& buffer) {
    // Read in place first: this throws when the number is cut off, whereas ReserveIntFixed alone
    // would make the buffer grow.
    const std::int32_t start = buffer.offset, length = ReadIntFixed(buffer, start);
    ReserveIntFixed(buffer);
    // The length counts its own place, too: 24 read at 10 ends at 34.
    if (length < buffer.offset - start || length > buffer.Size() - start) throw std::out_of_range("a length leads out of the data");
    return start + length;
}

// Whether it lies further back already; if not, from now on it does.
bool SerSup::WriteKnown(std::int32_t& place, SerdeBuffer& buffer) {
    const std::int32_t start = buffer.offset;
    const bool known = place >= 0;
    // A way back is negative, so it can't be mistaken for a Reference: from 50 to 20 it is -30.
    WriteI32(known ? place - start : Inline, buffer);
    if (!known) place = start;
    return known;
}

void SerSup::WriteType(const SerdeType* type, SerdeBuffer& buffer) {
    if (!type) return WriteTag("@null", 0, buffer);
    WriteTag(type->name.c_str(), type->Tag(), buffer);
    const std::int32_t start = buffer.offset;
    ReserveIntFixed(buffer);
    WriteByte(static_cast<std::uint8_t>(type->category), buffer);
    if (type->category == SerdeType::Category::GenericDefinition) WriteByte(type->parameters, buffer);
    for (std::size_t i = 0; i < type->parts.size(); ++i) {
        WriteType(type->parts[i], buffer);
        // The definition comes first, then the number of arguments without it: 2 for a
        // Dictionary`2.
        if (i == 0 && type->category == SerdeType::Category::GenericInstance) WriteByte(static_cast<std::uint8_t>(type->parts.size() - 1), buffer);
    }
    WriteIntFixed(buffer.offset - start, buffer, start);
}
const SerdeType* SerSup::ReadType(SerdeBuffer& buffer) {
    const std::int64_t tag = ReadTag(buffer);
    if (tag == 0) return nullptr;
    buffer.offset = ReadEnd(buffer);                    // its parts don't help: no type comes into being at run time
    return SerdeType::Find(tag);
}

void SerSup::SerDyn(const SerdeObject& value, SerdeBuffer& buffer) {
    const std::int32_t start = buffer.offset;
    ReserveIntFixed(buffer);
    WriteType(value.type_, buffer);
    if (value.type_) value.type_->ser(value.value_.get(), buffer, *this);
    WriteIntFixed(buffer.offset - start, buffer, start);
}
void SerSup::DeDyn(SerdeObject& value, SerdeBuffer& buffer) {
    const std::int32_t end = ReadEnd(buffer);
    value = SerdeObject();
    value.type_ = ReadType(buffer);
    // The count isn't taken back after a throw; De sets it to zero when it starts.
    if (++depth_ > deepest) throw std::out_of_range("values lie too deep within each other");
    if (value.type_) value.value_ = value.type_->de(buffer, *this);
    --depth_;
    buffer.offset = end;
}

std::string BinarySerdeSupport::ReadString(SerdeBuffer& buffer) {
    std::string text;
    char32_t first = 0;                                 // of a pair
    for (std::int32_t left = ReadI32(buffer); left > 0; --left) {
        const char32_t unit = ReadChar(buffer);
        // 0xD83D, then 0xDE00: 0x10000 + (0x3D << 10) + 0x200 = 0x1F600. Half a pair alone becomes
        // 0xFFFD.
        if (first && unit >> 10 == 0x37) {
            text += Utf8::Encode(0x10000 + ((first & 0x3FF) << 10) + (unit & 0x3FF));
            first = 0;
            continue;
        }
        if (first) text += Utf8::Encode(0xFFFD);
        first = unit >> 10 == 0x36 ? unit : 0;
        if (!first) text += Utf8::Encode(unit >> 10 == 0x37 ? 0xFFFD : unit);
    }
    return first ? text + Utf8::Encode(0xFFFD) : text;
}
void BinarySerdeSupport::WriteString(std::string_view value, SerdeBuffer& buffer) {
    const std::int32_t start = buffer.offset;
    ReserveIntFixed(buffer);
    for (const char32_t character : Utf8::Decode(value)) {
        // 0x1F600 >> 10 is 0x7D, which gives 0xD83D; the 0x40 missing from 0xD800 takes off the
        // 0x10000.
        if (character >= 0x10000) WriteChar(static_cast<char16_t>(0xD7C0 + (character >> 10)), buffer);
        WriteChar(static_cast<char16_t>(character >= 0x10000 ? 0xDC00 + (character & 0x3FF) : character), buffer);
    }
    // Counts units, not bytes, and leaves out its own four.
    WriteIntFixed((buffer.offset - start - 4) / 2, buffer, start);
}
void BinarySerdeSupport::WriteIntFixed(std::int32_t value, const SerdeBuffer& buffer, std::int32_t index) {
    std::memcpy(buffer.At(index, sizeof value).data(), &value, sizeof value);
}
std::int32_t BinarySerdeSupport::ReadIntFixed(const SerdeBuffer& buffer, std::int32_t index) {
    std::int32_t value = 0;
    std::memcpy(&value, buffer.At(index, sizeof value).data(), sizeof value);
    return value;
}
