#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "tests/rules/sample_results.hpp"

namespace {
using namespace sample_results;

/// A backend on the disk that holds so many raw results, of which no job has seen any.
struct StoreOfResults {
    std::filesystem::path folder = std::filesystem::temp_directory_path() / text("jobs-", getpid());
    std::unique_ptr<Server> server;

    explicit StoreOfResults(int results) {
        std::filesystem::create_directories(folder);
        server = std::make_unique<Server>(openSqliteTree(folder / "backend.db"));
        for (int first = 0; first < results; first += 1000) server->update(kMaker, Numbered(first, 1000), kMarch5_ms);
    }
    ~StoreOfResults() { std::filesystem::remove_all(folder); }
};

/// Budget: 20 s, which is 2 ms a result.
void JobsFor10000Results(benchmark::State& state) {
    StoreOfResults store(10'000);
    for (auto _ : state) WorkOff(*store.server, kMarch5_ms);
}
BENCHMARK(JobsFor10000Results)->Unit(benchmark::kMillisecond)->Iterations(1);

/// Budget: 15 s.
void Recompute100000Results(benchmark::State& state) {
    StoreOfResults store(100'000);
    Transaction emptying(store.server->tree(), TreeDriver::Access::Write, kMarch5_ms);
    store.server->tree().takeQueued(INT32_MAX);
    emptying.commit();
    for (auto _ : state) Recompute(*store.server, kMarch5_ms);
}
BENCHMARK(Recompute100000Results)->Unit(benchmark::kMillisecond)->Iterations(1);
}   // namespace
