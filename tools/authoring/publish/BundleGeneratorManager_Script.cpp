/*
 * Turns the catalogue into the game's content, as files in the shipped folder and as changes for
 * the backend. Each writer's name leads to SavePackages, SaveMatches or SaveTeams, which read a
 * book from the Catalogue, write a file per record and add the same records to changes.
 * UpdateContent runs the listed writers and sends the collected changes in one update, while Save
 * does so for a single writer. With isEnableUpdateToServer off, the files are still written but
 * the changes are not sent. Apart from this, onUpdate starts the cache generators on request, and
 * InitEarlyData writes the first favourite duels.
 */
#include "tools/authoring/publish/BundleGeneratorManager_Script.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

using authoring::Catalogue, authoring::Record, authoring::RecordBook;

// The isGenerateCache flags are requests that onUpdate clears as it serves them.
// isEnableUpdateToServer is a lasting switch, which UpdateContent and Save read.
static auto toolExposed =
    Exposed<BundleGeneratorManager_Script>("BundleGeneratorManager_Script")
        .FIELD(isEnableUpdateToServer)
        .FIELD(isGenerateCache_KontribusiTerbaik)
        .FIELD(isGenerateCache_Klasemen)
        .FIELD(isGenerateCache_Top)
        .FIELD(isGenerateCache_Settingan)
        .HANDLER(InitEarlyData);

namespace {
// Each type that a record can hold must be convertible to Value; a new one without a conversion
// would not compile here.
Value ToValue(const Record& record) {
    Value::Map members;
    for (const auto& [key, value] : record.entries())
        members[key] = std::visit([](const auto& held) { return Value(held); }, value);
    return members;
}

/// What a league's table on the server is begun with.
std::string StandingsCommand(const std::string& id, const Record& league) {
    return text("\n\nLiga ", league.text("nama"), "\nkunci:\"soccer_init_klasemen\", game_id: \"", id,
                "\",tipe:\"0\", team_arr:\"", league.text("tim"), "\"");
}
}   // namespace

Routine BundleGeneratorManager_Script::UpdateContent() {
    done = false;
    co_await GameSeconds(2);
    co_await Until([] { return GlobalClass::ready; });
    co_await Until([] { return FirebaseManagement::instance->firebaseReady; });
    logLine("UpdateContent Start");
    // Save leaves its changes behind when updating is switched off. Without this they would go out
    // with the next full run.
    changes.clear();
    SaveBundle_Paket();
    SaveBundle_Match();
    SaveBundle_Team();
    if (isEnableUpdateToServer) {
        // Records and versions together: no game may see a version whose record has not come yet.
        const auto answer = co_await backend.update(std::move(changes));
        // Comes before done is set, so a refused update is not reported as finished.
        check(answer.ok(), "the backend has not taken the content: ", answer.problem);
    }
    logLine("UpdateContent End");
    done = true;
}

// Runs the writers in Catalogue::kPackageWriters. Others the Catalogue knows, such as
// SaveBundle_Paket_Lite, are reached through Save by name.
void BundleGeneratorManager_Script::SaveBundle_Paket() {
    for (auto writer : Catalogue::kPackageWriters) SavePackages(writer);
}
void BundleGeneratorManager_Script::SaveBundle_Match() {
    for (auto writer : Catalogue::kCompetitionWriters) SaveMatches(writer);
}
void BundleGeneratorManager_Script::SaveBundle_Team() {
    for (auto writer : Catalogue::kTeamWriters) SaveTeams(writer);
}

// Chooses by the name's beginning, and whatever is neither package nor match is taken for a team
// writer. Unlike UpdateContent it does not wait for the backend's answer.
void BundleGeneratorManager_Script::Save(std::string_view writer) {
    if (writer.starts_with("SaveBundle_Paket_")) SavePackages(writer);
    else if (writer.starts_with("SaveBundle_Match_")) SaveMatches(writer);
    else SaveTeams(writer);
    // The exchange leaves an empty map, so the next call does not send these changes again.
    if (isEnableUpdateToServer) backend.update(std::exchange(changes, {}));
}

void BundleGeneratorManager_Script::SavePackages(std::string_view writer) {
    // The Catalogue is built anew for each writer: edited tables are picked up, and its checks run
    // before any file is written.
    const RecordBook packages = Catalogue(assets).Packages(writer);
    SaveMetaDataPaket(packages);
    // A package goes to the server as its bare match text, without the version that SaveToServer
    // gives matches and teams.
    const Path table(FirebaseManagement::instance->TABLE_SOCCER_BUNDLE_PAKET);
    for (const auto& [key, record] : packages)
        changes[*Path::fromText(text(table.text(), "/", key))] = record.text("match");   // "401/ID" is two levels
}

void BundleGeneratorManager_Script::SaveMatches(std::string_view writer) {
    const RecordBook matches = Catalogue(assets).Competitions(writer);
    SaveMetaDataMatch(matches);
    SaveToServer(FirebaseManagement::instance->TABLE_SOCCER_BUNDLE_MATCH, "match", matches);
}

void BundleGeneratorManager_Script::SaveTeams(std::string_view writer) {
    const RecordBook teams = Catalogue(assets).Teams(writer);
    SaveMetaDataTim(teams);
    // Stands before SaveToServer, so a faulty roster is met before its teams join changes. Their
    // files have been written by then.
    authoring::CheckRosters(teams, writer);
    SaveToServer(FirebaseManagement::instance->TABLE_SOCCER_BUNDLE_TEAM, "team", teams);
}

void BundleGeneratorManager_Script::SaveMetaDataPaket(const RecordBook& mapPaketAll) const {
    for (const auto& [key, package] : mapPaketAll) SimpanKeFile(package, "bundle_paket_" + key);
}

void BundleGeneratorManager_Script::SaveMetaDataMatch(const RecordBook& mapTeamAll) const {
    for (const auto& [id, match] : mapTeamAll) {
        SimpanKeFile(match, "bundle_match_" + id);
        // Leagues alone need a table to begin with, so the command for it is logged for them and
        // not for cups or other kinds.
        if (Utiliti::GetGameTipe(id) == GameCatalogue::SOCCER_TIPE_LIGA) logLine(StandingsCommand(id, match));
    }
}

void BundleGeneratorManager_Script::SaveMetaDataTim(const RecordBook& mapTeamAll) const {
    for (const auto& [id, team] : mapTeamAll) SimpanKeFile(team, "bundle_team_" + id);
}

void BundleGeneratorManager_Script::SaveToServer(const std::string& table, const std::string& kind,
                                                 const RecordBook& book) {
    // The versions lie in a table of their own, by kind and id, so the version of team 121 is at
    // metadata/team/121.
    const Path versions(FirebaseManagement::instance->TABLE_SOCCER_BUNDLE_METADATA, kind);
    for (const auto& [id, record] : book) {
        changes[Path(table, id)] = ToValue(record);
        // A record without "v" counts as version 1. As it enters the same map as its record, both
        // leave in the same update.
        changes[versions / id] = Value::Map{{"v", record.number("v", 1)}};
    }
}

// A '/' in the name would mean a subfolder, so the package "401/ID" is written to
// "bundle_paket_401_ID".
void BundleGeneratorManager_Script::SimpanKeFile(const Record& map, std::string namaFile) const {
    authoring::WriteFile(shipped + "/" + Utiliti::replace(namaFile, "/", "_"), map.fileText());
}

void BundleGeneratorManager_Script::SimpanKeFile(const std::vector<std::string>& listData, std::string namaFile) const {
    namaFile = Utiliti::replace(namaFile, "/", "_");
    logLine("SimpanKeFile ", namaFile);
    authoring::WriteFile(shipped + "/" + namaFile, Utiliti::vectorToString(listData, "\n"));
}

// Each flag is cleared in the same step in which it is read, so one request starts one run and not
// one in every frame.
void BundleGeneratorManager_Script::onUpdate() {
    if (std::exchange(isGenerateCache_KontribusiTerbaik, false))
        snapshots.push_back(start(GenerateCache_KontribusiTerbaik()));
    // This one request starts two generators, the second for the Clasico tables.
    if (std::exchange(isGenerateCache_Klasemen, false)) {
        snapshots.push_back(start(GenerateCache_Klasemen()));
        snapshots.push_back(start(GenerateCache_Klasemen_Clasico()));
    }
    if (std::exchange(isGenerateCache_Top, false)) snapshots.push_back(start(GenerateCache_Top()));
    if (std::exchange(isGenerateCache_Settingan, false)) start(GenerateCache_Settingan());
}

// ---- favourite duels ------------------------------------------------------------------------------------------------

void BundleGeneratorManager_Script::InitEarlyData() {
    constexpr int kRows[][3] = {
        // rank, first team, second team
        {1, 121, 122},  {2, 133, 132}, {3, 131, 143}, {8, 140, 119}, {6, 141, 153},
        {11, 120, 145}, {7, 100, 101}, {8, 121, 133}, {9, 121, 132}, {10, 140, 134},
    };
    const Path board(FirebaseManagement::instance->TABLE_SOCCER_DUEL_FAVORIT, 1311, "yearly", 2020);
    std::map<Path, Value> rows;
    // The duel's key is both the last step of the path and the row's "duel_key", so two rows with
    // the same key would leave just the later one.
    for (const auto& [rank, first, second] : kRows)
        rows[board / Utiliti::GetDuelKey(first, second)] = GenerateItemMap(1311, first, second, rank);
    // Sent directly and not through changes, so isEnableUpdateToServer has no say here.
    backend.update(std::move(rows));
}

// Numbers are stored as text too, and the counters start at "0". The row {1, 121, 122} becomes
// tim_kita "121", tim_lawan "122" and urutan "1".
Value BundleGeneratorManager_Script::GenerateItemMap(int gameId, int timPertama, int timKedua, int peringkat) {
    return Value::Map{
        {"duel_key", Utiliti::GetDuelKey(timPertama, timKedua)},
        {"game_id", text(gameId)},
        {"jumlah", "0"},
        {"last_update", "0"},
        {"last_update_str", "0"},
        {"score_kita", "0"},
        {"score_lawan", "0"},
        {"tim_kita", text(timPertama)},
        {"tim_lawan", text(timKedua)},
        {"tipe", text(Utiliti::GetGameTipe(gameId))},
        {"urutan", text(peringkat)}};
}
