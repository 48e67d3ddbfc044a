#pragma once
#include <string>
#include <string_view>

namespace Base64 {
std::string Encode(std::string_view bytes);
std::string Decode(std::string_view text);  // throws std::runtime_error for a text that is none
}  // namespace Base64
