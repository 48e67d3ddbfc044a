/*
 * Tests the worker thread, the locks and the stack. The test locks a gate that the worker's first
 * job then locks too, which holds the worker up until the test unlocks it. Meanwhile the state of
 * the queue is known and can be checked.
 */
#include "lib/WorkerThread.h"

#include <gtest/gtest.h>

#include "lib/LStack.h"
#include "lib/Locks.h"

TEST(WorkerThread, WorksInOrderAndGoesOnAfterAFailure) {
    WorkerThread worker;
    WaitLock gate;
    gate.lock();
    std::string heard;
    worker.Enqueue([&] {
        gate.lock();
        return 0;
    });
    // The callback has to be done before the next job starts, because that job reads what it
    // appended to heard.
    const auto failed = worker.Enqueue([]() -> int { throw std::runtime_error("no"); }, [&](const Future<int>& future) { heard += future.Fault() ? "failed " : "?"; });
    const auto last = worker.Enqueue([&] { return heard + "then this"; });
    EXPECT_FALSE(worker.IsClear());
    EXPECT_EQ(last->GetStatus(), FutureStatus::Created);
    gate.unlock();
    EXPECT_EQ(last->Result(), "failed then this");
    // Result reports a failure as a logic_error of its own, while Fault keeps what the job threw.
    EXPECT_THROW(failed->Result(), std::logic_error);
    EXPECT_THROW(std::rethrow_exception(failed->Fault()), std::runtime_error);
}

TEST(WorkerThread, EndsWithOrWithoutWhatWaits) {
    for (const auto behaviour : {WorkerThread::TerminateBehaviour::DropQueueing, WorkerThread::TerminateBehaviour::FinishQueueing}) {
        std::atomic<int> done = 0;
        {
            WorkerThread worker;
            worker.terminateBehaviour = behaviour;
            WaitLock gate;
            gate.lock();
            const auto first = worker.Enqueue([&] {
                gate.lock();
                return ++done;
            });
            while (first->GetStatus() == FutureStatus::Created) std::this_thread::yield();
            // The first job has begun by now, so exactly these three are queueing when Terminate
            // comes.
            for (int i = 0; i < 3; ++i) worker.Enqueue([&] { return ++done; });
            // Opened beforehand when the queue is to be finished, but only after Terminate when it
            // is to be dropped, or the three might run before they are dropped.
            if (behaviour == WorkerThread::TerminateBehaviour::FinishQueueing) gate.unlock();
            worker.Terminate();
            EXPECT_FALSE(worker.Enqueue([&] { return ++done; }));
            if (behaviour == WorkerThread::TerminateBehaviour::DropQueueing) gate.unlock();
            first->Wait();
        }
        // Counted after the worker is destroyed, since waiting for the first job says nothing
        // about the three behind it.
        EXPECT_EQ(done, behaviour == WorkerThread::TerminateBehaviour::DropQueueing ? 1 : 4);
    }
}

TEST(Locks, KeepOthersOutAndTokensTellAll) {
    SpinLock spin;
    int count = 0;
    const auto add = [&] {
        for (int i = 0; i < 20000; ++i) {
            const std::lock_guard guard(spin);
            // A plain int: two threads inside the lock at once could lose a step and miss 40000.
            ++count;
        }
    };
    std::thread other(add);
    add();
    other.join();
    EXPECT_EQ(count, 40000);
    EXPECT_FALSE(spin.IsLocked());

    CancelTokenSource source;
    const CancelToken token = source, none;
    source.Cancel();
    EXPECT_TRUE(token.IsCancelRequested());
    EXPECT_FALSE(none.IsCancelRequested());
    none.SetProgress(1);
    token.SetProgress(0.5f);
    EXPECT_EQ(source.GetProgress(), 0.5f);
}

TEST(LStack, GrowsAndCanBeLookedInto) {
    LStack<int> stack;
    EXPECT_FALSE(stack.Pop());
    EXPECT_THROW(stack.Top(), std::out_of_range);
    for (int i = 0; i < 9; ++i) stack.Push(i);
    EXPECT_EQ(stack.Capacity(), 16);
    EXPECT_TRUE(stack.Pop());
    stack[1] = 11;
    EXPECT_EQ(stack.Top() + stack[1], 18);
    // Eight values are left and would fit, yet the room stays at 16.
    stack.SetCapacity(8);
    EXPECT_EQ(stack.Capacity(), 16);
}
