// The machine that the game runs on.
#pragma once
#include <string>

enum class NetworkKind { None, Carrier, Local };

namespace Device {
std::string Model();
std::string Id();     // made up at the first start and kept: tells installations apart, and nothing else
NetworkKind Network();
void SetClipboard(const std::string& text);
std::string Clipboard();
bool OpenLink(const std::string& link);  // in the browser, or the program that handles it; never a file of the device
}  // namespace Device
