#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "tools/soundgen/level.hpp"

namespace soundgen {

/// A file among the shipped ones, and how it is made.
struct Sound {
    std::string file;
    std::string source;   ///< all that it is made of: equal sources make equal sounds
    std::function<Stage()> make;
    float lufs = -16;
    Loudness meaning = Loudness::Whole;
    bool mono = false, loop = false;
    std::string kind = "effect";   ///< or score, anthem, chant
};

/// Effects, scores, and an anthem and a chant for every file that the records of the teams name.
std::vector<Sound> allSounds(const std::filesystem::path& assets);

/// Calls `work` for 0 to count - 1 on all processors. Says what went wrong, a line each.
std::string onAllProcessors(size_t count, const std::function<void(size_t)>& work);

}   // namespace soundgen
