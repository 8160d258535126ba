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

// ---- strategy A: whether to shoot

bool Player_Script::isOnPosisiIdealOnShoot() {
    const Vec3 place = position();
    if (std::abs(place.x) >= 16) return false;
    if (!IsOccupied(*this, kAhead) || isPlayerKita || place.z < -38) return true;
    return std::ranges::none_of(inGame->players, [&](const auto& man) { return man->position().z < place.z; });
}

float Player_Script::GetJarakX_ToKiperLawan() {
    return std::abs(position().x - (isPlayerKita ? inGame->keeper_oponent : inGame->keeper)->position().x);
}

static int ShotCase(Player_Script& man, std::string_view trace, int code) {
    TraceCarrier(man, trace);
    return code;
}

/// Once in a possession he squares the ball to a team-mate who is level or ahead, if possible a wide one.
static bool MustSquareTheBall(Player_Script& man) {
    if (man.isAlreadyWajibPass || man.distanceToKiperLawan >= 10_m) return false;
    const Vec3 place = man.position();
    const Men level = MatesWho(man, [&](auto& mate) { return mate.position().z < place.z + 10; });
    if (level.empty()) return false;
    const auto wide =
        std::ranges::find_if(level, [&](auto* mate) { return std::abs(mate->position().x - place.x) > 10; });
    man.isAlreadyWajibPass = true;
    man.noTargetLawan = (*(wide == level.end() ? level.begin() : wide))->no;
    return true;
}

static int CaseThroughOnGoal(Player_Script& man) {
    if (MustSquareTheBall(man)) return ShotCase(man, "Shoot Case 0-A-1 Ga Jadi.. Pass Aja ", man.CASE_OPO_WAJIB_PASS);
    if (man.GetJarakX_ToKiperLawan() < 2 && man.distanceToKiperLawan < 5_m && std::abs(man.position().z) < 38)
        return ShotCase(man, "Shoot Case 0-A-2", man.CASE_OPO_FRONTER_PASS_OR_SHOOT);
    return ShotCase(man, "Shoot Case 0-A", man.CASE_OPO_LANGSUNG_SHOOT);
}

/// By the ball's place alone; how far out he tries is drawn each time.
static int CaseByPlace(Player_Script& man, Vec3 ball) {
    const float wide = std::abs(ball.x), daring = float(chance.whole(-9, 2));
    if (wide <= 10 && Within(ball.z, -55, -40)) return ShotCase(man, "Shoot Place 1", man.CASE_OPO_LANGSUNG_SHOOT);
    if (wide <= 20 && Within(ball.z, -40, daring - 25))
        return ShotCase(man, "Shoot Place 2", man.CASE_OPO_FRONTER_PASS_OR_SHOOT);
    if (wide <= 22 && Within(ball.z, -45, daring - 30) && OpponentsAround(man) == 0)
        return ShotCase(man, "Shoot Place 3", man.CASE_OPO_LANGSUNG_SHOOT);
    return man.CASE_OPO_SHOOT_NO;
}

int Player_Script::isLawanOnAreaKickLangsungKickDerajat() {
    constexpr int kShoot = CASE_OPO_LANGSUNG_SHOOT;
    const Vec3 ball = sphere->position();
    const int level = AdaptiveLevel(*this);
    const bool central = std::abs(ball.x) <= 15, open = !IsFrontBlocked(*this);
    if (central && ball.z <= kShootsFrom_z && open) return ShotCase(*this, "Shoot Case 0x-1", kShoot);
    if (central && ball.z <= -41 && !IsOccupied(*this, kAhead)) return ShotCase(*this, "Shoot Case 0x-2", kShoot);
    if (OpponentsAround(*this) <= 1 && std::min(distanceToKiperLawan, distanceToGawangLawan) < 15_m)
        return CaseThroughOnGoal(*this);
    if (distanceToKiperLawan < 5_m)
        return ShotCase(*this, "Shoot Case 1", Percent() > 49 ? CASE_OPO_FRONTER_PASS_OR_SHOOT : kShoot);
    if (ball.z < kShootsFrom_z && (open || level > 1)) return ShotCase(*this, "Shoot Case 0-B1", kShoot);
    return CaseByPlace(*this, ball);
}

static bool ShootsDespiteFronter(const Player_Script& man, const Player_Script& fronter) {
    const int level = AdaptiveLevel(man);
    const float z = man.position().z, fronterZ = fronter.position().z;
    const float shootsFrom = level == 0 ? -33 : level == 1 ? -28 : -23;
    return (std::abs(fronterZ - z) > 7 && z <= -37) || (z <= shootsFrom && (fronterZ > z || Percent() <= 49));
}

static void ShootOrPlayForward(Player_Script& man) {
    const Vec3 place = man.position();
    if (std::abs(place.x) >= 22 || std::abs(place.z) >= 52.56f) return IntendPass(man);
    const int fronter = man.GetFronter();
    if (fronter < 0) {
        const SquaredDistance range = AdaptiveLevel(man) >= 1 ? 25_m : 20_m;
        const bool shoots = man.distanceToGawangLawan < range || std::abs(place.z) > 38;
        man.SetOponentAction(shoots ? OPO_ACTION::SHOOTING : OPO_ACTION::RUNNING);
    } else if (ShootsDespiteFronter(man, *OwnTeam(man)[fronter])) {
        man.SetOponentAction(OPO_ACTION::SHOOTING);
    } else {
        man.noTargetLawan = fronter;
        IntendPass(man);
    }
}

/// At the touch line, at the goal line beside the goal, or with a man right before him.
static bool HasNowhereToRun(const Player_Script& man) {
    const Vec3 ball = man.sphere->position();
    const bool atGoalLine = std::abs(ball.x) >= 10 && ball.z <= -52 && man.inGame->sphereState == kComputerHasBall;
    return std::abs(man.position().x) >= 35 || atGoalLine || (OpponentsAround(man) > 0 && IsOccupied(man, kAhead));
}

void Player_Script::EvaluatePrePass_Oponent() {
    switch (isLawanOnAreaKickLangsungKickDerajat()) {
    case CASE_OPO_LANGSUNG_SHOOT:        return SetOponentAction(OPO_ACTION::SHOOTING);
    case CASE_OPO_WAJIB_PASS:            return IntendPass(*this);
    case CASE_OPO_FRONTER_PASS_OR_SHOOT: return ShootOrPlayForward(*this);
    case CASE_OPO_SHOOT_NO:
        if (HasNowhereToRun(*this)) IntendPass(*this);
    }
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
