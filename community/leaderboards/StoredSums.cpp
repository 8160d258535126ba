// Lists of sums and contributions, each as one text in the store.
#include <algorithm>

#include "community/leaderboards/ClassClassico.hpp"
#include "community/leaderboards/ClassKontribusi.hpp"
#include "community/leaderboards/ClassLigaKlasemen.hpp"
#include "content/ClassMatch.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"

// Keeps the order of the list, so a list comes back from the store in the order in which it was
// saved.
template <class Record>
static Utiliti::Texts RecordTexts(const std::vector<Record>& list) {
    Utiliti::Texts rows;
    for (const Record& record : list) rows.push_back(Record::toString(record));
    return rows;
}

/// One record that cannot be read does not cost the others.
template <class Record>
static std::vector<Record> ReadableRecords(std::string_view stored, std::string_view divider) {
    // Pieces of up to five characters are passed over without a log line; a longer one that
    // toObject refuses is logged and skipped.
    constexpr size_t kLongestScrap = 5;
    std::vector<Record> list;
    for (const std::string& row : Utiliti::split(stored, divider)) {
        if (row.size() <= kLongestScrap) continue;
        if (auto record = Record::toObject(row)) list.push_back(std::move(*record));
        else logLine("A stored row of sums cannot be read and was skipped: ", row);
    }
    return list;
}

// The Keeper class supplies the table name, the separator and the changed flag, so one body serves
// cups of pairs and leagues alike.
template <class Keeper, class Record>
static void SaveSums(const std::vector<Record>& list) {
    const auto rows = RecordTexts(list);
    // A single row is stored as its bare text, any other number of rows goes through
    // vectorToString. ReadSums splits both forms in the same way.
    store().saveData(
        Keeper::TABLE, rows.size() == 1 ? rows[0] : Utiliti::vectorToString(rows, Keeper::SEPARATOR_KLASEMEN_ITEM));
    Keeper::isDatabaseChanged = true;
}

/// False when nothing is stored: the list stays as it is.
template <class Keeper, class Record>
static bool ReadSums(std::vector<Record>& list) {
    const std::string stored = store().getData(Keeper::TABLE, "");
    // Stored text replaces the list as a whole. If none of its rows can be read, the list ends up
    // empty and the result is still true.
    if (!stored.empty()) list = ReadableRecords<Record>(stored, Keeper::SEPARATOR_KLASEMEN_ITEM);
    return !stored.empty();
}

// The stable sort puts the lowest urutan first and leaves equal ones in stored order: 2, 1, 2
// becomes 1, then the first 2, then the second.
template <class Keeper>
static void ReadPairSums() {
    if (ReadSums<Keeper>(Keeper::listScoreAgregat))
        std::ranges::stable_sort(Keeper::listScoreAgregat, {}, &ScoreAgregat::urutan);
}

std::vector<ClassClassico> ClassClassico::listKlasemen;
std::vector<ClassFavorit> ClassFavorit::listKlasemen;

// Both teams of the match must be set, since their ids are read without a test.
static std::string PairKeyOf(const ClassMatch& match) {
    return PairKeyed::getScoreKey(match.kita->id, match.lawan->id);
}

void ClassClassico::SaveToDB(const std::vector<ScoreClassicoAgregat>& list) { SaveSums<ClassClassico>(list); }
void ClassClassico::ReadFromDB() { ReadPairSums<ClassClassico>(); }
std::string ClassClassico::GetCurrentClassicoKey(const ClassMatch& match) { return PairKeyOf(match); }

void ClassFavorit::SaveToDB(const std::vector<ScoreFavoritAgregat>& list) { SaveSums<ClassFavorit>(list); }
void ClassFavorit::ReadFromDB() { ReadPairSums<ClassFavorit>(); }
std::string ClassFavorit::GetCurrentFavoritKey(const ClassMatch& match) { return PairKeyOf(match); }

std::string ClassFavorit::GetCurrentLevelDescription() {
    // Both teams are dereferenced in the next line, so a missing one has to stop here.
    check(teamKita && teamLawan, "the favourite match has no teams");
    const std::string teams = text(ClassTeam::getTeamName(teamKita->id), " vs ", ClassTeam::getTeamName(teamLawan->id));
    return text(Utiliti::ToTitleCase(Utiliti::ToLowerCase("El Favorit !!")), Utiliti::ToUpperCase(teams), " !!");
}

void ClassLigaKlasemen::SaveToDB(const std::vector<ScoreLigaAgregat>& list) { SaveSums<ClassLigaKlasemen>(list); }

void ClassLigaKlasemen::ReadFromDB() {
    if (!ReadSums<ClassLigaKlasemen>(listScoreLigaAgregatData)) return;
    // The map repeats the list by team. It is emptied first so that teams no longer in the list
    // disappear; should a team occur twice, its later row wins. With nothing stored, list and map
    // both stay as they were.
    listScoreLigaAgregatDataMap.clear();
    for (const ScoreLigaAgregat& sums : listScoreLigaAgregatData) listScoreLigaAgregatDataMap[sums.tim] = sums;
}

void ClassLigaKlasemen::Klik_Liga_Klasemen_Info() {
    logLine("Klik_Liga_Klasemen_Info ", tim ? tim->text() : "", " ", timId);
}

// ---- contributions --------------------------------------------------------------------------------------------------

ClassKontribusi::List ClassKontribusi::listKontribusiAll;

// The underscore keeps the numbers apart: kind 1 with team 23 gives "1_23", kind 12 with team 3
// gives "12_3".
static std::string ContributionsKey(int kind, int team) {
    return text(ClassKontribusi::TABLE_KONTRIBUSI, kind, "_", team);
}

// toString and toObject both work from this one list, so a change to it alters what is written and
// what is expected on reading at once.
RowFields ClassKontribusi::Fields() {
    return {{"kita", &kita},         {"lawan", &lawan},           {"kontribusi", &kontribusi},  {"status", &status},
            {"skorKita", &skorKita}, {"skorLawan", &skorLawan},   {"tanggal", &tanggal},        {"waktu", &waktu},
            {"tipe", &tipe},         {"goalerKita", &goalerKita}, {"goalerLawan", &goalerLawan}};
}

// Takes a copy because Fields() hands out pointers to members that may be changed, which a const
// entry would not allow.
std::string ClassKontribusi::toString(ClassKontribusi entry) {
    return JoinFields(entry.Fields(), DELIMITER_KOMPONEN, DELIMITER_KONTRIBUSI);
}

std::optional<ClassKontribusi> ClassKontribusi::toObject(std::string_view line) {
    ClassKontribusi entry;
    if (!SplitFields(entry.Fields(), line, DELIMITER_KOMPONEN)) return {};
    return entry;
}

// Gives nothing when the stored text is shorter than three characters, and listKontribusiAll then
// keeps its old content. Otherwise the shared list is replaced and the caller gets a copy of it.
std::optional<ClassKontribusi::List> ClassKontribusi::RetrieveAll(int tipe, int jagoan) {
    constexpr size_t kShortestList = 3;
    const std::string stored = store().getData(ContributionsKey(tipe, jagoan), "");
    if (stored.size() < kShortestList) return {};
    return listKontribusiAll = ReadableRecords<ClassKontribusi>(stored, DELIMITER_KONTRIBUSI);
}

void ClassKontribusi::SaveKontribusi(const ClassKontribusi& entry) {
    // The earlier entries are read back and written again in front of the new one. With none
    // stored, the new entry stands alone; rows that cannot be read are not written back.
    const List earlier = RetrieveAll(entry.tipe, entry.kita).value_or(List());
    store().saveData(ContributionsKey(entry.tipe, entry.kita),
                     Utiliti::vectorToString(RecordTexts(earlier), DELIMITER_KONTRIBUSI) + toString(entry));
}

void ClassKontribusi::updateKontribusiAll(const List& list) {
    // The last entry chooses the key for the whole list, so all entries must share its tipe and
    // kita.
    store().saveData(list.empty() ? ContributionsKey(-1, -1) : ContributionsKey(list.back().tipe, list.back().kita),
                     Utiliti::vectorToString(RecordTexts(list), DELIMITER_KONTRIBUSI));
}

void ClassKontribusi::ResetAll(int jagoan) { store().saveData(text(TABLE_KONTRIBUSI, jagoan), ""); }
