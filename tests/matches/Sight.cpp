#include "tests/matches/Sight.hpp"

#include "config/Wordings.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

constexpr float kFastestMan = 12;   // m/s; what moves faster has been put there, or is another man

Sight Sight::Now() {
    const auto& match = *InGameState_Script::instance;
    Sight sight;
    sight.playing = match.OnGameMode && match.state == InGameState::PLAYING;
    if (!sight.playing) return sight;
    const Sphere& ball = *match.sphere;
    if (ball.IsHeldByKeeper()) sight.has = Ball::InHands;
    else if (ball.owner_script) sight.has = ball.owner_script->isPlayerKita ? Ball::Ours : Ball::Theirs;
    sight.ball = ball.position();
    if (const Ref<Object> man = sight.has == Ball::Ours ? ball.owner : ball.inputPlayer)
        sight.me = man->position(), sight.facing = man->forward();
    for (int no = 0; no < kOutfieldPlayers; ++no)
        sight.mates[no] = match.players[no]->position(), sight.opponents[no] = match.oponents[no]->position();
    sight.theirKeeper = match.keeper_oponent->position();
    sight.lead = match.score_kita - match.score_lawan;
    const Text& verdict = *match.popupTargetShoot_InfoText;
    sight.onTarget = verdict.shown() && verdict.text() != Wordings::Capitals(Wordings::Shown("OFF TARGET"));
    return sight;
}

Sight Sight::Ahead(const Sight& before, float between_s, float ahead_s) const {
    Sight expected = *this;
    if (!playing || !before.playing) return expected;
    const auto runOn = [&](Vec3& now, Vec3 was) {
        const Vec3 velocity = flat(now - was) / between_s;
        if (length(velocity) < kFastestMan) now += velocity * ahead_s;
    };
    expected.ballVelocity = flat(ball - before.ball) / between_s;
    expected.ball += expected.ballVelocity * ahead_s;
    runOn(expected.me, before.me);
    for (int no = 0; no < kOutfieldPlayers; ++no)
        runOn(expected.mates[no], before.mates[no]), runOn(expected.opponents[no], before.opponents[no]);
    return expected;
}
