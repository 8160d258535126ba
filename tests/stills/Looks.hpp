#pragma once
#include "tests/matches/MatchBench.hpp"

/// Stadiums and moods of the match that is being played, and what is measured in its pictures.
struct Looks {
    static constexpr const char* kStadiums[] = {"standard", "big", "haunted", "mini", "cool"};
    static constexpr const char* kMoods[] = {"evening", "night", "noon"};

    static void Choose(int stadium, int mood);
    static void Draw(int quality = 0);
    static void Shoot(const std::string& file, int quality = 0);
    /// Plays on from moment to moment and prints each figure beside what it should be.
    static bool FiguresHold(MatchBench& match);
};
