// What threads need beside std::mutex. The locks fit std::lock_guard.
#pragma once
#include <atomic>
#include <functional>
#include <semaphore>
#include <thread>

class SpinLock {  // for a few instructions: nobody sleeps
public:
    void lock() {
        while (locking_.test_and_set(std::memory_order_acquire)) std::this_thread::yield();
    }
    void unlock() { locking_.clear(std::memory_order_release); }
    bool IsLocked() const { return locking_.test(); }

private:
    std::atomic_flag locking_;
};

class WaitLock {  // any thread may open it
public:
    void lock() { event_.acquire(); }
    void unlock() { event_.release(); }

private:
    std::binary_semaphore event_{1};
};

// Asks long work to end, and hears how far it has come. It must outlive the tokens that it gives.
class CancelTokenSource {
public:
    std::function<void(float)> onProgressUpdate;        // on the thread that works; set before that begins
    void Cancel() { cancelled_ = true; }
    void Reset() { cancelled_ = false; }                // for the next work
    bool IsCancelRequested() const { return cancelled_; }
    void UpdateProgress(float progress) {
        progress_ = progress;
        if (onProgressUpdate) onProgressUpdate(progress);
    }
    float GetProgress() const { return progress_; }

private:
    std::atomic<bool> cancelled_ = false;
    std::atomic<float> progress_ = 0;
};
class CancelToken {  // without a source it is never cancelled
public:
    CancelToken() = default;
    CancelToken(CancelTokenSource& source) : source_(&source) {}
    bool IsCancelRequested() const { return source_ && source_->IsCancelRequested(); }
    void SetProgress(float progress) const {
        if (source_) source_->UpdateProgress(progress);
    }

private:
    CancelTokenSource* source_ = nullptr;
};
