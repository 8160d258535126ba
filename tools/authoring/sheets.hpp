#pragma once
#include <filesystem>

#include "tools/authoring/catalogue.hpp"

namespace authoring {

/// All crests, kits, photos and trophies side by side, to be looked at: neighbours must be told apart at a glance.
void DrawSheets(const Catalogue& catalogue, const std::filesystem::path& shipped, const std::filesystem::path& folder);

}   // namespace authoring
