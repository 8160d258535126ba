#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "app/AppManager_Script.hpp"
#include "backend/server/backend.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "core/GlobalClass.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"

namespace {
/// Until the seven competitions and 122 teams of a player in Indonesia are there. The waits of the rules take no time
/// here, so this is what the machine has to do.
void StartOfTheContent(benchmark::State& state) {
    const std::string folder = std::filesystem::temp_directory_path() / text("quarrix-bench-", getpid());
    Folders::data(folder);
    SceneFile::assetsFolder(ASSETS);
    Ui::start();
    double worstFrame_ms = 0;
    for (auto _ : state) {
        state.PauseTiming();
        world.clear();
        Preferences::reload();
        world.rate(27);
        Clock::startAt(1767582000000, 7 * 60);
        GlobalClass::ready = false;
        SceneFile::load("scenes/services.xml", world.root());
        while (!GlobalClass::ready) world.frame();
        GlobalClass::instance->setCountry("ID");
        AppManager_Script::isIpAddressExist = true;   // the shell is not here
        const auto& content = *BundleManager_Script::instance;
        while (content.listMatch.empty()) world.frame();   // the backend is open, the package known
        state.ResumeTiming();
        while (!content.isLoadedCompletely) {
            const auto start = std::chrono::steady_clock::now();
            world.frame();
            const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
            worstFrame_ms = std::max(worstFrame_ms, took.count());
        }
    }
    state.counters["worstFrame_ms"] = worstFrame_ms;
    backend.close();
    world.clear();
    std::filesystem::remove_all(folder);
}
BENCHMARK(StartOfTheContent)->Unit(benchmark::kMillisecond);

void TeamRecord(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(ContentFile::Read("bundle_team_100"));
}
BENCHMARK(TeamRecord)->Unit(benchmark::kMicrosecond);
}   // namespace
