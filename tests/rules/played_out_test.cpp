/*
 * Checks the filling up of a league table, in which teams get results for matches nobody has
 * really played. A table of twelve empty teams is filled by PlayedOut::Add and compared with sums
 * that any full round must obey, with a second run on the same input, and with tables that already
 * hold some points.
 */
#include "community/leaderboards/PlayedOut.hpp"

#include <gtest/gtest.h>

#include <algorithm>

static std::vector<ScoreKlasemen> league() {
    std::vector<ScoreKlasemen> teams(12);
    for (int i = 0; i < 12; ++i) teams[size_t(i)].tim = 100 + i;
    return teams;
}

TEST(PlayedOut, EachTeamMeetsEachOtherAndAWinForOneNeverLowersIt) {
    constexpr int kNobodys = -1;
    auto teams = league(), again = league();
    PlayedOut::Add(teams, 1007, kNobodys, 20000, 20010);
    PlayedOut::Add(again, 1007, kNobodys, 20000, 20010);
    int won = 0, drawn = 0, scored = 0, conceded = 0;
    for (size_t i = 0; i < teams.size(); ++i) {
        EXPECT_EQ(teams[i].jumlah, 11);
        EXPECT_EQ(teams[i].nilai, 3 * teams[i].win + teams[i].draw);
        EXPECT_EQ(teams[i].nilai, again[i].nilai);
        won += teams[i].win, drawn += teams[i].draw, scored += teams[i].gm, conceded += teams[i].gk;
    }
    // Each of the 66 matches adds 2 here, as one win or as two draws, which makes 132.
    EXPECT_EQ(2 * won + drawn, 12 * 11);
    EXPECT_EQ(scored, conceded);

    auto supported = league();
    for (const size_t won : {3, 5}) supported[won].jumlah = 1, supported[won].nilai = 1;
    // Twelve matches and 36 points exceed the 33 that eleven wins would bring, so this row must
    // stay as it is.
    supported[4].jumlah = 12, supported[4].nilai = 36;
    PlayedOut::Add(supported, 1007, supported[5].tim, 20000, 20010);
    EXPECT_EQ(supported[3].nilai, teams[3].nilai);
    EXPECT_EQ(supported[4].nilai, 36);
    EXPECT_EQ(supported[5].nilai, 1) << "the player's own team has what was won for it alone";
}

/// Who wins one match a day, with its seven super points, starts last and passes somebody each week.
TEST(PlayedOut, APlayerClimbsEachWeek) {
    constexpr int kFirstDay = 20000, kPlayedBefore = 75, kPointsADay = 10;
    int place = 12;
    for (int week = 1; week <= 3; ++week) {
        // A fresh table each week: 7, 14, then 21 matches, with 70, 140 and 210 points.
        auto teams = league();
        teams[0].jumlah = 7 * week, teams[0].nilai = 7 * week * kPointsADay;
        PlayedOut::Add(teams, 1007, teams[0].tim, kFirstDay - kPlayedBefore, kFirstDay + 7 * week);
        const int now =
            1 + int(std::ranges::count_if(teams, [&](const auto& row) { return row.nilai > teams[0].nilai; }));
        EXPECT_LT(now, place) << "week " << week;
        place = now;
    }
}
