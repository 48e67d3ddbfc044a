// Watches the running game, and reports to the support: when the player asks for it, when the server does, when a request stalls.
#pragma once
#include <functional>
#include <list>
#include <string>

#include "diag/StatusProviders.h"
#include "diag/StatusReport.h"
#include "engine/GameObject.h"
#include "lib/Setting.h"
#include "lib/WorkerThread.h"

struct ReportCalls {
    std::function<void(float)> progress = nullptr;             // 0 to 1
    std::function<void()> success = nullptr;
    std::function<void(const std::string& error)> failed = nullptr;
    std::function<void(const std::string& file)> named = nullptr;  // what the support asks for
};

class StatusMonitor : public Component {  // on the application object, beside the LogRecorderSo
public:
    bool IsRecording = true;
    bool AutoReportOnFirstError = !Setting("CATHOTEL_REPORT_ERRORS").empty();
    void OnCreate() override;
    void OnFrame() override;
    void OnFocus(bool focused) override;
    void OnDestroy() override;

    static StatusMonitor* Get();                               // null before the game has started
    static double GetElapsedSeconds();                         // in the foreground
    // Without a report server nothing starts: it returns false, and calls nothing.
    static bool PostAgain(const Owner& owner, const ReportCalls& calls, const std::string& file);  // one that couldn't be sent; the same when it is gone
    static bool GenerateThenPostAbandonedReport(const Owner& owner, const ReportCalls& calls, bool activeSubmit, const std::string& logType);
    struct Feedback {
        std::string message, contact;
        std::uint64_t flag = 0;
    };
    static bool PostFeedback(const Owner& owner, const ReportCalls& calls, const Feedback& feedback);  // the same; it stops when the owner ends

    std::string GenerateAndSaveReportAsync();                  // its path; nothing is sent, and the histories go on
    void LoadStatusReportArchive(const std::string& path);     // shows that one's histories; throws for a damaged one
    void StartRecording();                                     // with new histories after one was loaded
    void SaveScreenshots();                                    // those in the history, as files in "QuorIO/screenshots"
    const StatusReport& Tracked() const { return tracked; }    // the last one that was made or loaded, without its histories
    const std::vector<std::unique_ptr<StatusProvider>>& Providers() const { return _statusProviders; }

private:
    struct Saving {                                            // one report on its way
        Owner owner;
        ReportCalls calls;
        std::string path, address;                             // no address: it stays here
        CancelTokenSource source;
        std::shared_ptr<Future<bool>> packed;
        float told = -1;
        bool endsWithOwner = false;
    };
    StatusReport GenerateReport(bool abandonDataBlob);
    Saving& Save(const Owner& owner, const ReportCalls& calls, StatusReport report, const std::string& path, const std::string& address);
    void Post(const Saving& saving);
    void Tick(double dt);

    double elapsed = 0, lastFrame = 0;
    bool isFocused = true, isLoaded = false;
    StatusReport tracked;
    std::vector<std::unique_ptr<StatusProvider>> _statusProviders;
    std::list<Saving> savings;
    WorkerThread _worker;                                      // the last: it ends before what it works on
};
