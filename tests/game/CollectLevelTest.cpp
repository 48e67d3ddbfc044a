// A level as the player plays it: its finds are the player's once, what is paid is paid once, and a level that broke off gives tickets back.
#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "data/FmodSoundManager.h"
#include "engine/Controls.h"
#include "engine/Preferences.h"
#include "engine/Time.h"
#include "game/activity/ActivityLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGameLoader.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/CommonRewardPoolLoader.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/collect/screen/SliderGame.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "local/Trade.h"
#include "support/ServerGame.h"

// Plays levels through the real screens against the test server and compares what the player owns
// before and after. Enter logs in, pays tickets and opens a level; scripted steps then play the
// board and the feeding game that follows it. Many tests end the game at different moments and log
// in again, to check that a level is either won with its rewards or still marked as interrupted so
// that tickets can come back. That mark, the continue price and the chosen level are static in the
// player data, and some tests set them by hand to start from a certain state.
class CollectLevelTest : public ServerGame {
protected:
    static CollectGamePlayerData& Progress() { return Data<CollectGamePlayerData>(); }
    static int Has(const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); }
    static int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    static int Crystals() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal); }
    // Looked up anew at each call, since another level or a relaunch puts another screen in place.
    // The cast to a reference throws if the screen is of another type.
    static NewUICollectGrid& Grid() { return dynamic_cast<NewUICollectGrid&>(*SceneManager::GetInstance().GetUIBase("NewUICollectGrid")); }
    // Makes the payment directly, as the scripted step opens a level by its name. What later comes
    // back is measured against this payment.
    void PayTickets() {
        Data<ItemPlayerData>().UseItem("1_1", 3, ItemUsage::CollectGameTicket, &GameManager::GetInstance());
        Advance(1);
    }
    void Enter(const std::string& level) {
        Login();
        PayTickets();
        ASSERT_TRUE(Steps::Run("level " + level + "; wait 5"));
        // The tip does not show in every level, so it is tapped away only when it is there.
        if (Shown("GameTipMenu/Tip_2")) Tap("GameTipMenu/Tip_2");
        Advance(1);
    }
    // Whenever the game ends, the level is won with all that it brings, or it has broken off and gives tickets back.
    void WinAtEachKill(const CollectGameLevel& level, bool waitsForCat) {
        Enter(level.ToString());
        // Marks the level as begun. The mark is written out at once, so that even the earliest
        // kill finds it.
        CollectGamePlayerData::SaveLevelData();
        Preferences::Save();
        Progress().levelCatConfigList = {0, 0, 0};
        Grid().Run().FoundSecretInMap = 1;
        const auto missing = Data<PlayerCatsData>().GetAllLockedCats();
        // The prize is the first cat that the player lacks. An amount of 0 stands for the cat
        // itself and not for pieces of it.
        Grid().chestReward = {RewardType::CatPiece, std::to_string(missing.front()), 0};
        ItemPlayerData::Counts finds;
        AtEachKill([&] {
            ASSERT_TRUE(Steps::Run("play; wait 8"));
            ASSERT_TRUE(Shown("SliderGame/Feed"));
            // After the board is played the mark is still there if the win waits for the cat.
            // Otherwise the level has been handed in before the feeding begins.
            EXPECT_EQ(CollectGamePlayerData::InterruptedLevel().has_value(), waitsForCat);
            // Copied while the screen exists, because the checks run after the game has been ended
            // and started again.
            finds = Grid().Run().CumulateCollectMaterial;
            ASSERT_TRUE(Steps::Run("feed; wait 8"));
        }, [&] {
            const bool isWon = !CollectGamePlayerData::InterruptedLevel(), isCaught = Data<PlayerCatsData>().GetAllLockedCats().size() < missing.size();
            EXPECT_EQ(Progress().CheckPassLevel(level), isWon);
            // If the level waits for its cat, both come or neither does. If not, the level may be
            // won without the cat, but a cat without the win is wrong.
            EXPECT_TRUE(waitsForCat ? isCaught == isWon : isWon || !isCaught);
            // The account may have owned some of an item before, so the finds are a lower bound.
            if (isWon) for (const auto& [item, count] : finds) EXPECT_GE(Has(item), count) << item;
        });
    }
};

TEST_F(CollectLevelTest, TheFirstLevelBringsACatAndItsFindsOnce) {
    server->accountKind = "new";
    Enter("1_1");
    const auto missing = [] { return Data<PlayerCatsData>().GetAllLockedCats().size(); };
    const std::size_t before = missing();
    const int gold = Gold();
    Progress().levelCatConfigList = {0, 0, 0};          // nobody brings more
    ASSERT_TRUE(Steps::Run("play; wait 8; feed; wait 12"));
    EXPECT_EQ(missing(), before - 1);
    Tap("CommonWelcomeCat/SuccessEffect/Success");
    // The time covers the panels between the greeting and the buttons of the result menu.
    Advance(14);
    ASSERT_TRUE(Shown("ClearMenu/Buttons/Next"));
    EXPECT_TRUE(Progress().CheckPassLevel({CollectType::Main, 1, 1}));
    // Gold comes from two sources, what the run earned and the reward for the first pass. An exact
    // sum shows that neither is paid twice.
    EXPECT_EQ(Gold(), gold + Grid().Run().GetGoldRwdAmount() + Grid().Level().firstPassReward.front().rewardItemNum);
    const CollectGameLevel second(CollectType::Main, 1, 2);
    const int tickets = Has("1_1"), price = Table<CollectGameLoader>().GetCollectLevelData(second)->priceItemNum;
    // Both presses come without any time between them, as from two fingers. The price of the next
    // level may still be taken only once.
    for (int finger = 0; finger < 2; ++finger) Need("ClearMenu/Buttons/Next").Need<Button>().onClick.Raise();
    Advance(4);
    EXPECT_EQ(Has("1_1"), tickets - price);
    EXPECT_EQ(CollectGamePlayerData::chooseCollectGameLevel, second);
    EXPECT_FALSE(Shown("ClearMenu"));
}

// All of it is handed in when the cat is caught, not when the last panel has been seen.
TEST_F(CollectLevelTest, WhoLeavesWhileTheCatIsGreetedHasWonTheLevel) {
    server->accountKind = "new";
    Enter("1_1");
    // Sets the mark of an interrupted level, so that the last check can tell whether the win has
    // removed it.
    CollectGamePlayerData::SaveLevelData();
    Progress().levelCatConfigList = {1, 0, 0};
    Grid().Run().FoundSecretInMap = 1;
    const std::size_t missing = Data<PlayerCatsData>().GetAllLockedCats().size();
    // Waits 8 and not 12 seconds after the feeding, to stop while the cat is still being greeted.
    ASSERT_TRUE(Steps::Run("play; wait 8; feed; wait 8"));
    ASSERT_TRUE(Shown("CommonWelcomeCat"));
    ASSERT_FALSE(Shown("ClearMenu"));
    // The finds and the chest are copied here, as the relaunch takes the screen and its result
    // away.
    const auto finds = Grid().Run().CumulateCollectMaterial;
    ASSERT_FALSE(finds.Empty());
    ASSERT_EQ(Grid().Result().secrets.size(), 1u);
    const RewardItem chest = Grid().Result().secrets.front();
    RelaunchAtServer();
    Login();
    EXPECT_TRUE(Progress().CheckPassLevel({CollectType::Main, 1, 1}));
    EXPECT_EQ(Data<PlayerCatsData>().GetAllLockedCats().size(), missing - 1);
    for (const auto& [item, count] : finds) EXPECT_GE(Has(item), count) << item;
    const bool isCat = chest.rewardType == RewardType::CatPiece;
    // The chest holds either pieces of a cat or an item, and these are counted in different
    // places.
    EXPECT_GE(isCat ? Data<PlayerCatsData>().GetPiecesCount(std::atoi(chest.rewardItemID.c_str())) : Has(chest.rewardItemID), chest.rewardItemNum) << "the chest from the way";
    EXPECT_FALSE(CollectGamePlayerData::InterruptedLevel()) << "no tickets come back for it";
}

TEST_F(CollectLevelTest, EverythingThatAFirstWinBringsHasItsCard) {
    server->accountKind = "new";
    Enter("1_1");
    Progress().levelCatConfigList = {1, 0, 0};
    ASSERT_TRUE(Steps::Run("play; wait 8; feed; wait 12"));
    Tap("CommonWelcomeCat/SuccessEffect/Success");
    Advance(12);
    // Makes sure that something was brought along, or the loop below would check nothing.
    ASSERT_FALSE(Grid().Result().broughtAlong.empty());
    // A card carries the id of its item as its name, so looking up the path is enough to find it.
    for (const RewardItem& reward : Grid().Result().broughtAlong) EXPECT_TRUE(Shown("ClearMenu/ResultMenu/Rewards/" + reward.rewardItemID));
    for (const auto& [item, count] : Grid().Run().CumulateCollectMaterial) EXPECT_TRUE(Shown("ClearMenu/ResultMenu/Rewards/" + item));
}

TEST_F(CollectLevelTest, ARecordThatIsThereAlreadyComesAsItsWorth) {
    Login();
    // The record is put into the account on the server, past the running game. The relaunch makes
    // the game load it, so the level is entered with the record already owned.
    server->For("10001", [](Json& account) { ChangeItem(account.at("pages"), "12_1", 1); });
    RelaunchAtServer();
    Enter("4_3");
    ASSERT_EQ(Grid().Level().firstPassReward.front().rewardItemID, "12_1");
    ASSERT_TRUE(Steps::Run("play; wait 8; feed; wait 12"));
    // Still one: the first pass must not add a second copy, but pay the worth that is checked
    // next.
    EXPECT_EQ(Has("12_1"), 1);
    EXPECT_EQ(RewardItemConfig::GetString(Grid().Result().forFirstPass), "50x金枪鱼") << "its worth, with the fish beside it";
}

TEST_F(CollectLevelTest, PiecesOfACatComeHomeWithTheOtherFinds) {
    constexpr int cat = 57;
    server->accountKind = "new";
    Enter("1_1");
    Progress().levelCatConfigList = {1, 0, 0};
    Json pools = Json::object({});
    // All pools are replaced by one with a single entry, two pieces of cat 57. Whichever pool the
    // level draws from, the result is then known.
    for (int type = 0; type < CommonRewardPoolLoader::properties; ++type)
        pools.set(std::to_string(type), Json::object({{"property", type}, {"checkNum", 100000}, {"levelRewardPool", Json::array({Json::object({{"item", Json::array({"4#57#2"})}, {"weight", 1}})})}}));
    Table<CommonRewardPoolLoader>().LoadGameObjectData(Json::object({{"levelRewardPoolData", Json::object({{"configData", pools}})}}));
    const int gold = Gold();
    ASSERT_TRUE(Steps::Run("play; wait 8; feed; wait 12"));
    // The pieces must not crowd out the rest, so the gold has to arrive as well.
    EXPECT_GT(Gold(), gold);
    EXPECT_GE(Data<PlayerCatsData>().GetPiecesCount(cat), 2);
}

// However long the finger stays there, and wherever it slips.
TEST_F(CollectLevelTest, TheSnackAndTheKeyFlyAsTheFingerComesDown) {
    const MapAimAward cat{RewardType::CatPiece, "57", 0}, chest{RewardType::Item, "5_12", 1};
    const std::tuple<const char*, MapAimAward, bool> cases[] = {
        {"3_6", chest, true},
        {"3_6", cat, true},
        {"3_1", cat, false},                            // a chapter's first cat waits for the end of the tap
    };
    Login();
    // Taps now last 0.4 seconds and slip by 16 to the side. The marker has time to run on in
    // between, which is what tells the cases apart.
    Steps::hand = {0.4, {16, 0}};
    for (const auto& [level, prize, atOnce] : cases) {
        SCOPED_TRACE(std::string(level) + (prize.IsCat() ? ", a cat" : ", a chest"));
        ASSERT_TRUE(Steps::Run(std::string("level ") + level + "; wait 5"));
        // The prize is put in by hand and the feeding game is started directly, so the board need
        // not be played for each case.
        Grid().chestReward = prize;
        auto& game = Grid().Need<SliderGame>("SliderGame");
        Routines::Start(&game, game.Play());
        Advance(0.6);
        const GameObject &zone = Need("SliderGame/Slider/SuperS"), &marker = Need("SliderGame/Slider/Marker");
        while (marker.AnchoredPosition().x < zone.AnchoredPosition().x + zone.Size().x / 2) Advance(1.0 / 60);
        // The loop has moved on frame by frame until the marker was half a zone's width past the
        // zone's position, so the tap starts at a known spot.
        const float aimed = marker.AnchoredPosition().x;
        Tap("SliderGame/Feed");
        // If the snack flies as the finger comes down, the marker has stayed within 20 of that
        // spot. If it waits for the end of the tap, the marker has gone on for 0.4 seconds.
        EXPECT_EQ(std::abs(marker.AnchoredPosition().x - aimed) < 20, atOnce);
        Advance(5);
        // For the chapter's first cat the marker has left the zone by the end of the tap, so this
        // long tap wins no prize.
        EXPECT_EQ(Grid().Result().HasPrize(), atOnce);
    }
}

// The reply is still on its way when the player taps on.
TEST_F(CollectLevelTest, WhileAnItemIsPaidItIsNobodysTurn) {
    Enter("1_2");
    BaseCollectPlayManager& board = Grid().Board();
    const auto tap = [&](BaseNewTile& tile) { Grid().Screen().onTap.Raise(tile); };
    while (board.Hidden(TileResultEnum::CatFoot).size() > 1) ASSERT_TRUE(Steps::Run("foot; wait 3"));
    // All feet but one have been opened, so a tap on this tile would win the level if it were
    // taken.
    BaseNewTile& last = *board.Hidden(TileResultEnum::CatFoot).front();
    Tap("ItemBar/11_2");
    // The first tap chooses the tile for the item. The second follows at once, before the reply
    // can arrive, and must not open the last foot.
    tap(*board.Closed().front());
    tap(last);
    EXPECT_FALSE(last.isOpen);
    Advance(3);

    // With one step left, a tap that were taken during the payment would lose the level before the
    // boots add their steps.
    board.leftStep = 1;
    Tap("ItemBar/11_1");
    Advance(1);
    Tap("CommonWarningTip/Content/ButtonList/DoneBtn");
    while (Shown("CommonWarningTip")) Advance(0.01);
    // Kept in a variable because a search in a temporary list would give back no usable iterator.
    // The tile chosen has no foot, as the last one would end the level with a win.
    const auto closed = board.Closed();
    tap(**std::ranges::find_if(closed, [](const BaseNewTile* tile) { return !tile->Hides(TileResultEnum::CatFoot); }));
    Advance(3);
    // One step was left and three are added, so the tap made in between has cost none.
    EXPECT_EQ(board.leftStep, 4) << "the boots work, and the level goes on";
    tap(last);
    Advance(3);
    EXPECT_EQ(board.EndState(), CollectGameEndStateEnum::Win);
}

TEST_F(CollectLevelTest, AChestFromTheWayIsOpenedBeforeThePlayerGoesOn) {
    server->accountKind = "new";
    Enter("1_1");
    Grid().Run().FoundSecretInMap = 1;
    ASSERT_TRUE(Steps::Run("play; wait 8; feed; wait 12"));
    Tap("CommonWelcomeCat/SuccessEffect/Success");
    Advance(16);
    const auto canGoOn = [] { return Grid().Need<Button>("ClearMenu/Buttons/Next").Usable(); };
    ASSERT_TRUE(Shown("ClearMenu/CommonOpenChest/SuccessEffect"));
    // The chest has to be opened first; until then the button is there but does not answer.
    EXPECT_FALSE(canGoOn());
    Tap("ClearMenu/CommonOpenChest/SuccessEffect/Success");
    Advance(2);
    EXPECT_FALSE(Shown("ClearMenu/CommonOpenChest/SuccessEffect"));
    EXPECT_TRUE(canGoOn());
}

TEST_F(CollectLevelTest, WhoRunsOutOfStepsBuysTwoMoreOrGoesHomeWithSomeTickets) {
    Enter("1_2");
    const int crystals = Crystals(), tickets = Has("1_1");
    ASSERT_TRUE(Steps::Run("play miss; wait 15"));
    // The crystals arrive while the menu is already open, so its number has to follow the account
    // and not the moment of opening.
    Data<ItemPlayerData>().AddItem("2_2", 60, ItemUsage::Debug, &listener);
    Advance(0.5);
    EXPECT_EQ(Need("CollectGameContinueMenu/Content/Crystal/Text").Need<Text>().GetText(), std::to_string(crystals + 60)) << "bought meanwhile";
    Tap("CollectGameContinueMenu/Content/BtnDone");
    Advance(2);
    // The 60 are added and 20 are taken as the price, and two steps come in return.
    EXPECT_EQ(Crystals(), crystals + 60 - 20);
    EXPECT_EQ(Grid().Board().leftStep, 2);
    ASSERT_TRUE(Steps::Run("play miss; wait 8"));
    Tap("CollectGameContinueMenu/Content/BtnCancle");
    Advance(8);
    ASSERT_TRUE(Shown("ClearMenu"));
    // The offer need not appear, so the test follows what is shown: with it there are more tickets
    // than before, without it there are none.
    const bool isOffered = Shown("TicketBack/Board/Btn_2");
    if (isOffered) Tap("TicketBack/Board/Btn_2");
    Advance(2);
    EXPECT_EQ(Has("1_1") > tickets, isOffered);
    // Three tickets were paid on entering, so no more than three may come back.
    EXPECT_LE(Has("1_1"), tickets + 3);
    EXPECT_FALSE(Shown("ClearMenu/Buttons/Next"));
}

TEST_F(CollectLevelTest, ALessonThatNeverBeganTakesNoLaterLevelsPlace) {
    // The flag is static and would outlast the level it was meant for. Entering another level has
    // to drop it.
    CollectGamePlayerData::isTutorialCollectGrid = true;  // the connection ended on the way there
    Enter("1_2");
    EXPECT_FALSE(Grid().Run().isTutorial);
}

TEST_F(CollectLevelTest, TicketsThatComeBackAfterALossWaitForNobodysAnswer) {
    Enter("1_2");
    CollectGamePlayerData::SaveLevelData();        // as the payment does it
    ASSERT_TRUE(Steps::Run("play miss; wait 8"));
    int after = 0;
    const auto lose = [&] {
        Tap("CollectGameContinueMenu/Content/BtnCancle");
        Advance(8);
        ASSERT_TRUE(Shown("TicketBack/Board/Btn_2"));
        // Read while the offer is still open. The number already contains the tickets that come
        // back, so the answer is not what brings them.
        after = Has("1_1");
        App::onBack();
        Advance(1);
        EXPECT_FALSE(Shown("TicketBack")) << "the back key answers, too";
    };
    AtEachKill(lose, [&] {
        // When the mark is gone the tickets must be there in full. While it is still set they are
        // owed, and the number is left open.
        if (!CollectGamePlayerData::InterruptedLevel()) { EXPECT_EQ(Has("1_1"), after); }
    });
}

TEST_F(CollectLevelTest, TheFirstLevelIsWonWithItsCatAtEachKill) {
    server->accountKind = "new";
    // Here the win waits for the cat, so a kill must leave both or neither.
    WinAtEachKill({CollectType::Main, 1, 1}, true);
}
// This level is handed in as soon as the board is won. A kill during the feeding may cost the cat
// but not the level.
TEST_F(CollectLevelTest, ALevelIsWonBeforeItsCatIsCaughtAtEachKill) { WinAtEachKill({CollectType::Main, 1, 6}, false); }

TEST_F(CollectLevelTest, ALevelThatIsLeftGivesItsTicketsBackAtEachKill) {
    Enter("1_2");
    CollectGamePlayerData::SaveLevelData();
    Preferences::Save();
    const int tickets = Has("1_1");
    Tap("Stage/Back");
    Advance(1);
    AtEachKill([this] {
        Tap("PauseFram/Board/Quit");
        // Two ends are allowed: the mark is still set and nothing has come back, or it is gone and
        // one ticket has been added.
        Advance(3);
    }, [&] { EXPECT_EQ(Has("1_1"), CollectGamePlayerData::InterruptedLevel() ? tickets : tickets + 1); });
}

TEST_F(CollectLevelTest, PaidStepsThatNobodyTakesAreGivenBackAtEachKill) {
    Enter("1_2");
    CollectGamePlayerData::SaveLevelData();
    ASSERT_TRUE(Steps::Run("play miss; wait 15"));
    Data<ItemPlayerData>().AddItem("2_2", 60, ItemUsage::Debug, &listener);
    Advance(0.5);
    // Counted after the gift of 60 and before the price, so this is the number that has to be
    // restored.
    const int crystals = Crystals();
    AtEachKill([&] {
        Tap("CollectGameContinueMenu/Content/BtnDone");
        Advance(2);
        EXPECT_EQ(Crystals(), crystals - 20);
    }, [&] {
        ASSERT_TRUE(Steps::Run("open CommonTicketBackMenu; wait 1"));
        Picture("steps back");
        // The menu shows up only if something is owed. If the kill came before the mark or the
        // price was kept, the number of crystals has to be right without it.
        if (Shown("CommonTicketBackMenu")) Tap("CommonTicketBackMenu/Content/Btn_2");
        Advance(2);
        EXPECT_EQ(Crystals(), crystals);
        EXPECT_FALSE(CollectGamePlayerData::InterruptedLevel());
    });
}

TEST_F(CollectLevelTest, WhoLeavesWithoutTakingThePaidStepsGetsThemBackAtEachKill) {
    Enter("1_2");
    CollectGamePlayerData::SaveLevelData();
    // The price is noted without being paid, so giving it back shows as 20 more than before and
    // not as the old number.
    CollectGamePlayerData::SaveContinuePrice(20);
    Preferences::Save();
    const int tickets = Has("1_1"), crystals = Crystals();
    Tap("Stage/Back");
    Advance(1);
    Picture("leave");
    AtEachKill([&] {
        Tap("PauseFram/Board/Quit");
        Advance(3);
        EXPECT_EQ(Crystals(), crystals + 20);
    }, [&] {
        // Tickets and crystals have to move together with the mark. One of them returned while the
        // mark remains would be paid out again later.
        const bool isOwed = CollectGamePlayerData::InterruptedLevel().has_value();
        EXPECT_EQ(Has("1_1"), isOwed ? tickets : tickets + 1);
        EXPECT_EQ(Crystals(), isOwed ? crystals : crystals + 20);
    });
}

TEST_F(CollectLevelTest, PaidStepsAreSpentWithTheNextOne) {
    Enter("1_2");
    // Opens a tile first, so that there is an open one to tap below.
    ASSERT_TRUE(Steps::Run("foot; wait 3"));
    CollectGamePlayerData::SaveContinuePrice(20);
    const auto tiles = Grid().Board().Tiles();
    Grid().Screen().onTap.Raise(**std::ranges::find_if(tiles, [](const BaseNewTile* tile) { return tile->isOpen && tile->Result() != TileResultEnum::Hint; }));
    Advance(1);
    EXPECT_EQ(CollectGamePlayerData::ContinuePrice(), 20) << "this tap cost none";
    ASSERT_TRUE(Steps::Run("foot miss; wait 3"));
    // A tap that costs a step begins to use what was paid for, and from then on nothing of the
    // price is given back.
    EXPECT_EQ(CollectGamePlayerData::ContinuePrice(), 0);
}

TEST_F(CollectLevelTest, ADailyLevelThatIsWonAfterMidnightCostsNoneOfTheNewDaysPlays) {
    const std::int64_t midnight = DateUtils::GetDayStart(GameTimeManager::Now());  // after a Thursday, whose level is short
    // The clock takes milliseconds, while the game's time is in seconds. The 200 seconds before
    // midnight have to hold the whole first game and the start of the second.
    Time::UseManualClock((midnight - 200) * 1000);
    Login();
    Table<CollectGameLoader>().SetWeekLevelDataDic();   // as the main screen does
    const CollectGameLevel level = Table<CollectGameLoader>().GetCurrentWeekLevelData()->collectGameLevel;
    // The first game begins and ends on the same day. The second begins on that day and is won on
    // the next.
    for (const bool isYesterdays : {false, true}) {
        SCOPED_TRACE(isYesterdays);
        PayTickets();
        ASSERT_TRUE(Steps::Run("level " + level.ToString() + "; wait 5"));
        // Moves the clock to five seconds past midnight while the level is open.
        if (isYesterdays) Advance(static_cast<double>(midnight + 5 - GameTimeManager::Now()));
        Grid().chestReward = {RewardType::Item, "5_12", 1};
        // The panels between the board and the result vary, so each round taps away what is in
        // front and then feeds or plays on. Forty rounds keep a stuck level from running for ever.
        for (int tries = 0; tries < 40 && !Shown("ClearMenu/Buttons"); ++tries) {
            for (const char* goesOn : {"ClearMenu/NormalMenu", "SliderGame/ChestEventMenu", "SliderGame/CommonOpenChest/SuccessEffect/Success"})
                if (Shown(goesOn)) Tap(std::string(goesOn) + " 0 -250");
            ASSERT_TRUE(Steps::Run(Shown("SliderGame/Feed") ? "feed; wait 8" : "play; wait 3"));
        }
        // The first game takes one play, which leaves 2. The second belongs to the day that is
        // over, so the new day still has its 3, and the level cannot be replayed.
        EXPECT_EQ(Progress().leftActivityCount, isYesterdays ? 3 : 2);
        EXPECT_EQ(Shown("ClearMenu/Buttons/RePlay"), !isYesterdays);
    }
}

TEST_F(CollectLevelTest, AWonLevelGivesNoTicketsBack) {
    Enter("1_2");
    // An item booked as collected in the level tells the server that the level is won. The request
    // for a ticket that follows has to be refused.
    Data<ItemPlayerData>().AddItem("5_12", 1, ItemUsage::CollectGameCollected, &GameManager::GetInstance());
    const int tickets = Has("1_1");
    Data<ItemPlayerData>().AddItem("1_1", 1, ItemUsage::TicketBack, &GameManager::GetInstance());
    Advance(1);
    EXPECT_EQ(Has("1_1"), tickets);
}

TEST_F(CollectLevelTest, ARecordedLevelPlaysItselfAgain) {
    Enter("1_5");
    // Writes a tile as the number of its result and a plus if it is open or a minus if it is
    // closed, so two boards can be compared as text.
    const auto picture = [] {
        std::string text;
        for (const BaseNewTile* tile : Grid().Board().Tiles()) text += std::to_string(static_cast<int>(tile->Result())) + (tile->isOpen ? "+" : "-");
        return text;
    };
    ASSERT_TRUE(Steps::Run("foot miss; wait 3"));
    Tap("ItemBar/11_3");
    // The item waits for a tile, so this tap chooses where it is used and is no move of its own.
    // The replay has to repeat it along with the moves.
    Grid().Screen().onTap.Raise(*Grid().Board().GetTileById(3));
    Advance(3);
    ASSERT_TRUE(Steps::Run("foot miss; wait 3"));
    const std::string then = picture();
    const int steps = Grid().Board().leftStep;
    Tap("Stage/Back");
    Advance(1);
    Tap("PauseFram/Board/Report");                      // keeps it
    Advance(2);
    ASSERT_TRUE(Steps::Run("replay; wait 12"));
    EXPECT_EQ(picture(), then);
    EXPECT_EQ(Grid().Board().leftStep, steps);
    // After the last recorded move the board has to be handed back to the player.
    EXPECT_TRUE(Grid().IsPlayersTurn());
}

TEST_F(CollectLevelTest, ItemsWorkOnTheTileThatThePlayerChooses) {
    Enter("1_2");
    const int glasses = Has("11_2"), bombs = Has("11_3"), steps = Grid().Board().leftStep;
    const auto use = [&](const std::string& item, int tile) {
        Tap("ItemBar/" + item);
        Grid().Screen().onTap.Raise(*Grid().Board().GetTileById(tile));
        Advance(3);
    };
    use("11_2", 0);
    EXPECT_EQ(Has("11_2"), glasses - 1);
    // The glasses leave a mark on the tile without opening it. The bomb then opens the same tile,
    // and the mark has to go with it.
    EXPECT_EQ(Grid().Screen().Need("Marks").ChildCount(), 1);
    EXPECT_FALSE(Grid().Board().GetTileById(0)->isOpen);
    use("11_3", 0);
    EXPECT_EQ(Has("11_3"), bombs - 1);
    EXPECT_TRUE(Grid().Board().GetTileById(0)->isOpen);
    EXPECT_EQ(Grid().Screen().Need("Marks").ChildCount(), 0);
    // Neither item costs a step, so the number is the one from the start.
    EXPECT_EQ(Grid().Board().leftStep, steps);
}

TEST_F(CollectLevelTest, ARunOfAnActivityGoesOnWithTheStepsThatAreLeft) {
    constexpr const char *menu = "Activity/ActivityLevel/LevelActivityUICollectGrid", *collected = "7_3";
    Login();
    const int before = Has(collected);
    ASSERT_TRUE(Steps::Run("open HotelMenu; wait 1"));
    const std::string music = FmodSoundManager::GetInstance().PlayingBgm();
    ASSERT_TRUE(Steps::Run(std::string("open ") + menu + "; play; wait 10"));
    auto& grid = dynamic_cast<NewUICollectGrid&>(*SceneManager::GetInstance().GetUIBase(menu));
    // Both numbers are read before the run goes on: the finds so far, and the steps left over plus
    // those that the next level adds.
    const int found = *grid.Run().CumulateCollectMaterial.Find(collected), steps = grid.Board().leftStep + Table<ActivityLoader>().allLevelActivityDataDic.at(1).StepsFor(1);
    EXPECT_EQ(grid.Need<Text>("ActivityClear/Bubble/Level").text, "1关！");
    grid.Need<Button>("ActivityClear/BG").onClick.Raise();
    Advance(3);
    EXPECT_EQ(grid.Board().leftStep, steps);
    grid.Need("GameTipMenu").SetActive(false);
    Advance(4);
    // With a single step left, one miss is enough to end the run.
    grid.Board().leftStep = 1;
    ASSERT_TRUE(Steps::Run("foot miss; wait 8"));
    Tap("ActivityClear/ReturnBtn");
    Advance(2);
    EXPECT_FALSE(Shown(menu));
    // The finds of the first level reach the account once, although the run went on and was lost
    // after it.
    EXPECT_EQ(Has(collected), before + found);
    // Leaving the activity has to bring back the tune that played before it was opened.
    EXPECT_EQ(FmodSoundManager::GetInstance().PlayingBgm(), music);
}

TEST_F(CollectLevelTest, ALevelThatBrokeOffGivesItsTicketsBackOnce) {
    Login();
    PayTickets();
    const int tickets = Has("1_1");
    // Opens the menu, accepts and expects the mark to be gone afterwards, whether or not tickets
    // were added.
    const auto takeBack = [this] {
        ASSERT_TRUE(Steps::Run("open CommonTicketBackMenu; wait 1"));
        Tap("CommonTicketBackMenu/Content/Btn_2");
        Advance(2);
        EXPECT_FALSE(Shown("CommonTicketBackMenu"));
        EXPECT_FALSE(CollectGamePlayerData::InterruptedLevel());
    };
    takeBack();
    EXPECT_EQ(Has("1_1"), tickets + 1);
    // The mark is set again although the server has already given the ticket back. The second
    // round must clear the mark without adding another one.
    CollectGamePlayerData::SaveLevelData();        // killed before the answer came
    RelaunchAtServer();
    Login();
    takeBack();
    EXPECT_EQ(Has("1_1"), tickets + 1) << "it was paid, and the hotel is free again";
    // The same request without the menu is refused too, so it is the server that holds to paying
    // once.
    Data<ItemPlayerData>().AddItem("1_1", 1, ItemUsage::TicketBack, &GameManager::GetInstance());
    Advance(1);
    EXPECT_EQ(Has("1_1"), tickets + 1) << "they were paid once";
}
