#include <cmath>

#include "core/SceneManager.h"
#include "core/Steps.h"
#include "data/NewCommonLoader.h"
#include "engine/Canvas.h"
#include "engine/Figure.h"
#include "engine/Pointer.h"
#include "engine/Random.h"
#include "engine/Text.h"
#include "game/cats/PlayerCatsData.h"
#include "game/hotel/GuestPatrolManager.h"
#include "game/hotel/RoomsData.h"
#include "game/hotel/UIIndoor.h"
#include "support/ServerGame.h"
#include "ui/menus/UIConstant.h"

using State = IndoorSpawn::CatState;

class HallTest : public ServerGame {
protected:
    void SetUp() override {
        ServerGame::SetUp();
        Random::Seed(7);
        Login();
        for (auto& [id, source] : GameManager::GetLoader<NewCommonLoader>(LoaderType::NewCommon)->allDropOutItemDataDic)
            for (auto& [type, chance] : source.typeDataList) chance.basePercent = 0;  // nothing is found while touching cats
        ASSERT_TRUE(Steps::Run(std::string("open ") + UIConstant::UI_Menu_NewIndoor));
        Hall().Object().Need<GuestPatrolManager>().ReleaseManager();  // guests would stand in the finger's way
    }
    static UIIndoor& Hall() { return dynamic_cast<UIIndoor&>(*SceneManager::GetInstance().GetUIBase(UIConstant::UI_Menu_NewIndoor)); }
    static IndoorSpawn& FirstCat() { return Hall().Seat(0); }
    static Vec2 Middle(const IndoorSpawn& seat) { return Screen::FromWorld(seat.Object().ToWorld()(seat.Object().GetRect().Center())); }
    static void Finger(PointerEvent::Kind kind, Vec2 place) { Pointer::Feed(0, kind, place); }
    void TapCat(IndoorSpawn& seat) {
        Finger(PointerEvent::Kind::Down, Middle(seat));
        Advance(0.05);
        Finger(PointerEvent::Kind::Up, Middle(seat));
        Advance(0.35);                             // its hop is over
    }
    void TapCat(int times) {
        for (int i = 0; i < times; ++i) TapCat(FirstCat());
    }
};

TEST_F(HallTest, ItsCatsStayOnTheFloorAndWhoIsNearerCoversTheOthers) {
    for (int second = 0; second < 60; ++second) {
        Advance(1);
        float above = 1000;
        for (const GameObject* one : Hall().layoutParent->Children()) {
            if (!one->Get<IndoorSpawn>()) continue;  // a guest that has been put away
            const Vec2 place = one->LocalPosition();
            EXPECT_LE(place.y, above + 1);
            above = place.y;
            if (one->Get<IndoorSpawn>()->CurrentCatId) EXPECT_TRUE(Hall().CheckPosInSafeArea(place) || second < 2) << place.x << " " << place.y;
        }
    }
}

TEST_F(HallTest, ACatThatIsTappedAgainAndAgainSwearsThenIsAngryThenRuns) {
    TapCat(2);
    EXPECT_NE(FirstCat().curCatState, State::Swear);
    TapCat(1);
    EXPECT_EQ(FirstCat().curCatState, State::Swear);
    TapCat(3);
    EXPECT_EQ(FirstCat().curCatState, State::Angry);
    TapCat(4);
    EXPECT_EQ(FirstCat().curCatState, State::Run);
    Advance(12);
    EXPECT_NE(FirstCat().lastCatState, State::Run) << "it has calmed down";
    TapCat(1);
    Advance(1.2);
    TapCat(2);
    EXPECT_NE(FirstCat().curCatState, State::Swear) << "a pause makes good";
}

TEST_F(HallTest, ACatThatIsHeldCanBeCarriedAndLandsOnTheFloor) {
    IndoorSpawn& cat = FirstCat();
    Finger(PointerEvent::Kind::Down, Middle(cat));
    Advance(0.9);
    EXPECT_NE(cat.curCatState, State::PullUp);
    Advance(0.2);
    ASSERT_EQ(cat.curCatState, State::PullUp);
    const Vec2 high = Screen::FromWorld({-100, 150});
    Finger(PointerEvent::Kind::Drag, high);
    Advance(0.1);
    EXPECT_GT(cat.Object().LocalPosition().y, 0);
    Finger(PointerEvent::Kind::Up, high);
    Advance(0.1);
    EXPECT_TRUE(Hall().CheckPosInSafeArea(cat.Object().LocalPosition()));
    Advance(10);
    EXPECT_NE(cat.curCatState, State::PullDown) << "it goes on with its life";
}

TEST_F(HallTest, TheToyBringsClosenessOnceADayAndTheTapsAreTheGamesAgainWhenThePlayerLeaves) {
    auto& cats = Module<PlayerCatsData>(PlayerDataKind::Cats);
    IndoorSpawn& cat = FirstCat();
    const auto stroke = [&](double seconds) {
        Finger(PointerEvent::Kind::Down, Middle(cat));
        Finger(PointerEvent::Kind::Drag, Middle(cat) + Vec2{45, 0});
        Advance(seconds);
        Finger(PointerEvent::Kind::Up, Middle(cat));
        Advance(1);
    };
    stroke(3);
    EXPECT_EQ(cats.GetTouchCatCount(), 0) << "not long enough";
    stroke(4.5);
    EXPECT_EQ(cats.GetTouchCatCount(), 1);
    EXPECT_TRUE(cats.CheckCatTouch(cat.CurrentCatId));
    stroke(4.5);
    EXPECT_EQ(cats.GetTouchCatCount(), 1);
    EXPECT_TRUE(Hall().touchManager->IsInteractMode());
    Hall().DoExit();
    Advance(1);
    EXPECT_FALSE(Hall().touchManager->IsInteractMode());
}

TEST_F(HallTest, WhoMovesInIsThereAtOnceAndChangedFurniturePopsIn) {
    auto& cats = Module<PlayerCatsData>(PlayerDataKind::Cats);
    ASSERT_EQ(Hall().Seat(4).CurrentCatId, 0);
    cats.SetCatToRoom(5, IndoorManager::CurrentRoom());
    IndoorManager::SetFurnRefreshFlag(1);
    Hall().JumpToRoom(IndoorManager::CurrentRoom());
    EXPECT_EQ(Hall().Seat(4).CurrentCatId, 5);
    const GameObject &sofa = Hall().Need("RoomContent/Room/Content/2"), &lamp = Hall().Need("RoomContent/Room/Content/6");
    const float rest = sofa.LocalPosition().y;
    EXPECT_EQ(sofa.LocalScale().x, 0);
    EXPECT_EQ(lamp.LocalScale().x, 1);
    Advance(0.1);
    Hall().RefreshCurrentRoomDeco();               // in the middle of its hop
    EXPECT_NEAR(sofa.LocalPosition().y, rest, 0.01f);
    EXPECT_EQ(sofa.LocalScale().x, 1) << "once is enough";
}
