// What the diagnostic screens draw with: pixels, from the lower left corner of the screen. Drawn at the end of the frame, so that they can
// be worked on without a display.
#pragma once
#include <string_view>
#include <vector>

#include "engine/Geometry.h"

class Camera;
class Renderer;

class GLTools {
public:
    class IPointChart {
    public:
        virtual ~IPointChart() = default;
        virtual int GetPointCount() const = 0;
        virtual Vec2 GetPoint(int at) const = 0;
    };
    static Vec2 Transform(const Rect& from, const Rect& to, Vec2 point);

    void Clear();
    void DrawRectScreen(const Rect& rect, Color color);
    void DrawRectWorld(const Rect& rect, Color color, const Camera& cam);
    void DrawLineScreen(Vec2 from, Vec2 to, Color color);
    void DrawLineWorld(Vec2 from, Vec2 to, Color color, const Camera& cam);
    void DrawFrameScreen(const Rect& rect, Color frame, Color fill);
    void DrawLineChartOnScreen(const Rect& screen, const IPointChart& points, const Rect& range, Color frame, Color fill, Color line);
    void PushChar(char32_t character, Vec2 pen, int size, Color color);                  // the pen stands on the base line
    void DrawTextTl(const Rect& rect, std::u32string_view text, Color color, int size);  // from the upper left corner, broken at its width
    void ClipWorld(const Rect& rect);                // what follows
    void ClearClipping() { clip_ = -1; }
    void Submit(Renderer& renderer) const;
    static int AdvanceOf(char32_t character, int size);

private:
    struct Quad {
        Vec2 corners[4];                             // of a character: its pen alone
        Color color;
        int clip = -1, size = 0;
        char32_t character = 0;
    };
    void DrawRun(Renderer& renderer, std::size_t from, std::size_t to) const;
    std::vector<Quad> quads_;
    std::vector<Rect> clips_;
    int clip_ = -1;
};
