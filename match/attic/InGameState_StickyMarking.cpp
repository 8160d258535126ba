// A simpler defence than blocks and zones: a shadow for each attacker. Matches do not use it.
#include <algorithm>

#include "match/tactics/Tactics.hpp"

using namespace tactics;

// The three fields change together, and the change flag goes up even when the condition is the one
// already set, so a repeated call counts as a change again.
static void SetCondition(InGameState_Script& match, SeranganState condition, bool critical) {
    match.kritis = critical;
    match.kondisiSerangan = condition;
    match.changeStateSerangan = true;
}

void MatchAttic::setKondisiMenyerang(bool kritisVal) { SetCondition(match(), SeranganState::MENYERANG, kritisVal); }
void MatchAttic::setKondisiDiserang(bool kritisVal) { SetCondition(match(), SeranganState::DISERANG, kritisVal); }

void MatchAttic::updateAlternatifFormasiBertahan() {
    constexpr float kEach_s = 10;
    // Adds up frame time and flips between 0 and 1; this needs the value to be 0 or 1 from the
    // start. What runs past 10 s is dropped: at 0.3 s a frame the flip comes at 10.2 s and
    // counting restarts from 0.
    alternatifFormasiBertahanTime += Clock::delta;
    if (alternatifFormasiBertahanTime < kEach_s) return;
    alternatifFormasiBertahanTime = 0;
    alternatifFormasiBertahan = 1 - alternatifFormasiBertahan;
}

// ---- shadows

/// Of the men who neither shadow nor cut off anybody; -1 when there is none.
static int NearestWithoutTask(const Team& team, Vec3 point) {
    int nearest = -1;
    // Starting at infinity lets the first free man win. The comparison is strict, so on equal gaps
    // the earlier man in the team stays.
    SquaredDistance least = rootOf(INFINITY);
    for (const auto& man : team) {
        if (man->state == Player_State::BERTAHAN_LENGKET || man == man->inGame->lawanPencegat) continue;
        if (const auto gap = squaredDistance(man->position(), point); gap < least) nearest = man->no, least = gap;
    }
    return nearest;
}

int MatchAttic::CariLawanTerdekatDenganKitaUntukCegat(const Player_Script& carrier) const {
    // Measures from a point ahead of the carrier, so a man in his path beats a nearer one behind.
    // With the carrier at z 0 facing positive z, a man at z 4 is 1 m from that point and one at z
    // -1 is 6 m.
    constexpr float kAhead_m = 5;
    return NearestWithoutTask(match().oponentsScript, carrier.position() + carrier.forward() * kAhead_m);
}

int MatchAttic::CariLawanTerdekatDenganKita(const Player_Script& kita) const {
    return NearestWithoutTask(match().oponentsScript, kita.position());
}

int MatchAttic::CariKitaTerdekatDenganLawan(const Player_Script& lawan) const {
    return NearestWithoutTask(match().playersScript, lawan.position());
}

void MatchAttic::BertahanLawanLengket() {
    constexpr float kShadowedBeyond = 20;   // z
    // Old tasks are cleared first, because the search skips men who still have one. The
    // interceptor is chosen before the shadows so that he cannot also become one.
    lawanPencegat = nullptr;
    for (const auto& man : match().oponentsScript)
        if (man->state == Player_State::BERTAHAN_LENGKET) man->state = Player_State::MOVE_AUTOMATIC;
    if (const auto& carrier = match().sphere->owner_script; carrier && carrier->isPlayerKita)
        lawanPencegat = match().oponentsScript.at(CariLawanTerdekatDenganKitaUntukCegat(*carrier));

    for (const auto& attacker : match().playersScript) {
        if (attacker->position().z <= kShadowedBeyond || attacker->HoldsBall()) continue;
        Player_Script& shadow = *match().oponentsScript.at(CariLawanTerdekatDenganKita(*attacker));
        // Set at once, inside the loop, so that the search for the next attacker passes this man
        // over.
        shadow.state = Player_State::BERTAHAN_LENGKET;
        shadow.lengketKita = attacker->no;
    }
}

// ---- offside

static float DepthOf(const Ref<Player_Script>& man) { return man->position().z; }

float MatchAttic::CariJarakLawanTerdekatGawangLawan() const {
    // The team must not be empty, since ranges::max has no result for an empty range.
    return DepthOf(std::ranges::max(match().oponentsScript, {}, DepthOf));
}

float MatchAttic::CariJarakKitaTerdekatGawangKita() const {
    return DepthOf(std::ranges::min(match().playersScript, {}, DepthOf));
}

static void SendOnside(Player_Script* man, float lineZ) {
    constexpr float kOnside_m = 5;
    if (!man) return;
    const Vec3 place = man->position();
    const float forwards = man->AttackSign();
    // Multiplying by the attack sign serves both directions. With sign 1 and the line at 40, a man
    // at 43 is sent to 35; with sign -1 and the line at -40, a man at -43 is sent to -35. A man
    // exactly level stays.
    if ((place.z - lineZ) * forwards <= 0) return;
    man->backPosition = {place.x, place.y, lineZ - kOnside_m * forwards};
    man->state = Player_State::MOVE_BACK;
}

void MatchAttic::CegahOffsideKita() {
    SendOnside(match().sphere->inputPlayerScript.get(), CariJarakLawanTerdekatGawangLawan());
}

void MatchAttic::CegahOffsideLawan() {
    SendOnside(match().sphere->inputPlayerOponentScript.get(), CariJarakKitaTerdekatGawangKita());
}
