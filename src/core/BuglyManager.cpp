/*
 * Has crashes written to a cache folder and, when asked, sends what earlier runs left there.
 * InitData points the capture at one of the two folders CheckCrashFile later walks; each matching
 * file is uploaded on its own, and its deletion hangs on the answer. So the files themselves are
 * the queue, and no list of pending uploads is kept.
 */
#include "core/BuglyManager.h"

#include <filesystem>
#include <vector>

#include "core/DateUtils.h"
#include "core/ErrorTools.h"
#include "engine/CrashLog.h"
#include "engine/Files.h"
#include "engine/Web.h"
#include "lib/Log.h"
#include "sdk/ServiceHost.h"

namespace {
// InitData writes to captured and CheckCrashFile reads it, so both must go on using this one
// constant.
constexpr const char *captured = "AndroidCrashLog/", *handedOver = "AndroidCrashFile/";

// A folder that does not exist gives an empty list, just like one that cannot be read.
std::vector<std::string> FilesBelow(const std::string& folder) {
    try {
        if (std::filesystem::is_directory(folder)) return CommonUtils::GetDirectoryAllFile(folder);
    } catch (const std::filesystem::filesystem_error& error) {  // one that nobody may read must not keep the game from starting
        Log::Warning(std::string("BuglyManager: ") + error.what());
    }
    return {};
}

// The callback holds its own copy of the path, since the caller's loop variable may be gone when
// the answer comes.
void Upload(const Owner& owner, const std::string& path) {
    Web::Request request;
    request.url = ServiceAddress("CATHOTEL_UPLOADS") + "/upload";
    request.file = path;
    request.timeout = 60;
    Web::Send(owner, request, [path](const Web::Answer& answer) {
        if (answer.Good()) Files::Delete(path);  // else it is tried again at the next start
    });
}
}  // namespace

void BuglyManager::InitData() { CrashLog::Capture(Files::Cache() + captured); }
void BuglyManager::SetUserId(const std::string& playerId) { CrashLog::SetUser(playerId); }

void BuglyManager::CheckCrashFile(const Owner& owner) {
    for (const char* folder : {handedOver, captured})
        for (const std::string& path : FilesBelow(Files::Cache() + folder)) {
            Log::Info("CheckCrashFile filePath:" + path);
            // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path is
            // taken as the name.
            const std::string name = path.substr(path.rfind('/') + 1);
            // Files with other names are neither sent nor deleted.
            if (name.starts_with("crash-") && name.ends_with(".log")) Upload(owner, path);
        }
}

void BuglyManager::DoSaveCrashFile(const std::string& content) {
    Files::WritePrivate(Files::Cache() + "crashLog/crash-" + std::to_string(DateUtils::GetNowTime()) + ".log", content + "\n");
}
