/*
 * Runs the game's services, its client and its backend together in a player's folder and checks
 * what reaches the tables, the saved game and the log. begin() builds the services in the world
 * and end() takes them down; restart() does both, so what is still known afterwards came from disk
 * or from the server. Tests act through client() and store(), let frames of 40 ms pass so that
 * calls are answered, and read the tables with a developer's rights through record() or asTool().
 */
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>

#include "app/AppManager_Script.hpp"
#include "backend/client/DeviceAccounts.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "backend/client/Outbox.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/preferences.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/ui.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "monetisation/Iklan.hpp"
#include "tests/engine/PlayersFolder.hpp"
#include "tests/rules/backend_bench.hpp"

namespace fs = std::filesystem;

namespace {
/// A game with its store, its backend and its files, in a player's folder of its own; it can be ended and started
/// again.
struct Client : PlayersFolder {
    std::string log;
    // logTo() hands back the logger it replaces; TearDown() puts that one in again, since the new
    // one holds this fixture's address. log is declared first because lines may arrive as soon as
    // the logger is set.
    std::function<void(std::string_view)> usualLog = logTo([this](std::string_view line) { log += text(line, "\n"); });

    void SetUp() override {
        Clock::startAt(1767582000000, 7 * 60);   // 10:00 in Jakarta on 5 January 2026
        begin();
    }
    void TearDown() override {
        backend.online(true);
        end();
        GlobalClass::MODE_APP = GlobalClass::MODE_PRODUCTION;
        logTo(usualLog);
    }
    void begin(int frames = 10) {
        world.rate(25);
        // These statics outlive world.clear(), so they are reset by hand; otherwise a second
        // begin() in the same process would find the settings and adverts of the run before.
        GlobalClass::ready = InGameState_Script::initDone = false;
        Settingan::mapSetting.clear();
        Iklan::listIklan.clear();
        Object& services = world.create("services");
        services.add<GlobalClass>();
        services.add<InGameState_Script>();
        services.add<AppManager_Script>();
        services.add<ProfileManager_Script>();
        services.add<ClassRuntime>();
        services.add<BonusManager_Script>();
        services.add<StorageManager_Script>();
        services.add<FirebaseManagement>();
        ::frames(frames);
    }
    // The components go before the backend they use is closed. Reloading the preferences makes the
    // next begin() start from saved values, as a new process would.
    void end() {
        world.clear();
        backend.close();
        Preferences::reload();
    }
    /// As a player does it who comes back later.
    void restart() {
        end();
        begin();
    }
    // Looks the instance up at each call, because restart() replaces the component; a reference
    // kept across it would dangle.
    static FirebaseManagement& client() { return *FirebaseManagement::instance; }
    static GlobalClass& store() { return *GlobalClass::instance; }
    static void write(const Path& path, const Value& value) {
        const auto written = answer(asTool([&] { return backend.update({{path, value}}); }));
        ASSERT_TRUE(written.ok()) << written.problem;
    }
    /// The only record below that place.
    static Value record(const Path& table) {
        ::frames(3);   // results wait for the save
        // Read as a tool, since players may not list all tables. Any number of rows but one is a
        // failure, so tests empty a table before they look at a second record there.
        const auto rows = answer(asTool([&] { return backend.list(table); }));
        EXPECT_EQ(rows->size(), 1u) << table.text();
        return rows->empty() ? Value() : rows->front().value;
    }
};
}   // namespace

TEST_F(Client, WhereSavedGamesMayLieTheBackendOpens) {
    // Builds a path of exactly 476 characters. A slash is added wherever the length so far is a
    // multiple of 200, so the added folder names have at most 199 characters and stay below the
    // 255 that common file systems allow. One character more must be refused.
    std::string longest = folder + "/";
    while (longest.size() < 476) longest += longest.size() % 200 ? 'x' : '/';
    end();
    ASSERT_EQ(Folders::data(longest), "");
    begin();
    EXPECT_TRUE(backend.isOpen()) << log;
    EXPECT_NE(Folders::data(longest + "x"), "");
}

TEST_F(Client, TheFlagsFollowTheConnectionUnlessThePlayerPlaysOffline) {
    const auto flags = [] { return text(client().firebaseReady, client().isConnected, client().isConnectedReal); };
    EXPECT_EQ(flags(), "truetruetrue");
    backend.online(false);
    EXPECT_EQ(flags(), "falsefalsefalse");
    // Playing offline holds the first two flags up when the line goes, while the third still
    // follows the line. It shows at the next loss, so the connection comes back in between.
    AppManager_Script::instance->isPlayOffline = true;
    backend.online(true);
    backend.online(false);
    EXPECT_EQ(flags(), "truetruefalse");
}

TEST_F(Client, ABackendThatCannotBeOpenedLeavesOnlyOfflinePlay) {
    // The backend must be closed before its folder goes. A plain file of the same name then keeps
    // the folder from being created, even for a process run as root, which missing rights would
    // not stop.
    end();
    fs::remove_all(folder + "/backend");
    ASSERT_TRUE(writeFile(folder + "/backend", "a file where the folder should be"));
    begin();
    EXPECT_FALSE(client().mDatabaseRef);
    EXPECT_FALSE(client().firebaseReady);
    client().SendStatistik(1, "Garuda");   // writes nothing and breaks nothing
    ::frames(5);
    EXPECT_NE(log.find("Only playing offline is possible"), log.npos) << log;
}

TEST_F(Client, TablesOfDevelopmentBuildsStandApart) {
    EXPECT_EQ(client().TABLE_AKUN, "akun");
    GlobalClass::MODE_APP = GlobalClass::MODE_DEVELOPMENT;
    // Table names are put together when the object is made: client() was built in production mode
    // and keeps its own, so it takes a new object to see the prefix.
    const BackendTables tables;
    EXPECT_EQ(tables.TABLE_AKUN, "test_akun");
    EXPECT_EQ(tables.TABLE_SOCCER_CLASICO_RAW, "test_soccer_clasico_raw");
    EXPECT_EQ(tables.TABLE_SOCCER_CLASICO, "soccer_clasico");
}

// Backend node, stored copy, getter: also in a later start without the server.
TEST_F(Client, APriceChangedInTheBackendCountsFromTheNextStartOn) {
    const auto all = answer(asTool([] { return backend.read(Path("soccer_setting", 401)); }));
    EXPECT_EQ(Settingan::mapSetting.size(), all->map().size());
    EXPECT_EQ(Settingan::getHargaShoot(), 1000);
    write(Path("soccer_setting", 401, "HARGA_SHOOT"), "1234");
    EXPECT_EQ(Settingan::mapSetting["HARGA_SHOOT"], "1234") << "the change arrives while the game runs";
    EXPECT_EQ(Settingan::getHargaShoot(), 1000) << "and counts later";
    restart();
    EXPECT_EQ(Settingan::getHargaShoot(), 1234);
    store().SetAllowedToUpdate();
    ::frames(2);

    // Without the line begin() leaves mapSetting empty, and the getter falls back on its default
    // of 1000. ReadSettinganArr() then brings in the stored copy, in which the price is 1234.
    backend.online(false);
    restart();
    EXPECT_EQ(Settingan::getHargaShoot(), 1000) << "nothing has come: the default";
    Settingan::ReadSettinganArr();   // what the shell does when the player chooses to play offline
    EXPECT_EQ(Settingan::getHargaShoot(), 1234);
}

TEST_F(Client, AResultSentAgainAfterAnEarlyEndCountsOnceAndIsNoError) {
    // The answer takes 4 s and ten frames are 0.4 s, so the game ends while the result still waits
    // in UNSENT_RECORDS_, and the restart sends it again. The 125 frames later on, 5 s, outlast
    // the slow answer.
    backend.delays(4000, 4000);
    client().SendSoccerScore("", 1001, 12, 12, 7, 3, 1, 3, 4, 18, 70, 2);
    ::frames(10);
    ASSERT_NE(store().getData("UNSENT_RECORDS_", ""), "") << "the answer has not come yet";
    backend.delays(0, 0);
    restart();
    ::frames(125);   // no answer overtakes a slow one
    EXPECT_EQ(record(Path("soccer_runtime"))["duel_key"].text(), "7_12");
    EXPECT_EQ(store().getData("UNSENT_RECORDS_", ""), "");
    EXPECT_EQ(log.find("refused"), log.npos) << log;
}

TEST_F(Client, WhatDidNotArriveIsSentAgainAlsoAfterARestart) {
    const auto results = [] { return answer(asTool([] { return backend.list(Path("soccer_runtime")); }))->size(); };
    const auto play = [] { client().SendSoccerScore("", 1001, 12, 12, 7, 3, 1, 3, 4, 18, 70, 2); };
    // Enough failures for all tries within the next 60 frames, 2.4 s; failNext(0) takes back those
    // that are left.
    backend.failNext(500);
    play();
    ::frames(60);
    backend.failNext(0);
    EXPECT_EQ(results(), 0u);
    ::frames(125);
    EXPECT_EQ(results(), 1u) << "the line is back";

    backend.failNext(500);
    play();
    ::frames(60);
    backend.failNext(0);
    restart();
    EXPECT_EQ(results(), 2u);

    end();   // and a whole evening without a backend
    // The database is moved away while it is closed, and the file in its place keeps the backend
    // shut for a whole run. Both results then have to come out of the saved game: the 2 from
    // before and 2 more make 4.
    fs::rename(folder + "/backend", folder + "/elsewhere");
    ASSERT_TRUE(writeFile(folder + "/backend", "a file where the folder should be"));
    begin();
    ASSERT_FALSE(backend.isOpen());
    play(), play();
    end();
    fs::remove(folder + "/backend");
    fs::rename(folder + "/elsewhere", folder + "/backend");
    begin();
    EXPECT_EQ(results(), 4u);
    EXPECT_EQ(store().getData("UNSENT_RECORDS_", ""), "");
}

TEST_F(Client, ResultsThatWaitFollowThePlayerToHisNewId) {
    const std::string before = store().getHashAplikasi();
    backend.failNext(500);
    client().SendSoccerScore("", 1001, 12, 12, 7, 3, 1, 3, 4, 18, 70, 2);
    client().SendVantrel_TopGlobal(1201, 12, 7, 40, 0, 3);
    Outbox::Send(Path("soccer_bonus", "today", before, "hash_id"), before);
    // Unlike the three records above, this one must not move to the new id, because that account
    // is somebody else's. It must not stay in the queue either.
    Outbox::Send(Path("akun", before, "asal"), "Solo");
    ::frames(60);
    store().setHashAplikasi("another");   // this one belongs to somebody else there
    backend.failNext(0);
    restart();
    EXPECT_EQ(record(Path("soccer_runtime"))["hash_id"].text(), "another");
    EXPECT_EQ(record(Path("soccer_challenge_top_raw"))["h"].text(), "another");
    EXPECT_EQ(answer(asTool([] { return backend.read(Path("soccer_bonus", "today")); }))->json(),
              R"({"another":{"hash_id":"another"}})");
    EXPECT_FALSE(answer(asTool([] { return backend.read(Path("akun", "another", "asal")); }))->exists());
    EXPECT_EQ(store().getData("UNSENT_RECORDS_", ""), "");
}

TEST_F(Client, TheBackendLearnsNothingThatTheSavedGameHasLost) {
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    // Files may now grow to 100 bytes, so saving the game fails as on a full disk. The hard limit
    // stays, because a process without special rights could not raise it again.
    const rlimit full{100, usual.rlim_max};
    // Going over the limit raises SIGXFSZ, which by default ends the process; when ignored, the
    // write fails with an error instead.
    std::signal(SIGXFSZ, SIG_IGN);
    const Path bonus("soccer_bonus", "today", store().getHashAplikasi());
    setrlimit(RLIMIT_FSIZE, &full);
    store().AddCoin(500);
    // Has to wait for a save that holds the 500 coins. Were it stored first, a game that ended now
    // would have lost the coins while the bonus counted as taken.
    Outbox::Send(bonus / "taken", 1);
    ::frames(60);
    setrlimit(RLIMIT_FSIZE, &usual);
    EXPECT_FALSE(answer(backend.read(bonus))->exists()) << "its coins would be gone with this run";
    ::frames(300);
    EXPECT_TRUE(answer(backend.read(bonus))->exists());
}

TEST_F(Client, AMatchResultHasItsFields) {
    store().setProfileNickname("dewi");
    store().setProfileAsal("Makassar");
    client().SendSoccerScore("", 1001, 12, 12, 7, 3, 1, 3, 4, 18, 70, 2);
    const Value result = record(Path("soccer_runtime"));
    EXPECT_EQ(result.map().size(), 21u) << result.json();
    EXPECT_FALSE(result["avatar_img"].exists());
    EXPECT_EQ(result["use_avatar"].whole(), 1);
    EXPECT_EQ(result["hash_id"].text(), store().getHashAplikasi());
    // The argument of whole() is what a missing number yields, so -1 tells a stored 0 from no
    // field at all.
    EXPECT_EQ(result["tipe"].whole(-1), 0);
    EXPECT_EQ(result["duel_key"].text(), "7_12");
    EXPECT_EQ(result["score_challenge"].whole(), 400003);
    EXPECT_EQ(result["token_fcm"], Value(""));
    write(Path("soccer_runtime"), {});

    store().setProfileAvatar("avatar_3.jpg");
    client().SendSoccerScore("", 1201, 12, 12, 7, 3, 1, 250, 3, 0, 0, 0);
    const Value challenge = record(Path("soccer_runtime"));
    EXPECT_EQ(challenge.map().size(), 22u);
    EXPECT_EQ(challenge["avatar_img"].text(), "avatar_3.jpg");
    EXPECT_EQ(challenge["tipe"].whole(), 2);
}

TEST_F(Client, OtherRecordsGoToTheirTables) {
    BonusManager_Script::instance->tanggal = "2026-01-05";
    store().saveData("BONUS_DAILY_", "2026-01-05");
    store().setCountry("ID");
    client().SendStatistikNew();
    EXPECT_EQ(record(Path("soccer_statistik", 401, "2026-01-05", "new", "ID"))["day_num"].whole(), 1);
    EXPECT_EQ(record(Path("soccer_statistik", "raw"))["country"].text(), "ID");

    // The country becomes a step of a path. Path::name() codes the text so that its slash leads to
    // no other table, while the field country keeps it as it came.
    store().setCountry("../akun");   // what comes from outside stays one name
    client().SendStatistikNew();
    EXPECT_EQ(
        record(Path("soccer_statistik", 401, "2026-01-05", "new", Path::name("../akun")))["country"].text(), "../akun");

    // A defeat of 0 to 1 gives 0 points, a draw of 2 to 2 gives 1 and a win of 3 to 1 gives 3. The
    // table is emptied after each duel, so that record() finds one row.
    const struct {
        int ours, theirs, points;
    } duels[] = {{0, 1, 0}, {2, 2, 1}, {3, 1, 3}};
    for (const auto& duel : duels) {
        client().SendSoccerScore_ClasicoFavorit(1301, 12, 7, duel.ours, duel.theirs);
        EXPECT_EQ(record(Path("soccer_clasico_raw"))["score"].whole(-1), duel.points);
        write(Path("soccer_clasico_raw"), {});
    }

    client().SendChat("abc", "dewi", "Makassar", "Ayo!");   // released by the backend at once
    EXPECT_EQ(record(Path("soccer_chat_v2", "abc"))["jagoan"].whole(), -1);
    ClassRuntime::instance->teamKita = std::make_shared<ClassTeam>();
    ClassRuntime::instance->teamKita->id = 5;
    client().SendSaran("Bagus", 5);
    EXPECT_EQ(record(Path("soccer_saran"))["jagoan"].whole(), 5);
}

TEST_F(Client, AnInstallKeepsTheMomentOfItsFirstRegistration) {
    const Path own("akun", store().getHashAplikasi());
    const auto account = [&] { return *answer(backend.read(own)); };
    const int64_t first = account()["timestamp"].whole();   // written when the first push token came
    EXPECT_GT(first, 0);
    EXPECT_EQ(account()["client_timestamp"].whole(), first);
    EXPECT_EQ(account()["token_fcm"].text(), store().getTokenFcm());

    write(own / "poin", 7);   // the profile's part of the record
    ::frames(50);
    // The 50 frames have moved the clock by 2 s, so client_timestamp must grow while timestamp
    // stays. Replacing the whole record instead of its own fields would lose poin.
    client().RegisterOrUpdateAkun();
    EXPECT_EQ(account()["timestamp"].whole(), first);
    EXPECT_GT(account()["client_timestamp"].whole(), first);
    client().UpdateProfileIdentity();
    EXPECT_EQ(account()["poin"].whole(), 7);

    // With no usable first moment the current one takes its place, which is later than first.
    store().setTimestamp("unreadable");
    client().RegisterOrUpdateAkun();
    EXPECT_GT(account()["timestamp"].whole(), first) << "the account is written all the same";
}

static Value Advert(const char* key, const char* message) {
    return Value::Map{
        {"firebase_key", key}, {"pesan", message},
        {"gambar", ""},        {"video", ""},
        {"link", ""},          {"start_date", ""},
        {"end_date", ""},      {"start_time", 0},
        {"end_time", 24},      {"status", 1},
        {"periodic", "1"},     {"display_mode", 3},
        {"last_update", 1},    {"last_update_str", "-"},
        {"urutan", key}};
}

TEST_F(Client, AdvertsFollowTheServerAndABadOneIsSkipped) {
    const auto shown = [] {
        std::string all;
        for (const Iklan& advert : Iklan::listIklan) all += advert.pesan + " ";
        return all;
    };
    write(Path("iklan", "1"), Advert("1", "one"));
    write(Path("iklan", "2"), Value::Map{{"pesan", "no advert"}, {"urutan", "2"}});
    write(Path("iklan", "3"), Advert("3", "three"));
    restart();
    EXPECT_EQ(shown(), "one three ");
    // From here on there is no restart: a changed, an added and a removed advert have to reach the
    // list while the game runs.
    write(Path("iklan", "1"), Advert("1", "new"));
    write(Path("iklan", "4"), Advert("4", "four"));
    write(Path("iklan", "3"), {});
    EXPECT_EQ(shown(), "new four ");
}

TEST_F(Client, AProfilePictureGetsItsSmallCopiesAndOnlyPicturesAreTaken) {
    Bitmap photo(300, 400);
    for (auto& pixel : photo.pixels) pixel = 0xffc02020;
    const std::string own = "profile/" + store().getHashAplikasi();
    client().UploadFile(own, "PP.jpg", jpegBytes(photo, 15));
    ::frames(3);
    client().DeleteFile(own, "PP.jpg");
    const auto small = answer(backend.fileBytes(own + "/thumb100_PP.jpg", FirebaseManagement::maxAllowedSize));
    const Bitmap copy = imageFromBytes(*small);
    EXPECT_EQ(copy.width, 100);
    EXPECT_EQ(copy.height, 100);
    // The limit of 1 MiB is far above the size of this picture, so the outcome can only come from
    // the deletion.
    EXPECT_EQ(answer(backend.fileBytes(own + "/PP.jpg", 1 << 20)).outcome, Outcome::Missing);
    EXPECT_FALSE(answer(backend.fileBytes(own + "/thumb100_PP.jpg", 10)).ok()) << "larger than allowed";

    const std::string picture = jpegBytes(photo, 15);
    EXPECT_FALSE(answer(backend.upload(own + "/PP.jpg", "no picture")).ok());
    EXPECT_FALSE(answer(backend.upload("profile/other/PP.jpg", picture)).ok());
    EXPECT_FALSE(answer(backend.upload(own + "/../other/PP.jpg", picture)).ok());

    const std::string thumb = own + "/thumb50_PP.jpg", coded = Utiliti::replace(thumb, "/", "%2F");
    for (const auto& address :
         {"gs://quarrix/" + thumb, "https://example.org/v0/b/quarrix/o/" + coded + "?alt=media"}) {
        client().start(client().DownloadFromFirebaseStorage(address));
        ::frames(6);
        EXPECT_TRUE(FirebaseManagement::mapGambar.contains(address)) << address;
    }
}

TEST_F(Client, SignInStoresTheAccountAndStartsTheCloudSave) {
    DeviceAccounts::keep(DeviceAccounts::Google, "dewi@example.org", "Dewi");
    client().SignInWithPlayGames();   // there is none of this kind: the other one is asked
    ::frames(5);
    EXPECT_EQ(store().getProfileEmail(), "dewi@example.org");
    EXPECT_EQ(store().getProfileName(), "Dewi");
    // The mail address turns into a key with _at_ for the @ and _ for the dot. The player may
    // write below the key of the account signed in, but not below that of another address.
    const auto save = answer(backend.update({{Path("email", Path::name("dewi_at_example_org"), "x", "coin"), 5}}));
    EXPECT_TRUE(save.ok()) << save.problem;
    EXPECT_FALSE(answer(backend.update({{Path("email", "rudi_at_example_org", "x", "coin"), 5}})).ok());
}

TEST_F(Client, WithoutAnAccountThePlayerIsAskedOnce) {
    Ui::start();
    SceneFile::assetsFolder(ASSETS);
    SceneFile::load("screens/sign-in.xml", world.root());
    DeviceAccounts& accounts = *DeviceAccounts::instance;
    ::frames(1);
    // When Play Games has no account the other kind is tried, so the player could be asked twice
    // in a row. Cancelling once has to settle both.
    client().SignInWithPlayGames();
    ::frames(2);
    EXPECT_TRUE(accounts.form->active());
    accounts.mail->text("no address");
    accounts.Submit();
    ::frames(10);
    EXPECT_TRUE(accounts.form->active());
    accounts.Cancel();
    ::frames(10);
    EXPECT_FALSE(accounts.form->active()) << "the other kind of account does not ask again";
    EXPECT_FALSE(store().getProfileEmail());
}

TEST_F(Client, PushMessagesReachTheInstall) {
    const std::string token = store().getTokenFcm();
    // find() reports an empty text at position 0, so without a token the check of the log below
    // would say nothing about a leak; the length shows that there is one.
    ASSERT_GT(token.size(), 20u);
    EXPECT_EQ(log.find(token), log.npos) << "the token stands in no log";
    write(
        Path("push", token, "m1"), Value::Map{{"notification", Value::Map{{"title", "Selamat"}, {"body", "Juara!"}}}});
    EXPECT_NE(log.find("title: Selamat"), log.npos) << log;
}

TEST_F(Client, CountryAndDateAreAnsweredByTheBackend) {
    const auto who = Value::fromJson(*answer(backend.get("/ip_mix")));
    ASSERT_TRUE(who);
    EXPECT_EQ((*who)["country"].text(), "ID");
    EXPECT_GE((*who)["ip"].text().size(), 6u);
    EXPECT_TRUE((*who)["city"].isText() && (*who)["user_agent"].isText());
    // A country in the preferences goes before the usual ID, and it counts at once, without a
    // restart.
    Preferences::set("COUNTRY", "BR");
    EXPECT_EQ((*Value::fromJson(*answer(backend.get("/ip_mix"))))["country"].text(), "BR");
    EXPECT_EQ(*answer(backend.post("/get_date")), "2026-01-05");
    EXPECT_FALSE(answer(backend.get("/get_date")).ok());
}
