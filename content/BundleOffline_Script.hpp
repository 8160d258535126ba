#pragma once
#include <map>
#include <optional>
#include <string>

#include "content/ContentRecord.hpp"

/// Content that needs no file, store or backend: seven teams, a duel and a cup between them, and the pitch-side boards.
/// It is what remains when the player is offline and nothing else is found.
class BundleOffline_Script {
public:
    static std::optional<ContentRecord> GetBundleMatch(int id);
    static std::optional<ContentRecord> GetTeam(int id);
    static std::map<std::string, std::string> GetBannerOffline();   ///< "mat_url_1" to "mat_url_7"
    static std::string GetBundlePaket() { return "1309;1107"; }

    /// How many teams a cup's draw takes from a pool.
    static constexpr int FAV_QUARTER = 8, FAV_SEMIFINAL = 4, FAV_FINAL = 2;
    static std::string GetTeam_Lite(bool /*favorit*/) { return kAllTeams; }
    static std::string GetTeam_Lite_Turnamen(bool favorit, int favNum);

private:
    static constexpr const char* kAllTeams = "124;125;126;127;128;129;130";
};
