/*
 * Feeds a cat through the real menus and checks what a meal costs and brings. ChooseFood opens the
 * indoor screen if needed, picks a dish and leaves the meal running; the test then lets time pass,
 * reads the result from the screen and closes it with Leave. Food, closeness and the weekly task
 * are compared with their values from before the meal. A second test has the server refuse the
 * meal and expects nothing to change.
 */
#include "core/Steps.h"
#include "engine/Controls.h"
#include "engine/Random.h"
#include "engine/Text.h"
#include "game/building/IndoorManager.h"
#include "game/cats/PlayerCatsData.h"
#include "game/deeds/TaskPlayerData.h"
#include "game/guests/ShoppingManager.h"
#include "game/items/ItemPlayerData.h"
#include "support/ServerGame.h"
#include "ui/menus/UIConstant.h"

class MealTest : public ServerGame {
protected:
    static constexpr int cat = 1;
    const std::string note = "GrowingUpMenu/UpgradePanel";
    void SetUp() override {
        ServerGame::SetUp();
        // A fixed seed makes the meals turn out the same on each run.
        Random::Seed(7);
        Login();
        Manager<ShoppingManager>().OnClear();  // guests buy the same dishes
        IndoorManager::CatToInviteOrFeed = cat;
    }
    static PlayerCatsData& Cats() { return Data<PlayerCatsData>(); }
    static int Food() { return Data<ItemPlayerData>().GetItemAmount("8_1"); }
    static float Closeness() { return Cats().GetCatTempData(cat).closeness; }
    // A failed ASSERT in here ends only this helper, and the test that called it goes on.
    void ChooseFood() {
        if (!Shown("UIIndoor")) ASSERT_TRUE(Steps::Run(std::string("open ") + UIConstant::UI_Menu_NewIndoor + "; wait 1"));
        Need("UIButton/InteractUI/Feed").Need<Button>().Press();
        Advance(1);
        Need("FeedMenu/BG/ItemList/Viewport/Content").Child(1).Child(0).Need<Button>().Press();  // the page in the middle is the one on show
        Advance(1);
    }
    void Leave() {
        Tap("GrowingUpMenu/BlackBG -500 -280");
        Advance(1);
    }
};

TEST_F(MealTest, EachTakesOneDishAndAGoodOneBringsTheClosenessShown) {
    const auto fed = [] { return Data<TaskPlayerData>().Find(TaskPeriod::Week, 3)->taskProcess; };
    int good = 0;
    // Which dish is liked isn't known beforehand, so it eats until three were liked, with 30 meals
    // as the limit.
    for (int meal = 0, countedBefore = fed(); meal < 30 && good < 3; ++meal) {
        const int dishes = Food();
        const float before = Closeness();
        ChooseFood();
        Advance(0.9);
        Picture("meal_cards" + std::to_string(meal));
        Advance(9);
        Picture("meal_end" + std::to_string(meal));
        EXPECT_EQ(Food(), dishes - 1);
        const float after = Closeness();           // it came with the dish, whenever the game ends
        EXPECT_FALSE(Shown("CommonCatLevelUp"));   // but a new level isn't told before the end
        const bool liked = Shown("GrowingUpMenu/Foster/Gain");
        // A meal that wasn't liked shows no gain and counts as 0, so the same closeness check
        // below serves both cases.
        const int gain = liked ? std::stoi(Need("GrowingUpMenu/Foster/Gain/Val").Need<Text>().text) : 0;
        EXPECT_EQ(gain > 0, liked);
        good += liked;
        EXPECT_EQ(after, before + static_cast<float>(gain));
        EXPECT_EQ(Cats().CheckUnLockCatFP(cat), good == 0) << "and its taste is known";
        Leave();
        EXPECT_EQ(Shown(note), good == 3);
        // The meal index starts at 0, hence the +1, and the task stops at 15: from 0, the fifth
        // meal gives 5 and the twentieth still 15.
        EXPECT_EQ(fed(), std::min(15, countedBefore + meal + 1)) << "whether it was liked or not";
    }
    ASSERT_EQ(good, 3);
    // The first Leave after the third good meal brought up the note, so a second tap is needed to
    // close the menu.
    Leave();
    EXPECT_FALSE(Shown("GrowingUpMenu"));
    RelaunchAtServer();
    Login();
    EXPECT_TRUE(Cats().IsFat(cat));
}

TEST_F(MealTest, ARefusalLeavesFoodAndCloseness) {
    const int dishes = Food();
    const float before = Closeness();
    GameServer::On(603, [](Json&, const Json&, Json&) { return -3; });
    ChooseFood();
    EXPECT_TRUE(Shown("FeedMenu"));
    EXPECT_FALSE(Shown("GrowingUpMenu"));
    EXPECT_EQ(Food(), dishes);
    EXPECT_EQ(Closeness(), before);
}
