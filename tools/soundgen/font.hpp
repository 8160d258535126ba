#pragma once
#include <vector>

#include "tools/soundgen/wave.hpp"

namespace soundgen {

/// A part for an instrument of the sound font; times in seconds, pitches as on a keyboard, also between its keys.
struct FontPart {
    struct Note {
        double at_s, length_s;
        float key, loud;   ///< loud: 0 to 1
    };
    int program = 0;      ///< of the usual list of 128
    bool drums = false;   ///< keys are drums then
    float place = 0;
    std::vector<Note> notes;
};

/// Each part on a stage of its own, with what rings on after the last note.
std::vector<Stage> playFont(const std::vector<FontPart>& parts, double seconds);

}   // namespace soundgen
