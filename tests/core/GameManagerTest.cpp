/*
 * Puts small witness managers into the game and watches how GameManager starts, updates and clears
 * them. Each witness writes its letter and the step into one shared text, so the order of calls
 * can be compared as a string. The relogin test also compares counts of objects, timers, listeners
 * and tweens from round to round, and the last one lets a manager throw.
 */
#include "core/GameManager.h"

#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/ObjectTree.h"
#include "engine/Tween.h"
#include "sdk/SDKManager.h"
#include "support/TestGame.h"

namespace {
std::string told;

// The letter makes each witness a type of its own, which GetBaseManager can tell apart. InitData
// takes a timer and a listener and OnClear does not give them back, so any that outlived a relogin
// would show in the counts.
template <class Base, char name>
class Witness : public Base {
public:
    void InitData() override {
        told += name;
        told += 'i';
        TimeUtils::GetInstance().AddInterval(this, [](int) {}, {1});
        QEventSystem::GetInstance().Register(5, this, [](int, const Json&) {});
    }
    void OnClear() override { told += std::string(1, name) + "c"; }
    void _UpdateData() override {
        ++frames;
        // Thrown after the count, in each frame.
        if (name == 'T') throw std::runtime_error("tired");
    }
    int frames = 0;
};
using Kept = Witness<BaseManager, 'K'>;
using Screens = Witness<BaseMonoManager, 'S'>;
using Tired = Witness<BaseManager, 'T'>;
}  // namespace

class GameManagerTest : public TestGame {
protected:
    // The witnesses go in before the base class starts the game. GameSDK is emptied first, so that
    // Kept takes its place.
    void SetUp() override {
        GameManager::Install<Screens>(BaseManagerKind::Task);
        GameManager::Uninstall(BaseManagerKind::GameSDK);
        GameManager::Install<Kept>(BaseManagerKind::GameSDK);
        TestGame::SetUp();
    }
    // The game ends first, then the kinds are emptied for the tests that follow. Version is filled
    // by one test only, but emptied here so that a failure there leaves nothing.
    void TearDown() override {
        TestGame::TearDown();
        GameManager::Uninstall(BaseManagerKind::Task);
        GameManager::Uninstall(BaseManagerKind::GameSDK);
        GameManager::Uninstall(BaseManagerKind::Version);
    }
};

TEST_F(GameManagerTest, TenReloginsLeaveNothingBehindAndKeepTheSession) {
    GameManager& game = GameManager::GetInstance();
    auto* session = game.GetBaseManager<Kept>(BaseManagerKind::GameSDK);
    ASSERT_TRUE(session);
    // Asking with the wrong type gives null, not a miscast pointer.
    EXPECT_EQ(game.GetBaseManager<Screens>(BaseManagerKind::GameSDK), nullptr);
    EXPECT_EQ(game.GetBaseManager<Kept>(BaseManagerKind::RedDot), nullptr);
    std::size_t objects = 0, timers = 0, listeners = 0;
    int tweens = 0, logouts = 0;
    Living platform;
    QEventSystem::GetInstance().Register(SDKEventConstant::Logout, &platform, [&](int, const Json&) { ++logouts; });
    for (int round = 0; round < 10; ++round) {
        told.clear();
        game.InitLogicData();
        // The second call must do nothing: S is initialised once, and the session's K not at all.
        game.InitLogicData();
        EXPECT_EQ(told, "Si");
        // Leaves a tip on the screen as the relogin begins, so there is something to clean up.
        SceneManager::GetInstance().ShowCommonLineTip("再见");
        game.Relogin();
        EXPECT_EQ(told, "SiKcSc");
        Advance(0.1);
        EXPECT_TRUE(Shown("Loading"));
        const int frames = session->frames;
        Advance(3);
        EXPECT_EQ(session->frames, frames) << "no work while logging in";
        EXPECT_TRUE(Shown("UIStart"));
        EXPECT_EQ(game.GetBaseManager<Kept>(BaseManagerKind::GameSDK), session);
        // The first round sets the measure and the other nine must match it, so even one object
        // left per round is noticed.
        const auto same = [&](auto& first, auto now, const char* what) {
            if (round == 0) first = now;
            EXPECT_EQ(now, first) << what;
        };
        same(objects, ObjectTree::Count(), "objects");
        same(timers, TimeUtils::GetInstance().Count(), "timers");
        same(listeners, QEventSystem::GetInstance().ListenerCount(), "listeners");
        same(tweens, Tweens::Running(), "tweens");
    }
    // One event per relogin, heard by a listener registered once before the first, so the
    // registration outlives them.
    EXPECT_EQ(logouts, 10);
}

TEST_F(GameManagerTest, OneFailingManagerStopsNoOther) {
    // Being first, its exception would keep the managers after it from their update if it were not
    // caught. The relaunch brings it into the game.
    GameManager::Install<Tired>(BaseManagerKind::Version);  // the first of all
    Relaunch();
    ExpectError("UpdateData of manager 103: tired");
    EXPECT_GT(GameManager::GetInstance().GetBaseManager<Screens>(BaseManagerKind::Task)->frames, 3);
}
