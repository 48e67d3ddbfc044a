/*
 * Gathers samples from the providers while the game runs and turns them into report files that may
 * then be uploaded. A report is put together on the calling thread, packed and written by the
 * worker, and picked up again by OnFrame, which posts it or tells of the failure. The static
 * posting calls reach the monitor through a pointer that OnCreate sets, and return false before
 * that.
 */
#include "diag/StatusMonitor.h"

#include <algorithm>
#include <filesystem>

#include "diag/LogRecorderSo.h"
#include "engine/Files.h"
#include "engine/Time.h"
#include "engine/Web.h"
#include "sdk/ServiceHost.h"

namespace {
StatusMonitor* monitor = nullptr;
constexpr std::uintmax_t keptReports = 64 << 20;         // bytes
std::string Folder() { return Files::Persistent() + "QuorIO/"; }
}  // namespace

StatusMonitor* StatusMonitor::Get() { return monitor; }
double StatusMonitor::GetElapsedSeconds() { return monitor ? monitor->elapsed : 0; }

void StatusMonitor::OnCreate() {
    monitor = this;
    lastFrame = Time::SinceStart();
    _statusProviders.push_back(std::make_unique<MemoryStatusProvider>());
    _statusProviders.push_back(std::make_unique<FrameStatusProvider>());
    _statusProviders.push_back(std::make_unique<ScreenshotStatusProvider>(_worker));
}
void StatusMonitor::OnDestroy() {
    for (Saving& saving : savings) saving.source.Cancel();  // the program ends, and waits for the worker
    if (monitor == this) monitor = nullptr;
}

void StatusMonitor::OnFrame() {
    if (isFocused) Tick(Time::SinceStart() - std::exchange(lastFrame, Time::SinceStart()));  // the game's own steps are cut short when it hangs
    if (AutoReportOnFirstError && Object().Get<LogRecorderSo>()->HasError()) {
        AutoReportOnFirstError = false;                  // one is enough
        GenerateThenPostAbandonedReport(this, {}, false, "");
    }
    // A callback below may start another report and so append to savings; a std::list keeps this
    // iterator and the reference from Save valid.
    for (auto saving = savings.begin(); saving != savings.end();) {
        if (const float progress = saving->source.GetProgress(); progress != saving->told && saving->owner.Alive() && saving->calls.progress) saving->calls.progress(saving->told = progress);
        // PostFeedback alone sets endsWithOwner. Other reports are packed and sent even when their
        // owner has gone, and then just skip its callbacks.
        const bool isGivenUp = saving->endsWithOwner && !saving->owner.Alive();
        if (isGivenUp) saving->source.Cancel();
        if (saving->packed->GetStatus() < FutureStatus::Succeed) {
            ++saving;
            continue;
        }
        const bool written = !saving->packed->Fault() && saving->packed->Result();
        if (!written && saving->owner.Alive() && saving->calls.failed) saving->calls.failed("the report can't be written");
        if (written && !saving->address.empty() && !isGivenUp) Post(*saving);
        saving = savings.erase(saving);
    }
}
void StatusMonitor::OnFocus(bool focused) {
    isFocused = focused;
    // The clock starts again on both changes: with focus lost at 100 s and back at 400 s, the next
    // frame adds its own few milliseconds to elapsed and not 300 s.
    lastFrame = Time::SinceStart();
}
void StatusMonitor::Tick(double dt) {
    elapsed += dt;
    if (!IsRecording) return;
    std::erase_if(_statusProviders, [&](const std::unique_ptr<StatusProvider>& provider) {  // one that fails would fail in every frame
        return !Guard([&] { return std::string(provider->GetStatusName()); }, [&] { provider->GatherStatus(dt, elapsed); });
    });
}

// --- reports ---

StatusReport StatusMonitor::GenerateReport(bool abandonDataBlob) {
    StatusReport report;
    report.Describe(elapsed);
    report.logData = Object().Get<LogRecorderSo>()->GatherData();
    // Each history goes in under its provider's name, by which LoadStatusReportArchive finds the
    // provider again. With abandonDataBlob true the histories are handed over without a copy, so
    // the next report holds just what came after.
    for (const auto& provider : _statusProviders) report.statusData.emplace_back(provider->GetStatusName(), provider->GetDataBlob(abandonDataBlob));
    return report;
}

bool StatusMonitor::GenerateThenPostAbandonedReport(const Owner& owner, const ReportCalls& calls, bool activeSubmit, const std::string& logType) {
    const std::string host = ServiceAddress("CATHOTEL_REPORTS");
    if (host.empty() || !monitor) {
        Log::Warning("StatusMonitor::GenerateThenPostAbandonedReport, there is no report server");
        return false;
    }
    StatusReport report = monitor->GenerateReport(true);
    report.basicInfo.hasError = !activeSubmit;                 // nobody has asked: it is the first error that sends it
    const std::string path = report.GenerateReportPath(activeSubmit, logType);
    // The name is told before the worker gets the report, so the caller has it even if packing or
    // sending fails later.
    if (calls.named) calls.named(path);
    monitor->Save(owner, calls, std::move(report), path, host + "/reports");
    return true;
}
bool StatusMonitor::PostAgain(const Owner& owner, const ReportCalls& calls, const std::string& file) {
    const std::string host = ServiceAddress("CATHOTEL_REPORTS"), path = Folder() + file;
    if (file.empty() || host.empty() || !monitor || !std::filesystem::exists(path)) return false;
    monitor->Post(Saving(owner, calls, path, host + "/reports"));
    return true;
}
bool StatusMonitor::PostFeedback(const Owner& owner, const ReportCalls& calls, const Feedback& feedback) {
    const std::string host = ServiceAddress("CATHOTEL_REPORTS");
    if (host.empty() || !monitor) return false;
    StatusReport report = monitor->GenerateReport(true);
    report.basicInfo.userMessage = feedback.message;
    report.basicInfo.userContact = feedback.contact;
    report.basicInfo.flag = feedback.flag;
    const std::string path = report.GenerateReportPath(false, "");
    // OnFrame and Post read this flag, the worker's task doesn't, so it may be set after the work
    // was queued.
    monitor->Save(owner, calls, std::move(report), path, host + "/reports").endsWithOwner = true;
    return true;
}
std::string StatusMonitor::GenerateAndSaveReportAsync() {
    StatusReport report = GenerateReport(false);
    const std::string path = report.GenerateReportPath(true, "");
    Log::Info("Report saving initiated at path " + Folder() + path);
    Save(this, {}, std::move(report), path, "");
    return Folder() + path;
}

StatusMonitor::Saving& StatusMonitor::Save(const Owner& owner, const ReportCalls& calls, StatusReport report, const std::string& path, const std::string& address) {
    tracked = {report.basicInfo, report.logData, {}};          // the pictures alone take 15 MB
    Saving& saving = savings.emplace_back(owner, calls, Folder() + path, address);
    // The task owns the report and copies of the paths, so it touches no member while the game
    // goes on. The token links it to the Saving, whose source OnFrame and OnDestroy cancel.
    saving.packed = _worker.Enqueue([report = std::move(report), file = saving.path, folder = Folder() + "stats", token = CancelToken(saving.source), part = address.empty() ? 1 : 0.8f] {
        const auto archive = report.Pack(token, part);
        if (!archive || !Files::Write(file, *archive)) return false;
        Files::Trim(folder, keptReports);
        return true;
    });
    return saving;
}

void StatusMonitor::Post(const Saving& saving) {
    Web::Request request;
    request.url = saving.address;
    request.file = saving.path;
    request.timeout = 0;
    const auto tell = [owner = saving.owner, progress = saving.calls.progress](float part) {
        if (owner.Alive() && progress) progress(0.7f + 0.3f * part);
    };
    tell(0);
    request.progress = tell;
    // Feedback is tied to its owner, the rest to the monitor, so those uploads outlive the view
    // that asked for them. The lambdas hold copies, since OnFrame erases the Saving right after
    // Post returns.
    Web::Send(saving.endsWithOwner ? saving.owner : Owner(this), request, [owner = saving.owner, calls = saving.calls, tell](const Web::Answer& answer) {
        if (!answer.Good()) {
            const std::string error = answer.error.empty() ? "HTTP " + std::to_string(answer.status) : answer.error;
            Log::Warning("StatusMonitor: the report isn't sent: " + error);
            if (owner.Alive() && calls.failed) calls.failed(error);
            return;
        }
        tell(1);
        if (owner.Alive() && calls.success) calls.success();
    });
}

// --- reports of others ---

void StatusMonitor::LoadStatusReportArchive(const std::string& path) {
    // Comes before the changes below: when Unpack throws, recording and the histories stay as they
    // were. A file that can't be read is passed on as an empty string.
    StatusReport report = StatusReport::Unpack(Files::Read(path).value_or(""));
    IsRecording = false;
    isLoaded = true;
    for (const auto& provider : _statusProviders)
        for (const auto& [name, history] : report.statusData)
            if (name == provider->GetStatusName()) provider->LoadDataBlob(history);
    tracked = {std::move(report.basicInfo), std::move(report.logData), {}};
}
void StatusMonitor::StartRecording() {
    // Taking the histories and dropping them leaves empty ones. With a loaded history that ends at
    // 900 s and elapsed at 60 s, IsDue would compare -840 with 0.5 and let nothing in until 900.5
    // s.
    if (std::exchange(isLoaded, false))
        for (const auto& provider : _statusProviders) provider->GetDataBlob(true);
    IsRecording = true;
}
void StatusMonitor::SaveScreenshots() {
    for (const auto& provider : _statusProviders) {
        // A copy, as the worker reads it while new samples may go into the original. As gives null
        // for histories of another kind.
        const auto history = provider->GetDataBlob(false).As<RingBuffer<ScreenshotData>>();
        if (!history) continue;
        _worker.Enqueue([history, folder = Folder() + "screenshots"] {
            std::error_code none;
            std::filesystem::remove_all(folder, none);
            for (int i = 0; i < history->Count(); ++i)
                if ((*history)[i].Height() > 0) Files::Write(folder + "/" + std::to_string(i) + ".png", (*history)[i].EncodeAsPng());
            return true;
        });
    }
}
