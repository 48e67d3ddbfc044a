/*
 * Shows the front page of the book, with a card and a percentage for each of four chapters. A tap
 * folds the page and then opens the chapter, and coming back unfolds it again. Open and Fold share
 * one sequence, so each ends the other's motion before it starts its own.
 */
#include "game/collection/CollectionMenu.h"

#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/collection/BookMotion.h"
#include "game/collection/CollectionPlayerData.h"
#include "ui/menus/UIConstant.h"

namespace {
constexpr float frame = 1 / 30.0f;
// The order is that of the cards in MenuList and of the numbers given to SetPercent, so all three
// have to change together.
constexpr const char* chapters[] = {UIConstant::UI_Menu_LotteryCollection, UIConstant::UI_Menu_CustomCollection, UIConstant::UI_Menu_EventCollection, UIConstant::UI_Menu_StoryCollection};
}  // namespace

void CollectionMenu::InitData() {
    for (int i = 0; i < 4; ++i)
        Need("BG/MenuList").Child(i).Need<Button>().OnClick(this, [this, i] {
            Fold([i] { SceneManager::GetInstance().PushUIPanel(chapters[i]); });
        });
}

void CollectionMenu::DoOnEntering(const Args&) {
    Need("BG").SetActive(true);
    using Book = CollectionPlayerData;
    SetPercent(0, Book::GetCollectionProcess_Hotel());
    SetPercent(1, Book::GetCollectionProcess_Guest());
    SetPercent(2, Book::GetCollectionProcess_Event());
    SetPercent(3, Book::GetCollectionProcess_Story());
}
void CollectionMenu::SetPercent(int card, int percent) const {
    const GameObject& shown = Need("BG/MenuList").Child(card);
    shown.Need<Text>("Percent").SetText(std::to_string(percent) + "%");
    shown.Need<Image>("ProcessBarBG/Value").fillAmount = static_cast<float>(percent) / 100;
}

// --- it folds while a chapter is open ---

void CollectionMenu::DoEnteringAnimation(std::function<void()> onComplete) {
    CanvasGroup& shade = Need<CanvasGroup>("BG1");
    shade.alpha = 0;
    Sequence(this).Append(Tween::Alpha(shade, 1, 4 * frame));
    Open(std::move(onComplete));
}
void CollectionMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    SetPercent(0, CollectionPlayerData::GetCollectionProcess_Hotel());
    // An inactive page is the sign that Fold has put it away. The callback does nothing itself but
    // holds the Work while the page opens.
    if (!Need("BG").ActiveSelf()) Open([work = Work()] {});
}
void CollectionMenu::DoExitAnim(std::function<void()> onComplete) { Fold(std::move(onComplete)); }

void CollectionMenu::Open(std::function<void()> then) {
    GameObject &panel = Need("BG"), &cards = Need("BG/MenuList");
    motion_.Kill(true);
    panel.SetActive(true);
    motion_ = Sequence(Showing());
    BookMotion::Unfold(motion_, panel, 0, frame, 0.2f);
    BookMotion::SlideIn(motion_, Need("BG/CloseBtn"), {-130, 0}, 7 * frame, 5 * frame, 0.15f);
    // The cards start two frames apart, at frames 7, 9, 11 and 13 when there are four, just as the
    // page has finished its seven frames of unfolding.
    for (int i = 0; i < cards.ChildCount(); ++i) BookMotion::PopIn(motion_, cards.Child(i), static_cast<float>(7 + 2 * i) * frame, frame);
    motion_.OnComplete(std::move(then));
}
void CollectionMenu::Fold(std::function<void()> then) {
    motion_.Kill(true);
    motion_ = Sequence(Showing());
    motion_.Append(Tween::ScaleY(Need("BG"), 0, 5 * frame).With(Ease::OutCubic)).OnComplete([this, then = std::move(then), work = Work()] {
        // Switched off before the follow-up runs, because that may open a chapter, and
        // DoOnResuming later goes by this state.
        Need("BG").SetActive(false);
        then();
    });
}
