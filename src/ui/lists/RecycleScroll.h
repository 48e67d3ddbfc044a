// A grid of equal cells for a list of any length; the template holds one cell:
//
//     grid.Show(items.size(), this, [this](GameObject& cell, int i) { cell.Need<Image>("Icon").SetSprite(items[i].icon); });
//     grid.Refresh(items.size());                // after a change: it stays where it is
//
// A screen may also fill the cells itself:
//
//     grid.OnChangIndex.Set(this, [this](int first) { Fill(first); });  // child k of the grid gets entry first + k
//     grid.ResetState();
//     grid.InitWithAmount(count);                // again after each change of the number
//     Fill(0);
//
// The content moves by one line at most; then the first entry changes, and the content goes back.
#pragma once
#include "engine/Controls.h"
#include "engine/Layout.h"
#include "ui/lists/RowFill.h"

class RecycleScroll : public Component {
public:
    bool isVer = true;
    int deDragSpeed = 1, deDragSpeedMax = 30;     // after the finger has gone: units a frame, lost in each; at most
    Ref<GameObject> scrollTarget;                 // moves; as large as the window, and holds the grid
    Signal<int> OnChangIndex;
    Signal<> OnReachStart, OnReachMid, OnReachEnd, OnReachNone;  // none: nothing to scroll
    Signal<> OnStartDrag, OnFinishDrag;
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    bool FollowsDrag(Vec2 way) const override { return startIndexMax >= 0 && std::abs(Along(way)) > std::abs(Across(way)); }
    void OnResize() override;

    void Show(int amount, const Owner& owner, RowFill::Call fill);  // from the first entry
    void Refresh(int amount);
    void InitLine(GameObject& startLine, GameObject& endLine);   // marks at the ends behind which there is more
    void ResetState();                            // back to the first entry
    void InitWithAmount(int amount);
    void Init(int IndexMax, bool minusable);      // the last line that can come first
    float ContentPos() const { return Along(scrollTarget->LocalPosition()); }
    bool IsOutOfSize() const;                     // not even one cell fits
    int StartIndex() const { return startIndex; }

private:
    float Along(Vec2 value) const { return isVer ? value.y : value.x; }
    float Across(Vec2 value) const { return isVer ? value.x : value.y; }
    void RefreshSize();
    void DragFunc(float delta);
    void ShowFrom(int first);
    void FillCells();
    float Offset() const;
    bool AtStart() const;
    bool AtEnd() const;
    void Place(float offset);
    Ref<GridLayout> layoutGroup;
    RowFill fill;
    int shown = 0;                                // entries that it fills itself
    int startIndexMax = 0, groupAmount = 1, scrollAmount = 1, startIndex = 0;
    float endSpace = 0, spacing = 1, oriPos = 0, lastDelta = 0;
    bool draging = false, spreaded = false;
};
