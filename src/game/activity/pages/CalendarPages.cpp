/*
 * Shows a sign-in calendar of seven days, with make-up for missed ones, on a page for new players
 * and one for those who return. CalendarPage draws the week and handles the taps; for the current
 * day, the signed days, the rewards and the requests it asks the derived page, which knows where
 * the data is kept. Replies lead back to the drawing: a sign-in runs the page's whole update, a
 * make-up only redraws the week that is open. Days are counted from 1.
 */
#include "game/activity/pages/CalendarPages.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TextTools.h"
#include "engine/Controls.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/Fitting.h"
#include "game/newguide/NewGuidePlayerData.h"
#include "game/store/RewardCells.h"
#include "sdk/GameSDKManager.h"
#include "ui/popups/CommonMSGBox.h"

namespace { constexpr int week = 7; }

void CalendarPage::_InitData() {
    OnTap("SignIn", [this] {
        SignIn([this, work = Work()](const Json&) {
            _UpdateInfo();
            UpdateTab();
        });
    });
}
void CalendarPage::SetSignBtn() const { Need("SignIn").SetActive(!IsSigned(Today())); }

void CalendarPage::ShowWeek(int firstDay) {
    // Kept for Supplement, whose reply comes later and has to redraw the same week.
    firstDay_ = firstDay;
    // The layout must hold at least seven slots, in the order of the days.
    const std::vector<GameObject*> slots = Need("DayRwd").Children();
    for (int i = 0; i < week; ++i) {
        const int day = firstDay + i;
        const GameObject& slot = *slots[i];
        // At most one of the three marks shows. If today is day 3 and only day 1 is signed, day 1
        // is signed, day 2 can be made up, day 3 is today's, and day 4 has no mark.
        const bool isMissed = day < Today() && !IsSigned(day);
        slot.Need("Signed").SetActive(day <= Today() && IsSigned(day));
        slot.Need("GoSupplement").SetActive(isMissed);
        slot.Need("Today").SetActive(day == Today() && !IsSigned(day));
        slot.Need<Button>("GoSupplement").OnClick(this, [this, day] { Supplement(day); });
        slot.Need<Text>("Day").SetText("第" + std::to_string(day) + "天");
        slot.Need<Text>("GoSupplement/Text").SetText("补签第" + std::to_string(day) + "天");
        ShowRewards(slot.Need("Rewards"), Rewards(day));
    }
}
void CalendarPage::Supplement(int day) {
    SceneManager::ShowCommonMSGBox("补签确认", "观看广告以补签第" + std::to_string(day) + "天，是否确认", BaseCommonMSGType(Showing(), [this, day] {
        GameSDKManager::GetInstance().ReqPlayADS(AdsEnterKind::ReSign, Showing(), [this, day](const Json& watched) {
            // A result of 0 ends it here, so the day is only requested after an advert that
            // counted.
            if (watched["result"].i32() == 0) return;
            MakeUp(day, [this, work = Work()](const Json&) {
                // Not _UpdateInfo, which on the page with two weeks would jump to the current one
                // and away from the day just made up.
                ShowWeek(firstDay_);
                UpdateTab();
            });
        }, true);
    }));
}

// --- new players ---

namespace {
NewGuidePlayerData& Guide() { return Data<NewGuidePlayerData>(); }
}  // namespace

void ActivityPageType_8::_InitData() {
    // The base wires the SignIn button, so without this call it would do nothing.
    CalendarPage::_InitData();
    // From week 1 this gives 2, and from week 2 it gives 1.
    OnTap("SwitchWeek", [this] { SwitchWeek(onShowWeek % 2 + 1); });
}
// The last day of a week turns the calendar as soon as it is signed.
void ActivityPageType_8::_UpdateInfo() {
    // Day 7 counts as 6 until it is signed, and 6 / 7 + 1 is week 1; once signed, 7 / 7 + 1 is
    // week 2. Day 14 when signed would give 3, which the clamp brings back to 2.
    const int day = Today() - (IsSigned(Today()) ? 0 : 1);
    SwitchWeek(std::clamp(day / week + 1, 1, 2));
    SetSignBtn();
    Need<Text>("TimeTip/Text").SetText(Guide().GetLeftSignDay());
}
void ActivityPageType_8::SwitchWeek(int shown) {
    onShowWeek = shown;
    Need<Text>("SwitchWeek/Text").SetText(shown == 1 ? "查看第二周" : "查看第一周");
    Need<Text>("WeekTip/Text").SetText(shown == 1 ? "第一周" : "第二周");
    // Week 1 starts at day 1, week 2 at day 8.
    ShowWeek((shown - 1) * week + 1);
}
int ActivityPageType_8::Today() const { return Guide().GetCurrSignDay(); }
bool ActivityPageType_8::IsSigned(int day) const { return Guide().IsDaySigned(day); }
std::vector<RewardItem> ActivityPageType_8::Rewards(int day) const {
    const std::vector<RewardItem> rewards = Table<NewGuideLoader>().GetSignRwd_Day(day);
    // A signed day shows the table's list unchanged, so it doesn't vary with the cats unlocked
    // since. Other days are passed through AsTheyCome with the cats unlocked now.
    return IsSigned(day) ? rewards : PlayerCatsData::AsTheyCome(rewards, Data<PlayerCatsData>().GetUnlockedCatList());
}
void ActivityPageType_8::SignIn(ReplyCall done) { Guide().Req_SignIn(Showing(), std::move(done)); }
void ActivityPageType_8::MakeUp(int day, ReplyCall done) { Guide().Req_Supplement(day, Showing(), std::move(done)); }

// --- those who were away ---

namespace {
const ActivityReturnServerData* Return() { return Data<ActivityPlayerData>().GetActivityReturnServerData(); }
}  // namespace

void ActivityPageType_12::_UpdateInfo() {
    // Today and IsSigned use the data without a test, so this check has to come before ShowWeek
    // and SetSignBtn.
    if (!Return()) return;
    ShowWeek(1);
    SetSignBtn();
    Need<Text>("TimeTip/Text").SetText(MyStringUtil::TimeSpanToString(Return()->GetLeftOpenTimeSpan()));
}
int ActivityPageType_12::Today() const { return Return()->curSignDay; }
bool ActivityPageType_12::IsSigned(int day) const { return Return()->IsSignDay(day); }
std::vector<RewardItem> ActivityPageType_12::Rewards(int day) const {
    const auto* rewards = Table<ActivityLoader>().returnActivityData->GetRewardListWithDay(day);
    // A day without an entry in the table gets an empty list, and its slot is drawn without
    // rewards.
    if (!rewards) return {};
    return IsSigned(day) ? *rewards : Fitting(*rewards, Holder::Player());
}
void ActivityPageType_12::SignIn(ReplyCall done) { Data<ActivityPlayerData>().ReqReturnBackSign({Showing(), std::move(done)}); }
void ActivityPageType_12::MakeUp(int day, ReplyCall done) { Data<ActivityPlayerData>().ReqReturnBackRetroactive(day, {Showing(), std::move(done)}); }
