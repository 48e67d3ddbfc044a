// What all lists of callbacks have in common.
#include "core/QEventSystem.h"
#include "core/TimeUtils.h"
#include "engine/Tween.h"
#include "lib/Lock.h"
#include "lib/Signal.h"
#include "support/TestGame.h"

class CallbacksTest : public TestGame {
protected:
    // One kind of callback list behind a common face: add registers a call for an owner, and turn
    // lets the list run what is due. An empty error means that no error text is expected from it.
    struct List {
        std::string name, error;
        std::function<void(const Owner&, std::function<void()>)> add;
        std::function<void()> turn;
    };
    Signal<> signal;
    // The delays of 0.01 lie well inside the 0.1 that turn advances, so one turn is enough to
    // reach them.
    const std::vector<List> lists{
        {"signal", "Signal: tired", [this](const Owner& owner, auto call) { signal.Add(owner, call); }, [this] { signal.Raise(); }},
        {"events", "event 7: tired", [](const Owner& owner, auto call) { QEventSystem::GetInstance().Register(7, owner, [call](int, const Json&) { call(); }); },
         [] { QEventSystem::GetInstance().Send(7); }},
        {"timers", "", [](const Owner& owner, auto call) { TimeUtils::GetInstance().AddOnceInterval(owner, call, 0.01f); }, [this] { Advance(0.1); }},
        {"sequences", "Sequence: tired", [](const Owner& owner, auto call) { Sequence(owner).Wait(0.01f).AppendCall(call); }, [this] { Advance(0.1); }},
    };
};

TEST_F(CallbacksTest, AFailingOneEndsAlone) {
    for (const List& list : lists) {
        Living first, second;
        bool heard = false;
        if (!list.error.empty()) ExpectError(list.error);
        list.add(&first, [] { throw std::runtime_error("tired"); });
        list.add(&second, [&heard] { heard = true; });
        list.turn();
        EXPECT_TRUE(heard) << list.name;
    }
}

TEST_F(CallbacksTest, WhatADroppedOneHoldsIsGivenBackAndMayComeBackAtOnce) {
    for (const List& list : lists) {
        Living stays;
        Lock lock;
        int heard = 0;
        {
            Living ends;
            // The pointer is null and exists for its deleter, which runs when the last of the
            // three callbacks lets go of its copy. So add is called from within the list's own
            // clearing up.
            const std::shared_ptr<void> held(nullptr, [&](void*) { list.add(&stays, [&heard] { ++heard; }); });
            // Each callback takes its own hold, so the lock stays busy while even one of them is
            // kept.
            for (int i = 0; i < 3; ++i) list.add(&ends, [held, hold = lock.Take()] {});
        }
        list.turn();
        EXPECT_FALSE(lock.Busy()) << list.name;
        list.turn();
        EXPECT_EQ(heard, 1) << list.name;
    }
}
