// Where the outside's web services answer. Each has an address of its own, a setting that the build carries; only the local world puts its
// own in place of them all.
#pragma once
#include <string>

#include "lib/Setting.h"

inline std::string serviceHost;  // the local world's; empty: the real ones
inline std::string ServiceAddress(const char* setting) { return serviceHost.empty() ? Setting(setting) : serviceHost; }
