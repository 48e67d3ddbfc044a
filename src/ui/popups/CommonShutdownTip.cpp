/*
 * Counts down to a shutdown while a line of text runs across the banner. DoShow stores the time
 * and sets isShowing; from then on OnFrame moves the line each frame and calls Refresh about once
 * a second, which works out the time left and which parts show.
 */
#include "ui/popups/CommonShutdownTip.h"

#include <algorithm>
#include <string>

#include "core/DateUtils.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "lib/Log.h"

namespace {
constexpr float timespace = 1, speed = 90;  // seconds between two looks at the clock; units a second
}

void CommonShutdownTip::InitData() {
    Need<Button>("Content/Hide").OnClick(this, [this] { OnClickForceHide(); });
    DoHide();
}

std::int64_t CommonShutdownTip::Left() const { return shutDownTime - DateUtils::GetNowTimeUnix(); }

void CommonShutdownTip::DoShow(std::int64_t shutdownTime) {
    shutDownTime = shutdownTime;
    SetActive(true);
    if (Left() < 1) {
        Log::Info("Had Passed ShutDown Time");
        return DoHide();
    }
    isShowing = true;
    Refresh();
}
void CommonShutdownTip::DoHide() {
    isShowing = forceHide = false;
    SetActive(false);
}
void CommonShutdownTip::OnClickForceHide() {
    forceHide = true;
    Need("Content").SetActive(false);
}

void CommonShutdownTip::OnFrame() {
    if (!isShowing) return;
    RefreshTip();
    timer += Time::UnscaledDelta();
    if (timer >= timespace) Refresh();
}

void CommonShutdownTip::Refresh() {
    timer = 0;
    const std::int64_t left = Left();
    // A tap on Hide lowers the threshold from 300 to 60: with 200 seconds left the content stays
    // hidden, at 60 it comes back and the flag is cleared.
    const bool shown = left <= (forceHide ? ForceShowSecond : ShowSecond);
    if (shown) forceHide = false;
    Need("Content").SetActive(shown);
    Need("Content/Hide").SetActive(left >= ForceShowSecond);
    RefreshLeftTime(std::max<std::int64_t>(0, left));
}
void CommonShutdownTip::RefreshLeftTime(std::int64_t left) {
    // 125 gives 2 minutes and 5 seconds; below 60 the minutes are left out.
    const std::string minutes = left < 60 ? "" : std::to_string(left / 60) + "分";
    Need<Text>("Content/LeftTime/Text").SetText("剩余" + minutes + std::to_string(left % 60) + "秒");
}

// In from the right, out to the left, and again.
void CommonShutdownTip::RefreshTip() {
    GameObject& line = Need("Content/Tip/Viewport/Content");
    const float window = Need("Content/Tip/Viewport").Size().x, length = line.Need<Text>().PreferredSize().x;
    // The offset grows from 0 to window + length, so x runs from window to -length: with 400 and
    // 200 it goes from 400 to -200, then starts over.
    pos = pos > window + length ? 0 : pos + speed * Time::UnscaledDelta();
    line.SetAnchoredPosition({window - pos, line.AnchoredPosition().y});
}
