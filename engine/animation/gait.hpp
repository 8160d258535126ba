#pragma once
#include <optional>
#include <string_view>
#include <utility>

/// Standing, walking and running are no clips but positions of the hub's blend. Rules ask for them by name all the
/// same.
enum class Gait { Guard, Idle, Walk, Run };

/// Nothing for the name of a clip, however much it sounds like a gait ("walking_sad").
constexpr std::optional<Gait> gaitOf(std::string_view name) {
    constexpr std::pair<std::string_view, Gait> kNames[] = {
        {"iddle_guard_3d", Gait::Guard}, {"iddle_looking", Gait::Idle}, {"walking", Gait::Walk},
        {"running_lurus", Gait::Run},    {"running_30us", Gait::Run},   {"running_fast_30us", Gait::Run},
    };
    for (const auto& [known, gait] : kNames)
        if (name == known) return gait;
    return {};
}

/// The value of "speed_running_blend" that shows it.
constexpr float hubPosition(Gait gait) {
    constexpr float kPositions[] = {-1, 0, 1.05f, 3.5f};
    return kPositions[int(gait)];
}
