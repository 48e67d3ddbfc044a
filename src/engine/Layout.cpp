/*
 * Arranges rows, columns, grids and objects that fit their content, but only on demand. Mark and
 * Resized queue the topmost layout that a change can reach; Refresh empties the queue and runs
 * ArrangeBelow on each entry, innermost layouts first. Every layout measures with Preferred and
 * then acts in Arrange, where rows and grids place children through PutAt and ContentFit sizes its
 * own object. The queue and the arranging flag are shared by the whole program.
 */
#include "engine/Layout.h"

#include <algorithm>

#include "engine/Text.h"

namespace {
std::vector<Ref<GameObject>> pending;  // the topmost layouts that must arrange again
// While this is set, Mark, Resized and Refresh return at once, so sizes that layouts change or
// read during a run neither queue nor start another one.
bool arranging = false;
struct Arranging {  // ends with the scope: one layout that throws must not stop all others for good
    Arranging() { arranging = true; }
    ~Arranging() { arranging = false; }
};

// An IgnoreLayout counts by being there, even when disabled. Preferred and Arrange both go by this
// test, so they measure and place the same children.
bool Placed(const GameObject& child) { return child.ActiveSelf() && !child.Get<IgnoreLayout>(); }
std::vector<GameObject*> PlacedChildren(const GameObject& object) {
    std::vector<GameObject*> children = object.Children();
    std::erase_if(children, [](const GameObject* child) { return !Placed(*child); });
    return children;
}

bool Says(const std::string& align, const char* word) { return align.find(word) != std::string::npos; }
float Start(const std::string& align, const char* near, const char* far, float room, float used) {
    // With neither word in align the content is centred. If it is larger than the room the result
    // is negative, and it sticks out equally on both sides.
    return Says(align, near) ? 0 : Says(align, far) ? room - used : (room - used) / 2;
}

// Inner ones first: outer ones need their sizes. Gives how deep they are nested.
int ArrangeBelow(GameObject& object) {
    int depth = 0;
    for (GameObject* child : object.Children())
        if (child->ActiveSelf()) depth = std::max(depth, ArrangeBelow(*child));
    for (const bool fits : {true, false})  // the own size first: the children are placed in it
        for (Component* component : object.Components())
            if (auto* layout = dynamic_cast<Layout*>(component); layout && layout->Enabled() && fits == (dynamic_cast<ContentFit*>(layout) != nullptr))
                layout->Arrange();
    // A column inside a row gives 2; objects without a layout pass on the depth from below
    // unchanged.
    return depth + (object.Get<Layout>() ? 1 : 0);
}
}  // namespace

void Layouts::PutAt(GameObject& child, Vec2 corner, Vec2 size) {
    child.SetAnchors({0, 1}, {0, 1});
    child.SetSizeDelta(size);
    // The anchor is the parent's upper left corner and y grows upwards, hence the minus. Corner
    // (10, 20) and size (100, 50) with a central pivot give (60, -45).
    child.SetAnchoredPosition({corner.x + child.Pivot().x * size.x, -corner.y - (1 - child.Pivot().y) * size.y});
}

void Layouts::Mark(GameObject& object) {
    if (arranging) return;
    GameObject* top = nullptr;
    // The object itself may lack a layout, being just an element of one; above it the climb ends
    // at the first parent without. A text in a row in a column queues the column alone.
    for (GameObject* node = &object; node; node = node->Parent()) {
        if (node->Get<Layout>())
            top = node;
        else if (node != &object)
            break;
    }
    if (top && std::none_of(pending.begin(), pending.end(), [&](const auto& one) { return one == top; })) pending.emplace_back(top);
}

void Layouts::Resized(GameObject& object) {
    if (arranging) return;                        // that goes down to the last one anyway
    Mark(object);
    // Only children with stretched anchors take their size from the parent, so the others and all
    // below them are left out.
    for (int i = 0; i < object.ChildCount(); ++i)
        if (GameObject& child = object.Child(i); child.AnchorMin() != child.AnchorMax()) Resized(child);
}

void Layouts::Refresh() {
    if (pending.empty() || arranging) return;
    const Arranging guard;
    // The queue is emptied before the work starts. There are at least two passes, and three for
    // layouts nested three deep; the reference is tested before each pass, in case the object has
    // gone.
    for (const auto& object : std::exchange(pending, {}))
        for (int pass = 0, needed = 2; pass < needed && object; ++pass)  // a new width goes one level down each time, and heights follow from it
            needed = std::max(needed, ArrangeBelow(*object));
}

Vec2 Layouts::PreferredSize(const GameObject& object) {
    // The first matching component decides, so the order matters on an object with both an image
    // and a row. ContentFit is not among them, which keeps its own Preferred from calling itself
    // without end.
    for (Component* component : object.Components()) {
        if (const auto* line = dynamic_cast<LineLayout*>(component)) return line->Preferred();
        if (const auto* grid = dynamic_cast<GridLayout*>(component)) return grid->Preferred();
        if (const auto* graphic = dynamic_cast<Graphic*>(component)) return graphic->PreferredSize();
    }
    return object.Size();
}

void LineLayout::Fields(FieldVisitor& field) {
    field("vertical", vertical);
    field("spacing", spacing);
    field("padding", padding);
    field("align", align);
    field("stretch", stretch);
}
// Adds up the present sizes of the children along the line and takes the largest across it. Three
// children 100 wide with spacing 10 and padding 5 at each side want 330. The count is raised to 1
// before the subtraction, as an unsigned 0 would wrap round.
Vec2 LineLayout::Preferred() const {
    Vec2 total;
    const auto children = PlacedChildren(Object());
    for (const GameObject* child : children) {
        const Vec2 size = child->Size();
        total = vertical ? Vec2{std::max(total.x, size.x), total.y + size.y} : Vec2{total.x + size.x, std::max(total.y, size.y)};
    }
    (vertical ? total.y : total.x) += spacing * static_cast<float>(std::max<std::size_t>(children.size(), 1) - 1);
    return total + Vec2{padding.x + padding.z, padding.y + padding.w};
}
void LineLayout::Arrange() {
    const Vec2 room = Object().Size(), used = Preferred();
    // The used length already includes the padding: with room 400 and used 330, a centred row with
    // left padding 5 starts at 5 + 35 = 40.
    float along = vertical ? padding.w + Start(align, "top", "bottom", room.y, used.y) : padding.x + Start(align, "left", "right", room.x, used.x);
    for (GameObject* child : PlacedChildren(Object())) {
        Vec2 size = child->Size();
        const float width = room.x - padding.x - padding.z, height = room.y - padding.y - padding.w;
        // A stretched child fills the breadth exactly, so align has no effect across the line.
        if (stretch) (vertical ? size.x : size.y) = vertical ? width : height;
        const Vec2 corner = vertical ? Vec2{padding.x + Start(align, "left", "right", width, size.x), along}
                                     : Vec2{along, padding.w + Start(align, "top", "bottom", height, size.y)};
        Layouts::PutAt(*child, corner, size);
        along += (vertical ? size.y : size.x) + spacing;
    }
}

void GridLayout::Fields(FieldVisitor& field) {
    field("cell", cell);
    field("spacing", spacing);
    field("padding", padding);
    field("columns", columns);
    field("rows", rows);
    field("align", align);
}
int GridLayout::Columns() const {
    if (columns > 0) return columns;
    const float width = Object().Size().x - padding.x - padding.z;
    // The last column needs no gap after it, so one is added to the width: 320 with cells of 100
    // and gaps of 10 gives 330 / 110 = 3. The 0.01 keeps rounding from losing a column that just
    // fits.
    return std::max(1, static_cast<int>((width + spacing.x + 0.01f) / std::max(1.0f, cell.x + spacing.x)));
}
Vec2 GridLayout::Preferred() const {
    // A lane is one filled line, a column if rows is set and otherwise a row. Seven children in
    // lanes of 3 need 3 lanes; no children leave only the padding.
    const int count = static_cast<int>(PlacedChildren(Object()).size()), lane = std::min(count, rows > 0 ? rows : Columns());
    const int lanes = lane ? (count + lane - 1) / lane : 0, across = rows > 0 ? lanes : lane, down = rows > 0 ? lane : lanes;
    const auto length = [](int cells, float size, float gap) { return cells ? static_cast<float>(cells) * (size + gap) - gap : 0; };
    return {length(across, cell.x, spacing.x) + padding.x + padding.z, length(down, cell.y, spacing.y) + padding.y + padding.w};
}
void GridLayout::Arrange() {
    const Vec2 room = Object().Size(), used = Preferred();
    const Vec2 start{padding.x + Start(align, "left", "right", room.x, used.x), padding.w + Start(align, "top", "bottom", room.y, used.y)};
    const int across = Columns();
    int index = 0;
    for (GameObject* child : PlacedChildren(Object())) {
        // With 3 to a lane, child 5 stands in column 1, row 2 when rows is set, else in column 2,
        // row 1.
        const Vec2 place = rows > 0 ? Vec2{static_cast<float>(index / rows), static_cast<float>(index % rows)}
                                    : Vec2{static_cast<float>(index % across), static_cast<float>(index / across)};
        Layouts::PutAt(*child, start + place * (cell + spacing), cell);
        ++index;
    }
}

void ContentFit::Fields(FieldVisitor& field) {
    field("horizontal", horizontal);
    field("vertical", vertical);
}
Vec2 ContentFit::Preferred() const {
    const Vec2 now = Object().Size();
    const Text* text = Get<Text>();
    // Text of a given width is measured at that width, so its height follows from the line breaks
    // there.
    if (text && horizontal == Mode::Free) return {now.x, text->PreferredHeight(now.x)};
    return Layouts::PreferredSize(Object());
}
void ContentFit::Arrange() {
    const Vec2 now = Object().Size(), wanted = Preferred();
    Object().SetSize({horizontal == Mode::Preferred ? wanted.x : now.x, vertical == Mode::Preferred ? wanted.y : now.y});
}
