/*
 * Lets a cat play a tune on the keys and has the player repeat it, as two coroutines meant to run
 * in that order. Listen shows the board and the keys, which Repeat needs, and Repeat hides them
 * when it ends. The buttons only leave a mark in pressed_ or isAsked_, and Repeat waits for
 * either. light_ owns the hand's tweens and the timer that puts a key out, so renewing it drops
 * both.
 */
#include "game/minigame/TuneBoard.h"

#include "core/TimeUtils.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Random.h"
#include "engine/Tween.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/MyButton.h"

namespace { constexpr Color dim{0.62f, 0.6f, 0.7f}, bright{1, 1, 1}, gone{0.3f, 0.25f, 0.35f, 0.55f}; }

void TuneBoard::OnCreate() {
    for (int i = 0; i < keys; ++i) {
        auto& key = Key(i).Need<MyButton>();
        key.atPress = true;
        key.OnClick(this, [this, i] { pressed_ = i; });
    }
    if (auto* again = Find<Button>("Again")) again->OnClick(this, [this] { isAsked_ = true; });
    Clear();
}
void TuneBoard::Clear() {
    light_.Renew();
    for (const char* part : {"Keys", "Board", "Steps", "HintBubble", "Hand", "Again"})
        if (GameObject* node = Find(part)) node->SetActive(false);
}
std::vector<int> TuneBoard::Draw(int length) {
    std::vector<int> tune(static_cast<std::size_t>(length));
    for (int& key : tune) key = Random::Range(0, keys);
    return tune;
}

// The cat's hand comes onto each key a moment before it sounds.
Routine TuneBoard::Listen(std::vector<int> tune) {
    constexpr float reach = 0.25f;
    constexpr Vec2 above{36, 120}, onKey{26, 34};
    Need("Board").SetActive(true);
    CommonAnimation::ShowPanel(Need("Keys"));
    for (int i = 0; i < keys; ++i) Key(i).Need<Image>().color = dim;
    ShowHint("猫猫演奏中，请记住按键顺序");
    co_await Seconds(1.5f);
    GameObject& hand = Need("Hand");
    // Each note takes one second: 0.25 for the hand to arrive, then the sound and 0.75 of rest.
    // The key is lit for 0.5, so it is out again before the hand sets off for the next.
    for (const int key : tune) {
        hand.SetActive(true);
        hand.SetWorldPosition(Key(key).WorldPosition() + above);
        hand.Need<Image>().color = bright.WithAlpha(0);
        Sequence(light_).Append(Tween::WorldMove(hand, Key(key).WorldPosition() + onKey, reach)).Join(Tween::Alpha(hand.Need<Image>(), 1, reach));
        co_await Seconds(reach);
        PlayKey(key, false);
        co_await Seconds(1 - reach);
    }
    hand.SetActive(false);
}

Task<bool> TuneBoard::Repeat(std::vector<int> tune) {
    for (int i = 0; i < keys; ++i) Key(i).Need<Image>().color = bright;
    ShowHint("该你了，请重复演奏一遍");
    Need("Steps").SetActive(true);
    ShowSteps(0, tune.size());
    GameObject* again = Find("Again");
    if (again) again->SetActive(true);
    isAsked_ = false;
    bool isRight = true;
    for (std::size_t done = 0; done < tune.size() && isRight; ++done) {
        // Forgets whatever was pressed during Listen or since the last note, so only a press made
        // while waiting counts.
        pressed_ = -1;
        co_await Until([this] { return pressed_ >= 0 || isAsked_; });
        if (again) again->SetActive(false);
        // Asking wins over a key pressed in the same wait. The inner Repeat starts at the first
        // note and its answer is handed out, so the player may ask again and again.
        if (isAsked_) {                          // before the first note only
            co_await Listen(tune);
            co_return co_await Repeat(tune);
        }
        PlayKey(pressed_, true);
        ShowSteps(done + 1, tune.size());
        isRight = pressed_ == tune[done];
        // ShowSteps has just marked this note as right, so the wrong mark must come after it.
        if (!isRight) SetStep(done, Hint::wrong);
    }
    co_await Seconds(0.5f);
    for (const char* over : {"Keys", "Board", "Steps"}) Need(over).SetActive(false);
    ShowHint("");
    light_.Renew();
    co_return isRight;
}

void TuneBoard::PlayKey(int key, bool isPlayer) {
    constexpr float time = 0.5f;
    // Drops the timer of the key before, which would otherwise put this one out too early. With
    // quick presses onKey can thus raise true twice before a false.
    light_.Renew();
    const auto show = [this, isPlayer](int lit) {
        for (int i = 0; i < keys; ++i) {
            auto& face = Key(i).Need<Image>();
            face.SetSprite(Pictures::Find((i == lit ? "minigame/lit_" : "minigame/key_") + std::to_string(i)));
            face.color = i == lit || isPlayer ? bright : dim;
        }
    };
    show(key);
    onKey.Raise(true);
    CommonAnimation::DoJumpAni(Key(key));
    // Sounds count from 1 and pictures from 0: key 0 plays "miniGameKey1" by default and shows
    // "minigame/lit_0".
    FMODSoundPlayer::JustPlayOneShot("event:/Indoor/MiniGame/" + sound + std::to_string(key + 1));
    TimeUtils::GetInstance().AddOnceInterval(light_, [this, show] {
        show(-1);
        onKey.Raise(false);
    }, time);
}
void TuneBoard::ShowHint(const char* text) const {
    GameObject& bubble = Need("HintBubble");
    bubble.SetActive(*text);
    bubble.Need<Text>("Text").SetText(text);
    if (*text) CommonAnimation::DoJumpAni(bubble);
}

void TuneBoard::ShowHearts(int left) const {
    for (int i = 0; i < hearts; ++i) Need("Hearts").Child(i).Need<Image>().color = i < left ? bright : gone;
}
void TuneBoard::LoseHeart(int left) {
    constexpr float time = 0.5f, flicker = 0.05f;
    ShowHearts(left);
    // left is the count after the loss, so it is also the index of the heart just lost: from three
    // to two, that is Child(2).
    CommonAnimation::DoBigJumpAni(Need("Hearts").Child(left));
    auto& heart = Need("Hearts").Child(left).Need<Image>();
    // Every 0.05 seconds the colour changes: at 0.07 the quotient is 1 and the heart bright, at
    // 0.12 it is 2 and the heart gone. From 0.5 on it is gone for good.
    TimeUtils::GetInstance().AddUpdateInterval(this, [&heart](float passed) { heart.color = passed < time && static_cast<int>(passed / flicker) % 2 ? bright : gone; }, time);
}

void TuneBoard::SetStep(std::size_t step, Hint hint) const {
    // In the order of Hint, whose value is the index.
    constexpr Color colours[] = {{1, 1, 1, 0.45f}, {1, 0.82f, 0.35f}, {0.62f, 0.88f, 0.5f}, {0.95f, 0.42f, 0.36f}};
    Need("Steps").Child(static_cast<int>(step)).Need<Image>().color = colours[static_cast<int>(hint)];
}
// With done 2 of 4, marks 0 and 1 are right, 2 is now and 3 on hold; children beyond the tune are
// hidden. Steps needs a child for each note.
void TuneBoard::ShowSteps(std::size_t done, std::size_t all) const {
    GameObject& steps = Need("Steps");
    for (std::size_t i = 0; i < static_cast<std::size_t>(steps.ChildCount()); ++i) {
        steps.Child(static_cast<int>(i)).SetActive(i < all);
        if (i < all) SetStep(i, i < done ? Hint::right : i == done ? Hint::now : Hint::hold);
    }
    if (done > 0) CommonAnimation::DoJumpAni(steps.Child(static_cast<int>(done) - 1));
}
