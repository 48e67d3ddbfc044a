/*
 * Shows when maintenance ends and counts down to it. DoShow keeps the server's time together with
 * the local running time, and Now adds what has passed since, so the device's own clock plays no
 * part. Refresh rewrites the texts from this on each frame. The second button leads back to the
 * update check once the end is reached.
 */
#include "game/hotfix/OfflineAnnouncementMenu.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/start/UIStart.h"
#include "sdk/GameSDKManager.h"
#include "ui/animation/CommonAnimation.h"

namespace {
bool onceCheck = false;  // it has been shown in this run

// An end of 0 isn't known yet.
std::string EndText(std::int64_t now, std::int64_t end) {
    if (end == 0) return "还没有定下来";
    const GameDate date = DateUtils::UnixToDataTime(end);
    // Tomorrow is found by moving now on by a day: at 22:00 on the 3rd, an end at 2:00 on the 4th
    // falls on the same day as 22:00 on the 4th.
    const std::string day = DateUtils::isSameDay(now, end)                    ? "今天"
                            : DateUtils::isSameDay(now + DateUtils::Day, end) ? "明天"
                                                                              : std::to_string(date.month) + "月" + std::to_string(date.day) + "日";
    return day + " " + std::to_string(date.hour) + " 点 " + std::to_string(date.minute) + " 分";
}

std::string LeftText(std::int64_t now, std::int64_t end) {
    if (end == 0) return "（请过一会儿再来看看）";
    const std::int64_t left = end - now;
    if (left <= 0) return "（维护已结束，请点击尝试连接）";
    const std::int64_t minutes = left / 60 % 60;
    // Seconds are shown only while the minutes are 0: 5400 left gives 1 hour 30 minutes, 3605
    // gives 1 hour 5 seconds, and 45 gives 0 hours 45 seconds.
    return "（剩余 " + std::to_string(left / 3600) + "小时 " + (minutes ? std::to_string(minutes) + "分）" : std::to_string(left % 60) + "秒）");
}
}  // namespace

void OfflineAnnouncementMenu::InitData(UIStart& uIStart) {
    uIStart_ = &uIStart;
    Need<Button>("Content/Btn_1").OnClick(this, [] { GameSDKManager::GoQQGroup(); });
    Need<Button>("Content/Btn_2").OnClick(this, [this] { OnClickBtn_2(); });
    SetActive(false);
}

void OfflineAnnouncementMenu::DoShow(std::int64_t endTime, std::int64_t nowTime) {
    startTime_ = nowTime;
    endTime_ = endTime;
    enterTime = Time::SinceStart();
    SetActive(true);
    Refresh();
    Need("Content").SetLocalScale(1);  // it may just be coming
    CommonAnimation::DoShow(Need("Content"), {this, [] {
        // The first showing passes silently; a later one in the same run says that the time was
        // changed. The flag lies outside the class, so a new menu object doesn't reset it.
        if (std::exchange(onceCheck, true)) SceneManager::GetInstance().ShowCommonLineTip("维护时间已调整~请耐心等待哦~");
    }});
}

std::int64_t OfflineAnnouncementMenu::Now() const { return startTime_ + static_cast<std::int64_t>(Time::SinceStart() - enterTime); }

void OfflineAnnouncementMenu::Refresh() {
    for (const char* label : {"Content/Tip/Time_1", "Content/Tip/Time_2"}) Need<Text>(label).SetText(EndText(Now(), endTime_));
    Need<Text>("Content/Tip/LeftTime").SetText(LeftText(Now(), endTime_));
}

void OfflineAnnouncementMenu::OnClickBtn_2() {
    // An unknown end is 0 and so doesn't hold the player back: the check is simply made again.
    if (Now() < endTime_) return SceneManager::GetInstance().ShowCommonLineTip("维护还没结束哦~请耐心等待哦~");
    SetActive(false);
    uIStart_->DoRecheckHotFix();
}
