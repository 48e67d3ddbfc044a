// Around scroll views: marks for what lies beyond their edges, drags that begin on a child, moving grounds.
#pragma once
#include "engine/Controls.h"

namespace ScrollRectUtils {
// With the marks "L", "R", "T" and "B" in the scroll view, as far as it has them. One that shows all it holds doesn't scroll.
void SetRectLayout(ScrollView& _sr_RwdItem, bool unFull);
// Shows each mark while there is more on its side. Replaces what listens to the scroll view.
void SetScrollEvent(ScrollView& scroll, GameObject* right, GameObject* left, GameObject* top, GameObject* bottom);
}  // namespace ScrollRectUtils

// The same for a template: on the scroll view or within it, its two marks follow by themselves, also when the content changes.
// "Common/ListEdges" is one with arrows.
class ScrollCustomImg : public Component {
public:
    void Fields(FieldVisitor& field) override;
    void OnCreate() override { OnFrame(); }
    void OnFrame() override;

private:
    Ref<GameObject> leftImg, rightImg;            // of one that scrolls down: the bottom and the top
};

// On a child that takes drags itself (a button that can be held and moved): they move the scroll view behind it.
class ScrollDrag : public Component {
public:
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override { Pass(event); }
    void OnEndDrag(const PointerEvent& event) override;
    void OnDisable() override { CatchRays(); }

private:
    void Pass(const PointerEvent& event);
    void CatchRays();
    Ref<Graphic> off;                             // its own, which lets touches through during a drag
};

// Gives every child one, or those listed.
class ScrollDragHelper : public Component {
public:
    void Fields(FieldVisitor& field) override { field("ChildObjectList", ChildObjectList); }
    void OnCreate() override;

private:
    std::vector<Ref<GameObject>> ChildObjectList;
};

// A scroll view that tells when a finger goes down on its ground and up again.
class DragScrollUtil : public ScrollView {
public:
    Signal<const PointerEvent&> onPointerDown, onPointerUp;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override { onPointerUp.Raise(event); }
    void InitScrollUtil(float x, float y) { content->SetSize({x, y}); }
    void SetTopOrEnd(bool isTop);                 // true: the left, or the lower end
};

// A ground of equal tiles that goes by without end.
class BackgroundScorll : public Component {
public:
    float limit = -100;                           // one tile, to the left
    float speed = -50;                            // units a second
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;
};

// A row whose data come later.
enum class ScrollRectDataState { UnLoad = 0, OnLoading = 1, Loaded = 2 };
template <class T>
struct ScrollRectData {
    T data;
    int id = 0;
    ScrollRectDataState state = ScrollRectDataState::UnLoad;
};
