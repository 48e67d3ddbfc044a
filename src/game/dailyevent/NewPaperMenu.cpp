/*
 * Fills the newspaper in three parts: the date, the headline with its picture and button, and the
 * paragraph about the day's guests. Entering and new data renew all three, while resuming renews
 * just the headline. A tap on the background makes the reward button jump and then goes through
 * TakeRewardAndExit, which also closes the paper when nothing is due.
 */
#include "game/dailyevent/NewPaperMenu.h"

#include "core/DateUtils.h"
#include "core/TextMarks.h"
#include "engine/Controls.h"
#include "game/guests/CustomLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/UITools.h"

void NewPaperMenu::InitData() {
    Need<Button>("BlackBG").OnClick(this, [this] {
        // The hold spans the jump, and the reward is asked for only after it.
        CommonAnimation::DoJumpAni(Need("Content/GetRewardBtn"), {Showing(), [this, work = Work()] { TakeRewardAndExit(); }});
    });
}
void NewPaperMenu::DoOnEntering(const Args&) {
    SetTime();
    SetDailyEvent();
    SetCustomEvent();
}
void NewPaperMenu::DoOnNewData() { DoOnEntering({}); }  // a new day, a new paper
void NewPaperMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    SetDailyEvent();
}

void NewPaperMenu::SetTime() {
    const GameDate now = DateUtils::GetNowTimeDateTime();
    // Pads to two digits and brings the dot along: 3 becomes ".03" and 11 becomes ".11".
    const auto twoDigits = [](int number) { return (number < 10 ? ".0" : ".") + std::to_string(number); };
    Need<Text>("Content/PaperTime/Time").SetText(std::to_string(now.year) + twoDigits(now.month) + twoDigits(now.day));
    Need<Text>("Content/PaperTime/WeekTime").SetText(DateUtils::GetWeekDayNowToString());
}

void NewPaperMenu::SetDailyEvent() {
    const DailyEventRef* event = Day().GetTodaysEvent();
    const GameObject& page = Need("Content/DailyRewardEvent");
    page.Need<Text>("Title").SetText(event ? event->title : "头条还空着");
    page.Need<Text>("Describe").SetText(event ? event->content : "编辑部的猫咪趴在稿纸上睡着了。点一下上面的相框，翻一张牌，今天的头条就有了。");
    page.Need("EventImg").SetActive(event != nullptr);
    if (event) ShowScene(page.Need("EventImg"), *event);
    // The reward is due once the event is drawn and not yet paid. With no event the button looks
    // the same as after payment.
    const bool due = event && Day().OpenDailyEvent();
    Need("Content/GetRewardBtn/BtnState_0").SetActive(due);
    Need("Content/GetRewardBtn/BtnState_1").SetActive(!due);
}

void NewPaperMenu::SetCustomEvent() {
    const CustomDailyEvent* event = Day().GetCustomDailyEvent();
    const CustomerMix& today = Day().today;
    const auto* guest = event ? CustomLoader::Find(event->mainCustomType) : nullptr;
    // The paragraph needs both kinds of guests, so it is hidden if either is not found. A known
    // guest also means that event is not null, which the lines below rely on.
    const bool known = guest && CustomLoader::Find(today.subCustom);
    Need("Content/CustomEvent").SetActive(known);
    if (!known) return;
    CommonUtils::SetSprite(Need<Image>("Content/CustomEvent/CustomerBG/Customer"), ResType::Customer, "C" + std::to_string(guest->resID) + "_Happy_2");
    Need<Text>("Content/CustomEvent/Describe")
        .SetText(CommonUtils::TurnCustomContent(CommonUtils::TurnContent(event->content, 1), today.subCustom, today.selectAtk, today.selectAtkVal));
}
