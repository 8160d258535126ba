/*
 * Feeds match results to a server over a temporary SQLite tree and checks the leaderboards that
 * its jobs make from them. Play fills a result, Send gives it the next key and a later time, and
 * At reads a board at the fixture's clock, which tests move to reach other days. Reading also
 * works off results that still wait, so some reads are there only for that effect. Several tests
 * then call Recompute and expect the same boards from the stored results as from the step-by-step
 * way. The last two tests check the text lines of single records without a server.
 */
#include "backend/server/board_jobs.hpp"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>

#include "community/leaderboards/ScoreDuelFavorit.hpp"
#include "community/leaderboards/ScoreKlasemen.hpp"
#include "community/leaderboards/ScoreKontribusi.hpp"
#include "community/leaderboards/ScoreKontribusiTerbaik.hpp"
#include "tests/rules/sample_results.hpp"

using sample_results::kMaker, sample_results::kMarch5_ms, sample_results::kOneDay_ms;

class BoardJobs : public testing::Test {
protected:
    void SetUp() override {
        std::filesystem::create_directories(folder);
        // The folder has to exist first, as a tree cannot be opened in one that is missing.
        Open();
        // The teams of match 1001 are stored before any result; team 13 gets its row on the board
        // from this list even if it has no result of its own.
        server->update(kMaker, {{Path("soccer_bundle_match", 1001, "tim"), "2;3;13"}}, now_ms);
    }
    void TearDown() override { std::filesystem::remove_all(folder); }
    // The new server is built before the old one is let go, so for a moment both have the file
    // open. Where that matters, reset the pointer first, as the test with the killed worker does.
    void Open() { server = std::make_unique<Server>(openSqliteTree(folder / "backend.db")); }

    // Keys start at 1001 and the clock moves 1 ms with each record, so key order and time order
    // agree. Afterwards sent is the key of the newest record, which the test of taking away uses
    // to name it.
    void Send(const char* table, Value::Map record) {
        server->update(kMaker, {{Path(table, ++sent), record}}, ++now_ms);
    }
    // Level 1 of 5 is the default, so an ordinary result wins no title; a test passes level 5 for
    // a final.
    void Play(const char* who, int game, int team, int opponent, int goals, int against, int level = 1) {
        Send("soccer_runtime",
             {{"hash_id", who},
              {"game_id", game},
              {"tim_kita", team},
              {"tim_lawan", opponent},
              {"score_kita", goals},
              {"score_lawan", against},
              {"level", level},
              {"level_max", 5}});
    }
    // The place must be a valid path, since the result of fromText is dereferenced unchecked.
    Value At(const std::string& place) { return server->read(kMaker, *Path::fromText(place), now_ms); }

    std::filesystem::path folder = std::filesystem::temp_directory_path() / text("board-jobs-", getpid());
    std::unique_ptr<Server> server;
    int64_t now_ms = kMarch5_ms;
    int sent = 1000;
};

// Team 2 plays 1:1, 2:0 and 4:1, which makes 1 + 3 + 3 = 7 points, two wins, one draw, 7 goals for
// and 2 against. Both wins are budi's, hence his 6 points and anna's rank 2.
TEST_F(BoardJobs, LeagueResultsMoveEveryPeriod) {
    Play("anna", 1001, 2, 3, 1, 1), Play("budi", 1001, 2, 3, 2, 0), Play("budi", 1001, 2, 13, 4, 1);
    for (const std::string period : {"daily/2024_3_5", "weekly/2024_3_1", "monthly/2024_3", "yearly/2024"}) {
        const auto team = ScoreKlasemen::FromRecord(At("soccer_klasemen/1001/" + period + "/2"));
        EXPECT_EQ(std::tuple(team.nilai, team.win, team.draw, team.gm, team.gk, team.urutan),
                  std::tuple(7, 2, 1, 7, 2, -703070));
        // Team 13 was only an opponent, and a result counts for tim_kita alone. Its rank is its
        // own number; being positive, it sorts behind the negative ranks of teams with points.
        EXPECT_EQ(At("soccer_klasemen/1001/" + period + "/13/urutan").whole(), 13) << "a team without results";
        EXPECT_EQ(At("soccer_kontribusi/1001/2/" + period + "/budi/nilai").whole(), 6);
        EXPECT_EQ(ScoreKontribusi::FromRecord(At("soccer_kontribusi_terbaik/1001/2/" + period + "/anna")).rank, 2);
        EXPECT_EQ(server->list(kMaker, *Path::fromText("soccer_daily_terbaik/1001/" + period), {"urutan"}, now_ms)
                      .at(0)
                      .value["score_kita"]
                      .whole(),
                  4);
    }
    EXPECT_EQ(At("soccer_daily_teraktif/1001/all/budi/jumlah").whole(), 2);
}

TEST_F(BoardJobs, DuelsChampionsAndChallenges) {
    Play("anna", 1301, 12, 7, 3, 1);
    for (int i = 0; i < 2; ++i)
        Send("test_soccer_clasico_raw", {{"game_id", 1301}, {"tim_kita", 12}, {"tim_lawan", 7}});
    // The pair is filed with the smaller id first, so 12 against 7 at 3:1 is read back as 7 with
    // 1:3. The count of 2 comes from the two raw records, not from the one match.
    const auto duel = ScoreDuelFavorit::FromRecord(At("soccer_clasico/1301/yearly/2024/7_12"));
    EXPECT_EQ(std::tuple(duel.tim_kita, duel.score_kita, duel.score_lawan, duel.jumlah), std::tuple(7, 1, 3, 2));
    EXPECT_EQ(At("soccer_kontribusi/1301/7_12/12/yearly/2024/anna/nilai").whole(), 3);

    // Only "won" wins at the last level: "semi" wins at level 4 of 5 and "lost" loses at level 5.
    Play("semi", 1101, 2, 3, 1, 0, 4), Play("lost", 1101, 2, 3, 0, 1, 5), Play("won", 1101, 2, 3, 1, 0, 5);
    const Value champions = At("soccer_sang_juara/1101");
    ASSERT_EQ(champions.map().size(), 1u);
    EXPECT_EQ(champions.map().begin()->second["hash_id"].text(), "won");

    // The board keeps the highest level: after 2, 7 and 3 it shows 2, 7 and 7.
    for (const int level : {2, 7, 3}) {
        Send("soccer_challenge_top_raw", {{"ap", 401}, {"g", 1201}, {"h", "anna"}, {"s_k", 40}, {"lv", level}});
        EXPECT_EQ(At("soccer_challenge_top/401/1201/daily/2024_3_5/anna/lv").whole(), level == 2 ? 2 : 7);
    }
}

TEST_F(BoardJobs, AClockThatWasWrongForADayEndsNoBoard) {
    const auto points = [&](const char* day) {
        return At(text("soccer_klasemen/1001/daily/", day, "/2/nilai")).whole();
    };
    Play("anna", 1001, 2, 3, 1, 0);
    const int64_t today_ms = now_ms;
    // A single result from 30 days ahead must not make the server believe that 5 March is over.
    now_ms += 30 * kOneDay_ms;
    Play("anna", 1001, 2, 3, 1, 0);
    EXPECT_EQ(points("2024_3_5"), 3);
    now_ms = today_ms;
    Play("anna", 1001, 2, 3, 1, 0);
    EXPECT_EQ(points("2024_3_5"), 6) << "the date is right again";
    // Now the days pass one after another with results on each, which does count as time gone by.
    // At the end it is 11 March, so the board of the 5th is gone and reads as 0, while that of the
    // 10th is still kept.
    for (int day = 1; day <= 6; ++day) {
        now_ms = today_ms + day * kOneDay_ms;
        Play("anna", 1001, 2, 3, 1, 0);
        (void)points("2024_3_5");   // the boards are made
    }
    EXPECT_EQ(points("2024_3_5"), 0) << "old boards go all the same";
    EXPECT_EQ(points("2024_3_10"), 3);
}

TEST_F(BoardJobs, AClockThatWasAheadForDaysIsForgivenAndBringsNobodyMore) {
    const auto boards = [&] { return At("soccer_klasemen/1001").json() + At("soccer_kontribusi/1001").json(); };
    const auto matches = [&](const std::string& period) {
        return At("soccer_klasemen/1001/" + period + "/2/jumlah").whole();
    };
    const int64_t today_ms = now_ms;
    // Days count from the first date and not from the last one played, so a list may step back as
    // well as forward.
    const auto playOn = [&](std::initializer_list<int> days) {
        for (const int day : days) {
            now_ms = today_ms + day * kOneDay_ms;
            Play("anna", 1001, 2, 3, 1, 0);
            (void)boards();   // they are made
        }
    };
    // Days 40 to 42 lie in the middle of April. Three of them in a row are enough to end the March
    // boards, unlike the single wrong day in the test before.
    playOn({0, 40, 41, 42});
    EXPECT_EQ(matches("monthly/2024_3"), 0) << "three days tell that March is over";
    Play("budi", 1001, 2, 3, 1, 0);   // still waits for its board when the date is put right
    playOn({0});
    // The ended boards come back with their old match and gain the new one: 1 + 1 = 2. Budi's
    // waiting match belongs to April and adds nothing here, but it does count for the year: 4 + 1
    // + 1 = 6.
    for (const char* period : {"daily/2024_3_5", "weekly/2024_3_1", "monthly/2024_3"}) EXPECT_EQ(matches(period), 2);
    EXPECT_EQ(matches("yearly/2024"), 6);
    playOn({60, 61, 62, 0, 1});   // and who does so again gains nothing
    // Of the five further matches, the two on days 0 and 1 fall in March, so the month goes from 2
    // to 4 and the year from 6 to 11.
    EXPECT_EQ(matches("monthly/2024_3"), 4);
    EXPECT_EQ(matches("yearly/2024"), 11);
    const std::string stood = boards();
    sample_results::Recompute(*server, now_ms);
    EXPECT_EQ(boards(), stood);
}

TEST_F(BoardJobs, SuperPointsCountAndALastWeekThatIsToldAgainDoesNot) {
    Value::Map lastWeek{{"hash_id", "anna"}, {"game_id", 1001}, {"tim_kita", 2}, {"score_kita", 1}, {"super_poin", 7}};
    Send("soccer_runtime", lastWeek);
    // The same result is sent again with season_end set. It must leave the points at 3 + 7 = 10
    // and add no latest match, yet it still enters the champion with rank 2.
    lastWeek.merge(Value::Map{{"level", 5}, {"level_max", 5}, {"rank", 2}, {"season_end", 1}});
    Send("soccer_runtime", lastWeek);
    // The first round looks at boards grown result by result; the Recompute at its end lets the
    // second round look at the same boards made from scratch.
    for (const char* made : {"one by one", "anew"}) {
        EXPECT_EQ(At("soccer_klasemen/1001/yearly/2024/2/nilai").whole(), 10) << made;
        EXPECT_EQ(At("soccer_kontribusi/1001/2/yearly/2024/anna/nilai").whole(), 10) << made;
        EXPECT_EQ(At("soccer_daily_terbaru/1001").map().size(), 1u) << made;
        const Value champions = At("soccer_sang_juara/1001");
        EXPECT_EQ(champions.map().begin()->second["rank"].whole(), 2) << made;
        sample_results::Recompute(*server, now_ms);
    }
}

TEST_F(BoardJobs, WhoChoosesHisKeysDoesNotChooseHisPlace) {
    const Caller budi{.id = "budi"};
    const auto send = [&](const std::string& key, Value::Map more = {}) {
        Value::Map result{{"hash_id", "budi"}, {"game_id", 1001}, {"tim_kita", 2}, {"score_kita", 1}};
        more.merge(result);
        server->update(budi, {{Path("soccer_runtime", key), more}}, ++now_ms);
    };
    // These keys sort behind the numeric ones, and the read after each send puts them on the
    // board. If keys decided what is latest, budi would hold all five places.
    for (int i = 0; i < 8; ++i) send(text("zzzzz", i)), (void)At("soccer_daily_terbaru");
    for (int i = 0; i < 6; ++i) Play(text("player", i).c_str(), 1001, 2, 3, 1, 0);
    // "!" sorts before digits and letters, yet this result came last and must stand at the end.
    // The five latest are then player2 to player5 and budi.
    send("!");
    for (const char* made : {"one by one", "anew"}) {
        const auto latest = server->list(kMaker, Path("soccer_daily_terbaru", 1001), {}, now_ms);
        ASSERT_EQ(latest.size(), 5u);
        EXPECT_EQ(latest.front().value["hash_id"].text(), "player2") << made;
        EXPECT_EQ(latest.back().value["hash_id"].text(), "budi") << made;
        sample_results::Recompute(*server, now_ms);
    }
}

TEST_F(BoardJobs, WhatIsTakenAwayLeavesNoTraceOnTheBoards) {
    const auto boards = [&] {
        std::string all;
        for (const BoardJob& job : boardJobs()) all += text(job.table, At(std::string(job.table)).json(), "\n");
        return all;
    };
    const auto play = [&](const char* who) {
        // One call leaves five records in soccer_runtime, which is the number that must remain
        // when one of the two players is taken away.
        Play(who, 1001, 2, 3, 3, 1), Play(who, 1001, 13, 2, 1, 1), Play(who, 1301, 2, 3, 4, 1),
            Play(who, 1101, 2, 3, 1, 0, 5);
        Play(who, 1201, 2, 3, 40, 0, 7);
        Send("soccer_challenge_top_raw", {{"ap", 401}, {"g", 1201}, {"h", who}, {"s_k", 40}, {"lv", 3}});
    };
    play("anna"), Send("soccer_clasico_raw", {{"game_id", 1301}, {"tim_kita", 2}, {"tim_lawan", 3}});
    const std::string before = boards();
    const auto takeAway = [&](const char* what, const std::string& which) {
        // The order goes straight to update and not through Send, so neither the record number nor
        // the clock moves.
        const Value order = Value::Map{{"status", "START"}, {what, which}};
        server->update(kMaker, {{Path("soccer_trigger", Jobs::kTakeAway), order}}, now_ms);
    };
    play("budi"), Play("budi", 1001, 2, 3, 9, 0);
    // This proves that budi did reach the boards, so his absence later means something. The read
    // also finishes his sums, so that taking him away has to undo them.
    EXPECT_NE(boards(), before);
    takeAway("record", text("soccer_runtime/", sent));
    // Without the 9:0 he keeps 3 + 1 goals in match 1001; with it there would be 13.
    EXPECT_EQ(At("soccer_daily_teraktif/1001/all/budi/gm").whole(), 4);
    takeAway("player", "budi");
    EXPECT_EQ(At("soccer_kontribusi").json().find("budi"), std::string::npos);
    const std::string after = boards();
    EXPECT_EQ(after.find("budi"), after.npos);
    EXPECT_EQ(At("soccer_klasemen/1001/yearly/2024/2/nilai").whole(), 3);
    EXPECT_EQ(At("soccer_klasemen/1001/yearly/2024/2/gm").whole(), 3);
    EXPECT_EQ(At("soccer_clasico/1301/yearly/2024/2_3/skor_satu").whole(), 4);
    EXPECT_EQ(At("soccer_runtime").map().size(), 5u);
    const std::string stood = At("soccer_kontribusi_terbaik").json();
    sample_results::Recompute(*server, now_ms);
    EXPECT_EQ(At("soccer_kontribusi_terbaik").json(), stood);
}

TEST_F(BoardJobs, NobodySendsWhatNobodyCanPlay) {
    const Value::Map odd[] = {
        {{"score_kita", INT32_MAX}},
        {{"score_kita", 1}, {"score_lawan", -INT32_MAX}},
        {{"super_poin", INT32_MAX}},
        {{"score_challenge", INT32_MAX}},
        {{"level", 100'000}}};
    // Impossible figures meet two barriers: a player's update is refused, and a record that is
    // stored all the same is skipped when the boards are made. The result differs from a plain one
    // only by the odd figures.
    for (const Value::Map& figures : odd) {
        Value::Map result{{"hash_id", "budi"}, {"game_id", 1001}, {"tim_kita", 2}};
        result.insert(figures.begin(), figures.end());
        EXPECT_THROW(server->update({.id = "budi"}, {{Path("soccer_runtime", "k"), result}}, now_ms), Refused);
        Send("soccer_runtime", result);   // from before this was looked at
    }
    EXPECT_EQ(At("soccer_klasemen").json(), "null");
}

TEST_F(BoardJobs, TheLeaderStaysFirstBeyond32Bits) {
    // 7 points gave a rank of -703070 above, so a point weighs about 100000. With the win the team
    // has 21477 points, which goes beyond 2147483647. The rank has to stop at that limit, since
    // wrapping round would turn it positive and put the leader last.
    server->update(kMaker, {{Path("soccer_klasemen", 1001, "yearly", 2024, 2), Value::Map{{"nilai", 21474}}}}, now_ms);
    Play("anna", 1001, 2, 3, 1, 0), Play("budi", 1001, 3, 2, 1, 0);
    EXPECT_EQ(At("soccer_klasemen/1001/yearly/2024/2/urutan").whole(), -INT32_MAX);
}

// The board of 5 March is still there on the 6th and 7th and gone on the 8th. The match of the 8th
// also falls outside the weekly board, which therefore counts 3 while the year counts 4.
TEST_F(BoardJobs, ADaysBoardGoesTwoDaysAfterItsEnd) {
    for (int day = 0; day <= 3; ++day, now_ms += kOneDay_ms) {
        Play("anna", 1001, 2, 3, 1, 0);
        EXPECT_EQ(At("soccer_klasemen/1001/daily/2024_3_5").exists(), day < 3) << day;
    }
    EXPECT_EQ(At("soccer_klasemen/1001/weekly/2024_3_1/2/jumlah").whole(), 3);
    EXPECT_EQ(At("soccer_klasemen/1001/yearly/2024/2/jumlah").whole(), 4);
}

// tests/kill-backend runs this with 10,000 results.
TEST_F(BoardJobs, KilledAgainAndAgainTheyEqualARecompute) {
    const char* wanted = getenv("BOARD_RESULTS");
    const int results = wanted ? atoi(wanted) : 600, days = 10;
    for (int day = 0; day < days; ++day) {
        now_ms += kOneDay_ms;
        server->update(kMaker, sample_results::Numbered(day * results / days, results / days), now_ms);
        // An open SQLite connection must not be carried into a forked process, so the parent
        // closes its own first and the worker opens one for itself.
        server.reset();
        const pid_t worker = fork();
        // The worker leaves through _exit, so it does not run on into the rest of the test or
        // through the parent's exit handlers.
        if (!worker) Open(), sample_results::WorkOff(*server, now_ms), _exit(0);
        // With 600 results the wait grows from 9 ms on the first day to 90 ms on the tenth, so the
        // kill strikes at different points of the work.
        usleep(useconds_t((day + 1) * results * 15));
        kill(worker, SIGKILL);
        // Waiting makes sure that the worker is gone, and its file locks with it, before the
        // parent opens the tree again.
        waitpid(worker, nullptr, 0);
        Open();
    }
    sample_results::WorkOff(*server, now_ms);
    std::map<Path, Value> boards, nothing;
    for (const BoardJob& job : boardJobs())
        boards[Path(job.table)] = At(std::string(job.table)), nothing[Path(job.table)] = {};
    // The boards are emptied first, so that Recompute has to build them from the results and
    // cannot pass by leaving the old ones alone.
    server->update(kMaker, nothing, now_ms);
    sample_results::Recompute(*server, now_ms);
    for (const auto& [table, before] : boards)
        EXPECT_TRUE(before.exists() && before == At(table.text())) << table.text();
}

// In a line xLx parts the fields and xCx parts name from value. A nickname that holds them, or
// ends in half of one, could add a field such as nilai 999 or swallow the next; the 19 fields and
// the values after the name show that it does not.
TEST(BoardRecords, ANicknameCannotForgeOrBreakALine) {
    for (const char* name : {"AxLxnilaixCx999", "A\nB", "AxxLxLxnilaixxCxCx999", "AxL", "Cx", "Lxnilai"}) {
        ScoreKontribusiTerbaik row;
        row.nama = name, row.asal = "Solo", row.nilai = -5, row.gk = 2;
        const std::string line = row.toStringCache();
        const auto read = ScoreKontribusiTerbaik::fromStringCache(line);
        EXPECT_EQ(line.find('\n'), line.npos);
        EXPECT_EQ(CacheLine::Decode(line).map().size(), 19u) << name;
        EXPECT_EQ(std::tuple(read.asal, read.nilai, read.gk), std::tuple("Solo", -5, 2)) << name;
    }
}

TEST(BoardRecords, LinesAreReadWhateverTheyHold) {
    const std::string line = "game_idxCx1301xLxtim_kitaxCx3xLxtim_lawanxCx7xLxscore_kitaxCx12xLxscore_"
                             "lawanxCx9xLxjumlahxCx21xLxurutanxCx1xLxlast_updatexCx0";
    EXPECT_EQ(ScoreDuelFavorit::fromStringCache(line).toStringCache(), line);
    // Each field is odd in its own way: tim comes twice and the later value stands, win is 2 to
    // the power of 32 and fits no int, gm has one separator too many, and gk carries a line
    // ending. The two unreadable numbers become 0.
    const auto odd = ScoreKlasemen::fromStringCache("timxCx1xLxtimxCx2xLxwinxCx4294967296xLxgmxCx1xCx2xLxgkxCx7\r");
    EXPECT_EQ(std::tuple(odd.tim, odd.win, odd.gm, odd.gk), std::tuple(2, 0, 0, 7));
}
