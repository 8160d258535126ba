#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "tests/random/Experience.hpp"

/// One random player's time with one install of the game, which he closes and starts again every ten minutes or so.
/// The seed says who he is: odd ones are new players, even ones rich veterans; of four in a row two have the package
/// of Indonesian clubs; every third meets a backend whose switches are set at random.
/// All lies in a folder that goes afterwards. No link opens, and nothing goes to the web.
struct Sittings {
    uint64_t seed = 1;
    float minutes = 30;
    std::vector<std::string> places;   ///< of his outings; none: all
    bool tells = false;                ///< prints his presses and the game's log

    Experience Play() const;
};
