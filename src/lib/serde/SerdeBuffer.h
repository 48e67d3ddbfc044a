// Bytes that grow while records are written into them, and a place within: where the next is written or read.
//
// Copies share the bytes until one of them grows. What lies beyond the end throws std::out_of_range.
#pragma once
#include <algorithm>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

struct SerdeBuffer {
    using Bytes = std::shared_ptr<std::vector<std::uint8_t>>;
    Bytes bytes;                                        // null before the first is written
    std::int32_t offset = 0;

    static constexpr std::int32_t BufferMaxSize = 0x7FFFFFC7;
    // How many bytes there will be when `len` are needed. Throws when that is too many.
    static std::int32_t Grown(std::int32_t size, std::int32_t len);

    std::int32_t Size() const { return bytes ? static_cast<std::int32_t>(bytes->size()) : 0; }
    void EnsureCap(std::int32_t cap);
    void EnsureCapLeft(std::int32_t capLeft);           // from the offset on
    std::span<std::uint8_t> At(std::int32_t index, std::int32_t len) const;
    std::span<std::uint8_t> Put(std::int32_t len);      // to be written, behind what is there
    std::span<const std::uint8_t> Take(std::int32_t len);
};

// One of the things that lie in a buffer: begun where it stands, ended by `UpdateLen`.
struct SerdeBufferSlice {
    SerdeBuffer::Bytes bytes;
    std::int32_t offset = 0, len = 0;

    SerdeBufferSlice() = default;
    explicit SerdeBufferSlice(const SerdeBuffer& buffer) : bytes(buffer.bytes), offset(buffer.offset) {}
    void UpdateLen(const SerdeBuffer& buffer);          // which may have grown since
    SerdeBuffer ToBuffer() const { return {bytes, offset}; }
    std::span<std::uint8_t> View() const { return ToBuffer().At(offset, len); }
    bool operator==(const SerdeBufferSlice& other) const;  // begun at the same place, or the same bytes
};

// A buffer in the place of a file. Its offset is the length.
class SerdeBufferStream {
public:
    enum class Origin { Begin, Current, End };
    SerdeBuffer sBuffer;
    std::int32_t pos = 0;

    std::int32_t Length() const { return sBuffer.offset; }
    void SetLength(std::int32_t length);                // the position stays
    std::int32_t Seek(std::int64_t offset, Origin origin);  // onto a byte that is there, else it throws
    std::int32_t Read(std::span<std::uint8_t> to);      // how many there were
    void Write(std::span<const std::uint8_t> from);
};
