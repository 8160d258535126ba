#pragma once
#include <string>

#include "engine/base/bitmap.hpp"

/// The colours of both keepers. Each wears his usual one, unless a team or the other keeper looks like it.
struct KeeperShirts {
    std::string kita = "#f2c31b", lawan = "#2f9e58";

    /// Against pictures of the shirts that both teams wear; an empty one looks like nothing.
    static KeeperShirts against(const Bitmap& shirtKita, const Bitmap& shirtLawan);
};
