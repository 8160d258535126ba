/*
 * Keeps the results of campaigns in numbered slots of the store, one line of text for each.
 * SaveGameHistory finds a slot through CariLokasi, collects the scores of the rounds reached and
 * has ToString join them with the outcome and the time. getGameHistory goes the other way and lets
 * extract split the line again, so those two must agree on the order of the pieces.
 */
#include "commentary/GameHistory.hpp"

#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"

namespace {
constexpr size_t kShortestEntry = 4, kShortestMatch = 10;   // characters
constexpr int kNoEntry = -1, kNoSlot = -1;

/// What stands before the line of each match in the summary.
constexpr const char* kRoundHeadings[] = {
    "BABAK PENYISIHAN GROUP\n", "", "", "\nBABAK PEREMPAT FINAL \n", "\nBABAK SEMI FINAL \n", "\nBABAK FINAL \n",
};

/// The first of so many slots whose campaign has one of these results, the earlier result first.
int FirstSlotWith(std::initializer_list<int> results, int slots) {
    // The results form the outer loop, so rank beats position: with a lost campaign in slot 0 and
    // an open one in slot 1, CariLokasi gets slot 1.
    for (const int result : results)
        for (int slot = 0; slot < slots; ++slot) {
            const auto entry = GameHistory::getGameHistory(slot);
            // Text that cannot be read counts as no entry, so its slot may be written over.
            if ((entry ? entry->status : kNoEntry) == result) return slot;
        }
    return kNoSlot;
}

int Chosen(int slot) {
    MyLogger::Log(text("Lokasi Simpan ", slot));
    return slot;
}
}   // namespace

int GameHistory::parseInt(std::string_view number, int def) { return Utiliti::parseInt(number, def); }

void GameHistory::SaveGameHistory(bool doneResult, bool menang) {
    const int reached = store().getCurrentLevel(), slot = CariLokasi();
    MyLogger::Log(text("SaveGameHistory level ", reached, " slot ", slot, " done ", doneResult, " won ", menang));
    // At level 0 the loop below would collect one score only, so a finished campaign keeps the
    // scores already stored in its slot.
    if (const auto open = getGameHistory(slot); open && reached == 0 && doneResult)
        return saveGameHistoryToDatabase(open->arrGameScore, slot, true, menang);

    Scores played;
    for (int level = 0; level <= std::min(reached, GlobalClass::BABAK_FINAL); ++level)
        played.push_back(GameScore::getGameScore(level));
    saveGameHistoryToDatabase(played, slot, doneResult, menang);
}

int GameHistory::CariLokasi() {
    if (const int slot = FirstSlotWith({kOpen, kNoEntry, kLost}, GAME_HISTORY_3); slot != kNoSlot) return Chosen(slot);
    // Slot 2 has to move before slot 1 does, or its campaign would be overwritten before it was
    // copied.
    ReplaceTo(*getGameHistory(GAME_HISTORY_2), GAME_HISTORY_3);
    ReplaceTo(*getGameHistory(GAME_HISTORY_1), GAME_HISTORY_2);
    return Chosen(GAME_HISTORY_1);
}

// Gives kNoSlot, which is -1, when none of the 100 slots is open or empty.
int GameHistory::CariLokasiSimpler() { return Chosen(FirstSlotWith({kOpen, kNoEntry}, 100)); }

std::optional<GameHistory> GameHistory::getGameHistory(int counter) {
    const std::string stored = store().getData(text(GAME_HISTORY, counter), "");
    return stored.size() < kShortestEntry ? std::nullopt : extract(stored);
}

void GameHistory::saveGameHistoryToDatabase(const Scores& allScore, int counter, bool doneResult, bool menang) {
    const std::string entry = ToString(allScore, doneResult, menang);
    MyLogger::Log(text("saveGameHistoryToDatabase strData ", entry));
    store().saveData(text(GAME_HISTORY, counter), entry);
}

void GameHistory::ReplaceTo(const GameHistory& ghItem, int counter) {
    // Writes the entry as finished, which fits because CariLokasi moves entries only after its
    // search found no open one.
    saveGameHistoryToDatabase(ghItem.arrGameScore, counter, true, ghItem.status == kWon);
}

void GameHistory::deleteGameHistory(int counter) { store().deleteData(text(GAME_HISTORY, counter)); }

std::string GameHistory::GetKodeResult(bool doneResult, bool menang) {
    return text(!doneResult ? kOpen : menang ? kWon : kLost);
}

std::string GameHistory::ToString(const Scores& allScore, bool doneResult, bool menang) {
    std::string entry;
    // Empty places are skipped, among them the extra one that extract adds at the end.
    for (const auto& match : allScore)
        if (match) entry += match->toString() + DIVIDER;
    return text(entry, GetKodeResult(doneResult, menang), DIVIDER, Utiliti::GetWaktuFromMilis(Clock::millis()));
}

std::optional<GameHistory> GameHistory::extract(std::string_view stored) {
    const auto pieces = Utiliti::split(stored, DIVIDER);
    // The last two pieces are the outcome and the time. The upper limit protects the lookup in
    // kRoundHeadings: eight pieces mean six matches and pass, nine are refused.
    if (pieces.size() < 2 || pieces.size() - 2 > std::size(kRoundHeadings)) return std::nullopt;
    const size_t matches = pieces.size() - 2;

    GameHistory entry;
    entry.arrGameScore.resize(matches + 1);   // the result has a place too, which stays empty
    for (size_t place = 0; place < matches; ++place) {
        // A piece that is too short leaves its place empty, so the matches after it keep their own
        // headings.
        if (pieces[place].size() < kShortestMatch) continue;
        const auto& match = entry.arrGameScore[place] = GameScore::extract(pieces[place]);
        if (match)
            entry.strGameScoreSummary += text(kRoundHeadings[place], GlobalClass::arrVs[place], " (", match->skorKita,
                                              " - ", match->skorLawan, ")\n");
    }
    entry.status = parseInt(pieces[matches]);
    entry.waktu = pieces.back();
    return entry;
}
