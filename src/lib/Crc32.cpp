/*
 * Computes the checksum with zlib, in one call over the whole text.
 */
#include "lib/Crc32.h"

#include <zlib.h>

std::uint32_t Crc32::GetCrc32(std::string_view text) {
    return static_cast<std::uint32_t>(crc32_z(0, reinterpret_cast<const unsigned char*>(text.data()), text.size()));
}
