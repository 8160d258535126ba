#pragma once
#include <chrono>
#include <functional>
#include <future>
#include <memory>

#include "engine/scene/entity.hpp"
#include "engine/scene/world.hpp"

/// Worker threads. A worker gets copies and returns a value; there is no other way into the game's state.

/// Runs `function` at the start of the next logic frame; dropped when `ref` is gone by then. From any thread.
void postToFrame(std::function<void()> function);
template <class T, class Function>
void post(Ref<T> ref, Function function) {
    postToFrame([ref, function = std::move(function)]() mutable {
        if (ref) function(*ref);
    });
}

/// The frame's own step: oldest first.
void runPosted();

void giveToWorker(std::function<void()> job);
/// Waits until no worker has anything left to do.
void finishWorkers();

/// A value that a worker is making: `auto image = co_await onWorker([name] { return Decode(name); });`
template <class T>
class Job {
public:
    explicit Job(std::function<T()> make) : state_(std::make_shared<std::packaged_task<T()>>(std::move(make))) {
        value_ = state_->get_future().share();
        giveToWorker([state = state_] { (*state)(); });
    }
    bool over() const {
        if (world.headless) value_.wait();   // so that runs are equal however busy the machine is
        return value_.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    }
    T result() const { return value_.get(); }

private:
    std::shared_ptr<std::packaged_task<T()>> state_;
    std::shared_future<T> value_;
};
template <class Function>
auto onWorker(Function make) {
    return Job<std::invoke_result_t<Function>>(std::move(make));
}
