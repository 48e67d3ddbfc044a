// Pointer events. The front-most object under the pointer that takes rays gets them; from there the nearest ancestor that
// handles that kind of event receives it. A click comes after up, when released over the pressed object and not dragged.
#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "engine/GameObject.h"

struct PointerEvent {
    enum class Kind { Down, Up, Click, Exit, BeginDrag, Drag, EndDrag };
    Kind kind = Kind::Down;
    int pointer = 0;
    Vec2 position;       // pixels, y up
    Vec2 world;          // canvas units around the middle of the screen
    Vec2 pressWorld;     // where it went down
    Vec2 delta;          // since the last event, canvas units
    Ref<GameObject> pressed;  // what was hit at the press
    bool taken = false;  // Down: by something in it; what can be dragged hears of it too, to stop its own movement
};

// A list of callbacks for each kind of event, on any object.
class PointerTrigger : public Component {
public:
    using Callback = std::function<void(const PointerEvent&)>;
    struct Entry {
        PointerEvent::Kind kind;
        std::vector<std::pair<Owner, Callback>> callbacks;
    };
    std::vector<Entry> entries;
    bool Hears(PointerEvent::Kind kind) const;  // all others go on to the parents
    void OnPointerDown(const PointerEvent& event) override {
        if (!event.taken) Call(event);
    }
    void OnPointerUp(const PointerEvent& event) override { Call(event); }
    void OnPointerClick(const PointerEvent& event) override { Call(event); }
    void OnPointerExit(const PointerEvent& event) override { Call(event); }
    void OnBeginDrag(const PointerEvent& event) override { Call(event); }
    void OnDrag(const PointerEvent& event) override { Call(event); }
    void OnEndDrag(const PointerEvent& event) override { Call(event); }

private:
    void Call(const PointerEvent& event);
};

namespace Pointer {
std::vector<GameObject*> ObjectsUnder(Vec2 world);   // front first
GameObject* ObjectUnder(Vec2 world);                 // a control smaller than a fingertip (44 units) is reached from beside it
GameObject* TakesTap(GameObject* hit);               // the object itself or the nearest one above it; null when none does
std::optional<Vec2> PlaceToTap(const GameObject& taker);  // where a finger reaches it, on its middle or beside what covers that
bool Pressed();    // the first finger went down in this frame
bool Held();
bool Released();
Vec2 Position();   // pixels, y up
Vec2 World();
void SetMultiTouch(bool on);
constexpr float UsualDragThreshold = 13;  // two millimetres: so far a finger slips that only taps
void SetDragThreshold(float pixels);
float DragThreshold();
constexpr float DoubleTap = 0.5f;  // seconds: so long takes no tap what has just come under the finger that has tapped
void Renewed(const GameObject& part);  // the same controls mean something else now (the next task, another message): as if they had just come
// Hands an event to a chosen object, as if the pointer had hit it. Returns whether somebody handled it.
bool Send(GameObject& object, const PointerEvent& event);

// From the window, the tests and the steps of the headless program; handled in the next frame.
void Feed(int pointer, PointerEvent::Kind kind, Vec2 pixel);  // Down, Drag (moved) or Up
void Frame();                                                  // by the application's loop
}  // namespace Pointer
