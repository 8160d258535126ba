#pragma once
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/base/log.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"

/// Tests of a new player: each has an empty folder for his saved games, which is gone afterwards.
struct PlayersFolder : testing::Test {
    PlayersFolder() {
        std::filesystem::remove_all(folder);
        EXPECT_EQ(Folders::data(folder), "");
        Preferences::reload();
    }
    ~PlayersFolder() override { std::filesystem::remove_all(folder); }

    static std::string folderOf(pid_t process) {
        return std::filesystem::temp_directory_path() / text("quarrix-test-", process);
    }
    const std::string folder = folderOf(getpid());
};
