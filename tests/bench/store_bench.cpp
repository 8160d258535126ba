/*
 * Measures the player's store and the language texts: loading, saving in the frame and behind it,
 * and single lookups. FullStore prepares a data folder of its own, fills it through one world,
 * ends that world and starts another, which the benchmarks use. The saving benchmarks differ in
 * where they call finishWorkers(): before the timed part to leave the worker out, or inside it to
 * count it.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "config/Bahasa.hpp"
#include "config/BahasaManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "match/engine/InGameState_Script.hpp"

namespace {
constexpr int kEntries = 10000;

/// A player's store with 10,000 values, as long as real ones: counts, options, schedules, cached boards.
struct FullStore {
    std::string folder = std::filesystem::temp_directory_path() / text("quarrix-bench-", getpid());
    FullStore() {
        // Clears away what an earlier run may have left, so the store begins empty.
        std::filesystem::remove_all(folder);
        Folders::data(folder);
        Preferences::reload();
        begin();
        for (int i = 0; i < kEntries; ++i) store().saveData(text("MATCH_SCHEDULE_", i), Value(i));
        // The world that filled the store ends while saves are not yet left running behind the
        // game; the one measured starts afterwards.
        end();
        world.headless = false;   // saves go on behind the game, as for a player
        begin();
    }
    ~FullStore() {
        end();
        world.headless = true;
        std::filesystem::remove_all(folder);
    }
    // Every hundredth value has 250 parts of 9 characters, 2,250 in all; the others have i % 5
    // parts and may be empty. Value(7) is "1000xXx0-1001xXx0-".
    static std::string Value(int i) {
        std::string value;
        for (int part = 0; part < (i % 100 ? i % 5 : 250); ++part) value += text(1000 + part, "xXx", i % 7, "-");
        return value;
    }
    static void begin() {
        world.clear();
        // Both flags are static and still set from the world before; without the reset the loop
        // below would end at once.
        InGameState_Script::initDone = GlobalClass::ready = false;
        world.create("store").add<GlobalClass>();
        world.create("match").add<InGameState_Script>();
        while (!InGameState_Script::initDone) world.frame();
    }
    static void end() { world.clear(); }
    static GlobalClass& store() { return *GlobalClass::instance; }
};

void StoreLoad10000(benchmark::State& state) {
    FullStore full;
    for (auto _ : state) {
        // Dropping what was read before is part of the timed work, so each load starts from the
        // stored data.
        Preferences::reload();
        full.store().LoadMapFromDB();
    }
}
BENCHMARK(StoreLoad10000)->Unit(benchmark::kMillisecond);

/// The frame that saves, after one coin or after all 10,000 values have changed.
void StoreFrameThatSaves(benchmark::State& state) {
    FullStore full;
    int round = 0;
    for (auto _ : state) {
        state.PauseTiming();
        // The save of the previous iteration must be over, or its worker would run beside the
        // frame that is timed.
        finishWorkers();
        // `round` runs on over the iterations: with one entry, the key gets Value(1), then
        // Value(2); with 10,000, the first key gets Value(1), then Value(10001).
        for (int i = 0; i < state.range(0); ++i)
            full.store().saveData(text("MATCH_SCHEDULE_", i), FullStore::Value(++round));
        full.store().SetAllowedToUpdate();
        state.ResumeTiming();
        world.frame();
    }
}
BENCHMARK(StoreFrameThatSaves)->Arg(1)->Arg(kEntries)->Unit(benchmark::kMicrosecond)->Iterations(50);

/// What the worker does meanwhile: all values encrypted and on the disk.
void StoreSaveToDisk(benchmark::State& state) {
    FullStore full;
    for (auto _ : state) {
        full.store().AddCoin(1);
        world.frame();
        // Inside the timed part, unlike in StoreFrameThatSaves, so the worker's time counts.
        finishWorkers();
    }
}
BENCHMARK(StoreSaveToDisk)->Unit(benchmark::kMillisecond);

void StoreGetDataInt(benchmark::State& state) {
    FullStore full;
    // One more value beside the 10,000, so that the coins are read from a store of real size.
    full.store().saveDataInt("MYCOINT_", 1500);
    for (auto _ : state) benchmark::DoNotOptimize(full.store().GetCoin());
}
BENCHMARK(StoreGetDataInt);

/// What a tap in the language chooser costs.
void LanguageLoad(benchmark::State& state) {
    world.clear();
    auto& texts = world.create("texts").add<BahasaManager_Script>();
    for (auto _ : state) {
        // One iteration loads two dictionaries, the chosen language and the default one.
        texts.LoadDictionaryCustom("lang_arabic.txt");
        texts.LoadDictionaryDefault("lang_english.txt");
    }
    world.clear();
}
BENCHMARK(LanguageLoad)->Unit(benchmark::kMillisecond);

void LanguageTranslate(benchmark::State& state) {
    world.clear();
    world.create("texts").add<BahasaManager_Script>().LoadDictionaryDefault("lang_english.txt");
    for (auto _ : state) benchmark::DoNotOptimize(Bahasa::Translate("SELECT_TEAM"));
    world.clear();
}
BENCHMARK(LanguageTranslate);
}   // namespace
