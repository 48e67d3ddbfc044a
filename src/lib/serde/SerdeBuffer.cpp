/*
 * Makes room in shared bytes, hands out checked spans of them, and builds slices and a file-like
 * stream on top. Put, Take and View all end in At, which checks against the size of the bytes and
 * not against the offset. Growing makes new bytes and leaves the old ones to whoever else holds
 * them, so a span must be used before the next Put.
 */
#include "lib/serde/SerdeBuffer.h"

#include <stdexcept>

// An empty buffer gets just what is asked, 10 for 10; after that 12 gives 4096, and then 4100
// gives 8200.
std::int32_t SerdeBuffer::Grown(std::int32_t size, std::int32_t len) {
    if (size == 0 || size >= len) return std::max(size, len);
    if (len < 4096) return 4096;
    if (size >= BufferMaxSize || len > BufferMaxSize) throw std::length_error("Buffer size exceeds maximum size of array(0x7FFFFFC7).");
    return static_cast<std::int32_t>(std::min<std::int64_t>(std::int64_t{2} * len, BufferMaxSize));
}

void SerdeBuffer::EnsureCap(std::int32_t cap) {
    if (bytes && Size() >= cap) return;
    auto grown = std::make_shared<std::vector<std::uint8_t>>(Grown(Size(), cap));
    if (bytes) std::copy(bytes->begin(), bytes->end(), grown->begin());
    bytes = std::move(grown);
}
void SerdeBuffer::EnsureCapLeft(std::int32_t capLeft) {
    // Subtracted, since offset + capLeft could overflow.
    if (capLeft > BufferMaxSize - offset) throw std::length_error("Buffer size exceeds maximum size of array(0x7FFFFFC7).");
    EnsureCap(offset + capLeft);
}

std::span<std::uint8_t> SerdeBuffer::At(std::int32_t index, std::int32_t len) const {
    if (index < 0 || len < 0 || std::int64_t{index} + len > Size()) throw std::out_of_range("the data ends too early");
    return bytes ? std::span(*bytes).subspan(index, len) : std::span<std::uint8_t>();
}
std::span<std::uint8_t> SerdeBuffer::Put(std::int32_t len) {
    EnsureCapLeft(len);
    offset += len;
    return At(offset - len, len);
}
std::span<const std::uint8_t> SerdeBuffer::Take(std::int32_t len) {
    // Throws before the offset moves, so a failed read leaves it where it was.
    const auto taken = At(offset, len);
    offset += len;
    return taken;
}

void SerdeBufferSlice::UpdateLen(const SerdeBuffer& buffer) {
    // Growing keeps every byte at its index, so the old offset fits the new bytes.
    bytes = buffer.bytes;
    len = buffer.offset - offset;
}
bool SerdeBufferSlice::operator==(const SerdeBufferSlice& other) const {
    return (bytes == other.bytes && offset == other.offset) || std::ranges::equal(View(), other.View());
}

void SerdeBufferStream::SetLength(std::int32_t length) {
    if (length > Length()) sBuffer.EnsureCap(length);
    sBuffer.offset = length;
}
std::int32_t SerdeBufferStream::Seek(std::int64_t offset, Origin origin) {
    const std::int64_t target = offset + (origin == Origin::Begin ? 0 : origin == Origin::Current ? pos : Length());
    if (target < 0 || target >= Length()) throw std::out_of_range("Invalid pos!!");
    return pos = static_cast<std::int32_t>(target);
}
std::int32_t SerdeBufferStream::Read(std::span<std::uint8_t> to) {
    // After SetLength the position may lie behind the end; then nothing is read.
    const auto count = static_cast<std::int32_t>(std::clamp<std::int64_t>(Length() - pos, 0, static_cast<std::int64_t>(to.size())));
    std::ranges::copy(sBuffer.At(pos, count), to.begin());
    pos += count;
    return count;
}
void SerdeBufferStream::Write(std::span<const std::uint8_t> from) {
    SerdeBuffer behind{sBuffer.bytes, pos};
    std::ranges::copy(from, behind.Put(static_cast<std::int32_t>(from.size())).begin());
    // Writing 5 bytes at 8 makes a length of 10 into 13; a write that ends within the length
    // leaves it.
    sBuffer = {behind.bytes, std::max(Length(), behind.offset)};
    pos = behind.offset;
}
