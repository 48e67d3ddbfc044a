/*
 * Plays the steps from StorePlayerData one after another, then lets the player collect. Entering
 * lays out the cards of all steps at scale zero; once the menu is in, ShowStep animates one step
 * and its sequence calls the next. Running out of steps and skipping both end in OnAnimDone, which
 * swaps the skip button for the receive button. step_ must name the current step before SetTarge
 * or SetBar runs, because SetBar reads it.
 */
#include "game/store/AccruingProcessMenu.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "engine/Particles.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/Item.h"
#include "game/items/menus/RewardItemGO.h"
#include "game/store/RewardCells.h"
#include "game/store/StorePlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char *target = "Content/Board/Bar/Target", *left = "Content/Board/Bar/Left", *slider = "Content/Board/Bar/Slider", *cards = "Content/Cards", *list = "Content/Cards/Viewport/Content",
                     *skip = "Content/Skip", *receive = "Content/Receive", *ignore = "Content/Ignore", *effects = "Content/Effects";

// Joins the names with "、" and puts the level before whole cats only.
std::string Describe(const std::vector<RewardItem>& rewards) {
    std::string text;
    for (const RewardItem& reward : rewards) {
        const std::string level = reward.IsWholeCat() ? MyStringUtil::GetStringByCommonLevel(Table<CatsInfoLoader>().IsCatSR(reward.GetCatId())) + "级 " : "";
        text += (text.empty() ? "" : "、") + level + reward.GetRwdItemName();
    }
    return text;
}
}  // namespace

void AccruingProcessMenu::InitData() {
    using namespace FmodSoundPathConst;
    // The six sounds that ShowStep and OpenCards play on this same object.
    GOExtentionUtil::AddMusicOnGO(Object(), {fmodEvent_common_CT_achiBGM, fmodEvent_common_CT_achiGoal, fmodEvent_common_CT_cheer_1, fmodEvent_common_CT_cheer_2, fmodEvent_common_CT_loadingUp, fmodEvent_common_itemBG_overturn});
    Need<Button>(skip).OnClick(this, [this] { SkipToEnd(); });
    OnTap(receive, [this] { Receive(); });
    OnTap(ignore, [this] { DoIgnore(); });
}

void AccruingProcessMenu::DoOnEntering(const Args&) {
    StorePlayerData& store = Data<StorePlayerData>();
    steps_ = store.GetAccruingProcessShowConfig();
    step_ = 0;
    for (const char* button : {skip, receive, ignore}) Need(button).SetActive(false);
    // Leaves before steps_.front() below, which needs at least one step.
    if (steps_.empty()) {
        SceneManager::ShowCommonLineTip("所有的礼物都已经领完啦，谢谢你~");
        return DoExit();
    }
    std::vector<RewardItem> rewards;
    // Joined in step order, so the child at place i is the card that rwdStart and rwdEnd count as
    // i.
    for (const auto& step : steps_) rewards.insert(rewards.end(), step.awd.begin(), step.awd.end());
    ShowRewards(Need(list), rewards);
    // Hidden by scale, not by SetActive; OpenCards or SkipToEnd brings them to 1.
    for (GameObject* card : Need(list).Children()) card->Need("Card").SetLocalScale(0);
    CommonUtils::SetScrollRow(Need<ScrollView>(cards));
    Need("Content/Waiting").SetActive(rewards.empty());
    Need<Text>(std::string(receive) + "/Word").SetText(rewards.empty() ? "知道啦" : "全部领取");
    // Fills the board with the first step already, so it isn't blank while the menu comes in.
    SetTarge(steps_.front());
}
void AccruingProcessMenu::DoAfterEntering() {
    UIBase::DoAfterEntering();
    Need(skip).SetActive(true);
    ShowStep(0);
}

void AccruingProcessMenu::SetTarge(const AccruingProcessShowConfig& step) {
    const bool isEnd = step.showType == AccruingProcessShowConfig::End;
    Need(target).SetActive(!isEnd);
    Need(left).SetActive(!isEnd);
    auto& bar = Need<Slider>(slider);
    bar.minimum = 0;
    bar.maximum = static_cast<float>(step.max_Progress);
    SetBar(static_cast<float>(step.old_Progress));
    // An End step has no prize to describe. Its default values of 1 out of 1 leave the bar full.
    if (isEnd) return;
    ShowRewards(Need(std::string(target) + "/Rewards"), step.targetAwd);
    Need<Text>(std::string(target) + "/Desc").SetText(Describe(step.targetAwd));
}
void AccruingProcessMenu::SetBar(float progress) {
    const auto& step = steps_.at(step_);
    // A Waiting step starts from 0 in total, which is below zero once the prize before is
    // subtracted: with needs 30 and 100, the second starts at -30. The clamp keeps the bar at its
    // left end until the value turns positive.
    Need<Slider>(slider).SetSilently(std::max(progress, 0.0f));
    // With 20 of 70 reached, the text asks for 50 more. A Waiting prize is already paid for and
    // shows no amount.
    const int missing = step.max_Progress - static_cast<int>(progress);
    Need<Text>(left).SetText(missing > 0 && step.showType != AccruingProcessShowConfig::Waiting ? "充值 " + std::to_string(missing) + "元 可解锁" : "");
}

void AccruingProcessMenu::ShowStep(std::size_t index) {
    if (index >= steps_.size()) return OnAnimDone();
    step_ = index;
    const AccruingProcessShowConfig& step = steps_[index];
    SetTarge(step);
    // End has nothing to animate. It is the last step, so this call goes on to OnAnimDone.
    if (step.showType == AccruingProcessShowConfig::End) return ShowStep(index + 1);
    using namespace FmodSoundPathConst;
    const bool runs = step.showType == AccruingProcessShowConfig::Running;
    for (const char* sound : {runs ? fmodEvent_common_CT_cheer_2 : fmodEvent_common_CT_cheer_1, fmodEvent_common_CT_loadingUp}) GOExtentionUtil::PlayOneShotOnGameObject(Object(), sound);
    if (!runs) GOExtentionUtil::PlayMusicOnGameObject(Object(), fmodEvent_common_CT_achiBGM);
    GameObject &goal = Need(target), &bar = Need("Content/Board/Bar");
    goal.SetLocalScale(0);
    playing_ = Sequence(Showing());
    // The prize grows in, then the bar runs from the old to the new progress in half a second,
    // with SetBar updating the missing amount on the way.
    playing_.Append(Tween::Scale(goal, 1, 0.15f).With(Ease::OutCubic)).Append(Tween::Value(Showing(), static_cast<float>(step.old_Progress), static_cast<float>(step.now_Progress), 0.5f, [this](float value) { SetBar(value); }));
    // False for a Running step, and also for a reached prize with an empty reward list; both get
    // the small shake below instead of the burst.
    if (step.IsReached()) {
        playing_.AppendCall([this] {
            GOExtentionUtil::PlayOneShotOnGameObject(Object(), fmodEvent_common_CT_achiGoal);
            for (GameObject* effect : Need(effects).Children()) effect->Need<Particles>().Play();
        });
        // The prize swells together with the bar, then shrinks to nothing, ready for the next step
        // to grow its own from zero.
        playing_.Append(Tween::Scale(goal, 1.25f, 0.1f).With(Ease::OutCubic)).Join(Tween::Scale(bar, 1.05f, 0.1f)).Append(Tween::Scale(goal, 0, 0.2f).With(Ease::InCubic)).Join(Tween::Scale(bar, 1, 0.1f));
        OpenCards(step, playing_);
    } else {
        playing_.Append(Tween::Rotate(goal, 3, 0.1f)).Append(Tween::Rotate(goal, -3, 0.15f)).Append(Tween::Rotate(goal, 0, 0.1f));
    }
    // This call links the steps, so killing the sequence also stops those that would follow.
    playing_.Wait(0.3f).AppendCall([this, index] { ShowStep(index + 1); });
}

void AccruingProcessMenu::OpenCards(const AccruingProcessShowConfig& step, Sequence& into) {
    const float count = static_cast<float>(Need(list).ChildCount());
    for (int i = step.rwdStart; i <= step.rwdEnd; ++i) {
        GameObject& card = Need(list).Child(i).Need("Card");
        into.AppendCall([this, i, count] {
            GOExtentionUtil::PlayOneShotOnGameObject(Object(), FmodSoundPathConst::fmodEvent_common_itemBG_overturn);
            // Scrolls along with the opening cards: of five, the card at place 2 sits at 0.5. A
            // single card stays at 0, which avoids dividing by zero.
            Need<ScrollView>(cards).SetProgress(count > 1 ? static_cast<float>(i) / (count - 1) : 0);
        });
        // Appended, not joined, so the cards open one by one, 0.2 s each.
        into.Append(Tween::Scale(card, {0.5f, 1.2f}, 0.1f)).Append(Tween::Scale(card, {1.1f, 0.9f}, 0.05f)).Append(Tween::Scale(card, 1, 0.05f));
    }
}

void AccruingProcessMenu::SkipToEnd() {
    // Comes first: a sequence still running would move the board again and call ShowStep after the
    // end.
    playing_.Kill();
    for (GameObject* effect : Need(effects).Children()) {
        effect->Need<Particles>().Stop();
        effect->Need<Particles>().Clear();
    }
    for (GameObject* card : Need(list).Children()) card->Need("Card").SetLocalScale(1);
    // Set before SetTarge, whose SetBar would otherwise measure against the step that was
    // interrupted.
    step_ = steps_.size() - 1;
    SetTarge(steps_.back());
    // The sequence may have stopped halfway through a scale or a shake, so size and angle are put
    // back by hand.
    Need(target).SetLocalScale(1);
    Need(target).SetRotation(0);
    Need("Content/Board/Bar").SetLocalScale(1);
    // SetTarge drew the old progress; this moves the bar to where the animation would have ended.
    SetBar(static_cast<float>(steps_.back().now_Progress));
    Need<ScrollView>(cards).SetProgress(1);
    OnAnimDone();
}
void AccruingProcessMenu::OnAnimDone() {
    // Cleared whether the show was watched or skipped.
    Data<StorePlayerData>().lastPayAmount = 0;
    Need(skip).SetActive(false);
    Need(receive).SetActive(true);
    Need(ignore).SetActive(!Data<StorePlayerData>().ShowAccruProcessJustHaveRwd);
}

// Nothing reached: nothing to ask for.
void AccruingProcessMenu::Receive() {
    if (std::ranges::none_of(steps_, [](const auto& step) { return !step.awd.empty(); })) return DoExit();
    // The same callback is passed twice, so the menu closes whichever one is called. `work` is
    // held for as long as a copy of the callback lives.
    const auto end = [this, work = Work()](const Json&) { DoExit(); };
    Data<StorePlayerData>().ReqGetAccruingRwd(Showing(), end, end);
}
void AccruingProcessMenu::DoIgnore() {
    // Set in memory for this run and stored for later ones. The menu stays open, so the prizes can
    // still be received.
    Data<StorePlayerData>().ShowAccruProcessJustHaveRwd = true;
    PlayerPrefabsUtil::SavePlayerDataInt(Const::Player_Prefab_ShowAccruProcessJustHaveRwd, 1);
    Need(ignore).SetActive(false);
}
// Tied to GameManager and capturing nothing, so the follow-up doesn't depend on this menu once it
// has gone.
void AccruingProcessMenu::DoOnExiting() { AddEvent_AfterExit(&GameManager::GetInstance(), [] { Data<StorePlayerData>().DoAfterShowAccruingProcess(); }); }
