/*
 * Turns trophies into delimited text and back, and keeps one such text, the shelf, in the store
 * for each competition and team. SavePiala reads the shelf, appends the new trophy and reads it
 * again, so that listPialaAll matches what was stored. Despite its name SavePialaToRemote only
 * reads, and the methods that need the stored shelf fetch it there. The delimiters stand as plain
 * text among the data, so no field may contain one.
 */
#include "competitions/ClassPiala.hpp"

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/spelling.hpp"

std::vector<ClassPiala> ClassPiala::listPialaAll;

namespace {
constexpr size_t kTrophyFields = 4, kLongestNonDate = 3;

std::string ShelfKey(int gameId, int team) { return text(ClassPiala::TABLE_PIALA, gameId, "_", team); }
Utiliti::Texts ShelfEntries(std::string_view shelf) {
    return shelf.empty() ? Utiliti::Texts() : Utiliti::split(shelf, ClassPiala::DELIMITER_PIALA);
}
// A date of three characters or fewer counts as none, and TrophiesOn then leaves the trophy out.
bool HasDate(const ClassPiala& trophy) { return Utiliti::length(trophy.tanggal) > kLongestNonDate; }

std::vector<ClassPiala> TrophiesOn(std::string_view shelf) {
    std::vector<ClassPiala> trophies;
    for (const std::string& entry : ShelfEntries(shelf))
        if (auto trophy = ClassPiala::toObject(entry); trophy && HasDate(*trophy)) trophies.push_back(*trophy);
    return trophies;
}

// When the field is no number, the target keeps its default and the caller rejects the trophy.
template <class Number>
bool ReadStrictly(std::string_view field, Number& number) {
    const auto read = numberIn<Number>(field);
    if (read) number = *read;
    return read.has_value();
}
}   // namespace

// ---- one trophy -----------------------------------------------------------------------------------------------------

void ClassPiala::ParseMatchPutaran() {
    // Emptied first, or a second call would list each match twice.
    mapMatchPutaran = {};
    for (const ClassMatchPtr& match : listMatch) mapMatchPutaran[match->putaran].push_back(match);
}

std::string ClassPiala::toString(const ClassPiala& piala) {
    Utiliti::Texts matches;
    for (const ClassMatchPtr& match : piala.listMatch) matches.push_back(ClassMatch::toString(*match));
    return text(piala.jagoan, DELIMITER_KOMPONEN, piala.tanggal, DELIMITER_KOMPONEN, piala.waktu, DELIMITER_KOMPONEN,
                Utiliti::listToString(matches, DELIMITER_MATCH));
}

// A bad team or time rejects the whole trophy, while a match that cannot be read is merely left
// out.
std::optional<ClassPiala> ClassPiala::toObject(std::string_view data) {
    const auto fields = Utiliti::split(data, DELIMITER_KOMPONEN);
    ClassPiala trophy;
    if (fields.size() < kTrophyFields || !ReadStrictly(fields[0], trophy.jagoan) ||
        !ReadStrictly(fields[2], trophy.waktu))
        return std::nullopt;
    trophy.tanggal = fields[1];
    for (const std::string& piece : Utiliti::split(fields[3], DELIMITER_MATCH))
        if (const ClassMatchPtr match = ClassMatch::toObject(piece)) trophy.listMatch.push_back(match);
    // The rounds are not in the text, so they are grouped again from the matches.
    trophy.ParseMatchPutaran();
    return trophy;
}

// ---- the shelf ------------------------------------------------------------------------------------------------------

std::vector<ClassPiala> ClassPiala::ReadAll(int gameId, int jagoan) {
    return listPialaAll = TrophiesOn(SavePialaToRemote(gameId, jagoan));
}

// Damaged and undated entries count too, so this can exceed the size of what ReadAll returns.
int ClassPiala::ReadAll_Count(int gameId, int jagoan) {
    return int(ShelfEntries(SavePialaToRemote(gameId, jagoan)).size());
}

void ClassPiala::SavePiala(const ClassPiala& piala, int gameId, int kita) {
    std::string shelf;
    for (const std::string& entry : ShelfEntries(SavePialaToRemote(gameId, kita))) {
        // The others keep their texts: what cannot be read today, for a team that is not loaded, is not lost.
        const auto trophy = toObject(entry);
        // Dropped are empty pieces and trophies that can be read but have no date. Each kept entry
        // brings its delimiter, so the new trophy can follow directly.
        if (trophy ? HasDate(*trophy) : !entry.empty()) shelf += entry + DELIMITER_PIALA;
    }
    store().saveData(ShelfKey(gameId, kita), shelf + toString(piala));
    ReadAll(gameId, kita);
}

void ClassPiala::SaveAll(const std::vector<ClassPiala>& listPiala, int gameId, int /*kita*/) {
    std::string shelf;
    for (const ClassPiala& trophy : listPiala) shelf += toString(trophy) + DELIMITER_PIALA;
    store().saveData(ShelfKey(gameId, listPiala.empty() ? -1 : listPiala.back().jagoan), shelf);
}

void ClassPiala::ResetAll(int gameId, int jagoan) { store().saveData(ShelfKey(gameId, jagoan), ""); }

std::string ClassPiala::SavePialaToRemote(int gameId, int jagoan) {
    return store().getData(ShelfKey(gameId, jagoan), "");
}

// The text replaces the shelf whole, damaged entries included, once a single dated trophy can be
// read in it. listPialaAll changes only with the next ReadAll.
void ClassPiala::RestorePialaFromRemote(std::string_view data, int gameId, int jagoan) {
    if (!TrophiesOn(data).empty()) store().saveData(ShelfKey(gameId, jagoan), data);
}
