/*
 * Draws a team's way through the world cup, keeps it as one text per team and works out which
 * match comes next. ReadPlayableDraw is the way in: it reads the stored draw, or makes one, into
 * the group fixtures and the four knock-out opponents in turnamenTimArr. GetCurrentState then
 * takes round and level from the history into CURRENT_PUTARAN and CURRENT_LEVEL, which pick the
 * opponent that SetUpNextMatch passes to ClassRuntime. turnamenTimKita has to be set before a draw
 * is read or stored. A reset clears a round's history together with the whole draw, so the next
 * reading draws anew.
 */
#include "competitions/PialaDuniaManager_Script.hpp"

#include <algorithm>

#include "competitions/ClassHistori.hpp"
#include "competitions/ClassTurnamen.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Bahasa.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"

using WorldCup = PialaDuniaManager_Script;

// ---- names ----------------------------------------------------------------------------------------------------------

std::string WorldCup::GetNamaPutaran(int putaran) {
    // A round out of range takes the nearest name instead of reading outside the array.
    return Bahasa::Translate(arrPutaran[std::clamp(putaran, PUTARAN_1, PUTARAN_16)]);
}

std::string WorldCup::GetLevelName(int level) {
    return ClassTurnamen::GetLevelName(level - LEVEL_FINAL + ClassTurnamen::LEVEL_FINAL);   // counted from the final
}

std::string WorldCup::KnockOutName(int level) {
    return level == LEVEL_PERDELAPAN_FINAL ? Bahasa::Translate("BABAK_PERDELAPAN_FINAL") : GetLevelName(level);
}

std::string WorldCup::GetCurrentLevelName() {
    // Asking for the name also overwrites CURRENT_LEVEL and CURRENT_PUTARAN with what the history
    // holds.
    GetCurrentState();
    return KnockOutName(CURRENT_LEVEL);
}

std::string WorldCup::GetInfoCapaian(int gameId) {
    const int id = store().getTimJagoan(gameId, -1);
    const ClassTeamPtr team = ClassTeam::Registered(id);
    const auto& all = BundleManager_Script::instance->listMatch;
    const auto cup = std::ranges::find(all, gameId, [](const auto& competition) { return competition->id; });
    // The cup asked about need not be the current one, so its first round is looked up in the
    // list, with PUTARAN_1 if it isn't there.
    const int first = cup == all.end() ? PUTARAN_1 : (*cup)->putaran_start;
    // A stored round before the cup's first is raised to it. Levels count from 0, so level 0 reads
    // "Match 1".
    return text(team ? team->getNamaTim() : text("Team ID ", id), " | ",
                GetNamaPutaran(std::max(ClassHistori::GetActivePutaran(gameId, id), first)), " | Match ",
                ClassHistori::GetActiveLevel(gameId, id) + 1);
}

// ---- the draw -------------------------------------------------------------------------------------------------------

WorldCup::Fixtures WorldCup::GetKandang(const Teams& arr) {
    Fixtures fixtures;
    // The digit after the x is the away flag that FixturesOf reads back: "25x0" is team 25, not
    // away.
    for (const int team : arr) fixtures.push_back(text(team, "x0"));
    return fixtures;
}

WorldCup::Fixtures WorldCup::GetKandangTandang(const Teams& arr) {
    // Each opponent comes twice, the return match half the list later with the ground swapped.
    // Teams 7 and 9 may give 7x1, 9x0, 7x0, 9x1.
    Fixtures fixtures(2 * arr.size());
    for (size_t i = 0; i < arr.size(); ++i) {
        const int away = chance.whole(0, 99) > 49;
        fixtures[i] = text(arr[i], "x", away);
        fixtures[i + arr.size()] = text(arr[i], "x", 1 - away);
    }
    return fixtures;
}

std::string WorldCup::GenerateStrukturTurnamen(int timKita) {
    const BundleMatch& record = *ClassRuntime::instance->currentMatch;
    // Has to come before the draws, since DrawKnockOut keeps this team out of its picks.
    turnamenTimKita = timKita;
    FillPools();
    turnamenKualifikasi_1_TimArr =
        GetKandang(DrawGroup(record.arrTeamKualifikasi_1, record.arrTeamKualifikasi_1_groups, timKita, 5));
    turnamenKualifikasi_2_TimArr =
        GetKandang(DrawGroup(record.arrTeamKualifikasi_2, record.arrTeamKualifikasi_2_groups, timKita, 6));
    turnamenKualifikasi_32_TimArr =
        GetKandang(DrawGroup(record.arrTeamKualifikasi_32, record.arrTeamKualifikasi_32_groups, timKita, 4));
    // This last group is not kept in the structure. It only supplies the teams for DrawKnockOut.
    DrawKnockOut(DrawGroup(record.arrTeamKualifikasi_16, record.arrTeamKualifikasi_16_groups, timKita, 4));
    // The text is handed back without being stored, which is left to SaveStrukturTurnamen.
    return StructureText();
}

void WorldCup::DrawKnockOut(const Teams& lastSixteen) {
    // The final is drawn first, and the group that supplies the first knock-out opponent is ruled
    // out for it.
    Teams noFinalists = lastSixteen;
    noFinalists.push_back(turnamenTimKita);
    turnamenFinalTim = PickFree(arrFinal, noFinalists, arrTeam);

    Teams taken{turnamenTimKita, turnamenFinalTim};
    // Each pick joins the taken teams before the next one is made, so that a team isn't met twice.
    taken.push_back(turnamenSemiFinalTim = PickFree(arrSemiFinal, taken, arrTeam));
    turnamenQuarterFinalTim = PickFree(arrQuarterFinal, taken, arrQuarterFinal);
    // If the finalist comes from that group after all, the quarter-finalist is chosen again by
    // LastFree, with the first choice passed along.
    if (Utiliti::isIn(turnamenFinalTim, lastSixteen))
        turnamenQuarterFinalTim = LastFree(arrQuarterFinal, taken, turnamenQuarterFinalTim);
    taken.push_back(turnamenQuarterFinalTim = AnyBut(turnamenTimKita, turnamenQuarterFinalTim));
    turnamenPerdelapanFinalTim = PickFree(lastSixteen, taken, lastSixteen);
}

std::string WorldCup::StructureText() const {
    // Seven parts, each followed by the delimiter: three lists of fixtures, then the opponents
    // from the first knock-out match to the final. ReadStrukturTurnamen takes them by position, so
    // the order has to change in both.
    std::string structure;
    for (const Fixtures* round :
         {&turnamenKualifikasi_1_TimArr, &turnamenKualifikasi_2_TimArr, &turnamenKualifikasi_32_TimArr})
        structure += Utiliti::listToString(*round, ";") + DELIMITER_STRUKTUR;
    for (const int team : {turnamenPerdelapanFinalTim, turnamenQuarterFinalTim, turnamenSemiFinalTim, turnamenFinalTim})
        structure += text(team, DELIMITER_STRUKTUR);
    return structure;
}

void WorldCup::SaveStrukturTurnamen() { StoreDraw(turnamenTimKita, StructureText()); }

void WorldCup::ResetStrukturTurnamen() {
    turnamenPerdelapanFinalTim = turnamenQuarterFinalTim = turnamenSemiFinalTim = turnamenFinalTim = 0;
    turnamenKualifikasi_1_TimArr = turnamenKualifikasi_2_TimArr = turnamenKualifikasi_32_TimArr = {};
    // An empty text counts as no draw, which makes the next ReadStrukturTurnamen generate one.
    // Until then turnamenTimArr keeps its old teams.
    StoreDraw(turnamenTimKita, "");
}

void WorldCup::ReadStrukturTurnamen() {
    std::string stored = StoredDraw(turnamenTimKita);
    // A new draw is taken apart just like a stored one, so both fill the fields in the same way.
    if (stored.empty()) stored = GenerateStrukturTurnamen(turnamenTimKita);
    auto parts = Utiliti::split(stored, DELIMITER_STRUKTUR);
    // A text with fewer parts is filled up with empty ones, so that the indexes below exist. What
    // follows the seventh is dropped.
    parts.resize(7);
    turnamenKualifikasi_1_TimArr = Utiliti::split(parts[0], ";");
    turnamenKualifikasi_2_TimArr = Utiliti::split(parts[1], ";");
    turnamenKualifikasi_32_TimArr = Utiliti::split(parts[2], ";");
    turnamenPerdelapanFinalTim = TeamIn(parts[3]), turnamenQuarterFinalTim = TeamIn(parts[4]);
    turnamenSemiFinalTim = TeamIn(parts[5]), turnamenFinalTim = TeamIn(parts[6]);
    // The order is that of the levels, as GetCurrentLawan takes the opponent by CURRENT_LEVEL.
    turnamenTimArr = {turnamenPerdelapanFinalTim, turnamenQuarterFinalTim, turnamenSemiFinalTim, turnamenFinalTim};
}

std::vector<WorldCup::Fixture> WorldCup::FixturesOf(int round) const {
    std::vector<Fixture> fixtures;
    // Any round but the first two gets the fixtures of PUTARAN_32, so callers have to rule out the
    // knock-out themselves.
    for (const std::string& entry : round == PUTARAN_1   ? turnamenKualifikasi_1_TimArr
                                    : round == PUTARAN_2 ? turnamenKualifikasi_2_TimArr
                                                         : turnamenKualifikasi_32_TimArr) {
        auto fields = Utiliti::split(entry, "x");
        // An entry without an x still gets a second field, which is empty and so means not away.
        fields.resize(2);
        fixtures.push_back({TeamIn(fields[0]), fields[1] == "1"});
    }
    return fixtures;
}

/// One unknown team in a round that is played would end the campaign there.
bool WorldCup::IsDrawPlayable() const {
    Teams opponents = turnamenTimArr;
    // Rounds before the cup's first are not checked, as they are not played. A cup that begins
    // with the knock-out skips the loop and needs only its four opponents.
    for (int round = FirstRound(); round <= PUTARAN_32; ++round) {
        const auto fixtures = FixturesOf(round);
        if (fixtures.empty()) return false;
        for (const Fixture& fixture : fixtures) opponents.push_back(fixture.team);
    }
    return ValidateTeam(opponents);
}

bool WorldCup::ReadPlayableDraw() {
    ReadStrukturTurnamen();
    if (IsDrawPlayable()) return true;
    // The stored draw is given up, so the second reading has to generate one. If that can't be
    // played either, the result is false and LoadTurnamen stops.
    ResetStrukturTurnamen();
    ReadStrukturTurnamen();
    return IsDrawPlayable();
}

// ---- where the team stands ------------------------------------------------------------------------------------------

int WorldCup::FirstRound() {
    return std::clamp(ClassRuntime::instance->currentMatch->putaran_start, PUTARAN_1, PUTARAN_16);
}

void WorldCup::GetCurrentState() {
    const ClassRuntime& match = *ClassRuntime::instance;
    // The team is the runtime's teamKitaId, not turnamenTimKita. The level comes as stored, and
    // LoadTurnamen limits it afterwards.
    CURRENT_LEVEL = ClassHistori::GetActiveLevel(match.currentMatch->id, match.teamKitaId);
    CURRENT_PUTARAN =
        std::clamp(ClassHistori::GetActivePutaran(match.currentMatch->id, match.teamKitaId), FirstRound(), PUTARAN_16);
}

int WorldCup::GetCurrentLawan() const {
    // at() throws for a level outside the round, so the level has to be limited before.
    return InKnockOut() ? turnamenTimArr.at(CURRENT_LEVEL) : FixturesOf(CURRENT_PUTARAN).at(CURRENT_LEVEL).team;
}

int WorldCup::GetMaximumMatchScheduleKualifikasi(int putaran) const {
    // The knock-out has no such schedule and gives -1.
    return putaran < PUTARAN_1 || putaran > PUTARAN_32 ? -1 : int(FixturesOf(putaran).size());
}

int WorldCup::HitungKualifikasiPoint() const {
    int points = 0;
    for (const ClassMatchPtr& played :
         ClassHistori::ReadHistory(ClassRuntime::instance->gameId, turnamenTimKita, -1, CURRENT_PUTARAN))
        points += PointsOf(*played);
    return points;
}

int WorldCup::HitungKualifikasiMatchNum() const {
    return int(ClassHistori::ReadHistory(ClassRuntime::instance->gameId, turnamenTimKita, -1, CURRENT_PUTARAN).size());
}

/// A qualifying round keeps its first half.
int WorldCup::RepeatedFrom(int putaran, int level) const {
    // Of five matches the middle is 2: from level 3 the team goes back to 2, from level 1 to 0.
    // PUTARAN_32 and the knock-out begin again at 0.
    const int middle = GetMaximumMatchScheduleKualifikasi(putaran) / 2;
    return putaran <= PUTARAN_2 && level >= middle ? middle : 0;
}

// ---- playing, and beginning anew ------------------------------------------------------------------------------------

std::string WorldCup::SpecialStadium() const {
    // Empty tells LoadTurnamen to use the ground of one of the teams. From PUTARAN_32 on there is
    // a name in any case.
    if (CURRENT_PUTARAN < PUTARAN_32) return "";
    const std::string& named = ClassRuntime::instance->currentMatch->stadium_16;
    return named.empty() ? "International Stadium" : named;
}

void WorldCup::SetUpNextMatch() const {
    const int last = InKnockOut() ? LEVEL_FINAL : GetMaximumMatchScheduleKualifikasi(CURRENT_PUTARAN);
    // Relies on the draw and the current state having been read, and reads neither itself.
    ClassRuntime::instance->SetProps(turnamenTimKita, GetCurrentLawan(), CURRENT_LEVEL, last, CURRENT_PUTARAN);
}

void WorldCup::Klik_Play() {
    if (!HasNextMatch()) return;
    // Stadium and match go into the runtime before MatchManager_Script takes over.
    ClassRuntime::instance->namaStadionKhusus = SpecialStadium();
    SetUpNextMatch();
    MatchManager_Script::instance->Klik_Play();
}

void WorldCup::Klik_Play_Test() {
    // Prepares the match without starting it, and reads the state anew instead of relying on
    // LoadTurnamen.
    GetCurrentState();
    SetUpNextMatch();
}

void WorldCup::ResetTurnamen(int putaran) {
    const ClassRuntime& match = *ClassRuntime::instance;
    // The round kept here is raised to the cup's first, while the one stored below is as passed.
    // GetCurrentState raises that on reading.
    CURRENT_LEVEL = 0, CURRENT_PUTARAN = std::max(putaran, FirstRound());
    ClassHistori::SetActiveLevel(match.gameId, match.teamKitaId, 0);
    ClassHistori::SetActivePutaran(match.gameId, match.teamKitaId, putaran);
    ClassHistori::ResetHistory(match.gameId, match.teamKitaId, match.teamLawanId, putaran);
    // The draw covers all rounds, so restarting one also replaces the opponents of the others.
    ResetStrukturTurnamen();
}

void WorldCup::Klik_Restart_Confirm_Yes() {
    // The reset has to come first, because LoadTurnamen then finds no draw and shows a new one.
    ResetTurnamen(CURRENT_PUTARAN);
    LoadTurnamen();
    Klik_Restart_Confirm_No();
}

void WorldCup::Klik_ResetAll() {
    for (int round = PUTARAN_16; round >= PUTARAN_1; --round) ResetTurnamen(round);   // the last one stays active
    // CURRENT_PUTARAN is the cup's first round by now. It is reset once more, and the screen is
    // loaded once, after all rounds are cleared.
    Klik_Restart_Confirm_Yes();
}
