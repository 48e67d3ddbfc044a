#include "diag/imgui/LayoutPlanner.h"

#include <algorithm>
#include <cmath>

#include "diag/imgui/GLTools.h"

namespace {
int Aligned(HorAlignment align, int element, int container) { return align == HorAlignment::Left ? 0 : align == HorAlignment::Middle ? (container - element) >> 1 : container - element; }
int Aligned(VerAlignment align, int element, int container) { return align == VerAlignment::Bottom ? 0 : align == VerAlignment::Middle ? (container - element) >> 1 : container - element; }
int WidthOf(std::u32string_view text, int fontSize) {
    int width = 0;
    for (const char32_t character : text) width += GLTools::AdvanceOf(character, fontSize);
    return width;
}
}  // namespace

ElemPos ElemPos::Of(const Rect& rect, int horMargin, int verMargin) {
    return {static_cast<int>(rect.x), static_cast<int>(rect.y), static_cast<int>(rect.width), static_cast<int>(rect.height), horMargin, verMargin};
}
Rect ElemPos::GetFgRect() const {
    return {static_cast<float>(x + horMargin), static_cast<float>(y + verMargin), static_cast<float>(w - 2 * horMargin), static_cast<float>(h - 2 * verMargin)};
}

LayoutPlanner LayoutPlanner::Horizontal(int wrapWidth, bool leftToRight, bool topToBottom, int horSpace, int verSpace) {
    LayoutPlanner planner;
    planner.maxPri = wrapWidth;
    planner.spacePri = horSpace;
    planner.spaceSec = verSpace;
    planner.priDec = !leftToRight;
    planner.secDec = topToBottom;
    return planner;
}
LayoutPlanner LayoutPlanner::Vertical(int wrapHeight, bool leftToRight, bool topToBottom, int horSpace, int verSpace) {
    LayoutPlanner planner = Horizontal(wrapHeight, !topToBottom, !leftToRight, verSpace, horSpace);
    planner.primaryIsVertical = true;
    return planner;
}
LayoutPlanner LayoutPlanner::OfText(std::u32string_view text, int fontSize, int wrapWidth) {
    LayoutPlanner planner = Horizontal(wrapWidth, true, true, 0, fontSize / 5);
    for (std::size_t i = 0; i < text.size(); ++i) {
        const bool isWord = i > 0 && text[i - 1] == U' ' && text[i] > U' ';
        const int word = isWord ? WidthOf(text.substr(i, text.find_first_of(U" \n", i) - i), fontSize) : 0;  // stays whole where a line has room for it
        const bool shouldBreak = text[i] == U'\n' || (planner.linePri + word > wrapWidth && word <= wrapWidth);
        planner.PushElemBlock({GLTools::AdvanceOf(text[i], fontSize), fontSize, shouldBreak});
    }
    planner.StartNewLine();
    return planner;
}

void LayoutPlanner::PushElemBlock(const ElemBlock& element, const ElemLayoutOptions& options) {
    const auto size = [this](int wanted, int natural, bool isPrimary) {
        if (wanted > 0) return wanted;
        if (isPrimary && wanted == ElemLayoutOptions::STRETCH) return maxPri;
        if (isPrimary && wanted == ElemLayoutOptions::CONSUMP_TAIL) return std::max(maxPri - linePri - spacePri, 0);
        return natural;
    };
    int pri = size(options.widthOverride, element.horSize + 2 * options.horMargin, !primaryIsVertical);
    int sec = size(options.heightOverride, element.verSize + 2 * options.verMargin, primaryIsVertical);
    if (primaryIsVertical) std::swap(pri, sec);
    const bool shouldBreak = element.shouldBreak || linePri + pri > maxPri;
    if (shouldBreak) StartNewLine();
    linePri += pri + spacePri;
    lineSec = std::max(lineSec, sec);
    records_.push_back({pri, sec, options.horMargin, options.verMargin, shouldBreak});
}
void LayoutPlanner::StartNewLine() {
    if (lineSec == 0) return;
    totalSec += lineSec + spaceSec;
    totalPri = std::max(totalPri, linePri);
    linePri = lineSec = 0;
}

PosBuffer LayoutPlanner::Finalize(const ElemContainer& container) {
    const auto& [hor, ver, width, height] = container;
    PosBuffer done;
    StartNewLine();
    done.empty = primaryIsVertical ? ElemPos{0, Aligned(ver, totalPri, height), width, 0} : ElemPos{Aligned(hor, totalPri, width), 0, 0, height};
    int base = (primaryIsVertical ? Aligned(hor, totalSec, width) : Aligned(ver, totalSec, height)) + (secDec ? totalSec : 0);
    for (std::size_t from = 0, to = 0; from < records_.size(); from = to) {
        for (to = from + 1; to < records_.size() && !records_[to].shouldBreak;) ++to;
        PlaceLine(container, from, to, base, done);
    }
    return done;
}
// `base`: where the line begins across the flow; then the next one.
void LayoutPlanner::PlaceLine(const ElemContainer& container, std::size_t from, std::size_t to, int& base, PosBuffer& done) const {
    const auto& [hor, ver, width, height] = container;
    int length = 0, breadth = 0;
    for (std::size_t i = from; i < to; ++i) {
        length += records_[i].pri + spacePri;
        breadth = std::max(breadth, records_[i].sec);
    }
    const int start = primaryIsVertical ? Aligned(ver, length, height) : Aligned(hor, length, width), across = base - (secDec ? breadth : 0);
    const int first = static_cast<int>(from);
    done.lines.push_back(primaryIsVertical ? PosBuffer::Line{across, start, breadth, length, first} : PosBuffer::Line{start, across, length, breadth, first});
    int running = start + (priDec ? length : 0);
    for (std::size_t i = from; i < to; ++i) {
        const Record& one = records_[i];
        const int pri = running - (priDec ? one.pri : 0), sec = across + (primaryIsVertical ? Aligned(hor, one.sec, breadth) : Aligned(ver, one.sec, breadth));
        done.positions.push_back(primaryIsVertical ? ElemPos{sec, pri, one.sec, one.pri, one.horMargin, one.verMargin} : ElemPos{pri, sec, one.pri, one.sec, one.horMargin, one.verMargin});
        running += priDec ? -(one.pri + spacePri) : one.pri + spacePri;
    }
    base += secDec ? -(breadth + spaceSec) : breadth + spaceSec;
}

int PosBuffer::GetLineEnd(int line) const {
    return line + 1 < static_cast<int>(lines.size()) ? lines[static_cast<std::size_t>(line) + 1].startIdx : static_cast<int>(positions.size());
}
bool PosBuffer::IsLineFeed(int at) const {
    return positions[at].w == 0 && at > 0 && std::ranges::find(lines, at, &Line::startIdx) != lines.end();
}
int PosBuffer::GetClosestCursor(Vec2 from) const {
    if (positions.empty()) return 0;
    const auto nearer = [](float at) { return [at](float a, float b) { return std::abs(a - at) < std::abs(b - at); }; };
    const auto middle = [](const Line& line) { return static_cast<float>(line.y) + static_cast<float>(line.h) / 2; };
    const auto line = std::ranges::min_element(lines, nearer(from.y), middle);
    const int end = GetLineEnd(static_cast<int>(line - lines.begin()));
    const auto center = [](const ElemPos& one) { return static_cast<float>(one.x) + static_cast<float>(one.w) / 2; };
    const int start = line->startIdx + (IsLineFeed(line->startIdx) ? 1 : 0);
    if (start == end) return end;
    const auto closest = std::ranges::min_element(positions.begin() + start, positions.begin() + end, nearer(from.x), center);
    const ElemPos& last = positions[static_cast<std::size_t>(end) - 1];
    const bool isBehind = std::abs(from.x - static_cast<float>(last.x + last.w)) < std::abs(from.x - center(*closest));
    return isBehind ? end : static_cast<int>(closest - positions.begin());
}
PosBuffer::Cursor PosBuffer::RetrieveCursorInfo(int cursor) const {
    if (positions.empty()) return {empty.x, 0};
    if (cursor >= static_cast<int>(positions.size())) return {positions.back().x + positions.back().w, static_cast<int>(lines.size()) - 1};
    const int at = std::max(cursor, 0);
    int line = 0;
    while (line + 1 < static_cast<int>(lines.size()) && lines[static_cast<std::size_t>(line) + 1].startIdx <= at) ++line;
    if (!IsLineFeed(at)) return {positions[at].x, line};
    const ElemPos& before = positions[static_cast<std::size_t>(at) - 1];
    return {before.x + before.w, line - 1};
}
