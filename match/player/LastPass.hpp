#pragma once
#include <string>

#include "engine/base/math.hpp"

/// Where the last pass went. There is one for the whole game, and no kick-off clears it: a new match starts with what
/// the match before has left.
struct LastPass {
    static constexpr int kNoReceiver = -999;                             ///< once a keeper has taken the ball
    static inline int player_target = 5;                                 ///< number of its receiver
    static inline int player_target_kita = 5, player_target_lawan = 5;   ///< the last one of each team
    static inline std::string prev_owner_group;                          ///< tag of the last man who shot
    static inline Vec3 player_target_kita_lokasi;                        ///< where the user's pass was aimed
    static inline Vec3 player_target_lawan_lokasi;                       ///< where the computer's stood when chosen
    static inline float player_target_kita_time = 3, player_target_lawan_time = 0;   ///< for the debug drawing
};
