#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "tools/authoring/record.hpp"
#include "tools/authoring/table.hpp"

namespace authoring {

/// The whole content of the game as records: packages, competitions and teams, made from the tables in assets/content.
/// Writers are called by the names that the tables give them.
class Catalogue {
public:
    explicit Catalogue(const std::filesystem::path& assetsFolder);

    RecordBook Teams(std::string_view writer) const;
    RecordBook Competitions(std::string_view writer) const;
    /// One record a package key, with the competition ids under "match".
    RecordBook Packages(std::string_view writer) const;

    /// For each shirt picture the colours of the figures on it and of their edge: "FFFFFF,1D0D12".
    Record ShirtNumbers() const;

    /// A list of team ids from team_lists.tsv. Without `favorit` the full one; with it the featured teams, or the pool
    /// of a cup's final (2), semi-final (4) or quarter-final (8). A cup has no other pools: then it is empty.
    std::string TeamList(std::string_view name, bool favorit = false, int favNum = -1) const;

    /// Competition ids of packages 401 and 402, as phones of one country get them; none: users without a country.
    static std::string GetMatch_ZQV_Android(std::string_view country = {});
    static std::string GetMatch_ZQV_IOS(std::string_view country = {});

    static const std::vector<std::string_view> kPackageWriters, kCompetitionWriters, kTeamWriters;   ///< in run order

    const Table teams, kits, lists, competitions;

private:
    Record Team(const Table::Row& row) const;
    Record Competition(const Table::Row& row) const;
};

/// Logs one line for every roster that has not eleven names. Returns how many.
int CheckRosters(const RecordBook& teams, std::string_view writer);

}   // namespace authoring
