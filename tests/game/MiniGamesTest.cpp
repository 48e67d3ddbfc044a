// The hall of games: what is paid is paid once, whatever happens to the game meanwhile.
#include <algorithm>
#include <set>

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Device.h"
#include "engine/FigureData.h"
#include "engine/Pointer.h"
#include "engine/Random.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/hub/GuessCatMenu.h"
#include "game/hub/MemoryRound.h"
#include "game/hub/NewMiniGamePlayerData.h"
#include "game/hub/Sleeper.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "support/ServerGame.h"

// Plays the hall of games on the test server under a manual clock and checks what plays, tokens
// and gold are left. Some tests send raw requests and read the state of the reply, others go
// through the client's player data or tap through the menus. A play is used up on entering, while
// the tokens come with the score, so many tests count both before and after. A few check only the
// rules behind the games, with no menu open.
class MiniGamesTest : public ServerGame {
protected:
    MiniGamesTest() { account = "month"; }
    // The clock is set before the login, to nine in the morning of the device's day. That leaves
    // fifteen hours, so a test meets midnight only if it moves the clock itself.
    void SetUp() override {
        ServerGame::SetUp();
        now_ = (DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + 9 * 3600) * 1000;
        Time::UseManualClock(now_);
        Login();
    }
    // The clock moves before the login, so the login already sees the new day. now_ grows with
    // each call: Later(0) is a mere relaunch at nine on the same day. Without the LL the
    // milliseconds would overflow an int from 25 days on.
    void Later(int days) {
        RelaunchAtServer();
        Time::UseManualClock(now_ += days * 86'400'000LL);
        Login();
    }
    static NewMiniGamePlayerData& Mine() { return NewMiniGamePlayerData::Get(); }
    static int Tokens() { return Data<ItemPlayerData>().GetItemAmount("1_27"); }
    static std::int64_t Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    // Straight to the server: what a broken or a bent client could send.
    int Ask(Json request, Json* reply = nullptr) {
        int state = 0;
        const auto hear = [&](const Json& answer) {
            state = answer["state"].i32();
            if (reply) *reply = answer;
        };
        // One handler takes success and failure, as the tests want to see the negative states of
        // refusals too. It writes to locals, so the reply has to come within the half second
        // below; without a reply the state stays 0.
        Session().ReqCommonMsgWithKey(request, &listener, hear, hear);
        Advance(0.5);
        return state;
    }
    int Enter(const char* game) { return Ask(Json::object({{"type", 4605}, {"miniGameID", game}})); }
    // The state is 1 even when the score earns nothing, so a test has to compare Tokens() as well.
    int Report(const char* game, int score) { return Ask(Json::object({{"type", 4604}, {"miniGameID", game}, {"score", score}})); }
    std::string Words(const std::string& path) { return Need(path).Need<Text>().text; }

private:
    std::int64_t now_ = 0;
};

TEST_F(MiniGamesTest, AScoreIsRewardedOnceForEachPlayThatWasPaid) {
    const int before = Tokens();
    EXPECT_EQ(Report("3", 100), 1);
    EXPECT_EQ(Tokens(), before) << "nobody has paid";
    const std::int64_t gold = Gold();
    EXPECT_EQ(Enter("3"), 1);
    EXPECT_EQ(Gold(), gold - 50);
    EXPECT_EQ(Report("2", 100), 1);
    EXPECT_EQ(Tokens(), before) << "another game was paid";
    EXPECT_EQ(Report("3", 1'000'000), 1);
    EXPECT_EQ(Tokens(), before + 4) << "the best that the game gives";
    EXPECT_EQ(Report("3", 100), 1);
    EXPECT_EQ(Tokens(), before + 4);

    EXPECT_EQ(Enter("3"), 1);                     // and the game is closed in the middle
    Later(0);
    // Five a day, less the one that was rewarded and the one that broke off: 5 - 2 = 3. The
    // relaunch gives nothing back.
    EXPECT_EQ(Mine().GetLeftPlayCount(), 3);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Enter("1"), 1);
    EXPECT_EQ(Enter("1"), -2);
    // No play is left by now, yet the state is -3 and not -2: the game itself is refused before
    // the plays are counted.
    EXPECT_EQ(Enter("7"), -3);
    Later(1);
    EXPECT_EQ(Mine().GetLeftPlayCount(), 5);
}

TEST_F(MiniGamesTest, APlayThatBrokeOffIsPaidAlready) {
    const int tokens = Tokens(), left = Mine().GetLeftPlayCount();
    const auto play = [this] {
        bool isOpen = false;
        Mine().Req_CostMoneyEnterNewMiniGame("3", &listener, [&](const Json&) { isOpen = true; });
        Advance(1.5);
        ASSERT_TRUE(isOpen);
        Mine().ReqScoreToReward("3", 1'000'000, &listener, nullptr);
        Advance(1.5);
    };
    AtEachKill(play, [&] {
        // If the attempt ended before the tokens came, the player enters again. That in the end
        // one play is gone and not two shows that the second entry used the one already paid.
        if (Tokens() == tokens) play();
        EXPECT_EQ(Tokens(), tokens + 4);
        EXPECT_EQ(Mine().GetLeftPlayCount(), left - 1);
    });
    play();
    EXPECT_EQ(Mine().GetLeftPlayCount(), left - 2) << "and the next one is paid anew";

    for (const char* game : {"3", "1"}) {          // both broke off
        Mine().Req_CostMoneyEnterNewMiniGame(game, &listener, nullptr);
        Advance(0.5);
    }
    const int now = Tokens();
    play();
    // The two entries above took a play each, from left - 2 to left - 4. The play() after them
    // finds game 3 still paid and takes none.
    EXPECT_EQ(Mine().GetLeftPlayCount(), left - 4);
    EXPECT_EQ(Tokens(), now + 4);
}

TEST_F(MiniGamesTest, ThePriceOfAPlayThatBrokeOffIsNotAskedAgain) {
    for (const char* game : {"3", "1"}) Mine().Req_CostMoneyEnterNewMiniGame(game, &listener, nullptr);
    Advance(1);
    RelaunchAtServer();
    Login();
    ASSERT_TRUE(Steps::Run("open NewMiniGame/NewMiniGameSelectMenu; wait 1"));
    const std::string cards = "NewMiniGameSelectMenu/Content/GameScrollView/Viewport/Content/";
    for (const char* game : {"3/", "1/"}) EXPECT_TRUE(Shown(cards + game + "EnterNode/GoOn")) << game;
    EXPECT_FALSE(Shown(cards + "3/EnterNode/CostNum"));
    EXPECT_TRUE(Shown(cards + "2/EnterNode/CostNum"));
    Picture("hall goes on");
}

TEST_F(MiniGamesTest, OffersEndWithTheirNumberAndComeBackOnSunday) {
    const auto buy = [this](const char* order) { return Ask(Json::object({{"type", 4603}, {"conversionList", Json::array({order})}})); };
    EXPECT_EQ(buy("2#1"), 1);
    EXPECT_EQ(buy("2#1"), -2);
    EXPECT_EQ(buy("12#-5"), -3);
    EXPECT_EQ(buy("12#90"), -1);
    // Only the first of the four orders was paid: 12 tokens out of the 38 that the account starts
    // with.
    EXPECT_EQ(Tokens(), 38 - 12);
    Later(0);
    EXPECT_EQ(Mine().GetConverBuyCount("2"), 1);
    // Eight days hold a Sunday midnight whatever weekday the test runs on.
    Later(8);                                     // there was a Sunday, and the player was away
    EXPECT_EQ(Mine().GetConverBuyCount("2"), 0);
    EXPECT_EQ(buy("2#1"), 1);
}

// With the shop open, through the midnight before Sunday.
TEST_F(MiniGamesTest, WhoPlaysIntoSundayCanBuyAgain) {
    RelaunchAtServer();
    // NextRefresh counts in seconds, the clock in milliseconds. Eight seconds are enough to log
    // in, open the shop and buy once; the 12 seconds after that lead past midnight without a new
    // login.
    Time::UseManualClock((NextRefresh(ShopGift_RefreshType::Week, DateUtils::GetNowTimeUnix(), Sunday) - 8) * 1000);
    Login();
    ASSERT_TRUE(Steps::Run("open NewMiniGame/NewMiniGameConversionMenu; wait 1"));
    const auto buy = [this] {
        Mine().ReqConversionNewMiniGame("2", &listener, nullptr);
        Advance(0.5);
        return Mine().GetConverBuyCount("2");
    };
    EXPECT_EQ(buy(), 1);
    Advance(12);
    EXPECT_EQ(Mine().GetConverBuyCount("2"), 0);
    // A few seconds into Sunday the next refresh is just under seven days away, and the rest is
    // cut off: 6 days and 23 hours.
    EXPECT_EQ(Words("NewMiniGameConversionMenu/Content/Time"), "以下的奖励内容将在6天23小时后刷新哦~");
    const int tokens = Tokens();
    EXPECT_EQ(buy(), 1);
    EXPECT_EQ(Tokens(), tokens - 12);
}

// The result is the first midnight strictly after the given time, so from a refresh itself it is
// the following one. A week turns on Monday unless another day is named, and Never gives 0.
TEST(MiniGameRefresh, FallsOnTheNextMidnightOfItsPeriod) {
    const auto at = [](const char* time) { return DateUtils::GetTimeStampFromString(time); };
    using enum ShopGift_RefreshType;
    EXPECT_EQ(NextRefresh(Never, at("2026-12-26 15:00:00")), 0);
    EXPECT_EQ(NextRefresh(Day, at("2026-12-31 00:00:00")), at("2027-01-01"));
    EXPECT_EQ(NextRefresh(Week, at("2026-12-26 15:00:00")), at("2026-12-28")) << "from Saturday to Monday";
    EXPECT_EQ(NextRefresh(Week, at("2026-12-28")), at("2027-01-04"));
    EXPECT_EQ(NextRefresh(Week, at("2026-12-26 15:00:00"), Sunday), at("2026-12-27"));
    EXPECT_EQ(NextRefresh(Week, at("2026-12-27 15:00:00"), Sunday), at("2027-01-03"));
    EXPECT_EQ(NextRefresh(Mouth, at("2027-02-01 15:00:00")), at("2027-03-01"));
}

// The street moves on after a second and a half, from its left end to its right one; whoever walks does so in its own direction.
static bool IsSeen(const StageObj& one) {
    // The street shifts by 190 to either side, so a standing item is seen if it is less than 190 +
    // 440 = 630 from the middle. At x = -600 it starts in view, at -410; at 700 it only gets to
    // 510 and stays out.
    constexpr float halfAView = 440, shift = 190, begins = 1.5f, ends = 4.5f, speed = 34;
    for (float time = 0; time < 6; time += 0.1f) {
        // Stands at 190 until 1.5 seconds, passes 0 at 3 seconds and rests at -190 from 4.5 on.
        const float street = shift - 2 * shift * std::clamp((time - begins) / (ends - begins), 0.0f, 1.0f);
        // Walking can bring into view what would be out of it when standing: from x = 700 to the
        // left, 4.5 seconds make 153, and 700 - 153 - 190 = 357.
        const float way = one.kind == StageObj::Kind::Item ? 0 : speed * time * (one.face2Right ? 1.0f : -1.0f);
        if (std::abs(one.place.x + way + street) < halfAView) return true;
    }
    return false;
}

TEST_F(MiniGamesTest, EveryStreetCanBeAnswered) {
    std::set<QuestionType> questions;
    // Rounds are drawn by chance, so many are checked; a thousand must also be enough for each of
    // the five questions to turn up.
    for (int i = 0; i < 1000; ++i) {
        const MemoryRound round = MemoryRound::Draw();
        questions.insert(round.stageQuestion);
        ASSERT_EQ(round.stageObj.size() + round.flyCatList.size(), static_cast<std::size_t>(MemoryRound::charaAmount));
        ASSERT_EQ(round.answers.size(), 4u);
        ASSERT_EQ(std::ranges::count(round.answers, round.correctAmount), 1);
        ASSERT_GE(round.answers.front(), 0);
        std::set<std::string> cats;
        for (const StageObj& one : round.stageObj) ASSERT_TRUE(IsSeen(one)) << one.place.x;
        if (round.stageQuestion == QuestionType::itemAmount_withType) { ASSERT_EQ(round.correctAmount, std::ranges::count(round.stageObj, StageObj::Kind::Item, &StageObj::kind)); }
        // Only the ids of cats go into the set, so other kinds may repeat theirs. The second of
        // insert() is false for an id that is there already.
        for (const StageObj& one : round.stageObj) ASSERT_TRUE(one.kind != StageObj::Kind::Cat || cats.insert(one.id).second) << "the same cat twice";
        if (round.stageQuestion != QuestionType::catAmount && round.stageQuestion != QuestionType::catAmount_fly) { ASSERT_GE(round.correctAmount, 1) << round.GetQuestionText(); }
    }
    EXPECT_EQ(questions.size(), 5u);
}

TEST_F(MiniGamesTest, EachCatHasFourNamesToChooseFrom) {
    for (const int cat : Table<CatsInfoLoader>().GetAllCatList()) {
        const std::vector<std::string> names = GuessCatMenu::NamesFor(cat);
        EXPECT_EQ(std::set<std::string>(names.begin(), names.end()).size(), 4u) << cat;
    }
}

TEST_F(MiniGamesTest, ANapEndsWhenSomethingIsPulledPast) {
    NewMiniGameType_1 rules = NewMiniGameLoader::Get().woodenMen;
    rules.sleepPercent = 0;                       // always naps after looking around
    Sleeper sleeper(rules, 1);
    using enum WoodenMenMiniGameCatState;
    EXPECT_FALSE(sleeper.Disturb()) << "sound asleep";
    // A step of 100 outlasts each state here, and Step() returns true when the state has changed.
    for (const auto next : {Tiping, Facing, Catnaping}) {
        EXPECT_TRUE(sleeper.Step(100));
        EXPECT_EQ(sleeper.State(), next);
    }
    EXPECT_TRUE(sleeper.Disturb());
    // Left alone, a nap turns into sleep, as the last step shows. After Disturb() the cat has to
    // face the player again first.
    for (const auto next : {Facing, Catnaping, Sleeping}) {
        EXPECT_TRUE(sleeper.Step(100));
        EXPECT_EQ(sleeper.State(), next);
    }
}

TEST_F(MiniGamesTest, FiveNamesRightEarnTheBestReward) {
    const int before = Tokens();
    ASSERT_TRUE(Steps::Run("open NewMiniGame/NewMiniGameSelectMenu; wait 1; tap NewMiniGameSelectMenu/Content/GameScrollView/Viewport/Content/2/EnterNode; wait 1.5"));
    EXPECT_EQ(Mine().GetLeftPlayCount(), 4);
    const std::string list = "GuessCatMenu/Answers/SelectList";
    for (int question = 0; question < 5; ++question) {
        ASSERT_TRUE(Shown(list));
        if (question == 0) {                      // while it rests, no time passes
            Tap("GuessCatMenu/MiniGamePauseMenu/PauseBtn");
            Advance(30);
            Tap("GuessCatMenu/MiniGamePauseMenu/MainConten/Content/ContinueBtn");
            Advance(0.5);
            // A lost connection must bring the game to rest in the same menu, so Continue is
            // tapped a second time.
            server->Drop();
            Advance(30);
            Tap("GuessCatMenu/MiniGamePauseMenu/MainConten/Content/ContinueBtn");
            Advance(0.5);
        }
        // The cat on stage says who it is by its figure.
        const std::string figure = Need("GuessCatMenu/Fit/Scene/CatNode/CatSpine").Need<SkeletonGraphic>().skeleton->name;
        // The cat's number follows the slash in the figure's name, and stoi stops at the first
        // character that isn't a digit. Without a slash npos + 1 wraps to 0, and the name is read
        // from its start.
        const int cat = std::stoi(figure.substr(figure.find('/') + 1));
        const std::string name = Table<CatsInfoLoader>().GetBaseInfo(cat)->name;
        const auto buttons = Need(list).Children();
        const auto right = std::ranges::find_if(buttons, [&](GameObject* button) { return button->Need<Text>("Name").text == name; });
        ASSERT_NE(right, buttons.end()) << name;
        (*right)->Need<Button>().Press();
        Advance(0.1);
        EXPECT_FALSE(Shown("GuessCatMenu/MiniGamePauseMenu/PauseBtn")) << "not while the answer is shown";
        Advance(4);
    }
    EXPECT_EQ(Words("GuessCatMenu/MiniGameEndMenu/Content/ScoreNum"), "成绩 100分！");
    EXPECT_EQ(Tokens(), before + 4);
    Picture("hall won");
    Tap("GuessCatMenu/MiniGameEndMenu/Content/ReplayBtn");
    Advance(2);
    // Replay is paid like any other play: one went on the tap in the hall, one here, 5 - 2 = 3.
    EXPECT_EQ(Mine().GetLeftPlayCount(), 3);
    EXPECT_FALSE(Shown("GuessCatMenu/MiniGameEndMenu"));
}

TEST_F(MiniGamesTest, TheStreetWaitsForTheConnection) {
    ASSERT_TRUE(Steps::Run("open NewMiniGame/NewMiniGameSelectMenu; wait 1; tap NewMiniGameSelectMenu/Content/GameScrollView/Viewport/Content/3/EnterNode; wait 6"));
    ASSERT_FALSE(Shown("MemoryGame/MiniGamePauseMenu/PauseBtn")) << "it can't be paused there";
    Device::online = false;
    Advance(10);
    EXPECT_FALSE(Shown("MemoryGame/QuestionBar"));
    Device::online = true;
    // How long connecting again takes is left open: up to thirty seconds, and it ends as soon as
    // the question is there.
    for (int i = 0; i < 30 && !Shown("MemoryGame/QuestionBar"); ++i) Advance(1);
    EXPECT_TRUE(Shown("MemoryGame/QuestionBar"));
}

TEST_F(MiniGamesTest, WhoPullsWhileTheCatLooksLosesTheGift) {
    // Opened directly and not through its card in the hall, so no play is used and the count is
    // still five at the end.
    ASSERT_TRUE(Steps::Run("open NewMiniGame/WoodenMen/WoodenMenMiniGameMenu; wait 2"));
    const Vec2 place = Screen::FromWorld({0, -100});
    const std::string marks = "WoodenMenMiniGameMenu/RoundTipNode/Gift_";
    Pointer::Feed(0, PointerEvent::Kind::Down, place);
    Advance(1);
    Picture("hall pull");
    // At most 100 * 0.2 = 20 seconds of pulling without a pause; by then the cat must have looked.
    for (int i = 0; i < 100 && !Shown(marks + "1/LoseState"); ++i) Advance(0.2);  // holds on, whatever happens
    EXPECT_TRUE(Shown(marks + "1/LoseState")) << "no sleep is long enough";
    // Released before the long wait: the third gift has to be lost too, although nobody pulls any
    // more.
    Pointer::Feed(0, PointerEvent::Kind::Up, place);
    Advance(60);
    EXPECT_TRUE(Shown(marks + "3/LoseState"));
    EXPECT_TRUE(Shown("WoodenMenMiniGameMenu/MiniGameEndMenu/Content/LoseCat"));
    EXPECT_EQ(Mine().GetLeftPlayCount(), 5) << "it was a try";
    Tap("WoodenMenMiniGameMenu/MiniGameEndMenu/Content/QuitBtn");
    Advance(1);
    EXPECT_FALSE(Shown("WoodenMenMiniGameMenu"));
}

TEST_F(MiniGamesTest, WhoLeavesAGameIsAskedFirst) {
    ASSERT_TRUE(Steps::Run("open NewMiniGame/NewMiniGameSelectMenu; wait 1; tap NewMiniGameSelectMenu/Content/GameScrollView/Viewport/Content/3/EnterNode; wait 1.5"));
    const std::string panels = "MemoryGame/MiniGamePauseMenu/MainConten/";
    Tap("MemoryGame/MiniGamePauseMenu/PauseBtn");
    Advance(1);
    Tap(panels + "Content/CancleBtn");
    Advance(1);
    EXPECT_EQ(Words(panels + "QuitMenu/Board/Info"), "浪费一次挑战的机会（今日剩余4次），\n确定要离开吗？");
    Tap(panels + "QuitMenu/Board/DoneBtn");
    Advance(2);
    EXPECT_FALSE(Shown("MemoryGame"));
    // The play was used up on entering and isn't given back, just as the question said.
    EXPECT_EQ(Mine().GetLeftPlayCount(), 4);
    EXPECT_TRUE(Shown("NewMiniGameSelectMenu"));
}
