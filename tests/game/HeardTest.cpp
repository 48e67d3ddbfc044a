// What the player does is heard, and what has ended is no longer.
#include <algorithm>
#include <set>

#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Audio.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/GardenMenu.h"
#include "game/hub/NewMiniGameLoader.h"
#include "support/ServerGame.h"

// Fixture that steers the game by written steps and asks the audio engine what is playing. Most
// checks come in pairs: a sound is asserted first, so that its later absence means something.
class HeardTest : public ServerGame {
protected:
    void SetUp() override {
        account = "month";
        ServerGame::SetUp();
        Login();
        Steps::hand.stays = 0.05;
    }
    // Steps::hand is shared beyond this object, so the shortened touch is taken back before the
    // next test.
    void TearDown() override {
        Steps::hand = {};
        ServerGame::TearDown();
    }
    // Matches the full event path, so callers leave out "event:/". It knows just this moment: a
    // short sound has to be asked for again and again, frame by frame.
    static bool Heard(const std::string& sound) { return std::ranges::count(Audio::Playing(), "event:/" + sound) > 0; }
};

// The rows run in one game and in this order. A row with an empty way goes on from the screen the
// row before has left: the Secret exit needs the tap on btn_Secret, and "foot" needs the level
// that was just continued.
TEST_F(HeardTest, EachDeedHasItsSound) {
    const std::string tapped = "Common/tapButton", closed = "Common/tapExit", house = "house quiet; house show 0; house see ", farm = "open FarmVer2/FarmMenuVer2";
    const struct {
        std::string way, deed;
        std::set<std::string> sounds;
    } cases[] = {
        {"open ItemBagMenu", "tap ItemBagMenu/Content/Close", {closed}},
        {farm, "tap FarmMenuVer2/LeftBar/Buttons/Btn_Exit", {closed}},
        {farm + "; tap FarmMenuVer2/FarmArea/Crop/AreaBtn; wait 1", "tap OrderPanel/Content/Close", {closed}},
        {farm + "; tap FarmMenuVer2/FarmArea/Camp/AreaBtn; wait 1; tap CampPanel/Content/Buttons/TakeItems; wait 1", "tap CampPanel/Content/Inventory/Viewport/Content/goods_13_1/Button_add", {tapped}},
        {"wardrobe 5", "tap DressRoom/Btn_Exit", {closed}},
        {house + "4", "tap Note/LeftBar/btn_Secret", {tapped, "DorAderorozo/sfx_cdsm_page_1"}},
        {"", "tap Secret/Btn_Exit", {closed, "DorAderorozo/sfx_cdsm_page_2"}},
        {"", "tap Note/Btn_Exit", {closed}},
        {house + "2; wait 1", "tap Litter/HitButton", {tapped, "DorAderorozo/cd_cleanShit_1"}},
        {"level 1_2; wait 8; tap NewUICollectGrid/Stage/Back; wait 1", "tap NewUICollectGrid/PauseFram/Board/Continue", {tapped}},
        {"", "foot", {"CollectGame/SweepGame/getItem", "CollectGame/SweepGame/coinAppear"}}};
    for (const auto& [way, deed, sounds] : cases) {
        SCOPED_TRACE(way + "; " + deed);
        EXPECT_TRUE(Steps::Run(way));
        Advance(1);
        EXPECT_TRUE(Steps::Run(deed));
        std::set<std::string> missing = sounds;
        // Looks before it advances, so a sound that starts with the deed itself is caught in frame
        // 0. The 30 frames make half a second, and a sound is struck off once it is heard; two
        // sounds need not play at the same time.
        for (int frame = 0; frame < 30; ++frame, Advance(1.0 / 60)) std::erase_if(missing, Heard);
        for (const std::string& sound : missing) ADD_FAILURE() << sound;
    }
}

TEST_F(HeardTest, NoSoundOutlastsWhatItBelongsTo) {
    Table<NewMiniGameLoader>().woodenMen.gameMaxTime = 0.1f;  // it is over before the cat has woken up
    ASSERT_TRUE(Steps::Run("open NewMiniGame/WoodenMen/WoodenMenMiniGameMenu"));
    ASSERT_TRUE(Heard("Indoor/NewMiniGame/mng_f_cake_sleep"));
    Advance(5);
    EXPECT_TRUE(Shown("WoodenMenMiniGameMenu/MiniGameEndMenu/Content"));
    EXPECT_FALSE(Heard("Indoor/NewMiniGame/mng_f_cake_sleep"));

    const std::string clock = "Indoor/NewMiniGame/mng_g_tik_1";
    ASSERT_TRUE(Steps::Run("open NewMiniGame/GuessCat/GuessCatMenu; wait 1"));
    ASSERT_TRUE(Heard(clock));
    // The pause has to silence the clock, and going on has to bring it back within half a second.
    ASSERT_TRUE(Steps::Run("tap GuessCatMenu/MiniGamePauseMenu/PauseBtn; wait 1"));
    EXPECT_FALSE(Heard(clock)) << "while no time passes";
    ASSERT_TRUE(Steps::Run("tap GuessCatMenu/MiniGamePauseMenu/MainConten/Content/ContinueBtn; wait 0.5"));
    EXPECT_TRUE(Heard(clock));

    ASSERT_TRUE(Steps::Run("welcome 12 3; wait 1"));
    ASSERT_TRUE(Heard("Indoor/Invite/sc_bgm_1"));
    Advance(6);
    EXPECT_TRUE(Heard("Indoor/Invite/sc_bgm_2"));
    EXPECT_FALSE(Heard("Indoor/Invite/sc_bgm_1"));

    const std::string sea = "DorAderorozo/cd_travel_1";
    ASSERT_TRUE(Steps::Run("open HotelMenu; house quiet; house show 0; house enter; wait 3; house trip 1; wait 6"));
    ASSERT_TRUE(Heard(sea));
    // Leaves the trip from outside, without its own way out, so the sound has to end with the
    // screen it belongs to.
    SceneManager::GetInstance().PopUntilPanel("HotelMenu", false);
    Advance(1);
    EXPECT_FALSE(Heard(sea));
}

TEST_F(HeardTest, NobodySnoresWhoIsUpOrHasAnotherHouse) {
    const std::string snore = "DorAderorozo/RedBean/sfx_bean_voice_sleep";
    Data<CatHousePlayerData>().Req_InviteCat(CatHousePlayerData::InviteMode::invite, 3, CatsInfoLoader::RedBean, &listener);
    Advance(1);
    ASSERT_TRUE(Steps::Run("house quiet; house show 3; house enter; wait 3"));
    CathouseCat& resident = *Garden::Instance()->Room().CatHouseCat();
    resident.SetAsleep(true);
    Advance(0.2);
    ASSERT_TRUE(Heard(snore));
    resident.Stand();                              // the player has touched it
    Advance(0.7);
    EXPECT_FALSE(Heard(snore));
    resident.Sleep();
    Advance(0.2);
    // Asleep and heard once more, so that the last check is about the change of house and not
    // about the cat having got up.
    ASSERT_TRUE(Heard(snore));
    Data<CatHousePlayerData>().nowCatHouseIndex = 0;
    // The index alone is mere data; the refresh makes the garden show the other house.
    Garden::Instance()->Menu().RefreshGarden({static_cast<int>(GardenMenu::EnterType::catHouse)});
    Advance(1.5);
    EXPECT_FALSE(Heard(snore));
}

// A cat that comes closer for its food is glad, in its own voice.
TEST_F(HeardTest, ACatThatIsFedMiaows) {
    ASSERT_TRUE(Steps::Run("level 1_2; wait 8"));
    auto& level = dynamic_cast<NewUICollectGrid&>(*SceneManager::GetInstance().GetUIBase("NewUICollectGrid"));
    const int cat = Data<PlayerCatsData>().GetAllLockedCats().front();
    // Puts a known cat into the chest before the level is played, so the test can tell which of
    // the two voices to expect.
    level.chestReward = {RewardType::CatPiece, std::to_string(cat), 0};
    ASSERT_TRUE(Steps::Run("play; wait 8; feed"));
    const std::string voice = std::string("CollectGame/SliderGame/catHurt_") + (Table<CatsInfoLoader>().GetBaseInfo(cat)->isMale ? "0" : "1");
    bool isHeard = false;
    // Asks every tenth of a second for up to six seconds and stops at the first hit, as the voice
    // may be over by the next look.
    for (int i = 0; i < 60 && !isHeard; ++i, Advance(0.1)) isHeard = Heard(voice);
    EXPECT_TRUE(isHeard);
}
