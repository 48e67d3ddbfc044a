// Deferred routines: coroutines owned by a component or other owner, resumed by the frame loop.
//
//     Routine Fade(Image& image) {
//         co_await Seconds(0.1f);
//         while (image.color.a > 0) { image.color.a -= Time::Delta(); co_await NextFrame(); }
//     }
//     Routines::Start(this, Fade(image));
//
// Stopping one half-way, or the end of its owner, runs the destructors of its locals. An error is logged and ends it.
// Arguments are copied into the routine; a lambda that captures must outlive it, so pass what it needs as arguments.
#pragma once
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

#include "lib/Life.h"

namespace RoutineDetail {
enum class Phase { Frame, EndOfFrame };
struct PromiseBase {
    std::coroutine_handle<> caller;  // who awaits this one
    PromiseBase* root = this;        // the outermost one keeps the innermost running one in `top`
    std::coroutine_handle<> top;
    std::function<bool()> ready;     // when set: resume only once it says true
    Phase phase = Phase::Frame;
    std::exception_ptr error;
    bool again = false;
    // Going into or out of an awaited routine returns to the loop in Step, which goes on with `top`: no stack is used up.
    void GoOn(std::coroutine_handle<> next) noexcept {
        top = next;
        again = true;
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct Final {
        bool await_ready() noexcept { return false; }
        template <class P>
        void await_suspend(std::coroutine_handle<P> handle) noexcept {
            if (auto& promise = handle.promise(); promise.caller) promise.root->GoOn(promise.caller);
        }
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
    void unhandled_exception() { error = std::current_exception(); }
};
}  // namespace RoutineDetail

template <class T = void>
class [[nodiscard]] Task;

namespace RoutineDetail {
template <class T>
struct Promise : PromiseBase {
    std::optional<T> value;
    Task<T> get_return_object();
    template <class U>
    void return_value(U&& result) { value.emplace(std::forward<U>(result)); }
    T Take() {
        if (error) std::rethrow_exception(error);
        return std::move(*value);
    }
};
template <>
struct Promise<void> : PromiseBase {
    Task<void> get_return_object();
    void return_void() {}
    void Take() {
        if (error) std::rethrow_exception(error);
    }
};
}  // namespace RoutineDetail

template <class T>
class [[nodiscard]] Task {
public:
    using promise_type = RoutineDetail::Promise<T>;
    Task(Task&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
    Task& operator=(Task other) noexcept {
        std::swap(handle_, other.handle_);
        return *this;
    }
    ~Task() {
        if (handle_) handle_.destroy();
    }

    // One step; false when finished. Throws what the routine threw.
    bool Step() {
        auto& promise = handle_.promise();
        if (handle_.done()) return false;
        if (promise.ready) {
            if (!promise.ready()) return true;
            promise.ready = nullptr;
        }
        promise.phase = RoutineDetail::Phase::Frame;
        if (!promise.top) promise.top = handle_;
        do {
            promise.again = false;
            promise.top.resume();
        } while (promise.again);
        if (!handle_.done()) return true;
        if (promise.error) std::rethrow_exception(std::exchange(promise.error, nullptr));
        return false;
    }
    RoutineDetail::Phase WaitsFor() const { return handle_.promise().phase; }

    struct Awaiter {
        std::coroutine_handle<promise_type> handle;
        bool await_ready() noexcept { return false; }
        template <class P>
        void await_suspend(std::coroutine_handle<P> caller) noexcept {
            auto& promise = handle.promise();
            promise.caller = caller;
            promise.root = caller.promise().root;
            promise.root->GoOn(handle);
        }
        T await_resume() { return handle.promise().Take(); }
    };
    Awaiter operator co_await() && noexcept { return {handle_}; }

private:
    friend promise_type;
    explicit Task(std::coroutine_handle<promise_type> handle) : handle_(handle) {}
    std::coroutine_handle<promise_type> handle_;
};

template <class T>
Task<T> RoutineDetail::Promise<T>::get_return_object() {
    return Task<T>(std::coroutine_handle<Promise>::from_promise(*this));
}
inline Task<void> RoutineDetail::Promise<void>::get_return_object() {
    return Task<void>(std::coroutine_handle<Promise>::from_promise(*this));
}

using Routine = Task<void>;

struct NextFrame {
    bool await_ready() noexcept { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P>) noexcept {}
    void await_resume() noexcept {}
};

struct EndOfFrame {  // after drawing
    bool await_ready() noexcept { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> handle) noexcept { handle.promise().root->phase = RoutineDetail::Phase::EndOfFrame; }
    void await_resume() noexcept {}
};

struct Until {  // co_await Until([&] { return reply.arrived; });
    std::function<bool()> ready;
    explicit Until(std::function<bool()> condition) : ready(std::move(condition)) {}
    bool await_ready() { return ready(); }
    template <class P>
    void await_suspend(std::coroutine_handle<P> handle) { handle.promise().root->ready = std::move(ready); }
    void await_resume() noexcept {}
};

Until Seconds(float scaledSeconds);

namespace Routines {
using Id = std::uint64_t;  // 0: none
Id Start(const Owner& owner, Routine routine);  // runs up to its first wait at once
void Stop(Id id);
void StopAll(const Owner& owner);
bool Running(Id id);

void Run(RoutineDetail::Phase phase);  // by the application's loop
}  // namespace Routines
