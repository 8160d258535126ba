#pragma once
#include <string>

#include "tests/matches/MatchBench.hpp"

/// Looks at open play every few seconds, and measures how its pictures are laid out and what the display takes of them.
class Composition {
public:
    /// Plays on for sixty moments in changing stadiums and light, whose pictures it keeps in that folder, and prints
    /// each figure beside what it should be.
    static bool Holds(MatchBench& match, const std::string& into);
    /// Plays on until a goal and many men are in the picture, and nobody is cut off or behind the display.
    static void AwaitFullPicture(MatchBench& match);
    static void LeaveOutDisplay(bool out = true);   ///< of the next pictures

private:
    void Watch(MatchBench& match, int moments, const std::string& into);
    bool Judge() const;
    struct Hidden {
        float picture = 0;             ///< share of the pixels that the display changes by more than a tenth
        int men = 0, hiddenMen = 0;    ///< in the picture; with more than 30 % of them behind the display
        float weakestContrast = 100;   ///< of its texts
        std::string weakestText;
    };
    struct Moment {
        float ball = 0, stands = 0;   ///< from the top; how far down they reach: shares of the picture's height
        Hidden keys, pointer;
    };
    Moment Look(MatchBench& match, const std::string& file);

    std::vector<Moment> seen_;
};
