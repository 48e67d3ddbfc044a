// The cats of the garden: who comes, where they walk, what they play with.
#include "game/garden/GardenCat.h"

#include "core/SceneManager.h"
#include "game/garden/Garden.h"
#include "support/ServerGame.h"

class GardenCatTest : public ServerGame {
protected:
    void SetUp() override {
        account = "month";
        ServerGame::SetUp();
        Login();
        Enter();
    }
    void Enter() {
        SceneManager::GetInstance().PushUIPanel("Garden/GardenMenu", {0});
        Advance(4);
    }
    static Garden& World() { return *Garden::Instance(); }
    static std::vector<int> Cats() {
        std::vector<int> cats;
        for (const auto& cat : World().catList) cats.push_back(cat->id);
        return cats;
    }
};

TEST_F(GardenCatTest, TheyWalkWhereTheyMayAndOnlyThoseInSightAreDrawn) {
    ASSERT_EQ(static_cast<int>(World().catList.size()), World().Data().starWithCats);
    std::vector<GardenCell> before;
    for (const auto& cat : World().catList) before.push_back(cat->point);
    int moved = 0;
    for (int second = 0; second < 40; ++second) {
        Advance(1);
        for (const auto& cat : World().catList) {
            EXPECT_TRUE(World().grid.Contains(cat->point) && !World().grid.ConstAt(cat->point)) << cat->point.x << " " << cat->point.y;
            EXPECT_EQ(cat->transform.Get() != nullptr, cat->showing);
            if (cat->state == GardenCat::State::idle) EXPECT_EQ(cat->showing, World().InCamSight(cat->point.x));
        }
    }
    for (std::size_t i = 0; i < before.size(); ++i) moved += World().catList[i]->point != before[i];
    EXPECT_GT(moved, 0);
}

TEST_F(GardenCatTest, TheSameCatsAllDay) {
    const std::vector<int> cats = Cats();
    RelaunchAtServer();
    Login();
    Enter();
    EXPECT_EQ(Cats(), cats);
}

TEST_F(GardenCatTest, ACatPlaysAndGoesOnWithItsLife) {
    GardenCat& cat = **std::find_if(World().catList.begin(), World().catList.end(), [](const auto& one) { return one->showing; });
    const GardenCell toy = cat.point + GardenCell{1, 0};
    cat.CommandGoPlay(false, toy, true, 19, true, 3, "");
    cat.CommandGoPlay(false, {5, 0}, true, 19, false, 3, "");  // it is busy
    EXPECT_EQ(cat.point, toy);
    Advance(1.1);
    EXPECT_EQ(cat.state, GardenCat::State::jumpingPlay);
    Advance(cat.Ani()->Length("Success") + 1);
    EXPECT_EQ(cat.state, GardenCat::State::playing);
    EXPECT_EQ(cat.Ani()->Object().LocalScale(), Vec2()) << "it is inside";
    Advance(2.5);
    EXPECT_EQ(cat.state, GardenCat::State::idle);
    EXPECT_EQ(cat.Ani()->Object().LocalScale(), (Vec2{1, 1}));
}
