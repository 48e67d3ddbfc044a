// Places elements one after the other, broken into lines, in a box: pixels, y up. A text is laid out by its characters.
#pragma once
#include <string_view>
#include <vector>

#include "engine/Geometry.h"

enum class HorAlignment { Left, Middle, Right };
enum class VerAlignment { Top, Middle, Bottom };

struct ElemPos {
    int x = 0, y = 0, w = 0, h = 0;                  // the lower left corner
    int horMargin = 0, verMargin = 0;                // between the ground and what stands on it
    static ElemPos Of(const Rect& rect, int horMargin = 0, int verMargin = 0);
    Rect GetBgRect() const { return {static_cast<float>(x), static_cast<float>(y), static_cast<float>(w), static_cast<float>(h)}; }
    Rect GetFgRect() const;
    ElemPos Offset(int offsetX, int offsetY) const { return {x + offsetX, y + offsetY, w, h, horMargin, verMargin}; }
    friend bool operator==(const ElemPos&, const ElemPos&) = default;
};
struct ElemBlock {
    int horSize = 0, verSize = 0;
    bool shouldBreak = false;                        // it begins a line
};
struct ElemLayoutOptions {
    static constexpr int STRETCH = -1, CONSUMP_TAIL = -2;  // the whole of a line; what is left of it
    int widthOverride = 0, heightOverride = 0, horMargin = 0, verMargin = 0;  // 0: the natural size
};
struct ElemContainer {
    HorAlignment elemHorAlignment = HorAlignment::Left;
    VerAlignment elemVerAlignment = VerAlignment::Top;
    int width = 0, height = 0;
};

struct PosBuffer {
    struct Line {
        int x = 0, y = 0, w = 0, h = 0, startIdx = 0;
    };
    std::vector<ElemPos> positions;
    std::vector<Line> lines;
    ElemPos empty;                                   // without elements: where the first one would begin

    int GetLineEnd(int line) const;
    int GetClosestCursor(Vec2 from) const;           // the place between two characters
    struct Cursor {
        int x = 0, line = 0;
    };
    Cursor RetrieveCursorInfo(int cursor) const;

private:
    bool IsLineFeed(int at) const;                   // it stands at the head of the line that it opens; the place before it is the end of the line above
};

class LayoutPlanner {
public:
    static constexpr int DefaultWrapping = 32767;    // none
    static LayoutPlanner Horizontal(int wrapWidth, bool leftToRight, bool topToBottom, int horSpace, int verSpace);
    static LayoutPlanner Vertical(int wrapHeight, bool leftToRight, bool topToBottom, int horSpace, int verSpace);
    static LayoutPlanner OfText(std::u32string_view text, int fontSize, int wrapWidth);

    void PushElemBlock(const ElemBlock& element, const ElemLayoutOptions& options = {});
    void StartNewLine();
    PosBuffer Finalize(const ElemContainer& container);
    int Width() const { return primaryIsVertical ? totalSec : totalPri; }   // of the lines that are closed
    int Height() const { return primaryIsVertical ? totalPri : totalSec; }

private:
    struct Record {
        int pri = 0, sec = 0, horMargin = 0, verMargin = 0;
        bool shouldBreak = false;
    };
    void PlaceLine(const ElemContainer& container, std::size_t from, std::size_t to, int& base, PosBuffer& done) const;
    int maxPri = 0, spacePri = 0, spaceSec = 0;
    bool primaryIsVertical = false, priDec = false, secDec = false;
    int linePri = 0, lineSec = 0, totalPri = 0, totalSec = 0;
    std::vector<Record> records_;
};
