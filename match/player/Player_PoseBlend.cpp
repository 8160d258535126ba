#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/player/Player_Steps.hpp"

static auto poseBlendExposed =
    Exposed<Player_Script>("Player_Script")
        .FIELD(paramAdjust)
        .FIELD(paramLokasiTarget)
        .FIELD(paramPGuardTarget)
        .FIELD(paramPRunningTarget)
        .FIELD(paramIddleXTarget)
        .FIELD(paramIddleYTarget);

namespace player_steps {
namespace {
constexpr int kNoPlane = -1, kGuardPlane = 0, kIdlePlane = 1;

/// True: it is there.
bool EasePoseAxis(Player_Script& man, std::string_view parameter, float& value, float target, float share) {
    constexpr float kSnapsWithin = 0.1f;
    value = mix(value, target, std::min(share, 1.0f));
    if (std::fabs(value - target) < kSnapsWithin) value = target;
    man.animator->set(parameter, value);
    return value == target;
}

bool EaseGuardPose(Player_Script& man, Vec2 target, float share) {
    const bool guardThere = EasePoseAxis(man, "p_guard", man.paramPGuard, target.x, share);
    return EasePoseAxis(man, "p_running", man.paramPRunning, target.y, share) && guardThere;
}

bool EaseIdlePose(Player_Script& man, Vec2 target, float share) {
    const bool acrossThere = EasePoseAxis(man, "p_iddlex", man.paramIddleX, target.x, share);
    return EasePoseAxis(man, "p_iddley", man.paramIddleY, target.y, share) && acrossThere;
}

float PoseRateGain(const Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    if (match.animatorBlendFast) return match.paramPengaliAdderFast;
    if (man.isAnimateFast) return match.isAnimateFastSpeed;
    return man.isAnimateSlow ? match.isAnimateSlowSpeed : match.paramPengaliAdderNew;
}

void LogPoseReached(Player_Script& man) {
    const bool carrier = man.HoldsBall(), steered = man.sphere->inputPlayerScript.get() == &man;
    if (!carrier && !steered && !man.isOnAssistPenerima) return;
    const char* who = carrier ? "" : steered ? ">>>>> InputPlayer ::: " : ">>>>> isOnAssistPenerima ::: ";
    const char* plane = man.paramLokasiCurrent == kGuardPlane ? "" : "IDDLE ";
    man.WriteLog(text(who, "Animator :: Start Animasi ", plane, man.animationStatePrev, " | ", man.nama));
}

void BlendWithinPlane(Player_Script& man) {
    man.paramLokasiCurrent = man.paramLokasiTarget;
    man.paramPengali += PoseRateGain(man);
    const float share = Clock::delta * man.paramPengali;
    const bool there = man.paramLokasiCurrent == kGuardPlane
                           ? EaseGuardPose(man, {man.paramPGuardTarget, man.paramPRunningTarget}, share)
                           : EaseIdlePose(man, {man.paramIddleXTarget, man.paramIddleYTarget}, share);
    if (!there) return;
    man.paramAdjust = false;
    if (!man.animationStatePrev.empty()) man.animator->play(man.animationStatePrev);
    if (man.DEBUG_TES) LogPoseReached(man);
}

/// The way from one plane to the other leads through their middles.
void BlendToOtherPlane(Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    man.paramPengali += man.isAnimateFast ? match.isAnimateFastSpeed : match.paramPengaliAdderNew;
    const float share = Clock::delta * man.paramPengali * 2;
    const bool toIdles = man.paramLokasiTarget == kIdlePlane;
    if (!toIdles && man.paramLokasiTarget != kGuardPlane) return;
    if (!(toIdles ? EaseGuardPose(man, {}, share) : EaseIdlePose(man, {}, share))) return;
    man.paramLokasiCurrent = man.paramLokasiTarget;
    EaseGuardPose(man, toIdles ? man.paramLokasiSatuCenter : man.paramLokasiNolCenter, 1);
    EaseIdlePose(man, {}, 1);
    man.paramPengali = 0;
}
}   // namespace

void BlendPose(Player_Script& man) {
    man.StabilizePosisiPemain();
    if (man.paramLokasiCurrent == man.paramLokasiTarget || man.paramLokasiCurrent == kNoPlane) BlendWithinPlane(man);
    else BlendToOtherPlane(man);
}
}   // namespace player_steps
