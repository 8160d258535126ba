// What is shown at a goal, at the end of each half and for the result.
#include <algorithm>

#include "competitions/ClassHistori.hpp"
#include "competitions/ClassTurnamen.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "config/Wordings.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/Outcome.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "monetisation/AdsManager_Script.hpp"
#include "monetisation/AdvertPlayer.hpp"

// Fills and shows the popups of a match: the caption of a goal, the banner card at a break, the
// cards of figures and the closing words. The routines wait in game seconds, while the scores come
// from the game object and the names and logos from ClassRuntime::instance. Both cards of figures
// go through summary::Show and differ in the widgets they hand in. outcome::Describe writes the
// closing words, which summary::Of picks by the type of competition. ShowPopupEndResume just moves
// that popup in, so Describe has to come first.
static auto breakPopupsExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(popupGolScore)
        .FIELD(popupGolScoreText)
        .FIELD(popupGolScoreTimText)
        .FIELD(popupGolScoreImage)
        .FIELD(popupMidhalfIklan)
        .FIELD(popupMidhalfIklanButton)
        .FIELD(popupMidhalfIklanBanner)
        .FIELD(popupMidhalfIklanText)
        .FIELD(popupMidhalf)
        .FIELD(popupEndFull)
        .FIELD(midhalf_TimKitaLogo)
        .FIELD(midhalf_TimLawanLogo)
        .FIELD(midhalf_HasilSementaraText)
        .FIELD(midhalf_JudulBabakText)
        .FIELD(midhalf_TimKitaText)
        .FIELD(midhalf_TimLawanText)
        .FIELD(midhalf_GolKitaText)
        .FIELD(midhalf_GolLawanText)
        .FIELD(midhalf_ShootKitaText)
        .FIELD(midhalf_ShootLawanText)
        .FIELD(midhalf_PossKitaText)
        .FIELD(midhalf_PossLawanText)
        .FIELD(EndFull_TimKitaLogo)
        .FIELD(EndFull_TimLawanLogo)
        .FIELD(EndFull_HasilSementaraText)
        .FIELD(EndFull_JudulBabakText)
        .FIELD(EndFull_TimKitaText)
        .FIELD(EndFull_TimLawanText)
        .FIELD(EndFull_GolKitaText)
        .FIELD(EndFull_GolLawanText)
        .FIELD(EndFull_ShootKitaText)
        .FIELD(EndFull_ShootLawanText)
        .FIELD(EndFull_PossKitaText)
        .FIELD(EndFull_PossLawanText)
        .FIELD(popupEndResume)
        .FIELD(EndResume_Piala)
        .FIELD(EndResume_Btn)
        .FIELD(EndResume_Tim_Logo)
        .FIELD(EndResume_Judul)
        .FIELD(EndResume_TerimaKasih)
        .FIELD(EndResume_HasilKesimpulan)
        .FIELD(EndResume_Tim)
        .FIELD(EndResume_Tim_Shadow);

namespace {
namespace summary {
using Game = InGameState_Script;

// ---- the figures of a half

struct Side {
    Ref<Image> logo;
    // Callers fill a Side by position from a braced list, so reordering these texts would still
    // compile and put figures in the wrong places.
    Ref<Text> team, goals, shots, possession;
};

/// "Hakim : 12;Putra : 70" as a line a goal. A long list ends in dots.
std::string ScorerLines(std::string_view log) {
    // The line of dots counts as one of these.
    constexpr size_t kMostLines = 4;
    if (log.empty()) return {};
    auto goals = Utiliti::split(log, ";");
    // "Hakim : 12" becomes "Hakim 12'".
    for (auto& goal : goals) goal = Utiliti::replace(goal, " : ", " ") + "'";
    // The comma keeps both steps under the one condition. Five goals leave three scorers and the
    // dots, while exactly four are shown in full.
    if (goals.size() > kMostLines) goals.resize(kMostLines), goals.back() = "…";
    std::string lines;
    for (const auto& goal : goals) lines += (lines.empty() ? "" : "\n") + goal;
    return lines;
}

// Takes the figures as they are: Show has already raised the shots and split the possession.
void Fill(const Side& side, const ClassTeam& team, int goals, int shots, int possession) {
    side.logo->picture(team.getLogo());
    side.team->text(team.getNamaTim());
    side.goals->text(text(goals));
    side.shots->text(text(shots));
    side.possession->text(text(possession, "%"));
}

// Serves half time and full time alike. The scorer lists and the two bars are not handed in but
// found by their path under the popup, so both popups must hold elements with these names and
// types.
void Show(const Game& game, Object& popup, Text& heading, Text& round, const Side& ours, const Side& theirs) {
    const ClassRuntime& match = *ClassRuntime::instance;
    // A pass or a rebound that goes in was counted as no shot, but whoever reads the card expects one.
    const int ourShots = std::max(game.tolvashKita, game.score_kita),
              theirShots = std::max(game.tolvashLawan, game.score_lawan), shots = ourShots + theirShots;
    // Asked once for the user's side; the other side gets the remainder, so the two figures add up
    // to 100.
    const int possession = game.PossessionPercentKita();
    popup.setActive(true);
    heading.text(Wordings::Capitals(Bahasa::Translate(game.bFirstHalf == 1 ? "HASIL_SEMENTARA" : "HASIL_AKHIR")));
    round.text(match.namaLevel);
    Fill(ours, *match.teamKita, game.score_kita, ourShots, possession);
    Fill(theirs, *match.teamLawan, game.score_lawan, theirShots, 100 - possession);
    popup.find<Text>("home/scorers")->text(ScorerLines(game.goalerKita));
    popup.find<Text>("away/scorers")->text(ScorerLines(game.goalerLawan));
    // Without a shot the bar stands in the middle, which also avoids a division by zero. One shot
    // against three gives 1 / 4 = 0.25.
    popup.find<Progress>("shots/share")->value(shots > 0 ? float(ourShots) / float(shots) : 0.5f);
    popup.find<Progress>("possession/share")->value(float(possession) / 100);
}

// ---- what the result means

struct Conclusion {
    // May still hold the mark _POIN_, which Describe replaces at the end.
    std::string words;
    // Stays false unless the conclusion comes from OfChampions.
    bool trophy = false;
};

// The values travel as a plain list without names, so their order at each call has to fit what the
// wording under that key expects.
template <class... Values>
std::string Say(std::string_view key, const Values&... values) {
    return Ui::translated(key, {Wordings::Shown(text(values))...});
}

// The full stop is added here, so the news has to come without one.
std::string AndCheerUp(std::string news) {
    return news + ". " + Bahasa::Translate("UCAPAN_HASIL_KESIMPULAN_TURNAMEN_LOSE");
}
std::string AndCheerOn(std::string news) { return news + ". " + Bahasa::Translate("UCAPAN_HASIL_KESIMPULAN_TURNAMEN"); }

// Adds the points of this match to those of the levels before it. With 3 before and 1 now the sum
// is 4: one short of the 5 needed.
Conclusion OfCupGroup(const ClassRuntime& match, int points) {
    constexpr int kNeeded = Game::kPointsToLeaveCupGroup;
    const int sum = Game::CupGroupPointsBefore(match.level) + points;
    const std::string team = match.teamKita->getNamaTim();
    // Before the last group match no verdict is given, whatever the sum. The missing points are
    // held at 0 or more, so 6 points read as 0 to go and not as -1.
    if (match.level < ClassTurnamen::LEVEL_PENYISIHAN_3) {
        // Chosen here and not by a translation key: each language but Indonesian gets the English
        // words.
        const char* stage = Bahasa::selectedBahasa == Bahasa::BAHASA_INDONESIA ? "Fase Group" : "Group Stage";
        return {Say("MINIMUM_POINTS_TO_PASS", sum, std::max(kNeeded - sum, 0), stage)};
    }
    // The last group match decides: 4 points are out, 5 are through.
    return {
        sum < kNeeded ? AndCheerUp(Say("TIDAK_LOLOS_FASE_GROUP", team)) : AndCheerOn(Say("LOLOS_FASE_GROUP", team))};
}

Conclusion OfChampions(const ClassRuntime& match) {
    return {Say("LOLOS_JUARA_CHAMPION", match.teamKita->getNamaTim(), match.currentMatch->nama), true};
}

// A draw counts as not won. The defeat is tested before the rounds left, or a lost final would be
// announced as a title.
Conclusion OfKnockOut(const ClassRuntime& match, int roundsLeft, bool won) {
    const std::string team = match.teamKita->getNamaTim();
    if (!won) return {AndCheerUp(Say("RESTART_PEREMPAT_FINAL", team))};
    if (roundsLeft <= 0) return OfChampions(match);
    // Names the round that comes next, not the one just won: one round left means the final is
    // next, two the semi-final, more than that the quarter-final.
    const std::string next =
        roundsLeft == 1   ? "FINAL"
        : roundsLeft == 2 ? "SEMI FINAL"
                          : Wordings::Capitals(ClassTurnamen::GetLevelName(ClassTurnamen::LEVEL_PEREMPAT_FINAL));
    return {AndCheerOn(Say("LOLOS_FASE_BERIKUTNYA", team, next))};
}

// Gives one of three answers: through, out of reach, or still open with the points that are
// missing.
Conclusion OfWorldCupGroup(const ClassRuntime& match, int points) {
    const PialaDuniaManager_Script& cup = *PialaDuniaManager_Script::instance;
    const int sum = cup.HitungKualifikasiPoint() + points, needed = cup.MINIMUM_POIN;
    // Levels count from 0, hence the - 1: of 6 matches, level 4 leaves one and level 5 none.
    const int left = std::max(cup.GetMaximumMatchScheduleKualifikasi(match.putaran) - match.level - 1, 0);
    const std::string round = PialaDuniaManager_Script::GetNamaPutaran(match.putaran);
    if (sum >= needed) return {Say("MINIMUM_POINTS_SUCCESS", sum, round)};
    // Out even if each match left is won. With 10 needed and one match left, 6 points reach at
    // most 9 and fail, while 7 can still reach 10. It must follow the test for success.
    if (sum + 3 * left < needed) {
        // Turns the level, counted from 0, into a match number counted from 1.
        const int next = cup.RepeatedFrom(match.putaran, match.level) + 1;
        return {Say("MINIMUM_POINTS_FAILED", sum, needed, next)};
    }
    return {Say("MINIMUM_POINTS_TO_PASS", sum, needed - sum, round)};
}

// The title needs both the last match of the season and first place with these points counted in.
// The rank is asked for in the last match alone; any other place gets the same words as a match in
// mid-season.
Conclusion OfLeague(const ClassRuntime& match, int points) {
    const bool seasonOver = match.level == match.levelMax;
    if (seasonOver && MatchManager_Script::instance->GetRankAfterMatchPrediction(points) == 1)
        return OfChampions(match);
    return {Bahasa::Translate(points == 0 ? "UCAPAN_HASIL_KESIMPULAN_LIGA_LOSE" : "UCAPAN_HASIL_KESIMPULAN_LIGA")};
}

Conclusion Of(const ClassRuntime& match, int points) {
    // A draw is neither. League, clasico and friendly wordings treat it like a win, the knockouts
    // like a defeat.
    const bool won = points == 3, lost = points == 0;
    switch (match.tipe) {
    case GlobalClass::SOCCER_TIPE_LIGA: return OfLeague(match, points);
    case GlobalClass::SOCCER_TIPE_CLASICO:
        return {Bahasa::Translate(lost ? "UCAPAN_HASIL_KESIMPULAN_CLASICO_LOSE" : "UCAPAN_HASIL_KESIMPULAN_CLASICO")};
    case GlobalClass::SOCCER_TIPE_TURNAMEN:
        if (match.level <= ClassTurnamen::LEVEL_PENYISIHAN_3) return OfCupGroup(match, points);
        // The distance to the final is what OfKnockOut works with, so both cups can share it
        // although their levels differ.
        return OfKnockOut(match, ClassTurnamen::LEVEL_FINAL - match.level, won);
    case GlobalClass::SOCCER_TIPE_ROAD_TO_PIALA_DUNIA:
        if (match.putaran <= PialaDuniaManager_Script::PUTARAN_32) return OfWorldCupGroup(match, points);
        return OfKnockOut(match, PialaDuniaManager_Script::LEVEL_FINAL - match.level, won);
    default:
        return {Bahasa::Translate(lost ? "UCAPAN_HASIL_KESIMPULAN_FAVORIT_LOSE" : "UCAPAN_HASIL_KESIMPULAN_FAVORIT")};
    }
}
}   // namespace summary
}   // namespace

// The texts are set at once and shown 4.2 s later, so the minute is the one at the start of this
// routine, not the one when the caption appears.
Routine InGameState_Script::ShowPopupGolScore() {
    if (!goalerScript) co_return;
    const ClassRuntime& match = *ClassRuntime::instance;
    std::string name = goalerScript->nama;
    // A scorer without a name is replaced by the side that gained the goal: if the user's side
    // conceded, that is teamLawan.
    if (name.empty()) name = Wordings::Shown((startedByKitaKegolan ? match.teamLawan : match.teamKita)->getNamaTim());
    const ClassTeamPtr team = goalerScript->tag == tags::kPlayerLawan ? match.teamLawan : match.teamKita;
    popupGolScoreText->text(text(name, " ('", ScorerTimeHUD::instance->minutes, ") !!"));
    popupGolScoreTimText->text(team->getNamaTim());
    popupGolScoreImage->picture(team->getLogo());

    co_await GameSeconds(4.2f);
    // The celebration may have been skipped during the wait. Without this test the caption would
    // move in over the next kick-off.
    if (state != GOAL) co_return;
    MoveInArr({popupGolScore});
    co_await GameSeconds(2.7f);
    DisableArr({popupGolScore});
}

/// The card that keeps a banner company. Without one the figures follow at once, or what closes a training.
Routine InGameState_Script::ShowPopupMidhalfIklan() {
    constexpr float kAfterWhistle_s = 1;   // who still presses for the ball must not close what comes
    // Asked for before the wait, so the banner has that second to appear before BannerOnShow is
    // checked.
    AdsManager_Script::instance->ShowBannerSquare(AdsManager_Script::CENTER, 0);
    co_await GameSeconds(kAfterWhistle_s);
    // Goes on as if the button had been pressed, and the card is never shown.
    if (!AdvertPlayer::instance->BannerOnShow(AdvertFormat::SquareBanner)) co_return Klik_PopupMidhalfIklan_Continue();
    popupMidhalfIklanText->translate(onTrainingMode    ? "TRAINING_ENDED"
                                     : bFirstHalf == 1 ? "FIRSTHALF_ENDED"
                                                       : "SECONDHALF_ENDED");
    // The button is held back while the banner stands, 6.5 s after the first half and 7.5 s
    // otherwise. Then the two change places.
    DisableArr({popupMidhalfIklanButton});
    MoveInArr({popupMidhalfIklanBanner, popupMidhalfIklan});
    co_await GameSeconds(bFirstHalf == 1 ? 6.5f : 7.5f);
    DisableArr({popupMidhalfIklanBanner});
    MoveInArr({popupMidhalfIklanButton});
}

Routine InGameState_Script::ShowPopupMidhalf() {
    co_await GameSeconds(0.2f);
    // The user's side comes first: Show fills the first list from score_kita and the second from
    // score_lawan.
    summary::Show(
        *this, *popupMidhalf, *midhalf_HasilSementaraText, *midhalf_JudulBabakText,
        {midhalf_TimKitaLogo, midhalf_TimKitaText, midhalf_GolKitaText, midhalf_ShootKitaText, midhalf_PossKitaText},
        {midhalf_TimLawanLogo, midhalf_TimLawanText, midhalf_GolLawanText, midhalf_ShootLawanText,
         midhalf_PossLawanText});
}

Routine InGameState_Script::ShowPopupEndFull() {
    co_await GameSeconds(0.2f);
    summary::Show(
        *this, *popupEndFull, *EndFull_HasilSementaraText, *EndFull_JudulBabakText,
        {EndFull_TimKitaLogo, EndFull_TimKitaText, EndFull_GolKitaText, EndFull_ShootKitaText, EndFull_PossKitaText},
        {EndFull_TimLawanLogo, EndFull_TimLawanText, EndFull_GolLawanText, EndFull_ShootLawanText,
         EndFull_PossLawanText});
}

// Judges the score and level as they stand at the call, so it has to run before the competition
// moves on, or the result would be measured against the wrong round.
void outcome::Describe(Match& game) {
    const ClassRuntime& match = *ClassRuntime::instance;
    // GetGameScoreCurrent copies this into the score it returns.
    game.currentLevel = match.level;
    const int points = Match::GetNilaiSkor(game.score_kita, game.score_lawan);
    const summary::Conclusion conclusion = summary::Of(match, points);
    game.EndResume_Judul->translate("TITLE_SELAMAT");
    game.EndResume_TerimaKasih->translate(
        game.score_kita > game.score_lawan ? "UCAPAN_SELAMAT" : "UCAPAN_TERIMA_KASIH_BERJUANG");
    // Done on the finished words, so the mark works in whichever wording carries it.
    game.EndResume_HasilKesimpulan->text(Utiliti::replace(conclusion.words, "_POIN_", text(points)));
    // Set either way, so a trophy from an earlier result does not stay.
    game.EndResume_Piala->setActive(conclusion.trophy);
    game.EndResume_Tim_Logo->picture(match.teamKita->getLogo());
    game.EndResume_Tim->text(match.teamKita->getNamaTim());
    game.EndResume_Tim_Shadow->text(match.teamKita->getNamaTim());
}

void InGameState_Script::ShowPopupEndResume() { MoveInArr({EndResume_Btn, popupEndResume}); }
