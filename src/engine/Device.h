// The machine that the game runs on.
#pragma once
#include <string>

namespace Device {
std::string Model();
std::string Id();     // made up at the first start and kept: tells installations apart, and nothing else
}  // namespace Device
