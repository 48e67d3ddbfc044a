// The last line of defence against faults, and small tools to look into them.
#pragma once
#include <functional>
#include <string>
#include <vector>

namespace CommonUtils {
// Logs what failed and offers the player a new start. While one scene gives way to another it only logs.
void ShowErr(const std::string& errCode, const std::string& message, const std::string& stackTrace = "");
void GetMethonUseTimeString(const std::string& MSGPreStr, const std::function<void()>& methon);  // runs it, and logs how long that took
std::vector<std::string> GetDirectoryAllFile(const std::string& folder);  // a folder's own files before those of its folders; throws
std::string GetPlatformPath();  // the platform's name in download addresses; empty where there are none
}  // namespace CommonUtils
