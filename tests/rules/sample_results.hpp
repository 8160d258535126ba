/*
 * Makes repeatable match results and drives a server until its jobs have nothing left to do.
 * Numbered builds one runtime record per number, plus a second raw record under the same key for
 * two of the games. Recompute writes a START trigger through the server and leaves the rest to
 * WorkOff, which runs jobs until the queue is empty.
 */
#pragma once
#include "backend/server/jobs.hpp"
#include "backend/server/server.hpp"
#include "engine/base/chance.hpp"

/// Raw results of all kinds from 500 players, for tests and benchmarks of the jobs.
namespace sample_results {

inline const Caller kMaker{.tool = true};
inline constexpr int64_t kMarch5_ms = 1709640000000, kOneDay_ms = 86'400'000;   // 2024, at noon

inline std::map<Path, Value> Numbered(int first, int count) {
    constexpr int kGames[] = {1001, 1001, 1001, 1002, 1101, 1301, 1201, 1401};
    std::map<Path, Value> records;
    for (int number = first; number < first + count; ++number) {
        // The number is the seed, so a record depends on its number alone and overlapping ranges
        // agree. The order of the draws below is part of the result: moving one changes those
        // after it.
        Chance luck{uint64_t(number)};
        const int player = luck.whole(1, 500), game = kGames[luck.whole(0, 7)], team = player % 18;
        // The step of 1 to 3 keeps a team from meeting itself, also past the end: team 17 plus 2
        // gives opponent 1.
        const int opponent = (team + luck.whole(1, 3)) % 18, goals = luck.whole(0, 6), level = luck.whole(1, 17);
        const std::string key = text("k", 10'000'000 + number), id = text("player", player);
        // In score_challenge the level outweighs the goals: level 3 with 4 goals gives 300004.
        records[Path("soccer_runtime", key)] = Value::Map{
            {"firebase_key", key},
            {"hash_id", id},
            {"game_id", game},
            {"tipe", game / 100 % 10},
            {"jagoan", team},
            {"avatar", 0},
            {"avatar_img", "avatar_kopi.jpg"},
            {"use_avatar", 1},
            {"token_fcm", ""},
            {"nama", text("Bayu", number)},
            {"asal", "Solo"},
            {"score_kita", goals},
            {"score_lawan", luck.whole(0, 3)},
            {"tim_kita", team},
            {"tim_lawan", opponent},
            {"level", level},
            {"level_max", 17},
            {"score", goals},
            {"score_challenge", goals + level * 100000},
            {"super_poin", 0},
            {"rank", luck.whole(1, 18)}};
        if (game == 1301)
            records[Path("soccer_clasico_raw", key)] =
                Value::Map{{"game_id", game}, {"tim_kita", team}, {"tim_lawan", opponent}};
        if (game == 1201)
            records[Path("soccer_challenge_top_raw", key)] =
                Value::Map{{"ap", 401}, {"g", game}, {"h", id}, {"s_k", goals}, {"lv", level}};
    }
    return records;
}

inline void WorkOff(Server& server, int64_t now_ms) {
    while (server.hasQueued()) server.runJobs(now_ms);
}

inline void Recompute(Server& server, int64_t now_ms) {
    server.update(kMaker, {{Path("soccer_trigger", Jobs::kEveryBoard), Value::Map{{"status", "START"}}}}, now_ms);
    WorkOff(server, now_ms);
}

}   // namespace sample_results
