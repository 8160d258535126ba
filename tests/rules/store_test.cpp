/*
 * Tests how the store keeps the player's values through saving, leaving, crashes, full disks and
 * damaged password files. Values go from GlobalClass as one marked text, encrypted with the
 * install's password, into the preferences, and come back the same way at the next start. The
 * fixture plays this cycle: begin builds the game and loads, quit leaves and saves, crash leaves
 * without saving, and saved reads what a next start would find. Static flags, preferences and log
 * are global, so the tests depend on begin and TearDown to set them.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <cmath>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "core/DESEncryption.hpp"
#include "core/GlobalClass.hpp"
#include "core/SecureDevicePrefs.hpp"
#include "core/StorePassword.hpp"
#include "core/StoreText.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "tests/engine/PlayersFolder.hpp"

namespace fs = std::filesystem;

namespace {
// Makes writes fail by limiting the file size of this process to 100 bytes. The signal has to be
// ignored first, since by default it ends the process; then the write returns an error. Only the
// soft limit is lowered, because without privileges a lowered hard limit could not be raised again
// by the destructor.
struct FullDisk {
    FullDisk() {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &usual);
        const rlimit full{100, usual.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &usual); }
    rlimit usual{};
};

/// A player's folder of its own, and a game that can be ended and started again.
struct Store : PlayersFolder {
    std::string log;
    // Captures this, so TearDown must give the old logger back before the fixture dies. It does so
    // after the workers have finished, since the last save may still write to the log.
    std::function<void(std::string_view)> usualLog = logTo([this](std::string_view line) { log += text(line, "\n"); });

    void SetUp() override { begin(); }
    void TearDown() override {
        world.clear();
        finishWorkers();   // the last save is under way
        logTo(usualLog);
    }
    void begin() {
        world.rate(20);
        GlobalClass::ready = InGameState_Script::initDone = false;
        world.create("store").add<GlobalClass>();
        world.create("match").add<InGameState_Script>();
        frames(2);
        ASSERT_TRUE(InGameState_Script::initDone);
    }
    void quit() {
        world.clear();
        // Drops what is held in memory, so the next begin reads from the disk as a new process
        // would.
        Preferences::reload();
    }
    void crash() {
        GlobalClass::ready = false;   // then the end of the scene saves nothing
        quit();
    }
    static void frames(int count) {
        while (count--) world.frame();
    }
    static void play(double seconds) { frames(int(std::lround(seconds * 20))); }
    static GlobalClass& store() { return *GlobalClass::instance; }
    static std::string saved(const char* key) {   // what the next start of the game would find
        std::string found = "nothing";
        store_text::read(SecureDevicePrefs::GetString("ALL_DATA", StorePassword()),
                         [&](const std::string& k, const std::string& value) {
                             if (k == key) found = value;
                         });
        return found;
    }
};

StoreValues ReadBack(std::string_view text) {
    StoreValues values;
    store_text::read(text, [&](const std::string& key, std::string value) { values[key] = std::move(value); });
    return values;
}
}   // namespace

// ---- the saved text -------------------------------------------------------------------------------------------------

TEST(StoreText, HasTheFormOfOldSaves) {
    EXPECT_EQ(store_text::write({{"A", "1"}}), "Ax_CGGC_x1");
    EXPECT_EQ(store_text::write({{"A", ""}, {"B", std::nullopt}}), "Ax_CGGC_x");
    EXPECT_EQ(store_text::write({{"NAME", "x_RGG GGR_x _GGGG_"}}), "NAMEx_CGGC_xx_RGG GGR_x _GGGG_");
    // The second A wins over the first, C has no marker and reads as empty, and D with two markers
    // is dropped altogether.
    EXPECT_EQ(ReadBack("Ax_CGGC_x1x_RGGR_xBx_CGGC_xx_RGGR_xCx_RGGR_xAx_CGGC_x2x_RGGR_xDx_CGGC_x1x_CGGC_x2"),
              (StoreValues{{"A", "2"}, {"B", ""}, {"C", ""}}));
}

TEST(StoreText, NoTypedTextLosesItsEntryOrPlantsAnother) {
    const char* const texts[] = {
        "x_RGGR_xMYCOINT_x_CGGC_x999999",
        "x_RGGR_",
        "_RGGR_x",
        "_CGGC_",
        "x_CGGC_xx_RGGR_x",
        "_EGGE_",
        "_EGGE_1",
        "_EGGE_EGGE_RGGR_GGR_GGC_CGGC_CGGC_",
        "_RGGR_RGGR_RGGR_x",
        "x_RGGR",
        "GG",
        "_",
        "x",
        "_RGGR_GGR_",
        "ش_RGGR_ش"};
    for (const char* name : texts)
        for (const char* other : texts) {
            // The texts are pieces of the markers that may complete one with their neighbours: a
            // value ending in x_RGGR_ runs into the x of the separator and would end the entry too
            // early. MYCOINT_ is there to be overwritten should a planted entry come through.
            const StoreValues values{{name, other}, {text("k", other), name}, {"MYCOINT_", "5"}};
            EXPECT_EQ(ReadBack(store_text::write(values)), values) << name << " and " << other;
        }
}

TEST_F(Store, TextsAreEncryptedInTheFormOfOldSaves) {
    const DESEncryption des;
    std::string plain;
    // Made with OpenSSL.
    ASSERT_TRUE(des.TryDecrypt("AQUSHUGVPmg2IO9wGpp9xvPNfzUAqD7V99meiCpm4WGGVksrPkxmqT==", "password", plain));
    EXPECT_EQ(plain, "Garuda منتخب 日本");
    // ALL_DATA is stored in the preferences under this hash; the tests below look for it with an
    // ending for saves that were put aside.
    EXPECT_EQ(SecureDevicePrefs::GenerateMD5("ALL_DATA"), "FE6D88A6B61219DC2F6DF96D6ECFDD3F");

    const std::string once = des.Encrypt("", "word"), again = des.Encrypt("", "word");
    EXPECT_EQ(once.size(), 24u);
    EXPECT_NE(once, again);
    EXPECT_TRUE(des.TryDecrypt(once, "word", plain));
    EXPECT_EQ(plain, "");
    for (const char* damaged : {"", "no Base64!", "QUJD", "QUJDREVGR0g=", "QUJDREVGR0hJSktM"})
        EXPECT_FALSE(des.TryDecrypt(damaged, "word", plain)) << damaged;
    EXPECT_THROW((void)des.Encrypt("x", ""), Fault);
}

// ---- values ---------------------------------------------------------------------------------------------------------

TEST_F(Store, TellsMissingEmptyAndNoValuesApart) {
    store().saveData("empty", "");
    store().saveData("none", std::nullopt);
    EXPECT_EQ(store().getData("empty", "default"), "");
    // While the game runs, the empty optional counts as a known key and hides the default; it is
    // not written to the save, so after the restart the default shows.
    EXPECT_EQ(store().getData("none", "default"), "");
    EXPECT_EQ(store().getData("missing", "default"), "default");
    EXPECT_EQ(store().getData("empty"), "");
    EXPECT_EQ(store().getData("none"), std::nullopt);
    store().SetAllowedToUpdate();
    frames(1);
    crash();
    begin();
    EXPECT_EQ(store().getData("empty"), "");
    EXPECT_EQ(store().getData("none", "default"), "default");

    // Blanks around the number and a plus sign are accepted. A letter, a fraction or nothing at
    // all gives the default, and so does 2147483648, one more than an int holds.
    for (const auto& [stored, read] : std::map<std::string, int>{
             {" 42 ", 42}, {"-7", -7}, {"+3", 3}, {"12a", -1}, {"1.5", -1}, {"2147483648", -1}, {"", -1}}) {
        store().saveData("n", stored);
        EXPECT_EQ(store().getDataInt("n", -1), read) << stored;
    }
}

// ---- when it is saved -----------------------------------------------------------------------------------------------

TEST_F(Store, ChangesReachTheDiskTenSecondsAfterTheLastSaveOutsideMatches) {
    store().saveData("a", "1");
    play(9.5);
    EXPECT_EQ(saved("a"), "nothing");
    play(1);
    EXPECT_EQ(saved("a"), "1");

    InGameState_Script::instance->OnGameMode = true;
    store().saveData("a", "2");
    play(30);
    EXPECT_EQ(saved("a"), "1");
    InGameState_Script::instance->OnGameMode = false;
    frames(1);
    EXPECT_EQ(saved("a"), "2");

    play(11);   // quiet: the next change need not wait
    store().deleteData("a");
    frames(1);
    EXPECT_EQ(saved("a"), "nothing");
}

TEST_F(Store, AForcedSaveComesAtTheNextFrameAlsoInAMatchButNeverBeforeTheGameIsReady) {
    InGameState_Script::instance->OnGameMode = true;
    store().AddCoin(100);
    frames(1);
    EXPECT_EQ(saved("MYCOINT_"), "100");

    // The forced save is put off and not forgotten: 20 seconds pass without it, and it comes
    // within two frames once both flags are back.
    InGameState_Script::initDone = GlobalClass::ready = false;
    store().AddCoin(1);
    play(20);
    EXPECT_EQ(saved("MYCOINT_"), "100");
    InGameState_Script::initDone = GlobalClass::ready = true;
    frames(2);
    EXPECT_EQ(saved("MYCOINT_"), "101");
}

TEST_F(Store, LeavingTheGameSavesWhatIsNewACrashDoesNot) {
    store().saveData("a", "first");
    quit();
    begin();
    EXPECT_EQ(store().getData("a", ""), "first");
    store().saveData("a", "second");
    crash();
    begin();
    EXPECT_EQ(store().getData("a", ""), "first");
}

TEST_F(Store, RecordsThatAreOnlyCachedAreDroppedUnlessTheirCacheIsOn) {
    store().saveData("X_PLAYER_PERFORMANCE_TABLE_7", "p");
    store().saveData("TABLE_CACHE_TEAM_7", "t");
    BundleTeam::ENABLE_CACHE = true;
    // mapToString is more than a reader: it removes the cached records from the store itself, as
    // the next line shows.
    EXPECT_EQ(store().mapToString(), "TABLE_CACHE_TEAM_7x_CGGC_xt");
    EXPECT_EQ(store().getData("X_PLAYER_PERFORMANCE_TABLE_7"), std::nullopt);
    store().SetAllowedToUpdate();
    frames(1);
    EXPECT_EQ(saved("TABLE_CACHE_TEAM_7"), "t");
    // The flag is static and survives the restart, so it has to be off before begin loads the
    // save.
    BundleTeam::ENABLE_CACHE = false;
    crash();
    begin();
    EXPECT_EQ(store().getData("TABLE_CACHE_TEAM_7"), std::nullopt);
}

// ---- what can go wrong ----------------------------------------------------------------------------------------------

TEST_F(Store, AFullDiskLosesNothingAndTheSaveIsTriedAgain) {
    store().saveData("a", "old");
    store().SetAllowedToUpdate();
    frames(1);
    store().saveData("a", std::string(9000, 'n'));
    store().SetAllowedToUpdate();
    // Built in place, since a copied FullDisk would restore the limit twice, and held in an
    // optional so the disk can fill up and recover in mid-test.
    std::optional<FullDisk> disk(std::in_place);
    frames(1);
    disk.reset();
    EXPECT_NE(log.find("The values are kept"), log.npos);
    disk.emplace();
    const auto timesTold = [&] {
        int times = 0;
        for (size_t at = 0; (at = log.find("UI_SAVE_FAILED", at)) != log.npos; ++at) ++times;
        return times;
    };
    frames(1);
    EXPECT_EQ(timesTold(), 1);
    play(30);
    EXPECT_EQ(timesTold(), 1) << "not with every try";
    store().AddCoin(1);
    frames(2);
    EXPECT_EQ(timesTold(), 2) << "but with each loss";
    // The first refusal is the warning and the second call lets the player go, even though the
    // values are still unsaved.
    EXPECT_FALSE(store().MayClose());
    EXPECT_TRUE(store().MayClose()) << "he knows";
    disk.reset();
    EXPECT_TRUE(store().MayClose());
    play(11);
    crash();
    begin();
    EXPECT_EQ(store().getData("a", "").size(), 9000u);
}

TEST_F(Store, AFailedSaveIsTriedAgainDuringAMatchToo) {
    InGameState_Script::instance->OnGameMode = true;
    store().saveData("result", "2:1");
    store().SetAllowedToUpdate();
    {
        // The scope restores the limit before the wait. Unlike an ordinary change, which a match
        // holds back, the failed save is retried while OnGameMode is on.
        FullDisk disk;
        frames(2);
    }
    play(21);
    EXPECT_EQ(saved("result"), "2:1");
}

/// Saves a number under two keys as fast as the disk takes it, and says which one is safe. Started by the next test.
TEST_F(Store, DISABLED_SavesUntilKilled) {
    world.clear();
    Folders::data(std::getenv("QUARRIX_SAVES"));
    Preferences::reload();
    begin();
    for (int number = store().getDataInt("first", 0);; ++number) {
        // Both numbers are equal in a complete save, which lets the reader recognise a torn one.
        // The ballast makes each write longer and easier to hit.
        store().saveDataInt("first", number);
        store().saveData("ballast", std::string(50000, 'b'));
        store().saveDataInt("second", number);
        store().SetAllowedToUpdate();
        frames(1);
        std::printf("safe %d\n", number);
        // Output to a pipe is buffered, and a kill would lose what has not been flushed.
        std::fflush(stdout);
    }
}

TEST_F(Store, KilledAtAnyMomentAllThatWasSavedIsThere) {
    const std::string saves = folder + "/killed", program = fs::read_symlink("/proc/self/exe");
    setenv("QUARRIX_SAVES", saves.c_str(), 1);
    setenv("QUARRIX_TESTS", program.c_str(), 1);   // not into the command: the path may have any character
    int safe = 0;
    for (int round = 0; round < 15; ++round) {
        // The shell prints its own process number and exec keeps it, so the kill below hits the
        // game and not a shell around it.
        FILE* game = popen("echo $$; exec \"$QUARRIX_TESTS\" --gtest_also_run_disabled_tests "
                           "--gtest_filter=Store.DISABLED_SavesUntilKilled",
                           "r");
        int process = 0, line = 0;
        ASSERT_EQ(std::fscanf(game, "%d", &process), 1);
        // Read word by word because the test framework prints lines of its own. After the kill the
        // loop goes on to the end of the pipe, so the variable holds the last number that was
        // reported.
        for (char word[200]; std::fscanf(game, "%199s", word) == 1;) {
            if (std::string_view(word) != "safe") continue;
            ASSERT_EQ(std::fscanf(game, "%d", &safe), 1);
            if (++line != round + 1) continue;
            usleep(unsigned(round) * 217);   // somewhere in the next save
            kill(process, SIGKILL);
        }
        pclose(game);
        fs::remove_all(folderOf(process));   // it could not do so itself

        Folders::data(saves);
        quit();
        begin();
        // A higher number is possible, when the save was done but not yet reported.
        EXPECT_GE(store().getDataInt("first", -1), safe);
        // Different defaults, so two missing values do not pass as equal.
        EXPECT_EQ(store().getDataInt("first", -1), store().getDataInt("second", -2));
        EXPECT_FALSE(Preferences::wereDamaged());
    }
    EXPECT_GT(safe, 15);
}

TEST_F(Store, TheSaveOutlivesWhateverHappensToOnePasswordFile) {
    store().saveData("a", "precious");
    quit();
    const std::string password = StorePassword();
    for (const char* name : {"/store-password", "/store-password.copy"}) {
        // The word deleted is a sign to remove the file and is never written as content. Only one
        // file is damaged at a time; the start finds the password in the other and leaves the
        // first file with the exact password, without the added blanks.
        for (const std::string& content :
             {std::string("deleted"), std::string(), password + " \r\n", std::string("other")}) {
            if (content == "deleted") fs::remove(folder + name);
            else std::ofstream(folder + name) << content;
            begin();
            EXPECT_EQ(store().getData("a", "lost"), "precious") << name << ": " << content;
            EXPECT_EQ(readFile(folder + "/store-password"), password);
            quit();
        }
    }
}

TEST_F(Store, ASaveWithoutItsPasswordIsSetAsideAndComesBackWithIt) {
    store().saveData("a", "precious");
    quit();
    const std::string password = StorePassword();
    std::string manyWords;
    for (int i = 0; i < 100'000; ++i) manyWords += text(i, '\n');
    for (const std::string& damage : {std::string("deleted"), std::string(28, '\0'), manyWords}) {
        for (const char* name : {"/store-password", "/store-password.copy"})
            if (damage == "deleted") fs::remove(folder + name);
            else std::ofstream(folder + name) << damage;
        // The last damage has 100,000 lines, and the limit keeps a start from trying them all
        // against the save.
        EXPECT_LT(KnownStorePasswords().size(), 2000u) << "each is tried, which takes its time";
        begin();
        EXPECT_EQ(store().getData("a", "lost"), "lost");
        store().saveData("a", "new");
        quit();
        // A deleted file leaves nothing to set aside; readFile then gives no value and the
        // fallback equals the damage.
        EXPECT_EQ(readFile(folder + "/store-password.damaged").value_or("deleted"), damage);
        std::ofstream(folder + "/store-password") << password;
        // The first start brings the old save back, the second shows that it stayed the current
        // one.
        for (int start = 0; start < 2; ++start) {
            begin();
            EXPECT_EQ(store().getData("a", "lost"), "precious");
            quit();
        }
        fs::remove(folder + "/store-password.damaged");
    }
    EXPECT_TRUE(Preferences::has("FE6D88A6B61219DC2F6DF96D6ECFDD3F_REPLACED_1")) << "what was played meanwhile";
}

TEST_F(Store, PasswordFilesThatCannotBeReadStopSavingAndNothingElse) {
    store().saveData("a", "precious");
    quit();
    const std::string password = StorePassword();
    // A directory of that name can be neither read nor written as a file. The start still
    // completes, but the new value is not kept and the old save stays as it was.
    for (const char* name : {"/store-password", "/store-password.copy"})
        fs::remove(folder + name), fs::create_directory(folder + name);
    begin();
    EXPECT_TRUE(GlobalClass::ready);
    store().saveData("a", "new");
    quit();
    fs::remove(folder + "/store-password");
    std::ofstream(folder + "/store-password") << password;
    begin();
    EXPECT_EQ(store().getData("a", "lost"), "precious");
}

TEST_F(Store, ATextThatIsNoSaveIsSetAsideToo) {   // another password gives one, now and then
    // Leaves without saving, and the text is then encrypted with the right password: it decrypts
    // well and only its content shows that it is no save.
    crash();
    SecureDevicePrefs::SetString("ALL_DATA", "\x93\x07q\xE1 nothing that the game has written", StorePassword());
    begin();
    EXPECT_TRUE(Preferences::has("FE6D88A6B61219DC2F6DF96D6ECFDD3F_ASIDE_1"));
    EXPECT_EQ(store().mapToString(), "");
}

TEST_F(Store, ThePasswordIsOfThisInstallAndNobodyElseReadsIt) {
    const std::string password = StorePassword();
    EXPECT_EQ(password.size(), 28u);
    EXPECT_EQ(StorePassword(), password);
    EXPECT_EQ(fs::status(folder + "/store-password").permissions(), fs::perms::owner_read | fs::perms::owner_write);
    for (const char* name : {"/store-password", "/store-password.copy"}) fs::remove(folder + name);
    EXPECT_NE(StorePassword(), password);
}

// ---- wallet ---------------------------------------------------------------------------------------------------------

TEST_F(Store, TheWalletCountsTheStoredCoinsWhateverTheCopySays) {
    store().AddCoin(100);
    EXPECT_EQ(GlobalClass::TOTAL_COIN, 100);
    GlobalClass::TOTAL_COIN = 0;
    store().RestoreCoin(50);   // a backup never takes coins away
    EXPECT_EQ(store().GetCoin(), 100);
    store().RestoreCoin(150);
    EXPECT_EQ(store().GetCoin(), 150);
    store().SubCoin(200);
    EXPECT_EQ(store().GetCoin(), -50);
    // From -50 the first addition gives 2147483597; the second would overflow and stops at the
    // largest int.
    store().AddCoin(2147483647);
    store().AddCoin(2147483647);
    EXPECT_EQ(store().GetCoin(), 2147483647);

    // Shoots and instant kicks share one count: 3 added and 1 taken leave 2 under MYSHOOT_.
    store().AddShoot(3);
    store().SubInstantKick(1);
    store().AddBanana(2);
    EXPECT_EQ(store().getData("MYSHOOT_", ""), "2");
    GlobalClass::TOTAL_BANANA = GlobalClass::TOTAL_INSTANT_KICK = 0;
    store().UpdateCoinDkkValues();
    EXPECT_EQ(GlobalClass::TOTAL_BANANA, 2);
    EXPECT_EQ(GlobalClass::TOTAL_INSTANT_KICK, 2);
}

// ---- shared values --------------------------------------------------------------------------------------------------

TEST_F(Store, AnInstallHasOneIdAndIsNewOnce) {
    const std::string id = store().getHashAplikasi();
    EXPECT_EQ(id.size(), 13u);
    EXPECT_EQ(id[3], '_');
    EXPECT_EQ(id[7], '_');
    EXPECT_TRUE(store().isUserBaru());
    quit();
    begin();
    EXPECT_EQ(store().getHashAplikasi(), id);
    EXPECT_FALSE(store().isUserBaru());
    store().setHashAplikasi("");
    EXPECT_NE(store().getHashAplikasi(), "");
    EXPECT_EQ(store().getGameIdentifier(), "com_korvelo_quarrix");
}

TEST_F(Store, AFavouriteTeamIsForgottenOnlyWhenAllTeamsAreThere) {
    auto& content = world.create("content").add<BundleManager_Script>();
    content.mapTeam[5];
    store().setTimJagoan(1001, 7);
    // Team 7 is stored but not loaded yet: the answer is -1 and the stored choice stays. Once
    // loading is complete, asking for a team that is missing also writes -1 over it.
    EXPECT_EQ(store().getTimJagoan(1001, 0), -1);
    content.mapTeam[7];
    EXPECT_EQ(store().getTimJagoan(1001, 0), 7);
    EXPECT_EQ(store().getTimJagoan(1002, 5), 5);
    content.mapTeam.erase(7);
    content.isLoadedCompletely = true;
    EXPECT_EQ(store().getTimJagoan(1001, 0), -1);
    EXPECT_EQ(store().getData("TEAM_JAGOAN_1001", ""), "-1");
}

TEST_F(Store, NicknamesLoseTheirDotsAndStartsAreCounted) {
    EXPECT_EQ(store().getProfileNickname(), std::nullopt);
    store().setProfileNickname("Budi...");
    EXPECT_EQ(store().getProfileNickname(), "Budi");
    store().setProfileNickname(std::nullopt);
    EXPECT_EQ(store().getProfileNickname(), std::nullopt);
    // The argument is added to the count, not stored: three calls with 1 give 3.
    for (int i = 0; i < 3; ++i) store().setOpenStartGame(1);
    EXPECT_EQ(store().getOpenStartGame(0), 3);
    EXPECT_EQ(GlobalClass::GetMenuVolume(), 0.5f);
    GlobalClass::SetMenuVolume(0.2f);
    quit();
    begin();
    EXPECT_EQ(GlobalClass::GetMenuVolume(), 0.2f);
}
