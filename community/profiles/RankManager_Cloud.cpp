// The player's progress as three texts of the cloud save. Pieces of a wrong form are skipped on the way back.
#include "community/profiles/RankManager_Script.hpp"
#include "competitions/ClassHistori.hpp"
#include "competitions/ClassPiala.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"

namespace {
/// A list of numbered entries: each begins with `item`, and `inside` parts its number from its text.
struct CloudList {
    std::string_view item, inside;

    std::string Entry(int number, std::string_view value) const { return text(item, number, inside, value); }
    std::vector<std::pair<int, std::string>> Read(std::string_view data, int unreadableNumber = 0) const {
        std::vector<std::pair<int, std::string>> entries;
        for (const std::string& piece : Utiliti::split(data, item))
            if (const auto parts = Utiliti::split(piece, inside); parts.size() == 2)
                entries.emplace_back(Utiliti::parseInt(parts[0], unreadableNumber), parts[1]);
        return entries;
    }
};

constexpr std::string_view DelimiterChallengeAchievement = "ChxhC", DELIMITER_ACHIEVEMENT_MATCH_ITEM = "xDELACHMATCHx";
constexpr std::string_view DELIMITER_MATCH_ITEM = "xxMATCH_ITEMxx",
                           DELIMITER_MATCH_ITEM_INSIDE = "xxMATCH_ITEM_INSIDExx";
constexpr std::string_view DELIMITER_DATA_ITEM = "xxDATA_ITEMxx";
constexpr std::string_view DELIMITER_HISTORIS_ITEM = "nITEMn", DELIMITER_HISTORIS_INSIDE = "nINSIDEn";
constexpr CloudList kCloudChallenges{";", DelimiterChallengeAchievement};
constexpr CloudList kCloudCounts{"wdITEMdw", "wdINSIDEdw"};   // wins and draws, seasons, sessions
constexpr CloudList kCloudProgress{DELIMITER_MATCH_ITEM, DELIMITER_MATCH_ITEM_INSIDE};
constexpr CloudList kCloudHistories{DELIMITER_HISTORIS_ITEM, DELIMITER_HISTORIS_INSIDE};

constexpr int kCloudChallengeOrder[] = {1205, 1206, 1201, 1203, 1204, 1202, 1207, 1208, 1209};
constexpr int kCloudRounds = 5, kAnyOpponent = -1;
enum ProgressField { OfTeam, OfRound, OfLevel, OfHistories, OfStructure, OfSchedule, OfTrophies, ProgressFields };

std::string CountsToCloud(std::string_view family) {
    std::string list;
    for (const auto& competition : BundleManager_Script::instance->listMatch)
        if (const std::string value = store().getData(text(family, competition->id), ""); !value.empty())
            list += kCloudCounts.Entry(competition->id, value);
    return list;
}

void CountsFromCloud(std::string_view family, std::string_view list) {
    for (const auto& [gameId, value] : kCloudCounts.Read(list)) store().saveData(text(family, gameId), value);
}

std::string CloudStructureKey(int gameId, int team) { return text("TURNAMEN_STRUKTUR_", gameId, "_", team); }
}   // namespace

// ---- challenges -----------------------------------------------------------------------------------------------------

std::string RankManager_Script::SaveAchievementChallengeToRemoteServer() {
    std::string list;
    for (const int id : kCloudChallengeOrder)
        list += kCloudChallenges.Entry(id, text(GetChallengeLevelLatestAsGUI(id)));
    return list.substr(kCloudChallenges.item.size());   // this list has none before its first entry
}

void RankManager_Script::RestoreAchievementChallengeFromRemoteServer(std::string_view data) {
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
    CountsFromCloud(SOCCER_WIN_DRAW, data);
}
void RankManager_Script::RestoreSoccerPutaranLigaFromRemoteServer(std::string_view data) {
    CountsFromCloud(SOCCER_PUTARAN_LIGA, data);
}
void RankManager_Script::RestoreSoccerPutaranLigaSessionFromRemoteServer(std::string_view data) {
    CountsFromCloud(SOCCER_PUTARAN_LIGA_SESSION, data);
}

std::string RankManager_Script::SaveAchievementMatchToRemoteServer() {
    const Utiliti::Texts parts{store().getData(DATA_RANK, ""), SaveSoccerWinDrawToRemoteServer(),
                               SaveSoccerPutaranLigaToRemoteServer(), SaveSoccerPutaranLigaSessionToRemoteServer()};
    return Utiliti::listToString(parts, DELIMITER_ACHIEVEMENT_MATCH_ITEM);
}

void RankManager_Script::RestoreAchievementMatchFromRemoteServer(std::string_view data) {
    const auto parts = Utiliti::split(data, DELIMITER_ACHIEVEMENT_MATCH_ITEM);
    if (parts.size() < 4) return;
    if (parts[0].size() >= store().getData(DATA_RANK, "").size()) store().saveData(DATA_RANK, parts[0]);
    RestoreSoccerWinDrawFromRemoteServer(parts[1]);
    RestoreSoccerPutaranLigaFromRemoteServer(parts[2]);
    RestoreSoccerPutaranLigaSessionFromRemoteServer(parts[3]);
}

// ---- how far each competition is ------------------------------------------------------------------------------------

std::string RankManager_Script::SaveMatchToRemoteServer() {
    std::string list;
    for (const auto& competition : BundleManager_Script::instance->listMatch)
        list += kCloudProgress.Entry(competition->id, SaveToRemoteServer_Item(competition->id));
    return list;
}

void RankManager_Script::RestoreMatchFromRemoteServer(std::string_view data) {
    for (const auto& [gameId, record] : kCloudProgress.Read(data)) RestoreFromRemoteServer_Item(gameId, record);
}

std::string RankManager_Script::SaveToRemoteServer_Item(int gameId) {
    const int team = store().getTimJagoan(gameId, -1);
    Utiliti::Texts fields(ProgressFields);
    fields[OfTeam] = text(team);
    fields[OfRound] = text(ClassHistori::GetActivePutaran(gameId, team));
    fields[OfLevel] = text(ClassHistori::GetActiveLevel(gameId, team));
    for (int round = 0; round < kCloudRounds; ++round)
        if (const std::string history = ClassHistori::SaveHistoryToRemote(gameId, team, kAnyOpponent, round);
            !history.empty())
            fields[OfHistories] += kCloudHistories.Entry(round, history);
    fields[OfStructure] = store().getData(CloudStructureKey(gameId, team), "");
    fields[OfSchedule] = store().getMatchSchedule(gameId, team, "");
    fields[OfTrophies] = ClassPiala::SavePialaToRemote(gameId, team);
    return Utiliti::listToString(fields, DELIMITER_DATA_ITEM);
}

void RankManager_Script::RestoreFromRemoteServer_Item(int gameId, std::string_view data) {
    const auto fields = Utiliti::split(data, DELIMITER_DATA_ITEM);
    if (fields.size() < ProgressFields) return;
    const int team = Utiliti::parseInt(fields[OfTeam]);
    store().setTimJagoan(gameId, team);
    ClassHistori::SetActivePutaran(gameId, team, Utiliti::parseInt(fields[OfRound]));
    ClassHistori::SetActiveLevel(gameId, team, Utiliti::parseInt(fields[OfLevel]));
    for (const auto& [round, history] : kCloudHistories.Read(fields[OfHistories], -1))
        if (round >= 0) ClassHistori::RestoreHistoryFromRemote(history, gameId, team, kAnyOpponent, round);
    if (!fields[OfStructure].empty()) store().saveData(CloudStructureKey(gameId, team), fields[OfStructure]);
    store().setMatchSchedule(gameId, team, fields[OfSchedule]);
    ClassPiala::RestorePialaFromRemote(fields[OfTrophies], gameId, team);
}
