/*
 * Opens small pages written as XML, changes a size, a position or a source, and checks that the
 * elements which follow them keep up. Followers are compared with their source by mapping two
 * corners of each rectangle to world space, so different parents and scales do not matter. Some
 * followers react at once, others only in the next frame, which is why many checks come after a
 * short Advance. The later tests check a background against the screen, touches against the
 * picture's shape, and a board against the length of its list.
 */
#include "ui/fitting/SizeFollowers.h"

#include "engine/Canvas.h"
#include "engine/Text.h"
#include "support/TestGame.h"
#include "ui/effects/SpecialGraphics.h"

class SizeFollowersTest : public TestGame {
protected:
    GameObject& Open(const std::string& xml) {
        GameObject& page = OpenPage(xml);
        // One short step lets followers that work per frame settle, so a test never measures the
        // raw sizes from the XML.
        Advance(0.05);
        return page;
    }
    // Maps the lower left and the upper right corner and keeps the signed difference. A mirrored
    // node therefore gives a negative width, and a follower that missed the mirroring would not
    // match. For a rotated node this is the span of its diagonal, not a bounding box.
    static Rect OnScreen(const GameObject& node) {
        const Rect rect = node.GetRect();
        const Vec2 low = node.ToWorld()({rect.x, rect.y}), high = node.ToWorld()({rect.Right(), rect.Top()});
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }
    static void ExpectOver(const GameObject& one, const GameObject& other) {
        const Rect a = OnScreen(one), b = OnScreen(other);
        EXPECT_NEAR(a.x, b.x, 0.01);
        EXPECT_NEAR(a.y, b.y, 0.01);
        EXPECT_NEAR(a.width, b.width, 0.01);
        EXPECT_NEAR(a.height, b.height, 0.01);
    }
};

TEST_F(SizeFollowersTest, ElementsStayOverTheirSource) {
    GameObject& page = Open(R"(<Node anchor="fill">
        <Node name="Far" anchor="center" at="120 30" scale="0.5 0.5"><Node name="Source" pivot="0 1" size="200 80" scale="-2 1" rotation="30"/></Node>
        <Node name="Near" anchor="center" at="-50 0" scale="3 3"><AutoSetMaskImg name="Mask" sourceNode="Far/Source"/></Node>
        <AuthSetObjSizeWithCloneObj name="Copy" sourceNode="Far/Source"/></Node>)");
    GameObject& source = page.Need("Far/Source");
    // The first round checks the layout as opened, the second checks it after the source was
    // resized and both parents were moved.
    for (int round = 0; round < 2; ++round) {
        ExpectOver(page.Need("Near/Mask"), source);
        ExpectOver(page.Need("Copy/Source_Clone"), source);
        source.SetSize({90, 140});
        page.Need("Far").SetLocalPosition({-200, 10});
        page.Need("Near").SetLocalPosition({7, 70});
        Advance(0.05);
    }
    auto& copy = page.Need<AuthSetObjSizeWithCloneObj>("Copy");
    // Both ways of losing the source must remove the clone: setting it to null here, and
    // destroying the source object further down.
    copy.sourceNode = nullptr;
    Advance(0.05);
    EXPECT_EQ(copy.Object().ChildCount(), 0);
    copy.sourceNode = &source;
    Advance(0.05);
    EXPECT_EQ(copy.Object().ChildCount(), 1);
    source.DestroyNow();
    Advance(0.05);
    EXPECT_EQ(copy.Object().ChildCount(), 0);
}

TEST_F(SizeFollowersTest, BoxesGrowOnlyWhenTheyMust) {
    GameObject& page = Open(R"(<Node anchor="fill">
        <Text name="Box" size="200 60" font="20" text="短"><With component="AutoSetContentSize"/></Text>
        <Row name="Row" size="10 50" spacing="0"><With component="AutoSetContentSizeFitter" vertical="0"/>
            <Node size="150 50"/><Node size="150 50"/><Node size="150 50"/><Node size="150 50"/></Row>
        <FitSizeWithObj name="From" size="70 40" fitObj="To"/><Node name="To" size="1 1"/></Node>)");
    Text& text = page.Need<Text>("Box");
    EXPECT_EQ(text.Object().Size(), (Vec2{200, 60}));
    text.SetText("很长很长的一句话，一行放不下，两行也放不下，所以这个框要自己长高一些，直到每一个字都看得见。");
    EXPECT_GT(text.Object().Size().y, 75);
    EXPECT_FALSE(text.Spills());
    text.SetText("短");
    // The size from the XML acts as a minimum: the box grows for the long text and falls back to
    // exactly 200 by 60.
    EXPECT_EQ(text.Object().Size(), (Vec2{200, 60}));

    EXPECT_NEAR(page.Need("Row").Size().x, 423.85, 0.01);
    GameObject::Create("Fifth", &page.Need("Row")).SetSize({150, 50});
    // Five children of 150 without spacing need 5 × 150 = 750, and the row has that width at once,
    // without an Advance.
    EXPECT_NEAR(page.Need("Row").Size().x, 750, 0.01);

    // The size goes from the element that carries the component to its fitObj, so "To" loses its
    // own 1 by 1.
    EXPECT_EQ(page.Need("To").Size(), (Vec2{70, 40}));
    page.Need("From").SetSize({30, 20});
    Advance(0.05);
    EXPECT_EQ(page.Need("To").Size(), (Vec2{30, 20}));
}

TEST_F(SizeFollowersTest, ABackgroundCoversTheScreenWithWhatStandsOnIt) {
    for (const int wide : {1024, 1408}) {
        Resize(wide, 576);
        GameObject& page = Open(R"(<Node anchor="fill"><FitSizeBg name="BG" imageSize="1024 1024" posFitGroup="Cat" scaleFitGroup="Cat"/><Node name="Cat" anchor="center" at="100 -20"/></Node>)");
        // At 1408 the scale is 1408 / 1024 = 1.375, so the cat moves from x = 100 to 137.5 and
        // keeps its place on the picture.
        const float scale = static_cast<float>(wide) / 1024;
        page.Need<FitSizeBg>("BG").Refresh();  // again: nothing adds up
        EXPECT_NEAR(OnScreen(page.Need("BG")).width, wide, 0.1);
        EXPECT_NEAR(page.Need("Cat").LocalPosition().x, 100 * scale, 0.1);
        // The page now takes only 300 by 300 in the middle. A background that measured its parent
        // instead of the screen would shrink here.
        page.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        page.SetSize({300, 300});
        page.Add<Canvas>();                   // lifted above others: the screen stays what it covers
        page.Need<FitSizeBg>("BG").Refresh();
        EXPECT_NEAR(OnScreen(page.Need("BG")).width, wide, 0.1);
    }
}

TEST_F(SizeFollowersTest, APictureIsTouchedWhereItIsSeen) {
    GameObject& node = GameObject::Create("Paw", &TestGame::Need("TopCanvas"));
    // Points count from the middle, so the box reaches 64 each way. {0, 40} and {-60, -60} lie
    // inside it and still miss, because the picture shows nothing there; {0, -70} is beyond the
    // edge.
    node.SetSize({128, 128});
    auto& paw = node.Add<AlphaButtonClikeMash>();
    paw.SetSprite(Pictures::Find("ui/paw"));
    EXPECT_TRUE(paw.Hit({0, -22}));    // the pad
    EXPECT_TRUE(paw.Hit({-16, 32}));   // a toe
    EXPECT_FALSE(paw.Hit({0, 40}));    // between two toes
    EXPECT_FALSE(paw.Hit({-60, -60}));
    EXPECT_FALSE(paw.Hit({0, -70}));   // outside
}

TEST_F(SizeFollowersTest, ABoardIsAsHighAsItsListAndOnlyGrowsWhileItIsOpen) {
    GameObject& page = Open(R"(<Node anchor="fill"><Node name="Board" anchor="center" size="300 500">
        <With component="BoardAsHighAsLists" lists="Board/List" least="200"/>
        <Scroll name="List" anchor="fill" margin="0 50 0 50"><Node name="Content" anchor="top wide" size="0 250"/></Scroll></Node></Node>)");
    GameObject &board = page.Need("Board"), &content = *page.Need<ScrollView>("Board/List").content;
    const auto high = [&](float list) {
        content.SetSize({300, list});
        Advance(0.05);
        return board.Size().y;
    };
    // The content's 250 plus the margins of 50 above and below give 350. The 500 from the XML is
    // the ceiling: a list of 900 would need 1000 and gets 500.
    EXPECT_EQ(board.Size().y, 350);
    EXPECT_EQ(high(40), 350) << "a filter moves nothing";
    EXPECT_EQ(high(900), 500);
    board.SetActive(false);
    board.SetActive(true);
    // Only reopening lets the board shrink. 40 + 100 = 140 is then raised to the least height of
    // 200.
    EXPECT_EQ(high(40), 200);
}
