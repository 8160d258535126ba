#pragma once
#include <array>
#include <set>
#include <string>
#include <vector>

#include "engine/core.hpp"
#include "tests/matches/MatchBench.hpp"

/// Presses whatever can be pressed, and has the ball put in awkward places. After each such fit he comes to his senses:
/// then the match must go on for him, or the next one begin.
class WildUser {
public:
    WildUser(MatchBench& match, uint64_t seed) : match_(match), dice_(seed) {}
    /// Stops at the first thing that is wrong, and says what it is. Empty: nothing was.
    [[nodiscard]] std::string Play(int fits);

    bool tells = false;   ///< prints each press
    int presses = 0, matches = 0;
    std::set<std::string> pressed;   ///< the widgets that he has come across

private:
    void HaveFit();
    void PressAnything();
    void TouchWidget();
    void MisplaceBall();
    void Lift();
    void Wait(float seconds);
    void Tell(std::string_view what) const;

    std::string Recover();
    void GoOn();
    std::string WatchPlay();

    MatchBench& match_;
    Chance dice_;
    Hands hands_;
    std::optional<Vec2> finger_;   // where it lies
    bool launching_ = true;
};
