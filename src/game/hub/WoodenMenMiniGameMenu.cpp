/*
 * Plays three rounds in which the player holds a finger down to pull a gift past a sleeping cat,
 * and lets go before it looks. Play runs the rounds one after another and hands the result to
 * PopPanel; PullGift is the loop of one round, between ResetData and EndRound. The touch callbacks
 * only set poiDown, which the loop reads every frame. Sleeper decides what the cat does, ShowCat
 * and ChangeCharAni only show it. All rounds share one clock, currentTime.
 */
#include "game/hub/WoodenMenMiniGameMenu.h"

#include <algorithm>
#include <cmath>

#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Random.h"
#include "engine/Text.h"
#include "engine/Tween.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/MyButton.h"

using CatState = WoodenMenMiniGameCatState;
using CharState = WoodenMenCharacterAniState;

namespace {
constexpr int maxRound = 3, hideCount = 6;
constexpr const char *cat = "Fit/Scene/Cat/CatSpine", *character = "Fit/Scene/CharAni/Ani", *hide = "Fit/Scene/CharAni/Hide";
const NewMiniGameType_1& Rules() { return NewMiniGameLoader::Get().woodenMen; }
}  // namespace

WoodenMenMiniGameMenu::WoodenMenMiniGameMenu() : MiniGameMenuUI(NewMiniGameLoader::WoodenMenMiniGameID) {}
void WoodenMenMiniGameMenu::InitData() {
    MiniGameMenuUI::InitData();
    MyEventTrigger::AddTriggersListener(Need("TouchArea"), PointerEvent::Kind::Down, this, [this](const PointerEvent&) { poiDown = true; });
    MyEventTrigger::AddTriggersListener(Need("TouchArea"), PointerEvent::Kind::Up, this, [this](const PointerEvent&) { poiDown = false; });
}

GameObject& WoodenMenMiniGameMenu::Scene(const char* node) const { return Need("Fit/Scene").Need(node); }

Routine WoodenMenMiniGameMenu::Play() {
    FmodSoundManager::GetInstance().ChangeBgmEvent(FmodSoundPathConst::fmodEvent_miniG_fg_1);
    poiDown = false;
    currentTime = 0;
    TickClock();
    std::vector<bool> gifts;
    while (gifts.size() < maxRound) {
        SetRoundNode(gifts);
        // Once the time is up, the && skips PullGift, and the remaining rounds are entered as lost
        // without being played.
        gifts.push_back(currentTime < Rules().gameMaxTime && co_await PullGift());  // without time, the others are lost too
    }
    SetRoundNode(gifts);
    const int count = static_cast<int>(std::ranges::count(gifts, true)), left = static_cast<int>(Rules().gameMaxTime - currentTime);
    const bool isAll = count == maxRound;
    Need<SkeletonGraphic>(cat).Play(0, "emo_shock", true);
    ChangeCharAni(count > 0 ? CharState::Success : CharState::Failed);
    // A fixed scale by whole seconds left: 20 fails the tests for 7, 12 and 18, passes the one for
    // 24 and gives "93". It is shown only when all gifts arrived.
    const std::string share = left < 7 ? "72" : left < 12 ? "76" : left < 18 ? "81" : left < 24 ? "93" : "99";
    // One gift is enough to win. With 10 for each and 20 for all, two gifts make 20 points and
    // three make 50.
    MiniGameResult result{count > 0, count * Rules().eachGiftScore + (isAll ? Rules().allGiftScore : 0), gifts};
    result.detail = "礼物 + " + std::to_string(count * Rules().eachGiftScore) + "分   全部送到 + " + std::to_string(isAll ? Rules().allGiftScore : 0) + "分";
    if (isAll) result.tip = "挑战的剩余时间为 " + std::to_string(left) + " 秒，超过了 " + share + "% 的玩家";
    PopPanel(result);
}

Routine WoodenMenMiniGameMenu::ResetData() {
    constexpr float slideIn = 1.2f;
    // Must come first: it puts the gift at its start, and that place is read below as the goal of
    // the slide.
    PlaceGift(0);
    Scene("Cat/Sign").SetActive(false);
    for (const char* node : {"WinTip", "LoseTip"}) Scene(node).SetActive(false);
    Scene("Gift/GiftIcon").SetLocalScale(1);
    ChangeCharAni(CharState::Rest);
    GameObject& box = Scene("Gift");
    const float rest = box.AnchoredPosition().x;
    box.SetAnchoredPosition({rest - 420, box.AnchoredPosition().y});
    Sequence(Showing()).Append(Tween::MoveX(box, rest, slideIn).With(Ease::OutCubic));
    // The rope is fitted only by PlaceGift, which doesn't run during the slide, so it stays hidden
    // until the gift has arrived.
    Scene("Rope").SetActive(false);
    co_await Pass(slideIn);
    Scene("Rope").SetActive(true);
}

Task<bool> WoodenMenMiniGameMenu::PullGift() {
    auto& figure = Need<SkeletonGraphic>(cat);
    // ShowCat plays "Jump_down" slower by the same factor, so animation and state end together: a
    // length of 1 second with a scale of 2 lasts 2 seconds at half speed.
    Sleeper sleeper(Rules(), figure.Length("Jump_down") * Rules().jumpTimeScale);
    ShowCat(sleeper.State());
    co_await ResetData();
    ShowPause(true);
    for (;; co_await NextFrame()) {
        const float delta = Delta();
        // Frames in which no time passes change nothing, neither the clock nor the cat nor the
        // gift.
        if (delta <= 0) continue;
        // The clock advances only here, so the slide at the start and the show at the end of a
        // round cost no time.
        currentTime += delta;
        TickClock();
        if (currentTime >= Rules().gameMaxTime) {
            StopSound("mng_f_cake_sleep");
            // Out of time, the round is lost without EndRound; Play goes on to the result.
            co_return false;
        }
        if (sleeper.Step(delta)) {
            ShowCat(sleeper.State());
            // While the finger is down, the lines below choose the figure's animation. On stirring
            // it keeps what it was doing.
            if (!poiDown && sleeper.State() != CatState::Tiping) ChangeCharAni(sleeper.State() == CatState::Facing ? CharState::Hide : CharState::Rest);
        }
        if (!poiDown) {
            if (woodenMenCharacterAniState == CharState::Tap) ChangeCharAni(CharState::Hide);
            continue;
        }
        // Comes after Step, so a finger still down in the very frame the cat turns loses the
        // round, before the gift moves any further.
        if (sleeper.State() == CatState::Facing) break;
        // moveTime is the seconds of pulling for the whole way: with 8, a quarter of a second adds
        // about 0.03. Letting go keeps what has been gained.
        PlaceGift(way_ + delta / Rules().moveTime);
        if (way_ >= 1) break;
        // Pulling during a nap makes the cat stir, which leaves the player the stirring time to
        // let go.
        if (sleeper.Disturb()) ShowCat(sleeper.State());
        ChangeCharAni(CharState::Tap);
    }
    // The loop is left by break either when caught or at the goal; only way_ tells which.
    const bool isRecive = way_ >= 1;
    co_await EndRound(isRecive);
    co_return isRecive;
}
void WoodenMenMiniGameMenu::TickClock() {
    const float left = std::max(0.0f, Rules().gameMaxTime - currentTime);
    Need<Text>("LeftTimeNode/TimeText").SetText(std::to_string(static_cast<int>(std::lround(left))) + "秒");
    // The music changes for the second half: with 60 seconds, from 30 left.
    if (left <= Rules().gameMaxTime / 2) FmodSoundManager::GetInstance().ChangeBgmEvent(FmodSoundPathConst::fmodEvent_miniG_fg_2);
}

Routine WoodenMenMiniGameMenu::EndRound(bool isRecive) {
    constexpr float doneTime = 1.5f, rise = 80, riseTime = 0.8f;
    ShowPause(false);
    StopSound("mng_f_cake_sleep");
    PlaySound("mng_f_cake_jump");
    PlaySound(isRecive ? "mng_f_cake_succeed" : "mng_f_cake_angry");
    ChangeCharAni(isRecive ? CharState::Success : CharState::Shock);
    if (!isRecive) {
        Need<SkeletonGraphic>(cat).Play(0, "Swear", true);
        Scene("Cat/Sign").Need<Text>("Text").SetText("！！");
        CommonAnimation::DoJumpAni(Scene("Cat/Sign"));
    }
    CommonAnimation::DOJumpAndHideAni(Scene("Gift/GiftIcon"));
    Scene("Rope").SetActive(false);
    GameObject& tip = Scene(isRecive ? "WinTip" : "LoseTip");
    auto& words = tip.Need<Text>();
    const Vec2 from = Scene("Gift").AnchoredPosition() + Vec2{0, 110};
    tip.SetActive(true);
    tip.SetAnchoredPosition(from);
    words.SetAlpha(1);
    // The words rise for 0.8 seconds and fade from 0.5 to 1.0, so they are gone before the wait of
    // 1.5 ends.
    Sequence(Showing()).Append(Tween::MoveY(tip, from.y + rise, riseTime)).Insert(0.5f, Tween::Alpha(words, 0, 0.5f));
    co_await Pass(doneTime);
}

// The rope goes from the gift to whoever pulls it.
void WoodenMenMiniGameMenu::PlaceGift(float way) {
    // Capped, so a long last frame can't carry the gift beyond EndPoi.
    way_ = std::min(1.0f, way);
    const Vec2 from = Scene("StartPoi").AnchoredPosition(), to = Scene("EndPoi").AnchoredPosition();
    GameObject &box = Scene("Gift"), &rope = Scene("Rope");
    box.SetAnchoredPosition(from + (to - from) * way_);
    // The rocking depends on the way, not on time, so the gift stands still when nobody pulls.
    box.SetRotation(3 * std::sin(way_ * 60));
    rope.SetAnchoredPosition({box.AnchoredPosition().x, rope.AnchoredPosition().y});
    // The width is the gap between figure and gift, so the rope shortens as the gift comes closer.
    rope.SetSizeDelta({Scene("CharAni").AnchoredPosition().x - box.AnchoredPosition().x, rope.SizeDelta().y});
}

void WoodenMenMiniGameMenu::ShowCat(CatState state) {
    auto& figure = Need<SkeletonGraphic>(cat);
    const bool isAsleep = state == CatState::Sleeping || state == CatState::Catnaping;
    figure.timeScale = state == CatState::Tiping ? 1 / Rules().jumpTimeScale : 1;
    // Every animation loops except the stirring, which plays once.
    figure.Play(0, state == CatState::Sleeping ? "Rest_1" : state == CatState::Catnaping ? "Rest_2" : state == CatState::Tiping ? "Jump_down" : "Spy", state != CatState::Tiping);
    Scene("Cat/Sign").SetActive(!isAsleep);
    if (state == CatState::Tiping) {
        Scene("Cat/Sign").Need<Text>("Text").SetText("？");
        CommonAnimation::DoShowAni(Scene("Cat/Sign"));
    }
    if (isAsleep) return PlaySound("mng_f_cake_sleep");
    StopSound("mng_f_cake_sleep");
    PlaySound(state == CatState::Tiping ? "mng_f_cake_notice" : "mng_f_cake_searching");
}

void WoodenMenMiniGameMenu::ChangeCharAni(CharState state) {
    const bool isHiding = state == CharState::Hide;
    // PullGift calls this every frame while pulling, and the early return keeps the animation from
    // starting over each time. The second test lets the call through when the hiding picture
    // doesn't match the state.
    if (std::exchange(woodenMenCharacterAniState, state) == state && Need(hide).ActiveSelf() == isHiding) return;
    // Indexed by the value of the state, so the order must follow the enum. Hide has no entry and
    // is handled below.
    constexpr const char* animations[] = {"Tap", "Idle_1", "Shock", "Success", "Failed"};
    Need(character).SetActive(!isHiding);
    Need(hide).SetActive(isHiding);
    if (!isHiding) return void(Need<SkeletonGraphic>(character).Play(0, animations[static_cast<int>(state)], true));
    Need<Image>(hide).SetSprite(Pictures::Find("hub/hide_" + std::to_string(Random::Range(1, hideCount + 1))));
    CommonAnimation::DoSmallJumpAni(Need(hide));
}

void WoodenMenMiniGameMenu::SetRoundNode(const std::vector<bool>& gifts) {
    const auto marks = Need("RoundTipNode").Children();
    for (std::size_t i = 0; i < marks.size(); ++i) {
        // gifts.size() is the index of the current round. After one round, mark 0 shows its
        // outcome, mark 1 is bright and mark 2 is faded.
        marks[i]->Need<Image>("Icon").color.a = i > gifts.size() ? 0.57f : 1.0f;
        marks[i]->Need("GetState").SetActive(i < gifts.size() && gifts[i]);
        marks[i]->Need("LoseState").SetActive(i < gifts.size() && !gifts[i]);
    }
}
