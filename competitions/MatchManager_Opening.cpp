/*
 * Flies the camera into the stadium in two stages, an approach and then an overview, as a small
 * state machine advanced frame by frame. A start method picks the three camera points, places the
 * teams and begins the flight; the update for the chosen mode then moves the camera until the
 * state is idle again. The quick flight first sweeps outwards while the anthem begins and then
 * uses damped motion whose speed carries over from stage to stage. The long flight instead covers
 * a growing share of the remaining way. An optional quote and the offer to skip are woven in on
 * the way.
 */
#include "app/AudioManager_Script.hpp"
#include "community/profiles/QuoteManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "engine/device/machine.hpp"
#include "engine/physics/physics.hpp"
#include "engine/render/lens.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto flightExposed =
    Exposed<MatchManager_Script>("MatchManager_Script")
        .FIELD(mainCamera)
        .FIELD(posCameraStart_Quick)
        .FIELD(posCameraEnd_Quick)
        .FIELD(posCameraAnimate_Quick)
        .FIELD(posCameraStart_Long)
        .FIELD(posCameraEnd_Long)
        .FIELD(posCameraAnimate_Long)
        .FIELD(openingCameraState);

namespace {

// The values match those kept in openingQuoteStep. Steps only move forward here, so open and close
// may be called in every frame and still act once.
enum QuoteStep { QuoteDue, QuoteOpen, QuoteClosed };

// The approach runs on time stretched by the haste factor, so speeds handed to it must be divided
// by the same factor.
constexpr float kFlightTopSpeed = 100, kApproachHaste = 3;
constexpr float kQuoteWithin_s = 3;
// A weak machine asks for the emblem at 28 m from the end point instead of 25 m.
constexpr float kSplashWithin_m = 25, kSplashEarlierWhenWeak_m = 3;
constexpr float kWeakBelowFps = 20;
constexpr int kWeakBelow_MB = 2000, kTurnedStartFrom_MB = 2501;
constexpr float kOverviewView_deg = 50, kOverviewCatchUp_s = 1.2f, kOverviewAtMost_s = 15;
constexpr float kFlightViewArrived_deg = 3, kOverviewArrived_m = 3;

void OpenFlightQuote(OpeningFlight& flight) {
    if (!flight.openingQuote || flight.openingQuoteStep != QuoteDue) return;
    QuoteManager_Script::instance->Klik_Open();
    flight.openingQuoteStep = QuoteOpen;
}

void CloseFlightQuote(OpeningFlight& flight) {
    if (!flight.openingQuote || flight.openingQuoteStep != QuoteOpen) return;
    QuoteManager_Script::instance->Klik_Close();
    flight.openingQuoteStep = QuoteClosed;
}

// The three camera points must have been chosen before this call, since the camera is cut to the
// start point at once.
void BeginFlight(OpeningFlight& flight, Quat turn) {
    CameraManager_Script::instance->Klik_ChangeMode(CameraManager_Script::MODE_MAIN);
    flight.openingCameraState = OpeningFlight::kFlightApproach;
    flight.mainCamera->cut(flight.posCameraStart->position(), turn, float(flight.zoomCameraStart));
    flight.velocity = {};   // a flight that was skipped has left its speed here
    flight.isWalking = false;
    flight.openingDelay = 0;
    InGameExtended::instance->EnablePlayerNameParent(false);
}

// Idle is below the approach state, which is how both update methods recognise that there is
// nothing left to fly.
void EndFlight(OpeningFlight& flight) {
    flight.openingCameraState = OpeningFlight::kFlightIdle;
    flight.timeOnStateLast = 0;
    ++flight.openingCounter;
}

/// The opening is timed like its flight, by the frames: the system's clock may leap or lag behind them.
int64_t FlightClock_ms() { return std::llround(Clock::real * 1000); }

/// While the anthem begins: from straight above the pitch outwards, round and down, until the stands rise in view.
void SweepOverStadium(OpeningFlight& flight, float share, float dt_s) {
    constexpr float kSwing_deg = -75, kOutTo_m = 70, kDownTo_m = 72, kSweepView_deg = 52;
    // A late frame may come after the sweep's planned end, and without the limit it would swing
    // past it.
    share = std::min(share, 1.f);
    const Vec3 start = flight.posCameraStart->position();
    // Keeps the start point's compass direction but sets it 70 m from the centre and 72 m up. The
    // start point must not lie exactly on the vertical axis, or the division would have a length
    // of zero.
    const Vec3 out = atHeight(flat(start) * (kOutTo_m / length(flat(start))), kDownTo_m);
    // Moving out and turning share one progress value: at 0.5 the camera is halfway along the line
    // and turned by -37.5 degrees.
    const Vec3 place = turnedAbout({mix(start, out, share), {}}, {}, {0, 1, 0}, kSwing_deg * share).position;
    Object& camera = flight.mainCamera->object();
    // A frame without elapsed time would divide by zero, so it leaves the speed as it was. A step
    // of 0.6 m in 0.02 s is 30 m/s and is stored as 10, because the approach multiplies its time
    // by 3.
    if (dt_s > 0) flight.velocity = (place - camera.position()) / (kApproachHaste * dt_s);   // the approach takes it on
    camera.position(place);
    flight.mainCamera->view = mix(float(flight.zoomCameraStart), kSweepView_deg, share);
}

/// Ever faster down to the end point; near it the emblem comes, and the overview follows that.
void FlyApproach(OpeningFlight& flight, float dt_s) {
    auto& match = *InGameState_Script::instance;
    Object& camera = flight.mainCamera->object();
    const Vec3 end = flight.posCameraEnd->position();
    flight.timeToExpendInc += dt_s;
    // The damping time shrinks as the approach goes on: after 2 s of 5 there are 3 s left. The
    // lower limit keeps it above zero when the approach takes longer than planned.
    const float catchUp_s = std::max(flight.timeToExpendMax - flight.timeToExpendInc, 0.01f);
    camera.position(
        smoothDamp(camera.position(), end, flight.velocity, catchUp_s, kFlightTopSpeed, kApproachHaste * dt_s));
    // The distance is tested first, so the flag is set only within range, and the emblem is asked
    // for once.
    if (distance(camera.position(), end) < kSplashWithin_m + flight.percepatanLowFps &&
        !std::exchange(flight.showSplashIngame, true))
        match.Show_Splash();
    // Until the emblem is done, the approach stays active and holds the camera near its end point.
    if (flight.showSplashIngame && match.splashInGameOnDone) flight.openingCameraState = OpeningFlight::kFlightOverview;
}

void FlyOverview(OpeningFlight& flight, float dt_s) {
    Lens& lens = *flight.mainCamera;
    Object& camera = lens.object();
    const Vec3 end = flight.posCameraAnimate->position();
    camera.position(smoothDamp(camera.position(), end, flight.velocity, kOverviewCatchUp_s, kFlightTopSpeed, 2 * dt_s));
    const Quat look = lookAlong(flight.openingTargetCamera_QuickAnimate - camera.position());
    // Closes a fifth of the angle in a frame of 0.02 s. The limit matters for frames over 0.1 s,
    // where the share would exceed the whole angle.
    camera.turn(slerp(camera.turn(), look, std::min(10 * dt_s, 1.f)));
    lens.view = mix(lens.view, kOverviewView_deg, dt_s);

    const bool settled = std::fabs(lens.view - kOverviewView_deg) < kFlightViewArrived_deg &&
                         distance(camera.position(), end) < kOverviewArrived_m;
    if (settled) CloseFlightQuote(flight);
    // The overview's time is added up only while the camera has not settled, and its limit ends a
    // flight that never would.
    if (settled || (flight.timeOnStateLast += dt_s) > kOverviewAtMost_s) EndFlight(flight);
}

/// The long flight creeps for 7 s, then gathers pace.
void GatherPace(OpeningFlight& flight, float dt_s) {
    constexpr float kCreeps_s = 7, kGentleUntil_s = 12, kFastestGentle = 0.045f;
    float& pace = flight.smoothSpeedPlaying;
    flight.openingDelay += dt_s;
    if (flight.openingDelay < kCreeps_s) {
        // Sets the pace instead of adding to it, so that neither its default of 0.125 nor a value
        // left by an earlier flight makes the camera leap.
        pace = 0.001f * flight.pengaliAnimasi;
    } else if (flight.openingDelay < kGentleUntil_s) {
        OpenFlightQuote(flight);
        // With a factor of 1 the five gentle seconds add 0.01, so the pace goes from 0.001 to
        // about 0.011 before the faster growth begins.
        pace += dt_s * 0.002f * flight.pengaliAnimasi;
        if (pace > kFastestGentle * flight.pengaliAnimasi) pace = kFastestGentle;
    } else {
        pace += dt_s * 0.003f * flight.pengaliAnimasi;
    }
}

}   // namespace

int MatchManager_Script::GetFrekuensiOpening() const { return store().getDataInt(TABLE_FREKUENSI_OPENING, 0); }
void MatchManager_Script::IncrementFrekuensiOpening() {
    store().saveDataInt(TABLE_FREKUENSI_OPENING, GetFrekuensiOpening() + 1);
}

void MatchManager_Script::AnimateOpeningCameraUpdate() {
    // Every mode other than the long one is flown as the quick one.
    if (openingMode == OPENING_MODE_LONG) AnimateOpeningCameraUpdate_Long();
    else AnimateOpeningCameraUpdate_Quick();
}

// ---- the quick flight: down from above the stadium, while the teams jog to their places ----

void MatchManager_Script::AnimateOpeningCamera_Quick() {
    auto& match = *InGameState_Script::instance;
    // Takes all motion and rotation from the ball, so that it does not roll on while the update
    // holds it on the centre spot.
    match.sphere->rgBody->velocity({});
    match.sphere->rgBody->spin({});
    match.sphere->object().turn({});
    Camera_Script::instance->ResetPredictableFastMove();
    // Must come before the flight begins, as the shared code knows only these three and not which
    // mode they belong to.
    posCameraStart = posCameraStart_Quick, posCameraEnd = posCameraEnd_Quick, posCameraAnimate = posCameraAnimate_Quick;
    match.openingCeremonyStep = InGameState_Script::OPENING_CEREMONY_STEP_GO_ORIGIN;
    match.PlacePlayerToOpeningCeremony(match.openingCeremonyStep);
    // Looks straight down at first; the update then turns the camera to its target in every frame.
    BeginFlight(*this, fromAngles({90, Machine::memory_MB() >= kTurnedStartFrom_MB ? 50.f : 0.f, 0}));

    showSplashIngame = false;
    match.splashInGameLatest = match.splashCounter = 0;
    // Read before the increment, so that this opening is not counted among the earlier ones.
    frekuensiOpening = GetFrekuensiOpening();
    frekuensiOpeningUpdate = false;
    IncrementFrekuensiOpening();
    openingStarted = FlightClock_ms();
    // Either sign is enough: a low recent frame rate or little memory.
    const bool weak = match.GetFpsRecent() < kWeakBelowFps || Machine::memory_MB() < kWeakBelow_MB;
    percepatanLowFps = weak ? kSplashEarlierWhenWeak_m : 0;
    isAfterOpening = true;
}

void MatchManager_Script::AnimateOpeningCameraUpdate_Quick() {
    auto& match = *InGameState_Script::instance;
    const int64_t flown_ms = FlightClock_ms() - openingStarted;
    durationOpening = flown_ms / 1000;
    if (openingCameraState < kFlightApproach) {
        // Counts the time since the flight's end; the approach keeps setting it back to zero, so
        // it starts afresh after each one.
        timeToSwitchOpening += Clock::delta;
        return;
    }
    // Put back in every frame, so that nothing can move the ball off the centre before kick-off.
    match.sphere->rgBody->place(match.center->position());
    if (openingCameraState == kFlightOverview) return FlyOverview(*this, Clock::delta);

    // In whole seconds a hold of 3.4 s lasts until the clock reaches 4, because 3 is still below
    // 3.4. The sweep's share is therefore divided by the hold rounded up, and it arrives at 1 just
    // as the approach takes over.
    const float hold_s = timeToWaitJagoanIntroAdder + AudioManager_Script::instance->timeToWaitAudioIntroOnMenu;
    if (float(durationOpening) < hold_s) {
        SweepOverStadium(*this, float(flown_ms) / 1000 / std::ceil(hold_s), Clock::delta);
        // Held at zero during the sweep, so that the approach begins with its full damping time.
        smoothSpeedPlaying = timeToExpendInc = 0;
        // The exchange lets only the first frame of the sweep show the offer to skip.
        if (!std::exchange(frekuensiOpeningUpdate, true)) match.popupSkipOpening->setActive(true);
    } else {
        // A quote that could not open in this window is left out, as it would appear too late in
        // the flight.
        if (float(durationOpening) < hold_s + kQuoteWithin_s) OpenFlightQuote(*this);
        FlyApproach(*this, Clock::delta);
    }
    constexpr float kApproachView_deg = 40;
    mainCamera->object().lookAt(openingTargetCamera);
    mainCamera->view = mix(mainCamera->view, kApproachView_deg, smoothSpeedPlaying);
    timeToSwitchOpening = timeOnStateLast = 0;
}

// Flies the same two stages as a routine with fixed waits instead of the sweep. The state is
// tested again after each wait, so a flight ended from outside also ends the loops.
Routine MatchManager_Script::AnimateOpeningCameraUpdate_Async() {
    co_await GameSeconds(1);
    InGameState_Script::instance->popupSkipOpening->setActive(true);
    co_await GameSeconds(5);
    OpenFlightQuote(*this);
    for (timeToExpendInc = 0; openingCameraState == kFlightApproach; co_await GameSeconds(0.01f)) {
        FlyApproach(*this, Clock::delta);
        mainCamera->object().lookAt(openingTargetCamera);
    }
    for (; openingCameraState == kFlightOverview; co_await GameSeconds(0.01f)) FlyOverview(*this, Clock::delta);
    co_await GameSeconds(1.1f);
    timeToSwitchOpening = 2;
}

// ---- the long flight: over the roof down to the two lines, who then walk in ----

void MatchManager_Script::AnimateOpeningCamera_Long() {
    // The points come first because both the start position and the first look direction are taken
    // from them.
    posCameraStart = posCameraStart_Long, posCameraEnd = posCameraEnd_Long, posCameraAnimate = posCameraAnimate_Long;
    InGameState_Script::instance->PlacePlayerToOpeningCeremony(InGameState_Script::OPENING_CEREMONY_STEP_WALKING);
    BeginFlight(*this, lookAlong(openingTargetCamera - posCameraStart->position()));
}

void MatchManager_Script::AnimateOpeningCameraUpdate_Long() {
    constexpr float kWidensWithin_m = 40, kWalkWithin_m = 8, kArrived_m = 1, kWideView_deg = 60;
    if (openingCameraState < kFlightApproach) return;
    const bool approach = openingCameraState == kFlightApproach;
    // The pace grows only during the approach; the overview goes on with the last value reached.
    if (approach) GatherPace(*this, Clock::delta);
    Object& camera = mainCamera->object();
    const Vec3 end = (approach ? posCameraEnd : posCameraAnimate)->position();
    // The pace is a share of the way left for each frame: at 0.001 and 40 m to go, the camera
    // moves 4 cm.
    camera.position(mix(camera.position(), end, smoothSpeedPlaying));
    camera.lookAt(openingTargetCamera);

    float& view_deg = mainCamera->view;
    if (!approach) {
        // Narrows by 2 percent of the difference each frame. From 60 degrees it takes about 109
        // frames to come within 3 degrees of 33, and that, not the position, ends the flight.
        view_deg = mix(view_deg, float(zoomCameraEnd), 0.02f);
        if (std::fabs(view_deg - float(zoomCameraEnd)) >= kFlightViewArrived_deg) return;
        CloseFlightQuote(*this);
        return EndFlight(*this);
    }
    const float left_m = distance(camera.position(), end);
    if (left_m < kWidensWithin_m) view_deg = mix(view_deg, kWideView_deg, 0.01f);
    // Moving by shares never quite reaches the point, so 1 m counts as arrived.
    if (left_m < kArrived_m) openingCameraState = kFlightOverview;
    // Tested even in the frame that switches to the overview, since a fast step may pass both
    // distances at once and later frames return before this line. The flag sends the teams off
    // only once a flight.
    if (left_m < kWalkWithin_m && !std::exchange(isWalking, true)) {
        auto& match = *InGameState_Script::instance;
        match.openingCeremonyStep = InGameState_Script::OPENING_CEREMONY_STEP_WALKING;
        match.PlacePlayerToOpeningCeremony(match.openingCeremonyStep);
        match.runParticleAwal = true;
    }
}
