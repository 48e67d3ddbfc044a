/*
 * Starts small coroutines on an owner and checks how an error, a stop or an await of finished work
 * passes through them. The coroutines answer through pointers to the tests' locals. Start runs a
 * routine at once up to its first wait, and Advance carries it on from there.
 */
#include "engine/Routine.h"

#include "support/TestGame.h"

using RoutineTest = TestGame;

namespace {
struct AtEnd {
    std::function<void()> call;
    ~AtEnd() { call(); }
};
Task<int> Failing() {
    co_await NextFrame();
    throw std::runtime_error("no answer");
}
Routine Catching(std::string* seen) {
    try {
        // Caught here, so its text is kept; the second await stands outside the try, and its error
        // ends the routine before seen can change again.
        co_await Failing();
    } catch (const std::exception& error) {
        *seen = error.what();
    }
    co_await Failing();
    *seen = "went on";
}
// The id comes by pointer, since Start returns it after the routine has begun; the wait for a
// frame leaves time to store it.
Routine StopsItself(Routines::Id* id, int* steps) {
    for (;; ++*steps) {
        co_await NextFrame();
        Routines::Stop(*id);
    }
}
Routine StopsAnotherAtItsEnd(Routines::Id other) {
    const AtEnd end{[other] { Routines::Stop(other); }};
    co_await Seconds(100);
}
Task<int> AtOnce() { co_return 1; }
Routine AwaitsOften(int* sum) {
    for (int i = 0; i < 100'000; ++i) *sum += co_await AtOnce();
}
}  // namespace

TEST_F(RoutineTest, AnErrorReachesWhoAwaitsAndOtherwiseEndsTheRoutineOnly) {
    GameObject& owner = GameObject::Create("owner");
    std::string seen;
    ExpectError("no answer");
    const auto id = Routines::Start(&owner, Catching(&seen));
    Advance(0.1);
    EXPECT_EQ(seen, "no answer");
    EXPECT_FALSE(Routines::Running(id));
}

TEST_F(RoutineTest, RoutinesMayStopThemselvesAndEachOther) {
    GameObject& owner = GameObject::Create("owner");
    int steps = 0;
    Routines::Id self = 0;
    self = Routines::Start(&owner, StopsItself(&self, &steps));
    Advance(0.1);
    EXPECT_EQ(steps, 1);  // the step in which it stops itself is finished

    const auto last = Routines::Start(&owner, StopsAnotherAtItsEnd(0));
    const auto first = Routines::Start(&owner, StopsAnotherAtItsEnd(last));
    // Ending first destroys its locals, so AtEnd stops last from inside this call.
    Routines::Stop(first);
    EXPECT_FALSE(Routines::Running(last));
}

TEST_F(RoutineTest, AwaitingManyFinishedRoutinesUsesNoStack) {
    GameObject& owner = GameObject::Create("owner");
    int sum = 0;
    Routines::Start(&owner, AwaitsOften(&sum));
    EXPECT_EQ(sum, 100'000);
}
