#pragma once
#include <optional>
#include <string>
#include <vector>

#include "content/BundleManager_Script.hpp"

/// Names that the player has given to teams and players.
class PemainNamaManager_Script {
public:
    static std::optional<std::string> GetTimDataName_Custom(int /*tim*/) { return std::nullopt; }
    /// The eleven names of the team's record, with the player's own ones in their places.
    static std::vector<std::string> ValidateCustomNamaPemain(int tim) {
        return BundleManager_Script::instance->GetPemain(tim).value_or(std::vector<std::string>());
    }
};
