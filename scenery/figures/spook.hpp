#pragma once
#include <cstdint>
#include <vector>

#include "scenery/figures/figure_body.hpp"

/// Who haunts a stadium. They have a footballer's bones, so every clip fits them.
enum class Spook {
    None,
    Shroud,   ///< a ghost in a sheet that is tied above its head
    Ogre,     ///< green, with horns, tusks and a chequered sarong
    count
};

BodyMesh makeSpook(Spook kind);
/// Its texture, 4 bytes a pixel, blue first. `seed` chooses among its faces. For workers: touches nothing else.
std::vector<uint32_t> paintSpook(Spook kind, int seed, int size);
