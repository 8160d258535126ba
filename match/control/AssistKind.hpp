#pragma once
#include "engine/base/math.hpp"

/// What the receiver of an assist does with the ball, by where the two men stand. Each rule gives an ASSIST_MODE_...
namespace assist_kind {

inline constexpr float kShootingRange_z = 27;    ///< beyond it, from the halfway line, a receiver shoots
inline constexpr float kComputersRange_z = 33;   ///< the same for the computer's; further out they stop it

struct Pair {
    Vec3 passer, receiver;
    float attack = 1;       ///< the sign of z in which they attack
    bool crowded = false;   ///< three or more opponents stand round the receiver
    SquaredDistance shortestHeader = 15_m;
};

/// A ball for the head is always headed, or also volleyed when the receiver has room and a good angle.
enum class HighBall { Headed, ByAngle };

int ForUser(const Pair& pair, HighBall highBall);
int ForUserPlain(const Pair& pair);   ///< the older button's rules
int ForComputer(const Pair& pair, HighBall highBall);
int ForComputerCarrier(const Pair& pair);
int ForReceiverAlone(Vec3 receiver, float attack);

bool IsWide(const Pair& pair);   ///< both on one wing, the passer further out

}   // namespace assist_kind
