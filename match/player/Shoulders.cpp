#include "match/player/Shoulders.hpp"

#include <algorithm>
#include <array>

#include "match/player/Teams.hpp"

namespace {
/// From middle to middle: side by side, and from an opponent who has the ball.
constexpr float kBetweenShoulders_m = 0.7f, kOffCarrier_m = 0.95f;

struct Body {
    Object* object;
    const Player_Script* man;   // none for a keeper
    float gives;                // his share of the way: a carrier and who slides keep their line, a keeper his place
};

Body BodyOf(const Player_Script& man) {
    return {&man.object(), &man, man.HoldsBall() ? 0.5f : man.IsSliding() ? 0.7f : 1};
}

float RoomBetween_m(const Body& a, const Body& b) {
    const bool duel = a.man && b.man && a.man->isPlayerKita != b.man->isPlayerKita;
    return duel && (a.man->HoldsBall() || b.man->HoldsBall()) ? kOffCarrier_m : kBetweenShoulders_m;
}

void Part(const Body& a, const Body& b) {
    constexpr float kFastest_mps = 10, kAside = 0.4f;
    const Vec3 between = flat(b.object->position() - a.object->position());
    const float gap_m = length(between);
    if (gap_m >= kOffCarrier_m) return;   // cheap: most are far apart
    const float room_m = RoomBetween_m(a, b);
    if (gap_m >= room_m) return;
    const Vec3 way = gap_m > 0.01f ? between / gap_m : a.object->right();
    // Face to face they would push each other to and fro: each also goes a little to his right.
    const Vec3 shove = (way + Vec3{way.z, 0, -way.x} * kAside) * std::min(room_m - gap_m, kFastest_mps * Clock::delta);
    const float share = a.gives / (a.gives + b.gives);
    a.object->position(a.object->position() - shove * share);
    b.object->position(b.object->position() + shove * (1 - share));
}
}   // namespace

void KeepMenApart(const InGameState_Script& match) {
    const bool gathers = match.state == InGameState::GOAL && match.GolCelebrationStepGlobal == 0;
    if (match.state != InGameState::PLAYING && !gathers) return;
    std::array<Body, 2 * kOutfieldPlayers + 2> bodies;
    size_t count = 0;
    for (const bool users : {true, false})
        for (const auto& man : TeamOf(match, users))
            if (man->object().active()) bodies[count++] = BodyOf(*man);
    for (const auto& keeper : {match.keeper, match.keeper_oponent})
        if (keeper && keeper->active()) bodies[count++] = {keeper.get(), nullptr, 0.1f};
    for (size_t i = 1; i < count; ++i)
        for (size_t j = 0; j < i; ++j) Part(bodies[i], bodies[j]);
}
