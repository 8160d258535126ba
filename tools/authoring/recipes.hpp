#pragma once
#include <string>

#include "tools/authoring/svg.hpp"
#include "tools/authoring/table.hpp"

namespace authoring {

/// How the pictures of teams and competitions are put together. Each recipe gives a whole drawing as text.
class Recipes {
public:
    explicit Recipes(const std::filesystem::path& assetsFolder);

    std::string Crest(const Table::Row& crest) const;
    std::string Choreography(const Table::Row& crest) const;
    /// A quiet band in the team's colours: the ground behind a title.
    std::string TitleBand(const Table::Row& crest) const;
    std::string Trophy(const Table::Row& trophy) const;

    /// A group of players before a scene of assets/art/patterns; the colours are shirt, shorts and trim.
    std::string Photo(std::string_view scene, const std::vector<Ink>& colours) const;
    std::string Crowd(const std::vector<Ink>& colours) const;
    std::string Shirt(const Table::Row& kit) const;
    std::string Shorts(const Table::Row& kit) const;
    std::string Socks(const Table::Row& kit) const;
    std::string Boots(const Table::Row& kit) const;

    const Parts parts;
    const Table crests, kits, trophies;

private:
    std::string CrestBody(const Table::Row& crest) const;
    std::string Rim(const std::string& shape, const std::string& kind, const Ink& colour) const;
    std::string Emblem(const Table::Row& crest) const;
    /// The word's letters as strokes, centred on (x, y), within `width`.
    std::string Letters(std::string_view word, double x, double y, double height, double width, const Ink& ink) const;
    std::string FillPlaces(std::string choreography, const Table::Row& crest) const;
    std::string Cloth(std::string_view part, const Table::Row& kit, std::string_view colours) const;
};

}   // namespace authoring
