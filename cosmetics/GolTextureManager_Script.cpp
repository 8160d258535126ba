/*
 * Keeps three lists of goal texts in the store, each entry a text and the name of its PNG in the
 * game's files folder. At start the lists are loaded, and an empty one gets a first entry with a
 * drawing of the game. A change goes into the list first, then Store writes that whole list as one
 * string, and the picture follows. mapImageGol caches pictures by file name for all three lists
 * together, so file names must be unique across them.
 */
#include "cosmetics/GolTextureManager_Script.hpp"

#include <filesystem>

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "config/BahasaManager_Script.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/TransparentScreenshotRecorder.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/ui/ui.hpp"
#include "match/engine/InGameState_Script.hpp"

namespace {

constexpr const char* kGoalTextFilePrefixes[] = {"texture_gol", "texture_kegolan", "texture_gol_bd"};   // by list
constexpr size_t kShortestStoredList = 3, kShortestGoalTextFile = 4;
constexpr float kGoalTextsStart_s = 2.5f, kBetweenFirstTexts_s = 2, kMatchTakesTextsAfter_s = 5;

PicturePtr GoalTextPicture(std::string_view filename) {
    return StorageManager_Script::instance->GetImageTextureFromLocal(false, filename);
}
std::string GoalDrawingPath(std::string_view drawing) { return text(Folders::assets(), "/art/", drawing); }

bool GoalTextsCanStart() {
    return FirebaseManagement::IsReady() && ClassTeam::isInitTimDone && InGameState_Script::initDone &&
           BahasaManager_Script::instance->isLoadedCompletely;
}

}   // namespace

PicturePtr ParticleGol::GetGambar() const {
    const auto& cache = GolTextureManager_Script::instance->mapImageGol;
    // A cached entry can hold a null picture, because SaveToMapTexture stores whatever loading
    // gives. Such an entry counts as unknown here, and the file is tried next, then the default
    // drawing, which is the one for our own goals whichever list the entry is in.
    if (const auto known = cache.find(filename); known != cache.end() && known->second) return known->second;
    if (PicturePtr picture = GoalTextPicture(filename)) return picture;
    return painter().file(GoalDrawingPath(InGameState_Script::instance->particleGolDefault));
}

// ---- start and frame

void GolTextureManager_Script::onStart() { start(StartAsync()); }

Routine GolTextureManager_Script::StartAsync() {
    co_await Until(GoalTextsCanStart);
    co_await RealSeconds(kGoalTextsStart_s);
    Load(true);
    const Ref<InGameState_Script> match = InGameState_Script::instance.get();
    if (listEkspresiGol.empty()) AddParticleGol(TIPE_GOL, "GOOL", match->particleGolDefault);
    // Each of the two later lists waits two seconds before its first entry is made; a list that
    // already has entries costs no wait.
    if (listEkspresiKeGolAn.empty()) {
        co_await RealSeconds(kBetweenFirstTexts_s);
        AddParticleGol(TIPE_KEGOLAN, "OHNO", match->particleKeGolAnDefault);
    }
    if (listEkspresiGolBunuhDiri.empty()) {
        co_await RealSeconds(kBetweenFirstTexts_s);
        AddParticleGol(TIPE_BUNUH_DIRI, "OMG", match->particleGolBunuhDiriDefault);
    }
}

void GolTextureManager_Script::onUpdate() {
    // The time is added only while the flag is up, because || stops at the first true part. It
    // counts from the first change and later ones do not restart it: changes at 0 s and 4 s are
    // both taken just after 5 s.
    if (!isUpdateOnGameScript || (timeToUpdate += Clock::delta) <= kMatchTakesTextsAfter_s) return;
    isUpdateOnGameScript = false;
    timeToUpdate = 0;
    InGameState_Script::instance->ApplyParticleGol();
}

// ---- the lists

std::vector<ParticleGol>& GolTextureManager_Script::ListOf(int tipe) {
    // Any value other than the first two gives the own goal list.
    return tipe == TIPE_GOL ? listEkspresiGol : tipe == TIPE_KEGOLAN ? listEkspresiKeGolAn : listEkspresiGolBunuhDiri;
}

void GolTextureManager_Script::Load(bool force) {
    // Without force, only the first list decides whether anything is read.
    if (!force && !listEkspresiGol.empty()) return;
    for (const int tipe : {TIPE_GOL, TIPE_KEGOLAN, TIPE_BUNUH_DIRI}) LoadAtTipe(tipe);
}

void GolTextureManager_Script::LoadAtTipe(int tipe) {
    auto& list = ListOf(tipe);
    list.clear();
    // Each list has its own key, the table name followed by its number, such as
    // "TABLE_EKSPRESI_GOL_1".
    const std::string stored = store().getData(text(TABLE_EKSPRESI_GOL, tipe), "");
    // Too short counts as nothing stored. The list has been cleared by now, and StartAsync fills
    // an empty one.
    if (stored.size() < kShortestStoredList) return;
    const auto pieces = Utiliti::split(stored, DELIMITER_EKSPRESI_GOL);
    for (size_t i = 0; i < pieces.size(); ++i) {
        const auto parts = Utiliti::split(pieces[i], ParticleGol::DELIMITER_KOMPONEN);
        if (parts.size() < 2 || parts[1].size() < kShortestGoalTextFile) continue;
        // A save can come from elsewhere, and its names are written to and deleted.
        if (!parts[1].starts_with("texture_") || !isFileName(parts[1])) continue;
        const ParticleGol& entry = list.emplace_back(parts[0], parts[1], int(i));
        const PicturePtr picture = GoalTextPicture(entry.filename);
        // An entry whose picture cannot be loaded is kept, and its picture is drawn again from the
        // text.
        if (picture) mapImageGol[entry.filename] = picture;
        else GenerateParticleTexture(entry.filename, entry.isi);
    }
}

void GolTextureManager_Script::Store(int tipe) {
    std::string stored;
    // The delimiter goes in front of every entry but the first, so A and B become "AxPRGPRxB" and
    // splitting yields no empty piece at either end.
    for (const ParticleGol& entry : ListOf(tipe))
        stored += text(
            stored.empty() ? "" : DELIMITER_EKSPRESI_GOL, entry.isi, ParticleGol::DELIMITER_KOMPONEN, entry.filename);
    store().saveData(text(TABLE_EKSPRESI_GOL, tipe), stored);
}

/// Neither the text nor its file's name may hold a delimiter, whose last letter the one that follows would supply.
bool GolTextureManager_Script::CanBeStored(std::string_view isi) {
    // The space keeps the end of the text and the start of the name from forming a match together.
    // Delimiters are sought without their last letter: for "xPRGPRx" the search is for "xPRGPR",
    // so a text that merely ends in that is refused too.
    const std::string both = text(isi, " ", Utiliti::CleanNamaFile(isi).value_or(""));
    return std::ranges::none_of(
        std::array{DELIMITER_EKSPRESI_GOL, ParticleGol::DELIMITER_KOMPONEN},
        [&](std::string_view delimiter) { return both.find(delimiter.substr(0, delimiter.size() - 1)) != both.npos; });
}

// Searches all three lists because their prefixes can meet: "texture_gol" with a text starting
// "bd_" may give the same name as "texture_gol_bd".
bool GolTextureManager_Script::IsFileInUse(std::string_view filename) {
    for (const int tipe : {TIPE_GOL, TIPE_KEGOLAN, TIPE_BUNUH_DIRI})
        for (const ParticleGol& entry : ListOf(tipe))
            if (entry.filename == filename) return true;
    return false;
}

std::string GolTextureManager_Script::FreeFileName(int tipe, std::string_view isi) {
    const std::string stem = text(kGoalTextFilePrefixes[tipe], "_", Utiliti::CleanNamaFile(isi).value_or(""));
    std::string name = stem + ".png";
    // The first free name wins: stem.png, then stem_2.png, stem_3.png. Only names in the lists
    // count as taken, not files lying in the folder.
    for (int number = 2; IsFileInUse(name); ++number) name = text(stem, "_", number, ".png");
    return name;
}

void GolTextureManager_Script::AddToListAndData(int tipe, std::string_view isi, const std::string& filename) {
    auto& list = ListOf(tipe);
    list.push_back({std::string(isi), filename, int(list.size())});
    Store(tipe);
}

void GolTextureManager_Script::AddParticleGol(int tipe, std::string_view isi, std::string_view def) {
    // The name is chosen before the entry joins the list, or it would find itself in use.
    const std::string filename = FreeFileName(tipe, isi), path = pathIn(Folders::files(), filename);
    logLine("AddParticleGol : AddToList ", filename);
    // Stored before the picture exists, so if making that fails the entry survives and the next
    // load draws it again.
    AddToListAndData(tipe, isi, filename);
    // The game's drawing is copied only when no file has this name yet; otherwise the picture is
    // made from the text, even if a drawing was given. A copy enters the cache only if it was
    // written.
    if (def.empty() || std::filesystem::exists(path)) GenerateParticleTexture(filename, isi);
    else if (writeFile(path, pngBytes(readImage(GoalDrawingPath(def))))) SaveToMapTexture(filename);
}

void GolTextureManager_Script::DeleteAt(int tipe, int counter) {
    logLine("Delete Tipe : ", tipe, " At : ", counter);
    auto& list = ListOf(tipe);
    // A negative counter turns into a huge size_t and is refused by the same comparison.
    if (list.size() <= 1 || size_t(counter) >= list.size()) return;
    // Copied, since the erase below would leave a reference pointing at another entry or past the
    // end.
    const std::string filename = list[size_t(counter)].filename;
    list.erase(list.begin() + counter);
    Store(tipe);
    // Reads the lists back from the store, so the check on the file's use below sees what was
    // really saved. Entries may share a file, which then has to stay.
    Load(true);
    if (IsFileInUse(filename)) return;
    mapImageGol.erase(filename);
    std::error_code problem;
    std::filesystem::remove(pathIn(Folders::files(), filename), problem);
    if (problem) logLine(filename, " could not be deleted: ", problem.message());
}

// ---- their pictures

void GolTextureManager_Script::GenerateParticleTexture(const std::string& filename, std::string_view isi) {
    try {
        // The picture takes the share of the screen that 550 x 325 has of 1280 x 720: a 1920 x
        // 1080 screen gives 825 x 487. Multiplying before dividing keeps the integer division from
        // rounding the ratio to 0.
        const Vec2 screen = Ui::size();
        TransparentScreenshotRecorder::instance->CaptureImage(
            filename, isi, nullptr, -1, TransparentScreenshotRecorder::GOL_TEXTURE, int(screen.x) * 550 / 1280,
            int(screen.y) * 325 / 720);
    } catch (const std::exception& problem) {
        logLine("GenerateParticleTexture Error ", filename, " -- ", isi, " : ", problem.what());
    }
}

void GolTextureManager_Script::SaveToMapTexture(const std::string& filename) {
    mapImageGol[filename] = GoalTextPicture(filename);
    // Rows already on screen hold the former picture, so an open editor is rebuilt.
    if (popupParticleGol->active()) RebuildRows();
}
