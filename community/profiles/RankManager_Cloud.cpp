// The player's progress as three texts of the cloud save. Pieces of a wrong form are skipped on the way back,
// and nothing that comes back lowers what is here.
#include "community/profiles/RankManager_Script.hpp"
#include "competitions/ClassHistori.hpp"
#include "competitions/ClassPiala.hpp"
#include "competitions/CupDraw.hpp"
#include "competitions/LigaPutaranResult.hpp"
#include "competitions/MatchManager_League.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

namespace {
/// A list of numbered entries: each begins with `item`, and `inside` parts its number from its text.
struct CloudList {
    // With "wdITEMdw" and "wdINSIDEdw", competition 5 and the value "3-1" become
    // "wdITEMdw5wdINSIDEdw3-1".
    std::string_view item, inside;

    std::string Entry(int number, std::string_view value) const { return text(item, number, inside, value); }
    // A piece counts only if `inside` parts it into exactly two, so a value that contains that
    // separator itself is lost. Order and repeated numbers are kept as they come; unreadableNumber
    // lets the caller tell a broken number from a real one.
    std::vector<std::pair<int, std::string>> Read(std::string_view data, int unreadableNumber = 0) const {
        std::vector<std::pair<int, std::string>> entries;
        for (const std::string& piece : Utiliti::split(data, item))
            if (const auto parts = Utiliti::split(piece, inside); parts.size() == 2)
                entries.emplace_back(Utiliti::parseInt(parts[0], unreadableNumber), parts[1]);
        return entries;
    }
};

// These texts are nested: a progress entry holds fields, and a field may hold a list of histories
// or shelves. Each level therefore needs separators that do not occur in the levels inside it, and
// changing one makes saves already written unreadable.
constexpr std::string_view DelimiterChallengeAchievement = "ChxhC", DELIMITER_ACHIEVEMENT_MATCH_ITEM = "xDELACHMATCHx";
constexpr std::string_view DELIMITER_MATCH_ITEM = "xxMATCH_ITEMxx",
                           DELIMITER_MATCH_ITEM_INSIDE = "xxMATCH_ITEM_INSIDExx";
constexpr std::string_view DELIMITER_DATA_ITEM = "xxDATA_ITEMxx";
constexpr std::string_view DELIMITER_HISTORIS_ITEM = "nITEMn", DELIMITER_HISTORIS_INSIDE = "nINSIDEn";
constexpr CloudList kCloudChallenges{";", DelimiterChallengeAchievement};
constexpr CloudList kCloudCounts{"wdITEMdw", "wdINSIDEdw"};   // wins and draws, seasons, sessions
constexpr CloudList kCloudProgress{DELIMITER_MATCH_ITEM, DELIMITER_MATCH_ITEM_INSIDE};
constexpr CloudList kCloudShelves{"xxSHELFxx", "xxSHELF_INSIDExx"};
constexpr CloudList kCloudHistories{DELIMITER_HISTORIS_ITEM, DELIMITER_HISTORIS_INSIDE};

// Sets the order of writing only; the way back goes by the number in each entry.
constexpr int kCloudChallengeOrder[] = {1205, 1206, 1201, 1203, 1204, 1202, 1207, 1208, 1209};
// Rounds 0 to 4 are carried; matches of a later round would not reach the save.
constexpr int kCloudRounds = 5, kAnyOpponent = -1;
// The values are positions in the saved text. Reordering them would make existing saves read
// wrongly, so a new field belongs at the end, just before ProgressFields, which serves as their
// number.
enum ProgressField {
    OfTeam,
    OfRound,
    OfLevel,
    OfHistories,
    OfStructure,
    OfSchedule,
    OfTrophies,
    OfLeaguePoints,
    OfPastSeasons,
    OfShelves,   // the trophies of every team; older records end before these three
    ProgressFields
};

// Each value lies in the store under the family's name followed by the competition's number.
// Competitions without a value get no entry, so the way back leaves them alone.
std::string CountsToCloud(std::string_view family) {
    std::string list;
    for (const auto& competition : BundleManager_Script::instance->listMatch)
        if (const std::string value = store().getData(text(family, competition->id), ""); !value.empty())
            list += kCloudCounts.Entry(competition->id, value);
    return list;
}

using CloudMerge = std::string (*)(const std::string& here, const std::string& saved);

// Where nothing is stored here, the saved value is taken as it is; `merge` is asked only when
// there is a local one, and so need not handle an empty `here`.
void CountsFromCloud(std::string_view family, std::string_view list, CloudMerge merge) {
    for (const auto& [gameId, saved] : kCloudCounts.Read(list)) {
        const std::string key = text(family, gameId), here = store().getData(key, "");
        store().saveData(key, here.empty() ? saved : merge(here, saved));
    }
}

// Takes the larger of each number by itself: "3-1" here and "2-4" saved give "3-4". Taking the
// maximum rather than the sum lets the same save be restored repeatedly without the counts
// growing.
std::string MoreWinsAndDraws(const std::string& here, const std::string& saved) {
    auto ours = Utiliti::splitToIntArr(here, "-").value_or(Utiliti::Ints());
    auto theirs = Utiliti::splitToIntArr(saved, "-").value_or(Utiliti::Ints());
    // Fills up with 0, so that a text with fewer than two numbers can be compared too.
    ours.resize(2), theirs.resize(2);
    return text(std::max(ours[0], theirs[0]), "-", std::max(ours[1], theirs[1]));
}

// The union of both lists: the local seasons keep their order, and those known only to the save
// follow. With a, b here and b, c saved the result is a, b, c.
std::string SeasonsOfBoth(const std::string& here, const std::string& saved) {
    Utiliti::Texts seasons = Utiliti::split(here, RankKeys::DELIMITER_PUTARAN_ROW);
    for (const std::string& id : Utiliti::split(saved, RankKeys::DELIMITER_PUTARAN_ROW))
        if (!Utiliti::isIn(id, seasons)) seasons.push_back(id);
    return Utiliti::listToString(seasons, RankKeys::DELIMITER_PUTARAN_ROW);
}

std::string MoreRankPoints(const std::string& here, const std::string& saved) {
    OrderedMap<int, int> byType;
    // Both tables are joined into one and read in a single pass. Rows with fewer than two cells
    // drop out, which also covers an empty table on either side.
    for (const std::string& row : Utiliti::split(text(here, RankKeys::DELIM_ROW, saved), RankKeys::DELIM_ROW))
        if (const auto cells = Utiliti::split(row, RankKeys::DELIM_COLUMN); cells.size() >= 2) {
            // A type seen for the first time starts at 0, then the larger value stays: 10 here and
            // 7 saved for the same type give 10.
            int& points = byType[Utiliti::parseInt(cells[0])];
            points = std::max(points, Utiliti::parseInt(cells[1]));
        }
    Utiliti::Texts rows;
    for (const auto& [type, points] : byType) rows.push_back(text(type, RankKeys::DELIM_COLUMN, points));
    return Utiliti::listToString(rows, RankKeys::DELIM_ROW);
}

size_t CloudEntries(std::string_view list, std::string_view between) {
    // Empty pieces are not counted, so an empty text gives 0 whether or not splitting it yields a
    // piece.
    return std::ranges::count_if(Utiliti::split(list, between), [](const std::string& one) { return !one.empty(); });
}

/// Compares as "further on". A competition that was finished begins again at 0, so what it has left behind counts
/// first.
auto CloudReach(const Utiliti::Texts& fields) {
    // Tuples are compared from left to right, and a later part matters only when those before it
    // are equal: two trophies in round 0 beat one trophy in round 3. The fields must reach at
    // least as far as OfPastSeasons.
    return std::tuple(CloudEntries(fields[OfTrophies], ClassPiala::DELIMITER_PIALA),
                      CloudEntries(fields[OfPastSeasons], LigaPutaranResult::DELIMITER_PUTARAN_RESULT),
                      Utiliti::parseInt(fields[OfRound]), Utiliti::parseInt(fields[OfLevel]));
}

// Serves both for saving and for comparing with a save. OfShelves stays empty here and is filled
// by SaveToRemoteServer_Item.
Utiliti::Texts CloudProgressOf(int gameId, int team) {
    Utiliti::Texts fields(ProgressFields);
    fields[OfTeam] = text(team);
    fields[OfRound] = text(ClassHistori::GetActivePutaran(gameId, team));
    fields[OfLevel] = text(ClassHistori::GetActiveLevel(gameId, team));
    for (int round = 0; round < kCloudRounds; ++round)
        if (const std::string history = ClassHistori::SaveHistoryToRemote(gameId, team, kAnyOpponent, round);
            !history.empty())
            fields[OfHistories] += kCloudHistories.Entry(round, history);
    fields[OfStructure] = store().getData(CupDraw::DrawKey(gameId, team), "");
    fields[OfSchedule] = store().getMatchSchedule(gameId, team, "");
    fields[OfTrophies] = ClassPiala::SavePialaToRemote(gameId, team);
    fields[OfLeaguePoints] = store().getData(LeagueBook::PointsKey(gameId, team), "");
    // Kept per competition and not per team, so it is the same for two teams of one competition on
    // this device.
    fields[OfPastSeasons] = store().getData(LigaPutaranResult::ArchiveKey(gameId), "");
    return fields;
}

/// The player may have won with other teams than his present one.
std::string CloudShelvesOf(int gameId) {
    std::string list;
    // A competition with another number contributes an empty list of teams, so only the teams of
    // gameId are visited.
    for (const auto& competition : BundleManager_Script::instance->listMatch)
        for (const int team : competition->id == gameId ? competition->arrTeam : Utiliti::Ints())
            if (const std::string shelf = ClassPiala::SavePialaToRemote(gameId, team); !shelf.empty())
                list += kCloudShelves.Entry(team, shelf);
    return list;
}

// Compares the number of trophies, not which ones they are. With equal numbers the shelf here
// stays.
void TakeFullerShelves(int gameId, std::string_view list) {
    for (const auto& [team, shelf] : kCloudShelves.Read(list))
        if (CloudEntries(shelf, ClassPiala::DELIMITER_PIALA) >
            CloudEntries(ClassPiala::SavePialaToRemote(gameId, team), ClassPiala::DELIMITER_PIALA))
            ClassPiala::RestorePialaFromRemote(shelf, gameId, team);
}

// Overwrites without comparing; the caller has to decide first that the save is further on. Past
// seasons are left to the caller as well.
void TakeCloudProgress(int gameId, int team, const Utiliti::Texts& fields) {
    ClassHistori::SetActivePutaran(gameId, team, Utiliti::parseInt(fields[OfRound]));
    ClassHistori::SetActiveLevel(gameId, team, Utiliti::parseInt(fields[OfLevel]));
    // The matches here belong to the season that is replaced.
    for (int round = 0; round < kCloudRounds; ++round)
        if (!ClassHistori::SaveHistoryToRemote(gameId, team, kAnyOpponent, round).empty())
            ClassHistori::ResetHistory(gameId, team, kAnyOpponent, round);
    // Round 0 is a real round, so a number that cannot be read becomes -1 and is skipped instead
    // of landing there.
    for (const auto& [round, history] : kCloudHistories.Read(fields[OfHistories], -1))
        if (round >= 0) ClassHistori::RestoreHistoryFromRemote(history, gameId, team, kAnyOpponent, round);
    // An empty draw or points text leaves the stored one in place, whereas the schedule is written
    // as it comes, even empty.
    if (!fields[OfStructure].empty()) store().saveData(CupDraw::DrawKey(gameId, team), fields[OfStructure]);
    if (!fields[OfLeaguePoints].empty()) store().saveData(LeagueBook::PointsKey(gameId, team), fields[OfLeaguePoints]);
    store().setMatchSchedule(gameId, team, fields[OfSchedule]);
    ClassPiala::RestorePialaFromRemote(fields[OfTrophies], gameId, team);
}
}   // namespace

// ---- challenges -----------------------------------------------------------------------------------------------------

std::string RankManager_Script::SaveAchievementChallengeToRemoteServer() {
    // The finished text has the form "1205ChxhC3;1206ChxhC1" and so on.
    std::string list;
    for (const int id : kCloudChallengeOrder)
        list += kCloudChallenges.Entry(id, text(GetChallengeLevelLatestAsGUI(id)));
    return list.substr(kCloudChallenges.item.size());   // this list has none before its first entry
}

void RankManager_Script::RestoreAchievementChallengeFromRemoteServer(std::string_view data) {
    // The save holds the level as GetChallengeLevelLatestAsGUI counts it, and SaveChallengeLevel
    // is given one less: a saved 5 against 3 here stores 4. Equal or lower levels change nothing.
    for (const auto& [id, shown] : kCloudChallenges.Read(data))
        if (const int level = Utiliti::parseInt(shown); level > GetChallengeLevelLatestAsGUI(id))
            SaveChallengeLevel(id, level - 1);
}

// ---- points, wins and seasons ---------------------------------------------------------------------------------------

std::string RankManager_Script::SaveSoccerWinDrawToRemoteServer() { return CountsToCloud(SOCCER_WIN_DRAW); }
std::string RankManager_Script::SaveSoccerPutaranLigaToRemoteServer() { return CountsToCloud(SOCCER_PUTARAN_LIGA); }
std::string RankManager_Script::SaveSoccerPutaranLigaSessionToRemoteServer() {
    return CountsToCloud(SOCCER_PUTARAN_LIGA_SESSION);
}

void RankManager_Script::RestoreSoccerWinDrawFromRemoteServer(std::string_view data) {
    CountsFromCloud(SOCCER_WIN_DRAW, data, MoreWinsAndDraws);
}
void RankManager_Script::RestoreSoccerPutaranLigaFromRemoteServer(std::string_view data) {
    CountsFromCloud(SOCCER_PUTARAN_LIGA, data, SeasonsOfBoth);
}
void RankManager_Script::RestoreSoccerPutaranLigaSessionFromRemoteServer(std::string_view data) {
    // Sessions are not merged: the local value wins, and the saved one is used only where there is
    // none here.
    CountsFromCloud(
        SOCCER_PUTARAN_LIGA_SESSION, data, [](const std::string& here, const std::string&) { return here; });
}

std::string RankManager_Script::SaveAchievementMatchToRemoteServer() {
    // The order is part of the format, since the parts are told apart by position when they are
    // restored.
    const Utiliti::Texts parts{store().getData(DATA_RANK, ""), SaveSoccerWinDrawToRemoteServer(),
                               SaveSoccerPutaranLigaToRemoteServer(), SaveSoccerPutaranLigaSessionToRemoteServer()};
    return Utiliti::listToString(parts, DELIMITER_ACHIEVEMENT_MATCH_ITEM);
}

void RankManager_Script::RestoreAchievementMatchFromRemoteServer(std::string_view data) {
    const auto parts = Utiliti::split(data, DELIMITER_ACHIEVEMENT_MATCH_ITEM);
    // A text with too few parts is dropped whole, before anything has been written.
    if (parts.size() < 4) return;
    store().saveData(DATA_RANK, MoreRankPoints(store().getData(DATA_RANK, ""), parts[0]));
    RestoreSoccerWinDrawFromRemoteServer(parts[1]);
    RestoreSoccerPutaranLigaFromRemoteServer(parts[2]);
    RestoreSoccerPutaranLigaSessionFromRemoteServer(parts[3]);
}

// ---- how far each competition is ------------------------------------------------------------------------------------

std::string RankManager_Script::SaveMatchToRemoteServer() {
    std::string list;
    // Every competition gets an entry, even one without a chosen team; its team is then written as
    // -1 and its shelves can still be restored.
    for (const auto& competition : BundleManager_Script::instance->listMatch)
        list += kCloudProgress.Entry(competition->id, SaveToRemoteServer_Item(competition->id));
    return list;
}

void RankManager_Script::RestoreMatchFromRemoteServer(std::string_view data) {
    for (const auto& [gameId, record] : kCloudProgress.Read(data)) RestoreFromRemoteServer_Item(gameId, record);
}

std::string RankManager_Script::SaveToRemoteServer_Item(int gameId) {
    // Progress is saved for the favourite team alone, while the shelves cover all teams of the
    // competition.
    Utiliti::Texts fields = CloudProgressOf(gameId, store().getTimJagoan(gameId, -1));
    fields[OfShelves] = CloudShelvesOf(gameId);
    return Utiliti::listToString(fields, DELIMITER_DATA_ITEM);
}

void RankManager_Script::RestoreFromRemoteServer_Item(int gameId, std::string_view data) {
    auto saved = Utiliti::split(data, DELIMITER_DATA_ITEM);
    // The first seven fields, up to the trophies, must be there; a shorter record is ignored.
    if (saved.size() <= OfTrophies) return;
    // Older records are filled up with empty fields, so that every position below can be read.
    saved.resize(ProgressFields);
    const int team = Utiliti::parseInt(saved[OfTeam], -1), favourite = store().getTimJagoan(gameId, -1);
    if (team >= 0) {
        // The state of the team named in the save, which need not be the favourite here.
        const auto here = CloudProgressOf(gameId, team);
        const bool untouched = here[OfHistories].empty() && here[OfSchedule].empty() && here[OfStructure].empty();
        // The favourite changes only if there is none yet or the saved team is further on than the
        // present one.
        if (favourite < 0 || CloudReach(saved) > CloudReach(CloudProgressOf(gameId, favourite)))
            store().setTimJagoan(gameId, team);
        // On a tie the save is taken only if this team has no matches, schedule or draw here. On a
        // new device both may stand at 0 trophies, 0 seasons, round 0 and level 0 while the save
        // already holds played matches.
        if (CloudReach(saved) > CloudReach(here) || (untouched && CloudReach(saved) == CloudReach(here)))
            TakeCloudProgress(gameId, team, saved);
    }
    // Outside the test for a team, since trophies may exist without a favourite. It comes after
    // the progress, so it compares with the trophies that were just taken over.
    TakeFullerShelves(gameId, saved[OfShelves]);
    // The longer text wins as a whole. This must stay last: the archive counts in CloudReach, and
    // writing it earlier would credit this device with the saved seasons and could make the save
    // look no further on.
    if (saved[OfPastSeasons].size() > store().getData(LigaPutaranResult::ArchiveKey(gameId), "").size())
        store().saveData(LigaPutaranResult::ArchiveKey(gameId), saved[OfPastSeasons]);
}
