/*
 * Shows the nest, lets the player stroke the egg, and offers the bag to choose another.
 * CheckEggMode derives the state from the player's data and rebuilds the view; it runs on
 * entering, when the data changes, when the wait is over and after a refused stroke. The finger
 * only leaves a time in pressedAt_, from which OnFrame makes a stroke once it is held long enough;
 * Stroke fills the bar and DoneTouching asks the server. Replies reach the view through the data's
 * Changed signal, so the requests here need not redraw after a success.
 */
#include "game/eggs/EggSpawnMenu.h"

#include <algorithm>
#include <map>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/eggs/EggCatPoolLoader.h"
#include "game/eggs/HatchEggAnim.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/Fitting.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/animation/SpineUtils.h"
#include "ui/lists/PoolPage.h"
#include "ui/lists/SnapScroll.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *bubble = "Content/Bubble", *loveBar = "Content/Bar/loveSlider", *bag = "EggBag";
constexpr double stroke = 0.3;                     // seconds: longer than that
}  // namespace

std::string EggSpawnMenu::SkinOf(const std::string& eggId) {
    const std::vector<std::string> resource = MyStringUtil::Split(Table<AdvBonusLoader>().GetAdvBResID(eggId), '_');
    // The second part of the resource id picks the skin: "x_3" gives "egg_3_0". An id without one
    // gets the default skin.
    return resource.size() > 1 ? "egg_" + resource[1] + "_0" : "default";
}
SkeletonGraphic& EggSpawnMenu::Nest() const { return Need<SkeletonGraphic>("Content/EggNest"); }

void EggSpawnMenu::InitData() {
    auto& finger = Need<PointerTrigger>("Content/EggNest/TouchManager");
    finger.entries.push_back({PointerEvent::Kind::Down, {{this, [this](const PointerEvent&) { Press(); }}}});
    finger.entries.push_back({PointerEvent::Kind::Up, {{this, [this](const PointerEvent&) { Release(); }}}});
    Need<HatchEggAnim>("SuccessEffect").InitAnim();
    OnTap("OpenEggBag", [this] { OpenEggBag(); });
    Need<Button>(bubble).OnClick(this, [] {
        if (const Egg* egg = Data<EggPlayerData>().GetOnSpawningEgg()) SceneManager::GetInstance().PushUIPanel("EggSpawnResultBag", {egg->eggInfo->itemID});
    });
    const auto hide = [this](const char* button, const char* panel) { Need<Button>(button).OnClick(this, [this, panel] { Need(panel).SetActive(false); }); };
    hide("EggBag/BG", bag);
    hide("EggBag/Board/Close", bag);
    hide("Ensure/Content/No", "Ensure");
    Need<Button>("Ensure/Content/Ok").OnClick(this, [this] {
        Need("Ensure").SetActive(false);
        // FillCell has put the egg here before it opened this panel.
        ReqSpawnAnEgg(boxChoosenEgg);
    });
}

void EggSpawnMenu::DoOnEntering(const Args&) {
    for (const char* panel : {"Ensure", bag, "SuccessEffect"}) Need(panel).SetActive(false);
    // Negative means that no finger is down, or that its press has been used up.
    pressedAt_ = -1;
    Data<EggPlayerData>().Changed.Add(Showing(), [this] { CheckEggMode(); });
    // The signal reports only later changes, so the first view is made by hand.
    CheckEggMode();
}
void EggSpawnMenu::DoExitAnim(std::function<void()> onComplete) {
    ClearIdleAnim(true);
    UIBase::DoExitAnim(std::move(onComplete));
}

// --- the nest ---

void EggSpawnMenu::CheckEggMode() {
    const Egg* egg = Data<EggPlayerData>().GetOnSpawningEgg();
    state_ = !egg ? NestState::Empty : egg->WantsTouch() ? NestState::Due : NestState::Waiting;
    // pressedAt_ stays as it is: a finger that already rests on the egg when the wait ends starts
    // stroking without a new press.
    isadding = onAnim = false;
    loveSliderNum = 0;
    // No real time left is negative, so this makes the next ShowTimeLeft draw in any case.
    shownLeft_ = -1;
    // Must come before the new animation starts, because it clears the tracks and lets go of what
    // the old state had planned.
    ClearIdleAnim(true);
    Nest().startSkin = egg ? SkinOf(egg->eggInfo->itemID) : "default";
    Nest().Rebuild();
    Need("Content/Bar").SetActive(egg != nullptr);
    Need("Content/EmptyHint").SetActive(!egg);
    Need("Content/Bar/Slider").SetActive(state_ == NestState::Waiting);
    Need("Content/Bar/Hint").SetActive(state_ == NestState::Due);
    Need(loveBar).SetActive(false);
    if (state_ == NestState::Due) Nest().Play(0, "idle_4", true);
    else if (state_ == NestState::Waiting) ResetIdleAnim();
    else Nest().Play(0, "idle_1", false);
    if (egg) SetTouchCount(*egg);
    if (state_ == NestState::Waiting) ShowTimeLeft();
}
void EggSpawnMenu::SetTouchCount(const Egg& egg) const { Need<Text>("Content/Bar/TouchCount").SetText("抚摸" + std::to_string(egg.GetNeedTouchCountLeft()) + "次后可孵化"); }

void EggSpawnMenu::ShowTimeLeft() {
    // Needs an egg in the nest; the callers make sure by the Waiting state.
    const Egg& egg = *Data<EggPlayerData>().GetOnSpawningEgg();
    const std::int64_t left = std::max<std::int64_t>(0, egg.GetNextTouchTime() - DateUtils::GetNowTimeUnix());
    // Called each frame, but slider and text are touched only when the second has changed.
    if (std::exchange(shownLeft_, left) == left) return;
    Slider& slider = Need<Slider>("Content/Bar/Slider");
    slider.maximum = static_cast<float>(std::max(1, egg.eggInfo->intervalTime));
    slider.SetSilently(static_cast<float>(left));
    slider.Need<Text>("Time").SetText(MyStringUtil::GetTimeStringBySec(static_cast<int>(left)));
}

void EggSpawnMenu::OnFrame() {
    if (state_ == NestState::Waiting) {
        // The egg can be read without a check: Waiting implies one, and a change of the nest
        // raises Changed, which sets the state anew. CheckEggMode may make the state Due here, and
        // the lines below then act on it in the same frame.
        if (Data<EggPlayerData>().GetOnSpawningEgg()->WantsTouch()) CheckEggMode();
        else ShowTimeLeft();
    }
    // A press at 10.0 becomes a stroke after 10.3; a shorter one is left to Release, which takes
    // it for a tap.
    const bool holds = pressedAt_ >= 0 && Time::SinceStart() - pressedAt_ > stroke;
    if (holds && state_ == NestState::Due && !isadding) {
        isadding = true;
        Nest().Play(0, "touch", true);
        Need(loveBar).SetActive(true);
        Need(loveBar).SetLocalScale(1);
    }
    if (isadding) Stroke(Time::Delta());
    else if (loveSliderNum > 0) Stroke(-Time::Delta() / 2);
}

// --- how the egg passes its time ---

void EggSpawnMenu::ResetIdleAnim() {
    ClearIdleAnim(true);
    // The bubble appears only after this first animation has ended, since SetLoopIdle brings it
    // in.
    SpineUtils::PlayAnimWithComplateCall(&Nest(), idle_, 0, "idle_1", false, [this] { SetLoopIdle(); });
}
void EggSpawnMenu::SetLoopIdle() {
    constexpr float another = 5;
    // A tween that is still hiding the bubble would work against the one that shows it.
    Tweens::Kill(Need(bubble));
    Sequence(this).Append(Tween::Scale(Need(bubble), 1, 0.1f));
    Need<Button>(bubble).interactable = true;
    seq_BubbleShake = CommonAnimation::DoBtnShak(Need(bubble).Child(0), seq_BubbleShake);
    // Every 5 seconds idle_2 plays once, followed by idle_1 or idle_3 at random, which loops until
    // the next turn.
    TimeUtils::GetInstance().AddInterval(idle_, [this](int) {
        Nest().Play(0, "idle_2", false);
        Nest().Queue(0, Random::Range(0, 2) ? "idle_1" : "idle_3", true);
    }, {.time = another, .delay = -1});
}
void EggSpawnMenu::ClearIdleAnim(bool hideBubble) {
    // The interval and the ends of the idle and click animations are bound to idle_, so renewing
    // it drops them together. Otherwise an old callback could start the idle loop in another
    // state.
    idle_.Renew();
    CommonAnimation::StopBtnShak(seq_BubbleShake);
    Nest().ClearTracks();
    // A tap on the nest keeps the bubble, as the idle loop goes on right after.
    if (!hideBubble) return;
    // Locked at once, so that it can't be tapped while it shrinks.
    Need<Button>(bubble).interactable = false;
    Tweens::Kill(Need(bubble));
    Sequence(this).Append(Tween::Scale(Need(bubble), 0, 0.1f));
}

// --- the finger on it ---

void EggSpawnMenu::Press() { pressedAt_ = Time::SinceStart(); }
void EggSpawnMenu::Release() {
    // DoneTouching sets pressedAt_ back while the finger may still be down. Lifting it then is no
    // tap, and this is how the two are told apart.
    const bool isCounted = std::exchange(pressedAt_, -1) < 0;
    // Lifted before the bar was full: the egg goes back to asking, and OnFrame lets the bar fade.
    if (std::exchange(isadding, false)) Nest().Play(0, "idle_4", true);
    else if (!isCounted) OnClickNest();
}

void EggSpawnMenu::OnClickNest() {
    // A second tap during the click animation is ignored, and an egg that is due wants to be held,
    // not tapped.
    if (onAnim || state_ == NestState::Due) return;
    if (state_ == NestState::Empty) return OpenEggBag();
    onAnim = true;
    ClearIdleAnim(false);
    // Bound to idle_: if CheckEggMode runs meanwhile, this end never comes, which is why onAnim is
    // reset there too.
    SpineUtils::PlayAnimWithComplateCall(&Nest(), idle_, 0, "click", false, [this] {
        onAnim = false;
        SceneManager::ShowCommonLineTip("还不能抚摸哦，耐心等待吧~");
        SetLoopIdle();
    });
}

// So many seconds more, or fewer: a stroke that was broken off fades away slowly.
void EggSpawnMenu::Stroke(float seconds) {
    // Held at 0, so that fading ends exactly there and the test below can hide the bar.
    loveSliderNum = std::max(0.0f, loveSliderNum + seconds);
    Need<Slider>(loveBar).SetSilently(loveSliderNum / addLoveTime);
    if (loveSliderNum == 0) Need(loveBar).SetActive(false);
    if (loveSliderNum > addLoveTime) DoneTouching();
}

// The menu rests until the answer is there. A refused stroke can be repeated.
void EggSpawnMenu::DoneTouching() {
    isadding = false;
    loveSliderNum = 0;
    // Uses up the press, so the finger that is still down neither starts another stroke nor counts
    // as a tap when lifted.
    pressedAt_ = -1;
    CommonAnimation::DOJumpAndHideAni(Need(loveBar));
    ClearIdleAnim(true);
    // Bound to Showing() and not to idle_, because a CheckEggMode during the animation would renew
    // idle_ and the request would never be sent.
    SpineUtils::PlayAnimWithComplateCall(&Nest(), Showing(), 0, "shy", false, [this, work = Work()] {
        std::map<int, RewardItem> coming;          // for each cat that may hatch: with the reply it lives here
        // Worked out before the request, because after the last stroke the nest is empty and no
        // longer tells which egg it was.
        for (const int cat : Table<EggCatPoolLoader>().GetEggSpawnResult(Data<EggPlayerData>().GetOnSpawningEgg()->eggInfo->itemID))
            coming.emplace(cat, Fitting({RewardItem(RewardType::CatPiece, std::to_string(cat), 0)}, Holder::Player()).front());
        Data<EggPlayerData>().Req_TouchEgg({Showing(), [this, work, coming](const Json& reply) {
            // Nothing to do for a stroke that wasn't the last: Changed has the view rebuilt with
            // the new wait.
            if (reply["isFinish"].i32() != 1) return;
            const int cat = reply["result"]["catId"].i32();
            // The cat must be in the egg's pool as loaded here, because at() throws for any other.
            Need<HatchEggAnim>("SuccessEffect").StartAnim(reply["result"]["eggId"].str(), cat, coming.at(cat));
        }}, {Showing(), [this, work](const Json&) { CheckEggMode(); }});
    });
}

// --- the bag ---

void EggSpawnMenu::OpenEggBag() {
    // Kept in a member because the pages read it again by index when they are filled.
    allSingleEgg = Data<EggPlayerData>().AllInBag();
    // Rounds up, so a last page that isn't full counts too: if a page held 9, 10 eggs would need 2
    // pages. No eggs give 0 pages and the hint for an empty bag.
    const int count = (static_cast<int>(allSingleEgg.size()) + PoolPage::most - 1) / PoolPage::most;
    const GameObject& board = Need("EggBag/Board");
    Need(bag).SetActive(true);
    board.Need("Empty").SetActive(count == 0);
    for (const char* part : {"ScrollView/Viewport", "PageTips"}) board.Need(part).SetActive(count > 0);
    auto& scroll = board.Need<ScrollPagesUtil>("ScrollView");
    scroll.Show(count, Showing(), [this](GameObject& page, int index) {
        page.Need<PoolPage>().FitAll(static_cast<int>(allSingleEgg.size()));
        for (int i = 0; i < page.ChildCount(); ++i) {
            // The place in the whole list: with 9 to a page, cell 2 of page 1 shows egg 11,
            // counted from 0. Cells past the end are hidden.
            const auto place = static_cast<std::size_t>(index * PoolPage::most + i);
            page.Child(i).SetActive(place < allSingleEgg.size());
            if (place < allSingleEgg.size()) FillCell(page.Child(i), allSingleEgg[place]);
        }
    }, &board.Need<Text>("PageTips"));
    scroll.InitSwitchPageButton(false, board.Need<Button>("Left"), board.Need<Button>("Right"));
    CommonAnimation::DoShowEx(Need("EggBag/Board"));
}
void EggSpawnMenu::FillCell(GameObject& cell, const ModifiedEgg& egg) {
    // Read without a check, as AllInBag lists only eggs whose kind is in the table.
    const Item& info = *Table<AdvBonusLoader>().GetItem(egg.eggId);
    cell.Need<Image>("Item").SetSprite(ItemPictures::GetAdvBonusSpriteById(egg.eggId));
    cell.Need<Text>("Name").SetText(info.name);
    CommonUtils::SetSprite(cell.Need<Image>("Level"), ResType::Level_Left, static_cast<int>(info.level));
    cell.Need<Text>("Text").SetText("抚摸" + std::to_string(egg.GetNeedTouchTimes()) + "次孵化");
    // The handler keeps its own copy of the egg, since the list is replaced each time the bag
    // opens.
    cell.Need<Button>().OnClick(this, [this, egg] {
        boxChoosenEgg = egg;
        // An occupied nest asks first, because the egg in it would have to make room.
        if (Data<EggPlayerData>().GetOnSpawningEgg()) Need("Ensure").SetActive(true);
        else ReqSpawnAnEgg(egg);
    });
}
void EggSpawnMenu::ReqSpawnAnEgg(const ModifiedEgg& egg) {
    Need(bag).SetActive(false);
    // Both callbacks are empty on purpose: they only hold Work() until the reply. The new egg
    // appears through Changed, and the player data itself tells why one was refused.
    Data<EggPlayerData>().ReqSpawnAnEgg(egg, {Showing(), [work = Work()](const Json&) {}}, {Showing(), [work = Work()](const Json&) {}});
}
