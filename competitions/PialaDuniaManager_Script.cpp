#include "competitions/PialaDuniaManager_Script.hpp"

#include <algorithm>

#include "competitions/ClassHistori.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"

static auto worldCupExposed = Exposed<PialaDuniaManager_Script>("PialaDuniaManager_Script");

std::string PialaDuniaManager_Script::GetNamaPutaran(int putaran) {
    constexpr const char* names[] = {
        "Qualification Round 1", "Qualification Round 2", "Best 32 Group Stage", "Final World Cup"};
    return names[std::clamp(putaran, PUTARAN_1, PUTARAN_16)];
}

/// The rounds on the way to the world cup and in it.
static std::string RoundName(int round) {
    constexpr const char* names[] = {"Qualification Round 1", "Qualification Round 2", "Round of 32", "Round of 16"};
    return round >= 0 && round < 4 ? names[round] : "Final";
}

std::string PialaDuniaManager_Script::GetInfoCapaian(int gameId) {
    auto& store = *GlobalClass::instance;
    const int team = store.getTimJagoan(gameId, -1);
    const auto known = ClassTeam::arrTeam.find(team);
    const std::string name = known == ClassTeam::arrTeam.end() ? text("Team ID ", team) : known->second->getNamaTim();
    return text(name, " | ", RoundName(store.getDataInt(text("ACTIVE_PUTARAN_", gameId, "_", team), 0)), " | Match ",
                ClassHistori::GetActiveLevel(gameId, team) + 1);
}
