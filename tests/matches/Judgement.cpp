#include "tests/matches/Judgement.hpp"

#include <algorithm>

float RoomTowards(const Sight& sight, Vec3 direction, float within_deg) {
    float room_m = 100;
    for (const Vec3 opponent : sight.opponents)
        if (std::fabs(signedAngle(direction, opponent - sight.me)) <= within_deg)
            room_m = std::min(room_m, flatDistance(sight.me, opponent));
    return room_m;
}

float RoomAround(const Sight& sight, Vec3 place) {
    float room_m = 100;
    for (const Vec3 opponent : sight.opponents) room_m = std::min(room_m, flatDistance(opponent, place));
    return room_m;
}

float RoomBesidePass(const Sight& sight, Vec3 to) {
    const Vec3 way = flat(to - sight.me);
    const float far_m = std::max(length(way), 0.1f);
    float room_m = 100;
    for (const Vec3 opponent : sight.opponents) {
        const Vec3 at = flat(opponent - sight.me);
        const float along_m = dot(at, way) / far_m;
        if (along_m > 0 && along_m < far_m + 1) room_m = std::min(room_m, length(at - way * (along_m / far_m)));
    }
    return room_m;
}

bool IsPressed(const Sight& sight) {
    constexpr Vec3 kAhead{0, 0, 1};
    return RoomTowards(sight, kAhead, 70) < 2.5f || RoomTowards(sight, kAhead, 180) < 2;
}

namespace {
/// Straight on if he can; else so many degrees aside, the fewer the better, where nobody stands.
Vec3 WayRound(const Sight& sight, Vec3 direct, std::initializer_list<float> asides_deg, const auto& leavesPitch) {
    Vec3 best = direct;
    float bestWorth = -100;
    for (const float aside_deg : asides_deg) {
        const Vec3 way = turnAbout({0, 1, 0}, aside_deg) * direct;
        if (leavesPitch(sight.me + way * 5, way)) continue;
        const float worth = std::min(RoomTowards(sight, way, 30), 9.f) - std::fabs(aside_deg) / 18;
        if (worth > bestWorth) best = way, bestWorth = worth;
    }
    return best;
}
}   // namespace

Vec3 WayToGoal(const Sight& sight) {
    constexpr float kSafeTouchLine_m = 34;
    const auto leavesPitch = [&](Vec3 there, Vec3 way) {
        return std::fabs(there.x) > kSafeTouchLine_m && way.x * sight.me.x > 0;
    };
    const Vec3 direct = normalised(flat(kTheirGoal - Vec3{0, 0, 8} - sight.me));
    return WayRound(sight, direct, {0, -30, 30, -60, 60, -90, 90}, leavesPitch);
}

Vec3 WayDownTheLane(const Sight& sight, Vec3 to) {
    const auto leavesPitch = [](Vec3 there, Vec3) { return std::fabs(there.x) > 33 || there.z > 53; };
    return WayRound(sight, normalised(flat(to - sight.me)), {0, -25, 25, -50, 50, -80, 80, -110, 110}, leavesPitch);
}

Vec3 WayOutOfReach(const Sight& sight) {
    Vec3 best;
    float most_m = 0;
    for (int angle_deg = 0; angle_deg < 360; angle_deg += 30) {
        const Vec3 way = turnAbout({0, 1, 0}, float(angle_deg)) * Vec3{0, 0, 1}, there = sight.me + way * 6;
        const float room_m = std::min(RoomTowards(sight, way, 50), 15.f);
        if (std::fabs(there.x) < 32 && std::fabs(there.z) < 46 && room_m > most_m) best = way, most_m = room_m;
    }
    return best;
}

std::optional<Vec3> FreeForward(const Sight& sight) {
    constexpr float kBeforeTheirGoal_z = 34, kAhead_m = 3, kLongestPass_m = 32, kFree_m = 3.5f;
    std::optional<Vec3> best;
    float most_m = kFree_m;
    for (const Vec3 mate : sight.mates) {
        const bool waits = mate.z > std::max(kBeforeTheirGoal_z, sight.me.z + kAhead_m) && std::fabs(mate.x) < 15;
        if (!waits || flatDistance(mate, sight.me) > kLongestPass_m) continue;
        const float room_m = RoomAround(sight, mate);
        if (room_m > most_m) most_m = room_m, best = mate;
    }
    return best;
}

static bool IsMeant(const Sight& sight, Vec3 mate, Habit::Mate kind) {
    const float far_m = flatDistance(mate, sight.me);
    switch (kind) {
    case Habit::Anyone:   return far_m > 6 && far_m < 32;
    case Habit::InTheBox: return far_m > 4 && far_m < 35 && mate.z > 35 && std::fabs(mate.x) < 12;
    case Habit::Ahead:    return far_m > 6 && far_m < 32 && mate.z > sight.me.z - 4;
    case Habit::Aside:
        return far_m > 6 && far_m < 32 && std::fabs(mate.x - sight.me.x) > std::fabs(mate.z - sight.me.z);
    }
}

std::optional<Vec3> MateFor(const Sight& sight, Habit::Mate kind) {
    constexpr float kThrough_m = 1.2f;
    std::optional<Vec3> best;
    float bestWorth = 0;
    for (const Vec3 mate : sight.mates) {
        const float beside_m = RoomBesidePass(sight, mate);
        if (!IsMeant(sight, mate, kind) || beside_m < kThrough_m) continue;
        const float worth =
            std::min(RoomAround(sight, mate), 8.f) + std::min(beside_m, 3.f) * 1.5f + (mate.z - sight.me.z) * 0.12f;
        if (worth > bestWorth) bestWorth = worth, best = mate;
    }
    return best;
}
