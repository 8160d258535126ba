#include <algorithm>

#include "match/control/AssistKind.hpp"
#include "match/tactics/ComputerCarrier.hpp"

using namespace tactics;

// ---- the kick

void tactics::ReleaseShot(Player_Script& man) {
    const Vec3 aim = man.inGame->goalTargetLawan;
    man.inGame->sasaranShootingKita->position(aim);
    man.LookAtCustomSooner(aim);
    man.state = Player_State::SHOOTING;
    man.UpdateSpeedShoot();
    man.PlayAnimator_Custom(man.animasiShooting);
    man.temporallyUnselectable = true;
    man.timeToBeSelectable = 1;
    man.RaiseShotSignal();
}

/// Who takes an assist shoots at once: somebody must stand near enough.
bool tactics::HasSomebodyToAssist(Player_Script& man) {
    const Men near = MatesWho(man, [](auto& mate) { return mate.position().z < -assist_kind::kComputersRange_z; });
    return !near.empty() && (man.inGame->ShootAsAssist_Lawan || man.IsAdaTemanDiDepanKitaDanJarakLumayan());
}

void tactics::StartAssist(Player_Script& man) {
    man.SetOponentAction(OPO_ACTION::RUNNING);
    man.inGame->Click_Control_Assist_Pure_AsLawan();
}

// ---- strategy A: whether to shoot at a ball that has just left him; with the ball AttackGoal decides

bool Player_Script::isOnPosisiIdealOnShoot() {
    const Vec3 place = position();
    if (std::abs(place.x) >= 16) return false;
    if (!IsOccupied(*this, kAhead) || isPlayerKita || place.z < -38) return true;
    return std::ranges::none_of(inGame->players, [&](const auto& man) { return man->position().z < place.z; });
}

int Player_Script::isLawanOnAreaKickLangsungKickDerajat() {
    const Vec3 ball = sphere->position();
    const float wide = std::abs(ball.x);
    const int opponents = OpponentsAround(*this);
    const bool hasRoom = ball.z < kShootsFrom_z && (!IsFrontBlocked(*this) || AdaptiveLevel(*this) > 1);
    const bool seesGoal = wide <= 15 && ball.z <= -41 && !IsOccupied(*this, kAhead);
    const bool isThrough = opponents <= 1 && std::min(distanceToKiperLawan, distanceToGawangLawan) < 15_m;
    if (hasRoom || seesGoal || isThrough || distanceToKiperLawan < 5_m) return CASE_OPO_LANGSUNG_SHOOT;

    const float daring = float(chance.whole(-9, 2));   // how far out he tries
    const bool beforeGoal = wide <= 10 && Within(ball.z, -55, -40);
    const bool leftAlone = opponents == 0 && wide <= 22 && Within(ball.z, -45, daring - 30);
    return beforeGoal || leftAlone ? CASE_OPO_LANGSUNG_SHOOT : CASE_OPO_SHOOT_NO;
}

/// At the touch line, at the goal line beside the goal, or with a man right before him.
static bool HasNowhereToRun(const Player_Script& man) {
    const Vec3 ball = man.sphere->position();
    const bool atGoalLine = std::abs(ball.x) >= 10 && ball.z <= -52 && man.inGame->sphereState == kComputerHasBall;
    return std::abs(man.position().x) >= 35 || atGoalLine || (OpponentsAround(man) > 0 && IsOccupied(man, kAhead));
}

void Player_Script::EvaluatePrePass_Oponent() {
    if (isLawanOnAreaKickLangsungKickDerajat() == CASE_OPO_LANGSUNG_SHOOT) SetOponentAction(OPO_ACTION::SHOOTING);
    else if (HasNowhereToRun(*this)) IntendPass(*this);
}

// ---- strategy A's way to the kick

namespace {
enum TurnBeforeShot { kShotNotTurned = 0, kShotTurning = 1, kShotTurned = 2 };
}

/// He looks once along the line of each shot, and steps aside when somebody stands in it.
static bool ClearsLineOfShot(Player_Script& man) {
    if (std::exchange(man.isAdaFrontOnShootingCheck, true))
        return SideSteps(man, man.isAdaFrontOnShooting, man.isAdaFrontOnShootingArah, man.isAdaFrontOnShootingDuration);
    man.isAdaFrontOnShooting = man.CekIsDepanAdaOther_Shooting(man.inGame->goalTargetLawan);
    man.isAdaFrontOnShootingArah = SideStepPoint(man);
    man.isAdaFrontOnShootingDuration = 0;
    return man.isAdaFrontOnShooting;
}

static void StartTurnBeforeShot(Player_Script& man) {
    const bool left = IsOccupied(man, kLeft), right = IsOccupied(man, kRight);
    if (left && right) man.animasiPreShoot = "style_rolling_depan";
    else man.animasiPreShoot = left || right || Percent() < 50 ? "3D_135_turn_right" : "3D_135_turn_left";
    man.animasiPreShootTrial = 0;
    man.opoActionShootStep = kShotTurning;
    man.PlayAnimator_Custom(man.animasiPreShoot);
}

void tactics::PrepareShot(Player_Script& man) {
    constexpr float kPassesUpTo_z = -35;   // nearer to the goal he shoots, ideal or not
    if (!man.isOnPosisiIdealOnShoot()) {
        if (HasSomebodyToAssist(man)) return StartAssist(man);
        if (man.sphere->position().z >= kPassesUpTo_z) return IntendPass(man);
    }
    if (man.opoActionShootStep == kShotTurning) {
        if (IsTurnOver(man, man.animasiPreShoot, man.animasiPreShootTrial)) man.opoActionShootStep = kShotTurned;
        return;
    }
    if (ClearsLineOfShot(man)) return;
    if (man.opoActionShootStep == kShotNotTurned && IsOccupied(man, kAhead)) return StartTurnBeforeShot(man);
    ReleaseShot(man);
}
