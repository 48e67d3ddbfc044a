/*
 * Shows a long list with few pooled rows, which take on new entries as the window moves. Measure
 * sizes the content and settles the number of rows, PassTo sets the place, and Follow hands out
 * entries and has Load fill them; scrolling enters at Follow through Moved. Refill starts anew at
 * an entry, Refresh keeps the place. Row callbacks may change the list while it is being filled,
 * and Follow and Load are built for that.
 */
#include "ui/lists/LoopScroll.h"

#include <algorithm>

#include "engine/Canvas.h"
#include "engine/Layout.h"
#include "engine/Pointer.h"
#include "lib/Log.h"
#include "ui/widgets/ObjectPool.h"

void LoopScroll::Fields(FieldVisitor& field) {
    ScrollView::Fields(field);
    field("rowPath", rowPath_);
    field("row", row_);
    field("totalCount", totalCount);
    field("spacing", spacing);
    field("across", across);
    field("stretch", stretch);
}

void LoopScroll::OnCreate() {
    ScrollView::OnCreate();
    vertical = !horizontal;
    content->SetAnchors({0, 1}, {0, 1});
    content->SetPivot({0, 1});                      // it grows away from its start
    content->SetAnchoredPosition({});
}
void LoopScroll::OnEnable() {
    // Entries handed out while the list was hidden were not filled; this makes up for it.
    if (waiting_ && totalCount > 0) RefreshCells();
}
void LoopScroll::OnDisable() {
    ScrollView::OnDisable();
    EndGlide();
}
void LoopScroll::OnResize() {
    if (cells_.empty()) return;
    if (stretch && Breadth(size_) != Breadth(viewport->Size())) ClearCells();  // they take it when they are made
    RefreshCells();
}
void LoopScroll::OnPointerDown(const PointerEvent& event) {
    ScrollView::OnPointerDown(event);
    // A touch takes over from a glide, and whoever waits for its arrival is told now.
    EndGlide();
}
void LoopScroll::Moved() {
    Follow();
    ScrollView::Moved();
}

void LoopScroll::Show(int count, const Owner& owner, RowFill::Call fill) {
    // Set before the refill, which already calls it for the rows in view.
    fill_.Set(owner, std::move(fill));
    totalCount = count;
    RefillCells();
}
void LoopScroll::Refresh(int count) {
    totalCount = count;
    RefreshCells();
}
void LoopScroll::SetSource(std::string path, std::string name) {
    if (path == rowPath_ && name == row_) return;
    ClearCells();
    rowPath_ = std::move(path);
    row_ = std::move(name);
}

float LoopScroll::Passed() const {
    const Vec2 place = content->AnchoredPosition();
    // Content moves left or up as the list advances, hence the sign for x alone.
    return horizontal ? -place.x : place.y;
}
void LoopScroll::PassTo(float place) { MoveTo(horizontal ? Vec2{place, 0} : Vec2{0, Room().y - place}); }

bool LoopScroll::AddCell() {
    GameObject* object = ObjectPool::Instance().SpawnUIObj(rowPath_, row_);
    if (!object) return false;
    object->SetParent(content.Get());
    // The first row's size stands for all of them; steps and content are computed from it.
    if (cells_.empty()) size_ = object->Size();
    if (stretch) size_ = Joined(Along(size_), Breadth(viewport->Size()));
    Layouts::PutAt(*object, {}, size_);
    cells_.push_back({object, object->Get<BaseLoopScrollPrefab>(), object->AnchoredPosition()});
    return true;
}

// Sizes the content for all entries, and makes rows for as many as the window can show, cut ones at both ends included.
void LoopScroll::Measure() {
    std::erase_if(cells_, [](const Cell& cell) { return !cell.object || !cell.object->ActiveSelf(); });  // the pool took them back
    if (const int before = std::exchange(count_, std::max(0, totalCount)); count_ < before) Pointer::Renewed(*viewport);  // another row has come under the finger
    if (count_ > 0 && cells_.empty() && !AddCell()) count_ = 0;
    const Vec2 window = viewport->Size();
    step_ = {std::max(1.0f, size_.x + spacing.x), std::max(1.0f, size_.y + spacing.y)};
    // The last lane needs no spacing after it, so one is added to the window: 500 wide, rows of
    // 100 and spacing 10 give 510 / 110, so 4 lanes.
    lanes_ = across > 0 ? across : std::max(1, static_cast<int>((Breadth(window) + Breadth(spacing)) / Breadth(step_)));
    // Rounds up: 10 entries in 4 lanes take 3 lines.
    const int lines = (count_ + lanes_ - 1) / lanes_, shown = static_cast<int>(Along(window) / Along(step_)) + 2;
    const std::size_t needed = static_cast<std::size_t>(std::min(count_, shown * lanes_));
    while (cells_.size() < needed && AddCell()) {}
    for (; cells_.size() > needed; cells_.pop_back()) ObjectPool::Instance().Unspawn(cells_.back().object.Get());
    content->SetSize(Joined(std::max(0.0f, static_cast<float>(lines) * Along(step_) - Along(spacing)), Breadth(window)));
}

void LoopScroll::RefillCells(int from) {
    EndGlide();
    SetVelocity({});
    Measure();
    // An empty old range makes each entry in view count as newly come for onNextItem.
    first_ = end_ = 0;
    stale_ = true;
    PassTo(PlaceOf(std::clamp(from, 0, count_)));
    // Called outright, so that the rows are filled even where the place has not changed.
    Follow();
}
void LoopScroll::RefreshCells() {
    // Read before Measure, which resizes the content.
    const float place = Passed();
    Measure();
    stale_ = true;
    PassTo(place);
    Follow();
}
void LoopScroll::ClearCells() {
    EndGlide();
    for (const Cell& cell : std::exchange(cells_, {})) ObjectPool::Instance().Unspawn(cell.object.Get());
    first_ = end_ = count_ = 0;
}

GameObject* LoopScroll::CellAt(int index) const {
    // The entries in view are consecutive and as many as the rows, so the remainder names one row
    // for each.
    return index < first_ || index >= end_ ? nullptr : cells_[static_cast<std::size_t>(index) % cells_.size()].object.Get();
}

// Gives the rows that have left the window the entries that have come into it. They stand in the tree in the order of the list.
void LoopScroll::Follow() {
    const int shown = static_cast<int>(cells_.size());
    // Clamped so that a full set of rows still fits before the end: 20 entries on 6 rows start at
    // 14 at the latest.
    const int first = std::clamp(static_cast<int>(Passed() / Along(step_)) * lanes_, 0, std::max(0, count_ - shown));
    if (first == first_ && !stale_) return;
    // A callback below may refill the list and so enter Follow again; the changed round then stops
    // this outer loop, whose range is out of date.
    const int oldFirst = std::exchange(first_, first), oldEnd = std::exchange(end_, first + shown), round = ++round_;
    const bool all = std::exchange(stale_, false), forward = first >= oldFirst;
    // Centres the lanes: 4 steps of 110 with spacing 10 in a breadth of 500 leave (500 - 440 + 10)
    // / 2 = 35 on each side.
    const float margin = std::max(0.0f, (Breadth(viewport->Size()) - static_cast<float>(lanes_) * Breadth(step_) + Breadth(spacing)) / 2);
    for (int i = 0; i < shown && round == round_; ++i) {
        const int index = forward ? first + i : first + shown - 1 - i;
        // With 6 rows, moving from entries 2-7 to 3-8 touches one row: 8 % 6 = 2, the row that
        // held entry 2.
        Cell& cell = cells_[index % shown];
        if (cell.index == index && !all) continue;
        cell.index = index;
        const Vec2 place = Joined(PlaceOf(index), margin + static_cast<float>(index % lanes_) * Breadth(step_));
        cell.object->SetAnchoredPosition(cell.home + Vec2{place.x, -place.y});
        // Going forward each new row is put last, going back first; as the loop runs the same way,
        // the tree keeps the list's order.
        cell.object->SetSiblingIndex(forward ? shown - 1 : 0);
        Load(cell);
        if (index < oldFirst || index >= oldEnd) onNextItem.Raise(index, index >= oldEnd);
    }
}

void LoopScroll::Load(const Cell& cell) {
    waiting_ = !cell.object->ActiveInHierarchy();
    if (waiting_) return;
    // A copy, since the row's own code may rebuild cells_ and leave the reference dangling.
    const auto [object, row, home, index] = cell;   // a row may refill the list
    if (row) Guard([&] { return Object().Path() + " row"; }, [&] {
        row->BindDataSource(*this);
        row->InitPrefab();
        row->LoadPrefabWithIdx(index);
    });
    if (object) fill_(*object, index);
}

void LoopScroll::ScrollToCell(int index, float unitsPerSecond) {
    EndGlide();
    SetVelocity({});
    // Clamped to the room there is, so the last entries end at the window's edge. 600 units at 300
    // a second take 2 seconds.
    const float from = Passed(), to = std::clamp(PlaceOf(std::clamp(index, 0, count_)), 0.0f, Along(Room()));
    glide_ = Sequence(this);
    glide_.Append(Tween::Value(this, from, to, std::abs(to - from) / std::max(1.0f, unitsPerSecond), [this](float place) { PassTo(place); }).With(Ease::Linear));
    glide_.AppendCall([this] { EndGlide(); }).RealTime();
}
void LoopScroll::ScrollToCell(int index, float unitsPerSecond, const Owner& owner, std::function<void()> arrived) {
    ScrollToCell(index, unitsPerSecond);
    // Registered only now: the call above ends any earlier glide, which would raise this callback
    // at once.
    arrived_.Once(owner, std::move(arrived));
}
void LoopScroll::EndGlide() {
    // glide_ is emptied before anything is raised, so a callback can start a new glide that stays
    // untouched. Arrival is raised for a glide that was cut short, too.
    std::exchange(glide_, {}).Kill();
    arrived_.Raise();
}
