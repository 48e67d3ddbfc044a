// A window on a room that is taller than the screen: the picture follows the finger, and stops where the room still fills the view.
#pragma once
#include "engine/Controls.h"

class RoomScrollUtil : public ScrollView {
public:
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent&) override {}
    // How far a drag by `pointerOffset` is held back. `view` and `picture`: the upper and lower edges, as the viewport sees them.
    struct Edges {
        float lower = 0, upper = 0;
    };
    static float CalculateOffset(float pointerOffset, Edges view, Edges picture);

private:
    Vec2 start_;                                   // of the content
    Edges picture_;
};
