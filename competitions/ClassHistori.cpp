/*
 * Keeps the matches that a team has played in a competition as one delimited text per key.
 * HistoryKey decides which round or opponent gets a text of its own, and HistoryUnder splits that
 * text into entries for saving, reading and truncating. The cloud functions pass the text on
 * without parsing it.
 */
#include "competitions/ClassHistori.hpp"

#include <algorithm>

#include "core/Utiliti.hpp"

namespace {
// Texts up to the first length count as no history at all; pieces up to the second are skipped,
// such as the empty one behind a last delimiter.
constexpr size_t kLongestEmptyHistory = 9, kLongestHistoryScrap = 3;

/// A record that cannot be read keeps its text: its team may be loaded another day.
struct HistoryEntry {
    // Null if the record could not be read.
    ClassMatchPtr match;
    std::string stored;
};

std::vector<HistoryEntry> HistoryUnder(const std::string& key) {
    const std::string stored = store().getData(key, "");
    std::vector<HistoryEntry> entries;
    if (Utiliti::length(stored) <= kLongestEmptyHistory) return entries;
    for (const std::string& piece : Utiliti::split(stored, ClassHistori::DELIMITER_MATCH)) {
        if (Utiliti::length(piece) <= kLongestHistoryScrap) continue;
        const ClassMatchPtr match = ClassMatch::toObject(piece);
        // A readable record is kept as toString writes it now, so the next save also brings it
        // into that form.
        entries.push_back({match, match ? ClassMatch::toString(*match) : piece});
    }
    return entries;
}
}   // namespace

std::string ClassHistori::GetKey(int timKita, int timLawan) {
    return text(std::min(timKita, timLawan), "-", std::max(timKita, timLawan));
}

// Duels have a text per pair and side: team 7 against 3 ends in "3-7_7", team 3 against 7 in
// "3-7_3". The round enters the key only for the world cup, and other competitions ignore both.
std::string ClassHistori::HistoryKey(int gameId, int team, int opponent, int round) {
    switch (Utiliti::GetGameTipe(gameId)) {
    case GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA: return text(TABLE_HISTORY_MATCH, gameId, "_", round, "_", team);
    case GlobalClass::SOCCER_TIPE_CLASICO:
        return text(TABLE_HISTORY_MATCH, gameId, "_", GetKey(team, opponent), "_", team);
    default: return text(TABLE_HISTORY_MATCH, gameId, "_", team);
    }
}

void ClassHistori::SaveHistory(int gameId, int timKitaId, const ClassMatch& match, int putaran) {
    // The match must have its opponent set, even where the key leaves the opponent out.
    const std::string key = HistoryKey(gameId, timKitaId, match.lawan->id, putaran);
    std::string history;
    // Goes over the entries, not the matches, so that unreadable records survive the rewrite.
    for (const HistoryEntry& entry : HistoryUnder(key)) history += entry.stored + DELIMITER_MATCH;
    store().saveData(key, history + ClassMatch::toString(match));
}

std::vector<ClassMatchPtr> ClassHistori::ReadHistory(int gameId, int timKitaId, int timLawanId, int putaran) {
    std::vector<ClassMatchPtr> matches;
    for (const HistoryEntry& entry : HistoryUnder(HistoryKey(gameId, timKitaId, timLawanId, putaran)))
        if (entry.match) matches.push_back(entry.match);
    return matches;
}

std::map<int, ClassMatchPtr> ClassHistori::ReadHistoryAsMap(int gameId, int timKitaId, int timLawanId, int putaran) {
    std::map<int, ClassMatchPtr> byLevel;
    for (const ClassMatchPtr& match : ReadHistory(gameId, timKitaId, timLawanId, putaran))
        byLevel[match->level] = match;
    return byLevel;
}

void ClassHistori::ResetHistory(int gameId, int timKitaId, int timLawanId, int putaran) {
    store().saveData(HistoryKey(gameId, timKitaId, timLawanId, putaran), "");
}

void ClassHistori::TruncateTurnamenHistory(int gameId, int timKitaId, int putaran, int from, int to) {
    // No opponent is known here, so this fits only competitions whose key leaves it out.
    const std::string key = HistoryKey(gameId, timKitaId, -1, putaran);
    const auto entries = HistoryUnder(key);
    std::string kept;
    int place = 0;   // among those that can be read; the others stay or go with the one behind them
    for (const HistoryEntry& entry : entries) {
        // From 1 to 1 removes B from A, B, C. If the last entry is removed, the text ends in a
        // delimiter, and HistoryUnder skips the empty piece behind it.
        if (place < from || place > to) kept += entry.stored + (&entry == &entries.back() ? "" : DELIMITER_MATCH);
        if (entry.match) ++place;
    }
    store().saveData(key, kept);
}

std::string ClassHistori::SaveHistoryToRemote(int gameId, int timKitaId, int timLawanId, int putaran) {
    return store().getData(HistoryKey(gameId, timKitaId, timLawanId, putaran), "");
}

void ClassHistori::RestoreHistoryFromRemote(std::string_view data, int gameId, int timKitaId, int timLawanId,
                                            int putaran) {
    const std::string key = HistoryKey(gameId, timKitaId, timLawanId, putaran);
    // At equal length the local text stays, and an empty one from the cloud clears nothing.
    if (Utiliti::length(data) > Utiliti::length(store().getData(key, ""))) store().saveData(key, data);
}
