/*
 * Lets a player choose a reason, add some words and send both. A tap first plays the button's jump
 * and then runs its action; Report opens the upload page, and when that is done its callback hides
 * the menu. One lock, `aning`, spans the whole way, so neither button can start a second action
 * meanwhile.
 */
#include "game/collect/board/ProblemReport.h"

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "engine/Controls.h"
#include "game/collect/board/CGRecodingManager.h"
#include "ui/animation/CommonAnimation.h"

void CommonSelectReportMenu::InitData() {
    for (GameObject* reason : Need("Content/SelectToggleList").Children())
        reason->Need<Toggle>().onChange.Add(this, [this, reason](bool on) {
            // The toggle that goes off calls this as well; only the one that goes on may set the
            // reason.
            if (!on) return;
            CommonAnimation::DoJumpAni(*reason);
            typeDes = reason->Need<Text>("Word").GetText();
        });
    const auto onTap = [this](const char* name, void (CommonSelectReportMenu::*action)()) {
        Button& button = Need<Button>(name);
        button.RestWhile(aning, this);
        // The hold lives in the callback of the animation. Report takes a hold of its own before
        // this one is let go, so the lock has no gap between the jump and the upload.
        button.OnClick(this, [this, &button, action] { CommonAnimation::DoJumpAni(button.Object(), {this, [this, action, hold = aning.Take()] { (this->*action)(); }}); });
    };
    onTap("Content/CancleBtn", &CommonSelectReportMenu::DoHide);
    onTap("Content/ReportBtn", &CommonSelectReportMenu::Report);
    SetActive(false);
}
void CommonSelectReportMenu::DoShow() {
    DoOnShow();
    SetActive(true);
}
void CommonSelectReportMenu::DoHide() {
    DoOnHide();
    SetActive(false);
}
void CommonSelectReportMenu::Report() {
    PopUp<CommonUploadReportView>().QuickRecodingUp([this, hold = aning.Take()] { DoHide(); }, typeDes, Need<InputField>("Content/InputField").GetText());
}

void CommonUploadReportView::QuickRecodingUp(std::function<void()> completeCall, std::string questionType, std::string question) {
    // Both must be stored before QuickUp, as Upload reads them from the fields.
    questionType_ = std::move(questionType);
    question_ = std::move(question);
    QuickUp(std::move(completeCall), "");
}
std::string CommonUploadReportView::TitleOf(State state) const {
    // Indexed by the value of State, so the order here must follow that of the enum.
    constexpr const char* titles[] = {"上传日志", "上传日志", "游戏报告上传成功", "网络连接失败"};
    return titles[static_cast<std::size_t>(state)] + (" 玩家ID:" + Data<GamePlayerData>().GetPlayerID());
}
void CommonUploadReportView::Upload(const Owner& owner, const ReportCalls& calls) {
    CGRecodingManager::Instance().DoUploadFileToServer(questionType_, question_, owner, [progress = calls.progress](float part) {
        // A full bar is not passed on: the end is told by success or failed alone.
        if (part < 1) progress(part);
    }, calls.success, calls.failed);
}
