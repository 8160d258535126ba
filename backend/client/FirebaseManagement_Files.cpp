/*
 * Moves files between the game and the cloud storage. Uploads and deletions are started and merely
 * logged, while a downloaded picture is checked, written to the local folder and entered in
 * mapGambar under its address. All transfers go through storage, which onWake must have set.
 */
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
    // "a" and "a/" lead to the same folder.
    if (!path.ends_with('/')) path += '/';
    start(Report(storage->upload(text(path, filename), std::move(data)), "Finished uploading..."));
}

void FirebaseManagement::DeleteFile(std::string_view folder, std::string_view namaFile) {
    const std::string location = folder.empty() ? std::string(namaFile) : text(folder, "/", namaFile);
    start(Report(storage->removeFile(location), "File deleted successfully."));
}

static std::string WithoutPercents(std::string_view coded) {
    std::string plain;
    for (size_t at = 0; at < coded.size(); ++at) {
        unsigned char byte = 0;
        const char* digits = coded.data() + at + 1;
        // Both digits must lie within the text and both must be hexadecimal: "a%2Fb" becomes
        // "a/b", while "50%" and "%2G" stay as they are.
        const bool isCode = coded[at] == '%' && at + 2 < coded.size() &&
                            std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
        plain += isCode ? char(byte) : coded[at];
        if (isCode) at += 2;
    }
    return plain;
}

std::string FirebaseManagement::LocationAt(std::string_view address) {
    const std::string bucket = STORAGE_INSTANCE + "/";
    if (address.starts_with(bucket)) return std::string(address.substr(bucket.size()));
    const auto file = address.find("/o/");
    if (!address.starts_with("http") || file == address.npos) return std::string(address);
    address.remove_prefix(file + 3);
    // The query is cut off before decoding, so that a "%3F" within a file name does not count as
    // its beginning.
    return WithoutPercents(address.substr(0, address.find('?')));
}

Routine FirebaseManagement::DownloadFromFirebaseStorage(std::string firebaseStorageLocation) {
    const std::string location = LocationAt(firebaseStorageLocation);
    const auto bytes = co_await storage->fileBytes(location, maxAllowedSize);
    if (!bytes.ok()) {
        logLine(bytes.problem);
        co_return;
    }
    const std::string name = StorageManager_Script::CacheName(location), file = pathIn(Folders::files(), name);
    // The picture is decoded first, so other bytes never reach the disk; a failed write counts as
    // not kept, too.
    const bool kept = co_await onWorker([bytes, file] { return imageFromBytes(*bytes) && writeFile(file, *bytes); });
    if (!kept) co_return;   // bytes that are no picture leave no entry
    StorageManager_Script::instance->SaveCacheNew_MetaAja(location);
    // The key is the address as it was passed in, not the shortened location, so a lookup needs
    // the same spelling.
    mapGambar[firebaseStorageLocation] = painter().file(file);
    logLine("Finished downloading...");
}
