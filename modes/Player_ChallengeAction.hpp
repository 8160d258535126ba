#pragma once
#include <string_view>

#include "modes/ChallengePosisi.hpp"

/// What the place that he was put on in a challenge tells a player to do.
struct PlayerChallengeAction {
    bool isOnChallengeAksi = false;   ///< he follows it
    ChallengePosisi::Aksi isOnChallengeAksiTipe = ChallengePosisi::REST;
    int isOnChallengeAksiStep = 0;
    Ref<Object> isOnChallengeAksiTarget;
    Ref<Object> isOnChallengeAksiTargetDuo1, isOnChallengeAksiTargetDuo2;   ///< of actions that have two
    float timeToRetryAksi = 0;     ///< s until the action's clip is asked for again
    float timeOnRestDynamic = 0;   ///< s spent in REST_DYNAMIC
    std::string_view actionHeadingAnim = "3D_jump_head", actionJUmpAnim = "nux_jump_vestrano_high",
                     actionKickKerasAnim = "kick_keras";
};
