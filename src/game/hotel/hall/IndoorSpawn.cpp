/*
 * Runs the cat on one seat of the hall: animates it, walks it about and lets it sleep.
 * WelcomeNewCat starts afresh when IndoorManager names another cat; then the acts follow in a
 * circle. SetCatAnimation plays one, its end calls ReadyForPatrol, OnFrame moves the cat through
 * Walk, and arrival leads back through ResetAnim. Sleep breaks the circle until WakeUP. act_ is
 * renewed before another act, as the callbacks at the end of an act are tied to it. The seats
 * share the sounds of sleeping and running, so the last seat to stop ends them.
 */
#include "game/hotel/hall/IndoorSpawn.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/cats/AnimationController.h"
#include "game/cats/CatInteractionLoader.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/LoveTip.h"
#include "game/cats/PlayerCatsData.h"
#include "game/hotel/UIIndoor.h"
#include "ui/animation/SpineUtils.h"

namespace {
constexpr float walkSpeed = 0.4f * 60, runSpeed = 12 * 60;  // units a second, more with each second on the way
constexpr const char *sleepSound = "event:/Indoor/catSleep", *runSound = "event:/Indoor/Hall/sfx_cat_runing";

std::vector<IndoorSpawn*> Seats() {
    const GameObject* hall = GameObject::FindInScenes("UIIndoor");
    return hall ? hall->GetInChildren<IndoorSpawn>() : std::vector<IndoorSpawn*>();
}
}  // namespace

void IndoorManager::ShowFatCat(int catId) {
    for (IndoorSpawn* seat : Seats())
        if (seat->CurrentCatId == catId) seat->LoadFatCat();
}

SkeletonGraphic& IndoorSpawn::Cat() const { return catSpine_->Need<SkeletonGraphic>(); }

void IndoorSpawn::Init(UIIndoor& view, int seatId) {
    view_ = &view;
    SpawnId = seatId;
    catSpine_ = &Need("CatSpine");
    // Must be read before Face first flips the cat, since Face multiplies this value by -1 or 1.
    spineBaseScale = catSpine_->LocalScale().x;
    WelcomeNewCat();
    Object().SetLocalPosition(view.GetNearSafePos(Object().LocalPosition()));
    IndoorManager::onSeats.Add(this, [this] {
        if (view_->Object().ActiveInHierarchy()) WelcomeNewCat();  // a hall that comes back looks by itself
    });
}

void IndoorSpawn::WelcomeNewCat() {
    const int catId = IndoorManager::GetCatOnSeat(SpawnId);
    isStill_ = false;
    // An empty seat has id 0 and goes through the whole reset, even if it was empty before.
    if (catId && catId == CurrentCatId) {          // it goes on with what it does, perhaps in new clothes
        Cat().SetSlotsToSetupPose();
        return Data<PlayerCatsData>().CatDress(Cat(), catId);
    }
    // Needed before ResetAnim: with isSleep still set, CheckSleep would return true for the new
    // cat and no animation would be started for it.
    WakeUP();
    HearRunning(false);
    CurrentCatId = catId;
    stay_.Renew();
    mood_.Renew();
    Tweens::Kill(*catSpine_);
    closeState = duanging = onceCheck = false;
    isadding = Love::None;
    loveSliderNum = 0;
    StopHold();
    Need("LoveSlider").SetActive(false);
    Need<LoveTip>("LoveTip").Hide();
    LoadCat();
    ResetAnim();
}

void IndoorSpawn::LoadCat() {
    onceSleep = false;
    catSpine_->SetActive(CurrentCatId != 0);
    Need<Graphic>("").raycast = CurrentCatId != 0;
    if (!CurrentCatId) return;
    CommonUtils::SetCatSpine(Cat(), CurrentCatId, true);
    catSpine_->SetLocalPosition({0, 0});
    Face(spineState < 0);
}
void IndoorSpawn::LoadFatCat() {
    if (CurrentCatId) CommonUtils::SetCatSpine(Cat(), CurrentCatId, true);
    ResetAnim();
}

void IndoorSpawn::Enter(CatState state) { lastCatState = std::exchange(curCatState, state); }

void IndoorSpawn::ResetAnim() {
    curCatState = lastCatState = CatState::Normal;
    SetCatAnimation();
}
void IndoorSpawn::SetCatAnimation() {
    act_.Renew();
    if (!CurrentCatId || CheckSleep()) return;
    AnimationController::SetIndoorPatrolCatAnim(Cat(), act_, CurrentCatId, Random::Range(1, 5), [this] { ReadyForPatrol(false); });
}

// Each cat has one chance a visit, once it trusts the player.
bool IndoorSpawn::CheckSleep() {
    constexpr int trust = 3;
    constexpr float chance = 0.3f;
    if (isSleep) return true;
    // Too little closeness returns before onceSleep is set, so the chance is kept for when trust
    // has grown. The wrong hour, or a draw of 0.3 or more, uses it up.
    if (onceSleep || Data<PlayerCatsData>().GetCatTempData(CurrentCatId).closenessLv < trust) return false;
    onceSleep = true;
    if (!Table<CatInteractionLoader>().CheckSleepTime() || Random::Range(0.0f, 1.0f) >= chance) return false;
    isSleep = true;
    Cat().Play(0, "Rest_1", true);
    if (view_->InFront()) view_->PlaySound(sleepSound);  // else when the hall is back
    return true;
}
void IndoorSpawn::WakeUP() {
    if (!std::exchange(isSleep, false)) return;
    // This seat's own flag is already cleared, so only the other sleepers keep the sound going.
    if (std::ranges::none_of(Seats(), &IndoorSpawn::isSleep)) view_->StopSound(sleepSound);
}

void IndoorSpawn::BeHeard() const {
    if (isSleep) view_->PlaySound(sleepSound);
    if (runs_) view_->PlaySound(runSound);
}
void IndoorSpawn::HearRunning(bool runs) {
    if (std::exchange(runs_, runs) == runs) return;
    if (runs && view_->InFront()) view_->PlaySound(runSound);
    if (!runs && std::ranges::none_of(Seats(), &IndoorSpawn::runs_)) view_->StopSound(runSound);
}

void IndoorSpawn::StandStill(bool still) {
    isStill_ = still;
    // A running cat is in the state Walk, too, so it is stopped as well.
    if (still && curCatState == CatState::Walk) ResetAnim();
}

void IndoorSpawn::ReadyForPatrol(bool run) {
    // A cat that stands still plays another act in place, whose end leads back here, until
    // StandStill(false).
    if (isStill_ && !run) return ResetAnim();
    act_.Renew();
    speed = run ? runSpeed : walkSpeed;
    walked_ = 0;
    aimPos = view_->catPatrolManager->GetPatrolPos(SpawnId);
    Face(aimPos.x < Object().LocalPosition().x);
    Cat().Play(0, run ? "Run3" : "Walk", true);
    Enter(CatState::Walk);
}

void IndoorSpawn::Face(bool left) {
    const int side = left ? -1 : 1;
    const bool turns = std::exchange(spineState, side) != side;
    // Only x is mirrored: a base scale of 0.5 facing left gives {-0.5, 0.5}.
    catSpine_->SetLocalScale({spineBaseScale * static_cast<float>(side), spineBaseScale});
    if (!turns || !CatsInfoLoader::IsRedBean(CurrentCatId)) return;
    SpineUtils::SetInitialSkinNameByScale(Cat(), CurrentCatId);  // another face: whoever turns it plays something next
    Cat().Rebuild();
    Data<PlayerCatsData>().CatDress(Cat(), CurrentCatId);
}

void IndoorSpawn::OnFrame() {
    if (!view_ || !CurrentCatId) return;
    if (curCatState == CatState::Walk) Walk();
    if (holding_) Hold();
    // FillLove also runs when nothing is being added, as long as the slider isn't back at 0.
    if (isadding != Love::None || loveSliderNum > 0) FillLove();
}
void IndoorSpawn::Walk() {
    walked_ += Time::Delta();
    const Vec2 here = Object().LocalPosition(), way = aimPos - here;
    // The step grows with the time on the way: running for 0.5 s, with a frame of 0.02 s, it is
    // 720 * 0.5 * 0.02 = 7.2 units.
    const float left = way.Length(), step = speed * walked_ * Time::Delta();
    // An aim within one step is reached exactly, which also keeps a distance of 0 out of the
    // division.
    if (left > step) return Object().SetLocalPosition(here + way * (step / left));
    Object().SetLocalPosition(aimPos);
    if (lastCatState != CatState::Run) return ResetAnim();
    // Set before ReadyForPatrol, so that its Enter notes Run as the last state. That is what makes
    // the run go on from one aim to the next.
    curCatState = CatState::Run;
    ReadyForPatrol(true);
}

void IndoorSpawn::InsertAnim(const std::string& animation, int loopCount) {
    if (!CurrentCatId) return;
    // Otherwise OnFrame would go on moving the cat during the animation.
    if (curCatState == CatState::Walk) Enter(CatState::Aning);
    act_.Renew();
    // Below 0 it loops without a callback until another act takes over; 0 plays it once and 2
    // three times, and then the cat goes for a walk.
    if (loopCount < 0) Cat().Play(0, animation, true);
    else SpineUtils::PlayAnimMulitTimeWithComplateCall(&Cat(), act_, 0, animation, loopCount + 1, [this] { ReadyForPatrol(false); });
}
