// Buttons, toggles, sliders, text inputs, scroll views.
#pragma once
#include <string>

#include "engine/Graphic.h"
#include "engine/Pointer.h"
#include "engine/Text.h"
#include "lib/Lock.h"
#include "lib/Signal.h"

// All of its rectangle can be touched, unless a graphic of its own says otherwise.
class Selectable : public Component {
public:
    bool interactable = true;
    void Fields(FieldVisitor& field) override;
    bool Usable() const;        // interactable, and so are all canvas groups above
    // Rests while somebody holds that lock, which is a member of the owner.
    void RestWhile(const Lock& lock, const Living* owner) { lock_ = {&lock, owner}; }

private:
    std::pair<const Lock*, Ref<const Living>> lock_;
};

class Button : public Selectable {
public:
    Signal<> onClick;
    bool fades = true;          // half transparent while it can't be used
    bool back = false;          // also pressed by the phone's back key, when it is the front one that a finger can reach
    void Fields(FieldVisitor& field) override;
    float Faded(float above) const override { return fades && !interactable ? above / 2 : above; }
    void OnClick(const Owner& owner, std::function<void()> callback) { onClick.Set(owner, std::move(callback)); }  // replaces
    void OnPointerClick(const PointerEvent& event) override;
    void Press();               // as a click would, when usable
};

class ToggleGroup : public Component {
public:
    bool allowNone = false;
    void Fields(FieldVisitor& field) override;
};

class Toggle : public Selectable {
public:
    Signal<bool> onChange;
    Ref<Graphic> mark;          // shown while on
    Ref<ToggleGroup> group;
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void OnPointerClick(const PointerEvent& event) override;
    bool IsOn() const { return on_; }
    void Set(bool on);          // raises onChange when it changes; switches the others of its group off
    void SetSilently(bool on);

private:
    void Apply(bool on, bool notify);
    bool on_ = false;
};

class Slider : public Selectable {
public:
    Signal<float> onChange;
    Signal<float> onRelease;    // let go: what is worth keeping, where onChange comes with each movement
    float minimum = 0, maximum = 1;
    bool wholeNumbers = false;
    bool vertical = false;
    Ref<GameObject> fill, handle;  // moved by their anchors
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent&) override { Release(); }
    void OnDisable() override { Release(); }
    float Value() const { return value_; }
    void Set(float value);
    void SetSilently(float value);

private:
    void Follow(const PointerEvent& event);
    void Release();
    bool held_ = false;
    void Apply(float value, bool notify);
    float value_ = 0;
};

// What it says has no blanks at its ends: keyboards add them, and nobody sees them.
class InputField : public Selectable {
public:
    enum class Kind { Any = 0, Digits = 1, Password = 2, Lines = 3 };
    Signal<const std::string&> onChange;  // with all blanks: more may follow
    Signal<const std::string&> onSubmit;  // end of editing
    Kind kind = Kind::Any;
    int limit = 0;              // characters; 0: none
    Ref<Text> label, hint;
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void OnPointerClick(const PointerEvent& event) override;
    void OnFrame() override;
    void OnDisable() override;
    std::string GetText() const;
    void SetText(std::string text);
    void SetSilently(std::string text);
    void Focus();
    void Leave();               // ends the editing
    void Type(const std::string& utf8);   // as the keyboard would
    void Erase();
    static InputField* Focused();

private:
    void Apply(std::string text, bool notify);
    void Show();
    std::string text_, align_;
};

// A window onto a larger content: its child "Viewport" cuts off, "Viewport/Content" moves.
class ScrollView : public Component {
public:
    Signal<Vec2> onScroll;      // the normalised position
    bool horizontal = false, vertical = true;
    bool inertia = true;
    Ref<GameObject> content, viewport;
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    bool FollowsDrag(Vec2 way) const override;
    void OnLateFrame() override;
    void OnDisable() override;
    void OnResize() override;
    Vec2 Normalized() const;    // (0, 0) is the lower left end, (1, 1) the upper right
    void SetNormalized(Vec2 position);
    float Progress() const;     // along the axis it scrolls: from 0, its left or upper end, to 1
    void SetProgress(float progress);
    Vec2 Velocity() const { return velocity_; }
    void SetVelocity(Vec2 velocity) { velocity_ = velocity; }

protected:
    Vec2 Room() const;          // how much larger the content is
    void MoveTo(Vec2 hidden);   // so much of the content lies beyond the lower left corner; stays within its ends
    virtual void Moved();

private:
    Vec2 velocity_;
    bool dragging_ = false, moved_ = false;  // moved: by a finger, in this frame
};
