/*
 * Measures the backend at three depths: list and update calls straight on a Server over an SQLite
 * file, the opening of such a server with its seeds, and the game's global `backend` called
 * between frames. Store gives the first group a server already filled with one board and deletes
 * its folder afterwards. The same work in /dev/shm and in the temporary directory can be compared
 * to see what the place of the file costs. Folders are named after the process id, so two runs of
 * the program do not meet.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "backend/server/backend.hpp"
#include "backend/server/server.hpp"
#include "engine/core.hpp"

namespace {
const Caller kTool{.tool = true};

/// A board of 1,000 rows among other nodes; `sync` is the forced write to the disk.
struct Store {
    std::filesystem::path folder;
    std::unique_ptr<Server> server;

    /// In memory, a forced write costs nothing: what remains is the backend's own work.
    explicit Store(const std::filesystem::path& place) : folder(place / text("bench-", getpid())) {
        std::filesystem::create_directories(folder);
        server = std::make_unique<Server>(openSqliteTree(folder / "backend.db"));
        std::map<Path, Value> rows;
        Chance chance(3);
        // The path follows i but `urutan` is drawn by chance, so the order asked for in the reads
        // is not simply the order of the paths.
        for (int i = 0; i < 1000; ++i)
            rows[Path("soccer_klasemen", 1001, "yearly", 2026, i)] = row(chance.whole(-900000, 0));
        server->update(kTool, rows, 0);
    }
    ~Store() { std::filesystem::remove_all(folder); }
    // Four named fields and 18 numbered ones, 22 in all; field0 holds 0 and field17 holds 17000.
    static Value row(int rank) {
        Value::Map fields{{"urutan", rank}, {"nama", "Garuda Selatan"}, {"asal", "Makassar"}, {"game_id", "1001"}};
        for (int i = 0; i < 18; ++i) fields[text("field", i)] = i * 1000;
        return fields;
    }
};

// Asks for 20 of the 1,000 rows; the distance to OrderedReadAll1000 shows what the limit saves.
void OrderedRead20Of1000(benchmark::State& state) {
    Store store("/dev/shm");
    for (auto _ : state)
        benchmark::DoNotOptimize(
            store.server->list(kTool, Path("soccer_klasemen", 1001, "yearly", 2026), {"urutan", 20}, 0));
}
BENCHMARK(OrderedRead20Of1000)->Unit(benchmark::kMicrosecond);

void OrderedReadAll1000(benchmark::State& state) {
    Store store("/dev/shm");
    for (auto _ : state)
        benchmark::DoNotOptimize(
            store.server->list(kTool, Path("soccer_klasemen", 1001, "yearly", 2026), {"urutan"}, 0));
}
BENCHMARK(OrderedReadAll1000)->Unit(benchmark::kMicrosecond);

void updateFivePaths(benchmark::State& state, const std::filesystem::path& place) {
    Store store(place);
    const Caller me{.id = "me"};
    int number = 0;
    for (auto _ : state) {
        // A new number makes three of the five paths new in each iteration, while rank and poin of
        // "me" are overwritten. With number 3 they become 3 and 21.
        ++number;
        Value::Map result = Store::row(number).map();
        // The result carries the id of the caller who writes it.
        result["hash_id"] = "me";
        store.server->update(
            me,
            {{Path("soccer_runtime", number), result},
             {Path("soccer_clasico_raw", number), Value::Map{{"game_id", 1301}, {"score", 3}}},
             {Path("akun", "me", "rank"), number},
             {Path("akun", "me", "poin"), number * 7},
             {Path("soccer_bonus", number, "me", "hash_id"), "me"}},
            number);
    }
}
void Update5Paths(benchmark::State& state) { updateFivePaths(state, "/dev/shm"); }
void Update5PathsForcedToDisk(benchmark::State& state) {
    updateFivePaths(state, std::filesystem::temp_directory_path());
}
BENCHMARK(Update5Paths)->Unit(benchmark::kMicrosecond);
BENCHMARK(Update5PathsForcedToDisk)->Unit(benchmark::kMicrosecond);

/// Until the first answer can come: a new player's start writes all seeds, a later one compares them.
void openWithSeeds(benchmark::State& state, bool first) {
    const auto folder = std::filesystem::temp_directory_path() / text("open-", getpid());
    // The Server is a temporary: it is gone at the end of the statement, so the file is no longer
    // held when the next iteration removes or reopens it.
    const auto open = [&] { Server(openSqliteTree(folder / "backend.db")).seed(AllSeeds("", ASSETS, SHIPPED), 0); };
    std::filesystem::create_directories(folder);
    // Untimed, this leaves a seeded database behind, so a later start finds one from its first
    // iteration on.
    open();
    for (auto _ : state) {
        if (first) std::filesystem::remove(folder / "backend.db");
        open();
    }
    std::filesystem::remove_all(folder);
}
void FirstStart(benchmark::State& state) { openWithSeeds(state, true); }
void LaterStart(benchmark::State& state) { openWithSeeds(state, false); }
BENCHMARK(FirstStart)->Unit(benchmark::kMillisecond);
BENCHMARK(LaterStart)->Unit(benchmark::kMillisecond);

/// What the frame pays while a result is stored and a board is read each second frame.
void FrameWithBackendCalls(benchmark::State& state) {
    world.clear();
    const auto folder = std::filesystem::path("/dev/shm") / text("frame-", getpid());
    backend.tools(true);
    const auto opened = backend.open({folder, {}});
    while (!opened.over()) world.frame();
    world.headless = false;   // a late worker is not waited for
    // Odd numbers write and even ones read: of the 2,000 iterations 1,000 do each. Neither call is
    // waited for; only the frame that follows is.
    int number = 0;
    for (auto _ : state) {
        if (++number % 2) backend.update({{Path("soccer_runtime", number), Store::row(number)}});
        else backend.list(Path("soccer_daily_terbaru", 1001), {"", 5});
        world.frame();
    }
    world.headless = true;
    backend.close();
    backend.tools(false);
    std::filesystem::remove_all(folder);
}
BENCHMARK(FrameWithBackendCalls)->Unit(benchmark::kMicrosecond)->Iterations(2000);
}   // namespace
