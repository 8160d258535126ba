#pragma once
#include <string>

#include "backend/server/path.hpp"

/// The small questions that the backend answers on the web: by path, without an account.
struct WebFunctions {
    /// "/ip_mix": who asks, as JSON with ip, user_agent, country and city. `country` is the player's own wish; else the
    /// computer's region counts when the game has competitions for it, else Indonesia.
    static std::string whoAsks(bool hasCompetitionsHere, const std::string& country);
    static Path competitionsHere();                ///< where those for the computer's region lie
    static std::string dateAt(int64_t local_ms);   ///< "2026-12-26"
};
