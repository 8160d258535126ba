#include <cstdio>
#include <random>

#include "engine/control/loop.hpp"
#include "engine/control/options.hpp"
#include "engine/core.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/scene/loader.hpp"

constexpr int64_t kHeadlessStart_ms = 1767582000000;   // 10:00 in Jakarta on 5 January 2026
constexpr int kJakarta_min = 7 * 60;

int main(int count, char** words) {
    Options options;
    if (const auto problem = options.read({words + 1, words + count}); !problem.empty()) {
        std::fprintf(stderr, "%s\n%s", problem.c_str(), Options::help().c_str());
        return 2;
    }
    if (!options.headless) {
        std::fprintf(stderr, "There is no window yet: start the game with --headless.\n");
        return 1;
    }
    if (!options.data.empty()) {
        if (const auto problem = Folders::data(options.data); !problem.empty()) {
            std::fprintf(stderr, "%s\n", problem.c_str());
            return 1;
        }
    }
    SceneFile::assetsFolder(Folders::assets());
    world.headless = options.headless;
    world.development = options.development;
    if (options.headless) Clock::startAt(kHeadlessStart_ms, kJakarta_min);
    else Clock::followSystem();
    chance.restart(options.seed.value_or(options.headless ? 1 : std::random_device()()));

    Loop::run(options.for_s);
    Preferences::finish();
    if (options.for_s > 0) std::printf("%016llx\n", static_cast<unsigned long long>(world.hash()));
}
