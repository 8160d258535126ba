/*
 * Draws, stores and reports on one tournament per mode, with everything in static fields, so
 * memory holds one at a time. GenerateStrukturTurnamen picks three knock-out opponents and a group
 * and writes them to the store; ReadStrukturTurnamen brings them back into the same fields. The
 * level comes from ClassHistori, and the present opponent follows from it. GetCurrentTimLawan uses
 * the fields as they are, so a draw must have been generated or read before it is called.
 */
#include "competitions/ClassTurnamen.hpp"

#include <algorithm>

#include "competitions/ClassHistori.hpp"
#include "config/Bahasa.hpp"
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"

// The three group levels share the default name, as does a level outside the known range.
std::string ClassTurnamen::GetLevelName(int level) {
    switch (level) {
    case LEVEL_FINAL:          return Bahasa::Translate("BABAK_FINAL");
    case LEVEL_SEMI_FINAL:     return Bahasa::Translate("BABAK_SEMI_FINAL");
    case LEVEL_PEREMPAT_FINAL: return Bahasa::Translate("BABAK_PEREMPAT_FINAL");
    default:                   return Bahasa::Translate("BABAK_PENYISIHAN_GRUP");
    }
}

// ---- the first tournament's draw ------------------------------------------------------------------------------------

namespace {
constexpr size_t kGroupOpponents = 3;

std::string TournamentKey(const char* prefix) { return text(prefix, ClassRuntime::modePilihanTurnamen); }

/// One of the favourites by chance, but never the last; should he be taken, the last one who is free.
int DrawFavourite(std::vector<int>& taken) {
    const auto& favourites = ClassTeam::teamListFavorit;
    // With five favourites the index runs from 0 to 3. The list must not be empty, since at()
    // throws then.
    int drawn = favourites.at(chance.whole(0, std::max(int(favourites.size()) - 2, 0)));
    // The loop goes on after a hit, so the last free favourite wins. When none is free, the first
    // pick stays although it is taken.
    if (Utiliti::isIn(drawn, taken))
        for (const int team : favourites)
            if (!Utiliti::isIn(team, taken)) drawn = team;
    // The next draw sees this team as taken, which keeps the opponents apart while free favourites
    // remain.
    taken.push_back(drawn);
    return drawn;
}

// All active teams that are not taken, often more than three; SaveStrukturTurnamen cuts the list
// when it writes.
std::vector<int> GroupWithout(const std::vector<int>& taken) {
    std::vector<int> group = ClassTeam::teamListActive;
    std::erase_if(group, [&](int team) { return Utiliti::isIn(team, taken); });
    // When fewer than three are left, active teams that were taken fill the group in list order.
    for (const int team : ClassTeam::teamListActive)
        if (group.size() < kGroupOpponents && !Utiliti::isIn(team, group)) group.push_back(team);
    return group;
}
}   // namespace

void ClassTurnamen::initHashtable() {
    // A filled arrFinal stands for all four lists, so a later call does not set a drawn group back
    // to zeros.
    if (!arrFinal.empty()) return;
    arrFinal = {3, 2, 5, 4, 19};
    arrSemiFinal = {10, 14, 7, 0, 18, 21, 22, 15};
    arrQuarterFinal = {17, 1, 6, 12, 8, 11, 9, 16, 13};
    turnamenPenyisihanTimArr.assign(kGroupOpponents, 0);
}

void ClassTurnamen::GenerateStrukturTurnamen(int timKita) {
    SaveTurnamenTimKita(timKita);
    // The user's team counts as taken from the start, so that a free favourite is preferred to it.
    std::vector<int> taken{timKita};
    for (int* opponent : {&turnamenFinalTim, &turnamenSemiFinalTim, &turnamenQuarterFinalTim})
        *opponent = DrawFavourite(taken);
    turnamenPenyisihanTimArr = GroupWithout(taken);
    SaveStrukturTurnamen();
    SaveState();
}

void ClassTurnamen::SaveTurnamenTimKita(int timVal) {
    store().saveDataInt(TournamentKey(TURNAMEN_TEAM_KITA), turnamenTimKita = timVal);
}

int ClassTurnamen::ReadTurnamenTimKita() {
    const auto stored = Utiliti::wholeNumber(store().getData(TournamentKey(TURNAMEN_TEAM_KITA), ""));
    return stored ? turnamenTimKita = *stored : 0;
}

void ClassTurnamen::SaveStrukturTurnamen() {
    std::vector<int> group = turnamenPenyisihanTimArr;
    // The text must hold exactly three group teams, or reading would refuse it: extra ones are cut
    // off, missing ones become 0.
    group.resize(kGroupOpponents);
    // Opponents 5, 2 and 9 with the group 1, 4, 7 become "5xCDx2xCDx9xCDx1xCTx4xCTx7".
    const Utiliti::Ints knockOut{turnamenFinalTim, turnamenSemiFinalTim, turnamenQuarterFinalTim};
    store().saveData(TournamentKey(TURNAMEN_STRUKTUR),
                     text(Utiliti::listToString(knockOut, DELIMITER_STRUKTUR), DELIMITER_STRUKTUR,
                          Utiliti::listToString(group, DELIMITER_TIM)));
}

void ClassTurnamen::ReadStrukturTurnamen() {
    ClassTeam::init();
    ReadTurnamenTimKita();
    const std::string stored = store().getData(TournamentKey(TURNAMEN_STRUKTUR), "");
    // Both delimiters are made the same first, so that one split gives all six numbers: final,
    // semi-final, quarter-final, then the group.
    const auto teams = Utiliti::arrayOfStringToArrayOfInt(
        Utiliti::split(Utiliti::replace(stored, DELIMITER_TIM, DELIMITER_STRUKTUR), DELIMITER_STRUKTUR));
    // The fields keep what they had before.
    if (teams.size() != 3 + kGroupOpponents) return;   // none, or damaged
    turnamenFinalTim = teams[0], turnamenSemiFinalTim = teams[1], turnamenQuarterFinalTim = teams[2];
    turnamenPenyisihanTimArr.assign(teams.end() - kGroupOpponents, teams.end());
}

void ClassTurnamen::ResetStrukturTurnamen() {
    turnamenFinalTim = turnamenSemiFinalTim = turnamenQuarterFinalTim = 0;
    turnamenPenyisihanTimArr.clear();
    store().saveData(TournamentKey(TURNAMEN_STRUKTUR), "");
}

// ---- where it stands ------------------------------------------------------------------------------------------------

void ClassTurnamen::SaveState() {
    // Level 3 in the initial state is written as "3xSDSx0".
    store().saveData(TournamentKey(TURNAMEN_STATE), text(CURRENT_LEVEL, TURNAMEN_STATE_DELIMITER, CURRENT_STATE));
}

void ClassTurnamen::ResetTurnamen() {
    // Must come before SaveState, which writes these two fields.
    CURRENT_LEVEL = 0, CURRENT_STATE = STATE_INIT;
    SaveState();
    ResetStrukturTurnamen();
}

void ClassTurnamen::GetCurrentState() {
    CURRENT_LEVEL = ClassHistori::GetActiveLevel(ClassRuntime::instance->gameId, ClassRuntime::instance->teamKitaId);
}

ClassTeamPtr ClassTurnamen::GetCurrentTimKita() { return ClassTeam::Registered(ReadTurnamenTimKita()); }

ClassTeamPtr ClassTurnamen::GetCurrentTimLawan() {
    GetCurrentState();
    switch (CURRENT_LEVEL) {
    case LEVEL_FINAL:          return ClassTeam::Registered(turnamenFinalTim);
    case LEVEL_SEMI_FINAL:     return ClassTeam::Registered(turnamenSemiFinalTim);
    case LEVEL_PEREMPAT_FINAL: return ClassTeam::Registered(turnamenQuarterFinalTim);
    }
    // The cast turns a negative level into a huge number, so it gives no opponent, just as an
    // empty group does.
    const bool drawn = size_t(CURRENT_LEVEL) < turnamenPenyisihanTimArr.size();
    return drawn ? ClassTeam::Registered(turnamenPenyisihanTimArr[CURRENT_LEVEL]) : nullptr;
}

std::string ClassTurnamen::GetCurrentLevelName() {
    GetCurrentState();
    return GetLevelName(CURRENT_LEVEL);
}

std::string ClassTurnamen::GetCurrentLevelNamePlus() {
    ReadStrukturTurnamen();
    // Taken before the text is put together, because this call also refreshes CURRENT_LEVEL, which
    // the next line shows counted from one.
    const std::string name = GetCurrentLevelName();
    return Utiliti::ToTitleCase(Utiliti::ToLowerCase(text("LEVEL ", CURRENT_LEVEL + 1, "  (", name, ") : ")));
}

std::string ClassTurnamen::GetCurrentLevelVersus() {
    // The opponent is looked up in the fields of the draw, so they are loaded first.
    ReadStrukturTurnamen();
    const auto name = [](const ClassTeamPtr& team) { return team ? team->getNamaTim() : ""; };
    return Utiliti::ToUpperCase(text(name(GetCurrentTimKita()), " vs ", name(GetCurrentTimLawan()), " !!"));
}

std::string ClassTurnamen::GetCurrentLevelDescription() { return GetCurrentLevelNamePlus() + GetCurrentLevelVersus(); }

std::string ClassTurnamen::getStadion(int timKita, int timLawan, int level) {
    // Levels 1, 2 and 4 are played at the opponent's; -1 counts as a home match.
    const bool atHome = Utiliti::isIn(level, {-1, LEVEL_PENYISIHAN_1, LEVEL_PEREMPAT_FINAL, LEVEL_FINAL});
    return ClassTeam::StadiumOf(atHome ? timKita : timLawan);
}
