#pragma once
#include <vector>

#include "engine/core.hpp"

/// The place of one man, or of the ball, in a stored moment of a match.
class MomenPosisi : public Component {
public:
    enum Tipe { TIPE_OWNER = 0, TIPE_SHPERE = 1, TIPE_KITA = 2, TIPE_LAWAN = 3 };
    Tipe tipePosisi = TIPE_OWNER;
};

/// A moment of a match, from which developers let it go on.
class MomenGol_Script : public Component {
public:
    void Load();

    Ref<MomenPosisi> owner, sphere;   ///< of the carrier, of the ball
    Ref<Object> kita, lawan;          ///< hold the places of both teams
    std::vector<Ref<MomenPosisi>> posisiKitaArr, posisiLawanArr;
};
