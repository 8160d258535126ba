#pragma once
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>
#include <string_view>

/// A step of the asset build says here which shipped files it has made. Those of its last run that are no longer among
/// them go: a club that has left the tables leaves nothing behind. The names are kept beside the folder, in STEP.made.
template <class Names>
void RemoveOutdated(const std::filesystem::path& shipped, std::string_view step, const Names& made) {
    const auto memory = (shipped.parent_path() / step) += ".made";
    std::ifstream before(memory);
    for (std::string name; std::getline(before, name);)
        if (std::ranges::find(made, name) == made.end()) std::filesystem::remove(shipped / name);
    std::ofstream now(memory);
    for (const std::string& name : made) now << name << '\n';
}
