/*
 * Runs one showing of a menu as a small state machine driven by holds on its work. Begin opens it,
 * Work blocks touches and hands out a hold, and once no hold is left GoOn decides by the state:
 * take touches again, start leaving, or close. An exit therefore sets the state and takes a
 * passing hold. Closing goes through the scene's manager, which calls SetUnActive to end the
 * showing.
 */
#include "ui/menus/UIBase.h"

#include <utility>

#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "lib/Log.h"
#include "ui/animation/AnimationPresets.h"
#include "ui/animation/CommonPanelUIAnim.h"
#include "ui/menus/CommonMenu.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIManager.h"

void UIBase::Fields(FieldVisitor& field) {
    field("UIType", UIType);
    field("UICanvasType", UICanvasType);
    field("_btn_Mask_Exit", maskExit_);
    field("_btn_Button_Exit", buttonExit_);
    field("panel", panel_);
    field("show", show_);
    field("hide", hide_);
}

void UIBase::DoInitData() {
    for (const Ref<Button>& exit : {buttonExit_, maskExit_}) {
        if (!exit) continue;
        // Lets the back key find this button as well as a tap.
        exit->back = true;
        exit->OnClick(this, [this] { DoExit(); });
    }
    InitData();
}

Lock::Hold UIBase::Begin() {
    showing_.Renew();
    work_.Renew();
    // Open before DoOnEntering runs: DoExit_WithAction ignores a menu in another state.
    state_ = State::Open;
    seen_ = false;
    if (!hide_.empty()) Panel().SetLocalScale(1);  // some exits leave it folded, and who fills it measures
    return Work();
}

GameObject& UIBase::Panel() { return panel_ ? *panel_ : Need("Content"); }
void UIBase::PlayPanel(const std::string& preset, std::function<void()> onComplete) { PlayPreset(preset, Panel(), {Showing(), std::move(onComplete)}); }
void UIBase::DoEnteringAnimation(std::function<void()> onComplete) {
    if (!show_.empty()) PlayPanel(show_, std::move(onComplete));
    else if (UIType == Type::Overlay) CommonPanelUIAnim::DOCommonShow(Object(), Showing(), std::move(onComplete));
    else onComplete();
}
void UIBase::DoExitAnim(std::function<void()> onComplete) {
    if (!hide_.empty()) PlayPanel(hide_, std::move(onComplete));
    else onComplete();
}

void UIBase::CheckStory() {
    if (storyHooks.begin("9#" + Name_UI)) SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
}

void UIBase::DoOnPausing(UIBase* pausedBy) {
    if (!pausedBy) {
        Log::Info("UIBase::this menu paused by unknow object");
    } else if (UIType == Type::MainPanel && pausedBy->UIType == Type::MainPanel) {
        SetActive(false);
    }
}

bool UIBase::InFront() const {
    const SceneManager* scene = SceneManager::Current();
    return state_ == State::Open && !work_.Busy() && scene && scene->GetCurrentSceneManager()->IsTop(*this) && !AnyPopUpPauses();
}
Lock::Hold UIBase::Work() {
    Object().GetOrAdd<CanvasGroup>().interactable = false;
    return work_.Take();
}
void UIBase::GoOn() {
    if (work_.Busy()) return;
    if (state_ == State::WantsToLeave) Leave();
    else if (state_ == State::Leaving) ExitWithoutAnim();
    else Object().GetOrAdd<CanvasGroup>().interactable = true;
}

void UIBase::OnTap(std::string_view button, std::function<void()> action, const std::string& function) { OnTap(Need<Button>(button), std::move(action), function); }
void UIBase::OnTap(Button& node, std::function<void()> action, const std::string& function) {
    // The resting scale is read here, not at the tap. The hold lives in the animation's callback,
    // so the action runs while the menu is still busy, and an exit it asks for waits until the
    // callback is dropped.
    node.OnClick(this, [this, &node, rest = node.Object().LocalScale(), action = std::move(action), function] {  // arrows are mirrored
        if (!function.empty() && storyHooks.isLocked(function)) return;
        CommonAnimation::DoJumpAni(node.Object(), {Showing(), [work = Work(), action] { action(); }}, rest.x, rest.y);
    });
}

void UIBase::DoExit_WithAction(std::function<void()> afterExit) {
    if (state_ != State::Open) return;
    // Set before Work: letting go of that hold calls GoOn, which reads the state and may close the
    // menu within this very call.
    state_ = State::WantsToLeave;
    afterExit_.Add(this, std::move(afterExit));
    Work();  // leaves at once when nobody else works
}

// It closes when the animation is over, or fails, or is dropped. One that nobody has seen yet goes without.
void UIBase::Leave() {
    state_ = State::Leaving;
    // Keeps work that begins and ends in DoBeforeExit from closing the menu early. Without an
    // animation this is the last hold, and the end of the function lets it go.
    const Lock::Hold leaving = Work();
    Guard("DoBeforeExit of " + Name_UI, [this] { DoBeforeExit(); });
    if (seen_) Guard("DoExitAnim of " + Name_UI, [&] { DoExitAnim([done = leaving]() mutable { done.reset(); }); });
}

void UIBase::ExitWithoutAnim() {
    if (SceneManager* scene = SceneManager::Current()) scene->GetCurrentSceneManager()->Close(*this);
}

void UIBase::SetUnActive() {
    SetActive(false);
    Guard("DoOnExiting of " + Name_UI, [this] { DoOnExiting(); });  // the menu below is shown in any case
    // After DoOnExiting, which still runs within the showing.
    showing_.End();
    state_ = State::Closed;
}

void UIBase::AddEvent_AfterExit(const Owner& owner, std::function<void()> callback) { afterExit_.Add(owner, std::move(callback)); }
