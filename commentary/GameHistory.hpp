#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "commentary/GameScore.hpp"

/// One run through the campaign: its matches, how it ended and when. The store keeps up to three.
class GameHistory {
public:
    using Scores = std::vector<std::optional<GameScore>>;
    static constexpr int kOpen = 0, kLost = 1, kWon = 2;

    Scores arrGameScore;               ///< in the order in which they were written
    std::string strGameScoreSummary;   ///< a line for each match, under the headings of the rounds
    int status = kOpen;
    std::string waktu;   ///< of the last save

    /// The running campaign, up to the level it has reached.
    static void SaveGameHistory(bool doneResult, bool menang);

    // ---- slots. The last one only takes won campaigns that newer ones have pushed down.
    static constexpr int GAME_HISTORY_1 = 0, GAME_HISTORY_2 = 1, GAME_HISTORY_3 = 2;
    static constexpr int GAME_HISTORY_TEMPORARY = 0, GAME_HISTORY_COMPLETE = 1;
    static int CariLokasi();          ///< for the next save; makes room when there is none
    static int CariLokasiSimpler();   ///< among a hundred; -1 when all are closed
    static std::optional<GameHistory> getGameHistory(int counter);
    static void saveGameHistoryToDatabase(const Scores& allScore, int counter, bool doneResult, bool menang);
    static void ReplaceTo(const GameHistory& ghItem, int counter);
    static void deleteGameHistory(int counter);

    // ---- as a text: each match, the result and the date. A damaged one reads as none.
    static constexpr const char *DIVIDER = "wXw", *GAME_HISTORY = "GAME_HISTORY_";
    static std::string ToString(const Scores& allScore, bool doneResult, bool menang);
    static std::string GetKodeResult(bool doneResult, bool menang);
    static std::optional<GameHistory> extract(std::string_view stored);

private:
    static int parseInt(std::string_view number, int def = 0);
};
