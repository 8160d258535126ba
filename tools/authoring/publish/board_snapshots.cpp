// Copies this year's boards of the backend into the shipped folder.
#include <set>

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/leaderboards/ScoreDuelFavorit.hpp"
#include "community/leaderboards/ScoreKlasemen.hpp"
#include "community/leaderboards/ScoreKontribusiTerbaik.hpp"
#include "community/leaderboards/ScoreTop.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "tools/authoring/publish/BundleGeneratorManager_Script.hpp"

using Tool = BundleGeneratorManager_Script;
constexpr float kBeforeFirstRead_s = 0.5f, kAfterBoard_s = 4, kAfterTeam_s = 7;   // a shared backend is not rushed

static std::vector<Ref<BundleMatch>> LoadedOfKind(int kind) {
    const auto* loader = BundleManager_Script::instance.get();
    auto found = loader ? loader->listMatch : std::vector<Ref<BundleMatch>>();
    std::erase_if(found, [&](const auto& match) { return !match || match->GetTipe() != kind; });
    return found;
}
std::vector<Ref<BundleMatch>> Tool::GetMatchLiga() { return LoadedOfKind(GlobalClass::SOCCER_TIPE_LIGA); }
std::vector<Ref<BundleMatch>> Tool::GetMatchClasico() { return LoadedOfKind(GlobalClass::SOCCER_TIPE_CLASICO); }

Routine Tool::LoadProfileImageAsync(std::string info, std::string hash_id) {
    constexpr size_t kShortestId = 3;
    if (hash_id.ends_with('/')) hash_id.pop_back();
    if (hash_id.size() < kShortestId || !Path::isName(hash_id)) {
        logLine("LoadProfileImage cancel karena ga ada hash_id nya");
        co_return;
    }
    const std::string photo = text(GlobalClass::FOLDER_PROFILE, hash_id, "/", GlobalClass::FILE_PHOTO_PROFILE_THUMB_50);
    auto& files = *StorageManager_Script::instance;
    if (files.GetImageSpriteCache(photo) || !photosUnderWay.insert(photo).second) co_return;
    logLine("Cari Image Di Server :: info ", info, " | ", photo, " ");
    const std::vector<std::string> folders = {Folders::files(), shipped};
    for (const std::string& folder : folders) {
        const std::string file = pathIn(folder, StorageManager_Script::CacheName(photo));
        const auto saved = co_await backend.download(photo, file);
        if (saved.ok()) files.SaveCacheNew_MetaAja(photo), logLine("LoadProfileImageAsync save to ", file);
        else logLine("LoadProfileImageAsync Result NOT FOUND etc ", saved.problem);
    }
    photosUnderWay.erase(photo);
}

/// Each read carries its own path. One that fails or finds nothing leaves an earlier file alone.
template <class Row>
static Routine CopyBoard(Tool& tool, std::string logged, Path board, int most) {
    const Query leading{.orderBy = "urutan", .first = most};
    const auto rows = co_await backend.list(board, leading);
    try {
        check(rows.ok(), rows.problem);
        logLine(logged, rows->empty() ? " Processing Empty" : " Processing Result ");
        if (!rows->empty()) tool.SimpanKeFile(authoring::SnapshotLines(*rows, Row::FromRecord), board.text());
        if constexpr (std::same_as<Row, ScoreKontribusiTerbaik>)
            for (const Child& child : *rows)
                if (const Row row = Row::FromRecord(child.value); row.use_avatar != 1) tool.start(tool.LoadProfileImageAsync(board.text(), row.hash_id));
    } catch (const std::exception& problem) {
        logLine(logged, rows.ok() ? " Processing Error " : " Error ", problem.what());
        ++tool.snapshotsFailed;
    }
}

static Path ThisYearOf(const Path& place, std::string& latest) {
    const Path board = place / "yearly" / Utiliti::getTanggal_YearlyStatistik();
    latest = board.text();
    return board;
}

template <class Row>
static Routine CopyCompetitions(Tool& tool, std::string name, std::string logged, std::string table, int kind) {
    ++tool.snapshotsRunning;
    co_await RealSeconds(kBeforeFirstRead_s);
    logLine(name, " started...");
    const auto competitions = LoadedOfKind(kind);
    for (const auto& match : competitions) {
        logLine(name, " : Processing Match ", match->id, " --> ", match->nama);
        const Path board = ThisYearOf(Path(table, match->id), tool.datapathCacheKlasemen);
        logLine(name, " : Processing dataPathCache ", board.text());
        tool.start(CopyBoard<Row>(tool, logged, board, 0));
        co_await RealSeconds(kAfterBoard_s);
    }
    --tool.snapshotsRunning;
}

static Routine CopySupporters(Tool& tool) {
    ++tool.snapshotsRunning;
    co_await RealSeconds(kBeforeFirstRead_s);
    logLine("GenerateCache_KontribusiTerbaik started...");
    const auto& client = *FirebaseManagement::instance;
    const auto leagues = Tool::GetMatchLiga();
    for (const auto& league : leagues) {
        logLine("GenerateCache_KontribusiTerbaik : Processing Match ", league->id, " --> ", league->nama);
        const auto teams = league->listTim;
        for (const auto& team : teams) {
            const Path board = ThisYearOf(Path(client.TABLE_SOCCER_KONTRIBUSI_TERBAIK, league->id, team->id), tool.datapathCacheKontribusi);
            const int most = client.GetRemoteInt(client.CONFIG_KONTRIBUSI_TERBAIK_MAX_SHOW, authoring::kSnapshotSupporters);
            logLine("GenerateCache_KontribusiTerbaik : Processing Team ", team->id, " --> ", team->nama, " maxShow ", most, " :: dataPathCache ", board.text());
            tool.start(CopyBoard<ScoreKontribusiTerbaik>(tool, "GenerateCache :: KontribusiTerbaik ::", board, most));
            co_await RealSeconds(kAfterTeam_s);
        }
    }
    --tool.snapshotsRunning;
}

static Routine CopyTopResults(Tool& tool) {
    ++tool.snapshotsRunning;
    co_await RealSeconds(kBeforeFirstRead_s);
    logLine("GenerateCache_Top started...");
    const Path table(FirebaseManagement::instance->TABLE_SOCCER_CHALLENGE_TOP, authoring::kSnapshotApp);
    const auto challenges = Tool::GetAllChallenge();
    for (const int challenge : challenges) {
        logLine("GenerateCache_Top : Processing challengeID ", challenge);
        const Path board = ThisYearOf(table / challenge, tool.datapathCacheTop);
        logLine("GenerateCache_Top : Processing datapathCacheTop ", board.text());
        tool.start(CopyBoard<ScoreTop>(tool, "GenerateCache_Top :: Top ::", board, 0));
        co_await RealSeconds(kAfterBoard_s);
    }
    --tool.snapshotsRunning;
}

static const bool boardsOffered = [] {
    Tool::GenerateCache_Klasemen = [](Tool& tool) {
        tool.start(CopyCompetitions<ScoreKlasemen>(tool, "GenerateCache_Klasemen", "GenerateCache :: Klasemen ::", FirebaseManagement::instance->TABLE_SOCCER_KLASEMEN, GlobalClass::SOCCER_TIPE_LIGA));
    };
    Tool::GenerateCache_Klasemen_Clasico = [](Tool& tool) {
        tool.start(CopyCompetitions<ScoreDuelFavorit>(tool, "GenerateCache_Klasemen_Clasico", "GenerateCache :: Clasico ::", FirebaseManagement::instance->TABLE_SOCCER_CLASICO, GlobalClass::SOCCER_TIPE_CLASICO));
    };
    Tool::GenerateCache_KontribusiTerbaik = [](Tool& tool) { tool.start(CopySupporters(tool)); };
    Tool::GenerateCache_Top = [](Tool& tool) { tool.start(CopyTopResults(tool)); };
    return true;
}();
