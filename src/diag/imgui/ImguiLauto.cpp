#include "diag/imgui/ImguiLauto.h"

#include <stdexcept>

namespace {
constexpr std::size_t root = static_cast<std::size_t>(-1);
}  // namespace

void ImguiLauto::InitLayout(Imgui& gui, const ElemPos& pos) {
    gui_ = &gui;
    rootPos = pos;
    nextPosBufIndex = 0;
    layouts.clear();
    layouted.assign(1, {rootPos, root});
    if (gui.curEvent.type != Imgui::Event::Type::Layout) return;
    posBufs.clear();
    _layoutInvalid = false;
}
void ImguiLauto::BeginLayout(bool isVertical, const Group& group) {
    if (gui_->curEvent.type == Imgui::Event::Type::Layout) {
        layouts.push_back({group, isVertical, {}, nextPosBufIndex});
        posBufs.emplace_back();
        layouted.push_back({{}, nextPosBufIndex++});
    } else {
        const ElemPos own = GetNextPos();
        layouted.push_back({own, nextPosBufIndex++});
    }
}

// Along the group; across it a share is all of the breadth.
void ImguiLauto::ShareOut(Layouting& open) const {
    int fixed = 0, weights = 0;
    const auto along = [&](LayoutingElem& one) -> int& { return open.isVertical ? one.height : one.width; };
    const int space = open.isVertical ? open.group.verSpace + 2 * open.group.verMargin : open.group.horSpace + 2 * open.group.horMargin;
    for (LayoutingElem& one : open.elements) {
        if (open.isVertical && one.width < 0) one.width = rootPos.w - 2 * open.group.horMargin;
        (along(one) < 0 ? weights : fixed) += along(one);
    }
    const int room = (open.isVertical ? rootPos.h : rootPos.w) - fixed - static_cast<int>(open.elements.size()) * space;
    for (LayoutingElem& one : open.elements)
        if (along(one) < 0) along(one) = room * along(one) / weights;
}
void ImguiLauto::End() {
    if (layouted.size() < 2) throw std::logic_error("Layouted Stack Already Empty when popping!");
    layouted.pop_back();
    if (gui_->curEvent.type != Imgui::Event::Type::Layout) return;
    Layouting open = std::move(layouts.back());
    layouts.pop_back();
    ShareOut(open);
    const Group& group = open.group;
    LayoutPlanner planner = open.isVertical ? LayoutPlanner::Vertical(LayoutPlanner::DefaultWrapping, group.leftToRight, group.topToBottom, group.horSpace, group.verSpace)
                                            : LayoutPlanner::Horizontal(LayoutPlanner::DefaultWrapping, group.leftToRight, group.topToBottom, group.horSpace, group.verSpace);
    for (const LayoutingElem& one : open.elements) planner.PushElemBlock({one.width, one.height}, {.horMargin = group.horMargin, .verMargin = group.verMargin});
    planner.StartNewLine();
    const bool isInner = !layouts.empty();           // its own place is in the middle already
    posBufs[open.posBuf] = planner.Finalize({group.horAlignment, group.verAlignment, isInner ? planner.Width() : rootPos.w, isInner ? planner.Height() : rootPos.h}).positions;
    if (isInner) layouts.back().elements.push_back({planner.Width(), planner.Height()});
}

ElemPos ImguiLauto::GetNextPos() {
    if (_layoutInvalid) return {0, 0, 1, 1};
    Layouted& open = layouted.back();
    if (open.posBuf == root) return rootPos;
    const auto& places = posBufs.at(open.posBuf);
    return places.at(open.next++).Offset(open.own.x + open.own.horMargin, open.own.y + open.own.verMargin);
}
bool ImguiLauto::Measure(std::u32string_view text, LayoutingElem size) {
    if (gui_->curEvent.type != Imgui::Event::Type::Layout) return false;
    const LayoutPlanner planner = LayoutPlanner::OfText(text, gui_->fontSize, size.width > 0 ? size.width : LayoutPlanner::DefaultWrapping);
    layouts.back().elements.push_back({size.width ? size.width : planner.Width(), size.height ? size.height : planner.Height()});
    return true;
}

void ImguiLauto::Label(int id, std::u32string_view text, const Imgui::Style& style, LayoutingElem size) {
    if (!Measure(text, size)) gui_->Label(id, GetNextPos(), text, style);
}
bool ImguiLauto::Button(int id, std::u32string_view text, const Imgui::Style& style, LayoutingElem size) { return !Measure(text, size) && gui_->Button(id, GetNextPos(), text, style); }
bool ImguiLauto::Toggle(int id, bool isOn, std::u32string_view text, const Imgui::Style& on, const Imgui::Style& off, LayoutingElem size) {
    return Measure(text, size) ? isOn : gui_->Toggle(id, isOn, GetNextPos(), text, on, off);
}
Imgui::TextBoxResult ImguiLauto::TextBoxAutoModify(int id, std::u32string& text, int capacity, const Imgui::Style& style, int selectionChunk, bool enterAsCmd, LayoutingElem size) {
    if (Measure(text, size)) return {};
    const ElemPos pos = GetNextPos();
    gui_->Clip(pos.GetBgRect());
    const Imgui::TextBoxResult result = gui_->TextBoxAutoModify(id, pos, text, capacity, style, selectionChunk, enterAsCmd);
    gui_->ClearClip();
    return result;
}
