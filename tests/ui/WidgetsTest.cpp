/*
 * Drives buttons, pooled objects, animations, tab menus and scrolling decorations through a
 * simulated game, where time moves only when a test advances it. Input goes in as pointer events
 * or taps, and callbacks append letters to a string, so one comparison checks both which events
 * came and in what order. Elements hang under the top canvas unless a test names another parent.
 */
#include "engine/Audio.h"
#include "engine/Canvas.h"
#include "engine/Figure.h"
#include "game/hotel/HouseMapMenu.h"
#include "game/hotel/MapScrollItems.h"
#include "support/TestGame.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/BaseTagMenu.h"
#include "ui/widgets/MyButton.h"
#include "ui/widgets/ObjectPool.h"

class WidgetsTest : public TestGame {
protected:
    GameObject& Add(const std::string& name, GameObject* parent = nullptr) {
        GameObject& object = GameObject::Create(name, parent ? parent : &TestGame::Need("TopCanvas"));
        object.Add<Image>();
        return object;
    }
    // Presses at the world origin, so the widget under test has to lie there. The short wait after
    // the release gives the widget time to react before the caller looks.
    void Hold(double seconds) {
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld({0, 0}));
        Advance(seconds);
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld({0, 0}));
        Advance(0.05);
    }
};

TEST_F(WidgetsTest, ALongPressIsNoClickWhereSomebodyListensForIt) {
    MyButton& button = Add("B").Add<MyButton>();
    std::string heard;
    button.OnClick(&button, [&] { heard += "c"; });
    Hold(0.2);
    EXPECT_EQ(Audio::Playing(), std::vector<std::string>{"event:/Common/tapButton"});
    // With no long-press listener yet, a press of a full second still counts as a click. Once one
    // is added, the same press gives L and u and no third c.
    Hold(1);
    EXPECT_EQ(heard, "cc");
    button.onLongClick.Add(&button, [&] { heard += "L"; });
    button.onLongUp.Add(&button, [&] { heard += "u"; });
    Hold(1);
    EXPECT_EQ(heard, "ccLu");
    Advance(0.5);
    EXPECT_EQ(button.Object().LocalScale(), (Vec2{1, 1}));
}

TEST_F(WidgetsTest, AHeldButtonRepeats) {
    HoldableButton& button = Add("H").Add<HoldableButton>();
    std::string heard;
    button.onHoldStart.Add(&button, [&] { heard += "("; });
    button.onHoldFreq.Add(&button, [&] { heard += "."; });
    button.onHoldStop.Add(&button, [&] { heard += ")"; });
    Hold(0.4);
    Hold(2.2);
    // The release has already ended the hold, so stopping again must not add a second closing
    // bracket. The short hold gives a start and a stop with no repeat; the 2.2 second one repeats
    // three times.
    button.Stop();
    EXPECT_EQ(heard, "()(...)");
}

TEST_F(WidgetsTest, PooledObjectsAreUsedAgain) {
    ObjectPool& pool = ObjectPool::Instance();
    // The error has to be announced before the call that causes it. The failed spawn must not tie
    // the name to the wrong path, or the next spawn would fail too.
    ExpectError("CommonLineTip");
    EXPECT_FALSE(pool.SpawnUIObj("/Wrong", "CommonLineTip"));  // the name is still free
    GameObject* first = pool.SpawnUIObj("/Common", "CommonLineTip");
    GameObject* second = pool.SpawnUIObj("/Common", "CommonLineTip");
    EXPECT_NE(first, second);
    pool.Unspawn(first);
    EXPECT_FALSE(first->ActiveSelf());
    EXPECT_EQ(pool.SpawnUIObj("/Common", "CommonLineTip"), first);
    // Both objects are in use here, the first spawned again and the second never returned, so
    // clearing has to reach objects that are out as well.
    pool.ClearAllInSubPool("CommonLineTip");
    Advance(0.02);
    EXPECT_FALSE(Shown("Canvas/CommonLineTip"));
}

TEST_F(WidgetsTest, TheLastAskerHoldsASingleObjectAndGivesItBack) {
    SingleCreater &a = Add("A").Add<SingleCreater>(), &b = Add("B").Add<SingleCreater>(), &c = Add("C").Add<SingleCreater>();
    for (SingleCreater* one : {&c, &a, &b}) one->Spawn("/Common", "CommonLineTip");
    EXPECT_TRUE(Shown("B/CommonLineTip"));
    EXPECT_FALSE(a.IsSpawn());
    c.UnSpawn();  // it does not hold it: nothing to be seen changes
    EXPECT_TRUE(Shown("B/CommonLineTip"));
    // Destroying the holder hands the object on at once, with no time advanced, to the latest
    // asker left.
    b.Object().DestroyNow();
    EXPECT_TRUE(Shown("A/CommonLineTip"));
    EXPECT_TRUE(a.IsSpawn());
}

TEST_F(WidgetsTest, PresetsEndWhereTheyShould) {
    using namespace CommonAnimation;
    // Each row gives the scale at the end and the running time. The callback is checked 0.05
    // seconds either side of that time: for 0.4, not yet called at 0.35 and called exactly once by
    // 0.45.
    const struct {
        const char* name;
        void (*play)(GameObject&, Done);
        Vec2 scale;
        double seconds;
    } presets[] = {
        {"DoShowEx", [](GameObject& o, Done d) { DoShowEx(o, d); }, {1, 1}, 0.4},
        {"DoHideIn", [](GameObject& o, Done d) { DoHideIn(o, d); }, {1, 1}, 0.25},
        {"DoHideScaleY", [](GameObject& o, Done d) { DoHideScaleY(o, d); }, {1, 0}, 0.3},
        {"DoTipExitAni", [](GameObject& o, Done d) { DoTipExitAni(o, d); }, {1, 0}, 0.2},
        {"DoJumpAni", [](GameObject& o, Done d) { DoJumpAni(o, d); }, {1, 1}, 0.4},
        {"DOJumpAndHideAni", [](GameObject& o, Done d) { DOJumpAndHideAni(o, d); }, {0, 0}, 0.47},
        {"DoShow", [](GameObject& o, Done d) { DoShow(o, d); }, {1, 1}, 1},
        {"DoHideShakeWithX", [](GameObject& o, Done d) { DoHideShakeWithX(o, d); }, {1, 0}, 0.4},
    };
    for (const auto& preset : presets) {
        GameObject& element = Add("E");
        int done = 0;
        preset.play(element, {&element, [&] { ++done; }});
        Advance(preset.seconds - 0.05);
        EXPECT_EQ(done, 0) << preset.name;
        Advance(0.1);
        EXPECT_EQ(done, 1) << preset.name;
        EXPECT_NEAR(element.LocalScale().x, preset.scale.x, 0.001) << preset.name;
        EXPECT_NEAR(element.LocalScale().y, preset.scale.y, 0.001) << preset.name;
        preset.play(element, nullptr);  // without a callback, and gone half-way
        element.DestroyNow();
        // No result is compared here: time runs on so that an animation still touching its
        // destroyed element would show itself.
        Advance(0.1);
    }
}

TEST_F(WidgetsTest, ATabMenuShowsOnePageAtATime) {
    class Page : public BaseBoard {
    public:
        std::string heard;
        void DoOnShow() override { heard += "+"; }
        void DoOnHide() override { heard += "-"; }
    };
    struct Tabs : FieldVisitor {  // sets the two parents as a template does
        std::vector<Ref<GameObject>> nodes;
        std::size_t next = 0;
        // Fields are filled in the order the menu visits them, tags and then boards, and every
        // field is taken to be an object reference. A third visit would throw from at().
        void Visit(const char*, void* field, const Kind&) override { *static_cast<Ref<GameObject>*>(field) = nodes.at(next++); }
    } fields;
    GameObject& root = Add("Menu");
    GameObject &tags = Add("Tags", &root), &boards = Add("Boards", &root);
    std::vector<Page*> pages;
    for (int i = 0; i < 2; ++i) {
        GameObject& tag = Add("T" + std::to_string(i), &tags);
        tag.SetLocalPosition({static_cast<float>(i) * 120, 150});
        tag.Add<Button>();
        if (i == 0) {
            GameObject::Create("On", &tag);
            GameObject::Create("Off", &tag);
        } else {
            tag.Add<SkeletonGraphic>().skeleton = Figures::Find("tab");
        }
        pages.push_back(&GameObject::Create("P" + std::to_string(i), &boards).Add<Page>());
    }
    BaseTagMenu& menu = root.Add<BaseTagMenu>();
    fields.nodes = {&tags, &boards};
    menu.Fields(fields);
    menu.InitData();
    menu.DoOnEntering(0);
    SkeletonGraphic& figure = tags.Need<SkeletonGraphic>("T1");
    // Returns a copy of the vertex, so the value kept in low does not change when the figure is
    // redrawn.
    const auto corner = [&] { return figure.Mesh().front().vertices.front(); };
    const Vertex low = corner();
    Tap("Tags/T1");
    // The second tap lands on the tab that is already open and must not show its page again, hence
    // a single + below.
    Tap("Tags/T1");
    EXPECT_EQ(pages[0]->heard, "+-");
    EXPECT_EQ(pages[1]->heard, "+");
    EXPECT_FALSE(Shown("Boards/P0"));
    EXPECT_TRUE(Shown("T0/Off"));
    EXPECT_FALSE(Shown("T0/On"));
    Advance(0.3);
    EXPECT_GT(corner().position.y, low.position.y + 5) << "a tab that is a figure rises";
    EXPECT_NE(corner().uv, low.uv);
    menu.DoOnExiting();
    menu.DoOnEntering(1);
    // Leaving the menu hides the open page, and entering at 1 shows that same page again.
    EXPECT_EQ(pages[1]->heard, "+-+");
}

TEST_F(WidgetsTest, DecorationsOfAMapComeBackAtItsOtherEnd) {
    const GameObject& map = OpenPage(
        "<Node name='Page' anchor='center' size='400 300'><Scroll name='Map' anchor='fill' horizontal='yes' vertical='no'><Node name='Content' anchor='center' size='4000 300'/></Scroll>"
        "<CommonScrollItem name='Cloud' anchor='center' size='100 50' ScrollPad='Map' LeftSelfSizeTransform='5' RightSelfSizeTransform='5' "
        "ScrollItemType='1' rescoures='ui/paw'><With component='Image'/></CommonScrollItem></Node>");
    auto& cloud = map.Need<CommonScrollItem>("Cloud");
    cloud.InitData();
    EXPECT_EQ(cloud.Get<Image>()->sprite, Pictures::Find("ui/paw"));
    GameObject& content = *map.Need<ScrollView>("Map").content;
    const float start = content.LocalPosition().x;
    // The cloud follows the map's distance from its start, even distance covered while scrolling
    // was off. It loops over 1000 units, five of its own widths to either side: -520 becomes 480,
    // and later 400 + 120 = 520 becomes -480.
    const struct {
        bool moves;
        float map, cloud;
    } steps[] = {{false, -300, 0}, {true, -300, -300}, {true, -520, 480}, {true, -600, 400}, {true, -480, -480}};
    for (const auto& step : steps) {
        HouseMapMenu::EnableScrollItemsScroll = step.moves;
        content.SetLocalPosition({start + step.map, content.LocalPosition().y});
        Advance(0.01);
        EXPECT_NEAR(cloud.Object().LocalPosition().x, step.cloud, 0.01) << step.map;
    }
    // The switch is static and outlives this test, so it is put back for the tests that follow.
    // The checks in the loop do not abort on failure, so this line is still reached.
    HouseMapMenu::EnableScrollItemsScroll = false;
}
