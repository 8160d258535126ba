// How the part of an assist's receiver begins and ends, and what others ask of him.
#include <cmath>

#include "engine/ui/widget.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/player/KickParts.hpp"

void Player_Script::StartAssistAsPenerima() {
    state = MOVE_AUTOMATIC;
    penerimaStep = stopAndShootStep = stopAndShootStepAnimTrial = 0;
    timeToNextTouchPenerima = isOnAssistPenerimaDurasi = assistTimeoutAsOwnerThen = 0;
    // Some of these are used up once in a role: AdaptToLowBall clears the prediction flag when it
    // plots the path, and StopTheBall the speed flag when it halts the ball. Setting them here
    // arms them for the new role.
    isOnAssistPenerima = timeToNextTouchPenerimaValid = isOnAssistPenerimaCheckPrediksi = isResetSpeedOnStopBola = true;
    isTimeToShootVolley = isTimeToShootBicycle = assistPenerimaDoneAnimasi = isOnAssistPenerimaByTouch = false;
    stopAndShoot_RunCloser = false;

    isOnAssistPenerima_MoveOrigin = true;
    isOnAssistPenerima_NyampeDekat = isOnAssistPenerima_MoveOriginArahBelakang = false;
    isOnAssistPenerima_MoveOriginPosisi = position();
    // The match must already know the passer, and he must be running to his spot, or the
    // computer's receiver gets no free run.
    if (!isPlayerKita && inGame->assistPengumpan && inGame->assistPengumpan->umpanMode_Lari) {
        penerimaMode_Lari = true;
        penerimaMode_LariStep = 0;
        penerimaMode_LariLokasi = CariLokasiAman();
    }

    isAkselerasi_DistanceTotal = squaredDistance(position(), sphere->position());
    // Half of the square, not of the length: from 20 m it is the root of 200, about 14.1 m.
    // AwaitAssist measures the slowing only within that.
    isAkselerasi_DistanceMid = rootOf(isAkselerasi_DistanceTotal.m2() / 2);
    isAkselerasi_CountStep = 0;
    isAkselerasi_t0 = isAkselerasi_t1 = 0;
    isAkselerasi_Value = isAkselerasi_v0 = isAkselerasi_v1 = 0;
    isAkselerasi_Pos0 = isAkselerasi_Pos1 = {};
}

// The passer's CallAssistOff uses this too. His state and the match's pointer to him stay as they
// are.
void Player_Script::StopAssistPenerima() {
    isOnAssistPenerima = isOnAssistPenerimaByTouch = isOnAssistSasaran_CornerKick = false;
    penerimaStep = 0;
    EnableCollider(true);
}

void Player_Script::StopPergerakan() {
    const auto trace = [this](const char* when) {
        if (inGame->isTracePengumpanAssist)
            kicks::Trace(*this,
                         "!!!!!!! StopPergerakan Assist Penerima : {5} {0} - pos {1} | initialPosition {2} | "
                         "inGame.targetOnAssistPenerima {3} | penerimaMode_Lari {4}",
                         nama, position(), initialPosition, inGame->targetOnAssistPenerima, penerimaMode_Lari, when);
    };
    trace("Before");
    // With the target where he stands, TakePlaceForAssist finds no way left to go.
    initialPosition = penerimaMode_LariLokasi = inGame->targetOnAssistPenerima = position();
    penerimaMode_Lari = false;
    trace("After");
}

void Player_Script::SetLawanJemputBolaAssist() {
    state = LAWAN_JEMPUT_BOLA_ASSIST;
    timeToWaitLawanJemputAssist = 0;
    lawanJumputBolaAssistTarget = position();
}

// The nearest point is judged over the ground, inside 5 m on both axes, and its height is what
// AdaptToLowBall tests. Points 3 and 1 m off in x and z give 10, points 1 and 1 m off give 2, so
// the latter wins. If none qualifies, the result is zero.
Vec3 Player_Script::GetPrediksiBolaToMe() const {
    constexpr int kSteps = 200;
    constexpr float kAround_m = 5;
    const Vec3 at = position();
    Vec3 nearest;
    SquaredDistance least = rootOf(INFINITY);
    for (const Vec3 point :
         GoalKeeper_Script::Plot(*sphere->rgBody, sphere->position(), sphere->rgBody->velocity(), kSteps)) {
        const Vec3 gap = flat(point - at);
        if (std::abs(gap.x) < kAround_m && std::abs(gap.z) < kAround_m && point != Vec3{} && squaredLength(gap) < least)
            nearest = point, least = squaredLength(gap);
    }
    return nearest;
}

void Player_Script::DrawPenandaCornerKick_AssistSasaran() {
    inGame->selectedPemainPenandaCorder->follow(Ref<Object>(object()), "Head", {0, 0.6f, 0}, {0, 3});
}
