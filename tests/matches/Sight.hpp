#pragma once
#include <array>

#include "match/engine/MatchBasics.hpp"

inline constexpr Vec3 kTheirGoal{0, 0, kGoalLine_z};

/// What a person before the screen sees of the match at one moment: places, and who has the ball. No intentions.
struct Sight {
    enum class Ball { Free, Ours, Theirs, InHands };

    bool playing = false;   ///< open play
    Ball has = Ball::Free;
    Vec3 ball, ballVelocity;
    Vec3 me, facing;   ///< the man with the ring
    std::array<Vec3, kOutfieldPlayers> mates, opponents;
    Vec3 theirKeeper;
    int lead = 0;            ///< goals
    bool onTarget = false;   ///< says the picture of the goal at the top of the screen

    static Sight Now();
    /// Where he expects everything to be a little later, as things have moved since `before`.
    Sight Ahead(const Sight& before, float between_s, float ahead_s) const;
};
