#pragma once
#include "engine/base/math.hpp"

/// How a man covers a step while he keeps the ball in view. Shared by players, keepers and the challenges' markers.
struct ResultHelper {
    int arahGerakan = 0;   ///< a movement model (GERAK_...), or a side: 1 forwards or right, -1 backwards or left
    Vec3 arahLookAt;       ///< the point to face meanwhile; zero: none
};

namespace movement_model {
inline constexpr int GERAK_IDDLE = 0;
inline constexpr int GERAK_MAJU_MUNDUR = 1;       ///< forwards or backwards
inline constexpr int GERAK_MIRING_KEPITING = 3;   ///< sideways, like a crab

/// Sideways when he moves along with the ball and stands abreast of it; else forwards or backwards.
ResultHelper GetGerakanModel(Vec3 bolaStart, Vec3 bolaEnd, Vec3 posisiAwal, Vec3 posisiEnd);
/// To which side a sideways step goes for a man who faces the ball's line.
ResultHelper SideStep(Vec3 from, Vec3 to, Vec3 ball);
/// The same, but 0 when the ball is not abreast.
ResultHelper getArahDanGerakanKepiting(Vec3 posisiAwal, Vec3 posisiEnd, Vec3 posisiBola);
/// 1 for a step towards the ball, -1 for one away from it.
ResultHelper getArahDanGerakanMajuMundur(Vec3 posisiAwal, Vec3 posisiCurrent, Vec3 posisiBola);
}   // namespace movement_model
