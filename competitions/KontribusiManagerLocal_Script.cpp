/*
 * Keeps the player's running tallies in the store, each as one short text of wins, draws and
 * points. SaveKontribusi gets the old text through GetKontribusi, has Tally::Read take it apart,
 * adds one match and overwrites it. Writer and reader must keep the same order of figures.
 */
#include "competitions/KontribusiManagerLocal_Script.hpp"

#include "competitions/MatchSchedule.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

static auto duelTallyExposed = Exposed<KontribusiManagerLocal_Script>("KontribusiManagerLocal_Script");

// Outside duels the opponent stays out of the key: game 7 and team 12 give "7-12" whoever was met.
static std::string TallyKey(int gameId, int kind, int ours, int theirs) {
    return text(gameId, "-", kind == GlobalClass::SOCCER_TIPE_CLASICO ? Utiliti::GetDuelKey(ours, theirs) : text(ours));
}

KontribusiManagerLocal_Script::Tally KontribusiManagerLocal_Script::Tally::Read(std::string_view stored) {
    if (stored.size() <= 1) return {};
    auto figures = Utiliti::splitToIntArr(stored, "-").value_or(Utiliti::Ints());
    // Pads a short text with zeros and drops figures beyond the third, so the three reads below
    // stay in range.
    figures.resize(3);
    return {figures[0], figures[1], figures[2]};
}

void KontribusiManagerLocal_Script::SaveKontribusi(int gameId, int tipe, int timKita, int timLawan, int skorKita,
                                                   int skorLawan) {
    const Tally before = Tally::Read(GetKontribusi(gameId, tipe, timKita, timLawan).value_or(""));
    store().saveData(TallyKey(gameId, tipe, timKita, timLawan),
                     text(before.wins + (skorKita > skorLawan), "-", before.draws + (skorKita == skorLawan), "-",
                          before.points + MatchSchedule::PointsFor(skorKita, skorLawan)));
    store().SetAllowedToUpdate();
}

std::optional<std::string> KontribusiManagerLocal_Script::GetKontribusi(int gameId, int tipe, int timKita,
                                                                        int timLawan) {
    std::string stored = store().getData(TallyKey(gameId, tipe, timKita, timLawan), "");
    // A pair without a tally must stay distinguishable from one whose figures are all 0.
    if (stored.empty()) return std::nullopt;
    return stored;
}
