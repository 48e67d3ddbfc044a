// Writes down where the program crashed: crash-<Unix seconds>.log with the signal, the player and the stack.
#pragma once
#include <string>

namespace CrashLog {
void Capture(const std::string& folder);  // from now on, into that folder; the system's own handling of the crash follows
void SetUser(const std::string& user);
}  // namespace CrashLog
