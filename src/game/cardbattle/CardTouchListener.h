// A finger on the cats' hand. A tap plays a card. A card that is dragged sideways gathers its likes on the way; lifted, it is played, made a
// double with the one that it has gathered, or fed to the skill that it is held over. Let go low, it returns.
#pragma once
#include <optional>
#include <vector>

#include "engine/Pointer.h"
#include "lib/Signal.h"

class CardComboTip;
class CardGamePanel;
struct ACard;
class MyCardGroupLayout;

class CardTouchListener : public Component {
public:
    enum class EndDragState { click = 0, doSkill = 1, invalidSkillCard = 2, combo = 4, cancel = 5 };
    // The tutorial asks for one of them, until it ends or the cards are dealt anew: whatever else the player does puts the card back.
    std::optional<EndDragState> dragTutorialState;
    Signal<bool> onDragTutorial;                             // done as it was asked for

    void OnCreate() override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnDisable() override { Release(); }
    void OnFocus(bool focused) override {                    // a call comes in: nobody sees the finger leave
        if (!focused) Release();
    }
    void Release();                                          // whatever is held returns to its place

private:
    static constexpr float move = 10, HorMovementInvalidYPos = 30, AttachMin = 30, ReadyDistance = 60, SendYPos = 200, ReadyFrom = 20, MustRise = 100;

    CardGamePanel& Panel() const;
    CardComboTip& Tip() const;
    GameObject* CardUnder(const PointerEvent& event) const;
    int IndexOf(const GameObject& card) const;               // in the cats' hand
    const ACard& CardOf(const GameObject& card) const;
    Vec2 InHand(Vec2 world) const { return Object().ToWorld().Inverse()(world); }
    bool IsAttached(const GameObject& card) const;
    void Lift(bool isHigh);
    void Join(GameObject& card);
    void SetAttached(GameObject& card, bool attached);
    void ShowHiddenFace(bool show);
    EndDragState CheckEndDragState() const;
    void Do(EndDragState state);

    Ref<GameObject> ChoosenCard, HiddenFace;
    std::vector<Ref<GameObject>> attached_;
    Vec2 StartPos;                                           // of the card; its height is the finger's
    float grip_ = 0;                                         // how far beside its middle it is held
    float MoveMin = 0, MoveMax = 0;
    bool CanBeSent = false;                                  // above the line where it follows the finger
    int pointer_ = 0;
};
