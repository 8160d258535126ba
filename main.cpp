#include <cstdio>
#include <random>

#include "core/GlobalClass.hpp"
#include "engine/control/control.hpp"
#include "engine/control/loop.hpp"
#include "engine/control/options.hpp"
#include "engine/core.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"

constexpr int64_t kHeadlessStart_ms = 1767582000000;   // 10:00 in Jakarta on 5 January 2026
constexpr int kJakarta_min = 7 * 60;
constexpr const char* kNoDesktop =
    "The game needs a desktop, and there is none here. Log in to one and run ./play there; ./check works without.";

/// Tells the player what is in the way, and gives the program's result.
static int stop(const std::string& problem, int result = 1) {
    std::fprintf(stderr, "%s\n", problem.c_str());
    return result;
}

static void startWorld(const Options& options) {
    world.headless = options.headless;
    world.development = options.development;
    if (options.development) GlobalClass::MODE_APP = GlobalClass::MODE_DEVELOPMENT;
    if (options.headless) Clock::startAt(kHeadlessStart_ms, kJakarta_min);
    else Clock::followSystem();
    chance.restart(options.seed.value_or(options.headless ? 1 : std::random_device()()));
    SceneFile::assetsFolder(Folders::assets());
    Ui::start();
    if (options.headless) Ui::size({float(options.width), float(options.height)});
    SceneFile::load("scenes/start.xml", world.root());
    SceneFile::load(options.development ? "screens/gallery.xml" : "screens/loading.xml", world.root());
}

int main(int count, char** words) {
    Options options;
    if (const auto problem = options.read({words + 1, words + count}); !problem.empty())
        return stop(problem + "\n" + Options::help(), 2);
    if (!options.data.empty())
        if (const auto problem = Folders::data(options.data); !problem.empty()) return stop(problem);
    if (!options.headless)
        if (const auto problem = Renderer::open({.width = options.width, .height = options.height}); !problem.empty())
            return stop(problem.starts_with("there is no display") ? kNoDesktop : "The window does not open: " + problem);

    if (!options.control.empty())
        if (const auto problem = Control::open(options.control); !problem.empty()) return stop(problem);

    startWorld(options);
    Loop::run(options.step ? Loop::Time::WaitsForCommands : Loop::Time::Flows, options.for_s);
    if (options.for_s > 0) std::printf("%016llx\n", static_cast<unsigned long long>(world.hash()));

    Control::close();
    world.clear();
    Preferences::finish();
    Renderer::close();
}
