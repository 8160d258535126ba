/*
 * Checks the game's content from its files to a running game. The first tests read the shipped
 * records and compare them with the authoring tables, with each other and with the pictures they
 * name. The Content fixture then starts the services in a folder of its own, opens the gates once
 * the country is set, and runs frames until the competitions have loaded. Its last tests run the
 * developers' tool and compare what it writes with the shipped files and the backend. Clock,
 * settings and teams are static, so begin and quit must frame each start.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <future>
#include <set>

#include "app/AppManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/leaderboards/ScoreDuelFavorit.hpp"
#include "community/leaderboards/ScoreKlasemen.hpp"
#include "community/leaderboards/ScoreKontribusiTerbaik.hpp"
#include "community/leaderboards/ScoreTop.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleOffline_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/preferences.hpp"
#include "engine/scene/loader.hpp"
#include "scenery/figures/shirt_colours.hpp"
#include "tests/engine/PlayersFolder.hpp"
#include "tools/authoring/catalogue.hpp"
#include "tools/authoring/publish/BundleGeneratorManager_Script.hpp"
#include "tools/made.hpp"

namespace fs = std::filesystem;
using authoring::Catalogue;

namespace {
// A missing or refused file is reported under its name and gives an empty record. The calling test
// goes on and can report other files as well.
ContentRecord Shipped(const std::string& name) {
    const auto text = readFile(std::string(SHIPPED) + "/" + name);
    EXPECT_TRUE(text) << name;
    const auto record = ContentFile::Parse(text.value_or(""));
    EXPECT_TRUE(record) << name;
    return record.value_or(ContentRecord());
}

// The folder gives its entries in no fixed order, so callers must not rely on one.
std::vector<std::string> ShippedNames(std::string_view begin) {
    std::vector<std::string> names;
    for (const auto& entry : fs::directory_iterator(SHIPPED))
        if (const std::string name = entry.path().filename(); name.starts_with(begin)) names.push_back(name);
    return names;
}

size_t PlaceOf(const ContentRecord& record, std::string_view key) {   // as a line of its file, from 1
    size_t place = 1;
    for (const auto& [name, value] : record) {
        if (name == key) return place;
        ++place;
    }
    // Places count from 1, which leaves 0 to say that the key is not there.
    return 0;
}
}   // namespace

// ---- record files ---------------------------------------------------------------------------------------------------

TEST(ContentFile, ReadsLinesAndRefusesHalfRecords) {
    using Map = ContentRecord;
    // Lines of up to three characters are skipped, but four characters without an arrow void the
    // whole record, even four blanks. So does a key given twice. What follows a second arrow is
    // dropped, and either side of the arrow may be empty. No record and a record without entries
    // are different results: "abc" gives the latter.
    const struct {
        const char* text;
        std::optional<Map> record;
    } cases[] = {
        {"v ==> 3\nnama ==> Cup A\n", Map{{"v", "3"}, {"nama", "Cup A"}}},
        {"v==>3\r\nnama==>Cup A\r\n", Map{{"v", "3"}, {"nama", "Cup A"}}},
        {"tim ==>\n==> x", Map{{"tim", ""}, {"", "x"}}},
        {"nama ==> a ==> b", Map{{"nama", "a"}}},
        {"\n\nab\nxyz\nv ==> 1", Map{{"v", "1"}}},
        {"abc", Map{}},
        {"v ==> 1\nabcd\n", std::nullopt},
        {"v ==> 1\n    \nnama ==> x", std::nullopt},
        {"v ==> 1\nv ==> 2", std::nullopt},
    };
    for (const auto& c : cases) EXPECT_EQ(ContentFile::Parse(c.text), c.record) << c.text;

    // The key before the arrow does not matter, but the arrow does. An empty package is still a
    // package, unlike a text without an arrow.
    EXPECT_EQ(ContentFile::ParsePackage("match ==> 1401;1321\n"), "1401;1321");
    EXPECT_EQ(ContentFile::ParsePackage("other ==> 1401"), "1401");
    EXPECT_EQ(ContentFile::ParsePackage("match ==>"), "");
    EXPECT_EQ(ContentFile::ParsePackage("1401;1321"), std::nullopt);
}

TEST(ShippedContent, EveryRowOfTheTablesHasItsRecordAndNothingElseHas) {
    const Catalogue tables(ASSETS);
    // Compares in both directions, so a row without a file fails as well as a file without a row.
    // The number returned is that of the different ids.
    const auto expectRecords = [](const std::string& kind, const authoring::Table& table) {
        std::set<std::string> rows;
        for (const auto& row : table) rows.insert(kind + row["id"]);
        const auto shipped = ShippedNames(kind);
        EXPECT_THAT(std::set(shipped.begin(), shipped.end()), testing::ContainerEq(rows));
        return rows.size();
    };
    expectRecords("bundle_match_", tables.competitions);
    // Two rows with one id fall together in the set, and its size is then smaller than the
    // table's.
    EXPECT_EQ(expectRecords("bundle_team_", tables.teams), tables.teams.size()) << "two teams have one id";
}

TEST(ShippedContent, AStepRemovesWhatItNoLongerMakesAndNothingElse) {
    const fs::path shipped = fs::path(testing::TempDir()) / "steps" / "shipped";
    fs::create_directories(shipped);
    for (const char* name : {"club", "leaver", "of another step"}) std::ofstream(shipped / name);
    // The first run only notes which files this step makes. Nothing was noted earlier, so nothing
    // can be outdated.
    RemoveOutdated(shipped, "clubs", std::set<std::string>{"club", "leaver"});
    EXPECT_TRUE(fs::exists(shipped / "leaver"));
    // The leaver was noted by the run before and is missing now, so it goes. The third file was
    // never noted under "clubs" and has to stay.
    RemoveOutdated(shipped, "clubs", std::set<std::string>{"club"});
    EXPECT_FALSE(fs::exists(shipped / "leaver"));
    EXPECT_TRUE(fs::exists(shipped / "club") && fs::exists(shipped / "of another step"));
    fs::remove_all(shipped.parent_path());
}

/// A new competition changes this table; all other tests ask the tools what a country's players are offered.
TEST(ShippedContent, EveryCountryHasItsPackage) {
    // The order of the ids counts too: it is the order in which the home screen offers them.
    // 401__COMMON serves countries that have no package of their own.
    const std::pair<const char*, const char*> packages[] = {
        {"203", "1004;1302;1005;1102"},
        {"401", "1401;1321;1117"},
        {"401__COMMON", "1401;1321;1117"},
        {"401_ID", "1401;1321;1117;1322;1007;1105;1110"},
        {"401_TH", "1401;1321;1117;1007;1105;1110"},
        {"401_JP", "1401;1321;1117;1010;1111;1110"},
        {"401_EG", "1401;1321;1117;1009;1016;1113;1110;1116"},
        {"401_GB", "1401;1321;1117;1015"},
        {"401_BR", "1401;1321;1117;1014;1106;1115"},
        {"401_US", "1401;1321;1117;1014;1114;1115"},
        {"402__COMMON", "1117;1322;1401;1321;1402"},
        {"402_ID", "1117;1402;1322;1321;1004;1301;1105;1110;1011;1401"},
        {"402_JP", "1117;1322;1401;1321;1111;1110;1010;1011;1402"},
        {"402_EG", "1117;1322;1401;1321;1113;1110;1011;1116;1016;1402"},
    };
    for (const auto& [key, ids] : packages)
        EXPECT_EQ(Shipped(text("bundle_paket_", key)), (ContentRecord{{"match", ids}}));
    // Every country that a region lists needs a file in both packages, also where its content
    // equals the common one.
    for (const auto& regions :
         {Utiliti::getInAff(), Utiliti::getInAsiaSelatan(), Utiliti::getInAsiaTengah(), Utiliti::getInAsiaTimur(),
          Utiliti::getInEropa(), Utiliti::getInAmericaStates(), Utiliti::getInQuelva(), Utiliti::getInAfrica()})
        for (const auto& country : regions)
            for (const char* package : {"401_", "402_"})
                EXPECT_TRUE(fs::exists(text(SHIPPED, "/bundle_paket_", package, country))) << package << country;
}

TEST(ShippedContent, CompetitionsHoldTheirTeamsAndPools) {
    const Catalogue tables(ASSETS);
    ContentRecord league = Shipped("bundle_match_1001"), cup = Shipped("bundle_match_1106"),
                  campaign = Shipped("bundle_match_1401");
    EXPECT_EQ(league.size(), 11u);
    // The expected lists come from the tables, so a changed club list needs no change here, only
    // records made anew.
    EXPECT_EQ(league["tim"], tables.TeamList("GetTeam_Indonesia_Liga1_2019"));
    EXPECT_EQ(league["favorit"], tables.TeamList("GetTeam_Indonesia_Liga1_2019", true));
    EXPECT_EQ(league["favorit8"], "");
    EXPECT_EQ(cup["nama"], "Regional Tournament");   // written twice, the second stands
    EXPECT_EQ(cup["favorit2"], tables.TeamList("GetTeam_Quelva", true, 2));
    EXPECT_EQ(PlaceOf(campaign, "putaran_start"), 8u);
    EXPECT_EQ(campaign["kualifikasi_32_groups"], tables.TeamList("GetTeam_PialaDunia_32_Groups"));
    // A map sorted by team would begin with 2.
    EXPECT_EQ(BundleMatch::ParseFriendlyBasic("9-1;2-3")->begin()->first, 9) << "in the record's order";
    EXPECT_EQ(Shipped("bundle_match_1322")["friendly_tipe"], "1");
}

/// Whoever adds a club or a competition hears here what does not fit.
TEST(ShippedContent, EveryCompetitionCanBePlayedByItsTeams) {
    constexpr const char* kPools[] = {
        "favorit8", "favorit4", "favorit2", "kualifikasi_1", "kualifikasi_2", "kualifikasi_32", "kualifikasi_16"};
    using Teams = std::vector<std::string>;   // not numbers: a misspelt id would become team 0
    const auto distinct = [](const Teams& teams) { return std::set(teams.begin(), teams.end()).size(); };
    for (const auto& name : ShippedNames("bundle_match_")) {
        SCOPED_TRACE(name);
        const ContentRecord match = Shipped(name);
        // Splits a list of the record and drops the empty parts. A pool that is absent or empty
        // therefore has no members, and the checks below let it pass.
        const auto parts = [&](std::string_view list, const char* divider) {
            Teams found = Utiliti::split(Utiliti::ParseMapAsString(match, std::string(list)), divider);
            std::erase(found, "");   // behind a last "-", or of an empty list
            return found;
        };
        const auto expectKnown = [](const Teams& teams) {
            for (const auto& team : teams) EXPECT_TRUE(fs::exists(text(SHIPPED, "/bundle_team_", team))) << team;
        };

        const Teams teams = parts("tim", ";");
        expectKnown(teams);
        EXPECT_EQ(distinct(teams), teams.size()) << "a team is listed twice";
        // The number behind the last underscore of the file name decides the kind of competition:
        // bundle_match_1106 is asked as "1106".
        const int kind = Utiliti::GetGameTipe(name.substr(name.rfind('_') + 1));
        const bool cup =
            kind == GlobalClass::SOCCER_TIPE_TURNAMEN || kind == GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA;
        // Seven are the player's own team, three opponents in the group and three after it. Other
        // competitions need only a pair.
        EXPECT_GE(teams.size(), cup ? 7u : 2u) << "a cup has three opponents in the group, and three after it";
        for (const auto& featured : parts("favorit", ";"))
            EXPECT_TRUE(std::ranges::count(teams, featured)) << featured << " is featured, but does not play";

        for (const std::string pool : kPools) {
            expectKnown(parts(pool, ";"));
            // No team at all is fine, for many pools are not used. Exactly one is not, since the
            // draw could only choose that team twice.
            EXPECT_NE(distinct(parts(pool, ";")), 1u) << pool << ": its only team would meet itself";
            for (const auto& group : parts(pool + "_groups", "-")) {
                // Split directly and not through parts, so an empty member between two semicolons
                // stays in the list. It then fails as an unknown team.
                const Teams members = Utiliti::split(group, ";");
                expectKnown(members);
                EXPECT_EQ(distinct(members), members.size()) << pool << ": " << group;
                EXPECT_GT(members.size(), 1u) << pool << ": " << group << " has nobody to play";
            }
        }
        const Teams pairs = parts("friendly_best_basic", ";");
        for (const auto& pair : pairs) {
            expectKnown(Utiliti::split(pair, "-"));
            EXPECT_EQ(distinct(Utiliti::split(pair, "-")), 2u) << pair;
        }
        // The parsed pairs are kept under their first team. With "9-1;9-3" one would be lost and
        // the sizes would differ.
        const auto read = BundleMatch::ParseFriendlyBasic(Utiliti::ParseMapAsString(match, "friendly_best_basic"));
        EXPECT_TRUE(read && read->size() == pairs.size()) << "two pairs begin with the same team";
    }
}

TEST(ShippedContent, TeamsKeepTheOrderOfTheirKeys) {
    // Each row holds a team, the number of lines in its record, and the line on which a key must
    // stand. The rows are samples of records with different sets of keys.
    const struct {
        int team;
        size_t lines;
        const char* key;
        size_t place;
    } cases[] = {
        {0, 27, "warna_cawan", 7}, {1, 27, "warna_cawan", 8},   {40, 24, "penonton", 15},   {107, 25, "pemain", 25},
        {13, 26, "penonton", 15},  {121, 26, "koreo_tipe", 16}, {114, 22, "penonton", 13},  {112, 23, "v", 1},
        {126, 24, "bg_theme", 9},  {124, 21, "stadium", 7},     {134, 24, "koreo_tipe", 9}, {135, 24, "koreo_tipe", 8},
        {179, 24, "kode", 6},      {223, 27, "warna_cawan", 7}, {1010, 21, "foto", 11},
    };
    for (const auto& c : cases) {
        const auto team = Shipped(text("bundle_team_", c.team));
        EXPECT_EQ(team.size(), c.lines) << c.team;
        EXPECT_EQ(PlaceOf(team, c.key), c.place) << c.team << ' ' << c.key;
    }
    std::set<std::string> players;
    for (const auto& name : ShippedNames("bundle_team_")) {
        const auto team = Shipped(name);
        // The divider is a comma with a blank. A roster written without the blank is one long name
        // and fails the count of eleven.
        const auto roster = Utiliti::split(Utiliti::ParseMapAsString(team, "pemain"), ", ");
        EXPECT_EQ(roster.size(), 11u) << name;
        players.insert(roster.begin(), roster.end());
        const std::string code = Utiliti::ParseMapAsString(team, "nickname");
        EXPECT_TRUE(code.size() == 3 && std::ranges::all_of(code, [](char c) { return c >= 'A' && c <= 'Z'; })) << name;
        // "bundle_team_" has twelve characters, and what follows them is the id.
        if (const int id = Utiliti::parseInt(name.substr(12)); id >= 131 && id <= 179)
            EXPECT_TRUE(team.contains("kode")) << name;
    }
    EXPECT_GT(players.size(), 1900u);   // real names, not "Player 1"
}

TEST(ShippedContent, EveryPictureThatARecordNamesIsThere) {
    std::set<std::string> listed;
    for (const auto& name : Utiliti::split(readFile(text(SHIPPED, "/list_files.txt")).value_or(""), ";"))
        listed.insert(name);
    const auto expect = [&](std::string path) {
        // The shipped folder is flat: a path such as "a/b.png" is kept there as "a_b.png". The
        // picture must exist and also stand in list_files.txt; either alone is not enough.
        path = Utiliti::replace(path, "/", "_");
        EXPECT_TRUE(fs::exists(text(SHIPPED, "/", path)) && listed.contains(path)) << path;
    };
    for (const auto& name : ShippedNames("bundle_team_")) {
        const auto team = Shipped(name);
        // The small copy of the logo is named by no record. Its name is derived from the logo's,
        // so it is asked for separately.
        expect("thumb50_" + Utiliti::ParseMapAsString(team, "logo"));
        for (const auto& [key, value] : team)
            if (value.ends_with(".png") || value.ends_with(".jpg")) expect(value);
    }
    for (const auto& name : ShippedNames("bundle_match_")) {
        const auto match = Shipped(name);
        const auto logo = Utiliti::ParseMapAsString(match, "logo");
        // Some competitions name their logo without an ending, which then means a png.
        expect(logo.ends_with(".png") ? logo : logo + ".png");
        expect(Utiliti::ParseMapAsString(match, "frame"));
    }
    for (const auto& [key, path] : BundleOffline_Script::GetBannerOffline()) expect("cache_" + path);
}

namespace {
using Mean = std::array<double, 3>;   // blue, green, red: 0 to 255

// An unreadable or missing picture shows itself only later, in the pixels, so the test of the
// pictures above is the one to look at first.
Bitmap ShirtOf(const ContentRecord& team, const char* key) {
    return readImage(text(SHIPPED, "/", Utiliti::replace(Utiliti::ParseMapAsString(team, key), "/", "_")));
}
Mean FrontOf(const Bitmap& shirt) {
    Mean sum{};
    int pixels = 0;
    // Samples 63 rows and 61 columns, 3843 pixels, from the part of the picture between columns
    // 310 and 613. The picture must reach at least that far. The lowest byte of a pixel is blue,
    // which gives the order of Mean.
    for (int y = 3; y < 440; y += 7)
        for (int x = 310; x < 614; x += 5, ++pixels)
            for (size_t c = 0; c < 3; ++c) sum[c] += (shirt.pixels[size_t(y * shirt.width + x)] >> (8 * c)) & 255;
    for (double& channel : sum) channel /= pixels;
    return sum;
}
/// Between black and white: 1.
double Difference(const Mean& one, const Mean& other) {
    double difference = 0;
    // 765 is 3 * 255, the largest possible sum over the channels. Two colours that differ by 255
    // in blue alone are a third apart.
    for (size_t c = 0; c < 3; ++c) difference += std::abs(one[c] - other[c]) / 765;
    return difference;
}
}   // namespace

/// The computer's team changes into its away kit when both colour indexes are equal. Then the shirts must differ.
TEST(ShippedContent, TeamsOfOneColourNeverLookAlikeOnThePitch) {
    struct Shirt {
        int team;
        Mean home, away;
    };
    // Grouped by the colour index, because only teams with equal indexes make the computer change
    // its kit. Reading pictures is the slow part and runs in parallel, one task for each team.
    std::map<std::string, std::vector<std::future<Shirt>>> reading;
    for (const auto& name : ShippedNames("bundle_team_")) {
        const auto team = Shipped(name);
        const int id = Utiliti::parseInt(name.substr(12));
        if (id >= 124 && id <= 130) continue;   // bears wear black and eagles white, home and away
        // The task takes copies, for the record ends with this turn of the loop while the task may
        // still be running.
        reading[Utiliti::ParseMapAsString(team, "warna")].push_back(std::async(std::launch::async, [=] {
            return Shirt{id, FrontOf(ShirtOf(team, "seragam_baju")), FrontOf(ShirtOf(team, "seragam_baju_tandang"))};
        }));
    }
    double closest = 1;
    for (auto& [colour, read] : reading) {
        std::vector<Shirt> shirts;
        for (auto& shirt : read) shirts.push_back(shirt.get());
        for (const Shirt& user : shirts)
            for (const Shirt& computer : shirts) {
                // Both loops run over the whole group, so each pair is tested twice: either team
                // can be the user's, who always plays in the home shirt here.
                const double difference = Difference(user.home, computer.away);
                if (user.team != computer.team) closest = std::min(closest, difference);
                // 0.24 is a summed difference of about 184 out of 765. A team is not compared with
                // itself.
                EXPECT_TRUE(user.team == computer.team || difference > 0.24) << user.team << " and " << computer.team;
            }
    }
    // Goes into the test report and shows how near the closest pair has come to the limit.
    RecordProperty("closest", text(closest));
}

TEST(ShippedContent, KeepersLookLikeNobodyElseOnThePitch) {
    struct Shirt {
        Bitmap picture{128, 55};   // there are hundreds
        Mean front;
        // The mean is taken from the whole picture, because FrontOf reads columns from 310 on and
        // the small copy has only 128.
        explicit Shirt(const Bitmap& whole) : front(FrontOf(whole)) {
            // Keeps every eighth pixel of every eighth row. Place 130 of the copy is row 1, column
            // 2, and comes from row 8, column 16 of the whole. The whole must therefore be at
            // least 1017 wide and 433 high.
            for (int i = 0; i < 128 * 55; ++i)
                picture.pixels[size_t(i)] = whole.pixels[size_t(i / 128 * 8 * whole.width + i % 128 * 8)];
        }
    };
    struct Team {
        std::string colour;
        Shirt home, away;
    };
    std::vector<std::future<Team>> reading;
    for (const auto& name : ShippedNames("bundle_team_"))
        reading.push_back(std::async(std::launch::async, [team = Shipped(name)] {
            return Team{Utiliti::ParseMapAsString(team, "warna"), Shirt(ShirtOf(team, "seragam_baju")),
                        Shirt(ShirtOf(team, "seragam_baju_tandang"))};
        }));
    std::vector<Team> teams;
    // Waits for the tasks in the order in which they were started, so the teams keep the order of
    // the files.
    for (auto& team : reading) teams.push_back(team.get());

    const KeeperShirts usual;
    double closest = 1;
    float closestOnMap = 100;
    for (const Team& user : teams)
        for (const Team& computer : teams) {
            if (&user == &computer) continue;
            // The same rule as on the pitch: the computer's team wears its away shirt when both
            // colour indexes are equal.
            const Shirt& theirs = user.colour == computer.colour ? computer.away : computer.home;
            // The keepers are chosen from the shirts that are really worn in this pairing, which
            // is why the away shirt has to be settled first.
            const auto keepers = KeeperShirts::against(user.home.picture, theirs.picture);
            ASSERT_NE(keepers.kita, keepers.lawan);
            for (const auto& keeper : {keepers.kita, keepers.lawan}) {
                // The first character of the colour text is not part of the number. The channels
                // are then scaled to 255 and put in the order blue, green, red, to match Mean.
                const Colour worn = Utiliti::hexToColor(keeper.substr(1));
                for (const Shirt* shirt : {&user.home, &theirs})
                    closest = std::min(closest, Difference({255 * worn.b, 255 * worn.g, 255 * worn.r}, shirt->front));
            }
            // The colours on the map come from the shirts, so they can be expected to differ only
            // where the shirts do. They are measured by another function with a scale of its own,
            // hence the limit of 30 below.
            if (Difference(user.home.front, theirs.front) > 0.24) {
                const TeamColours onMap = TeamColours::of(user.home.picture, theirs.picture);
                closestOnMap = std::min(closestOnMap, difference(onMap.kita, onMap.lawan));
            }
            if (user.colour == "2" && computer.colour == "0")   // red against blue: nobody has to change
                EXPECT_EQ(std::tie(keepers.kita, keepers.lawan), std::tie(usual.kita, usual.lawan));
        }
    // Checked once over all pairings, after the loops: the smallest distance between a keeper and
    // either team's shirt has to be above 0.12, about 92 of 765.
    EXPECT_GT(closest, 0.12);
    EXPECT_GT(closestOnMap, 30);
}

// ---- loading --------------------------------------------------------------------------------------------------------

namespace {
/// A game on a machine of its own, from the start of its services on.
struct Content : PlayersFolder {
    int faults = faultsLogged();

    void SetUp() override { SceneFile::assetsFolder(ASSETS); }
    void TearDown() override {
        // Ends the game first, so that faults logged while it closes are counted too.
        quit();
        EXPECT_EQ(faultsLogged(), faults);
    }
    void begin(const std::string& country, bool offline = false) {
        world.clear();
        // 27 frames make one second. The tests below wait in these units: 200 frames are a little
        // more than seven seconds.
        world.rate(27);
        Clock::startAt(1767582000000, 7 * 60);   // 10:00 in Jakarta on 5 January 2026
        // Both gates are shut before the services exist. Otherwise loading could begin with no
        // country set, and the package would be chosen too early.
        GlobalClass::ready = AppManager_Script::isIpAddressExist = false;
        SceneFile::load("scenes/services.xml", world.root());
        world.create("Shell").add<AppManager_Script>().setEnabled(false);   // its start would open the gates by itself
        AppManager_Script::instance->isPlayOffline = offline;
        ASSERT_EQ(SceneFile::reports(), std::vector<std::string>());
        // Lets the services start. Only then are the country set and the gate opened, in this
        // order.
        frames(3);
        GlobalClass::instance->setCountry(country);
        AppManager_Script::isIpAddressExist = true;
    }
    // Ends the game as if its process had ended: connection, world, preferences in memory and the
    // static teams. The files stay, so a following begin finds what the last run kept. TearDown
    // calls this again after tests that have already quit.
    void quit() {
        backend.online(true);
        backend.close();
        world.clear();
        Preferences::reload();
        ClassTeam::arrTeam.clear();
    }
    static void frames(int count) {
        while (count--) world.frame();
    }
    /// Seconds until everything has loaded, or the limit.
    static float load(float limit_s = 30) {
        // The limit ends the wait when something hangs, and the seconds are returned either way. A
        // caller has to check the time or the offered list to know that loading came to its end.
        const double start = Clock::real;
        while (!content().isLoadedCompletely && Clock::real - start < limit_s) world.frame();
        return float(Clock::real - start);
    }
    static BundleManager_Script& content() { return *BundleManager_Script::instance; }
    static std::string offered() {   // what the home screen would show
        std::string ids;
        for (const auto& match : content().listMatch)
            if (match->object().activeSelf()) ids += text(ids.empty() ? "" : ";", match->id);
        return ids;
    }
    // Puts a file into the player's own folder. The game takes such a file before the shipped one
    // of the same name.
    void write(const std::string& name, const std::string& text) {
        std::ofstream(Folders::files() + "/" + name) << text;
    }
    /// Into the backend, as its developers do.
    static void publish(std::map<Path, Value> changes) {
        // The developers' rights are needed for writing only. They are taken back before the
        // result is checked, because the assertion leaves the function.
        backend.tools(true);
        const auto request = backend.update(std::move(changes));
        while (!request.over()) world.frame();
        backend.tools(false);
        ASSERT_TRUE(request.result().ok()) << request.result().problem;
    }
};
}   // namespace

TEST_F(Content, APlayerInIndonesiaSeesHisCompetitionsFill) {
    begin("ID");
    std::set<std::string> counted;
    for (const double start = Clock::real; !content().isLoadedCompletely && Clock::real < start + 60;) {
        world.frame();
        // Progress messages are gathered without repetition. More than five different ones show
        // that the count moved while loading, and did not jump from nothing to all.
        counted.insert(AppManager_Script::instance->progressMessageDetailPre);
    }
    EXPECT_EQ(offered(), Catalogue::GetMatch_ZQV_Android("ID"));
    EXPECT_GT(counted.size(), 5u);   // teams come bit by bit
    std::set<int> playing;
    for (const auto& match : content().listMatch) playing.insert(match->arrTeam.begin(), match->arrTeam.end());
    EXPECT_GT(playing.size(), 100u);
    // The first pass meets the switch just turned on, when no copies may have been kept yet; the
    // second reads without copies. Both must find every team. The switch is off for the rest of
    // the test.
    for (const bool copiesJustSwitchedOn : {true, false}) {
        BundleMatch::ENABLE_CACHE = BundleTeam::ENABLE_CACHE = copiesJustSwitchedOn;
        EXPECT_EQ(content().InitTeamAllDistinctFromCache().size(), playing.size());
    }
    const RecordCache cache{"bundle_team_", "COPY_OF_TEAM_", ":", ";", true};
    // A damaged copy in the store must not win over the file. Read has to notice it and return the
    // file's record.
    GlobalClass::instance->saveData(cache.KeyOf(100), "damaged");
    EXPECT_EQ(cache.Read(100), cache.ReadFromFile(100));
    // Two requests for one team give the same object, so a team that several competitions share is
    // held once.
    EXPECT_EQ(content().ReadSimpleTeamFromCache(100), content().ReadSimpleTeamFromCache(100));
    EXPECT_EQ(content().GetPemain(100)->size(), 11u);
    // A team that is not loaded gives no roster, which differs from an empty one.
    EXPECT_FALSE(content().GetPemain(5));
    const auto& cup = *content().listMatch[0];
    EXPECT_EQ(cup.Name(), "World Cup 2022");
    EXPECT_EQ(cup.putaran_start, 2);
    EXPECT_EQ(cup.arrTeamKualifikasi_16_groups.size(), 8u);
    EXPECT_EQ(cup.stadium_16, "Golden Desert Stadium");
}

TEST_F(Content, NoCountryAndNoRecordCanStopTheStart) {
    const struct {
        const char *country, *package, *offered;
    } cases[] = {
        {"", nullptr, "1401;1321;1117"},
        {"XX", nullptr, "1401;1321;1117"},                          // no package of its own
        {"../../etc", nullptr, "1401;1321;1117"},                   // no country at all
        {"ID", "match ==> 1105;;x1;9999;1105;1007", "1105;1007"},   // 9999 has no record
        {"ID", "nonsense", "1401;1321;1117"},
    };
    for (const bool offline : {false, true})
        for (const auto& c : cases) {
            // Written before the start, since the package is read while the services load.
            if (c.package) write("bundle_paket_401_ID", c.package);
            begin(c.country, offline);
            // The list of this machine counts while the server has no newer one.
            GlobalClass::instance->setCacheDbVersion(content().TABLE_CACHE + c.country, 1000);
            EXPECT_LT(load(), 20) << c.country << ' ' << (c.package ? c.package : "") << (offline ? " offline" : "");
            EXPECT_EQ(offered(), c.offered) << c.country << (offline ? " offline" : "");
            quit();
            // Wipes the player's machine between the cases. The folder is set up again and the
            // preferences are read anew, or the next case would begin with this one's package and
            // versions.
            fs::remove_all(folder);
            ASSERT_EQ(Folders::data(folder), "");
            Preferences::reload();
        }
}

TEST_F(Content, ARaisedVersionOnTheServerReplacesRecordsOnlyWithTheCacheOn) {
    // Asks for the instance anew on each use, because every restart in this test replaces it.
    const auto& tables = []() -> FirebaseManagement& { return *FirebaseManagement::instance; };
    const auto raise = [&] {
        // A record is announced by its version in the metadata. Both are raised together here: the
        // metadata tell the game that there is something newer, and the record holds it.
        publish({{Path(tables().TABLE_SOCCER_BUNDLE_MATCH, 1105),
                  Value::Map{{"v", 99}, {"nama", "Piala Baru"}, {"nama_en", "New Cup"}, {"tim", "100;101"}}},
                 {Path(tables().TABLE_SOCCER_BUNDLE_METADATA, "match", 1105), Value::Map{{"v", 99}}},
                 {Path(tables().TABLE_SOCCER_BUNDLE_TEAM, 100),
                  Value::Map{{"v", 99}, {"nama", "GARUDA"}, {"pemain", "A,B"}}},
                 {Path(tables().TABLE_SOCCER_BUNDLE_METADATA, "team", 100), Value::Map{{"v", 99}}}});
    };
    const auto names = [&] {
        const auto match = std::ranges::find(content().listMatch, 1105, [](const auto& m) { return m->id; });
        return (*match)->nama_en + ", " + content().ReadSimpleTeamFromCache(100)->nama;
    };
    begin("ID");
    load();
    raise();
    quit();
    begin("ID");
    load();
    // The server has had version 99 since before this start, but with the cache off the shipped
    // records still stand.
    EXPECT_EQ(names(), "AFF Level Tournament, INDONESIA");
    // The switches are settings of the server, and the game is started again before they are
    // expected to work.
    publish({{Path(tables().TABLE_SOCCER_SETTING, 401, "CACHE_MATCH_ENABLE"), "1"},
             {Path(tables().TABLE_SOCCER_SETTING, 401, "CACHE_TEAM_ENABLE"), "1"}});
    quit();
    begin("ID");
    load();
    EXPECT_EQ(names(), "New Cup, GARUDA");

    // A fetch that fails is repeated.
    const auto team = content().ReadSimpleTeamFromCache(100);
    publish({{Path(tables().TABLE_SOCCER_BUNDLE_TEAM, 100), Value::Map{{"v", 100}, {"nama", "RAJAWALI"}}}});
    // The metadata are not read again in a running game, so the newer version is entered by hand.
    // Without it the team would have no reason to fetch.
    content().mapMetadataTeamVersion["100"] = 100;
    // Only the first fetch fails. Setting the state back to INITIAL starts that fetch.
    backend.failNext(1);
    team->SetState(BundleTeam::INITIAL);
    // After one second the failure has happened and the old name must still be there. Eleven
    // seconds more are enough for the repetition.
    frames(27);
    EXPECT_EQ(team->nama, "GARUDA");
    frames(27 * 11);
    EXPECT_EQ(team->nama, "RAJAWALI");
}

TEST_F(Content, AKeptListWithoutAnyCompetitionIsNotTaken) {
    begin("BR");
    // Neither part leads to a competition. By its version the list would be preferred to the
    // server's, so only a look at its content can reject it.
    GlobalClass::instance->saveData(content().TABLE_CACHE + "BR", "abc;9999");
    GlobalClass::instance->setCacheDbVersion(content().TABLE_CACHE + "BR", 1000);   // newer than the server's
    load();
    EXPECT_EQ(offered(), Catalogue::GetMatch_ZQV_Android("BR"));
}

TEST_F(Content, ThePackageOfTheServerIsTakenWhenItIsNewerAndKeptWhenItIsGone) {
    begin("TH");
    load();
    const Path package(FirebaseManagement::instance->TABLE_SOCCER_BUNDLE_PAKET, 401, "TH");
    const std::string before = Catalogue::GetMatch_ZQV_Android("TH");
    EXPECT_EQ(offered(), before);
    // The number of competitions stays the same, so a comparison of the lengths alone would miss
    // the change.
    const std::string now = Utiliti::replace(before, "1110", "1308");   // as many, one of them another
    publish({{package, now}});
    // No frame runs between these calls, so the second check begins while the first still waits
    // for its answer. Emptying the saved package between them makes the second start without one.
    // The new list has to come out in spite of the overlap.
    content().ValidatePaketBundleID_Country("TH");
    content().PaketBundleID_Country_Save("");
    content().ValidatePaketBundleID_Country("TH");
    frames(200);
    EXPECT_EQ(offered(), now);
    const Path common = package.parent() / "_COMMON";
    // Two ways to lose a package: it is there but empty, or it and the common one are deleted,
    // which an empty Value does. In both cases the competitions already on offer must stay.
    for (const auto& loss : {std::map<Path, Value>{{package, ""}}, {{package, Value()}, {common, Value()}}}) {
        publish(loss);
        content().PaketBundleID_Country_Save("");
        content().ValidatePaketBundleID_Country("TH");
        frames(200);
        EXPECT_EQ(offered(), now);
    }
}

TEST_F(Content, IndonesianClubsPlayInTheirOwnPackage) {
    // Chosen before begin, because the package is picked during loading. The id is static and is
    // set back to 401 as soon as loading is over, or the following starts would use it.
    BundleManager_Script::PAKET_ID = 203;
    begin("ID");
    load();
    BundleManager_Script::PAKET_ID = 401;
    EXPECT_EQ(offered(), "1004;1302;1005;1102");
    quit();
    begin("ID");   // the other package's list is not taken for this one
    load();
    EXPECT_EQ(offered(), Catalogue::GetMatch_ZQV_Android("ID"));
}

// ---- teams and matches ----------------------------------------------------------------------------------------------

TEST_F(Content, AMatchIsSetUpPlayedAndRemembered) {
    begin("ID");
    load();
    content().InitTeamAllDistinctFromBundle();
    // Builds the static teams from the records that the line above has loaded, so the order
    // matters.
    ClassTeam::init();
    EXPECT_GT(ClassTeam::arrTeam.size(), 100u);
    EXPECT_EQ(ClassTeam::arrTeam.size(), content().listTeam.size());
    EXPECT_EQ(ClassTeam::getTeamName(100), "INDONESIA");
    EXPECT_EQ(ClassTeam::getTeamName(999), "TEAM");
    EXPECT_TRUE(ClassTeam::arrTeam.at(ClassTeam::TEAM_NAS_INDONESIA)->logo);
    const auto cup = std::ranges::find(content().listMatch, 1105, [](const auto& m) { return m->id; });
    EXPECT_EQ(ClassTeam::getTeamArr(1105), (*cup)->arrTeam);
    // 1004 belongs to another package and is not loaded here. The result is then nothing, not an
    // empty team list.
    EXPECT_FALSE(ClassTeam::getTeamArr(1004));
    ClassTeam::activateTim(1105);
    EXPECT_EQ(ClassTeam::teamListActive, ClassTeam::teamListFavorit);
    // -1 stands for no competition and makes all teams available.
    ClassTeam::activateTim(-1);
    EXPECT_EQ(ClassTeam::teamListActive.size(), ClassTeam::arrTeam.size());

    auto& match = world.create("match").add<ClassRuntime>();
    match.SetCurrentMatch(**cup);
    EXPECT_EQ(match.tipe, 1);
    match.SetProps(100, 101, 2, 9, 0);
    EXPECT_EQ(match.levelMax, 5);
    EXPECT_EQ(match.namaStadion, "Gelora Senayan Stadium");
    // With kandang at 1 the match is played at the other team's ground, and the stadium changes
    // from Indonesia's to that of team 101.
    match.kandang = 1;
    match.SetProps(100, 101, -1, 7, 0);
    // A level below the first is raised to 0.
    EXPECT_EQ(match.level, 0);
    EXPECT_EQ(match.namaStadion, "Bukit Jalil National Stadium");
    match.namaStadionKhusus = "International Stadium";
    // An unknown team is ignored and the earlier one stays, so the match never loses its team.
    match.SetPropsKita(999);
    EXPECT_EQ(match.teamKitaId, 100);
    match.SetPropsKita(102);
    // The special stadium goes before that of either team as soon as the properties are set again.
    EXPECT_EQ(match.namaStadion, "International Stadium");
    EXPECT_EQ(match.teamKita->arrPemain.size(), 11u);

    ClassMatch played;
    played.kita = match.teamKita, played.lawan = match.teamLawan;
    played.level = 2, played.skorKita = 3, played.skorLawan = 1, played.possKita = 55, played.possLawan = 45;
    // The divider of the fields has found its way into the names. In the second one, taking xCDKCx
    // out of the middle leaves xCDKCx once more, so a single pass would not be enough. What
    // remains is an empty name before " : 80".
    played.goalerKita = "Somchai xCDKCx: 12;xCDKxCDKCxCx : 80", played.stadion = match.namaStadion;
    played.tanggal = "05/01/2026 12:00:00", played.putaran = -1, played.kandang = 1;
    const std::string text = ClassMatch::toString(played);
    const auto again = ClassMatch::toObject(text);
    ASSERT_TRUE(again);
    EXPECT_EQ(again->kita->id, 102);
    EXPECT_EQ(again->goalerKita, "Somchai : 12; : 80");   // nobody's name can shift the fields behind it
    EXPECT_EQ(again->tanggal, played.tanggal);
    EXPECT_EQ(again->putaran, -1);
    // Writing the parsed match again gives the same text, so nothing changes however often a match
    // is stored.
    EXPECT_EQ(ClassMatch::toString(*again), text);

    const auto join = [](std::initializer_list<const char*> fields) {
        return Utiliti::listToString(Utiliti::Texts(fields.begin(), fields.end()), ClassMatch::DELIMITER_KOMPONEN);
    };
    // Fourteen fields are a whole match, even when the last five are empty.
    EXPECT_TRUE(ClassMatch::toObject(join({"100", "101", "0", "1", "0", "50", "50", "0", "0", "", "", "", "", ""})));
    for (const auto& damaged :
         {std::string(), std::string("nonsense"),
          join({"100", "101", "0", "1", "0", "50", "50", "0", "0", "", "", "", ""}),
          join({"100", "101", "0", "1", " 0", "50", "50", "0", "0", "", "", "", "", ""}),
          join({"100", "999", "0", "1", "0", "50", "50", "0", "0", "", "", "", "", ""})})
        EXPECT_FALSE(ClassMatch::toObject(damaged)) << damaged;
}

// ---- the developers' tool -------------------------------------------------------------------------------------------

TEST_F(Content, OneRunOfTheToolWritesAllFilesAndTheBackend) {
    begin("ID");
    backend.tools(true);
    Object& object = world.create("tool");
    // The object is inactive while the component is added, so the tool does not start before its
    // folders and the switch for the server are set.
    object.setActive(false);
    auto& tool = object.add<BundleGeneratorManager_Script>();
    tool.assets = ASSETS, tool.shipped = folder + "/written";
    fs::create_directories(tool.shipped);
    tool.isEnableUpdateToServer = true;
    object.setActive(true);
    for (int i = 0; i < 1000 && !tool.done; ++i) world.frame();
    ASSERT_TRUE(tool.done);
    // Compares byte by byte. A file that the tool writes but the game does not ship fails too,
    // since only one side has a content.
    for (const auto& entry : fs::directory_iterator(tool.shipped))
        EXPECT_EQ(readFile(entry.path()), readFile(text(SHIPPED, "/", entry.path().filename().string())));

    const auto& tables = *FirebaseManagement::instance;
    const auto read = [](const Path& path) {
        const auto request = backend.read(path);
        while (!request.over()) world.frame();
        return *request.result();
    };
    EXPECT_EQ(read(Path(tables.TABLE_SOCCER_BUNDLE_PAKET, 401, "ID")).text(), Catalogue::GetMatch_ZQV_Android("ID"));
    EXPECT_EQ(read(Path(tables.TABLE_SOCCER_BUNDLE_TEAM, 0))["nama"].text(), "Persib City");
    // The version is text in the record file but a number in the backend, and is converted before
    // the comparison.
    const auto version = [](const char* record) { return Value(Utiliti::parseInt(Shipped(record)["v"])); };
    EXPECT_EQ(read(Path(tables.TABLE_SOCCER_BUNDLE_METADATA, "team", 0))["v"], version("bundle_team_0"));
    EXPECT_EQ(read(Path(tables.TABLE_SOCCER_BUNDLE_METADATA, "match", 1106))["v"], version("bundle_match_1106"));
    // This step writes to the same place in the backend as the run before it, and the second
    // selection replaces the first.
    tool.Save("SaveBundle_Match_BrazilVitorel");   // the other selection of the same competitions
    EXPECT_EQ(read(Path(tables.TABLE_SOCCER_BUNDLE_MATCH, 1106))["favorit2"].text(),
              Catalogue(ASSETS).TeamList("GetTeam_Brasil_Vitorel", true, 2));
    tool.InitEarlyData();
    EXPECT_EQ(read(Path(tables.TABLE_SOCCER_DUEL_FAVORIT, 1311, "yearly", 2020)).map().size(), 10u);
    backend.tools(false);
}

TEST_F(Content, TheToolCopiesTheYearsBoardsAndTheirPhotos) {
    begin("ID");
    load();
    // The name holds a line break on purpose. A board is kept as one line for each entry, so the
    // break would split the entry if it were not removed.
    const auto result = [](const char* id, int game, int goals, int useAvatar) {
        return Value::Map{{"hash_id", id},    {"nama", "Ani\nxLx"},  {"game_id", game},        {"tim_kita", 100},
                          {"tim_lawan", 101}, {"score_kita", goals}, {"use_avatar", useAvatar}};
    };
    publish({{Path("soccer_runtime", 1), result("ani", 1007, 1, 0)},
             {Path("soccer_runtime", 2), result("budi", 1007, 2, 1)},
             {Path("soccer_runtime", 3), result("ani", 1321, 4, 0)},
             {Path("soccer_challenge_top_raw", 1), Value::Map{{"ap", 401}, {"g", 1201}, {"h", "ani"}, {"lv", 7}}},
             {Path("soccer_challenge_top", 401, 1202, "yearly", 2026, "ani"), "no record"}});
    backend.tools(true);
    for (const char* id : {"ani", "budi"})
        backend.upload(text("profile/", id, "/PP.jpg"), jpegBytes(Bitmap(64, 64), 80));
    backend.tools(false);

    auto& tool = world.create("tool").add<BundleGeneratorManager_Script>();
    tool.endRoutines();   // no records
    tool.shipped = folder + "/written";
    fs::create_directories(tool.shipped);
    const auto written = [&](std::string_view name) { return readFile(text(tool.shipped, "/", name)).value_or(""); };
    const auto firstLine = [&](std::string_view name) { return Utiliti::split(written(name), "\n").at(0); };
    const std::string empty = "soccer_challenge_top_401_1203_yearly_2026",
                      odd = "soccer_challenge_top_401_1202_yearly_2026";
    // These files are from an earlier run. One board has no results now and the other is damaged,
    // and neither may replace what is there.
    for (const auto& name : {empty, odd}) ASSERT_TRUE(writeFile(text(tool.shipped, "/", name), "earlier"));
    tool.isGenerateCache_Klasemen = tool.isGenerateCache_KontribusiTerbaik = tool.isGenerateCache_Top = true;
    const double start = Clock::real;
    while (tool.IsMakingSnapshots() && Clock::real < start + 1000) world.frame();

    // The boards are fetched one after another: half a second to begin, then seven seconds for
    // each team of the first league. With ten teams that would be 70.5 seconds, give or take two.
    EXPECT_NEAR(Clock::real - start, 0.5 + 7.0 * double(tool.GetMatchLiga().at(0)->listTim.size()), 2);
    // Two results of team 100 in 1007 give three points each.
    EXPECT_EQ(ScoreKlasemen::fromStringCache(firstLine("soccer_klasemen_1007_yearly_2026")).nilai, 6);
    EXPECT_EQ(ScoreDuelFavorit::fromStringCache(firstLine("soccer_clasico_1321_yearly_2026")).score_kita, 4);
    EXPECT_EQ(ScoreTop::fromStringCache(firstLine("soccer_challenge_top_401_1201_yearly_2026")).level, 7);
    const std::string supporters = "soccer_kontribusi_terbaik_1007_100_yearly_2026";
    // One line for each supporter. budi stands first with two goals against one.
    EXPECT_EQ(std::ranges::count(written(supporters), '\n'), 2);
    const auto best = ScoreKontribusiTerbaik::fromStringCache(firstLine(supporters));
    EXPECT_EQ(std::pair(best.hash_id, best.nama), std::pair(std::string("budi"), std::string("Ani")));
    EXPECT_EQ(written(empty), "earlier");
    EXPECT_EQ(written(odd), "earlier");
    // Only the damaged board is a failure; one without results is not counted.
    EXPECT_EQ(tool.snapshotsFailed, 1);

    // Only ani's photo is kept. The copy in the tool's folder and the one among the player's files
    // must be the same.
    const std::string photo = "cache_profile_ani_thumb50_PP.jpg";
    EXPECT_EQ(readFile(Folders::files() + "/" + photo), written(photo));
    EXPECT_EQ(store().getData(StorageManager_Script::CACHE_CONTENT, ""), photo + ";") << "an avatar needs no photo";
}

TEST(Catalogue, PoolsOfCups) {
    const Catalogue catalogue(ASSETS);
    // With the second argument true, the number names the column: 2 reads favorit2. Without it the
    // number is ignored, -1 means the full list, and a size that has no column gives an empty
    // text.
    EXPECT_EQ(catalogue.TeamList("GetTeam_SAFF", true, 2), catalogue.lists.find("name", "GetTeam_SAFF")["favorit2"]);
    EXPECT_EQ(catalogue.TeamList("GetTeam_SAFF", false, 8), catalogue.TeamList("GetTeam_SAFF"));
    EXPECT_EQ(catalogue.TeamList("GetTeam_SAFF", true, -1), catalogue.TeamList("GetTeam_SAFF"));
    EXPECT_EQ(catalogue.TeamList("GetTeam_SAFF", true, 3), "");
    authoring::Record two;
    two.set("pemain", "A, B");
    authoring::RecordBook book;
    book.add("131", two);
    // Two players do not make a team, so the check counts this one roster as wrong.
    EXPECT_EQ(CheckRosters(book, "SaveBundle_Team_Country_Others"), 1);
}
