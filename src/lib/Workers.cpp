/*
 * Keeps a small crew of threads that take work from one shared queue, in no promised order of
 * finishing. The crew is made at first use, and End stops and joins it.
 */
#include "lib/Workers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace {
class Crew {
public:
    Crew() {
        // One thread fewer than the clamped number: 8 cores give 4 threads, and an unknown count,
        // 0, gives 1.
        for (unsigned i = std::clamp(std::thread::hardware_concurrency(), 2u, 5u); i > 1; --i) threads_.emplace_back([this] { Work(); });
    }
    ~Crew() { End(); }
    void End() {
        {
            const std::lock_guard guard(lock_);
            over_ = true;
        }
        waiting_.notify_all();
        for (std::thread& thread : threads_) thread.join();
        // Leaves nothing to join when the destructor calls End again.
        threads_.clear();
    }
    void Do(std::function<void()> work) {
        {
            const std::lock_guard guard(lock_);
            queue_.push_back(std::move(work));
        }
        waiting_.notify_one();
    }

private:
    void Work() {
        for (std::unique_lock guard(lock_);;) {
            waiting_.wait(guard, [this] { return over_ || !queue_.empty(); });
            // Asked before the queue is, so that waiting work is dropped.
            if (over_) return;
            const std::function<void()> work = std::move(queue_.front());
            queue_.pop_front();
            guard.unlock();
            work();
            guard.lock();
        }
    }
    std::mutex lock_;
    std::condition_variable waiting_;
    std::deque<std::function<void()>> queue_;
    bool over_ = false;
    // Last, so that the lock and the queue exist before a thread uses them.
    std::vector<std::thread> threads_;
};
}  // namespace

static Crew& TheCrew() {
    static Crew crew;
    return crew;
}
void Workers::Do(std::function<void()> work) { TheCrew().Do(std::move(work)); }
void Workers::End() { TheCrew().End(); }
