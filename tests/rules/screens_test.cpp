/*
 * Checks the game's XML against the code that loads it and against itself. The first test loads
 * each screen file on top of the start scene, runs one frame and turns loader reports and logged
 * faults into failures. The second collects the pad's keys from controls.xml and then looks up
 * what the help and lesson files say about the same buttons.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <map>
#include <pugixml.hpp>
#include <set>

#include "backend/server/backend.hpp"
#include "engine/core.hpp"
#include "engine/device/folders.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"

/// Unknown components, wrong fields and paths into nowhere in any screen of the game.
TEST(Assets, EveryScreenLoadsWithoutAComplaint) {
    // The process number gives test programs that run side by side a folder each.
    const std::string folder = std::filesystem::temp_directory_path() / text("quarrix-screens-", getpid());
    ASSERT_EQ(Folders::data(folder), "");
    world.clear();
    SceneFile::assetsFolder(ASSETS);
    Ui::start();
    SceneFile::load("scenes/start.xml", world.root());
    // Counted after the start scene, so only faults from the screens themselves make a difference.
    const int faults = faultsLogged();
    for (const auto& file : std::filesystem::directory_iterator(ASSETS "/screens")) {
        if (file.is_directory()) continue;   // parts of a scene of their own, which tests them
        const auto screen = SceneFile::load("screens/" + file.path().filename().string(), world.root());
        world.frame();
        for (const auto& report : SceneFile::reports()) ADD_FAILURE() << report;
        EXPECT_TRUE(screen) << file.path();
        destroy(screen);
    }
    EXPECT_EQ(faultsLogged(), faults);
    world.clear();
    backend.close();
    std::filesystem::remove_all(folder);
}

/// Help and lessons write the pad's keys a second time.
TEST(Assets, HelpAndLessonsNameTheKeysThatThePadAnswersTo) {
    // A failed ASSERT_TRUE leaves only this lambda; the test goes on with the next file.
    const auto each = [](const std::string& file, const char* path, const auto& look) {
        pugi::xml_document screen;
        ASSERT_TRUE(screen.load_file((ASSETS "/screens/" + file).c_str())) << file;
        for (const auto& found : screen.select_nodes(path)) look(found.node());
    };
    std::map<std::string, std::set<std::string>> keys;   // by the button's drawing and by its label
    each("controls.xml", "//use[@t='match-pad' and @key]", [&](const pugi::xml_node& button) {
        for (const char* name : {"icon", "label"})
            keys[button.attribute(name).value()].insert(button.attribute("key").value());
    });
    int compared = 0;
    const auto compare = [&](const std::string& file, const char* path, const char* name) {
        each(file, path, [&](const pugi::xml_node& said) {
            // The art, label or button name may stand on the cap itself or on the element around
            // it.
            const pugi::xml_node about = said.attribute(name) ? said : said.parent();
            const auto button = keys.find(about.attribute(name).value());
            if (button == keys.end()) return;
            ++compared;
            const std::string key = said.attribute("key").value();
            EXPECT_TRUE(button->second.contains(key))
                << file << " says " << key << " for " << button->first << ", controls.xml " << *button->second.begin();
        });
    };
    compare("help.xml", "//use[@t='control']/use[@t='cap' and @key]", "art");
    compare("help.xml", "//use[@t='piece']/use[@t='cap' and @key]", "label");
    compare("training.xml", "//use[@t='lesson' and @key]", "button");
    // Unknown buttons are passed over in silence, so without a minimum a renamed attribute would
    // leave nothing compared and the test green.
    EXPECT_GE(compared, 17);
}
