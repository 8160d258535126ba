#pragma once
#include "backend/server/tree.hpp"

/// A node that has to be there before the game first reads the backend.
struct Seed {
    enum When {
        Missing,     ///< only when nothing lies at or below the place: what somebody has removed from a node stays
                     ///< removed
        Newer,       ///< also when the number `v` in it is higher than the stored one
        Untouched,   ///< also when what lies there is still what an earlier game has shipped: for records without a `v`
    };
    Path path;
    Value value;
    When when = Missing;
};

/// Everything that a backend needs before its first game: settings, promotions, quotes, boards, and the competitions
/// and teams that came with this version. `prefix` is that of the build's tables.
std::vector<Seed> AllSeeds(const std::string& prefix, const std::string& assets, const std::string& shipped);
