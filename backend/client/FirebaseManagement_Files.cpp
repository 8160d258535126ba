#include "backend/client/FirebaseManagement.hpp"
#include "backend/files/StorageManager_Script.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"

/// Logs what came of a transfer; the caller is not told.
Routine FirebaseManagement::Report(Request<void> transfer, std::string success) {
    const auto answer = co_await transfer;
    logLine(answer.ok() ? success : answer.problem);
}

void FirebaseManagement::UploadFile(std::string path, std::string_view filename, std::string data,
                                    std::string_view /*filetype*/) {
    if (!path.ends_with('/')) path += '/';
    start(Report(storage->upload(text(path, filename), std::move(data)), "Finished uploading..."));
}

void FirebaseManagement::DeleteFile(std::string_view folder, std::string_view namaFile) {
    const std::string location = folder.empty() ? std::string(namaFile) : text(folder, "/", namaFile);
    start(Report(storage->removeFile(location), "File deleted successfully."));
}

Routine FirebaseManagement::DownloadFromFirebaseStorage(std::string firebaseStorageLocation) {
    std::string location = firebaseStorageLocation;
    if (location.starts_with(STORAGE_INSTANCE + "/")) location.erase(0, STORAGE_INSTANCE.size() + 1);
    const auto bytes = co_await storage->fileBytes(location, maxAllowedSize);
    if (!bytes.ok()) {
        logLine(bytes.problem);
        co_return;
    }
    const std::string name = StorageManager_Script::CacheName(location), file = pathIn(Folders::files(), name);
    const bool kept = co_await onWorker([bytes, file] { return imageFromBytes(*bytes) && writeFile(file, *bytes); });
    if (!kept) co_return;   // bytes that are no picture leave no entry
    StorageManager_Script::instance->SaveCacheNew_MetaAja(location);
    mapGambar[firebaseStorageLocation] = painter().file(file);
    logLine("Finished downloading...");
}
