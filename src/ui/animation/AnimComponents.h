// Small animations that templates attach to elements.
#pragma once
#include "engine/Graphic.h"
#include "engine/Tween.h"
#include "ui/animation/CommonAnimation.h"

namespace MyDoTweenUtil {
constexpr float FrameRate = CommonAnimation::frameRate;  // of the animation art: frames a second
// One after the other, the first at `atPosition`.
void Insert(Sequence& seq, const std::vector<Tween>& list, float atPosition);
// Rows side by side: each step begins in all of them together, when the first row's last one has ended.
void Join(Sequence& seq, const std::vector<std::vector<Tween>>& list, float atPosition);
}  // namespace MyDoTweenUtil

// An element's way to its place, timed in frames of the animation art. In a template: "Path/Of/Node offsetX offsetY endX endY
// startFrame endFrame".
struct TweenMoveConfig {
    Ref<GameObject> transform;
    Vec2 offset, endPos;
    float startFrame = 0, endFrame = 0;
    float GetStarTime() const { return startFrame / MyDoTweenUtil::FrameRate; }
    float GetEndTime() const { return endFrame / MyDoTweenUtil::FrameRate; }
    float GetDuration() const { return GetEndTime() - GetStarTime(); }
    Vec2 GetStartPos() const { return endPos + offset; }
};
template <>
struct FieldKind<TweenMoveConfig> {
    static void Read(TweenMoveConfig& value, const std::string& text, FieldContext& context);
    static void Copy(TweenMoveConfig& to, const TweenMoveConfig& from, FieldContext& context);
};

// Slides a panel between its shown, its hidden and its half-hidden place on one axis.
class DoShowHideAnimUtil : public Component {
public:
    bool CanBeHalfHide = false;
    bool IsHorizontal = true;
    float HideAnchorPos = 0, ShowAnchorPos = 0, HalfHideAnchorPos = 0;
    float AnimSpeed = 2;                     // a slide lasts 0.2 s times this
    void Fields(FieldVisitor& field) override;
    void QuickHideOrShow(bool isShow);
    void DOUIShowOrHide(bool isShow);        // one that still runs jumps to its end first
    // Out of sight first, then to its shown or half-hidden place. A panel without one stays, and calls nothing.
    void DOHalfUIShowOrHide(bool isShow, CommonAnimation::Done completeCall = nullptr);

private:
    Vec2 Place(float wanted) const;
    Tween Slide(float wanted) const;
    Sequence Seq;
};

// Plays a row of pictures on its image.
class DoSerieAnim : public Component {
public:
    enum class AnimType { Yoyo = 0, Restart = 1, OneTime = 2 };
    AnimType MyAnimType = AnimType::Restart;
    std::vector<SpritePtr> anim;
    float speed = 1;                         // pictures a second
    bool PauseAnim = false;
    bool YoyoFlip = true;                    // Yoyo: mirrored on its way back
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void OnEnable() override { Show(0); }
    void OnFrame() override;
    void StartOneTime();
    void ResetOneTime();                     // its first picture, at rest
    void ResetCustomCatAniData(float newSpeed);  // from the start, again and again

private:
    void Show(int index);
    void Swing();
    float curNum = 0;
    int lastCatId = 0;
    Vec2 initScale;
};

class LightAnim : public Component {         // glows
public:
    void OnEnable() override;
    void OnDisable() override { sequence.Kill(true); }

private:
    Sequence sequence;
};

class IconRotate : public Component {        // spins
public:
    float rotSpeed = 1;                      // degrees a frame of 60 a second
    void Fields(FieldVisitor& field) override { field("rotSpeed", rotSpeed); }
    void OnFrame() override;
};

class SimpleMovementUtil : public Component {  // goes from one place to another, again and again
public:
    Vec2 StartAnchorPos, EndAnchorPos;
    float duration = 1;
    void Fields(FieldVisitor& field) override;
    void OnStart() override;
};

class ScaleBreath : public Component {       // swells and shrinks
public:
    Curve curve{{0, 1}, {0.5f, 1.05f}, {1, 1}};
    float duration = 1;
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;

private:
    float countingTime = 0;
};

class ShakingObj : public Component {        // a bell's shake about its foot, now and then
public:
    void OnCreate() override;
};

class BreathTremble : public Component {     // hops, now and then
public:
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;

private:
    Ref<GameObject> target;                  // else its own element
    Vec2 freq{2, 4};                         // the shortest and the longest time between two hops, seconds
    float counting = 0;
};
