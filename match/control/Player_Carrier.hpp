#pragma once
#include <string>

#include "engine/core.hpp"

/// What a man remembers from frame to frame while the user steers him.
struct PlayerCarrier {
    // ---- a free ball at his feet that no contact has given him
    float timeToCollideBeruntun = 0;              ///< s since his colliders were renewed
    float timeToCollideBeruntunDeketBanget = 0;   ///< s that he has stood right on it
    float timeOnCollidedGaGuna = 0;               ///< s that it has lain there

    // ---- the stick, in this frame
    bool isManualTouch = false;   ///< the stick sends him...
    Vec3 vManualTouch;            ///< ...here

    // ---- a turn before a pass
    bool passingKitaPre = false;         ///< under way
    std::string passingKitaPreAnimasi;   ///< its clip; empty: he turns without one
    int passingKitaPreTrial = 0;         ///< how often the clip was started again

    // ---- a dodge trick, and the short run after it
    int isOnRunningPreStep = 0;
    float isOnRunningPreStepDuration = 0;   ///< s that its clip has failed to play
    std::string isOnRunningPreAnimasi;      ///< its clip
    int isOnPreRunningAnimasiTrial = 0;     ///< how often that was started again
    int isOnRunningPre_Pasca_Step = 0;

    float controllingSantuyBeforeStartRebut = 0;   ///< s that he has faced the computer's carrier
    bool isOnJumpingHeading = false;               ///< he jumps for a high ball...
    float isOnJumpingHeading_Duration = 0;         ///< ...since this many s
    bool isTimeToBerdiamDiri = false;              ///< he stands with the ball and does not run by himself...
    Vec3 isDistanceCukupJauhDariLawan_Position;    ///< ...until he has been steered away from here

    float timeKitaHolding = 0;            ///< s with the ball since the stick last steered him
    bool isAfterAssistPenerima = false;   ///< he has just stopped an assist, and stands at ease
    bool tackleSound = false;             ///< his last tackle came with a shout

    float prediksiPassingTime = 0;   ///< s since he chose whom a pass would go to
    float prediksiPassingLast = 0;   ///< game time of that choice
    int passType = 0;                ///< of the last pass asked for: 0 plain, 1 low, 2 high
};
