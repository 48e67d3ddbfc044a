// The text box: its caller owns the text, and is told what becomes of it.
#include <algorithm>
#include <cmath>

#include "diag/imgui/Imgui.h"
#include "engine/Clipboard.h"
#include "lib/Utf8.h"

using Type = Imgui::Event::Type;

namespace {
std::string ToUtf8(std::u32string_view text) {
    std::string bytes;
    for (const char32_t character : text) bytes += Utf8::Encode(character);
    return bytes;
}
}  // namespace

PosBuffer Imgui::Lay(const ElemPos& pos, std::u32string_view text, const Style& style) const {
    const Rect room = pos.GetFgRect();
    const int width = static_cast<int>(room.width);
    return LayoutPlanner::OfText(text, fontSize, width).Finalize({style.textHorAlignment, style.textVerAlignment, width, static_cast<int>(room.height)});
}

void Imgui::TextBox(int id, const ElemPos& pos, std::u32string_view text, const Style& style, int selectionChunk) {
    Selection& selection = selections_[selectionChunk];
    if (IsRepaint()) DrawTextBox(id, pos, text, style, selection, false);
    else HandleTextBox(id, pos, text, style, selection, true);
}
Imgui::TextBoxResult Imgui::TextBoxAutoModify(int id, const ElemPos& pos, std::u32string& text, int capacity, const Style& style, int selectionChunk, bool enterAsCmd) {
    Selection& selection = selections_[selectionChunk];
    showsTyped |= !text.empty();
    if (IsRepaint()) {
        isTyping |= id == kbFocusId;
        return DrawTextBox(id, pos, text, style, selection, id == kbFocusId), TextBoxResult{};
    }
    Edit edit = HandleTextBox(id, pos, text, style, selection, enterAsCmd);
    if (edit.isNone) return {false, edit.enterCmd};
    text.erase(static_cast<std::size_t>(edit.at), static_cast<std::size_t>(edit.removed));
    edit.added.resize(std::min(edit.added.size(), static_cast<std::size_t>(std::max(capacity - static_cast<int>(text.size()), 0))));
    text.insert(static_cast<std::size_t>(edit.at), edit.added);
    selection.anchor = selection.caret = edit.at + static_cast<int>(edit.added.size());
    return {true, false};
}

void Imgui::DrawTextBox(int id, const ElemPos& pos, std::u32string_view text, const Style& style, const Selection& selection, bool drawCursor) {
    const Color color = DrawBg(id, pos, style).fgColor;
    const Rect room = pos.GetFgRect();
    const PosBuffer places = Lay(pos, text, style);
    const int count = static_cast<int>(text.size()), start = std::clamp(std::min(selection.anchor, selection.caret), 0, count), end = std::clamp(std::max(selection.anchor, selection.caret), 0, count);
    const StateStyle& selected = id == downId || id == kbFocusId ? style.hotSelected : style.coldSelected;
    const auto from = places.RetrieveCursorInfo(start), to = places.RetrieveCursorInfo(end);
    const auto ground = [&](int line, int left, int right) {
        const PosBuffer::Line at = places.lines.empty() ? PosBuffer::Line{places.empty.x, places.empty.y, 0, places.empty.h, 0} : places.lines[line];
        return Rect{room.x + static_cast<float>(left), room.y + static_cast<float>(at.y), static_cast<float>(right - left), static_cast<float>(at.h)};
    };
    if (start < end)
        for (int line = from.line; line <= to.line; ++line) {
            const PosBuffer::Line& at = places.lines[line];
            gl.DrawRectScreen(ground(line, line == from.line ? from.x : at.x, line == to.line ? to.x : at.x + at.w), selected.bgColor);
        }
    const float up = std::round(style.fontYOffset * static_cast<float>(fontSize));
    for (int i = 0; i < count; ++i) {
        const ElemPos& place = places.positions[i];
        gl.PushChar(text[i], {room.x + static_cast<float>(place.x), room.y + static_cast<float>(place.y) + up}, fontSize, i >= start && i < end ? selected.fgColor : color);
    }
    if (start != end || !drawCursor) return;
    const Rect caret = ground(from.line, from.x, from.x);
    gl.DrawLineScreen({caret.x, caret.y}, {caret.x, caret.Top()}, selected.fgColor);
}

Imgui::Edit Imgui::HandleTextBox(int id, const ElemPos& pos, std::u32string_view text, const Style& style, Selection& selection, bool enterAsCmd) {
    const auto closest = [&] { return Lay(pos, text, style).GetClosestCursor(curEvent.pointerPos - Vec2{pos.GetFgRect().x, pos.GetFgRect().y}); };
    if (curEvent.type == Type::PointerDrag && id == downId) {
        selection.caret = closest();
        curEvent.Use();
    } else if (Press(id)) {
        selection.anchor = selection.caret = closest();
    } else if (!Release(id) && curEvent.type == Type::Key && id == kbFocusId) {
        return HandleKey(pos, text, style, selection, enterAsCmd);
    }
    return {.isNone = true};
}

Imgui::Edit Imgui::HandleKey(const ElemPos& pos, std::u32string_view text, const Style& style, Selection& selection, bool enterAsCmd) {
    const DesktopInput input = curEvent.input;
    const int count = static_cast<int>(text.size()), start = std::clamp(std::min(selection.anchor, selection.caret), 0, count), end = std::clamp(std::max(selection.anchor, selection.caret), 0, count);
    const Edit none{.isNone = true};
    const auto moveTo = [&](int place) {
        selection.caret = place;
        if (!input.shift) selection.anchor = place;
        return none;
    };
    const auto moveBeside = [&](int place, float up) {  // in heights of its line
        if (text.empty()) return moveTo(0);
        const PosBuffer places = Lay(pos, text, style);
        const auto [x, number] = places.RetrieveCursorInfo(place);
        const PosBuffer::Line& line = places.lines[number];
        return moveTo(places.GetClosestCursor({static_cast<float>(x + 1), static_cast<float>(line.y) + up * static_cast<float>(line.h)}));
    };
    const auto copy = [&] {
        if (start < end && !input.isRepeated) Clipboard::Set(ToUtf8(text.substr(static_cast<std::size_t>(start), static_cast<std::size_t>(end - start))));
    };
    const auto type = [&](std::u32string added) { return Edit{start, end - start, std::move(added)}; };
    if (input.key == Key::None && (input.text.empty() || input.ctrl)) return none;
    if (!input.ctrl && (input.key == Key::A || input.key == Key::C || input.key == Key::V || input.key == Key::X)) return none;  // comes as a text
    curEvent.Use();
    switch (input.key) {
        case Key::None: return type(Utf8::Decode(input.text));
        case Key::Backspace: return start < end ? type({}) : start > 0 ? Edit{start - 1, 1} : none;
        case Key::Left: return moveTo(std::max(selection.caret - 1, 0));
        case Key::Right: return moveTo(std::min(selection.caret + 1, count));
        case Key::Up: return moveBeside(start, 1.5f);
        case Key::Down: return moveBeside(end, -0.5f);
        case Key::Home: return moveTo(static_cast<int>(start > 0 ? text.substr(0, static_cast<std::size_t>(start)).rfind(U'\n') + 1 : 0));
        case Key::End: return moveTo(end);
        case Key::C: return copy(), none;
        case Key::X: return copy(), start < end && !input.isRepeated ? type({}) : none;
        case Key::V: return type(Utf8::Decode(Clipboard::Get()));
        case Key::A: return selection = {0, count}, none;
        case Key::Return: return enterAsCmd ? Edit{.isNone = true, .enterCmd = true} : type(U"\n");
        case Key::F12: return none;
    }
    return none;
}
