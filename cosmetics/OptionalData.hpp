#pragma once
#include <string>

#include "engine/ui/paint.hpp"

/// One option of a family, as its list shows it.
struct OptionalData {
    int index = 0;   ///< its row in the family's table
    std::string label;
    std::string content;   ///< the clip or effect; a purchase is recorded under it
    bool status = false;   ///< it is chosen
    int harga = 0;         ///< coins
    PicturePtr gambar;     ///< its icon, or none
};
