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
        .FIELD(outOfGroup)
        .FIELD(groupRows)
        .FIELD(otherMatches)
        .FIELD(otherResults);

constexpr size_t kCupGroupMatches = 3;
constexpr float kCupLoadsAfter_s = 0.5f;

// ---- the draw -------------------------------------------------------------------------------------------------------

std::string Cup::GenerateStrukturTurnamen(int timKita) {
    const BundleMatch& record = *ClassRuntime::instance->currentMatch;
    turnamenTimKita = timKita;
    FillPools();
    const Teams group = DrawGroup(record.arrTeamKualifikasi_16, record.arrTeamKualifikasi_16_groups, timKita, 4);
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
    for (const int team : arrTeam)
        if (group.size() < kCupGroupMatches && team != turnamenTimKita && !Utiliti::isIn(team, group))
            group.push_back(team);
    chance.shuffle(group);
    group.resize(kCupGroupMatches, -1);
    return group;
}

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
    if (stored.empty()) stored = GenerateStrukturTurnamen(turnamenTimKita);
    auto parts = Utiliti::split(stored, DELIMITER_STRUKTUR);
    parts.resize(4);
    turnamenFinalTim = TeamIn(parts[0]), turnamenSemiFinalTim = TeamIn(parts[1]);
    turnamenQuarterFinalTim = TeamIn(parts[2]);
    Teams& group = turnamenPenyisihanTimArr = Utiliti::splitToIntArr(parts[3], DELIMITER_TIM).value_or(Teams());
    group.resize(kCupGroupMatches, -1);
    turnamenTimArr = {group[2], group[1], group[0], turnamenQuarterFinalTim, turnamenSemiFinalTim, turnamenFinalTim};
}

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
    ResetStrukturTurnamen();
}

// ---- the screen -----------------------------------------------------------------------------------------------------

void Cup::Load() { loading.restart(LoadTurnamen()); }

Routine Cup::LoadTurnamen() {
    const int asked = ClassRuntime::instance->gameId;
    ForgetNextMatch();
    ShowProgress();   // what lies below it is still the last cup
    co_await RealSeconds(kCupLoadsAfter_s);
    HideProgress();
    if (ClassRuntime::instance->gameId == asked) ShowCup();
}

void Cup::ShowCup() {
    const int gameId = ClassRuntime::instance->gameId;
    turnamenTimKita = ShowFavourite();
    ShowTrophies(turnamenTimKita);
    if (turnamenTimKita < 0 || !ReadPlayableDraw()) return;
    GetCurrentState();
    const Results results = ClassHistori::ReadHistoryAsMap(gameId, turnamenTimKita, -1, -1);
    ShowBracket(arrTurnamenItem, results);
    HideComingOpponents(arrTurnamenItem, LEVEL_PEREMPAT_FINAL);
    ShowGroupPoints(results);
    ShowGroupTable(results);
    ShowOtherResults();
    ShowNextMatch(turnamenTimArr[CURRENT_LEVEL], GetLevelName(CURRENT_LEVEL), ClassTeam::StadiumOf(turnamenTimKita));
}

void Cup::ShowGroupPoints(const Results& results) {
    int points = 0;
    for (const auto& [level, played] : results)
        if (level <= LEVEL_PENYISIHAN_3) points += PointsOf(*played);
    txtGroupScore->text(text(points));
    txtGroupMinimumScore->text(text(MINIMUM_POIN_LOLOS_GROUP));
    pointsBar->value(std::min(float(points) / MINIMUM_POIN_LOLOS_GROUP, 1.f));
    outOfGroup->alpha(CURRENT_LEVEL > LEVEL_PENYISIHAN_3 ? 1 : TurnamenItem_Script::kWayAhead);
}

// ---- the other teams' matches ---------------------------------------------------------------------------------------

namespace {
struct OthersScore {
    int first, second;
};

/// Played out by the draw itself: it is the same whenever one looks, and nothing of it is stored.
OthersScore PlayedBetween(int first, int second, bool firstWins) {
    constexpr OthersScore kScores[] = {{1, 0}, {2, 1}, {2, 0}, {3, 1}, {1, 1}, {0, 1}, {1, 2}, {0, 0}, {0, 2}, {2, 2}};
    constexpr uint32_t kWonByFirst = 4;
    const uint32_t mixed = (uint32_t(first) * 2654435761u) ^ (uint32_t(second) * 40503u + 2166136261u);
    return kScores[(mixed >> 7) % (firstWins ? kWonByFirst : uint32_t(std::size(kScores)))];
}

std::string ResultLine(int first, int second, bool firstWins) {
    const OthersScore score = PlayedBetween(first, second, firstWins);
    return text(
        ClassTeam::getTeamName(first), " ", score.first, "-", score.second, " ", ClassTeam::getTeamName(second));
}
}   // namespace

void Cup::ShowGroupTable(const Results& results) {
    std::vector<std::pair<int, int>> table{{0, turnamenTimKita}};   // points, team
    for (size_t i = 0; i < kCupGroupMatches; ++i) table.emplace_back(0, turnamenTimArr[i]);
    for (int round = 0; round < std::min(CURRENT_LEVEL, int(kCupGroupMatches)); ++round) {
        auto &opponent = table[size_t(round) + 1], &one = table[size_t(round + 1) % 3 + 1],
             &other = table[size_t(round + 2) % 3 + 1];
        if (const auto played = results.find(round); played != results.end()) {
            const int points = PointsOf(*played->second);
            table.front().first += points;
            opponent.first += points == 1 ? 1 : 3 - points;
        }
        const OthersScore score = PlayedBetween(one.second, other.second, false);
        one.first += score.first > score.second ? 3 : score.first == score.second;
        other.first += score.second > score.first ? 3 : score.first == score.second;
    }
    std::ranges::stable_sort(table, std::greater(), [](const auto& row) { return row.first; });
    for (size_t i = 0; i < groupRows.size(); ++i) {
        const auto [points, team] = table.at(i);
        groupRows[i]->chosen(team == turnamenTimKita);
        groupRows[i]->object().find<Widget>("crest")->picture(ClassTeam::Registered(team)->getLogo());
        groupRows[i]->object().find<Widget>("team")->text(ClassTeam::getTeamName(team));
        groupRows[i]->object().find<Widget>("points")->text(text(points));
    }
}

/// Whom the user is going to meet has won, of course.
void Cup::ShowOtherResults() {
    const int round = CURRENT_LEVEL - 1;
    otherMatches->show(round >= 0);
    if (round < 0) return;
    if (round <= LEVEL_PENYISIHAN_3)
        return otherResults->text(
            ResultLine(turnamenTimArr[size_t(round + 1) % 3], turnamenTimArr[size_t(round + 2) % 3], false));
    Teams beaten = arrTeam;
    std::erase_if(beaten, [this](int team) { return team == turnamenTimKita || Utiliti::isIn(team, turnamenTimArr); });
    std::string lines;
    for (int level = round + 1; level <= LEVEL_FINAL && !beaten.empty(); ++level) {
        const int winner = turnamenTimArr[size_t(level)], loser = beaten[size_t(winner + round) % beaten.size()];
        lines += text(lines.empty() ? "" : "\n", ResultLine(winner, loser, true));
        std::erase(beaten, loser);
    }
    otherResults->text(lines);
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
