#pragma once
#include "engine/core.hpp"

/// From where and how the broadcast camera follows play.
struct CameraPreset {
    float zoom;   ///< degrees of view
    float height;
    float widthX;   ///< m across the pitch from what it follows
    float angle;    ///< degrees down
    float minX, maxX;
};

/// Fields of the broadcast camera: following play.
struct CameraFollowing {
    int settingKamera = 0;                ///< preset: 0 films from the touch line at +x, 1 from the other one
    bool settingKameraDistance = false;   ///< its wider form
    int settingKameraPrev = -1;
    // The preset as it is in force.
    float settingKamera_zoom = 29, settingKamera_height = 13, settingKamera_widthX = 50, settingKamera_sudutX = 20,
          settingKamera_minX = 32, settingKamera_maxX = 59;
    float reachDown_deg = 0;   ///< by which the view is opened downwards for a restart at the near line

    Ref<Object> targetBox;                                       ///< what it follows
    Ref<Object> boxStart, boxEnd;                                ///< low and high corner of the part in view
    float posisiKameraDynamicX = 57, posisiKameraDynamicZ = 0;   ///< where it is heading
    Vec3 velocity;
    float cameraDeltaTime = 0.001f, cameraMaxSpeed = 100;
    float metodeLowKejarVal = 0.4f;   ///< s it takes to catch up: one of the next two
    float metodeLowKejarOwnedVal = 0.8f, metodeLowKejarFreeVal = 0.3f;   ///< with a man on the ball, without
    int metodeOscillasi = 0, metodeCameraSlow = 0;   ///< not 0: it lags more behind a free ball, behind a man
    float timeToExpendInc = 0;                       ///< s that a shot has been in the air
    bool isOnAdjustFOV = false;                      ///< the view is on its way to the preset's
    bool isOnPerubahanStateGameWoy = false;          ///< another shot came between: the follow begins with a cut
    bool isFollowing = false;                        ///< in this frame
    bool isAtCorner = false;                         ///< also while its kick is on its way
    Vec3 followed;                                   ///< the ball, or the flag from which that kick came

    // Where a kick is going. Only the flag is read by others: the follow never leaves the ball for it.
    bool isOnPredictableFastMove = false;
    Vec3 predictableFastMoveTarget;
    float timeOnPredictableFastMove = 0;
    float predictableDistFastMoveZMaxi = 40;        ///< m along the pitch from the ball, at most
    float zDistFastStart = 0, xDistFastStart = 0;   ///< where the follow was then
    bool xArahFastHorizontal = false;               ///< more along the pitch than across
    bool isAfterKickOff = false;                    ///< the next kick is not recorded
};

/// Fields of the broadcast camera: the box round what it follows, and which way things move in it.
struct CameraBox {
    float xStart = 0, xEnd = 0, zStart = 0, zEnd = 0;
    float boundPadding = 5, maxBound = 2.5f;
    float zxDistAmbangBatas = 0.2f;   ///< m that count as a move, and s between two looks
    Ref<Object> target, targetOri;
    Vec3 targetCurrent, targetValidatedCentered{1, 1, 1};
    float timeToDetectMovement = 0, movementPlayerPosisiXLast = 0, movementPlayerPosisiZLast = 0;
    float timeToDetectMovementBola = 0, movementBolaPosisiXLast = 0, movementBolaPosisiZLast = 0;
    int movementPlayerX = 0, movementPlayerZ = 0, movementBolaX = 0, movementBolaZ = 0, movementCollisionX = 0,
        movementCollisionZ = 0;   ///< -1 or 1 once something has been seen
};

/// Fields of the broadcast camera: all shots but the follow.
struct CameraShots {
    Vec2 shotShift;                    ///< of the film, as this frame's shot wants it
    bool isOverNearStand = false;      ///< in this frame it looks over those people
    bool isCutDue = false;             ///< this frame's shot is there at once
    bool isPending = false;            ///< somebody else has the camera
    bool isPaksaShootGoaler = false;   ///< it has to look at this man:
    Ref<Object> isPaksaShootGoalerTarget;
    float m_Speed = 5;   ///< how quickly it turns to something
    Vec3 challengeTargetLast;
    Ref<Object> challengeTargetLastObject;
    float smoothSpeedPlaying = 0.125f, smoothSpeedPlayingMore = 0.065f;   ///< share of the way left, each logic frame
    Vec3 targetOffsetPos;

    Vec3 posisiLookAtPrepareToKickOff;                      ///< before a kick-off its look rises from the centre spot
    float posisiLookAtPrepareToKickOff_Height_v3 = 18.5f;   ///< to this height
    Vec3 stadiumTargetView{64.3f, 15, 99.8f};
    float MoonOrbitSpeed = 0.066601f;   ///< turns a second round the podium

    bool isAfterSceneKhusus = false;        ///< a man's reaction has just been shown
    float isAfterSceneKhususDuration = 0;   ///< s since then
    float offsetSceneKhusus_X = 10, offsetSceneKhusus_Y = 5, offsetSceneKhusus_Z = 10;   ///< from him
    float offsetSceneKhusus_Zoom_v2 = 20, additionalYSceneKhusus = 2;   ///< view; height at which it looks

    bool isOnPeralihanTerbang = false;   ///< flies with the keeper's ball
    bool isTimeToPredictCameraFast = false;
    Vec3 velocityFly;

    // After a goal: it flies to the scorer, then circles at the corner flag.
    Vec3 sphereGoalerDekatOffset, sphereGoalerDekatPosition;         ///< near the scorer
    float magnitudeGoalRotate = 0;                                   ///< m still to fly
    bool isWaktunyaMasukRotate = false, initStartEndPutar = false;   ///< the circling has begun; is laid out
    bool isFilmingTrick = false;                                     ///< from before the scorer
    Vec3 startBolaPutar, endBolaPutar, sasaranBolaPutar;             ///< its stations
    int sasaranBolaPutarIndex = 0;   ///< 0 to the corner, 1 past the scorer, 2 behind the line, 3 wide
    Vec3 posBaseCenter, posBaseCenterStart, posBaseCenterTarget;   ///< where it looks; where that point drifts to
    float posBaseCenterY = 3;
    float timeOnBaseStartReach = 0, timeToZoomOutAfterSomeSeconds = 0;
    bool isReplayGoalDance_Focus = false;     ///< the look drifts back to the scorer for a while
    float isReplayGoalDance_FocusStart = 0;   ///< s of that

    // Challenges and penalties.
    int challengeKameraOnResultStep = 0;   ///< how far the shot of their end has come
    bool isReanimateKoreo = false;         ///< the stands' choreography is still to be begun anew in it
    Vec3 targetOffsetPosFreeKick;          ///< z: m that it stays further behind a struck ball
    float posXChallengeAfter = 35, posZChallengeAfter = 57;   ///< the corner from which a run's end is filmed

    // In a break it glides along the pitch, then across.
    static inline float closingKameraAdderTime = 1;                           ///< s to its next step
    static inline float closingKameraAdder = 1, closingKameraAdderSign = 1;   ///< m along; which way
    static inline float closingKameraKiriKanan = -54, intXPos = 20;           ///< its z and x
    static inline int closingKameraCounter = 0;                               ///< ends reached
};
