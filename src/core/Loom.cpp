/*
 * Keeps actions with a due time on a clock of summed frame times, and each frame runs those that
 * are due and whose owner is still alive.
 */
#include "core/Loom.h"

#include <mutex>
#include <vector>

#include "engine/Time.h"
#include "lib/Log.h"

namespace {
struct DelayedQueueItem {
    double time;
    Owner owner;
    std::function<void()> action;
};
std::mutex lock;  // of both
std::vector<DelayedQueueItem> queue;
double gameTime = 0;
}  // namespace

void Loom::QueueOnMainThread(const Owner& owner, std::function<void()> action, float delay) {
    const std::lock_guard guard(lock);
    queue.push_back({gameTime + delay, owner, std::move(action)});
}

void Loom::Frame() {
    std::vector<DelayedQueueItem> due, later;
    {
        const std::lock_guard guard(lock);
        gameTime += Time::Delta();
        for (DelayedQueueItem& item : queue) (item.time <= gameTime ? due : later).push_back(std::move(item));
        queue.swap(later);
    }
    // The lock is free by now, so an action can queue another one, which waits for a later frame.
    for (const auto& item : due)
        if (item.owner.Alive()) Guard("queued action", item.action);
}
