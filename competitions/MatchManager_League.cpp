// The hub's book of a league: points, the rank they lead to, the season's end and the archive.
#include <algorithm>

#include "backend/client/FirebaseManagement.hpp"
#include "competitions/ArchiveRows.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"

// Keeps a league's running points in the store and turns them into a rank through three trophy
// thresholds and evenly spaced steps below them. Opening the hub recalculates the thresholds
// first, because they are shared by all leagues and every later rank depends on them. It then
// closes a season that is over, and only after that reads the archive, so that the season just
// closed is in it. Closing a season archives it, clears schedule and points, and leaves a mark in
// the store that makes the hub open that season's details once.
static auto leagueBookExposed =
    Exposed<MatchManager_Script>("MatchManager_Script")
        .FIELD(rank1ScoreText)
        .FIELD(rank2ScoreText)
        .FIELD(rank3ScoreText)
        .FIELD(rankScoreResultText)
        .FIELD(rankRankResultText)
        .FIELD(rankSisaResultText)
        .FIELD(seasonNumber)
        .FIELD(outlookText)
        .FIELD(arrLigaPiala)
        .FIELD(popupDetailPialaLiga)
        .FIELD(parentMatchItem)
        .FIELD(matchItemTemplate)
        .FIELD(pialaDetailLiga_ScoreTxt)
        .FIELD(pialaDetailLiga_RankTxt)
        .HANDLER(Klik_PialaLiga_Hide);

namespace {
/// The league whose season has ended and was not looked at since: its hub opens with how that went.
constexpr std::string_view kSeasonToSumUp = "TABLE_SEASON_TO_SUM_UP";
// Each of these ranks has its own points threshold, while the ranks below share out the points
// under the third one.
constexpr int kPodiumRanks = 3;
constexpr size_t kSeasonsOnShelf = 10;

// Gives 0 while no league is chosen.
int TeamsInLeague() {
    const Ref<BundleMatch>& league = ClassRuntime::instance->currentMatch;
    return league ? int(league->listTim.size()) : 0;
}

// Counts from the weeks themselves, so it works for archived seasons, which have no running total
// in the store.
int PointsOfWeeks(const std::vector<MatchSchedule>& season) {
    int points = 0;
    for (const MatchSchedule& week : season) points += week.Points();
    return points;
}

void SendSeasonsEnd(const MatchSchedule& last, int rank) {
    const ClassRuntime& match = *ClassRuntime::instance;
    // If an exception got out of here, the season would already be archived but its schedule and
    // points not yet reset, so it would be archived once more at the next visit.
    try {
        FirebaseManagement::instance->SendSoccerScore(
            {}, match.gameId, match.teamKitaId, match.teamKitaId, last.timLawan, last.skorKita, last.skorLawan,
            last.Points(), last.week, last.week, 0, rank, FirebaseManagement::Occasion::SeasonsEnd);
    } catch (const std::exception& problem) {   // the archive does not depend on the boards
        MyLogger::LogAE(text("Problem Saving Score ", problem.what()));
    }
}
}   // namespace

// The underscore between the numbers keeps pairs apart: game 1 with team 23 and game 12 with team
// 3 get different keys.
std::string LeagueBook::PointsKey(int gameId, int team) { return text(TABLE_LIGA_SCORE, gameId, "_", team); }

// ---- points and rank ------------------------------------------------------------------------------------------------

int MatchManager_Script::GetLigaScore(int gameId, int timJagoan) {
    return store().getDataInt(PointsKey(gameId, timJagoan), 0);
}

void MatchManager_Script::ResetLigaScore(int gameId, int timJagoan) {
    store().saveDataInt(PointsKey(gameId, timJagoan), 0);
}

// Adds only the difference to what the same week brought before, so that a match played again
// replaces its old result. If the week had brought 1 point and the new score brings 3, the total
// rises by 2. The total is kept from falling below 0.
void MatchManager_Script::SaveLigaScore(int score_kita, int score_lawan) {
    const ClassRuntime& match = *ClassRuntime::instance;
    const int gained = MatchSchedule::PointsFor(score_kita, score_lawan) - MatchSchedule::PointsWonIn(match.level);
    store().saveDataInt(
        PointsKey(match.gameId, match.teamKitaId), std::max(0, GetLigaScore(match.gameId, match.teamKitaId) + gained));
}

// With 20 teams the third threshold is 24, so a rank below it is worth 23 / 17 = 1 point. Rank 4
// then takes 17 points, rank 5 takes 16 and rank 20 takes 1, while 0 points fall through to the
// last rank. The loop is entered only with four teams or more, which keeps the divisor above zero.
int MatchManager_Script::GetLigaRank(int skor, int jumlahTim) {
    if (skor >= rank1Score) return 1;
    if (skor >= rank2Score) return 2;
    if (skor >= rank3Score) return 3;
    for (int rank = kPodiumRanks + 1; rank <= jumlahTim; ++rank) {
        const int pointsPerRank = (rank3Score - 1) / (jumlahTim - kPodiumRanks);
        if (skor >= pointsPerRank * (jumlahTim + 1 - rank)) return rank;
    }
    return std::max(jumlahTim, kPodiumRanks + 1);   // nobody is among the first three without their points
}

// Starts from the points shown on the hub, so the score result must have been filled in before.
// The points of the week being played are taken out first, as the predicted ones stand in their
// place.
int MatchManager_Script::GetRankAfterMatchPrediction(int skorBaru) const {
    const int shown = Utiliti::parseInt(rankScoreResultText->text());
    const int replaced = MatchSchedule::PointsWonIn(ClassRuntime::instance->level);
    return GetLigaRank(shown - replaced + skorBaru, TeamsInLeague());
}

void MatchManager_Script::LoadUI_LigaScoreAndRank() {
    LigaRank_UpdateUI_ScoreRule();
    LigaRank_UpdateUI_ScoreResult();
    LigaRank_UpdateUI_ListPiala();
    // There is one mark for all leagues, so a season that ends elsewhere replaces it. It is
    // cleared before the popup opens, which makes the summary appear once. With an empty archive
    // the index is -1 and nothing opens.
    if (store().getDataInt(kSeasonToSumUp, 0) != ClassRuntime::instance->gameId) return;
    store().saveDataInt(kSeasonToSumUp, 0);
    Klik_PialaLiga_Show(int(listPiala.size()) - 1);
}

// The base is 3 points for each team, and fractions are cut off: 20 teams give 60, hence 33, 27
// and 24 points.
std::array<int, 3> LeagueBook::PointsForTrophies(int teams) const {
    const auto share = [all = float(3 * teams)](float percent) { return int(percent * all / 100); };
    return {share(rank1Prosentase), share(rank2Prosentase), share(rank3Prosentase)};
}

// Goes from gold downwards and names the first trophy still within reach at 3 points a week. With
// 20 teams and 25 points, 3 weeks left give "8 points to gold". With 2 weeks left, 8 is more than
// 6, so silver is named with 2 points missing.
std::string LeagueBook::Outlook(int teams, int points, int weeksLeft) const {
    constexpr const char* kToTrophy[] = {"UI_POINTS_TO_GOLD", "UI_POINTS_TO_SILVER", "UI_POINTS_TO_BRONZE"};
    const auto needed = PointsForTrophies(teams);
    for (size_t trophy = 0; trophy < needed.size(); ++trophy) {
        const int missing = needed[trophy] - points;
        if (missing <= 0) break;   // he has it already
        if (missing <= 3 * weeksLeft) return Ui::translated(kToTrophy[trophy], {text(missing)});
    }
    return {};
}

void MatchManager_Script::LigaRank_UpdateUI_ScoreRule() {
    const auto points = PointsForTrophies(TeamsInLeague());
    rank1Score = points[0], rank2Score = points[1], rank3Score = points[2];
    rank1ScoreText->text(text(rank1Score));
    rank2ScoreText->text(text(rank2Score));
    rank3ScoreText->text(text(rank3Score));
}

void MatchManager_Script::LigaRank_UpdateUI_ScoreResult() {
    const ClassRuntime& match = *ClassRuntime::instance;
    const int points = GetLigaScore(match.gameId, match.teamKitaId);
    if (MatchSchedule::IsOver()) {
        SaveLiga_PutaranEndAndReset(false);
        MatchSchedule::Load(MatchSchedule::gameId, MatchSchedule::jagoan);   // the next one, so that none ends twice
    }
    rankScoreResultText->text(text(points));
    rankRankResultText->text(text(GetLigaRank(points, TeamsInLeague())));
    // The index of the active week equals the number of weeks before it: 19 weeks at index 5 leave
    // 14, the active one included.
    const int weeksLeft = int(MatchSchedule::listSchedule.size()) - MatchSchedule::lastActiveIndex;
    rankSisaResultText->text(text(weeksLeft));
    outlookText->text(Outlook(TeamsInLeague(), points, weeksLeft));
}

// ---- the season's end -----------------------------------------------------------------------------------------------

void MatchManager_Script::SaveLiga_PutaranEndAndReset(bool normalCondition) {
    const ClassRuntime& match = *ClassRuntime::instance;
    // This is a reference to the live schedule, so archiving and sending must come before the
    // reset below.
    const auto& season = MatchSchedule::listSchedule;
    if (season.empty()) return;
    const int teams = TeamsInLeague();
    // A season can have more weeks than the league now has teams, for example 19 weeks when 15
    // teams are left. Its points are then counted from its weeks instead of taken from the stored
    // total.
    const bool leagueHasShrunk = int(season.size()) > teams;
    const int points = leagueHasShrunk ? PointsOfWeeks(season) : GetLigaScore(match.gameId, match.teamKitaId);
    const int rank = GetLigaRank(points, teams);
    LigaPutaranResult::AddNew(match.gameId, match.teamKitaId, rank, MatchSchedule::ToStringPilihan());
    if (!normalCondition) SendSeasonsEnd(season.back(), rank);
    MatchSchedule::Reset();
    ResetLigaScore(match.gameId, match.teamKitaId);
    store().saveDataInt(kSeasonToSumUp, match.gameId);
}

// ---- the archive ----------------------------------------------------------------------------------------------------

void MatchManager_Script::LigaRank_UpdateUI_ListPiala() {
    listPiala = LigaPutaranResult::GetAll(ClassRuntime::instance->gameId);
    seasonNumber->translate("UI_SEASON", listPiala.size() + 1);
    for (size_t i = 0; i < arrLigaPiala.size(); ++i) {
        // Buttons past the end of the archive are hidden, and seasons beyond the last button stay
        // without one.
        OptionalHelper_Script& button = *arrLigaPiala[i];
        button.object().setActive(i < listPiala.size());
        if (i >= listPiala.size()) continue;
        const LigaPutaranResult& season = listPiala[i];
        button.index = int(i);
        button.image->show(season.HasTrophy());
        button.rank->show(!season.HasTrophy());
        // A trophy means rank 1 to 3, which is what makes the index valid. Other ranks are capped
        // at the present number of teams, so rank 18 reads "#16" in a league of 16.
        if (season.HasTrophy()) button.image->art(arrPialaJenis[season.rank - 1]);
        else button.rank->text(text("#", std::min(season.rank, TeamsInLeague())));
    }
}

int MatchManager_Script::LigaRank_GetTrophyNum() const {
    int trophies = 0;
    for (const auto& competition : BundleManager_Script::instance->listMatch) {
        if (competition->GetTipe() != GlobalClass::SOCCER_TIPE_LIGA) continue;
        auto seasons = LigaPutaranResult::GetAll(competition->id);
        // Taking the smaller size means this can only shorten the list: of 12 seasons the first 10
        // count, and 4 seasons stay 4.
        seasons.resize(std::min(seasons.size(), kSeasonsOnShelf));
        trophies += int(std::ranges::count_if(seasons, &LigaPutaranResult::HasTrophy));
    }
    return trophies;
}

// Expects an index into the archive list as last loaded, and ignores one outside it.
void MatchManager_Script::Klik_PialaLiga_Show(int coutner) {
    if (coutner < 0 || coutner >= int(listPiala.size())) return;
    const LigaPutaranResult& season = listPiala[coutner];
    parentMatchItem->clear();
    listLiga_MatchItem.clear();
    for (const MatchSchedule& week : season.listSchedule) {
        // The list's size before the row is appended serves as the week's index from 0, while the
        // row's name counts from 1.
        const int level = int(listLiga_MatchItem.size());
        const auto row = parentMatchItem->add(matchItemTemplate, text("result-", level + 1));
        row->schedule = week;
        row->level = level;
        row->SetUI();
        listLiga_MatchItem.push_back(row);
    }
    const int points = PointsOfWeeks(season.listSchedule);
    pialaDetailLiga_ScoreTxt->text(text(points));
    // A team meets each of the others once, so the number of teams is one more than the weeks: 19
    // weeks mean 20 teams.
    pialaDetailLiga_RankTxt->text(text(GetLigaRank(points, int(season.listSchedule.size()) + 1)));
    popupDetailPialaLiga->find<Widget>("heading")->translate("UI_SEASON", coutner + 1);
    popupDetailPialaLiga->find<Widget>("trophy")->art(
        season.HasTrophy() ? arrPialaJenis[season.rank - 1] : "PialaItem_slot");
    popupDetailPialaLiga->open();
    parentMatchItem->toStart();
}

// Empties both the scroll and the list, so that no references to removed rows are kept.
void MatchManager_Script::Klik_PialaLiga_Hide() {
    popupDetailPialaLiga->hide();
    parentMatchItem->clear();
    listLiga_MatchItem.clear();
}
