/*
 * Checks the player's local file store, mostly through StorageManager_Script: which copy of a
 * picture is found, when cached pictures are deleted, which boards may be read from the server,
 * how saved snapshots are parsed and which download names are refused. The fixture sets the clock
 * to a known day, builds the services in a fresh world and runs frames until the store reports its
 * start as done. Days pass by moving the clock and restarting the store. The tests also read and
 * write saved keys and files directly, so the names and separators spelled out here are the stored
 * format.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "app/AppManager_Script.hpp"
#include "backend/files/FileDownloadManager.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/leaderboards/ScoreDuelFavorit.hpp"
#include "community/leaderboards/ScoreKlasemen.hpp"
#include "core/GlobalClass.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "tests/engine/PlayersFolder.hpp"

namespace fs = std::filesystem;

namespace {
/// The local file store of a new player.
struct LocalFiles : PlayersFolder {
    void SetUp() override {
        fs::create_directories(Folders::files());
        // That is 03:00 in UTC and 10:00 with the offset of 7 * 60 minutes, so adding whole days
        // never lands near midnight.
        Clock::startAt(1767582000000, 7 * 60);   // 5 January 2026
        begin();
    }
    void TearDown() override { world.clear(); }
    // Kept apart from SetUp so that a test can clear the world and begin a second run on the same
    // folder. The ready flag is static, not part of the object, and is therefore reset before a
    // new GlobalClass is added.
    static void begin() {
        GlobalClass::ready = false;
        Object& services = world.create("services");
        services.add<GlobalClass>();
        services.add<AppManager_Script>();
        services.add<BonusManager_Script>();
        services.add<StorageManager_Script>();
        while (!files().isInitDone) world.frame();
    }
    static StorageManager_Script& files() { return *StorageManager_Script::instance; }
    static GlobalClass& store() { return *GlobalClass::instance; }
    static std::string own(const std::string& name) { return Folders::files() + "/" + name; }
    static bool isThere(const std::string& name) { return fs::exists(own(name)); }
    // Moves the clock on by exactly 24 hours and restarts the store, since the daily work belongs
    // to its start. Returns only once that start is done, so callers may look at the files at
    // once.
    static void aDayLater() {
        Clock::startAt(Clock::millis() + 24 * 3600 * 1000, 7 * 60);
        files().Restart();
        while (!files().isInitDone) world.frame();
    }
    static Bitmap red(int width = 8, int height = 8) {
        Bitmap picture(width, height);
        for (auto& pixel : picture.pixels) pixel = 0xffff0000;
        return picture;
    }
};
}   // namespace

TEST_F(LocalFiles, PicturesAreFoundInTheOrderOfTheAskerAndDamagedOnesCountAsMissing) {
    std::string name;   // of any picture that comes with the game
    // The last .png met is taken. Directory order is unspecified, so nothing below may depend on
    // which picture it is.
    for (const auto& entry : fs::directory_iterator(Folders::shipped()))
        if (entry.path().extension() == ".png") name = entry.path().filename();
    ASSERT_FALSE(name.empty()) << "build the target \"assets\" first";
    EXPECT_TRUE(files().isFileExist_OnStreamingAssets(name));
    EXPECT_EQ(StorageManager_Script::FindImage(false, name), Folders::shipped() + "/" + name);

    // With false the player's own copy comes before the shipped one, with true the shipped one
    // wins although an own copy exists. An own file that is no readable picture is passed over,
    // and the shipped one is found again.
    files().SaveBinary(name, pngBytes(red()));
    EXPECT_EQ(StorageManager_Script::FindImage(false, name), own(name));
    EXPECT_EQ(StorageManager_Script::FindImage(true, name), Folders::shipped() + "/" + name);
    files().SaveBinary(name, "no picture");
    EXPECT_EQ(StorageManager_Script::FindImage(false, name), Folders::shipped() + "/" + name);

    // The slash turns into an underscore in the file name, so a/b.png and a_b.png are the same
    // file.
    files().SaveBinary("a/b.png", pngBytes(red()));   // a location is one file
    EXPECT_TRUE(files().GetImageSpriteFromLocal("a/b.png"));
    EXPECT_TRUE(files().GetImageSpriteFromLocal("a_b.png"));
    EXPECT_FALSE(files().GetImageSpriteFromLocal(""));
    EXPECT_FALSE(files().GetImageSpriteFromLocal("../store-password"));
}

TEST_F(LocalFiles, CachedPicturesGoOnTheFifthDayAndNothingElseDoes) {
    files().SaveCache("promo/card.png", red());
    // Both spellings end up as cache_promo_card.png, so the second save adds no second entry to
    // the list.
    files().SaveCache("cache_promo_card.png", red());   // the same
    EXPECT_EQ(store().getData("CACHE_CONTENT", ""), "cache_promo_card.png;");
    EXPECT_TRUE(files().GetImageSpriteCache("promo/card.png"));

    // A server's location must not reach other files.
    ASSERT_TRUE(writeFile(own("theme_bg_custom.png"), "the player's own picture"));
    files().SaveCacheNew_MetaAja("x;theme_bg_custom.png;../preferences");
    // Puts the foreign names into the stored list by hand as well, so the cleaning itself is
    // tested and not only the method that adds names.
    store().saveData("CACHE_CONTENT", store().getData("CACHE_CONTENT", "") + "theme_bg_custom.png;../preferences;");

    world.clear();   // what an earlier run has cached is known, too
    Preferences::reload();
    const std::string names = "cache_promo_card.png;theme_bg_custom.png;../preferences;";
    begin();
    // Sets the list outright, so the days below start from these three entries.
    store().saveData("CACHE_CONTENT", names);
    // The 5th is the first day. These restarts fall on 6, 7 and 8 January and delete nothing; the
    // next one, on the 9th, is the fifth day and does.
    for (int day = 2; day <= 4; ++day) aDayLater();
    EXPECT_TRUE(isThere("cache_promo_card.png"));
    aDayLater();
    EXPECT_FALSE(isThere("cache_promo_card.png"));
    EXPECT_TRUE(isThere("theme_bg_custom.png"));
    EXPECT_EQ(store().getData("CACHE_CONTENT", "?"), "");
    // The day of cleaning is the first of the new count. A single date stands without a separator;
    // from the second on, xUMURx follows each date.
    EXPECT_EQ(store().getData("CACHE_LAST_SAVE", ""), "09-01-2026");
    aDayLater();
    EXPECT_EQ(store().getData("CACHE_LAST_SAVE", ""), "09-01-2026xUMURx10-01-2026xUMURx");
}

TEST_F(LocalFiles, BoardsOfTheServerOpenOneByOneAndAllOnTheSecondDay) {
    EXPECT_FALSE(files().IsKlasemenFromServerAllowed(1001));
    files().SetKlasemen_AllowUpdateFromServer(1001);
    files().SetKlasemen_AllowUpdateFromServer(1301);
    // Allowing a board twice must not list it twice.
    files().SetKlasemen_AllowUpdateFromServer(1001);
    EXPECT_EQ(store().getData("MAP_KLASEMEN_ALLOW", ""), "1001-1301");
    files().Restart();
    while (!files().isInitDone) world.frame();
    EXPECT_TRUE(files().IsKlasemenFromServerAllowed(1301));
    EXPECT_FALSE(files().IsKlasemenFromServerAllowed(1002));
    EXPECT_FALSE(files().IsKontribusiTerbaikFromServerAllowed(1001));
    // Two dates joined by xBDDBx make the second day, which opens boards that were never allowed
    // one by one, such as 1002.
    store().saveData("BONUS_DAILY_", "2026-01-05xBDDBx2026-01-06");
    EXPECT_TRUE(files().IsKlasemenFromServerAllowed(1002));
    EXPECT_TRUE(files().IsKontribusiTerbaikFromServerAllowed(3));
}

TEST_F(LocalFiles, SnapshotsAreReadLineByLine) {
    // Fields are parted by xLx, a name from its value by xCx. Of the four lines only the first and
    // the last hold such a pair, hence two rows.
    ASSERT_TRUE(writeFile(own("soccer_klasemen_1001_daily"), "timxCx5xLxnilaixCx12\nshort\n\nother linexCxwithout\n"));
    const auto rows = files().Get_Klasemen("soccer_klasemen/1001/daily");
    ASSERT_TRUE(rows);
    ASSERT_EQ(rows->size(), 2u);
    // A missing snapshot gives no value here, whereas the Clasico reader gives an empty list.
    EXPECT_FALSE(files().Get_Klasemen("soccer_klasemen/1002/daily"));
    EXPECT_TRUE(files().Get_Klasemen_Clasico("soccer_clasico/1301").empty());
}

TEST_F(LocalFiles, ASnapshotWithoutAYearServesUntilAYearHasItsOwn) {
    ASSERT_TRUE(writeFile(own("soccer_klasemen_1099_yearly"), "timxCx5xLxnilaixCx12\n"));
    ASSERT_TRUE(writeFile(own("soccer_klasemen_1099_yearly_2031"), "timxCx6xLxnilaixCx12\n"));
    // 2030 has no file of its own and falls back to the one without a year, where tim is 5. 2031
    // has its own, with 6.
    EXPECT_EQ(files().Get_Klasemen("soccer_klasemen/1099/yearly/2030").value().at(0).tim, 5);
    EXPECT_EQ(files().Get_Klasemen("soccer_klasemen/1099/yearly/2031").value().at(0).tim, 6);
    EXPECT_FALSE(files().Get_Klasemen("soccer_klasemen/1099/monthly/2030_1"));
}

TEST_F(LocalFiles, ADownloadNeverReplacesAFileOfTheGame) {
    const auto name = [](const char* address) { return FileDownloadManager::NameForDownload(address); };
    EXPECT_EQ(name("https://x.example/a/game-2.png?v=3"), "game-2.png?v=3");
    // An empty name means refusal. It is given when the address ends in no usable name or in one
    // that a file of the game bears.
    for (const char* bad : {"https://x.example/", "https://x.example/..", "https://x.example/.",
                            "https://x.example/lang_English.txt", "https://x.example/theme_bg_custom.png",
                            "https://x.example/list_files.txt", "https://x.example/bundle_paket_401"})
        EXPECT_EQ(name(bad), "") << bad;
}

TEST_F(LocalFiles, TheStartIsDoneAFrameAfterItsWork) {
    // Restart takes the flag back at once, so a caller that waits for it cannot be misled by the
    // previous start.
    files().Restart();
    EXPECT_FALSE(files().isInitDone);
    world.frame();   // the routine goes on after this frame's updates
    EXPECT_FALSE(files().isInitDone);
    world.frame();
    EXPECT_TRUE(files().isInitDone);
}
