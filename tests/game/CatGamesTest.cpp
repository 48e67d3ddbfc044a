// What happens around the hall's cats: a ball with a game or a present, the rich cat, a dance.
#include "core/Const.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/hotel/GuestPatrolManager.h"
#include "game/hotel/UIIndoor.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/minigame/MiniGameMenu.h"
#include "game/minigame/SingleGameMenu.h"
#include "support/KnownGuests.h"
#include "support/ServerGame.h"
#include "ui/menus/UIConstant.h"

class CatGamesTest : public ServerGame {
protected:
    void SetUp() override {
        // The account has to be chosen before the base class sets up, and the seed set before the
        // login, so that chance runs the same way from there on in each run.
        account = "month";
        ServerGame::SetUp();
        Random::Seed(5);
        Login();
        IntroduceNewGuests();
    }
    // EXPECT is used because ASSERT can't stand in a method that returns a value. The cast to a
    // reference throws if the menu of that name is of another type.
    UIIndoor& Hall() {
        EXPECT_TRUE(Steps::Run(std::string("open ") + UIConstant::UI_Menu_NewIndoor));
        auto& hall = dynamic_cast<UIIndoor&>(*SceneManager::GetInstance().GetUIBase(UIConstant::UI_Menu_NewIndoor));
        hall.Object().Need<GuestPatrolManager>().ReleaseManager();
        return hall;
    }
    static MiniGamePlayerData& Mine() { return Data<MiniGamePlayerData>(); }
    static int Items(const char* id) { return Data<ItemPlayerData>().GetItemAmount(id); }
};

TEST_F(CatGamesTest, ABallComesUpOverACatAndIsGoneWhenNobodyTapsIt) {
    UIIndoor& hall = Hall();
    Mine().leftGameCount = Mine().itemEventCount = 0;  // closeness is all that is left
    int balls = 0;
    // Three balls have 120 seconds to come. The first and the third are tapped and take one off
    // the count; the second is left alone, has gone after 6 seconds and costs nothing.
    for (int second = 0; second < 120 && balls < 3; ++second) {
        Advance(1);
        if (!hall.miniGameBall->IsBallIng()) continue;
        ++balls;
        const int left = Mine().clonessEventCount;
        if (balls == 2) Advance(5.5);              // not this one
        else hall.Need<Button>("MiniGameBall/Ball").Press();
        Advance(0.5);
        EXPECT_FALSE(hall.miniGameBall->IsBallIng());
        EXPECT_EQ(Mine().clonessEventCount, balls == 2 ? left : left - 1);
    }
    EXPECT_EQ(balls, 3);
    // The other two counts are 0 since the beginning, so now a minute and a half has to pass
    // without a ball.
    Mine().clonessEventCount = 0;
    for (int second = 0; second < 90; ++second) {
        Advance(1);
        ASSERT_FALSE(hall.miniGameBall->IsBallIng()) << "nothing is left today";
    }
}

TEST_F(CatGamesTest, EachSignBeatsAnother) {
    constexpr auto scissors = RpsMiniGamePage::Scissors, rock = RpsMiniGamePage::Rock, paper = RpsMiniGamePage::Paper;
    // Judge takes the player's sign first and the cat's second. Three pairs, tried both ways and
    // the winner against itself, cover all nine meetings of the signs.
    for (const auto& [winner, loser] : {std::pair{rock, scissors}, {paper, rock}, {scissors, paper}}) {
        EXPECT_EQ(RpsMiniGamePage::Judge(winner, loser), MiniGamePlayerData::PlayerWon);
        EXPECT_EQ(RpsMiniGamePage::Judge(loser, winner), MiniGamePlayerData::CatWon);
        EXPECT_EQ(RpsMiniGamePage::Judge(winner, winner), MiniGamePlayerData::NobodyWon);
    }
}

TEST_F(CatGamesTest, AGameThatHasBegunIsPlayedToItsEndAndPaidOnce) {
    ASSERT_TRUE(Steps::Run("open MiniGameMenu; wait 1"));
    Tap("MiniGameMenu/RPSGamePage/BtnList/Btn_1");
    // Leaving right after the choice doesn't stop the game: the result still has to come up.
    SceneManager::GetInstance().GetUIBase("MiniGameMenu")->DoExit();
    Advance(6);
    ASSERT_TRUE(Shown("MiniGameMenu/ResultView"));
    const int left = Mine().leftGameCount;
    const auto gold = Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold);
    // The second tap falls while the first still waits for its reply, the third after the reply
    // but before the panel has closed. If one of them got through again, the count would fall by
    // more than one.
    Tap("MiniGameMenu/ResultView/DoneBtn");
    Tap("MiniGameMenu/ResultView/DoneBtn");
    // Waits for the reply in small steps, 2 seconds at most, so that the next tap hits the short
    // time before the panel goes.
    for (int i = 0; i < 100 && Mine().leftGameCount == left; ++i) Advance(0.02);
    Tap("MiniGameMenu/ResultView/DoneBtn");        // the reply is there, the panel not yet gone
    Advance(8);
    EXPECT_FALSE(Shown("MiniGameMenu"));
    EXPECT_EQ(Mine().leftGameCount, left - 1);
    EXPECT_GT(Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold), gold);
}

TEST_F(CatGamesTest, ATuneIsRepeatedKeyByKey) {
    for (const bool right : {true, false}) {
        auto* menu = SceneManager::GetInstance().PushUIPanel("MiniGameMenu", {1, MiniGameType::Memory});
        Advance(1);
        auto& page = menu->Need<MemoryMiniGamePage>("MemoryGamePage");
        Tap("MiniGameMenu/MemoryGamePage/StartBtn");
        Advance(1);
        const std::vector<int> tune = page.Tune();
        // If this press counted, it would be taken for the first answer and the keys after it
        // would all come one too late.
        page.Need<Button>("BtnList/Btn_" + std::to_string(tune[0]) + "/HideBG").Press();  // it still plays: nothing happens
        // The wait grows with the length of the tune, which has to end before keys are taken.
        Advance(static_cast<double>(tune.size()) + 1);
        for (std::size_t i = 0; i < tune.size(); ++i) {
            // In the second pass only the last key is wrong, so the loss can come from nothing
            // else. The next of the five keys is taken, and after 4 comes 0.
            const int key = right || i + 1 < tune.size() ? tune[i] : (tune[i] + 1) % 5;
            Tap("MiniGameMenu/MemoryGamePage/BtnList/Btn_" + std::to_string(key) + "/HideBG");
            Advance(0.1);
        }
        Advance(1);
        EXPECT_EQ(menu->Need<Text>("ResultView/Title").GetText(), right ? "获胜了!" : "失败了...");
        Mine().leftGameCount = right ? Mine().leftGameCount : 0;
        ASSERT_TRUE(Steps::Run("back"));           // the second time nothing is left: it closes without a reward
        Advance(8);
        EXPECT_FALSE(Shown("MiniGameMenu"));
    }
}

TEST_F(CatGamesTest, APresentMadeLargerComesWithAllThatFollowsFromIt) {
    const auto adverts = [] { return Data<AchievementPlayerData>().GetPlayerAchievementData(AchievementType::All, 1)->process; };
    Data<ItemPlayerData>().AddItem("1_7", 1, ItemUsage::Console, &listener);
    Advance(0.5);
    // Read only after the added ticket has arrived, since the checks count down from these
    // numbers.
    const int tickets = Items("1_7"), left = Mine().itemEventCount, watched = adverts();
    // ASSERT leaves only this lambda, not the test around it.
    const auto accept = [this] {
        ASSERT_TRUE(Steps::Run("open MiniItemMenu; wait 1"));
        Tap("MiniItemMenu/Content/ADSBtn/Btn_1");
        Advance(1);
        Tap("CommonUseItemMenu/Content/DoneBtn");
        Advance(3);
    };
    // However far the present got, the three counts have to tell the same story. With taken at 0
    // the tickets and adverts are untouched; with 1 there is one ticket less and one advert more.
    AtEachKill(accept, [&] {
        Advance(0.5);
        const int taken = left - Mine().itemEventCount;
        EXPECT_EQ(Items("1_7"), tickets - taken);
        EXPECT_EQ(adverts(), watched + taken);
    });
    EXPECT_EQ(Mine().itemEventCount, left - 1);
}

TEST_F(CatGamesTest, WhoClosesTheQuestionAboutTheRemoteHasSeenNoAdvertFail) {
    Data<ItemPlayerData>().AddItem("1_7", 1, ItemUsage::Console, &listener);
    Advance(0.5);
    ASSERT_TRUE(Steps::Run("open MiniItemMenu; wait 1"));
    Tap("MiniItemMenu/Content/ADSBtn/Btn_1");
    Advance(1);
    Tap("CommonUseItemMenu/Content/Close");
    Advance(1);
    // A failed advert would be told in a line here. Closing the question is a choice and no
    // failure, and the menu beneath it stays open.
    EXPECT_EQ(LineTip(), "");
    EXPECT_TRUE(Shown("MiniItemMenu"));
}

TEST_F(CatGamesTest, TheRichCatTakesTicketsForSeveralTimesAtOnce) {
    Data<ItemPlayerData>().AddItem("1_7", 3, ItemUsage::Console, &listener);
    Advance(0.5);
    const int tickets = Items("1_7"), left = Mine().richCatEventCount;
    int answers = 0;
    // One more than is left. The callback is not reached, so answers stays at 0 and only the tip
    // tells the player why.
    Mine().ReqRichCatEvent(1, left + 1, true, &listener, [&](const Json&) { ++answers; });
    Advance(0.5);
    EXPECT_EQ(answers, 0) << "more than are left";
    EXPECT_EQ(LineTip(), "今日领取次数已达上限,明天再来吧~");
    ASSERT_TRUE(Steps::Run("open RichCat/RichCatMenu; wait 1"));
    Tap("RichCatMenu/Content/Skip");
    Advance(0.5);
    Tap("CommonBuyItem/Content/Btn_buy");
    Advance(1);
    EXPECT_EQ(Mine().richCatEventCount, left - 1);
    EXPECT_EQ(Items("1_7"), tickets - 1);
    EXPECT_EQ(Mine().GetLeftCD_RichCat(), 0) << "only adverts begin a wait";
}

TEST_F(CatGamesTest, TheShowEndsByItselfAndLeavesASouvenir) {
    Hall();
    const int before = Items("7_3"), balls = Items(Const::DiscoBall);
    Need("UIButton/InteractUI/DiscoBall/Close").Need<Button>().Press();
    Advance(1);
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    Advance(1);
    EXPECT_EQ(Items(Const::DiscoBall), balls - 1);
    EXPECT_EQ(Items("7_3"), before + 1) << "whenever the game ends";
    // This makes 45 seconds since the player agreed, and the show is still on; 10 seconds later it
    // has closed without a tap. The souvenir came at the start, so the end must not bring another.
    Advance(44);
    EXPECT_TRUE(Shown("DiscoMenu/Room/DiscoBGNode/Content"));
    Advance(10);
    EXPECT_FALSE(Shown("DiscoMenu"));
    EXPECT_EQ(Items("7_3"), before + 1);
}

TEST_F(CatGamesTest, AGameKeepsItsBoardWhateverIsSetForTheNextOne) {
    ASSERT_TRUE(Steps::Run("open SingleGameMenu"));
    auto& game = dynamic_cast<SingleGameMenu&>(*SceneManager::GetInstance().GetUIBase("SingleGameMenu"));
    const auto isLarge = [&game] {
        // A board of 3 by 3 ends with the ninth tile, so a visible one beyond it means a larger
        // board. The + 9 needs at least nine tiles in the list, whether they are in use or not.
        const auto tiles = game.Need("Map/TileList").Children();
        return std::any_of(tiles.begin() + 9, tiles.end(), [](const GameObject* tile) { return tile->ActiveSelf() && tile->Need("BackBG").ActiveSelf(); });
    };
    const auto set = [&game](float side) {
        for (const char* slider : {"Slider_0", "Slider_1"}) game.Need<Slider>("Demo/DemoVal/" + std::string(slider)).Set(side);
    };
    set(6);
    // The sliders count when a new game begins, here with 6 by 6 and so 36 tiles. Moving them to 3
    // afterwards may change neither this board nor the level that follows it; only the next new
    // game is small.
    Tap("SingleGameMenu/NewGameBtn");
    set(3);
    for (int tile = 0; tile < 36; ++tile) game.ClickTile(tile);
    Advance(6);                                    // won: the next level
    EXPECT_GT(game.GetLeftCatFootNum(), 0);
    EXPECT_TRUE(isLarge());
    Tap("SingleGameMenu/NewGameBtn");
    EXPECT_FALSE(isLarge());
}

TEST_F(CatGamesTest, HolesNeverCutTheBoardInTwo) {
    for (int game = 0; game < 300; ++game) {
        // Holes fall by chance, hence the many boards. Nine places less seven holes leave two, and
        // those have to touch.
        const std::vector<int> board = SingleGameMenu::Board(3, 3, 7);
        ASSERT_EQ(board.size(), 2u) << "more holes than that leave nothing to play";
        // Places are numbered row by row. A difference of 3 means one below the other, a
        // difference of 1 side by side, unless the second one begins a row: 4 and 5 touch, 2 and 3
        // don't, as 3 % 3 is 0.
        EXPECT_TRUE(board[1] - board[0] == 3 || (board[1] - board[0] == 1 && board[1] % 3 != 0));
    }
    EXPECT_EQ(SingleGameMenu::Board(4, 5, 0).size(), 20u);
}
