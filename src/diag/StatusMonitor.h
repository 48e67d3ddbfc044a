// Reports of the running game, for the support.
#pragma once
#include <functional>
#include <string>

#include "lib/Life.h"
#include "lib/Log.h"

struct ReportCalls {
    std::function<void(float)> progress = nullptr;             // 0 to 1
    std::function<void()> success = nullptr;
    std::function<void(const std::string& error)> failed = nullptr;
    std::function<void(const std::string& file)> named = nullptr;  // what the support asks for
};

namespace StatusMonitor {
// Without a report server nothing starts: it returns false, and calls nothing.
inline bool GenerateThenPostAbandonedReport(const Owner&, const ReportCalls&, bool /*activeSubmit*/, const std::string& /*logType*/) {
    Log::Warning("there is no report server");
    return false;
}
}  // namespace StatusMonitor
