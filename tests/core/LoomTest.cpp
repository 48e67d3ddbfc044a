/*
 * Queues actions from a worker thread and checks that they run on the main thread, in order, once
 * a frame passes. It also covers an action that throws, one whose owner has died and one with a
 * delay.
 */
#include "core/Loom.h"

#include <thread>

#include "engine/Time.h"
#include "support/TestGame.h"

using LoomTest = TestGame;

TEST_F(LoomTest, WhatAWorkerQueuesRunsOnTheMainThreadInOrder) {
    const auto main = std::this_thread::get_id();
    std::string heard;
    Living owner;
    auto gone = std::make_unique<Living>();
    const Owner here(&owner), lost(gone.get());
    const auto say = [&](const char* what) {
        return [&heard, main, what] { heard += std::this_thread::get_id() == main ? what : "elsewhere "; };
    };
    std::thread([&] {
        Loom::QueueOnMainThread(here, say("a "));
        Loom::QueueOnMainThread(here, [] { throw std::runtime_error("tired"); });
        Loom::QueueOnMainThread(lost, say("lost "));
        Loom::QueueOnMainThread(here, say("late "), 1);
        // What an action queues while it runs waits for the following frame, so "next" is missing
        // from the first check.
        Loom::QueueOnMainThread(here, [&] {
            heard += "b ";
            Loom::QueueOnMainThread(here, say("next "));
        });
    }).join();
    gone.reset();
    ExpectError("queued action: tired");
    Advance(0.016);
    EXPECT_EQ(heard, "a b ");
    Time::SetScale(0.5f);
    // At half speed 1.9 seconds are 0.95 of game time, short of the delay of 1; the next 0.2 add
    // 0.1 and pass it.
    Advance(1.9);
    EXPECT_EQ(heard, "a b next ");
    Advance(0.2);
    Time::SetScale(1);
    EXPECT_EQ(heard, "a b next late ");
}
