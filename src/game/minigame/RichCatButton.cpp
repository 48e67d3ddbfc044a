/*
 * Lets the rich cat wander while visits are left and opens its menu after a tap. Rest and
 * DoRichCatMove take turns: a rest ends in a walk, and the walk ends in a rest. The timers and
 * walks belong to stroll_, so UpDateRichCatBtn and GoRichCat renew it and stop the running
 * movement before they begin something else; otherwise two such rounds would run side by side.
 */
#include "game/minigame/RichCatButton.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIBase.h"
#include "ui/menus/UIConstant.h"

namespace {
constexpr float size = 0.6f;
}  // namespace

SkeletonGraphic& RichCatButton::Cat() const { return Need<SkeletonGraphic>("Spine"); }
void RichCatButton::OnCreate() {
    Need<Button>("Spine").OnClick(this, [this] { GoRichCat(); });
}

void RichCatButton::UpDateRichCatBtn() {
    constexpr float outside = 300, farewell = 1.3f;
    // A locked menu counts as no visits, so the cat stays away until it is unlocked.
    const int left = storyHooks.isLocked(UIConstant::UI_Menu_RichCat) ? 0 : Data<MiniGamePlayerData>().richCatEventCount;
    const int before = std::exchange(lastCheckCount, left);
    stroll_.Renew();
    Tweens::Kill(Cat().Object());
    // Going from 1 to 0 keeps the object on for the farewell, and WalkTo switches it off at the
    // end. From 0 to 0 it is hidden at once.
    Object().SetActive(left > 0 || before > 0);
    if (left > 0) Rest();
    else if (before > 0) WalkTo({outside, Cat().Object().LocalPosition().y}, farewell, [this] { Object().SetActive(false); });
}
void RichCatButton::Rest() {
    // Undoes the mirroring that WalkTo leaves after a walk to the right.
    Cat().Object().SetLocalScale(size);
    Cat().Play(0, Random::Range(0, 2) ? "Idle_1" : "Idle_2", true);
    TimeUtils::GetInstance().AddOnceInterval(stroll_, [this] { DoRichCatMove(); }, Random::Range(5.0f, 8.0f));
}
void RichCatButton::DoRichCatMove() {
    const GameObject& area = Need("CatMoveRect");
    const Vec2 half = area.Size() * 0.5f, middle = area.LocalPosition();
    // An area of 200 by 100 gives up to 100 sideways and 50 up or down from its middle. Area and
    // cat need the same parent space, as both are measured by local position.
    WalkTo(middle + Vec2{Random::Range(-half.x, half.x), Random::Range(-half.y, half.y)}, 0.8f, [this] { Rest(); });
}
void RichCatButton::WalkTo(Vec2 place, float seconds, std::function<void()> there) {
    GameObject& cat = Cat().Object();
    cat.SetLocalScale(Vec2{place.x > cat.LocalPosition().x ? -size : size, size});
    Cat().Play(0, "Walk", true);
    Sequence(stroll_).Append(Tween::LocalMove(cat, place, seconds)).AppendCall(std::move(there));
}

void RichCatButton::GoRichCat() {
    constexpr const char* click = "Click";
    // A second tap during the animation would start it over and put off the menu.
    if (Cat().Plays(click)) return;
    stroll_.Renew();
    Tweens::Kill(Cat().Object());
    Cat().Play(0, click, false);
    TimeUtils::GetInstance().AddOnceInterval(stroll_, [this] {
        const UIBase* hall = nullptr;
        // The nearest menu above this button decides; without one the panel opens anyway.
        for (GameObject* node = &Object(); node && !hall; node = node->Parent()) hall = node->Get<UIBase>();
        Rest();
        if (!hall || hall->InFront()) SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_RichCat);  // unless the player has gone on meanwhile
    }, Cat().Length(click));
}
