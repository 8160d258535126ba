/*
 * Keeps the two sides of a match in step: for each side an id, the registry's team object and the
 * team's record, with the stadium and the names derived from them. SetProps takes both teams at
 * once, while SetPropsKita and SetPropsLawan change one through SetSide. Competition type, current
 * match, kandang and namaStadionKhusus are inputs to these calls, so they have to be set first.
 */
#include "content/ClassRuntime.hpp"

#include "competitions/ClassTurnamen.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "content/PemainNamaManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"

static auto runtimeExposed =
    Exposed<ClassRuntime>("ClassRuntime")
        .FIELD(gameId)
        .FIELD(teamKitaId)
        .FIELD(teamLawanId)
        .FIELD(level)
        .FIELD(namaStadion);

namespace {
Ref<BundleTeam> RecordOf(int id) {
    const auto& teams = BundleManager_Script::instance->mapTeam;
    const auto team = teams.find(id);
    return team == teams.end() ? nullptr : team->second;
}

/// The recorded names with those that the player has given: every holder of the team sees them.
void NamePlayersOf(ClassTeam& team) { team.arrPemain = PemainNamaManager_Script::ValidateCustomNamaPemain(team.id); }
}   // namespace

void ClassRuntime::SetCurrentMatch(BundleMatch& currentMatchVal) {
    currentMatch = currentMatchVal;
    SetGameId(currentMatchVal.id);
}

void ClassRuntime::SetGameId(int gameIdVal) {
    gameId = gameIdVal;
    tipe = std::max(0, Utiliti::GetGameTipe(gameId));
}

// ---- teams ----------------------------------------------------------------------------------------------------------

void ClassRuntime::SetPropsKita(int teamKitaVal) {
    SetSide({teamKitaId, teamKita, teamBundleKita}, teamKitaVal, kandang == 0);
}
void ClassRuntime::SetPropsLawan(int teamLawanVal) {
    SetSide({teamLawanId, teamLawan, teamBundleLawan}, teamLawanVal, kandang == 1);
}

// Shared by both sides. An id that is not registered returns before the first write, so the former
// team, record and stadium stay together.
void ClassRuntime::SetSide(Side side, int id, bool atHome) {
    const auto team = ClassTeam::Registered(id);
    if (!team) return;
    side.id = id;
    side.team = team;
    side.record = RecordOf(id);
    // The away side passes null: its stadium must not replace the home side's, though a special
    // one still applies.
    ChooseStadium(atHome ? side.record : nullptr);
    NamePlayersOf(*team);
}

// The special name comes last so that it wins. Empty or a single character, such as "-", leaves
// the home stadium.
void ClassRuntime::ChooseStadium(const Ref<BundleTeam>& home) {
    if (home) namaStadion = home->stadium;
    if (namaStadionKhusus.size() > 1) namaStadion = namaStadionKhusus;
}

void ClassRuntime::SetProps(int teamKitaVal, int teamLawanVal, int levelVal, int levelMaxVal, int putaranVal) {
    teamKitaId = teamKitaVal, teamLawanId = teamLawanVal;
    // A negative level means none: -1 of 5 becomes level 0 and levelMax 0, while 3 of 5 stays as
    // given.
    level = std::max(0, levelVal), levelMax = levelVal < 0 ? 0 : levelMaxVal;
    putaran = putaranVal;
    // Ids, level and round are already taken over here; teams, stadium and names keep their former
    // values.
    if (teamKitaId < 0 || teamLawanId < 0) return MyLogger::LogAE("Warning. Tim Belum diset");
    teamKita = ClassTeam::Registered(teamKitaId), teamLawan = ClassTeam::Registered(teamLawanId);
    if (!teamKita || !teamLawan) return;
    for (const auto& team : {teamKita, teamLawan}) NamePlayersOf(*team);   // a rebuilt registry has the recorded names
    teamBundleKita = RecordOf(teamKitaId), teamBundleLawan = RecordOf(teamLawanId);
    // Has to precede LevelName, which answers with namaStadion for types other than cup and
    // classico.
    ChooseStadium(kandang == 1 ? teamBundleLawan : teamBundleKita);
    namaPertandingan = currentMatch ? currentMatch->nama : "";
    namaLevel = LevelName();
    if (tipe == GameCatalogue::SOCCER_TIPE_TURNAMEN) levelMax = 5;
}

std::string ClassRuntime::LevelName() const {
    if (tipe == GameCatalogue::SOCCER_TIPE_TURNAMEN) return ClassTurnamen::GetLevelName(level);
    if (tipe == GameCatalogue::SOCCER_TIPE_CLASICO) return currentMatch ? currentMatch->Name() : "";
    return namaStadion;
}

void ClassRuntime::ResetTimKita() {
    teamKita = nullptr, teamBundleKita = nullptr, teamKitaId = -1;
    namaStadion.clear();
}
void ClassRuntime::ResetTimLawan() {
    teamLawan = nullptr, teamBundleLawan = nullptr, teamLawanId = -1;
    namaStadion.clear();
}

// Setting the same ids again fetches the team objects and names anew; a side whose id is not
// registered stays as it is.
void ClassRuntime::RefreshTeamContent() {
    SetPropsKita(teamKitaId);
    SetPropsLawan(teamLawanId);
}

// ---- texts ----------------------------------------------------------------------------------------------------------

std::string ClassRuntime::getSubTipe(int isClassico) {
    if (isClassico != 0 || classicoSpecialOnLigaOrTurnamen != 0) {
        // The prefix tells the classico's kind, the rest its choice: with the initial values, kind
        // 2 and league 1, the result is "2_1".
        switch (modePilihanClassico) {
        case MODE_CLASSICO_TURNAMEN:     return text("1_", modePilihanTurnamen);
        case MODE_CLASSICO_LIGA:         return text("2_", modePilihanLiga);
        case MODE_CLASSICO_PERSAHABATAN: return "3";
        default:                         return "";
        }
    }
    if (instance->tipe == TIPE_TURNAMEN) return text(modePilihanTurnamen);
    return instance->tipe == TIPE_LIGA ? text(modePilihanLiga) : "";
}

std::string ClassRuntime::getMatchTitle() {
    const bool known = gameSubId >= 0 && size_t(gameSubId) < GameCatalogue::GAME_SUB_ID_LABEL_ARR.size();
    return known ? GameCatalogue::GetGameSubIdName(gameSubId) : "";
}

std::string ClassRuntime::GetInfo() const {
    // A dash stands for a side without a team, so this can be logged before the teams are set.
    const auto name = [](const ClassTeamPtr& team) { return team ? team->getNamaTim() : "-"; };
    return text("[gameId][", gameId, "][tipe][", tipe, "]::[", name(teamKita), " vs ", name(teamLawan), "]");
}
