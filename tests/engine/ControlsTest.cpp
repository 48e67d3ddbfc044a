/*
 * Feeds fingers to the controls of a running game and checks what comes of it: clicks, drags,
 * scrolling, toggles, typed text, layouts and drawing. A test builds its objects with Add or from
 * the markup of a page, hands touches to Pointer, directly or through Tap, Drag and Steps, and
 * lets time pass with Advance. Touches fed without an Advance between them fall into the same
 * moment, and several tests depend on that. Listeners mostly write into a string or a counter, so
 * that the number and order of calls can be compared.
 */
#include "engine/Controls.h"

#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Layout.h"
#include "engine/Template.h"
#include "support/TestGame.h"
#include "ui/widgets/MyButton.h"

// Add puts objects onto the top canvas, a later one in front of an earlier one, and Drag plays a
// whole gesture of one finger. Places are in world units around the middle of the screen.
class ControlsTest : public TestGame {
protected:
    GameObject& Add(const std::string& name, Vec2 place, Vec2 size) {
        GameObject& object = GameObject::Create(name, &TestGame::Need("TopCanvas"));
        object.SetLocalPosition(place);
        object.SetSize(size);
        object.Add<Image>();
        return object;
    }
    // From (0, 0) to (200, 0) the finger passes 40, 80, 120, 160 and 200. No time passes until it
    // is up; the Advance at the end lets the controls react.
    void Drag(Vec2 from, Vec2 to) {
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld(from));
        for (int i = 1; i <= 5; ++i) Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld(from + (to - from) * (static_cast<float>(i) / 5)));
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld(to));
        Advance(0.05);
    }
};

TEST_F(ControlsTest, OnlyTheFrontOneIsClickedAndOnlyWhileUsable) {
    int back = 0, front = 0;
    Button& below = Add("Below", {0, 0}, {100, 100}).Add<Button>();
    // Above spans -30 to 70 and so covers the middle of Below at 0, which is where a tap on Below
    // aims.
    Button& above = Add("Above", {20, 0}, {100, 100}).Add<Button>();
    below.OnClick(&below, [&] { ++back; });
    above.OnClick(&above, [&] { ++front; });
    Tap("Above");
    EXPECT_EQ(front, 1);
    above.Object().GetOrAdd<CanvasGroup>().interactable = false;  // still in the way
    Tap("Above");
    EXPECT_FALSE(Steps::Run("tap Below"));
    // Now touches go through Above, so Below gets its tap although it still lies behind.
    above.Object().GetOrAdd<CanvasGroup>().blocksRays = false;
    Tap("Below");
    EXPECT_EQ(front, 1);
    EXPECT_EQ(back, 1);
}

TEST_F(ControlsTest, AQuestionIsAnsweredWhileTheGameStandsStill) {
    int behind = 0;
    Button& below = Add("Below", {-105, -116}, {100, 100}).Add<Button>();
    below.OnClick(&below, [&] { ++behind; });
    Tap("Below");                                   // no time passes from here on
    for (const bool answer : {true, false}) {
        // Both halves of the tap are fed before the question is asked, so Ask has to find them
        // waiting. Yes is at -105 and no at 105. The button behind lies right under yes and must
        // not hear that tap.
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) Pointer::Feed(0, kind, Screen::FromWorld({answer ? -105.0f : 105.0f, -116}));
        EXPECT_EQ(App::Ask("Common/UnreadableSave"), answer);
    }
    EXPECT_EQ(behind, 1);
    Advance(1);
    Tap("Below");
    EXPECT_EQ(behind, 2);
}

TEST_F(ControlsTest, TheSecondTapOfOneThatLedElsewhereGoesNowhere) {
    GameObject &page = Add("Page", {0, 0}, {300, 300}), &next = Add("Next", {0, 0}, {300, 300});
    std::string heard;
    // The buttons share one place on the screen, and on the page A lies in front of B. The letter
    // is written before the action runs, as the action may destroy the page and the button with
    // it.
    const auto add = [&](GameObject& parent, const char* name, std::function<void()> action) {
        GameObject& object = GameObject::Create(name, &parent);
        object.SetSize({80, 80});
        object.Add<Image>();
        object.Add<Button>().OnClick(&parent, [&heard, name, action = std::move(action)] { heard += name, action(); });
    };
    next.SetActive(false);
    add(next, "C", [] {});
    add(page, "B", [&] { page.DestroyNow(); });
    add(page, "A", [&] { Need("Page/A").SetActive(false); });
    // A hides itself and leaves B under the finger; the tap on B counts without a wait.
    Tap("Page/A");
    Tap("Page/B");                                // one coin after the other, as fast as one can
    Advance(0.8);                                 // an answer has to come first
    next.SetActive(true);
    // 0.3 seconds after Next has come its button is still deaf, and after 0.3 more it hears. Once
    // it has heard one tap, the next may follow at once.
    Advance(0.3);
    Tap("Next/C");
    EXPECT_EQ(heard, "AB") << "it has only just come";
    Advance(0.3);
    Tap("Next/C");
    Tap("Next/C");
    EXPECT_EQ(heard, "ABCC");
    Pointer::Renewed(next);                       // the same button, with another meaning
    Tap("Next/C");
    EXPECT_EQ(heard, "ABCC");
    Advance(0.5);
    Tap("Next/C");
    EXPECT_EQ(heard, "ABCCC");
    GameObject& last = Add("Last", {0, 0}, {80, 80});
    last.SetActive(false);
    // The owner is the same as in add, so this replaces the listener that wrote C. From here on
    // the string changes just if D, which lies in front at the same place, hears a tap that wasn't
    // meant for it.
    next.Need<Button>("C").OnClick(&next, [&last] { last.SetActive(true); });
    last.Add<Button>().OnClick(&last, [&heard] { heard += "D"; });
    const auto tap = [] {
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) Pointer::Feed(0, kind, Screen::FromWorld({0, 0}));
    };
    tap();
    tap();
    Advance(0.1);
    EXPECT_EQ(heard, "ABCCC") << "both taps in one slow frame";
    last.SetActive(false);
    Advance(1);
    // The second tap is made 0.02 seconds after the first but handled in a frame of 0.7 seconds,
    // which is longer than the wait that suffices above. It must still be dropped: what counts is
    // when the finger came, not how long the frame took.
    tap();
    App::Frame(0.02);
    tap();
    App::Frame(0.7);
    EXPECT_EQ(heard, "ABCCC") << "the second while the first picture of it was drawn";
}

TEST_F(ControlsTest, AClickMayDestroyItsOwnButtonAndReplaceItsListener) {
    Button& button = Add("Once", {0, 0}, {100, 100}).Add<Button>();
    int clicks = 0;
    // The listener holds its own copy of this string and reads it last, after it has been replaced
    // and its button destroyed. So the running listener has to outlive both; the 100 is the length
    // of the string.
    std::string captured(100, 'x');
    button.OnClick(&button, [&, captured] {
        button.OnClick(&button, [] {});
        button.Object().DestroyNow();
        clicks += static_cast<int>(captured.size());
    });
    Tap("Once");
    EXPECT_EQ(clicks, 100);
    EXPECT_FALSE(Shown("Once"));
}

TEST_F(ControlsTest, ADragThatLeavesTheButtonIsNoClick) {
    int clicks = 0;
    Button& button = Add("B", {0, 0}, {100, 100}).Add<Button>();
    button.OnClick(&button, [&] { ++clicks; });
    // The button ends at 50, so this finger is let go outside it. The 3 units of the second drag
    // are a slip and still a click.
    Drag({0, 0}, {200, 0});
    EXPECT_EQ(clicks, 0);
    Drag({0, 0}, {3, 0});
    EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, AListScrollsWithinItsBoundsAndTakesTheDragFromItsButtons) {
    GameObject& list = Add("List", {0, 0}, {200, 200});
    GameObject& viewport = GameObject::Create("Viewport", &list);
    viewport.SetSize({200, 200});
    viewport.Add<Clip>();
    GameObject& content = GameObject::Create("Content", &viewport);
    content.SetSize({200, 600});
    // Nothing here tells the view its viewport and content; they are made beforehand under the
    // names Viewport and Content.
    ScrollView& scroll = list.Add<ScrollView>();
    // Without inertia the list rests where the finger leaves it, so the figures below can be
    // exact.
    scroll.inertia = false;
    GameObject& row = GameObject::Create("Row", &content);
    row.SetSize({200, 600});
    row.Add<Image>();
    int clicks = 0;
    Button& button = row.Add<Button>();
    button.OnClick(&button, [&] { ++clicks; });
    scroll.SetNormalized({0, 1});
    EXPECT_NEAR(scroll.Normalized().y, 1, 0.001);
    // 600 of content in a window of 200 leaves 400 to scroll. Moving up by 100 takes 100 / 400 =
    // 0.25 off the 1 that stands for the top.
    Drag({0, -50}, {0, 50});
    EXPECT_NEAR(scroll.Normalized().y, 0.75, 0.001);
    // Pulling down far past the top ends at 1 again. Neither drag may click the button, though
    // both begin on it.
    Drag({0, 90}, {0, -5000});
    EXPECT_NEAR(scroll.Normalized().y, 1, 0.001);
    EXPECT_EQ(clicks, 0);
    Tap("List");
    EXPECT_EQ(clicks, 1);
    GameObject& veil = Add("Veil", {0, 0}, {1000, 500});
    veil.Add<Button>().OnClick(&veil, [&veil] { veil.Destroy(); });
    // The veil has only just come, so its button gets this wait before the tap. Between the tap on
    // the veil and the one on the list there is none on purpose.
    Advance(0.5);
    Tap("Veil");
    Tap("List");
    EXPECT_EQ(clicks, 1) << "a second tap";
    Drag({0, -50}, {0, 50});
    EXPECT_NEAR(scroll.Normalized().y, 0.75, 0.001) << "but the list can be moved at once";
    EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, ADragThatARowCantFollowMovesItsPage) {
    // Gives a list its viewport, content and view, and returns the content so that a second list
    // can be put inside.
    const auto fill = [](GameObject& list, Vec2 size, Vec2 content) -> GameObject& {
        GameObject& viewport = GameObject::Create("Viewport", &list);
        viewport.SetSize(size);
        GameObject& inside = GameObject::Create("Content", &viewport);
        inside.SetSize(content);
        ScrollView& scroll = list.Add<ScrollView>();
        scroll.inertia = false;
        scroll.SetProgress(0);
        return inside;
    };
    // The page scrolls upright through 600 - 200 = 400, and the row inside it sideways through 500
    // - 200 = 300.
    GameObject& page = Add("Page", {0, 0}, {200, 200});
    GameObject& row = GameObject::Create("Row", &fill(page, {200, 200}, {200, 600}));
    row.SetSize({200, 600});
    row.Add<Image>();
    fill(row, {200, 600}, {500, 600});
    auto &upright = page.Need<ScrollView>(), &across = row.Need<ScrollView>();
    across.horizontal = true;
    across.vertical = false;
    // Set again, since fill set the start while the view wasn't yet turned sideways.
    across.SetProgress(0);
    // 100 up and 10 aside: the page takes it although the finger is on the row, and 100 / 400 is
    // 0.25. The second drag is mostly sideways and goes to the row alone, 100 / 300.
    Drag({0, -50}, {10, 50});
    EXPECT_NEAR(upright.Progress(), 0.25, 0.001);
    EXPECT_EQ(across.Progress(), 0);
    Drag({50, 0}, {-50, 10});
    EXPECT_NEAR(upright.Progress(), 0.25, 0.001);
    EXPECT_NEAR(across.Progress(), 1.0 / 3, 0.001);
}

// Two millimetres are a tap everywhere. This is a finger that slips a little further: 16 pixels here.
TEST_F(ControlsTest, APressThatSlipsWhereItsListCantFollowIsATap) {
    GameObject& page = OpenPage(R"(<Scroll name="List" size="200 200"><Node name="Content" anchor="top wide" size="0 900">
        <Button name="Row" anchor="fill" plain="yes"/></Node></Scroll>)");
    GameObject &row = TestGame::Need("Row"), &content = TestGame::Need("List/Viewport/Content");
    int clicks = 0;
    row.Need<Button>().OnClick(&row, [&] { ++clicks; });
    // The listener sits on the page but belongs to the row. Hearing drags there must not cost the
    // row its tap.
    MyEventTrigger::AddTriggersListener(page, PointerEvent::Kind::BeginDrag, &row, [](const PointerEvent&) {});  // as lists of pages have it
    // Sets the height of the content, goes back to the start, waits a second and makes one press
    // that slips. The counter is cleared just before the press, so the result is the number of
    // clicks of this press alone.
    const auto presses = [&](float height, Vec2 slip) {
        content.SetSize({200, height});
        page.Need<ScrollView>().SetProgress(0);
        Advance(1);
        Steps::hand.slips = slip;
        clicks = 0;
        Steps::Press({0, 0});
        return clicks;
    };
    // A content of 200 just fills its window and leaves nothing to scroll, so 16 upwards is a
    // slip. 60 is too far for a tap even though no list moves.
    EXPECT_EQ(presses(200, {0, 16}), 1) << "all is in view";
    EXPECT_EQ(presses(200, {0, 60}), 0) << "it was to scroll";
    // A content of 900 leaves 700 to scroll upright. 16 sideways stays a tap, but 20 upwards is
    // taken for scrolling even beside 30 sideways, and so is 16 straight up.
    EXPECT_EQ(presses(900, {16, 2}), 1) << "it doesn't scroll that way";
    EXPECT_EQ(presses(900, {60, 2}), 0);
    EXPECT_EQ(presses(900, {30, 20}), 0) << "a thumb scrolls askew";
    EXPECT_EQ(presses(900, {0, 16}), 0) << "it has scrolled";
}

TEST_F(ControlsTest, WhatCanBeTappedAndDraggedHearsEachFingerOut) {
    GameObject& card = Add("Card", {0, 0}, {200, 200});
    std::string heard;
    for (const auto& [kind, name] : {std::pair{PointerEvent::Kind::Click, "click "}, {PointerEvent::Kind::BeginDrag, "begin "}, {PointerEvent::Kind::EndDrag, "end "}})
        MyEventTrigger::AddTriggersListener(card, kind, &card, [&heard, name = name](const PointerEvent&) { heard += name; });
    const auto feed = [this](PointerEvent::Kind kind, Vec2 place) {
        Pointer::Feed(0, kind, Screen::FromWorld(place));
        Advance(0.05);
    };
    // 16 is far enough for a drag to begin and near enough for a tap, so both are told, with the
    // click before the end.
    Steps::hand.slips = {16, 0};
    Steps::Press({0, 0});
    EXPECT_EQ(std::exchange(heard, ""), "begin click end ") << "it has only slipped";
    feed(PointerEvent::Kind::Down, {0, 0});
    feed(PointerEvent::Kind::Drag, {50, 0});
    // The finger ends where it began but was 50 away in between. The farthest point decides, not
    // the last one.
    feed(PointerEvent::Kind::Drag, {0, 0});
    feed(PointerEvent::Kind::Up, {0, 0});
    EXPECT_EQ(std::exchange(heard, ""), "begin end ") << "there and back is no tap";
    feed(PointerEvent::Kind::Down, {0, 0});
    feed(PointerEvent::Kind::Drag, {50, 0});       // a call comes in: nobody tells that the finger has gone
    // A second Down without an Up closes the old gesture with an end and no click, and begins a
    // new one that can click.
    feed(PointerEvent::Kind::Down, {0, 0});
    feed(PointerEvent::Kind::Up, {0, 0});
    EXPECT_EQ(heard, "begin end click ");
}

TEST_F(ControlsTest, WhoStaysHasTappedAlsoWhatGivesWayOrRunsOn) {
    // The runner lies in front of the middle of the ground, so a click that falls through to the
    // ground is written down as well.
    GameObject &ground = Add("Ground", {0, 0}, {600, 400}), &runner = Add("Runner", {0, 0}, {60, 60});
    std::string heard;
    ground.Add<Button>().OnClick(&ground, [&] { heard += "ground "; });
    runner.Add<Button>().OnClick(&runner, [&] { heard += "runner "; });
    // Puts the runner back, presses in the middle, lets meanwhile change the scene while the
    // finger is down, and lets go at the same place. Returns what was heard and empties the string
    // for the next case.
    const auto press = [&](const std::function<void()>& meanwhile) {
        Advance(1);
        runner.SetActive(true);
        runner.SetLocalPosition({0, 0});
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld({0, 0}));
        Advance(0.2);
        meanwhile();
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld({0, 0}));
        Advance(0.1);
        return std::exchange(heard, "");
    };
    // The runner now spans 70 to 130 and the finger at 0 is over the ground, but the press began
    // on the runner and the click stays with it. In the second case a new button comes under the
    // finger as well and takes nothing away.
    EXPECT_EQ(press([&] { runner.SetLocalPosition({100, 0}); }), "runner ");
    EXPECT_EQ(press([&] { runner.SetLocalPosition({100, 0}), Add("Other", {0, 0}, {60, 60}).Add<Button>(); }), "runner ") << "another one runs behind it";
    EXPECT_EQ(press([&] { runner.SetActive(false); }), "");
    EXPECT_EQ(press([&] { Add("Veil", {0, 0}, {900, 500}).Add<Button>(); }), "") << "a question has come between";
}

TEST_F(ControlsTest, ADragGoesRoundACornerAlsoWithinOneFrame) {
    GameObject& card = Add("Card", {0, 0}, {200, 200});
    Vec2 highest;
    MyEventTrigger::AddTriggersListener(card, PointerEvent::Kind::Drag, &card, [&](const PointerEvent& event) {
        if (event.world.y > highest.y) highest = event.world;
    });
    // The finger goes up to (0, 100) and then down aside to (100, 40), in forty moves before time
    // passes. If just the last move of a frame were told, the highest point would be (100, 40),
    // some 117 from the corner; the 12 leaves room for a few moves being merged.
    Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld({0, 0}));
    for (int i = 1; i <= 20; ++i) Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld({0, static_cast<float>(i) * 5}));
    for (int i = 1; i <= 20; ++i) Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld({static_cast<float>(i) * 5, 100 - static_cast<float>(i) * 3}));
    Advance(0.05);
    EXPECT_LT((highest - Vec2{0, 100}).Length(), 12);
}

TEST_F(ControlsTest, AListStaysWhereAFingerRestedBeforeItLetGo) {
    GameObject& list = Add("List", {0, 0}, {200, 200});
    GameObject& viewport = GameObject::Create("Viewport", &list);
    viewport.SetSize({200, 200});
    GameObject::Create("Content", &viewport).SetSize({200, 2000});
    ScrollView& scroll = list.Add<ScrollView>();
    scroll.SetNormalized({0, 1});
    Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld({0, -50}));
    Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld({0, 50}));
    // The finger rests for a second while it is still down. The speed of the drag must be
    // forgotten by the time it lets go, although inertia is left on here.
    Advance(1);
    const float rested = scroll.Normalized().y;
    Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld({0, 50}));
    Advance(1);
    // Shows that the drag has moved the list; one that stood still throughout would pass the next
    // check too.
    EXPECT_LT(rested, 1);
    EXPECT_NEAR(scroll.Normalized().y, rested, 0.001);
}

TEST_F(ControlsTest, AListFliesAsFarWhateverItsScreenTellsOfAFinger) {
    GameObject& list = Add("List", {0, 0}, {200, 200});
    GameObject& viewport = GameObject::Create("Viewport", &list);
    viewport.SetSize({200, 200});
    GameObject::Create("Content", &viewport).SetSize({200, 9000});
    ScrollView& scroll = list.Add<ScrollView>();
    // Moves a finger by 160 in ten frames, 960 units a second, whether a frame brings one event of
    // 16 units or four of 4. The result is the way of the list in units: 9000 - 200 = 8800 is all
    // there is to scroll.
    const auto fling = [&](int eventsAFrame) {
        scroll.SetProgress(0);
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld({0, -80}));
        for (int i = 1; i <= 10 * eventsAFrame; ++i) {
            Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld({0, -80 + 16 * static_cast<float>(i) / static_cast<float>(eventsAFrame)}));
            if (i % eventsAFrame == 0) Advance(1.0 / 60);
        }
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld({0, 80}));
        Advance(3);
        return scroll.Progress() * 8800;
    };
    const float once = fling(1);
    // The drag itself makes up 160 of this, so the list must have flown on for 140 at least.
    EXPECT_GT(once, 300);
    EXPECT_NEAR(fling(4), once, 5);
}

TEST_F(ControlsTest, AFingerThatStopsAListTapsNothing) {
    GameObject& list = OpenPage(R"(<Scroll name="List" size="200 200"><Node name="Content" anchor="top wide" size="0 9000">
        <Button name="Row" anchor="fill" plain="yes"/><Scroll name="Inner" anchor="fill" active="no"><With component="Image"/></Scroll></Node></Scroll>)");
    ScrollView& scroll = list.Need<ScrollView>();
    GameObject &row = TestGame::Need("Row"), &inner = TestGame::Need("List/Viewport/Content").Need("Inner");
    int clicks = 0;
    row.Need<Button>().OnClick(&row, [&clicks] { ++clicks; });
    // Flicks the list from a given progress, waits, then presses and counts the clicks. The check
    // inside applies to each call: after the press the list must not move on.
    const auto flickAndTap = [&](float from, double later) {
        scroll.SetProgress(from);
        Drag({0, -80}, {0, 80});
        Advance(later);
        clicks = 0;
        Steps::Press({0, 0});
        const float stopped = scroll.Progress();
        Advance(1);
        EXPECT_EQ(scroll.Progress(), stopped);
        return clicks;
    };
    // After 0.1 seconds the list is still flying, so the press catches it and the row isn't
    // clicked.
    EXPECT_EQ(flickAndTap(0, 0.1), 0);
    EXPECT_EQ(flickAndTap(0, 2.5), 1) << "it stands";
    // From progress 1 the flick has nowhere to go, so even a press soon after it is a plain tap.
    EXPECT_EQ(flickAndTap(1, 0.1), 1) << "it stands at its end";
    // Now a list within the list covers the button and gets the press. The outer one must stop all
    // the same, which the check in flickAndTap sees; the clicks don't matter here.
    inner.SetActive(true);
    flickAndTap(0, 0.1);
}

TEST_F(ControlsTest, OneToggleOfAGroupIsOn) {
    GameObject& group = Add("Group", {0, 0}, {300, 100});
    ToggleGroup& together = group.Add<ToggleGroup>();
    std::vector<Toggle*> toggles;
    std::string heard;
    for (int i = 0; i < 3; ++i) {
        GameObject& object = GameObject::Create("T" + std::to_string(i), &group);
        object.SetLocalPosition({static_cast<float>(i) * 100 - 100, 0});
        object.SetSize({90, 90});
        object.Add<Image>();
        toggles.push_back(&object.Add<Toggle>());
        toggles.back()->group = &together;
        toggles.back()->onChange.Add(&group, [&heard, i](bool on) { heard += std::to_string(i) + (on ? "+" : "-"); });
    }
    // Turned on without a call of onChange, so no 0+ is heard. The tap on T2 then tells that 0 is
    // off before it tells that 2 is on.
    toggles[0]->SetSilently(true);
    Tap("T2");
    Tap("T2");  // the last one on stays on
    EXPECT_EQ(heard, "0-2+");
    EXPECT_TRUE(toggles[2]->IsOn());
}

TEST_F(ControlsTest, ASmallButtonIsReachedFromBesideItButNeverThroughAnother) {
    Add("Board", {0, 0}, {400, 300});
    const auto button = [&](const char* name, Vec2 place, Vec2 size) {
        return &Add(name, place, size).Add<Button>().Object();
    };
    const GameObject* ground = button("Card", {0, 0}, {300, 200});  // a card that is a button itself
    const GameObject* low = button("Low", {0, 0}, {100, 26});
    const GameObject* next = button("Next", {0, 28}, {100, 26});
    // Low reaches from -13 to 13 and Next from 15 to 41. A finger 8 below Low still means it, one
    // 10 below means the card. At 16 the finger is 3 from Low but inside Next, so Next wins, and
    // at 48 it is 7 above Next. At 60 it is 10 beside Low, too far again.
    const struct {
        Vec2 finger;
        const GameObject* means;
    } cases[] = {{{0, 0}, low}, {{0, -21}, low}, {{0, -23}, ground}, {{0, 16}, next}, {{0, 48}, next}, {{60, 0}, ground}};
    for (const auto& one : cases) EXPECT_EQ(Pointer::ObjectUnder(one.finger), one.means) << one.finger.x << " " << one.finger.y;
}

TEST_F(ControlsTest, WhatAClipCutsOffIsNotHitUntilTheClipIsDisabled) {
    // The window ends at 50 and its child sits at 100, outside it.
    Clip& clip = Add("Window", {0, 0}, {100, 100}).Add<Clip>();
    GameObject& beyond = GameObject::Create("Beyond", &clip.Object());
    beyond.SetLocalPosition({100, 0});
    beyond.Add<Image>();
    EXPECT_NE(Pointer::ObjectUnder({100, 0}), &beyond);
    clip.SetEnabled(false);
    EXPECT_EQ(Pointer::ObjectUnder({100, 0}), &beyond);
}

TEST_F(ControlsTest, ASecondFingerCountsOnlyWithMultiTouchAndAlwaysGetsItsEnd) {
    GameObject& object = Add("Pad", {0, 0}, {100, 100});
    PointerTrigger& pad = object.Add<PointerTrigger>();
    std::string heard;
    const auto hear = [&](PointerEvent::Kind kind, char letter) {
        pad.entries.push_back({kind, {{Owner(&object), [&heard, letter](const PointerEvent&) { heard += letter; }}}});
    };
    hear(PointerEvent::Kind::Down, 'd');
    hear(PointerEvent::Kind::Up, 'u');
    const auto feed = [&](PointerEvent::Kind kind) {
        Pointer::Feed(1, kind, Screen::FromWorld({0, 0}));
        Advance(0.05);
    };
    feed(PointerEvent::Kind::Down);
    feed(PointerEvent::Kind::Up);
    EXPECT_EQ(heard, "");
    Pointer::SetMultiTouch(true);
    feed(PointerEvent::Kind::Down);
    // Switched off while the finger is down. Its Up must still come through, or the pad would stay
    // pressed.
    Pointer::SetMultiTouch(false);
    feed(PointerEvent::Kind::Up);
    EXPECT_EQ(heard, "du");
}

TEST_F(ControlsTest, AnInputTakesWhatFitsIt) {
    GameObject& object = Add("Input", {0, 0}, {200, 50});
    InputField& input = object.Add<InputField>();
    // The limit counts characters and not bytes: the control character is dropped, and of the five
    // others four stay, though each takes three bytes in UTF-8.
    input.limit = 4;
    std::string submitted;
    input.onSubmit.Add(&object, [&](const std::string& text) { submitted = text; });
    Tap("Input");
    ASSERT_EQ(InputField::Focused(), &input);
    input.Type("猫咪\x01旅馆客");
    EXPECT_EQ(input.GetText(), "猫咪旅馆");
    input.Erase();
    // A press in the corner of the screen, outside the field, submits what is in it. This place is
    // in pixels, not world units.
    Pointer::Feed(0, PointerEvent::Kind::Down, {1, 1});
    Advance(0.05);
    EXPECT_EQ(submitted, "猫咪旅");
    // The heart is followed by a variation selector, which has no picture of its own, so one Erase
    // has to take both.
    input.SetText("猫❤\uFE0F");
    input.Erase();
    EXPECT_EQ(input.GetText(), "猫") << "what isn't seen goes with it";
    input.kind = InputField::Kind::Digits;
    // The filter holds for text that is set by code, not just for what is typed.
    input.SetText("12a<b>3");
    EXPECT_EQ(input.GetText(), "123");
}

TEST_F(ControlsTest, ALongTextStaysInItsFieldAndShowsItsEnd) {
    for (const char* kind : {"0", "3"}) {
        // Red words on a blue ground, so the red channel alone tells text from what is behind it.
        GameObject& page = OpenPage("<Image anchor='fill' plain='yes' color='#0000ff'><Input name='Field' anchor='center' size='200 60' words='Words' kind='" + std::string(kind) +
                                    "'><Text name='Words' anchor='fill' align='left top' color='#ff0000'/></Input></Image>");
        const auto red = [](Rect units) {            // around the middle of the screen
            const Vec2 corner = Screen::FromWorld({units.x, units.y}), end = Screen::FromWorld({units.Right(), units.Top()});
            const Bitmap part = Cut(App::Screenshot(), {corner.x, corner.y, end.x - corner.x, end.y - corner.y});
            int count = 0;
            for (std::size_t i = 0; i < part.rgba.size(); i += 4) count += part.rgba[i] > 100;
            return count;
        };
        // The text begins with 200 blanks, so red inside the field means that its end is in view.
        page.Need<InputField>("Field").SetText(std::string(200, ' ') + "喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵喵");
        Advance(0.1);
        EXPECT_GT(red({-100, -30, 200, 60}), 100) << kind;
        // The second rectangle is nearly the whole screen. Equal counts mean that no text is drawn
        // outside the field.
        EXPECT_EQ(red({-100, -30, 200, 60}), red({-500, -280, 1000, 560})) << kind;
        // The page has to go before the next kind is tried, or its words could be counted too.
        page.DestroyNow();
    }
}

TEST_F(ControlsTest, AnInputFilledBeforeItIsSeenKeepsItsAlignment) {
    GameObject& page = OpenPage("<Node anchor='fill'><Node name='Form' active='no'><Input name='Field' size='200 60' words='Words'><Text name='Words' anchor='fill' align='left'/></Input></Node></Node>");
    // The text is set while Form is inactive and the field hasn't been seen. Typing once it is
    // shown must leave the alignment that the markup gave.
    page.Need<InputField>("Form/Field").SetSilently("");
    page.Need("Form").SetActive(true);
    page.Need<InputField>("Form/Field").Type("喵");
    EXPECT_EQ(page.Need<Text>("Form/Field/Words").align, "left");
}

TEST_F(ControlsTest, ALayoutIsTrueRightAfterAChange) {
    GameObject& column = GameObject::Create("Column");
    column.SetSize({100, 10});
    LineLayout& layout = column.Add<LineLayout>();
    layout.vertical = true;
    layout.spacing = 5;
    column.Add<ContentFit>();
    for (int i = 0; i < 3; ++i) GameObject::Create(std::to_string(i), &column).SetSize({50, 20});
    // No Advance comes before these checks, so sizes and places have to be right as soon as they
    // are read. 3 * 20 + 2 * 5 = 70, and the first child, at the top, has its middle at 35 - 10 =
    // 25.
    EXPECT_EQ(column.Size().y, 70);
    EXPECT_EQ(column.Need("0").LocalPosition().y, 25);
    column.Need("1").SetActive(false);
    // A hidden child takes neither room nor spacing: 2 * 20 + 5 = 45, then 20 + 60 + 5 = 85 once
    // the last one has grown.
    EXPECT_EQ(column.Size().y, 45);
    column.Need("2").SetSize({50, 60});
    EXPECT_EQ(column.Size().y, 85);
}

TEST_F(ControlsTest, AllOfAControlCanBeTouchedAndASliderTellsWhenItIsLetGo) {
    GameObject& page = OpenPage(R"(<Node anchor="fill">
        <Toggle name="Toggle" anchor="center" at="0 100" size="300 44"><Image anchor="left" size="40 40" plain="yes"/><Text anchor="fill" text="同意"/></Toggle>
        <Slider name="Slider" anchor="center" size="200 44"/>
        <Clip name="Clip" anchor="center" at="0 -150" size="50 50"><Button name="Lifted" at="100 0" size="60 60" plain="yes"><With component="Canvas" order="1"/></Button></Clip>
        </Node>)");
    // This lands on the words, well to the right of the box of 40 at the left edge.
    Tap("Toggle 100 0");
    EXPECT_TRUE(page.Need<Toggle>("Toggle").IsOn());
    std::string heard;
    Slider& slider = page.Need<Slider>("Slider");
    slider.onChange.Add(&slider, [&](float) { heard += "."; });
    slider.onRelease.Add(&slider, [&](float value) { heard += std::to_string(std::lround(value * 10)); });
    // The slider runs from -100 to 100, so 60 is (60 + 100) / 200 = 0.8, written as 8. The moves
    // come before time passes and are told as a single change, the point in front of the 8.
    Drag({-100, 0}, {60, 0});
    Advance(0.1);
    EXPECT_EQ(heard, ".8");
    // Lifted lies outside its clip, which ends 25 from its middle, but having a canvas of its own
    // it isn't cut off and can be hit.
    Tap("Lifted");
}

TEST_F(ControlsTest, AListAtItsEndStaysThereWhenItsWindowGrows) {
    GameObject& page = OpenPage("<Scroll name='List' size='200 200'><Node name='Content' anchor='top wide' size='0 900'/></Scroll>");
    auto& scroll = page.Need<ScrollView>();
    Advance(0.05);
    scroll.SetProgress(1);
    // The way to scroll shrinks from 700 to 400. Left at 700, the content would end 300 above the
    // bottom of the window.
    page.SetSize({200, 500});
    Advance(0.05);
    // A bottom edge is the position less the pivot's share of the height, so the two can be
    // compared even if their pivots differ.
    const GameObject &content = *scroll.content, &window = *scroll.viewport;
    EXPECT_EQ(content.WorldPosition().y - content.Pivot().y * 900, window.WorldPosition().y - window.Pivot().y * 500) << "nothing bare below it";
}

TEST_F(ControlsTest, ARowThatListensLetsItsListScrollAndIsNoLongerPressed) {
    GameObject& page = OpenPage(R"(<Scroll name="List" size="200 200"><Node name="Content" anchor="top wide" size="0 900">
        <Button name="Row" anchor="fill" plain="yes"/></Node></Scroll>)");
    GameObject& row = TestGame::Need("Row");
    std::string heard;
    MyButton& button = row.Need<MyButton>();
    button.onLongClick.Add(&row, [&] { heard += "long "; });
    button.OnClick(&row, [&] { heard += "click "; });
    for (const auto& [kind, name] : {std::pair{PointerEvent::Kind::Up, "up "}, std::pair{PointerEvent::Kind::Drag, "drag "}})
        MyEventTrigger::AddTriggersListener(row, kind, &row, [&heard, name = name](const PointerEvent&) { heard += name; });
    // The row has listened for drags and no longer does. So none is heard, and the list is free to
    // scroll.
    MyEventTrigger::RemoveTriggerListener(row, PointerEvent::Kind::Drag, &row);
    page.Need<ScrollView>().SetProgress(0);
    Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld({0, 0}));
    Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld({0, 50}));
    // The finger stays down for a second after the list has moved. That has ended the press, so
    // neither a long click nor a click follows, while the plain Up listener still hears the finger
    // go.
    Advance(1);
    Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld({0, 50}));
    Advance(0.1);
    EXPECT_EQ(heard, "up ");
    EXPECT_GT(page.Need<ScrollView>().Progress(), 0);
}

TEST_F(ControlsTest, AClockFillsClockwiseAndAButtonThatCantBeUsedIsHalfTransparent) {
    OpenPage(R"(<Image anchor="fill" plain="yes" color="#000000">
        <Image anchor="center" size="100 100" plain="yes" color="#ffffff" fill="3" fillAmount="0.4"/>
        <Button anchor="center" at="200 0" size="100 100" plain="yes" color="#ffffff" interactable="no"/>
        <RichText anchor="center" at="-200 0" size="100 40" text="&lt;u&gt;    .&lt;/u&gt;" color="#ffffff" font="40"/></Image>)");
    const Bitmap shot = App::Screenshot();
    // Reads the red byte of one pixel, counted from the middle of the picture at (512, 288). On
    // the black ground, white reads as its opacity.
    const auto at = [&](float x, float y) { return static_cast<int>(Cut(shot, {512 + x, 288 + y, 1, 1}).rgba.at(0)); };
    // 0.4 of a turn is 144 degrees, clockwise from the top. (5, 45) is at about 6 degrees and (45,
    // -45) at 135, both filled; (5, -45) at about 174 and (-5, 45) at about 354 are not.
    EXPECT_EQ(at(5, 45), 255);
    EXPECT_EQ(at(45, -45), 255);
    EXPECT_EQ(at(5, -45), 0);
    EXPECT_EQ(at(-5, 45), 0);
    EXPECT_NEAR(at(200, 0), 128, 1);
    int underlined = 0;
    // Goes through one column of 40 pixels under the blanks of the text. At least one bright pixel
    // but fewer than six means a thin line and not a block.
    for (float y = -20; y < 20; ++y) underlined += at(-205, y) > 200;
    EXPECT_GT(underlined, 0);
    EXPECT_LT(underlined, 6);
}
