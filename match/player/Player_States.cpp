/*
 * Moves a player through one step of his state machine. UpdatePlayerState first drops flags that
 * no longer fit, lets a drag start a slide, then runs one step chosen by his state. Steps work on
 * the man himself, the ball and the match, and pass control on by setting his state, which is
 * acted on at the next call. MOVE_AUTOMATIC is the junction: many steps fall back to it when done,
 * and ChooseRole then picks ball, chase, way home or rest.
 */
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"
#include "modes/InGameExtended.hpp"

namespace player_steps {
namespace {
constexpr SquaredDistance kDragStartsAtHim = 1.2_m, kRivalCarrierNear = 4_m;
constexpr float kBetweenSlidesFromRest_s = 2.5f, kRestAfterShot_s = 0.3f, kStepBack_mps = 4;

// A kinematic ball is placed by code and not by the physics, so nobody may start to play it even
// if he counts as its holder.
bool IsBallLive(const Player_Script& man) { return man.IsInPlay() && !man.sphere->isKinematicState; }
void FallBack(Player_Script& man) { man.state = Player_State::MOVE_AUTOMATIC; }

// Ends in the same states as HandBack. The computer's man goes through SetStateOponentAttack, as
// he does in ChangePlayerState, and not through a bare assignment.
void TakeCharge(Player_Script& man) {
    if (man.isPlayerKita) man.state = Player_State::CONTROLLING;
    else man.SetStateOponentAttack();
}

// ---- before every state

void DropStaleFlags(Player_Script& man) {
    // Cleared in every call without the ball, so a run or pass begun with it cannot carry over to
    // his next possession.
    if (!man.HoldsBall()) man.isOnRunningPre = man.isAdaFrontOnPassing = man.isOnRunningSmoothing = false;
    man.animatorLastDuration += Clock::delta;
    if (man.state != Player_State::CONTROLLING) man.controllingSantuyBeforeStartRebut = 0;
    // Out of play the three flags stay as they are; in play only the two tackle states may keep
    // them.
    if (man.IsInPlay() && man.state != Player_State::TACKLE && man.state != Player_State::TACKLE_AND_SHOOT)
        man.isOnTackleFinishing = man.isTackling = man.isOnTackleCollidedBola = false;
}

void SlideTowards(Player_Script& man, Vec3 target, std::string_view reason) {
    // CountDownToSelectable keeps him unselectable until this second has run out. A new slide
    // starts the second afresh.
    man.timeToBeSelectable = 1;
    man.state = Player_State::TACKLE;
    // DropStaleFlags leaves this alone during TACKLE, so a slide that follows straight on another
    // would inherit the earlier contact.
    man.isOnTackleCollidedBola = false;
    man.LookAtCustomDirectly(target);
    man.tackleAnimasi = man.GetTackleAnimasi();
    man.PlayAnimator_Custom(man.tackleAnimasi);
    man.SetTackle(reason);
}

/// A drag that begins at one of the user's men sends him sliding along it. The first who qualifies takes it.
void TackleByDrag(Player_Script& man) {
    InGameState_Script& match = *man.inGame;
    // The drag is left in the match's list here, so it can still be taken in a later call.
    if (match.sphereState == match.SPHERE_STATE_HOLD_KITA || man.sphere->isLagiDiKickPassOrShoot) return;
    auto& drag = match.listDragging;
    // Example: a drag of 5 points that starts 1 m from him passes both tests, moves to his own
    // list, and as 5 is at least 3 he slides to the fifth point in this same call.
    if (drag.size() >= 4 && squaredDistance(man.position(), drag.front()) < kDragStartsAtHim) {
        man.LookAtCustomSooner(drag.back());
        // Emptying the shared list is what keeps the men updated after him from taking the same
        // drag. The turn above has to read the last point before this.
        man.listDraggingLocal = std::exchange(drag, {});
    }
    // The list is emptied as it is read, so one drag gives one slide. The temporary lives until
    // the call is over, so back() is still valid when the target is copied.
    if (man.listDraggingLocal.size() >= 3)
        SlideTowards(man, std::exchange(man.listDraggingLocal, {}).back(), "Tackle By Drag");
}

// ---- the kick-off

void PrepareKickOff(Player_Script& man) {
    man.sphere->setKinematic(false);
    man.casePrepareKickOff();
}

void TakeKickOff(Player_Script& man) {
    // Without a receiver he keeps the direction he has and the kick-off goes on.
    if (const auto& receiver = InGameExtended::instance->passedScript) man.LookAtCustom(receiver->position());
    man.caseKickOffer();
}

void WaitForKickOff(Player_Script& man) {
    if (!man.isOpening_GoOrigin_SudahRest) IdleBeforeKickOff(man);
    man.LookAtCustom(man.sphere->position());
    man.StabilizePosisiPemain();
}

// ---- resting and going home

/// A computer that is well behind lets even its resting defenders slide at a ball that passes them near their goal.
void SlideFromRest(Player_Script& man) {
    // Runs only while he rests and the computer's level is high enough, so the pause between
    // slides is counted in resting time, not match time.
    man.timeToNextSlidingOnRest -= Clock::delta;
    const float ballZ = man.sphere->position().z, z = man.position().z;
    if (ballZ <= 25 || man.timeToNextSlidingOnRest >= 0 || man.distanceToBolaX >= 3) return;
    // He reaches further for a ball in front than for one behind. With distanceToBolaZ at 4, a
    // ball at z 26 counts for a man at z 30 (4 < 5), but one at z 34 does not (4 is not below 3).
    const bool inFront = man.distanceToBolaZ < 5 && ballZ < z, behind = man.distanceToBolaZ < 3 && ballZ > z;
    if (!inFront && !behind) return;
    if (man.IsLogging())
        man.WriteLog(text("Tackle on Rest isBolaDepanDekat ", inFront, " | isBolaBelakangDekat ", behind));
    man.timeToNextSlidingOnRest = kBetweenSlidesFromRest_s;
    SlideTowards(man, man.GetTargetTackle(), "Tackle Lawan : Dekat Gawang & Saat Istirahat");
}

// The order is a ranking: kick-off first, then reasons to leave, then the ball, and only then the
// resting pose.
void RestInPlace(Player_Script& man) {
    if (man.inGame->state == InGameState::PREPARE_TO_KICK_OFF) return WaitForKickOff(man);
    // Refreshes distValidated, which is compared just below.
    man.UpdateOriginValidated();
    const auto& carrier = man.sphere->owner_script;
    const bool rivalNear =
        carrier && carrier->isPlayerKita != man.isPlayerKita && man.distanceToBola < kRivalCarrierNear;
    // This limit must not be smaller than distanceToOriginMax_v3. ChooseRole would send him back
    // to RESTING from a distance at which he leaves it here, and he would switch in every call.
    if (rivalNear || man.distValidated > man.distanceToOriginMaxPlus2) return FallBack(man);
    if (IsBallLive(man) && man.HoldsBall()) return TakeCharge(man);
    man.LookAtCustom(man.BallOrCarrier());
    man.ChangeStateAnimation(StateAnimation::REST);
    man.ExecuteAnimation();
    if (!man.isPlayerKita && man.inGame->GetLevelOfRevengeLawan() >= 3) SlideFromRest(man);
}

/// He is his team's active man, and the ball is not theirs.
bool IsCalledToTheBall(const Player_Script& man) {
    const Sphere& ball = *man.sphere;
    // Tested against the active man of both teams, so the same check serves either side.
    if (ball.inputPlayerScript.get() != &man && ball.inputPlayerOponentScript.get() != &man) return false;
    return man.inGame->sphereState != MatchFlow::HeldBy(man.isPlayerKita);
}

void GoHome(Player_Script& man) {
    man.StabilizePosisiPemain();
    if (man.inGame->state == InGameState::PREPARE_TO_KICK_OFF && man.isOpening_GoOrigin_SudahRest) return;
    // Ball and call are looked at before the distance, so a man on his way home breaks off the run
    // as soon as he is needed.
    if (man.HoldsBall() && man.IsInPlay()) return man.HandBack();
    if (IsCalledToTheBall(man))
        return man.ChangePlayerState(man.isPlayerKita ? Player_State::CONTROLLING : Player_State::STOLE_BALL);
    man.UpdateOriginValidated();
    // The same limit as in ChooseRole, with the opposite test. Exactly on the limit both take him
    // as arrived, so he goes on to RESTING and is not sent home again.
    if (man.distValidated <= man.distanceToOriginMax_v3) return FallBack(man);
    man.ChangeStateAnimationGoOrigin(StateAnimation::GO_ORIGIN, man.originValidated);
    man.ExecuteAnimation();
}

bool IsComputersChaser(const Player_Script& man) {
    const auto& carrier = man.sphere->owner_script;
    // A ball without a carrier is chased too; one carried by a team mate is not.
    return man.sphere->inputPlayerOponent.get() == &man.object() && (!carrier || carrier->isPlayerKita);
}

// The first match wins: holding the ball, then chasing it, then the distance from home. The last
// two apply also while the ball is kinematic.
void ChooseRole(Player_Script& man) {
    man.UpdateOriginValidated();
    if (IsBallLive(man) && man.HoldsBall()) return TakeCharge(man);
    // Goes through ChangePlayerState because that also resets the flags of an earlier steal;
    // setting the state alone would keep them.
    if (IsBallLive(man) && IsComputersChaser(man)) return man.ChangePlayerState(Player_State::STOLE_BALL);
    const bool away = man.distValidated > man.distanceToOriginMax_v3;
    man.state = away ? Player_State::GO_ORIGIN : Player_State::RESTING;
    if (away || !man.isPlayerKita) return;
    man.ChangeStateAnimation(StateAnimation::REST);
    man.ExecuteAnimation();
}

// ---- the user's man

/// His own keeper is at the ball beside him, and neither the stick nor an opponent says otherwise.
bool LeavesBallToKeeper(const Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    // The stick counts only while he has the ball. Pushing it without the ball does not take the
    // ball from the keeper.
    const bool steering = man.HoldsBall() && match.controDirectionTarget != Vec3{};
    const bool rivalsBall = man.sphere->owner && match.sphereState == match.SPHERE_STATE_HOLD_LAWAN;
    return man.distanceToKiperSendiri < 2_m && match.keeper_script->distanceToBolaLiner < 2.5f && !steering &&
           !rivalsBall;
}

// Checks who may play the ball before Case_Controlling gets its turn. A team mate with the ball, a
// stop in play or a keeper holding it ends the control at once.
void BeControlled(Player_Script& man) {
    const auto& carrier = man.sphere->owner_script;
    // Shirt numbers are compared only once the carrier is known to be the user's, since a number
    // alone does not tell the teams apart.
    const bool mateHasIt = carrier && carrier->isPlayerKita && carrier->no != man.no;
    if (mateHasIt || !man.IsInPlay() || man.IsEitherKeeperHolding()) {
        FallBack(man);
        return man.PlayAnimator_RestGuard();
    }
    if (!man.isPlayerKita) return;
    if (LeavesBallToKeeper(man)) return man.PlayAnimator_Custom(man.animRestSelected);
    const bool rivalLeaps = carrier && !carrier->isPlayerKita && carrier->isHindariTackle;
    // A kinematic ball normally leaves him standing on guard. The exception is a rival carrier who
    // is leaping over a tackle: he may still be pressed then.
    if (!man.sphere->isKinematicState || rivalLeaps) return man.Case_Controlling();
    man.ChangeStateAnimation(StateAnimation::REST_GUARD);
    man.ExecuteAnimation();
}

/// His frame plays the wait itself, but does not get so far while the user holds the stick.
void EndWaitForPass(Player_Script& man) {
    if (man.HoldsBall()) TakeCharge(man);
}

// ---- states that last as long as a clip

void StepBack(Player_Script& man) {
    man.MoveForward(-kStepBack_mps);
    // The clip is the only clock here. If it is not playing, he takes this one step back and
    // leaves the state.
    if (!man.IsPlaying_Animator("jump_backwards_bucle")) FallBack(man);
}

void PickBall(Player_Script& man) {
    man.MoveForward(man.inGame->runFactor);
    if (man.IsPlaying_Animator("fight")) return;
    // The user's man goes by way of ChooseRole, which checks again whether he holds the ball; the
    // computer's man attacks directly.
    if (man.isPlayerKita) FallBack(man);
    else man.SetStateOponentAttack();
}

// Nothing changes until the clip is over. Then heading and pose are replaced in one call: a man
// who faced 30 degrees faces 210 and stands in his resting clip.
void TurnAround(Player_Script& man) {
    if (man.IsPlaying_Animator("turn")) return;
    man.EnableCollider(true);
    man.TurnBy(180);
    man.PlayAnimator_Custom(man.animRestSelected);
    man.HandBack();
}

void FinishHeader(Player_Script& man) {
    if (!man.IsPlaying_Animator("mx_header")) FallBack(man);
}

// Waits for either clip, then counts the rest. The clock stands still while a clip is under way,
// so the 0.3 s begin after the kick has been shown.
void RestAfterShot(Player_Script& man) {
    // A time of 0 or below is taken as not playing, and the last hundredth of a clip is not waited
    // for.
    for (const std::string_view clip : {std::string_view(man.animasiShooting), std::string_view("3D_short_pass")})
        if (const float time = man.GetNormalizedTime_Animator(clip); time > 0 && time <= 0.99f) return;
    if (man.HoldsBall() && man.IsInPlay()) return TakeCharge(man);   // it has come straight back
    man.LookAtCustom(man.sphere->position());
    man.timeOnRestingAfterShooting += Clock::delta;
    if (!man.IsInPlay() || man.timeOnRestingAfterShooting > kRestAfterShot_s) man.state = Player_State::RESTING;
}
}   // namespace
}   // namespace player_steps

// Call order matters: a light transition may end the frame before anything else, and the flags are
// cleaned before a drag can set new ones.
void Player_Script::UpdatePlayerState() {
    using namespace player_steps;
    if (isOnPeralihanRingan && UpdatePeralihanRingan() == Frame::Ends) return;
    DropStaleFlags(*this);
    // Stands before the switch, so a slide that starts here already gets its first StepTackle in
    // this call.
    if (isPlayerKita) TackleByDrag(*this);
    TraceDebugKitaAndLawan();

    // There is no default, so a compiler that warns about unhandled enumerators can point to a
    // state added later.
    switch (state) {
    case PREPARE_TO_KICK_OFF:      return PrepareKickOff(*this);
    case KICK_OFFER:               return TakeKickOff(*this);
    case RESTING:                  return RestInPlace(*this);
    case GO_ORIGIN:                return GoHome(*this);
    case CONTROLLING:              return BeControlled(*this);
    case PASSING:                  return Case_Passing();
    case SHOOTING:                 return Case_Shooting();
    case MOVE_AUTOMATIC:           return ChooseRole(*this);
    case ONE_STEP_BACK:            return StepBack(*this);
    case STOLE_BALL:               return StepStoleBall();
    case OPONENT_ATTACK:           return StepOponentAttack();
    case PICK_BALL:                return PickBall(*this);
    case CHANGE_DIRECTION:         return TurnAround(*this);
    case TACKLE:                   return StepTackle();
    case TACKLE_AND_SHOOT:         return StepTackleAndShoot();
    case GOL_CELEBRATE:            return CelebrateGoal(*this);
    case MOVE_TIKI_TAKA:           return RunToShortPassSpot(*this);
    case MOVE_TIKI_TAKA_LAWAN:     return RunToComputersShortPassSpot(*this);
    case MOVE_BACK:                return MoveBackForSetPiece(*this);
    case BERTAHAN_LENGKET:         return StickToOpponent(*this);
    case HEADING:                  return FinishHeader(*this);
    case RESTING_AFTER_SHOOT:      return RestAfterShot(*this);
    case LAWAN_JEMPUT_BOLA_ASSIST: return EndWaitForPass(*this);
    case OPENING_CEREMONY:         return;   // played by his frame, before it comes here
    case THROW_IN:
    case CORNER_KICK:
    case PINALTI:
    case CHALLENGE:                return;   // the match leads him
    case BLOCKING:
    case CLOSING:
    case OTHER:
    case PLAY_STYLE:
    case STOLE_BALL_REST:          return;
    }
}

// The way in for states that need preparation. Entering STOLE_BALL starts the steal from scratch,
// also when he is in it already; a plain assignment to state skips this.
void Player_Script::ChangePlayerState(Player_State stateVal) {
    if (stateVal == OPONENT_ATTACK) return SetStateOponentAttack();
    state = stateVal;
    if (state != STOLE_BALL) return;
    isOnStole_DiemDulu = isOnStole_DiemDuluDone = StoleOnDirectAttack = false;
    isOnStole_DiemDuluDuration = 0;
}

void Player_Script::HandBack() { ChangePlayerState(isPlayerKita ? CONTROLLING : OPONENT_ATTACK); }

// Looks at the last blend state, not the current speed. He may still be rolling out of a run,
// which is why IsRunningPast in the turning code uses it to recognise braking.
bool Player_Script::IsStandingInHub() const {
    return RunningBlendOn &&
           (RunningBlendLastState == RUNNING_STATE::IDDLE_GUARD || RunningBlendLastState == RUNNING_STATE::IDDLE);
}

// The state decides first, then the running blend if it is on, and only without it the name of the
// last clip.
bool Player_Script::isOnRestingState() const {
    if (state == RESTING) return true;
    if (RunningBlendOn) return RunningState == RUNNING_STATE::IDDLE_GUARD || RunningState == RUNNING_STATE::IDDLE;
    return stateLastKnown == "3D_stand_iddle" || stateLastKnown == "iddle_guard_3d" || stateLastKnown == "kamae" ||
           stateLastKnown == "iddle_looking";
}

bool Player_Script::isOnRunningState() const {
    if (state == GO_ORIGIN) return true;
    // A part of the name is enough: "3D_back_run_ori" counts as running.
    if (!RunningBlendOn) return stateLastKnown.find("run") != std::string::npos;
    return RunningState == RUNNING_STATE::RUNNING || RunningState == RUNNING_STATE::RUNNING_ANIM_ONLY;
}
