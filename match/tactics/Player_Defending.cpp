#include <algorithm>

#include "match/tactics/Marking.hpp"

using namespace tactics;

/// The user steers him, or he is the user's man and the ball lies ready to be fetched.
static bool IsWantedByUser(const Player_Script& man) {
    return man.state == Player_State::CONTROLLING &&
           (man.inGame->controDirectionTarget != Vec3{} || IsFreeBallSlowerThan(man, 5));
}

static bool IsWantedAtTheBall(const Player_Script& man) {
    return man.state == Player_State::STOLE_BALL || man.state == Player_State::OPONENT_ATTACK ||
           (!man.isPlayerKita && man.HoldsBall());
}

static void StandGuard(Player_Script& man) {
    man.LookAtCustom(man.BallOrCarrier());
    man.AnimateRunningBlend(RUNNING_STATE::IDDLE_GUARD);
}

static void RunToPost(Player_Script& man, Vec3 post) {
    man.isOnPenjagaan_targetNyampe = false;
    man.ChangeStateAnimationGoOrigin(StateAnimation::GO_ORIGIN, post);
    man.ExecuteAnimation();
}

// ---- closing the way

Frame Player_Script::StepIntoCarriersWay() {
    using enum Player_State;
    constexpr float kClose_m = 0.5f, kGivesRoom_m = 1.8f;
    constexpr SquaredDistance kBeside = rootOf(2.9f);   // 1.7 m
    const Player_Script* carrier = sphere->owner_script.get();
    const bool idle = state == RESTING_AFTER_SHOOT || state == MOVE_AUTOMATIC || state == RESTING ||
                      state == GO_ORIGIN || state == OPONENT_ATTACK;   // he has just been robbed
    closesCarriersWay =
        idle && carrier && carrier->isPlayerKita != isPlayerKita && !carrier->IsKicking() && distanceToBola <= kBeside;
    if (!closesCarriersWay) return Frame::GoesOn;
    const Vec3 ball = sphere->position();
    const bool isRobbed = delayTangkapKembaliBySiPemain > 0;
    const Vec3 gap = isRobbed ? normalised(flat(OwnGoal() - ball)) * kGivesRoom_m : carrier->forward() * kClose_m;
    ChangeStateAnimationKejarTarget(StateAnimation::RUNNING_KEJAR_TARGET_FORWARD, ball + gap);
    ExecuteAnimation();
    return Frame::Ends;
}

// ---- blocking

void Player_Script::StartBlocking(int indexBlocking) {
    isPemainBlocker_BlockingIndex = indexBlocking;
    isPemainBlocker = true;
    UpdateBlocking();
}

void Player_Script::UpdateBlocking() {
    const InGameExtended& shape = *inGame->inGameExtended;
    const auto& path = isPlayerKita ? shape.pathBlockingKitaArr : shape.pathBlockingLawanArr;
    isPemainBlockerTujuan = path.at(isPemainBlocker_BlockingIndex);
    ValidateInitialPosition(isPemainBlockerTujuan->position());
    inGame->arahLariBlokir.at(isPemainBlocker_BlockingIndex)->position(initialPosition);
    StopPenjagaan();
}

void Player_Script::StopBlocker() {
    isPemainBlocker = false;
    Trace(*this, inGame->isTraceBlocking, "StopBlocker ", object().name());
}

static void RestOnBlockingPoint(Player_Script& man) {
    const float rested_s = man.isOnResting_viaBlokirDuration += Clock::delta;
    const bool pointHasLeft = man.distValidated > man.distanceToOriginMaxPlus2;
    if (rested_s > (pointHasLeft ? 0.05f : 0.15f)) man.isOnResting_viaBlokir = false;
    StandGuard(man);
}

static void HoldBlockingPoint(Player_Script& man) {
    if (man.isOnResting_viaBlokir) return RestOnBlockingPoint(man);
    if (man.distValidated > man.distanceToOriginMax_v3) return RunToPost(man, man.initialPosition);
    man.isOnResting_viaBlokirDuration = 0;
    man.isOnResting_viaBlokir = true;
}

Frame Player_Script::RunBlockerRole() {
    constexpr float kBlockingFrom = 5;   // m of the ball inside his half
    StabilizePosisiPemain();
    if (IsWantedByUser(*this)) StopBlocker();
    if (IsWantedAtTheBall(*this)) {
        StopBlocker();
        inGame->inGameExtended->UpdateBlockerSystem();
    }
    if (IsEitherKeeperHolding()) {
        StopBlocker();
        return Frame::Ends;
    }
    if (sphere->position().z * -AttackSign() <= kBlockingFrom) StopBlocker();
    if (!isPemainBlocker) return Frame::GoesOn;

    UpdateOriginValidated();
    if (inGame->isTraceBlocking) inGame->arahLariBlokir.at(isPemainBlocker_BlockingIndex)->position(initialPosition);
    if (OwnTeamHasBall(*this) || !IsInPlay()) {
        LookAtCustom(sphere->position());
        if (!OwnTeamHasBall(*this)) PlayAnimator_RestGuard();
        StopBlocker();
    } else {
        HoldBlockingPoint(*this);
    }
    return Frame::Ends;
}

// ---- marking

void Player_Script::StartPenjagaan(int target) {
    constexpr int64_t kBetweenTwoMen_ms = 500;
    if (Clock::sinceStart_ms() - lastJadiPenjaga < kBetweenTwoMen_ms) return;
    const Marking marking(*inGame, isPlayerKita);
    isOnPenjagaan = true;
    isOnPenjagaan_target = target;
    isOnPenjagaan_targetPlayerScript = marking.attackers.at(target);
    isOnPenjagaan_Peralihan = 0;
    marking.markerOf[target] = no;
    marking.manOf[no] = target;
    Trace(*this, inGame->isTracePenjagaan, "StartPenjagaan ", object().name(), " | atas ",
          isOnPenjagaan_targetPlayerScript->object().name(), " ");
}

void Player_Script::StopPenjagaan() {
    const Marking marking(*inGame, isPlayerKita);
    lastJadiPenjaga = Clock::sinceStart_ms();
    marking.markerOf.erase(isOnPenjagaan_target);
    marking.manOf.erase(no);
    Trace(*this, inGame->isTracePenjagaan, "StopPenjagaan ", object().name(), " | atas ", isOnPenjagaan_target, " ");
    isOnPenjagaan_targetPlayerScript = nullptr;
    isOnPenjagaan = false;
}

void Player_Script::GantiPenjagaan() {
    StopPenjagaan();
    inGame->UpdatePasanganPenjagaan();
    Trace(*this, inGame->isTracePenjagaan, "GantiPenjagaan ", object().name(), " | atas ", isOnPenjagaan_target, " ");
}

/// Deep enough in their own half the computer's men stay close to whom they mark, in the middle too.
static bool MarksClosely(const Player_Script& marker, Vec3 marked) {
    constexpr float kMarksFrom_z = 18;
    return !marker.isPlayerKita && marked.z > kMarksFrom_z;
}

/// On the goal's side of his man; near either end closer to him, and towards the middle.
static Vec3 MarkingSpot(const Player_Script& marker, Vec3 marked) {
    const bool midfield = std::abs(marked.z) < 30;
    const float wanted = marker.no + 3.5f;
    const float gap = MarksClosely(marker, marked) ? 2
                      : midfield                   ? std::clamp(wanted, 6.0f, 9.0f)
                                                   : std::clamp(wanted, 4.0f, 6.0f);
    Vec3 spot = marked;
    spot.z = std::clamp(marked.z + (marker.isPlayerKita ? -gap : gap), -50.0f, 50.0f);
    if (!midfield && std::abs(marked.x) > 7) spot.x -= std::copysign(5.0f, marked.x);
    return spot;
}

static void ShadowMarkedMan(Player_Script& man, const Player_Script& marked) {
    const Vec3 spot = MarkingSpot(man, marked.position());
    const SquaredDistance nearEnough = man.isOnPenjagaan_targetNyampe ? 5_m : 3_m;
    if (squaredDistance(man.position(), spot) > nearEnough) return RunToPost(man, spot);
    man.isOnPenjagaan_targetNyampe = true;
    StandGuard(man);
}

Frame Player_Script::RunMarkingRole() {
    constexpr float kWingsFrom = 15;   // x; in the middle the block defends
    // The user's carrier too, with the stick let go: he would follow his man with the ball at his feet.
    if (IsWantedByUser(*this) || IsWantedAtTheBall(*this) || HoldsBall()) {
        isOnPenjagaan_Peralihan += Clock::delta;
        GantiPenjagaan();
    }
    const Player_Script* marked = isOnPenjagaan_targetPlayerScript.get();
    if (marked && std::abs(marked->position().x) <= kWingsFrom && !MarksClosely(*this, marked->position()))
        StopPenjagaan();
    if (!isOnPenjagaan) return Frame::GoesOn;

    StabilizePosisiPemain();
    if (IsEitherKeeperHolding() || (marked && OtherTeamHasBall(*this) && marked->HoldsBall())) {
        StopPenjagaan();
    } else if (!IsInPlay()) {
        LookAtCustom(sphere->position());
        PlayAnimator_RestGuard();
        StopPenjagaan();
    } else if (marked) {
        ShadowMarkedMan(*this, *marked);
    } else {
        return Frame::GoesOn;
    }
    return Frame::Ends;
}
