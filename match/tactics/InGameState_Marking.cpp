#include <algorithm>
#include <ranges>

#include "match/tactics/Marking.hpp"

using namespace tactics;

// By the ball's distance from the halfway line. Between the two, pairs stay as they are.
static constexpr float kPairsEndWithin = 12, kPairsFormBeyond = 15;
static constexpr float kLookAtPairs_s = 2.1f;

static Marking UserMarking(InGameState_Script& match) { return {match, true}; }
static Marking ComputerMarking(InGameState_Script& match) { return {match, false}; }

static void EnterZone(Marking marking, int attacker) {
    marking.markerOf.erase(attacker);
    marking.markerOf[attacker] = kUnmarked;
}

static void LeaveZone(Marking marking, int attacker) {
    if (!marking.markerOf.contains(attacker)) return;
    if (const int marker = marking.markerOf[attacker]; marker != kUnmarked) {
        marking.defenders[marker]->StopPenjagaan();
        marking.manOf.erase(marker);
    }
    marking.markerOf.erase(attacker);
}

void InGameState_Script::PenjagaanAreaKitaAdd(int number) {
    EnterZone(UserMarking(*this), number);
    penjagaanNeedUpdateTime = 0;
    penjagaanNeedUpdate = true;
}

void InGameState_Script::PenjagaanAreaLawanAdd(int number) { EnterZone(ComputerMarking(*this), number); }
void InGameState_Script::PenjagaanAreaKitaRemove(int number) { LeaveZone(UserMarking(*this), number); }
void InGameState_Script::PenjagaanAreaLawanRemove(int number) { LeaveZone(ComputerMarking(*this), number); }

static bool ListsMarker(const OrderedMap<int, int>& markerOf, int marker) {
    return std::ranges::any_of(markerOf, [marker](const auto& pair) { return pair.second == marker; });
}

void InGameState_Script::RefreshMarking(float dt_s) {
    penjagaanNeedUpdateTime += dt_s;
    if (penjagaanNeedUpdateTime < kLookAtPairs_s && !penjagaanNeedUpdate) return;
    const float z = sphere->position().z;
    if ((z < -kPairsFormBeyond && ListsMarker(mapPenjagaanAreaKita, kUnmarked)) ||
        (z > kPairsFormBeyond && ListsMarker(mapPenjagaanAreaLawan, kUnmarked)))
        UpdatePasanganPenjagaan();
    penjagaanNeedUpdate = false;
    penjagaanNeedUpdateTime = 0;
}

static void StopAllMarkers(Marking marking) {
    Men markers;   // stopping one changes the map
    for (const auto& [attacker, marker] : marking.markerOf)
        if (marker != kUnmarked) markers.add(*marking.defenders[marker]);
    for (Player_Script* marker : markers) marker->StopPenjagaan();
}

static bool IsFreeToMark(const Player_Script& man, const Marking& marking) {
    const Sphere& ball = *man.sphere;
    const auto& active = man.isPlayerKita ? ball.inputPlayerScript : ball.inputPlayerOponentScript;
    const auto afterTheBall = man.isPlayerKita ? Player_State::CONTROLLING : Player_State::STOLE_BALL;
    return active.get() != &man && man.state != afterTheBall && !man.HoldsBall() && !man.isPemainBlocker &&
           !ListsMarker(marking.markerOf, man.no);
}

/// The nearest free defender between the attacker and the goal, else the nearest free one.
static Player_Script* BestMarkerFor(Vec3 attacker, const Marking& marking) {
    Player_Script* best = nullptr;
    std::pair<bool, SquaredDistance> bestRank;
    for (const auto& man : marking.defenders) {
        if (!IsFreeToMark(*man, marking)) continue;
        const Vec3 place = man->position();
        const bool wrongSide = man->isPlayerKita ? place.z > attacker.z : place.z < attacker.z;
        const std::pair rank{wrongSide, squaredDistance(place, attacker)};
        if (!best || rank < bestRank) best = man.get(), bestRank = rank;
    }
    return best;
}

static void PairUp(Marking marking) {
    if (marking.markerOf.empty()) return;
    // Starting a marker changes values of the map, never its keys.
    for (const auto& [attacker, number] : marking.markerOf) {
        Player_Script* marker = number == kUnmarked ? BestMarkerFor(marking.attackers[attacker]->position(), marking)
                                                    : marking.defenders[number].get();
        if (marker && !marker->isOnPenjagaan && !marker->isPemainBlocker) marker->StartPenjagaan(attacker);
    }
    for (const auto& man : marking.defenders) {
        const bool listed = marking.manOf.contains(man->no);
        if (listed && !man->isOnPenjagaan) man->StartPenjagaan(marking.manOf[man->no]);
        else if (!listed && man->isOnPenjagaan) man->StopPenjagaan();
    }
}

void InGameState_Script::UpdatePasanganPenjagaan() {
    const float z = sphere->position().z;
    if (std::abs(z) <= kPairsEndWithin) {
        StopAllMarkers(ComputerMarking(*this));
        StopAllMarkers(UserMarking(*this));
    } else if (z < -kPairsFormBeyond) {
        StopAllMarkers(ComputerMarking(*this));
        PairUp(UserMarking(*this));
    } else if (z > kPairsFormBeyond) {
        StopAllMarkers(UserMarking(*this));
        PairUp(ComputerMarking(*this));
    }
}

static void SendToFormation(const Team& team, const std::vector<Vec3>& places) {
    for (const auto& man : team) {
        man->state = Player_State::MOVE_AUTOMATIC;
        man->initialPosition = places.at(man->no);
    }
}

void InGameState_Script::ResetPenjagaan(bool toResetFormation) {
    enablePenjagaanKita = enablePenjagaanLawan = -1;
    mapPenjagaanAreaKita.clear();
    mapPenjagaanAreaKitaPenjaga.clear();
    mapPenjagaanAreaLawan.clear();
    mapPenjagaanAreaLawanPenjaga.clear();
    if (!toResetFormation) return;
    SendToFormation(playersScript, inGameExtended->formasiKitaResetSeranganArr);
    SendToFormation(oponentsScript, inGameExtended->formasiLawanResetSeranganArr);
}
