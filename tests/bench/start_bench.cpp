/*
 * Starts the game from scratch and times how long each stage of the start takes. The loop walks
 * through a list of gates in order, running frames until each is open, and books the time since
 * the previous gate under its name. Static state that outlives the world is reset before each
 * start or cleared after it, for otherwise a second start would find gates already open.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"

// At the rate of 27 set below, these 1,620 frames are 60 seconds of game time.
constexpr int kLongest = 27 * 60;   // frames behind one gate: then something is broken

namespace {
/// From the first frame to the language chooser, without a window and without the rules' own waits: what each gate of
/// the start costs in real time. The label names the slowest.
void StartOfTheGame(benchmark::State& state) {
    using Now = std::chrono::steady_clock;
    // The order matters: the later conditions use AppManager_Script::instance, which the first
    // gate waits for. A gate that is already open when its turn comes costs almost nothing, as its
    // work fell into the time of an earlier one.
    const struct {
        const char* name;
        bool (*open)();
    } gates[] = {{"scene", [] { return AppManager_Script::instance.get() != nullptr; }},
                 {"store", [] { return GlobalClass::ready; }},
                 {"country", [] { return AppManager_Script::isIpAddressExist; }},
                 {"backend", [] { return FirebaseManagement::instance->isConnected; }},
                 {"content", [] { return BundleManager_Script::instance->isLoadedCompletely; }},
                 {"teams", [] { return AppManager_Script::instance->openingStep == 0; }}};
    for (auto _ : state) {
        // Made first, so that the preferences are read again from an empty folder, and kept until
        // the clean-up at the end of the iteration is over.
        const DataFolder folder("", DataFolder::Fresh);
        Preferences::reload();
        world.clear();
        world.rate(27);
        Clock::startAt(1767582000000, 420);
        GlobalClass::ready = AppManager_Script::isIpAddressExist = false;
        SceneFile::assetsFolder(ASSETS);
        // Taken before the load, so the reading of the scene counts for the first gate. The lines
        // above count for the iteration but for no gate.
        auto since = Now::now();
        SceneFile::load("scenes/start.xml", world.root());
        // Starts at 0 in each iteration, so the label that remains names the slowest gate of the
        // last start.
        double slowest = 0;
        for (const auto& [name, open] : gates) {
            for (int frames = 0; !open(); ++frames) {
                // The run ends with the name of the gate that stayed shut as its error.
                if (frames > kLongest) return state.SkipWithError(name);
                world.frame();
            }
            const double ms = std::chrono::duration<double, std::milli>(Now::now() - since).count();
            state.counters[name] = benchmark::Counter(ms, benchmark::Counter::kAvgIterations);
            if (ms > slowest) {
                slowest = ms;
                state.SetLabel(name);
            }
            since = Now::now();
        }
        state.PauseTiming();
        world.clear();
        backend.close();
        // The teams are static and survive world.clear().
        ClassTeam::arrTeam.clear();
        state.ResumeTiming();
    }
}
BENCHMARK(StartOfTheGame)->Unit(benchmark::kMillisecond)->Iterations(3);
}   // namespace
