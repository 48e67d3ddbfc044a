/*
 * Runs queued actions one at a time on a single thread, which the first Add starts. Callers and
 * Work share the queue and two flags under one lock, and one condition tells both of new work, of
 * finished work and of the end. After Terminate, Add refuses.
 */
#include "lib/WorkerThread.h"

WorkerThread::~WorkerThread() {
    Terminate();
    if (thread_.joinable()) thread_.join();
}

bool WorkerThread::Add(std::function<void()> action) {
    const std::lock_guard guard(lock_);
    if (terminated_) return false;
    queue_.push_back(std::move(action));
    if (!thread_.joinable()) thread_ = std::thread([this] { Work(); });
    changed_.notify_all();
    return true;
}
bool WorkerThread::IsClear() const {
    const std::lock_guard guard(lock_);
    return queue_.empty() && !working_;
}
void WorkerThread::ClearQueueing() {
    const std::lock_guard guard(lock_);
    queue_.clear();
}
void WorkerThread::Terminate() {
    std::unique_lock guard(lock_);
    // Add still takes work during this wait, and that is waited for, too.
    if (terminateBehaviour == TerminateBehaviour::FinishQueueing) changed_.wait(guard, [this] { return queue_.empty() && !working_; });
    queue_.clear();
    terminated_ = true;
    changed_.notify_all();
}

void WorkerThread::Work() {
    for (std::unique_lock guard(lock_);;) {
        changed_.wait(guard, [this] { return terminated_ || !queue_.empty(); });
        if (queue_.empty()) return;
        std::function<void()> action = std::move(queue_.front());
        queue_.pop_front();
        working_ = true;
        // Without the lock, others can add or ask while the action runs, and so can the action
        // itself.
        guard.unlock();
        action();
        action = nullptr;                               // what it holds ends here, too
        guard.lock();
        working_ = false;
        changed_.notify_all();
    }
}
