/*
 * A tap sends one report: OnRepo clears the flag that OnEnable has set, so further taps do nothing
 * until the next enabling.
 */
#include "diag/LogReporter.h"

#include "diag/StatusMonitor.h"
#include "engine/Controls.h"

void LogReporter::OnEnable() {
    isArmed = true;
    Need<Button>("").OnClick(this, [this] { OnRepo(); });
}
void LogReporter::OnRepo() {
    if (!std::exchange(isArmed, false)) return;
    Log::Warning("LogReporter::OnRepo:: Button Name:" + Object().name);
    StatusMonitor::GenerateThenPostAbandonedReport(StatusMonitor::Get(), {}, true, "");
}
