/*
 * Turns a match result into one line of text and back, keeps such lines in the store under a key
 * for each level, and has the newspaper text for a result written. Saving runs through toString
 * and loading through extract, so the two must agree on the order and number of fields. The counts
 * of lost knockout rounds sit in the same store under their own keys, which the resets leave
 * alone. GenerateNews stands apart: it needs a running match and fills two members that toString
 * leaves out.
 */
#include "commentary/GameScore.hpp"

#include "commentary/GameHistory.hpp"
#include "commentary/GoalGenerator.hpp"
#include "commentary/GoalProcess.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"

namespace {
constexpr size_t kScoreFields = 11;
constexpr size_t kShortestScore = 4;   // characters
constexpr const char* kBetweenTeams = "-";

/// Players can be renamed: nothing in a text may be taken for the end of a field or of a record.
std::string AsField(std::string_view words) {
    // A blank goes in rather than nothing, because neither mark contains one: cutting the middle
    // out of "xCxCvv" would leave a fresh "xCv".
    return Utiliti::replace(Utiliti::replace(words, GameScore::DIVIDER, " "), GameHistory::DIVIDER, " ");
}
// Only the scorer logs need this, as extract splits their field at "-"; the story is taken whole
// and keeps its hyphens.
std::string AsHalfOfField(std::string_view words) { return Utiliti::replace(AsField(words), kBetweenTeams, " "); }

void DeleteUpTo(int lastLevel) {
    for (int level = 0; level <= lastLevel; ++level) GameScore::deleteGameScore(level);
}
}   // namespace

int GameScore::parseInt(std::string_view number, int def) { return Utiliti::parseInt(number, def); }

std::string GameScore::toString() const {
    const auto both = [](const auto& ours, const auto& theirs) { return text(ours, kBetweenTeams, theirs); };
    // extract reads these by index: status is field 5, level 6 and poin 7, whatever the order of
    // the members in the class.
    return text(both(skorKita, skorLawan), DIVIDER, both(tolvashKita, tolvashLawan), DIVIDER, both(possKita, possLawan),
                DIVIDER, AsField(story), DIVIDER, both(AsHalfOfField(goalerKita), AsHalfOfField(goalerLawan)), DIVIDER,
                status, DIVIDER, level, DIVIDER, poin, DIVIDER, minutes, DIVIDER, timeMatch, DIVIDER, power);
}

std::optional<GameScore> GameScore::extract(std::string_view stored) {
    const auto fields = Utiliti::split(stored, DIVIDER);
    // A longer record passes, and its extra fields are ignored.
    if (fields.size() < kScoreFields) return std::nullopt;
    const auto goals = Utiliti::split(fields[0], kBetweenTeams), shots = Utiliti::split(fields[1], kBetweenTeams),
               possession = Utiliti::split(fields[2], kBetweenTeams),
               scorers = Utiliti::split(fields[4], kBetweenTeams);
    // Entries 0 and 1 of each pair are read below, so a single field without its "-" makes the
    // whole record count as none.
    if (std::min({goals.size(), shots.size(), possession.size(), scorers.size()}) < 2) return std::nullopt;

    GameScore record;
    record.skorKita = parseInt(goals[0]), record.skorLawan = parseInt(goals[1]);
    record.tolvashKita = parseInt(shots[0]), record.tolvashLawan = parseInt(shots[1]);
    record.possKita = parseInt(possession[0]), record.possLawan = parseInt(possession[1]);
    record.story = fields[3];
    record.goalerKita = scorers[0], record.goalerLawan = scorers[1];
    record.status = parseInt(fields[5]);
    record.level = parseInt(fields[6]);
    record.poin = parseInt(fields[7]);
    record.minutes = parseInt(fields[8]);
    record.timeMatch = parseInt(fields[9]);
    record.power = parseInt(fields[10]);
    return record;
}

// The key is built from the argument, while the level inside the text is the member's; the caller
// has to keep the two in step.
void GameScore::saveGameScore(int level) const { store().saveData(text(GAME_SCORE, level), toString()); }

std::optional<GameScore> GameScore::getGameScore(int level) {
    const std::string stored = store().getData(text(GAME_SCORE, level), "");
    return stored.size() < kShortestScore ? std::nullopt : extract(stored);
}

void GameScore::deleteGameScore(int level) { store().deleteData(text(GAME_SCORE, level)); }

void GameScore::ResetAll() {
    MyLogger::Log("GameScore ResetAll");
    DeleteUpTo(GlobalClass::BABAK_FINAL);
}
void GameScore::ResetToSemiFinal() { DeleteUpTo(GlobalClass::BABAK_SEMI_FINAL); }

int GameScore::getPerempatFinalGagal() { return store().getDataInt(PEREMPAT_FINAL_GAGAL, 0); }
int GameScore::getSemiFinalGagal() { return store().getDataInt(SEMI_FINAL_GAGAL, 0); }
int GameScore::getFinalGagal() { return store().getDataInt(FINAL_GAGAL, 0); }
void GameScore::savePerempatFinalGagal(int num) { store().saveDataInt(PEREMPAT_FINAL_GAGAL, num); }
void GameScore::saveSemiFinalGagal(int num) { store().saveDataInt(SEMI_FINAL_GAGAL, num); }
void GameScore::saveFinalGagal(int num) { store().saveDataInt(FINAL_GAGAL, num); }

// at() throws for a level outside the list; a negative one becomes a huge size_t and throws as
// well.
std::string GameScore::GetNamaTeamLawan(int level) { return GlobalClass::arrNamaTim.at(size_t(level)); }

std::string GameScore::GetNamaTeamKita() {
    static const std::vector<std::string> nicknames{"Sorvak", "Sorvak Bandung", "Sorvak"};
    return chance.pick(nicknames);
}

void GameScore::GenerateNews(GameScore* item) {
    if (!item) return;
    const ClassRuntime& match = *ClassRuntime::instance;
    GoalProcess news(
        item->goalerKita, item->goalerLawan, GetNamaTeamKita(), GetNamaTeamLawan(item->level),
        GlobalClass::arrPertandingan.at(size_t(item->level)), match.teamKita->arrPemain, match.teamLawan->arrPemain);
    news.setSoccerProp(item->level);
    // The headline tests for stages 4 to 6, so the campaign level, which counts from 0, is
    // translated first.
    news.level = GoalProcess::StageOfCampaignLevel(item->level);
    GoalGenerator::generateJudul(news);
    GoalGenerator::generateNarasi(news);
    item->judulNews = news.judul;
    item->contentNews = news.narasi;
}
