/*
 * Supplies the steps from which a cup's draw is put together: pools of known teams, picks from
 * them, a group of opponents, and the text in the store. FillPools takes the pools from the
 * current competition and has to run before PoolOf or AnyBut, which fall back on arrTeam. The
 * picking methods keep no record of what they gave out; the caller passes the taken teams in. Both
 * store methods use the current competition's id, so ClassRuntime must be set up.
 */
#include "competitions/CupDraw.hpp"

#include <algorithm>

#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"

namespace {
constexpr size_t kLongestNonDraw = 2;

/// A record may name teams that the package does not have: they are never drawn.
CupDraw::Teams OnlyKnownTeams(CupDraw::Teams teams) {
    std::erase_if(teams, [](int team) { return !ClassTeam::Registered(team); });
    return teams;
}
}   // namespace

// ---- groups ---------------------------------------------------------------------------------------------------------

int CupDraw::GetNumOfGroupsMemberKualifikasi(const std::vector<Teams>& list, int def) {
    const auto group = std::ranges::find_if(list, [](const Teams& teams) { return teams.size() > 1; });
    return group == list.end() ? def : int(group->size());
}

// Both lists come by value, so the shuffling leaves the caller's order alone. Fewer than `num`
// teams come back when the field is too small.
CupDraw::Teams CupDraw::GetKandidatKualifikasi(Teams arrTeamCalon, std::vector<Teams> arrGroupPredefined, int timKita,
                                               int num) {
    Teams taken;
    // The user's team, repeated teams and those beyond `num` are turned away here, so the passes
    // below may offer a team twice.
    const auto take = [&](int team) {
        if (team != timKita && int(taken.size()) < num && !Utiliti::isIn(team, taken)) taken.push_back(team);
    };
    const auto own =
        std::ranges::find_if(arrGroupPredefined, [&](const Teams& g) { return Utiliti::isIn(timKita, g); });
    Teams& field = own == arrGroupPredefined.end() ? arrTeamCalon : *own;
    chance.shuffle(field);
    // Without a group of its own, each candidate gets an even chance, 0 to 49 out of 0 to 99,
    // until the places are full.
    if (own == arrGroupPredefined.end())
        for (const int team : field)
            if (chance.whole(0, 99) <= 49) take(team);
    // Fills the places still open, in shuffled order.
    for (const int team : field) take(team);
    chance.shuffle(taken);
    return taken;
}

CupDraw::Teams CupDraw::DrawGroup(const Teams& candidates, const std::vector<Teams>& groups, int timKita,
                                  int usualSize) const {
    // Counted on the groups as the record lists them: a group of four asks for three opponents,
    // even if one of its teams is unknown and only two can be found.
    const int opponents = GetNumOfGroupsMemberKualifikasi(groups, usualSize) - 1;
    std::vector<Teams> playable;
    for (const Teams& group : groups)
        if (Teams known = OnlyKnownTeams(group); known.size() > 1) playable.push_back(std::move(known));
    return GetKandidatKualifikasi(PoolOf(candidates), playable, timKita, opponents);
}

// ---- pools ----------------------------------------------------------------------------------------------------------

void CupDraw::FillPools() {
    const BundleMatch& record = *ClassRuntime::instance->currentMatch;
    // Comes first, because PoolOf hands out arrTeam for a pool without known teams.
    arrTeam = OnlyKnownTeams(record.arrTeam);
    arrFinal = PoolOf(record.arrTeamFavorit2);
    arrSemiFinal = PoolOf(record.arrTeamFavorit4);
    arrQuarterFinal = PoolOf(record.arrTeamFavorit8);
}

CupDraw::Teams CupDraw::PoolOf(const Teams& listed) const {
    const Teams known = OnlyKnownTeams(listed);
    return known.empty() ? arrTeam : known;
}

int CupDraw::Pick(const Teams& pool) {
    // A pool of five gives index 0 to 3, a pool of one or two gives index 0, an empty one gives
    // -1.
    return pool.empty() ? -1 : pool[size_t(chance.whole(0, std::max(int(pool.size()) - 2, 0)))];
}

int CupDraw::LastFree(const Teams& pool, const Teams& taken, int otherwise) {
    const auto free = std::find_if(pool.rbegin(), pool.rend(), [&](int team) { return !Utiliti::isIn(team, taken); });
    return free == pool.rend() ? otherwise : *free;
}

int CupDraw::PickFree(const Teams& pool, const Teams& taken, const Teams& reserve) {
    const int picked = Pick(pool);
    // If the reserve has no free team either, the taken one is returned after all.
    return Utiliti::isIn(picked, taken) ? LastFree(reserve, taken, picked) : picked;
}

int CupDraw::AnyBut(int timKita, int drawn) const {
    return drawn == timKita ? LastFree(arrTeam, {timKita}, drawn) : drawn;
}

// Only the first unknown team is logged, and an empty list passes.
bool CupDraw::ValidateTeam(const Teams& arr) {
    const auto unknown = std::ranges::find_if(arr, [](int team) { return !ClassTeam::Registered(team); });
    if (unknown != arr.end()) MyLogger::LogAE(text("the draw names the unknown team ", *unknown));
    return unknown == arr.end();
}

// ---- in the store ---------------------------------------------------------------------------------------------------

std::string CupDraw::DrawKey(int gameId, int timKita) { return text(TURNAMEN_STRUKTUR, gameId, "_", timKita); }

void CupDraw::StoreDraw(int timKita, std::string_view structure) {
    store().saveData(DrawKey(ClassRuntime::instance->gameId, timKita), structure);
}

std::string CupDraw::StoredDraw(int timKita) {
    const std::string stored = store().getData(DrawKey(ClassRuntime::instance->gameId, timKita), "");
    // A stored text of one or two characters counts as no draw.
    return Utiliti::length(stored) > kLongestNonDraw ? stored : "";
}

int CupDraw::TeamIn(std::string_view field) { return Utiliti::parseInt(field, -1); }
