#pragma once
#include <vector>

#include "community/leaderboards/ScoreKlasemen.hpp"

/// The league goes on without the player: each day every team plays one match. A team stands where these have brought
/// it until people have won more for it, so that their wins never lower it. The player's own team has what was won for
/// it alone, also while that is nothing. It counts in the standings that are shown, where people share none, and is
/// stored nowhere.
struct PlayedOut {
    enum Period { Day, Week, Month, Year };
    static void Add(std::vector<ScoreKlasemen>& standings, int league, int own, Period period);
    /// Days since 1970, both included. Equal questions have equal answers.
    static void Add(std::vector<ScoreKlasemen>& standings, int league, int own, int firstDay, int lastDay);
};
