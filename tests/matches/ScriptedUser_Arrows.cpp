#include <algorithm>

#include "engine/render/lens.hpp"
#include "tests/matches/Judgement.hpp"
#include "tests/matches/ScriptedUser.hpp"

namespace {
/// One of the eight ways that arrow keys know; 0 is straight at their goal line.
Vec3 EighthWay(int eighth) { return turnAbout({0, 1, 0}, float(eighth) * 45) * Vec3{0, 0, 1}; }

int EighthTowards(Vec3 from, Vec3 to) { return int(std::lround(signedAngle(from, to) / 45)) & 7; }

/// Past the keeper into the goal, as far from him as can be.
std::optional<Vec3> WayIntoGoal(const Sight& sight) {
    constexpr float kInsidePost_m = 3.2f, kPastKeeper_m = 0.8f;
    const Vec3 toKeeper = flat(sight.theirKeeper - sight.me);
    std::optional<Vec3> best;
    float most_m = kPastKeeper_m;
    for (const int eighth : {0, 1, 7}) {
        const Vec3 way = EighthWay(eighth);
        const float atLine_x = sight.me.x + way.x / way.z * (kTheirGoal.z - sight.me.z);
        const float past_m = std::fabs(toKeeper.x * way.z - toKeeper.z * way.x);
        if (std::fabs(atLine_x) < kInsidePost_m && past_m > most_m) best = way, most_m = past_m;
    }
    return best;
}

Vec3 WayRoundOpponents(const Sight& sight, Vec3 to) {
    Vec3 best = EighthWay(0);
    float bestWorth = -100;
    for (int eighth = 0; eighth < 8; ++eighth) {
        const Vec3 way = EighthWay(eighth), there = sight.me + way * 5;
        if (std::fabs(there.x) > 33 || there.z > 51.5f) continue;
        const float aside_deg = std::fabs(signedAngle(flat(to - sight.me), way));
        const float worth = std::min(RoomTowards(sight, way, 30), 9.f) - aside_deg / 18;
        if (worth > bestWorth) best = way, bestWorth = worth;
    }
    return best;
}
}   // namespace

/// Down the wing, from the goal line a low ball back into the box, and a shot as soon as an arrow points into the goal.
void ScriptedUser::AttackByArrows(const Sight& sight) {
    constexpr float kLane_x = 27, kTurnsIn_z = 42, kAtLine_z = 44, kPassesAhead_z = 35, kShoots_m = 18;
    const Vec3 me = sight.me;
    const float toGoal_m = flatDistance(me, kTheirGoal), side = me.x >= 0 ? 1 : -1;
    const bool atLine = me.z > kAtLine_z && std::fabs(me.x) > 10;
    if (atLine && PassByArrows(sight, Habit::InTheBox)) return;

    const auto intoGoal = toGoal_m < kShoots_m ? WayIntoGoal(sight) : std::nullopt;
    if (intoGoal) return ShootByArrows(*intoGoal, toGoal_m);

    const bool beforeGoal = std::fabs(me.x) < 13 && toGoal_m < 22;
    if (atLine && !beforeGoal) return PushArrows({-side, 0, 0});
    if (IsPressed(sight) && !beforeGoal && me.z < kPassesAhead_z && PassByArrows(sight, Habit::Ahead)) return;
    const Vec3 target = beforeGoal          ? Vec3{0, 0, 50}
                        : me.z < kTurnsIn_z ? Vec3{kLane_x * side, 0, 50}
                                            : Vec3{15 * side, 0, 49};
    PushArrows(WayRoundOpponents(sight, target));
    Sprint();
}

bool ScriptedUser::PassByArrows(const Sight& sight, Habit::Mate kind) {
    const auto mate = Clock::real < nextKick_s_ ? std::nullopt : MateFor(sight, kind);
    if (!mate) return false;
    PushArrows(*mate - sight.me);
    Pass(0.9f, 0.04f);
    return true;
}

void ScriptedUser::ShootByArrows(Vec3 way, float toGoal_m) {
    PushArrows(way);
    if (Clock::real < nextKick_s_) return;
    const float wobble = dice_.real(-1, 1) * skill_.chargeScatter;
    hands_.Press("Space", (0.08f + 0.006f * toGoal_m) * (1 + wobble));
    nextKick_s_ = Clock::real + 1.2f;
}

/// The arrows that come nearest to that way in the picture, whose upper edge is where the camera looks.
void ScriptedUser::PushArrows(Vec3 way) {
    constexpr int kRight[] = {0, 1, 1, 1, 0, -1, -1, -1}, kUp[] = {1, 1, 0, -1, -1, -1, 0, 1};
    const int eighth = EighthTowards(flat(Lens::filming()->object().forward()), way);
    hands_.Arrows(kRight[eighth], kUp[eighth]);
    steered_ = EighthWay(EighthTowards({0, 0, 1}, way));
}
