// The world cup's screen: the round that is played next, and the rounds of a trophy.
#include <algorithm>

#include "competitions/ClassHistori.hpp"
#include "competitions/CupRows.hpp"
#include "competitions/PialaDuniaManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "engine/ui/widgets.hpp"

using WorldCup = PialaDuniaManager_Script;

// As a static, this registers the screen while the program starts, so no call has to do it.
static auto worldCupExposed =
    WorldCup::ExposeScreen<WorldCup>("PialaDuniaManager_Script")
        .FIELD(CURRENT_PUTARAN)
        .FIELD(judulPutaranTxt)
        .FIELD(judulPutaranScheduleTxt)
        .FIELD(putaranPointer)
        .FIELD(arrPutaranStepMenu)
        .FIELD(putaranTreeView)
        .FIELD(putaranTreeViewInfo)
        .FIELD(putaranTable)
        .FIELD(poinMinimumTxt)
        .FIELD(poinAchievementTxt)
        .FIELD(groupMembers)
        .FIELD(groupTable)
        .FIELD(memberTemplate)
        .FIELD(fixtureList)
        .FIELD(fixtureTemplate)
        .FIELD(arrTurnamen16Item)
        .FIELD(arrPutaranPiala)
        .FIELD(trophyTabs)
        .FIELD(pialaContentKualifikasi)
        .FIELD(judulPutaranKualifikasiPiala)
        .FIELD(trophyFixtureList)
        .FIELD(pialaContentEnd)
        .HANDLER(Klik_ResetAll)
        .HANDLER(Klik_Piala_Putaran);

// An index outside the list hides all the parts. A bool works as an index too: false shows the
// first part, true the second.
static void ShowOnlyOneOf(const std::vector<Ref<Widget>>& parts, int shown) {
    for (int i = 0; i < int(parts.size()); ++i) parts[i]->show(i == shown);
}

// ---- the round being played -----------------------------------------------------------------------------------------

/// It all happens within the frame, so the overlay never has to come up.
void WorldCup::LoadTurnamen() {
    ClassRuntime& match = *ClassRuntime::instance;
    HideProgress();
    // This comes before the early return, so that without a favourite or a playable draw no
    // earlier match is left to be started.
    ForgetNextMatch();
    turnamenTimKita = ShowFavourite();
    ShowTrophies(turnamenTimKita);
    // turnamenTimKita has to be set by now, since the draw is read under that team.
    if (turnamenTimKita < 0 || !ReadPlayableDraw()) return;
    GetCurrentState();
    // The limit is a count, not the last level, hence the 1 added to LEVEL_FINAL. It depends on
    // the round, so GetCurrentState has to run first.
    KeepLevelWithin(InKnockOut() ? LEVEL_FINAL + 1 : GetMaximumMatchScheduleKualifikasi(CURRENT_PUTARAN));

    const Results results = ClassHistori::ReadHistoryAsMap(match.gameId, turnamenTimKita, -1, CURRENT_PUTARAN);
    ShowRoundHead();
    if (InKnockOut()) ShowKnockOut(results);
    else ShowGroupRound(results);

    // fixtureRows are built by ShowGroupRound, so this can't move above it. From PUTARAN_32 on, no
    // side has the home ground and the value is 0.
    match.kandang = CURRENT_PUTARAN < PUTARAN_32 ? fixtureRows.at(CURRENT_LEVEL)->kandangTandang : 0;
    const int opponent = GetCurrentLawan();
    // An empty name means an ordinary ground: the opponent's if kandang is 1, else that of the
    // user's team.
    const std::string special = SpecialStadium();
    ShowNextMatch(opponent, InKnockOut() ? GetCurrentLevelName() : Bahasa::Translate("BABAK_PENYISIHAN_GRUP"),
                  special.empty() ? ClassTeam::StadiumOf(match.kandang == 1 ? opponent : turnamenTimKita) : special);
}

void WorldCup::ShowRoundHead() {
    judulPutaranTxt->translate(arrPutaran[CURRENT_PUTARAN]);
    judulPutaranScheduleTxt->translate(arrPutaranSchedule[CURRENT_PUTARAN]);
    ShowOnlyOneOf(putaranPointer, CURRENT_PUTARAN);
    UpdatePutaranStepView();
    // Each pair holds the part for the group rounds first and the one for the knock-out second.
    for (const auto* pair : {&putaranTreeView, &putaranTreeViewInfo, &putaranTable}) ShowOnlyOneOf(*pair, InKnockOut());
}

void WorldCup::UpdatePutaranStepView() {
    // A cup may begin later than PUTARAN_1, and the steps before its first round are hidden.
    for (int round = 0; round < int(arrPutaranStepMenu.size()); ++round)
        arrPutaranStepMenu[round]->show(round >= FirstRound());
}

void WorldCup::ShowKnockOut(Results results) {
    // Only levels before the current one count as played: at level 2 the records of 0 and 1 stay.
    // The map is a copy, so the caller keeps all of its own.
    results.erase(results.lower_bound(CURRENT_LEVEL), results.end());
    ShowBracket(arrTurnamen16Item, results);
    HideComingOpponents(arrTurnamen16Item, LEVEL_PERDELAPAN_FINAL);
    ShowOthersOfKnockOut(results);
}

void WorldCup::ShowOthersOfKnockOut(const Results& results) {
    const ClassRuntime& match = *ClassRuntime::instance;
    // The group before the knock-out is worked out again even when its table stays hidden, because
    // RestOfKnockOut ranks the remaining teams by it.
    const Results inGroup = ClassHistori::ReadHistoryAsMap(match.gameId, turnamenTimKita, -1, PUTARAN_32);
    Teams met;   // by the records: a knock-out that was restarted has drawn the groups anew
    // The map runs by level, which gives the opponents in the order in which PlayGroup expects
    // them.
    for (const auto& [level, played] : inGroup) met.push_back(played->lawan->id);
    const others::Standing group =
        others::PlayGroup({turnamenTimKita, met, putaranMinimumPointsNew[PUTARAN_32], turnamenTimArr}, inGroup);
    // The table shows until the first knock-out match is behind the team. A cup that begins with
    // the knock-out has no group records and never shows it.
    groupTable->show(results.empty() && !met.empty());
    ShowGroupTable(group.table);
    if (results.empty()) return ShowOtherResults(group.lastRound);
    FillPools();
    // The last entry is the latest match played, and its level is the round whose other matches
    // are shown. Given enough candidates, the four opponents' branches yield 7 other matches after
    // level 0, 3 after level 1, 1 after level 2 and none after the final.
    const auto& [round, own] = *results.rbegin();
    const Teams rest = RestOfKnockOut(turnamenTimArr, PoolOf(match.currentMatch->arrTeamKualifikasi_16), group.table);
    ShowOtherResults(others::PlayKnockOut(turnamenTimArr, rest, round, *own));
}

void WorldCup::ShowGroupRound(const Results& results) {
    const auto fixtures = FixturesOf(CURRENT_PUTARAN);
    const int last = int(fixtures.size()) - 1;
    // MINIMUM_POIN is set in here, and PlayGroup below needs it for this round.
    ShowGroupPoints();
    Teams opponents;
    for (const Fixture& fixture : fixtures) opponents.push_back(fixture.team);
    // The knock-out opponents are passed as well, so that those who are in this group finish it
    // among the first two.
    const others::Standing standing =
        others::PlayGroup({turnamenTimKita, opponents, MINIMUM_POIN, turnamenTimArr}, results);
    ShowGroupMembers(standing.table);
    ShowOtherResults(standing.lastRound);
    fixtureList->clear();
    // Rows are added again from level 0, so that the index of a row is its level. LoadTurnamen
    // relies on that.
    fixtureRows.clear();
    for (int level = 0; level <= last; ++level) {
        const auto row = fixtureList->add(fixtureTemplate, text("fixture-", level + 1));
        row->kita = ClassRuntime::instance->teamKita, row->lawan = ClassTeam::Registered(fixtures[level].team);
        row->kandangTandang = fixtures[level].away;
        row->level = level;
        // Records from the current level on stay hidden, except at the last level, where the
        // finished round shows in full. With five fixtures, level 2 shows the scores of rows 0 and
        // 1, and level 4 those of all rows that have a record.
        if (results.contains(level) && (level < CURRENT_LEVEL || CURRENT_LEVEL == last))
            row->skorKita = results.at(level)->skorKita, row->skorLawan = results.at(level)->skorLawan;
        row->SetUI();
        row->SetAktif(level == CURRENT_LEVEL);
        fixtureRows.push_back(row);
    }
}

void WorldCup::ShowGroupPoints() {
    MINIMUM_POIN = putaranMinimumPointsNew[CURRENT_PUTARAN];
    ACHIEVEMENT_POIN = HitungKualifikasiPoint();
    poinMinimumTxt->text(text(MINIMUM_POIN));
    poinAchievementTxt->text(text(ACHIEVEMENT_POIN));
    // The bar is full at 1, however many points there are: 4 of 10 give 0.4, 12 of 10 give 1.
    pointsBar->value(std::min(float(ACHIEVEMENT_POIN) / float(MINIMUM_POIN), 1.f));
}

void WorldCup::ShowGroupMembers(const std::vector<others::Place>& table) {
    groupMembers->clear();
    for (const others::Place& place : table) {
        // The pointer is used unchecked. For the opponents, ReadPlayableDraw has run ValidateTeam
        // before the screen gets here.
        const ClassTeam& team = *ClassTeam::Registered(place.team);
        const auto member = groupMembers->add(memberTemplate, text("member-", place.team));
        member->find<Widget>("crest")->picture(team.getLogo());
        member->find<Widget>("team")->text(team.getNamaTim());
        member->find<Widget>("points")->text(text(place.points));
        member->chosen(place.team == turnamenTimKita);
    }
}

// ---- a trophy -------------------------------------------------------------------------------------------------------

void WorldCup::Klik_Piala(const ClassPiala& piala) {
    // This has to be stored first, as Klik_Piala_Putaran draws from pialaCurrent and not from an
    // argument.
    pialaCurrent = piala;
    for (int round = 0; round < int(trophyTabs.size()); ++round)
        trophyTabs[round]->show(piala.mapMatchPutaran.contains(round));
    // The round looked at last is kept if this trophy has it, else LoadPialaDetailUI moves to
    // another.
    Klik_Piala_Putaran(putaranPiala);
    Klik_Popup_Piala_Open();
}

void WorldCup::Klik_Piala_Putaran(int posisi) {
    putaranPiala = posisi;
    // This may change putaranPiala, so everything that depends on the round comes after it.
    LoadPialaDetailUI(pialaCurrent);
    ShowOnlyOneOf(arrPutaranPiala, putaranPiala);
    pialaContentEnd->show(putaranPiala > PUTARAN_32);
    pialaContentKualifikasi->show(putaranPiala <= PUTARAN_32);
    judulPutaranKualifikasiPiala->text(GetNamaPutaran(putaranPiala));
}

void WorldCup::LoadPialaDetailUI(const ClassPiala& piala) {
    // A copy, because the [] used below adds an empty list for a round that is absent.
    auto rounds = piala.mapMatchPutaran;
    // Falls back to the earliest round recorded: with matches in rounds 2 and 3 only, a wish for
    // round 0 becomes 2. It has to precede the first [], which would make an empty round look
    // recorded.
    if (!rounds.contains(putaranPiala) && !rounds.empty()) putaranPiala = rounds.begin()->first;
    ShowTrophysBracket(piala, rounds[PUTARAN_16]);
    trophyFixtureList->clear();
    // The knock-out has its bracket instead of a list, which is already cleared at this point.
    if (putaranPiala > PUTARAN_32) return;
    int level = 0;
    for (const ClassMatchPtr& played : rounds[putaranPiala]) {
        const auto row = trophyFixtureList->add(fixtureTemplate, text("fixture-", level + 1));
        row->kita = played->kita, row->lawan = played->lawan;
        row->kandangTandang = played->kandang;
        row->skorKita = played->skorKita, row->skorLawan = played->skorLawan;
        // Rows are numbered by their place in the trophy's list, not by a stored level.
        row->level = level++;
        row->txtTanggal->text(played->tanggal);
        row->SetUI();
    }
}
