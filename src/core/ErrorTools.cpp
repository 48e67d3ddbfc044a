/*
 * Reports faults to the log and the player, and offers helpers for timing a call, listing files
 * and naming the platform. ShowErr logs first and then opens a dialog whose button leads to
 * GameManager::Relogin, so a report is in the log even when no dialog can be shown.
 */
#include "core/ErrorTools.h"

#include <algorithm>
#include <filesystem>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "engine/Time.h"
#include "lib/Log.h"
#include "net/KbeConfigConst.h"
#include "ui/popups/CommonErrorMenu.h"

void CommonUtils::ShowErr(const std::string& errCode, const std::string& message, const std::string& stackTrace) {
    static bool showing = false;  // an error in the dialog itself does not open it again
    Log::Warning("发生未知错误，错误代码 :" + errCode + " message:" + message + " stackTrace:" + stackTrace);
    if (showing || !SceneManager::Current()) return;
    showing = true;
    Guard("ShowErr", [] {
        CommonErrorMenu& dialog = PopUp<CommonErrorMenu>();
        if (dialog.Object().ActiveSelf()) return;  // a fault in every frame must not keep the player from its button
        dialog.DoShow({.title = "哎呀，出错啦~",
                       .content = "旅馆里出现了异常情况，请向客服反馈~",
                       .button = "重新连接",
                       .connectCall = [] { GameManager::GetInstance().Relogin(); },
                       .playerID = KbeConfigConst::playerID,
                       .time = GameTimeManager::Now(),
                       .needSupport = true});
    });
    // Lowered only once Guard has returned; were it left raised, later errors would be logged but
    // no dialog would open.
    showing = false;
}

void CommonUtils::GetMethonUseTimeString(const std::string& MSGPreStr, const std::function<void()>& methon) {
    const std::int64_t start = DateUtils::GetNowTime(false);
    // An empty function is skipped but still logged; if one throws past here, the line with its
    // duration is not written.
    if (methon) methon();
    const std::int64_t end = DateUtils::GetNowTime(false);
    // The clock was read in milliseconds for the duration, while getFormatTime takes seconds.
    const auto text = [](std::int64_t time) { return DateUtils::getFormatTime(time / 1000); };
    Log::Info(MSGPreStr + " startTime:" + text(start) + "  endTime:" + text(end) + " delTime:" + std::to_string(end - start) + "ms");
}

std::vector<std::string> CommonUtils::GetDirectoryAllFile(const std::string& folder) {
    std::vector<std::string> files, folders;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) (entry.is_directory() ? folders : files).push_back(entry.path().string());
    // directory_iterator promises no order, so both lists are sorted to give the same result on
    // every run.
    std::sort(files.begin(), files.end());
    std::sort(folders.begin(), folders.end());
    for (const std::string& below : folders)
        for (const std::string& file : GetDirectoryAllFile(below)) files.push_back(file);
    return files;
}

std::string CommonUtils::GetPlatformPath() {
#if defined(__APPLE__)
    return "iOS";
#elif defined(_WIN32)
    return "Windows";
#elif defined(__ANDROID__)
    return "Android";
#else
    return "";
#endif
}
