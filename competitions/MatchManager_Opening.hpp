#pragma once
#include <cstdint>
#include <string>

#include "engine/core.hpp"

class Lens;

/// Fields of the competition hub: the camera's flight into the stadium while the teams come out.
struct OpeningFlight {
    static constexpr int OPENING_MODE_LONG = 0, OPENING_MODE_QUICK = 1;
    int openingMode = OPENING_MODE_LONG;
    static constexpr int kFlightIdle = -1, kFlightApproach = 1, kFlightOverview = 2;
    int openingCameraState = kFlightIdle;

    Ref<Lens> mainCamera;
    Ref<Object> posCameraStart, posCameraEnd, posCameraAnimate;   ///< start, end of the approach, overview
    Ref<Object> posCameraStart_Quick, posCameraEnd_Quick, posCameraAnimate_Quick;
    Ref<Object> posCameraStart_Long, posCameraEnd_Long, posCameraAnimate_Long;
    int zoomCameraStart = 70, zoomCameraEnd = 33;                                     ///< degrees of view
    Vec3 openingTargetCamera{0, 1, 0}, openingTargetCamera_QuickAnimate{0, 21, 10};   ///< where it looks

    float smoothSpeedPlaying = 0.125f;   ///< share of the way left, each logic frame
    float pengaliAnimasi = 1;            ///< makes the long flight faster
    float openingDelay = 0;              ///< s of the long flight
    bool isWalking = false;              ///< it has sent the teams walking
    int openingCounter = 0;              ///< flights that have ended
    bool openingQuote = false;           ///< a quote is shown on the way
    int openingQuoteStep = 0;            ///< 0 not yet, 1 open, 2 closed

    static inline const std::string TABLE_FREKUENSI_OPENING = "FREKUENSI_OPENING_";
    int frekuensiOpening = 0;                         ///< openings on this machine before this one
    bool frekuensiOpeningUpdate = false;              ///< skipping has been offered
    bool showSplashIngame = false;                    ///< the emblem has been asked for
    bool isAfterOpening = false;                      ///< the first kick-off is still to be prepared
    float percepatanLowFps = 0;                       ///< m by which the emblem comes earlier on a weak machine
    int64_t openingStarted = 0;                       ///< ms since the game's start
    int64_t durationOpening = 0;                      ///< whole s since then
    float timeToSwitchOpening = 0;                    ///< s since the flight has ended
    float timeOnStateLast = 0;                        ///< s of the overview
    float timeToExpendMax = 5, timeToExpendInc = 0;   ///< the approach tightens over so many s; s so far
    Vec3 velocity;
    float timeToWaitJagoanIntroAdder = 1;   ///< s that it waits beyond the anthem's opening
};
