/*
 * Moves figures along the street before the hotel and takes them from a pool and back. StreetView
 * decides when somebody appears, and Add hands the figure its type and remaining seconds. From
 * then on StreetCat works out its place from the time left, not from steps, so a walk can begin
 * anywhere on the way. Passers cross the whole street and leave; guests stop at the middle, rise
 * towards the door while fading, and then leave.
 */
#include "game/guests/StreetCat.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "engine/Canvas.h"
#include "engine/Figure.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/guests/CustomManager.h"
#include "game/guests/GuestFigure.h"
#include "ui/widgets/ObjectPool.h"

namespace {
constexpr float fadeTime = 0.8f, customEndTime = 1.2f;
}  // namespace

void StreetCat::InitData(StreetView& street, int customType, bool isCustom, float secondsLeft) {
    street_ = &street;
    look_ = &Object().GetOrAdd<CanvasGroup>();
    isCustom_ = isCustom;
    left_ = secondsLeft;
    shown_ = 0;
    faceRight_ = Random::Range(0, 2) == 1;
    nowY_ = Random::Range(street.minY, street.maxY);
    SkeletonGraphic& figure = Need<SkeletonGraphic>("Figure");
    figure.startFlip = !faceRight_;
    DressGuest(figure, customType, Random::Range(0, 2) == 1);
    figure.Play(0, "Walk", true);
    // Places the figure at once, since StreetView::Add sorts it by its height right afterwards.
    OnFrame();
}

void StreetCat::OnFrame() {
    // Time below 0 means the walk is over; without this test a guest would be moved here while the
    // tween of GoIn moves it too.
    if (!street_ || left_ < 0) return;
    left_ -= Time::Delta();
    shown_ += Time::Delta();
    const float begin = faceRight_ ? street_->leftX : street_->rightX, end = isCustom_ ? street_->midX : faceRight_ ? street_->rightX : street_->leftX;
    // A guest may have more time than the way takes. With 11 seconds left of a 5 second way the
    // part is below 0 and clamped, so it stays at the edge until 5 are left.
    const float part = std::clamp(1 - left_ / (isCustom_ ? StreetView::customTime : StreetView::passTime), 0.0f, 1.0f);
    Object().SetAnchoredPosition({begin + (end - begin) * part, nowY_});
    // Passers fade in and also out over their last 0.8 seconds; guests only fade in, as GoIn does
    // the rest.
    look_->alpha = std::clamp(std::min(shown_, isCustom_ ? fadeTime : left_) / fadeTime, 0.0f, 1.0f);
    if (left_ >= 0) return;
    if (isCustom_) GoIn();
    else Leave();
}

void StreetCat::GoIn() {
    Sequence(UseOf(Object())).Append(Tween::Value(this, nowY_, street_->endY, customEndTime, [this](float y) {
        Object().SetAnchoredPosition({street_->midX, y});
        look_->alpha = std::clamp(1 - (y - street_->fadeY) / (street_->endY - street_->fadeY), 0.0f, 1.0f);
    })).AppendCall([this] { Leave(); });
}
void StreetCat::Leave() { ObjectPool::Instance().Unspawn(&Object()); }

void StreetView::Fields(FieldVisitor& field) {
    field("leftX", leftX);
    field("midX", midX);
    field("rightX", rightX);
    field("minY", minY);
    field("maxY", maxY);
    field("endY", endY);
    field("fadeY", fadeY);
}

bool StreetView::IsActiveTime() {
    const auto now = DateUtils::GetNowTimeDateTime();
    return now.hour > 4 && (now.hour < 23 || now.minute < 30);
}

void StreetView::OnEnable() {
    nextGuest_ = 0;
    // Starts one full crossing in the past and fills the street up to now: at -4 a passer gets 6
    // seconds and stands 40% along the way. AddPasser moves the time on, which ends the loop.
    for (nextPasser_ = -passTime; nextPasser_ <= 0;) AddPasser(passTime + nextPasser_);
    if (auto* guests = FindManager<CustomManager>())
        guests->onGuest.Set(this, [this](int type) {
            constexpr float apart = 6, longest = 20;  // one by one: most of a day's guests have the same trade
            // Of five guests reported in one frame, four get waits of 0, 6, 12 and 18 seconds; the
            // fifth would wait 24 and is dropped.
            if (nextGuest_ > longest) return;      // back after hours: they have long been in
            Add(type, true, customTime + nextGuest_);
            nextGuest_ += apart;
        });
}
void StreetView::OnDisable() {
    for (GameObject* cat : Object().Children()) ObjectPool::Instance().Unspawn(cat);
}
void StreetView::OnFrame() {
    nextGuest_ = std::max(0.0f, nextGuest_ - Time::Delta());
    if ((nextPasser_ -= Time::Delta()) <= 0) AddPasser(passTime);
}

void StreetView::AddPasser(float secondsLeft) {
    Add(Random::Range(1, CommonUtils::MaxCustomTypeNum), false, secondsLeft);
    // Added, not assigned, so an overshoot is not lost. It also happens when Add refuses outside
    // the active hours, otherwise the loop in OnEnable would not end.
    nextPasser_ += Random::Range(CustomLoader::othersMinCreateTime, CustomLoader::othersMaxCreateTime);
}

void StreetView::Add(int customType, bool isCustom, float secondsLeft) {
    if (!IsActiveTime()) return;
    GameObject& cat = ObjectPool::Instance().SpawnUnder(Object(), "/Hotel", "StreetCat");
    cat.Need<StreetCat>().InitData(*this, customType, isCustom, secondsLeft);
    // Children are kept from highest to lowest; the new one goes before the first that is not
    // higher than itself.
    int place = 0;
    while (place < cat.SiblingIndex() && Object().Child(place).AnchoredPosition().y > cat.AnchoredPosition().y) ++place;
    cat.SetSiblingIndex(place);
}
