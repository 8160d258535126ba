#pragma once
#include <optional>

#include "engine/core.hpp"

class Player_Script;

/// Where foot or head and a ball in the air come together, when he volleys, heads or kicks it over his head.
struct AssistMeeting {
    static constexpr float kRuns_mps = 5;   ///< to be there in time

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
/// His clip began late: it runs faster until it will touch the ball in time.
void HurryAssistClip(const Player_Script& man, float left_s);
/// So fast may the swing or the leap itself carry him, m/s.
float DriftInAssistClip(const Player_Script& man);
