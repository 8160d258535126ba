#pragma once
#include "engine/base/math.hpp"

/// Men are drawn larger than the rules know them, since they are small in the picture. So that the ball still lies at a
/// foot and in a hand, the space round a man grows with him.
namespace stature {
constexpr float kLarger = 1.15f;

/// Told for each man before a picture: where he stands on the grass.
void stands(Vec3 foot);
/// Where a ball is drawn whose place in the game that is.
Vec3 besideMen(Vec3 place);
}   // namespace stature
