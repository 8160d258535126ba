#pragma once
#include <vector>

#include "cosmetics/ParticleGol.hpp"
#include "engine/core.hpp"

/// The player's own goal texts and their editor.
class GolTextureManager_Script : public Component {
public:
    static inline Instance<GolTextureManager_Script> instance;
    /// For a goal of ours, one of theirs, an own goal.
    std::vector<ParticleGol> listEkspresiGol, listEkspresiKeGolAn, listEkspresiGolBunuhDiri;
    void Load(bool /*force*/) {}
    void Klik_Setting_ParticleGol_Open() {}
};
