// Labels. With `rich` on, the text may hold <color=#rrggbb>, <size=24>, <b>, <i>, <u> and their ends; Escape what players wrote.
#pragma once
#include <memory>
#include <string>

#include "engine/Graphic.h"

class Text : public Graphic {
public:
    enum class Wrap { Wrap = 0, Overflow = 1 };
    std::string text;
    float font = 20;            // height of a line's characters, canvas units
    std::string align = "center";  // words: left, center, right; top, middle, bottom
    bool rich = false;
    bool bold = false;
    bool bestFit = false;       // shrinks until the text fits its rectangle
    Wrap wrap = Wrap::Wrap;
    bool cutOff = false;        // where its rectangle ends
    float lineSpacing = 1.25f;
    Color outline{0, 0, 0, 0};  // drawn around the characters when it is not transparent
    Color shadow{0, 0, 0, 0};

    Text() { color = Color::Hex(0x5b3a29); raycast = false; }
    void Fields(FieldVisitor& field) override;
    void SetText(std::string value);
    const std::string& GetText() const { return text; }
    Vec2 PreferredSize() const override;         // one line each, or wrapped at the current width
    float PreferredHeight(float width) const;
    virtual bool Spills() const;                 // the text does not fit its rectangle (a test looks for it)
    void Draw(Painter& painter) override;
    // Changes each character before it is drawn: its index, its centre and its four corners, all in the node's space.
    std::function<void(int index, Vec2 center, std::span<Vertex> corners)> onCharacter;
    const std::vector<int>& LineStarts() const;  // the index of each line's first character

    static std::string Escape(const std::string& plain);

private:
    struct Layout;
    const Layout& Laid() const;
    mutable std::shared_ptr<Layout> layout_;     // kept until text, style or width changes
};
