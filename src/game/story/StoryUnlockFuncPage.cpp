/*
 * Unlocks a function for the player and celebrates it: a banner opens, a card with icon and name
 * grows on it, then flies to the function's button or shrinks away. Show() leads to PlayShowAni(),
 * whose second sequence starts the closing of the banner and, at the same time, the card's way
 * out. All ways end in OnEndAllAni(), which moves the act on; a way that left it out would leave
 * the story standing. The sequences use the same few nodes again at the next showing, so each
 * start has to set them back.
 */
#include "game/story/StoryUnlockFuncPage.h"

#include <tuple>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Figure.h"
#include "engine/Text.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/panels/GardenViewPanel.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/NewStoryManager.h"
#include "ui/menus/Veil.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* unlocked = "event:/Indoor/functionUnlock";
constexpr float bgShowAlpha = Veil::Dark;
}  // namespace

void StoryUnlockFuncPage::InitPage() { GOExtentionUtil::AddMusicOnGO(Object(), {unlocked}); }

void StoryUnlockFuncPage::Show(const ProgressData& step) {
    auto& table = Table<NewStoryLoader>();
    // Comes before the question of animation, so that a silent step unlocks its function as well.
    table.AddNewUnlockedFunc(step.funcKey);
    const NewStoryUnlockFuncData* function = table.GetUnlockFuncData(step.funcKey);
    // A key that the table doesn't know is passed over like a silent step, and the act goes on at
    // once.
    if (!step.isTryDoUnlockAni || !function) {
        SetActive(false);
        return OnEndAllAni();
    }
    Menu().SetDark(false);
    PlayShowAni(*function, step.isTryDoFlyAni);
}

void StoryUnlockFuncPage::PlayShowAni(const NewStoryUnlockFuncData& function, bool flies) {
    // The closing takes 0.35 seconds, but a card that shrinks is gone after 0.1 and the act moves
    // on. If the next step unlocks something, too, the old closing would still pull the same bar,
    // beams and word down to nothing.
    closing_.Kill();
    GOExtentionUtil::PlayOneShotOnGameObject(Object(), unlocked);
    GameObject &bar = Need("Bar"), &word = Need("Word"), &card = Need("FuncsBar/Func"), &box = card.Need("Box"), &light = card.Need("Light");
    Image& ground = Need<Image>("BG");
    ground.SetAlpha(0);
    bar.SetLocalScale({1, 0});
    GameObject& beams = Need("Beams");
    beams.SetLocalScale(0);
    word.SetLocalScale(0);
    word.SetRotation(0);
    word.GetOrAdd<CanvasGroup>().alpha = 1;
    Sequence banner(Showing());
    banner.RealTime().Append(Tween::ScaleY(bar, 1.36f, 0.01f)).Insert(0.1f, Tween::Scale(beams, 1, 0.4f).With(Ease::OutBack)).Insert(0, Tween::Alpha(ground, bgShowAlpha, 0.2f));
    // Start, target and duration: each swing begins where the one before ends, as 0.28 + 0.08 =
    // 0.36, and the bar comes to rest at 1 after 0.42 seconds. Changed times must keep fitting
    // together, or two tweens would pull at the same scale.
    for (const auto& [at, to, seconds] : {std::tuple{0.2f, 0.85f, 0.08f}, {0.28f, 1.23f, 0.08f}, {0.36f, 0.9f, 0.03f}, {0.39f, 1.0f, 0.03f}})
        banner.Insert(at, Tween::ScaleY(bar, to, seconds));
    for (const auto& [at, to, seconds] : {std::tuple{0.1f, Vec2{1.76f, 0.6f}, 0.15f}, {0.25f, Vec2{0.88f, 2}, 0.1f}, {0.35f, Vec2{1.26f, 1}, 0.1f}, {0.45f, Vec2{1, 1}, 0.1f}})
        banner.Insert(at, Tween::Scale(word, to, seconds));
    // The swings get smaller and end at 0, so the word stands upright after 0.9 seconds.
    for (const auto& [at, to] : {std::pair{0.5f, 17.6f}, {0.6f, -8.3f}, {0.7f, 4.47f}, {0.8f, 0.0f}}) banner.Insert(at, Tween::Rotate(word, to, 0.1f));

    // A flight leaves the card at the button and its box turned and shrunk, so both are set back
    // before they come again.
    card.SetAnchoredPosition({0, 0});
    box.SetLocalScale(0);
    box.SetRotation(0);
    light.SetActive(false);
    CommonUtils::SetSprite(box.Need("Icon"), Pictures::Find(function.iconRes));
    box.Need<Text>("Text").SetText(function.name);
    // The card is whole after 0.1 + 0.4 seconds and is looked at for 1.2 more, so the banner
    // begins to close after 1.7.
    constexpr float untilCard = 0.1f, untilFlight = 1.2f;  // it lands while the stripe opens
    Sequence coming(Showing());
    coming.RealTime().Wait(untilCard).AppendCall([&light] {
        light.SetActive(true);
        light.Need<SkeletonGraphic>().Play(0, "Play", false);
    });
    // function is held by reference until then: the table's entry must stay in its place while the
    // card is shown.
    coming.Append(Tween::Scale(box, 1, 0.4f).With(Ease::InOutCirc)).Wait(untilFlight).AppendCall([this, &function, &light, &box, flies] {
        light.SetActive(false);
        DoEndAnim();
        // The parent is asked, not the button, which may still be hidden itself and is switched on
        // by FlyToButton(). If the row can't be seen, the card just shrinks.
        if (const GameObject* button = flies ? function.TryGetButton() : nullptr; button && button->Parent()->ActiveInHierarchy()) return FlyToButton(function);
        Sequence(Showing()).RealTime().Append(Tween::Scale(box, 0, 0.1f)).OnComplete([this] { OnEndAllAni(); });
    });
}

void StoryUnlockFuncPage::FlyToButton(const NewStoryUnlockFuncData& function) {
    // The caller has just checked that there is a button; without that check this would
    // dereference null.
    GameObject &card = Need("FuncsBar/Func"), &box = card.Need("Box"), &smoke = card.Need("SmokeSpine"), &button = *function.TryGetButton();
    Menu().LiftBars();
    button.SetActive(true);                          // in a row of buttons, its place is known only then
    // It keeps its place in the row but stays invisible until the card has landed.
    button.SetLocalScale(0);
    // The card moves in its parent's space, so the button's position in the world is turned into
    // that space first.
    const Vec2 place = card.Parent()->ToWorld().Inverse()(button.WorldPosition());
    // The box tips towards its goal: with the card at x = 0, a button at -300 gives 90 degrees,
    // one at 300 gives -90.
    const float turn = place.x < card.LocalPosition().x ? 90.0f : -90.0f;
    Sequence flight(Showing());
    // The box shrinks and turns in the second half, from 0.3 to 0.6, and has vanished when the
    // card arrives.
    flight.RealTime().Append(Tween::Jump(card, place, 100, 1, 0.6f).With(Ease::OutCirc)).Insert(0.3f, Tween::Scale(box, 0, 0.3f).With(Ease::OutCirc)).Insert(0.3f, Tween::Rotate(box, turn, 0.3f));
    // The button is held by a Ref because its screen may go away during the flight. Then its
    // growing is left out, but the smoke and the end still come.
    flight.AppendCall([this, &smoke, target = Ref<GameObject>(&button)] {
        smoke.SetActive(true);
        smoke.Need<SkeletonGraphic>().Play(0, "Play", false);
        Sequence up(Showing());
        up.RealTime();
        if (target) up.Append(Tween::Scale(*target, 1, 0.2f));
        up.Wait(0.3f).AppendCall([this, &smoke] {
            smoke.SetActive(false);
            OnEndAllAni();
        });
    });
}

void StoryUnlockFuncPage::DoEndAnim() {
    GameObject &bar = Need("Bar"), &word = Need("Word");
    // Kept in a member, unlike the other sequences, so that the next PlayShowAni() can kill it.
    closing_ = Sequence(Showing());
    closing_.RealTime().Append(Tween::Scale(bar, 1.1f, 0.08f)).Insert(0, Tween::Alpha(Need<Image>("BG"), 0, 0.2f)).Insert(0.2f, Tween::Scale(bar, 0, 0.1f)).Insert(0, Tween::Scale(Need("Beams"), 0, 0.25f));
    for (const auto& [at, to, seconds] : {std::tuple{0.0f, Vec2{1.47f, 0.78f}, 0.1f}, {0.1f, Vec2{1.05f, 1.68f}, 0.05f}, {0.15f, Vec2{1, 1}, 0.1f}, {0.25f, Vec2{1.86f, 1.86f}, 0.1f}})
        closing_.Insert(at, Tween::Scale(word, to, seconds));
    // The word fades while it grows for the last time, from 0.25 to 0.35, and is the last to go.
    closing_.Insert(0.25f, Tween::Alpha(word.GetOrAdd<CanvasGroup>(), 0, 0.1f));
}

// A garden that is open shows its new button, too.
void StoryUnlockFuncPage::OnEndAllAni() {
    Stories().GoNext();
    // The garden is looked up without creating it, and a null result passes through dynamic_cast
    // as null, so a garden that was never opened is not built for this.
    if (auto* garden = dynamic_cast<GardenMenu*>(SceneManager::GetInstance().GetUIBaseWithoutCreate("Garden/GardenMenu")); garden && garden->Object().ActiveInHierarchy())
        garden->Get<GardenViewPanel>().Refresh();
}
