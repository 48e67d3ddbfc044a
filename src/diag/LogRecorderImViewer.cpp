/*
 * Draws the log and handles its input in the same pass, which runs for every event. The controls
 * go first, since they change the filters and the offset that the list then uses. ViewContent lays
 * the lines out from the top down and remembers the one clicked, and ViewDetail draws its box over
 * them.
 */
#include "diag/LogRecorderImViewer.h"

#include <algorithm>
#include <cmath>

#include "diag/imgui/Formatting.h"
#include "lib/Utf8.h"

using Type = Imgui::Event::Type;

namespace {
constexpr int lineChunk = 1080, detailChunk = -888;
constexpr float gap = 6;                             // pixels
}  // namespace

void LogRecorderImViewer::ViewContentWithCtrl(Rect rect, const LogData& data, const Imgui::Style& ctrlStyle, Imgui& gui) {
    const Vec2 size = ctrlSize * gui.screenRatio;
    const float width = std::max(size.x, ctrlSliderWidth * gui.screenRatio.x);
    Rect control{rect.Right() - width, rect.Top() - size.y, width, size.y};
    const std::pair<bool&, char32_t> filters[] = {{filterInfo, U'i'}, {filterWarning, U'w'}, {filterError, U'e'}, {collapsed, U'd'}};
    // The pairs hold references, so a toggle writes straight into the member.
    for (const auto& [isOn, letter] : filters) {     // "+i": infos are left out
        const char32_t text[] = {isOn ? U'+' : U'-', isOn ? letter : letter - U'a' + U'A'};
        isOn = gui.Toggle(gui.NextId(0), isOn, ElemPos::Of(control), {text, 2}, ctrlStyle, ctrlStyle);
        control.y -= size.y + gap;
    }
    // Made after the toggles, so that a change of collapsed counts at once.
    const View view{data, collapsed};
    if (view.Count() > 1)
        viewOffsetF = gui.VerSlider(gui.NextId(0), viewOffsetF, static_cast<float>(view.Count()), 0, ElemPos::Of({control.x, rect.y, width, control.Top() - rect.y}), {width * 0.7f, size.y}, ctrlStyle);
    // Checked before rect is narrowed, so the wheel also works over the controls. The offset may
    // leave its range here; ViewContent clamps it.
    if (gui.curEvent.type == Type::ScrollWheel && rect.Contains(gui.curEvent.pointerPos)) {
        viewOffsetF -= gui.curEvent.input.wheel;
        gui.curEvent.Use();
    }
    rect.width -= width + gap;
    ViewContent(rect, view, gui);
}

void LogRecorderImViewer::ViewContent(const Rect& rect, const View& view, Imgui& gui) {
    // No line is lower than the font size, so this many always fill the height: 100 over 16 gives
    // 7.
    const int count = view.Count(), lines = static_cast<int>(std::ceil(rect.height / static_cast<float>(gui.fontSize)));
    viewOffsetF = std::clamp(viewOffsetF, 0.0f, std::max(static_cast<float>(count - 1), 0.0f));
    const Color before = gui.tint;
    gui.Clip(rect);
    float top = rect.Top();
    for (int i = static_cast<int>(viewOffsetF), shown = 0; i < count && shown < lines && top > rect.y; ++i) {
        const LogData::LogDisplayEntry entry = view[i];
        // Left out before shown is raised, so hidden lines take up neither room nor count.
        if (IsHidden(entry.log.GetType())) continue;
        const std::u32string text = Utf8::Decode(entry.message);
        const auto height = static_cast<float>(std::max(LayoutPlanner::OfText(text, gui.fontSize, static_cast<int>(rect.width)).Height(), gui.fontSize));
        gui.tint = entry.log.GetType() == Log::Level::Error ? errorFgTint : entry.log.GetType() == Log::Level::Warning ? warningFgTint : Color();
        // Another click on the line already open leaves its box where it is.
        if (gui.Button(gui.NextId(lineChunk), ElemPos::Of({rect.x, top - height, rect.width, height}), text, infoStyle) && hovering != i + 1) {
            hovering = i + 1;
            detailPos = gui.curEvent.pointerPos;
        }
        top -= height + std::round(5 * gui.screenRatio.x);
        ++shown;
    }
    // Put back before the details, which would otherwise take the colour of the last line.
    gui.tint = before;
    if (hovering > 0 && hovering <= count) ViewDetail(rect, view[hovering - 1], gui);
    gui.ClearClip();
    // Comes last, when the lines have had their chance to take the press; one that nothing holds
    // closes the details.
    if (gui.curEvent.initialType == Type::PointerDown && !gui.IsPressing()) hovering = 0;
}

void LogRecorderImViewer::ViewDetail(const Rect& rect, const LogData::LogDisplayEntry& entry, Imgui& gui) const {
    std::u32string text;
    Formatting::TextBuilder(text).Push(entry.message).Push("\n").PushTime(entry.receiveTime).Push("\nOccurance: ").Push(entry.log.GetOccurence(), "D").Push(", init ts: ").PushTime(entry.log.initialReceiveTime)
        .Push(", init msg:\n").Push(entry.log.initialMessage).Push("\n\nStackTrace:\n").Push(entry.log.stackTrace);
    const LayoutPlanner plan = LayoutPlanner::OfText(text, gui.fontSize, static_cast<int>(rect.width * 0.75f));
    // The box is as large as the wrapped text and is moved to stay within rect, even for a click
    // near its edge.
    const Rect box = Imgui::GetRectInsideBorder(rect, detailPos, {static_cast<float>(plan.Width()), static_cast<float>(plan.Height())});
    if (gui.IsRepaint()) gui.gl.DrawRectScreen(box, detailFallbackBg);
    gui.TextBox(detailChunk, ElemPos::Of(box), text, infoStyle, -2);
}
