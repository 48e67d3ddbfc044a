// The standard CRC-32, as in zip files: of a text's UTF-8 bytes, 0 for an empty one.
#pragma once
#include <cstdint>
#include <string_view>

namespace Crc32 {
std::uint32_t GetCrc32(std::string_view text);
}  // namespace Crc32
