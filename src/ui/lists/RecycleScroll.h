// A grid of equal cells for a list of any length. The list only says which entry its first cell shows; the screen fills the cells:
//
//     list.OnChangIndex.Set(this, [this](int first) { Fill(first); });  // child k of the grid gets entry first + k
//     list.ResetState();
//     list.InitWithAmount(count);                // again after each change of the number
//     Fill(0);
//
// The content moves by one line at most; then the first entry changes, and the content goes back.
#pragma once
#include "engine/Controls.h"
#include "engine/Layout.h"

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
    float Offset() const;
    bool AtStart() const;
    bool AtEnd() const;
    void Place(float offset);
    Ref<GridLayout> layoutGroup;
    int startIndexMax = 0, groupAmount = 1, scrollAmount = 1, startIndex = 0;
    float endSpace = 0, spacing = 1, oriPos = 0, lastDelta = 0;
    bool draging = false, spreaded = false;
};
