// Copies this year's boards of the backend into the shipped folder.
#include <algorithm>

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "community/leaderboards/ScoreDuelFavorit.hpp"
#include "community/leaderboards/ScoreKlasemen.hpp"
#include "community/leaderboards/ScoreKontribusiTerbaik.hpp"
#include "community/leaderboards/ScoreTop.hpp"
#include "community/leaderboards/SupporterRow.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "tools/authoring/publish/BundleGeneratorManager_Script.hpp"

using Tool = BundleGeneratorManager_Script;
// The walks go by the clock and not by the answer: a read that takes longer than these seconds
// overlaps with the next one.
constexpr float kBeforeFirstRead_s = 0.5f, kAfterBoard_s = 4, kAfterTeam_s = 7;   // a shared backend is not rushed

// Filters a copy, so the loader's own list stays whole. Without a loader the result is empty, and
// empty references are dropped, so callers may use every entry without a check.
static std::vector<Ref<BundleMatch>> LoadedOfKind(int kind) {
    const auto* loader = BundleManager_Script::instance.get();
    auto found = loader ? loader->listMatch : std::vector<Ref<BundleMatch>>();
    std::erase_if(found, [&](const auto& match) { return !match || match->GetTipe() != kind; });
    return found;
}
std::vector<Ref<BundleMatch>> Tool::GetMatchLiga() { return LoadedOfKind(GlobalClass::SOCCER_TIPE_LIGA); }
std::vector<Ref<BundleMatch>> Tool::GetMatchClasico() { return LoadedOfKind(GlobalClass::SOCCER_TIPE_CLASICO); }

// A flag counts as work because its walk starts only in the next frame; without the flags a caller
// that has just set them would see an idle tool. Walks and reads share one list, so the answer
// stays true after a walk has ended while its last reads are under way. The settings snapshot is
// not covered here.
bool Tool::IsMakingSnapshots() const {
    return isGenerateCache_Klasemen || isGenerateCache_KontribusiTerbaik || isGenerateCache_Top ||
           std::ranges::any_of(snapshots, &Run::running) ||
           std::ranges::any_of(photoDownloads, [](const auto& download) { return download.second.running(); });
}

// ---- photos ---------------------------------------------------------------------------------------------------------

static Routine DownloadPhoto(StorageManager_Script& files, std::string photo, std::string file, std::string found,
                             std::string folderName) {
    const auto saved = co_await backend.download(photo, file);
    logLine("LoadProfileImageAsync ", found);
    logLine("LoadProfileImageAsync save to ", folderName, " ", file);
    // The cache entry is noted only once the file has come, so a failed download leaves no note of
    // a photo that is not there.
    if (saved.ok()) files.SaveCacheNew_MetaAja(photo);
    else logLine("LoadProfileImageAsync Result NOT FOUND etc ", saved.problem);
}

// Fetches one photo twice, for the folder of this device and for the shipped one. It returns at
// once, and the downloads go on as routines in photoDownloads. Nothing is fetched for an id
// without a photo name, or when the cache already yields the picture.
void Tool::LoadProfileImageAsync(std::string_view info, std::string_view hash_id) {
    const std::string photo = SupporterRow::PhotoOf(hash_id);
    if (photo.empty()) return logLine("LoadProfileImage cancel karena ga ada hash_id nya");
    auto& files = *StorageManager_Script::instance;
    if (files.GetImageSpriteCache(photo)) return;
    logLine("Cari Image Di Server :: info ", info, " | ", photo, " ");
    // Keyed by the target file: a supporter who stands on several boards is asked for again and
    // again, and a second routine would write into the same file while the first still runs. One
    // that has ended may start anew.
    const auto download = [&](const std::string& folder, const char* found, const char* folderName) {
        const std::string file = pathIn(folder, StorageManager_Script::CacheName(photo));
        if (Run& one = photoDownloads[file]; !one.running())
            one.restart(DownloadPhoto(files, photo, file, found, folderName));
    };
    download(Folders::files(), "Result Found", "persistentDataPath");
    download(shipped, "lokasiSimpan2 Result Found", "streamingAssetsPath");
}

// ---- one board ------------------------------------------------------------------------------------------------------

template <class Row>
static void WriteBoard(Tool& tool, const Path& board, const std::vector<Child>& rows) {
    // The board's path in the backend is also the name of its file, so each board gets a file of
    // its own.
    tool.SimpanKeFile(authoring::SnapshotLines(rows, Row::FromRecord), board.text());
    // Decided at compile time, since the loop uses fields that the other kinds of row need not
    // have. Rows with use_avatar 1 get no photo.
    if constexpr (std::same_as<Row, ScoreKontribusiTerbaik>)
        for (const Child& child : rows)
            if (const Row row = Row::FromRecord(child.value); row.use_avatar != 1)
                tool.LoadProfileImageAsync(board.text(), row.hash_id);
}

/// It belongs to the client, so it also ends after the tool was switched off. A read that fails or finds nothing leaves
/// an earlier file alone.
template <class Row>
static Routine ReadBoard(FirebaseManagement&, Ref<Tool> tool, std::string logged, Path board, int most) {
    const Query leading{.orderBy = "urutan", .first = most};
    const auto rows = co_await backend.list(board, leading);
    // Frames pass during the read, and the tool may be destroyed meanwhile; it must not be touched
    // before this check.
    if (!tool) co_return;
    try {
        check(rows.ok(), rows.problem);
        logLine(logged, " Processing Result ");
        if (rows->empty()) logLine(logged, " Processing Empty");
        else WriteBoard<Row>(*tool, board, *rows);
    } catch (const std::exception& problem) {
        // Both a failed read and a row that cannot be converted or written end here, told apart by
        // rows.ok(). Each adds to snapshotsFailed, by which the command line reports failure. An
        // empty board is only logged and does not count.
        logLine(logged, rows.ok() ? " Processing Error " : " Error ", problem.what());
        ++tool->snapshotsFailed;
    }
}

// Returns at once and keeps the read in `snapshots`, where IsMakingSnapshots sees it. ReadBoard
// takes its texts and its path by value, because it outlives the caller's variables.
template <class Row>
void Tool::CopyBoard(std::string logged, const Path& board, int most) {
    snapshots.push_back(
        start(ReadBoard<Row>(*FirebaseManagement::instance, Ref<Tool>(this), std::move(logged), board, most)));
}

// ---- the walks ------------------------------------------------------------------------------------------------------

static Path ThisYearOf(const Path& place) { return place / "yearly" / Utiliti::getTanggal_YearlyStatistik(); }

// One walk for all boards that hang directly on a competition; Row decides how the records are
// read. The texts are taken by value, as the routine still needs them after the caller has
// returned. Three competitions take 0.5 + 3 * 4 = 12.5 seconds, to which a slow last read may add.
template <class Row>
Routine Tool::CopyCompetitions(std::string name, std::string logged, std::string table, int kind) {
    co_await RealSeconds(kBeforeFirstRead_s);
    logLine(name, " started...");
    // A list of its own, so that a change of the loaded competitions during the waits cannot upset
    // the loop.
    const auto competitions = LoadedOfKind(kind);
    for (const auto& match : competitions) {
        logLine(name, " : Processing Match ", match->id, " --> ", match->nama);
        const Path board = ThisYearOf(Path(table, match->id));
        // Leagues and clasicos share this field, so it names whichever board was asked for last.
        datapathCacheKlasemen = board.text();
        logLine(name, " : Processing dataPathCache ", board.text());
        CopyBoard<Row>(logged, board);
        co_await RealSeconds(kAfterBoard_s);
    }
}

Routine Tool::GenerateCache_Klasemen() {
    return CopyCompetitions<ScoreKlasemen>(
        "GenerateCache_Klasemen", "GenerateCache :: Klasemen ::", FirebaseManagement::instance->TABLE_SOCCER_KLASEMEN,
        GlobalClass::SOCCER_TIPE_LIGA);
}

// The same walk as for the leagues, with another table, another kind of competition and rows of
// favourite duels.
Routine Tool::GenerateCache_Klasemen_Clasico() {
    return CopyCompetitions<ScoreDuelFavorit>(
        "GenerateCache_Klasemen_Clasico",
        "GenerateCache :: Clasico ::", FirebaseManagement::instance->TABLE_SOCCER_CLASICO,
        GlobalClass::SOCCER_TIPE_CLASICO);
}

// Here a board belongs to a team within a league, so the walk has two levels and its waits add up:
// one league of 20 teams takes 0.5 + 20 * 7 = 140.5 seconds.
Routine Tool::GenerateCache_KontribusiTerbaik() {
    co_await RealSeconds(kBeforeFirstRead_s);
    logLine("GenerateCache_KontribusiTerbaik started...");
    const auto& client = *FirebaseManagement::instance;
    const auto leagues = GetMatchLiga();
    for (const auto& league : leagues) {
        logLine("GenerateCache_KontribusiTerbaik : Processing Match ", league->id, " --> ", league->nama);
        // Copied for the same reason as the leagues: the loop sleeps between two teams.
        const auto teams = league->listTim;
        for (const auto& team : teams) {
            const Path board = ThisYearOf(Path(client.TABLE_SOCCER_KONTRIBUSI_TERBAIK, league->id, team->id));
            datapathCacheKontribusi = board.text();
            // Only these boards are cut to a number of rows; the other walks leave `most` at 0.
            const int most =
                client.GetRemoteInt(client.CONFIG_KONTRIBUSI_TERBAIK_MAX_SHOW, authoring::kSnapshotSupporters);
            logLine("GenerateCache_KontribusiTerbaik : Processing Team ", team->id, " --> ", team->nama, " maxShow ",
                    most, " :: dataPathCache ", board.text());
            CopyBoard<ScoreKontribusiTerbaik>("GenerateCache :: KontribusiTerbaik ::", board, most);
            co_await RealSeconds(kAfterTeam_s);
        }
    }
}

// Needs no loaded competitions: the boards hang on an app and a challenge number, and the numbers
// come from the authoring tables.
Routine Tool::GenerateCache_Top() {
    co_await RealSeconds(kBeforeFirstRead_s);
    logLine("GenerateCache_Top started...");
    const Path table(FirebaseManagement::instance->TABLE_SOCCER_CHALLENGE_TOP, authoring::kSnapshotApp);
    const auto challenges = GetAllChallenge();
    for (const int challenge : challenges) {
        logLine("GenerateCache_Top : Processing challengeID ", challenge);
        const Path board = ThisYearOf(table / challenge);
        datapathCacheTop = board.text();
        logLine("GenerateCache_Top : Processing datapathCacheTop ", board.text());
        CopyBoard<ScoreTop>("GenerateCache_Top :: Top ::", board);
        co_await RealSeconds(kAfterBoard_s);
    }
}
