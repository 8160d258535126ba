/*
 * Tests the PostgreSQL tree on a temporary server of its own for each test, prepared in SetUp().
 * Some tests compare it with a nested map or with the SQLite tree; others open several connections
 * to one database and interleave their transactions by hand on one thread, so the order of the
 * lines is the order of events. The rest look at speed, at the amount written, and at questions
 * given up or refused.
 */
#include "backend/service/postgres_tree.hpp"

#include <gtest/gtest.h>

#include <filesystem>

#include "backend/server/board_jobs.hpp"
#include "backend/server/jobs.hpp"
#include "backend/service/postgres.hpp"
#include "tests/hosted/TestDatabase.hpp"
#include "tests/rules/random_tree.hpp"
#include "tests/rules/sample_results.hpp"

using sample_results::kMaker, sample_results::kMarch5_ms, sample_results::kOneDay_ms;

struct PostgresTree : testing::Test {
    TestDatabase database;
    void SetUp() override { preparePostgres(database.place()); }
};

TEST_F(PostgresTree, AnswersLikeANestedMapWhateverIsWritten) {
    random_tree::Compare(*openPostgresTree(database.place()), 400);
}

TEST_F(PostgresTree, MakesTheSameBoardsAsTheFileToTheRow) {
    const auto folder = std::filesystem::temp_directory_path() / text("same-boards-", getpid());
    std::filesystem::create_directories(folder);
    Server file(openSqliteTree(folder / "backend.db")), hosted(openPostgresTree(database.place()));
    const auto compare = [&](const char* when) {
        for (const BoardJob& job : boardJobs()) {
            const Path table((job.table));
            // Two missing boards would be equal as well, so each must also exist.
            const Value boards = file.read(kMaker, table, 0);
            EXPECT_TRUE(boards.exists() && boards == hosted.read(kMaker, table, 0)) << table.text() << when;
        }
    };
    for (int64_t day = 0; day < 9; ++day) {   // some boards are deleted meanwhile
        // Each day starts 200 numbers further on, so the nine days bring 1800 different results.
        const auto results = sample_results::Numbered(int(day) * 200, 200);
        for (Server* server : {&file, &hosted}) {
            server->update(kMaker, results, kMarch5_ms + day * kOneDay_ms);
            sample_results::WorkOff(*server, kMarch5_ms + day * kOneDay_ms);
        }
    }
    compare(", result by result");
    Jobs::mostGathered = 700;
    for (Server* server : {&file, &hosted}) sample_results::Recompute(*server, kMarch5_ms + 9 * kOneDay_ms);
    compare(", made anew");

    // The first 20 and the last 20 by rank, 7 without a field to sort by, and 5 by name.
    for (const Query& query : {Query{"urutan", 20}, Query{"urutan", 0, 20}, Query{"", 7}, Query{"nama", 5}}) {
        const Path board("soccer_kontribusi_terbaik", 1001, 3, "yearly", 2024);
        EXPECT_EQ(file.list(kMaker, board, query, 0), hosted.list(kMaker, board, query, 0));
    }
    std::filesystem::remove_all(folder);
}

TEST_F(PostgresTree, WhomACheaterHasPushedOffTheBoardsComesBackWhenHisResultsGo) {
    Server server(openPostgresTree(database.place()));
    // Table names and contents as one text, so that a single comparison covers all five tables.
    const auto boards = [&] {
        std::string all;
        for (const char* table : {"soccer_daily_terbaik", "soccer_daily_terbaru", "soccer_sang_juara",
                                  "soccer_challenge_best_level", "soccer_challenge_top"})
            all += text(table, server.read(kMaker, Path(table), kMarch5_ms).json(), "\n");
        return all;
    };
    server.update(kMaker, sample_results::Numbered(0, 200), kMarch5_ms);
    sample_results::WorkOff(server, kMarch5_ms);
    const std::string honest = boards();

    std::map<Path, Value> lies;
    const int64_t came_ms = kMarch5_ms + 1;
    for (int i = 0; i < 60; ++i) {
        const Path place("soccer_runtime", text("lie", i));
        // The games alternate between 1001 and 1201, so each gets 30 of the 60 lies.
        lies[place] =
            Value::Map{{"hash_id", "cheat"}, {"game_id", 1001 + i % 2 * 200}, {"tim_kita", 2}, {"tim_lawan", 3},
                       {"score_kita", 99},   {"score_challenge", 99'999'999}, {"level", 999}};
    }
    server.update(kMaker, lies, came_ms);
    sample_results::WorkOff(server, came_ms);
    // Without this the last comparison would also pass if the lies had never reached a board.
    EXPECT_NE(boards(), honest);
    // The cheater's results are taken away by a job, so the order is only written here and carried
    // out by WorkOff().
    const Value order = Value::Map{{"status", "START"}, {"player", "cheat"}};
    server.update(kMaker, {{Path("soccer_trigger", Jobs::kTakeAway), order}}, came_ms);
    sample_results::WorkOff(server, came_ms);
    EXPECT_EQ(boards(), honest);
}

TEST_F(PostgresTree, OfTwoPlayersWhoTakeANicknameAtTheSameTimeOneGetsIt) {
    const auto anna = openPostgresTree(database.place()), budi = openPostgresTree(database.place());
    const Path name("username", "garuda");
    // Both begin before either writes, so both find the name free. The first commit wins, and the
    // second must fail instead of overwriting it.
    anna->begin(TreeDriver::Access::Write, 1), budi->begin(TreeDriver::Access::Write, 1);
    EXPECT_FALSE(anna->get(name).exists() || budi->get(name).exists());
    anna->put(name / "hash_id", "anna");
    anna->commit();
    budi->put(name / "hash_id", "budi");
    EXPECT_THROW(budi->commit(), Outrun);
    // Shows too that budi's connection can still be used after its failed commit.
    Transaction after(*budi, TreeDriver::Access::Read, 2);
    EXPECT_EQ(budi->get(name / "hash_id").text(), "anna");
}

TEST_F(PostgresTree, ALongChatIsReadAsQuicklyAsAShortOne) {
    // Every 500th message goes to the short chat: 100 there, 49,900 in the long one.
    Postgres(database.place())
        .ask(
            "INSERT INTO node(parent, key, at, doc) SELECT 'soccer_chat_v2/' || CASE WHEN i % 500 = 0 THEN 'short' "
            "ELSE "
            "'long' END, i, 1, jsonb_build_object('pesan', 'Ayo!', 'last_update', i) FROM generate_series(1, 50000) i");
    const auto tree = openPostgresTree(database.place());
    const auto reading_s = [&](const char* chat) {
        const auto before = std::chrono::steady_clock::now();
        const auto messages = tree->children(Path("soccer_chat_v2", chat), {"last_update", 0, 70});
        const std::chrono::duration<double> taken = std::chrono::steady_clock::now() - before;
        EXPECT_EQ(messages.size(), 70u);
        // The last 70 of the short chat run from 15,500 to 50,000, so even the oldest of them is
        // above the limit; the first 70 would begin at 500.
        EXPECT_GT(messages.front().value["last_update"].whole(), 14'000);
        return taken.count();
    };
    double long_s = 9, short_s = 9;   // the best of each, in turns: other work on the machine comes and goes
    for (int i = 0; i < 100; ++i)
        long_s = std::min(long_s, reading_s("long")), short_s = std::min(short_s, reading_s("short"));
    // The long chat has 499 times as many messages, so reading it whole would break this limit by
    // far.
    EXPECT_LT(long_s, 5 * short_s);
}

TEST_F(PostgresTree, AChangeThatIsCommittedLateIsSeenAllTheSame) {
    const auto slow = openPostgresTree(database.place()), quick = openPostgresTree(database.place());
    const auto change = [](TreeDriver& tree, const char* place) { tree.put(Path("iklan", place, "x"), 1); };
    const int64_t before = quick->lastChange();
    // The slow one writes first and commits last, so its change turns up only after a later one
    // has been seen.
    slow->begin(TreeDriver::Access::Write, 1);
    change(*slow, "slow");
    slow->countChildren(Path("iklan"));   // it has been sent
    {
        Transaction writing(*quick, TreeDriver::Access::Write, 1);
        change(*quick, "quick");
        writing.commit();
    }
    // Taken while the slow change is still open. If this mark simply went past it, the question
    // after the commit would never report it.
    const int64_t between = quick->lastChange();
    std::string seen;
    for (const Path& path : quick->changesAfter(before)) seen += path.text() + " ";
    slow->commit();
    for (const Path& path : quick->changesAfter(between)) seen += path.text() + " ";
    EXPECT_NE(seen.find("slow"), seen.npos) << seen;
    EXPECT_NE(seen.find("quick"), seen.npos) << seen;
}

TEST_F(PostgresTree, ManyChangesOfARowWriteItOnce) {
    Postgres besides(database.place());
    besides.ask("INSERT INTO node(parent, key, at, doc) SELECT 'akun', 'me', 1, jsonb_object_agg('k' || i, random()) "
                "FROM generate_series(1, 6000) i");   // some 200 KB that cannot be packed
    const auto written = [&] {
        // The position in the write-ahead log as a number of bytes, so the difference of two calls
        // is what was written between them.
        return besides.ask("SELECT pg_wal_lsn_diff(pg_current_wal_insert_lsn(), '0/0')::bigint").number(0, 0);
    };
    std::map<Path, Value> changes;
    // Odd fields get a number and even ones an empty value, which deletes them. That makes 250
    // deletions, of which 249 find a field.
    for (int i = 0; i < 500; ++i) changes[Path("akun", "me", text("k", i))] = i % 2 ? Value(i) : Value();
    const int64_t before = written();
    Server server(openPostgresTree(database.place()));
    server.update({"me"}, changes, 1);
    // Rewriting some 200 KB for each of the 500 changes would come to about 100 MB, ten times this
    // limit.
    EXPECT_LT(written() - before, 10 << 20);
    const Value account = server.read({"me"}, Path("akun", "me"), 1);
    EXPECT_EQ(account.map().size(), 6000u - 249);   // k0 was never there
    EXPECT_EQ(account["k3"], Value(3));
}

TEST_F(PostgresTree, TheDatabaseStopsWhatNobodyWaitsForAnyMore) {
    Postgres besides(database.place()), line(database.place());
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(300);
    // Gives up after 300 ms, long before the sleep of 1000 seconds could end.
    line.givesUp = [&] { return std::chrono::steady_clock::now() > end; };
    EXPECT_THROW(line.ask("SELECT 1 FROM pg_sleep(1000)"), TookTooLong);
    EXPECT_TRUE(line.isLost());
    const auto sleeps = [&] {
        // The pattern ends with the bracket, while this question's own text has a quote after it
        // and so does not find itself.
        return besides.ask("SELECT 1 FROM pg_stat_activity WHERE state = 'active' AND query LIKE '%pg_sleep(1000)'")
            .count();
    };
    // The server may need a moment to notice, so it gets up to 60 seconds.
    for (int tenths = 0; tenths < 600 && sleeps(); ++tenths) usleep(100'000);
    EXPECT_FALSE(sleeps());
}

TEST_F(PostgresTree, WhatCannotBeStoredIsRefusedAndTheNextIsStored) {
    Server server(openPostgresTree(database.place()));
    // The length is given because the text would otherwise end at its zero byte, which PostgreSQL
    // cannot store in a text.
    EXPECT_THROW(server.update({"me"}, {{Path("akun", "me", "asal"), std::string("a\0b", 3)}}, 1), Refused);
    server.update({"me"}, {{Path("akun", "me", "nama"), "Anna"}}, 1);
    // Only the name is there: the refused change left nothing behind, and the server went on
    // working.
    EXPECT_EQ(server.read({"me"}, Path("akun", "me"), 1).json(), R"({"nama":"Anna"})");
}
