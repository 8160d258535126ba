#pragma once
#include <vector>

#include "community/leaderboards/ScoreKlasemen.hpp"

/// The league goes on without the player: each day every team plays one match, and those that nobody plays for get what
/// they have won there. It counts in the standings that are shown, and is stored nowhere.
struct PlayedOut {
    enum Period { Day, Week, Month, Year };
    static void Add(std::vector<ScoreKlasemen>& standings, int league, Period period);
    /// Days since 1970, both included. Equal questions have equal answers.
    static void Add(std::vector<ScoreKlasemen>& standings, int league, int firstDay, int lastDay);
};
