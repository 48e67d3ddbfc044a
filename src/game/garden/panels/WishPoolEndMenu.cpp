/*
 * Plays the wishing pool's animation and then shows what it gave. A tap or five seconds of waiting
 * leads to Answer, which lets only the first of them through, and both outcomes end in a fade and
 * Leave. The garden is put into its other-place mode on entering and taken out of it on leaving.
 */
#include "game/garden/panels/WishPoolEndMenu.h"

#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Tween.h"
#include "game/garden/Garden.h"
#include "game/items/CommonShowRewardMenu.h"

namespace {
constexpr const char* pool = "AniRoot/Ani";
}

void WishPoolEndMenu::InitData() {
    Need<Button>(pool).OnClick(this, [this] {
        if (skiped) return;
        Need<SkeletonGraphic>(pool).Play(0, "PLAY2", true);
        Answer();
    });
}
void WishPoolEndMenu::DoOnEntering(const Args& args) {
    constexpr float patience = 5;
    // A missing argument counts as no gifts.
    gifts_ = Arg<std::vector<RewardItem>>(args, 0).value_or(std::vector<RewardItem>());
    skiped = false;
    if (Garden* garden = Garden::Instance()) {
        garden->GoOtherPlaceMode(true, true);
        garden->ShowCats(false, false);            // also when another menu has covered it already
    }
    auto& figure = Need<SkeletonGraphic>(pool);
    figure.Play(0, "START", false);
    // START and PLAY1 run once each, then PLAY2 loops until the menu leaves; a tap jumps straight
    // to PLAY2.
    figure.Queue(0, "PLAY1", false);
    figure.Queue(0, "PLAY2", true);
    // FadeOut leaves the root at 0, so it must be made visible again for the next entry.
    Need("AniRoot").GetOrAdd<CanvasGroup>().alpha = 1;
    TimeUtils::GetInstance().AddOnceInterval(Showing(), [this] { Answer(); }, patience);
}

void WishPoolEndMenu::Answer() {
    // Marks the answer as given and tests the old mark in one step, so a tap followed by the timer
    // doesn't show the gifts twice.
    if (std::exchange(skiped, true)) return;
    if (gifts_.empty()) {
        FadeOut([this] {
            SceneManager::ShowCommonLineTip("许愿池什么事情都没有发生...");
            Leave();
        });
    } else {
        PopUp<CommonShowRewardMenu>().DoShowAni(gifts_, Showing(), [this] { FadeOut([this] { Leave(); }); });
    }
}
void WishPoolEndMenu::FadeOut(std::function<void()> then) {
    constexpr float seconds = 0.5f;
    Sequence(Showing()).Append(Tween::Alpha(Need("AniRoot").GetOrAdd<CanvasGroup>(), 0, seconds).With(Ease::Linear)).OnComplete(std::move(then));
}
void WishPoolEndMenu::Leave() {
    if (Garden* garden = Garden::Instance()) garden->GoOtherPlaceMode(false, true);
    DoExit();
}
