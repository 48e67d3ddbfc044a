/*
 * Checks the game clock against a server whose answers each test chooses. Losing and regaining the
 * focus makes the client ask for the time; a good answer moves the clock, starts a new day where
 * one has begun, and brings running timers up to date. The other tests cover the count of days
 * played and a countdown label whose end has already passed.
 */
#include "core/GameTimeManager.h"

#include "core/ClientMessageConst.h"
#include "core/DateUtils.h"
#include "core/QEventSystem.h"
#include "engine/ObjectTree.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "support/ServerGame.h"
#include "ui/widgets/TimeRemain.h"

namespace {
// Outside the class because the game creates the Diary itself and the test holds no pointer to it.
int daysPassed = 0;
class Diary : public PlayerData {
public:
    void InitData() override {}
    void ResetDayilyData() override { ++daysPassed; }
};
}  // namespace

// Logged in at the local server, whose answer to the question for the time each test sets.
class GameTimeTest : public ServerGame {
protected:
    int answerState = 1, resumed = 0;
    std::int64_t answer = 0;

    void SetUp() override {
        daysPassed = 0;
        ServerGame::SetUp();
        PlayerDataManager::Install<Diary>(PlayerDataKind::Barter);  // in place of the game's own module, from a new start screen on
        GameManager::GetInstance().DoAwake();
        // The handler reads the fields at each request, so a test changes the reply just by
        // setting them.
        GameServer::On(1401, [this](Json&, const Json&, Json& reply) {
            reply.set("nowTime", answer);
            return answerState;
        });
        GameServer::On(1404, [](Json&, const Json&, Json& reply) {
            reply.set("totalDays", 12);
            return 1;
        });
        Login();
        QEventSystem::GetInstance().Register(ClientMessageConst::GameMessage_ResumeGameTime, &listener, [this](int, const Json&) { ++resumed; });
    }
    void TearDown() override {
        TestGame::TearDown();
        PlayerDataManager::Uninstall(PlayerDataKind::Barter);
    }
    static GameTimeManager& Clock() { return Manager<GameTimeManager>(); }
    // The question goes out when the focus returns; the 0.3 seconds let the reply come in.
    void ComeBack() {
        ObjectTree::RunFocus(false);
        ObjectTree::RunFocus(true);
        Advance(0.3);
    }
};

TEST_F(GameTimeTest, ComingBackAsksForTheTimeAndOnlyAGoodAnswerSetsIt) {
    const std::int64_t login = GameTimeManager::Now();
    // Two bad answers: a failed state with a believable time, and a good state with the time 0.
    // Neither may move the clock, though the event for resuming is sent both times.
    for (const auto& [state, time] : {std::pair<int, std::int64_t>{-1, login + 900000}, {1, 0}}) {
        answerState = state;
        answer = time;
        ComeBack();
        EXPECT_NEAR(static_cast<double>(GameTimeManager::Now() - login), 0, 2) << state;
    }
    EXPECT_EQ(resumed, 2) << "who waits for the time goes on without it";
    EXPECT_EQ(daysPassed, 0);
    // The start of the day three days on, so three midnights are passed in one step.
    answer = DateUtils::GetDayStart(login) + 3 * DateUtils::Day;
    Time::UseManualClock(answer * 1000);          // the new day's snapshot says so too
    ComeBack();
    EXPECT_NEAR(static_cast<double>(GameTimeManager::Now() - answer), 0, 1);
    EXPECT_EQ(daysPassed, 1) << "once, however many days it were";
    // The same day again: no further reset.
    ComeBack();
    EXPECT_EQ(daysPassed, 1);
    // The shift is added to the server's time, and two days more mean one more reset. It is
    // static, so it goes back to 0 at once; the clock keeps the shifted time until it is asked for
    // again.
    GameTimeManager::DeltaDays = 2;
    ComeBack();
    GameTimeManager::DeltaDays = 0;
    EXPECT_EQ(daysPassed, 2);
    EXPECT_NEAR(static_cast<double>(GameTimeManager::Now() - answer), 2.0 * DateUtils::Day, 1);
}

TEST_F(GameTimeTest, ACountdownCatchesUpWithTheTimeAway) {
    Timer& timer = Clock().SetNewTimerFor(61, 60);
    EXPECT_FALSE(timer.IsTimerTicking());
    timer.StartTimer();
    timer.UpdateTimer(10);
    EXPECT_EQ(timer.secLeft(), 50);
    // Coming back, the rest is worked out from the clock and not from the ticks: 60 - 40 = 20,
    // where the 10 seconds ticked by hand no longer count. Another 30 seconds pass the end.
    answer = GameTimeManager::Now() + 40;
    ComeBack();
    EXPECT_EQ(timer.secLeft(), 20);
    answer += 30;
    ComeBack();
    timer.UpdateTimer(0.01f);
    EXPECT_TRUE(timer.IsFinished());
    // The same number gives the same object, so references held elsewhere still point to the
    // running timer.
    EXPECT_EQ(&Clock().SetNewTimerFor(61, 5), &timer);
    EXPECT_EQ(timer.secLeft(), 5) << "a known one starts afresh";
}

TEST_F(GameTimeTest, DaysPlayedAreToldAtOnceWhenKnown) {
    auto& days = Data<TimePlayerData>();
    EXPECT_GT(days.registerTime, 0);
    std::string heard;
    const auto hear = [&](const Json&) { heard += std::to_string(days.totalDays) + " "; };
    // 0 stands for not known yet: the callback then waits for the reply and comes once. With 12
    // known it comes at once, and a second time when the reply arrives.
    days.totalDays = 0;
    days.ReqTotalDays(&listener, hear);
    Advance(0.3);
    EXPECT_EQ(heard, "12 ");
    days.ReqTotalDays(&listener, hear);
    EXPECT_EQ(heard, "12 12 ");
    Advance(0.3);
    EXPECT_EQ(heard, "12 12 12 ");
}

TEST_F(GameTimeTest, ACountdownLabelThatEndedAMomentAgoSaysSo) {
    TimeRemain& label = GameObject::Create("Countdown").Add<TimeRemain>();
    Text& text = label.Object().Add<Text>();
    const std::int64_t now = GameTimeManager::Now();
    int ended = 0;
    label.OnTimeOver = [&] {
        ++ended;
        // The handler removes itself while it runs. The count comes first, because clearing the
        // function may destroy what it captured.
        label.OnTimeOver = nullptr;
    };
    // The end lies in the past, so text and callback are due within this call; no frame goes by
    // before the checks.
    label.SetRemain(now - 1);
    EXPECT_EQ(text.GetText(), "已结束");
    EXPECT_EQ(ended, 1);
    // Each @ is replaced, not just the first.
    label.SetRemain(now + 5, "@ (@)");
    EXPECT_EQ(text.GetText(), "05秒 (05秒)");
}
