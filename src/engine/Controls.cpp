/*
 * Turns pointer events, typed text and calls from the game into the state of buttons, toggles,
 * sliders, input fields and scroll views, and reports changes through signals. The first four ask
 * Usable before a press on them takes effect. Toggle, Slider and InputField put new values through
 * an Apply that stores them, updates what is shown and raises onChange last, only for a real
 * change that isn't silent. A ScrollView stores no position: it is measured from where the content
 * lies in the viewport.
 */
#include "engine/Controls.h"

#include <algorithm>
#include <cmath>

#include "engine/Canvas.h"
#include "engine/Fonts.h"
#include "engine/Time.h"
#include "lib/Utf8.h"

void Selectable::Fields(FieldVisitor& field) { field("interactable", interactable); }
bool Selectable::Usable() const {
    // The lock is a member of its owner, so it may only be read while the reference to the owner
    // still holds.
    if (!interactable || !Enabled() || (lock_.second && lock_.first->Busy())) return false;
    for (const GameObject* node = &Object(); node; node = node->Parent()) {
        const auto* group = node->Get<CanvasGroup>();
        if (group && !group->interactable) return false;
        // A group that ignores its parents still counts itself, which is why this comes after its
        // own check.
        if (group && group->ignoreParents) break;
    }
    return true;
}

void Button::Fields(FieldVisitor& field) {
    Selectable::Fields(field);
    field("fades", fades);
    field("back", back);
}
void Button::OnPointerClick(const PointerEvent&) { Press(); }
void Button::Press() {
    if (Usable()) onClick.Raise();
}

void ToggleGroup::Fields(FieldVisitor& field) { field("allowNone", allowNone); }

void Toggle::Fields(FieldVisitor& field) {
    Selectable::Fields(field);
    field("on", on_);
    field("mark", mark);
    field("group", group);
}
void Toggle::OnCreate() { Apply(on_, false); }
void Toggle::OnPointerClick(const PointerEvent&) {
    // In a group that needs one choice, a tap on the toggle that is on does nothing; it goes off
    // only when another goes on.
    if (Usable() && !(on_ && group && !group->allowNone)) Set(!on_);
}
void Toggle::Set(bool on) { Apply(on, true); }
void Toggle::SetSilently(bool on) { Apply(on, false); }
// The mark and the group are brought in line even when the value stays the same, which OnCreate
// relies on for a toggle that starts on. The others are switched off with on = false, so they
// don't walk the group again, and their onChange comes before this one's.
void Toggle::Apply(bool on, bool notify) {
    const bool changed = on_ != on;
    on_ = on;
    if (mark) mark->SetActive(on);
    if (on && group)
        for (Toggle* other : group->Object().GetInChildren<Toggle>())
            if (other != this && other->group == group && other->on_) other->Apply(false, notify);
    if (changed && notify) onChange.Raise(on);
}

void Slider::Fields(FieldVisitor& field) {
    Selectable::Fields(field);
    field("minimum", minimum);
    field("maximum", maximum);
    field("value", value_);
    field("wholeNumbers", wholeNumbers);
    field("vertical", vertical);
    field("fill", fill);
    field("handle", handle);
}
void Slider::OnCreate() { Apply(value_, false); }
void Slider::OnPointerDown(const PointerEvent& event) { Follow(event); }
void Slider::OnDrag(const PointerEvent& event) { Follow(event); }
void Slider::Follow(const PointerEvent& event) {
    if (!Usable()) return;
    held_ = true;
    const Rect rect = Object().GetRect();
    // The press is taken into the slider's own coordinates, so a moved or scaled slider works too.
    // With a rectangle from x = -100, 200 wide, a press at 50 gives 150 / 200 = 0.75; from 0 to 10
    // that is 7.5, or 8 with whole numbers.
    const Vec2 point = Object().ToWorld().Inverse()(event.world);
    const float part = vertical ? (point.y - rect.y) / rect.height : (point.x - rect.x) / rect.width;
    Set(minimum + std::clamp(part, 0.0f, 1.0f) * (maximum - minimum));
}
void Slider::Release() {
    // The flag is cleared before the signal, so a handler that disables the slider, or a disabling
    // after the finger lifts, doesn't raise it twice.
    if (std::exchange(held_, false)) onRelease.Raise(value_);
}
void Slider::Set(float value) { Apply(value, true); }
void Slider::SetSilently(float value) { Apply(value, false); }
void Slider::Apply(float value, bool notify) {
    // Rounding comes before the limits, so a limit wins over a whole number: with a maximum of
    // 2.5, a value of 2.5 rounds to 3 and ends as 2.5 again.
    if (wholeNumbers) value = std::round(value);
    // The minimum may be the larger one, for a slider that runs backwards: from 10 to 0, a value
    // of 7.5 fills (7.5 - 10) / (0 - 10) = 0.25.
    value = std::clamp(value, std::min(minimum, maximum), std::max(minimum, maximum));
    const bool changed = value != value_;
    value_ = value;
    const float part = maximum == minimum ? 0 : (value - minimum) / (maximum - minimum);
    if (fill) fill->SetAnchors({0, 0}, vertical ? Vec2{1, part} : Vec2{part, 1});
    if (handle) handle->SetAnchors(vertical ? Vec2{0.5f, part} : Vec2{part, 0.5f}, vertical ? Vec2{0.5f, part} : Vec2{part, 0.5f});
    if (changed && notify) onChange.Raise(value);
}

namespace {
Ref<InputField> focused;
}

void InputField::Fields(FieldVisitor& field) {
    Selectable::Fields(field);
    field("kind", kind);
    field("limit", limit);
    field("words", label);  // "label" is a text of its own
    field("hint", hint);
    field("text", text_);
}
void InputField::OnCreate() {
    if (label) {
        label->cutOff = true;
        if (kind != Kind::Lines) label->wrap = Text::Wrap::Overflow;
    }
    Show();
}
void InputField::OnDisable() { Leave(); }
void InputField::OnPointerClick(const PointerEvent&) {
    if (Usable()) Focus();
}
void InputField::OnFrame() {  // a press elsewhere ends the editing
    if (focused == this && Pointer::Pressed() && !Object().ContainsWorldPoint(Pointer::World())) Leave();
}
InputField* InputField::Focused() { return focused.Get(); }
void InputField::Focus() {
    // The other field submits its text before this one takes the focus, so at most one is being
    // edited.
    if (focused && focused != this) focused->Leave();
    focused = this;
    Show();
}
void InputField::Leave() {
    if (focused != this) return;
    // Cleared first: Show then draws no cursor, and a handler of onSubmit that calls Leave again
    // finds nothing to do.
    focused = nullptr;
    Show();
    onSubmit.Raise(GetText());
}
std::string InputField::GetText() const { return Utf8::Trim(text_); }
void InputField::SetText(std::string text) { Apply(std::move(text), true); }
void InputField::SetSilently(std::string text) { Apply(std::move(text), false); }
void InputField::Type(const std::string& utf8) { Apply(text_ + utf8, true); }
void InputField::Erase() {
    std::u32string characters = Utf8::Decode(text_);
    if (characters.empty()) return;
    // Takes off the unseen characters at the end and the first seen one before them, so that each
    // call changes something on the screen. The last character examined is removed as well, since
    // pop_back runs before the condition is tested again.
    for (bool unseen = true; unseen && !characters.empty(); characters.pop_back()) unseen = Fonts::Unseen(characters.back());
    std::string shorter;
    for (const char32_t character : characters) shorter += Utf8::Encode(character);
    Apply(std::move(shorter), true);
}
// Characters that are not allowed are left out and don't count towards the limit, which is in
// characters, not bytes: digits with a limit of 4 turn "12a345" into "1234". The comparison is
// with the filtered text, so typing a refused character raises no onChange.
void InputField::Apply(std::string text, bool notify) {
    std::string fitting;
    int count = 0;
    for (const char32_t character : Utf8::Decode(text)) {
        const bool allowed = kind == Kind::Digits ? character >= U'0' && character <= U'9' : character >= U' ' || (character == U'\n' && kind == Kind::Lines);
        if (!allowed || (limit > 0 && count >= limit)) continue;
        fitting += Utf8::Encode(character);
        ++count;
    }
    const bool changed = fitting != text_;
    text_ = std::move(fitting);
    Show();
    if (changed && notify) onChange.Raise(text_);
}
void InputField::Show() {
    std::string shown = text_;
    if (kind == Kind::Password) shown = std::string(Utf8::Decode(text_).size(), '*');
    if (label) {
        label->SetText(focused == this ? shown + "|" : shown);
        if (align_.empty()) align_ = label->align;  // it may be filled before it was ever seen
        // The field's own alignment is put back before Spills is asked, so a text that was
        // shortened and fits again returns to it.
        label->align = align_;
        if (label->Spills()) label->align = kind == Kind::Lines ? "left bottom" : "right";  // the end that is being typed stays in sight
    }
    if (hint) hint->SetActive(text_.empty());
}

void ScrollView::Fields(FieldVisitor& field) {
    field("horizontal", horizontal);
    field("vertical", vertical);
    field("inertia", inertia);
    field("content", content);
    field("viewport", viewport);
}
void ScrollView::OnCreate() {
    if (!viewport) viewport = Find("Viewport");
    if (!content) content = Find("Viewport/Content");
}
Vec2 ScrollView::Room() const {
    if (!content || !viewport) return {};
    // Only an axis that scrolls and has a larger content gets room: a content 1200 high in a
    // viewport of 500 has 700, one of 300 has 0.
    const Vec2 room = content->Size() * content->LocalScale() - viewport->Size();
    return {horizontal ? std::max(0.0f, room.x) : 0, vertical ? std::max(0.0f, room.y) : 0};
}
// How far the content's lower left corner lies beyond the viewport's.
static Vec2 Hidden(const GameObject& content, const GameObject& viewport) {
    // ToParent brings the content's corner into its parent's coordinates, so the two corners
    // compare only while the content is a direct child of the viewport.
    const Rect inner = content.GetRect(), outer = viewport.GetRect();
    const Vec2 corner = content.ToParent()({inner.x, inner.y});
    return {outer.x - corner.x, outer.y - corner.y};
}
Vec2 ScrollView::Normalized() const {
    const Vec2 room = Room();
    // Without room the answer is the upper left end, where MoveTo keeps a small content.
    if (room == Vec2{}) return {0, 1};
    const Vec2 hidden = Hidden(*content, *viewport);
    return {room.x > 0 ? std::clamp(hidden.x / room.x, 0.0f, 1.0f) : 0, room.y > 0 ? std::clamp(hidden.y / room.y, 0.0f, 1.0f) : 1};
}
void ScrollView::SetNormalized(Vec2 position) {
    if (!content || !viewport) return;
    const Vec2 room = Room();
    MoveTo({std::clamp(position.x, 0.0f, 1.0f) * room.x, std::clamp(position.y, 0.0f, 1.0f) * room.y});
}
float ScrollView::Progress() const { return horizontal ? Normalized().x : 1 - Normalized().y; }
void ScrollView::SetProgress(float progress) { SetNormalized(horizontal ? Vec2{progress, 1} : Vec2{0, 1 - progress}); }
void ScrollView::MoveTo(Vec2 hidden) {
    const Vec2 room = Room(), now = Hidden(*content, *viewport);
    // A content that is smaller than the viewport keeps its upper left corner there.
    const Vec2 spare = viewport->Size() - content->Size() * content->LocalScale();
    // With 700 of room, a wish for 750 becomes 700, the upper end. A content of 300 in a viewport
    // of 500 gets -200: its lower edge stands 200 above the viewport's, so the tops meet. An axis
    // that doesn't scroll stays where it is. Callers check content and viewport first.
    const Vec2 wanted{horizontal ? (room.x > 0 ? std::clamp(hidden.x, 0.0f, room.x) : 0) : now.x,
                      vertical ? (room.y > 0 ? std::clamp(hidden.y, 0.0f, room.y) : -std::max(0.0f, spare.y)) : now.y};
    const Vec2 shift = now - wanted;
    // No onScroll without a movement, as when the list is pushed against its end.
    if (std::abs(shift.x) < 0.001f && std::abs(shift.y) < 0.001f) return;
    content->SetAnchoredPosition(content->AnchoredPosition() + shift);
    Moved();
}
void ScrollView::OnPointerDown(const PointerEvent&) { velocity_ = {}; }
void ScrollView::OnBeginDrag(const PointerEvent&) { dragging_ = true; }
void ScrollView::OnDrag(const PointerEvent& event) {
    if (!dragging_ || !content || !viewport) return;  // not one that began while it was off
    MoveTo(Hidden(*content, *viewport) - event.delta);
    const float before = std::exchange(moved_, true) ? 1 : 0.5f;  // a thumb rolls as it lifts: within one frame that is one way
    const Vec2 way{horizontal ? event.delta.x : 0, vertical ? event.delta.y : 0};
    // The first drag event of a frame halves the old velocity, later ones only add, so the number
    // of events doesn't matter: in a frame of 0.02 s a way of 10 adds 250, in one piece or in two
    // of 5.
    if (Time::UnscaledDelta() > 0) velocity_ = velocity_ * before + way * (0.5f / Time::UnscaledDelta());
}
void ScrollView::OnEndDrag(const PointerEvent&) { dragging_ = false; }
void ScrollView::OnDisable() {  // the end of this drag would not be heard
    dragging_ = false;
    velocity_ = {};
}
void ScrollView::OnResize() {                      // a larger window shows more than there is beyond the content's end
    if (content && viewport) MoveTo(Hidden(*content, *viewport));
}
// Also while it rests because it glides to a page: a swipe there taps nothing.
bool ScrollView::FollowsDrag(Vec2 way) const { return (std::abs(way.x) > std::abs(way.y) ? Room().x : Room().y) > 0; }
void ScrollView::OnLateFrame() {
    moved_ = false;
    if (dragging_) velocity_ = velocity_ * std::pow(0.0001f, Time::UnscaledDelta());  // a finger that rests stops the list
    if (dragging_ || !inertia || velocity_ == Vec2{} || !content || !viewport) return;
    const Vec2 place = Hidden(*content, *viewport);
    MoveTo(place - velocity_ * Time::UnscaledDelta());
    // A power of the frame time slows the list alike at any frame rate: 8% of the speed is left
    // after a second, be it one step or many.
    velocity_ = velocity_ * std::pow(0.08f, Time::UnscaledDelta());
    if (velocity_.Length() < 10 || Hidden(*content, *viewport) == place) velocity_ = {};  // or it stands at its end
}

void ScrollView::Moved() { onScroll.Raise(Normalized()); }
