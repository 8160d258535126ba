/*
 * Kills processes that are storing results and checks that the database file has kept all that was
 * acknowledged. The parent forks one or two games on the same file; each stores numbered results
 * and reports a number through its pipe once the update has returned. After the kill the parent
 * compares the last number told with the count in the file, and it ends with a recount of the
 * board.
 */
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "backend/server/server.hpp"
#include "engine/base/chance.hpp"

namespace {
constexpr int kFields = 20;

std::string keyOf(const std::string& who, int number) { return text(who, '-', 1000000 + number); }

/// One game that stores results without pause. After each acknowledged one it tells the number.
[[noreturn]] void storeResults(const std::string& file, const std::string& who, int toParent) {
    Server server(openSqliteTree(file));
    const Caller me{.id = who};
    // Goes on from the stored count, so a game started again after a kill neither skips a number
    // nor uses one twice.
    int number = int(server.read({.tool = true}, Path("akun", who, "count"), 0).whole());
    while (true) {
        ++number;
        Value::Map result{{"hash_id", who}, {"game_id", 1001}, {"score_kita", number % 5}};
        for (int i = 0; i < kFields; ++i) result[text("field", i)] = number;
        // The result and the count go in one update, so a kill must leave both or neither; the
        // parent relies on this.
        server.update(
            me, {{Path("soccer_runtime", keyOf(who, number)), result}, {Path("akun", who, "count"), number}}, number);
        if (write(toParent, &number, sizeof number) != sizeof number) _exit(1);
        if (number % 3 == 0) server.runJobs(number);
    }
}

struct Game {
    std::string who;
    int acknowledged = 0;
    pid_t process = 0;
    int pipe = 0;

    void start(const std::string& file) {
        int ends[2];
        ASSERT_EQ(::pipe(ends), 0);
        process = fork();
        if (!process) storeResults(file, who, ends[1]);
        // The parent's copy of the writing end must go: with it open, the reading loop in
        // killAndCount() would never meet the end of the pipe and would hang.
        close(ends[1]);
        pipe = ends[0];
    }
    void waitForResult() const {
        pollfd result{pipe, POLLIN, 0};
        poll(&result, 1, 60'000);
    }
    // SIGKILL cannot be caught, so the game gets no chance to tidy up. Once it is gone, the pipe
    // is read to its end and the last number counts; if none came, the number of the round before
    // stays.
    void killAndCount() {
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
        for (int number; read(pipe, &number, sizeof number) == sizeof number;) acknowledged = number;
        close(pipe);
    }
};
}   // namespace

// tests/kill-backend runs this a thousand times over; a normal run is short.
TEST(BackendKill, NothingAcknowledgedIsLostAndNothingIsHalfWritten) {
    const char* wanted = getenv("BACKEND_KILLS");
    const int kills = wanted ? atoi(wanted) : 12;
    const auto folder = std::filesystem::temp_directory_path() / text("kill-", getpid());
    std::filesystem::create_directories(folder);
    const std::string file = folder / "backend.db";
    { openSqliteTree(file); }

    Chance moments{uint64_t(getpid())};
    Game games[] = {{"anna"}, {"budi"}};
    for (int round = 0; round < kills && !testing::Test::HasFailure(); ++round) {
        // Rounds take turns: 0 kills one game at a random moment, 1 waits for a result first, 2
        // runs two games.
        const bool both = round % 3 == 2;   // two games on one file
        games[0].start(file);
        if (both) games[1].start(file);
        if (round % 3 == 1) games[0].waitForResult();   // at other times it may die while it opens the file
        usleep(useconds_t(moments.whole(8000, 120000)));
        games[0].killAndCount();
        if (both) games[1].killAndCount();

        const auto tree = openSqliteTree(file);
        for (Game& game : games) {
            // A kill may fall between storing a result and telling its number. With 41
            // acknowledged the file may therefore say 41 or 42, but not 40, and no result may lie
            // beyond the count.
            const int count = int(tree->get(Path("akun", game.who, "count")).whole());
            ASSERT_GE(count, game.acknowledged) << "an acknowledged result of " << game.who << " is lost";
            ASSERT_LE(count, game.acknowledged + 1);
            ASSERT_FALSE(tree->get(Path("soccer_runtime", keyOf(game.who, count + 1))).exists());
            const Value last = tree->get(Path("soccer_runtime", keyOf(game.who, count)));
            for (int i = 0; count && i < kFields; ++i)
                ASSERT_EQ(last[text("field", i)].whole(), count) << "half written";
            game.acknowledged = count;   // one more may have been stored than told
        }
    }

    // Whatever was cut off, the board holds what a recount of all results finds.
    Server server(openSqliteTree(file));
    const Caller tool{.tool = true};
    while (server.hasQueued()) server.runJobs(0);
    const Value board = server.read(tool, Path("soccer_daily_terbaru"), 0);
    server.update(tool, {{Path("soccer_trigger", "soccer_scheduler_terbaru"), Value::Map{{"status", "START"}}}}, 0);
    server.runJobs(0);
    EXPECT_TRUE(board.exists());
    EXPECT_EQ(server.read(tool, Path("soccer_daily_terbaru"), 0).json(), board.json());
    std::printf("%d kills, %d results acknowledged, none lost\n", kills, games[0].acknowledged + games[1].acknowledged);
    std::filesystem::remove_all(folder);
}
