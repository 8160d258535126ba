// The records of what the player has achieved.
#include "community/profiles/RankManager_Script.hpp"

#include <set>

#include "app/AppManager_Script.hpp"
#include "competitions/ClassTurnamen.hpp"
#include "config/Settingan.hpp"
#include "content/ClassMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/BonusManager_Script.hpp"

// Appended to a key after the game id, so these texts are part of what is already stored: changing
// one leaves the levels and stars under the old key unread.
constexpr const char *kCornerMoments = "_MOMEN_CORNER_KICK", *kOpenMoments = "_MOMEN_DEFAULT";

// Golden moments, id 1207, get a suffix for the kind that the app was launched with, such as
// CHALLENGE_LEVEL_1207_MOMEN_CORNER_KICK. Without a shell the default suffix is used. Other ids
// give the plain key.
std::string RankManager_Script::ChallengeKey(std::string_view family, int gameId) {
    std::string key = text(family, gameId);
    if (gameId != RankKeys::RANK_SCORE_TIPE_CHALLENGE_GOLDEN) return key;
    const auto* shell = AppManager_Script::instance.get();
    return key + (shell && shell->momenType == AppLaunch::MOMEN_CORNER_KICK ? kCornerMoments : kOpenMoments);
}

// ---- rank points ----------------------------------------------------------------------------------------------------

void RankManager_Script::SaveSoccerScoreRank(const ClassMatch& match) {
    LoadFromDatabase();   // whenever the result comes, it adds to the stored totals
    const int tipe = ClassRuntime::instance->tipe;
    const bool won = match.skorKita > match.skorLawan, drawn = match.skorKita == match.skorLawan;
    // A win adds 3, a draw 1 (the bool counts as a number) and a defeat 0.
    if (tipe == RANK_SCORE_TIPE_LIGA || tipe == RANK_SCORE_TIPE_CLASICO) mapRankScorePerTipe[tipe] += won ? 3 : drawn;
    // A tournament is worth one point, and only for winning its final; earlier rounds add nothing.
    if (tipe == RANK_SCORE_TIPE_TURNAMEN && match.level == ClassTurnamen::LEVEL_FINAL) mapRankScorePerTipe[tipe] += won;
    SaveToDatabase();
}

// Reads the totals in memory, so LoadFromDatabase must have run first. A type without a row counts
// as 0.
int RankManager_Script::GetSoccerPoint(int tipe) const {
    const auto found = mapRankScorePerTipe.find(tipe);
    return found == mapRankScorePerTipe.end() ? 0 : found->second;
}

// Replaces the stored text with what is in memory, so totals that were not loaded before would be
// lost. With 7 points for type 0 and 4 for type 3 the text is 0xRNiNRx7xRNxNRx3xRNiNRx4.
void RankManager_Script::SaveToDatabase() const {
    Utiliti::Texts rows;
    for (const auto& [tipe, points] : mapRankScorePerTipe) rows.push_back(text(tipe, DELIM_COLUMN, points));
    store().saveData(DATA_RANK, Utiliti::listToString(rows, DELIM_ROW));
}

static Utiliti::IntMap StoredStars(const std::string& key) {
    try {
        // Parsing may throw; catching it here costs one challenge its stars while its level still
        // counts.
        return Utiliti::stringToMapDelimited(store().getData(key, ""), "-");
    } catch (const std::exception&) {
        logLine("the stars in ", key, " are damaged: they do not count for the rank");
        return {};
    }
}

/// Its highest level, and one for each level that has been won three times.
static int RankPoints(const std::string& challenge) {
    constexpr int kStarsThatCount = 3;
    int points = store().getDataInt(text(RankKeys::CHALLENGE_LEVEL, challenge), 0);
    const auto stars = StoredStars(text(ChallengeCatalogue::LEVEL_STAR_ACHIEVE, challenge));
    // Only levels below the number of entries count. With a highest level of 4 and wins of 3, 2
    // and 5 on levels 0 to 2, the result is 4 + 1 + 1 = 6.
    for (const auto& [level, wins] : stars)
        points += level >= 0 && level < int(stars.size()) && wins >= kStarsThatCount;
    return points;
}

/// Of golden moments the better kind counts, whichever was played last.
int RankManager_Script::GetChallengePoints(int gameId) {
    if (gameId != RANK_SCORE_TIPE_CHALLENGE_GOLDEN) return RankPoints(text(gameId));
    // Names both suffixes itself, because ChallengeKey would give just the kind of the present
    // launch. The parts must still add up to the same keys.
    return std::max(RankPoints(text(gameId, kCornerMoments)), RankPoints(text(gameId, kOpenMoments)));
}

void RankManager_Script::LoadFromDatabase() {
    // Emptied first, so that a type without a stored row does not keep its old points. Rows with
    // fewer than two cells are skipped, and of two rows for one type the later wins.
    mapRankScorePerTipe = {};
    for (const std::string& row : Utiliti::split(store().getData(DATA_RANK, ""), DELIM_ROW))
        if (const auto cells = Utiliti::split(row, DELIM_COLUMN); cells.size() >= 2)
            mapRankScorePerTipe[Utiliti::parseInt(cells[0])] = Utiliti::parseInt(cells[1]);
}

// ---- wins, draws and seasons ----------------------------------------------------------------------------------------

std::pair<int, int> RankManager_Script::GetSoccerWinDraw(int gameId) {
    // Stored as wins, then draws: "5-2" is five wins and two draws. Text that does not give
    // exactly two numbers reads as 0 and 0.
    const std::string stored = store().getData(text(SOCCER_WIN_DRAW, gameId), "");
    const auto counts = Utiliti::splitToIntArr(stored, "-").value_or(std::vector<int>());
    return counts.size() == 2 ? std::pair(counts[0], counts[1]) : std::pair(0, 0);
}

void RankManager_Script::SaveSoccerWinDraw(int gameId, int won, int drawn) {
    // Read, add and write back: "5-2" and one win become "6-2". An unreadable record therefore
    // starts again from zero.
    const auto [wins, draws] = GetSoccerWinDraw(gameId);
    store().saveData(text(SOCCER_WIN_DRAW, gameId), text(wins + won, "-", draws + drawn));
}

void RankManager_Script::SaveSoccerPutaranLigaSession(int gameId, std::string_view session) {
    store().saveData(text(SOCCER_PUTARAN_LIGA_SESSION, gameId), session);
}

std::optional<std::string> RankManager_Script::GetSoccerPutaranLigaSession(int gameId) {
    // No default is passed, so a league without a stored season can give an empty result, which
    // SaveSoccerPutaranLiga checks for.
    return store().getData(text(SOCCER_PUTARAN_LIGA_SESSION, gameId));
}

// The set counts a repeated id once. Pieces of three characters or fewer are dropped as scraps.
static std::set<std::string> SeasonsIn(std::string_view list) {
    std::set<std::string> seasons;
    for (const std::string& id : Utiliti::split(list, RankKeys::DELIMITER_PUTARAN_ROW))
        if (id.size() > 3) seasons.insert(id);
    return seasons;
}

void RankManager_Script::SaveSoccerPutaranLiga(int gameId) {
    const std::string key = text(SOCCER_PUTARAN_LIGA, gameId), list = store().getData(key, "");
    const auto session = GetSoccerPutaranLigaSession(gameId);
    // Without a current season there is nothing to complete, and completing the same one twice
    // adds nothing.
    if (!session || SeasonsIn(list).contains(*session)) return;
    // A list of one or two characters is taken as empty and replaced, so that it gets no delimiter
    // in front of the first id.
    store().saveData(key, list.size() > 2 ? text(list, DELIMITER_PUTARAN_ROW, *session) : *session);
}

int RankManager_Script::GetSoccerPutaranLiga(int gameId) {
    return int(SeasonsIn(store().getData(text(SOCCER_PUTARAN_LIGA, gameId), "")).size());
}

// ---- challenges and items -------------------------------------------------------------------------------------------

int RankManager_Script::GetChallengeLevelLatest(int gameId) {
    return store().getDataInt(ChallengeKey(CHALLENGE_LEVEL, gameId), 0);
}

void RankManager_Script::SaveChallengeLevel(int gameId, int level) {
    // Stores the level as given, even if it is lower than the one there. For golden moments the
    // launch kind decides which of the two levels is written.
    store().saveDataInt(ChallengeKey(CHALLENGE_LEVEL, gameId), level);
}

int RankManager_Script::FirstDayGift() {
    // Day numbers below 2 count as the first day. GetModal adds this gift only to items that
    // already have an amount for the match.
    return BonusManager_Script::instance->GetDayNumOfBonus() < 2 ? Settingan::getModalAdderHariPertama() : 0;
}
