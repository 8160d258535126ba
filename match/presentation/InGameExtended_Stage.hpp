#pragma once
#include <vector>

#include "engine/core.hpp"

/// Fields of the controller's second half: what is brought on for a goal and for the champions.
struct ExtendedStage {
    std::vector<Ref<Object>> arrExplosion;                              ///< one for each goal effect of the catalogue
    Ref<Object> gawangKitaJebol, gawangLawanJebol;                      ///< the broken frames
    Ref<Object> podiumSelebrasi, posisiKameraPodium;                    ///< the podium, and from where it is filmed
    Ref<Object> semburKiri, semburKanan;                                ///< the sprays to its left and right
    Ref<Object> podiumFireworksObject, podiumFireworksBelakangObject;   ///< fireworks before it, and behind
};
