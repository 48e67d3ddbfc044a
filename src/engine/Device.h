// The machine that the game runs on.
#pragma once
#include <functional>
#include <string>

namespace Device {
std::string Model();
std::string Id();     // made up at the first start and kept: tells installations apart, and nothing else
void OpenUrl(const std::string& url);  // in the player's browser: web addresses only
inline std::function<void(const std::string& url)> browser;  // set by the application; none in a run without display
inline std::string startLink;                                // what opened the game; empty: the player
inline bool online = true;  // there is a network of some kind; the platform tells
}  // namespace Device
