#pragma once
#include <optional>

#include "match/tactics/Tactics.hpp"

/// The computer's attack: how its carrier and his mates see the user's half. Ahead is a smaller z.
namespace tactics {

inline constexpr Vec3 kUsersGoal{0, 0, -kGoalLine_z};

/// To the nearest opponent in that direction, where he will be when a kick that begins now meets the ball.
float Room_m(const Player_Script& man, Vec3 way, float within_deg);
float Room_m(const Player_Script& man);   ///< all round him

// ---- AttackingPlaces.cpp
/// Before the goal once the ball is near it, else wide on the last defender's shoulder; not his if he stays behind.
std::optional<Vec3> AttackingPlace(const Player_Script& man);
Vec3 MeetsPassAt(const Player_Script& mate);   ///< who runs forward takes it in his stride

// ---- AttackingCarrier.cpp
Player_Script* BestReceiver(Player_Script& man);   ///< whom the ball reaches first, and with most gain; or nobody
bool IsReachedFirst(const Player_Script& man, const Player_Script& mate);   ///< by a ball along the grass
void AttackGoal(Player_Script& man);                                        ///< one frame of his run

}   // namespace tactics
