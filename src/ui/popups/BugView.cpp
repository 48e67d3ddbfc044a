/*
 * Sends a report and shows how it goes, as a page with four states. ShowPage and QuickUp both
 * start with Open, which forgets the report before; the first then waits for a tap, the second
 * uploads at once. The upload answers through ReportCalls, which move the state on, and HidePage
 * hands control back to whoever opened the page.
 */
#include "ui/popups/BugView.h"

#include <utility>

#include "engine/Controls.h"

namespace {
// Titles and contents are both indexed by State's number, so a new state needs an entry in each,
// in the same order.
constexpr const char* titles[] = {"游戏出现异常？", "游戏出现异常？", "游戏报告上传成功", "网络连接失败"};
constexpr const char* contents[] = {"游戏过程中出现任何异常，\n都可以点击下方的“上传报告”，向我们反馈哦！", "数据上传中，请勿关闭游戏  ",
                                    "我们已经受到您的报告啦~\n游戏错误异常会尽快更新修复的，谢谢！",
                                    "网络连接异常，报告上传失败，\n请尝试重新连接网络后，再次点击“上传报告”"};
}  // namespace

void BugView::InitData() {
    Need<Button>("View/UpBtn").OnClick(this, [this] { ReqUpLoading(); });
    for (const char* button : {"View/DoneBtn", "QuitBtn"}) Need<Button>(button).OnClick(this, [this] { HidePage(); });
    SetActive(false);
}

void BugView::Open(std::function<void()> onClose) {
    completeCall = std::move(onClose);
    upload_.Renew();
    fileName.clear();
    SetActive(true);
}
void BugView::ShowPage(std::function<void()> onClose) {
    Log::Info("BugView::ShowPage");
    Open(std::move(onClose));
    SetState(State::Ready);
}
void BugView::QuickUp(std::function<void()> onClose, std::string type) {
    Log::Info("BugView::QuickUp");
    Open(std::move(onClose));
    reportType = std::move(type);
    ReqUpLoading();
}
// The callback is taken out before it runs, so it runs once, and it may open this page again with
// another callback without losing that one.
void BugView::HidePage() {
    SetActive(false);
    if (const auto call = std::exchange(completeCall, nullptr)) call();
}

// Also the retry after a failure. The file name survives from the attempt before, so the same
// report can be posted again; Open is what clears it.
void BugView::ReqUpLoading() {
    upload_.Renew();
    SetState(State::Uploading);
    ReportCalls calls;
    calls.progress = [this](float part) { SetProgress(part); };
    calls.success = [this] { SetState(State::Sent); };
    calls.failed = [this](const std::string& error) {
        Log::Warning("BugView::OnPostFailed, 上传失败 回调 ,exception = " + error);
        SetState(State::Failed);
    };
    calls.named = [this](const std::string& file) { fileName = file; };
    if (StatusMonitor::PostAgain(upload_, calls, fileName)) return;  // it holds the histories, which a new one wouldn't
    Upload(upload_, calls);
}
void BugView::Upload(const Owner& owner, const ReportCalls& calls) {
    if (!StatusMonitor::GenerateThenPostAbandonedReport(owner, calls, true, reportType)) SetState(State::Failed);  // else there is no way out
}
std::string BugView::TitleOf(State state) const { return titles[static_cast<std::size_t>(state)]; }

// While it uploads, the start and done buttons are hidden and the quit button is dead, so the page
// can't be left until Sent or Failed comes.
void BugView::SetState(State state) {
    const auto index = static_cast<std::size_t>(state);
    const bool uploading = state == State::Uploading, sent = state == State::Sent;
    Need<Text>("View/Title").SetText(TitleOf(state));
    Need<Text>("View/Content").SetText(contents[index] + ("\n" + fileName));
    Need("View/Slider").SetActive(uploading);
    Need("View/DoneBtn").SetActive(sent);
    Need("View/UpBtn").SetActive(!uploading && !sent);
    Need<Button>("QuitBtn").interactable = !uploading;
    // Has to follow the content's text above, which it replaces by one with the percentage.
    if (uploading) SetProgress(0);
}
void BugView::SetProgress(float part) {
    // Cut off, not rounded: 0.999 shows 99%, and 100% needs a full 1.
    const std::string percent = std::to_string(static_cast<int>(part * 100));
    Need<Text>("View/Content").SetText(contents[1] + ("(" + percent + "%)\n" + fileName));
    Need<Slider>("View/Slider").Set(part);
}
