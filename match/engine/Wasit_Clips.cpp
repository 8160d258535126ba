// The referee's clips: one blend of standing and running, and single clips that are reached from it.
#include <algorithm>

#include "engine/animation/animator.hpp"
#include "engine/animation/gait.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/Wasit_Script.hpp"

using RefereeBlend = Wasit_Script::RUNNING_STATE;

void Wasit_Script::PlayAnimator_Rest() { PlayAnimator_Custom("iddle_looking"); }
void Wasit_Script::PlayAnimator_Running() { AnimateRunningBlend(RefereeBlend::RUNNING_ONLY_ANIM); }

// Corrects his height before the clip starts. AnimateRunningBlend does that itself, which is why
// PlayAnimator_Running has no such call.
void Wasit_Script::PlayAnimator_Walking() {
    StabilizePosisiPemain();
    PlayAnimator_Custom("walking");
}

void Wasit_Script::PlayAnimator_Backward() {
    StabilizePosisiPemain();
    PlayAnimator_Custom("3D_back_run_ori");
}

void Wasit_Script::PlayAnimator_RunningSlow() {
    StabilizePosisiPemain();
    PlayAnimator_Custom("running_slow_jogging");
}

// Names that gaitOf knows go to the blend, and the rest set a parameter of their own. During the
// pause between two clips every request is dropped, since WaitBetweenClips will start the clip
// that is already noted.
void Wasit_Script::PlayAnimator_Custom(std::string_view anim) {
    if (isOnPeralihanStateAnimator) return;
    if (const auto gait = gaitOf(anim))
        return AnimateRunningBlend(gait == Gait::Guard  ? RefereeBlend::IDDLE_GUARD
                                   : gait == Gait::Idle ? RefereeBlend::IDDLE
                                                        : RefereeBlend::RUNNING);
    // The blend has not been entered yet, so he first stands for a moment. That pause enters the
    // blend, and its closing call therefore gets past this branch and sets the clip's parameter.
    if (!RunningBlendOn) {
        if (anim != stateLastKnown) SetPeralihanStateAnimator(anim);
        return;
    }
    if (debug) LogWrite(text("KIPER PlayAnimator_Custom anim ", anim, " | state ", int(state)));
    if (IsCurrentState_Animator(anim)) return;
    stateLastKnown = anim;
    SetParamAnimator(anim, true);
}

// Clears the parameters, notes the clip and restarts the timer. With the blend still off, asking
// for IDDLE also puts its place at 0, so the pause begins from standing.
void Wasit_Script::SetPeralihanStateAnimator(std::string_view next) {
    NormalizeTransisiAll();
    isOnPeralihanStateAnimator = true;
    isOnPeralihanStateAnimator_Elapsed = 0;
    isOnPeralihanStateAnimator_NextState = next;
    SetStateAnimateRunningBlend(RefereeBlend::IDDLE);
    LogWrite(text("Wasit :: Animator SetPeralihanStateAnimator state ", next));
}

void Wasit_Script::WaitBetweenClips(float dt_s) {
    isOnPeralihanStateAnimator_Elapsed += dt_s;
    AnimateRunningBlend(RefereeBlend::IDDLE);
    if (isOnPeralihanStateAnimator_Elapsed <= inGame->timeToWaitPeralihanAnimator) return;
    // Must be cleared before the call below, which returns at once while it is set; the noted clip
    // would never start.
    isOnPeralihanStateAnimator = false;
    PlayAnimator_Custom(isOnPeralihanStateAnimator_NextState);
}

// ---- the blend

void Wasit_Script::AnimateRunningBlend_RunningWithDistance(SquaredDistance way) {
    distanceToRunningBlend = way;
    AnimateRunningBlend(RefereeBlend::RUNNING);
}

// To be called every frame, as it moves the blend by one frame's step. The state is noted before
// the blend is entered, because EnterBlend reads RunningState.
void Wasit_Script::AnimateRunningBlend(RUNNING_STATE val) {
    StabilizePosisiPemain();
    if (!RunningBlendOn || val != RunningBlendLastState) {
        SetStateAnimateRunningBlend(val);
        RunningBlendLastState = val;
    }
    // A negative time means that another clip is playing. Dropping the flag makes the next check
    // enter the blend again, even if it was also the last thing asked for.
    if (RunningBlendOn && GetNormalizedTime_Animator(Animator::kHub) < 0) {
        LogWrite(text("Wasit Layak Dilaporkan Neeee ", object().tag));
        RunningBlendOn = false;
    }
    if (!RunningBlendOn || stateLastKnown != Animator::kHub) EnterBlend();
    DriveBlend(val, Clock::delta);
}

void Wasit_Script::EnterBlend() {
    stateLastKnown = Animator::kHub;
    SetParamAnimator(Animator::kHub, true);
    RunningBlendOn = true;
    // Coming back in a run, he starts at a moderate place: 3.4 becomes 2.5, 0 becomes 1, and 2.2
    // stays.
    if (RunningState == RefereeBlend::RUNNING)
        RunningSpeedCurrent = RunningSpeedCurrent >= 3 ? 2.5f : std::max(RunningSpeedCurrent, 1.f);
}

// Moves the stored place towards what the state wants and feeds it to the animator. At the edge
// the standing states jump to their place instead of easing.
void Wasit_Script::DriveBlend(RUNNING_STATE val, float dt_s) {
    float& blend = RunningSpeedCurrent;
    const float settling = dt_s * inGame->kecepatanBlendIddle;
    switch (val) {
    case RefereeBlend::IDDLE_GUARD:       return Feed(blend = IsAtTheEdge() ? -1 : towards(blend, -1, settling));
    case RefereeBlend::IDDLE:             return Feed(blend = blend > 0 && IsAtTheEdge() ? 0 : towards(blend, 0, settling));
    case RefereeBlend::RUNNING:           return RunByBlend(dt_s);
    // The 3 is fed but not stored, so a later IDDLE goes on from the older place. This state
    // doesn't move him either: Go or MakeWay does.
    case RefereeBlend::RUNNING_ONLY_ANIM: return Feed(3);
    // Stops at 0, so a place below it, such as -1 on guard, comes up to 0 in one step.
    case RefereeBlend::END_RUNNING:       return Feed(blend = std::max(blend - dt_s * inGame->kecepatanBlendRunning, 0.f));
    case RefereeBlend::NONE:              return;
    }
}

// Here the blend's place is also his speed in m/s. Within 5 m of the ball and below place 2 it
// climbs three times as fast: twice the gain here, and once more in the next line.
void Wasit_Script::RunByBlend(float dt_s) {
    const float gain = dt_s * inGame->kecepatanBlendRunning;
    if (RunningSpeedCurrent < 2 && distanceToBola < 5_m) RunningSpeedCurrent += 2 * gain;   // out of the ball's way
    RunningSpeedCurrent = std::min(RunningSpeedCurrent + gain, m_Speed);
    // Coming from guard he neither moves nor changes the fed value until the place is above 0.
    // After that he moves at 2 m/s or more, so m_Speed must not be below 2, or the clamp has no
    // valid range.
    if (RunningSpeedCurrent <= 0) return;
    object().position(
        object().position() + object().forward() * (std::clamp(RunningSpeedCurrent, 2.f, m_Speed) * dt_s));
    Feed(std::clamp(RunningSpeedCurrent, 2.f, 4.f));
}

bool Wasit_Script::IsAtTheEdge() const { return object().position().x <= -54.5f || sphere->position().x >= 54.5f; }

// Only the two standing states change RunningState. It is set before the reset, which picks the
// starting place by it.
void Wasit_Script::SetStateAnimateRunningBlend(RUNNING_STATE val) {
    if (val == RefereeBlend::IDDLE_GUARD || val == RefereeBlend::IDDLE) RunningState = val;
    if (!RunningBlendOn) ResetRunningBlend();
    RunningStateCalon = val;
}

// Takes any state, and so lets RunningState become RUNNING, which EnterBlend and ResetRunningBlend
// test for.
void Wasit_Script::SetStateAnimateRunningBlend_ForceUrgent(RUNNING_STATE val) {
    SetStateAnimateRunningBlend(val);
    RunningState = val;
}

void Wasit_Script::ResetRunningBlend() {
    if (RunningState == RefereeBlend::IDDLE_GUARD) RunningSpeedCurrent = -1;
    if (RunningState == RefereeBlend::IDDLE) RunningSpeedCurrent = 0;
    if (RunningState == RefereeBlend::RUNNING) RunningSpeedCurrent = 2;
    Feed(RunningSpeedCurrent);
}

// ---- the animator

void Wasit_Script::Feed(float blend) { animator->set("speed_running_blend", blend); }

// Clears every known parameter before setting this one, so at most one of them is true afterwards.
// The key is remembered once, for the next clearing.
void Wasit_Script::SetParamAnimator(std::string_view key, bool val) {
    NormalizeTransisiAll();
    animator->set(key, val);
    if (std::ranges::find(mapStateParamsActively, key) == mapStateParamsActively.end())
        mapStateParamsActively.emplace_back(key);
    LogWrite(text("Wasit :: SetParamAnimator key ", key, " -> ", val));
}

void Wasit_Script::NormalizeTransisiAll() {
    // Cleared by name, as the list holds it only after the blend has been entered once.
    animator->set(Animator::kHub, false);
    for (const std::string& key : mapStateParamsActively) animator->set(key, false);
}

bool Wasit_Script::IsCurrentState_Animator(std::string_view namaVal) const { return animator->current(namaVal); }
float Wasit_Script::GetNormalizedTime_Animator(std::string_view animasi) const { return animator->time(animasi); }

// Callers build their text before this test, so it costs time even with debug off. Code that runs
// often should test debug first, as PlayAnimator_Custom does.
void Wasit_Script::LogWrite(std::string_view message) const {
    if (debug) logLine(message);
}
