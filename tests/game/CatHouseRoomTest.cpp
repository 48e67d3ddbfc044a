// A cat's house as the garden shows it: the cat does what it is told, and what a trip brings is paid once.
#include "game/garden/CatHouseRoom.h"

#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/cathouse/screen/CatHouseMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenClock.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenMenu.h"
#include "game/items/ItemPlayerData.h"
#include "support/ServerGame.h"

// Plays a cat's house through the running garden: a test starts logged in and already inside, acts
// through the room, the pointer, buttons or scripted steps, moves time on with Advance, and then
// compares the scene with the house's player data. Trips, photos, stories and quests change both
// sides, so tests often set a mood, a stock or a cat id by hand first to make the later difference
// visible. Leaving the garden and entering again shows what outlives the view. The clock test at
// the end needs none of this and runs without the fixture.
class CatHouseRoomTest : public ServerGame {
protected:
    // The account is named before the base class sets up, and the garden opens last. If the quiet
    // step fails, ASSERT_TRUE returns here and Enter never runs.
    void SetUp() override {
        account = "month";
        ServerGame::SetUp();
        Login();
        ASSERT_TRUE(Steps::Run("house quiet"));
        Enter();
    }
    // Also called by tests that have left the garden. The two seconds let the panel open before
    // anything in it is looked up.
    void Enter() {
        SceneManager::GetInstance().PushUIPanel("Garden/GardenMenu", {2});
        Advance(2);
    }
    static CatHousePlayerData& Houses() { return Data<CatHousePlayerData>(); }
    // Dereferenced unchecked, like the garden below: there must be a current house. Looking it up
    // at each call keeps tests from holding on to an object across a leave and return.
    static CatHouseData& House() { return *Houses().NowCatHouseData(); }
    static Garden& World() { return *Garden::Instance(); }
    static CathouseCat& Cat() { return *World().Room().CatHouseCat(); }
};

TEST_F(CatHouseRoomTest, ItGoesFromBowlToBowlAndComesToRest) {
    Houses().catMgr_foodInv = Houses().catMgr_waterInv = 0;  // the manager cat fills no bowl
    // Low needs make both bowls worth a visit, and the single portion of water makes the last
    // order below an order to an empty bowl.
    for (auto& stock : House().stateValues) {
        stock.value_Cat = 10;
        stock.value_Inv = 1;
    }
    Houses().Interact_FeedCat(CHactionType::饭碗, true, 0);
    Advance(2.1);                                  // the bowl is full
    ASSERT_EQ(Cat().NowCommandType(), CathouseCat::CommandType::eat);
    // Read while the cat is still eating. More than the one portion set above proves that the
    // feeding arrived.
    const int portions = House().GetStateValue(CHactionType::饭碗).value_Inv;
    EXPECT_GT(portions, 1);
    World().Room().CatGoPlaceCommand(GardenPlace::house_waterBowl, true);
    World().Room().CatGoPlaceCommand(GardenPlace::house_foodBowl, true);  // it is on its way there
    Advance(30);
    EXPECT_FALSE(Cat().HasCommand());
    // Two orders to the food bowl, one meal: the repeated order took no second portion.
    EXPECT_EQ(House().GetStateValue(CHactionType::饭碗).value_Inv, portions - 1);
    EXPECT_EQ(House().GetStateValue(CHactionType::水碗).value_Inv, 0);
    EXPECT_GT(House().GetStateValue(CHactionType::水碗).value_Cat, 10);
    // Checked without moving time on, so the order has to be turned down at once, not dropped on
    // arrival.
    World().Room().CatGoPlaceCommand(GardenPlace::house_waterBowl, true);
    EXPECT_FALSE(Cat().HasCommand()) << "that bowl is empty";
}

TEST_F(CatHouseRoomTest, LeftAloneItStaysClearOfTheButtonsAtTheSides) {
    int walked = 0;
    for (int i = 0; i < 50; ++i) {
        const GardenCell before = Cat().point;
        Advance(4);
        // Adds one for each four-second step that ends in another cell. Without the count, a cat
        // that never moved would pass the area check.
        walked += Cat().point != before;
        EXPECT_TRUE(World().CatArea(true).Contains(Cat().point)) << "column " << Cat().point.x;
    }
    EXPECT_GT(walked, 5);
}

TEST_F(CatHouseRoomTest, OnAnUnfoldedPhoneItStaysInThePicture) {
    // Menu places are measured from the middle, so half the canvas width is the limit on either
    // side.
    const auto isSeen = [] { return std::abs(World().PlaceOnMenu(Cat().TransformPos()).x) < Screen::CanvasSize().x / 2; };
    constexpr Vec2 wall{-9, -4};
    // Put at the wall before the screen changes, so that the change of size itself has to bring it
    // back into the picture.
    Cat().CarryTo(wall);
    Screen::SetSize(1024, 768);
    Advance(0.1);
    EXPECT_TRUE(isSeen());
    // An order may lead it out to the wall again; what counts is that it is in the picture once
    // the order is done.
    Cat().AddCommand(wall, CathouseCat::CommandType::drink);  // its bowl may stand there
    Advance(30);
    EXPECT_FALSE(Cat().HasCommand());
    EXPECT_TRUE(isSeen());
}

TEST_F(CatHouseRoomTest, ItIsSeenWalkingAwayFromABowlByTheWall) {
    const GardenArea& room = World().Rules().catHouseRect;
    // The right-hand edge of the room: its left column plus its width.
    const Vec2 wall{static_cast<float>(room.x + room.width), -4};
    Cat().AddCommand(wall, CathouseCat::CommandType::drink);
    // Steps of a tenth, for at most 30 seconds, stop close to the moment the order ends. A coarser
    // step could find the cat already gone from the wall.
    for (int tenths = 0; tenths < 300 && Cat().HasCommand(); ++tenths) Advance(0.1);
    EXPECT_FALSE(Cat().HasCommand());
    EXPECT_NEAR(Cat().TransformPos().x, wall.x, 1);
    // No new order is given here. The cat has to find its own way back into the allowed area
    // within two minutes.
    for (int seconds = 0; seconds < 120 && !World().CatArea(true).Contains(Cat().point); ++seconds) Advance(1);
    EXPECT_TRUE(World().CatArea(true).Contains(Cat().point)) << "column " << Cat().point.x;
}

TEST_F(CatHouseRoomTest, PutDownItForgetsWhereItWasGoing) {
    // Hungry, with a filled bowl, so that the order to eat further down is accepted.
    House().stateValues[static_cast<std::size_t>(CHactionType::饭碗)].value_Cat = 10;
    Houses().Interact_FeedCat(CHactionType::饭碗, true, 0);
    Cat().CarryTo({5, -4});
    World().Room().CatGoPlaceCommand(GardenPlace::house_foodBowl, true);
    ASSERT_TRUE(Cat().HasCommand());
    // Converts through the camera at each call, so a press still meets its world place after the
    // view has moved.
    const auto finger = [](PointerEvent::Kind kind, Vec2 place) { Pointer::Feed(0, kind, World().Cam().FromWorld(place)); };
    // One unit above the cat's position, so the press lands on its body and not at its feet.
    const Vec2 press = Cat().TransformPos() + Vec2{0, 1};
    finger(PointerEvent::Kind::Down, press);
    Advance(0.1);
    finger(PointerEvent::Kind::Up, press);
    EXPECT_TRUE(Cat().HasCommand()) << "a touch doesn't stop it";
    Advance(1.5);
    World().Menu().GoCatProfile(false);
    Advance(1);
    // The cat has walked on, so its place is read again. Held for a second before the drag, this
    // press picks the cat up, where the tenth of a second above was a mere tap.
    finger(PointerEvent::Kind::Down, Cat().TransformPos() + Vec2{0, 1});
    Advance(1);
    finger(PointerEvent::Kind::Drag, {4, -4});
    Advance(0.1);
    finger(PointerEvent::Kind::Up, {4, -4});
    Advance(0.1);
    EXPECT_FALSE(Cat().HasCommand());
    // Let go at {4, -4}, it ends in cell {4, -3}: world places and cells aren't the same numbers.
    EXPECT_EQ(Cat().point, (GardenCell{4, -3}));
}

// The player taps it while it goes to its bowl: it arrives, and stays in view above the bar.
TEST_F(CatHouseRoomTest, InFocusItGoesWhereItIsSent) {
    House().stateValues[static_cast<std::size_t>(CHactionType::水碗)] = {CHactionType::水碗, 0, 0, 10, 3};
    Cat().CarryTo({6, -4});
    World().Room().CatGoPlaceCommand(GardenPlace::house_waterBowl, true);
    // The cell is left at its default; the world place, one unit above the feet, is what points at
    // the cat.
    ASSERT_TRUE(World().CheckSelectCat({}, Cat().TransformPos() + Vec2{0, 1}));
    Advance(1);
    Picture("on its way");
    // The upper edge of the bar: the height of its middle plus half its size.
    const float bar = Need("GardenMenu/Panels/Profile/DownBar").WorldPosition().y + Need("GardenMenu/Panels/Profile/DownBar").Size().y / 2;
    // The bar's edge is captured once, while the cat's place is worked out at each call, so the
    // same check serves on the way and on arrival.
    const auto isSeen = [bar] {
        const Vec2 feet = World().PlaceOnMenu(Cat().TransformPos());
        return feet.y > bar && std::abs(feet.x) < 512;
    };
    EXPECT_TRUE(isSeen());
    Advance(15);
    EXPECT_FALSE(Cat().HasCommand());
    EXPECT_GT(House().GetStateValue(CHactionType::水碗).value_Cat, 90);
    EXPECT_TRUE(isSeen());
    Picture("arrived");

    World().Menu().ExitWithoutAnim();                // left while it is seen from near
    Enter();
    // The near view must not be carried over: the garden opens in the house state with the camera
    // at its usual size and at the origin.
    EXPECT_EQ(World().NowState, Garden::State::catHouse);
    EXPECT_FLOAT_EQ(World().Cam().orthographicSize, 5.4f);
    EXPECT_EQ(World().Cam().Object().LocalPosition(), Vec2());
}

TEST_F(CatHouseRoomTest, NewClothesMakeItHappyOnce) {
    // The show needs something to wear, so an account without a skin for this cat would make the
    // test meaningless.
    ASSERT_FALSE(Data<PlayerCatsData>().GetCatSkin(Cat().id).empty());
    House().mood = 60;
    for (int show = 0; show < 2; ++show) {
        Cat().StartDressPerform();
        Advance(0.3);
        EXPECT_TRUE(Cat().DressPerform());
        Advance(10);
        EXPECT_FALSE(Cat().DressPerform());
        // The same number is right in both rounds: the first show takes the mood from 60 to 70,
        // the second leaves it at 70.
        EXPECT_EQ(House().mood, 70);
    }
}

TEST_F(CatHouseRoomTest, ATripGoesOnUntilTheCatIsBroughtHome) {
    // Children that are switched off don't count as finds, so the number follows what is on show
    // and not how many objects exist.
    const auto finds = [] { return std::ranges::count_if(World().Need("CatHouse/TripRwd").Children(), &GameObject::ActiveSelf); };
    ASSERT_TRUE(Steps::Run("house trip 1; wait 1"));
    EXPECT_EQ(World().Trip().NowTripPlace(), TripPlace::beach);
    // Each step is a second longer than a minute, so it crosses a minute boundary every time.
    // Forty steps are the limit, in case the finds are slow to come.
    for (int minute = 0; minute < 40 && finds() < 2; ++minute) Advance(61);  // some make it happy instead
    EXPECT_GE(finds(), 2);
    World().Menu().DoExit();
    Advance(1);
    Enter();
    // Closing the garden doesn't end the trip; the step that brings the cat home does, and clears
    // the finds with it.
    EXPECT_TRUE(World().Trip().OnTrip());
    ASSERT_TRUE(Steps::Run("house home; wait 1"));
    EXPECT_FALSE(World().Trip().OnTrip());
    EXPECT_EQ(finds(), 0);
    EXPECT_TRUE(World().Need("CatHouse/Room").ActiveSelf());
}

TEST_F(CatHouseRoomTest, APhotoIsTakenOfWhatTheCatDoes) {
    ASSERT_TRUE(Steps::Run("house trip 1; wait 1"));
    CatHouseTrip& trip = World().Trip();
    // Asks for the frames anew at each call, since they change with what the cat is doing.
    const auto ofCat = [&trip] {
        const auto frames = trip.Frames();
        return std::any_of(frames.begin(), frames.end(), [](const auto& frame) { return frame.isOfCat; });
    };
    EXPECT_FALSE(ofCat());
    // Half-second steps, up to 30 seconds, stop soon after such a frame appears, so that the photo
    // id read next belongs to it.
    for (int half = 0; half < 60 && !ofCat(); ++half) Advance(0.5);
    ASSERT_TRUE(ofCat()) << "ten seconds after its arrival it does something";
    const int photo = Cat().NowTripPhotoId();
    EXPECT_TRUE(trip.IsTakeblePhoto(photo));
    Advance(40);
    // The id belongs to the moment: 40 seconds later the cat is offering another photo.
    EXPECT_NE(Cat().NowTripPhotoId(), photo);
}

TEST_F(CatHouseRoomTest, LitterIsPickedUpAndBringsSomething) {
    // Two counts are followed: the pieces lying in the room and the number kept in the player
    // data. The second is checked while the reward is still on show, the first after it has been
    // closed.
    const std::size_t pieces = World().garbageList.size();
    ASSERT_GT(pieces, 0u);
    const int left = Houses().nowGarbage;
    ASSERT_TRUE(World().CheckSelectGarbage(World().garbageList.front().pos));
    Advance(3);
    EXPECT_EQ(Houses().nowGarbage, left - 1);
    Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
    Advance(1);
    EXPECT_EQ(World().garbageList.size(), pieces - 1);
}

TEST_F(CatHouseRoomTest, TheBarsLeaveByThemselvesAndComeBackAtATouch) {
    const char* bars = "GardenMenu/Panels/House";
    EXPECT_TRUE(Shown(bars));
    Advance(7);
    EXPECT_FALSE(Shown(bars));
    // The tap goes to the world and not to a button, so it calls the bars back without doing
    // anything else.
    Tap("GardenMenu/World 0 250");
    Advance(1);
    EXPECT_TRUE(Shown(bars));
}

TEST_F(CatHouseRoomTest, WhateverStandsThereTakesItsPlace) {
    // Goes through the whole table. A decoration with an empty footprint would occupy no cell, and
    // the printed id tells which one it is.
    for (const auto& [id, deco] : Table<GardenLoader>().Id2DecoDic()) EXPECT_FALSE(World().grid.Footprint(deco).empty()) << id;
}

TEST_F(CatHouseRoomTest, AButtonThatWasPressedAsTheBarsLeaveStillActs) {
    // Moments just short of five seconds after the bars were shown, when they are about to leave.
    // Each round goes back from building to the house, so the next one starts from the same view.
    for (const double moment : {4.7, 4.9, 4.98}) {
        World().Room().ShowBars(0);
        Advance(moment);
        Tap("GardenMenu/Panels/House/LeftBar/Grid/GoBuildBtn");
        Advance(1.5);
        EXPECT_EQ(World().NowState, Garden::State::building) << moment;
        Tap("GardenMenu/Panels/Build/LeftBar/Btn_Back2View");
        Advance(2);
    }
}

TEST_F(CatHouseRoomTest, TheNextRoomIsFurnishedBeforeAnythingElse) {
    const char* taste = "GardenMenu/HouseBubbles/Favour";
    // Gives the present cat a wish at its food bowl, so that there is a bubble which must be gone
    // once another cat lives here.
    CatHouses::SetFavorEventInfo(CHactionType::饭碗, House().catId, "1");
    Houses().Req_UpdateCatHouseInfo();
    Advance(0.1);
    EXPECT_TRUE(Shown(taste));
    House().catId = 5;
    // The list's current size numbers the pieces 0, 1 and 2, and doubling the id spreads them over
    // columns 2, 16 and 22.
    for (const int id : {1, 8, 11}) House().serverBuildList.push_back({static_cast<int>(House().serverBuildList.size()), id, false, {2 * id, 3}, {}});
    World().Room().Enter();
    // Barely a frame: long enough for the old bubble to go, too short for the furniture to be
    // complete.
    Advance(0.02);
    EXPECT_FALSE(Shown(taste)) << "it was the other cat's";
    EXPECT_FALSE(World().Building().GoBuildMode(true)) << "half of it would be missing, and saved so";
    Advance(1);
    EXPECT_TRUE(World().Building().GoBuildMode(true));
    // Putting up the saved furniture must not count as a change made by the player.
    EXPECT_FALSE(World().Building().HasChanges());
}

TEST_F(CatHouseRoomTest, OnlyThePlayerEndsATrip) {
    ASSERT_TRUE(Steps::Run("house trip 1; wait 1"));
    const auto answer = [this](const char* button) {
        Tap("GardenMenu/Panels/Trip/LeftBar/GoBackBtn");
        Advance(1.5);
        Tap(std::string("CatHouseMenu/Content/ExitConfirm/") + button);
        Advance(2);
    };
    answer("Btn_back");
    EXPECT_TRUE(World().Trip().OnTrip());
    // Refuses one type of request and lets the rest through, so what fails is the homecoming and
    // not the connection.
    server->refuses = [](const Json& request) { return request["type"].i32() == 5114; };
    answer("Btn_home");
    EXPECT_TRUE(World().Trip().OnTrip()) << "nothing was paid: it goes on";
    server->refuses = nullptr;
    // The same answer works once the server accepts it, so a refusal leaves the trip in a state
    // from which it can be ended.
    answer("Btn_home");
    EXPECT_FALSE(World().Trip().OnTrip());
}

TEST_F(CatHouseRoomTest, WhoPassesByOnATripHasAStory) {
    ASSERT_TRUE(Steps::Run("house trip 1; wait 1"));
    Advance(static_cast<double>(World().Trip().NowTripEvent()->npcTime) + 5);
    // Worked out before the tap, because the event is gone afterwards and its spot could no longer
    // be read.
    const Vec2 place = World().Trip().Spot(World().Trip().NowTripEvent()->npcSpot) + Vec2{0, 1};
    ASSERT_TRUE(World().Trip().Tapped(GardenCell::At(place), place));
    Advance(2);
    EXPECT_TRUE(Shown("HotelEventMenu/Stage"));
    EXPECT_EQ(World().Trip().NowTripEvent(), nullptr) << "and goes on";
}

TEST_F(CatHouseRoomTest, ASoundThatWasMutedStaysSo) {
    // Collected in the order of the trip's sounds, so the first number belongs to the first row of
    // the panel.
    const auto volumes = [] {
        std::vector<float> all;
        for (const auto* sound : World().Trip().Info()->Sounds()) all.push_back(sound->volumn);
        return all;
    };
    ASSERT_TRUE(Steps::Run("house trip 1; wait 1; house see 5; wait 1"));
    Tap("CatHouseMenu/Content/TripVolumn/Rows/VolumnRow/btn_mute");
    EXPECT_EQ(volumes(), (std::vector<float>{0, 0.5f, 0.5f}));
    // Home and off to the same place again: the muted sound stays at 0 and the other two at 0.5.
    ASSERT_TRUE(Steps::Run("house home; wait 1; house trip 1; wait 1"));
    EXPECT_EQ(volumes(), (std::vector<float>{0, 0.5f, 0.5f}));
}

TEST_F(CatHouseRoomTest, OfTwoPhotosThePlayerKeepsOne) {
    static constexpr int beach = 11;
    // Opens the camera panel for the same place with a given pose. The first photo is kept without
    // a question; later ones meet the choice between old and new.
    const auto take = [this](const char* pose) {
        SceneManager::GetInstance().PushUIPanel("CatHouse/CatHouseMenu", {CatHouseMenu::Panel::takePhoto, beach, 1, pose, 0.5f, true});
        Advance(3);
        Tap("CatHouseMenu/Content/TakePhoto/Buttons/Btn_take");
        Advance(1);
    };
    take("Idle_1");
    EXPECT_EQ(Houses().id2photoDic.at(beach).ani, "Idle_1");
    take("Lie");
    // Turning the new photo down must leave the stored pose alone, which is why the same pose is
    // taken again before it is accepted.
    Tap("CatHouseMenu/Content/TakePhoto/Choice/Btn_old");
    Advance(1);
    EXPECT_EQ(Houses().id2photoDic.at(beach).ani, "Idle_1");
    take("Lie");
    Tap("CatHouseMenu/Content/TakePhoto/Choice/Btn_new");
    Advance(1);
    EXPECT_EQ(Houses().id2photoDic.at(beach).ani, "Lie");
}

// The first answer, and whatever the cat says to it.
TEST_F(CatHouseRoomTest, AStoryIsToldOnEnteringAndItsAnswerCounts) {
    // The story is started by entering, so the flag and the mood have to be set while the garden
    // is closed.
    World().Menu().DoExit();
    Advance(1);
    House().firstEnter = true;
    House().mood = 60;
    Enter();
    ASSERT_TRUE(Shown("GardenMenu/Panels/Story"));
    // Presses on for as long as there is a next line. It stops at the answers, and is used again
    // for what the cat replies.
    const auto talk = [this] {
        while (Shown("GardenMenu/Panels/Story/Next")) {
            Need("GardenMenu/Panels/Story/Next").Need<Button>().Press();
            Advance(0.6);
        }
    };
    talk();
    Tap("GardenMenu/Panels/Story/Answers/0");
    Advance(0.6);
    talk();
    Advance(2);
    EXPECT_TRUE(Shown("GardenMenu/Panels/House"));
    EXPECT_GT(House().mood, 60);
    EXPECT_TRUE(CatHouses::WasToldToday(CHstoryTriggerType::每次进入宿舍, 0));
}

TEST_F(CatHouseRoomTest, AQuestEndsOnceAndTheNextOneComesLater) {
    const auto& tables = Table<CatHouseLoader>();
    // Finishes a story directly, without its panel. The choice is an index, and at() throws if the
    // story has no such answer.
    const auto answer = [&tables, this](int id, std::size_t choice) {
        const auto& story = *tables.GetStory(id);
        Houses().FinishStory(story, story.choices.at(choice));
        Advance(0.5);
    };
    // Story 131 opens the quest and story 141 closes it. In the latter, answer 0 hands the item
    // over and answer 1 puts it off.
    constexpr int begins = 131, ends = 141, gives = 0, searches = 1;
    answer(begins, 0);
    ASSERT_EQ(House().NowQuestEvent(), tables.GetStory(ends));
    answer(ends, searches);
    EXPECT_EQ(House().NowQuestEvent(), tables.GetStory(ends)) << "it waits";
    const RewardItem wanted = tables.id2StoryReqDic.at(ends).front();
    const auto has = [&wanted] { return Data<ItemPlayerData>().GetItemAmount(wanted.rewardItemID); };
    // Adds as many as are asked for, so there are enough whatever the account held before; the
    // total is then read into had.
    Data<ItemPlayerData>().AddItem(wanted.rewardItemID, wanted.rewardItemNum, ItemUsage::Debug, &listener);
    Advance(0.5);
    const int had = has();
    // Just two outcomes are allowed after an interruption: the quest still open with all items
    // there, or closed with the wanted number taken once. With 5 held and 2 wanted, that is 5 or
    // 3.
    AtEachKill([&] { answer(ends, gives); }, [&] {
        Advance(1);
        EXPECT_EQ(has(), House().NowQuestEvent() ? had : had - wanted.rewardItemNum) << "asked for once";
    });
    EXPECT_EQ(has(), had - wanted.rewardItemNum);
    EXPECT_EQ(House().NowQuestEvent(), nullptr);
    EXPECT_FALSE(House().CanGetSpEvent(CHstoryType::任务));
    ASSERT_TRUE(Steps::Run("house later 49"));
    EXPECT_TRUE(House().CanGetSpEvent(CHstoryType::任务));
}

TEST_F(CatHouseRoomTest, ANeglectedCatLeavesAndSaysWhy) {
    // The lowest bond and a mood below zero are the state in which the cat leaves; the open diary
    // is what holds it back.
    House().kizunaLv = CatHouseData::KizunaLvBase;
    House().mood = -5;
    ASSERT_TRUE(Steps::Run("house see 4; wait 1; house tick; wait 1.5"));
    EXPECT_GT(House().catId, 0) << "not while the player reads its diary";
    Tap("CatHouseMenu/BgMask -490 0");
    Advance(1);
    // With the diary closed, the next update lets the cat go. A house without a cat has an id of
    // zero or less.
    Houses().Req_UpdateCatHouseInfo();
    Advance(1.5);
    ASSERT_TRUE(Shown("CatHouseMenu/Content/Story"));
    EXPECT_LE(House().catId, 0);
    Tap("CatHouseMenu/Content/Story/Btn_Leave");
    Advance(2);
    EXPECT_FALSE(Shown("GardenMenu"));
}

// From a time of day and a daily window, gives the part that falls within the next twelve hours as
// a start and a length, in seconds. At 15 with a window from 22 to 7, the view ends at 3, so it
// shows 22 and a length of 5 hours. At 23 the window has begun, so it starts at 23 and lasts 8. At
// 7 the same window is just over and nothing is seen.
TEST(GardenClock, ShowsTheNextTwelveHours) {
    constexpr std::int64_t hour = 3600;
    const struct {
        int now, start, end;                       // hours
        std::optional<GardenClock::Window> seen;
    } cases[] = {{23, 22, 7, {{23 * hour, 8 * hour}}}, {15, 22, 7, {{22 * hour, 5 * hour}}}, {8, 21, 22, {}},
                 {14, 12, 13, {}}, {14, 22, 7, {{22 * hour, 4 * hour}}}, {3, 22, 7, {{3 * hour, 4 * hour}}}, {7, 22, 7, {}}};
    for (const auto& [now, start, end, seen] : cases) EXPECT_EQ(GardenClock::Ahead(now * hour, start * hour, end * hour), seen) << now << " " << start;
}
