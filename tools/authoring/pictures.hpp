#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "tools/authoring/catalogue.hpp"
#include "tools/authoring/recipes.hpp"

namespace authoring {

/// A picture of the shipped folder, before it is drawn.
struct PictureJob {
    std::string path;      ///< as records name it: "team/team_bali.png"
    std::string drawing;   ///< the whole SVG
    int width, height;
    bool bleeds = false;   ///< a shirt: see DrawPicture
};

/// "team/team_bali.png" lies in the flat shipped folder as "team_team_bali.png".
std::string ShippedName(std::string path);
/// Some competitions name their emblem without its ending.
std::string LogoPath(const Record& competition);

/// Every picture that a record or a rule of the game names.
std::vector<PictureJob> AllPictures(const Catalogue& catalogue, const Recipes& recipes);

/// Draws what is new or changed since the last run, on all processors, and removes what is no longer wanted.
/// `sums` remembers what each picture was drawn from.
void DrawPictures(const std::vector<PictureJob>& jobs, const std::filesystem::path& shipped,
                  const std::filesystem::path& sums);

}   // namespace authoring
