#pragma once
#include <string>

#include "engine/base/bitmap.hpp"
#include "engine/base/colour.hpp"

/// The colours of both keepers. Each wears his usual one, unless a team or the other keeper looks like it.
struct KeeperShirts {
    std::string kita = "#f2c31b", lawan = "#2f9e58";

    /// Against pictures of the shirts that both teams wear; an empty one looks like nothing.
    static KeeperShirts against(const Bitmap& shirtKita, const Bitmap& shirtLawan);
};

/// One colour for each team, where there is no room for a shirt: what most of it has, or else what tells both apart.
struct TeamColours {
    Colour kita{0.88f, 0.15f, 0.18f}, lawan{0.18f, 0.30f, 0.62f};   ///< red and blue, while no shirt is known

    static TeamColours of(const Bitmap& shirtKita, const Bitmap& shirtLawan);
};
