#pragma once
#include <coroutine>
#include <cstdint>
#include <exception>
#include <optional>
#include <type_traits>
#include <utility>

#include "engine/scene/clock.hpp"
#include "engine/scene/entity.hpp"

class Component;
class Object;

/// What a routine waits for. Asked once a frame (or step, or picture), never in the frame in which the wait began.
class Wait {
public:
    enum class For { Frame, Step, Picture };
    virtual bool over() = 0;
    virtual For what() const { return For::Frame; }

protected:
    ~Wait() = default;
};

struct RoutineState;

/// A sequence that waits across frames: a method of a component whose body says co_await.
/// It belongs to the object whose method it is and ends when that is switched off or destroyed.
class Routine {
public:
    using promise_type = RoutineState;
    explicit Routine(RoutineState* state) : state_(state) {}
    Routine(Routine&& other) noexcept : state_(std::exchange(other.state_, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine();   // one that was never started is thrown away

private:
    friend class Run;
    RoutineState* state_;
};

/// A named run of a routine: at most one at a time.
class Run {
public:
    Run() = default;
    Run(const Run&) {}   // the copy of a component runs nothing yet
    Run& operator=(const Run&) = delete;
    Run(Run&& other) noexcept : slot_(other.slot_), id_(std::exchange(other.id_, 0)) {}
    Run& operator=(Run&& other) noexcept {   // does not end the run before: only restart does
        slot_ = other.slot_, id_ = std::exchange(other.id_, 0);
        return *this;
    }

    /// Ends the run before, then runs the new one up to its first wait.
    void restart(Routine routine);
    void end();
    bool running() const;

    bool over() const { return !running(); }   // co_await run: until it has ended

private:
    friend class Component;
    friend struct RoutineState;
    static Run begin(Routine routine);
    uint32_t slot_ = 0;
    uint64_t id_ = 0;
};

/// Anything with `bool over()` can be waited for; `result()`, where there is one, is what co_await gives.
template <class T>
concept Waitable = requires(T& t) {
    { t.over() } -> std::convertible_to<bool>;
};

template <Waitable T>
class Awaiter final : public Wait {
public:
    explicit Awaiter(T value) : value_(std::move(value)) {}
    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<RoutineState> routine);
    decltype(auto) await_resume() {
        if constexpr (requires { value_.result(); }) return value_.result();
    }
    bool over() override { return value_.over(); }
    For what() const override {
        if constexpr (requires { T::what; }) return T::what;
        return For::Frame;
    }

private:
    T value_;
};

struct NextFrame {
    bool over() const { return true; }
};
/// Until the next physics step.
struct PhysicsStep {
    static constexpr auto what = Wait::For::Step;
    bool over() const { return true; }
};
/// Until the next picture has been drawn; headless: until the end of the frame.
struct Drawn {
    static constexpr auto what = Wait::For::Picture;
    bool over() const { return true; }
};
/// Game time: stands still while the time scale is 0.
class GameSeconds {
public:
    explicit GameSeconds(float s) : end_(Clock::now + s) {}
    bool over() const { return Clock::now >= end_ - 1e-6; }

private:
    double end_;
};
class RealSeconds {
public:
    explicit RealSeconds(float s) : end_(Clock::real + s) {}
    bool over() const { return Clock::real >= end_ - 1e-6; }

private:
    double end_;
};
/// Tests once a frame. With a limit (real seconds) co_await gives false when time is up.
template <class Test>
class Until {
public:
    explicit Until(Test test) : test_(std::move(test)) {}
    Until(Test test, float limit_s) : test_(std::move(test)), end_(Clock::real + limit_s) {}
    bool over() { return (met_ = test_()) || Clock::real >= end_ - 1e-6; }
    bool result() const { return met_; }

private:
    Test test_;
    double end_ = 1e300;
    bool met_ = false;
};

/// The frame of a routine: engine/scene only.
struct RoutineState {
    template <class Owner, class... Arguments>
    explicit RoutineState(Owner& owner, const Arguments&...) : owner(&owner) {
        static_assert(std::is_base_of_v<Component, Owner>, "a routine is a method of a component");
    }

    Routine get_return_object() { return Routine(this); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception();
    template <Waitable T>
    Awaiter<std::decay_t<T>> await_transform(T&& wait) {
        return Awaiter<std::decay_t<T>>(std::forward<T>(wait));
    }
    /// A copy of a Run runs nothing: one that has a name is waited for by its number.
    Awaiter<Run> await_transform(Run& named) {
        Run same;
        same.slot_ = named.slot_, same.id_ = named.id_;
        return Awaiter<Run>(std::move(same));
    }

    std::coroutine_handle<RoutineState> handle() { return std::coroutine_handle<RoutineState>::from_promise(*this); }
    void waitFor(Wait& next) { wait = &next, since = Clock::frame; }

    Component* owner;
    Object* object = nullptr;                           // set when started
    RoutineState *before = nullptr, *after = nullptr;   // the other routines of that object
    Wait* wait = nullptr;
    uint64_t since = 0;    // frame in which the wait began
    uint64_t id = 0;       // 0: not started
    uint32_t slot = 0;     // where Run finds it
    bool inside = false;   // its own code is on the stack
    bool ended = false;
};

template <Waitable T>
void Awaiter<T>::await_suspend(std::coroutine_handle<RoutineState> routine) {
    routine.promise().waitFor(*this);
}
