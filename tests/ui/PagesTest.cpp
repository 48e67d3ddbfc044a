/*
 * Tests what turns pages or moves by itself: pagers, a shelf, a carousel, a book, a filter bar,
 * endless bands and map views on the "Pages" gallery page. They are driven by taps, drags and
 * direct calls, then given time to slide, and judged by their page number, by what stands in the
 * window and by the events they sent. Many cases interrupt a slide, by closing the page, by a jump
 * or by a new set-up, since the page number and the picture must agree afterwards. Page numbers
 * count from 0, the labels from 1.
 */
#include "core/Steps.h"
#include "support/GalleryPage.h"
#include "ui/animation/AnimComponents.h"
#include "ui/lists/CarouselActor.h"
#include "ui/lists/CommonBookUtil.h"
#include "ui/lists/FilterBar.h"
#include "ui/lists/ScrollPage.h"
#include "ui/lists/ScrollRectUtils.h"
#include "ui/lists/SnapScroll.h"
#include "ui/widgets/MyButton.h"

class PagesTest : public GalleryPage {
protected:
    PagesTest() : GalleryPage("Pages") {}
    template <class T>
    T& The(const std::string& path) { return TestGame::Need("Pages/" + path).Need<T>(); }
    std::string Word(const std::string& path) { return TestGame::Need("Pages/" + path).Need<Text>().text; }
    bool InView(const GameObject& node, const std::string& window) {
        // The distance between the two middles must be under 60, so a page that has stopped
        // half-way does not count as in view.
        return (node.WorldPosition() - TestGame::Need("Pages/" + window).WorldPosition()).Length() < 60;
    }
    // Longer than a slide of the pagers takes, so what follows sees them at rest.
    void Settle() { Advance(0.7); }
};

TEST_F(PagesTest, ThreeObjectsShowAnyNumberOfPages) {
    auto& bag = The<ScrollPagesUtil>("Bag/Pages");
    std::string heard;
    bag.OnPageChanged.Set(&bag, [&](int page) { heard += std::to_string(page) + " "; });
    bag.OnScrollEnd.Set(&bag, [&](int page) { heard += "end" + std::to_string(page) + " "; });
    const auto shows = [&](int page) {
        EXPECT_EQ(bag.GetCurrentPage(), page);
        EXPECT_EQ(Word("Bag/Page"), std::to_string(page + 1) + "/5");
        // Of the three objects the middle one carries the current page, also on the first and the
        // last page.
        EXPECT_EQ(bag.PageObject(1).Need<Text>().text, "第" + std::to_string(page + 1) + "页");
        EXPECT_TRUE(InView(bag.PageObject(1), "Bag/Pages"));
        EXPECT_EQ(Shown("Bag/Prev"), page > 0);
        EXPECT_EQ(Shown("Bag/Next"), page < 4);
    };
    shows(0);
    Drag("Pages/Bag/Pages", {150, 0});  // there is none before the first
    Settle();
    shows(0);
    Tap("Bag/Next");
    Settle();
    shows(1);
    Drag("Pages/Bag/Pages", {-150, 0});
    Settle();
    shows(2);
    Drag("Pages/Bag/Pages", {-60, 0});  // not far enough
    Settle();
    shows(2);
    heard.clear();
    bag.GoPage(0);
    Settle();
    shows(0);
    // Passing from page 2 to 0 tells of each page on the way, but of the end once.
    EXPECT_EQ(heard, "1 0 end0 ");
    bag.GoAim(9);  // refused; those that exist can still be reached
    bag.GoAim(4);
    shows(4);
    bag.GoTo(-1);
    // Closing drops the slide begun one line above: the pager comes back on page 4, not on 3.
    bag.Object().SetActive(false);  // closed half-way
    bag.Object().SetActive(true);
    Settle();
    shows(4);
    EXPECT_TRUE(bag.StopMove());
    heard.clear();
    bag.OnLoadPage.Add(&bag, [&](int page, int object) { heard += std::to_string(page) + "@" + std::to_string(object) + " "; });
    bag.GoPage(3);
    Settle();
    shows(3);
    // OnLoadPage counts pages from 1, OnPageChanged from 0. First all three objects are loaded
    // around page index 4, and the 6 lies past the fifth page, so a handler must bear such a
    // number. After the slide one object alone needs new content: page 3 on object 0.
    EXPECT_EQ(heard, "4@0 5@1 6@2 3@0 3 end3 ");  // also to the neighbour: what stood there may be old
    // The slide leads to page 2, but the jump that comes 0.1 s later wins.
    bag.GoTo(-1);
    Advance(0.1);
    bag.jumpPageTo(1);  // instead of where it slides to
    Settle();
    shows(1);
}

TEST_F(PagesTest, ASwipeTapsNothingButASinglePageLeavesItsButtonsAFingerThatSlips) {
    auto& bag = The<ScrollPagesUtil>("Bag/Pages");
    int taps = 0;
    const auto swipes = [&](Vec2 way) {
        // The finger slips this far between down and up, which makes the press a tap or a swipe.
        Steps::hand.slips = way;
        Steps::Press(bag.Object().WorldPosition());
        Settle();
        return std::exchange(taps, 0);
    };
    const auto show = [&](int pages) {
        bag.Show(pages, &bag, [&](GameObject& page, int) {
            // The text has to catch touches, or the button on the page would never be pressed.
            page.Need<Text>().raycast = true;
            page.GetOrAdd<MyButton>().OnClick(&bag, [&taps] { ++taps; });
        });
    };
    show(5);
    EXPECT_EQ(swipes({16, 0}), 0);
    bag.GoTo(1);
    // The slide is still running at 0.2 s, so the finger catches the page and must not click it.
    Advance(0.2);
    EXPECT_EQ(swipes({-30, 0}), 0) << "the page still glides";
    show(1);
    // The same slip of 16 that was a swipe among five pages is a tap here, because a single page
    // has nowhere to go.
    EXPECT_EQ(swipes({16, 0}), 1);
}

TEST_F(PagesTest, APageThatFailsToLoadLeavesTheOthers) {
    auto& bag = The<ScrollPagesUtil>("Bag/Pages");
    bag.OnLoadPage.Add(&bag, [](int page, int) {
        // Counted from 1, page 3 is the right neighbour of the page that GoTo(1) leads to. So the
        // error comes from a page out of view, and the number and the label must be right all the
        // same.
        if (page == 3) throw std::runtime_error("no page");
    });
    ExpectError("no page");
    bag.GoTo(1);
    Settle();
    EXPECT_EQ(bag.GetCurrentPage(), 1);
    EXPECT_EQ(Word("Bag/Page"), "2/5");
}

TEST_F(PagesTest, AFingerNeverLeavesAPageHalfWay) {
    auto& bag = The<ScrollPagesUtil>("Bag/Pages");
    ScrollView& view = bag.Need<ScrollView>("");
    bag.GoTo(1);
    Advance(0.4);
    Drag("Pages/Bag/Pages", {-150, 0});  // begins while it slides, ends later
    Settle();
    // Three objects stand at 0, 0.5 and 1, so 0.5 is exactly the middle one and any rest would be
    // a page stuck between two.
    EXPECT_NEAR(view.Progress(), 0.5, 0.001);
    // Init runs inside the first scroll event of the drag, so the end of that drag meets a pager
    // that no longer knows its beginning.
    view.onScroll.Once(&bag, [&](Vec2) { bag.Init(true, view.content->Children(), 5); });  // the screen opens it anew under the finger
    Drag("Pages/Bag/Pages", {-150, 0});
    Settle();
    EXPECT_NEAR(view.Progress(), 0.5, 0.001);
}

TEST_F(PagesTest, DotsFollowThePage) {
    auto& album = The<PagesScrollUtil>("Album/Pages");
    int changes = 0;
    album.OnPageChanged.Set(&album, [&](int) { ++changes; });
    const auto shows = [&](int page) {
        EXPECT_EQ(album.GetCurrentPage(), page);
        EXPECT_TRUE(InView(TestGame::Need("Pages/Album/Pages/Viewport/Content").Child(page), "Album/Pages"));
        for (int i = 0; i < 4; ++i) EXPECT_EQ(TestGame::Need("Pages/Album/Dots").Child(i).Need<Toggle>().IsOn(), i == page);
    };
    shows(0);
    Drag("Pages/Album/Pages", {-200, 0});
    // The dot changes with the release and does not wait for the slide.
    EXPECT_TRUE(TestGame::Need("Pages/Album/Dots").Child(1).Need<Toggle>().IsOn());  // as soon as the finger has gone
    Settle();
    shows(1);
    album.GoTo2(1);
    Settle();
    shows(2);
    album.pageTo(3);
    shows(3);
    // A step past the last page is refused without an event. The three changes counted below are
    // the drag, GoTo2 and pageTo.
    album.GoTo(1);  // there is none
    shows(3);
    EXPECT_EQ(changes, 3);
    album.GoTo2(-1);
    // The slide towards page 2 is cut short by the jump, and it must not pull the view back
    // afterwards.
    Advance(0.1);
    album.pageTo(0);
    Settle();
    shows(0);
    album.pageTo(3);
    album.Init(true, &TestGame::Need("Pages/Album/Dots"));  // again: from the start
    shows(0);
}

TEST_F(PagesTest, AShelfDealsItsItemsOut) {
    auto& shelf = The<CommonUIScrollPage>("Shelf/Pages");
    const auto order = [&] {
        std::string all;
        // Writes each item as its text and its page; substr(5) cuts the first five letters off the
        // parent's name and leaves the page's number.
        for (const auto* item : shelf.GetAllPageItems()) all += item->Need<Text>("Text").text + "@" + item->Object().Parent()->name.substr(5) + " ";
        return all;
    };
    EXPECT_EQ(shelf.GetMaxPageIndex(), 3);
    // Three items to a page: ten make three full pages and a fourth with one.
    EXPECT_EQ(order(), "1@0 2@0 3@0 4@1 5@1 6@1 7@2 8@2 9@2 10@3 ");
    Settle();
    std::string heard;
    using Event = UIScrollPageComponentEventType;
    shelf.RegisterEvent(Event::OnMoveNext, &shelf, [&] { heard += "+"; });
    shelf.RegisterEvent(Event::OnMovePre, &shelf, [&] { heard += "-"; });
    Tap("Shelf/Pages/PageBtn_Right");
    // The button goes as soon as the slide begins and not when it ends.
    EXPECT_FALSE(Shown("Shelf/Pages/PageBtn_Right"));
    Settle();
    EXPECT_TRUE(Shown("Shelf/Pages/PageBtn_Left"));
    EXPECT_TRUE(InView(shelf.GetPageItems(1).at(1)->Object(), "Shelf"));
    Drag("Pages/Shelf", {-120, 0});
    Settle();
    EXPECT_EQ(shelf.GetNowPageIndex(), 2);
    Drag("Pages/Shelf", {-60, 0});  // less than a third of a page
    Settle();
    EXPECT_EQ(shelf.GetNowPageIndex(), 2);
    // A page that does not exist is refused without an event, so three plus signs remain: the tap,
    // the drag and the button.
    shelf.GoPage(99, false);
    shelf.NextPageBtn();
    Settle();
    EXPECT_EQ(shelf.GetNowPageIndex(), 3);
    EXPECT_FALSE(Shown("Shelf/Pages/PageBtn_Right"));
    EXPECT_EQ(heard, "+++");
    // The shelf now gets the end of the drag twice, by itself and through this trigger, and may
    // still move by one page.
    MyEventTrigger::AddTriggersListener(shelf.Object(), PointerEvent::Kind::EndDrag, &shelf, [&](const PointerEvent& event) { shelf.EndDrag(event); });
    Drag("Pages/Shelf", {120, 0});
    EXPECT_EQ(shelf.GetNowPageIndex(), 2);  // one page, also where a card hands on what the shelf has heard itself
    shelf.GoPage(1, true);
    Advance(0.1);
    // Unlike the bag, the shelf comes back on the page it was heading for.
    shelf.Object().SetActive(false);  // closed half-way
    shelf.Object().SetActive(true);
    EXPECT_TRUE(InView(shelf.GetPageItems(1).at(1)->Object(), "Shelf"));
    EXPECT_TRUE(Shown("Shelf/Pages/PageBtn_Right"));
    shelf.RemoveItem(4);
    // The items behind the removed one have moved up and are numbered anew without a gap. The
    // fourth page is empty and gone, and the shelf starts from page 0.
    EXPECT_EQ(order(), "1@0 2@0 3@0 4@1 5@1 6@1 7@2 8@2 9@2 ");
    EXPECT_EQ(shelf.GetMaxPageIndex(), 2);
    EXPECT_EQ(shelf.GetNowPageIndex(), 0);
    EXPECT_NE(shelf.InsertItem(0), nullptr);
    // After the insertion there are ten items at 0 to 9, so place 10 does not exist, and the count
    // below shows that nothing was added.
    EXPECT_EQ(shelf.InsertItem(10), nullptr);
    EXPECT_EQ(shelf.GetAllPageItems().size(), 10u);
    ExpectError("需要获取的界面信息不存在");
    EXPECT_TRUE(shelf.GetPageItems(7).empty());
}

TEST_F(PagesTest, BoardsGoRoundByThemselves) {
    auto& boards = The<CarouselActor>("Boards");
    const auto inView = [&] {
        std::string names;
        for (GameObject* board : TestGame::Need("Pages/Boards/View").Children())
            if (std::abs(board->AnchoredPosition().x) < 1) names += board->name;
        return names;
    };
    EXPECT_EQ(inView(), "A");
    Advance(4);
    Picture("pages");
    Advance(1.3);
    EXPECT_EQ(inView(), "B");
    boards.DoScrollToPre();
    // Ignored while the first slide runs. Two steps back from B would have ended on C.
    boards.DoScrollToPre();  // one at a time
    Advance(0.3);
    EXPECT_EQ(inView(), "A");
    boards.DoScrollToPre();
    boards.Object().SetActive(false);
    boards.Object().SetActive(true);
    // Reopening finishes the slide that closing cut off: before A comes C, as the boards go round.
    EXPECT_EQ(inView(), "C");
    boards.DoScrollToNext();
    // The board that slides is destroyed next, and six seconds are longer than a turn takes.
    // Neither the slide nor the timer may reach for it.
    boards.InitData({}, true);  // the screen takes them away while one slides
    for (GameObject* board : TestGame::Need("Pages/Boards/View").Children()) board->Destroy();
    Advance(6);
    EXPECT_FALSE(Shown("Boards/Time"));
}

TEST_F(PagesTest, ABookAndAFilterBar) {
    int closed = 0;
    auto& book = The<CommonBookUtil>("Book");
    book.OnClose.Add(&book, [&] { ++closed; });
    EXPECT_FALSE(Shown("Book/Prev"));
    Tap("Book/Next");
    Tap("Book/Next");
    EXPECT_TRUE(Shown("Book/Content/3") && Shown("Book/Prev"));
    EXPECT_FALSE(Shown("Book/Next") || Shown("Book/Content/2"));
    Tap("Book/Close");  // the page opens it again at once
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(Shown("Book/Content/1"));

    auto& filter = The<FilterBar>("Filter");
    std::string heard;
    filter.InitFilterBar(0, &filter, [&](int value) { heard += std::to_string(value); });
    const auto bright = [&] {
        std::string names;
        for (GameObject* tag : TestGame::Need("Pages/Filter/Tags").Children())
            if (tag->Need<Image>("BG").sprite->name == "ui/page_on") names += tag->name;
        return names;
    };
    EXPECT_EQ(bright(), "AllNRS");
    for (const char* tag : {"S", "S", "All"}) {
        Tap(std::string("Filter/Tags/") + tag);
        // "All" lights every tag, a single tag lights itself alone.
        EXPECT_EQ(bright(), tag == std::string("S") ? "S" : "AllNRS");
    }
    // Three taps, two reports: choosing S a second time changes nothing and is not told.
    EXPECT_EQ(heard, "30");
}

// On every way the band stays full, on as many items as it needs.
TEST_F(PagesTest, ABandNeverEnds) {
    // Both directions of each axis and a diagonal. In 20 seconds even the slowest moves 800, far
    // more than the 300 of the band, so items have to be reused.
    for (const Vec2 speed : {Vec2{-40, 0}, Vec2{90, 0}, Vec2{0, 60}, Vec2{0, -60}, Vec2{70, 50}}) {
        GameObject& node = OpenPage("<CommonRollObjUtil anchor='center' size='300 300' xRollSpeed='" + std::to_string(speed.x) + "' yRollSpeed='" + std::to_string(speed.y) +
                                    "'><Node anchor='center' size='100 100' scale='-1 1' active='no'/></CommonRollObjUtil>");
        Advance(20);
        EXPECT_LE(node.ChildCount(), 30) << speed.x << " " << speed.y;
        int shown = 0;
        // The inactive pattern stays among the children and is not counted. Three items of 100
        // fill a width of 300.
        for (const GameObject* item : node.Children()) shown += item->ActiveSelf();
        EXPECT_GE(shown, 3) << speed.x << " " << speed.y;
        node.DestroyNow();
    }
}

TEST_F(PagesTest, SceneryMovesByItself) {
    GameObject& ground = GameObject::Create("Ground", &TestGame::Need("Page"));
    ground.SetAnchoredPosition({-90, 7});
    ground.Add<BackgroundScorll>();  // a tile of 100, 50 a second
    Advance(0.3);
    // It moves left by 50 * 0.3 = 15, from -90 to -105, and is set back by one tile of 100 to -5.
    EXPECT_NEAR(ground.AnchoredPosition().x, -5, 0.1);
    GameObject& cat = GameObject::Create("Cat", &TestGame::Need("Page"));
    cat.Add<BreathTremble>();
    std::string hops;
    for (int frame = 0; frame < 60 * 9; ++frame) {
        Advance(1.0 / 60);
        const char now = cat.LocalScale() == Vec2{1, 1} ? '.' : '^';
        // A sign is added when the state changes, so each '^' stands for one hop however many
        // frames it lasts.
        if (hops.empty() || hops.back() != now) hops += now;
    }
    EXPECT_GE(std::count(hops.begin(), hops.end(), '^'), 3) << hops;
    EXPECT_LE(std::count(hops.begin(), hops.end(), '^'), 10) << hops;
}

TEST_F(PagesTest, ADragOnWhatHidesItMovesTheViewBehind) {
    GameObject& node = GameObject::Create("View", &TestGame::Need("Page"));
    GameObject& content = GameObject::Create("Content", &GameObject::Create("Viewport", &node));
    content.SetSize({100, 900});
    auto& view = node.Add<DragScrollUtil>();
    GameObject& child = GameObject::Create("Child", &content);
    child.Add<Image>();
    // The child listens to drags itself and keeps them from the view, so the first way() moves
    // nothing.
    MyEventTrigger::AddTriggersListener(child, PointerEvent::Kind::Drag, &child, [](const PointerEvent&) {});
    const auto way = [&] {
        view.SetProgress(0.5f);
        Drag("View/Viewport/Content/Child", {0, 40});
        return view.Progress() - 0.5f;
    };
    EXPECT_EQ(way(), 0);
    GameObject& ornament = GameObject::Create("Ornament", &content);
    ornament.Add<Image>().raycast = false;
    // With the helper the same drag goes on to the view although the child still has its own
    // listener.
    content.Add<ScrollDragHelper>();
    EXPECT_GT(way(), 0.03f);
    // Switching off and on must leave each picture's raycast as it was: on for the child, off for
    // the ornament.
    node.SetActive(false);
    node.SetActive(true);
    EXPECT_TRUE(child.Need<Image>().raycast);
    EXPECT_FALSE(ornament.Need<Image>().raycast);  // or it would cover buttons from then on
    view.SetTopOrEnd(true);
    EXPECT_EQ(view.Normalized().y, 0);
}

TEST_F(PagesTest, AMapIsPressedOnItsGroundOnly) {
    GameObject& node = GameObject::Create("Map", &TestGame::Need("Page"));
    node.SetSize({400, 300});
    node.Add<Image>();
    GameObject& content = GameObject::Create("Content", &GameObject::Create("Viewport", &node));
    GameObject& house = GameObject::Create("House", &content);
    house.SetSize({80, 80});
    house.Add<Image>();
    std::string heard;
    house.Add<Button>().OnClick(&house, [&] { heard += "house "; });
    auto& map = node.Add<DragScrollUtil>();
    map.onPointerDown.Add(&map, [&](const PointerEvent&) { heard += "down "; });
    map.onPointerUp.Add(&map, [&](const PointerEvent&) { heard += "up "; });
    node.Add<PointerTrigger>().entries = {{PointerEvent::Kind::Down, {{&map, [&](const PointerEvent&) { heard += "trigger "; }}}}};
    node.Add<MyButton>().onLongClick.Add(&map, [&] { heard += "long "; });
    TestGame::Tap("Map/Viewport/Content/House");  // a map that heard it would hide the house's buttons before the click
    // A second passes so that a long press, if the map had wrongly begun one, would have been
    // heard.
    Advance(1);
    EXPECT_EQ(heard, "house ");
    house.SetActive(false);
    Advance(0.6);
    TestGame::Tap("Map");
    // The order is fixed: the map's own handlers around the trigger's entry. A short tap gives no
    // long press.
    EXPECT_EQ(heard, "house down trigger up ");
}

TEST_F(PagesTest, MarksShowWhereThereIsMore) {
    for (const bool sideways : {true, false}) {
        GameObject& node = GameObject::Create("Marked", &TestGame::Need("Page"));
        GameObject& content = GameObject::Create("Content", &GameObject::Create("Viewport", &node));
        // Larger than its viewport both ways, so there is something to scroll whichever axis is
        // on.
        content.SetSize({300, 300});
        for (const char* side : {"L", "R", "T", "B"}) GameObject::Create(side, &node);
        ScrollView& scroll = node.Add<ScrollView>();
        scroll.horizontal = sideways;
        scroll.vertical = !sideways;
        const char *before = sideways ? "L" : "T", *behind = sideways ? "R" : "B";
        const auto marks = [&] { return std::string(node.Need(before).ActiveSelf() ? "<" : "") + (node.Need(behind).ActiveSelf() ? ">" : ""); };
        // With `false` the marks follow the position at once, before any scrolling: at the start
        // there is more behind and nothing before.
        ScrollRectUtils::SetRectLayout(scroll, false);
        EXPECT_EQ(marks(), ">");
        scroll.SetProgress(0.5f);
        EXPECT_EQ(marks(), "<>");
        scroll.SetProgress(1);
        EXPECT_EQ(marks(), "<");
        ScrollRectUtils::SetRectLayout(scroll, true);
        // With `true` both marks are off, although the view stands at its end, where the one
        // before was just shown.
        EXPECT_EQ(marks(), "");
        node.DestroyNow();
    }
}
