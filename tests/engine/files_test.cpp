/*
 * Checks that files and preferences survive full disks, damage and odd text. Device points the
 * engine at an emptied folder before each test, and SmallDisk makes writes fail on purpose by
 * lowering the file size limit of the process. Preferences are shared by the whole process, so
 * reload() plays the part of a new run and takes them from the folder again.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "engine/device/files.hpp"
#include "engine/device/preferences.hpp"

namespace {
/// A data folder of its own for each test.
struct Device : testing::Test {
    std::string folder = testing::TempDir() + "device-" + std::to_string(getpid()) + "/";
    std::string saved = folder + "preferences";
    void SetUp() override {
        // The process number is the same for all tests of one run, so leftovers go first. The
        // folder is set before reload(), which reads from it.
        std::filesystem::remove_all(folder);
        dataFolder(folder);
        Preferences::reload();
    }
    void TearDown() override { std::filesystem::remove_all(folder); }
};

/// As on a full disk: no file may grow beyond `bytes` while this lives.
struct SmallDisk {
    rlimit before{};
    explicit SmallDisk(rlim_t bytes) {
        getrlimit(RLIMIT_FSIZE, &before);
        // Without this the signal for a file grown too large would end the process; ignored, the
        // write fails with an error instead. It stays ignored afterwards.
        std::signal(SIGXFSZ, SIG_IGN);
        // The hard limit is kept, as a process without privileges could not raise it again in the
        // destructor.
        const rlimit small{bytes, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &small);
    }
    ~SmallDisk() { setrlimit(RLIMIT_FSIZE, &before); }
};
}   // namespace

TEST_F(Device, AFileThatCannotBeWrittenWholeLeavesTheOldOne) {
    const std::string path = folder + "record.txt";
    ASSERT_EQ(writeFile(path, "old"), "");
    struct stat about {};
    stat(path.c_str(), &about);
    EXPECT_EQ(about.st_mode & 0777, 0600u);
    {
        SmallDisk disk(1000);
        EXPECT_NE(writeFile(path, std::string(5000, 'x')), "");
    }
    EXPECT_EQ(readFile(path), "old");
    // The one entry allowed is record.txt itself.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 1) << "a half written file stayed";
    EXPECT_EQ(readFile(folder + "missing"), std::nullopt);
}

TEST_F(Device, NamesFromOutsideStayInTheirFolder) {
    for (const char* good : {"PP.jpg", "cache_a b.png", "näme"}) EXPECT_TRUE(isFileName(good)) << good;
    for (const char* bad : {"", ".", "..", ".hidden", "a/b", "../a", "a\\b", "a\nb"}) EXPECT_FALSE(isFileName(bad)) << bad;
}

TEST_F(Device, PreferencesKeepAnyTextAcrossRuns) {
    // A backslash followed by n must not come back as a line break, and the equals sign and line
    // break in the key must not split the entry.
    const std::string odd = "a=b\\n\n\\ \xD8\xB9 end\n";
    Preferences::set("odd=na\nme\\", odd);
    Preferences::set("volume", 0.2f);
    Preferences::set("language", -7);
    Preferences::set("gone", "x");
    Preferences::remove("gone");
    ASSERT_EQ(Preferences::flush(), "");
    EXPECT_FALSE(Preferences::changed());
    Preferences::reload();
    EXPECT_EQ(Preferences::getText("odd=na\nme\\"), odd);
    EXPECT_EQ(Preferences::getFloat("volume"), 0.2f);
    EXPECT_EQ(Preferences::getInt("language"), -7);
    // A text that is no number gives the default.
    EXPECT_EQ(Preferences::getInt("odd=na\nme\\", 3), 3);
    EXPECT_FALSE(Preferences::has("gone"));
    EXPECT_FALSE(Preferences::wasDamaged());
}

TEST_F(Device, DamagedPreferencesFallBackToTheLastGoodOnes) {
    Preferences::set("coins", 100);
    ASSERT_EQ(Preferences::flush(), "");
    // The second flush leaves the 100 behind as a reserve, so the damage below costs the 200
    // alone.
    Preferences::set("coins", 200);
    ASSERT_EQ(Preferences::flush(), "");
    // Opened for reading and writing so that nothing is truncated. The temporary closes at the end
    // of the statement, which puts the byte into the file before reload().
    std::fstream(saved, std::ios::in | std::ios::out).seekp(50).put('#');   // one wrong byte
    Preferences::reload();
    EXPECT_EQ(Preferences::getInt("coins"), 100);
    EXPECT_TRUE(Preferences::wasDamaged());
    EXPECT_TRUE(readFile(saved + ".damaged"));
    ASSERT_EQ(Preferences::flush(), "");
    Preferences::reload();
    EXPECT_EQ(Preferences::getInt("coins"), 100);
    EXPECT_FALSE(Preferences::wasDamaged()) << "told once";
}

TEST_F(Device, AFailedFlushIsTriedAgain) {
    Preferences::set("name", "old");
    ASSERT_EQ(Preferences::flush(), "");
    Preferences::set("name", std::string(5000, 'x'));
    {
        SmallDisk disk(1000);
        EXPECT_NE(Preferences::flush(), "");
    }
    EXPECT_TRUE(Preferences::changed());
    // No set() comes in between: the change still pending from the failed flush is what gets
    // written.
    ASSERT_EQ(Preferences::flush(), "");
    Preferences::reload();
    EXPECT_EQ(Preferences::getText("name").size(), 5000u);
}
