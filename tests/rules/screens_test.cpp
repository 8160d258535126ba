#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "backend/server/backend.hpp"
#include "engine/core.hpp"
#include "engine/device/folders.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"

/// Unknown components, wrong fields and paths into nowhere in any screen of the game.
TEST(Assets, EveryScreenLoadsWithoutAComplaint) {
    const std::string folder = std::filesystem::temp_directory_path() / text("quarrix-screens-", getpid());
    ASSERT_EQ(Folders::data(folder), "");
    world.clear();
    SceneFile::assetsFolder(ASSETS);
    Ui::start();
    SceneFile::load("scenes/start.xml", world.root());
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
