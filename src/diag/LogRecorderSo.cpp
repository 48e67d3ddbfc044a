#include "diag/LogRecorderSo.h"

#include "core/ErrorTools.h"
#include "diag/StatusMonitor.h"
#include "net/KbeConfigConst.h"

namespace {
constexpr std::size_t longestLine = 2000;                // bytes that are kept of it

}  // namespace

std::string LogRecorderSo::Beginning(const std::string& text) {
    std::size_t end = std::min(text.size(), longestLine);
    while (end < text.size() && (text[end] & 0xC0) == 0x80) --end;  // within a character
    return text.substr(0, end);
}

void LogRecorderSo::OnCreate() {
    Log::Listen(this, [this](Log::Level level, const std::string& text) {
        if (std::this_thread::get_id() == mainThread) OnLogMessageReceived(level, text);
    });
}
// Lines from the same place count as one: from within the same guards, and beginning with the same "Class::Method".
void LogRecorderSo::OnLogMessageReceived(Log::Level level, const std::string& text) {
    const std::string place = Log::Way() + " > " + text.substr(0, std::min(text.find_first_of(" ,(\n"), std::size_t{80}));
    data.Add(level, Beginning(text), place, StatusMonitor::GetElapsedSeconds());
    if (level != Log::Level::Error) return;
    hasError = true;
    if (failure.empty()) failure = text;
}
void LogRecorderSo::OnFrame() {
    if (failure.empty()) return;
    CommonUtils::ShowErr(ErrCode::Default, failure);
    failure.clear();  // with what failed meanwhile: it would open the dialog again and again
}
