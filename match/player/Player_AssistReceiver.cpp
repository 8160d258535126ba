// The receiver of an assist: he takes his place, times the ball, starts his clip and meets it.
#include "match/control/AssistKind.hpp"
#include "match/player/AssistMeeting.hpp"
#include "match/player/KickParts.hpp"
#include "match/player/Player_Steps.hpp"

namespace kicks {
namespace {

using Kinds = MatchAssistKinds;
// StartAssistAsPenerima sets the step to 0, which is kAwaitingBall. A struck ball leads to
// kBallPlayed; one stopped for a shot stays in kMeetingBall with assistPenerimaDoneAnimasi set,
// and GoOnAfterClip takes over.
enum ReceiverStep { kAwaitingBall, kMeetingBall, kBallPlayed };

bool IsStopKind(int kind) { return kind == Kinds::ASSIST_MODE_STOP_BOLA || kind == Kinds::ASSIST_MODE_STOP_AND_SHOOT; }
/// These clips must begin a fixed time before the ball comes; the others begin at a distance.
bool IsTimedKind(int kind) { return kind == Kinds::ASSIST_MODE_VOLLEY || kind == Kinds::ASSIST_MODE_BICYCLE; }

/// From him to the ball, measured in this frame.
struct BallGap {
    // The values across and along are taken on the world's axes, whichever way he faces, and leave
    // height out, while body includes it. A ball high above his head is therefore Within, yet far
    // by body.
    explicit BallGap(const Player_Script& man)
        : ball(man.sphere->position()),
          across(std::abs(ball.x - man.position().x)),
          along(std::abs(ball.z - man.position().z)),
          body(squaredDistance(man.position(), ball)) {}
    bool Within(float x_m, float z_m) const { return across < x_m && along < z_m; }
    Vec3 ball;
    float across, along;   // m in x and in z
    SquaredDistance body;
};
constexpr float kCloseAcross_m = 3.15f, kCloseAlong_m = 3.5f;

void RunTowards(Player_Script& man, Vec3 target, SquaredDistance way) {
    const float pace = man.inGame->runFactorLain;
    man.LookAtCustomSooner(target);
    // He slows down as he gets near, so as not to overrun the target. With runFactorLain at 5 the
    // pace is 5.2 beyond 1 m, 5 down to 0.6 m and 4 from there on.
    man.MoveForward((way > 1_m ? pace + 0.2f : way > 0.6_m ? pace : pace * 0.8f) * Player_Script::kStepShare);
    man.PlayAnimator_Running();
}

// ---- before the ball

bool HasNothingToWaitFor(const Player_Script& man) {
    const Player_Script* carrier = man.sphere->owner_script.get();
    return (carrier && carrier->isPlayerKita != man.isPlayerKita) || player_steps::IsAssistCalledOff(man) ||
           man.state == Player_Script::GOL_CELEBRATE;
}

void RunToFreeSpot(Player_Script& man) {
    const float way_m = distance(man.position(), man.penerimaMode_LariLokasi);
    if (man.isPlayerKita)
        Trace(man, "OnAction penerimaMode_Lari {0} to {1} | distance {2} | no {3} {4}", man.position(),
              man.penerimaMode_LariLokasi, way_m, man.no, man.nama);
    if (way_m > 1.5f && man.umpanMode_Lari) {
        man.LookAtCustomSooner(man.penerimaMode_LariLokasi);
        return man.AnimateRunningBlend_RunningWithDistance(man.kNoSlowingDown);
    }
    man.penerimaMode_Lari = false;
    man.PlayAnimator_Rest();
}

/// He has not even begun to play it.
bool HasGonePast(const Player_Script& man) {
    const Sphere& ball = *man.sphere;
    // A positive product means that the ball moves away from him. With the ball 5 m off along x, a
    // velocity of 8 along x gives 40 and it has gone past; -8 gives -40 and it is still coming.
    return man.penerimaStep == kAwaitingBall && !ball.owner && man.distanceToBola > 4_m &&
           dot(ball.position() - man.position(), ball.rgBody->velocity()) > 0;
}

/// A ball that has gone past him or died on its way is a loose ball like any other. True: the role has lapsed.
bool GivesUpOnFreeBall(Player_Script& man) {
    if (man.inGame->sphereState != InGameState_Script::SPHERE_STATE_FREE) return false;
    if (HasGonePast(man)) return true;
    // He himself has killed it and may still strike; but one that he brushed before his clip began would lie for ever.
    if (man.isOnAssistPenerimaByTouch && !man.assistPenerimaDoneAnimasi)
        return man.sphere->kecepatanBola == 0 && (man.assistTimeoutAsOwnerThen += Clock::delta) > 1;
    const float speed = man.sphere->kecepatanBola;
    const bool far = man.distanceToBola > 3_m;
    // Once his clip is done only the distance counts; before that the ball must be slower than 2
    // and over 3 m away. This changes his state while the role still stands. A ball 4 m off at 1.8
    // changes the state, but the timer below runs only when the speed is under 1.5.
    if (man.assistPenerimaDoneAnimasi ? man.distanceToBola > kOutOfReach : speed < 2 && far)
        man.state = man.isPlayerKita ? Player_Script::CONTROLLING : Player_Script::STOLE_BALL;
    if ((man.state != Player_Script::CONTROLLING && man.state != Player_Script::STOLE_BALL) || speed >= 1.5f)
        return false;
    return (man.assistTimeoutAsOwnerThen += Clock::delta) > (far ? 0.1f : 0.05f);
}

/// He stands between the ball and where it will come down.
bool MustBackUp(const Player_Script& man, Vec3 spot) {
    const Vec3 toBall = man.sphere->position() - spot, toMan = man.position() - spot;
    const auto between = [](float value, float end) { return value * end > 0 && std::abs(value) < std::abs(end); };
    // Only the longer axis of the ball's way decides. With the spot at x 0 and the ball at x 12, a
    // man at x 3 is between them and backs up; at x -3 or x 14 he is not.
    return std::abs(toBall.x) > std::abs(toBall.z) ? between(toMan.x, toBall.x) : between(toMan.z, toBall.z);
}

void BackUpTo(Player_Script& man, Vec3 spot, SquaredDistance way) {
    // A helper object walks in his place: it faces the spot and steps forward, and he is then put
    // where it stands. He himself keeps looking at the place where he began, so he moves
    // backwards.
    Object& guide = *man.inGame->assistImajiner;
    guide.place(man.position());
    guide.lookAt(spot);
    man.LookAtCustomSooner(man.isOnAssistPenerima_MoveOriginPosisi);
    const float pace = way > 1_m ? 5 : way > 0.6_m ? 4.8f : 4.55f;
    guide.place(guide.position() + guide.forward() * (pace * Clock::delta * Player_Script::kStepShare));
    man.object().position(guide.position());
    man.PlayAnimator_Custom("3D_back_run_ori");
}

void TakePlaceForAssist(Player_Script& man) {
    constexpr SquaredDistance kArrived = 0.2_m;
    InGameState_Script& match = *man.inGame;
    if (match.targetOnAssistPenerima == Vec3{}) {
        man.PlayAnimator_RestGuard();
        return man.LookAtAssistPenerima();
    }
    const Vec3 spot = atHeight(match.targetOnAssistPenerima, kStandingHeight);
    const auto trace = [&](const char* line) {
        if (match.isTracePenerimaAssist) Trace(man, line, man.position(), spot, match.GetAssistName());
    };
    trace("isOnAssistPenerima :: pos {0} -> {1} :: AssistMode {2}");
    const auto way = squaredDistance(man.position(), spot);
    if (way < kArrived) return match.SetTargetAssistPosisi({});

    // Decided once in a role, in the first frame with a spot still to reach. Decided anew in each
    // frame, it could switch him between backing up and running as he and the ball move.
    if (std::exchange(man.isOnAssistPenerima_MoveOrigin, false))
        man.isOnAssistPenerima_MoveOriginArahBelakang = MustBackUp(man, spot);
    if (man.isOnAssistPenerima_MoveOriginArahBelakang) {
        trace("isOnAssistPenerima :: Adjust Posisi Penerima Assist :: Mundur :: pos {0} -> {1} :: AssistMode {2}");
        return BackUpTo(man, spot, way);
    }
    trace("isOnAssistPenerima :: Adjust Posisi Penerima Assist :: pos {0} -> {1} :: AssistMode {2}");
    RunTowards(man, spot, way);
}

// Needs several calls: the first samples speed and time, a later one samples again once the ball
// is 2.2 m from there, and the next one computes. A change from 12 to 11 in 200 ms gives -1 * 1000
// / 200 = -5 per second. Calls after that do nothing.
void MeasureSlowing(Player_Script& man, Vec3 ball) {
    constexpr SquaredDistance kBetweenSamples = rootOf(5);   // 2.2 m
    const auto now_ms = int64_t(Clock::now * 1000);          // game time: the ball slows by that clock
    const float speed = man.sphere->kecepatanBola;
    const bool traced = man.inGame->isTracePenerimaAssist;
    if (man.isAkselerasi_CountStep == 0) {
        man.isAkselerasi_v0 = speed, man.isAkselerasi_t0 = now_ms, man.isAkselerasi_Pos0 = ball;
        if (traced) logText(Filled("Cari Akselerasi Titik Awal  {0} | t0 {1} | v0 {2}", ball, now_ms, speed));
    } else if (man.isAkselerasi_CountStep == 1 && squaredDistance(ball, man.isAkselerasi_Pos0) >= kBetweenSamples) {
        man.isAkselerasi_v1 = speed, man.isAkselerasi_t1 = now_ms, man.isAkselerasi_Pos1 = ball;
        if (traced) logText(Filled("Cari Akselerasi Titik Akhir {0} | t1 {1} | v1 {2}", ball, now_ms, speed));
    } else if (man.isAkselerasi_CountStep == 2) {
        // Two samples within the same millisecond would otherwise divide by zero.
        const int64_t between_ms = std::max<int64_t>(man.isAkselerasi_t1 - man.isAkselerasi_t0, 1);
        const float gain = man.isAkselerasi_v1 - man.isAkselerasi_v0;
        man.isAkselerasi_Value = gain * 1000 / float(between_ms);
        if (traced)
            logText(Filled("Cari Akselerasi Finally {0} | dT {1} | dV {2}", man.isAkselerasi_Value, between_ms, gain));
    } else return;
    ++man.isAkselerasi_CountStep;
}

/// Will the ball be there when the clip, started now, comes to its strike?
void TimeTheStrike(Player_Script& man, float gap_m) {
    constexpr float kBeforeBody_m = 0.5f, kLeeway_m = 0.5f;
    const InGameState_Script& match = *man.inGame;
    const bool volley = match.assistMode == Kinds::ASSIST_MODE_VOLLEY;
    const float lead_s = volley ? match.timeToShootVolleyKick_v5 : match.timeToShootBicycleKick_v1,
                speed = man.sphere->kecepatanBola;
    // The way covered at constant acceleration, less half a metre because the ball is met in front
    // of his body. Speed 12, a lead of 0.5 s and an acceleration of -4 give 6 - 0.5 - 0.5 = 5, so
    // the flag is set from 5.5 m inwards. Until MeasureSlowing has finished, the acceleration is
    // 0.
    const float travel_m = speed * lead_s + man.isAkselerasi_Value * lead_s * lead_s / 2 - kBeforeBody_m;
    if (gap_m > travel_m + kLeeway_m) return;
    (volley ? man.isTimeToShootVolley : man.isTimeToShootBicycle) = true;
    Trace(man, "Check Speed and Distance v {0} | t {1} | sReal {2} | sPrediction {3} | sPredictionBuletin {4}", speed,
          lead_s, gap_m, travel_m, std::round(travel_m));
    Trace(man, volley ? "[OK] It is time to kick volley on {0}" : "[OK] It is time to kick bicycle on {0}", gap_m);
}

/// A ball that will come along the grass cannot be met in the air: he stops it.
void AdaptToLowBall(Player_Script& man, Vec3 ball) {
    InGameState_Script& match = *man.inGame;
    // The path is plotted once in a role, however often this is called; later calls reuse the
    // point.
    if (std::exchange(man.isOnAssistPenerimaCheckPrediksi, false))
        man.isOnAssistPenerimaCheckPrediksiPosisi = man.GetPrediksiBolaToMe();
    const Vec3 arrival = man.isOnAssistPenerimaCheckPrediksiPosisi;
    // Zero is what GetPrediksiBolaToMe returns when no point comes near him. A volley is given up
    // only for a ball at 0.1 or lower, the other kinds already at 0.33.
    if (arrival == Vec3{} || arrival.y > (match.assistMode == Kinds::ASSIST_MODE_VOLLEY ? 0.1f : 0.33f)) return;
    const bool inRange = man.isPlayerKita || man.position().z <= -assist_kind::kComputersRange_z;
    const bool shoots = match.isAssistPure && inRange;
    match.assistMode = shoots ? Kinds::ASSIST_MODE_STOP_AND_SHOOT : Kinds::ASSIST_MODE_STOP_BOLA;
    man.LookAtCustomSooner(ball);
    match.GetAssistAnimasi(ball, man);
}

void StartReceiverClip(Player_Script& man, Vec3 ball) {
    constexpr float kChestHigh_m = 1;
    InGameState_Script& match = *man.inGame;
    man.penerimaStep = kMeetingBall;
    if (match.assistMode == Kinds::ASSIST_MODE_BICYCLE) man.LookAtCustomSooner({man.position().x, kStandingHeight, 0});
    // If no point was predicted the height is 0, which picks the stop on the ground.
    if (IsStopKind(match.assistMode)) {
        match.assistAnimasi =
            man.isOnAssistPenerimaCheckPrediksiPosisi.y <= kChestHigh_m ? "3D_ballstop" : "3D_trap_bust";
        man.LookAtCustomSooner(ball);
    }
    man.PlayAnimator_Custom_DirectFast(match.assistAnimasi);
    man.timeToReleaseFromAssist = man.timeToRetry = 0;
    man.EnableCollider(false);
    man.EnableCollider(true);
}

void AwaitMeeting(Player_Script& man, const AssistMeeting& meeting) {
    // With in_s at 0.8 and windUp_s at 0.5 there is still time to move. At 0.5 or less the clip
    // has to start now, or its strike would come after the ball.
    if (meeting.in_s > meeting.windUp_s) return GoToMeeting(man, meeting);
    StartReceiverClip(man, man.sphere->position());
    // Kept as a moment on the game clock and not as time left, because SwingsAtMeeting counts down
    // to it over later frames.
    man.meetsBallAt_s = Clock::now + meeting.in_s;
    man.meetsBallAt = meeting.ball;
    man.meetsBallFrom = meeting.stand;
    man.meetsBallFacing = meeting.faces;
}

// There are two ways of timing. If FindAssistMeeting yields a meeting, that plan decides
// everything. Otherwise he goes to the match's target spot and the clip starts by distance or, for
// a volley or a bicycle kick, by TimeTheStrike.
void AwaitAssist(Player_Script& man) {
    constexpr SquaredDistance kWatchesFrom = 9_m;
    InGameState_Script& match = *man.inGame;
    const BallGap gap(man);
    man.isAssistBolaSudahPernahJarakTerdekat = false;
    // Zero marks that no meeting is planned, and SwingsAtMeeting relies on it.
    man.meetsBallAt_s = 0;
    if (FindAssistMeeting(man)) AdaptToLowBall(man, gap.ball);   // after that there may be none
    if (const auto meeting = FindAssistMeeting(man)) return AwaitMeeting(man, *meeting);
    TakePlaceForAssist(man);
    if (gap.body < man.isAkselerasi_DistanceMid) MeasureSlowing(man, gap.ball);
    const bool timed = IsTimedKind(match.assistMode);
    if (timed) TimeTheStrike(man, std::sqrt(gap.body.m2()));

    const bool due = man.isTimeToShootVolley || man.isTimeToShootBicycle;
    if (man.IsPlaying_Animator(match.assistAnimasi) || !(due || (!timed && gap.body < kWatchesFrom))) return;
    AdaptToLowBall(man, gap.ball);
    const bool shortVolley = match.assistMode == Kinds::ASSIST_MODE_VOLLEY && match.assistDistance < 15;
    // Read after AdaptToLowBall, which may have changed the kind. A timed strike that is due
    // starts whatever this distance is.
    match.assistTimeOn = shortVolley ? 5 : Kinds::assistTimeOnArr_v2[match.assistMode];
    if (due || gap.body < metres(match.assistTimeOn)) StartReceiverClip(man, gap.ball);
}

// ---- meeting it

bool IsAtHisFeet(const BallGap& gap) { return gap.Within(0.35f, 0.35f); }

bool IsBallMet(const Player_Script& man, const BallGap& gap, float clip) {
    constexpr float kHighestReach_m = 3.1f;
    constexpr SquaredDistance kBicycleReach = rootOf(5.5f);   // 2.3 m
    const int kind = man.inGame->assistMode;
    const auto head = squaredDistance(man.headTransform.position(), gap.ball);
    bool close = gap.Within(0.85f, 0.8f),
         near = gap.body <= 0.75_m || (kind == Kinds::ASSIST_MODE_HEADING && head <= 1.4_m);
    if (IsStopKind(kind)) close = gap.Within(0.65f, 0.65f), near = gap.body <= 0.65_m;
    if (kind == Kinds::ASSIST_MODE_BICYCLE)
        close = gap.body < kBicycleReach && (gap.Within(1.15f, 1.3f) || gap.Within(1.3f, 1.15f)),
        near = gap.body <= 2.1_m;
    // Within leaves height out, so without this limit a ball 3.4 m up and right above him would
    // count as met. A touch counts at any height.
    const bool inReach = (close || near || IsAtHisFeet(gap)) && gap.ball.y <= kHighestReach_m;
    const bool met = man.isOnAssistPenerimaByTouch || inReach;
    if (met && man.inGame->isTracePenerimaAssist)
        logLine("CheckB MASUK [xDist][", gap.across, "][zDist ", gap.along, "][mag][", gap.body.m2(), "][magHead][",
                head.m2(), "][closeEnough][ ", close, "][magEnough][", near, "][normTime][", clip, "][mode][", kind,
                "]");
    return met;
}

void StopTheBall(Player_Script& man) {
    Sphere& ball = *man.sphere;
    ball.delayHold_OnFree = 2;
    if (std::exchange(man.isResetSpeedOnStopBola, false)) {
        ball.Stop();
        man.isResetSpeedOnStopBolaPosisi = ball.position();
    }
    // A plain stop ends the role here. A stop with a shot to follow keeps it, and GoOnAfterClip
    // carries on from the next frame.
    if (man.inGame->assistMode == Kinds::ASSIST_MODE_STOP_BOLA) man.StopAssistPenerima();
    else man.PlayFinishClip();
    ball.GiveTo(man);
    ball.SetPosition(man.foot_bone.position());
    man.assistPenerimaDoneAnimasi = true;
}

/// In the next frame it will be nearer still, and not yet past his foot.
bool IsWorthWaitingFor(const Player_Script& man, float clip) {
    constexpr float kAtFoot_m = 0.45f, kLastMoment = 0.37f;
    // At 12 m/s and 60 frames a second the ball moves 0.2 m in a frame. From 0.9 m it will be at
    // 0.7, and from 0.7 at 0.5, so he waits; from 0.5 it would be at 0.3, inside 0.45, so he
    // strikes now.
    const Vec3 now = man.sphere->position(), next = now + man.sphere->rgBody->velocity() * Clock::delta;
    const Vec3 toMan = flat(man.position() - next);
    return clip < kLastMoment && dot(toMan, next - now) > 0 && length(toMan) > kAtFoot_m;
}

void StrikeInWindow(Player_Script& man, float clip) {
    constexpr float kTooLate = 0.44f;
    const bool bicycle = man.inGame->assistMode == Kinds::ASSIST_MODE_BICYCLE;
    if (clip > kTooLate) {
        // No strike is made any more. A value of 1 is already past the 0.75 s of ReleaseReceiver,
        // so he need not wait there once his clip or the ball has gone.
        man.timeToReleaseFromAssist = 1;
        man.penerimaStep = kBallPlayed;
    } else if (clip >= (bicycle ? 0.13f : 0.19f) && clip <= (bicycle ? 0.43f : 0.41f) &&
               !IsWorthWaitingFor(man, clip)) {
        man.penerimaStep = kBallPlayed;
        man.LookAtAssistPenerima();
        man.StrikeAssist();
    }
}

/// False: the ball does not come as it was seen to.
bool SwingsAtMeeting(Player_Script& man) {
    constexpr float kStillMet_m = 0.8f;
    if (man.meetsBallAt_s == 0) return false;
    const float left_s = float(man.meetsBallAt_s - Clock::now);
    SwingTowardsMeeting(man, left_s);
    // The strike falls in the frame nearest to the meeting. At 60 frames a second, 10 ms left is
    // more than half a frame, so he waits, and the next frame finds about -7 ms and strikes.
    if (left_s > Clock::delta / 2) return true;
    // The plan is used up either way. If the ball is more than 0.8 m from the planned point,
    // MeetAssist falls back on TryToMeetBall in the same frame, provided that the clip is running.
    man.meetsBallAt_s = 0;
    if (distance(man.sphere->position(), man.meetsBallAt) > kStillMet_m) return false;
    man.sphere->SetPosition(man.meetsBallAt);
    man.penerimaStep = kBallPlayed;
    man.StrikeAssist();
    return true;
}

/// While the clip runs.
Frame TryToMeetBall(Player_Script& man, const BallGap& gap, float clip) {
    InGameState_Script& match = *man.inGame;
    if (!IsBallMet(man, gap, clip)) {
        const float speed = man.sphere->kecepatanBola;
        // A ball in the air or still rolling may yet reach him; one that is low and almost still
        // will not, and the role ends.
        if (gap.ball.y >= 0.15f || speed >= 0.35f) return Frame::GoesOn;
        Trace(man, "Assist Penerima GAGAL. Cek y {0} |  speedBola {1}", gap.ball.y, speed);
        man.StopAssistPenerima();
        return Frame::Ends;
    }
    if (match.isTracePenerimaAssist)
        Trace(man,
              "Assist Mode ON PROCESS - inGame.assistMode {0} | ySphereNow {1} | normTime {2} | closeEnoughToStop {3}",
              match.assistMode, gap.ball.y, clip, IsAtHisFeet(gap));
    // The frame ends even if the clip is outside its striking window, so the whole test is
    // repeated in the next one.
    if (!IsStopKind(match.assistMode)) StrikeInWindow(man, clip);
    else if (IsAtHisFeet(gap) || man.isOnAssistPenerimaByTouch) StopTheBall(man);
    else return Frame::GoesOn;
    return Frame::Ends;
}

// He shoots if the ball is his and near, gives up the role if another man has it, and otherwise
// runs after it. When stopAndShootStep is 3 he goes on without holding the ball, so that case must
// be tested before the ownership.
void GoOnAfterClip(Player_Script& man) {
    constexpr SquaredDistance kAtFeet = 0.8_m, kCanShoot = rootOf(2);   // 1.4 m
    Sphere& ball = *man.sphere;
    const bool followsThrough = man.stopAndShootStep == 3;
    const bool ready = man.HoldsBall() && (man.distanceToBola < kCanShoot || man.stopAndShoot_RunCloser);
    if (ready || followsThrough) return man.ExecuteStopAndShoot();
    if (ball.owner && !man.HoldsBall()) return man.StopAssistPenerima();
    if (man.HoldsBall())
        Trace(man, "Ada yang Aneh, Owner tapi Jarak Jauh {0} | tag {1} | nama {2} | no {2}", man.distanceToBola.m2(),
              man.tag, man.nama);
    RunTowards(man, ball.position(), man.distanceToBola);
    if (!ball.owner && man.distanceToBola < kAtFeet) ball.GiveTo(man);
}

Frame MeetAssist(Player_Script& man) {
    constexpr float kReplayAfter_s = 0.2f, kClipOver = 0.96f;
    const InGameState_Script& match = *man.inGame;
    const BallGap gap(man);
    const float clip = man.GetNormalizedTime_Animator(match.assistAnimasi);
    man.timeToRetry += Clock::delta;
    // A clip time below 0 is taken to mean that the clip is not running, and it is started again
    // after each 0.2 s until it does. The flag set here when the ball first comes close is what
    // later lets UpdateAssistPenerima call ReleaseReceiver.
    if (!man.assistPenerimaDoneAnimasi) {
        if (clip < 0 && man.timeToRetry > kReplayAfter_s) {
            man.PlayAnimator_Custom_DirectFast(match.assistAnimasi);
            man.timeToRetry = 0;
        }
        // His body stops a ball, and must not be in the way of one that he strikes.
        if (gap.Within(kCloseAcross_m, kCloseAlong_m) && !std::exchange(man.isAssistBolaSudahPernahJarakTerdekat, true))
            man.EnableCollider(IsStopKind(match.assistMode));
    }
    if (clip > kClipOver) man.assistPenerimaDoneAnimasi = true;
    if (!man.assistPenerimaDoneAnimasi && SwingsAtMeeting(man)) return Frame::Ends;
    if (!man.assistPenerimaDoneAnimasi) return clip >= 0 ? TryToMeetBall(man, gap, clip) : Frame::GoesOn;
    GoOnAfterClip(man);
    const bool plays = !man.isOnAssistPenerima || (man.stopAndShoot_RunCloser && man.HoldsBall());
    return plays ? Frame::Ends : Frame::GoesOn;
}

/// The user's man need not watch his shot: on his feet again, he obeys.
bool MayObeyAgain(const Player_Script& man) {
    constexpr float kLegIsDown = 0.54f, kGetsUp = 0.72f;
    const InGameState_Script& match = *man.inGame;
    const bool overhead = match.assistMode == Kinds::ASSIST_MODE_BICYCLE;
    return man.penerimaStep == kBallPlayed && match.ControlledPlayer() == &man &&
           man.GetNormalizedTime_Animator(match.assistAnimasi) > (overhead ? kGetsUp : kLegIsDown);
}

/// Once the ball has been close: when it or his clip has gone, he is an ordinary player again after a moment.
void ReleaseReceiver(Player_Script& man) {
    constexpr float kRelease_s = 0.75f;
    InGameState_Script& match = *man.inGame;
    const BallGap gap(man);
    const bool obeys = MayObeyAgain(man), ballGone = gap.across > kCloseAcross_m && gap.along > kCloseAlong_m;
    // Nothing is released while the clip runs and the ball is not yet out of range on both axes.
    // The 0.75 s begin to count only after that, and a user's man who may obey again skips them.
    if (!obeys && !ballGone && man.IsPlaying_Animator(match.assistAnimasi) &&
        man.GetNormalizedTime_Animator(match.assistAnimasi) <= 0.99f)
        return;
    if (!obeys) man.LookAtCustomSooner(gap.ball);
    if (!obeys && (man.timeToReleaseFromAssist += Clock::delta) <= kRelease_s) return;
    man.isOnAssistPenerima = man.isOnAssistPenerimaByTouch = false;
    man.timeToReleaseFromAssist = 0;
    man.PlayAnimator_Rest();
    man.state = obeys ? Player_Script::CONTROLLING : Player_Script::MOVE_AUTOMATIC;
    man.EnableCollider(true);
    // StopAssistPenerima leaves this pointer alone; here the match forgets him as well.
    match.assistPenerima = nullptr;
}

}   // namespace
}   // namespace kicks

// Advances the receiver by one frame. Reasons to end or suspend the role are checked first, then
// the run to a free spot, and only then the step itself. AwaitAssist may move the step to
// kMeetingBall, but MeetAssist first runs in the next frame. Frame::Ends skips ReleaseReceiver for
// this frame.
void Player_Script::UpdateAssistPenerima() {
    using namespace kicks;
    if (isOnAssistSasaran_CornerKick) DrawPenandaCornerKick_AssistSasaran();
    isAfterPassing = false;
    // Tested before PLAYING, because a throw-in or a corner must end the role and not just pause
    // it.
    if (HasNothingToWaitFor(*this)) return StopAssistPenerima();
    if (inGame->state != InGameState::PLAYING) {
        LookAtCustomSooner(sphere->position());
        return PlayAnimator_RestGuard();
    }
    if (penerimaMode_Lari) return RunToFreeSpot(*this);
    if (GivesUpOnFreeBall(*this)) return StopAssistPenerima();

    if (penerimaStep == kAwaitingBall) AwaitAssist(*this);
    else if (penerimaStep == kMeetingBall && MeetAssist(*this) == Frame::Ends) return;
    if (isAssistBolaSudahPernahJarakTerdekat) ReleaseReceiver(*this);
}
