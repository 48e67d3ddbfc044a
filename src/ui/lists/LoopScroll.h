// A list of any length on the few rows that its window shows: one that leaves at one end comes back at the other with the next
// entry. The template says what a row looks like, <LoopScroll rowPath="/Social" row="FriendBar" .../>, and the screen fills it:
//
//     list.Show(friends.size(), this, [this](GameObject& row, int i) { row.Need<Text>("Name").SetText(friends[i].name); });
//     list.Refresh(friends.size());              // after a change: it stays where it is
//
// Rows that several screens show are a class of their own, which reads its entry itself:
//
//     class FriendBar : public BaseLoopScrollPrefab {
//         void LoadPrefabWithIdx(int idx) override { Need<Text>("Name").SetText(friends.at(idx).name); }
//     };
//
//     list.totalCount = friends.size();
//     list.RefillCells();                        // from the start; or RefreshCells()
#pragma once
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "ui/lists/RowFill.h"

class LoopScroll;

class BaseLoopScrollPrefab : public Component {
public:
    virtual void InitPrefab() {}                    // before each entry
    virtual void LoadPrefabWithIdx(int idx) = 0;
    void BindDataSource(LoopScroll& list) { loopScrollSendIndexSource = &list; }
    LoopScroll& List() const { return *loopScrollSendIndexSource; }

private:
    Ref<LoopScroll> loopScrollSendIndexSource;      // that showed it last
};

// Scrolls down, or sideways with horizontal="yes". All rows are as large as their template.
class LoopScroll : public ScrollView {
public:
    int totalCount = 0;                             // counts from the next refill or refresh on
    Vec2 spacing;
    int across = 1;                                 // entries side by side; 0: as many as fit
    bool stretch = false;                           // one takes the whole breadth
    Signal<int, bool> onNextItem;                   // an entry has come into view; true: at the end, false: at the start
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnResize() override;
    void OnPointerDown(const PointerEvent& event) override;

    void Show(int count, const Owner& owner, RowFill::Call fill);  // from the start
    void Refresh(int count);
    void SetSource(std::string path, std::string name);  // of the row's template, as the object pool takes them
    void RefillCells(int from = 0);                 // that entry comes first, or as near to it as the list's end lets it
    void RefreshCells();
    void ClearCells();
    GameObject* CellAt(int index) const;            // null when it is out of view
    int ShownEnd() const { return end_; }           // the entry after the last one in view
    // `arrived` comes when it is there, or when a finger or another command has stopped it.
    void ScrollToCell(int index, float unitsPerSecond);
    void ScrollToCell(int index, float unitsPerSecond, const Owner& owner, std::function<void()> arrived);

protected:
    void Moved() override;

private:
    struct Cell {
        Ref<GameObject> object;
        Ref<BaseLoopScrollPrefab> row;
        Vec2 home;                                  // its place as the first entry
        int index = -1;
    };
    float Along(Vec2 size) const { return horizontal ? size.x : size.y; }
    float Breadth(Vec2 size) const { return horizontal ? size.y : size.x; }
    Vec2 Joined(float along, float breadth) const { return horizontal ? Vec2{along, breadth} : Vec2{breadth, along}; }
    float Passed() const;
    float PlaceOf(int index) const { return static_cast<float>(index / lanes_) * Along(step_); }
    void PassTo(float place);
    void Measure();
    bool AddCell();
    void Follow();
    void Load(const Cell& cell);
    void EndGlide();

    std::string rowPath_, row_;
    RowFill fill_;
    std::vector<Cell> cells_;                       // entry i stands in cell i % their number
    Vec2 size_, step_{1, 1};                        // of a row; to the next one
    int lanes_ = 1, count_ = 0;
    int first_ = 0, end_ = 0;                       // the entries in view
    int round_ = 0;                                 // of filling: a row may refill the list
    bool stale_ = false;                            // all rows must load again
    bool waiting_ = true;                           // filled while it was hidden
    Sequence glide_;
    Signal<> arrived_;
};
