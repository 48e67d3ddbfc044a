#pragma once
#include <string>
#include <string_view>

namespace Utf8 {
std::u32string Decode(std::string_view text);  // a damaged byte becomes U+FFFD
std::string Encode(char32_t character);
std::string Lower(std::string text);           // the letters A to Z only
std::string Trim(std::string_view text);       // without the blanks at both ends
}  // namespace Utf8
