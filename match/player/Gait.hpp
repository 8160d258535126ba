#pragma once
class Player_Script;

/// Weight: in open play men gain and lose speed over some steps, by how far they go and how much it matters, and turn
/// in an arc. Carriers, kickers and whom the user steers keep their quick answer. A "place" is one of the running
/// blend: 0 stands, 1 walks, 3.5 runs, 5.5 sprints.
namespace gait {
bool HasWeight(const Player_Script& man);
bool IsAtTheBall(const Player_Script& man);     ///< the carrier and the chaser of each team
float HuntersBonus(const Player_Script& man);   ///< m/s for who goes for a ball that his team does not have

float PowersBonus(const Player_Script& man);    ///< m/s that his power level adds
float PaceByLevel(const Player_Script& man);    ///< factor on his pace, by his power level and what is at stake
float GroundSpeed(float place);                 ///< m/s
float PlaceAtStart(const Player_Script& man);   ///< when he comes out of a clip
float Braked(float place);
float EasedToPace(const Player_Script& man, float place);

bool TurnsInArc(const Player_Script& man);
void TurnInArc(Player_Script& man);   ///< towards targetNewView
}   // namespace gait
