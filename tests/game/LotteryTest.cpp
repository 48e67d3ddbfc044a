// The lotteries: who and what comes, what it costs, and the show that the player waits for.
#include "game/lottery/CatsLotteryMenu.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/ItemPlayerData.h"
#include "game/lottery/CatsLotteryLoader.h"
#include "game/lottery/CatsLotteryPlayerData.h"
#include "game/lottery/FurnLotteryLoader.h"
#include "game/lottery/FurnLotteryPlayerData.h"
#include "game/lottery/SlotMachine.h"
#include "game/store/StoreLoader.h"
#include "game/store/StorePlayerData.h"
#include "game/mail/MailPlayerData.h"
#include "local/Lotteries.h"
#include "local/Trade.h"
#include "support/ServerGame.h"

using Themes = CatsLotteryLoader;

// The draws are tested directly on Lotteries and the tables, thousands at a time. Prices and rules
// are read from the player data, and the show is played through the menus with real taps and
// passing time.
class LotteryTest : public ServerGame {
protected:
    // The theme on this page is the one that the tests call 40, so its counter can be compared
    // with the player data.
    static constexpr const char* page = "CatsLotteryMenu/Pages/Viewport/Content/Page_2/Page/";
    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    static CatsLotteryPlayerData& Mine() { return Data<CatsLotteryPlayerData>(); }
    static int Owned(const std::string& item) { return static_cast<int>(Data<ItemPlayerData>().GetItemAmount(item)); }
    std::string TextAt(const std::string& path) { return Need(path).Need<Text>().GetText(); }
    void Open(const char* menu) {
        SceneManager::GetInstance().PushUIPanel(menu);
        Advance(1.5);
    }
    // Adds through the client as in play and waits, so the amount is settled when this returns.
    void Give(const std::string& item, int count) {
        Data<ItemPlayerData>().AddItem(item, count, ItemUsage::Debug, &listener);
        Advance(0.5);
    }
    // Taps through whatever the show wants, until the page can be used again.
    void SeeItThrough() {
        // The first visible one is pressed, so the order matters: the result page stands last and
        // is pressed only when nothing else on the list is showing.
        constexpr const char* taps[] = {"CommonShowRwdMenu/CloseBtn", "CommonWelcomeCat/SuccessEffect/SkipAll", "CommonWelcomeCat/SuccessEffect/Success", "CommonWelcomeCat/SwitchCat",
                                        "CommonWelcomeCat/Constellation", "CatsLotteryMenu/CollectedInformPanel/Content/Ok", "CatsLotteryMenu/Result"};
        // One look that finds nothing isn't enough, because there are pauses between the parts of
        // the show. Five looks in a row, 1.5 apart, have to find nothing, and any button that
        // turns up starts the count again.
        for (int quiet = 0; quiet < 5; Advance(1.5)) {
            const auto shown = std::find_if(std::begin(taps), std::end(taps), [this](const char* button) { return Shown(button); });
            quiet = shown == std::end(taps) ? quiet + 1 : 0;
            if (shown != std::end(taps)) Need(*shown).Need<Button>().Press();
        }
    }
};

// --- the draws ---

TEST_F(LotteryTest, CatsComeAsOftenAsTheTableSaysAndTheSureOneIsNeverLate) {
    // Large enough for the shares to settle near their true values. The bounds below are wide
    // enough for what chance adds.
    constexpr int draws = 20000;
    const Themes& table = Table<Themes>();
    for (const auto& [id, theme] : table.Activities()) {
        std::map<CommonLevel, int> came;
        std::set<int> known;
        // What may come is the pool of the theme and the star cat, which is added by hand.
        for (const int cat : table.GetCats(id)) known.insert(cat);
        known.insert(table.GetCurrStarLotActivity()->Get_cat_star());
        // Carries the waits from one draw to the next and starts anew for each theme.
        Lotteries::CatCounts counts;
        int sinceS = 0, sinceR = 0, star = 0;
        for (int i = 0; i < draws; ++i) {
            const int cat = Lotteries::DrawCat(id, counts);
            const CommonLevel level = Table<CatsInfoLoader>().IsCatSR(cat);
            ASSERT_TRUE(known.contains(cat)) << id << ": " << cat;
            // Everything above S is counted as S, so the share covers all the rarest cats
            // together.
            ++came[std::min(level, CommonLevel::S)];
            star += cat == table.GetCurrStarLotActivity()->Get_cat_star();
            sinceS = level >= CommonLevel::S ? 0 : sinceS + 1;
            // The wait is raised before it is checked, so at the tenth draw it is 10 and the cat
            // must be at least an R. An S passes this check but leaves the wait standing, and the
            // next draw is checked again until an R itself comes.
            if (++sinceR >= table.GetLotCount(Themes::SureR)) ASSERT_GE(level, CommonLevel::R) << id << ": an S cat doesn't end the wait";
            if (level == CommonLevel::R) sinceR = 0;
            // With a limit of 60 there may be 59 draws in a row without an S, and the sixtieth has
            // to be one.
            ASSERT_LT(sinceS, table.GetLotCount(Themes::SureS)) << id;
        }
        // In numbers: between 500 and 900 of the 20000 are S or above, and 4400 to 5000 are A.
        EXPECT_GT(came[CommonLevel::S], draws * 0.025) << "the sure ones come on top";
        EXPECT_LT(came[CommonLevel::S], draws * 0.045);
        EXPECT_NEAR(came[CommonLevel::A], draws * 0.235, draws * 0.015) << id;
        EXPECT_GT(star, 0);
        if (id == "41") break;  // the other seasons are made of the same pools
    }
}

TEST_F(LotteryTest, FurnitureComesOnceAndTheRareIsNeverLate) {
    const FurnLotteryLoader& table = Table<FurnLotteryLoader>();
    Lotteries::FurnitureCounts counts;
    std::map<FurnLevel, int> came, since;
    for (int i = 0; i < 20000; ++i) {  // a machine that is filled up again
        const FurnLevel level = table.LevelOf(Lotteries::DrawFurniture(table.GetPool(), counts));
        ++came[level];
        // Updates the wait and checks it in one expression. The two rare levels wait separately,
        // so an SSR doesn't shorten the wait for an SR.
        for (const FurnLevel rare : {FurnLevel::SR, FurnLevel::SSR}) ASSERT_LT(since[rare] = level == rare ? 0 : since[rare] + 1, Lotteries::FurnitureCounts::most);
    }
    // Of 20000 draws, 1800 are 9 in a hundred and 660 are 3.3.
    EXPECT_NEAR(came[FurnLevel::SR], 1800, 250);
    EXPECT_NEAR(came[FurnLevel::SSR], 660, 160);

    // Now without filling up: each drawn piece is taken out, and exactly one must go each time. A
    // piece that came twice, or one that isn't in the pool, would fail here. Towards the end whole
    // levels are used up, and the draw still has to find something.
    std::vector<std::string> left = table.GetPool();
    while (!left.empty()) ASSERT_EQ(std::erase(left, Lotteries::DrawFurniture(left, counts)), 1u);
}

TEST_F(LotteryTest, TheLightRunsFastRoundsAndSlowOnesAndStopsOnItsAim) {
    GameObject& node = GameObject::Create("machine");
    auto& machine = node.Add<SlotMachine>();
    // Asks for the plan of the light alone. The blocks need no content, and no time passes.
    const auto steps = [&](std::size_t blocks, int start, int aim) {
        machine.rewardList.resize(blocks);
        return machine.Steps(start, aim);
    };
    const auto five = steps(5, 2, 3);
    // 18 fast steps and 19 slow ones. The waits are compared exactly, so another way of computing
    // them can change the count below.
    EXPECT_EQ(five.size(), 37u);
    EXPECT_EQ(std::count_if(five.begin(), five.end(), [](const auto& step) { return step.waitTime == 0.01f; }), 18 + 1) << "one slow step takes just as long";
    EXPECT_EQ(five.back().index, 3);
    EXPECT_NEAR(five.back().waitTime, 0.095f, 0.0001f);
    // With start and aim on the same block the light goes round six times and makes one more step:
    // 6 x 5 + 1 = 31, and with a single block 6 + 1 = 7.
    EXPECT_EQ(steps(5, 0, 0).size(), 31u);
    EXPECT_EQ(steps(1, 0, 0).size(), 7u);
    // The blocks are numbered from 0, so 3 lies just outside a machine of three. The plan is empty
    // then, and the light doesn't move.
    EXPECT_TRUE(steps(3, 0, 3).empty()) << "there is no such block";
}

// --- prices, rules, and which cat is seen as another first ---

TEST_F(LotteryTest, TicketsAreSpentFirstAndSnapperPaysTheRest) {
    const Themes& table = Table<Themes>();
    // Writes the parts of the price for ten draws as one line, so that zero amounts and the order
    // are checked too.
    const auto ten = [&](int kind) {
        std::string text;
        for (const RewardItem& part : table.GetAimLotPrice_Ten_Real("1", kind)) text += part.rewardItemID + "x" + std::to_string(part.rewardItemNum) + " ";
        return text;
    };
    // The player holds three tickets of the first kind, which leaves seven draws at 100 snapper.
    // There are no tickets of the second kind, so all ten are paid at 120.
    EXPECT_EQ(ten(0), "2_2x0 2_3x700 1_6x3 ");
    EXPECT_EQ(ten(1), "2_2x0 2_3x1200 1_25x0 ");
    EXPECT_EQ(table.GetAimLotPrice("1", 0).rewardItemID, "1_6");
    EXPECT_EQ(table.GetAimLotPrice("1", 1).rewardItemNum, 120);
    // An unknown theme gets a price nobody can pay, so a wrong id never leads to a free draw.
    EXPECT_EQ(table.GetAimLotPrice("none", 0).rewardItemNum, 99999);
    EXPECT_EQ(table.GetExchangePrice("40", 35, "1").count, 300);
    // Here 0 doesn't mean free. The exchange itself refuses such a cat, as the test of the coins
    // shows.
    EXPECT_EQ(table.GetExchangePrice("40", 16, "1").count, 0) << "not on the stage";
}

TEST_F(LotteryTest, TheRulesNameEverybody) {
    for (const auto& [id, theme] : Table<Themes>().Activities()) {
        const auto rules = Table<Themes>().GetRulesDescription(id);
        ASSERT_TRUE(rules);
        // These marks stand in the raw text where names belong. One that is left in any line means
        // that a name wasn't filled in.
        for (const std::string& line : rules->tipList)
            for (const char* mark : {"_activity", "_star", "_up", "_un", "bcd_"}) EXPECT_EQ(line.find(mark), std::string::npos) << line;
    }
    EXPECT_EQ(Table<Themes>().GetRulesDescription("40")->tipTitle, "老街下午茶会");
    EXPECT_FALSE(Table<Themes>().GetRulesDescription("none"));
}

TEST_F(LotteryTest, TheCatOfTheWeekComesInTheThemeThatItsPageOpens) {
    for (const GameDate date : {GameDate{2027, 1, 15, 12}, GameDate{2027, 4, 15, 12}}) {
        RelaunchAtServer();
        // The clock is set after the relaunch and before Login, because the themes on show follow
        // from the date at login. It counts in milliseconds, hence the factor.
        Time::UseManualClock(DateUtils::DateTimeToUnix(date) * 1000);
        Login();
        const std::vector<std::string> themes = Mine().GetOnShownCatsLotActivities();
        // Theme 34 is preferred when it is on show, otherwise the first one is taken. With nothing
        // on show, at(0) throws and the test fails.
        const std::string opened = std::ranges::count(themes, "34") ? "34" : themes.at(0);
        EXPECT_EQ(std::ranges::count(Table<Themes>().GetCats(opened), 437), 1) << opened;
    }
}

TEST_F(LotteryTest, ARareCatMayBeSeenAsAnotherFirstButNeverTheSureOne) {
    // The server refuses everything, so no real draw disturbs the counts that the cases below
    // depend on.
    server->refuses = [](const Json&) { return true; };
    Mine().ReqCatLottery("40", 1, nullptr, nullptr);  // from here on 55 and 3 have been counted before the draw
    Advance(1);
    // 55 have been counted for the S, so the fifth cat of this draw is the sixtieth, at index 4.
    // For the R it is 3 and the seventh cat, at index 6.
    constexpr int s = 35, r = 41, a = 26;             // the sixtieth is sure to be an S, the tenth an R: places 4 and 6
    const auto shown = [&](std::vector<int> cats) {
        // Fills the list up to ten with ordinary cats, so a case names just the part that matters.
        cats.resize(10, a);
        return Mine().DemoteLotResult("40", cats).index;
    };
    // The S at index 4 is the sure one and is left alone. The one at index 8 came by luck and may
    // be shown as a lesser cat first.
    EXPECT_EQ(shown({a, a, a, a, s, a, r, a, s}), 8);
    EXPECT_EQ(shown({a, a, s, a, a, a, r}), 2);
    // The only rare cat is the sure R, so nothing is disguised and the index is -1, as it is when
    // there is no rare cat at all.
    EXPECT_EQ(shown({a, a, a, a, a, a, r}), -1);
    EXPECT_EQ(shown({a}), -1);
    // The cat that is shown instead must be an ordinary one, or the surprise would go the wrong
    // way.
    EXPECT_LE(Table<CatsInfoLoader>().IsCatSR(Mine().DemoteLotResult("40", {s, a}).lowCat), CommonLevel::B);
}

// --- the show ---

TEST_F(LotteryTest, FromTheHotelToANewCat) {
    Open("HotelMenu");
    // Several tips can follow one another, so they are closed until none is left. Otherwise they
    // would lie over the button that is tapped next.
    while (Shown("UITipMenu")) {
        Advance(3);
        Need("UITipMenu/BlackBG").Need<Button>().Press();
        Advance(1);
    }
    Tap("HotelMenu/BtnList/LeftBar/GoGetCatBtn");
    Advance(2);
    const int tickets = Owned(Const::CatLotTicketId), coins = Owned(Const::CatCoin);
    Tap(std::string(page) + "one");
    Advance(1);
    Tap("LotteryConfirmMenu/Content/DoneBtn");
    Advance(1.2);
    // The ticket is gone while the show is still running: the draw is settled first and merely
    // shown afterwards.
    EXPECT_EQ(Owned(Const::CatLotTicketId), tickets - 1);
    Need("CatsLotteryMenu/BackBtn").Need<Button>().Press();  // not during the show
    SeeItThrough();
    ASSERT_TRUE(Shown("CatsLotteryMenu"));
    // The page shows how many draws are left until the sure S, counted down from 60.
    EXPECT_EQ(TextAt(std::string(page) + "LotCount"), std::to_string(60 - Mine().GetLotCount("40", Themes::SureS)));
    // Not every cat brings coins, so the amount may also stay the same.
    EXPECT_GE(Owned(Const::CatCoin), coins);
    Tap("CatsLotteryMenu/BackBtn");
    Advance(1);
    EXPECT_FALSE(Shown("CatsLotteryMenu"));
}

TEST_F(LotteryTest, TenDrawsAreOneEvenWhenTheConnectionBreaks) {
    Give(Const::SnapperId, 1000);
    Open("Lottery/CatsLotteryMenu");
    const int snapper = Owned(Const::SnapperId);
    Tap(std::string(page) + "Ten");
    Advance(1);
    Tap("LotteryConfirmMenu/Content/DoneBtn");
    // Just long enough for the request to be on its way, so the connection breaks before the show
    // is over.
    Advance(0.3);
    server->Drop();
    SeeItThrough();
    // Three tickets and seven draws at 100. A draw repeated after the break would cost more, a
    // lost one nothing.
    EXPECT_EQ(Owned(Const::SnapperId), snapper - 700);
    EXPECT_EQ(Owned(Const::CatLotTicketId), 0);
    // Without an S the ten draws would have been added to the old count, which stood far higher
    // than this.
    EXPECT_LT(Mine().GetLotCount("40", Themes::SureS), 10) << "the sure one was among them";

    Open("Lottery/CatsLotteryHistoryMenu");  // the collector's: nobody
    EXPECT_TRUE(Shown("CatsLotteryHistoryMenu/Content/Empty"));
    Need("CatsLotteryHistoryMenu/Content/Close").Need<Button>().Press();
    Advance(1);
    Tap("CatsLotteryMenu/Pages/Viewport/Content/Page_2/History");
    Advance(1);
    EXPECT_EQ(TextAt("CatsLotteryHistoryMenu/Content/Page"), "1/1");
    EXPECT_FALSE(Shown("CatsLotteryHistoryMenu/Content/Older"));
}

TEST_F(LotteryTest, ThePhonesBackKeyGoesThroughTheShowBeforeItLeaves) {
    Give(Const::SnapperId, 1000);
    Open("Lottery/CatsLotteryMenu");
    Tap(std::string(page) + "Ten");
    Advance(1);
    Tap("LotteryConfirmMenu/Content/DoneBtn");
    Advance(2);
    const auto goesOn = [this] { return Shown("CatsLotteryMenu/Result") || Shown("CatsLotteryMenu/CollectedInformPanel"); };
    // At most 60 presses, so a show that never ends fails at the last line instead of running
    // forever.
    for (int i = 0; i < 60 && goesOn(); ++i) {
        App::onBack();
        // The menu itself must still be there after each press. A back key that left too early
        // would be noticed here.
        ASSERT_TRUE(Shown("CatsLotteryMenu/BackBtn"));
        Advance(1.5);
    }
    EXPECT_FALSE(goesOn());
}

TEST_F(LotteryTest, CoinsBringTheCatOfTheStageAndThenItsPieces) {
    Give(Const::CatCoin, 200);
    const int before = Owned(Const::CatCoin);
    const auto exchange = [this](int cat) {
        // Both callbacks write it, so a refusal is returned with its own number. 0 would mean that
        // no answer came in time.
        int state = 0;
        Mine().ReqCatExchange("40", cat, {&listener, [&](const Json& reply) { state = reply["state"].i32(); }}, {&listener, [&](const Json& reply) { state = reply["state"].i32(); }});
        Advance(1);
        return state;
    };
    EXPECT_EQ(exchange(26), 1);
    EXPECT_TRUE(Data<PlayerCatsData>().CheckCat(26));
    // The second time the cat is already there, and the same 60 coins bring three of its pieces.
    EXPECT_EQ(exchange(26), 1);
    EXPECT_EQ(Data<PlayerCatsData>().GetPiecesCount(26), 3);
    EXPECT_EQ(Owned(Const::CatCoin), before - 120);
    while (Owned(Const::CatCoin) >= 60) ASSERT_EQ(exchange(38), 1);
    // Too few coins are left by now and the answer is -2. The cat that isn't for sale still gets
    // -3, so that is checked before the coins.
    EXPECT_EQ(exchange(26), -2);
    EXPECT_EQ(exchange(16), -3) << "ordinary ones are not for sale";
}

// From an egg, or out of pieces.
TEST_F(LotteryTest, WhoMeetsTheLastOneElsewhereGetsTheTitleByLetterOnce) {
    // The cats are handed over on the server without a draw, so the title can't come from the
    // lottery's own reply.
    server->For("10001", [this](Json& account) {
        Goods cats;
        for (const int cat : Table<Themes>().GetCatsPoolTop5Ids("40")) cats.emplace_back(RewardType::CatPiece, std::to_string(cat), 0);
        Trade(*server, account.at("pages"), {}, cats);
    });
    const std::string title = Table<Themes>().GetTitle("40");
    const auto nextDay = [this] {
        // The start of the day plus 36 hours is noon of the next day. As it starts from the clock
        // that the last call has set, every call moves on by one day.
        const std::int64_t noon = DateUtils::GetCurrDayStart() + 36 * DateUtils::Hour;
        RelaunchAtServer();
        Time::UseManualClock(noon * 1000);
        Login();
        return std::ranges::count_if((*server->Account("10001"))["pages"]["letters"].items(), [](const Json& letter) { return letter["title"].str() == "「老街下午茶会」的头衔"; });
    };
    EXPECT_EQ(nextDay(), 1);
    EXPECT_EQ(nextDay(), 1) << "it lies there";
    Data<MailPlayerData>().ReqAllMailReward(nullptr, nullptr);
    Advance(1);
    EXPECT_EQ(Owned(title), 1);
    // The title has been taken out but the letter is still listed. A second letter at this login
    // would make it two.
    EXPECT_EQ(nextDay(), 1);
}

TEST_F(LotteryTest, TheMachineTakesTheCheaperPriceThenTicketsThenGold) {
    // Returns how many pieces came, and 0 when the draw was refused.
    const auto draw = [this](int count) {
        std::size_t pieces = 0;
        Data<FurnLotteryPlayerData>().DoLottery(count, {&listener, [&](const Json& reply) { pieces = reply["getFurn"].size(); }}, nullptr);
        Advance(1);
        return pieces;
    };
    Give(Const::GoldId, 40000);
    const int gold = Owned(Const::GoldId);
    EXPECT_EQ(draw(1), 1u);
    EXPECT_EQ(Owned(Const::GoldId), gold - 2400) << "the day's first one";
    EXPECT_EQ(draw(10), 10u);
    // Ten of the twelve tickets paid for this draw and the gold wasn't touched.
    EXPECT_EQ(Owned(Const::FurnLotTicketId), 2);
    EXPECT_EQ(draw(10), 10u);
    // 2400 for the first and 30000 for the last ten. The two tickets left over aren't counted
    // towards ten.
    EXPECT_EQ(Owned(Const::GoldId), gold - 32400);
    EXPECT_EQ(Owned(Const::FurnLotTicketId), 2);
    EXPECT_EQ(draw(10), 0u);
    EXPECT_EQ(LineTip(), "没有足够的鱼饼干或者抽奖券哟！快去挣钱吧～");
}

TEST_F(LotteryTest, WhoHasNoGoldForTheCheaperDrawUsesATicketAndKeepsItForLater) {
    const int tickets = Owned(Const::FurnLotTicketId), gold = Owned(Const::GoldId);
    // Takes all the gold away on the server. The pause after it lets the client hear of it before
    // the draw.
    server->For("10001", [&](Json& player) { Trade(*server, player.at("pages"), {Const::GoldId, gold}, {}); });
    Advance(0.5);
    Data<FurnLotteryPlayerData>().DoLottery(1, nullptr, nullptr);
    Advance(1);
    EXPECT_EQ(Owned(Const::FurnLotTicketId), tickets - 1);
    // The cheaper price was not used, as a ticket paid, so it must still be on offer.
    EXPECT_TRUE(Data<FurnLotteryPlayerData>().IsOneDiscount());
}

TEST_F(LotteryTest, TheLastPiecesCostWhatTheyAreAndAnEmptyMachineNothing) {
    std::vector<std::string> pieces = Table<FurnLotteryLoader>().GetPool();
    std::erase_if(pieces, [](const std::string& piece) { return Owned(piece) > 0; });
    server->For("10001", [&](Json& player) {
        // Gives the player everything except the first three missing pieces.
        for (std::size_t i = 3; i < pieces.size(); ++i) ChangeItem(player.at("pages"), pieces[i], 1);
        // ChangeItem takes a difference, so what is owned is subtracted to end at exactly 2
        // tickets and 9000 gold.
        ChangeItem(player.at("pages"), Const::FurnLotTicketId, 2 - Owned(Const::FurnLotTicketId));  // too few
        ChangeItem(player.at("pages"), Const::GoldId, 9000 - Owned(Const::GoldId));
    });
    RelaunchAtServer();
    Login();
    Open("FurnLotteryMenu");
    // The button is for ten, but three pieces are left and each costs 3000.
    EXPECT_EQ(TextAt("FurnLotteryMenu/Board/Normal/Page/ten/Amount"), "9000");
    Tap("FurnLotteryMenu/Board/Normal/Page/ten");
    Advance(0.4);
    EXPECT_TRUE(Shown("FurnLotteryMenu/Board/Normal/Page/Machine")) << "it still brings them";
    Advance(1.6);
    EXPECT_EQ(Owned(Const::GoldId), 0);
    EXPECT_EQ(Owned(Const::FurnLotTicketId), 0) << "they come back by letter";
    for (const std::string& piece : pieces) EXPECT_EQ(Owned(piece), 1) << piece;
    EXPECT_EQ(TextAt("FurnLotteryMenu/Board/Normal/Page/Bar/SR/Text"), "已集齐");
    // The tip is read without any time passing, so an empty machine is noticed before anything is
    // sent.
    Data<FurnLotteryPlayerData>().DoLottery(10, nullptr, nullptr);
    EXPECT_EQ(LineTip(), "抽奖池已经被您抽干净啦！感谢您的支持~");
}

TEST_F(LotteryTest, ASuitCostsWhatIsMissing) {
    const auto& offer = Table<StoreLoader>().GetFurnStoreList().at(std::atoi(Data<StorePlayerData>().ActivityId.c_str()));
    const std::vector<std::string> pieces = ItemPlayerData::GetDecoSuit(offer.suitId);
    // The first three pieces stay missing. Of a suit of nine that is a third, and so is the price
    // expected below.
    for (std::size_t i = 3; i < pieces.size(); ++i) Give(pieces[i], 1);
    const int crystals = Owned(Const::CrystalId), third = offer.price.amount / 3;
    // Stops here if the player can't afford it, since the checks after the purchase would say
    // nothing then.
    ASSERT_GE(crystals, third);
    SceneManager::GetInstance().PushUIPanel("FurnLotteryMenu", {1});
    Advance(1.5);
    EXPECT_EQ(TextAt("FurnLotteryMenu/Board/Store/Page/Buy/Num"), std::to_string(third));
    Tap("FurnLotteryMenu/Board/Store/Page/Buy");
    Advance(1);
    EXPECT_EQ(Owned(Const::CrystalId), crystals - third);
    // One of each, so the pieces that were there before haven't come a second time.
    for (const std::string& piece : pieces) EXPECT_EQ(Owned(piece), 1) << piece;
    EXPECT_TRUE(Shown("FurnLotteryMenu/Board/Store/Page/Collected"));
}

TEST_F(LotteryTest, SkippingTurnsOrdinaryCardsAndKeepsTheRareOnes) {
    const std::string board = "LotteryResultsBox/ten/Board";
    // Ten cards, where an empty name stands for one without furniture. The sofa is the third and
    // has index 2.
    SceneManager::GetInstance().PushUIPanel("LotteryResultsBox", {std::vector<std::string>{"6_11", "", "6_12", "6_14", "", "", "", "", "", ""}});
    Advance(1);
    Tap("LotteryResultsBox/Skip");
    Advance(0.6);
    // After the second press the ordinary cards are turned, but the board stays because the sofa
    // waits to be tapped.
    Tap("LotteryResultsBox/Skip");
    Advance(0.6);
    ASSERT_TRUE(Shown(board));
    EXPECT_TRUE(Need(board + "/2/Back").Need<Button>().interactable) << "the sofa";
    Tap(board + "/2/Back");
    Advance(0.6);
    // A turned card has its back squeezed to no width, so 0 means that the front is showing.
    EXPECT_EQ(Need(board + "/2/Back").LocalScale().x, 0) << "it stays turned";
    Tap("LotteryResultsBox/Skip");
    Advance(1);
    EXPECT_FALSE(Shown(board));
}
