#pragma once
#include <optional>
#include <string>
#include <vector>

#include "content/BundleManager_Script.hpp"

struct Bitmap;

/// The editor of team and player names and of team logos.
class PemainNamaManager_Script : public Component {
public:
    static inline Instance<PemainNamaManager_Script> instance;

    static std::optional<std::string> GetTimDataName_Custom(int /*tim*/) { return std::nullopt; }
    /// The eleven names of the team's record, with the player's own ones in their places.
    static std::vector<std::string> ValidateCustomNamaPemain(int tim) {
        return BundleManager_Script::instance->GetPemain(tim).value_or(std::vector<std::string>());
    }

    void Klik_OpenHome() {}                    ///< edits the home favourite
    void SaveLogoTim(const Bitmap& texture);   ///< the player's own logo for the selected team
    std::string selectedLogo;                  ///< location of that team's logo
};
