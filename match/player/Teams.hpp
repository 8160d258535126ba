/*
 * Picks one side's men and returns a reference to the match's own array, so nothing is copied and
 * later changes show through.
 */
#pragma once
#include <array>
#include <string_view>

#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

/// The ten men of a team; each one's number is his place.
using Team = std::array<Ref<Player_Script>, kOutfieldPlayers>;

inline const Team& TeamOf(const MatchPitch& match, bool users) {
    return users ? match.playersScript : match.oponentsScript;
}
inline const Team& TeamTagged(const MatchPitch& match, std::string_view tag) {
    // Every tag but kPlayerKita means the opponents, an unknown one too.
    return TeamOf(match, tag == tags::kPlayerKita);
}
inline const Team& OwnTeam(const Player_Script& man) { return TeamOf(*man.inGame, man.isPlayerKita); }
inline const Team& OtherTeam(const Player_Script& man) { return TeamOf(*man.inGame, !man.isPlayerKita); }
