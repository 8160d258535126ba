#pragma once
#include <concepts>
#include <deque>
#include <optional>

#include "engine/core.hpp"
#include "engine/device/web.hpp"

struct FinishedDownload : WebAnswer {
    std::string url;
};
using DownloadCallback = std::function<void(const FinishedDownload&)>;
using FailScript = std::function<void()>;

/// Fetches addresses one after the other, and tries again as often as each job allows. It makes its own object.
class Download : public Component {
public:
    struct Job {
        std::string path;   ///< the address
        DownloadCallback callback;
        bool saveToLocal = false;   ///< the picture is kept in downloadDirectory, as PNG under the address's name
        int downloadRetries = 0;
        FailScript failscript;   ///< after each failed attempt
    };
    static void Async(std::string path, DownloadCallback callback, bool saveToLocal = false, int downloadRetries = 0);
    static void Async(std::string path, DownloadCallback callback, int downloadRetries);
    /// A template, or a plain function would be taken for `saveToLocal`.
    static void Async(std::string path, DownloadCallback callback, std::invocable auto failscript) {
        Enqueue({std::move(path), std::move(callback), false, 0, std::move(failscript)});
    }
    static void Enqueue(Job job);
    static void ClearQueue() { _downloadQueue.clear(); }   ///< the running job goes on
    static bool IsActive() { return _IsActive; }           ///< jobs are waiting
    static std::string downloadDirectory();

    /// A text, past the queue. Its routine waits, the frame does not: `co_await Download::Sync(address)`.
    class HTTP {
    public:
        explicit HTTP(std::string request);
        bool over() const { return web.over(); }
        std::optional<std::string> result() const;   ///< nothing without an answer, or when the text tells of an error

    private:
        WebRequest web;
    };
    static HTTP Sync(std::string path) { return HTTP(std::move(path)); }

    void onStep() override;

private:
    static Download& _singleton();   // made when first asked for
    bool _jobIsProcessing() const { return processing.running(); }
    Routine Process(Job job);

    static inline Ref<Download> _instance;
    static inline std::deque<Job> _downloadQueue;
    static inline bool _IsActive = false;
    Run processing;   // one job at a time
};

/// Hands address and path to a worker, which does nothing with them.
struct FileDownloader {
    struct parameterObject {
        std::string url, savePath;
    };
    static void downloadfromURL(std::string url, std::string savePath);
    static void downloadfunction(const parameterObject& /*data*/) {}
};
