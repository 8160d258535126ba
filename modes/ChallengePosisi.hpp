#pragma once
#include "engine/core.hpp"

/// The place of one man, or of the ball, in a challenge's level or a corner, and what he does from there.
class ChallengePosisi : public Component {
public:
    enum Aksi {
        RUNNING = 0,   ///< to the target, then REST
        TACKLE = 1,    ///< towards the target
        REST = 2,
        RUN_AND_TACKLE = 3,   ///< to the first of two targets, then towards the second
        RUN_AND_HEADING = 4,
        RUN_BOLAK_BALIK = 5,   ///< to and fro between two targets
        HEADING = 6,           ///< when the ball comes near
        JUMP = 7,              ///< likewise
        RUNNING_SLOW = 8,
        RUNNING_KEPITING_KIRI = 9,   ///< sideways to his left, facing the first of two targets
        RUNNING_KEPITING_KANAN = 10,
        REST_DYNAMIC = 11,   ///< a moment's rest, then he plays as in a match
        RUN_AND_KICK = 12,
        DRIBBLING_AND_KICK = 13,
        KICK = 14,                       ///< at the challenge's aim
        KICK_BANANA = 15,                ///< at the target
        RUN_BOLAK_BALIK_AND_KICK = 16,   ///< to and fro until the level's timeToKick
    };
    /// Whose place it is: passer, who shoots, ball, the user's team, the computer's.
    enum Tipe { TIPE_PENGUMPAN = 0, TIPE_OWNER = 1, TIPE_SHPERE = 2, TIPE_KITA = 3, TIPE_LAWAN = 4 };

    Aksi aksiPemain = REST;
    Ref<Object> aksiPemainTarget;
    Ref<Object> aksiPemainTargetDuo1, aksiPemainTargetDuo2;   ///< of actions that have two
    Tipe tipePosisi = TIPE_PENGUMPAN;

    Vec3 position() const { return object().position(); }
    /// The man takes its action, and those targets that it has.
    void GiveActionTo(class Player_Script& man) const;
    void Put(Player_Script& man) const;   ///< he stands here, and takes the action
};
