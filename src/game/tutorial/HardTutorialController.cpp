/*
 * Leads the player through stages on the real game, with a marker, a hand and a hole in the cover.
 * Init collects the stages and GoTo enters one, or gives control back to the page when none is
 * left. OnFrame finds the current control, has the target look at it and moves the marker there.
 * Taps lead on through the target's callback; a dragged card leads on through the card fight's
 * answer, while r counts the points of its way.
 */
#include "game/tutorial/HardTutorialController.h"

#include <algorithm>
#include <cmath>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "engine/Figure.h"
#include "engine/Time.h"
#include "game/cardbattle/CardTouchListener.h"
#include "game/story/NewStoryManager.h"
#include "lib/Log.h"

bool StoryTutorialPage::Begin(GameObject& lesson) {
    auto* controller = lesson.Get<HardTutorialController>();
    if (controller) controller->Init(*this);
    return controller != nullptr;
}

namespace {
// The one on the left: cards change their order when they are touched.
GameObject& FirstCard(GameObject& card) {
    const std::vector<GameObject*> cards = card.Parent()->Children();
    // Siblings with another name count as lying at 1e6, so they lose against any real card. The
    // card itself is among the children, so there is always a result.
    return **std::ranges::min_element(cards, {}, [&](const GameObject* one) { return one->name == card.name ? one->WorldPosition().x : 1e6f; });
}
Rect Around(Vec2 place) {
    constexpr float radius = 64;
    return {place.x - radius, place.y - radius, 2 * radius, 2 * radius};
}
}  // namespace

void HardTutorialController::Fields(FieldVisitor& field) {
    BaseTutorialUI::Fields(field);
    field("DynamicTarget", DynamicTarget);
    field("DragMode", DragMode);
    field("isComboDrag", isComboDrag);
    field("targetName", targetName);
    field("targetPos", targetPos);
    field("watched", watched);
}

void HardTutorialController::Init(StoryLessonPage& page) {
    constexpr float dark = 0.6f;
    page_ = &page;
    color = Color::Hex(0x1e1008, 0);
    FadeIn(dark);
    const auto* stories = FindManager<NewStoryManager>();
    // Names and places are read by the same index, so both lists must be equally long. An empty
    // name leaves the place to decide.
    if (DynamicTarget)
        for (std::size_t i = 0; i < stories->TutorialTargetPos.size(); ++i) stages_.push_back({stories->TutorialTargetName[i], stories->TutorialTargetPos[i]});
    else
        for (const std::string& name : targetName) stages_.push_back({name, {}});
    target_ = std::make_unique<TutorialTarget>(*this, [this] {
        if (!DragMode) GoTo(r + 1);
    });
    // With no stages this ends the lesson at once and clears page_, hence the question before the
    // drag begins.
    GoTo(0);
    if (DragMode && page_) BeginDrag();
}

void HardTutorialController::GoTo(int stage) {
    r = stage;
    lacks_ = 0;
    // A hidden marker tells PointAt that the stage is new, and the page speaks again.
    Need("Target").SetActive(false);
    if (r < static_cast<int>(stages_.size()) || !page_) return;
    // page_ is emptied before the call, so whatever runs from there already finds the lesson over.
    std::exchange(page_, nullptr)->BackFromTutorial();
}

// The card fight says whether the card was dropped where it should be: else it lies in the hand again.
void HardTutorialController::BeginDrag() {
    constexpr int toSkill = 1, combo = 4;
    QEventSystem::GetInstance().Send(ClientMessageConst::CardGameDragTutorial, Json::object({{"arg", isComboDrag ? combo : toSkill}}));
    const GameObject* card = stages_.empty() ? nullptr : GameObject::FindInScenes(stages_[0].name);
    auto* hand = card ? card->GetInParents<CardTouchListener>() : nullptr;
    // No card, or no hand around it: the lesson ends instead of waiting for a drop that can't
    // come.
    if (!hand) return GoTo(static_cast<int>(stages_.size()));
    constexpr int mostMisses = 5;                  // then the player may play as well without it
    hand->onDragTutorial.Add(this, [this, hand](bool isRight) {
        // Only wrong drops are counted; the fifth one ends the lesson, too. Before that the stage
        // starts anew.
        const bool isOver = isRight || ++misses_ >= mostMisses;
        if (isOver) hand->dragTutorialState.reset();
        GoTo(isOver ? static_cast<int>(stages_.size()) : 0);
    });
}

void HardTutorialController::OnFrame() {
    constexpr double patience = 4;
    if (!page_) return;
    if (Pointer::Held()) return Follow();          // a cover that changed under a finger would swallow its tap
    // Without a finger on the screen the card is back at the start of its way.
    if (DragMode) r = 0;
    Stage& stage = stages_[r];
    const auto& places = FindManager<NewStoryManager>()->TutorialTargetPos;
    // A list of another length no longer fits the stages, so the last known place stays.
    if (DynamicTarget && places.size() == stages_.size()) stage.place = places[r];  // it may have moved on a screen that was unfolded
    GameObject* control = stage.name.empty() ? nullptr : GameObject::FindInScenes(stage.name);
    if (DragMode && control) control = &FirstCard(*control);
    const auto state = stage.name.empty() ? target_->LookAt(stage.place) : target_->Look(control);
    // Relies on the order of State: Waiting and Ready reset the clock, Missing and Covered let it
    // run unless the server is being waited for.
    lacks_ = state >= TutorialTarget::State::Waiting || IsServerAsked() ? 0 : lacks_ + Time::UnscaledDelta();  // the clock runs on while the phone rings
    if (lacks_ > patience) {
        Log::Warning("HardTutorialController: nothing to tap for stage " + std::to_string(r) + " of " + Name());
        // A drag is a single action and ends as a whole; with taps only this stage is skipped.
        return GoTo(DragMode ? static_cast<int>(stages_.size()) : r + 1);
    }
    constexpr float margin = 8, small = 300;  // a whole scene takes taps, too
    const Rect rect = control ? WorldRect(*control) : target_->Control() ? WorldRect(*target_->Control()) : Rect{};
    // A button 100 wide gets a hole of 116. Something 300 wide or more, or nothing found, gets the
    // circle around the stage's place.
    if (rect.width > 0 && rect.width < small) PointAt({rect.x - margin, rect.y - margin, rect.width + 2 * margin, rect.height + 2 * margin});
    else PointAt(Around(stage.place));
    // After PointAt, because the way starts from where the marker has just been set.
    if (DragMode) ShowWay();
}

void HardTutorialController::PointAt(const Rect& place) {
    GameObject& marker = Need("Target");
    marker.SetWorldPosition(place.Center());
    marker.SetSize(place.Size());
    PointWith(marker.Need("TutorialHand"), place.Center());
    if (!marker.ActiveSelf()) {
        marker.SetActive(true);
        page_->Speak(r, marker);
    }
    // Only a stage with a name restricts the hole to its target. LookAt gives the target no
    // object, so Gets would refuse the taps there.
    const bool isNamed = !DragMode && !stages_[r].name.empty();
    std::vector<Hole> holes{{place, 18, true, isNamed ? target_.get() : nullptr}};
    for (const std::string& path : watched)
        if (const GameObject* seen = GameObject::FindInScenes(path)) holes.push_back({WorldRect(*seen), 12, false});
    Cover(holes);
}

void HardTutorialController::ShowWay() {
    constexpr double aLeg = 0.7;
    dragOriginPos = Need("Target").WorldPosition();
    // With two points a round takes 2.1 seconds: one leg to each and one of rest. After 1.05
    // seconds legs is 1.5, and the hand is halfway between the first point and the second.
    const double legs = std::fmod(Time::SinceStart() / aLeg, static_cast<double>(targetPos.size()) + 1);  // and a rest at its end
    const auto leg = static_cast<std::size_t>(legs);
    const Vec2 from = leg == 0 ? Vec2{} : targetPos[leg - 1], to = leg < targetPos.size() ? targetPos[leg] : from;
    Need("Target/TutorialHand").SetWorldPosition(dragOriginPos + from + (to - from) * static_cast<float>(legs - std::floor(legs)));
}

// From place to place: the hand waits at the next one.
void HardTutorialController::Follow() {
    constexpr float near = 20;
    if (Pointer::Pressed()) pressed_ = Pointer::World();
    // Until the finger has moved 20 units the cover stays as it is, so a mere tap still arrives.
    const bool isTap = r == 0 && (Pointer::World() - pressed_).Length() < near;
    if (!DragMode || isTap || r >= static_cast<int>(targetPos.size())) return;
    const Vec2 place = dragOriginPos + targetPos[r];
    PointAt(Around(place));
    // r may now go beyond stages_: PointAt reads the stage's name only outside DragMode, and
    // OnFrame sets r back to 0 when the finger is lifted.
    if ((Pointer::World() - place).Length() < near) ++r;
}
