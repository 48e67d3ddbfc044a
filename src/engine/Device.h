// The machine that the game runs on.
#pragma once
#include <functional>
#include <string>

#include "lib/Signal.h"

enum class NetworkKind { None, Carrier, Local };

namespace Device {
std::string Model();
std::string Processor();
int ProcessorSpeed();                   // MHz
std::string Id();     // made up at the first start and kept: tells installations apart, and nothing else
NetworkKind Network();
bool Reaches(const std::string& host);  // false without any network, unless it is this machine
bool OpenUrl(const std::string& link);  // in the browser, or the program that handles it; never a file of the device
inline std::function<void(const std::string& url)> browser;  // set by the application; none in a run without display
inline std::string startLink;                                // what opened the game; empty: the player
inline Signal<const std::string&> links;                     // what is opened with it while it runs
inline std::string graphics, graphicsVendor;                 // empty until something is drawn
inline bool online = true;              // false: as without any network
}  // namespace Device
