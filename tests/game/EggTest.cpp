// The nest: an egg waits, is stroked, and hatches.
#include "game/eggs/EggSpawnMenu.h"

#include "core/SceneManager.h"
#include "engine/Audio.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/cats/PlayerCatsData.h"
#include "game/eggs/EggCatPoolLoader.h"
#include "game/eggs/HatchEggAnim.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "support/ServerGame.h"

class EggTest : public ServerGame {
protected:
    static constexpr const char *quick = "9_3", *slow = "9_1";  // 20 seconds and two strokes; half an hour
    void SetUp() override {
        ServerGame::SetUp();
        Login();
        SceneManager::GetInstance().PushUIPanel("EggSpawnMenu");
        Advance(1);
    }
    static EggPlayerData& Mine() { return Data<EggPlayerData>(); }
    static int Owned(const std::string& item) { return static_cast<int>(Data<ItemPlayerData>().GetItemAmount(item)); }
    // Puts the first egg with this id into the nest by way of the bag. The index in AllInBag is
    // used as the number of the cell, so both must be in the same order. If the bag holds no such
    // egg, nothing is pressed and the bag stays open.
    void Choose(const std::string& eggId) {
        Tap("EggSpawnMenu/OpenEggBag");
        Advance(1);
        const auto eggs = Mine().AllInBag();
        for (std::size_t i = 0; i < eggs.size(); ++i)
            if (eggs[i].eggId == eggId) {
                Need("EggSpawnMenu/EggBag/Board/ScrollView/Viewport/Content/Page_2/Cell_" + std::to_string(i)).Need<Button>().Press();
                break;
            }
        Advance(1);
    }
    // Strokes the egg at the centre of the world: the finger goes down, time passes, and it is
    // lifted at the same point. The closing 0.1 seconds let the release be handled.
    void Hold(double seconds) {
        const Vec2 egg = Screen::FromWorld({0, 0});
        Pointer::Feed(0, PointerEvent::Kind::Down, egg);
        Advance(seconds);
        Pointer::Feed(0, PointerEvent::Kind::Up, egg);
        Advance(0.1);
    }
};

TEST_F(EggTest, TwoStrokesHatchTheQuickOne) {
    const int eggs = Owned(quick);
    constexpr int newcomer = 49;                   // whoever had pieces of it keeps them
    // Leaves cat 49 as the one candidate for this egg, so the hatching has a known result.
    Table<EggCatPoolLoader>().LoadGameObjectData(Json::object({{"catPool", Json::object({{"configData", Json::object({{quick, Json::object({{"catPool", Json::array({"49"})}})}})}})}}));
    // A single piece makes a record of the cat without making it owned, which the assertion below
    // confirms.
    Data<PlayerCatsData>().ReceiveCatPieces(newcomer, 1, &listener);
    Advance(0.5);
    ASSERT_FALSE(Data<PlayerCatsData>().CheckCat(newcomer));
    EXPECT_TRUE(MessageManager::GetInstance().CheckRedDotMessageKey(RD_6())) << "the nest is empty";
    Choose(quick);
    EXPECT_EQ(Owned(quick), eggs - 1);
    EXPECT_FALSE(MessageManager::GetInstance().CheckRedDotMessageKey(RD_6()));
    // The egg was only just put in, so its 20 seconds aren't over and a touch brings a tip instead
    // of a stroke.
    Hold(0.1);
    Advance(0.6);
    EXPECT_EQ(LineTip(), "还不能抚摸哦，耐心等待吧~");

    // One second more than the wait of 20 seconds.
    Advance(21);
    EXPECT_TRUE(MessageManager::GetInstance().CheckRedDotMessageKey(RD_6())) << "it wants to be stroked";
    // Too short to count as a stroke, but what it achieved is kept.
    Hold(2.3);
    Picture("egg stroked");
    EXPECT_EQ(Mine().GetOnSpawningEgg()->touchCount, 0);
    // Refuses just the request 2702, so the stroke is completed on screen and then turned down.
    server->refuses = [](const Json& request) { return request["type"].i32() == 2702; };
    // With the 2.3 seconds from before this makes 5.3, enough for a stroke that one hold of 4.5
    // seconds completes. The count must still be 0, because the server said no.
    Hold(3);                                       // goes on where the first one stopped
    Advance(3);
    server->refuses = nullptr;
    EXPECT_EQ(Mine().GetOnSpawningEgg()->touchCount, 0) << "refused";
    // After the refusal one full hold gets the stroke counted.
    Hold(4.5);
    Advance(2);
    ASSERT_TRUE(Mine().GetOnSpawningEgg());
    EXPECT_EQ(Mine().GetOnSpawningEgg()->touchCount, 1);

    // The second stroke has its own wait, and with it the quick egg is done and the nest is empty.
    Advance(21);
    Hold(4.5);
    Advance(2);
    EXPECT_FALSE(Mine().GetOnSpawningEgg());
    EXPECT_TRUE(Shown("EggSpawnMenu/SuccessEffect"));
    Need("EggSpawnMenu/SuccessEffect").Need<Button>().Press();
    EXPECT_TRUE(Shown("EggSpawnMenu/SuccessEffect")) << "the cat isn't there yet";
    Picture("egg cracks");
    Advance(5);
    Picture("egg hatched");
    EXPECT_TRUE(Data<PlayerCatsData>().CheckCat(newcomer));
    EXPECT_TRUE(Need("EggSpawnMenu/SuccessEffect/Name/Text").Need<Text>().GetText().starts_with("孵出了"));
    Need("EggSpawnMenu/SuccessEffect").Need<Button>().Press();
    EXPECT_FALSE(Shown("EggSpawnMenu/SuccessEffect"));
}

TEST_F(EggTest, ACatWithAllItsStarsBringsCrystals) {
    constexpr int known = 1;
    Table<EggCatPoolLoader>().LoadGameObjectData(Json::object({{"catPool", Json::object({{"configData", Json::object({{quick, Json::object({{"catPool", Json::array({"1"})}})}})}})}}));
    server->For("10001", [](Json& account) {
        // Replaces what follows the last # with the highest star, leaving the rest of the record
        // alone. The prefix includes the #, so cat 1 matches while cat 10 doesn't.
        for (Json& record : account.at("pages").at("2").at("catPlayerData").items())
            if (record.str().starts_with("1#")) record = record.str().substr(0, record.str().rfind('#') + 1) + std::to_string(PlayerCatsData::MaxStar);
    });
    RelaunchAtServer();
    Login();
    SceneManager::GetInstance().PushUIPanel("EggSpawnMenu");
    Advance(1);
    // Makes sure that the altered record has arrived, as otherwise the egg would bring something
    // else than crystals.
    ASSERT_EQ(Data<PlayerCatsData>().GetMissingPieces(known), 0);
    const int fish = Owned(Const::CrystalId);
    Choose(quick);
    for (int stroke = 0; stroke < 2; ++stroke) {
        Advance(21);
        Hold(4.5);
        Advance(2);
    }
    Advance(5);
    EXPECT_EQ(Owned(Const::CrystalId), fish + 30);
    EXPECT_TRUE(Need("EggSpawnMenu/SuccessEffect/Name/Text").Need<Text>().GetText().ends_with("收到30条金枪鱼！"));
}

TEST_F(EggTest, WhoLeavesTheNestKeepsItsStrokes) {
    Choose(quick);
    Advance(21);
    Hold(4.5);
    Advance(2);
    // With an egg in the nest another choice has to be confirmed, and refusing leaves the first
    // egg with its stroke.
    Choose(slow);
    ASSERT_TRUE(Shown("EggSpawnMenu/Ensure")) << "there is one already";
    Tap("EggSpawnMenu/Ensure/Content/No");
    Advance(0.5);
    EXPECT_EQ(Mine().GetOnSpawningEgg()->touchCount, 1);
    // The refusal leaves the bag open, and Choose begins by opening it, so it is closed first.
    Need("EggSpawnMenu/EggBag/Board/Close").Need<Button>().Press();
    Choose(slow);
    Tap("EggSpawnMenu/Ensure/Content/Ok");
    Advance(1);
    EXPECT_EQ(Mine().GetOnSpawningEgg()->touchCount, 0);
    // The egg that made way returns to the bag together with its one stroke.
    EXPECT_EQ(Mine().AllInBag().front(), (ModifiedEgg{quick, 1})) << "the nearest comes first";

    RelaunchAtServer();
    Login();
    EXPECT_EQ(Mine().AllInBag().front(), (ModifiedEgg{quick, 1}));
    // Names the egg by id and strokes, so the stroked one is taken and not a fresh one of the same
    // kind.
    Mine().ReqSpawnAnEgg({quick, 1}, nullptr, nullptr);
    Advance(1);
    EXPECT_EQ(Mine().GetOnSpawningEgg()->touchCount, 1);
    EXPECT_EQ(Mine().GetSortedModifiedEggs().size(), 0u);
    Mine().ReqSpawnAnEgg({quick, 1}, nullptr, nullptr);  // it is not in the bag any more
    // Read without any time passing, so the request is turned down before a server could answer.
    EXPECT_EQ(LineTip(), "目标蛋不存在！");
}

TEST_F(EggTest, WhoIsTakenAwayFromAHatchingHearsTheMusicAgain) {
    // Counts how many times the snapshot that lowers the music is active: one during the hatching,
    // none after it.
    const auto lowered = [] { return std::ranges::count(Audio::Playing(), "snapshot:/HighlightEvent"); };
    // Starts the animation directly, with a made-up reward, so no egg has to be waited for.
    Need("EggSpawnMenu").Need<HatchEggAnim>("SuccessEffect").StartAnim(quick, 1, RewardItem(RewardType::CatPiece, "1", 0));
    Advance(1);
    EXPECT_EQ(lowered(), 1);
    // Leaves one second into the animation, before it could end the snapshot in its own time.
    Need("EggSpawnMenu").Need<EggSpawnMenu>().DoExit();
    Advance(2);
    EXPECT_EQ(lowered(), 0);
}

TEST_F(EggTest, WaitingLessCostsByStartedStretch) {
    const EggSpeedUpSetting& price = Table<EggCatPoolLoader>().SpeedUp();
    EXPECT_EQ(price.GetSpeedUpPriceFor(0).count, 0);
    EXPECT_EQ(price.GetSpeedUpPriceFor(price.timeUnit).count, price.pamount);
    // The price is the time divided by the unit, rounded up, times the amount. With a unit of 600
    // seconds, 600 cost one amount and 601 cost two.
    EXPECT_EQ(price.GetSpeedUpPriceFor(price.timeUnit + 1).count, 2 * price.pamount);
}
