#pragma once
#include <span>
#include <string_view>
#include <vector>

#include "engine/base/chance.hpp"
#include "tests/challenges/ChallengeBench.hpp"

/// What somebody means to do in an attempt. Each kind of challenge says what its figures are.
struct Plan {
    float when_s = 0, aim = 0;
    float bend_m = 0;   ///< in goal: how far he has seen this level's shot swerve
};

/// How far a person's hands stray from his plan.
class Scatter {
public:
    Scatter(Chance& dice, float strength) : dice_(dice), strength_(strength) {}   ///< 0: not at all
    float operator()(float deviation) const;                                      ///< normally distributed

private:
    Chance& dice_;
    float strength_;
};

/// Somebody who plays one kind of challenge with keys and stick.
struct ChallengePlayer {
    std::string_view kind;     ///< the name of its file of levels
    std::string_view button;   ///< on the home screen
    int winningOutcome;
    /// Watches an attempt that has just been started without touching anything. Gives the plans worth trying, in an
    /// order in which neighbours are alike.
    std::vector<Plan> (*watch)(ChallengeBench&);
    void (*play)(ChallengeBench&, Plan, const Scatter&);   ///< his presses in an attempt that has just been started
    /// One press so many s after the pass, or at a corner after it may be taken, whatever he sees.
    void (*playBlindly)(ChallengeBench&, float after_s) = nullptr;
};

std::span<const ChallengePlayer> ChallengePlayers();

struct Rhythm {
    float goals;     ///< share of his attempts
    float after_s;   ///< the pass he presses
};
/// Of somebody who does not look, at that level, from 0.
Rhythm BestRhythm(ChallengeBench& bench, const ChallengePlayer& player, int level);

// ---- of golden moments (MomentPlayers.cpp)
std::vector<Plan> WatchMoment(ChallengeBench& bench), WatchCorner(ChallengeBench& bench);
void PlayMoment(ChallengeBench& bench, Plan plan, const Scatter& scatter);
void PlayCorner(ChallengeBench& bench, Plan plan, const Scatter& scatter);
void CrossBlindly(ChallengeBench& bench, float after_s);
