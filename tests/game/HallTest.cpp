/*
 * Watches the cats in the open hall and plays with them: tapping, carrying, stroking,
 * photographing and moving them in and out. The fixture seeds chance, logs in, opens the hall and
 * sends its guests away, and the tests then feed taps or raw pointer events and move time on in
 * small steps. Results are read from the state of a seat, from the player's data and from the list
 * of sounds that are playing. Most timings matter, as holding, repeated taps and calming down
 * depend on how many seconds lie between two events.
 */
#include <cmath>

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Audio.h"
#include "engine/Canvas.h"
#include "engine/Figure.h"
#include "engine/Pointer.h"
#include "engine/Random.h"
#include "engine/Text.h"
#include "game/building/RoomsData.h"
#include "game/cats/CatInteractionLoader.h"
#include "game/cats/ChooseACatMenu.h"
#include "game/cats/PlayerCatsData.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/hotel/GuestPatrolManager.h"
#include "game/hotel/RoomScrollUtil.h"
#include "game/hotel/UIIndoor.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/tables/NewCommonLoader.h"
#include "support/KnownGuests.h"
#include "support/ServerGame.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/ObjectPool.h"

using State = IndoorSpawn::CatState;

class HallTest : public ServerGame {
protected:
    void SetUp() override {
        ServerGame::SetUp();
        // Seeded before the login, so that whatever is drawn from then on comes out the same in
        // each run.
        Random::Seed(7);
        Login();
        IntroduceNewGuests();
        for (auto& [id, source] : Table<NewCommonLoader>().allDropOutItemDataDic)
            for (auto& [type, chance] : source.typeDataList) chance.basePercent = 0;  // nothing is found while touching cats
        ASSERT_TRUE(Steps::Run(std::string("open ") + UIConstant::UI_Menu_NewIndoor));
        Hall().Object().Need<GuestPatrolManager>().ReleaseManager();  // guests would stand in the finger's way
    }
    // Looks the menu up anew at each call and throws if a menu of another type answers. The hall
    // must have been opened before, and it can still be asked after it was closed.
    static UIIndoor& Hall() { return dynamic_cast<UIIndoor&>(*SceneManager::GetInstance().GetUIBase(UIConstant::UI_Menu_NewIndoor)); }
    static IndoorSpawn& FirstCat() { return Hall().Seat(0); }
    static void SendOthersAway() {                 // nobody walks between it and the finger
        for (int seat = 1; seat < 5; ++seat) Hall().Seat(seat).SetActive(false);
    }
    // From the seat's own rectangle to the world and on to the screen. Finger wants such screen
    // positions, while Steps::Press wants world ones, which is why TapCat converts back.
    static Vec2 Middle(const IndoorSpawn& seat) { return Screen::FromWorld(seat.Object().ToWorld()(seat.Object().GetRect().Center())); }
    static void Finger(PointerEvent::Kind kind, Vec2 place) { Pointer::Feed(0, kind, place); }
    void TapCat(IndoorSpawn& seat) {
        Steps::hand = {0.3, {16, 0}};
        Steps::Press(Screen::ToWorld(Middle(seat)));
        Advance(0.25);                             // its hop is over
    }
    // Looks only at what is playing at this moment, so a short sound has to be asked for soon
    // after its cause.
    static bool Heard(const char* sound) { return std::ranges::count(Audio::Playing(), std::string("event:/Indoor/") + sound) > 0; }
    void TapCat(int times) {
        for (int i = 0; i < times; ++i) TapCat(FirstCat());
    }
};

TEST_F(HallTest, ItsCatsStayOnTheFloorAndWhoIsNearerCoversTheOthers) {
    // In x from -510 to 510 and in y from -270 to -140.
    constexpr Rect floor{-510, -270, 1020, 130};
    for (int second = 0; second < 60; ++second) {
        Advance(1);
        // Starts above any possible place. Going through the children in order, y may only fall,
        // with one unit of tolerance, so a cat further down and thus nearer comes later and covers
        // those behind it.
        float above = 1000;
        for (const GameObject* one : Hall().layoutParent->Children()) {
            if (!one->Get<IndoorSpawn>()) continue;  // a guest that has been put away
            const Vec2 place = one->LocalPosition();
            const float behind = one->Get<IndoorSpawn>() ? 0.0f : 40.0f;  // guests
            EXPECT_LE(place.y + behind, above + 1);
            above = place.y + behind;
            if (const auto* cat = one->Get<IndoorSpawn>(); cat && cat->CurrentCatId) EXPECT_TRUE(floor.Contains(place)) << place.x << " " << place.y;
        }
    }
}

TEST_F(HallTest, LitterAndWaterWantToBeSeenToOnceADay) {
    const auto gold = [] { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); };
    const auto watered = [] { return Data<AchievementPlayerData>().GetPlayerAchievementData(AchievementType::Develop, 2)->process; };
    SendOthersAway();
    const int before = gold();
    for (int day = 1; day <= 2; ++day) {
        EXPECT_TRUE(Shown("Litter/Waits"));
        // The second round on the same day must bring nothing: the day's gold stays at 20 and the
        // watering is counted once.
        for (int finger = 0; finger < 2; ++finger) {
            Tap("IndoorCatSpawns/Litter");
            Tap("IndoorCatSpawns/Water");
            Advance(0.5);
        }
        EXPECT_FALSE(Shown("Litter/Waits"));
        EXPECT_FALSE(Shown("Water/Waits"));
        EXPECT_EQ(gold(), before + 20 * day);
        EXPECT_EQ(watered(), day);
        // The day changes on the server, and the client sees it only after it has fetched the
        // snapshot again.
        server->For("10001", [this](Json&) { server->NextDay(); });
        Session().RefreshSnapshot();
        Advance(1);
    }
}

TEST_F(HallTest, ACatThatIsTappedAgainAndAgainSwearsThenIsAngryThenRuns) {
    SendOthersAway();
    // The taps add up: after 2 the cat is still patient, the 3rd makes it swear, the 6th angry,
    // and the 10th makes it run.
    TapCat(2);
    EXPECT_NE(FirstCat().curCatState, State::Swear);
    TapCat(1);
    EXPECT_EQ(FirstCat().curCatState, State::Swear);
    TapCat(3);
    EXPECT_EQ(FirstCat().curCatState, State::Angry);
    Hall().DoOnPausing(nullptr);
    Hall().DoOnResuming();
    EXPECT_EQ(FirstCat().curCatState, State::Angry) << "a message that comes between calms nobody";
    TapCat(4);
    // The state is set at once but shows in lastCatState only later, so the loop waits until the
    // cat is really running before the finger goes down.
    EXPECT_EQ(FirstCat().curCatState, State::Run);
    while (FirstCat().lastCatState != State::Run) Advance(0.1);
    Advance(0.3);
    const Vec2 place = Middle(FirstCat());
    Finger(PointerEvent::Kind::Down, place);
    Advance(0.4);
    EXPECT_EQ(FirstCat().curCatState, State::Normal) << "it stops in surprise";
    // The finger stays down beyond the surprise. The cat must run on by then, and neither holding
    // on nor letting go may stop it a second time.
    Advance(0.8);
    Finger(PointerEvent::Kind::Up, place);
    Advance(0.1);
    EXPECT_NE(FirstCat().curCatState, State::Normal) << "once a press";
    Advance(12);
    EXPECT_NE(FirstCat().lastCatState, State::Run) << "it has calmed down";
    TapCat(1);
    Advance(1.2);
    // Three taps in all, which would make it swear, but the 1.2 seconds after the first make the
    // count begin again.
    TapCat(2);
    EXPECT_NE(FirstCat().curCatState, State::Swear) << "a pause makes good";
}

TEST_F(HallTest, NoSpeechBubbleLiesOverAnother) {
    CatWordsManager& words = *Hall().catWordManager;
    // Only 40 units apart, so the two bubbles would overlap. The one that speaks later wins and
    // the earlier one is taken away.
    Hall().Seat(1).Object().SetLocalPosition(Hall().Seat(0).Object().LocalPosition() + Vec2{40, 0});
    words.DoSpecialSpeak(Hall().Seat(0), "有人在门口", 3);
    words.DoSpecialSpeak(Hall().Seat(1), "是我先看到的", 3);
    EXPECT_FALSE(words.IsSpeaking(0));
    EXPECT_TRUE(words.IsSpeaking(1));
}

TEST_F(HallTest, ACatThatIsHeldCanBeCarriedAndLandsOnTheFloor) {
    SendOthersAway();
    IndoorSpawn& cat = FirstCat();
    Finger(PointerEvent::Kind::Down, Middle(cat));
    Advance(0.5);
    // A finger that trembles by 12 pixels is still holding and not yet dragging. After 0.9 seconds
    // the cat sits, after 1.1 it is lifted, so the small move neither ends the hold nor starts it
    // anew.
    Finger(PointerEvent::Kind::Drag, Middle(cat) + Vec2{12, 0});
    Advance(0.4);
    EXPECT_NE(cat.curCatState, State::PullUp);
    Advance(0.2);
    ASSERT_EQ(cat.curCatState, State::PullUp);
    // Far above the floor, which ends at -140. The cat follows the finger there, but once let go
    // it has to be back within the allowed area.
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
    SendOthersAway();
    auto& cats = Data<PlayerCatsData>();
    IndoorSpawn& cat = FirstCat();
    // The finger goes down on the cat, moves 45 pixels aside and rests there for the given time.
    // Three seconds are too short to count and 4.5 are enough.
    const auto stroke = [&](double seconds) {
        Finger(PointerEvent::Kind::Down, Middle(cat));
        Finger(PointerEvent::Kind::Drag, Middle(cat) + Vec2{45, 0});
        Advance(seconds);
        Finger(PointerEvent::Kind::Up, Middle(cat));
        Advance(1);
    };
    const int gold = Data<ItemPlayerData>().GetItemAmount(Const::GoldId);
    stroke(3);
    EXPECT_EQ(cats.GetTouchCatCount(), 0) << "not long enough";
    stroke(4.5);
    EXPECT_EQ(cats.GetTouchCatCount(), 1);
    EXPECT_TRUE(cats.CheckCatTouch(cat.CurrentCatId));
    Advance(1);
    Picture("toy's reward");
    EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount(Const::GoldId), gold + 30);
    Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
    Advance(1);
    // As long as the one that counted, but for the same cat on the same day, so the count stays at
    // 1.
    stroke(4.5);
    EXPECT_EQ(cats.GetTouchCatCount(), 1);
    EXPECT_TRUE(Hall().touchManager->IsInteractMode());
    // Leaving has to end the mode for stroking, or taps elsewhere would still go to the toy.
    Hall().DoExit();
    Advance(1);
    EXPECT_FALSE(Hall().touchManager->IsInteractMode());
}

// A plain calculation on numbers, so it needs neither the fixture nor an open hall.
TEST(RoomScroll, ThePictureStopsWhereItStillFillsTheView) {
    EXPECT_FLOAT_EQ(RoomScrollUtil::CalculateOffset(0, {-200, 200}, {-600, 600}), 80);
    EXPECT_FLOAT_EQ(RoomScrollUtil::CalculateOffset(0, {-700, 200}, {-300, 900}), -255);
    EXPECT_FLOAT_EQ(RoomScrollUtil::CalculateOffset(0, {-400, 200}, {-300, 900}), 0);
}

TEST_F(HallTest, WhoMovesInIsThereAtOnceAndChangedFurniturePopsIn) {
    auto& cats = Data<PlayerCatsData>();
    ASSERT_EQ(Hall().Seat(4).CurrentCatId, 0);
    cats.SetCatToRoom(5, IndoorManager::CurrentRoom());
    IndoorManager::SetFurnRefreshFlag(1);
    Hall().JumpToRoom(IndoorManager::CurrentRoom());
    // Checked without any Advance, so the cat has to be seated within the jump itself.
    EXPECT_EQ(Hall().Seat(4).CurrentCatId, 5);
    const GameObject &sofa = Hall().Need("RoomContent/Room/Content/2"), &lamp = Hall().Need("RoomContent/Room/Content/6");
    const float rest = sofa.LocalPosition().y;
    // The piece that was flagged as changed starts at size zero to pop in. The other keeps its
    // full size.
    EXPECT_EQ(sofa.LocalScale().x, 0);
    EXPECT_EQ(lamp.LocalScale().x, 1);
    Advance(0.1);
    // A refresh that cuts the animation short must leave the piece at its resting place and in
    // full size, not wherever the hop had got to.
    Hall().RefreshCurrentRoomDeco();               // in the middle of its hop
    EXPECT_NEAR(sofa.LocalPosition().y, rest, 0.01f);
    EXPECT_EQ(sofa.LocalScale().x, 1) << "once is enough";
}

TEST_F(HallTest, WhoIsChosenForTheHallWorksThereAtOnceAndStillAfterAnotherLogin) {
    const std::vector<int> before = *Data<RoomsData>().GetCatInRoom("1_1");
    ASSERT_EQ(before, (std::vector{1, 2, 3, 8}));
    Tap("UIIndoor/UIButton/GoCatArrange");
    Advance(1);
    Tap("CatArrangeMenu/Board/Seats/Seat1");
    Advance(1);
    auto& picker = dynamic_cast<ChooseACatMenu&>(*SceneManager::GetInstance().GetUIBase(UIConstant::UI_Menu_ChooseACat));
    // Cat 2 lives here already, so choosing it takes it out. Cat 5 is added at the end, which
    // turns 1, 2, 3, 8 into 1, 3, 8, 5.
    picker.ChooseCat(2);
    picker.ChooseCat(5);
    AtEachKill([this] {
        Tap("ChooseACatMenu/Content/Content1/Ok");
        Advance(0.5);
        const std::vector<int> now{1, 3, 8, 5};
        EXPECT_EQ(*Data<RoomsData>().GetCatInRoom("1_1"), now);
        for (std::size_t seat = 0; seat < now.size(); ++seat) EXPECT_EQ(Hall().Seat(static_cast<int>(seat)).CurrentCatId, now[seat]);
    }, [] { EXPECT_EQ(Data<RoomsData>().GetCatInRoom("1_1")->size(), 4u); });
    const auto& cats = Data<PlayerCatsData>();
    EXPECT_EQ(cats.GetCatTempData(2).roomData, PlayerCatsData::NoRoom);
    EXPECT_EQ(cats.GetCatTempData(5).roomData, "1_1");
}

TEST_F(HallTest, ACatIsPhotographedWithoutButtons) {
    SendOthersAway();
    const std::string menu = "SaveImageOrNotMenu/Content/", exit = Hall().Object().Path() + "/PhotoBtn";
    Tap("UIButton/InteractUI/Photo/Close");
    Advance(1);
    EXPECT_FALSE(Shown("UIButton"));
    TapCat(1);
    Advance(1);
    ASSERT_TRUE(Shown(menu + "Photo"));
    Picture("cat photo");
    // The phone refuses access to the album. The menu has to stay open after that, so that saving
    // can be tried again once it is allowed.
    world->platform.albumAllowed = false;
    Tap(menu + "Save");
    Advance(1);
    EXPECT_EQ(LineTip(), "保存到相册失败，请检查是否授权存储权限");
    world->platform.albumAllowed = true;
    Tap(menu + "Save");
    EXPECT_EQ(LineTip(), "已保存到相册");
    Advance(1);
    EXPECT_FALSE(Shown("SaveImageOrNotMenu"));
    Tap(exit);
    Advance(1);
    EXPECT_TRUE(Shown("UIButton")) << "all is back";
    EXPECT_FALSE(Shown(exit));
}

TEST_F(HallTest, NobodySnoresInAHallThatIsClosed) {
    Hall().ExitWithoutAnim();
    // The next midnight, in milliseconds. The condition below makes sure that cats would sleep at
    // this hour, as silence would prove nothing otherwise.
    Time::UseManualClock((DateUtils::GetDayStart(GameServer::Now()) + DateUtils::Day) * 1000);
    Advance(1);
    ASSERT_TRUE(Table<CatInteractionLoader>().CheckSleepTime());
    for (int i = 0; i < 60; ++i) {                 // cats leave for a trip, and come back
        // Even rounds empty the seats and odd ones fill them again, so the cats come back thirty
        // times while the hall is closed.
        IndoorManager::RefreshCatsOnSeat(i % 2 ? IndoorManager::CurrentRoom() : "");
        IndoorManager::RefreshSpawn();
    }
    EXPECT_FALSE(Heard("catSleep"));
}

TEST_F(HallTest, ARunnerIsHeardUntilItsSeatIsAnothers) {
    FirstCat().EnterRun(false);
    Advance(0.2);
    ASSERT_TRUE(Heard("Hall/sfx_cat_runing"));
    // A menu on top silences the runner and going back lets it be heard again. Once its seat is
    // emptied, the sound must stop for good.
    ASSERT_TRUE(Steps::Run("open ItemBagMenu"));
    EXPECT_FALSE(Heard("Hall/sfx_cat_runing"));
    ASSERT_TRUE(Steps::Run("back"));
    EXPECT_TRUE(Heard("Hall/sfx_cat_runing"));
    IndoorManager::RefreshCatsOnSeat("");
    IndoorManager::RefreshSpawn();
    Advance(1);
    EXPECT_FALSE(Heard("Hall/sfx_cat_runing"));
}

TEST_F(HallTest, AGuestWhoIsStrokedProtestsInTwoWays) {
    // The hall's own guests were sent away by the fixture, so one is taken from the pool and set
    // up by hand.
    auto& guest = ObjectPool::Instance().SpawnUnder(*Hall().layoutParent, "/Indoor", "GuestGo").Need<GuestGo>();
    guest.InitData(1, Hall());
    Hall().touchManager->startInteract(IndoorTouchManager::Play::Brush);
    // The two voices take turns from stroke to stroke, so the third stroke sounds like the first.
    for (const char* voice : {"Hall/sfx_customer_tapAngry_1", "Hall/sfx_customer_tapAngry_2", "Hall/sfx_customer_tapAngry_1"}) {
        for (int i = 0; i < 2; ++i) guest.OnDrag({});  // one stroke
        Advance(0.05);
        EXPECT_TRUE(Heard(voice));
        // Lifting the finger ends the stroke. The second that follows lets the voice fade, so it
        // can't be mistaken for the next one.
        guest.OnPointerUp({});
        Advance(1);
    }
}
