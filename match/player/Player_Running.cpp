#include <algorithm>

#include "app/AudioManager_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Gait.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

namespace {
constexpr std::array<float, 7> arrSpeedAdder{0, 0.15f, 0.18f, 0.21f, 0.25f, 0.28f, 0.33f};   // m/s, by power
constexpr std::array<std::string_view, 3> kBackwardRuns{"mx2_run_backward", "mxx_run_backward", "mx_running_backward"};
constexpr std::array<std::string_view, 6> hindariTackleAnimasiArr{
    "mx_celebrate_front_flip_jauh", "style_rolling_depan", "nub_jump_harimau",
    "style_rolling_depan",          "nux_celeb_jumpover",  "nub_jump_harimau"};
constexpr float kSprintBonusHolds_s = 5, kMovementClipHolds_s = 0.5f;
constexpr SquaredDistance kNearRunTarget = 2_m;
constexpr int64_t kBetweenTurnClips_ms = 2000;

void RefreshRunningSpeed(Player_Script& man, float additionalSpeed) {
    man.Speed = man.inGame->test_running_speed + additionalSpeed + man.specialSprintNew;
    man.power = std::clamp(man.power, 0, 5);
    if (man.sphere->inputPlayer.get() != &man.object() && !man.HoldsBall()) man.isRunningSprint = false;
    if (man.IsInvolvedInPlay() && man.sprintSpeedAdderTimeToUpdate <= 0) {
        man.sprintSpeedAdder = gait::PowersBonus(man);
        man.sprintSpeedAdderTimeToUpdate = kSprintBonusHolds_s;
    }
    const bool atTheBall = man.state == Player_State::STOLE_BALL || man.state == Player_State::OPONENT_ATTACK;
    if (const int level = man.inGame->GetLevelOfRevengeLawan(); level >= 1 && atTheBall && !man.isPlayerKita)
        man.sprintSpeedAdder = std::clamp(float(level) * 0.02f, 0.02f, 0.13f) + 0.1f;
}

bool IsEasingUp(const Player_Script& man, Vec3 target) {
    return squaredDistance(man.position(), target) < kNearRunTarget && !man.IsInvolvedInPlay();
}

/// Empty for a turn that he simply runs.
std::string_view CarriersTurnClip(float angle_deg) {
    const float size = std::fabs(angle_deg);
    if (size > 155) return "3D_180_turn";
    if (size <= 80 || size == 155) return {};
    return angle_deg > 0 ? "3D_90_new_right" : "3D_90_new_left";
}

bool StartCarriersTurn(Player_Script& man, Vec3 target) {
    const std::string_view clip = CarriersTurnClip(man.GetAngle(target));
    const int64_t now_ms = Clock::sinceStart_ms();
    if (clip.empty() || !man.inGame->ENABLE_SMOOTHING_OWNER_v2) return false;
    if (now_ms - man.isOnRunningSmoothingLast < kBetweenTurnClips_ms) return false;
    man.isOnRunningSmoothingPasca = false;
    man.isOnRunningSmoothingPraDuration = 0;
    man.isOnRunningSmoothingAnimasi = clip;
    man.isOnRunningSmoothing = true;
    man.isOnRunningSmoothingEndArah = target;
    man.isOnRunningSmoothingLast = now_ms;
    man.PlayAnimator_Custom(clip);
    return true;
}

std::string_view SidewaysRun(int side) {
    if (side == 0) return "running_30us";
    return side < 0 ? "mxx_run_kepiting_kiri" : "mxx_run_kepiting_kanan";
}

/// Another way of moving so soon after the last would flicker: he rather stands for a moment.
void StepWithClip(Player_Script& man, std::string_view clip, Vec3 next) {
    if (clip != man.animasiAnimateMovement) {
        if (man.animasiAnimateMovementElapsedPrev < kMovementClipHolds_s) return man.PlayAnimator_Rest();
        man.animasiAnimateMovement = clip;
        man.animasiAnimateMovementElapsedPrev = 0;
    }
    man.PlayAnimator_Custom(clip);
    man.object().position(next);
}

bool IsSidewaysStep(Vec3 from, Vec3 to, Vec3 ballFrom, Vec3 ballTo) {
    using namespace movement_model;
    return GetGerakanModel(ballFrom, ballTo, from, to).arahGerakan == GERAK_MIRING_KEPITING;
}

// ---- the leap over a tackle

void StartLeap(Player_Script& man) {
    const int leaps = int(hindariTackleAnimasiArr.size());
    int& row = man.hindariTackleAnimasiTipe;
    row = row == -1 ? chance.whole(0, leaps - 1) : (row + 1) % leaps;
    man.hindariTackleAnimasi = hindariTackleAnimasiArr[row];
    man.SetIsOnRunningPre(false);   // its clip is gone: after the leap he would wait for it in vain
    man.PlayAnimator_Custom(man.hindariTackleAnimasi);
    man.hindariTackleStep = 1;
    man.StabilizePosisiPemain();
    man.animator->rootMotion(true);
    AudioManager_Script::instance->PlayAudioFireball_Asynced(5);
}

void FlyLeap(Player_Script& man) {
    const float time = man.GetNormalizedTime_Animator(man.hindariTackleAnimasi);
    if (time == -1) return man.PlayAnimator_Custom(man.hindariTackleAnimasi);
    if (time > 0.96f) man.hindariTackleStep = 2;
    if (time >= 0.9f || !man.HoldsBall()) return;
    man.foot_bone_position = man.foot_bone.position();
    man.sphere->setKinematic(true);
    man.sphere->SetPosition(man.foot_bone_position);
}

void EndLeap(Player_Script& man) {
    man.hindariTackleNextAfter = 2;
    man.hindariTackleStep = -1;
    man.isHindariTackle = false;
    man.sphere->setKinematic(false);
    man.animator->rootMotion(false);
    if (man.Stumbles()) man.animator->stumble();   // he comes down beside a leg that is still there
    if (man.HoldsBall()) man.AnimateRunningBlend(RUNNING_STATE::RUNNING);
    else man.PlayAnimator_Rest();
}
}   // namespace

float gait::PowersBonus(const Player_Script& man) { return arrSpeedAdder[size_t(std::clamp(man.power, 0, 5))]; }

void Player_Script::animateRunning(float additionalSpeed, Vec3 sasaran) {
    RefreshRunningSpeed(*this, additionalSpeed);
    PlayAnimator_Running();
    const bool easing = IsEasingUp(*this, sasaran);
    if (easing) LookAtCustom(sasaran);
    else LookAtCustomDynamic(sasaran);
    MoveForward((sprintSpeedAdder + (easing ? 2 : inGame->runFactor)) * kStepShare * Speed);
}

void Player_Script::animateRunningAsOwner(float additionalSpeed, Vec3 sasaran) {
    StabilizePosisiPemain();
    if (StartCarriersTurn(*this, sasaran)) return;
    isOnRunningSmoothing = false;
    RefreshRunningSpeed(*this, additionalSpeed);

    const Vec3 here = position(), ball = sphere->position();
    const bool farFromBallInMidfield = std::fabs(ball.z) < 30 && distanceToBola > 8_m;
    if (farFromBallInMidfield && !IsEasingUp(*this, sasaran)) {
        const float step_m = Speed * (inGame->runFactor + sprintSpeedAdder) * Clock::delta * kStepShare;
        return AnimateMovement(here, towards(here, atHeight(sasaran, here.y), step_m), ball, ball);
    }
    LookAtCustomSooner(sasaran);
    AnimateRunningBlend_RunningWithDistance(squaredDistance(here, sasaran));
}

void Player_Script::AnimateMovement(Vec3 posisiAwal, Vec3 posisiNext, Vec3 bolaStart, Vec3 bolaEnd) {
    using namespace movement_model;
    const bool sideways = IsSidewaysStep(posisiAwal, posisiNext, bolaStart, bolaEnd);
    const ResultHelper way = sideways ? getArahDanGerakanKepiting(posisiAwal, posisiNext, sphere->position())
                                      : getArahDanGerakanMajuMundur(posisiAwal, posisiNext, sphere->position());
    std::string_view clip = SidewaysRun(sideways ? way.arahGerakan : 0);
    if (!sideways && way.arahGerakan < 0) clip = kBackwardRuns.at(InGameExtended::instance->testCaseBackward);
    // One step ahead is too near to be turned to: who runs forwards looks further along it.
    LookAtCustom(clip == "running_30us" ? posisiAwal + normalised(posisiNext - posisiAwal) * 10 : way.arahLookAt);
    StepWithClip(*this, clip, posisiNext);
}

bool Player_Script::AnimateMovement_New(Vec3 posisiAwal, Vec3 posisiNext, Vec3 bolaStart, Vec3 bolaEnd) {
    using namespace movement_model;
    StabilizePosisiPemain();
    if (IsSidewaysStep(posisiAwal, posisiNext, bolaStart, bolaEnd)) {
        const ResultHelper way = getArahDanGerakanKepiting(posisiAwal, posisiNext, sphere->position());
        if (way.arahGerakan == 0) return false;
        LookAtCustom(way.arahLookAt);
        StepWithClip(*this, SidewaysRun(way.arahGerakan), posisiNext);
        return true;
    }
    const ResultHelper way = getArahDanGerakanMajuMundur(posisiAwal, posisiNext, sphere->position());
    if (way.arahGerakan > 0) return false;
    LookAtCustom(inGame->terpaksaArahBola && sphere->owner ? sphere->owner->position() : way.arahLookAt);
    StepWithClip(*this, "3D_back_run_ori", posisiNext);
    return true;
}

void Player_Script::AnimateHindariTackle() {
    switch (hindariTackleStep) {
    case 0: return StartLeap(*this);
    case 1: return FlyLeap(*this);
    case 2: return EndLeap(*this);
    }
}

void Player_Script::BeginTrick(std::string_view clip) {
    SetIsOnRunningPre(true);
    isOnRunningPreStep = 0;
    isOnRunningPreStepDuration = 0;
    isOnRunningPreAnimasi = clip;
    isOnPreRunningAnimasiTrial = 0;
    PlayAnimator_Custom(clip);
}

void Player_Script::SetIsOnRunningPre(bool val) {
    isOnRunningPre_Pasca = false;
    isOnRunningPre = val;
    isOnRunningPre_PascaDuration = 0;
    if (val && inGame->isTraceOponentAction) logLine("SetIsOnRunningPre val ", val);
}
