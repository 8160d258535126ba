/*
 * Runs a cup for one team: draws its six opponents, keeps the draw as one text, and shows the
 * bracket, the group table and the next match. Load begins a short wait that ends in ShowCup,
 * which takes the team, reads or draws the opponents into turnamenTimArr, finds the current level
 * and builds the views from the results in the history. turnamenTimArr is indexed by level, so the
 * draw has to be read before the views that use it. Klik_Play hands the next pair of teams to
 * ClassRuntime and then starts the match.
 */
#include "competitions/TurnamenManager_Script.hpp"

#include "competitions/ClassHistori.hpp"
#include "competitions/CupRows.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"

using Cup = TurnamenManager_Script;

static auto cupExposed =
    Cup::ExposeScreen<Cup>("TurnamenManager_Script")
        .FIELD(txtGroupScore)
        .FIELD(txtGroupMinimumScore)
        .FIELD(arrTurnamenItem)
        .FIELD(outOfGroup);

// Also the index in turnamenTimArr at which the knock-out opponents begin.
constexpr size_t kCupGroupMatches = 3;
constexpr float kCupLoadsAfter_s = 0.5f;

// ---- the draw -------------------------------------------------------------------------------------------------------

std::string Cup::GenerateStrukturTurnamen(int timKita) {
    const BundleMatch& record = *ClassRuntime::instance->currentMatch;
    turnamenTimKita = timKita;
    FillPools();
    const Teams group = DrawGroup(record.arrTeamKualifikasi_16, record.arrTeamKualifikasi_16_groups, timKita, 4);
    // Whoever is picked is barred from the picks that follow, so the final chooses first and the
    // quarter-final last.
    turnamenFinalTim = PickFree(arrFinal, {timKita}, arrTeam);
    turnamenSemiFinalTim = PickFree(arrSemiFinal, {timKita, turnamenFinalTim}, arrTeam);
    turnamenQuarterFinalTim =
        PickFree(arrQuarterFinal, {timKita, turnamenFinalTim, turnamenSemiFinalTim}, arrQuarterFinal);
    turnamenQuarterFinalTim = AnyBut(timKita, turnamenQuarterFinalTim);
    turnamenPenyisihanTimArr = CompleteGroup(group);
    return StructureText();
}

/// With too few candidates: the teams outside the knock-out, and then those in it.
Cup::Teams Cup::CompleteGroup(Teams group) const {
    if (group.size() < kCupGroupMatches) {
        const Teams taken{turnamenTimKita, turnamenFinalTim, turnamenSemiFinalTim, turnamenQuarterFinalTim};
        group = arrTeam;
        std::erase_if(group, [&](int team) { return Utiliti::isIn(team, taken); });
    }
    // Still short when arrTeam is small: from the own team, three knock-out opponents and one
    // other, the step above leaves one, and two of the knock-out opponents join the group as well.
    // This loop lets in neither the own team nor a repeat.
    for (const int team : arrTeam)
        if (group.size() < kCupGroupMatches && team != turnamenTimKita && !Utiliti::isIn(team, group))
            group.push_back(team);
    // Shuffled before the cut, so that chance decides which of four candidates drops out. Places
    // without a team become -1.
    chance.shuffle(group);
    group.resize(kCupGroupMatches, -1);
    return group;
}

// The group is a single fourth part: final 5, semi-final 8, quarter-final 12 and group 3, 7, 9
// give the parts 5, 8, 12 and 3xCTx7xCTx9. ReadStrukturTurnamen takes them by position, so the two
// must change together.
std::string Cup::StructureText() {
    const Teams knockOut{turnamenFinalTim, turnamenSemiFinalTim, turnamenQuarterFinalTim};
    return text(Utiliti::listToString(knockOut, DELIMITER_STRUKTUR), DELIMITER_STRUKTUR,
                Utiliti::listToString(turnamenPenyisihanTimArr, DELIMITER_TIM));
}

void Cup::SaveStrukturTurnamen() { StoreDraw(turnamenTimKita, StructureText()); }

void Cup::ResetStrukturTurnamen() {
    turnamenFinalTim = turnamenSemiFinalTim = turnamenQuarterFinalTim = 0;
    turnamenPenyisihanTimArr.clear();
    StoreDraw(turnamenTimKita, "");
}

void Cup::ReadStrukturTurnamen() {
    std::string stored = StoredDraw(turnamenTimKita);
    // A new draw goes through the same parsing as a stored one, which is what fills
    // turnamenTimArr.
    if (stored.empty()) stored = GenerateStrukturTurnamen(turnamenTimKita);
    auto parts = Utiliti::split(stored, DELIMITER_STRUKTUR);
    // A text with too few parts gets empty ones, so that the indices below exist.
    parts.resize(4);
    turnamenFinalTim = TeamIn(parts[0]), turnamenSemiFinalTim = TeamIn(parts[1]);
    turnamenQuarterFinalTim = TeamIn(parts[2]);
    Teams& group = turnamenPenyisihanTimArr = Utiliti::splitToIntArr(parts[3], DELIMITER_TIM).value_or(Teams());
    group.resize(kCupGroupMatches, -1);
    // The group goes in backwards to make the index the level: group 3, 7, 9 with 12, 8, 5 becomes
    // 9, 7, 3, 12, 8, 5.
    turnamenTimArr = {group[2], group[1], group[0], turnamenQuarterFinalTim, turnamenSemiFinalTim, turnamenFinalTim};
}

// An unplayable draw is dropped and drawn again once. If that fails too the answer is false, and
// ShowCup stops before the bracket.
bool Cup::ReadPlayableDraw() {
    ReadStrukturTurnamen();
    if (ValidateTeam(turnamenTimArr)) return true;
    ResetStrukturTurnamen();
    ReadStrukturTurnamen();
    return ValidateTeam(turnamenTimArr);
}

// ---- where the team stands ------------------------------------------------------------------------------------------

void Cup::GetCurrentState() {
    const ClassRuntime& match = *ClassRuntime::instance;
    CURRENT_LEVEL = ClassHistori::GetActiveLevel(match.currentMatch->id, match.teamKitaId);
    KeepLevelWithin(LEVEL_FINAL + 1);
}

std::string Cup::GetCurrentLevelName() {
    GetCurrentState();
    return GetLevelName(CURRENT_LEVEL);
}

void Cup::ResetTurnamen() {
    const ClassRuntime& match = *ClassRuntime::instance;
    ClassHistori::SetActiveLevel(match.gameId, match.teamKitaId, CURRENT_LEVEL = 0);
    ClassHistori::ResetHistory(match.gameId, match.teamKitaId, match.teamLawanId, -1);
    // Goes by turnamenTimKita, which ShowCup sets, and not by the team in ClassRuntime.
    ResetStrukturTurnamen();
}

// ---- the screen -----------------------------------------------------------------------------------------------------

void Cup::Load() { loading.restart(LoadTurnamen()); }

Routine Cup::LoadTurnamen() {
    const int asked = ClassRuntime::instance->gameId;
    // Klik_Play asks for a next match first, so a tap during the wait does not start one of the
    // last cup.
    ForgetNextMatch();
    ShowProgress();   // what lies below it is still the last cup
    co_await RealSeconds(kCupLoadsAfter_s);
    HideProgress();
    // The player may have gone to another cup during the wait; then this load shows nothing.
    if (ClassRuntime::instance->gameId == asked) ShowCup();
}

void Cup::ShowCup() {
    turnamenTimKita = ShowFavourite();
    ShowTrophies(turnamenTimKita);
    if (turnamenTimKita < 0 || !ReadPlayableDraw()) return;
    GetCurrentState();
    const Results results = ResultsOfThisTime();
    ShowBracket(arrTurnamenItem, results);
    HideComingOpponents(arrTurnamenItem, LEVEL_PEREMPAT_FINAL);
    ShowGroupPoints(results);
    ShowOthers(results);
    ShowNextMatch(turnamenTimArr[CURRENT_LEVEL], GetLevelName(CURRENT_LEVEL), ClassTeam::StadiumOf(turnamenTimKita));
}

/// Once a round is played again, what followed it the last time no longer counts.
Cup::Results Cup::ResultsOfThisTime() const {
    const auto played = ClassHistori::ReadHistory(ClassRuntime::instance->gameId, turnamenTimKita, -1, -1);
    Results results;
    for (const ClassMatchPtr& match : played) results[match->level] = match;
    // Played levels 0, 1, 2, 3 and then 0, 1 again: the later 0 and 1 have replaced the earlier
    // ones, the last level is 1, and 2 and 3 go.
    if (!played.empty()) results.erase(results.upper_bound(played.back()->level), results.end());
    return results;
}

void Cup::ShowGroupPoints(const Results& results) {
    int points = 0;
    for (const auto& [level, played] : results)
        if (level <= LEVEL_PENYISIHAN_3) points += PointsOf(*played);
    txtGroupScore->text(text(points));
    txtGroupMinimumScore->text(text(MINIMUM_POIN_LOLOS_GROUP));
    // Divided as float, since whole numbers would leave the bar at 0 until the minimum is reached.
    // More points than needed still give 1.
    pointsBar->value(std::min(float(points) / MINIMUM_POIN_LOLOS_GROUP, 1.f));
    outOfGroup->alpha(CURRENT_LEVEL > LEVEL_PENYISIHAN_3 ? 1 : TurnamenItem_Script::kWayAhead);
}

void Cup::ShowOthers(const Results& results) {
    const Teams group(turnamenTimArr.begin(), turnamenTimArr.begin() + kCupGroupMatches),
        knockOut(turnamenTimArr.begin() + kCupGroupMatches, turnamenTimArr.end());
    const others::Standing standing =
        others::PlayGroup({turnamenTimKita, group, MINIMUM_POIN_LOLOS_GROUP, knockOut}, results);
    ShowGroupTable(standing.table);
    // The results are sorted by level, so the last entry is the furthest match played; -1 stands
    // for none.
    const int lastPlayed = results.empty() ? -1 : results.rbegin()->first;
    if (lastPlayed < LEVEL_PEREMPAT_FINAL) return ShowOtherResults(standing.lastRound);
    // A stored draw is read without filling the pools, yet the rest of the knock-out is made up
    // from arrQuarterFinal.
    FillPools();
    ShowOtherResults(others::PlayKnockOut(knockOut, RestOfKnockOut(knockOut, arrQuarterFinal, standing.table),
                                          lastPlayed - LEVEL_PEREMPAT_FINAL, *results.at(lastPlayed)));
}

void Cup::Klik_Play_Test() {
    ClassRuntime::instance->SetProps(turnamenTimKita, turnamenTimArr.at(CURRENT_LEVEL), CURRENT_LEVEL, LEVEL_FINAL, -1);
}

void Cup::Klik_Play() {
    if (!HasNextMatch()) return;
    Klik_Play_Test();
    MatchManager_Script::instance->Klik_Play();
}

void Cup::Klik_Restart_Confirm_Yes() {
    if (!loading.running()) {   // else team and draw may still be another cup's
        ResetTurnamen();
        Load();
    }
    Klik_Restart_Confirm_No();
}

void Cup::LoadPialaUI(const ClassPiala& piala) { ShowTrophysBracket(piala, piala.listMatch); }

void Cup::Klik_Piala(const ClassPiala& piala) {
    LoadPialaUI(piala);
    Klik_Popup_Piala_Open();
}
