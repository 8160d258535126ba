#pragma once
#include <map>
#include <string>

#include "tests/matches/MatchBench.hpp"

/// Watches how the men are drawn in open play: whether they lean into fast turns, and whether they stand like statues
/// just after a pass or a trap.
class Motion {
public:
    /// Four minutes of it. Prints each figure beside what it should be.
    static bool Holds(MatchBench& match);

private:
    void Watch(MatchBench& match, float seconds);
    bool Judge() const;
    struct Man;
    void Look(Man& man);
    void CountFlick(Man& man);

    int turns_ = 0, leantTurns_ = 0, touches_ = 0, frozen_ = 0, flicks_ = 0;
    std::map<std::string, int> frozenIn_;   // clips
};
