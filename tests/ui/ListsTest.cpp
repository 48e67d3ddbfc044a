/*
 * Exercises two lists that show many entries on a few reused cells: LoopScroll, whose rows are
 * built from a template, and RecycleScroll, which shifts a fixed grid of cells. The tests drag,
 * jump, resize or change the count, then read which entry a cell shows and where it stands.
 * Entries count from 0 while the texts on the sample rows count from 1. Since cells are reused, a
 * cell is looked up again after each movement and not remembered.
 */
#include "support/Allocations.h"
#include "support/GalleryPage.h"
#include "ui/lists/LoopScroll.h"
#include "ui/lists/RecycleScroll.h"
#include "ui/widgets/ObjectPool.h"

class ListsTest : public GalleryPage {
protected:
    // Handlers are added in this object's name, which lets them last as long as the test.
    Living listener;
    ListsTest() : GalleryPage("Lists") {}
    LoopScroll& Rows() { return TestGame::Need("Lists/Rows").Need<LoopScroll>(); }
    template <class Row>
    LoopScroll& RowsOf() {                        // as a screen's own class fills them
        // The order matters: the class is registered first, then the built templates and the
        // pooled rows are dropped, or the refill could bring back rows of the former class.
        Templates::Register<Row>("SampleRow");
        Templates::Clear();
        ObjectPool::Instance().ClearAllInSubPool("SampleRow");
        Rows().ClearCells();
        Rows().RefillCells();
        return Rows();
    }
    // An entry without a cell reads as "nothing", so a wrong window shows up as a failed
    // comparison and not as a crash.
    static std::string Shows(const GameObject* row) { return row ? row->Need<Text>("Name").text : "nothing"; }
};

TEST_F(ListsTest, TenThousandRowsStandOnAHandful) {
    LoopScroll& rows = Rows();
    const auto inOrder = [&](int first) {  // whatever the way there: the rows in the window show their entries, at their places
        for (int i = 0; i < 5; ++i) {
            EXPECT_EQ(Shows(rows.CellAt(first + i)), "第" + std::to_string(first + i + 1) + "间");
            // Rows stand 92 apart. The last entry has no row after it, as with 9999 when the
            // window starts at 9995, hence the condition.
            if (rows.CellAt(first + i + 1)) EXPECT_NEAR(rows.CellAt(first + i)->WorldPosition().y - rows.CellAt(first + i + 1)->WorldPosition().y, 92, 0.1);
        }
        for (int i = 1; i < rows.content->ChildCount(); ++i) EXPECT_GT(rows.content->Child(i - 1).LocalPosition().y, rows.content->Child(i).LocalPosition().y);
    };
    inOrder(0);
    Picture("lists");
    EXPECT_FALSE(Shown("Lists/Rows/Up"));
    // Two rows take 2 * 92 = 184, so a drag of 190 puts entry 2 at the top.
    Drag("Lists/Rows", {0, 190});
    inOrder(2);
    EXPECT_TRUE(Shown("Lists/Rows/Up"));
    // A far jump, one of two rows back that overlaps the window, the last five entries, and a
    // return close to the start.
    for (const int first : {5000, 4998, 9995, 17}) {
        rows.RefillCells(first);
        inOrder(first);
    }
    // A start past the end is pulled back until the window ends with the last entry.
    rows.RefillCells(20000);
    EXPECT_EQ(rows.ShownEnd(), 10000);
    Advance(0.02);
    EXPECT_FALSE(Shown("Lists/Rows/Down"));
    EXPECT_LE(rows.content->ChildCount(), 6);
}

TEST_F(ListsTest, AScrollingListAllocatesNothing) {
    // Loading does nothing here, since setting a text would allocate by itself. What is counted is
    // the list's own work.
    class Plain : public BaseLoopScrollPrefab {
        void LoadPrefabWithIdx(int) override {}
    };
    LoopScroll& rows = RowsOf<Plain>();
    int heard = 0;
    rows.onScroll.Add(&rows, [&](Vec2) { ++heard; });
    // This jump comes before the count is taken, so what is built on the way to the middle is not
    // charged to the scrolling.
    rows.SetNormalized({0, 0.5f});
    const std::size_t before = Allocations::count;
    // The last step lies 0.0099 further on, about 99 of 10000 rows, so rows are really exchanged
    // while counting.
    for (int i = 0; i < 100; ++i) rows.SetNormalized({0, 0.5f + static_cast<float>(i) * 0.0001f});
    EXPECT_EQ(Allocations::count, before);
    // More than 90 and not 100: the first step leads to where the list already stands.
    EXPECT_GT(heard, 90);
}

TEST_F(ListsTest, TheSecondOfTwoTapsDoesNotHitTheRowThatHasMovedUp) {
    int count = 5, taps = 0;
    Rows().Show(count, &listener, [&](GameObject& row, int) {
        row.GetOrAdd<Button>().OnClick(&listener, [&] {
            ++taps;
            // The tapped row is taken away inside its own click, and the next one moves up under
            // the finger. Taps are refused for a moment after that.
            Rows().Refresh(--count);
        });
    });
    // The path is looked up for each tap, because after a refresh another object may show entry 0.
    const auto tap = [&] { Tap(Rows().CellAt(0)->Path()); };
    tap();
    tap();
    EXPECT_EQ(taps, 1);
    Advance(0.4);
    tap();
    EXPECT_EQ(taps, 2);
}

TEST_F(ListsTest, AListFollowsItsNumberAndStaysWhereItIs) {
    LoopScroll& rows = Rows();
    std::string seen;
    rows.onNextItem.Add(&rows, [&](int index, bool atEnd) { seen += std::to_string(index) + (atEnd ? "> " : "< "); });
    rows.totalCount = 9;
    rows.RefillCells(3);
    // Each of the six rows is told once, as added at the end.
    EXPECT_EQ(seen, "3> 4> 5> 6> 7> 8> ");
    seen.clear();
    rows.totalCount = 12;
    rows.RefreshCells();
    EXPECT_EQ(Shows(rows.CellAt(4)), "第5间");
    // No row was added at the front, so growing the list left it where it stood.
    EXPECT_EQ(seen.find('<'), std::string::npos);
    // The window began at entry 3, which no longer exists. The list has to move back and show the
    // two that are left.
    rows.totalCount = 2;
    rows.RefreshCells();
    EXPECT_EQ(rows.ShownEnd(), 2);
    EXPECT_EQ(rows.content->GetInChildren<BaseLoopScrollPrefab>(false).size(), 2u);
    for (const int none : {0, -3}) {
        rows.totalCount = none;
        rows.RefillCells();
        EXPECT_EQ(rows.content->GetInChildren<BaseLoopScrollPrefab>(false).size(), 0u);
    }
}

TEST_F(ListsTest, RowsTakeTheBreadthOfTheirList) {
    LoopScroll& rows = Rows();
    rows.RefillCells(3);
    // With both anchors in one point the size is what SetSize says and does not stretch with the
    // parent.
    rows.Object().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    for (const float breadth : {300.0f, 420.0f}) {
        rows.Object().SetSize({breadth, 400});
        Advance(0.05);
        EXPECT_EQ(rows.CellAt(4)->Size().x, rows.viewport->Size().x);
        EXPECT_EQ(Shows(rows.CellAt(4)), "第5间");
    }
}

TEST_F(ListsTest, ItScrollsToARowAndTellsOnce) {
    LoopScroll& rows = Rows();
    int arrived = 0;
    // Entry 50 lies 50 * 92 = 4600 away, so a speed of 4600 takes one second: not there after 0.9,
    // there after 1.1.
    rows.ScrollToCell(50, 4600, &rows, [&] { ++arrived; });
    Advance(0.9);
    EXPECT_EQ(arrived, 0);
    Advance(0.2);
    EXPECT_EQ(arrived, 1);
    EXPECT_EQ(Shows(&rows.content->Child(0)), "第51间");
    rows.ScrollToCell(0, 100, &rows, [&] { ++arrived; });
    Drag("Lists/Rows", {0, 0});  // a finger stops it
    // The callback comes for an interrupted way too. At a speed of 100 the first row was still far
    // off.
    EXPECT_EQ(arrived, 2);
    EXPECT_NE(Shows(&rows.content->Child(0)), "第1间");
}

TEST_F(ListsTest, ARowThatFailsLeavesTheOthers) {
    class Bad : public BaseLoopScrollPrefab {
        void LoadPrefabWithIdx(int idx) override {
            if (idx == 1) throw std::runtime_error("no entry");
            Need<Text>("Name").SetText("row " + std::to_string(idx));
        }
    };
    ExpectError("no entry");
    RowsOf<Bad>();
    EXPECT_EQ(Shows(Rows().CellAt(2)), "row 2");
}

TEST_F(ListsTest, ACupboardOfEqualCells) {
    auto& grid = TestGame::Need("Lists/Cupboard/Grid").Need<RecycleScroll>();
    const int cells = grid.scrollTarget->ChildCount();
    EXPECT_FALSE(Shown("Cupboard/More_1"));
    EXPECT_TRUE(Shown("Cupboard/More_2"));
    Drag("Lists/Cupboard/Grid", {0, 150});
    EXPECT_EQ(grid.StartIndex(), 4);  // a line of four, and half a line
    // A line is 100 high. Once it has left, its room is given back: 150 - 100 = 50.
    EXPECT_NEAR(grid.ContentPos(), 50, 1);
    EXPECT_TRUE(Shown("Cupboard/More_1"));
    // 12 * 180 = 2160 is more than the 13 lines of 50 entries need, so the grid stands at its end.
    for (int i = 0; i < 12; ++i) Drag("Lists/Cupboard/Grid", {0, 180});
    EXPECT_FALSE(Shown("Cupboard/More_2"));
    GameObject& last = grid.scrollTarget->Child(49 - grid.StartIndex());  // the last of 50 is there, whole
    EXPECT_TRUE(last.ActiveSelf());
    EXPECT_GE(last.WorldPosition().y - 46, TestGame::Need("Lists/Cupboard/Grid/Window").WorldPosition().y - TestGame::Need("Lists/Cupboard/Grid/Window").Size().y / 2 - 1);
    Picture("cupboard-end");
    grid.InitWithAmount(80);  // more have come while it stood at its end
    EXPECT_TRUE(Shown("Cupboard/More_1") && Shown("Cupboard/More_2"));
    // Three entries fit in the window, so the start goes back to 0 and both marks vanish. The
    // cells stay as objects and are merely switched off.
    grid.InitWithAmount(3);
    EXPECT_EQ(grid.StartIndex(), 0);
    EXPECT_FALSE(Shown("Cupboard/More_1") || Shown("Cupboard/More_2"));
    EXPECT_EQ(grid.scrollTarget->ChildCount(), cells);
}

TEST_F(ListsTest, ARecycledGridGivesBackTheRoomItNeeds) {
    struct Case {
        bool isVer;
        Vec2 window;
        int amount, cells, firstAtEnd;
        float end;  // how far the content stands at the last entry
    };
    // With cells of 100 and a spacing of 10 a line takes 110. Ten lines are 1090 long, 590 more
    // than a window of 500, which is 5 lines and 40. The fourth case has three entries in a line,
    // the last one fits without scrolling.
    const Case cases[] = {{true, {100, 500}, 10, 6, 5, 40}, {false, {500, 100}, 10, 6, 5, 40}, {true, {100, 545}, 10, 6, 5, 0}, {true, {350, 500}, 30, 18, 15, 40}, {true, {100, 500}, 4, 6, 0, 0}};
    for (const Case& one : cases) {
        GameObject& node = GameObject::Create("Grid", &TestGame::Need("TopCanvas"));
        // Assembled while inactive, so the component does not start before its target and
        // direction are set.
        node.SetActive(false);
        node.SetSize({333.3f, 517.7f});
        GameObject& content = GameObject::Create("Content", &node);
        content.SetAnchors({0, 1}, {0, 1});
        content.SetAnchoredPosition({-87.7f, -7.3f});  // no round numbers: it must know its ends all the same
        content.SetSize(one.window);
        GridLayout& layout = content.Add<GridLayout>();
        layout.spacing = {10, 10};
        GameObject::Create("Cell", &content);
        RecycleScroll& grid = node.Add<RecycleScroll>();
        grid.scrollTarget = &content;
        grid.isVer = one.isVer;
        node.SetActive(true);
        grid.InitWithAmount(one.amount);
        grid.ResetState();  // in this order or the other
        EXPECT_EQ(content.ChildCount(), one.cells);
        const float rest = grid.ContentPos();
        int starts = 0, ends = 0;
        grid.OnReachStart.Add(&grid, [&] { ++starts; });
        grid.OnReachEnd.Add(&grid, [&] { ++ends; });
        PointerEvent event;
        event.delta = one.isVer ? Vec2{0, 275} : Vec2{-275, 0};
        grid.OnDrag(event);
        // One drag of 275 passes two whole lines; cells / 6 is the number of entries in a line.
        if (one.amount > 4) EXPECT_EQ(grid.StartIndex(), 2 * one.cells / 6) << "two lines at once";
        for (int i = 0; i < 10; ++i) grid.OnDrag(event);
        EXPECT_EQ(grid.StartIndex(), one.firstAtEnd);
        EXPECT_NEAR(std::abs(grid.ContentPos() - rest), one.end, 0.01);
        event.delta = event.delta * -1.0f;
        for (int i = 0; i < 10; ++i) grid.OnDrag(event);
        // Ten more pushes against either end tell of it once, and a grid that cannot scroll tells
        // nothing.
        EXPECT_EQ(starts, one.amount > 4);
        EXPECT_EQ(ends, one.amount > 4);
        node.DestroyNow();
    }
}

TEST_F(ListsTest, AScreenFillsItsRowsInOneCall) {
    LoopScroll& cards = TestGame::Need("Lists/Cards").Need<LoopScroll>();
    auto& grid = TestGame::Need("Lists/Cupboard/Grid").Need<RecycleScroll>();
    std::string pressed;
    const auto fill = [&](GameObject& row, int i) {
        row.GetOrAdd<Toggle>().onChange.Add(&listener, [&pressed, i](bool) { pressed += std::to_string(i) + " "; });
        // Fill runs again whenever a row changes its entry. The handlers of the former entry must
        // be gone by then, or one press would name two numbers.
        row.GetOrAdd<Button>().onClick.Add(UseOf(row), [&pressed, i] { pressed += std::to_string(i) + "! "; });
        if (i == 1) throw std::runtime_error("no entry 1");
    };
    const auto press = [&](GameObject& row) {
        row.Need<Toggle>().Set(!row.Need<Toggle>().IsOn());
        row.Need<Button>().Press();
        return std::exchange(pressed, "");
    };
    ExpectError("no entry 1");
    cards.Show(200, &listener, fill);
    grid.Show(200, &listener, fill);
    EXPECT_EQ(press(*cards.CellAt(2)), "2 2! ");
    EXPECT_EQ(press(grid.scrollTarget->Child(2)), "2 2! ");
    cards.RefillCells(100);                       // the same rows again: each tells of its own entry alone
    EXPECT_EQ(press(*cards.CellAt(102)), "102 102! ");
    Drag("Lists/Cupboard/Grid", {0, 150});
    // One line of four has passed, so the third cell now shows entry 2 + 4 = 6.
    EXPECT_EQ(press(grid.scrollTarget->Child(2)), "6 6! ");
    cards.Refresh(101);
    Advance(0.4);
    EXPECT_EQ(press(*cards.CellAt(100)), "100 100! ");
    grid.Refresh(3);
    EXPECT_FALSE(grid.scrollTarget->Child(3).ActiveSelf());
}
