#pragma once
#include <coroutine>
#include <functional>
#include <memory>

// The state of a routine, shared by the world, which runs it, and the handles to it.
struct RoutineState {
    std::coroutine_handle<> handle;
    std::function<bool()> condition;  // to continue; empty: continues in the next frame
    bool stopped = false, done = false;
    ~RoutineState() {
        if (handle) handle.destroy();
    }
};

// A handle to a started routine.
class Running {
public:
    Running() = default;
    explicit Running(std::shared_ptr<RoutineState> state) : state_(std::move(state)) {}
    void stop() {
        if (auto state = state_.lock()) state->stopped = true;
    }
    bool done() const {
        auto state = state_.lock();
        return !state || state->done || state->stopped;
    }

private:
    std::weak_ptr<RoutineState> state_;
};

// A coroutine that runs across frames: `Routine CFrameTitle::checkLogin(int account) { co_await seconds(12); … }`
// It takes its arguments by value, and must not hold a reference to an object across a wait. Object::start() starts it.
class Routine {
public:
    struct promise_type {
        RoutineState* state = nullptr;
        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept {
            if (state) state->done = true;
            return {};
        }
        void return_void() {}
        void unhandled_exception();  // logs the exception and ends the routine
    };
    std::shared_ptr<RoutineState> state;

private:
    explicit Routine(std::coroutine_handle<promise_type> handle) : state(std::make_shared<RoutineState>()) {
        state->handle = handle;
        handle.promise().state = state.get();
    }
};

// Waits until f returns true; f is called once a frame. Due to a bug, g++ 12 destroys the captures of a lambda within
// `co_await` twice: if they are more than plain values, store the lambda in a variable first. Without the
// constructor, it would do the same to f.
struct until {
    until(std::function<bool()> f) : f(std::move(f)) {}
    std::function<bool()> f;
    bool await_ready() const { return f && f(); }
    void await_suspend(std::coroutine_handle<Routine::promise_type> h) { h.promise().state->condition = std::move(f); }
    void await_resume() const {}
};
struct nextFrame {
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<Routine::promise_type> h) { h.promise().state->condition = nullptr; }
    void await_resume() const {}
};
until seconds(float time);  // of game time, which can be stopped
until realSeconds(float time);
