#include <algorithm>

#include "match/tactics/Tactics.hpp"

// The two teams' numbers differ on purpose: they are not one mirrored rule.
namespace {

constexpr float kFollowCarrier_s = 0.1f;
constexpr float kReapplyLine_s = 0.25f;
constexpr float kNoOffsetYet = -1;
constexpr float kUserBackBlockFrom = -10, kComputerBackBlockFrom = 15;   // z of the ball

/// How far the foremost mark may go, by the ball's z.
float UserFrontLimit(float ballZ) { return ballZ <= 20 ? 30 : ballZ <= 30 ? 42 : 48.5f; }
float ComputerFrontLimit(float ballZ) { return ballZ >= -20 ? -32 : ballZ >= -30 ? -42 : -48.5f; }

void SlideMarks(const std::vector<Ref<Object>>& marks, const std::vector<Vec3>& authored, float offset) {
    for (size_t no = 0; no < marks.size(); ++no) marks[no]->position(authored[no] + Vec3{0, 0, offset});
}

void SendToMarks(const Team& team, const std::vector<Ref<Object>>& marks) {
    for (const auto& man : team) {
        man->initialPosition = marks[man->no]->position();
        man->ChangePlayerState(Player_State::GO_ORIGIN);
    }
}

}   // namespace

void InGameExtended::UpdateFormasiKitaSerang(int noPemain, float zPosExpected) {
    if (updateFormasiKitaLast > 0) return;
    updateFormasiKitaLast = kFollowCarrier_s;
    const float offset = zPosExpected - formasiKitaResetSeranganArr.at(noPemain).z;
    lastSeranganKitaDistance = std::max(lastSeranganKitaDistance, offset);
    ResetFormasiSeranganKita(lastSeranganKitaDistance);
}

void InGameExtended::UpdateFormasiLawanSerang(int noPemain, float zPosExpected) {
    if (updateFormasiLawanLast > 0) return;
    updateFormasiLawanLast = kFollowCarrier_s;
    const float offset = zPosExpected - formasiLawanResetSeranganArr.at(noPemain).z;
    lastSeranganLawanDistance = std::min(lastSeranganLawanDistance, offset);
    ResetFormasiSeranganLawan(lastSeranganLawanDistance);
}

void InGameExtended::ResetFormasiSeranganKita(float zAdder) {
    if (zAdder == zAdderFormasiLast_Kita) {
        timeToResetSeranganAgainAfterSame -= Clock::delta;
        if (timeToResetSeranganAgainAfterSame > 0) return;
    }
    zAdderFormasiLast_Kita = zAdder;
    timeToResetSeranganAgainAfterSame = kReapplyLine_s;

    const float limit = UserFrontLimit(sphere->position().z);
    const float foremost = std::ranges::max(formasiKitaResetSeranganArr, {}, &Vec3::z).z;
    if (foremost + zAdder > limit && sphere->owner) zAdder = std::abs(limit - foremost);
    SlideMarks(formasiKitaSeranganArr, formasiKitaResetSeranganArr, zAdder);
}

void InGameExtended::ResetFormasiSeranganLawan(float zAdder) {
    if (zAdder == zAdderFormasiLast_Lawan) return;
    zAdderFormasiLast_Lawan = zAdder;

    const float limit = ComputerFrontLimit(sphere->position().z);
    const float foremost = std::ranges::min(formasiLawanResetSeranganArr, {}, &Vec3::z).z;
    if (foremost + zAdder < limit) {
        if (sphere->owner) zAdder = limit - foremost;
        else zAdderFormasiLast_Lawan = kNoOffsetYet;   // or the next carrier's team would stay heaped on the goal line
    }
    SlideMarks(formasiLawanSeranganArr, formasiLawanResetSeranganArr, zAdder);
}

void InGameExtended::ChooseUserBlock() {
    formasiKitaBertahanArr = sphere->position().z > kUserBackBlockFrom ? formasiKitaMiddleArr : formasiKitaBelakangArr;
}

void InGameExtended::ChooseComputerBlock() {
    const bool far = sphere->position().z < kComputerBackBlockFrom;
    formasiLawanBertahanArr = far ? formasiLawanMiddleArr : formasiLawanBelakangArr;
}

void InGameExtended::ResetFormasiBertahanKita() {
    ChooseUserBlock();
    zAdderFormasiLast_Kita = kNoOffsetYet;
}

void InGameExtended::ResetFormasiBertahanLawan() {
    ChooseComputerBlock();
    zAdderFormasiLast_Lawan = kNoOffsetYet;
}

void InGameExtended::UpdateFormasiKitaBertahan() {
    if (sphere->position().z > 0) ResetFormasiSeranganKita(0);
    else ResetFormasiBertahanKita();
}

void InGameExtended::UpdateFormasiLawanBertahan() {
    if (sphere->position().z < 0) ResetFormasiSeranganLawan(0);
    else ResetFormasiBertahanLawan();
}

void InGameExtended::ResetFormasiOnPassHand() {
    if (sphere->position().z < 0) {
        ResetFormasiSeranganLawan(-20);
        ResetFormasiSeranganKita(5);
    } else {
        ResetFormasiSeranganKita(inGame->onTrainingMode ? 25 : 20);
        ResetFormasiSeranganLawan(-5);
    }
    SendToMarks(inGame->playersScript, formasiKitaSeranganArr);
    SendToMarks(inGame->oponentsScript, formasiLawanSeranganArr);
}
