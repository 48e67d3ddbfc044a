// Finds the places of the GUI's widgets by itself, in rows and columns. On a pass with the event Layout the calls only say how large
// everything is; on all others the same calls, in the same order, get their places.
#pragma once
#include <string>
#include <vector>

#include "diag/imgui/Imgui.h"

struct LayoutingElem {
    int width = 0, height = 0;                       // below 0: a share of what is left
};

class ImguiLauto {
public:
    struct Group {
        int horSpace = 5, verSpace = 5;
        bool leftToRight = true, topToBottom = true;
        HorAlignment horAlignment = HorAlignment::Middle;
        VerAlignment verAlignment = VerAlignment::Middle;
        int horMargin = 2, verMargin = 2;            // around each member
    };

    void InitLayout(Imgui& gui, const ElemPos& pos); // each pass begins with it
    void BeginVertical(const Group& group) { BeginLayout(true, group); }
    void BeginHorizontal(const Group& group) { BeginLayout(false, group); }
    void End();
    ElemPos GetNextPos();                            // throws when more is asked for than was laid out
    void Invalidate() { _layoutInvalid = true; }     // other widgets follow: a pass with Layout must come first
    bool IsInvalid() const { return _layoutInvalid; }

    // `size` replaces what they would take.
    void Label(int id, std::u32string_view text, const Imgui::Style& style, LayoutingElem size = {});
    bool Button(int id, std::u32string_view text, const Imgui::Style& style, LayoutingElem size = {});
    bool Toggle(int id, bool isOn, std::u32string_view text, const Imgui::Style& on, const Imgui::Style& off, LayoutingElem size = {});
    Imgui::TextBoxResult TextBoxAutoModify(int id, std::u32string& text, int capacity, const Imgui::Style& style, int selectionChunk, bool enterAsCmd, LayoutingElem size = {});

private:
    struct Layouting {                               // open in the pass that lays out
        Group group;
        bool isVertical = false;
        std::vector<LayoutingElem> elements;
        std::size_t posBuf = 0;
    };
    struct Layouted {                                // open in any pass
        ElemPos own;
        std::size_t posBuf = 0, next = 0;
    };
    void BeginLayout(bool isVertical, const Group& group);
    bool Measure(std::u32string_view text, LayoutingElem size);  // false: it has its place already
    void ShareOut(Layouting& open) const;

    Imgui* gui_ = nullptr;
    ElemPos rootPos;
    std::vector<Layouting> layouts;
    std::vector<Layouted> layouted;
    std::vector<std::vector<ElemPos>> posBufs;       // of each group, in the order in which they begin
    std::size_t nextPosBufIndex = 0;
    bool _layoutInvalid = true;
};
