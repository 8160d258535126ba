#include "tests/matches/Costs.hpp"

#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <fstream>
#include <map>
#include <thread>

#include "engine/control/loop.hpp"
#include "engine/render/renderer.hpp"
#include "engine/ui/probe.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "scenery/stadium/quality.hpp"
#include "tests/matches/MatchBench.hpp"

namespace {
constexpr double kBetweenStills_s = 30, kCameraSettles_s = 3;   // of open play
constexpr int kStillPictures = 30;
constexpr size_t kLongestTold = 8;

double Milliseconds(clockid_t clock) {
    timespec now;
    clock_gettime(clock, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) * 1e-6;
}

struct Cost {
    double clock_ms, processor_ms;
    double at_s = 0;
    InGameState state{};
};
using Measure = double Cost::*;

double Percentile(std::vector<Cost> costs, Measure measure, double percent) {
    std::ranges::sort(costs, {}, measure);
    return costs[size_t(double(costs.size() - 1) * percent / 100)].*measure;
}

class PictureTimes {
public:
    /// One logic frame and its picture, at the best quality: a busy machine would have it lowered.
    void TimeFrame() {
        Quality::level(0);
        const double clock_ms = Milliseconds(CLOCK_MONOTONIC), processor_ms = ProcessorTime_ms();
        Loop::frame();
        Renderer::draw(1);
        world.pictureDrawn();
        const auto& match = *InGameState_Script::instance;
        const bool open = match.OnGameMode && match.state == InGameState::PLAYING;
        played_.push_back(
            {Milliseconds(CLOCK_MONOTONIC) - clock_ms, ProcessorTime_ms() - processor_ms, Clock::real, match.state});
        if (!open) openSince_s_ = Clock::real;
        if (Clock::real > std::max(openSince_s_ + kCameraSettles_s, nextStill_s_)) TimeTheStillView();
    }

    void Print() {
        check(!still_.empty(), "the match had no open play");
        std::printf("%zu pictures in %.0f s, %zu still ones\n", played_.size(),
                    played_.back().at_s - played_.front().at_s, still_.size());
        PrintBy("clock    ", &Cost::clock_ms);
        PrintBy("processor", &Cost::processor_ms);
        PrintStates();
        std::ranges::sort(played_, std::greater(), &Cost::processor_ms);
        for (const Cost& cost : std::span(played_).first(std::min(kLongestTold, played_.size())))
            std::printf("%7.2f s  state %2d  %5.1f ms by the processor, %5.1f by the clock\n", cost.at_s,
                        int(cost.state), cost.processor_ms, cost.clock_ms);
    }

private:
    /// Now and then through the match, so that both are measured under the same load.
    void TimeTheStillView() {
        nextStill_s_ = Clock::real + kBetweenStills_s;
        for (int i = 0; i < kStillPictures; ++i) {
            const double clock_ms = Milliseconds(CLOCK_MONOTONIC), processor_ms = ProcessorTime_ms();
            Renderer::draw(1);
            still_.push_back({Milliseconds(CLOCK_MONOTONIC) - clock_ms, ProcessorTime_ms() - processor_ms});
        }
    }

    void PrintBy(const char* name, Measure measure) const {
        const double still = Percentile(still_, measure, 50), median = Percentile(played_, measure, 50);
        const double p99 = Percentile(played_, measure, 99);
        std::printf(
            "%s  still %.1f ms, median %.1f (%.2f times that), P99 %.1f (%.2f times the median), longest %.1f\n", name,
            still, median, median / still, p99, p99 / median, Percentile(played_, measure, 100));
    }

    void PrintStates() const {
        std::map<InGameState, std::vector<Cost>> states;
        for (const Cost& cost : played_) states[cost.state].push_back(cost);
        for (const auto& [state, costs] : states)
            std::printf("state %2d: %5zu pictures, by the processor median %.1f ms, P90 %.1f, P99 %.1f\n", int(state),
                        costs.size(), Percentile(costs, &Cost::processor_ms, 50),
                        Percentile(costs, &Cost::processor_ms, 90), Percentile(costs, &Cost::processor_ms, 99));
    }

    std::vector<Cost> played_, still_;
    double openSince_s_ = 0, nextStill_s_ = 0;
};

struct Memory {
    double resident_mb, allocated_mb;

    static Memory Now() {
        double pages = 0, resident = 0;
        std::ifstream("/proc/self/statm") >> pages >> resident;
        const auto heap = mallinfo2();
        return {resident * double(sysconf(_SC_PAGESIZE)) / 1e6, double(heap.uordblks + heap.hblkhd) / 1e6};
    }
};

/// A team that is never topped up may not kick off its fifth match.
void RestTheSquad() {
    constexpr int kRested = 3;
    auto& squad = *PerformanceClass::instance;
    for (int entry = 0; entry < squad.kEntries; ++entry)
        squad.PerformancePlayerAdd(0, entry, kRested - squad.PerformancePlayerView(0, entry));
}

void RunAndDraw(MatchBench& match, float seconds) {
    match.Run(seconds);
    if (!Renderer::isOpen()) return;
    Renderer::draw(1);
    world.pictureDrawn();
}

void HurryToTheEnd(MatchBench& match) {
    for (const double end_s = Clock::real + MatchBench::kLongestMatch_s; !match.IsOver();) {
        if (Clock::real > end_s) fail("the match did not come to its end; on top lies ", Probe::tappable().back());
        RunAndDraw(match, 1);
    }
}
}   // namespace

double ProcessorTime_ms() {
    static const double cores = std::thread::hardware_concurrency();
    const double own = Milliseconds(CLOCK_THREAD_CPUTIME_ID);
    return own + (Milliseconds(CLOCK_PROCESS_CPUTIME_ID) - own) / cores;
}

void TimePictures(MatchBench& match, float limit_s) {
    check(Renderer::isOpen(), "there are no pictures without a window");
    while (!match.wayIn->HasArrived()) RunAndDraw(match, 0.1f);
    PictureTimes times;
    while (!match.IsOver() && Clock::real < (limit_s > 0 ? limit_s : MatchBench::kLongestMatch_s)) times.TimeFrame();
    times.Print();
}

void WeighMemory(MatchBench& match, int matches) {
    std::vector<Memory> after;
    for (int number = 1; number <= matches; ++number) {
        if (number > 1) match.wayIn->PlayAnother();
        HurryToTheEnd(match);
        RestTheSquad();
        after.push_back(Memory::Now());
        std::printf("after match %2d: %.1f MB resident, %.1f MB allocated\n", number, after.back().resident_mb,
                    after.back().allocated_mb);
        std::fflush(stdout);
    }
    std::printf("the last against the second: %+.1f %% resident, %+.1f %% allocated; %d errors\n",
                (after.back().resident_mb / after[1].resident_mb - 1) * 100,
                (after.back().allocated_mb / after[1].allocated_mb - 1) * 100, int(faultsLogged()));
}

double MedianPictureCost_ms(int pictures, const std::function<void()>& beforeEach) {
    std::vector<Cost> costs;
    while (int(costs.size()) < pictures) {
        beforeEach();
        const double processor_ms = ProcessorTime_ms();
        Loop::frame();
        Renderer::draw(1);
        world.pictureDrawn();
        costs.push_back({0, ProcessorTime_ms() - processor_ms});
    }
    return Percentile(costs, &Cost::processor_ms, 50);
}
