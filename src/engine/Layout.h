// Rows, columns, grids and elements that fit their content. Computed when somebody asks for a size or a place: a value read
// right after a change is true.
#pragma once
#include "engine/GameObject.h"

class Layout : public Component {
public:
    virtual void Arrange() = 0;               // places the children
    virtual Vec2 Preferred() const = 0;       // what it would like to measure
    void OnCreate() override { Object().MarkLayout(); }
};

class LineLayout : public Layout {            // a row or a column
public:
    bool vertical = false;
    float spacing = 0;
    Vec4 padding;                             // left, bottom, right, top
    std::string align = "center middle";
    bool stretch = false;                     // children take the whole breadth
    void Fields(FieldVisitor& field) override;
    void Arrange() override;
    Vec2 Preferred() const override;
};

class GridLayout : public Layout {
public:
    Vec2 cell{100, 100}, spacing;
    Vec4 padding;
    int columns = 0;                          // 0: as many as fit
    int rows = 0;                             // not 0: filled column by column, each of so many
    std::string align = "left top";
    void Fields(FieldVisitor& field) override;
    void Arrange() override;
    Vec2 Preferred() const override;

private:
    int Columns() const;
};

// Gives its own object the preferred size of its text, image or layout.
class ContentFit : public Layout {
public:
    enum class Mode { Free = 0, Preferred = 1 };
    Mode horizontal = Mode::Free, vertical = Mode::Preferred;
    void Fields(FieldVisitor& field) override;
    void Arrange() override;
    Vec2 Preferred() const override;
};

class IgnoreLayout : public Component {};     // its object keeps its place within a layout

namespace Layouts {
void Mark(GameObject& object);                // it, or something in it, has changed
void Resized(GameObject& object);             // and with it whatever is stretched over it
void Refresh();                               // by the object tree, before it answers for a size or place
Vec2 PreferredSize(const GameObject& object); // of its text, image or layout; else its size
void PutAt(GameObject& child, Vec2 corner, Vec2 size);  // its upper left corner, from the parent's: right and down
}  // namespace Layouts
