// Which tackle and which trick a man chooses, the box round his home spot, and small questions about his place.
#include "app/AudioManager_Script.hpp"
#include "match/player/KickParts.hpp"
#include "modes/InGameExtended.hpp"

using namespace kicks;

// ---- tackles

std::string Player_Script::GetTackleAnimasi() {
    // Against a running carrier he slides, and tackleAnimasiSelected becomes 1. A loose ball, or a
    // carrier at rest, gives 0 and the first clip of tackleAnimasiArr_v2.
    const Player_Script* carrier = sphere->owner_script.get();
    tackleAnimasiSelected = carrier && carrier->isOnRunningState() && !carrier->isOnRestingState() ? 1 : 0;
    if (tackleAnimasiSelected == 0) return tackleAnimasiArr_v2[0];
    DefineTackeKananKiriOnMoving();
    return arahTackleViaGeserKiri ? "sliding_depan_kiri" : "sliding_depan_kanan";
}

/// From behind the carrier he slides to one side, from before the ball to the other; level with them he keeps his last.
void Player_Script::DefineTackeKananKiriOnMoving() {
    const Player_Script* carrier = sphere->owner_script.get();
    if (!carrier) return;
    const Vec3 facing = carrier->forward();
    // The carrier's facing is snapped to the nearer axis of the pitch, with a tie going to z:
    // (0.3, 0, 0.9) becomes (0, 0, 1).
    const Vec3 way = std::abs(facing.x) > std::abs(facing.z) ? Vec3{std::copysign(1.0f, facing.x), 0, 0}
                                                             : Vec3{0, 0, std::copysign(1.0f, facing.z)};
    const Vec3 fromCarrier = position() - carrier->position();
    // For a carrier facing +z the right-hand side is +x, so a positive value means that the
    // tackler is to the carrier's right.
    const float toHisRight_m = dot(fromCarrier, {way.z, 0, -way.x});
    const bool behind = dot(fromCarrier, way) < 0, beforeBall = dot(position() - sphere->position(), way) > 0;
    // From behind, a man on the carrier's right slides left. One who stands beyond the ball sees
    // the sides mirrored and slides right from the same side. Should both hold, the second line
    // decides.
    if (behind) arahTackleViaGeserKiri = toHisRight_m > 0;
    if (beforeBall) arahTackleViaGeserKiri = toHisRight_m < 0;
    // This only splits the cases for the log and has no part in the choice of side.
    const bool outwards = way.x + way.z > 0;
    Trace(*this,
          "DefineTackleKananKiriOnMoving tag {0} | nama {1} | no {2} | kondisi1 {3} | kondisi1_lawanArah {4} | "
          "kondisi2 {5} | kondisi2_lawanArah {6}",
          tag, nama, no, behind && !outwards, beforeBall && !outwards, behind && outwards, beforeBall && outwards);
}

Vec3 Player_Script::GetTargetTackle() {
    constexpr float kComputersLead_m = 2, kLeastLead_m = 0.6f, kRunsOn = 0.5f;   // of the way that is left
    // The user's man leads by half his distance to the ball, but by at least 0.6 m: 2 m from 4 m
    // away, 0.6 m from 1 m away. The root is needed because distanceToBola is kept squared.
    const float lead_m =
        isPlayerKita ? std::max(kLeastLead_m, kRunsOn * std::sqrt(distanceToBola.m2())) : kComputersLead_m;
    const Player_Script* carrier = sphere->owner_script.get();
    // He aims ahead only of a man who is running with the ball. If the ball is free or its carrier
    // stands, the ball's own place is the target.
    const bool runs =
        inGame->sphereState != InGameState_Script::SPHERE_STATE_FREE && carrier && carrier->isOnRunningState();
    const Vec3 aim = runs ? carrier->position() + carrier->forward() * lead_m : sphere->position();
    if (carrier)
        Trace(*this, "Tackle TARGET targetTackle {0} | Owner {1} | sphere {2} | isOnRunning {3} ", aim,
              carrier->position(), sphere->position(), runs);
    else Trace(*this, "Tackle TARGET targetTackle FREE {0} | sphere {1}", aim, sphere->position());
    return aim;
}

void Player_Script::PlayAudioTackle() const {
    if (isPlayerKita) AudioManager_Script::instance->PlayAudioEa_Asynced();
    else AudioManager_Script::instance->PlayAudioEi_Asynced();
}

// ---- tricks

std::string_view Player_Script::GetLokasiAmanLari() const {
    // Keys 1, 2 and 8 are ahead, right and left. An entry on one side sends the trick to the
    // other; the empty result means no trick. With both sides entered the user's man gets none,
    // while the computer's turns or rolls.
    const bool ahead = mapMataAngin.contains(1), right = mapMataAngin.contains(2), left = mapMataAngin.contains(8);
    const bool first = chance.whole(0, 99) > 49;
    if (right && left) return isPlayerKita ? "" : ahead && first ? "3D_180_turn" : "style_rolling_depan";
    if (!ahead) return "";
    if (right) return first ? "3D_trick_00_roulette_kiri" : "3D_trick_02_scissors_kiri";
    if (left) return first ? "3D_trick_00_roulette_kanan" : "3D_trick_02_scissors_kanan";
    return first ? "3D_trick_02_scissors_kanan" : "3D_trick_02_scissors_kiri";
}

bool Player_Script::isStyleJumpAvalaibleFromMax() const { return hindariTackleCounter < hindariTackleCounterMax; }

// ---- the box round his home spot

void Player_Script::initBound() {
    // AdjustBound relies on the box being 2 * boundPadding wide along both axes.
    xStart = initialPosition.x - boundPadding, xEnd = initialPosition.x + boundPadding;
    zStart = initialPosition.z - boundPadding, zEnd = initialPosition.z + boundPadding;
}

// Shifts the box just far enough to take in the point, without changing its size. With a
// boundPadding of 10, a box from 0 to 20 and a point at 23, it becomes 3 to 23, or 5 to 25 with an
// adjustPadding of 2.
void Player_Script::AdjustBound(Vec3 point) {
    constexpr float kMarginLasts_s = 0.5f;
    constexpr SquaredDistance kSamePoint = 1.5_m;
    // The comparison is with the last point dealt with, not with the last one passed in, so slow
    // drift adds up until it counts.
    if (squaredDistance(point, posisiLastAdjust) < kSamePoint) return;
    posisiLastAdjust = point;
    if (timeToAdjustBoundExtra > kMarginLasts_s) adjustPadding = timeToAdjustBoundExtra = 0;
    const auto push = [this](float value, float& start, float& end) {
        if (value < start) start = value - adjustPadding, end = start + 2 * boundPadding;
        else if (value > end) end = value + adjustPadding, start = end - 2 * boundPadding;
    };
    push(point.x, xStart, xEnd);
    push(point.z, zStart, zEnd);
}

bool Player_Script::InsideBound(Vec3 point) const {
    return isInBatas(point.x, xStart, xEnd) && isInBatas(point.z, zStart, zEnd);
}

// ---- questions

bool Player_Script::IsAboutToKick() const {
    // Any one of these is enough: the passer's role and the run-up flags count before the state
    // itself turns to PASSING or SHOOTING.
    return isOnAssistPengumpan || paramAdjust || isOnRunningPre || isOnRunningSmoothing || passingKitaPre ||
           state == PASSING || state == SHOOTING;
}
