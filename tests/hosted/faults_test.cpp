/*
 * Runs the game's backend client against a real service process and a real PostgreSQL while
 * connections, processes and databases fail. A Player sends results and keeps the requests, and
 * goOn() runs the frames between them. Most tests end in expectAllOnce(), which waits for the
 * acknowledgements, then opens the database past the service and compares the boards with what was
 * sent.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "backend/server/backend.hpp"
#include "backend/server/server.hpp"
#include "backend/service/postgres_tree.hpp"
#include "engine/base/chance.hpp"
#include "engine/core.hpp"
#include "tests/hosted/BadLine.hpp"
#include "tests/hosted/ServiceProcess.hpp"

namespace {
/// The game's own side of a shared backend, with a player who sends results.
struct Player {
    explicit Player(const char* id, const std::string& address) : id(id) {
        client.signIn([id] { return Caller{.id = id}; });
        EXPECT_TRUE(client.open({.folder = folder.string(), .service = address}).result().ok());
        client.listen(&world.create(id).add<Component>(), Path::connection(), On::Value,
                      [this](const News& news) { connection += news.value.text() + " "; });
    }
    ~Player() {
        client.close();
        std::filesystem::remove_all(folder);
    }
    void sendResult() {
        const Value::Map result{{"hash_id", id},  {"game_id", 1001}, {"tim_kita", 2},
                                {"tim_lawan", 3}, {"score_kita", 1}, {"score_lawan", 0}};
        sent.push_back(client.update({{Path("soccer_runtime", client.newKey()), result}}));
    }
    // A request that is still under way or ended with an error does not count.
    size_t acknowledged() const {
        return size_t(std::ranges::count_if(sent, [](const auto& one) { return one.over() && one.result().ok(); }));
    }

    // Must stay declared before folder, whose initialiser reads it.
    const char* id;
    std::filesystem::path folder = std::filesystem::temp_directory_path() / text("shared-", getpid(), "-", id);
    std::string connection;   ///< all that he was told about it: "false true "
    Backend client;
    std::vector<Request<void>> sent;
};

void goOn(double seconds) {
    // A hundred frames of 10 ms make a second, as SetUp() sets the rate; goOn(0.01) is a single
    // frame.
    for (int frame = 0; frame < seconds * 100; ++frame) {
        world.frame();
        usleep(10'000);
    }
}

/// What the boards have counted for him.
int64_t counted(Server& server, const Player& player) {
    int64_t matches = 0;
    // Game 1001 and team 2 are those of sendResult(). All years are added up, so a run across New
    // Year loses nothing.
    const Value years = server.read({.tool = true}, Path("soccer_kontribusi", 1001, 2, "yearly"), 0);
    for (const auto& [year, board] : years.map()) matches += board[player.id]["jumlah"].whole();
    return matches;
}

// Waits up to 120 rounds of a second for the acknowledgements, then up to 60 for each player's
// boards, which may follow later. The second wait also ends when the count is too high, and the
// comparison then shows what was counted twice.
void expectAllOnce(const std::string& database, const std::vector<Player*>& players) {
    for (int wait_s = 0; wait_s < 120; ++wait_s) {
        goOn(1);
        if (std::ranges::all_of(players, [](Player* one) { return one->acknowledged() == one->sent.size(); })) break;
    }
    Server server(openPostgresTree(database));
    for (Player* player : players) {
        EXPECT_EQ(player->acknowledged(), player->sent.size()) << "every result is stored in the end";
        for (int wait_s = 0; wait_s < 60 && counted(server, *player) < int64_t(player->sent.size()); ++wait_s) goOn(1);
        EXPECT_EQ(counted(server, *player), int64_t(player->sent.size())) << "and counts once";
    }
}

struct SharedFaults : testing::Test {
    void SetUp() override {
        world.clear();
        world.rate(100);
        // One test sets the clock a year ahead; the tests after it must not inherit that.
        Clock::followSystem();
    }
};
}   // namespace

// tests/kill-backend runs this with many more kills.
TEST_F(SharedFaults, NoResultIsLostOrCountedTwiceWhateverBreaks) {
    const char* wanted = getenv("BACKEND_KILLS");
    const int faults = wanted ? atoi(wanted) : 12;
    TestDatabase database;
    ServiceProcess service(database);
    BadLine line(service.port());
    // Only budi goes through the line, so cutting it leaves anna alone, while a killed service or
    // database hits both.
    Player anna("anna", service.address()), budi("budi", line.address());
    Chance moments{uint64_t(getpid())};
    for (int fault = 0; fault < faults; ++fault) {
        for (int i = moments.whole(1, 12); i > 0; --i) {
            anna.sendResult(), budi.sendResult();
            // About half of the pairs get a frame of their own; the others pile up and leave
            // together.
            if (moments.odds(0.5f)) goOn(0.01);
        }
        // Up to 20 ms without a frame, so that the fault meets the service at varying points of
        // its work.
        usleep(useconds_t(moments.whole(0, 20'000)));
        // The kinds take turns: 12 faults bring each of them three times. In the last kind the
        // calls arrive but their answers do not, so a call sent again must not count twice.
        switch (fault % 4) {
        case 0: service.kill(), service.start(); break;
        case 1: database.kill(), database.start(); break;
        case 2: line.cut(); break;
        case 3: line.losesAnswers = true, goOn(0.7), line.losesAnswers = false; break;
        }
    }
    expectAllOnce(database.place(), {&anna, &budi});
}

TEST_F(SharedFaults, AStandbyTakesOverAndHasAllThatWasAcknowledged) {
    TestDatabase primary, standby(primary);
    const std::string either = text("host=", primary.folder(), ",", standby.folder(), " dbname=postgres user=postgres");
    ServiceProcess service(either), second(either);
    Player anna("anna", service.address()), budi("budi", second.address());
    for (int i = 0; i < 40; ++i) {
        // Strikes after 20 of the 40 pairs. What was acknowledged before is on the standby
        // already, and libpq finds it as the second host in the list.
        if (i == 20) primary.kill(), standby.promote();
        anna.sendResult(), budi.sendResult();
        goOn(0.02);
    }
    expectAllOnce(standby.place(), {&anna, &budi});
}

TEST_F(SharedFaults, WhoIsOfflineIsToldSoAndWhatHeSendsArrivesLater) {
    TestDatabase database;
    ServiceProcess service(database);
    BadLine line(service.port());
    line.isDown = true;
    Player anna("anna", line.address());
    const std::string& connection = anna.connection;
    const auto read = anna.client.read(Path("soccer_klasemen"));
    anna.sendResult();
    goOn(1);
    // A read without a connection waits instead of failing, and is answered once the line is back.
    EXPECT_FALSE(read.over());
    EXPECT_TRUE(anna.client.isOpen());
    EXPECT_EQ(connection.find("true"), connection.npos) << connection;
    line.isDown = false;
    goOn(3);
    EXPECT_TRUE(read.result().ok());
    EXPECT_TRUE(connection.ends_with("true ")) << connection;
    expectAllOnce(database.place(), {&anna});
}

TEST_F(SharedFaults, BoardsKeepTheirYearWhenThePlayersClockIsSet) {
    constexpr int64_t kYear_ms = 365 * 86'400'000ll;
    TestDatabase database;
    ServiceProcess service(database);
    Player anna("anna", service.address());
    const auto aheadAfterAWhile = [&] {
        for (int tenths = 0; tenths < 20; ++tenths) anna.client.watchClock(), goOn(0.1);
        return double(anna.client.ahead_ms());
    };
    const double before = aheadAfterAWhile();
    Clock::startAt(Clock::millis() + kYear_ms, Clock::utcOffset_min());
    // The player's clock jumps ahead by 365 days, 31,536,000,000 ms, so the lead measured over it
    // must fall by as much, give or take a minute.
    EXPECT_NEAR(aheadAfterAWhile(), before - kYear_ms, 60'000);
}

TEST_F(SharedFaults, AServerThatClosesKeptConnectionsIsNotTakenForOneThatIsGone) {
    TestDatabase database;
    ServiceProcess service(database);
    BadLine line(service.port());
    line.closesKept = true;
    Player anna("anna", line.address());
    const std::string& connection = anna.connection;
    for (int i = 0; i < 20; ++i) {   // each finds the connection of the one before
        anna.sendResult();
        for (int wait = 0; wait < 3000 && !anna.sent.back().over(); ++wait) goOn(0.01);
    }
    expectAllOnce(database.place(), {&anna});
    EXPECT_TRUE(connection.ends_with("true ")) << connection;
    // Searches from the first "true" on: a "false" before the first connection is allowed, one
    // after it is not.
    EXPECT_EQ(connection.find("false", connection.find("true")), connection.npos) << connection;
}
