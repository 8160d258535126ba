#pragma once
#include <optional>

#include "engine/core.hpp"

class Player_Script;

/// Where foot or head and a ball in the air come together, when he volleys, heads or kicks it over his head.
struct AssistMeeting {
    Vec3 stand;       ///< his place at that moment
    Vec3 faces;       ///< and his direction
    Vec3 ball;        ///< its place then
    float in_s;       ///< from now
    float windUp_s;   ///< of his clip, until it touches the ball
};

/// None when the ball does not fly, never comes down to that height, or where he cannot be in time.
std::optional<AssistMeeting> FindAssistMeeting(const Player_Script& man);
/// How steeply the ball must leave, with that pace along the grass, to come down on foot or head of who awaits it; or
/// `otherwise`, when no lift does that.
float LiftToMeet(const Player_Script& receiver, float pace, float otherwise);
/// One frame of his way there. Faces the ball, or where he will play it, once he is there.
void GoToMeeting(Player_Script& man, const AssistMeeting& meeting);
/// One frame of the clip that meets the ball: the swing or the leap takes him the last bit.
void SwingTowardsMeeting(Player_Script& man, float left_s);
