/*
 * Drives interval timers by a manual clock and checks how often, and with what count, their
 * callbacks run. Each simulated frame moves the clock first and then lets the timers look at it,
 * so a callback receives the number of periods that have passed since its last call. Further tests
 * cover pausing, lost focus, time scale, removal and the loop that runs as a routine.
 */
#include "core/TimeUtils.h"

#include <gtest/gtest.h>

#include "engine/Time.h"

class TimeUtilsTest : public testing::Test {
protected:
    TimeUtils timers;
    Living owner;
    std::vector<int> counts;
    std::function<void(int)> Count() {
        return [this](int count) { counts.push_back(count); };
    }
    // With a manual clock time moves only through Time::Advance, so the results do not depend on
    // the speed of the machine.
    void SetUp() override { Time::UseManualClock(1'000'000); }
    void Frame(double seconds) {
        Time::Advance(seconds);
        timers.Frame();
    }
};

TEST_F(TimeUtilsTest, PeriodsArriveAsCounts) {
    // A period must be exceeded, not just reached: after 1.0 nothing fires, after 1.5 one does.
    // Rests are kept: 3.5 gives 3 and leaves 0.5, and 0.75 more makes 1.25, so 1. The backlog of
    // 250.5 comes as 101, 101 and 48, together 250, because the clock then stands at exactly 251
    // and the last period is not yet exceeded.
    const struct {
        const char* what;
        TimeUtils::Options options;
        std::vector<double> frames;
        std::vector<int> counts;
    } cases[] = {
        {"an exact period does not fire yet", {1}, {1.0, 0.5}, {1}},
        {"a slow frame is caught up in one call", {1}, {3.5, 0.75}, {3, 1}},
        {"a limited one stops at its limit", {1, 3}, {5, 5}, {3}},
        {"the delay comes first", {1, 0, 0.5f}, {0.75, 0.75, 0.5}, {1}},
        {"-1 calls at once", {1, 2, -1}, {0.5, 0.75, 3}, {1, 1}},
        {"a long backlog is spread", {1}, {250.5, 0.25, 0.25}, {101, 101, 48}},
        {"0 beats about once a frame, from the second on", {}, {0.25, 0.25, 0.25}, {1, 1}},
    };
    for (const auto& one : cases) {
        counts.clear();
        const std::string key = timers.AddInterval(&owner, Count(), one.options);
        for (const double seconds : one.frames) Frame(seconds);
        EXPECT_EQ(counts, one.counts) << one.what;
        // The cases share one TimeUtils, so a timer left behind would add its counts to the next
        // case.
        timers.RemoveInterval(key);
    }
}

TEST_F(TimeUtilsTest, TheTimeScaleAndTheBackgroundCountOnlyWhereAsked) {
    std::string heard;
    const auto add = [&](char name, TimeUtils::Options options) {
        options.time = 10;
        timers.AddInterval(&owner, [&heard, name](int count) { heard += name + std::to_string(count); }, options);
    };
    add('s', {});
    TimeUtils::Options real, online, both;
    real.isIgnoreTimeScale = both.isIgnoreTimeScale = true;
    online.isIgnoreOffLine = both.isIgnoreOffLine = true;
    add('r', real);
    add('o', online);
    add('b', both);
    // With the scale at 0 only the two timers that ignore it see the 11 seconds; each fires once
    // and keeps a rest of 1.
    Time::SetScale(0);
    Frame(11);
    Time::SetScale(1);
    EXPECT_EQ(heard, "r1b1");
    heard.clear();
    timers.OnFocus(false);
    Time::Advance(60);
    timers.OnFocus(true);
    timers.OnFocus(true);  // a second one does not count the same absence again
    Frame(1);
    // After 60 seconds away and a frame of 1, s stands at 61 and r, with its rest, at 62, so both
    // report 6. The other two leave the absence out and stand at 1 and 2, short of 10.
    EXPECT_EQ(heard, "s6r6");
}

TEST_F(TimeUtilsTest, AFailingOneEndsAloneAndRemovalWorksFromWithin) {
    int errors = 0, others = 0;
    TimeUtils::Options failing;
    failing.time = 1;
    failing.errCall = [&](const std::string& error) { errors += error == "no"; };
    timers.AddInterval(&owner, [](int) { throw std::runtime_error("no"); }, failing);
    Living second;
    timers.AddOnceInterval(&second, [&] {
        ++others;
        // Removes both timers of this owner while the timers are being run, so the second one, due
        // in the same frame, is no longer called.
        timers.RemoveInterval(&second);
    }, 1);
    timers.AddOnceInterval(&second, [&] { ++others; }, 1);
    Frame(1.5);
    Frame(1.5);
    EXPECT_EQ(errors, 1);
    EXPECT_EQ(others, 1);
    EXPECT_EQ(timers.Count(), 0u);
}

TEST_F(TimeUtilsTest, AProgressTimerEndsWithExactlyItsLength) {
    std::vector<float> seen;
    timers.AddUpdateInterval(&owner, [&](float elapsed) { seen.push_back(elapsed); }, 1, 0.4f);
    for (int i = 0; i < 10; ++i) Frame(0.25);
    // A length of 1 in steps of 0.4 takes three calls; the last is cut to 1, not 1.2, so a
    // progress bar ends exactly full.
    ASSERT_EQ(seen.size(), 3u);
    EXPECT_EQ(seen.back(), 1);
}

TEST_F(TimeUtilsTest, ARestartedTimerRunsEvenWhenItWasPaused) {
    const std::string key = timers.AddInterval(&owner, Count(), {1});
    timers.PasueInterval(key);
    Frame(1.5);
    EXPECT_TRUE(counts.empty());
    timers.RestartInterval(key);
    Frame(1.5);
    EXPECT_EQ(counts, std::vector{1});
}

TEST_F(TimeUtilsTest, AWindowThatRunsOnWithoutTheFocusCountsItsTimeOnce) {
    timers.AddInterval(&owner, Count(), {10});
    Frame(1);
    timers.OnFocus(false);
    for (int i = 0; i < 8; ++i) Frame(1);
    timers.OnFocus(true);
    // 1 + 8 + 0.5 makes 9.5, still short of 10. If the return of focus added the 8 seconds again,
    // the timer would fire here.
    Frame(0.5);
    EXPECT_TRUE(counts.empty());
    Frame(1);
    EXPECT_EQ(counts, std::vector{1});
}

TEST_F(TimeUtilsTest, ALoopRunsUntilItsStarterStopsIt) {
    int calls = 0;
    const Routines::Id loop = Routines::Start(&owner, TimeUtils::setLoopInterval(1, [&] { ++calls; }));
    // The loop is a routine, not an entry in timers, so the routines have to be run by hand. Five
    // frames of 0.5 make 2.5 seconds and thus two calls.
    const auto pass = [](int frames) {
        for (int i = 0; i < frames; ++i) {
            Time::Advance(0.5);
            Routines::Run(RoutineDetail::Phase::Frame);
        }
    };
    pass(5);
    EXPECT_EQ(calls, 2);
    Routines::Stop(loop);
    pass(5);
    EXPECT_EQ(calls, 2);
}
