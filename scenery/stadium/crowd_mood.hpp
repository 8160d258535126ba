#pragma once
#include "engine/base/math.hpp"

/// How the people on the stands feel and what they wear; every picture reads it.
struct CrowdMood {
    float excitement = 0.12f;   ///< 0.12 in play, 1 after a goal: people rise and jump
    float taken = 0.96f;        ///< share of the places that somebody sits on
    Vec3 first{0.78f, 0.06f, 0.09f}, second{0.95f, 0.93f, 0.9f};   ///< colours worn on the stands
    float wind = 1;
    bool holdsSheets = false;   ///< the lowest tiers of the four sides lie under sheets: no flags there
    bool shown = false;         ///< there are people on the stands: seats lie in their shade
};
extern CrowdMood crowdMood;

constexpr float kSmallSheets = 0.52f;   ///< size of the sheets on the smallest stadium's stands; 1 on the others
