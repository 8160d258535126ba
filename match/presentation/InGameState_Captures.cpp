// Screenshots, and the files of a recorder. None comes with the game: one that is added writes into "sessions".
#include <filesystem>

#include "config/Bahasa.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/renderer.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

// clang-format off
static auto capturesExposed = Exposed<InGameState_Script>("InGameState_Script")
    .FIELD(xCapture).FIELD(yCapture).FIELD(wCapture).FIELD(hCapture)
    .FIELD(alamatSimpanScreenCapture).FIELD(popupVideoContent)
    .FIELD(popupCelebrationBtnReplay)
    .HANDLER(Klik_CaptureScreen).HANDLER(ShareScreenshotWithText)
    .HANDLER(Klik_VideoContent_Play_Last).HANDLER(Klik_Challenge_Video_Play_Last)
    .HANDLER(Klik_VideoContent_Close)
    .handler("CopyVideoRecording", static_cast<void (InGameState_Script::*)()>(&InGameState_Script::CopyVideoRecording));
// clang-format on

namespace {
namespace captures {

constexpr std::string_view kLocal = "file://";
constexpr uintmax_t kLargestScrap = 1000;   // bytes
constexpr float kNotice_s = 5, kLongestWrite_s = 5, kLongestSearch_s = 10;
// A file name of up to 3 characters counts as missing and is replaced by one built from
// currentLevel.
constexpr size_t kLongestNonName = 3;

// Asking uses a number up: with nothing stored the first call gives 0 and stores 1, the next gives
// 1. The getters built on this must therefore not be called just to look.
int TakeNumber(const char* counter) {
    const int number = store().getDataInt(counter, 0);
    store().saveDataInt(counter, number + 1);
    store().SetAllowedToUpdate();
    return number;
}

// At least four digits: 7 becomes 0007, 12345 stays whole. Without the min, 4 - 5 would wrap round
// to a huge count of zeros.
std::string Numbered(std::string_view kind, int number) {
    const std::string digits = text(number);
    return text(kind, std::string(4 - std::min<size_t>(digits.size(), 4), '0'), digits);
}

/// The rectangle counts in units from the top left of a window of 1280 x 800, which lies in the middle of the real one.
Bitmap PartOf(const Bitmap& screen, const MatchCaptures& part) {
    // On a screen of 2560 x 1600 at scale 2, xCapture 100 gives 1280 + (100 - 640) * 2 = 200, and
    // yCapture 50 gives 800 + (50 - 400) * 2 = 100.
    const float scale = Ui::scale();
    const int left = std::clamp(int(float(screen.width) / 2 + (part.xCapture - 640) * scale), 0, screen.width);
    const int top = std::clamp(int(float(screen.height) / 2 + (part.yCapture - 400) * scale), 0, screen.height);
    // Width and height are limited to what is left beside and below the corner, so the copy stays
    // within the screen's pixels. A corner on the right or lower edge gives an empty picture.
    Bitmap cut(std::clamp(int(part.wCapture * scale), 0, screen.width - left),
               std::clamp(int(part.hCapture * scale), 0, screen.height - top));
    for (int y = 0; y < cut.height; ++y)
        std::copy_n(
            screen.pixels.begin() + (top + y) * screen.width + left, cut.width, cut.pixels.begin() + y * cut.width);
    return cut;
}

bool Shoot(const std::string& path) { return Renderer::isOpen() && Renderer::shot(path); }

void Tell(bool saved, const std::string& path) {
    if (!saved) return toast("UI_SHOT_NOT_SAVED");
    // Filled in after the translation: a file's name keeps its digits in Arabic too.
    SplashManager_Script::instance->Show(Utiliti::replace(Bahasa::Translate("UI_SHOT_SAVED"), "{0}", path), kNotice_s);
}
}   // namespace captures
}   // namespace

// ---- screenshots ----------------------------------------------------------------------------------------------------

int InGameState_Script::getScreenshotCounter() { return captures::TakeNumber(DB_SCREENSHOT_COUNTER); }
std::string InGameState_Script::getScreenshotCounterNewName() {
    return captures::Numbered("qx_screenshot_", getScreenshotCounter());
}

void InGameState_Script::Klik_CaptureScreen() { start(captureScreen(text("ScreenShot_", looks.whole(0, 99)))); }

Routine InGameState_Script::captureScreen(std::string fileName) {
    isCaptureScreenProgress = true;
    co_await Drawn();
    if (fileName.size() <= captures::kLongestNonName) fileName = text("tolvashnews_", currentLevel);
    const std::string path = alamatSimpanScreenCapture = pathIn(Folders::files(), fileName + ".png");
    // The whole screen goes to the file first, is read back, cut to the rectangle and written over
    // the same file. A failed shot ends the chain before anything is read.
    isNotifyCaptureDone = captures::Shoot(path) && writePng(captures::PartOf(readImage(path), *this), path);
    timeToNotifyCaptureDone = captures::kNotice_s;
    isCaptureScreenProgress = false;
    captures::Tell(isNotifyCaptureDone, path);
}

void InGameState_Script::ShareScreenshotWithText(const std::string& /*text*/) {
    ScreenshotName = getScreenshotCounterNewName();
    const std::string path = pathIn(Folders::files(), ScreenshotName + ".png");
    std::error_code missing;
    // A leftover of the same name could pass for the finished picture in delayedShare. That there
    // is none is no error, hence the error code.
    std::filesystem::remove(path, missing);
    start(delayedShare(path));
}

Routine InGameState_Script::delayedShare(std::string screenShotPath) {
    co_await Drawn();
    bool saved = captures::Shoot(screenShotPath);
    // The file may still be incomplete after the shot, so it gets up to 5 s to become readable as
    // a whole image.
    if (saved)
        saved = co_await Until([screenShotPath] { return isWholeImage(screenShotPath); }, captures::kLongestWrite_s);
    captures::Tell(saved, screenShotPath);
}

// ---- recordings -----------------------------------------------------------------------------------------------------

int InGameState_Script::getVideoCounter() { return captures::TakeNumber(DB_VIDEO_COUNTER); }
std::string InGameState_Script::getVideoCounterNewName() { return captures::Numbered("qx_video_", getVideoCounter()); }

std::vector<std::string> MatchCaptures::RecordingsIn(std::string_view folder, uintmax_t largerThan) {
    namespace fs = std::filesystem;
    std::vector<std::string> found;
    std::error_code problem;   // what cannot be read holds no recording
    // A folder that does not exist makes the iterator equal to end, and the list stays empty. The
    // extension is compared with its case, so .MP4 is passed over.
    for (fs::recursive_directory_iterator at(folder, problem), end; at != end; at.increment(problem))
        if (at->path().extension() == ".mp4" && at->is_regular_file(problem) && at->file_size(problem) > largerThan)
            found.push_back(text(captures::kLocal, at->path().string()));
    return found;
}

std::string InGameState_Script::GetVideoPath() {
    const auto recordings = RecordingsIn(Folders::cache() + "/sessions", captures::kLargestScrap);
    // An empty string means that there is no recording yet; IsFileRecordReady and the copying both
    // rely on that.
    return recordings.empty() ? "" : recordings.front();
}

bool InGameState_Script::IsFileRecordReady() { return !GetVideoPath().empty(); }

void InGameState_Script::CopyVideoRecording() {
    // The new name is worked out in either case, so a number is used up even when there is nothing
    // to copy.
    start(CopyVideoRecording(GetVideoPath(), pathIn(Folders::files(), getVideoCounterNewName() + ".mp4")));
}

Routine InGameState_Script::CopyVideoRecording(std::string path, std::string pathNew) {
    // The empty path leaves here too.
    if (!path.starts_with(captures::kLocal)) co_return;
    const bool copied = co_await onWorker([source = path.substr(captures::kLocal.size()), pathNew] {
        const auto bytes = readFile(source);
        return bytes && !bytes->empty() && writeFile(pathNew, *bytes);
    });
    if (copied) lastPath = pathNew;
}

// ---- the replay -----------------------------------------------------------------------------------------------------

void InGameState_Script::Klik_VideoContent_Play_Last() {
    // The flag stays up after the first click, so further ones start no second search.
    if (!std::exchange(isAlreadyKlikVideoPlay, true)) Klik_Challenge_Video_Play_Last();
}

void InGameState_Script::Klik_Challenge_Video_Play_Last() {
    FirebaseEventLog("game_video_open");
    popupCelebrationBtnReplay->set("ink", "black");
    // Two routines run against each other: one looks for a file every quarter of a second, the
    // other ends it after 10 s and says so. Both are restarted together, so that a new search gets
    // its full time.
    awaitingRecord.restart(PlayLastRecord());
    givingUpRecord.restart(CheckIfLastRecordNeverFound());
}

Routine InGameState_Script::PlayLastRecord() {
    while (!IsFileRecordReady()) co_await RealSeconds(0.25f);   // each look goes through a folder
    // A second look, for a file that vanished after the loop saw it.
    if (GetVideoPath().empty()) DisplaySplashMessageDirect(Bahasa::Translate("UI_REPLAY_DAMAGED"));
}

Routine InGameState_Script::CheckIfLastRecordNeverFound() {
    co_await GameSeconds(captures::kLongestSearch_s);
    if (IsFileRecordReady()) co_return;
    awaitingRecord.end();
    DisplaySplashMessageDirect(Bahasa::Translate("UI_REPLAY_NOT_READY"));
}

void InGameState_Script::Klik_VideoContent_Close() {
    videoHold.release();
    MoveInArr({popupScoreThin, popupToolbar});
    popupVideoContent->setActive(false);
    ApplySettingGamepadOff();
}
