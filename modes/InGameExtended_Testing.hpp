#pragma once
#include <vector>

#include "engine/core.hpp"
#include "match/player/ResultHelper.hpp"

class PathFollower;
class Player_Script;

/// For developers: tests of dances and kicks, and of four men who follow a carrier.
struct ExtendedTesting {
    static constexpr int TESTING_DANCE = 100;
    int TESTING_TIPE = 0;
    int test_animate_celebrate_tipe_main = 0;   ///< number of the man who dances
    int indexSelebrasiDance = 0;                ///< the kicker's next dance
    int testKick = 0;                           ///< 0 idle, 1 asked for, 2 playing, 3 done
    Ref<Player_Script> testModel;               ///< whose kick is shown slowly
    int testCaseBackward = 1;                   ///< which of the clips for running backwards

    // ---- the carrier and his followers
    static constexpr int GERAK_IDDLE = 0, GERAK_MAJU_MUNDUR = 1;   ///< they stand; run forwards or backwards
    static constexpr int GERAK_MIRING_A = 3, GERAK_MIRING_B = 4;   ///< they run sideways; ahead with the head turned
    Ref<Object> pemainUtamaObject, pemain1Object, pemain2Object, pemain3Object, pemain4Object;
    Ref<Player_Script> pemainUtamaPlayer, pemain1Player, pemain2Player, pemain3Player, pemain4Player;
    Ref<Object> posisiPemainUtama, posisiPemain1, posisiPemain2, posisiPemain3, posisiPemain4;   ///< where they start
    std::vector<Ref<Object>> targetGerakanArr = std::vector<Ref<Object>>(2);   ///< the carrier's waypoints
    int targetGerakanIndex = 0;                                                ///< how many he has reached
    Vec3 targetGerakanPosition;                                                ///< where he runs now
    Ref<Object> posisiPemain;                                                  ///< marks that
    Ref<PathFollower> pathFollower1;                                           ///< a smooth path in their place
};
