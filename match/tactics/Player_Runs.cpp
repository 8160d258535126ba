#include "match/tactics/AttackingHalf.hpp"

using namespace tactics;

// ---- back onside

void Player_Script::StartOffsideAvoid(float pos_x, float pos_y, float pos_z) {
    isAvoidOffside = true;
    isAvoidOffsideTujuan = {pos_x, pos_y, pos_z};
    if (state == MOVE_BACK) state = MOVE_AUTOMATIC;   // his place for the last set piece is stale by now
    if (inGame->isDebugOffside) logLine("Avoid Offside ", nama, " | posisi ", PointText(position()));
}

void Player_Script::StopAvoid() {
    isAvoidOffside = false;
    if (inGame->isDebugOffside) logLine("STOP Avoid Offside ", nama, " | posisi ", PointText(position()));
}

static bool IsOffsideOver(const Player_Script& man) {
    const Sphere& ball = *man.sphere;
    const Player_Script* lastMan = man.inGame->pemainKitaTerkiriOffide.get();
    const bool wellOnside = lastMan && man.position().z - lastMan->position().z > 3;
    const bool active = ball.inputPlayerScript.get() == &man || ball.inputPlayerOponentScript.get() == &man;
    return !man.IsInPlay() || man.inGame->sphereState == kUserHasBall || wellOnside || active || man.HoldsBall() ||
           ball.position().z <= -35;
}

void Player_Script::RunOffsideAvoidance() {
    constexpr float kRest_s = 3.5f;
    constexpr SquaredDistance kBackOnside = rootOf(3);   // 1.7 m
    if (IsOffsideOver(*this)) StopAvoid();
    if (isAvoidOffside_AfterRest && (isAvoidOffside_AfterRest_Duration += Clock::delta) < kRest_s)
        return PlayAnimator_Rest();

    isAvoidOffside_AfterRest = squaredDistance(position(), isAvoidOffsideTujuan) <= kBackOnside;
    if (isAvoidOffside_AfterRest) {
        isAvoidOffside_AfterRest_Duration = 0;
        return;
    }
    LookAtCustom(isAvoidOffsideTujuan);
    MoveForward(inGame->runFactorLain * kPace * Speed);
    PlayAnimator_Running();
}

// ---- support run

void Player_Script::StartTandem() {
    isOnTandem_Step = 0;
    isOnTandem = true;
    isOnTandem_Lokasi = CariLokasiAman();
    if (inGame->isDebugTandem) logLine("Tandem ON ", nama);
    const auto& marker = position().x < 0 ? inGame->arahLariAmanOponentTandem1 : inGame->arahLariAmanOponentTandem2;
    marker->position(arahLariOponent);
}

void Player_Script::DropRoles() {
    EnableDetektorArah(false, true);
    StopSlidingDrag();
    StopAvoid();
    StopTandem();
    StopAssistPenerima();
    StopAssistPengumpan();
}

void Player_Script::StopTandem() {
    isOnTandem_Step = 0;
    isOnTandem = false;
    inGame->UpdateTandem_Remove(*this);
    if (inGame->isDebugTandem) logLine("Tandem OFF ", nama);
}

static bool IsOnTheBall(const Player_Script& man) {
    using enum Player_State;
    return man.HoldsBall() || man.state == PASSING || man.state == SHOOTING || man.state == OPONENT_ATTACK ||
           man.state == LAWAN_JEMPUT_BOLA_ASSIST;
}

/// Once the attack has come up to him he goes on, if there is a spot further forward that is not offside.
static void GoOnWithAttack(Player_Script& runner) {
    constexpr float kStaysAhead_m = 8, kFarEnough_z = -38, kWorthIt_m = 3, kDeep_z = -35;
    const float z = runner.position().z, ballZ = runner.sphere->position().z;
    if (z < kFarEnough_z || z < ballZ - kStaysAhead_m) return;
    const Vec3 next = runner.CariLokasiAman();
    const Player_Script* lastMan = runner.inGame->pemainKitaTerkiriOffide.get();
    const bool offside = lastMan && ballZ > kDeep_z && next.z < lastMan->position().z;
    if (next.z < z - kWorthIt_m && !offside) runner.isOnTandem_Lokasi = next;
}

void Player_Script::RunSupportRun() {
    if (IsOnTheBall(*this)) return StopTandem();
    if (OtherTeamHasBall(*this) || (state == STOLE_BALL && IsFreeBallSlowerThan(*this, 3))) {
        PlayAnimator_RestGuard();
        return StopTandem();
    }
    if (isOnPenjagaan || isOnAssistPenerima || isPemainBlocker || !IsInPlay() || IsEitherKeeperThrowing())
        return StopTandem();

    Trace(*this, inGame->isDebugTandem, "Tandem ", nama, " step ", isOnTandem_Step);
    StabilizePosisiPemain();
    if (isOnTandem_Step == 0) {
        isOnTandem_Lokasi = CariLokasiAman();
        isOnTandem_Step = 1;
    }
    const auto place = sphere->position().z < 0 ? AttackingPlace(*this) : std::nullopt;
    if (place) isOnTandem_Lokasi = *place;
    const SquaredDistance there = stateAnimationCurrent == StateAnimation::REST ? 2.5_m : 1.2_m;
    if (squaredDistance(position(), isOnTandem_Lokasi) <= there) {
        ChangeStateAnimation(StateAnimation::REST);
        if (!place) GoOnWithAttack(*this);
    } else {
        ChangeStateAnimationGoOrigin(StateAnimation::GO_ORIGIN, isOnTandem_Lokasi);
    }
    ExecuteAnimation();
}

// ---- a tackle drawn on the pitch

static void RunAlongDrag(Player_Script& man) {
    man.LookAtCustomDirectly(man.isOnSlidingDrag_EndPos);
    man.MoveForward((man.inGame->runFactorLain + 0.15f) * kPace * man.Speed);
    man.PlayAnimator_Running();
    if (squaredDistance(man.position(), man.isOnSlidingDrag_EndPos) >= 1_m) return;
    man.isOnSlidingDragStep = man.SLIDING_DRAG_DONE;
    man.LookAtCustomDirectly(man.BallOrCarrier());
    man.PlayAnimator_RestGuard();
}

static void WaitAtEndOfDrag(Player_Script& man) {
    man.isOnSlidingDragWaiting += Clock::delta;
    man.LookAtCustomDirectly(man.BallOrCarrier());
    if (man.sphere->inputPlayerScript.get() == &man || man.HoldsBall()) man.isOnSlidingDrag = false;
}

void Player_Script::RunDraggedTackle() {
    StabilizePosisiPemain();
    if (isOnSlidingDragStep == SLIDING_DRAG_GO_TARGET) RunAlongDrag(*this);
    else WaitAtEndOfDrag(*this);
    EnableSignalCircle(isOnSlidingDrag);
}

// ---- after a pass

/// Deep in his own half he lets the kick's clip play out.
static bool IsFollowingThrough(const Player_Script& man) {
    const float time = man.GetNormalizedTime_Animator(man.stateLastKnown);
    return time > 0 && time < 0.99f && man.position().z * -man.AttackSign() > 10;
}

static bool IsActiveState(const Player_Script& man) {
    return man.state == Player_State::STOLE_BALL || man.state == Player_State::CONTROLLING;
}

static bool IsPassPlayedOut(const Player_Script& man) {
    constexpr SquaredDistance kBesideHim = rootOf(3.5f);   // 1.9 m
    const bool mustFetch = man.distanceToBola > kBesideHim && man.sphere->kecepatanBola <= 1 && IsActiveState(man);
    return mustFetch || man.HoldsBall() || man.IsEitherKeeperHolding() || OtherTeamHasBall(man);
}

static bool HasMatePassedSince(const Player_Script& man) {
    const InGameState_Script& match = *man.inGame;
    const auto& lastPasser = man.isPlayerKita ? match.isAfterPassingKitaLast : match.isAfterPassingLawanLast;
    return match.isAfterPassingKita == man.isPlayerKita && lastPasser.get() != &man;
}

/// False when he is there, or has nowhere to go.
static bool RunToAfterPassTarget(Player_Script& man) {
    if (man.afterPassingTarget == Vec3{}) return false;
    const auto left = squaredDistance(man.position(), man.afterPassingTarget);
    Trace(man, man.inGame->isDebugGameplay, "isAfterPassing Running Forward distanceToAfterPassTarget ", man.nama,
          " - ", left.m2());
    if (left < (man.isOnPenjagaan_targetNyampe ? 1.25_m : 0.5_m)) {
        man.isOnPenjagaan_targetNyampe = true;
        return false;
    }
    man.LookAtCustomSooner(man.afterPassingTarget);
    man.AnimateRunningBlend_RunningWithDistance(left);
    return true;
}

/// His pass was so weak that the ball is still beside him.
static void StayWithWeakPass(Player_Script& man) {
    using enum Player_State;
    const float since_s = man.isAfterPassingDuration;
    if (man.inGame->sphereState == kFree && man.sphere->kecepatanBola > 4) return;
    if (man.state == GOL_CELEBRATE || man.state == OPONENT_ATTACK || (IsActiveState(man) && since_s > 4.5f)) {
        man.isAfterPassing = false;
    } else if (IsFreeBallSlowerThan(man, 3) && since_s > (man.distanceToBola < 1_m ? 2 : 3)) {
        man.isAfterPassing = false;
        man.state = man.isPlayerKita ? CONTROLLING : STOLE_BALL;
    } else if (!RunToAfterPassTarget(man)) {
        man.LookAtCustomSooner(man.BallOrCarrier());
        man.AnimateRunningBlend(RUNNING_STATE::IDDLE_GUARD);
    }
}

void Player_Script::RunAfterPass() {
    constexpr float kLooksAfterBall_s = 0.3f;
    constexpr SquaredDistance kBallHasGone = rootOf(10);   // 3.2 m
    if (!RunningBlendOn) {
        if (IsFollowingThrough(*this)) return;
        AnimateRunningBlend(RUNNING_STATE::IDDLE);
    }
    isAfterPassingDuration += Clock::delta;
    if (isAfterPassingDuration < kLooksAfterBall_s) return;

    if (IsPassPlayedOut(*this)) {
        isAfterPassing = false;
    } else if (!IsInPlay()) {
        LookAtCustom(sphere->position());
        PlayAnimator_RestGuard();
        isAfterPassing = false;
    } else if (HasMatePassedSince(*this) || distanceToBola > kBallHasGone) {
        isAfterPassing = false;
    } else {
        StayWithWeakPass(*this);
    }
}
