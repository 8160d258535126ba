#pragma once
#include <string>

#include "tests/matches/MatchBench.hpp"

/// What people remember of a match, as pictures: corner, throw-in, goal and joy, men close up and in motion, penalties.
struct Scenes {
    static void Remember(MatchBench& match, const std::string& into);
    /// All who play, each from in front, and their heads.
    static void Introduce(MatchBench& match, const std::string& into);
    /// Each row has a second of a move that was not shown yet, in 12 pictures.
    static void Follow(MatchBench& match, const std::string& into, int rows);
    /// Each row is a shot that comes near a keeper, in 12 pictures. Tells whether a goal came of it.
    static void FollowShots(MatchBench& match, const std::string& into, int rows);
    /// Play from every choice of camera, then champions on the podium in each light.
    static void Celebrate(MatchBench& match, const std::string& into);
    /// Before a match: what somebody sees who watches until the kick-off.
    static void Open(MatchBench& match, const std::string& into);
    /// The opening, play and a corner, each in every stadium by day, evening and night.
    static void Light(MatchBench& match, const std::string& into);
    /// Instead of a match: kicker and keeper by day and night.
    static void Penalties(MatchBench& bench, const std::string& into);
};
