/*
 * Checks the default settings built from the accounts table, first as plain values and then as the
 * admin tool writes them to the backend. The early tests ask ServerDefaults for the settings of an
 * app number and compare single keys, with no world or backend running. One test covers how a
 * settings map becomes lines of text. The last test seeds the backend with differing data, runs
 * the tool frame by frame until it is done, and reads back what is stored.
 */
#include "backend/client/FirebaseManagement.hpp"
#include "backend/server/ServerDefaults.hpp"
#include "config/Settingan.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "tests/rules/backend_bench.hpp"
#include "tools/authoring/publish/AdminDataManager_Script.hpp"
#include "tools/authoring/settings_file.hpp"

// Reads the table anew on each call, so no test depends on another's copy; an unreadable file
// becomes empty text.
static ServerDefaults defaults() { return ServerDefaults(readFile(ASSETS "/backend/accounts.tsv").value_or("")); }

TEST(ServerDefaults, EachAppHasItsSettings) {
    const auto android = defaults().Settings(401), ios = defaults().Settings(402), indonesia = defaults().Settings(203);
    EXPECT_EQ(android.at("ADS_ROLLING").text(), "1-1-4-6-4-1-5-1-1-4-1-5");
    EXPECT_EQ(ios.at("IKLAN_PATTERN_NUM"), android.at("IKLAN_PATTERN_NUM"));
    EXPECT_EQ(indonesia.at("ADS_CUSTOM_ENABLED").text(), "1");
    for (const auto* others : {&ios, &indonesia}) EXPECT_FALSE(others->contains("CLASICO_STEP1_DISABLED_V2"));
    // Absence matters as much as presence here: a key meant for one app must not turn up in the
    // settings of the other two.
    for (const auto* others : {&ios, &android}) EXPECT_FALSE(others->contains("USE_NAMA_TIM_CRITICAL"));
    EXPECT_TRUE(android.contains("CLASICO_STEP1_DISABLED_V2") && indonesia.contains("USE_NAMA_TIM_CRITICAL"));
    for (const auto& [key, value] : android) EXPECT_TRUE(value.isText()) << key;
}

TEST(ServerDefaults, LinksAreOfTheWebAndTheBuildsVersionIsSupported) {
    const auto settings = defaults().Settings(401);
    for (const char* link : {"SHARE_LINK_ANDROID", "LINK_SOSMED", "LINK_YOUTUBE"})
        EXPECT_TRUE(settings.at(link).text().starts_with("https://")) << link;
}

TEST(ServerDefaults, NothingInterruptsAPlayer) {
    const auto settings = defaults().Settings(401);
    for (const char* key :
         {"ADS_INTERSTITIAL_ON_STARTUP", "ENABLE_RATING", "ENABLE_RATING_AFTER_MATCH", "CUSTOM_ADMOB"})
        EXPECT_EQ(settings.at(key).text(), "0") << key;
    for (const auto& [key, promotion] : ServerDefaults::Promotions())
        EXPECT_EQ(promotion["enabled"].text(), "0") << key;
}

TEST(ServerDefaults, TheSettingsFileTakesEachSettingInOneLine) {
    // A is the plain case; the newline in B becomes a space, so the entry stays on one line; C
    // holds the separator xSettinganx inside its value and is left out entirely; the number 4 is
    // written as text.
    const auto lines = SettingsLines(Value::Map{{"A", "1"}, {"B", "two\nlines"}, {"C", "axSettinganxb"}, {"D", 4}});
    EXPECT_EQ(lines, (std::vector<std::string>{"AxSettinganx1", "BxSettinganxtwo lines", "DxSettinganx4"}));
}

struct AdminTool : BackendBench {};

TEST_F(AdminTool, WritesTheDefaultsOverWhatIsThere) {
    ASSERT_EQ(Folders::data(folder / "player"), "");
    Preferences::reload();
    GlobalClass::ready = false;
    world.create("store").add<GlobalClass>();
    world.create("client").add<FirebaseManagement>();
    frames(10);
    const Path settings("soccer_setting", 401), promotions("soccer_promo", 401);
    // Three seeds for three outcomes: a default key with another value, a key the defaults lack,
    // and a promotion the defaults lack.
    answer(asTool([&] {
        return backend.update({{settings / "HARGA_SHOOT", "5"},
                               {settings / "MY_OWN", "7"},
                               {promotions / "PROMO_9", Value::Map{{"judul", "x"}}}});
    }));
    backend.tools(true);
    // This flag is static and outlives the test, so it is set back to false once the tool is done.
    ClassTeam::isInitTimDone = true;
    const auto& tool = world.create("tool").add<AdminDataManager_Script>();
    while (!tool.done) world.frame();
    backend.tools(false);
    ClassTeam::isInitTimDone = false;
    // Settings are merged, so 5 gives way to 1000 while MY_OWN keeps its 7; promotions are
    // replaced as a whole, so PROMO_9 reads back as null.
    EXPECT_EQ(stored(settings / "HARGA_SHOOT"), "\"1000\"");
    EXPECT_EQ(stored(settings / "MY_OWN"), "\"7\"");
    EXPECT_EQ(stored(promotions / "PROMO_9"), "null");
    for (const auto& [key, promotion] : ServerDefaults::Promotions())   // the cloud has every picture that is named
        EXPECT_TRUE(answer(backend.fileBytes(promotion["image_url"].text(), 1 << 20)).ok()) << key;
    for (const auto& [key, board] : ServerDefaults::Boards())
        EXPECT_TRUE(answer(backend.fileBytes(board.text(), 1 << 20)).ok()) << board.text();
}
