#pragma once
#include <string>
#include <vector>

#include "backend/server/tree.hpp"
#include "community/leaderboards/BoardRows.hpp"

namespace authoring {

inline constexpr int kSnapshotApp = 401;         ///< in the path of the challenges' top results
inline constexpr int kSnapshotSupporters = 15;   ///< rows of a team, unless the remote configuration says otherwise

inline std::vector<int> AllChallenges() { return {1208, 1206, 1210, 1203, 1205, 1209, 1204, 1207, 1211, 1202, 1201}; }

/// The lines of a board's snapshot file. Throws for a row that is no record.
template <class Row>
std::vector<std::string> SnapshotLines(const std::vector<Child>& rows, Row (*read)(const Value&)) {
    std::vector<std::string> lines;
    for (const Child& row : rows) {
        check(row.value.isMap(), "row ", row.key, " is no record");
        lines.push_back(read(row.value).toStringCache());
    }
    return lines;
}

}   // namespace authoring
