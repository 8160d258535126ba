/*
 * Answers the buttons of a device test screen: it opens the picture picker, shows a picture found
 * in the gallery folders, loads advert scenes and sends analytics events after a delay. The
 * picker's result is ignored; the picture shown comes from listing the folders. Both
 * FirebaseEventLog overloads wrap their call in a closure, which SendLater runs after its wait.
 * Rewards are left in static fields for others to read.
 */
#include "legacy/samples/MainScript.hpp"

#include <filesystem>

#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/FileDownloadManager.hpp"
#include "core/GlobalClass.hpp"
#include "engine/base/files.hpp"
#include "legacy/OldScenes.hpp"
#include "legacy/samples/DeviceGallery.hpp"

static auto mainScriptExposed =
    Exposed<MainScript>("MainScript").FIELD(images).HANDLER(Klik_OpenGallery).HANDLER(Klik_Iklan).HANDLER(JavaMessage);
static auto advertSampleExposed = Exposed<AdvertSample>("AdvertSample");

// The position is the number that Klik_Iklan gets, so a new order changes what the buttons load: 0
// is "MainTest", 4 is "NativeAdQuadScene".
constexpr const char* kAdvertSamples[] = {
    "MainTest", "AdViewScene", "InterstitialAdScene", "NativeAdScene", "NativeAdQuadScene"};
constexpr float kEventsWait_s = 1.2f;

void MainScript::Klik_OpenGallery() {
    OpenAndroidGallery();
    const auto paths = GetAllGalleryImagePaths();
    if (paths.empty()) return;
    // Without a picture the image keeps what it showed before.
    if (const PicturePtr picture = FileDownloadManager::getInstance().getImageLocal(paths.front()))
        images->picture(picture);
}

void MainScript::OpenAndroidGallery() {
    DeviceGallery::instance->PickImage([](const std::string&) {});   // the choice is not read
    if (const auto receiver = find<MainScript>("Main Camera")) receiver->JavaMessage("NewMessage");
}

static bool HasPictureEnding(const std::string& name) {
    std::string ending = std::filesystem::path(name).extension();
    // Makes "CAT.JPG" match ".jpg". The cast is needed because std::tolower is undefined for
    // negative values, which a plain char may hold.
    for (char& letter : ending) letter = char(std::tolower(static_cast<unsigned char>(letter)));
    return ending == ".png" || ending == ".jpg" || ending == ".jpeg";
}

std::vector<std::string> MainScript::GetAllGalleryImagePaths() {
    std::vector<std::string> paths;
    for (const std::string& folder : DeviceGallery::PictureFolders())
        for (const FolderEntry& entry : listFolder(folder).value_or(std::vector<FolderEntry>()))
            if (!entry.folder && HasPictureEnding(entry.name)) paths.push_back("file:///" + pathIn(folder, entry.name));
    return paths;
}

void MainScript::JavaMessage(const std::string& message) { logLine("message from java: ", message); }

void MainScript::Klik_Iklan(int jenis) {
    if (jenis >= 0 && jenis < int(std::size(kAdvertSamples))) LoadOldScene(kAdvertSamples[jenis]);
}

// Holds a single reward: a second call before the first is read replaces it.
void MainScript::HandleRewardVideoStatic(std::string tipe, double jenis) {
    rewardNewResultAvailable = true;
    rewardNewTipe = std::move(tipe);
    rewardNewJenis = jenis;
}

void MainScript::FirebaseEventLog(std::string nama) {
    // Outside production this event is dropped at once, with no routine started. The overload with
    // a value makes no such test.
    if (GlobalClass::MODE_APP == GlobalClass::MODE_PRODUCTION)
        start(SendLater([nama] { FirebaseManagement::LogEvent(nama); }));
}

void MainScript::FirebaseEventLog(std::string nama, std::string param, int value) {
    start(SendLater([nama, param, value] { FirebaseManagement::LogEventWithValue(nama, param, value); }));
}

// `send` is taken by value so that it lives in the routine during the wait; a reference would
// outlast the caller's temporary.
Routine MainScript::SendLater(std::function<void()> send) {
    co_await GameSeconds(kEventsWait_s);
    send();
}
