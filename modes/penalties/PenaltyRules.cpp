/*
 * Tells when a shoot-out is over and how often the computer's keeper guesses.
 */
#include "modes/penalties/PenaltyRules.hpp"

namespace penalty {
bool IsDecided(Standing now) {
    if (now.ourKicks != now.theirKicks) return false;
    const int pairs = now.ourKicks, lead = std::abs(now.ours - now.theirs);
    // 3:0 ends it after three pairs, 3:1 after four, any lead from five on.
    return (pairs == 3 && lead > 2) || (pairs >= 4 && lead >= 2) || (pairs >= 5 && lead > 0);
}

int GuessesInHundred(int level) { return level <= 3 ? 90 : level <= 8 ? 70 : level <= 11 ? 50 : 0; }
}   // namespace penalty
