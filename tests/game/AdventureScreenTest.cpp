/*
 * Plays adventures through the real scene with a logged-in account. GoOut asks Adv_Manager for a
 * map, part and team and lets time pass until Run finds the UIAdvanture screen, whose run the
 * tests then drive with taps, pointer events or direct calls. Wait and Advance move the game on
 * until a state or panel is there. The outcome is read from the run, the screen and the player
 * data, in some tests after a relaunch and a second login.
 */
#include <gtest/gtest.h>

#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "engine/Random.h"
#include "game/adventure/ObsBehave.h"
#include "game/adventure/screen/AdvDrops.h"
#include "game/adventure/screen/BGPrefabsSpawn.h"
#include "game/adventure/screen/EventPage.h"
#include "game/adventure/screen/GameOverMenu.h"
#include "game/adventure/screen/RoadLife.h"
#include "game/adventure/screen/UIAdvanture.h"
#include "game/cardbattle/CardGamePanel.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/story/NewStoryManager.h"
#include "game/story/PlayerStoryData.h"
#include "support/ServerGame.h"

// A run as the player sees it, in the scene, with the server.
class AdventureScreenTest : public ServerGame {
protected:
    void SetUp() override {
        account = "month";
        ServerGame::SetUp();
        Random::Seed(7);
        Login();
    }
    // Looks the screen up anew at each call, because a pointer kept from an earlier run could go
    // stale when the scene changes. Null is what GoOut takes as its sign to go on waiting.
    AdvGameManager* Run() {
        auto* screen = SceneManager::Current() ? dynamic_cast<UIAdvanture*>(SceneManager::GetInstance().GetUIBaseWithoutCreate("UIAdvanture")) : nullptr;
        return screen ? &screen->Run() : nullptr;
    }
    void GoOut(int map, int part, const AdvManager::Team& team) {
        Adv_Manager::GoScene(map, part, team);
        for (int i = 0; i < 300 && (!Run()); ++i) Advance(0.1);
        ASSERT_TRUE(Run());
    }
    // Runs up to 6000 frames, which is 300 seconds at 0.05. The condition is asked before a frame
    // and once more for the result, so it must still hold when asked twice in a row, and one that
    // plays a card does so again at that last call.
    template <class Condition>
    bool Wait(double frame, Condition condition) {
        for (int i = 0; i < 6000 && !condition(); ++i) App::Frame(frame);
        return condition();
    }
};

TEST_F(AdventureScreenTest, CatsComeCloserOnceAndEverybodyGetsHome) {
    auto& cats = Data<PlayerCatsData>();
    // Level and points in one number: level 2 with 35 points gives 20035. A gain of 10 shows as 10
    // as long as the level stays the same.
    const auto points = [&cats](int cat) { return cats.GetCatTempData(cat).closenessLv * 10000 + static_cast<int>(cats.GetCatTempData(cat).closeness); };
    const int before = points(16), other = points(17);
    const ItemPlayerData::Counts bag = Data<ItemPlayerData>().GetAllAdvItem();
    GoOut(1, 1, {16, 0, 0});
    ASSERT_TRUE(Wait(0.2, [&] {
        const GameObject* cards = GameObject::FindInScenes("UIAdvanture/CardPanel");  // a fight: any card will do
        if (cards) cards->Get<CardGamePanel>()->Manager().UseCard(0);
        return Run()->IsOver();
    }));
    ASSERT_TRUE(Wait(0.1, [&] { return Shown("GameOverMenu/Content/Quit"); }));
    Advance(1);
    // Either ending will do, since the fight decides it. Cat 17 isn't in the team and must keep
    // what it had.
    EXPECT_EQ(points(16) - before, Run()->IsGameWin() ? 10 : 3);
    EXPECT_EQ(points(17), other);
    Picture("run_over");
    EXPECT_TRUE(Shown("GameOverMenu/Content/Cats/0/Closeness"));
    const auto finds = AdvRunResult(*Run(), 0, {}).finds;
    EXPECT_GT(finds.size(), 1u) << "an enemy drops more than money";
    // Money, with ids in 2_, is left out, as are finds that the pool doesn't mark as items. Find
    // gives null for something the player didn't own before, which counts as 0: with 3 before and
    // 5 now, the run must list 2.
    for (const auto& [item, count] : finds)
        if (AdvPoolItem::Find(item).isItem && !item.starts_with("2_")) EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount(item) - (bag.Find(item) ? *bag.Find(item) : 0), count) << item << " was brought home";
    // The same run is shown again with cat 16 starting and ending at its highest level, so the
    // closeness line seen above has to go.
    AdvRunResult again(*Run(), 10, {});
    again.growth[16].lvFrom = again.growth[16].lvTo = Table<CatsExcelLoader>().GetCatMaxLevel(16);
    Need("GameOverMenu").Need<GameOverMenu>().DoOnEntering({again});
    EXPECT_FALSE(Shown("GameOverMenu/Content/Cats/0/Closeness")) << "it was as close as it can be";
    Tap("GameOverMenu/Content/Quit");
    EXPECT_TRUE(Wait(0.1, [&] { return Shown("HotelMenu"); }));
}

// Goes through several ends of a run: Replay, Quit, a relaunch past an obstacle, a relaunch after
// the leaving signal, and a kill during GameOver. The finds must arrive once, neither lost nor
// doubled.
TEST_F(AdventureScreenTest, WhatWasFoundComesHomeOnEachWay) {
    const auto has = [](const char* item) { return Data<ItemPlayerData>().GetItemAmount(item); };
    const auto find = [this] {
        GoOut(1, 1, {16, 0, 0});
        ASSERT_TRUE(Wait(0.05, [&] { return Run() && Run()->GetGameFlow() == AdvGameManager::GameFlow::Walking; }));
        for (int i = 0; i < 5; ++i) Run()->PickUp("4_1");
    };
    int before = has("4_1");
    for (const char* way : {"Replay", "Quit"}) {
        find();
        Tap("UIAdvanture/Title/Pause");
        Advance(0.5);
        Tap(std::string("UIAdvanture/Pause/Board/") + way);
        Advance(2);
        // The baseline rises inside the comparison: from 12 in the store, Replay must lead to 17
        // and Quit to 22.
        EXPECT_EQ(has("4_1"), before += 5) << way;
    }
    find();
    Run()->FastThrough(1);
    ASSERT_TRUE(Wait(0.2, [&] {                          // past the first obstacle
        const GameObject* cards = GameObject::FindInScenes("UIAdvanture/CardPanel");
        if (cards) cards->Get<CardGamePanel>()->Manager().UseCard(0);
        return has("4_1") > before;
    }));
    // Counted instead of taken as 5, because the way past the obstacle may have brought more of
    // the same.
    const int found = has("4_1") - before;
    EXPECT_FALSE(Run()->IsOver());
    RelaunchAtServer();
    Login();
    EXPECT_EQ(has("4_1"), before += found) << "the phone ended the game on the way";
    find();
    // No obstacle is waited for this time, so this signal is what stands between the find and the
    // relaunch.
    App::leaving.Raise();
    RelaunchAtServer();
    Login();
    EXPECT_EQ(has("4_1"), before += 5) << "and while it was out of sight";
    find();
    auto& screen = *SceneManager::GetInstance().GetUIBase("UIAdvanture");
    bool isOver = false;
    // Wherever the act is cut off, the check asks for the same total, which is why before isn't
    // raised here.
    AtEachKill([&] {
        dynamic_cast<UIAdvanture&>(screen).GameOver(true);
        Advance(0.5);
        isOver = true;
    }, [&] { EXPECT_EQ(has("4_1"), before + 5); });
    // Shows that the act reached its last line, so the checks weren't made on interrupted attempts
    // alone.
    EXPECT_TRUE(isOver);
}

TEST_F(AdventureScreenTest, ANewRecipeIsLearnedAndAKnownOneBringsItsDish) {
    const auto& kitchen = Data<KitchPlayerData>();
    const Item* missing = nullptr;
    // There is no break, so the last dish that the kitchen doesn't know is taken.
    for (const auto& [id, dish] : *Table<AdvBonusLoader>().GetItemDic(ItemType::FoodProduct))
        if (!kitchen.GetKitchenItemData(dish->itemID)) missing = dish.get();
    ASSERT_TRUE(missing);
    // A recipe's id is the dish's id without its first two characters, so a dish 7_12 would have
    // the recipe 12.
    const std::string known = kitchen.kitchenItemDataDic.begin()->first, recipe = missing->itemID.substr(2);
    const auto has = [](const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); };
    const int dishes = has(missing->itemID), knownDishes = has(known);
    GoOut(1, 1, {16, 0, 0});
    Run()->PickUp(recipe);
    Run()->PickUp(known.substr(2));
    AdvRunResult result(*Run(), 0, {});
    // The new recipe stays a recipe, while the known one is turned into its dish. The order is
    // that of picking up, which the text of find 0 relies on below.
    EXPECT_EQ(result.finds, (std::vector<std::pair<std::string, int>>{{recipe, 1}, {known, 1}}));
    auto& screen = dynamic_cast<UIAdvanture&>(*SceneManager::GetInstance().GetUIBase("UIAdvanture"));
    screen.GameOver(true);
    ASSERT_TRUE(Wait(0.1, [&] { return Shown("GameOverMenu/Content/Quit"); }));  // by then everything has been asked for twice
    Advance(1);
    Picture("run_recipe");
    EXPECT_TRUE(kitchen.GetKitchenItemData(missing->itemID));
    EXPECT_EQ(has(missing->itemID), dishes);
    EXPECT_EQ(has(known), knownDishes + 1);
    EXPECT_EQ(Need("GameOverMenu/Content/Finds/0/Text").Need<Text>().text, "菜谱");
}

TEST_F(AdventureScreenTest, TheFirstFightOfANewPlayerExplainsTheCards) {
    auto& stories = Manager<NewStoryManager>();
    // Makes the account a new player's, and has to happen before the run starts, as the lesson
    // begins during it.
    Data<PlayerStoryData>().playerVersion = 0;
    GoOut(1, 1, {16, 17, 0});
    ASSERT_TRUE(Wait(0.1, [&] { return stories.CurrentStory() == NewStoryManager::CardLesson; }));
    // Half a second passes whether or not there was a button to tap, so a loop of 100 calls covers
    // at least 50 seconds.
    const auto next = [this] {
        if (Shown("NewStoryMenu/Next")) Tap("NewStoryMenu/Next");
        Advance(0.5);
    };
    for (int i = 0; i < 100 && !Shown("NewStoryMenu/PageParent/Tutorial"); ++i) next();
    Advance(0.5);
    const auto& panel = *Need("UIAdvanture/CardPanel").Get<CardGamePanel>();
    const std::size_t cards = panel.CatCards().size();
    // The finger takes the first card 95 along x and then 170 along y, each way in 20 drags of a
    // twentieth: 4.75 and then 8.5 at a time. A frame passes after each drag, so the panel sees a
    // movement and not a leap.
    Vec2 at = panel.CatCards().front()->WorldPosition();
    Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld(at));
    for (const Vec2 by : {Vec2{95, 0}, Vec2{0, 170}})
        for (int i = 0; i < 20; ++i) {
            Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld(at += by * 0.05f));
            Advance(0.017);
        }
    Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld(at));
    for (int i = 0; i < 100 && stories.isPlayingStory; ++i) next();
    EXPECT_TRUE(stories.CheckStoryRefId(NewStoryManager::CardLesson));
    EXPECT_LT(panel.CatCards().size(), cards);
    EXPECT_TRUE(Wait(0.2, [&] {                      // and the fight goes on
        panel.Manager().UseCard(0);
        return Run()->IsOver();
    }));
}

TEST_F(AdventureScreenTest, WhoeverComesWalksStepByStep) {
    GoOut(1, 2, {1, 2, 3});                              // an enemy comes first
    ASSERT_TRUE(Wait(0.05, [&] { return Run()->GetGameFlow() == AdvGameManager::GameFlow::Walking; }));
    Run()->FastThrough(1);
    ASSERT_TRUE(Wait(0.05, [&] { return Shown("UIAdvanture/View/Obs"); }));
    const GameObject& enemy = Need("UIAdvanture/View/Obs");
    // Follows the enemy for as long as ObsNow is above zero. In a sixtieth of a second it may move
    // by 20 at most: from 400 to 385 is a step, from 400 to 370 a jump.
    for (float before = enemy.AnchoredPosition().x, after = 0; Run()->GetCurrentObsBehave()->ObsNow() > 0; before = after) {
        App::Frame(1 / 60.0);
        after = enemy.AnchoredPosition().x;
        ASSERT_LE(std::abs(after - before), 20) << "it jumped";
    }
}

TEST_F(AdventureScreenTest, TheRoadReachesFarEnoughForAPhoneThatIsUnfolded) {
    constexpr float edge = 704;
    GoOut(1, 1, {16, 0, 0});
    // Ten seconds of walking in 50 looks, so that the road is measured while its tiles move.
    for (int i = 0; i < 50; ++i) {
        Advance(0.2);
        float left = 0, right = 0;
        for (const GameObject* tile : Need("UIAdvanture/View/Ground").Children()) {
            // The position counts as the middle of a tile: one at 600 with a width of 256 reaches
            // 728, which is past the edge of 704.
            left = std::min(left, tile->WorldPosition().x - tile->Size().x / 2);
            right = std::max(right, tile->WorldPosition().x + tile->Size().x / 2);
        }
        ASSERT_TRUE(left <= -edge && right >= edge) << left << " to " << right;
    }
}

TEST_F(AdventureScreenTest, WhatPassesBelowAFingerIsTouched) {
    GoOut(1, 1, {1, 2, 3});
    ASSERT_TRUE(Wait(0.05, [&] { return Run()->GetGameFlow() == AdvGameManager::GameFlow::Walking; }));
    const auto items = Need("UIAdvanture/View/Blocks").GetInChildren<InteractableItem>();
    Steps::hand = {0.2, {16, 0}};
    int meant = 0, touched = 0;
    Need("UIAdvanture/View").Need<BGPrefabsSpawn>().onTap.Add(&listener, [&](InteractableItem&) { ++touched; });
    for (int tap = 0; tap < 60; ++tap) {
        // Brings back the items that earlier taps have used up, so they can be touched again in
        // this round.
        for (InteractableItem* item : items) item->OnAwake(true);
        const Vec2 place{200, items.front()->Object().WorldPosition().y};
        // Asks beforehand who would take a tap at this place. The place stands still while the
        // items pass through it, so some taps are meant for an item and others aren't.
        const GameObject* taker = Pointer::TakesTap(Pointer::ObjectUnder(place));
        meant += taker && taker->Get<InteractableItem>();
        Steps::Press(place);
    }
    // Without some real targets the equality below could hold with zero on both sides.
    EXPECT_GT(meant, 3);
    EXPECT_EQ(touched, meant);
}

TEST_F(AdventureScreenTest, EachMouseThatIsPressedFlees) {
    GoOut(1, 1, {1, 2, 3});
    ASSERT_TRUE(Wait(0.05, [&] { return Run()->GetGameFlow() == AdvGameManager::GameFlow::Walking; }));
    Steps::hand = {0.2, {16, 0}};
    constexpr int mice = 6;                              // then an obstacle comes
    MiniEnemiesSpawn& animals = Run()->Animals();
    int fled = 0;
    for (int i = 0; i < mice; ++i) {
        animals.Reset();
        animals.ActiveSpawn({i % 2 ? 1 : MiniEnemy::SinMouse});
        // Fine frames and a limit of 300 catch the mouse on its way, before it has run past.
        ASSERT_TRUE(Wait(1 / 60.0, [&] { return !animals.All().empty() && animals.All().front().x < 300; }));
        const MiniEnemy& mouse = animals.All().front();
        // The mouse's x and y are relative to its lane, so the lane's position is added. The press
        // lands 45 beyond the mouse's own point in y.
        Steps::Press(Need("UIAdvanture/View/Road").Need<RoadLife>().Lane(mouse.lane).WorldPosition() + Vec2{mouse.x, mouse.y + 45});
        fled += mouse.state == MiniEnemy::State::Fled;
    }
    EXPECT_EQ(fled, mice);
}

TEST_F(AdventureScreenTest, AFingerPicksUpWhatItPassesOver) {
    GoOut(1, 1, {1, 2, 3});
    ASSERT_TRUE(Wait(0.05, [&] { return Run()->GetGameFlow() == AdvGameManager::GameFlow::Walking; }));
    Need("UIAdvanture").Need<UIAdvanture>().Drops().Spawn({"4_1"}, {300, 0});
    Advance(0.6);
    const GameObject& drop = Need("UIAdvanture/View/Stage").Child(0);
    // The finger goes down 120 beside the drop and only then moves onto it, so the drop has to
    // react to the passing and not to a press. Its position is read again for each event, as it
    // may have moved.
    const auto pass = [&] {
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld(drop.WorldPosition() - Vec2{120, 0}));
        Advance(0.05);
        Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld(drop.WorldPosition()));
        Advance(0.05);
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld(drop.WorldPosition()));
        Advance(0.05);
        return Run()->BagItemTotalAmount().Contains("4_1");
    };
    // The back key opens the pause and, pressed again, closes it. The same gesture must fail in
    // between and work afterwards.
    App::onBack();
    Advance(0.5);
    EXPECT_FALSE(pass()) << "below the board of the pause";
    App::onBack();
    Advance(0.5);
    EXPECT_TRUE(pass());
}

TEST_F(AdventureScreenTest, WhatWasPickedGrowsWhereItStood) {
    GoOut(1, 3, {1, 2, 3});
    ASSERT_TRUE(Wait(0.05, [&] { return Run()->GetGameFlow() == AdvGameManager::GameFlow::Walking; }));
    int moved = 0;
    for (InteractableItem* item : Need("UIAdvanture/View/Blocks").GetInChildren<InteractableItem>()) {
        item->OnAwake(true);
        const Vec2 home = item->Object().AnchoredPosition();
        item->Need<Button>("").Press();
        Advance(0.4);
        // Counts the items that really left their place, since coming home proves nothing for one
        // that never moved.
        moved += item->Object().AnchoredPosition() != home;
        item->OnAwake(true);
        EXPECT_EQ(item->Object().AnchoredPosition(), home) << item->Object().name;
    }
    EXPECT_GT(moved, 0);
}

TEST_F(AdventureScreenTest, TheBackKeyGoesOnThroughAFateCard) {
    GoOut(1, 1, {1, 2, 3});
    AdvEventData data;
    data.name = "x";
    // An event made by hand saves waiting for one on the road. It stays alive to the end of the
    // test, longer than the page that shows it.
    EventBehave event(*Run(), data);
    Need("UIAdvanture").GetInChildren<EventPage>(true).front()->Show(Need("UIAdvanture").Need<UIAdvanture>(), event);
    Advance(1);
    // No card is chosen yet, so this press must leave the page open: the next step still needs its
    // cards. After the choice the same key closes the page but not the adventure.
    App::onBack();
    Advance(0.5);
    Need("UIAdvanture/EventPage/CardPage/Cards").Child(0).Need<Button>().Press();
    ASSERT_TRUE(Wait(0.05, [&] { return Shown("UIAdvanture/EventPage/Board"); }));
    Advance(1);
    App::onBack();
    Advance(1);
    EXPECT_FALSE(Shown("UIAdvanture/EventPage"));
    EXPECT_TRUE(Shown("UIAdvanture"));
}

TEST_F(AdventureScreenTest, TheWayIsPausedByWhoeverOpensSomething) {
    GoOut(1, 1, {1, 2, 3});
    ASSERT_TRUE(Wait(0.05, [&] { return Run()->GetGameFlow() == AdvGameManager::GameFlow::Walking; }));
    Tap("UIAdvanture/BagBut");
    Advance(0.5);
    Run()->PickUp("4_1");
    // The pattern for each thing opened here: note the unit once it is open, see that it stays the
    // same for some seconds, close it, and see that the cats walk on.
    const int unit = Run()->CurUnit();
    Advance(3);
    EXPECT_EQ(Run()->CurUnit(), unit);
    Tap("UIAdvanture/Bag/Board/Close");
    Advance(2);
    EXPECT_GT(Run()->CurUnit(), unit);
    SceneManager::GetInstance().PushUIPanel("ChooseMapMenu");      // or any other menu
    Advance(0.5);
    const int covered = Run()->CurUnit();
    Advance(3);
    EXPECT_EQ(Run()->CurUnit(), covered);
    SceneManager::GetInstance().GetUIBase("ChooseMapMenu")->DoExit();
    Advance(2);
    EXPECT_GT(Run()->CurUnit(), covered);
    SceneManager::GetInstance().DoShowWaitingNetwork();
    Advance(0.5);
    const int energy = Run()->CurEnergy(), alone = Run()->CurUnit();
    Advance(5);
    EXPECT_EQ(Run()->CurEnergy(), energy) << "the player can do nothing, so nothing happens to the cats";
    EXPECT_EQ(Run()->CurUnit(), alone);
    SceneManager::GetInstance().DoHideWaitingNetwork();
    Advance(2);
    EXPECT_GT(Run()->CurUnit(), alone);
    Tap("UIAdvanture/Title/Pause");
    Advance(0.5);
    EXPECT_TRUE(Run()->IsPause());
    Tap("UIAdvanture/Pause/Board/Quit");
    EXPECT_TRUE(Wait(0.1, [&] { return Shown("HotelMenu"); }));
}
