#pragma once
#include <memory>
#include <span>
#include <string_view>

#include "tests/listen/Recorder.hpp"

class MatchBench;

/// A match with a goal of each side, a miss, half time and a shoot-out. It has begun.
void PlayStretch(MatchBench& bench);

/// What else is heard on an evening with the game.
struct Scene {
    std::string_view name;
    std::unique_ptr<Recorder> (*play)(uint64_t seed);   ///< in a process of its own
};
std::span<const Scene> EveningScenes();
