/*
 * Shows what the rich cat gives, how many visits are left and how long the next advert has to
 * wait. The advert button and the ticket button both end in Claim, which sends the request and
 * calls Refresh when it succeeds. Counts and times are read afresh from MiniGamePlayerData, so
 * this menu keeps nothing but the resting places of its two buttons. Those stay hidden until the
 * entering animation is over and then slide in.
 */
#include "game/minigame/RichCatMenu.h"

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/ItemPlayerData.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "sdk/GameSDKManager.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/TimeRemain.h"

namespace {
constexpr const char *right = "Content/Right", *skip = "Content/Skip", *wait = "Content/Board/Bubble";
constexpr int offer = 1;                               // the only one of its two that is shown
const RichCatEventRef& Rules() { return Table<MiniGameLoader>().richCatEventRef(); }
// Also shows the tip, so it belongs in an answer to a tap, not in a silent check such as Refresh.
bool IsOverForToday() {
    const bool isOver = !Data<MiniGamePlayerData>().RichCatLeftTimes();
    if (isOver) SceneManager::ShowCommonLineTip("今日领取次数已达上限,明天再来吧~");
    return isOver;
}
}  // namespace

void RichCatMenu::InitData() {
    // Noted once, before DoBtnIn first moves the buttons. Read later, a place could be caught in
    // the middle of a slide, and the buttons would drift.
    rightPos_ = Need(right).AnchoredPosition();
    skipPos_ = Need(skip).AnchoredPosition();
    OnTap(right, [this] { OnSelectRight(); });
    OnTap(skip, [this] { OnSelectSkip(); });
    Need<TimeRemain>("Content/Board/Bubble/LeftTime").OnTimeOver = [this] { Need(wait).SetActive(false); };
}
void RichCatMenu::DoOnEntering(const Args&) {
    for (const char* button : {right, skip}) Need(button).SetActive(false);
    const auto cards = Need("Content/Board/Rewards").Children();
    for (std::size_t i = 0; i < cards.size(); ++i) {
        // Cards without a reward are hidden: with four cards and three rewards the fourth goes.
        // Rewards beyond the last card aren't shown.
        cards[i]->SetActive(i < Rules().rightRwd.size());
        if (i < Rules().rightRwd.size()) Rules().rightRwd[i].ShowOn(*cards[i]);
    }
    Refresh();
}
void RichCatMenu::DoEnteringAnimation(std::function<void()> onComplete) {
    // The slide is put in front of the caller's own callback, which may be empty.
    UIBase::DoEnteringAnimation([this, onComplete = std::move(onComplete)] {
        DoBtnIn();
        if (onComplete) onComplete();
    });
}
void RichCatMenu::DoBtnIn() {
    constexpr Vec2 outside{300, 0};
    constexpr float time = 0.15f;
    for (const auto& [path, place] : {std::pair{right, rightPos_}, {skip, skipPos_}}) {
        GameObject& button = Need(path);
        button.SetActive(true);
        // Each button starts 300 to the right of its resting place, so a repeated entry begins
        // from the same spot.
        button.SetAnchoredPosition(place + outside);
        Sequence(Showing()).Append(Tween::Move(button, place, time));
    }
}

void RichCatMenu::Refresh() {
    Need<Text>("Content/LeftCountBoard/Count").SetText(std::to_string(Data<MiniGamePlayerData>().richCatEventCount) + "/" + std::to_string(Rules().maxCount));
    const std::int64_t left = Data<MiniGamePlayerData>().GetLeftCD_RichCat();
    Need(wait).SetActive(left > 0);
    // The clock takes the moment at which it ends, not a length: at 1000 with 200 left it gets
    // 1200.
    if (left > 0) Need<TimeRemain>("Content/Board/Bubble/LeftTime").SetRemain(DateUtils::GetNowTimeUnix() + left);
}
void RichCatMenu::Claim(int times, bool isSkip) {
    Data<MiniGamePlayerData>().ReqRichCatEvent(offer, times, isSkip, Showing(), [this, work = Work()](const Json&) { Refresh(); });
}

void RichCatMenu::OnSelectRight() {
    if (IsOverForToday()) return;
    // Count and wait are checked before the advert, so nobody watches one that can't be claimed
    // for these reasons.
    if (const std::int64_t left = Data<MiniGamePlayerData>().GetLeftCD_RichCat(); left > 0) return SceneManager::ShowCommonLineTip("稍等一下才可以继续观看广告喔~剩余" + std::to_string(left) + "秒");
    GameSDKManager::GetInstance().ReqPlayADS(AdsEnterKind::MiniItem, Showing(), [this, work = Work()](const Json& result) {
        // One visit per advert, and as isSkip is false its success begins the next wait. A result
        // of 0 claims nothing.
        if (result["result"].i32() != 0) Claim(1, false);
    }, false);
}
void RichCatMenu::OnSelectSkip() {
    if (IsOverForToday()) return;                  // nobody buys tickets for that
    const RewardItem ticket(RewardType::Item, Const::SkipAdTicketId, 1);
    // The wait isn't asked about here, since tickets go around it. Without a single ticket the
    // player is led to the ticket menu and has to tap again afterwards.
    if (!Data<ItemPlayerData>().IsHaveItem(ticket.rewardItemID)) return void(SceneManager::GetInstance().PushUIPanel(UIConstant::UI_GetAdTicketMenu));
    // The number chosen comes back as `times` and is used for the visits and for the tickets
    // alike.
    PopUp<CommonBuyItem>().ShowMultiBuy(BuyItemOffer(Rules().rightRwd.front(), ticket), Data<MiniGamePlayerData>().richCatEventCount, Showing(), {[this](int times) { Claim(times, true); }});
}
