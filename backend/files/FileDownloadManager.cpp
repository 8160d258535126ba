#include "backend/files/FileDownloadManager.hpp"

#include <algorithm>

#include "backend/files/StorageManager_Script.hpp"
#include "core/MyLogger.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"
#include "engine/device/web.hpp"

/// How the names of our own files begin or end.
constexpr std::string_view kReservedBeginnings[] = {
    "lang_", "bundle_", "cache_", "origin_", "thumb50_", "list_files", "settingan"};
constexpr std::string_view kReservedEnding = "_custom.png";

static std::string_view NameOf(std::string_view address) { return address.substr(address.rfind('/') + 1); }

FileDownloadManager& FileDownloadManager::getInstance() {
    static FileDownloadManager instance;
    return instance;
}

PicturePtr FileDownloadManager::getImageLocal(std::string_view imageUrl) const {
    const auto* files = StorageManager_Script::instance.get();
    return files ? files->GetImageTextureFromLocal(false, NameOf(imageUrl)) : nullptr;
}

std::string FileDownloadManager::NameForDownload(std::string_view imageUrl) {
    const auto name = NameOf(imageUrl);
    const auto* files = StorageManager_Script::instance.get();
    const bool reserved =
        std::ranges::any_of(kReservedBeginnings, [&](auto begin) { return name.starts_with(begin); }) ||
        name.ends_with(kReservedEnding) || name.starts_with('.') ||
        (files && files->isFileExist_OnStreamingAssets(name));
    return isFileName(name) && !reserved ? std::string(name) : "";
}

Routine FileDownloadManager::getImageServer2(Component& /*runner*/, std::string imageUrl) {
    const std::string name = NameForDownload(imageUrl);
    if (name.empty()) {
        logLine(imageUrl, " was not downloaded: its name belongs to the game.");
        co_return;
    }
    const WebAnswer answer = co_await WebRequest({imageUrl});
    if (!answer.ok()) {
        MyLogger::Log(answer.problem);
        co_return;
    }
    const auto picture = co_await onWorker([answer] { return imageFromBytes(answer.body); });
    if (!picture) {
        logLine(imageUrl, " was not kept: it is no picture.");
        co_return;
    }
    if (!writeFile(pathIn(Folders::files(), name), answer.body)) logLine(name, " could not be written.");
}

void FileDownloadManager::DownloadFileCompleted(std::string_view problem) const {
    if (problem.empty()) MyLogger::Log("DownloadFileCompleted");
}
