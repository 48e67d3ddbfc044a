// The device's clipboard.
#pragma once
#include <string>

namespace Clipboard {
void Set(const std::string& text);
std::string Get();
}  // namespace Clipboard
