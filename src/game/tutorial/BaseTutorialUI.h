// What a tutorial lays over the game: it keeps fingers from everything but the places that it leaves free.
#pragma once
#include <functional>
#include <vector>

#include "engine/Graphic.h"
#include "engine/Pointer.h"
#include "lib/Lock.h"

// Hears of the taps that a control takes, after the control itself. A long press is a tap there, too: nothing else would lead on.
class TapListener : public Component {
public:
    std::function<void()> heard;
    void OnCreate() override;
    void OnPointerClick(const PointerEvent&) override {
        if (!isButton_) Hear();
    }
    void OnDrag(const PointerEvent&) override {}  // a finger that slips doesn't move the list behind it

private:
    void Hear() const {
        if (heard) heard();
    }
    bool isButton_ = false;
    Lock::Hold onlyTaps_;
};

// Something that the player is to tap. It may stand behind other things for a while, rest, or go: a tap counts when the control has taken it.
class TutorialTarget {
public:
    TutorialTarget(const Component& cover, std::function<void()> tapped);
    ~TutorialTarget() { Listen(nullptr); }
    enum class State { Missing, Covered, Waiting, Ready };  // Waiting: something in front of the whole scene wants an answer first
    State Look(GameObject* object);                // each frame
    State LookAt(Vec2 place);                      // whatever can be tapped there
    const GameObject* Control() const { return listener_ ? &listener_->Object() : nullptr; }
    bool Gets(Vec2 place) const;                   // a tap there, not something that stands before it

private:
    GameObject* Under(Vec2 place) const;           // below the tutorial
    State Watch(GameObject* control);
    void Listen(GameObject* control);
    std::function<void()> tapped_;
    Ref<GameObject> front_;                        // the tutorial's own screen
    Ref<GameObject> object_;
    Ref<TapListener> listener_;
    bool isReady_ = false;                         // as of the last frame: a tap changes it
};

class BaseTutorialUI : public MeshGraphic {
public:
    struct Hole {
        Rect place;                                // in world space
        float round = 12;                          // its corners
        bool isOpen = true;                        // else it can only be seen
        const TutorialTarget* only = nullptr;      // whose taps alone go through
    };
    void OnCreate() override;

protected:
    void Cover(const std::vector<Hole>& holes);    // all but these, in the own colour
    void FadeIn(float alpha);
    static void PointWith(GameObject& hand, Vec2 place);
    static Rect WorldRect(const GameObject& object);
    static bool IsServerAsked();                   // until it has answered, what comes next may not be there yet

private:
    void Point(Vec2 place) { vertices.push_back({place, {}, BytesOf(color)}); }
    void Quad(Vec2 from, Vec2 to);
    void Corner(Vec2 corner, Vec2 middle, float radius);
    bool Takes(Vec2 point);                        // a tap in the node's space: no hole lets it through
    std::vector<Hole> open_;                       // in the node's space
    std::vector<Ref<GameObject>> rims_;            // of gold, around them
    bool isAsking_ = false;
};
