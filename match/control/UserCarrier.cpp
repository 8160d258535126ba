/*
 * Plays one frame of the user's man as a chain of steps in a fixed order, where a step that
 * returns Frame::Ends cuts off the rest. Upkeep and moves under way come first, then the stick is
 * read and he runs; last come the tackle or the kicks, depending on whether he holds the ball. A
 * UserCarrier lives for one frame, so lasting timers and flags are kept in the man, and button
 * requests in the match.
 */
#include "match/control/UserCarrier.hpp"

#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

namespace {

constexpr float kSightFromBall_z = 5;
// A free ball is taken at a new contact. While it lies against him there is none, until his colliders are renewed.
constexpr SquaredDistance kBallUnderFeet = rootOf(0.15f);   // 0.4 m
constexpr SquaredDistance kBallAtFeet = 0.7_m, kBallAway = 2_m, kRivalAtBall = 1_m;
constexpr float kRenewUnderFeet_s = 0.1f, kRenewAtFeet_s = 0.2f, kFirstRenewalHeadStart_s = 0.15f;
constexpr float kTakeBallAtFeet_s = 2;
constexpr float kSharpTurnDone = 0.99f, kRunAfterSharpTurn_s = 0.5f;
constexpr float kStealBallSpeed = 10,
                kStealBallHeight = 0.5f;   // a free ball that stealing goes for, whatever the stick says

}   // namespace

void Player_Script::Case_Controlling() { UserCarrier(*this, Clock::delta).Play(); }

// The match and the ball are dereferenced at once, so the player must have both before he is
// steered.
UserCarrier::UserCarrier(Player_Script& player, float frame_s)
    : man(player), game(*player.inGame), ball(*player.sphere), dt_s(frame_s) {}

void UserCarrier::Play() {
    man.timeToCollideBeruntun += dt_s;
    if (game.DISABLE_SERANGAN_KITA) return man.AnimateRunningBlend(RUNNING_STATE::IDDLE_GUARD);
    if (man.HoldsBall()) WatchOwnBall();
    else WatchBallUnderFeet();
    if (man.distanceToBola > man.kShadowsWithin) man.shadows_s = 0;
    if (!man.enableColliderStatus) man.EnableCollider(true);
    PickUpBallAtFeet();
    ForgetKicksOfOthers();
    if (StartStyleJump() == Frame::Ends) return;
    if (FinishSharpTurn() == Frame::Ends) return;
    if (HandOver() == Frame::Ends) return;
    ReadStick();
    if (TurnBeforePass() == Frame::Ends) return;
    if (Move() == Frame::Ends) return;   // he may win the ball in this step

    // Asked afresh after Move, so a man who has just won the ball can kick in the same frame.
    if (!man.HoldsBall()) {
        TakeUpDraggedWay();
        if (Tackle() == Frame::Ends) return;
        return ReadyCollider();
    }
    PredictReceiver();
    if (Pass() == Frame::Ends) return;
    if (Shoot() == Frame::Ends) return;
    if (ShootCurled() == Frame::Ends) return;
    SettleBlend();
}

void UserCarrier::WatchOwnBall() {
    if (game.isOnAutoRebutKita) game.Click_Control_Rebut_Up();
    if (ball.position().z > kSightFromBall_z) game.LocateArahShootPenanda(man);
    man.EnableDetektorArah(true, false);
}

void UserCarrier::WatchBallUnderFeet() {
    float& standing_s = man.timeToCollideBeruntunDeketBanget;
    if (man.distanceToBola > kBallAway) standing_s = 1;   // the next time he gets there, at once
    // Between 0.4 m and 2 m the count is neither raised nor cleared, so a ball that rolls off a
    // little does not start it over.
    if (man.distanceToBola >= kBallUnderFeet) return;
    standing_s += dt_s;
    if (standing_s <= kRenewUnderFeet_s) return;
    man.PulseCollider();
    standing_s = 0;
}

void UserCarrier::PickUpBallAtFeet() {
    const Player_Script* rival = ball.inputPlayerOponentScript.get();
    // The clocks run only for a free ball within 0.7 m while a known rival is more than 1 m from
    // it. One frame that breaks this starts the two seconds over.
    if (ball.owner || man.distanceToBola >= kBallAtFeet || !rival || rival->distanceToBola <= kRivalAtBall) {
        man.timeOnCollidedGaGuna = 0;
        // Starting at 0.15 s brings the first renewal after little more than 0.05 s; later ones
        // take 0.2 s.
        man.timeToCollideBeruntun = kFirstRenewalHeadStart_s;
        return;
    }
    if (man.timeToCollideBeruntun > kRenewAtFeet_s) {
        man.PulseCollider();
        man.timeToCollideBeruntun = 0;
    }
    man.timeOnCollidedGaGuna += dt_s;
    // The count goes on while he is not in a running state, so after two seconds he gets the ball
    // in the first frame in which he is.
    if (man.timeOnCollidedGaGuna <= kTakeBallAtFeet_s || !man.isOnRunningState()) return;
    ball.GiveTo(man);
    man.timeOnCollidedGaGuna = 0;
}

/// A button pressed too late must not make that man kick the ball away when he next gets it, minutes afterwards.
void UserCarrier::ForgetKicksOfOthers() {
    // While the ball is free, requests are kept for the man who may be about to get it.
    if (!ball.owner) return;
    const Player_Script& carrier = *ball.owner_script;
    // A number alone does not tell the squads apart, so the side is checked too.
    if (!carrier.isPlayerKita || carrier.no != game.passOwnerKita)
        game.isPressBtnPass = game.isPressBtnPassLow = game.isPressBtnPassHigh = false;
    if (!carrier.isPlayerKita || carrier.no != game.shootOwnerKita)
        game.isPressBtnShoot = game.isPressBtnShootLow = game.isPressBtnShootHigh = game.isPressBtnShootBanana = false;
    if (game.playerStyle.get() != &carrier) game.isPressBtnStyle = false;
}

Frame UserCarrier::StartStyleJump() {
    if (!man.HoldsBall() || !game.isPressBtnStyle || game.playerStyle.get() != &man) return Frame::GoesOn;
    // Button and man are cleared before the jump begins, so one press gives one jump.
    game.isPressBtnStyle = false;
    game.playerStyle = nullptr;
    man.hindariTackleStep = 0;
    man.isHindariTackle = true;
    ball.GiveTo(man);
    return Frame::Ends;
}

// A sharp turn has two phases: its clip up to 0.99, then half a second of running. Both end the
// frame, so stick and kicks wait until it is over. The delay counts down in either case, even
// without a turn.
Frame UserCarrier::FinishSharpTurn() {
    man.isOnRunningSmoothingDelay -= dt_s;
    if (!man.isOnRunningSmoothing) return Frame::GoesOn;
    if (man.isOnRunningSmoothingPasca) {
        man.isOnRunningSmoothingPraDuration += dt_s;
        man.AnimateRunningBlend(RUNNING_STATE::RUNNING);
        if (man.isOnRunningSmoothingPraDuration > kRunAfterSharpTurn_s)
            man.isOnRunningSmoothing = man.isOnRunningSmoothingPasca = false;
        return Frame::Ends;
    }
    const std::string& clip = man.isOnRunningSmoothingAnimasi;
    // The end is tested first, so a finished clip is not started again; one that stopped short of
    // it is.
    if (man.GetNormalizedTime_Animator(clip) >= kSharpTurnDone) {
        man.AnimateRunningBlend(RUNNING_STATE::RUNNING);
        man.LookAtCustomSooner(man.isOnRunningSmoothingEndArah);
        man.isOnRunningSmoothingPasca = true;
        man.isOnRunningSmoothingPraDuration = 0;
    } else if (!man.IsPlaying_Animator(clip)) {
        man.PlayAnimator_Custom(clip);
    }
    ball.delayHold_OnFree = 1;
    return Frame::Ends;
}

/// The user has another man now.
Frame UserCarrier::HandOver() {
    // A man with the ball stays under control even if inputPlayer names another; he is handed over
    // only once he has lost it.
    if (ball.inputPlayer.get() == &man.object() || man.HoldsBall()) return Frame::GoesOn;
    man.state = Player_State::MOVE_AUTOMATIC;
    man.PlayAnimator_Rest();
    return Frame::Ends;
}

void UserCarrier::ReadStick() {
    // When stealing is on, a free ball at speed 8 and height 0.2 overrides the stick; at speed 12
    // the stick steers him again. The stick's direction is kept in vManualTouch either way.
    const bool stealsFreeBall = game.isOnAutoRebutKita && game.sphereState == game.SPHERE_STATE_FREE &&
                                ball.kecepatanBola <= kStealBallSpeed && ball.position().y <= kStealBallHeight;
    man.vManualTouch = game.controDirectionTarget;
    man.isManualTouch = man.vManualTouch != Vec3{} && !stealsFreeBall;
    if (man.isPlayerKita) man.isRunningSprint = game.isPressBtnSprint;
}
