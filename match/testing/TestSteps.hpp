#pragma once
#include "engine/render/line_renderer.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

/// What the scripted scenes and shots have in common.
namespace test_steps {
using Match = InGameState_Script;

/// Nobody has it, and it lies still there.
inline void LayBall(Sphere& ball, Vec3 place) {
    ball.Free();
    ball.setKinematic(false);
    ball.Stop();
    ball.rgBody->place(place);
}

/// At once, whatever he was doing.
inline void PlayClip(Player_Script& man, std::string_view clip, float speed = 1) {
    man.PlayAnimator_Custom_DirectFast(clip);
    man.isOnPeralihanStateAnimator = false;
    man.animator->set(Animator::kHub, false);
    man.animator->speed(speed);
    man.animator->play(clip);
}

/// The user's keeper is told of it, and its flight is drawn.
inline void ShootAtKeeper(Match& match, Vec3 velocity) {
    constexpr int kStepsDrawn = 110;
    GoalKeeper_Script::RaiseShotSignal(tags::kPlayerLawan);
    match.sphere->rgBody->velocity(velocity);
    match.shootingLineRenderer->points =
        GoalKeeper_Script::Plot(*match.sphere->rgBody, match.sphere->position(), velocity, kStepsDrawn);
    match.shootingLineRenderer->object().setActive(true);
}
}   // namespace test_steps
