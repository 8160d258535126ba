/*
 * Builds the game from its options, runs its loop and takes it down again. The constructor chooses
 * the data folder and the backend, then opens the window, the test channel and the world, in that
 * order; a failure in these last three tears down what is there and is thrown on. Run hands
 * control to the loop and afterwards stores the window's size for the next start. Options decide
 * much of the way: a headless run has a fixed clock and seed, and a named scene or screen replaces
 * the usual start.
 */
#include "app/Program.hpp"

#include <algorithm>
#include <cstdio>
#include <random>

#include "backend/client/FirebaseManagement.hpp"
#include "backend/server/backend.hpp"
#include "config/Bahasa.hpp"
#include "config/BahasaManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/base/files.hpp"
#include "engine/control/control.hpp"
#include "engine/control/loop.hpp"
#include "engine/control/options.hpp"
#include "engine/core.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/input/input.hpp"
#include "engine/render/renderer.hpp"
#include "engine/scene/loader.hpp"
#include "engine/scene/workers.hpp"
#include "engine/sound/sound.hpp"
#include "engine/ui/ui.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/PitchReport.hpp"
#include "match/testing/ShortCuts.hpp"
#include "monetisation/AdvertPlayer.hpp"
#include "sidegame/LevelController.hpp"

constexpr int64_t kHeadlessStart_ms = 1767582000000;   // 10:00 in Jakarta on 5 January 2026
constexpr int kJakarta_min = 7 * 60;
constexpr const char* kNoDesktop =
    "The game needs a desktop, and there is none here. Log in to one and start it there.";

/// For what the game cannot start without: main tells the player.
static void require(const std::string& problem) { check(problem.empty(), problem); }

// ---- the window -----------------------------------------------------------------------------------------------------

constexpr const char *kWindowKey = "WINDOW", *kFull = " full", *kMaximised = " maximised";

/// Whoever drives the game by commands wants it as he says.
static bool remembersWindow(const Options& options) { return !options.sized && options.control.empty(); }

// Stored as one text that windowOf takes apart again, such as "1280x720 full".
static void rememberWindow() {
    const WindowSettings now = Renderer::settings();
    Preferences::set(
        kWindowKey, text(now.width, 'x', now.height, now.full ? kFull : "", now.maximised ? kMaximised : ""));
}

static WindowSettings windowOf(const Options& options) {
    WindowSettings settings{.width = options.width, .height = options.height};
    if (!remembersWindow(options)) return settings;
    const std::string before = Preferences::get(kWindowKey);
    int width = 0, height = 0;
    // Both numbers must be there and above 0, else the size from the options stands. The scan
    // stops after the height, so the words behind it are looked for separately.
    if (std::sscanf(before.c_str(), "%dx%d", &width, &height) == 2 && width > 0 && height > 0)
        settings.width = width, settings.height = height;
    settings.full = before.find(kFull) != before.npos;
    settings.maximised = before.find(kMaximised) != before.npos;
    settings.fits = true;
    return settings;
}

static void openWindow(const Options& options) {
    const auto problem = Renderer::open(windowOf(options));
    // The renderer's problem is recognised by how its text begins; any other one reaches the
    // player unchanged.
    require(problem.starts_with("there is no display") ? kNoDesktop : problem);
}

void Program::WriteSetting(std::string_view words) {
    // Split at the first blank only, so a value may hold blanks itself: "a b c" sets a to "b c".
    const auto blank = words.find(' ');
    check(blank != words.npos, "wanted a setting's key and its value");
    const auto& settings = FirebaseManagement::instance->mDatabaseRefSetting;
    check(settings && backend.isOpen(), "the backend is not open yet");
    backend.tools(true);
    backend.update({{*settings / std::string(words.substr(0, blank)), Value(std::string(words.substr(blank + 1)))}});
    backend.tools(false);
}

/// What is on the screen, in another language. Texts that code has composed stay as they are.
static void showIn(std::string_view code) {
    const auto found = std::ranges::find(Bahasa::codes, code);
    check(found != Bahasa::codes.end(), "there is no language \"", code, "\"");
    // The place in the list of codes also picks the dictionary file, so both lists must keep the
    // same order.
    Bahasa::selectedBahasa = int(found - Bahasa::codes.begin());
    BahasaManager_Script::instance->LoadDictionaryCustom(Bahasa::arrLangFile[size_t(Bahasa::selectedBahasa)]);
    Ui::language(*found);
}

static void openTestChannel(const std::string& place) {
    require(Control::open(place));
    // The channel opens before the world is loaded, so these functions look up the instance at
    // each call instead of holding on to it.
    Control::store(
        {[](const std::string& key) { return GlobalClass::instance->getData(key); },
         [](const std::string& key, const std::string& value) { GlobalClass::instance->saveData(key, value); }});
    Control::connection([](bool on) { backend.online(on); });
    Backend::addCommands();
    AdvertPlayer::AddCommands();
    Control::command("setting", "setting KEY VALUE", Program::WriteSetting);
    Control::command("language", "language de", showIn);
    Control::reportJson("pitch", PitchReport);
    AddShortCutCommands();
}

static void loadNamed(std::string_view kind, const std::string& name) {
    // The kind names the folder as well: "screen" and "shop" load "screens/shop.xml".
    const bool loaded = bool(SceneFile::load(text(kind, "s/", name, ".xml"), world.root()));
    check(loaded, "There is no ", kind, " \"", name, "\" in assets/", kind, "s.");
}

static void startWorld(const Options& options) {
    world.headless = options.headless;
    world.development = options.development;
    if (options.development) GlobalClass::MODE_APP = GlobalClass::MODE_DEVELOPMENT;
    // A fixed start makes the date and hour the same in each such run, whatever the computer's
    // clock says.
    if (options.headless || options.throwaway) Clock::startAt(kHeadlessStart_ms, kJakarta_min);
    else Clock::followSystem();
    if (options.package) BundleManager_Script::PAKET_ID = options.package;
    // A seed from the options wins; without one, headless runs get 1 and so repeat their chances,
    // while others differ from run to run.
    chance.restart(options.seed.value_or(options.headless ? 1 : std::random_device()()));
    SceneFile::assetsFolder(Folders::assets());
    if (!options.headless) Speakers::open(Folders::assets() + "/sound/openal.conf");
    Ui::start();
    // A headless run takes the size of its pages from the options, not from a window.
    if (options.headless) Ui::size({float(options.width), float(options.height)});
    if (!options.scene.empty()) {
        // A scene in the legacy folder is preferred to one of the same name outside it.
        const bool isOld = readFile(text(Folders::assets(), "/scenes/legacy/", options.scene, ".xml")).has_value();
        loadNamed("scene", (isOld ? "legacy/" : "") + options.scene);
    } else if (options.screen.empty()) {
        SceneFile::load("scenes/start.xml", world.root());
        if (options.development) loadNamed("scene", "workbench/all");
    } else {
        SceneFile::load("scenes/services.xml", world.root());
        // A page has no pitch, but asks the controller; and the store saves only once that has started.
        world.create("Controller").add<InGameState_Script>().setEnabled(false);
        // Set by hand before the page is loaded, since the controller stays disabled.
        InGameState_Script::initDone = true;
        loadNamed("screen", options.screen);
    }
}

// Serves both the destructor and a constructor that failed halfway, so parts may not have been
// opened yet. The channel goes first, because its commands reach into the world and the backend,
// which are closed after it.
static void endWorld() {
    Control::close();
    world.clear();
    finishWorkers();   // else one may still paint with fonts and tables that the end of the program takes away
    Speakers::close();
    backend.close();
    Preferences::finish();
    Renderer::close();
}

Program::Program(const Options& options)
    : options_(options),
      data_(options.data, options.headless || options.throwaway ? DataFolder::Fresh
                          : options.development                 ? DataFolder::Developers
                                                                : DataFolder::Usual) {
    Loop::endOnSignals();   // before SDL takes them for clicks
    // Set before the window opens, because its size and state are read from the preferences too.
    for (const auto& [name, value] : options.settings) Preferences::set(name, value);
    if (!options.backend.empty()) require(Backend::choose(options.backend));
    try {
        if (!options.headless || options.shots) openWindow(options);
        if (!options.control.empty()) openTestChannel(options.control);
        startWorld(options);
    } catch (...) {
        // The destructor does not run for an object whose constructor throws, so the clearing up
        // is done here.
        endWorld();
        throw;
    }
}

void Program::WaitForPlayer() {
    // The key of a shot that he was charging has just been let go: time goes on once it is taken.
    if (const auto* match = InGameState_Script::instance.get(); match && match->chargeHold.held())
        return postToFrame(WaitForPlayer);
    // Time already stands still, and a second press of the pause key might let it go on.
    if (Clock::scale == 0) return;
    auto* table = LevelController::instance.get();
    if (table && LevelController::scene == LevelController::SCENE_GAME) return table->Klik_Game_Setting_Open();
    // Down and then up, so that the key does not count as held afterwards.
    for (const bool down : {true, false}) Input::send(KeyEvent{"P", down});   // each kind of game has its pause there
}

void Program::Run() {
    // Without a GlobalClass there is nobody to ask, and the window may close at once.
    Input::beforeClose([] { return !GlobalClass::instance || GlobalClass::instance->MayClose(); });
    Input::whenLeft(WaitForPlayer);
    Loop::run(options_.step ? Loop::Time::WaitsForCommands : Loop::Time::Flows, options_.for_s);
    // Done here because the destructor closes the renderer. A size given in the options, or a game
    // driven by commands, leaves the player's own window as it was stored.
    if (Renderer::isOpen() && remembersWindow(options_)) rememberWindow();
}

// The members go after this body, so the data folder is still held while the preferences finish.
Program::~Program() { endWorld(); }
