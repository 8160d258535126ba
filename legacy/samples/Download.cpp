/*
 * Runs downloads one at a time from a static queue. Enqueue makes sure that the component exists
 * and appends the job; onStep takes the front job once no routine is running, and Process fetches
 * it, retries, tells the caller and may save the picture. Download::HTTP goes round this queue and
 * turns a web answer into an optional text.
 */
#include "legacy/samples/Download.hpp"

#include <filesystem>

#include "core/Utiliti.hpp"
#include "engine/base/bitmap.hpp"
#include "engine/base/files.hpp"
#include "engine/device/folders.hpp"

namespace {
constexpr float kTextDownloadLimit_s = 50;

/// Whatever goes wrong in a caller's code, the queue goes on.
template <class Callback, class... Values>
void TellCaller(const Callback& callback, const Values&... values) {
    // An exception that got out of here would end Process before it could save the picture or try
    // again. An empty callback is skipped.
    try {
        if (callback) callback(values...);
    } catch (const std::exception& problem) {
        logLine("Download: a callback failed, the queue goes on: ", problem.what());
    }
}

/// Empty when the address ends in nothing that may name a file.
std::string NameInAddress(std::string_view url) {
    // Query and fragment are cut first, since they may hold a slash themselves:
    // "a/my%20cat.png?s=1/2" becomes "a/my%20cat.png" and then "my cat.png".
    url = url.substr(0, url.find_first_of("?#"));
    const std::string name = Utiliti::replace(url.substr(url.rfind('/') + 1), "%20", " ");
    return isFileName(name) && !name.starts_with('.') ? name : "";
}

void SaveDownloaded(const FinishedDownload& download) {
    const std::string name = NameInAddress(download.url);
    if (name.empty()) return logLine("Download: ", download.url, " names no file, so it is not saved");
    // Decoding shows that the body is an image before the disk is touched. What is written is a
    // new PNG encoding, not the bytes received.
    const Bitmap picture = imageFromBytes(download.body);
    if (!picture) return logLine("Download: ", download.url, " is no picture, so it is not saved");
    std::error_code problem;   // writeFile tells of a folder that could not be made
    std::filesystem::create_directories(Download::downloadDirectory(), problem);
    if (const std::string path = Download::downloadDirectory() + name; writeFile(path, pngBytes(picture)))
        logLine(path);
}
}   // namespace

std::string Download::downloadDirectory() { return Folders::data() + "/downloads/"; }

void Download::Async(std::string path, DownloadCallback callback, bool saveToLocal, int downloadRetries) {
    Enqueue({std::move(path), std::move(callback), saveToLocal, downloadRetries, {}});
}

void Download::Async(std::string path, DownloadCallback callback, int downloadRetries) {
    Async(std::move(path), std::move(callback), false, downloadRetries);
}

Download& Download::_singleton() {
    if (_instance) return *_instance;
    Object* host = world.findObject("RunCode");
    if (!host) host = &world.create("RunCode");
    host->keep = true;
    return *(_instance = host->add<Download>());
}

void Download::Enqueue(Job job) {
    // Only a component's onStep takes jobs out, so a job without one would wait for ever.
    _singleton();
    _downloadQueue.push_back(std::move(job));
}

void Download::onStep() {
    if (_instance.get() != this) return;   // any other may go with its scene, and its job with it
    // Set before a job is taken, and blind to the running one. With a single job it is true in the
    // step that starts it and false from the next step on, even if the download still runs.
    _IsActive = !_downloadQueue.empty();
    if (!_IsActive || _jobIsProcessing()) return;
    // Moved out first, because pop_front destroys the element.
    Job job = std::move(_downloadQueue.front());
    _downloadQueue.pop_front();
    processing.restart(Process(std::move(job)));
}

Routine Download::Process(Job job) {
    co_await NextFrame();
    // The first attempt is no retry: 2 retries allow three attempts, 0 allows one.
    for (int attempt = 0; attempt <= job.downloadRetries; ++attempt) {
        const WebAnswer answer = co_await WebRequest({job.path});
        if (answer.ok()) {
            const FinishedDownload download{answer, job.path};
            TellCaller(job.callback, download);
            if (job.saveToLocal) SaveDownloaded(download);
            co_return;
        }
        // Status 0 means that no answer came, so the problem's text is logged in place of a
        // number.
        logLine("Download Error: ", job.path, " : ", answer.status ? text(answer.status) : answer.problem);
        TellCaller(job.failscript);
    }
}

Download::HTTP::HTTP(std::string request) : web({.link = std::move(request), .limit_s = kTextDownloadLimit_s}) {}

std::optional<std::string> Download::HTTP::result() const {
    // Only status 0 counts as no answer. With any other status the body decides, and "Error:"
    // anywhere in it gives nothing.
    const WebAnswer answer = web.result();
    if (answer.status == 0) logLine("Download time Out: ", answer.problem);
    else if (answer.body.find("Error:") != answer.body.npos) logLine(answer.body);
    else return answer.body;
    return {};
}

void FileDownloader::downloadfromURL(std::string url, std::string savePath) {
    giveToWorker([data = parameterObject{std::move(url), std::move(savePath)}] { downloadfunction(data); });
}
