/*
 * While a match is played, touches it every 1.5 seconds of real time: near a random team-mate if
 * our side has the ball, otherwise as a drag from a mate within 15 of it.
 */
#include "tests/remembered/Fingers.hpp"

#include "match/engine/InGameState_Script.hpp"
#include "tests/matches/Sight.hpp"

constexpr float kBetweenTouches_s = 1.5f, kDragTakes_s = 0.2f;

void Fingers::onUpdate() {
    const Sight sight = Sight::Now();
    if (!sight.playing || Clock::real < next_s_) return;
    InGameState_Script& match = *InGameState_Script::instance;
    next_s_ = Clock::real + kBetweenTouches_s;
    // The second half of a drag, 0.2 seconds after its start. The exchange clears dragsTo_ even
    // when the slide is no longer held, so the next call begins a new touch.
    if (const auto end = std::exchange(dragsTo_, {})) {
        if (match.slidingDragHold.held()) match.setSlidingTouchEnd(*end);
        return;
    }
    const Vec3 mate = sight.mates[size_t(dice_.whole(0, kOutfieldPlayers - 1))];
    const Vec3 aside{dice_.real(-3, 3), 0, dice_.real(-3, 3)};
    if (sight.has == Sight::Ball::Ours) return match.SetSasaranBaru(mate + aside);
    if (flatDistance(mate, sight.ball) > 15) return;
    match.setSlidingTouchStart(mate);
    dragsTo_ = sight.ball + aside;
    next_s_ = Clock::real + kDragTakes_s;
}
