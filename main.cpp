#include <cstdio>
#include <random>

#include "backend/server/backend.hpp"
#include "content/BundleManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/control/control.hpp"
#include "engine/control/loop.hpp"
#include "engine/control/options.hpp"
#include "engine/core.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/loader.hpp"
#include "engine/sound/sound.hpp"
#include "engine/ui/ui.hpp"

constexpr int64_t kHeadlessStart_ms = 1767582000000;   // 10:00 in Jakarta on 5 January 2026
constexpr int kJakarta_min = 7 * 60;
constexpr const char* kNoDesktop =
    "The game needs a desktop, and there is none here. Log in to one and run ./play there; ./check works without.";

/// For what the game cannot start without: main tells the player.
static void require(const std::string& problem) { check(problem.empty(), problem); }

static void openWindow(const Options& options) {
    const auto problem = Renderer::open({.width = options.width, .height = options.height});
    require(problem.starts_with("there is no display") ? kNoDesktop : problem);
}

static void openTestChannel(const std::string& place) {
    require(Control::open(place));
    Control::store(
        {[](const std::string& key) { return GlobalClass::instance->getData(key); },
         [](const std::string& key, const std::string& value) { GlobalClass::instance->saveData(key, value); }});
    Control::connection([](bool on) { backend.online(on); });
    Backend::addCommands();
}

static void startWorld(const Options& options) {
    world.headless = options.headless;
    world.development = options.development;
    if (options.development) GlobalClass::MODE_APP = GlobalClass::MODE_DEVELOPMENT;
    if (options.headless) Clock::startAt(kHeadlessStart_ms, kJakarta_min);
    else Clock::followSystem();
    if (options.package) BundleManager_Script::PAKET_ID = options.package;
    chance.restart(options.seed.value_or(options.headless ? 1 : std::random_device()()));
    SceneFile::assetsFolder(Folders::assets());
    if (!options.headless) Speakers::open(Folders::assets() + "/sound/openal.conf");
    Ui::start();
    if (options.headless) Ui::size({float(options.width), float(options.height)});
    if (!options.scene.empty()) {
        SceneFile::load(text("scenes/", options.scene, ".xml"), world.root());
    } else if (options.screen.empty()) {
        SceneFile::load("scenes/start.xml", world.root());
    } else {
        SceneFile::load("scenes/services.xml", world.root());
        SceneFile::load(text("screens/", options.screen, ".xml"), world.root());
    }
}

static void endWorld() {
    Control::close();
    world.clear();
    Speakers::close();
    backend.close();
    Preferences::finish();
    Renderer::close();
}

int main(int count, char** words) try {
    Options options;
    if (const auto problem = options.read({words + 1, words + count}); !problem.empty()) {
        std::fprintf(stderr, "%s\n%s", problem.c_str(), Options::help().c_str());
        return 2;
    }
    const DataFolder data(options.data, options.headless ? DataFolder::Fresh : DataFolder::Usual);
    for (const auto& [name, value] : options.settings) Preferences::set(name, value);
    if (!options.headless) openWindow(options);
    if (!options.control.empty()) openTestChannel(options.control);

    startWorld(options);
    Loop::run(options.step ? Loop::Time::WaitsForCommands : Loop::Time::Flows, options.for_s);
    if (options.for_s > 0) std::printf("%016llx\n", static_cast<unsigned long long>(world.hash()));
    endWorld();
} catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 1;
}
