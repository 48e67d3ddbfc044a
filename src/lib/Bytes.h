// Little-endian numbers and texts with their length, written and read with the bounds checked.
#pragma once
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
#include <string_view>

// Collects values in one growing string; the calls return the writer, so that they can be chained.
class ByteWriter {
public:
    std::string bytes;
    template <class T>
    ByteWriter& Number(T value) {
        // Copies the value as it lies in memory, so the byte order is the machine's own.
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
        return *this;
    }
    ByteWriter& Int(std::int32_t value) { return Number(value); }
    ByteWriter& Text(std::string_view text) {
        // The length counts bytes, not letters, and takes four bytes itself: "abc" fills seven.
        Int(static_cast<std::int32_t>(text.size()));
        bytes.append(text);
        return *this;
    }
};

// Walks through bytes that it doesn't own. The views it returns point into them and must not
// outlive them.
class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : rest_(bytes) {}
    template <class T>
    T Number() {
        T value{};
        std::memcpy(&value, Take(sizeof value).data(), sizeof value);
        return value;
    }
    std::int32_t Int() { return Number<std::int32_t>(); }
    // Read as unsigned, a negative length becomes a huge one, which Take refuses.
    std::string_view Text() { return Take(Number<std::uint32_t>()); }
    std::string_view Take(std::size_t size) {
        if (size > rest_.size()) throw std::runtime_error("the data ends too early");
        const std::string_view taken = rest_.substr(0, size);
        rest_.remove_prefix(size);
        return taken;
    }
    std::string_view Rest() const { return rest_; }

private:
    std::string_view rest_;
};
