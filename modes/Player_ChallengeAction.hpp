#pragma once
#include "modes/ChallengePosisi.hpp"

/// What the place that he was put on in a challenge tells a player to do.
struct PlayerChallengeAction {
    bool isOnChallengeAksi = false;   ///< he follows it
    ChallengePosisi::Aksi isOnChallengeAksiTipe = ChallengePosisi::REST;
    int isOnChallengeAksiStep = 0;
    Ref<Object> isOnChallengeAksiTarget;
    Ref<Object> isOnChallengeAksiTargetDuo1, isOnChallengeAksiTargetDuo2;   ///< of actions that have two
};
