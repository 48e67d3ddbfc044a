/*
 * Lets a visiting cat wander between the hall's points until its time is up, and later shows its
 * message. EnableManager reads the visit and spawns the cat; then ReadyForPatrol picks a point,
 * OnFrame moves towards it and Arrive plays a pose, round and round. walk_ bounds the animations
 * of one stay, and Release renews it, so no callback of an earlier stay sets a hidden cat walking.
 */
#include "game/hotel/hall/VisitorCat.h"

#include <cmath>

#include "core/GameManager.h"
#include "engine/Canvas.h"
#include "engine/Random.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/hotel/UIIndoor.h"
#include "ui/animation/SpineUtils.h"

// --- the cat ---

void VisitorCat::Init(UIIndoor& hall) {
    uIIndoor = &hall;
    Release();
}
void VisitorCat::EnableManager(bool hallOpens) {
    const CatVisit known = visit_;
    visit_ = CatVisit::Read();
    if (visit_.leaveTime != -1 && visit_.IsVisitorLeave()) visit_.Leave();
    uIIndoor->indoorButtonsAndMsg.SetVisitorCatLeaveTipBtn(visit_.visitorStep);
    if (visit_.leaveTime == -1) return Release();
    // The same leaveTime means the same visit, so a cat that is already out keeps its place and
    // pose.
    if (isSpawn && known.leaveTime == visit_.leaveTime) return;
    const int doors[] = {0, 10};
    // Range leaves out its upper end: with hallOpens the cat stands at one of the points 1 to 9,
    // otherwise it comes in at 0 or 10.
    Spawn(uIIndoor->Need<PartrolDot>("VisitorPointList/" + std::to_string(hallOpens ? Random::Range(1, 10) : doors[Random::Range(0, 2)])));
}
void VisitorCat::Release() {
    walk_.Renew();
    isSpawn = startPatrol = false;
    Object().SetActive(false);
}

void VisitorCat::Spawn(PartrolDot& dot) {
    Release();
    curDot = &dot;
    Object().SetLocalPosition(dot.GetPos());
    Object().SetLocalScale(1);
    Object().SetActive(true);
    SkeletonGraphic& cat = Need<SkeletonGraphic>("CatSpine");
    CommonUtils::SetCatSpine(cat, visit_.catId, false);
    isSpawn = true;
    SetBubble();
    ReadyForPatrol();
}
void VisitorCat::SetBubble() {
    deltalTime = 1;
    Need<Text>("Bubble/Text").SetText(visit_.GetLeftTime());
}

void VisitorCat::ReadyForPatrol() {
    curDot = curDot->GetNextDot();
    GameObject& cat = Need("CatSpine");
    // The size is read from y because x may be negative from the last turn.
    const float size = std::abs(cat.LocalScale().y);
    cat.SetLocalScale({curDot->GetPos().x < Object().LocalPosition().x ? -size : size, size});
    cat.Need<SkeletonGraphic>().Play(0, "Walk", true);
    speed = 0;
    startPatrol = true;
}

// It sets out slowly, and gets faster on a long way.
void VisitorCat::OnFrame() {
    constexpr float acceleration = 24;
    if (!isSpawn) return;
    if ((deltalTime -= Time::Delta()) <= 0) SetBubble();
    if (!startPatrol) return;
    // Speed starts from 0 on each way, so the distance grows as about 12 * t * t: 300 units take
    // some 5 s and end at a speed near 120.
    speed += acceleration * Time::Delta();
    const Vec2 here = Object().LocalPosition(), way = curDot->GetPos() - here;
    const float length = way.Length(), step = speed * Time::Delta();
    // A step that would overshoot lands on the point exactly. If the cat is there already, length
    // is 0 and this branch also avoids the division.
    Object().SetLocalPosition(step < length ? here + way * (step / length) : curDot->GetPos());
    if (step >= length) Arrive();
}
void VisitorCat::Arrive() {
    constexpr const char* idle[] = {"Bored", "Idle_1", "Idle_2", "Shit_1", "Shit_2", "Spy"};
    constexpr float vanishing = 0.5f;
    startPatrol = false;
    const Ref<SkeletonGraphic> cat(&Need<SkeletonGraphic>("CatSpine"));
    // Leaving is decided only on arrival, so a cat whose time runs out halfway still finishes its
    // way.
    if (!visit_.IsVisitorLeave()) return SpineUtils::PlayAnimMulitTimeWithComplateCall(cat, walk_, 0, Random::Any(idle), Random::Range(1, 3), [this] { ReadyForPatrol(); });
    visit_.Leave();
    uIIndoor->indoorButtonsAndMsg.SetVisitorCatLeaveTipBtn(visit_.visitorStep);
    SpineUtils::PlayAnimMulitTimeWithComplateCall(cat, walk_, 0, "Success", 2, [this] {
        Sequence(walk_).Append(Tween::Scale(Object(), 0, vanishing)).AppendCall([this] { Release(); });
    });
}

// --- the message ---

void VisitorCatLeaveTip::DoOnEntering(const Args&) {
    constexpr const char* moods[] = {"Idle_1", "Idle_2", "Idle_3", "Dese"};
    CatVisit visit = CatVisit::Read();
    const auto* info = visit.catId > 0 ? Table<CatsInfoLoader>().GetBaseInfo(visit.catId) : nullptr;
    // Called before the exit below, so it also happens for a visit whose cat has no entry in the
    // table.
    visit.CheckMessage();
    if (!info) return DoExit();
    SkeletonGraphic& cat = Need<SkeletonGraphic>("Board/EventBG/CatSpine");
    CommonUtils::SetCatSpine(cat, visit.catId, false);
    cat.Play(0, Random::Any(moods), true);
    Need<Text>("Board/Desc").SetText("今天拜访了旅馆，<color=#389ec4>" + info->name + "</color>给你的留言");
    Need<CanvasGroup>("Board/Heart").alpha = 0;
}
void VisitorCatLeaveTip::DoAfterEntering() {
    constexpr float low = 100, high = 130, fade = 0.2f, rise = 0.5f, rest = 0.8f;
    UIBase::DoAfterEntering();
    CanvasGroup& heart = Need<CanvasGroup>("Board/Heart");
    heart.Object().SetLocalPosition({0, low});
    Sequence(Showing())
        .Append(Tween::LocalMoveY(heart.Object(), high, rise).With(Ease::OutCubic)).Join(Tween::Alpha(heart, 1, fade).With(Ease::OutCubic))
        .Wait(rest)
        .Append(Tween::Alpha(heart, 0, fade).With(Ease::OutCubic));
}
