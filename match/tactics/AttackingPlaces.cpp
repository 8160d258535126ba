// Where the computer's men without the ball go while their team attacks.
#include <algorithm>
#include <array>
#include <span>

#include "match/tactics/AttackingHalf.hpp"

using namespace tactics;

static constexpr float kLineHolds_z = -34;   // with the ball nearer to the goal nobody is offside

/// Before the goal: for a ball from the wing at the far post, at the near one and two for a ball that comes back; else
/// beside the carrier.
static std::span<const Vec3> PlacesBeforeGoal(Vec3 ball) {
    constexpr float kWing_x = 11;
    static constexpr Vec3 kFromWing[] = {{-5, 0, -47}, {2.5f, 0, -48.5f}, {0, 0, -42.5f}, {8, 0, -40}};
    static constexpr Vec3 kFromMiddle[] = {{-9, 0, -45}, {9, 0, -45}, {-14, 0, -36}};
    if (std::abs(ball.x) > kWing_x) return kFromWing;
    return kFromMiddle;
}

/// Each place is for the nearest man who has none yet.
static std::optional<Vec3> PlaceBeforeGoal(const Player_Script& man) {
    constexpr float kComesFrom_z = -30;
    const Vec3 ball = man.sphere->position();
    if (ball.z > kComesFrom_z) return {};
    std::array<bool, kOutfieldPlayers> hasOne{};
    for (Vec3 place : PlacesBeforeGoal(ball)) {
        if (ball.x < 0) place.x = -place.x;
        const Player_Script* nearest = nullptr;
        for (const auto& mate : OwnTeam(man)) {
            if (mate->HoldsBall() || mate->isBekUtama || hasOne[size_t(mate->no)]) continue;
            if (!nearest || flatDistance(mate->position(), place) < flatDistance(nearest->position(), place))
                nearest = mate.get();
        }
        if (nearest == &man) return place;
        if (nearest) hasOne[size_t(nearest->no)] = true;
    }
    return {};
}

static float Onside_z(const Player_Script& man, float z) {
    constexpr float kBeforeHim_m = 0.5f;
    if (man.sphere->position().z < kLineHolds_z) return z;
    float last_z = 0;
    for (const auto& other : OtherTeam(man)) last_z = std::min(last_z, other->position().z);
    return std::max(z, last_z + kBeforeHim_m);
}

std::optional<Vec3> tactics::AttackingPlace(const Player_Script& man) {
    constexpr float kAhead_m = 14, kWide_x = 20, kNearest_z = -48;
    if (man.isPlayerKita || !OwnTeamHasBall(man)) return {};
    std::optional<Vec3> place = PlaceBeforeGoal(man);
    if (!place && !man.isOnTandem) return {};
    if (!place)
        place = {
            man.position().x <= 0 ? -kWide_x : kWide_x, 0, std::max(man.sphere->position().z - kAhead_m, kNearest_z)};
    return Vec3{place->x, man.position().y, Onside_z(man, place->z)};
}

Vec3 tactics::MeetsPassAt(const Player_Script& mate) {
    constexpr float kStride_m = 3.5f, kForward = -0.4f, kInOwnHalf_z = 15, kTouchLine_x = 33, kNearest_z = -49;
    const Vec3 way = mate.forward(), here = mate.position();
    const bool runsOn =
        mate.isOnRunningState() && !mate.isOnRestingState() && way.z < kForward && here.z < kInOwnHalf_z;
    const Vec3 spot = here + (runsOn ? way * kStride_m : Vec3{});
    return {std::clamp(spot.x, -kTouchLine_x, kTouchLine_x), spot.y, std::max(spot.z, kNearest_z)};
}
