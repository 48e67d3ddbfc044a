// Values that change over time, and sequences of them.
//
//     Sequence fade(this);
//     fade.Append(Tween::Alpha(group, 1, 0.2f).With(Ease::OutCubic)).AppendCall([this] { Refresh(); });
//
// A tween starts from the value that its target has when the tween begins. A tween whose target is gone is dropped; a sequence
// ends with its owner, without its callbacks. Sequences run by themselves from the next frame on; a handle may be kept or not.
#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/GameObject.h"

class CanvasGroup;
class Graphic;

enum class Ease {
    Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InSine, OutSine, InOutSine, InExpo, OutExpo, InOutExpo,
    InCirc, OutCirc, InOutCirc, InBack, OutBack, InOutBack
};
float Eased(Ease ease, float part);           // part: 0 to 1

// An ease that a template gives: points of (part of the time, value) from left to right, smooth between.
using Curve = std::vector<Vec2>;
float ValueOf(const Curve& curve, float part);

class Tween {
public:
    static Tween Scale(GameObject& object, Vec2 to, float seconds);
    static Tween Scale(GameObject& object, float to, float seconds) { return Scale(object, Vec2{to, to}, seconds); }
    static Tween ScaleX(GameObject& object, float to, float seconds);
    static Tween ScaleY(GameObject& object, float to, float seconds);
    static Tween Move(GameObject& object, Vec2 toAnchored, float seconds);
    static Tween MoveX(GameObject& object, float toAnchored, float seconds);
    static Tween MoveY(GameObject& object, float toAnchored, float seconds);
    static Tween LocalMove(GameObject& object, Vec2 to, float seconds);
    static Tween LocalMoveX(GameObject& object, float to, float seconds);
    static Tween LocalMoveY(GameObject& object, float to, float seconds);
    static Tween WorldMove(GameObject& object, Vec2 to, float seconds);
    static Tween MoveBy(GameObject& object, Vec2 offset, float seconds);     // adds up with other moves of the same object
    static Tween Jump(GameObject& object, Vec2 toLocal, float power, int jumps, float seconds);
    static Tween Rotate(GameObject& object, float toDegrees, float seconds);     // the short way
    static Tween RotateBy(GameObject& object, float degrees, float seconds);     // all of it, past 360 too
    static Tween Size(GameObject& object, Vec2 toSizeDelta, float seconds);
    static Tween Alpha(CanvasGroup& group, float to, float seconds);
    static Tween Alpha(Graphic& graphic, float to, float seconds);               // images, labels, figures
    static Tween Colour(Graphic& graphic, Color to, float seconds);
    static Tween Value(const Owner& owner, float from, float to, float seconds, std::function<void(float)> step);

    Tween&& With(Ease ease) &&;
    Tween&& Loops(int count, bool thereAndBack = false) &&;  // -1: endless
    float Duration() const;                                  // with its loops

    struct State;
    std::shared_ptr<State> state;
};

// Shared handle: copies speak of the same sequence. Empty until given an owner.
class Sequence {
public:
    Sequence() = default;
    explicit Sequence(const Owner& owner);    // starts playing in the next frame
    explicit operator bool() const { return state_ != nullptr; }

    Sequence& Append(Tween tween);
    Sequence& Append(Sequence sequence);      // nested; it no longer runs by itself
    Sequence& Join(Tween tween);              // together with the one added last
    Sequence& Insert(float atSeconds, Tween tween);
    Sequence& Wait(float seconds);
    Sequence& AppendCall(std::function<void()> callback);
    Sequence& InsertCall(float atSeconds, std::function<void()> callback);

    Sequence& OnComplete(std::function<void()> callback);   // after the last loop
    Sequence& OnLoop(std::function<void()> callback);
    Sequence& Loops(int count, bool thereAndBack = false);  // -1: endless
    Sequence& With(Ease ease);                // over the whole timeline, on top of the steps' own
    Sequence& RealTime();                     // ignores the time scale
    Sequence& Delay(float seconds);
    Sequence& Keep();                         // not disposed of when complete: Restart plays it again

    void Pause();
    void Play();
    void Restart();                           // from its beginning, delay included
    void Rewind();                            // gives back what it has changed, and stays at its beginning until Play
    void Complete();                          // jumps to its end; an endless one to the end of this loop
    void Kill(bool complete = false);
    bool Active() const;                      // not yet complete or killed
    bool Playing() const;
    float Duration() const;                   // of one loop
    float Elapsed() const;

    struct State;

private:
    std::shared_ptr<State> state_;
};

namespace Tweens {
void Kill(GameObject& object, bool complete = false);  // everything that changes this object, its group or its graphic
int Running();
void Frame();                                          // by the application's loop
}  // namespace Tweens
