/*
 * Brings the keeper off his line to a loose ball or a carrier, a frame at a time. ComeOut tries
 * its actions in a fixed order and returns at the first that applies: an unfinished punch, a
 * touched ball, giving up, a slide, a jump, and last the run or the closing of the angle. A slide
 * then belongs to SlideAtCarrier, which ends the frame for as long as isJumping is set. Both read
 * isOnCollisionNow as the sign that he has touched the ball, and the code that acts on a touch
 * clears it.
 */
#include <algorithm>
#include <cmath>

#include "core/Utiliti.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

namespace keeping {
namespace {
constexpr SquaredDistance kRushesFrom = 4_m;
constexpr float kPunchReach_m = 2.1f, kLongestPunch_s = 2, kHasLanded_s = 0.7f;
constexpr int kMostSlideReplays = 3;

/// A ball that came down beside him is his at once: he doesn't watch it roll in.
bool HasMissedIt(const Keeper& keeper) {
    // The delay lets him leave the ground first: at 0.8 s with the ball at 1.5 m the punch is
    // over, at 0.5 s it goes on.
    return IsInOpenPlay(keeper) && keeper.isOnJumpInplaceAtasDuration > kHasLanded_s &&
           keeper.sphere->position().y < kPunchReach_m;
}

void FinishPunch(Keeper& keeper, float dt_s) {
    keeper.isOnJumpInplaceAtasDuration += dt_s;
    // The time limit also ends a punch whose clip never gets to 98%.
    const bool goesOn = keeper.GetNormalizedTime_Animator("3D_GK_punch_up") < 0.98f &&
                        keeper.isOnJumpInplaceAtasDuration <= kLongestPunch_s && !HasMissedIt(keeper);
    if (goesOn) return;
    keeper.isOnJumpInplaceAtas = false;
    if (IsInOpenPlay(keeper)) keeper.isOnCollisionNow = false;   // what he touched up there may be far away by now
}

/// What he meant to punch he has caught.
bool HasItInHands(const Keeper& keeper) {
    constexpr float kAtHisGloves_m = 0.6f;
    // A touch alone is not enough, for a punched ball is touched too. Within 0.6 m of his hands it
    // counts as caught, and ComeOut goes on to SecureTouchedBall.
    return IsInOpenPlay(keeper) && keeper.isOnCollisionNow &&
           distance(keeper.sphere->position(), PlaceInHands(keeper)) < kAtHisGloves_m;
}

void BeginPunch(Keeper& keeper) {
    // From the next frame this flag leads ComeOut to FinishPunch, so the clip is not started anew
    // each time.
    keeper.isOnJumpInplaceAtas = true;
    keeper.isOnJumpInplaceAtasDuration = 0;
    keeper.PlayAnimator_Custom("3D_GK_punch_up");
}

/// Off the ground he holds it at once.
void HoldInTheAir(Keeper& keeper) {
    constexpr float kOverHisHead = 1.8f;
    keeper.SetArahGerakanBasedOnTrigger(0, keeper.sphere->position().y > kOverHisHead ? kUpper : kMiddle);
    keeper.isCatchBallSuccessCollided = keeper.isCatchBallSuccessTaken = true;
}

/// Alone he plays it with the foot; with anybody near he picks it up.
void SecureTouchedBall(Keeper& keeper) {
    constexpr float kOverHisKnees = 0.7f;
    // Cleared before the branches, so that the same touch is not secured again in the next frame.
    keeper.isOnCollisionNow = false;
    if (IsInOpenPlay(keeper) && keeper.sphere->position().y > kOverHisKnees) return HoldInTheAir(keeper);
    keeper.sphere->Free();
    if (keeper.IsLagiSendirianAman()) {
        keeper.PlayAnimator_Custom(Keeper::animasiKickSlow);
        keeper.SetState(Keeper::KICK_SLOW);
        keeper.kickSlowStep = 0;
        keeper.kickSlowAfterWaiting = false;
    } else {
        BeginScoop(keeper);
    }
    // Kinematic after either branch, so that physics does not roll the ball away from him
    // meanwhile.
    keeper.sphere->setKinematic(true);
}

void GiveUpSortie(Keeper& keeper) {
    keeper.SetState(Keeper::RESTING);
    keeper.PlayAnimator_RestGuard();
}

void BeginSlide(Keeper& keeper, const Object& carrier) {
    const Vec3 feet = carrier.position() + carrier.forward() * keeper.inGame->kiperJumpArahOffset;
    keeper.isJumping = true;
    // The side is read before LookAtCustom turns him. The clip is kept in the keeper because
    // SlideAtCarrier follows it and may have to replay it.
    keeper.animasiTackle = keeper.GetAngle(feet) < 0 ? Keeper::animasiTackle_kiri : Keeper::animasiTackle_kanan;
    keeper.LookAtCustom(keeper.object(), feet);
    keeper.PlayAnimator_Custom(keeper.animasiTackle);
}

/// As far out as his team blocks the way, where both posts are equally far from him.
Vec3 BlockingSpot(const Keeper& keeper) {
    // Depths count from the middle of the pitch, so the smaller number is further out. EndOf makes
    // them positive at both ends: z = -50 gives 50, while z = -40 gives 40 and is held at 48.6.
    constexpr float kFurthestOut = 48.6f, kNearestIn = 52.5f;
    const InGameExtended& shape = *InGameExtended::instance;
    const Vec3 point =
        (keeper.isGoalKeeperKita ? shape.pathBlockingKitaArr : shape.pathBlockingLawanArr)[0]->position();
    const float depth = std::clamp(point.z * EndOf(keeper), kFurthestOut, kNearestIn);
    return OnShotsLine(keeper, FacesCross(keeper) ? kNearestIn : depth);
}

bool CarrierIdles(const Sphere& ball) {
    if (!ball.owner_script) return false;
    const std::string& clip = ball.owner_script->stateLastKnown;
    // A clip with "run" in its name does not count as idling, even if isAnimasiRest accepts it.
    return Utiliti::isAnimasiRest(clip) && !Has(clip, "run");
}

/// Step by step with the carrier, ready to leap.
void StayBeforeCarrier(Keeper& keeper, float dt_s) {
    if (IsWorthStepsTo(keeper, keeper.lokasiBlocking)) return SideStepTowards(keeper, keeper.lokasiBlocking, dt_s);
    keeper.PlayAnimator_RestGuard();
    TurnTo(keeper, keeper.sphere->position());
}

/// He closes the angle, and waits there for the carrier's move.
void CloseTheAngle(Keeper& keeper, float dt_s) {
    const Sphere& ball = *keeper.sphere;
    keeper.lokasiBlocking = BlockingSpot(keeper);
    const auto toSpot = squaredDistance(keeper.position(), keeper.lokasiBlocking);
    // At 2.5 m he keeps stepping if he already does, but would not begin to.
    const SquaredDistance stepsWithin = IsStepping(keeper) ? 3_m : 2_m;   // or he would change at every stride
    if (IsInOpenPlay(keeper) && toSpot < stepsWithin) return StayBeforeCarrier(keeper, dt_s);
    TurnTo(keeper, keeper.lokasiBlocking);
    // In open play a spot nearer than 2 m has already returned above, so there only an idle
    // carrier starts the wait.
    if (!keeper.isRestingOnStole && (CarrierIdles(ball) || toSpot < 1_m)) {
        keeper.isRestingOnStole = true;
        keeper.isRestingOnStoleTime = 0;
    }
    if (!keeper.isRestingOnStole) return keeper.PlayAnimator_Running();
    keeper.isRestingOnStoleTime += dt_s;
    // The wait ends after half a second, or once the spot has moved over 3 m away, but only with
    // the ball in his area. He still rests in this frame.
    if ((keeper.isRestingOnStoleTime > 0.5f || toSpot > 3_m) && keeper.isOnAreaKiper(ball.position()))
        keeper.isRestingOnStole = false;
    keeper.PlayAnimator_RestGuard();
    TurnTo(keeper, ball.position());
}

/// He would only run after it into his own goal.
bool IsShotPastHim(const Keeper& keeper) {
    constexpr float kOutrunsHim_mps = 8;
    const Sphere& ball = *keeper.sphere;
    // The speed counts in either direction along z, so IsStillBefore has to tell whether the ball
    // is already behind him.
    return IsInOpenPlay(keeper) && !ball.owner && std::abs(ball.rgBody->velocity().z) > kOutrunsHim_mps &&
           !IsStillBefore(ball, keeper);
}

/// A high ball that his hands can meet: not one that is over him already, or passes high above.
bool IsWithinJump(const Keeper& keeper) {
    constexpr float kRises_s = 0.25f, kHighest_m = 3.1f;
    const Sphere& ball = *keeper.sphere;
    if (keeper.distanceToBolaLiner > kPunchReach_m || ball.position().y < kPunchReach_m) return false;
    // A straight guess a quarter of a second ahead, without gravity: a ball at 2.5 m that rises at
    // 2 m/s comes to 3.0 m, just low enough. It must also be within 1.05 m of him on the ground.
    const Vec3 soon = ball.position() + ball.rgBody->velocity() * kRises_s;
    return !IsInOpenPlay(keeper) || (soon.y < kHighest_m && flatDistance(soon, keeper.position()) < kPunchReach_m / 2);
}

/// Else he would meet their man far from his goal.
bool IsFirstAtBall(const Keeper& keeper) {
    if (!IsInOpenPlay(keeper)) return true;
    // A rival at the very same distance does not stop him, nor does an inactive one.
    return std::ranges::none_of(
        Rivals(keeper), [&](const auto& man) { return man->active() && man->distanceToBola < keeper.distanceToBola; });
}

void EndSlide(Keeper& keeper) {
    // Back to zero, or the next slide would have fewer replays left.
    keeper.AnimJumpTrialRetry = 0;
    keeper.isJumping = false;
    // The touch is used up here. Without one his state stays as it is.
    if (std::exchange(keeper.isOnCollisionNow, false)) keeper.SetState(Keeper::UP_WITH_BALL);
}
}   // namespace

bool IsRunInto(const Keeper& keeper) {
    const Sphere& ball = *keeper.sphere;
    return IsInOpenPlay(keeper) && keeper.isOnCollisionNow && ball.owner && keeper.isOnAreaKiper(ball.position());
}

void BeginSortie(Keeper& keeper) {
    keeper.SetState(Keeper::STOLE_BALL);
    keeper.isKiperStoleToBolaDirectly = keeper.isOnJumpInplaceAtas = false;
}

void ComeOut(Keeper& keeper, float dt_s) {
    const Sphere& ball = *keeper.sphere;
    // A punch under way holds back everything below, unless he has caught the ball or somebody
    // with the ball has run into him. Both need a touch, so the next line then secures it.
    if (keeper.isOnJumpInplaceAtas && !HasItInHands(keeper) && !IsRunInto(keeper)) return FinishPunch(keeper, dt_s);
    if (keeper.isOnCollisionNow) return SecureTouchedBall(keeper);
    if (std::abs(ball.position().z) > kGoalLine_z || keeper.onPenguasaanSendiri || !keeper.isTimingToStoleBall)
        return GiveUpSortie(keeper);
    // Only a carried ball is worth a slide; he runs at a loose one.
    if (ball.owner && keeper.distanceToBola < keeper.inGame->kiperJumpDistanceMinm_v2)
        return BeginSlide(keeper, *ball.owner);
    if (keeper.inGame->state == InGameState::GOAL) return GiveUpSortie(keeper);
    if (IsShotPastHim(keeper)) return keeper.PlayAnimator_RestGuard();
    if (IsWithinJump(keeper)) return BeginPunch(keeper);

    const Vec3 gathers = GathersAt(keeper);
    // Any one of three reasons sends him straight to the ball. In open play this is decided anew
    // each frame, so he can turn back to closing the angle; elsewhere, once set, it stands.
    if (keeper.distanceToBola < kRushesFrom || gathers != kNoPoint ||
        (!ball.owner && !FacesCross(keeper) && IsFirstAtBall(keeper)))
        keeper.isKiperStoleToBolaDirectly = true;
    else if (IsInOpenPlay(keeper)) keeper.isKiperStoleToBolaDirectly = false;
    if (!keeper.isKiperStoleToBolaDirectly) return CloseTheAngle(keeper, dt_s);
    // He runs to where he can meet the ball, if there is such a place, and not to where it is now.
    keeper.LookAtCustom(keeper.object(), gathers == kNoPoint ? ball.position() : gathers);
    keeper.PlayAnimator_Running();
}

Frame SlideAtCarrier(Keeper& keeper) {
    if (keeper.state != Keeper::STOLE_BALL) keeper.isJumping = false;   // the match controller has reset him
    if (!keeper.isJumping) return Frame::GoesOn;
    // Repeated each frame of the slide, which keeps the ball in his hands until EndSlide.
    if (keeper.isOnCollisionNow) {
        keeper.sphere->Free();
        PutBallInHands(keeper);
    }
    if (keeper.IsCurrentState_Animator(keeper.animasiTackle)) {
        if (keeper.GetNormalizedTime_Animator(keeper.animasiTackle) >= 0.95f) EndSlide(keeper);
    } else if (keeper.AnimJumpTrialRetry++ < kMostSlideReplays) {
        keeper.PlayAnimator_Custom(keeper.animasiTackle);
    } else {
        NoteMatchEvent(MatchEvent::GiveUp, keeper.object(), keeper.animasiTackle);
        EndSlide(keeper);
    }
    return Frame::Ends;
}
}   // namespace keeping
