/*
 * Sends a web request, repeats it while it fails and tries are left, and reports one outcome.
 * StartHttpReq completes the headers and may start a timer for a support report; Try then sends,
 * and calls itself from the answer. Both callbacks are wrapped so that either outcome stops the
 * timer.
 */
#include "net/HttpUtil.h"

#include <algorithm>

#include "core/TimeUtils.h"
#include "diag/StatusMonitor.h"
#include "lib/Log.h"

namespace {
constexpr float uploadTime = 30;

void ReqUpLoading(const Owner& owner) {
    ReportCalls calls;
    calls.failed = [](const std::string& error) { Log::Warning("BugView::OnPostFailed, 上传失败 回调 ,exception = " + error); };
    StatusMonitor::GenerateThenPostAbandonedReport(owner, calls, true, "10");
}

// What is only asked for is JSON, unless the caller says otherwise.
void AddHeaders(Web::Request& request) {
    if (!request.form.empty() || !request.json.empty() || !request.file.empty()) return;
    // Each name is looked up on its own and by exact spelling, so a caller's own "Accept" stays
    // and only "Content-Type" is added.
    for (const char* name : {"Content-Type", "Accept"})
        if (std::none_of(request.headers.begin(), request.headers.end(), [&](const auto& header) { return header.first == name; }))
            request.headers.emplace_back(name, "application/json");
}

void Try(const Owner& owner, const Web::Request& request, const HttpUtil::Call& success, const HttpUtil::Call& failed, int left) {
    // A count of 0 or less fails at once, with nothing sent.
    if (left < 1) return failed("");
    Web::Send(owner, request, [=](const Web::Answer& answer) {
        if (answer.Good() && !answer.body.empty()) return success(answer.body);
        Log::Warning("HttpUtil: " + (answer.error.empty() ? std::string("an empty answer") : answer.error) + ", " + std::to_string(left - 1) + " tries left");
        // With 3 tries, `left` runs 3, 2, 1. A good answer with an empty body is not repeated: it
        // goes straight to `failed`.
        if (left > 1 && !answer.Good()) return Try(owner, request, success, failed, left - 1);
        failed(answer.error);
    });
}
}  // namespace

void HttpUtil::StartHttpReq(const Owner& owner, Web::Request request, Call success, Call failed, int loopCount, bool autoUploadLog) {
    AddHeaders(request);
    // One timer spans all tries: the 30 seconds run from before the first send and don't start
    // anew with a retry.
    const std::string report = autoUploadLog ? TimeUtils::GetInstance().AddOnceInterval(owner, [owner] { ReqUpLoading(owner); }, uploadTime) : "";
    // The timer is removed before the callback runs, and also when the caller gave no callback.
    const auto ending = [report](Call call) {
        return [report, call = std::move(call)](const std::string& text) {
            TimeUtils::GetInstance().RemoveInterval(report);
            if (call) call(text);
        };
    };
    Try(owner, request, ending(std::move(success)), ending(std::move(failed)), loopCount);
}
