#pragma once
#include <nlohmann/json.hpp>

#include "engine/core.hpp"
#include "match/engine/MatchBasics.hpp"

/// Every hard shot that a keeper has seen come: from where, how it came to him, and whether it was a goal. Who looks
/// for what keepers are helpless against counts in it.
class ShotList : public Component {
public:
    nlohmann::ordered_json shots = nlohmann::ordered_json::array();

    void onLate() override;

private:
    std::array<Vec3, 2> latestFrom_;
    std::array<int, 2> score_{};
};
