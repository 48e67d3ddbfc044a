#include "diag/LogRecorderSo.h"

#include "core/ErrorTools.h"
#include "lib/Log.h"
#include "net/KbeConfigConst.h"

void LogRecorderSo::OnCreate() {
    Log::Listen(this, [this](Log::Level level, const std::string& text) {
        if (level == Log::Level::Error && failure.empty() && std::this_thread::get_id() == mainThread) failure = text;
    });
}
void LogRecorderSo::OnFrame() {
    if (failure.empty()) return;
    CommonUtils::ShowErr(ErrCode::Default, failure);
    failure.clear();  // with what failed meanwhile: it would open the dialog again and again
}
