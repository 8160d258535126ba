/*
 * Runs jobs on a few background threads and brings functions back to the frame. Jobs go through
 * one locked queue that the crew's threads empty, oldest first; a separate locked list collects
 * what postToFrame is given until runPosted calls it on the frame's thread. Exceptions are logged,
 * so one failing job or function does not stop the others.
 */
#include "engine/scene/workers.hpp"

#include <pthread.h>
#include <sched.h>

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace {
class Crew {
public:
    Crew() {
        // One processor is left to the frame, giving 1 to 7 workers: 16 processors make 7, and an
        // unknown number, reported as 0, makes 1.
        const unsigned count = std::clamp(std::thread::hardware_concurrency(), 2u, 8u) - 1;
        for (unsigned i = 0; i < count; ++i) threads_.emplace_back([this] { work(); });
    }
    ~Crew() {
        {
            std::lock_guard guard(lock_);
            closing_ = true;
        }
        wake_.notify_all();
        for (auto& thread : threads_) thread.join();
    }
    void give(std::function<void()> job) {
        {
            std::lock_guard guard(lock_);
            jobs_.push_back(std::move(job));
        }
        wake_.notify_one();
    }
    void finish() {
        std::unique_lock guard(lock_);
        // busy_ rises under the same lock that takes a job from the queue, so no job is missed in
        // between. A job must not call this: it would wait for itself.
        idle_.wait(guard, [this] { return jobs_.empty() && !busy_; });
    }

private:
    void work() {
        // A worker that is woken must not take the processor from the frame that has just given it something to do.
        const sched_param plain{};
        pthread_setschedparam(pthread_self(), SCHED_BATCH, &plain);
        std::unique_lock guard(lock_);
        while (true) {
            wake_.wait(guard, [this] { return closing_ || !jobs_.empty(); });
            // Jobs still queued at closing are dropped; those already running are finished,
            // because the destructor joins.
            if (closing_) return;
            auto job = std::move(jobs_.front());
            jobs_.pop_front();
            ++busy_;
            guard.unlock();
            try {
                job();
            } catch (const std::exception& problem) {
                logFault("a worker", problem.what());
            }
            // Frees what the job captured outside the lock, and before the worker counts as idle.
            job = nullptr;
            guard.lock();
            if (!--busy_ && jobs_.empty()) idle_.notify_all();
        }
    }
    std::mutex lock_;
    std::condition_variable wake_, idle_;
    std::deque<std::function<void()>> jobs_;
    int busy_ = 0;
    bool closing_ = false;
    std::vector<std::thread> threads_;
};
Crew& crew() {
    static Crew crew;
    return crew;
}
std::mutex postLock;
std::vector<std::function<void()>> posted;
}   // namespace

void giveToWorker(std::function<void()> job) { crew().give(std::move(job)); }
void finishWorkers() { crew().finish(); }

void postToFrame(std::function<void()> function) {
    std::lock_guard guard(postLock);
    posted.push_back(std::move(function));
}

void runPosted() {
    std::vector<std::function<void()>> due;
    {
        std::lock_guard guard(postLock);
        // Run without the lock, so a function may post again; what it posts waits for the next
        // call.
        due.swap(posted);
    }
    for (auto& function : due) {
        try {
            function();
        } catch (const std::exception& problem) {
            logFault("an answer", problem.what());
        }
    }
}
