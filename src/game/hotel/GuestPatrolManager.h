// The guests' walk through the hall, on rows of dots from one door to the other. Who buys or tips goes to its cat, waits, pays and
// leaves; the others just pass. The guests themselves are ShoppingManager's: here they get a view while the hall is open.
#pragma once
#include <cstdint>

#include "engine/GameObject.h"
#include "game/guests/GuestData.h"

class ShoppingManager;
class UIIndoor;

namespace GuestPatrolDots {
constexpr int dotsCount = 14;                     // those beyond are doors: 100 to the left, 101 to the right
inline bool CheackIsLeaveDot(int dot) { return dot >= dotsCount; }
std::uint8_t GetNextDot(int dot, int dir);        // dir 0: to the right
std::uint8_t GetRandomEnterDot(int dir);          // the first one after a door
}  // namespace GuestPatrolDots

class GuestPatrolManager : public Component {
public:
    // `forceEnter`: all come in through the doors. The second call does nothing until they are let go.
    void InitManager(UIIndoor& hall, bool forceEnter);
    void ReleaseManager();
    void OnFrame() override;

private:
    void Place(const GuestPtr& guest);
    void InitAGuest(const GuestPtr& guest, int dot, int dir, bool guestEntering);
    bool TurnToWaiter(int waiterId, int& dot, int& dir) const;  // true: it can only come in by a door
    void SetOffGuestPatrol(GuestData& guest);
    void Walk(const GuestPtr& guest);
    void Arrive(const GuestPtr& guest);
    void Pay(const GuestPtr& guest);
    void Leave(GameObject& view, int grade, bool waiterIsRight);
    void Unspawn(GuestData& guest);
    Vec2 GetDotPos(int dot) const;
    Vec2 GetWaiterPos(int waiterId) const;
    Ref<UIIndoor> uiIndoor;
    ShoppingManager* shoppingManager = nullptr;
    bool isActive = false;
    int nextPlace_ = 0;                           // among those beside the path
};

// A guest that can be tapped: its card opens. Who brushes it, or teases it with the toy, is told off.
class GuestGo : public Component {
public:
    void InitData(int type, UIIndoor& hall);
    void OnPointerClick(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent&) override { onceEvent = true; }
    void DoSpeak();

private:
    int customType = 0;
    bool onceEvent = true;                        // once a press
    Ref<UIIndoor> uiIndoor;
};
