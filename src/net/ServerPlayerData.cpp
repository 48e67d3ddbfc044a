/*
 * Keeps the server's planned shutdown time and shows or hides the banner to match it. The time
 * comes with the snapshot or with a message of its own. Storing it and checking the banner are
 * separate steps, so a path that changes it needs a CheckShowShutdownTip afterwards. Another
 * message makes the client send a report.
 */
#include "net/ServerPlayerData.h"

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "diag/StatusMonitor.h"
#include "net/KbeConfigConst.h"
#include "ui/popups/CommonShutdownTip.h"

namespace {
constexpr int Key_ShutDownTime = KbeConst::ServerPlayerData + 1, Key_SubmitLog = KbeConst::ServerPlayerData + 2;
}

void ServerPlayerData::InitData() {
    ShutDownTime = 0;
    QEventSystem::GetInstance().Register(Key_ShutDownTime, this, [this](int, const Json& message) { OnGetShutDownTime(message); });
    QEventSystem::GetInstance().Register(Key_SubmitLog, this, [this](int, const Json&) { DoSubmitLog(); });
}

void ServerPlayerData::ToRead(const Json& snapshot) {
    const Json& server = snapshot["serverPD"];
    // A snapshot without serverPD sets the time back to 0, so an earlier plan doesn't outlive it.
    ShutDownTime = server.isObject() ? MyJsonUtils::readLong(server, "shutdownTime") : 0;  // none is planned
}
void ServerPlayerData::ReconnectionRead(const Json& snapshot) {
    ToRead(snapshot);
    CheckShowShutdownTip();
}

void ServerPlayerData::OnGetShutDownTime(const Json& message) {
    ShutDownTime = MyJsonUtils::readLong(message, "shutdownTime");
    CheckShowShutdownTip();
}

void ServerPlayerData::CheckShowShutdownTip() const {
    // A time that is 0 or already reached hides the banner. FindPopUp is used there so that no
    // banner is made just to be hidden.
    if (ShutDownTime > DateUtils::GetNowTimeUnix()) PopUp<CommonShutdownTip>().DoShow(ShutDownTime);
    else if (auto* banner = FindPopUp<CommonShutdownTip>()) banner->DoHide();
}

void ServerPlayerData::OnClear() {
    // The 0 must come first: it sends the check into its hiding branch.
    ShutDownTime = 0;
    CheckShowShutdownTip();  // the banner stands over every scene
}

void ServerPlayerData::DoSubmitLog() const {
    ReportCalls calls;
    calls.failed = [](const std::string& error) { Log::Warning(error); };
    StatusMonitor::GenerateThenPostAbandonedReport(this, calls, true, "");
}
