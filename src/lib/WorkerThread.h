// One thread that does one thing after the other, in the order in which it was asked to. `Workers` are faster and keep no order.
//
//     const auto packed = worker.Enqueue([report = std::move(report)] { return Pack(report); });
//     … later: if (packed->GetStatus() == FutureStatus::Succeed) Show(packed->Result());
//
// Work gets copies: nothing of the game may be touched on that thread. It begins with the first work.
#pragma once
#include <atomic>
#include <condition_variable>
#include <deque>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>
#include <type_traits>

enum class FutureStatus { Created, Running, Succeed, Failed };

template <class T>
class Future {
public:
    FutureStatus GetStatus() const { return status_; }
    void Wait() const {                                 // for ever when the work was dropped
        for (FutureStatus now = status_; now < FutureStatus::Succeed; now = status_) status_.wait(now);
    }
    std::exception_ptr Fault() const {
        Wait();
        return fault_;
    }
    const T& Result() const {
        Wait();
        if (!result_) throw std::logic_error("Cannot access result when future is " + std::to_string(static_cast<int>(status_.load())));
        return *result_;
    }

private:
    friend class WorkerThread;
    template <class Work>
    void Run(const Work& work) {
        status_ = FutureStatus::Running;
        try {
            result_ = work();
        } catch (...) {
            fault_ = std::current_exception();
        }
        status_ = fault_ ? FutureStatus::Failed : FutureStatus::Succeed;
        status_.notify_all();
    }
    std::atomic<FutureStatus> status_ = FutureStatus::Created;
    std::exception_ptr fault_;
    std::optional<T> result_;
};

class WorkerThread {
public:
    enum class TerminateBehaviour { DropQueueing, FinishQueueing };
    TerminateBehaviour terminateBehaviour = TerminateBehaviour::DropQueueing;

    WorkerThread() = default;
    ~WorkerThread();                                    // waits for what it is doing
    WorkerThread(const WorkerThread&) = delete;

    // Work returns something, be it only whether it went well. Null when the worker is terminated. `done` runs on the worker's thread, whether the work has failed or not.
    template <class Work, class T = std::invoke_result_t<Work>>
    std::shared_ptr<Future<T>> Enqueue(Work work, std::type_identity_t<std::function<void(const Future<T>&)>> done = nullptr) {
        const auto future = std::make_shared<Future<T>>();
        const bool taken = Add([future, work = std::move(work), done = std::move(done)] {
            future->Run(work);
            if (done) done(*future);
        });
        return taken ? future : nullptr;
    }
    bool IsClear() const;                               // it has nothing to do
    void ClearQueueing();                               // drops what hasn't begun
    void Terminate();

private:
    bool Add(std::function<void()> action);
    void Work();

    mutable std::mutex lock_;
    std::condition_variable changed_;
    std::deque<std::function<void()>> queue_;
    bool working_ = false, terminated_ = false;
    std::thread thread_;
};
