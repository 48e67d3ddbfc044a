// A small immediate-mode GUI for diagnostics: no objects, but calls that draw and react. Its host runs all of them once for each event,
// and then once to draw; see ImguiHost.
//
//     if (gui.Button(gui.NextId(0), ElemPos::Of(rect), U"Save", style)) Save();
#pragma once
#include <string>
#include <string_view>
#include <unordered_map>

#include "diag/imgui/GLTools.h"
#include "diag/imgui/LayoutPlanner.h"
#include "engine/DesktopInput.h"

class Imgui {
public:
    struct Event {
        enum class Type { None, Repaint, PointerMove, PointerDrag, Layout, PointerDown, PointerUp, Key, ScrollWheel };
        Type type = Type::None;                      // None: some widget has taken it
        Type initialType = type;
        Vec2 pointerPos = {};
        DesktopInput input = {};                     // of Key and ScrollWheel
        void Use();                                  // throws for Repaint and Layout, which are everybody's
    };
    struct StateStyle {
        Color bgColor, fgColor;
    };
    struct Style {
        StateStyle normal, hover, hot, disabled;
        StateStyle hotSelected, coldSelected;        // of what is selected, in the box that has the keyboard and in others
        bool textWrapping = true;                    // at the widget's width
        HorAlignment textHorAlignment = HorAlignment::Middle;
        VerAlignment textVerAlignment = VerAlignment::Middle;
        float fontYOffset = 0.2f;                    // of the base line, in parts of the font's size
    };

    // --- of the host ---
    GLTools gl;
    Event curEvent;
    Vec2 screenRatio{1, 1};                          // pixels for each unit that the host measures in
    int fontSize = 16;                               // pixels
    Color tint;                                      // of all that stands on a ground
    bool disabled = false;
    bool showsTyped = false;                         // what somebody has written stands in a box
    void BeginFrame() {
        hoverId = toHoverId;
        showsTyped = false;
    }
    void BeginPass(const Event& event);
    bool IsPressing() const { return downId != 0; }
    bool isTyping = false;                           // as of the last drawing: a box that can be edited has the keyboard

    // --- the same in each pass ---
    int NextId(int chunk) { return chunk * 65536 + ++nextIds_[chunk]; }
    void Clip(const Rect& rect);
    void ClearClip();
    bool IsRepaint() const { return curEvent.type == Event::Type::Repaint; }
    static Rect GetRectInsideBorder(const Rect& border, Vec2 corner, Vec2 size);
    ElemPos CreateRuntimeElemPos(const Rect& reference) const;  // in pixels

    void Label(int id, const ElemPos& pos, std::u32string_view text, const Style& style);
    bool Button(int id, const ElemPos& pos, std::u32string_view text, const Style& style);  // true once, when it is let go
    bool Toggle(int id, bool isOn, const ElemPos& pos, std::u32string_view text, const Style& on, const Style& off);
    float VerSlider(int id, float value, float btmValue, float topValue, const ElemPos& pos, Vec2 handle, const Style& style);  // may go beyond its ends

    // A text that can be selected and copied; the selection is kept for each `selectionChunk`.
    void TextBox(int id, const ElemPos& pos, std::u32string_view text, const Style& style, int selectionChunk);
    struct TextBoxResult {
        bool modified = false, enterCmd = false;
    };
    TextBoxResult TextBoxAutoModify(int id, const ElemPos& pos, std::u32string& text, int capacity, const Style& style, int selectionChunk, bool enterAsCmd);

private:
    enum class State { Normal, Hover, Hot, Disabled };
    struct Selection {
        int anchor = 0, caret = 0;                   // the second one moves
    };
    struct Edit {                                    // so many characters give way to others
        int at = 0, removed = 0;
        std::u32string added = {};
        bool isNone = false, enterCmd = false;
    };
    bool PointInRectClipped(const Rect& rect, Vec2 point) const { return rect.Contains(point) && (!clipping || clipRect.Contains(point)); }
    State GetState(const Rect& rect, int id);
    static const StateStyle& GetStateStyle(const Style& style, State state);
    const StateStyle& DrawBg(int id, const ElemPos& pos, const Style& style);
    void DrawText(const Rect& rect, std::u32string_view text, int wrapWidth, Color color, const Style& style);
    bool Press(int id);
    bool Release(int id);

    PosBuffer Lay(const ElemPos& pos, std::u32string_view text, const Style& style) const;
    void DrawTextBox(int id, const ElemPos& pos, std::u32string_view text, const Style& style, const Selection& selection, bool drawCursor);
    Edit HandleTextBox(int id, const ElemPos& pos, std::u32string_view text, const Style& style, Selection& selection, bool enterAsCmd);
    Edit HandleKey(const ElemPos& pos, std::u32string_view text, const Style& style, Selection& selection, bool enterAsCmd);

    std::unordered_map<int, int> nextIds_;           // by chunk
    std::unordered_map<int, Selection> selections_;
    Rect clipRect;
    bool clipping = false;
    int downId = 0, hoverId = 0, toHoverId = 0, kbFocusId = 0;  // pressed; under the pointer, and as of the last drawing; 0: none
};
