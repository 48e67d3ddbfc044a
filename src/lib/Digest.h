// Digests of bytes, as lower-case hexadecimal digits.
#pragma once
#include <string>
#include <string_view>

namespace Digest {
std::string Md5(std::string_view bytes);
std::string Sha256(std::string_view bytes);
std::string Sm3(std::string_view bytes);
}  // namespace Digest
