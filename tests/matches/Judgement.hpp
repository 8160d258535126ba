#pragma once
#include <optional>

#include "tests/matches/Habit.hpp"
#include "tests/matches/Sight.hpp"

/// What a player makes of what he sees: how much room there is, where to run, whom to pass to.

float RoomTowards(const Sight& sight, Vec3 direction,
                  float within_deg);                 ///< to the nearest opponent within that angle
float RoomAround(const Sight& sight, Vec3 place);    ///< to the nearest opponent
float RoomBesidePass(const Sight& sight, Vec3 to);   ///< from a low ball to there, to the nearest opponent
bool IsPressed(const Sight& sight);                  ///< an opponent is about to take the ball from him

Vec3 WayToGoal(const Sight& sight);                    ///< round whoever stands there, and not over the line
Vec3 WayDownTheLane(const Sight& sight, Vec3 to);      ///< the same, along the edge of the pitch
Vec3 WayOutOfReach(const Sight& sight);                ///< where most room is, and still pitch
std::optional<Vec3> FreeForward(const Sight& sight);   ///< the man before their goal with most room, if he is free
std::optional<Vec3> MateFor(const Sight& sight, Habit::Mate kind);   ///< whom a low ball reaches best; if anybody
