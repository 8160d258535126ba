#pragma once
#include <string_view>

#include "engine/base/log.hpp"
#include "engine/base/math.hpp"

/// What every folder of the match takes for granted.
/// The pitch: metres, y up, x across, z along. The user's team ("kita") attacks towards +z, the computer's ("lawan")
/// towards -z; teams never change ends.

/// In fields that hold a place: there is none. (A stick that is not pushed is the zero vector.)
inline constexpr Vec3 kNoPoint{1, 1, 1};
inline constexpr float kGoalLine_z = 55;             ///< of both goals, but for the sign
inline constexpr float kPost_x = 4, kBar_y = 2.7f;   ///< their inner sides
inline constexpr int kOutfieldPlayers = 10;          ///< of a team; a player's number is his index in it
inline constexpr float kStandingHeight = 0.255f;     ///< y of a man's place, and of a resting ball

/// Who stands higher or lower is put back on the grass.
constexpr bool IsOnTheGrass(Vec3 place) { return !(place.y < 0.25f || place.y > 0.269f); }

/// A place in a line of the log.
inline std::string PointText(Vec3 point) { return text("(", point.x, ", ", point.y, ", ", point.z, ")"); }

namespace tags {
inline constexpr std::string_view kPlayerKita = "PlayerTeam1", kPlayerLawan = "OponentTeam";
inline constexpr std::string_view kKeeperKita = "GoalKeeper", kKeeperLawan = "GoalKeeper_Oponent";
inline constexpr std::string_view kBall = "Ball";
}   // namespace tags

/// Who is updated first in a frame: each class's `order`. All others come afterwards, and nothing may rely on theirs.
namespace update_order {
inline constexpr int kController = 10, kPlayers = 20, kKeepers = 30, kBall = 40;
}   // namespace update_order

/// The answer of a step that may use up the frame of whoever takes it: `if (HandOver() == Frame::Ends) return;`
enum class [[nodiscard]] Frame { GoesOn, Ends };
