/*
 * Shows folders and picture previews and reports one chosen path, or an empty one for a cancel, to
 * the function given to Open. Every change of folder goes through GoTo, which lists the entries
 * and lets the routine Fill build the tiles over several frames. Tapped pictures go through Mark,
 * typed ones through Address; both reach Take, which tests the file before Close ends the dialog.
 */
#include "backend/picker/PictureDialog.hpp"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "core/SplashManager_Script.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/core.hpp"
#include "engine/device/preferences.hpp"

namespace fs = std::filesystem;

static auto dialogExposed =
    Exposed<PictureDialog>("PictureDialog")
        .FIELD(form)
        .FIELD(address)
        .FIELD(places)
        .FIELD(list)
        .FIELD(grid)
        .FIELD(nothing)
        .FIELD(choose)
        .FIELD(placeTemplate)
        .FIELD(folderTemplate)
        .FIELD(pictureTemplate)
        .HANDLER(GoUp)
        .HANDLER(Address)
        .HANDLER(Choose)
        .HANDLER(Cancel);

constexpr const char* kLastFolder = "PICTURE_FOLDER";   // preference
constexpr int kTilesAFrame = 24;                        // a folder of thousands must not hold up the picture
static const std::vector<std::string> kPictures = {".jpg", ".jpeg", ".png"};

static bool isFolder(const std::string& path) {
    std::error_code problem;   // too long a name, no right to look: no folder
    return fs::is_directory(path, problem);
}

/// Photos only: a drawing from outside can ask for any time and memory.
static bool isUsable(const std::string& path) { return !path.ends_with(".svg") && imageSize(path); }

static std::string home() {
    const char* folder = std::getenv("HOME");
    return folder ? folder : "/";
}

/// The player's usual folders, under the names that they have on this computer.
static std::vector<std::string> usualFolders() {
    std::vector<std::string> folders;
    const std::string settings = readFile(home() + "/.config/user-dirs.dirs").value_or("");
    for (const char* name :
         {"XDG_PICTURES_DIR", "XDG_DOWNLOAD_DIR", "XDG_DESKTOP_DIR"}) {   // XDG_PICTURES_DIR="$HOME/Gambar"
        // Takes XDG_PICTURES_DIR="$HOME/Gambar" apart: the first slash after the match ends $HOME,
        // and what follows up to the closing quote is "Gambar". With a home of /home/player that
        // gives /home/player/Gambar. Entries that don't start with $HOME are passed over.
        const auto line = settings.find(text(name, "=\"$HOME/"));
        if (line == settings.npos) continue;
        const auto from = settings.find('/', line) + 1;
        folders.push_back(text(home(), "/", settings.substr(from, settings.find('"', from) - from)));
    }
    if (folders.empty()) folders = {home() + "/Pictures", home() + "/Downloads"};
    folders.push_back(home());
    // Even the home folder may go here, so the result can be empty; Open then starts at "/".
    std::erase_if(folders, [](const std::string& folder) { return !isFolder(folder); });
    return folders;
}

void PictureDialog::onStart() {
    form->find<Button>("close")->onTap(this, [this] { Cancel(); });   // Escape taps it, too
}

void PictureDialog::Open(Done whenDone) {
    done = std::move(whenDone);
    form->open();
    FillPlaces();
    const std::string last = Preferences::get(kLastFolder);
    const auto usual = usualFolders();
    GoTo(isFolder(last) ? last : usual.empty() ? "/" : usual.front());
}

void PictureDialog::FillPlaces() {
    places->clear();
    for (const auto& place : usualFolders()) {
        const auto button = places->add(placeTemplate, fs::path(place).filename());
        button->find<Text>("title")->text(fs::path(place).filename().string());
        button->onTap(this, [this, place] { GoTo(place); });
    }
}

void PictureDialog::GoTo(const std::string& where) {
    // Listed before anything changes: when it fails, the folder, the mark and the tiles stay as
    // they were.
    auto entries = listFolder(where, kPictures);
    if (!entries) return;   // not allowed, or gone
    // Below, `folder` is used instead of `where`, which may belong to the handler of a tapped tile
    // that the clearing of the grid removes.
    folder = where;
    Mark(nullptr, "");
    address->text(folder);
    list->toStart();
    grid->clear();
    nothing->show(entries->empty());
    // One Fill at a time: it reads `folder` again after each pause, so an older one would add its
    // names under the new folder.
    filling.restart(Fill(std::move(*entries)));
}

Routine PictureDialog::Fill(std::vector<FolderEntry> entries) {
    int made = 0;
    for (const FolderEntry& entry : entries) {
        // The pause comes before the 24th tile, the 48th and so on: 100 entries are spread over
        // five frames.
        if (++made % kTilesAFrame == 0) co_await NextFrame();
        const std::string path = text(folder == "/" ? "" : folder, "/", entry.name);
        const Ref<Button> tile = grid->add(entry.folder ? folderTemplate : pictureTemplate, entry.name);
        tile->find<Text>("title")->text(entry.name);
        if (entry.folder) {
            tile->onTap(this, [this, path] { GoTo(path); });
        } else {
            tile->find<Image>("preview")->picture(path);
            tile->onTap(this, [this, tile, path] { Mark(tile, path); });
        }
    }
}

void PictureDialog::GoUp() { GoTo(fs::path(folder).parent_path()); }

void PictureDialog::Address(const std::string& typed) {
    if (isFolder(typed)) return GoTo(typed);
    // Puts the shown folder back first, so that a refused entry doesn't stay in the field.
    address->text(folder);
    Take(typed);
}

void PictureDialog::Take(const std::string& path) {
    if (isUsable(path)) Close(path);
    else toast("UI_PICTURE_REFUSED", 5);
}

/// A second tap on the same picture takes it.
void PictureDialog::Mark(Ref<Button> tile, const std::string& path) {
    if (!path.empty() && path == marked) return Choose();
    if (markedTile) markedTile->chosen(false);
    markedTile = tile;
    marked = path;
    if (tile) tile->chosen(true);
    choose->interactable(!path.empty());
}

void PictureDialog::Choose() {
    if (!marked.empty()) Take(marked);
}
void PictureDialog::Cancel() { Close(""); }

void PictureDialog::Close(const std::string& path) {
    filling.end();
    form->close();
    if (!path.empty()) Preferences::set(kLastFolder, fs::path(path).parent_path().string());
    // `done` is emptied before the call, so the receiver may open the dialog again and a second
    // Close tells nobody. `path` can be a reference to `marked`, which therefore must not change
    // before this.
    if (const Done tell = std::exchange(done, nullptr)) tell(path);
}
