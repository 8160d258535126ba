#pragma once
#include "engine/core.hpp"

class Player_Script;

/// The home spot: `initialPosition` follows the team's shape, and this slower copy is what a player walks to.
struct PlayerHomeSpot {
    bool isBekUtama = false;                  ///< the main back, who stays in his half when his team attacks
    bool isBolaMasihDiAreaSerangan = false;   ///< placed for a corner, and the ball is still in that area
    bool isUrgentlyGoOrigin = false;          ///< the copy follows at once
    Vec3 originValidated;                     ///< the copy
    SquaredDistance distValidated;            ///< to it
    int shapeHeldBy = 0;                      ///< the possession that his place follows
    float shapeDoubt_s = 0;                   ///< since it is another
    SquaredDistance distanceToOriginMax_v3 = rootOf(1.1f);   ///< within that, 1.05 m, he has arrived
    SquaredDistance distanceToOriginMaxPlus2 = 4.1_m;        ///< cuts a blocker's rest short
};

/// Side roles. Each is a flag that the team logic or the controls raise; while it is up it takes the player's frame.
struct PlayerRoles {
    // ---- stepping back onside (the computer's men only)
    bool isAvoidOffside = false;
    Vec3 isAvoidOffsideTujuan;                     ///< the spot to step back to
    bool isAvoidOffside_AfterRest = false;         ///< he has arrived and rests
    float isAvoidOffside_AfterRest_Duration = 0;   ///< s of that rest

    // ---- support run
    bool isOnTandem = false;
    int isOnTandem_Step = 0;   ///< 0 the spot is still to choose, 1 he runs to it
    Vec3 isOnTandem_Lokasi;    ///< the spot

    // ---- marking a man
    bool isOnPenjagaan = false;
    int isOnPenjagaan_target = -1;                         ///< number of the marked man; stays when the marking ends
    Ref<Player_Script> isOnPenjagaan_targetPlayerScript;   ///< the marked man
    float isOnPenjagaan_Peralihan = 0;                     ///< s spent handing him over
    bool isOnPenjagaan_targetNyampe = false;   ///< at the marking spot; also: at the target of the run after a pass
    int64_t lastJadiPenjaga = 0;               ///< ms stamp of the last time he stopped marking

    // ---- blocking the way to the goal
    bool isPemainBlocker = false;
    int isPemainBlocker_BlockingIndex = -1;    ///< his point of the team's blocking path
    Ref<Object> isPemainBlockerTujuan;         ///< that point
    bool isOnResting_viaBlokir = false;        ///< he rests on it
    float isOnResting_viaBlokirDuration = 0;   ///< s of that rest

    // ---- running on after a pass
    bool isAfterPassing = false;
    float isAfterPassingDuration = 0;   ///< s since the pass
    Vec3 afterPassingTarget;            ///< where he runs; zero: nowhere

    // ---- a tackle that the user drew on the pitch
    bool isOnSlidingDrag = false;
    int isOnSlidingDragStep = 0;                             ///< one of SLIDING_DRAG_...
    Vec3 isOnSlidingDrag_StartPos, isOnSlidingDrag_EndPos;   ///< the ends of the drag
    float isOnSlidingDragWaiting = 0;                        ///< s waited at its end
};
