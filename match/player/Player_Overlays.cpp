/*
 * Carries a player through a turn or a change of clip before his ordinary frame goes on.
 * ValidateTurn takes up a request to turn and settles it at once or opens a longer turn, which
 * TurnBeforeAction then works on frame by frame until he faces his target and can start a waiting
 * kick. Depending on a setting of the match, such a turn is made by a clip or by easing his body
 * while his legs go on. HoldBetweenClips waits for the animator to reach its hub before the next
 * clip. The Frame that two of them return tells the caller whether the rest of his frame may run.
 */
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"

namespace player_steps {
namespace {
// So close to a point its direction swings with each small step, so turning towards it step by
// step would not settle.
constexpr SquaredDistance kTargetUnderfoot = 0.2_m, kTargetClose = 1.5_m;
constexpr float kFacingForKick_deg = 10, kFacingForPass_deg = 40;   // he turns on during a pass's wind-up
constexpr float kFacingEnough_deg = 15, kNoProgress_deg = 0.1f, kTurnsIntoKick = 20;
constexpr float kWorthATurn_deg = 35;   // for a man who stands

bool TurnsWithClips(const Player_Script& man) { return man.inGame->isOnLookAtAnimated_Tipe == 0; }

void AbandonTurn(Player_Script& man) {
    man.SetOnLookAtAnimated(false);
    // Dropping the pass as well keeps TurnBeforeAction, which looks at this flag afterwards, from
    // going on to its kick.
    man.isOnLookAtAnimated_RunAndPass = false;
}

void LogTurnStep(Player_Script& man, std::string_view name, float before_deg) {
    if (!man.inGame->isDebugOnLookAnimated) return;
    const Vec3 target = man.isOnLookAtAnimated_Target;
    man.WriteLog(text(name, " sudutCheck ", before_deg, " -> sudut ", man.GetAngle(target), " dan rotation ",
                      yawOf(man.forward()), " vs ", yawOf(target - man.position()), " "));
}

void LogBodyTurn(Player_Script& man, std::string_view name, float before_deg) {
    const InGameState_Script& match = *man.inGame;
    if (!match.isDebugOnLookAnimated || man.distanceToBola >= 5_m) return;
    man.WriteLog(text(
        name, " ", man.nama, " - sudut ", man.GetAngle(man.isOnLookAtAnimated_Target), " | sudutMin ",
        match.isOnLookAtAnimated_NormMaxPrediksi, " | notused 0 | normMaxPrediksi ",
        man.isOnLookAtAnimated_NormMaxPrediksi, " | isOnLookAtAnimated_Tipe ", match.isOnLookAtAnimated_Tipe));
    LogTurnStep(man, name, before_deg);
}

/// One step of the turn with his legs going on. False when it has brought him no further.
bool TurnOnTheMove(Player_Script& man, RUNNING_STATE legs) {
    const Vec3 target = man.isOnLookAtAnimated_Target;
    // The angle is taken again after both the turn and the legs, as a step also shifts the
    // direction of the target. From 50 to 49.95 degrees counts as no progress, and the caller then
    // ends the turn instead of trying forever.
    const float before_deg = man.GetAngle(target);
    man.EaseTurnTowards(target, man.IsKicking() ? kTurnsIntoKick : man.inGame->LookAtSpeed_v4);
    man.AnimateRunningBlend(legs);
    return std::fabs(before_deg - man.GetAngle(target)) >= kNoProgress_deg;
}

// The flag comes by reference, so clearing it here settles the player's own pending kick and it
// starts once. He kicks when the target is underfoot, when he faces it well enough, or when
// turning brings him no further.
void TurnForKick(Player_Script& man, bool& pending, std::string_view clip, std::string_view logName) {
    const Vec3 target = man.isOnLookAtAnimated_Target;
    const float before_deg = man.GetAngle(target);
    if (squaredDistance(man.position(), target) > kTargetUnderfoot &&
        std::fabs(before_deg) >= (man.isOnLookAtAnimated_RunAndPass ? kFacingForPass_deg : kFacingForKick_deg)) {
        const bool turning = TurnOnTheMove(man, RUNNING_STATE::RUNNING);
        LogTurnStep(man, logName, before_deg);
        if (turning) return;
    }
    pending = false;
    man.SetOnLookAtAnimated(false);
    man.PlayAnimator_Custom(clip);
}

void TurnBody(Player_Script& man) {
    const Vec3 target = man.isOnLookAtAnimated_Target;
    const float before_deg = man.GetAngle(target);
    LogBodyTurn(man, "OnLookAnimated Before", before_deg);
    const bool turning = TurnOnTheMove(man, man.RunningState);
    LogBodyTurn(man, "OnLookAnimated After", before_deg);
    // All three must hold for the turn to go on: he is making progress, he is still too far off
    // his facing, and the target is at least 1.5 m away. A man who is kicking is let go at 40
    // degrees instead of 15.
    if (turning && std::fabs(man.GetAngle(target)) >= (man.IsKicking() ? kFacingForPass_deg : kFacingEnough_deg) &&
        squaredDistance(man.position(), target) >= kTargetClose)
        return;
    man.isOnLookAtAnimated_Pengumpan = false;
    man.SetOnLookAtAnimated(false);
}

void TurnWithClip(Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    const float angle_deg = man.GetAngle(man.isOnLookAtAnimated_Target);
    // The clip's progress in tenths, the unit of the limit that StartTurnClip works out.
    const float tenths = man.GetNormalizedTime_Animator(man.isOnLookAtAnimated_Animasi) * 10;
    if (match.isDebugOnLookAnimated && man.distanceToBola < 5_m)
        man.WriteLog(text("OnLookAnimated ", man.nama, " - sudut ", angle_deg, " | sudutMin ",
                          match.isOnLookAtAnimated_NormMaxPrediksi, " | norm ", tenths, " | normMaxPrediksi ",
                          man.isOnLookAtAnimated_NormMaxPrediksi, " | isOnLookAtAnimated_Tipe 0"));
    // Two fields of the same name with different units: the match's is an angle in degrees, the
    // player's is tenths of the clip. Reaching either one ends the turn.
    if (std::fabs(angle_deg) >= match.isOnLookAtAnimated_NormMaxPrediksi &&
        tenths < man.isOnLookAtAnimated_NormMaxPrediksi)
        return;
    AbandonTurn(man);
    // The clip rarely stops exactly on the target, so what is left of the angle is made up at
    // once.
    man.LookAtCustomDirectly(man.isOnLookAtAnimated_Target);
}

void FinishTurn(Player_Script& man) {
    if (TurnsWithClips(man)) return man.PlayAnimator_Custom_LookAt_End();
    // Reading and clearing the flag together lets the short pass start just once. It is reached
    // only where turns are eased.
    if (!std::exchange(man.isOnLookAtAnimated_TouchAndPass, false)) return;
    man.isOnLookAtAnimated_RunAndPass = false;
    man.PlayAnimator_Custom("3D_short_pass");
}

// A negative angle is to the left. Exactly 90 degrees still takes the shorter clip; beyond that
// the half turn serves with and without guard.
std::string_view StandingTurnClip(float angle_deg, bool onGuard) {
    const bool left = angle_deg < 0;
    if (std::fabs(angle_deg) > 90) return left ? "xs_turn_180_left" : "xs_turn_180_right";
    if (onGuard) return left ? "xs_turn_90_left_guard" : "xs_turn_90_right_guard";
    return left ? "xs_turn_90_left" : "xs_turn_90_right";
}

void StartTurnClip(Player_Script& man, float angle_deg) {
    const float size_deg = std::fabs(angle_deg);
    man.isOnLookAtAnimated_Animasi =
        StandingTurnClip(angle_deg, man.RunningBlendLastState == RUNNING_STATE::IDDLE_GUARD);
    // The share of the clip that covers his angle, in tenths: 45 degrees of a quarter turn give 5,
    // 120 of a half turn about 6.7.
    man.isOnLookAtAnimated_NormMaxPrediksi = size_deg * 10 / (size_deg > 90 ? 180 : 90);
    man.PlayAnimator_Custom_LookAt_Start(man.isOnLookAtAnimated_Animasi);
    if (man.inGame->isDebugLookAt && man.isPlayerKita && man.no == man.inGame->isDebugLookAt_No)
        man.WriteLog(text("isOnLookAtValidation sudutCheck ", angle_deg, " | arah ", man.isOnLookAtAnimated_Animasi,
                          " | normMaxPrediksi ", man.isOnLookAtAnimated_NormMaxPrediksi, " "));
}

bool IsHoldWatched(const Player_Script& man) {
    using enum Player_State;
    return man.inGame->isDebugPeralihan &&
           (man.state == CONTROLLING || man.state == PASSING || man.state == SHOOTING || man.state == OPONENT_ATTACK);
}
}   // namespace

void TurnBeforeAction(Player_Script& man) {
    // If another clip has taken the place of the turning clip, its progress can no longer tell
    // when the turn is over, so the turn is given up.
    const bool clipLost = TurnsWithClips(man) && !man.IsCurrentState_Animator(man.isOnLookAtAnimated_Animasi);
    if (man.inGame->state != InGameState::PLAYING || clipLost) AbandonTurn(man);
    man.StabilizePosisiPemain();
    if (squaredDistance(man.position(), man.isOnLookAtAnimated_Target) <= kTargetUnderfoot)
        man.LookAtCustomDirectly(man.isOnLookAtAnimated_Target);

    // A waiting kick comes before a plain turn, the assist before the pass. Both ease him round
    // even where other turns use clips.
    if (man.isOnLookAtAnimated_Pengumpan)
        TurnForKick(
            man, man.isOnLookAtAnimated_Pengumpan, man.isOnAssistPengumpanAnimasi, "isOnLookAtAnimated_Pengumpan");
    else if (man.isOnLookAtAnimated_RunAndPass)
        TurnForKick(man, man.isOnLookAtAnimated_RunAndPass, "3D_short_pass", "isOnLookAtAnimated_RunAndPass");
    else if (TurnsWithClips(man)) TurnWithClip(man);
    else TurnBody(man);
    // Asked after the step, so a turn that ends in this frame is also wound up in it.
    if (!man.isOnLookAtAnimated) FinishTurn(man);
}

Frame ValidateTurn(Player_Script& man) {
    const Vec3 target = man.isOnLookAtValidation_Target;
    // Cleared before anything else, so each request is dealt with once, whichever way it goes.
    man.isOnLookAtValidation = false;
    if (squaredDistance(man.position(), target) <= kTargetClose) {
        man.LookAtCustomDirectly(target);
        return Frame::GoesOn;
    }
    const float angle_deg = man.GetAngle(target);
    // He stands and faces the target already, so there is nothing to turn and his frame ends here.
    if (man.IsStandingInHub() && angle_deg == 0) return Frame::Ends;
    // A man on the move, or one less than 35 degrees off, gets no turn of his own:
    // LookAtCustom_Biasane deals with it while his frame goes on.
    if (!man.IsStandingInHub() || std::fabs(angle_deg) < kWorthATurn_deg) {
        man.LookAtCustom_Biasane(target);
        return Frame::GoesOn;
    }
    man.SetOnLookAtAnimated(true, target);
    if (TurnsWithClips(man)) StartTurnClip(man, angle_deg);
    // A turning clip has his body to itself, so the frame ends. An eased turn leaves the rest of
    // the frame to run.
    return TurnsWithClips(man) ? Frame::Ends : Frame::GoesOn;
}

Frame HoldBetweenClips(Player_Script& man) {
    // Idling is asked for in each frame of the hold, and until the animator reports the hub his
    // frame ends here.
    man.AnimateRunningBlend(RUNNING_STATE::IDDLE);
    if (IsHoldWatched(man)) man.WriteLog(text("isOnPeralihanStateAnimator ", man.nama, " "));
    if (!man.IsCurrentState_Animator(Animator::kHub)) return Frame::Ends;

    const std::string& next = man.isOnPeralihanStateAnimator_NextState;
    if (IsHoldWatched(man))
        man.WriteLog(text("isOnPeralihanStateAnimator DONE name ", man.nama, " :: PlayNext ", next, " | animationPrev ",
                          man.animationStatePrev, " | lastState ", man.stateLastKnown));
    man.isOnPeralihanStateAnimator = false;
    // With no clip waiting he simply stays in the hub, and his ordinary frame takes over.
    if (!next.empty()) man.PlayAnimator_Custom(next);
    return Frame::GoesOn;
}
}   // namespace player_steps
