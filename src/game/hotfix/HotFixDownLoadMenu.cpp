/*
 * Shows a patch in two states of one panel. DoShowTip_1 offers the download and keeps the
 * callback, which a press of the button runs once its jump is over. DoShowTip_2 is then called
 * again and again with the progress, and swaps the offer for a bar. The state in curState also
 * decides which loop the cat returns to after a tap.
 */
#include "game/hotfix/HotFixDownLoadMenu.h"

#include <cstdio>

#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Text.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/UITools.h"

namespace {
std::string TwoDecimals(float number, const char* unit) {
    char text[48];
    std::snprintf(text, sizeof text, "%.2f %s", static_cast<double>(number), unit);
    return text;
}
}  // namespace

void HotFixDownLoadMenu::InitData(UIStart&) {
    Need<Button>("Content/Btn").OnClick(this, [this] { OnClickBtn(); });
    Need<Button>("Content/AniSpine").OnClick(this, [this] { OnClickSpine(); });
    DoHide();
}

void HotFixDownLoadMenu::DoShowTip_1(const std::string& version, const std::string& patchSet, const std::string& notes, float megabytes,
                                     std::function<void()> doneCall) {
    curState = 0;
    doneCall_ = std::move(doneCall);
    SetActive(true);
    Need<Text>("Content/SetWord/Tip_1").SetText(version);
    Need<Text>("Content/SetWord/Tip_2").SetText(patchSet);
    CommonUtils::SetScrollText(Need<ScrollView>("Content/SetWord/Word"), notes);
    Need<Text>("Content/Tip_1/Word").SetText("更新包大小为 " + TwoDecimals(megabytes, "M") + "，现在开始下载吗？");
    Need("Content/Tip_1").SetActive(true);
    Need("Content/Tip_2").SetActive(false);
    Need("Content/Btn").SetActive(true);
    Need<SkeletonGraphic>("Content/AniSpine").Play(0, "Start", true);
    // Presses are ignored until the panel has come in, as OnClickBtn returns while this is set.
    aning = true;
    CommonAnimation::DoShow(Need("Content"), {this, [this] { aning = false; }});
}

void HotFixDownLoadMenu::DoShowTip_2(float part, float speed) {
    // Only the first progress call after an offer changes the animation; starting it on each call
    // would keep throwing it back to its first frame.
    if (std::exchange(curState, 1) == 0) Need<SkeletonGraphic>("Content/AniSpine").Play(0, "Play", true);
    Need("Content/Btn").SetActive(false);
    Need("Content/Tip_1").SetActive(false);
    Need("Content/Tip_2").SetActive(true);
    // From 1024 on the unit changes: 1536 is shown as 1.50 M/s, 800 as 800.00 kb/s.
    const std::string pace = speed >= 1024 ? TwoDecimals(speed / 1024, "M/s") : TwoDecimals(speed, "kb/s");
    Need<Text>("Content/Tip_2/Word").SetText("更新包下载中,  进度 " + std::to_string(static_cast<int>(part * 100)) + "%（" + pace + "）");
    Need<Slider>("Content/Tip_2/Slider").SetSilently(part);
}

void HotFixDownLoadMenu::OnClickBtn() {
    if (std::exchange(aning, true)) return;  // and stays so: the download begins once
    CommonAnimation::DoJumpAni(Need("Content/Btn"), {this, [this] { doneCall_(); }});
}

void HotFixDownLoadMenu::OnClickSpine() {
    auto& cat = Need<SkeletonGraphic>("Content/AniSpine");
    cat.Play(0, "Tap", false);
    // The tap plays once, so a loop has to be queued behind it.
    cat.Queue(0, curState ? "Play" : "Start", true);
}
