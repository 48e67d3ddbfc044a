/*
 * Links a page with the view it hosts. The page loads the view when it first gets an activity and
 * keeps it, then passes on each call; the base view refreshes its texts before its own hooks run.
 * A mask can cover the page until the activity starts.
 */
#include "game/activity/centre/ActivityHostPages.h"

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "game/items/ItemPlayerData.h"

void BaseActivityView::InitData(BaseActivityPageType& host) {
    host_ = &host;
    _InitData();
}
void BaseActivityView::DoInitInfo() {
    _UpdateText();
    _DoInitInfo();
}
void BaseActivityView::DoShow() {
    // Bound to the host's time on screen, so a hidden view does not go on following the bag.
    Data<ItemPlayerData>().ModifySuccess.Add(host_->Showing(), [this] { _UpdateText(); });
    _DoShow();
}
void BaseActivityView::UpdateInfo() {
    _UpdateText();
    _UpdateInfo();
}

void ActivityHostPage::_DoInitInfo() {
    if (!view_) {
        GameObject* node = Templates::Instantiate(GetActivityData().View(), Find("Content") ? Find("Content") : &Object());
        view_ = node ? node->Get<BaseActivityView>() : nullptr;
        if (!view_) return;
        // Put first among its siblings, so what is already in that node comes after it.
        node->SetAsFirstSibling();
        view_->InitData(*this);
    }
    view_->DoInitInfo();
}
void ActivityHostPage::_DoShow() {
    if (view_) view_->DoShow();
    if (auto* mask = Find<ActivityOpeningMask>("Mask")) mask->Show(*this);
}
void ActivityHostPage::_UpdateInfo() {
    if (view_) view_->UpdateInfo();
}

void ActivityOpeningMask::Show(const BaseActivityPageType& page) {
    const std::int64_t start = page.GetActivityData().activityStartTime;
    // A start of 0 means no mask. At the very second of the start it still covers, and goes a
    // second later.
    const auto follow = [this, start] { SetActive(start != 0 && start >= DateUtils::GetNowTimeUnix()); };
    const GameDate date = DateUtils::UnixToDataTime(start);
    // Takes five characters from place 11, where "YYYY-MM-DD HH:MM:SS" has its hours and minutes.
    const std::string clock = DateUtils::getFormatTime(start).substr(11, 5);
    Need<Text>("text").SetText(std::to_string(date.month) + "月" + std::to_string(date.day) + "日 " + clock + " 开放活动哦~");
    // Set at once, so the mask is right before the timer first runs.
    follow();
    TimeUtils::GetInstance().AddInterval(page.Showing(), [follow](int) { follow(); }, {.time = 1});
}
