/*
 * Moves the keeper's animator between single clips and a hub state that blends resting, guarding
 * and running. PlayAnimator_Custom picks the way: straight into a clip from the hub or along a
 * direct chain, else by a detour that SetPeralihanStateAnimator notes down. SwitchOverThroughHub
 * has to be called on following frames to carry that detour on and to check that the clip arrived.
 * All of this rests on RunningBlendOn, stateLastKnown and animationStatePrev, so whatever starts a
 * clip must keep them in step.
 */
#include <algorithm>

#include "engine/animation/gait.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/engine/MatchEvents.hpp"

namespace keeping {
namespace {
constexpr int kMostSwitchOvers = 4;
constexpr float kSlowestRunBlend = 3, kUsualRunBlend = 3.5f, kFastestRunBlend = 4;

/// A clip that may follow another without passing through the hub. Both are parts of names.
struct Chain {
    std::string_view from, to;
};
// Sides are not compared: "3D_GK_sidecatch_down_kiri" may be followed by a "3D_GK_wakeup_" clip of
// either side, with "noball" in its name or without.
constexpr Chain kDirectChains[] = {
    {"3D_GK_down_catch", "3D_GK_down_ambil"},
    {"3D_GK_down_ambil", "3D_GK_genggam_bola"},
    {"3D_GK_genggam_bola", "3D_GK_under_throw"},
    {"3D_GK_genggam_bola", "3D_GK_over_throw"},
    {"3D_GK_front_catch", "3D_GK_genggam_bola"},
    {"3D_GK_punch_up", "3D_GK_genggam_bola"},
    {"3D_GK_sidecatch_", "3D_GK_wakeup_"},
    {"3D_GK_wakeup_", "3D_GK_genggam_bola"},
    {"backwards", "saque_esquina"},
};

bool IsDirectChain(std::string_view from, std::string_view to) {
    return std::ranges::any_of(
        kDirectChains, [&](const Chain& chain) { return Has(from, chain.from) && Has(to, chain.to); });
}

void TakeGait(Keeper& keeper, Gait gait) {
    if (gait == Gait::Guard) keeper.PlayAnimator_RestGuard();
    else if (gait == Gait::Idle) keeper.PlayAnimator_Rest();
    else keeper.PlayAnimator_Running();
}

// A new clip starts a detour. Asking again for the same clip only helps when the animator has
// settled elsewhere: it is sent to the hub first, and on a later call from the hub to the clip.
void ReachThroughHub(Keeper& keeper, std::string_view clip) {
    if (clip != keeper.stateLastKnown) {
        keeper.SetPeralihanStateAnimator(clip);
        keeper.stateLastKnown = clip;
    } else if (!keeper.animator->inTransition() && !keeper.IsCurrentState_Animator(clip)) {
        keeper.SetParamAnimator(keeper.IsCurrentState_Animator(Animator::kHub) ? clip : Animator::kHub, true);
        keeper.animationStatePrev = clip;
    }
}

void EnterClip(Keeper& keeper, std::string_view clip) {
    // A time of -1 counts as not having started, so the request is made again; "sujud" clips are
    // exempt and are not asked for twice in a row.
    const bool onItsWay = keeper.GetNormalizedTime_Animator(clip) != -1 || Has(clip, "sujud");
    if (keeper.animationStatePrev == clip && onItsWay) return;
    Trace(keeper, "KIPER PlayAnimator_Custom EXECUTE anim ", clip, " | state ", int(keeper.state));
    // With this off, the next AnimateRunningBlend knows that he left the hub and enters it afresh.
    keeper.RunningBlendOn = false;
    keeper.stateLastKnown = keeper.animationStatePrev = clip;
    keeper.SetParamAnimator(clip, true);
    keeper.animatorLastDuration = 0;
    Trace(keeper, "KIPER PlayAnimator_Custom DONE anim ", clip, " | state ", int(keeper.state));
}

/// A clip that never comes must not freeze him.
void CheckArrivalInClip(Keeper& keeper) {
    // Cleared first, so one attempt is checked once; SwitchOverThroughHub sets it again after the
    // next attempt.
    keeper.isOnPeralihanStateAnimator_Validate = false;
    const std::string& wanted = keeper.isOnPeralihanStateAnimator_Validate_Next;
    if (keeper.IsCurrentState_Animator(wanted)) return;
    // SetPeralihanStateAnimator starts the count at 0: failed checks 1, 2 and 3 repeat the detour,
    // the fourth lets him rest in guard.
    if (++keeper.switchOverTries >= kMostSwitchOvers) {
        logLine(keeper.object().name(), ": the clip \"", wanted, "\" does not start; he rests instead");
        NoteMatchEvent(MatchEvent::GiveUp, keeper.object(), wanted);
        return keeper.PlayAnimator_RestGuard();
    }
    Trace(keeper, "Retry Validate Peralihan State Animator ", keeper.object().name(), " Validate from ",
          keeper.isOnPeralihanStateAnimator_Validate_Prev, " - ", wanted);
    keeper.isOnPeralihanStateAnimator = true;
}

void EnterHub(Keeper& keeper) {
    // Only a settled animator counts as having left; during a transition the hub isn't asked for
    // again.
    const bool left = !keeper.animator->inTransition() && !keeper.IsCurrentState_Animator(Animator::kHub);
    if (keeper.RunningBlendOn && !left && keeper.stateLastKnown == Animator::kHub) return;
    keeper.stateLastKnown = keeper.animationStatePrev = Animator::kHub;
    keeper.SetParamAnimator(Animator::kHub, true);
    keeper.RunningBlendOn = true;
}

void ShowBlend(Keeper& keeper, float position) { keeper.animator->set("speed_running_blend", position); }

// A position below 3 is lifted to 3 before the gain, so he doesn't creep up through the resting
// poses. The limit has the last word, even when it is below 3.
void SpeedUp(Keeper& keeper, float limit) {
    const float gain = Clock::delta * keeper.inGame->kecepatanBlendRunning;
    keeper.RunningSpeedCurrent = std::min(std::max(keeper.RunningSpeedCurrent, kSlowestRunBlend) + gain, limit);
}

void RunOn(Keeper& keeper, float topSpeed) {
    SpeedUp(keeper, keeper.kecepatanKiper);
    if (keeper.RunningSpeedCurrent <= 0) return;
    // At a blend of 3.5 and a top speed of 5 he moves at 5, not 5.5. With a top speed of 2 he
    // still moves at 3, as the lower bound wins. The blend shown stops at 4, however fast he gets.
    StepForward(keeper, Clock::delta * std::max(3.0f, std::min(keeper.RunningSpeedCurrent + 2, topSpeed)));
    ShowBlend(keeper, std::clamp(keeper.RunningSpeedCurrent, kSlowestRunBlend, kFastestRunBlend));
}

void SettleInto(Keeper& keeper, Gait gait) {
    float& position = keeper.RunningSpeedCurrent;
    position = towards(position, hubPosition(gait), Clock::delta * keeper.inGame->kecepatanBlendIddle);
    ShowBlend(keeper, position);
}
}   // namespace

Frame SwitchOverThroughHub(Keeper& keeper) {
    if (keeper.isOnPeralihanStateAnimator_Validate && !keeper.isOnPeralihanStateAnimator) CheckArrivalInClip(keeper);
    if (!keeper.isOnPeralihanStateAnimator) return Frame::GoesOn;
    // Besides showing the idle pose this asks for the hub, through EnterHub, and leaves
    // RunningBlendOn set, so the clip can then be entered directly.
    keeper.AnimateRunningBlend(Blend::IDDLE);
    if (keeper.IsCurrentState_Animator(Animator::kHub)) {
        // Must be cleared before the call below, which returns at once while a detour is pending.
        keeper.isOnPeralihanStateAnimator = false;
        keeper.PlayAnimator_Custom(keeper.isOnPeralihanStateAnimator_NextState);
        keeper.isOnPeralihanStateAnimator_Validate = true;
    }
    return Frame::Ends;
}

// A clip still at time 0 doesn't count yet.
bool IsUnderWay(const Keeper& keeper, std::string_view clip) {
    return keeper.IsPlaying_Animator(clip) && keeper.GetNormalizedTime_Animator(clip) != 0;
}

bool IsGettingUp(const Keeper& keeper) {
    const std::string& clip = keeper.stateLastKnown;
    if (!Has(clip, "_wakeup_") || !keeper.IsPlaying_Animator(clip)) return false;
    Trace(keeper, "Kiper On Resting tapi cek dulu on wakeup... ", clip);
    return true;
}
}   // namespace keeping

void GoalKeeper_Script::PlayAnimator_Custom(std::string_view anim) {
    using namespace keeping;
    Trace(*this, "KIPER PlayAnimator_Custom START anim ", anim, " | state ", int(state));
    // Requests during a detour are dropped, not queued; a caller that still wants its clip has to
    // ask again.
    if (isOnPeralihanStateAnimator) return;
    if (const auto gait = gaitOf(anim)) return TakeGait(*this, *gait);
    Trace(*this, "KIPER PlayAnimator_Custom NEXT anim ", anim, " | state ", int(state), " | RunningBlendOn ",
          RunningBlendOn, " | stateLastKnown ", stateLastKnown);
    // After "3D_GK_down_catch", "3D_GK_down_ambil" is entered at once, while "3D_GK_under_throw"
    // has to go through the hub.
    if (RunningBlendOn || IsDirectChain(stateLastKnown, anim)) EnterClip(*this, anim);
    else ReachThroughHub(*this, anim);
}

// Skips hub and chains for moves that can't wait. The parameters are cleared first, so that none
// left from before pulls him out of the clip. Noting the clip in stateLastKnown lets a direct
// chain follow it.
void GoalKeeper_Script::PlayAnimator_Custom_DirectFast(std::string_view clip) {
    keeping::Trace(*this, "KIPER PlayAnimator_Custom_DirectFast state ", clip, " | stateLastKnown ", stateLastKnown,
                   " | RunningBlendOn ", RunningBlendOn);
    NormalizeTransisiAll();
    animator->play(clip);
    RunningBlendOn = false;
    stateLastKnown = clip;
}

void GoalKeeper_Script::SetPeralihanStateAnimator(std::string_view clip) {
    keeping::Trace(
        *this, "Kiper Lawan :: Animator SetPeralihanStateAnimator name ", object().name(), " | state ", clip);
    // Read before the caller overwrites stateLastKnown with the new clip.
    isOnPeralihanStateAnimator_Validate_Prev = stateLastKnown;
    isOnPeralihanStateAnimator_Validate_Next = isOnPeralihanStateAnimator_NextState = clip;
    isOnPeralihanStateAnimator_Validate = false;
    NormalizeTransisiAll();
    isOnPeralihanStateAnimator = true;
    isOnPeralihanStateAnimator_Elapsed = 0;
    switchOverTries = 0;
    SetStateAnimateRunningBlend(RUNNING_STATE::IDDLE);
}

void GoalKeeper_Script::SetParamAnimator(std::string_view key, bool val) {
    keeping::Trace(*this, "Kiper ", object().tag, " :: SetParamAnimator key ", key, " -> ", val);
    // Clearing the rest first keeps a single state parameter on at a time; the map remembers which
    // one to clear next.
    NormalizeTransisiAll();
    animator->set(key, val);
    mapStateParamsActively[std::string(key)] = key;
}

void GoalKeeper_Script::NormalizeTransisiAll() {
    animator->set(Animator::kHub, false);
    for (const auto& [key, name] : mapStateParamsActively) animator->set(name, false);
    mapStateParamsActively.clear();
}

void GoalKeeper_Script::AnimateRunningBlend(RUNNING_STATE val, float kecepatanKiperCurrent, bool) {
    using namespace keeping;
    if (!inGame) return;
    if (!RunningBlendOn) ResetRunningBlend(val);
    // The state is taken over only when val differs from the last call. One put in by
    // SetStateAnimateRunningBlend therefore survives repeated calls with the same val, and ends
    // when another val comes.
    if (!RunningBlendOn || val != RunningBlendLastState) RunningBlendLastState = RunningState = val;
    StabilizePosisiPemain();
    EnterHub(*this);
    switch (RunningState) {
    case Blend::IDDLE_GUARD:       return SettleInto(*this, Gait::Guard);
    case Blend::IDDLE:             return SettleInto(*this, Gait::Idle);
    case Blend::RUNNING:           return RunOn(*this, kecepatanKiperCurrent);
    // The legs run but he isn't moved, and the blend stops at 3.5.
    case Blend::RUNNING_ANIM_ONLY: SpeedUp(*this, kUsualRunBlend); return ShowBlend(*this, RunningSpeedCurrent);
    case Blend::NONE:
    case Blend::END_RUNNING:       return;
    }
}

void GoalKeeper_Script::SetStateAnimateRunningBlend(RUNNING_STATE val) {
    if (!RunningBlendOn) ResetRunningBlend(val);
    RunningState = val;
}

// Jumps to the pose's place in the blend instead of gliding there. States other than these three
// keep the position they find.
void GoalKeeper_Script::ResetRunningBlend(RUNNING_STATE stateAnim) {
    if (stateAnim == RUNNING_STATE::IDDLE_GUARD) RunningSpeedCurrent = hubPosition(Gait::Guard);
    if (stateAnim == RUNNING_STATE::IDDLE) RunningSpeedCurrent = hubPosition(Gait::Idle);
    if (stateAnim == RUNNING_STATE::RUNNING) RunningSpeedCurrent = hubPosition(Gait::Run);
    keeping::ShowBlend(*this, RunningSpeedCurrent);
}

float GoalKeeper_Script::GetNormalizedTime_Animator(std::string_view animasi) const { return animator->time(animasi); }

bool GoalKeeper_Script::IsCurrentState_Animator(std::string_view namaVal) const { return animator->current(namaVal); }

bool GoalKeeper_Script::IsPlaying_Animator(std::string_view namaVal) const { return animator->playing(namaVal); }
