// The garden's camera: it moves sideways only, and comes nearer for a cat, or goes further away for building.
#include <algorithm>
#include <cmath>

#include "engine/Canvas.h"
#include "engine/Pointer.h"
#include "engine/Time.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenMenu.h"

namespace {
constexpr float nearCells = 2;                     // a place that is so near needs no way
constexpr float roomSize_build = 6.4f;             // of the camera
}  // namespace

void Garden::InitCam() {
    oriCamSize_ = gardenCam->orthographicSize;
    houseCamSize_ = catHouseCam->orthographicSize;
    FitCams();
    SetCamPos(camArea_.x);
}

// The screen's shape says how much is seen, and so how far one may go.
void Garden::FitCams() {
    const Vec2 screen = Screen::Pixels();
    const float half = oriCamSize_ * screen.x / screen.y;
    camArea_ = {GridMapX.x + half, std::max(GridMapX.y - half, GridMapX.x + half)};
    dragBgSpeed_ = 2 * half / screen.x;
    camSightRange_ = static_cast<int>(std::ceil(half));
    camSightRange_Build_ = static_cast<int>(std::ceil(half * focusCamSize_build / oriCamSize_));
    const GardenArea& room = gardenData->catHouseRect;
    const int width = 2 * static_cast<int>(std::ceil(houseCamSize_ * screen.x / screen.y)) - 2;
    catHouseGroundRect_ = {room.x + (room.width - width) / 2, room.y + 1, width, gardenData->catHouseGround - 1};
}
void Garden::OnNewScreen() {
    FitCams();
    if (IsCatHouseMode()) {
        for (const auto& cat : catList) {
            if (cat->IsBusy()) continue;
            BringIntoSight(*cat);
            if (cat->state != GardenCat::State::sleeping) cat->ForceIdleState(0, true, true);  // a way begun before may lead out of it
        }
        return;
    }
    oriCamPos_.x = std::clamp(oriCamPos_.x, camArea_.x, camArea_.y);
    const Vec2 now = gardenCam->Object().LocalPosition();
    if (now.y == 0) SetCamPos(now.x);              // else it is with a cat
    if (NowState != State::otherPlace) ShowCats(true, true);  // more of them may be in sight
}

// Beside what is seen of its room a cat finds no way back.
void Garden::BringIntoSight(GardenCat& cat) const {
    const GardenArea& seen = catHouseGroundRect_;
    if (cat.point.x >= seen.x && cat.point.x <= seen.x + seen.width) return;
    cat.CarryTo((Trip().OnTrip() ? gardenData->catHouseCatPos : GetRandomCatPos(true)).Point());
}

// As nothing has moved them yet, whatever the player was busy with.
void Garden::ResetCams() {
    onCamGoEnd_ = nullptr;
    gardenCam->orthographicSize = oriCamSize_;
    gardenCam->Object().SetLocalPosition({gardenCam->Object().LocalPosition().x, 0});
    catHouseCam->orthographicSize = houseCamSize_;
    catHouseCam->Object().SetLocalPosition({0, 0});
}

void Garden::SetCamPos(float x) {
    x = std::clamp(x, camArea_.x, camArea_.y);
    gardenCam->Object().SetLocalPosition({x, 0});
    const int sight = static_cast<int>(std::lround(x));
    if (sight == camNowSighPoint_) return;
    camNowSighPoint_ = sight;
    ShowCats(true, true);
}

// --- dragging ---

void Garden::FollowDrag() {
    if (movedFar_) CamMove(dragFrom_ - Pointer::Position().x);
}
void Garden::CamMove(float delta) {
    if (delta == 0) {                              // a finger that rests stops the ground
        viewLastDelta_ *= std::pow(0.0001f, Time::UnscaledDelta());
        return;
    }
    viewLastDelta_ = delta;
    SetCamPos(gardenCam->Object().LocalPosition().x + dragBgSpeed_ * delta);
    dragFrom_ = Pointer::Position().x;
}
void Garden::CamMoveAuto() {
    if (viewLastDelta_ == 0) return;
    const float side = viewLastDelta_ < 0 ? -1.0f : 1.0f, step = std::min(std::abs(viewLastDelta_), static_cast<float>(deDragSpeedMax));
    CamMove(step * side);
    viewLastDelta_ = std::max(step - 1, 0.0f) * side;
}

// --- to a place ---

void Garden::SetCamGo(GardenPlace place, Done end) {
    const GameObject* object = GetConstTransform(place);
    viewStartPos_ = gardenCam->Object().LocalPosition().x;
    if (!object || std::abs(object->WorldPosition().x - viewStartPos_) <= nearCells) return end();
    toGoPos_ = std::clamp(object->Child(0).WorldPosition().x, camArea_.x, camArea_.y);
    countingTime_ = 0;
    onCamGoEnd_ = {gardenMenu->Showing(), [end = std::move(end), work = gardenMenu->Work()]() mutable {
        work.reset();                              // what follows may open a menu
        end();
    }};
    NowState = State::camGoing;
}
void Garden::CamGoing() {
    countingTime_ += Time::Delta();
    const float part = std::min(countingTime_ / gardenData->camMoveTime, 1.0f);
    SetCamPos(viewStartPos_ + ValueOf(focusCamCurve, part) * (toGoPos_ - viewStartPos_));
    if (part < 1) return;
    SetCamPos(toGoPos_);
    NowState = State::viewGarden;
    std::exchange(onCamGoEnd_, {})();
}

// --- focus ---

Vec2 Garden::FocusPoint() const {
    if (!selectingCat) return oriCamPos_;
    Vec2 point = selectingCat->TransformPos() + Vec2{0, 0.5f};
    if (IsCatHouseMode()) point.y = std::max(point.y, static_cast<float>(gardenData->catHouseRect.y) + focusCamSize - BehindBar());  // nothing is below the floor
    return point;
}
// So much of the view, in cells, lies behind the bar of the cat in focus.
float Garden::BehindBar() const {
    constexpr float bar = 140;                     // on the menu
    return camFocusType_ == CamFocusType::cat ? 2 * focusCamSize * bar / gardenMenu->Object().Size().y : 0;
}
float Garden::FocusSize() const {
    if (camFocusType_ == CamFocusType::buildView) return IsCatHouseMode() ? roomSize_build : focusCamSize_build;
    if (IsCatHouseMode() && !FocusMoves()) return houseCamSize_;
    return camFocusType_ == CamFocusType::photo ? focusCamSize_photo : focusCamSize;
}
bool Garden::FocusMoves() const { return camFocusType_ == CamFocusType::cat || camFocusType_ == CamFocusType::catStory; }

void Garden::StartCamFocus(bool isFocus, CamFocusType kind, Done end) {
    if (NowState == State::camGoing) onCamGoEnd_ = nullptr;  // it will not arrive
    camFocusType_ = kind;
    countingTime_ = focusCamTime;
    NowState = isFocus ? State::camFocus : State::camFocusBack;
    if (isFocus) {
        oriCamPos_ = Cam().Object().LocalPosition();
        camFocusToPos_ = FocusMoves() ? FocusPoint() : IsCatHouseMode() && kind == CamFocusType::buildView ? RoomBesideBars() : oriCamPos_;
    }
    if (!(kind == CamFocusType::buildView && onCamGoEnd_)) onCamGoEnd_ = std::move(end);
}

// Nothing is seen beyond the walls; the floor goes on.
Vec2 Garden::WithinRoom(Vec2 target) const {
    const Vec2 screen = Screen::Pixels(), middle = oriCamPos_;
    const float high = std::max(0.0f, houseCamSize_ - FocusSize()), wide = high * screen.x / screen.y;
    return {std::clamp(target.x, middle.x - wide, middle.x + wide), std::clamp(target.y, middle.y - high - BehindBar(), middle.y + high)};
}
Rect Garden::BesideBars() const {
    constexpr Vec2 bars{144, 120};                 // on the menu
    const Vec2 canvas = gardenMenu->Object().Size(), middle = Cam().Object().WorldPosition();
    const float cells = 2 * Cam().orthographicSize / canvas.y, wide = canvas.x * cells, high = canvas.y * cells;
    return {middle.x - wide / 2 + bars.x * cells, middle.y - high / 2 + bars.y * cells, wide - bars.x * cells, high - bars.y * cells};
}
Vec2 Garden::RoomBesideBars() const {
    const Rect now = BesideBars();
    const GardenArea& room = gardenData->catHouseRect;
    const Vec2 middle = Cam().Object().WorldPosition();
    const float nearer = roomSize_build / Cam().orthographicSize, left = static_cast<float>(std::max(room.x, catHouseGroundRect_.x));
    return {std::min(0.0f, left - (now.x - middle.x) * nearer), static_cast<float>(room.y) - (now.y - middle.y) * nearer};
}
// 0: from where it started; 1: at its target.
void Garden::PlaceCam(float part) {
    Camera& cam = Cam();
    const Vec2 target = IsCatHouseMode() && FocusMoves() ? WithinRoom(FocusPoint()) : camFocusToPos_;
    if (FocusMoves() || IsCatHouseMode()) cam.Object().SetLocalPosition(oriCamPos_ + (target - oriCamPos_) * part);
    const float size = IsCatHouseMode() ? houseCamSize_ : oriCamSize_;
    cam.orthographicSize = size + (FocusSize() - size) * part;
}

// In its house the cat goes where it is sent, and the player stays with it.
void Garden::FollowCat() {
    if (IsCatHouseMode() && selectingCat) PlaceCam(1);
}

void Garden::UpdateCamFocus() {
    const bool back = NowState == State::camFocusBack;
    if (!back && countingTime_ == focusCamTime) CatsRest(true);
    countingTime_ -= Time::Delta();
    const float part = ValueOf(focusCamCurve, std::clamp(1 - countingTime_ / focusCamTime, 0.0f, 1.0f));
    PlaceCam(back ? 1 - part : part);
    if (countingTime_ > 0) return;
    PlaceCam(back ? 0 : 1);
    StayAtFinger();                                // one that is still down doesn't drag from where it was long ago
    back ? EndFocusBack() : EndFocus();
}
void Garden::EndFocus() {
    constexpr State then[] = {State::catFocusing, State::building, State::miniGame, State::tripCameraMode};
    NowState = then[static_cast<int>(camFocusType_)];
}
void Garden::EndFocusBack() {
    NowState = IsCatHouseMode() ? State::catHouse : State::viewGarden;
    std::exchange(onCamGoEnd_, {})();
    CatsRest(false);
}
// They wait while the player is busy with one of them, or builds.
void Garden::CatsRest(bool rest) {
    if (camFocusType_ == CamFocusType::photo) return;
    const bool goesOn = IsCatHouseMode() && camFocusType_ == CamFocusType::cat && selectingCat && selectingCat->IsBusy();
    catUpdateble_ = !rest || goesOn;
    SetAllCatsWait(rest);
}
