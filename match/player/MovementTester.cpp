/*
 * Drives a figure through the movement test that it inherits: every update runs one step of the
 * chosen sequence, and the overrides here turn its wishes into animator parameters. Ask keeps one
 * parameter on at a time by switching the last one off first. A clip wanted outside the hub state
 * is parked in `waiting` while the hub is asked for, and follows once the hub is reached.
 */
#include "match/player/MovementTester.hpp"

static auto testerExposed =
    Exposed<MovementTester>("MovementTester").FIELD(sequence).FIELD(TestingStep).FIELD(TestingElapsed);

constexpr float kStandingRate = 5, kRunningRate = 3, kFastestRun = 3.5f;   // of the blend's position, a second

void MovementTester::onStart() { Testing_SetUp({0, 0.255f, -30}, {0, 0.255f, 30}); }

void MovementTester::onUpdate() {
    // The exchange empties `waiting` before the clip is asked for, so it is asked for once.
    if (!waiting.empty() && Body().current(Animator::kHub) && !Body().inTransition()) Ask(std::exchange(waiting, {}));
    if (sequence == 1) Testing_OnGoing_Normal();
    else if (sequence == 2) Testing_OnGoingx();
    else Testing_OnGoing();
}

void MovementTester::Ask(std::string_view state) {
    if (asked == state) return;
    if (!asked.empty()) Body().set(asked, false);
    Body().set(state, true);
    asked = state;
}

void MovementTester::AnimateRunningBlend(RUNNING_STATE val) {
    Ask(Animator::kHub);
    if (val == RUNNING_STATE::IDDLE_GUARD) blend = towards(blend, -1, Clock::delta * kStandingRate);
    if (val == RUNNING_STATE::IDDLE) blend = towards(blend, 0, Clock::delta * kStandingRate);
    // A run skips the places below a walk: from 0, a frame of 0.02 s gives 1.06.
    if (val == RUNNING_STATE::RUNNING) blend = towards(std::max(blend, 1.0f), kFastestRun, Clock::delta * kRunningRate);
    Body().set("speed_running_blend", blend);
}

void MovementTester::PlayAnimator_Custom(std::string_view stateVal) {
    if (Body().current(Animator::kHub)) return Ask(stateVal);
    Ask(Animator::kHub);
    waiting = stateVal;
}

float MovementTester::GetNormalizedTime_Animator(std::string_view animasi) const { return Body().time(animasi); }

void MovementTester::LookAtCustom(Vec3 target) {
    const Vec3 way = target - object().position();
    if (std::hypot(way.x, way.z) > 0.1f) object().turn(lookAlong({way.x, 0, way.z}));
}
