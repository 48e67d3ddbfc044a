// The garden: what is built stands there again, what the server refuses is not lost, and who touches what.
#include "game/garden/Garden.h"

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Canvas.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "game/cathouse/CatHouses.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenMenu.h"
#include "game/garden/GardenPlayerData.h"
#include "game/garden/GardenStateWidgets.h"
#include "game/items/ItemPlayerData.h"
#include "local/Players.h"
#include "support/ServerGame.h"

namespace {
// Numbers of decos and of skies are counted apart: rug and sunset are both 2, but one goes to
// AddDeco and the other to ChangeBg.
constexpr int trees = 37, fountain = 1, rug = 2, sunset = 2, firstSky = 1;
}

class GardenTest : public ServerGame {
protected:
    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    static GardenPlayerData& Mine() { return Data<GardenPlayerData>(); }
    static Garden& World() { return *Garden::Instance(); }
    static GardenBuilding& Building() { return World().Building(); }
    static GardenMenu& Menu() { return World().Menu(); }

    // The first argument chooses the place: 0 is the own garden, 1 with a player's id and name a
    // visit, 2 a cat house.
    void Enter(const Args& args = {0}) {
        SceneManager::GetInstance().PushUIPanel("Garden/GardenMenu", args);
        Advance(3);
    }
    // A failed ASSERT leaves this helper but not the test that called it, so later failures there
    // may stem from here.
    void EnterAndBuild() {
        Enter();
        Tap("GardenMenu/Panels/View/LeftBar/Grid/GoBuildBtn");
        Advance(1);
        ASSERT_EQ(World().NowState, Garden::State::building);
    }
    // Items of this kind are named "24_" and the number of the deco, so the rug is "24_2".
    void Give(int deco, int count) {
        Data<ItemPlayerData>().AddItem("24_" + std::to_string(deco), count, ItemUsage::Debug, &listener);
        Advance(0.3);
    }
    // A short touch of that place in the world.
    void Touch(Vec2 place) {
        // Goes from the garden's camera to the screen and from there to the place on the canvas
        // that Tap reads from its text. The camera should be at rest, as the place is worked out
        // once.
        const Vec2 at = Screen::ToWorld(World().Cam().FromWorld(place));
        Tap("GardenMenu/World " + std::to_string(at.x) + " " + std::to_string(at.y));
        Advance(0.4);
    }
    // The bar hangs in the world beside the item in hand, not in the menu, so its buttons are
    // found there and touched at their place in the world.
    void Press(const char* button) { Touch(World().Need("PlaceBar/PlaceBarOffset").Need(button).WorldPosition()); }
    // Takes it from the bar to that cell; it is dragged there by its middle.
    void Build(int deco, GardenCell cell) {
        // The item is in hand after this. ConfirmBtn may be refused, and then it stays in hand;
        // callers check with Standing.
        Building().AddDeco(deco);
        Advance(0.1);
        Drag(World().Need("PlaceBar").WorldPosition(), cell.Point());
        Press("ConfirmBtn");
    }
    void Drag(Vec2 from, Vec2 to) {
        // Both ends become screen points before the finger goes down. A drag can move the camera,
        // and an end converted later would then lie elsewhere.
        const Vec2 start = World().Cam().FromWorld(from), end = World().Cam().FromWorld(to);
        Pointer::Feed(0, PointerEvent::Kind::Down, start);
        Advance(0.1);
        Pointer::Feed(0, PointerEvent::Kind::Drag, end);
        Advance(0.3);
        Pointer::Feed(0, PointerEvent::Kind::Up, end);
        Advance(0.1);
    }
    // Wants the very deco at the very cell, and gives null otherwise. Empty slots of placeList are
    // null and skipped. The pointer belongs to the garden, so it is not to be kept across a
    // rebuild or a relaunch.
    static const PlaceItem* Standing(int deco, GardenCell cell) {
        for (const PlaceItemPtr& item : World().placeList)
            if (item && item->id == deco && item->pos == cell) return item.get();
        return nullptr;
    }
    // Waits half a second for the server's answers, so that callers can check the outcome at once.
    void Save() {
        Building().BuildSave(false);
        Advance(0.5);
    }
};

TEST_F(GardenTest, RecordsAreReadAsTheyAreWritten) {
    const struct {
        // The fields are divided by #: a number, the id, the cell as x_y, and 1 if flipped.
        // "4#12#3_-1#1" is id 12 at {3, -1}, flipped. An empty back means that writing gives the
        // same text again.
        std::string text, back;
        // Under 1000 the second field may be a list: 2_3_4_5 gives id 2 and all four in the list,
        // while a single 7 leaves the list empty. "5#9" lacks its last fields, which are read as
        // cell 0_0 and not flipped and are written out in full.
        ServerPlaceData place;
    } cases[] = {{"4#12#3_-1#1", "", {4, 12, true, {3, -1}, {}}}, {"1000#2_3_4_5#0_0#0", "", {1000, 2, false, {}, {2, 3, 4, 5}}},
                 {"1000#7#0_0#0", "", {1000, 7, false, {}, {}}},  {"5#9", "5#9#0_0#0", {5, 9, false, {}, {}}}};
    for (const auto& one : cases) {
        EXPECT_EQ(ServerPlaceData::Parse(one.text), one.place) << one.text;
        EXPECT_EQ(one.place.Text(), one.back.empty() ? one.text : one.back);
    }
}

TEST_F(GardenTest, WhateverCanBeMovedIsSeenInHand) {
    EnterAndBuild();
    for (const GardenPlace place : {GardenPlace::InviteBBQ, GardenPlace::WishPool, GardenPlace::MsgBoard}) {
        const GardenConstPlaceData& data = *World().Rules().GetConstData(place);
        // Halfway between two opposite corners, so the touch lands inside whatever the size.
        const Vec2 middle = (data.pos.Point() + (data.pos + data.size).Point()) * 0.5f;
        // Moves the camera sideways until the place is in view, keeping its height; a touch
        // outside the screen would hit nothing.
        World().Cam().Object().SetWorldPosition({middle.x, World().Cam().Object().WorldPosition().y});
        Touch(middle);
        EXPECT_TRUE(Building().IsPlaceing()) << static_cast<int>(place);
        EXPECT_TRUE(World().Need<SpriteRenderer>("PlaceBar/FocusItem").sprite);
        // Nothing was moved, so the cells it covers are its own and must not stand in its way.
        Press("ConfirmBtn");
        EXPECT_FALSE(Building().IsPlaceing()) << "it stands where it stood";
    }
}

TEST_F(GardenTest, WhatIsBuiltAndSavedStandsThereNextTime) {
    EnterAndBuild();
    Give(rug, 1);
    // The place is taken, so the rug stays in hand, and that alone forbids leaving the build mode.
    Build(rug, {14, -2});
    EXPECT_EQ(LineTip(), "不能放在这个地方！") << "a fountain is there";
    EXPECT_FALSE(Standing(rug, {14, -2}));
    EXPECT_FALSE(Building().GoBuildMode(false));
    EXPECT_EQ(LineTip(), "先处理当前物品吧。");
    // The rug is still at the cell where it was refused, so the drag takes it up from there.
    Drag({14, -2}, {16, -4});
    Press("FlipBtn");
    Press("ConfirmBtn");
    ASSERT_TRUE(Standing(rug, {16, -4}));
    Building().ChangeBg(sunset);
    // With nothing in hand there is a second reason to refuse: the rug and the sky are not saved
    // yet.
    EXPECT_FALSE(Building().GoBuildMode(false));
    EXPECT_EQ(LineTip(), "先保存一下吧。");
    Tap("GardenMenu/Panels/Build/RightUndo/BuildSave");
    Advance(1);
    EXPECT_FALSE(Shown("GardenMenu/Panels/Build/RightUndo"));

    // After a new start the layout comes from the server, so the checks below see what was saved
    // and not what was left in memory.
    RelaunchAtServer();
    Login();
    Enter();
    ASSERT_TRUE(Standing(rug, {16, -4}));
    EXPECT_TRUE(Standing(rug, {16, -4})->flip);
    EXPECT_EQ(Mine().GetBgId(0), sunset);
    Picture("garden built");
}

// It presses long, and on a screen as fine as a phone's two millimetres are many pixels.
TEST_F(GardenTest, ASlowFingerThatSlipsBuildsToo) {
    EnterAndBuild();
    Give(rug, 1);
    Building().AddDeco(rug);
    Advance(0.1);
    // Where the rug hangs before the slipping touches; it must be built at this cell, so the slips
    // may not drag it along.
    const GardenCell cell = GardenCell::Nearest(World().Need("PlaceBar").LocalPosition());
    Pointer::SetDragThreshold(30);
    // Touches now last 0.6 seconds and slip by 35 pixels, past the threshold of 30 set above. It
    // is set after the garden is open, so the way there uses ordinary taps.
    Steps::hand = {0.6, {35, 0}};
    Press("FlipBtn");
    Press("ConfirmBtn");
    ASSERT_TRUE(Standing(rug, cell));
    EXPECT_TRUE(Standing(rug, cell)->flip);
}

TEST_F(GardenTest, ALayoutIsSavedWholeOrNotAtAll) {
    EnterAndBuild();
    // The sunset is saved first, so that going back to the first sky is a real change in the save
    // under test.
    Building().ChangeBg(sunset);
    Save();
    Give(rug, 1);
    Build(rug, {16, -4});
    Building().ChangeBg(firstSky);
    ASSERT_TRUE(Standing(rug, {16, -4}));
    // Repeats the save with a kill at its different moments and looks at the garden after each.
    AtEachKill([this] { Save(); }, [this] {
        Enter();
        // The old layout is sunset without a rug, the new one the first sky with it. Both sides
        // must agree, so a rug under the sunset, or the first sky without a rug, is a save that
        // was cut in half.
        EXPECT_EQ(Standing(rug, {16, -4}) != nullptr, Mine().GetBgId(0) == firstSky);
    });
    EXPECT_TRUE(Standing(rug, {16, -4}));
}

TEST_F(GardenTest, ARefusedSaveIsToldAndNothingIsLost) {
    EnterAndBuild();
    Give(rug, 1);
    Build(rug, {16, -4});
    Touch(World().placeList[0]->pos.Point() + Vec2{0.5f, 0.5f});
    Press("CancelBtn");                                       // the first tree goes
    // Taken before the save, so it still counts the tree that was just removed here.
    const std::size_t stood = Mine().ServerBuildList.size();
    // Refuses one kind of edit and lets the others through, so the save succeeds in part: the tree
    // is taken away at the server, but the rug is not added.
    server->refuses = [](const Json& request) { return request["type"].i32() == 4902 && request["editType"].i32() == 1; };
    Save();
    EXPECT_EQ(LineTip(), "没有保存成功，布置还在这里，再试一次吧。");
    EXPECT_TRUE(Standing(rug, {16, -4}));
    EXPECT_EQ(Mine().ServerBuildList.size(), stood - 1) << "it did take the tree away";
    // Undoes all edits here, while the server has already carried out one of them.
    Building().BuildRecallAll();
    Advance(0.5);
    EXPECT_FALSE(Standing(rug, {16, -4}));
    // Unsaved has to mean different from the server, not merely edited. If 10 things stood there,
    // the server now has 9, and the next save must bring it back to 10.
    EXPECT_FALSE(Building().GoBuildMode(false)) << "the server lacks the tree that has come back";
    server->refuses = nullptr;
    Save();
    EXPECT_EQ(Mine().ServerBuildList.size(), stood);
    EXPECT_TRUE(Building().GoBuildMode(false));
}

TEST_F(GardenTest, OnlyWhatCanStandInTheGardenAnnouncesItselfThere) {
    constexpr const char *hanging = "24_39", *scarecrow = "24_38";
    // Tags left from earlier items would light the dot by themselves, so both kinds are cleared
    // first.
    Data<ItemPlayerData>().ClearNewTag(ItemType::GardenDeco);
    Data<ItemPlayerData>().ClearNewTag(ItemType::GardenBg);
    Enter();
    // The order matters: the tag of the first item is not cleared before the second. The scarecrow
    // would keep the dot lit for the hanging one if it came first.
    for (const auto& [deco, isNews] : {std::pair(hanging, false), {scarecrow, true}}) {
        Data<ItemPlayerData>().AddAndSaveLocalItemNewGetData(deco);
        Menu().ShowView();
        EXPECT_EQ(Shown("GardenMenu/Panels/View/LeftBar/Grid/GoBuildBtn/Content/RD"), isNews) << deco;
    }
}

TEST_F(GardenTest, ARefusedSaveOfARoomIsNotLostEither) {
    ASSERT_TRUE(Steps::Run("house quiet"));
    Enter({2});
    Tap("GardenMenu/Panels/House/LeftBar/Grid/GoBuildBtn");
    Advance(1);
    Give(rug, 2);
    Build(rug, {3, -4});
    Build(rug, {-2, -4});
    Save();
    ASSERT_TRUE(Standing(rug, {-2, -4}));
    // A reference, so the size read at the end is that of the list after the last save.
    const auto& saved = Data<CatHouses>().NowCatHouseData()->serverBuildList;
    const std::size_t stood = saved.size();
    // Half a cell inside the rug at {-2, -4}, which is taken away; the other one, at {3, -4}, is
    // then flipped, so that the save holds two kinds of edit.
    Touch({-1.5f, -3.5f});
    Press("CancelBtn");
    Touch({3.5f, -3.5f});
    Press("FlipBtn");
    Press("ConfirmBtn");
    // Lets a single kind of edit through, so the removal is carried out while the flip is refused.
    server->refuses = [](const Json& request) { return request["type"].i32() == 5104 && request["editType"].i32() != 2; };
    Save();
    // Both edits are undone here, but the server has lost a rug, so there is still something to
    // save.
    Building().BuildRecallAll();
    Advance(0.5);
    EXPECT_FALSE(Building().GoBuildMode(false)) << "the server lacks the rug that has come back";
    server->refuses = nullptr;
    Save();
    EXPECT_EQ(saved.size(), stood);
    EXPECT_TRUE(Building().GoBuildMode(false));
}

TEST_F(GardenTest, AFullGardenStillChangesItsSkyAndEachStepIsUndone) {
    EnterAndBuild();
    for (auto& slot : World().placeList)
        if (!slot) slot = std::make_unique<PlaceItem>(rug, GardenCell{-99, 0}, GameObject::Create("Full"), false);
    Building().AddDeco(fountain);
    EXPECT_EQ(LineTip(), "已达到放置上限！");
    // A sky takes no slot, so the limit does not hold it back.
    Building().ChangeBg(sunset);
    EXPECT_EQ(Mine().GetBgId(0), sunset);
    Building().BuildRecall();
    EXPECT_EQ(Mine().GetBgId(0), firstSky);
    // Refers to the item in slot 0 itself, so the flip and its undoing must change this item and
    // not put another in its place.
    const PlaceItem& tree = *World().placeList[0];
    const GardenCell home = tree.pos;
    Touch(home.Point() + Vec2{0.5f, 0.5f});
    Press("FlipBtn");
    Press("ConfirmBtn");
    EXPECT_TRUE(tree.flip);
    Building().BuildRecall();
    EXPECT_FALSE(tree.flip);
    // Taking a thing in hand and undoing the step must leave its cells marked as built, or
    // something else could be set on top of it.
    EXPECT_TRUE(World().grid.IsBuilt(home));
}

TEST_F(GardenTest, AGardenThatCouldNotBeReadIsAskedForAgain) {
    // The request for the own garden fails during login, so the client knows that it has no
    // layout, which is not the same as an empty one.
    server->refuses = [](const Json& request) { return request["type"].i32() == 4901; };
    RelaunchAtServer();
    Login();
    EXPECT_FALSE(Mine().IsRead());
    Enter();
    EXPECT_FALSE(Shown("GardenMenu")) << "nobody builds on it";
    server->refuses = nullptr;
    // Entering again asks the server once more, without a new login.
    Enter();
    EXPECT_TRUE(Standing(trees, {2, 0}));
}

TEST_F(GardenTest, AVisitShowsTheOthersGardenOrNone) {
    Enter();
    Tap("GardenMenu/Panels/View/LeftBar/GoBackBtn");
    Advance(2);
    server->refuses = [](const Json& request) { return request["type"].i32() == 4921; };
    const Args visit{1, 20002, "阿喵掌柜"};
    Enter(visit);
    // Without the other's layout the menu must not open, since it could only show a wrong garden.
    EXPECT_FALSE(Shown("GardenMenu"));
    SceneManager::GetInstance().PopUIPanelWithName("NewConvenientMenu");
    server->refuses = nullptr;
    Enter(visit);
    EXPECT_TRUE(Standing(35, {30, 0}));
    EXPECT_FALSE(Shown("GardenMenu/Panels/View/LeftBar/Grid/GoBuildBtn"));
    Picture("garden visit");
    // Changes the garden while the menu stays open, first to the own one and then back, so the
    // build button has to follow both times.
    Menu().RefreshGarden({0});
    Advance(3);
    EXPECT_TRUE(Standing(trees, {2, 0}));
    EXPECT_TRUE(Shown("GardenMenu/Panels/View/LeftBar/Grid/GoBuildBtn"));
    Menu().RefreshGarden(visit);                   // from within the own one
    Advance(3);
    EXPECT_FALSE(Shown("GardenMenu/Panels/View/LeftBar/Grid/GoBuildBtn")) << "it would be saved over the own one";
}

TEST_F(GardenTest, EverybodyHasAGarden) {
    for (const Json& player : Players::All()) EXPECT_FALSE(Players::Person(*server, player["id"].i64())["garden"]["placeDatas"].empty()) << player["id"].i64();
}

TEST_F(GardenTest, AGardenThatWasClosedWhileCoveredTakesTouchesAgain) {
    // Gives the later PopUntilPanel something beneath the garden to go back to.
    SceneManager::GetInstance().PushUIPanel("NewConvenientMenu");
    Enter();
    Menu().GoAdventureMap();
    Advance(1);
    ASSERT_EQ(World().NowState, Garden::State::otherPlace);
    // The garden is closed while its state is still otherPlace. If the next visit kept that state,
    // it would take no touches.
    SceneManager::GetInstance().PopUntilPanel("NewConvenientMenu", false);
    Advance(1);
    ASSERT_FALSE(Shown("GardenMenu"));
    Enter();
    EXPECT_EQ(World().NowState, Garden::State::viewGarden);
}

TEST_F(GardenTest, OnTheWayToAPlaceNothingElseBegins) {
    Enter();
    Tap("GardenMenu/Panels/View/RightBar/BtnGrid/GoInviteBtn");
    // Goes on frame by frame, for a second at most, to catch the camera on its way; a fixed wait
    // might end before it starts or after it arrives.
    for (int frames = 0; frames < 60 && World().NowState != Garden::State::camGoing; ++frames) Advance(1.0 / 60);
    ASSERT_EQ(World().NowState, Garden::State::camGoing);
    Need("GardenMenu/Panels/View/LeftBar/Grid/GoBuildBtn");
    // Pressed and released within 0.05 seconds, while the camera is still under way. The build
    // panel must stay shut, and the question at the end of the way must still come.
    Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld(Need("GardenMenu/Panels/View/LeftBar/Grid/GoBuildBtn").WorldPosition()));
    Advance(0.05);
    Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld(Need("GardenMenu/Panels/View/LeftBar/Grid/GoBuildBtn").WorldPosition()));
    Advance(1.5);
    EXPECT_FALSE(Shown("GardenMenu/Panels/Build"));
    EXPECT_TRUE(Shown("CommonMSGBox/Board")) << "it asks whether to invite";
}

TEST_F(GardenTest, ADragMovesTheViewAndAShortTouchMeansWhatIsThere) {
    Enter();
    const float start = World().Cam().Object().LocalPosition().x;
    // The finger goes 8 units to the left, so the view goes 8 to the right and then glides on by
    // less than 3.
    Drag({20, -5}, {12, -5});
    const float moved = World().Cam().Object().LocalPosition().x;
    EXPECT_GT(moved - start, 8) << "the ground follows the finger, and glides on";
    EXPECT_LT(moved - start, 11);
    // Pulls far more than the way back, so the view must stop at its end, which is where it
    // started.
    Drag({moved, -5}, {moved + 60, -5});
    EXPECT_FLOAT_EQ(World().Cam().Object().LocalPosition().x, start) << "the strip ends there";
    Touch({8, 1});
    EXPECT_EQ(LineTip(), "占卜屋尚未开放。");
    Tap("GardenMenu/Panels/View/RightBar/BtnGrid/GoWishPoolBtn");
    Advance(2);
    EXPECT_TRUE(Shown("CommonMSGBox"));
    EXPECT_EQ(World().NowState, Garden::State::otherPlace);
}

TEST_F(GardenTest, OnAFoldedPhoneAllOfItAndNoMoreIsSeen) {
    Enter();
    // The place in the world at the left border of the screen. The middle of the camera would not
    // do, as it lies further in on a wider screen.
    const auto leftEdge = [] { return World().Cam().ToWorld({0, 0}).x; };
    const float end = leftEdge();
    // One very wide screen and one of 4 to 3, at the same height. On both a long pull must end at
    // the same border, so the camera's limit has to follow the width.
    for (const int wide : {1408, 768}) {
        Screen::SetSize(wide, 576);
        Advance(0.1);
        Drag({20, -5}, {60, -5});
        EXPECT_NEAR(leftEdge(), end, 0.01f) << wide;
    }
}

TEST_F(GardenTest, TheFingerMeansWhatIsInFront) {
    Enter();
    GardenCat& cat = *World().catList.front();
    // Sets all cats anew, with the others far away, and tells whether the touch selects this one.
    // The touched point is the same both times, so what differs is whether the cat is behind the
    // fountain (0.3) or before it (-0.3).
    const auto touch = [&](float besideFountain) {
        for (const auto& one : World().catList) {
            one->point = one.get() == &cat ? GardenCell{15, -2} : GardenCell{60, -2};
            one->ForceIdleState(besideFountain, true, false);
        }
        cat.Show(true);
        Touch({15.2f, -0.7f});
        return World().selectingCat == &cat;
    };
    // Clears the litter away, so that nothing but the fountain can take the first touch.
    for (Garden::Garbage& piece : World().garbageList) piece.pos = {60, -4};
    EXPECT_FALSE(touch(0.3f)) << "it is behind a fountain, which plays";
    World().garbageList.front().pos = {14, -2};
    EXPECT_TRUE(touch(-0.3f)) << "before the fountain, and beside some litter";
}

TEST_F(GardenTest, TheGroundBeginsToFollowWithoutAJump) {
    Enter();
    const Vec2 start = World().Cam().FromWorld({20, -5});
    // The width of 4 pixels in the world. Taking the difference of two points cancels out where
    // the camera stands.
    const float step = 4, cells = World().Cam().ToWorld({step, 0}).x - World().Cam().ToWorld({0, 0}).x;
    Pointer::Feed(0, PointerEvent::Kind::Down, start);
    float before = World().Cam().Object().LocalPosition().x;
    for (int frame = 0; frame < 20; ++frame) {
        // The finger moves 4 pixels a frame and is 40 away at frame 10. When the drag is
        // recognised, the pixels held back until then must not be made up at once.
        Pointer::Feed(0, PointerEvent::Kind::Drag, start - Vec2{step * static_cast<float>(frame), 0});
        Advance(1.0 / 60);
        const float now = World().Cam().Object().LocalPosition().x;
        // Compares with the frame before and keeps the new value for the next one. A tenth more
        // than one step is allowed, while a jump over the threshold would be several steps.
        EXPECT_LT(now - std::exchange(before, now), 1.1f * cells) << frame;
    }
}

TEST_F(GardenTest, AFlickWithinOneSlowFrameScrollsAndOpensNothing) {
    Enter();
    const float start = World().Cam().Object().LocalPosition().x;
    const auto feed = [](PointerEvent::Kind kind, Vec2 place) { Pointer::Feed(0, kind, World().Cam().FromWorld(place)); };
    // All three events come without a frame between them, so the release over the house has to be
    // told from a touch by the way the finger went.
    feed(PointerEvent::Kind::Down, {14, -5});
    feed(PointerEvent::Kind::Drag, {8, 1});        // a house
    feed(PointerEvent::Kind::Up, {8, 1});
    Advance(1);
    EXPECT_EQ(LineTip(), "");
    // The finger went 6 units to the left; more than 4 must arrive even though no frame saw it on
    // the way.
    EXPECT_GT(World().Cam().Object().LocalPosition().x, start + 4);
}

TEST_F(GardenTest, ATapWhileTheMenuIsBusyDoesNotCutLaterTouchesShort) {
    Enter();
    for (int tap = 0; tap < 2; ++tap) {            // the second one comes while the house still jumps
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) {
            Pointer::Feed(0, kind, World().Cam().FromWorld({8, 1}));
            Advance(0.05);
        }
    }
    Advance(2);
    // The full 8 units show that nothing of the earlier taps is left to end this drag before its
    // time.
    const float start = World().Cam().Object().LocalPosition().x;
    Drag({20, -5}, {12, -5});
    EXPECT_GT(World().Cam().Object().LocalPosition().x - start, 8);
}

TEST_F(GardenTest, TheServerSellsWithinItsRules) {
    // Sends one request and returns the state of the reply; 0 means that none came in time.
    const auto ask = [&](int type, const char* field, int value) {
        int state = 0;
        // The same function hears success and refusal, so refusals return their codes too. It
        // refers to a local variable, so the reply has to come within the 0.3 seconds below.
        const ReplyCall hear = [&state](const Json& reply) { state = reply["state"].i32(); };
        Session().ReqCommonMsgWithKey(Json::object({{"type", type}, {field, value}}), &listener, hear, hear);
        Advance(0.3);
        return state;
    };
    const auto& bag = Data<ItemPlayerData>();
    // Copies of the amounts before buying, while bag is a reference and shows the new ones
    // afterwards.
    const int gold = bag.GetItemAmount(Const::GoldId), had = bag.GetItemAmount("24_40"), price = Table<GardenLoader>().FindDeco(40)->price;
    EXPECT_EQ(ask(4911, "id", 40), 1);
    EXPECT_EQ(bag.GetItemAmount("24_40"), had + 1);
    EXPECT_EQ(bag.GetItemAmount(Const::GoldId), gold - price);
    EXPECT_EQ(ask(4911, "id", 999), -3);
    // The first purchase is accepted and reaches the limit, so the same request is refused right
    // after it.
    EXPECT_EQ(ask(4911, "id", 19), 1);
    EXPECT_EQ(ask(4911, "id", 19), -4) << "two are enough";
    EXPECT_EQ(ask(4913, "id", 4), -5) << "next spring";
    const std::vector<int> shop = Mine().TodaysShop;
    EXPECT_EQ(ask(4914, "mode", 1), 1);
    // All wishes of a day must be granted. They are sent without ask, because itemId is a text and
    // ask takes a number.
    for (int wishes = 0; wishes < GardenPlayerData::WishesADay; ++wishes) {
        int state = 0;
        const ReplyCall hear = [&state](const Json& reply) { state = reply["state"].i32(); };
        Session().ReqCommonMsgWithKey(Json::object({{"type", 4932}, {"itemId", "5_1"}}), &listener, hear, hear);
        Advance(0.3);
        EXPECT_EQ(state, 1);
    }
}

TEST_F(GardenTest, ABarFillsByItselfAndThenHearsTheRealValueAgain) {
    auto& bar = Templates::Instantiate("Garden/StateValue", &Need("TopCanvas"))->Need<StateValueItem>();
    const auto says = [&] { return bar.Need<Text>("text").GetText(); };
    bar.SetRate(20, 100);
    EXPECT_EQ(says(), "20");
    // The width at 20 of 100, against which the growing bar is measured.
    const float part = bar.Need("barValue").Size().x;
    bar.StartFillAni(0.2f);
    Advance(0.7);
    EXPECT_GT(bar.Need("barValue").Size().x, part);
    // A value that comes during the filling is dropped, not kept for later: the bar ends at 100
    // and not at 30.
    bar.SetRate(30, 100);
    EXPECT_NE(says(), "30") << "not while it fills";
    Advance(1.5);
    EXPECT_EQ(says(), "100");
    bar.SetRate(30, 100);
    EXPECT_EQ(says(), "30");
}

TEST_F(GardenTest, AnOpenGardenFollowsTheDay) {
    // Seconds for the day, milliseconds for the clock. It begins 10 seconds before midnight;
    // entering takes 3 and the wait 15, which ends 8 seconds into the new day.
    Time::UseManualClock((DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + DateUtils::Day - 10) * 1000);
    // With no chance of litter the garden is empty on arrival, so what lies there later came with
    // the new day, without entering again.
    Mine().GarbageChance = 0;
    Enter();
    EXPECT_TRUE(World().garbageList.empty());
    Advance(15);
    EXPECT_FALSE(World().garbageList.empty()) << "there is litter again";
}
