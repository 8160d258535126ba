#pragma once
#include "match/tactics/Tactics.hpp"

namespace tactics {

inline constexpr int kUnmarked = -1;

/// The controller's records of one team's marking, seen from that team.
struct Marking {
    Marking(InGameState_Script& match, bool users)
        : defenders(TeamOf(match, users)),
          attackers(TeamOf(match, !users)),
          markerOf(users ? match.mapPenjagaanAreaKita : match.mapPenjagaanAreaLawan),
          manOf(users ? match.mapPenjagaanAreaKitaPenjaga : match.mapPenjagaanAreaLawanPenjaga) {}

    const Team &defenders, &attackers;
    OrderedMap<int, int>& markerOf;   ///< each attacker in the zone: his marker, or kUnmarked
    OrderedMap<int, int>& manOf;      ///< each marker: his attacker
};

}   // namespace tactics
