/*
 * Scrolls a list of any length over a few cells: the content shifts by up to one line, then
 * startIndex moves on by whole lines and the cells get new entries. Refresh sizes the grid, works
 * out the last possible startIndex and fills the cells; drags and the glide in OnFrame both go
 * through DragFunc. startIndex and Offset() together say where the list stands, and a
 * startIndexMax below 0 means that nothing scrolls. A screen without a fill call listens to
 * OnChangIndex instead.
 */
#include "ui/lists/RecycleScroll.h"

#include <algorithm>
#include <cmath>
#include <utility>

void RecycleScroll::Fields(FieldVisitor& field) {
    field("isVer", isVer);
    field("deDragSpeed", deDragSpeed);
    field("deDragSpeedMax", deDragSpeedMax);
    field("scrollTarget", scrollTarget);
}
void RecycleScroll::OnCreate() {
    layoutGroup = scrollTarget->Get<GridLayout>();
    oriPos = ContentPos();
}

void RecycleScroll::Show(int amount, const Owner& owner, RowFill::Call call) {
    fill.Set(owner, std::move(call));
    ResetState();
    Refresh(amount);
}
// The amount is stored first, since InitWithAmount may call ShowFrom, which fills by it; the last
// filling waits until RefreshSize has added cells.
void RecycleScroll::Refresh(int amount) {
    shown = amount;
    InitWithAmount(amount);
    FillCells();
}
void RecycleScroll::OnResize() {
    if (!fill) return;
    ResetState();
    Refresh(shown);
}
void RecycleScroll::FillCells() {
    if (!fill || !layoutGroup) return;
    for (GameObject* cell : layoutGroup->Object().Children()) {
        const int index = startIndex + cell->SiblingIndex();
        // With 10 entries, startIndex 7 and 4 cells, entries 7 to 9 are filled and the fourth cell
        // is hidden.
        cell->SetActive(index < shown);
        if (index < shown) fill(*cell, index);
    }
}
void RecycleScroll::ShowFrom(int first) {
    startIndex = first;
    OnChangIndex.Raise(first);
    FillCells();
}

void RecycleScroll::InitLine(GameObject& startLine, GameObject& endLine) {
    const auto show = [this, start = Ref(&startLine), end = Ref(&endLine)](Signal<>& when, bool before, bool after) {
        when.Add(this, [=, this] {
            if (start) start->SetActive(before);
            // ResetState raises OnReachStart for short lists too; a startIndexMax below 0 keeps
            // the end mark hidden then.
            if (end) end->SetActive(after && startIndexMax >= 0);
        });
    };
    show(OnReachStart, false, true);
    show(OnReachMid, true, true);
    show(OnReachEnd, true, false);
    show(OnReachNone, false, false);
}

// How many cells a window holds, and one line or two to spare; the missing ones are copies of the first.
void RecycleScroll::RefreshSize() {
    if (!layoutGroup) return;
    const Vec2 window = scrollTarget->Size(), cell = layoutGroup->cell, step = cell + layoutGroup->spacing;
    const float length = Along(window);
    spacing = std::max(1.0f, Along(step));
    // The last cell needs no gap behind it, so one gap is added: 4 cells of 90 with gaps of 10 fit
    // into 390, as 400 / 100. The 0.01 makes up for rounding.
    groupAmount = std::max(1, static_cast<int>((Across(window) + Across(layoutGroup->spacing) + 0.01f) / std::max(1.0f, Across(step))));
    (isVer ? layoutGroup->columns : layoutGroup->rows) = groupAmount;
    const int lines = std::max(1, static_cast<int>(length / spacing));
    const float whole = spacing * static_cast<float>(lines);
    // Window 250, cell 90, gap 10: 2 whole lines make 200, endSpace is 90 + 200 - 250 = 40, and as
    // the 50 left over exceed the gap, scrollAmount is 4 lines.
    endSpace = std::max(0.0f, length < spacing ? spacing - length : Along(cell) + whole - length);
    spreaded = length - whole >= Along(layoutGroup->spacing);
    scrollAmount = lines + (spreaded ? 2 : 1);
    GameObject& grid = layoutGroup->Object();
    while (grid.ChildCount() > 0 && grid.ChildCount() < scrollAmount * groupAmount) GameObject::Clone(grid.Child(0), &grid);
}

void RecycleScroll::ResetState() {
    startIndex = 0;
    lastDelta = 0;
    scrollTarget->SetAnchoredPosition({});        // where it rests now: its window may have another size
    oriPos = ContentPos();
    RefreshSize();
    OnReachStart.Raise();
}

void RecycleScroll::InitWithAmount(int amount) {
    RefreshSize();
    const int visible = (scrollAmount - (spreaded ? 2 : 1)) * groupAmount, lines = (amount + groupAmount - 1) / groupAmount;
    // With 10 entries, one to a line, and 2 whole lines visible this gives 10 - 2 - 1 = 7: entries
    // 7 to 9 end at the window's edge once the content has moved by endSpace.
    startIndexMax = visible >= amount ? -groupAmount : groupAmount * std::max(0, lines - visible / groupAmount - 1);
    if (startIndex > std::max(0, startIndexMax)) ShowFrom(std::max(0, startIndexMax));  // entries have gone from under it
    if (startIndexMax < 0) {
        Place(0);
        return OnReachNone.Raise();
    }
    if (startIndex == startIndexMax) Place(std::min(Offset(), endSpace));
    (AtStart() ? OnReachStart : AtEnd() ? OnReachEnd : OnReachMid).Raise();
}
void RecycleScroll::Init(int IndexMax, bool minusable) { startIndexMax = IndexMax < 1 && !minusable ? 0 : groupAmount * IndexMax; }
bool RecycleScroll::IsOutOfSize() const { return layoutGroup && Along(scrollTarget->Size()) < Along(layoutGroup->cell + layoutGroup->spacing); }

void RecycleScroll::OnPointerDown(const PointerEvent&) { lastDelta = 0; }
void RecycleScroll::OnBeginDrag(const PointerEvent&) {
    draging = true;
    OnStartDrag.Raise();
}
void RecycleScroll::OnDrag(const PointerEvent& event) { DragFunc(-Along(event.delta)); }
void RecycleScroll::OnEndDrag(const PointerEvent&) {
    draging = false;
    OnFinishDrag.Raise();
}
void RecycleScroll::OnDisable() {
    draging = false;
    lastDelta = 0;
}
void RecycleScroll::OnFrame() {
    if (draging) lastDelta *= 0.8f;               // a finger that rests stops the list
    if (draging || std::abs(lastDelta) <= 1) return;
    const float speed = std::min(std::abs(lastDelta), static_cast<float>(deDragSpeedMax)), way = std::copysign(1.0f, lastDelta);
    DragFunc(speed * way);
    // From 5 with deDragSpeed 1 the list moves 5, 4, 3 and 2, then rests. DragFunc stores the
    // speed it was given, so the lower one is written after it.
    lastDelta = std::max(0.0f, speed - static_cast<float>(deDragSpeed)) * way;
}

// How far the content stands before its place at rest.
float RecycleScroll::Offset() const { return isVer ? ContentPos() - oriPos : oriPos - ContentPos(); }
// Places are rounded: within a hundredth it has arrived.
bool RecycleScroll::AtStart() const { return startIndex == 0 && Offset() < 0.01f; }
bool RecycleScroll::AtEnd() const { return startIndex >= startIndexMax && Offset() > endSpace - 0.01f; }
void RecycleScroll::Place(float offset) {
    const Vec2 now = scrollTarget->LocalPosition();
    scrollTarget->SetLocalPosition(isVer ? Vec2{now.x, oriPos + offset} : Vec2{oriPos - offset, now.y});
}

void RecycleScroll::DragFunc(float delta) {
    const float way = isVer ? -delta : delta;     // above 0: towards later entries
    const bool atStart = AtStart(), atEnd = AtEnd();
    if (way == 0 || startIndexMax < 0 || (way > 0 ? atEnd : atStart)) return;
    lastDelta = delta;
    if (atStart || atEnd) OnReachMid.Raise();
    float offset = Offset() + way;
    // With spacing 100 and 3 in a line, startIndex 6 and offset 80 + 50 = 130 give first 9 and
    // offset 30. Backwards, 20 - 50 = -30 needs floor: it gives -1 line, first 3 and offset 70,
    // where a cut towards zero would stay at 6.
    const int first = std::clamp(startIndex + static_cast<int>(std::floor(offset / spacing)) * groupAmount, 0, startIndexMax);
    offset -= static_cast<float>((first - startIndex) / groupAmount) * spacing;
    Place(std::clamp(offset, 0.0f, first == startIndexMax ? endSpace : spacing));
    if (first != startIndex) ShowFrom(first);
    if (AtStart()) OnReachStart.Raise();
    else if (AtEnd()) OnReachEnd.Raise();
}
