// A simpler defence than blocks and zones: a shadow for each attacker. Matches do not use it.
#include <algorithm>

#include "match/tactics/Tactics.hpp"

using namespace tactics;

static void SetCondition(MatchTactics& match, SeranganState condition, bool critical) {
    match.kritis = critical;
    match.kondisiSerangan = condition;
    match.changeStateSerangan = true;
}

void InGameState_Script::setKondisiMenyerang(bool kritisVal) {
    SetCondition(*this, SeranganState::MENYERANG, kritisVal);
}
void InGameState_Script::setKondisiDiserang(bool kritisVal) { SetCondition(*this, SeranganState::DISERANG, kritisVal); }

void InGameState_Script::updateAlternatifFormasiBertahan() {
    constexpr float kEach_s = 10;
    alternatifFormasiBertahanTime += Clock::delta;
    if (alternatifFormasiBertahanTime < kEach_s) return;
    alternatifFormasiBertahanTime = 0;
    alternatifFormasiBertahan = 1 - alternatifFormasiBertahan;
}

// ---- shadows

/// Of the men who neither shadow nor cut off anybody; -1 when there is none.
static int NearestWithoutTask(const Team& team, Vec3 point) {
    int nearest = -1;
    SquaredDistance least = rootOf(INFINITY);
    for (const auto& man : team) {
        if (man->state == Player_State::BERTAHAN_LENGKET || man == man->inGame->lawanPencegat) continue;
        if (const auto gap = squaredDistance(man->position(), point); gap < least) nearest = man->no, least = gap;
    }
    return nearest;
}

int InGameState_Script::CariLawanTerdekatDenganKitaUntukCegat(const Player_Script& carrier) const {
    constexpr float kAhead_m = 5;
    return NearestWithoutTask(oponentsScript, carrier.position() + carrier.forward() * kAhead_m);
}

int InGameState_Script::CariLawanTerdekatDenganKita(const Player_Script& kita) const {
    return NearestWithoutTask(oponentsScript, kita.position());
}

int InGameState_Script::CariKitaTerdekatDenganLawan(const Player_Script& lawan) const {
    return NearestWithoutTask(playersScript, lawan.position());
}

void InGameState_Script::BertahanLawanLengket() {
    constexpr float kShadowedBeyond = 20;   // z
    lawanPencegat = nullptr;
    for (const auto& man : oponentsScript)
        if (man->state == Player_State::BERTAHAN_LENGKET) man->state = Player_State::MOVE_AUTOMATIC;
    if (const auto& carrier = sphere->owner_script; carrier && carrier->isPlayerKita)
        lawanPencegat = oponentsScript.at(CariLawanTerdekatDenganKitaUntukCegat(*carrier));

    for (const auto& attacker : playersScript) {
        if (attacker->position().z <= kShadowedBeyond || attacker->HoldsBall()) continue;
        Player_Script& shadow = *oponentsScript.at(CariLawanTerdekatDenganKita(*attacker));
        shadow.state = Player_State::BERTAHAN_LENGKET;
        shadow.lengketKita = attacker->no;
    }
}

// ---- offside

static float DepthOf(const Ref<Player_Script>& man) { return man->position().z; }

float InGameState_Script::CariJarakLawanTerdekatGawangLawan() const {
    return DepthOf(std::ranges::max(oponentsScript, {}, DepthOf));
}

float InGameState_Script::CariJarakKitaTerdekatGawangKita() const {
    return DepthOf(std::ranges::min(playersScript, {}, DepthOf));
}

static void SendOnside(Player_Script* man, float lineZ) {
    constexpr float kOnside_m = 5;
    if (!man) return;
    const Vec3 place = man->position();
    const float forwards = man->isPlayerKita ? 1 : -1;
    if ((place.z - lineZ) * forwards <= 0) return;
    man->backPosition = {place.x, place.y, lineZ - kOnside_m * forwards};
    man->state = Player_State::MOVE_BACK;
}

void InGameState_Script::CegahOffsideKita() {
    SendOnside(sphere->inputPlayerScript.get(), CariJarakLawanTerdekatGawangLawan());
}

void InGameState_Script::CegahOffsideLawan() {
    SendOnside(sphere->inputPlayerOponentScript.get(), CariJarakKitaTerdekatGawangKita());
}
