// What developers try the backend with. The game calls none of it.
#include <filesystem>

#include "backend/client/FirebaseManagement.hpp"
#include "backend/client/RawResults.hpp"
#include "community/leaderboards/Kontribusi.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/files.hpp"
#include "engine/base/texts.hpp"
#include "engine/device/folders.hpp"
#include "tools/admin/AsTool.hpp"
#include "tools/admin/PialaSardovanTerbaru.hpp"
#include "tools/admin/TesterManager_Script.hpp"

// ---- files

/// Nothing, and a line in the log, for one that would lead out of its folder.
static std::optional<std::string> ProbedPath(std::string_view folder, std::string_view name) {
    // An empty folder adds no slash, since a leading one would put an empty part before the name.
    const std::string path = folder.empty() ? std::string(name) : text(folder, "/", name);
    // Each part between slashes is judged by itself, so the name may bring folders of its own: "a"
    // with "b/c.txt" is tested as a, b and c.txt.
    if (std::ranges::all_of(splitAt(path, "/"), isFileName)) return path;
    logLine("\"", path, "\" is no path below the storage: refused.");
    return {};
}

Routine FirebaseManagement::DownloadFromFirebaseStorageTest() {
    const auto bytes = co_await storage->fileBytes(LocationAt(MyStorageBucketTest + "File.txt"), maxAllowedSize);
    check(bytes.ok(), "the test download failed: ", bytes.problem);
    // Reached once the check has passed. The bytes need not be valid UTF-8, so they are mended
    // before they are kept and logged as text.
    fileContents = utf8::mended(*bytes);
    logLine("Finished downloading...");
    logLine("Contents=", fileContents);
}

// The fixed test download starts first and does not depend on the arguments, so it runs even when
// the path is refused. The asked file is looked for below images/ but saved without that prefix:
// a/b.png comes from images/a/b.png and lands in a/b.png of the files folder.
void FirebaseManagement::GetFileAsFile(std::string_view folder, std::string_view namaFile) {
    start(DownloadFromFirebaseStorageTest());
    const auto path = ProbedPath(folder, namaFile);
    if (!path) return;
    const std::string file = text(Folders::files(), "/", *path);
    logLine("Firebase GetFileAsFile : [path][", *path, "] .. will be saved to ", file);
    start(KeepProbedFile(LocationAt(text(MyStorageBucket, "images/", *path)), file));
}

// Takes its strings by value because it goes on after the caller has returned and the caller's own
// strings are gone.
Routine FirebaseManagement::KeepProbedFile(std::string location, std::string file) {
    const auto bytes = co_await storage->fileBytes(location, maxAllowedSize);
    if (!bytes.ok()) co_return logLine("Download finished.");
    // Folders and file are written on a worker, away from the routine's own thread. The lambda
    // holds copies of the bytes and the name, so it shares nothing with the routine. The path may
    // contain folders that do not exist yet, hence their creation before the write.
    const bool written = co_await onWorker([bytes, file] {
        std::error_code unused;   // writeFile tells what is wrong
        std::filesystem::create_directories(std::filesystem::path(file).parent_path(), unused);
        return writeFile(file, *bytes);
    });
    if (written) logLine("Finished downloading!");
}

// Unlike GetFileAsFile it puts no images/ before the path.
void FirebaseManagement::GetFileAsBytes(std::string_view folder, std::string_view namaFile) {
    if (const auto path = ProbedPath(folder, namaFile)) start(DropProbedFile(LocationAt(MyStorageBucket + *path)));
}

// Tries the download alone: the bytes are dropped and the log tells how it went.
Routine FirebaseManagement::DropProbedFile(std::string location) {
    const auto bytes = co_await storage->fileBytes(location, maxAllowedSize);
    logLine(bytes.ok() ? "Finished downloading!" : bytes.problem);
}

void FirebaseManagement::UploadFilePrev(std::string_view folder, std::string_view namaFile, std::string data) {
    const auto path = ProbedPath(folder, namaFile);
    if (!path) return;
    // Declared after the path is accepted and before the upload is called, so the call is made
    // with the rights. They end when this function returns, while Report may still be waiting for
    // the answer.
    const AsTool rights;
    start(Report(storage->upload(LocationAt(MyStorageBucket + *path), std::move(data)), "Finished uploading..."));
}

// ---- recent winners

static std::optional<PialaSardovanTerbaru> WinnerIn(const Value& row) {
    // These six must be texts. The numbers jagoan and waktu are judged by their parsing below, and
    // turnamen does not decide whether the row is taken.
    for (const char* field : {"firebase_key", "hash_id", "tanggal", "nama", "asal", "info"})
        if (!row[field].isText()) return {};
    // Filled by position, so this order must follow the fields of the class. Swapping nama, asal
    // and info would still compile. The two zeros hold the places of jagoan and waktu until they
    // are parsed.
    PialaSardovanTerbaru winner{
        row["firebase_key"].text(),
        row["hash_id"].text(),
        0,
        row["tanggal"].text(),
        0,
        row["nama"].text(),
        row["asal"].text(),
        row["info"].text(),
        Utiliti::parseInt(row["turnamen"].text(), 1)};
    if (!exposed::parse(row["jagoan"].text(), winner.jagoan) || !exposed::parse(row["waktu"].text(), winner.waktu))
        return {};
    return winner;
}

void FirebaseManagement::RetrieveDataKlasemen() {
    // Set before the routine starts and cleared as soon as the answer is there, before the rows
    // are read.
    isRetrieveDataKlasemen = true;
    start(ReadRecentWinners());
}

Routine FirebaseManagement::ReadRecentWinners() {
    const auto rows =
        co_await backend.list(Path("soccer_klasemen", 0, 0, "daily", "2018_11_22"), {.orderBy = "urutan"});
    isRetrieveDataKlasemen = false;
    if (rows->empty()) co_return;
    // An answer without rows has already returned, so the former list survives it. With rows, the
    // list is replaced and not added to.
    auto& winners = PialaSardovanTerbaru::listPialaSardovanTerbaru = {};
    for (const Child& row : *rows) {
        if (!row.value.exists())
            logLine("Data PialaSardovanTerbaru item is Kosong. Silakan cek kembali semua data dan setting2-an");
        const auto winner = WinnerIn(row.value);
        // The first unreadable row ends the reading: if the third of five is damaged, the list
        // keeps the first two.
        if (!winner) break;
        winners.push_back(*winner);
    }
}

// ---- standings from supporters

namespace {
// Ends both the path the supporters are read from and the path the standings are saved to, which
// keeps the two on the same season.
constexpr std::string_view kSeason2020 = "yearly/2020";

// A line holds a list's name, a tab and the club numbers with semicolons between them: "X", a tab
// and "1;2;3" gives 1, 2 and 3 for X. An unknown name fails instead of passing for a league
// without clubs.
std::vector<int> ClubsOf(std::string_view list) {
    for (const std::string& line : splitAt(requireFile(Folders::assets() + "/content/team_lists.tsv"), "\n"))
        if (const auto cells = splitAt(line, "\t"); cells[0] == list)
            return Utiliti::splitToIntArr(cells.at(1), ";").value();
    fail("there is no list of teams called ", list);
}

// The club's number also serves as its urutan. A club without supporters therefore sorts behind
// those with merit, whose urutan is negative.
ScoreKlasemen EmptyStanding(int gameId, int team) {
    ScoreKlasemen row;
    row.game_id = text(gameId);
    row.tipe = text(Utiliti::GetGameTipe(gameId));
    row.tim = row.urutan = team;
    return row;
}

// Gives nothing when the read failed or a supporter is no record, so that no partial sum is saved.
// A club that simply has no supporters still gets a row, with its totals untouched.
std::optional<ScoreKlasemen> StandingFrom(const Answer<std::vector<Child>>& supporters, int gameId, int team) {
    if (!supporters.ok()) {
        logLine("RetrieveDataKontribusi :: FIREBASE INITIAL DATA : Error dapeting data pertama");
        return {};
    }
    logLine("RetrieveDataKontribusi :: FIREBASE INITIAL DATA : Lanjut dapetin data pertama :: ", supporters->size());
    ScoreKlasemen row = EmptyStanding(gameId, team);
    if (supporters->empty()) {
        logLine("RetrieveDataKontribusi FIREBASE INITIAL DATA : Kosonggg ");
        logLine("Total Kontribusi Tim ", team, " | Kosong");
        return row;
    }
    for (const Child& supporter : *supporters) {
        if (!supporter.value.isMap()) {
            logLine("RetrieveDataKontribusi FIREBASE INITIAL DATA : Error  ", supporter.key, " is no record");
            return {};
        }
        // Pairs a field's name with the address of its total, so one more field to add up needs
        // one more pair. Two supporters with nilai 3 and 6 bring row.nilai to 9.
        for (const auto& [name, sum] :
             {std::pair{"win", &row.win},
              {"draw", &row.draw},
              {"jumlah", &row.jumlah},
              {"nilai", &row.nilai},
              {"gm", &row.gm},
              {"gk", &row.gk}})
            *sum += Utiliti::ParseMapAsInt(supporter.value, name);
    }
    // The first supporter speaks for the whole club here, with -1 for a missing number. The list
    // is not empty at this point, so there is a first one.
    row.tim = Utiliti::ParseMapAsInt(supporters->front().value, "tim", -1);
    row.game_id = text(Utiliti::ParseMapAsInt(supporters->front().value, "game_id", -1));
    // One nilai weighs as much as 100 jumlah, and one jumlah as much as 100 gm. With nilai 12,
    // jumlah 5 and gm 20 the merit is 1200000 + 5000 + 200 = 1205200. It is negated so that an
    // ascending sort puts the best club first. The sum needs 64 bits: from nilai 21475 on, the
    // first term alone is beyond an int, and the clamp then holds urutan at the lowest int.
    const int64_t merit = int64_t(row.nilai) * 100000 + int64_t(row.jumlah) * 1000 + int64_t(row.gm) * 10;
    row.urutan = int(std::clamp<int64_t>(-merit, INT32_MIN, INT32_MAX));
    logLine("Total Kontribusi Tim ", team, " | jumlah ", row.jumlah, " | nilai ", row.nilai);
    return row;
}

/// The reads of one season's clubs. Each answer becomes a row of the testers' panel.
class SeasonReads {
public:
    explicit SeasonReads(int gameId) : gameId_(gameId) {}

    // Starts the read and keeps it beside its club's number, which the answer is later matched
    // with. Team 7 of game 1004 is read from soccer_kontribusi/1004/7/yearly/2020.
    void Begin(int team) {
        const Path place = *Path::fromText(text("soccer_kontribusi/", gameId_, "/", team, "/", kSeason2020));
        logLine("RetrieveDataKontribusi Iterate ", team, " | path ", place.text(), " ");
        open_.emplace_back(team, backend.list(place));
    }
    /// True when none is awaited any more.
    bool Collect() {
        // The predicate does the work as well as the choosing: a finished read is turned into a
        // row or noted as failed, and then removed, so it is handled once. Failed clubs are
        // removed too, so an empty list does not mean that all succeeded.
        std::erase_if(open_, [this](const auto& read) {
            const auto& [team, request] = read;
            if (!request.over()) return false;
            if (const auto row = StandingFrom(request.result(), gameId_, team))
                TesterManager_Script::instance->SaveDataKlasemen(*row);
            else failed_ += text(" ", team);
            return true;
        });
        return open_.empty();
    }
    auto CollectFor(float seconds) {
        // The comma drops Collect's answer and yields false, so the wait lasts its full time even
        // when nothing is open. The lambda holds this, so the object must outlive the wait.
        return Until([this] { return Collect(), false; }, seconds);
    }
    // Names both the clubs whose read failed and those still unanswered.
    void NameTheMissing() const {
        std::string missing = failed_;
        for (const auto& read : open_) missing += text(" ", read.first);
        if (!missing.empty()) logLine("The standings are saved without the clubs", missing, ".");
    }

private:
    int gameId_;
    std::vector<std::pair<int, Request<std::vector<Child>>>> open_;
    std::string failed_;
};
}   // namespace

// Reads the clubs one after another, spaced out, and gathers whatever has come in during each
// pause. For 18 clubs the fixed pauses take 0.2 + 18 * 3.2 + 2.2 = 60 seconds, before the last
// wait.
Routine FirebaseManagement::RetrieveDataKontribusi(bool liga2) {
    constexpr float kBetweenReads_s = 3.2f, kBeforeSaving_s = 2.2f, kLongestWait_s = 20;
    co_await RealSeconds(0.2f);
    const int gameId = liga2 ? 1005 : 1004;
    const auto clubs = ClubsOf(liga2 ? "GetTeam_Indonesia_Liga2_2020" : "GetTeam_Indonesia_Liga1_2020");
    SeasonReads reads(gameId);
    for (const int club : clubs) {
        reads.Begin(club);
        co_await reads.CollectFor(kBetweenReads_s);
    }
    co_await reads.CollectFor(kBeforeSaving_s);
    // Ends as soon as no read is open, with the 20 seconds as its limit. A club that has not
    // answered by then is left out of the standings.
    co_await Until([&] { return reads.Collect(); }, kLongestWait_s);
    reads.NameTheMissing();
    TesterManager_Script::instance->Test_Klasemen_Sorting_And_SaveToServer(gameId, kSeason2020);
}

// ---- made-up records

void FirebaseManagement::Test_SendVantrel_TopGlobal(
    std::string_view nama, std::string_view asal, std::string_view avatar, bool useAvatar, std::string_view hashid,
    int game_id, int tim_kita, int tim_lawan, int score_kita, int score_lawan, int level) {
    const Path place(TABLE_SOCCER_CHALLENGE_TOP_RAW, backend.newKey());
    logLine("SendVantrel_TopGlobal path /", place.text(), " | level ", level, " | GameID ", game_id);
    // Filled by position, with six ints in a row at the end, so a swapped pair would compile
    // unnoticed.
    const RawTopScore score{
        std::string(hashid),
        std::string(nama),
        std::string(asal),
        std::string(avatar),
        useAvatar,
        game_id,
        tim_kita,
        tim_lawan,
        score_kita,
        score_lawan,
        level};
    WriteAsTool({{place, score.Record()}});
}

void FirebaseManagement::SendSampleKontribusi() {
    const std::string install = store().getHashAplikasi();
    // A new key below the installation's own id makes each call add a record instead of replacing
    // the last one.
    WriteAsTool({{Path(Kontribusi::TABLE, install, backend.newKey()),
                  Value::Map{{"hash_id", install},
                             {"last_update", Utiliti::getTime()},
                             {"last_update_str", Utiliti::getTanggal()},
                             {"kontribusi_key", text(Kontribusi::KEY_LIGA, 0)},
                             {"kontribusi_val", "22"}}}});
}
