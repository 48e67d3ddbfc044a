/*
 * Adds a time limit to the waiting overlay. The limit starts when the picture appears, so the
 * whole wait is waitTime plus SessionTimes::reply. DoHide cancels it; if it runs out, OnOutTime
 * swaps the overlay for an error menu whose button sends a report and logs in again.
 */
#include "ui/popups/UpLoadingMenu.h"

#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "diag/StatusMonitor.h"
#include "net/SessionTimes.h"
#include "ui/popups/CommonErrorMenu.h"

void UpLoadingMenu::ShowContent() {
    WaitingMenu::ShowContent();
    showingBugTimeKey =
        TimeUtils::GetInstance().AddOnceInterval(this, [this] { OnOutTime(); }, SessionTimes::reply, {.isIgnoreOffLine = true, .isIgnoreTimeScale = true});
}
void UpLoadingMenu::DoHide() {
    TimeUtils::GetInstance().RemoveInterval(showingBugTimeKey);
    WaitingMenu::DoHide();
}

void UpLoadingMenu::OnOutTime() {
    DoHide();
    CommonErrorMenu::View view;
    view.title = "哎呀，网络出现异常~";
    view.content = "网络通讯异常~\n需要重新进入游戏哦~";
    view.button = "重新登录!";
    view.connectCall = DoOnOutTime;
    PopUp<CommonErrorMenu>().DoShow(view);
}
void UpLoadingMenu::DoOnOutTime() {
    StatusMonitor::GenerateThenPostAbandonedReport(&GameManager::GetInstance(), {}, true, "");
    GameManager::GetInstance().Relogin();
}
