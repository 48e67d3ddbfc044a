// Crashes: what ended the last run is uploaded at the next start.
#pragma once
#include <string>

#include "lib/Life.h"

namespace BuglyManager {
void InitData();                                  // from now on a crash is written down
void SetUserId(const std::string& playerId);      // whose crash it would be
void CheckCrashFile(const Owner& owner);          // uploads what earlier runs have left; a file goes once it has arrived
void DoSaveCrashFile(const std::string& content); // a log of the application's own
}  // namespace BuglyManager
