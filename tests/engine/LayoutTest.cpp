/*
 * Checks sizes and places that layouts give to nested objects, mostly by asking for them directly:
 * Size and WorldPosition must already reflect the arrangement without a frame being run in
 * between.
 */
#include "engine/Layout.h"

#include <stdexcept>

#include "support/TestGame.h"

class LayoutTest : public TestGame {};

TEST_F(LayoutTest, AStretchedGridTakesTheHeightOfItsNewWidthHoweverDeepItStands) {
    GameObject* column = nullptr;
    for (int depth = 0; depth < 4; ++depth) {
        column = &GameObject::Create("Column", column);
        // Only the outermost column is 300 wide; the inner ones start at 60 and must each be
        // stretched before the grid can know its width.
        column->SetSize({depth ? 60.0f : 300.0f, 400});
        LineLayout& line = column->Add<LineLayout>();
        line.vertical = line.stretch = true;
    }
    GameObject& grid = GameObject::Create("Grid", column);
    grid.SetSize({100, 10});
    grid.Add<GridLayout>().cell = {50, 50};
    grid.Add<ContentFit>();
    for (int i = 0; i < 6; ++i) GameObject::Create(std::to_string(i), &grid);
    EXPECT_EQ(grid.Size().x, 300);
    // At 300 wide six cells of 50 fit into one row. Reckoned with the old width of 100 there would
    // be three rows and a height of 150.
    EXPECT_EQ(grid.Size().y, 50);
}

TEST_F(LayoutTest, AStretchedRowFollowsWhateverItIsStretchedOver) {
    GameObject& page = OpenPage("<Node size='400 300'><Node name='Board' anchor='fill'><Row name='Row' anchor='wide' size='0 50' align='right'><Node name='Last' size='40 20'/></Row></Node></Node>");
    const auto right = [&] { return page.Need("Board/Row/Last").WorldPosition().x - page.WorldPosition().x; };
    // The row is as wide as the page, so its right edge lies 200 from the centre, and the centre
    // of the 40 wide node lies 20 before it. At 600 wide this becomes 300 - 20 = 280.
    EXPECT_EQ(right(), 180);
    page.SetSize({600, 300});                      // a phone is unfolded
    EXPECT_EQ(right(), 280);
}

namespace {
class BrokenLayout : public Layout {
public:
    void Arrange() override { throw std::runtime_error("broken"); }
    Vec2 Preferred() const override { return {}; }
};
}  // namespace

TEST_F(LayoutTest, OneThatThrowsDoesNotStopTheOthers) {
    GameObject& broken = GameObject::Create("Broken");
    broken.Add<BrokenLayout>();
    // Asking for the size runs the pending layout, so the exception surfaces here; the row below
    // must still be arranged afterwards.
    EXPECT_THROW(broken.Size(), std::runtime_error);
    GameObject& row = GameObject::Create("Row");
    row.Add<LineLayout>();
    row.Add<ContentFit>().horizontal = ContentFit::Mode::Preferred;
    for (int i = 0; i < 2; ++i) GameObject::Create(std::to_string(i), &row).SetSize({40, 20});
    EXPECT_EQ(row.Size().x, 80);
}
