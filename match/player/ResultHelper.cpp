/*
 * Works out how a man moves and where he looks from positions alone, with no stored state. Each
 * function first finds the axis, x or z, on which more ground is covered; a tie goes to z.
 * getArahDanGerakanKepiting only checks that the ball is near enough and leaves the side to
 * SideStep.
 */
#include "match/player/ResultHelper.hpp"

#include <cmath>

namespace movement_model {

ResultHelper GetGerakanModel(Vec3 bolaStart, Vec3 bolaEnd, Vec3 posisiAwal, Vec3 posisiEnd) {
    constexpr float kAbreast_m = 2, kBeside_m = 10;
    const Vec3 ballWay = bolaEnd - bolaStart, step = posisiEnd - posisiAwal, fromBall = posisiAwal - bolaStart;
    const float stepX = std::fabs(step.x), stepZ = std::fabs(step.z);
    const float gapX = std::fabs(fromBall.x), gapZ = std::fabs(fromBall.z);
    // Ball by (5, 0, 1), man by (3, 0, 1), starting 1 m from it in x and 8 m in z: both go mainly
    // along x, 1 <= 2 and 8 <= 10, so sideways.
    const bool sideways = std::fabs(ballWay.x) > std::fabs(ballWay.z)
                              ? stepX > stepZ && gapX <= kAbreast_m && gapZ <= kBeside_m
                              : stepX < stepZ && gapZ <= kAbreast_m && gapX <= kBeside_m;
    return {sideways ? GERAK_MIRING_KEPITING : GERAK_MAJU_MUNDUR, {}};
}

ResultHelper SideStep(Vec3 from, Vec3 to, Vec3 ball) {
    const Vec3 step = to - from;
    if (std::fabs(step.x) > std::fabs(step.z)) return {(step.x > 0) == (to.z < ball.z) ? 1 : -1, {to.x, to.y, ball.z}};
    // Facing +x puts +z on his left, so the signs are the reverse of those above.
    return {(step.z > 0) == (to.x < ball.x) ? -1 : 1, {ball.x, to.y, to.z}};
}

ResultHelper getArahDanGerakanKepiting(Vec3 posisiAwal, Vec3 posisiEnd, Vec3 posisiBola) {
    constexpr float kInView_m = 6;
    const Vec3 step = posisiEnd - posisiAwal, toBall = posisiBola - posisiEnd;
    const float ahead_m = std::fabs(step.x) > std::fabs(step.z) ? toBall.x : toBall.z;
    return std::fabs(ahead_m) >= kInView_m ? ResultHelper() : SideStep(posisiAwal, posisiEnd, posisiBola);
}

ResultHelper getArahDanGerakanMajuMundur(Vec3 posisiAwal, Vec3 posisiCurrent, Vec3 posisiBola) {
    const Vec3 here = posisiCurrent, step = here - posisiAwal;
    if (std::fabs(step.x) > std::fabs(step.z)) {
        if ((step.x > 0) == (here.x < posisiBola.x)) return {1, here};
        // He backs away facing the ball's x: a step in +x that ends at 4 with the ball at 1 gives
        // -1.
        return {-1, {posisiBola.x, here.y, here.z}};
    }
    if ((step.z > 0) == (here.z < posisiBola.z)) return {1, here};
    return {-1, {here.x, here.y, posisiBola.z}};
}

}   // namespace movement_model
