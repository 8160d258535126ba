/*
 * Reads and writes the game's files in two flat folders, the shipped one and the player's own, and
 * runs the start-up of the store. StartAsync waits for GlobalClass, loads the list of shipped
 * files, validates the picture cache and reloads the unlocked boards; onUpdate then reports the
 * end through isInitDone. Lookups turn a location into a flat name and try one folder after the
 * other, and a name that yields no path is treated like a missing file.
 */
#include "backend/files/StorageManager_Script.hpp"

#include <algorithm>

#include "app/AppManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/LogManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"

static auto filesExposed = Exposed<StorageManager_Script>("StorageManager_Script").FIELD(isInitDone);

constexpr size_t kShortestFileList = 24;   // in 16-bit units, as all text lengths count

// ---- start ----------------------------------------------------------------------------------------------------------

static void ShowProgress(std::string_view what) {
    if (auto* shell = AppManager_Script::instance.get())
        shell->UpdatePreProgressDetail(text("Loading Storage : ", what));
}

void StorageManager_Script::onStart() { Restart(); }

void StorageManager_Script::Restart() {
    // Both flags fall before the routine starts again; a leftover isLoadingTime would let onUpdate
    // report the new start as done too early.
    isInitDone = isLoadingTime = false;
    starting.restart(StartAsync());
}

Routine StorageManager_Script::StartAsync() {
    // The cache check and both reloads below read values from the GlobalClass store, so nothing
    // may run before it is ready.
    co_await Until([] { return GlobalClass::ready; });
    ShowProgress("List Streaming");
    InitStreamingContents();
    ShowProgress("Validate Cache");
    ValidateCache();
    ShowProgress("Validate Done");
    // No co_await follows, so the routine runs through both reloads without giving way to a frame
    // in between.
    isLoadingTime = true;
    ReloadKontribusiTerbaik_AllowUpdateFromServer();
    ReloadKlasemenAllowUpdateFromServer();
}

void StorageManager_Script::onUpdate() {
    // The exchange consumes the flag, so isInitDone is raised once for each start, in the frame
    // update after the routine has ended.
    if (std::exchange(isLoadingTime, false)) isInitDone = true;
}

void StorageManager_Script::InitStreamingContents() {
    const Text list = FindText("list_files.txt", kShortestFileList);
    // FindText does not measure the player's copy, so the length is tested again here. The bound
    // is one higher: a shipped list of 25 units is found but not used. Returning before the clear
    // keeps the names of an earlier load.
    if (!list || Utiliti::length(*list) <= kShortestFileList + 1) return;
    mapStreamingContent.clear();
    for (auto& name : Utiliti::split(*list, ";")) mapStreamingContent.emplace(name, name);
}

bool StorageManager_Script::isFileExist_OnStreamingAssets(std::string_view file) const {
    // Asks the loaded list and not the disk. The names in the list must therefore be in the flat
    // form, with "_" for "/".
    return mapStreamingContent.contains(LocalName(file));
}

std::string StorageManager_Script::infoMapStreamingContent(std::string_view lokasi) const {
    return text(":: Count ", mapStreamingContent.size(), " | Adakah ",
                isFileExist_OnStreamingAssets(lokasi) ? "True" : "False", " | ", LocalName(lokasi));
}

// ---- reading --------------------------------------------------------------------------------------------------------

std::string StorageManager_Script::LocalName(std::string_view lokasi) {
    std::string name(lokasi);
    // Locations that differ only in "/" and "_", such as "a/b.png" and "a_b.png", share one file.
    std::ranges::replace(name, '/', '_');
    return name;
}

static std::optional<std::string> Read(const std::string& folder, std::string_view file) {
    // The name is used as given, without LocalName; a caller that holds a location with "/" in it
    // has to convert it first, as Rows does.
    const std::string path = pathIn(folder, file);
    return path.empty() ? std::nullopt : readFile(path);
}

StorageManager_Script::Text StorageManager_Script::ReadTextFromStreamingAssets(std::string_view file) {
    return Read(Folders::shipped(), file);
}
StorageManager_Script::Text StorageManager_Script::ReadTextFromPersistentDatapath(std::string_view file) {
    return Read(Folders::files(), file);
}

// Both folders are plain directories on this platform: asking for a file by its address reads the same file.
StorageManager_Script::Text StorageManager_Script::ReadTextFromWebRequest(bool isOnStreamingAssets,
                                                                          std::string_view file) {
    return Read(isOnStreamingAssets ? Folders::shipped() : Folders::files(), file);
}
StorageManager_Script::Text StorageManager_Script::ReadTextFromWebRequest_v2(bool isOnStreamingAssets,
                                                                             std::string_view file) {
    return ReadTextFromWebRequest(isOnStreamingAssets, file);
}
StorageManager_Script::Text StorageManager_Script::ReadImageFromStreamingAssets(std::string_view file) {
    return Read(Folders::shipped(), file);
}
StorageManager_Script::Text StorageManager_Script::ReadImageFromPersistentDatapath(std::string_view file) {
    return Read(Folders::files(), file);
}
StorageManager_Script::Text StorageManager_Script::ReadImageFromWebRequest(std::string_view path,
                                                                           std::string_view file) {
    // Here the caller names the folder itself instead of choosing between the two known ones.
    return Read(std::string(path), file);
}
StorageManager_Script::Text StorageManager_Script::ReadImageFromWebRequest_v2(std::string_view path,
                                                                              std::string_view file) {
    return Read(std::string(path), file);
}

/// A shipped text that is long enough always wins; else the player's copy is taken as it is.
StorageManager_Script::Text StorageManager_Script::FindText(std::string_view file, size_t longerThan) {
    // With longerThan at 24, a shipped text of 24 units is passed over and one of 25 is returned.
    // The player's copy may be of any length, even empty, so callers that need content must test
    // for it.
    if (auto shipped = ReadTextFromStreamingAssets(file); shipped && Utiliti::length(*shipped) > longerThan)
        return shipped;
    return ReadTextFromPersistentDatapath(file);
}

/// A file that is no picture counts as missing, and so does a download that broke off.
std::string StorageManager_Script::FindImage(bool streamingIsPriority, std::string_view lokasi) {
    if (lokasi.empty()) return {};
    const std::string name = LocalName(lokasi);
    const std::string shipped = pathIn(Folders::shipped(), name), own = pathIn(Folders::files(), name);
    // The test depends on the folder, not on the order: the player's copy must be complete, since
    // it may come from a broken download, while a shipped file needs just a readable size. If the
    // preferred file fails its test, the other one still gets its chance.
    for (const auto& path : {streamingIsPriority ? shipped : own, streamingIsPriority ? own : shipped})
        if (!path.empty() && (path == own ? isWholeImage(path) : imageSize(path).has_value())) return path;
    return {};
}

PicturePtr StorageManager_Script::GetImageTextureFromLocal(bool streamingIsPriority, std::string_view lokasi) const {
    const std::string path = FindImage(streamingIsPriority, lokasi);
    return path.empty() ? nullptr : painter().file(path);
}

PicturePtr StorageManager_Script::ByteArrayToSprite(std::string_view file) {
    // Looks in the shipped folder alone and takes the name as it stands, without LocalName.
    const std::string path = pathIn(Folders::shipped(), file);
    return !path.empty() && imageSize(path) ? painter().file(path) : nullptr;
}

// ---- writing --------------------------------------------------------------------------------------------------------

void StorageManager_Script::SaveBinary(std::string_view lokasi, std::string_view bytes) const {
    if (lokasi.empty()) return;
    const std::string path = pathIn(Folders::files(), LocalName(lokasi));
    // A failure is logged and the caller goes on, unlike in SaveCache and SaveOwnPicture, where
    // check reports it.
    if (path.empty() || !writeFile(path, bytes)) LogWrite(text("SaveBinary failed: ", lokasi));
}

void StorageManager_Script::SaveOwnPicture(std::string_view lokasi, const Bitmap& picture) {
    constexpr int kQuality = 90;
    const std::string bytes = jpegBytes(picture, kQuality), path = pathIn(Folders::files(), LocalName(lokasi));
    // An empty encoding result fails here before writeFile is reached, so it does not replace an
    // existing picture. Nothing is recorded for the cache.
    check(!bytes.empty() && !path.empty() && writeFile(path, bytes), lokasi, " could not be written");
}

void StorageManager_Script::LogWrite(std::string_view message) {
    LogManager_Script::WriteIf(&LogManager_Script::isWriteLogStorage, "StorageManager", message);
}
