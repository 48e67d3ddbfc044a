/*
 * Moves the guests' views through the hall and lets buyers pay at the counter of their cat.
 * InitManager sets guests down along the dots or leaves them to OnFrame, which sends in by a door
 * whoever has no view and walks the rest. A guest goes from Normal to GoingToBuy near its waiter,
 * then to Buying in Arrive, and Pay removes it and leaves its view to play out in Leave. The guest
 * data belongs to ShoppingManager, while the views are pooled, so a guest's link to its view must
 * be cleared whenever the view is given up. GuestGo handles taps and strokes on a view.
 */
#include "game/hotel/GuestPatrolManager.h"

#include "core/GameManager.h"
#include "data/FMODSoundPlayer.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Pointer.h"
#include "engine/Random.h"
#include "engine/RichText.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/guests/CustomLoader.h"
#include "game/guests/ShoppingManager.h"
#include "game/hotel/UIIndoor.h"
#include "game/hotel/hall/IndoorEffects.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr float unit = 57.6f;                     // a metre of the hall
constexpr float speed = 0.5f * unit, nearWaiter = 3 * unit;
constexpr const char* viewName = "GuestGo";
constexpr Vec2 beside[] = {{-45, 4}, {15, -14}, {45, 10}, {-20, 14}, {30, -4}, {-35, -10}, {0, 0}};  // who comes one after the other never stands as one
constexpr float atCounter = 62;
// The row is the dot, the column the direction. Walking right from dot 4 leads over 0, 1 and 8 to
// door 101; walking left from 4 leads straight to door 100. Doors have no row, so GetNextDot must
// not be asked about them.
constexpr std::uint8_t nextDots[GuestPatrolDots::dotsCount][2] = {{1, 4}, {8, 0}, {9, 3}, {2, 13}, {0, 100}, {6, 10}, {101, 5}, {101, 11}, {101, 1}, {101, 2}, {5, 100}, {7, 100}, {101, 100}, {3, 100}};
// Has to agree with the table above: row 0 holds the dots whose way left ends at door 100, row 1
// those whose way right ends at door 101.
constexpr std::uint8_t enterDots[2][5] = {{13, 4, 12, 10, 11}, {9, 8, 6, 7, 12}};

bool HasBusiness(const GuestData& guest) { return guest.isConfirmBuy || guest.OwesTip(); }
SkeletonGraphic& FigureOf(GameObject& view) { return view.Need<SkeletonGraphic>("Skg"); }
}  // namespace

std::uint8_t GuestPatrolDots::GetNextDot(int dot, int dir) { return nextDots[dot][dir]; }
std::uint8_t GuestPatrolDots::GetRandomEnterDot(int dir) { return enterDots[dir][Random::Range(0, 5)]; }
using namespace GuestPatrolDots;

void GuestPatrolManager::InitManager(UIIndoor& hall, bool forceEnter) {
    if (std::exchange(isActive, true)) return;
    uiIndoor = &hall;
    shoppingManager = FindManager<ShoppingManager>();
    // With forceEnter nobody is placed; OnFrame then finds guests without a view and brings them
    // in by the doors.
    if (forceEnter || !shoppingManager) return;
    for (const GuestPtr& guest : shoppingManager->ShoppingCatList()) Place(guest);
}
void GuestPatrolManager::ReleaseManager() {
    if (!std::exchange(isActive, false) || !shoppingManager) return;
    // The guests outlive the hall, so their links are cleared before the views return to the pool.
    for (const GuestPtr& guest : shoppingManager->ShoppingCatList()) guest->guestGO = nullptr;
    ObjectPool::Instance().UnspawnAllInSubPool(viewName);  // also those that were just leaving
}

// Where it may have come to by now.
void GuestPatrolManager::Place(const GuestPtr& guest) {
    // A guest skipped here for its door dot has no view yet, so OnFrame lets it in afresh.
    if (guest->stateEnum == GuestStateEnum::Remove || CheackIsLeaveDot(guest->nextDot)) return;
    int dot = Random::Range(0, dotsCount), dir = Random::Range(0, 2);
    bool enters = false;
    if (HasBusiness(*guest)) {
        // One that has walked before goes on from its saved dot and direction; others start at
        // random.
        if (guest->hadSpawn) {
            dot = guest->nextDot;
            dir = guest->dir;
        }
        enters = TurnToWaiter(guest->waiterId, dot, dir);
    }
    InitAGuest(guest, dot, dir, enters);
}

bool GuestPatrolManager::TurnToWaiter(int waiterId, int& dot, int& dir) const {
    // Direction 0 is wanted when the waiter stands further right. A guest at dot 0 heading left
    // for 4 is turned round and set at 4, so it walks back over 0. At dot 4 heading left the next
    // stop is the door, so it comes in by that door instead.
    const int next = GetNextDot(dot, dir), wanted = GetDotPos(dot).x < GetWaiterPos(waiterId).x ? 0 : 1;
    if (wanted == dir) return false;
    dir = wanted;
    if (CheackIsLeaveDot(next)) return true;
    dot = next;
    return false;
}

void GuestPatrolManager::InitAGuest(const GuestPtr& guest, int dot, int dir, bool guestEntering) {
    const CustomData* kind = CustomLoader::Find(guest->customType);
    if (!kind) return;
    GameObject& view = ObjectPool::Instance().SpawnUnder(*uiIndoor->layoutParent, "/Indoor", viewName);
    view.name = guest->isBuyItemCustom ? "Buy" : "Guest";
    // Leave shrinks and tilts a view before giving it back, so both are reset for the next guest.
    view.SetLocalScale(1);
    view.SetRotation(0);
    guest->aside = beside[static_cast<std::size_t>(nextPlace_++) % std::size(beside)];
    // The door gives only the x; the height is that of the first dot, which makes the way in
    // level.
    const Vec2 door{GetDotPos(dir == 0 ? 100 : 101).x, GetDotPos(dot).y};
    view.SetLocalPosition(guest->LastPos = (guestEntering ? door : GetDotPos(dot)) + guest->aside);
    view.Need<GuestGo>().InitData(guest->customType, *uiIndoor);
    SkeletonGraphic& figure = FigureOf(view);
    // The counter was raised just above, so every second guest wears the "b" skin.
    figure.startSkin = "C" + std::to_string(kind->resID) + (nextPlace_ % 2 == 0 ? "b" : "");
    figure.Rebuild();
    figure.Play(0, "Walk", true);
    // The size is read from y because x carries the mirroring; a figure walking left gets a
    // negative x.
    const float size = std::abs(figure.Object().LocalScale().y);
    figure.Object().SetLocalScale({dir == 0 ? size : -size, size});
    guest->guestGO = &view;
    guest->hadSpawn = guest->moving = true;
    guest->dir = dir;
    guest->step = 0;
    guest->stateEnum = GuestStateEnum::Normal;
    // One that enters still has to reach the dot; one set down on it already heads for the next.
    guest->nextDot = guestEntering ? static_cast<std::uint8_t>(dot) : GetNextDot(dot, dir);
}
void GuestPatrolManager::Unspawn(GuestData& guest) {
    if (guest.guestGO) ObjectPool::Instance().Unspawn(guest.guestGO.Get());
    guest.guestGO = nullptr;
}

void GuestPatrolManager::OnFrame() {
    if (!isActive || !shoppingManager) return;
    for (const GuestPtr& guest : shoppingManager->ShoppingCatList()) {
        if (guest->stateEnum == GuestStateEnum::Remove) continue;
        if (!guest->guestGO) {
            const int dir = Random::Range(0, 2);
            InitAGuest(guest, GetRandomEnterDot(dir), dir, true);
        } else if (guest->moving) {
            Walk(guest);
        }
    }
}

void GuestPatrolManager::SetOffGuestPatrol(GuestData& guest) {
    guest.LastPos = guest.guestGO->LocalPosition();
    // Only valid while the current target is a real dot, which Walk checks before calling.
    guest.nextDot = GetNextDot(guest.nextDot, guest.dir);
    guest.step = 0;
}
void GuestPatrolManager::Walk(const GuestPtr& guest) {
    GameObject& view = *guest->guestGO;
    const bool busy = HasBusiness(*guest);
    const Vec2 waiter = busy ? GetWaiterPos(guest->waiterId) : Vec2{};
    // The guest stops on the side it comes from. From the left with an aside of {-45, 4} it stands
    // 62 + 22.5 = 84.5 to the left of the waiter, at the waiter's height.
    const float side = guest->LastPos.x < waiter.x ? -1.0f : 1.0f;
    Vec2 target = waiter + Vec2{side * (atCounter + std::abs(guest->aside.x) / 2), guest->aside.y - 4};  // beside it, never behind
    if (guest->stateEnum != GuestStateEnum::GoingToBuy) {
        target = GetDotPos(guest->nextDot) + guest->aside;
        if (CheackIsLeaveDot(guest->nextDot)) target.y = guest->LastPos.y;  // straight on to the door
    }
    // Distance covered since LastPos, not a fraction: 28.8 units a second, or 57.6 with business
    // to do.
    guest->step += Time::Delta() * speed * (busy ? 2.0f : 1.0f);
    const Vec2 way = target - guest->LastPos;
    const float length = way.Length();
    const bool isThere = guest->step >= length;
    // Arrival is tested first, which also keeps a way of zero length from being divided by.
    view.SetLocalPosition(isThere ? target : guest->LastPos + way * (guest->step / length));
    if (guest->stateEnum == GuestStateEnum::GoingToBuy) {
        if (isThere) Arrive(guest);
    } else if (busy && std::abs(view.LocalPosition().x - waiter.x) < nearWaiter) {
        guest->step = 0;
        guest->LastPos = view.LocalPosition();
        guest->stateEnum = GuestStateEnum::GoingToBuy;
    } else if (isThere && !CheackIsLeaveDot(guest->nextDot)) {
        SetOffGuestPatrol(*guest);
    } else if (isThere) {
        Unspawn(*guest);
        if (!busy) guest->Remove();               // else it pays as one that nobody sees
    }
}

// A second at the counter. When the hall closes meanwhile, it pays as one that nobody sees.
void GuestPatrolManager::Arrive(const GuestPtr& guest) {
    guest->stateEnum = GuestStateEnum::Buying;
    // OnFrame leaves the guest alone from here on: it has a view, but no longer moves.
    guest->moving = false;
    FigureOf(*guest->guestGO).Play(0, "Idle", true);
    // Bound to this use of the view rather than to the manager; the callback holds its own pointer
    // to the guest.
    Sequence(UseOf(*guest->guestGO)).RealTime().Wait(1).AppendCall([this, guest] { Pay(guest); });
}
void GuestPatrolManager::Pay(const GuestPtr& guest) {
    GameObject& view = *guest->guestGO;
    IndoorEffects& effects = uiIndoor->Object().Need<IndoorEffects>();
    const Vec2 waiter = GetWaiterPos(guest->waiterId), above = view.LocalPosition() + Vec2{0, 20};
    if (guest->OwesTip()) {
        effects.ShowNewDrop(shoppingManager->PayTip(*guest), above, waiter);
        // The cat may have no seat in the hall; the tip is still paid, only the effect at the seat
        // is left out.
        if (const int seat = IndoorManager::FindSeatByCatId(guest->waiterId); seat != IndoorManager::noSeat)
            effects.PlayBuyEffect(uiIndoor->Seat(seat).Need("GetTip"), {"GetTip#0"});
    }
    if (guest->OwesCost()) {
        effects.PlayBuyEffect(view.Need("BuyEffect"), guest->GetAnimationString());
        effects.ShowNewDrop(shoppingManager->PayCost(*guest), above, waiter);
    }
    guest->Remove();
    // With the link cut, nothing done to the guest can reach the view. Leave returns it to the
    // pool, or ReleaseManager does if the hall closes first.
    guest->guestGO = nullptr;                     // the view plays on alone
    // Grade and side are copied now, so the callback needs nothing from the guest. Without a
    // double buy the cheer plays two to four times.
    SpineUtils::PlayAnimMulitTimeWithComplateCall(&FigureOf(view), UseOf(view), 0, "Happy", guest->doubleBuy ? 5 : Random::Range(2, 5),
                                                  [this, &view, grade = guest->grade, right = waiter.x > view.LocalPosition().x] { Leave(view, grade, right); });
}

// The pleased ones fly home.
void GuestPatrolManager::Leave(GameObject& view, int grade, bool waiterIsRight) {
    Sequence seq(UseOf(view));
    seq.Wait(0.5f);
    if (grade < 1) {
        FigureOf(view).Play(0, "Idle", true);
        seq.Append(Tween::Scale(view, 1.2f, 0.1f)).Append(Tween::Scale(view, 1, 0.1f)).Append(Tween::Scale(view, 0, 0.15f));
    } else {
        // Away from the waiter: if it stands on the right, the guest drifts 30 to the left and 60
        // up.
        const float side = waiterIsRight ? -1 : 1;
        FigureOf(view).Play(0, "Fly", true);
        seq.Append(Tween::LocalMove(view, view.LocalPosition() + Vec2{30 * side, 60}, 2)).Join(Tween::Rotate(view, -30 * side, 2));
        // Timed from the start of the sequence: after the wait of 0.5 the flight lasts until 2.5,
        // and the last shrinking, from 2.3 for 0.2, ends with it.
        seq.Insert(2, Tween::Scale(view, 1.2f, 0.1f)).Insert(2.1f, Tween::Scale(view, 1, 0.2f)).Insert(2.3f, Tween::Scale(view, 0, 0.2f));
    }
    seq.OnComplete([&view] { ObjectPool::Instance().Unspawn(&view); });
}

Vec2 GuestPatrolManager::GetDotPos(int dot) const { return uiIndoor->GetPatrolPos(dot); }
Vec2 GuestPatrolManager::GetWaiterPos(int waiterId) const {
    const int seat = IndoorManager::FindSeatByCatId(waiterId);
    return seat == IndoorManager::noSeat ? UIIndoor::middleOfFloor : uiIndoor->Seat(seat).Object().LocalPosition();
}

// --- touched ---

void GuestGo::InitData(int type, UIIndoor& hall) {
    customType = type;
    uiIndoor = &hall;
    onceEvent = true;
    Need("BubbleBox").SetLocalScale(0);
}
void GuestGo::OnPointerClick(const PointerEvent&) {
    if (uiIndoor->touchManager->IsInteractMode()) return;
    uiIndoor->touchManager->stopInteract();
    uiIndoor->touchManager->ClickOnGuest(customType);
}
void GuestGo::OnDrag(const PointerEvent&) {
    // The flag is used up only in interact mode, because the first test returns before the
    // exchange. Releasing the pointer sets it again, so one stroke brings one remark.
    if (!uiIndoor->touchManager->IsInteractMode() || !std::exchange(onceEvent, false)) return;
    uiIndoor->PlayCustomVoice();
    DoSpeak();
}
void GuestGo::DoSpeak() {
    constexpr const char* toyLines[] = {"喂！我可是尊贵的顾客！", "啊，啊..阿嚏！！！", "（蹭蹭..）不对！顾客怎么能被逗猫棒逗呢？！"};
    constexpr const char* brushLines[] = {"我的发型！不要刷我的头发！", "哇啊，好痒好痒~", "虽然我长得矮，但我不是猫哦~"};
    GameObject& bubble = Need("BubbleBox");
    const bool brush = uiIndoor->touchManager->playMode == IndoorTouchManager::Play::Brush;
    // The range covers indexes 0 to 2, so both lists must keep three lines.
    const std::string line = (brush ? brushLines : toyLines)[Random::Range(0, 3)];
    CommonUtils::SetTextSize(bubble, line);
    FMODSoundPlayer::JustPlayOneShot("event:/DorAderorozo/sfx_bubbleTip");
    // A bubble still showing is stopped and starts again from nothing, or two animations would
    // pull at its scale.
    Tweens::Kill(bubble);
    bubble.SetLocalScale(0);
    Sequence(UseOf(Object())).Append(Tween::Scale(bubble, 1, 0.3f)).Wait(RichText::SecondsToRead(line)).Append(Tween::Scale(bubble, 0, 0.3f));
}
