#pragma once
#include <string>

#include "engine/ui/paint.hpp"

/// A text of the player's own that flies up at a goal.
class ParticleGol {
public:
    std::string isi;        ///< as typed
    std::string filename;   ///< of its picture
    int id = 0;
    PicturePtr GetGambar() const { return {}; }
};
