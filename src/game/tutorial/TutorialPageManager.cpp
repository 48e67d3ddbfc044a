/*
 * Plays a lesson as a row of steps. The page gives itself to the manager, which collects the step
 * components among its children, shows them one at a time and returns to the page after the last.
 * A highlighting step looks for its targets in each frame, opens holes in its cover for them once
 * they are ready, and gives up when they are lacking too long. The manager keeps the index of the
 * spoken line and the memory of a lost target across the steps.
 */
#include "game/tutorial/TutorialPageManager.h"

#include <algorithm>

#include "core/TimeUtils.h"
#include "engine/ObjectTree.h"
#include "engine/Pointer.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "lib/Log.h"
#include "ui/widgets/CommonTutorialReciver.h"

// --- the page ---

bool StoryNewTutorialPage::Begin(GameObject& lesson) {
    auto* pages = lesson.Get<TutorialPageManager>();
    if (pages) pages->InitData(*this);
    return pages != nullptr;
}

void TutorialPageManager::InitData(StoryLessonPage& page) {
    page_ = &page;
    // Each step is hidden as it is collected, so that only the one shown by UpdateStep is active.
    // Children without a step component are passed over.
    for (GameObject* child : Object().Children())
        if (auto* step = child->Get<TutorialStepUI>()) steps_.emplace_back(step)->SetActive(false);
    UpdateStep();
}
void TutorialPageManager::UpdateStep() {
    if (currentStepIndex < static_cast<int>(steps_.size())) steps_[currentStepIndex]->DoShow(*this);
    else page_->BackFromTutorial();
}
void TutorialPageManager::GoNextStep() {
    // The index moves on before UpdateStep, because the next step may call GoNextStep from within
    // its own DoShow, as a highlight without targets does.
    steps_.at(currentStepIndex++)->SetActive(false);
    page_->Hush();
    UpdateStep();
}
void TutorialPageManager::Speak(const GameObject& target) { page_->Speak(CurSpeakIndex++, target); }

// --- the steps ---

void TutorialStepUI::DoShow(TutorialPageManager& page) {
    page_ = &page;
    SetActive(true);
    _DoShow();
}
void TutorialStepUI::GoNextStep() {
    // A timer or a tap may still arrive when the step is over. Being inactive by then, it must not
    // advance the manager again, or the following step would be skipped.
    if (page_ && Object().ActiveSelf()) page_->GoNextStep();
}

void WaitForNextStepTool::Fields(FieldVisitor& field) {
    BaseTutorialUI::Fields(field);
    field("waitTime", waitTime);
    field("isShowImg", isShowImg);
}
void WaitForNextStepTool::_DoShow() {
    constexpr float dark = 0.48f;
    color = {0, 0, 0, isShowImg ? dark : 0};
    Cover({});
    TimeUtils::GetInstance().AddOnceInterval(this, [this] { GoNextStep(); }, waitTime);
}

void HighLightUITool::Fields(FieldVisitor& field) {
    BaseTutorialUI::Fields(field);
    field("hightLightObjPaths", hightLightObjPaths);
    field("hightLightObjEventKeys", hightLightObjEventKeys);
    field("isShowHand", isShowHand);
    field("offsetPosition", offsetPosition);
}

void HighLightUITool::_DoShow() {
    // Transparent at first, and without holes: the cover darkens in Point, when the targets are
    // ready.
    color = Color::Hex(0x1e1008, 0);
    Cover({});
    lacks_ = 0;
    aims_.resize(TargetCount());
    for (Aim& aim : aims_) aim.target = std::make_unique<TutorialTarget>(*this, [this] { GoNextStep(); });
    if (!aims_.empty()) return;
    Log::Warning("HighLightUITool: step " + Name() + " of " + Page().Name() + " points at nothing");
    GoNextStep();
}

GameObject* HighLightUITool::Find(std::size_t index) const {
    // Paths are numbered first, then event keys: with two paths, index 2 is the first key.
    const std::size_t paths = hightLightObjPaths.size();
    return index < paths ? GameObject::FindInScenes(hightLightObjPaths[index]) : CommonTutorialReciver::Find(hightLightObjEventKeys[index - paths]);
}

// A menu that is just opening gets its time, a tile on which an act waits more of it. A cover that changed under a finger would swallow its tap.
void HighLightUITool::OnFrame() {
    constexpr double aBoardIsLaid = 20;
    if (Pointer::Held() || aims_.empty()) return;
    // After a lost target the next one gets 1 second instead of 4, so that a row of missing
    // targets doesn't hold the player up for long.
    const double aMenuOpens = Page().isLost ? 1 : 4;
    using enum TutorialTarget::State;
    auto worst = Ready;
    for (std::size_t i = 0; i < aims_.size(); ++i) {
        aims_[i].object = Find(i);
        // The states are ordered, and the least ready target decides for the whole step.
        worst = std::min(worst, aims_[i].target->Look(aims_[i].object.Get()));
    }
    // Only an unbroken lack counts, as one good frame sets it back to 0. The time is unscaled, so
    // a paused game can't stop it.
    lacks_ = worst >= Waiting || IsServerAsked() ? 0 : lacks_ + Time::UnscaledDelta();  // the clock runs on while the phone rings
    if (worst == Ready && !isTaken_) Point();
    const bool isTile = !hightLightObjEventKeys.empty() && hightLightObjEventKeys.front().starts_with("Tile_");
    // The 20 seconds are for a tile that hasn't been pointed at yet; once it has, the short limit
    // holds for it too.
    if (lacks_ > (isTaken_ || !isTile ? aMenuOpens : aBoardIsLaid)) {
        Log::Warning("HighLightUITool: nothing to tap for step " + Name() + " of " + Page().Name());
        Page().isLost = true;
        // Point would have used up one line with Speak. Where it never ran, the line is passed
        // over here, so that later targets keep their own texts.
        if (!isTaken_) Page().PassLine();
        return GoNextStep();
    }
    constexpr double noticed = 1;
    if (!isTaken_ && !wait_ && lacks_ > noticed) wait_ = Templates::Instantiate("Story/TutorialWait", &Object());
    if (!isTaken_) return;
    // Built anew in each frame, so that holes and hands follow targets that move.
    std::vector<Hole> holes;
    for (const Aim& aim : aims_) {
        if (!aim.object) continue;
        holes.push_back({WithLabel(*aim.object), 12, true, aim.target.get()});
        if (aim.hand) PointWith(*aim.hand, aim.object->ToWorld()(aim.object->GetRect().Center()) + offsetPosition);
    }
    Cover(holes);
}

// What is written below a button belongs to it.
Rect HighLightUITool::WithLabel(const GameObject& object) {
    constexpr float margin = 3, label = 18;
    const Rect own = WorldRect(object);
    Rect whole = own;
    for (const Text* text : object.GetInChildren<Text>(false)) {
        const Rect words = WorldRect(text->Object());
        // A text widens the hole by at most 18 beyond the button's own edge: with the button at x
        // 100, a text at 70 gives 82, and one at 110 leaves 100.
        const float x = std::clamp(words.x, own.x - label, whole.x), y = std::clamp(words.y, own.y - label, whole.y);
        whole = {x, y, std::clamp(words.Right(), whole.Right(), own.Right() + label) - x, std::clamp(words.Top(), whole.Top(), own.Top() + label) - y};
    }
    return {whole.x - margin, whole.y - margin, whole.width + 2 * margin, whole.height + 2 * margin};
}

void HighLightUITool::Point() {
    constexpr float dark = 0.62f;
    // Keeps OnFrame from calling Point again, which would speak a further line and add more hands.
    isTaken_ = true;
    Page().isLost = false;
    if (wait_) wait_->Destroy();
    FadeIn(dark);
    for (Aim& aim : aims_)
        if (isShowHand) aim.hand = Templates::Instantiate("Story/TutorialHand", &Object());
    const auto right = [](const Aim& aim) { return WorldRect(*aim.object).Right(); };
    // One line serves all targets; it is spoken beside the one that reaches farthest to the right.
    Page().Speak(*std::ranges::max_element(aims_, {}, right)->object);
}
