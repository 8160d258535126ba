/*
 * Lets the player choose pictures and videos, saves bitmaps under numbered names and captures the
 * window. Picture choices are passed on to the shared PictureDialog. Video choices are handled
 * here: PickVideo fills the list and stores the callback, and while that callback is set onUpdate
 * draws the list, until a button hands over a path.
 */
#include "legacy/samples/DeviceGallery.hpp"

#include <cstdlib>
#include <filesystem>

#include "backend/picker/PictureDialog.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/folders.hpp"
#include "engine/render/capture.hpp"
#include "engine/render/renderer.hpp"
#include "legacy/OldTools.hpp"

static auto deviceGalleryExposed = Exposed<DeviceGallery>("DeviceGallery");

constexpr size_t kVideosOffered = 8;
constexpr float kVideoRow_px = 56;

static std::string FolderAtHome(std::string_view name) {
    const char* home = std::getenv("HOME");
    return text(home ? home : "", "/", name);
}

void DeviceGallery::PickImage(Picked picked) { PictureDialog::instance->Open(std::move(picked)); }

void DeviceGallery::PickImage(std::string_view title, Picked picked) {
    PickImage(std::move(picked));
    PictureDialog::instance->form->object().find<Text>("heading")->text(title);
}

void DeviceGallery::PickVideo(std::string title, Picked picked) {
    videoTitle = std::move(title);
    videoPicked = std::move(picked);
    videos.clear();
    // The home folder comes first, so its videos take the eight places before the shipped ones. A
    // folder that cannot be listed counts as empty.
    for (const std::string& folder : {FolderAtHome("Videos"), Folders::shipped()})
        for (const FolderEntry& entry :
             listFolder(folder, {".mp4", ".webm", ".mkv"}).value_or(std::vector<FolderEntry>()))
            if (!entry.folder && videos.size() < kVideosOffered) videos.push_back(pathIn(folder, entry.name));
}

void DeviceGallery::onUpdate() {
    if (!videoPicked) return;
    const GuiStyle style{.font = {.size = 22}, .ink = {}, .fill = {0.32f, 0.14f, 0.21f}, .side = Side::Centre};
    // Two rows more than videos, for the title and Cancel: three videos give 5 * 56 = 280.
    Rect row = CentredOnScreen({560, kVideoRow_px * float(videos.size() + 2)});
    Gui::box(WholeScreen(), {0, 0, 0, 0.85f});
    row.h = kVideoRow_px - 8;
    Gui::label(row, videoTitle, style);
    for (size_t i = 0; i <= videos.size(); ++i) {
        row.y += kVideoRow_px;
        const std::string path = i < videos.size() ? videos[i] : "";
        // The callback is taken out of videoPicked before it runs, so it may call PickVideo again
        // without its new request being wiped. The row after the last video has an empty path and
        // is Cancel.
        if (Gui::button(row, path.empty() ? "Cancel" : path.substr(path.rfind('/') + 1), style))
            return std::exchange(videoPicked, nullptr)(path);
    }
}

bool DeviceGallery::Save(const Bitmap& picture, std::string_view album, std::string_view pattern) {
    const std::string folder = pathIn(Folders::data(), album);
    std::error_code problem;   // writeFile tells of a folder that could not be made
    std::filesystem::create_directories(folder, problem);
    // Counting starts at 1 each time, so gaps are filled: with 1 and 3 taken, 2 is used. The
    // pattern needs {0}, which alone makes one turn's name differ from the next.
    for (int number = 1;; ++number) {
        const std::string path = pathIn(folder, Utiliti::replace(pattern, "{0}", text(number)));
        if (!std::filesystem::exists(path, problem)) return writeFile(path, pngBytes(picture));
    }
}

std::vector<std::string> DeviceGallery::PictureFolders() { return {FolderAtHome("Pictures"), Folders::files()}; }

Bitmap DeviceGallery::CaptureScreen() {
    if (Renderer::isOpen()) return capture::window();
    logLine("There is no window to take a picture of");
    return {};
}
