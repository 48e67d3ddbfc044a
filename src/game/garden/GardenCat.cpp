/*
 * Runs a garden cat as a state machine over plain numbers, with a pooled object lent to it while
 * it is shown. Update hands each frame to the step of the present state, and those steps share
 * countingTime: the rest before a walk, the time left in a part of the route, or the length of a
 * play. A walk goes from Rest through CreateWalkRoute and StartSegment to Walk, then back to idle;
 * a play goes from CommandGoPlay through GoPlay and ArriveAtPlay to EndPlay.
 */
#include "game/garden/GardenCat.h"

#include <algorithm>
#include <cmath>

#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "data/ResManager.h"
#include "engine/Random.h"
#include "engine/Tween.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/Garden.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/world/GardenBubble.h"
#include "ui/widgets/ObjectPool.h"

namespace {
constexpr float aside = 0.4f;                      // the most from the middle of a cell
constexpr float slanted = 0.7f;                    // how fast it goes across
const std::vector<std::string> IdleAniGroup{"Idle_1", "Idle_2", "Idle_3", "Bored", "Dese", "Lie"};
}  // namespace

GardenCat::GardenCat(Garden& garden, int id, GardenCell cell) : id(id), point(cell), realPos(cell.Point()), garden_(garden) {}

// --- how it looks ---

SkeletonRenderer* GardenCat::Ani() const { return transform ? transform->GetInChildren<SkeletonRenderer>().at(0) : nullptr; }
void GardenCat::Loop(const std::string& animation) {
    looped_ = animation;
    if (SkeletonRenderer* ani = Ani()) ani->Play(0, animation, true);
}
void GardenCat::MoveTo(Vec2 place) {
    realPos = place;
    if (transform) transform->SetLocalPosition(place);
}

// Needs an object, for Ani() is dereferenced at once; Appear and Redress see to that. The skin
// depends on the present facing, so the scale must be set first.
void GardenCat::InitSkin() {
    SkeletonRenderer& ani = *Ani();
    ani.skeleton = ResManager::GetSpines(SpineResType::CatSpine, id);
    ani.startSkin = CatsInfoLoader::IsRedBean(id) && !IsFaceRight() ? "Face_1_2" : "Face_1_1";
    ani.Rebuild();
    if (garden_.Menu().enterType != GardenMenu::EnterType::visit) Data<PlayerCatsData>().CatDress(ani, id);
}
bool GardenCat::IsFaceRight() const { return !transform || transform->LocalScale().x > 0; }
void GardenCat::SetFaceRight(bool right) {
    if (!transform) return;
    // Compared before the scale is written, since IsFaceRight reads that same scale. Redress comes
    // after it, so that InitSkin sees the new side.
    const bool turns = right != IsFaceRight();
    transform->SetLocalScale(Vec2{right ? scale_ : -scale_, scale_});
    if (turns && CatsInfoLoader::IsRedBean(id)) Redress();  // its other side has another face
}
void GardenCat::Redress() {
    if (!transform) return;
    InitSkin();
    // Rebuilding the skeleton is followed by starting the loop again. Loop writes looped_, so it
    // is given a copy and not a reference to the field itself.
    if (!looped_.empty()) Loop(std::string(looped_));
}
void GardenCat::SetScale(float scale) {
    scale_ = scale;
    // Facing is the sign of the x scale, so setting the same facing again applies the new size.
    // Without an object only scale_ is kept, and Appear uses it later.
    SetFaceRight(IsFaceRight());
}

void GardenCat::Show(bool show) {
    if (show && state == State::inviting) return;
    showing = show;
    if (show && !transform) Appear();
    // transform is nulled before the object goes back to the pool, so the cat holds no object that
    // another one may get.
    if (!show && transform) ObjectPool::Instance().Unspawn(std::exchange(transform, nullptr).Get());
}
void GardenCat::Appear() {
    transform = &ObjectPool::Instance().SpawnUnder(garden_.CharaRoot(), "/Garden", "CatChara");
    transform->SetLocalPosition(realPos);
    transform->SetLocalScale(Vec2{scale_, scale_});
    // The figure has a scale of its own, which is 0 while the cat is inside a decoration, and an
    // object can go back to the pool like that. This must run before RefreshAniAndFacing, which
    // may hide it again.
    Ani()->Object().SetLocalScale(1);
    InitSkin();
    RefreshAniAndFacing();
}
void GardenCat::RefreshAniAndFacing() {
    switch (state) {
        case State::playing:
            SetFaceRight(play_.faceToRight);
            Loop(play_.ani);
            if (play_.jumpsInto) Ani()->Object().SetLocalScale(0);  // it is inside
            return;
        case State::jumpingPlay: return Ani()->Object().SetLocalScale(0);
        // No animation is started here: GoPlay does that itself when the cat comes into sight on
        // its way.
        case State::goingPlay: return SetFaceRight(routeFromPos.x <= routeToPos.x);
        case State::walk:
            SetFaceRight(routeFromPos.x < routeToPos.x);
            return PlayAni(AniType::walk);
        case State::sleeping: return Sleep();
        default:
            SetFaceRight(Random::Range(0, 2) == 0);
            return PlayAni(AniType::idle);
    }
}

void GardenCat::PlayAni(AniType kind) {
    if (!transform) return;
    if (kind == AniType::walk) return Loop("Walk");
    if (kind == AniType::idle) return Loop(Random::Any(IdleAniGroup));
    constexpr float cheer = 2.8f;
    // The cheer counts as a rest of 2.8 seconds, so that Rest does not start a walk in the middle
    // of it.
    state = State::idle;
    SetAimTime(cheer);
    Loop("Success");
}
void GardenCat::PlayAniDependOnState() {
    if (state == State::walk) PlayAni(AniType::walk);
    if (state == State::idle) PlayAni(AniType::idle);
}
void GardenCat::Sleep() {
    state = State::sleeping;
    Loop("Rest_1");
}
void GardenCat::ForceIdleState(float offsetY, bool setObjPos, bool withAni) {
    state = State::idle;
    SetAimTime(Random::Range(2.0f, 4.0f));
    if (withAni) PlayAni(AniType::idle);
    posOffsetY = offsetY;
    // realPos always goes to the cell with its offset, but the object follows only with setObjPos;
    // otherwise it stays where it is drawn until the next move.
    realPos = point.Point() + Vec2{0, offsetY};
    if (setObjPos) MoveTo(realPos);
}

void GardenCat::CarryTo(Vec2 place) {
    MoveTo(place);
    point = GardenCell::Nearest(place);
}
void GardenCat::LetGo(bool) {
    if (CanBeHeld()) ForceIdleState();
}

// --- what it does ---

bool GardenCat::IsInSight(Vec2 place) const { return garden_.IsCatHouseMode() || garden_.InCamSight(GardenCell::Nearest(place).x); }

void GardenCat::Update(float seconds) {
    switch (state) {
        case State::walk: return Walk(seconds);
        case State::goingPlay: return GoPlay(seconds);
        case State::jumpingPlay:
            if ((countingTime -= seconds) > 0) return;
            state = State::playing;
            countingTime = play_.time;
            if (transform) Sequence(transform.Get()).Append(Tween::Scale(Ani()->Object(), 0, 0.25f));  // into it
            return;
        case State::playing:
            if ((countingTime -= seconds) <= 0) EndPlay();
            return;
        default: return Rest(seconds);
    }
}
void GardenCat::Rest(float seconds) {
    // An unseen cat returns before the subtraction, so its rest stands still until it is shown
    // again. Without a route it tries again after half a second.
    if (!showing || (countingTime -= seconds) > 0) return;
    if (!CreateWalkRoute()) return SetAimTime(0.5f);
    state = State::walk;
    SetAimTime(Random::Range(0.5f, 2.0f));         // for each part of the route
    PlayAni(AniType::walk);
}

void GardenCat::Walk(float seconds) {
    // A slanting part of one cell each way is about 1.4 times as long as a straight one. Counting
    // at 0.7 keeps the pace alike: with an aimTime of 1.4 it lasts 2 seconds.
    countingTime -= seconds * (isCrossMove ? slanted : 1);
    if (countingTime > 0) return MoveTo(routeFromPos + (routeToPos - routeFromPos) * Passed());
    // point changes only at the end of a part; until then other cats find this one in the cell
    // where the part began.
    point = walkRoute[++nowRouteIndex];
    if (nowRouteIndex + 1 < walkRoute.size()) {
        countingTime = aimTime;
        StartSegment();
    } else {
        // The same offset is passed on, so the cat rests exactly where its last part ended.
        ForceIdleState(posOffsetY, true, true);
    }
    if (!garden_.IsCatHouseMode()) Show(IsInSight(point.Point()));
}
void GardenCat::StartSegment() {
    const GardenCell from = walkRoute[nowRouteIndex], to = walkRoute[nowRouteIndex + 1];
    routeFromPos = from.Point() + Vec2{0, posOffsetY};
    // Drawn between the two ends: the start still uses the old offset, which is where the cat
    // stands now. With 0.1 before and -0.3 drawn, it goes from 0.1 to -0.3, and the next part
    // starts at -0.3 without a jump.
    posOffsetY = Random::Range(-aside, aside);
    routeToPos = to.Point() + Vec2{0, posOffsetY};
    isCrossMove = from.x != to.x && from.y != to.y;
}

// Each cell of it and the one to its left are free: a cat is two columns wide. In the garden it drifts to the front. In its room it keeps
// away from the sides, where buttons lie; from there it may go anywhere.
std::vector<GardenCell> GardenCat::RandomRoute(bool& toRight) const {
    constexpr int toFront = 5, onward = 10, sideways = 45;
    const int vertical = Random::Range(0, 100);
    toRight = Random::Range(0, 100) > 50;
    // Each row away from the first makes going up rarer: there 49 of 100 rolls go up, four rows
    // further the limit is 70 and only 29 do.
    const bool up = vertical > 50 + (garden_.IsCatHouseMode() ? 0 : toFront * (point.y - garden_.grid.firstRow));
    // A cat that already stands on a decoration may cross decorations, or it could never get out;
    // one that starts free must go round them.
    const bool startFree = garden_.CatReachablePos(false, point);
    const auto atSide = [this](GardenCell cell) { return garden_.IsCatHouseMode() && !garden_.CatArea(true).Contains(cell); };
    std::vector<GardenCell> route{point};
    // Of 100 rolls, 11 end the route, 35 step up or down and 54 step sideways. Both directions are
    // drawn once, so a route never turns back on itself.
    for (int step = Random::Range(0, 100); step > onward; step = Random::Range(0, 100)) {
        const GardenCell next = route.back() + (step > sideways ? GardenCell{toRight ? 1 : -1, 0} : GardenCell{0, up ? 1 : -1});
        if (!garden_.CatReachablePos(!startFree, next) || !garden_.CatReachablePos(!startFree, next - GardenCell{1, 0}) || (atSide(next) && !atSide(route.back()))) break;
        route.push_back(next);
    }
    while (route.size() > 1 && (garden_.grid.BlockedPos(route.back()) || (startFree && garden_.SomeCatInThere(route.back())))) route.pop_back();
    // The start cell is never dropped, so a route of one cell means that there is nowhere to go.
    return route;
}
bool GardenCat::CreateWalkRoute() {
    bool toRight = false;
    const std::vector<GardenCell> route = RandomRoute(toRight);
    if (route.size() < 2) return false;
    walkRoute = {route.front()};                   // it cuts the corners
    // A cell is kept when the steps before and after it run the same way, and left out when they
    // turn. (0,0), (1,0), (2,0), (2,1) becomes (0,0), (1,0), (2,1), with a slanting last part.
    for (std::size_t i = 1; i + 1 < route.size(); ++i)
        if ((route[i].x == route[i - 1].x) == (route[i + 1].x == route[i].x)) walkRoute.push_back(route[i]);
    walkRoute.push_back(route.back());
    nowRouteIndex = 0;
    StartSegment();
    SetFaceRight(toRight);
    return true;
}

// --- playing with a decoration ---

void GardenCat::CommandGoPlay(bool isTp, GardenCell toPos, bool faceToRight, int decoId, bool isJump, float playTime, const std::string& doAni) {
    // Going on foot is only for an idle or walking cat; being put there overrules whatever it was
    // doing.
    if (!isTp && state != State::idle && state != State::walk) return;
    play_ = {decoId, playTime, doAni.empty() ? "Contact_1" : doAni, isJump, faceToRight};
    state = State::goingPlay;
    const float x = Random::Range(0.0f, aside);
    const Vec2 beside = toPos.Point() + Vec2{faceToRight ? x : -x, Random::Range(-aside, 0.0f)};
    // Taken at once, not on arrival, so that SomeCatInThere already finds the goal occupied.
    point = toPos;
    routeFromPos = isTp ? beside : realPos;
    routeToPos = isJump && !isTp ? toPos.Point() : beside;
    // With 0 the next GoPlay arrives straight away. On foot the way takes one second whatever its
    // length, which is why a far one is run.
    SetAimTime(isTp ? 0 : 1);
    if (isTp) return MoveTo(beside);
    constexpr float far = 5;
    if ((routeToPos - routeFromPos).Length() > far) Loop("Run3");
    else PlayAni(AniType::walk);
}
void GardenCat::GoPlay(float seconds) {
    countingTime -= seconds;
    if (countingTime <= 0) return ArriveAtPlay();
    MoveTo(routeFromPos + (routeToPos - routeFromPos) * Passed());
    // Noted before Show, which may make the object; a new one has no animation yet for this state.
    const bool wasSeen = transform.Get() != nullptr;
    Show(IsInSight(realPos));
    SetFaceRight(routeFromPos.x <= routeToPos.x);
    if (!wasSeen) Loop("Run3");
}
void GardenCat::ArriveAtPlay() {
    MoveTo(routeToPos);
    // Nobody sees it, so the play is skipped.
    if (!transform) {
        state = State::idle;
    } else if (play_.jumpsInto) {
        state = State::jumpingPlay;
        // The jump lasts as long as its animation; then Update starts the time of the play and
        // shrinks the figure away.
        countingTime = Ani()->Length("Success");
        Ani()->Play(0, "Success", false);
    } else {
        state = State::playing;
        countingTime = play_.time;
        SetFaceRight(play_.faceToRight);
        Loop(play_.ani);
    }
}
void GardenCat::EndPlay() {
    // Comes before the test for an object, so that an unseen cat also gets back to idle.
    ForceIdleState(0, false, false);
    if (!transform) return;
    if (!play_.jumpsInto) return SayOfDeco();
    SetAimTime(1);
    MoveTo(realPos);                               // out of it again
    Sequence(transform.Get()).Append(Tween::Scale(Ani()->Object(), 1, 0.25f));
    Ani()->Play(0, "Success", false);
    Ani()->Queue(0, "Idle_1", true);
    TimeUtils::GetInstance().AddOnceInterval(this, [this] { SayOfDeco(); }, 0.7f);
}
void GardenCat::SayOfDeco() const {
    // The object is tested here because after a jump this runs 0.7 seconds late, when the cat may
    // be out of sight.
    const auto* deco = Table<GardenLoader>().FindSpDeco(play_.deco);
    constexpr float seconds = 3;
    if (deco && transform && CatsInfoLoader::IsCat(id)) GardenBubble::Say(garden_, *this, deco->RandomSay(), seconds);
}
