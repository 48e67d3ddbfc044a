/*
 * Runs widgets that are called anew in each pass and keep no objects of their own, just ids.
 * BeginPass sets the event, and a widget then draws itself on Repaint or answers the pointer.
 * Drawing finds out through GetState which widget is under the pointer; Press relies on that, and
 * Release on what Press has noted. A widget must therefore have been drawn under the pointer
 * before it can be pressed.
 */
#include "diag/imgui/Imgui.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

using Type = Imgui::Event::Type;

// A used event becomes None, so widgets called later in the pass do not answer it too. Repaint and
// Layout are meant for all widgets, and using one up would leave the rest undrawn or without a
// place.
void Imgui::Event::Use() {
    if (type == Type::Repaint || type == Type::Layout) throw std::logic_error(std::string("Cannot use event of ") + (type == Type::Repaint ? "Repaint" : "Layout"));
    type = Type::None;
}

void Imgui::BeginPass(const Event& event) {
    curEvent = event;
    // Ids are counted from the start again, so that the same calls get the same ids as in the pass
    // before.
    nextIds_.clear();
    ClearClip();
}
void Imgui::Clip(const Rect& rect) {
    clipRect = rect;
    clipping = true;
    // Drawing needs the clip on Repaint alone, but clipRect is set in every pass because pointer
    // tests use it as well.
    if (IsRepaint()) gl.ClipWorld(rect);
}
void Imgui::ClearClip() {
    clipping = false;
    gl.ClearClipping();
}
Rect Imgui::GetRectInsideBorder(const Rect& border, Vec2 corner, Vec2 size) {
    // Between 0 and 100 a length of 30 placed at 90 moves to 70, and at -5 to 0. The upper limit
    // is applied last, so a length of 120 starts at -20 and sticks out below.
    const auto place = [](float at, float room, float low, float high) { return std::min(std::max(at, low), high - room); };
    return {place(corner.x, size.x, border.x, border.Right()), place(corner.y, size.y, border.y, border.Top()), size.x, size.y};
}
ElemPos Imgui::CreateRuntimeElemPos(const Rect& reference) const {
    return ElemPos::Of({reference.x * screenRatio.x, reference.y * screenRatio.y, reference.width * screenRatio.x, reference.height * screenRatio.y});
}

// --- what is under the pointer, and pressed ---

// Whoever is drawn there last will be the one, from the next frame on.
Imgui::State Imgui::GetState(const Rect& rect, int id) {
    if (disabled) return State::Disabled;
    // Being pressed goes before hovering, so a held widget looks Hot. A disabled one has returned
    // already and cannot become the hovered one.
    if (PointInRectClipped(rect, curEvent.pointerPos)) {
        toHoverId = id;
        return id == downId ? State::Hot : id == hoverId ? State::Hover : State::Normal;
    }
    // toHoverId is taken back only if it is still this widget's own; another one may have claimed
    // it in the meantime.
    if (id == hoverId) {
        if (toHoverId == id) toHoverId = 0;
        hoverId = 0;
    }
    return id == downId ? State::Hot : State::Normal;
}
const Imgui::StateStyle& Imgui::GetStateStyle(const Style& style, State state) {
    return state == State::Hot ? style.hot : state == State::Hover ? style.hover : state == State::Normal ? style.normal : style.disabled;
}
bool Imgui::Press(int id) {
    // Only the hovered widget takes the press, so of several that overlap just one reacts. It gets
    // the keyboard focus too, which takes it from a text box.
    if (curEvent.type != Type::PointerDown || id != hoverId) return false;
    downId = kbFocusId = id;
    curEvent.Use();
    return true;
}
bool Imgui::Release(int id) {
    // Goes by the id and not by the place, so a press also ends when the pointer has left the
    // widget.
    if (curEvent.type != Type::PointerUp || id != downId) return false;
    downId = 0;
    curEvent.Use();
    return true;
}

// --- widgets ---

const Imgui::StateStyle& Imgui::DrawBg(int id, const ElemPos& pos, const Style& style) {
    const StateStyle& look = GetStateStyle(style, GetState(pos.GetBgRect(), id));
    gl.DrawRectScreen(pos.GetBgRect(), look.bgColor);
    return look;
}
void Imgui::DrawText(const Rect& rect, std::u32string_view text, int wrapWidth, Color color, const Style& style) {
    const ElemContainer box{style.textHorAlignment, style.textVerAlignment, static_cast<int>(rect.width), static_cast<int>(rect.height)};
    const PosBuffer places = LayoutPlanner::OfText(text, fontSize, wrapWidth).Finalize(box);
    const float up = std::round(style.fontYOffset * static_cast<float>(fontSize));
    const Color own{color.r * tint.r, color.g * tint.g, color.b * tint.b, color.a * tint.a};
    // The planner's places are relative to the box. Its corner is rounded down and the shift was
    // rounded above, which keeps the characters on whole pixels.
    for (std::size_t i = 0; i < text.size(); ++i)
        gl.PushChar(text[i], {std::floor(rect.x) + static_cast<float>(places.positions[i].x), std::floor(rect.y) + static_cast<float>(places.positions[i].y) + up}, fontSize, own);
}

void Imgui::Label(int id, const ElemPos& pos, std::u32string_view text, const Style& style) {
    if (!IsRepaint()) return;
    const StateStyle& look = DrawBg(id, pos, style);
    DrawText(pos.GetFgRect(), text, style.textWrapping ? pos.w : LayoutPlanner::DefaultWrapping, look.fgColor, style);
}
bool Imgui::Button(int id, const ElemPos& pos, std::u32string_view text, const Style& style) {
    Label(id, pos, text, style);
    if (Press(id)) return false;
    // Release comes first, so that the press ends even when the click does not count. Moving off
    // the button before letting go cancels the click.
    return Release(id) && !disabled && PointInRectClipped(pos.GetBgRect(), curEvent.pointerPos);
}
bool Imgui::Toggle(int id, bool isOn, const ElemPos& pos, std::u32string_view text, const Style& on, const Style& off) {
    // A click turns the state round, otherwise it comes back unchanged. The caller has to store
    // the result, as nothing is kept here.
    return isOn != Button(id, pos, text, isOn ? on : off);
}
float Imgui::VerSlider(int id, float value, float btmValue, float topValue, const ElemPos& pos, Vec2 handle, const Style& style) {
    const Rect track = pos.GetFgRect();
    // The way the handle can go. It must not be 0, since the pointer's place is divided by it
    // below.
    const float room = track.height - handle.y;
    if (IsRepaint()) {
        const StateStyle& look = DrawBg(id, pos, style);
        // With a track of 100, a handle of 20 and a range from 0 to 10, the value 5 stands 40
        // above the bottom.
        gl.DrawRectScreen({track.Center().x - handle.x / 2, track.y + (value - btmValue) / (topValue - btmValue) * room, handle.x, handle.y}, look.fgColor);
        return value;
    }
    if (Release(id)) return value;
    const bool isDragged = curEvent.type == Type::PointerDrag && id == downId;
    if (isDragged) curEvent.Use();
    // A press on the track moves the handle there at once, and a drag goes on when the pointer
    // leaves the track.
    if (!isDragged && !Press(id)) return value;
    // The reverse of the drawing, with the pointer at the handle's middle: 50 above the bottom
    // gives (50 - 10) / 80 of the range, which is 5.
    return btmValue + (topValue - btmValue) * (curEvent.pointerPos.y - (track.y + handle.y / 2)) / room;
}
