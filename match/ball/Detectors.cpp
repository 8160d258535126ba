/*
 * Turns trigger contacts and the aiming beam into reports for the player and the match. The two
 * detectors find their player above them on waking and pass him what enters and leaves: one by its
 * own sector number and for opponents only, the other by the number in the name, with team-mates
 * and opponents kept apart. The aim zone tests the beam in the physics step and reports a change
 * in the next update during play.
 */
#include "match/ball/Detectors.hpp"

#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

static auto sectorExposed = Exposed<Detector_Script>("Detector_Script").FIELD(no);
static auto proximityExposed = Exposed<DetectorPemain_Script>("DetectorPemain_Script");
static auto aimZoneExposed = Exposed<ArahShootStatic_Script>("ArahShootStatic_Script");

namespace {
bool IsOutfieldPlayer(const Object& other) { return other.tag == tags::kPlayerKita || other.tag == tags::kPlayerLawan; }

// A man shares his own tag, so he never counts as his own opponent.
bool IsOpponentOf(const Player_Script& man, const Object& other) {
    return IsOutfieldPlayer(other) && other.tag != man.object().tag;
}

bool BeamMeets(const Object& pointer, Vec3 zone) {
    constexpr float kBeamLength_m = 60, kHalfZoneWidth_m = 7.5f;
    const Vec3 from = pointer.position(), along = pointer.forward();
    // A beam that runs level with the goal line or away from it never reaches the zone, and zero
    // would divide below.
    if (!pointer.active() || along.z <= 0) return false;
    // Length of beam up to the zone's z; height is ignored. From x 0, z 20 along (0.6, 0, 0.8) to
    // a zone at x 25, z 55 it is 35 / 0.8 = 43.75, which lands at x 26.25: 1.25 off, so it meets.
    const float way_m = (zone.z - from.z) / along.z;
    return way_m >= 0 && way_m <= kBeamLength_m && std::abs(from.x + along.x * way_m - zone.x) <= kHalfZoneWidth_m;
}
}   // namespace

void Detector_Script::onWake() { player = object().getAbove<Player_Script>(); }

void Detector_Script::onEnter(Object& other) {
    if (!player) return MyLogger::Log(text("DETEKTOR NULL ", no));
    if (IsOpponentOf(*player, other)) player->DetectorAdd(no, other);
}

void Detector_Script::onExit(Object& other) {
    // Leaving is reported by sector alone, without the man.
    if (player && IsOpponentOf(*player, other)) player->DetectorRemove(no);
}

void DetectorPemain_Script::onWake() {
    player = object().getAbove<Player_Script>();
    // Needs a player above: unlike the sector, this one does not test for him.
    no = player->no;
    for (int number = 0; number < 2 * kOutfieldPlayers; ++number) mapNumberOnString[text(number)] = text(number);
}

/// A player's name ends with his number.
std::string DetectorPemain_Script::NumberTextOf(const Object& other) const {
    // Empty means no outfield player, or a name whose ending is not in the map; both callers stop
    // there.
    if (!IsOutfieldPlayer(other)) return {};
    const std::string last = Utiliti::GetLast(other.name(), 1);
    return mapNumberOnString.contains(last) ? last : std::string();
}

void DetectorPemain_Script::onEnter(Object& other) {
    const std::string number = NumberTextOf(other);
    if (number.empty()) return;
    // Only outfield players get this far, so whoever is no opponent wears the same tag.
    if (IsOpponentOf(*player, other)) player->DetectorAddPemainLain(number);
    else player->DetectorAddPemainSesama(number);
}

void DetectorPemain_Script::onExit(Object& other) {
    const std::string number = NumberTextOf(other);
    if (number.empty()) return;
    if (IsOpponentOf(*player, other)) player->DetectorRemovePemainLain(number);
    else player->DetectorRemovePemainSesama(number);
}

void ArahShootStatic_Script::onStart() { pointer = findTag("ArahShoot_Sumber"); }

void ArahShootStatic_Script::onStep() {
    if (!inGame || inGame->state != InGameState::PLAYING) return;
    const bool inside = BeamMeets(*pointer, object().position());
    // Only a change raises the flag. Several changes between two updates lead to one report, with
    // the latest state.
    if (std::exchange(isInsideGawangTarget, inside) != inside) isUpdatePosisi = true;
}

void ArahShootStatic_Script::onUpdate() {
    // Until the match is found the physics step does nothing. Outside play the flag is not even
    // read, so a pending change waits for play to resume.
    if (!inGame) inGame = InGameState_Script::instance.get();
    else if (inGame->state == InGameState::PLAYING && std::exchange(isUpdatePosisi, false))
        inGame->TriggerPosisiArahShootGawang(isInsideGawangTarget);
}
