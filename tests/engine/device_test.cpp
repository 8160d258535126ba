/*
 * Tries files, preferences, the lock on the player's folder, the log and the opening of links
 * against the real file system. Each Device test gets an emptied folder from PlayersFolder,
 * damages it or takes rights away, and then looks at both the answers and what is left on the
 * disk. Preferences, log, world, user and environment belong to the whole process, so a test that
 * changes them has to put them back.
 */
#include <gtest/gtest.h>

#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/base/files.hpp"
#include "engine/core.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/machine.hpp"
#include "engine/device/preferences.hpp"
#include "tests/engine/PlayersFolder.hpp"

namespace fs = std::filesystem;

namespace {
/// A player's folder of its own for each test.
struct Device : PlayersFolder {
    int entries() const { return int(std::distance(fs::directory_iterator(folder), fs::directory_iterator())); }
};
// Collects the log for as long as it lives, with no break between the lines, and gives the former
// receiver back even when an ASSERT ends the test. The receiver holds this object's address, so a
// Quiet must stay where it was made.
struct Quiet {
    std::string lines;
    std::function<void(std::string_view)> before = logTo([this](std::string_view line) { lines += line; });
    ~Quiet() { logTo(before); }
};
}   // namespace

TEST_F(Device, AFileIsReplacedWholeOrNotAtAll) {
    const std::string file = folder + "/saved";
    EXPECT_FALSE(readFile(file));
    // The length is given because a plain literal would end at the zero byte. The longer text
    // written first would show its tail if the file were merely overwritten.
    const std::string bytes("a\0b\n", 4);
    ASSERT_TRUE(writeFile(file, "something longer than that"));
    ASSERT_TRUE(writeFile(file, bytes));
    EXPECT_EQ(readFile(file), bytes);

    Quiet quiet;
    fs::create_directory(folder + "/taken");
    EXPECT_FALSE(writeFile(folder + "/taken", "x"));
    EXPECT_FALSE(writeFile(folder + "/nowhere/file", "x"));
    // A pipe could be replaced by renaming a new file over it, so the test also checks that it is
    // still a pipe.
    ASSERT_EQ(mkfifo((folder + "/pipe").c_str(), 0600), 0);
    EXPECT_FALSE(writeFile(folder + "/pipe", "x"));
    EXPECT_TRUE(fs::is_fifo(folder + "/pipe"));
    EXPECT_NE(quiet.lines.find("taken could not be written"), quiet.lines.npos);
    EXPECT_EQ(entries(), 4);   // "files", "saved", "taken" and "pipe": nothing half-written is left
}

TEST(Log, NobodysNameMovesItsReaderAbout) {
    Quiet quiet;
    logLine("one\ttwo\nthree \x1b[2Jfour\u009B31mfive \u202Esix\xff ä");
    // Tab, line break and the ä pass. The escape character, U+009B and the direction mark U+202E
    // each become one space, and the byte that is no UTF-8 becomes U+FFFD.
    EXPECT_EQ(quiet.lines, "one\ttwo\nthree  [2Jfour 31mfive  six\uFFFD ä");
}

TEST_F(Device, ALinkedFileStaysALink) {
    fs::create_directory(folder + "/elsewhere");
    ASSERT_TRUE(writeFile(folder + "/elsewhere/kept", "old"));
    fs::create_symlink("elsewhere/kept", folder + "/preferences");
    Preferences::reload();
    // Three rounds leave 3 in the file and 2 in the copy before it, which is what must come back
    // once the file is damaged.
    for (const int round : {1, 2, 3}) {
        Preferences::set("round", round);
        ASSERT_TRUE(Preferences::flush());
    }
    EXPECT_TRUE(fs::is_symlink(folder + "/preferences"));
    Preferences::reload();
    EXPECT_EQ(Preferences::getInt("round"), 3);
    ASSERT_TRUE(writeFile(folder + "/elsewhere/kept", "damaged"));
    Preferences::reload();
    EXPECT_EQ(Preferences::getInt("round"), 2) << "the last good one";
}

TEST_F(Device, AHugeFileInThePlayersFolderFillsNoMemory) {
    const std::string file = folder + "/preferences";
    ASSERT_TRUE(writeFile(file, ""));
    // The file claims 1 TiB but has no content, so on a file system with holes it takes hardly any
    // room. Reading has to be refused by size, before memory is asked for.
    fs::resize_file(file, uint64_t(1) << 40);
    Quiet quiet;
    EXPECT_FALSE(readFile(file));
    EXPECT_NE(quiet.lines.find("too large"), quiet.lines.npos);
    fs::resize_file(file, 0);
}

TEST_F(Device, ManyWritersOfOneFileLeaveOneWholeContent) {
    const std::string file = folder + "/saved";
    std::vector<std::thread> writers;
    for (char c = 'a'; c < 'i'; ++c)
        writers.emplace_back([&file, c] { EXPECT_TRUE(writeFile(file, std::string(9999, c))); });
    for (auto& writer : writers) writer.join();
    const auto content = readFile(file).value();
    // Eight threads write 9999 equal letters each. Whoever came last may win, but a mixture of two
    // writers differs from its own first letter somewhere.
    EXPECT_EQ(content, std::string(9999, content[0]));
    EXPECT_EQ(entries(), 2);
}

TEST_F(Device, NamesFromOutsideNeverLeadOutOfTheFolder) {
    for (const char* bad : {"", ".", "..", "../preferences", "/etc/passwd", "a/b", "a/"}) {
        EXPECT_FALSE(isFileName(bad)) << bad;
        EXPECT_FALSE(readFile(pathIn(folder, bad))) << bad;
    }
    // Calls that take C strings would see just "a" here, so the zero byte has to be refused by the
    // full length.
    EXPECT_FALSE(isFileName(std::string_view("a\0b", 3)));
    EXPECT_EQ(pathIn("/f", "profile_7..png"), "/f/profile_7..png");
}

TEST_F(Device, ThePlayersFolderBelongsToOneGameAtATime) {
    {
        const DataFolder first(folder, DataFolder::Usual);
        // The lock counts within one process too. It goes with the object, which is why the next
        // block can take the same folder again.
        EXPECT_THROW(DataFolder(folder, DataFolder::Usual), Fault);
    }
    std::string fresh;
    {
        const DataFolder again(folder, DataFolder::Usual);
        const DataFolder test("", DataFolder::Fresh);
        // A Fresh folder becomes the current one while it lives and is deleted with its content
        // afterwards; the usual folder must survive that.
        fresh = Folders::data();
        EXPECT_NE(fresh, folder);
        EXPECT_TRUE(writeFile(fresh + "/saved", "x"));
    }
    EXPECT_FALSE(fs::exists(fresh));
    EXPECT_TRUE(fs::exists(folder));
}

TEST_F(Device, ALockThatBelongsToSomebodyElseStillCounts) {
    constexpr uid_t kNobody = 65534;
    const std::string lock = folder + "/in-use";
    ASSERT_TRUE(writeFile(lock, ""));
    for (const char* part : {"", "/files"}) fs::permissions(folder + part, fs::perms::all);
    const bool isRoot = geteuid() == 0;   // whom no right stops
    for (const bool canBeRead : {false, true}) {
        fs::permissions(lock, canBeRead ? fs::perms(0444) : fs::perms::none);
        // Root may open anything, so the test becomes an ordinary user for a while. It has to be
        // root again before the skip below, or the clean-up would lack the rights.
        if (isRoot) ASSERT_EQ(seteuid(kNobody), 0);
        std::error_code ignored;
        const bool reachable = fs::exists(lock, ignored);
        if (reachable) {
            // Readable, the lock is held by a first DataFolder. Unreadable, nobody holds it, yet
            // failing to open it must count as taken.
            const auto first = canBeRead ? std::make_unique<DataFolder>(folder, DataFolder::Usual) : nullptr;
            EXPECT_THROW(DataFolder(folder, DataFolder::Usual), Fault);
        }
        if (isRoot) ASSERT_EQ(seteuid(0), 0);
        if (!reachable) GTEST_SKIP() << "the folder for temporary files is closed to others";
    }
}

TEST_F(Device, WhatAKillHasLeftIsSweptAwayAndNothingElse) {
    const std::pair<std::string, bool> stays[] = {
        {"/preferences.812-3.new", false},
        {"/files/a.png.7-12.new", false},
        {"/letter.new", true},
        {"/v1.2.new", true}};
    for (const auto& [name, _] : stays) ASSERT_TRUE(writeFile(folder + name, "x"));
    // Taking the folder sweeps it, "files" included. What goes has two numbers joined by a dash
    // before ".new"; a player's own "letter.new" or "v1.2.new" does not match.
    const DataFolder next(folder, DataFolder::Usual);
    for (const auto& [name, kept] : stays) EXPECT_EQ(fs::exists(folder + name), kept) << name;
}

TEST_F(Device, AFolderIsListedForTheFileDialog) {
    for (const char* name : {"/b.PNG", "/a.png", "/c.txt", "/.hidden.png"})
        ASSERT_TRUE(writeFile(folder + name, "12345"));
    fs::create_directory(folder + "/Zoo");
    const auto pictures = listFolder(folder, {".png", ".jpg"}).value();
    std::string names;
    for (const auto& entry : pictures) names += entry.name + (entry.folder ? "/ " : " ");
    // Folders come first, then files, each sorted without regard to case. The ending is compared
    // the same way, so b.PNG is a picture, and the hidden file is left out.
    EXPECT_EQ(names, "files/ Zoo/ a.png b.PNG ");
    EXPECT_EQ(pictures.back().size, 5u);
    EXPECT_FALSE(listFolder(folder + "/nowhere"));
}

TEST_F(Device, PreferencesOutliveTheGame) {
    Preferences::set("AUDIO_VOLUME_MENU", 0.35f);
    Preferences::set("count", -7);
    // Tabs and line breaks separate entries in the file, so they must be escaped there, and so
    // must the backslash: this name ends in a backslash and an n, not in a line break.
    Preferences::set("odd\tname\\n", "two\nlines\\");
    Preferences::set("empty", "");
    Preferences::set("gone", "x");
    Preferences::remove("gone");
    Preferences::reload();
    EXPECT_EQ(Preferences::getFloat("AUDIO_VOLUME_MENU"), 0.35f);
    EXPECT_EQ(Preferences::getInt("count"), -7);
    EXPECT_EQ(Preferences::get("odd\tname\\n"), "two\nlines\\");
    EXPECT_TRUE(Preferences::has("empty"));
    EXPECT_FALSE(Preferences::has("gone"));
    EXPECT_EQ(Preferences::get("gone", "default"), "default");
    EXPECT_EQ(Preferences::getInt("odd\tname\\n", 3), 3);
    Preferences::clear();
    Preferences::reload();
    EXPECT_FALSE(Preferences::has("count"));
}

TEST_F(Device, PreferencesAreWrittenBehindTheGameNewestLast) {
    world.headless = false;
    for (int i = 0; i <= 200; ++i) {
        Preferences::set("step", i);
        Preferences::save();
    }
    // Waits for the writer. The file is read right after, so an older step arriving late, or
    // finish returning early, would show.
    Preferences::finish();
    world.headless = true;
    EXPECT_TRUE(readFile(folder + "/preferences")->ends_with("\nstep\t200\n"));
}

TEST_F(Device, DamagedPreferencesGiveWayToTheLastGoodOnes) {
    Preferences::set("coins", 100);
    ASSERT_TRUE(Preferences::flush());
    Preferences::set("coins", 200);
    ASSERT_TRUE(Preferences::flush());
    // Opened for reading and writing, the file keeps its other bytes, and the temporary stream
    // closes before the reload.
    std::fstream(folder + "/preferences", std::ios::in | std::ios::out).seekp(45).put('#');   // one wrong byte
    Quiet quiet;
    Preferences::reload();
    EXPECT_EQ(Preferences::getInt("coins"), 100);
    EXPECT_TRUE(Preferences::wereDamaged());
    EXPECT_TRUE(readFile(folder + "/preferences.damaged"));
    Preferences::reload();
    EXPECT_EQ(Preferences::getInt("coins"), 100);
    // The first reload must also repair the file, or the damage would be reported at each start.
    EXPECT_FALSE(Preferences::wereDamaged());
}

TEST_F(Device, OnAFullDiskThePreferencesBeforeStayAndTheNewOnesWait) {
    Preferences::set("name", "old");
    ASSERT_TRUE(Preferences::flush());
    const auto before = readFile(folder + "/preferences");
    Preferences::set("name", std::string(5000, 'x'));
    Quiet quiet;
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    const rlimit full{1000, usual.rlim_max};
    // Going over the file size limit raises SIGXFSZ, which ends the process by default. Ignored,
    // it lets the write fail with an error, much as on a full disk. The hard limit stays, so the
    // soft one can be raised again.
    std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &full);
    EXPECT_FALSE(Preferences::flush());
    setrlimit(RLIMIT_FSIZE, &usual);
    EXPECT_EQ(readFile(folder + "/preferences"), before);
    // The failed flush must keep the change waiting: nothing is set again before this one.
    ASSERT_TRUE(Preferences::flush());
    Preferences::reload();
    EXPECT_EQ(Preferences::get("name").size(), 5000u);
}

TEST_F(Device, PreferencesThatCannotBeReadAreNotOverwritten) {
    fs::create_directory(folder + "/preferences");   // as good as a file without the right to read it
    Quiet quiet;
    Preferences::set("a", "b");
    Preferences::save();
    EXPECT_TRUE(fs::is_directory(folder + "/preferences"));
    EXPECT_NE(quiet.lines.find("cannot be read"), quiet.lines.npos);
}

TEST_F(Device, OnlyLinksToPagesAreOpenedAndNoShellSeesThem) {
    const std::string opener = folder + "/xdg-open", seen = folder + "/seen";
    // Stands in for the system's opener and notes its arguments. The final mv makes "seen" appear
    // whole, so the loop below cannot read half a link.
    ASSERT_TRUE(writeFile(opener, "#!/bin/sh\ncd \"${0%/*}\" && printf %s \"$*\" > seen.new && mv seen.new seen\n"));
    fs::permissions(opener, fs::perms::owner_all);
    const std::string path = getenv("PATH");
    setenv("PATH", (folder + ":" + path).c_str(), 1);
    Quiet quiet;
    for (const char* bad : {"", "file:///etc/passwd", "javascript:1", "-x", "http://a b", "https://a\n"})
        EXPECT_FALSE(Machine::openLink(bad)) << bad;
    // A shell would run $(id) and split at & and ; so the link must reach the program as one
    // untouched argument.
    const std::string link = "https://example.org/?a=$(id)&b=;c'\"";
    EXPECT_TRUE(Machine::openLink(link));
    // The opener runs on its own after openLink has returned, so the test waits for it, at most
    // about 60 seconds.
    for (int i = 0; i < 6000 && !fs::exists(seen); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
    setenv("PATH", path.c_str(), 1);
    EXPECT_EQ(readFile(seen), link);
}
