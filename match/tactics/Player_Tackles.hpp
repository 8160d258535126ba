#pragma once
#include "engine/core.hpp"

/// A player going for the ball that his team does not have (STOLE_BALL).
struct PlayerChase {
    bool isOnStole_DiemDulu = false;        ///< the steal pause runs: he stands off, facing the carrier
    bool isOnStole_DiemDuluDone = false;    ///< this chase has had its pause
    float isOnStole_DiemDuluDuration = 0;   ///< s of that pause
    bool StoleOnDirectAttack = false;       ///< the carrier runs straight at him: he goes for the man, not ahead of him

    // Clocks of the collider pulses that make the ball notice him again, in s.
    float timeToActivateColliderOnStole = 0;   ///< at a carrier who stands still

    Ref<Object> noLawanTransformOnStole, lawanOnStole;   ///< himself, once he has chased one of the user's carriers
};

/// Beside the carrier of the others, without a slide.
struct PlayerShadow {
    static constexpr SquaredDistance kShadowsWithin = 3.5_m;

    bool closesCarriersWay = false;   ///< he has nothing else to do, and the carrier runs past him
    float shadows_s = 0;              ///< so long the user's man has only stood in his way
};

/// A sliding tackle once it is launched (TACKLE, TACKLE_AND_SHOOT).
struct PlayerSlide {
    static constexpr float kRobbedWithoutIt_s = 0.5f;
    static constexpr float kFootReaches_m = 0.6f;   ///< the middle of a ball that a tackle meets is no higher

    bool slidesFromBehind = false;              ///< the carrier's legs keep him off the ball
    bool slidesInHaste = false;                 ///< the user's last slide was a moment ago: he reaches less
    bool keepsWonBall = false;                  ///< else he pokes it away
    float wonBallAt_s = -10;                    ///< in a slide, which he has ended with it
    float stumblesUntil_s = -10;                ///< somebody slides into his way, and misses the ball
    bool isTacklingBerhasil = false;            ///< cleared with `isTackling` when a slide misses
    bool timeToCollideOnCloseDone = false;      ///< the one pulse at middle range has been given
    float tackleKitaRetry = 0;                  ///< s until a tackle clip that did not start is asked for again
    bool actionTacklingGawangSuccess = false;   ///< the slide before the shot has won the ball
    int tackleKitaTrial = 0;                    ///< replays of this slide's clip
    float tackleKitaTrialDurationPer = 0;       ///< s until the next of them
    Vec3 tackleAndShootTargetKick;              ///< aim of the shot out of the tackle
    float delayTangkapKembaliBySiPemain = 0;    ///< s for which he can't take the ball: he has kicked or lost it

    /// Nobody takes it from him at once.
    bool GetsUpWithWonBall() const { return Clock::now < wonBallAt_s + 1; }

    bool Stumbles() const { return Clock::now < stumblesUntil_s; }
};
