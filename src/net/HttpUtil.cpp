#include "net/HttpUtil.h"

#include "lib/Log.h"

void HttpUtil::StartHttpReq(const Owner& owner, Web::Request request, Call success, Call failed, int loopCount) {
    if (loopCount < 1) {
        if (failed) failed("");
        return;
    }
    Web::Send(owner, request, [=](const Web::Answer& answer) {
        if (answer.Good() && !answer.body.empty()) {
            if (success) success(answer.body);
            return;
        }
        Log::Warning("HttpUtil: " + (answer.error.empty() ? std::string("an empty answer") : answer.error) + ", " + std::to_string(loopCount - 1) + " tries left");
        if (loopCount > 1 && !answer.Good()) return StartHttpReq(owner, request, success, failed, loopCount - 1);
        if (failed) failed(answer.error);
    });
}
