#include "engine/animation/animator.hpp"
#include "match/ball/Sphere.hpp"
#include "match/control/UserCarrier.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/player/Player_Script.hpp"

namespace {

constexpr SquaredDistance kSelfRunEnds = 15_m;   // from the goal
constexpr SquaredDistance kWaitEnds = 3_m;       // from where he stopped
constexpr float kSelfRunDepth_z = 45, kGoalAimHeight = 0.2558f;
constexpr SquaredDistance kSelfRunArrived = 1_m, kSelfRunSetsOff = rootOf(2.5f);   // 1.6 m

constexpr float kTrickStepShare = 0.9f;   // of a speed
constexpr float kRunAfterTrickSpeed = 4.55f, kRunAfterTrick_s = 0.5f;
constexpr float kTrickBallAhead_m = 0.06f;
constexpr int kTrickTries = 3;
constexpr float kTrickGivenUp_s = 3;

bool IsWhirlingTrick(std::string_view clip) {
    return clip.find("roulette") != clip.npos || clip.find("scissor") != clip.npos;
}

void StartRunAfterTrick(Player_Script& man) {
    man.isOnRunningPre_Pasca_Step = 0;
    man.isOnRunningPre_Pasca = true;
    man.isOnRunningPre_PascaDuration = 0;
}

}   // namespace

Frame UserCarrier::Move() {
    if (man.isManualTouch) return FollowStick();
    return man.HoldsBall() ? CarryUnsteered() : GoForBall();
}

Frame UserCarrier::FollowStick() {
    const Vec3 target = man.vManualTouch;
    game.trivial->place(target);
    if (man.isOnRunningPre) return PlayTrick(Steered::ByStick);
    if (game.ENABLE_PRE_RUNNING_KITA_ON_MANUAL_TOUCH)
        if (const std::string_view trick = man.GetLokasiAmanLari(); !trick.empty()) return StartTrick(trick);

    if (man.HoldsBall()) {
        man.animateRunningAsOwner(0, target);
    } else {
        man.LookAtCustom_Biasane(target);
        man.distanceToRunningBlend = man.kNoSlowingDown;
        man.AnimateRunningBlend(RUNNING_STATE::RUNNING);
    }
    man.timeKitaHolding = 0;
    return Frame::GoesOn;
}

// ---- with the ball, and the stick let go ----------------------------------------------------------------------------

static bool IsSemiAutoOn(const MatchItems& items) {
    return items.ControlAutonomouslyActivated && items.ControlAutonomouslyState;
}

bool UserCarrier::RunsByHimself() const {
    return (IsSemiAutoOn(game) || man.specialSprintNew > 0) && man.distanceToGawangLawan >= kSelfRunEnds;
}

Frame UserCarrier::CarryUnsteered() {
    const bool byHimself = RunsByHimself();
    if (!byHimself && !man.isTimeToBerdiamDiri) {
        man.isTimeToBerdiamDiri = true;
        man.isDistanceCukupJauhDariLawan_Position = man.position();
    }
    if (man.isTimeToBerdiamDiri) {
        man.SetIsOnRunningPre(false);
        if (!byHimself || squaredDistance(man.position(), man.isDistanceCukupJauhDariLawan_Position) <= kWaitEnds)
            return Frame::GoesOn;
        man.isTimeToBerdiamDiri = false;
    }
    if (man.isOnRunningPre) return PlayTrick(Steered::ByHimself);
    if (man.specialSprintNew > 0)
        if (const std::string_view trick = man.GetLokasiAmanLari(); !trick.empty()) return StartTrick(trick);

    RunTowards(IsSemiAutoOn(game) ? atHeight(game.gawangLawanPosisi, kGoalAimHeight)
                                  : Vec3{man.position().x, man.position().y, kSelfRunDepth_z});
    return Frame::GoesOn;
}

void UserCarrier::RunTowards(Vec3 target) {
    const bool rests = man.stateAnimationCurrent == StateAnimation::REST;
    const bool runs = squaredDistance(man.position(), target) > (rests ? kSelfRunSetsOff : kSelfRunArrived);
    if (runs) man.LookAtCustomSooner(target);
    man.ChangeStateAnimationKejarTarget(runs ? StateAnimation::RUNNING : StateAnimation::REST, target);
    man.ExecuteAnimation();
    busy = true;
}

/// The gait of a carrier whom nothing else has given one in this frame.
void UserCarrier::SettleBlend() {
    if (man.isManualTouch) return;
    if (RunsByHimself()) {
        if (man.isTimeToBerdiamDiri) man.AnimateRunningBlend(RUNNING_STATE::IDDLE);
    } else if (man.isAfterAssistPenerima) {
        man.AnimateRunningBlend(RUNNING_STATE::IDDLE);
    } else if (!busy) {
        man.AnimateRunningBlend(RUNNING_STATE::IDDLE_GUARD);
    }
}

// ---- a trick to get past a man --------------------------------------------------------------------------------------

Frame UserCarrier::StartTrick(std::string_view clip) {
    man.BeginTrick(clip);
    return Frame::Ends;
}

Frame UserCarrier::PlayTrick(Steered how) {
    if (man.isOnRunningPre_Pasca) return RunOnAfterTrick(how);
    const std::string& clip = man.isOnRunningPreAnimasi;
    const float share = man.GetNormalizedTime_Animator(clip);
    if (share < 1 && !man.IsPlaying_Animator(clip)) {
        RetryTrick();
        return Frame::GoesOn;
    }
    if (share <= (how == Steered::ByStick ? 0.98f : 0.95f)) {
        ball.GiveTo(man);
        ball.SetPosition(atHeight(man.foot_bone.position(), kStandingHeight) + man.forward() * kTrickBallAhead_m);
    }
    if (how == Steered::ByStick) {
        if (share < 0.99f) return Frame::GoesOn;
        StartRunAfterTrick(man);
        man.PlayAnimator_Running_DirectAnim();
        man.MoveForward((game.runFactorLain + game.runFactorCaseControlling) * kTrickStepShare);
        return Frame::Ends;
    }
    if (share >= 0.98f) {
        man.SetIsOnRunningPre(false);
    } else if (share > (IsWhirlingTrick(clip) ? 0.9f : 0.97f)) {
        StartRunAfterTrick(man);
        return Frame::Ends;
    }
    return Frame::GoesOn;
}

Frame UserCarrier::RunOnAfterTrick(Steered how) {
    man.isOnRunningPre_PascaDuration += dt_s;
    if (man.isOnRunningPre_PascaDuration > kRunAfterTrick_s) {
        man.SetIsOnRunningPre(false);
        return Frame::Ends;
    }
    if (how == Steered::ByHimself) man.PlayAnimator_Running();
    man.MoveForward(kRunAfterTrickSpeed * kTrickStepShare);
    return Frame::Ends;
}

void UserCarrier::RetryTrick() {
    const std::string& clip = man.isOnRunningPreAnimasi;
    if (man.GetNormalizedTime_Animator(clip) == -1 && man.isOnPreRunningAnimasiTrial < kTrickTries) {
        man.PlayAnimator_Custom(clip);
        ++man.isOnPreRunningAnimasiTrial;
    }
    man.isOnRunningPreStepDuration += dt_s;
    if (man.isOnRunningPreStepDuration <= kTrickGivenUp_s && man.isOnPreRunningAnimasiTrial < kTrickTries) return;
    NoteMatchEvent(MatchEvent::GiveUp, man.object(), "the trick's clip did not start");
    man.SetIsOnRunningPre(false);
}
