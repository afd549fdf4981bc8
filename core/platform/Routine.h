#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <utility>

/// A condition that a routine waits for. Use `seconds`, `nextFrame`, `endOfFrame` or `until` to create it.
struct Wait {
    enum Kind { Frame, EndOfFrame, Seconds, Until } kind;
    double seconds = 0;
    std::function<bool()> isDone = {};
};

/// Waits for some seconds of game time. `seconds(0)` waits for the next frame.
inline Wait seconds(double s) { return {Wait::Seconds, s}; }
inline Wait nextFrame() { return {Wait::Frame}; }
/// Waits until all objects have run their `frame` and `lateFrame` functions.
inline Wait endOfFrame() { return {Wait::EndOfFrame}; }
/// Waits until `isDone` returns true. Calls `isDone` once a frame.
inline Wait until(std::function<bool()> isDone) { return {Wait::Until, 0, std::move(isDone)}; }

/// A coroutine for an action that takes several frames. `Object::run` starts it.
///
/// Write a routine as a member function that takes its arguments by value. Don't use a lambda, because its
/// captures would be gone after the first wait. A routine may `co_await` waits and other routines.
class Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    /// A running routine and its current state, for the scheduler.
    struct Task {
        Handle innermost;
        Wait wait{Wait::Frame};
        std::exception_ptr error;
    };

    struct ResumeCaller {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle self) noexcept;
        void await_resume() noexcept {}
    };

    struct StartChild {
        Handle child;
        bool await_ready() { return !child; }
        std::coroutine_handle<> await_suspend(Handle parent);
        void await_resume() {}
    };

    struct promise_type {
        Task* task = nullptr;
        Handle caller;

        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        ResumeCaller final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { task->error = std::current_exception(); }

        std::suspend_always await_transform(Wait wait) {
            task->wait = std::move(wait);
            return {};
        }
        StartChild await_transform(const Routine& other) { return {other.handle}; }
    };

    Routine() = default;
    Routine(Routine&& other) noexcept : handle(std::exchange(other.handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Routine() {
        if (handle) handle.destroy();
    }

    Handle handle;

private:
    explicit Routine(Handle h) : handle(h) {}
};

inline std::coroutine_handle<> Routine::ResumeCaller::await_suspend(Handle self) noexcept {
    auto& promise = self.promise();
    promise.task->innermost = promise.caller;
    if (promise.caller && !promise.task->error) return promise.caller;
    return std::noop_coroutine();
}

inline std::coroutine_handle<> Routine::StartChild::await_suspend(Handle parent) {
    child.promise().task = parent.promise().task;
    child.promise().caller = parent;
    child.promise().task->innermost = child;
    return child;
}
