#pragma once
#include <optional>
#include <string>

#include "engine/core.hpp"

/// The player's own wins, draws and points: in duels for each pair of teams, whichever side he took; else for his team.
class KontribusiManagerLocal_Script : public Component {
public:
    static inline Instance<KontribusiManagerLocal_Script> instance;

    struct Tally {
        int wins = 0, draws = 0, points = 0;
        static Tally Read(std::string_view stored);   ///< "1-1-4"; what is missing or no number counts 0
    };
    static void SaveKontribusi(int gameId, int tipe, int timKita, int timLawan, int skorKita, int skorLawan);
    static std::optional<std::string> GetKontribusi(int gameId, int tipe, int timKita, int timLawan);   ///< as stored
};
