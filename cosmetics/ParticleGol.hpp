#pragma once
#include <string>

#include "engine/ui/paint.hpp"

/// A text of the player's own that flies up at a goal.
class ParticleGol {
public:
    static constexpr const char* DELIMITER_KOMPONEN = "xPRGKGPRx";   ///< between its two texts in the store
    std::string isi;                                                 ///< as typed
    std::string filename;                                            ///< of its picture; an edit keeps it
    int id = 0;                                                      ///< its place in the stored list
    PicturePtr GetGambar() const;                                    ///< the game's own while its file is missing
};
