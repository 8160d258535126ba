/*
 * Sends web requests through libcurl from one background thread and hands each answer back in a
 * shared Transfer. A WebRequest fills the Transfer and gives it to the Exchange, whose thread
 * wraps it in a Line, drives the Lines with curl's multi interface and ends the Transfer when its
 * Line is done. The asker watches over() and then reads result(). While there is no connection,
 * the request ends in its constructor and never reaches the thread.
 */
#include "engine/device/web.hpp"

#include <curl/curl.h>

#include <algorithm>
#include <atomic>
#include <functional>
#include <mutex>
#include <nlohmann/json.hpp>
#include <thread>

#include "engine/base/log.hpp"
#include "engine/scene/world.hpp"

constexpr size_t kLargestAnswer = 64 << 20;

struct WebRequest::Transfer {
    WebCall call;
    WebAnswer answer;
    std::atomic<bool> over = false;   // from then on the answer belongs to who asked
    void end(std::string problem) {
        // The problem is stored before the flag is set, so whoever sees true sees the full answer.
        answer.problem = std::move(problem);
        over = true;
        over.notify_all();
    }
};

namespace {
using TransferPtr = std::shared_ptr<WebRequest::Transfer>;
std::atomic<bool> isOnline = true;

size_t receive(char* data, size_t, size_t bytes, void* transfer) {
    std::string& body = static_cast<WebRequest::Transfer*>(transfer)->answer.body;
    // Curl has unpacked a compressed answer by now, so the limit holds for the bytes kept in
    // memory.
    if (body.size() + bytes > kLargestAnswer) return 0;   // ends the transfer
    body.append(data, bytes);
    return bytes;
}

/// One request as the library sees it.
class Line {
public:
    explicit Line(TransferPtr transfer) : transfer_(std::move(transfer)), curl_(curl_easy_init()) {
        const WebCall& call = transfer_->call;
        for (const auto& header : call.headers) headers_ = curl_slist_append(headers_, header.c_str());
        set(CURLOPT_URL, call.link.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");   // also after being sent on: no answer can make us read files
        set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        set(CURLOPT_FOLLOWLOCATION, 1L);
        set(CURLOPT_MAXREDIRS, 5L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_TIMEOUT_MS, long(call.limit_s * 1000));
        set(CURLOPT_ACCEPT_ENCODING, "");
        set(CURLOPT_USERAGENT, "Quarrix");
        set(CURLOPT_HTTPHEADER, headers_);
        set(CURLOPT_WRITEFUNCTION, receive);
        set(CURLOPT_WRITEDATA, transfer_.get());
        set(CURLOPT_ERRORBUFFER, problem_);
        // Without a body it stays a GET; the options below make it a POST. Curl does not copy the
        // body, so the Transfer must keep it unchanged until the handle is gone.
        if (call.body.empty()) return;
        set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(call.body.size()));
        set(CURLOPT_POSTFIELDS, call.body.c_str());
    }
    Line(const Line&) = delete;
    Line& operator=(const Line&) = delete;
    ~Line() {
        // The handle goes first, since it still points to the headers.
        curl_easy_cleanup(curl_);
        curl_slist_free_all(headers_);
    }

    CURL* curl() const { return curl_; }
    // A count of 1 is this Line's own pointer: nobody else holds the Transfer any more.
    bool nobodyWaits() const { return transfer_.use_count() == 1; }
    void finish(CURLcode result) {
        // Only a failed transfer counts as a problem here. A page that answers 404 ends with
        // status 404 and no problem text.
        if (result != CURLE_OK) return transfer_->end(*problem_ ? problem_ : curl_easy_strerror(result));
        long status = 0;
        curl_easy_getinfo(curl_, CURLINFO_RESPONSE_CODE, &status);
        transfer_->answer.status = int(status);
        transfer_->end({});
    }

private:
    template <class Value>
    void set(CURLoption option, Value value) {
        curl_easy_setopt(curl_, option, value);
    }
    TransferPtr transfer_;
    CURL* curl_;
    curl_slist* headers_ = nullptr;
    char problem_[CURL_ERROR_SIZE] = "";
};

/// All requests run side by side on one thread.
class Exchange {
public:
    ~Exchange() {
        // The thread must have ended before the Lines and the multi handle go, because it uses
        // both without a lock. The wake-up spares waiting until the poll runs out.
        closing_ = true;
        curl_multi_wakeup(multi_);
        thread_.join();
        lines_.clear();
        curl_multi_cleanup(multi_);
    }
    void add(TransferPtr transfer) {
        {
            std::lock_guard guard(lock_);
            fresh_.push_back(std::move(transfer));
        }
        // Not lost while the thread is busy: its next poll then returns at once.
        curl_multi_wakeup(multi_);
    }

private:
    void work() {
        while (!closing_) {
            takeFresh();
            int running = 0;
            curl_multi_perform(multi_, &running);
            finishLines();
            dropAbandoned();
            // Activity or a wake-up ends the poll early. With Lines open it lasts at most 200 ms,
            // so that abandoned ones are found even on a silent connection.
            curl_multi_poll(multi_, nullptr, 0, lines_.empty() ? 60'000 : 200, nullptr);
        }
        for (const auto& line : lines_) curl_multi_remove_handle(multi_, line->curl());
    }
    void takeFresh() {
        std::lock_guard guard(lock_);
        for (auto& transfer : fresh_) {
            lines_.push_back(std::make_unique<Line>(std::move(transfer)));
            curl_multi_add_handle(multi_, lines_.back()->curl());
        }
        fresh_.clear();
    }
    void finishLines() {
        int left = 0;
        while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            // Handle and result are copied out, since the message is invalid once the handle is
            // removed.
            CURL* curl = message->easy_handle;
            const CURLcode result = message->data.result;
            remove([&](Line& line) { return line.curl() == curl && (line.finish(result), true); });
        }
    }
    void dropAbandoned() {
        remove([](Line& line) { return line.nobodyWaits(); });
    }
    void remove(const std::function<bool(Line&)>& which) {
        std::erase_if(lines_, [&](const auto& line) {
            const bool gone = which(*line);
            if (gone) curl_multi_remove_handle(multi_, line->curl());
            return gone;
        });
    }

    CURLM* multi_ = curl_multi_init();
    std::mutex lock_;
    std::vector<TransferPtr> fresh_;
    // Held by pointer, so that a Line stays in place when the vector moves its elements: curl
    // keeps the address of problem_.
    std::vector<std::unique_ptr<Line>> lines_;   // of the thread alone
    std::atomic<bool> closing_ = false;
    // Declared last: the thread starts at once and uses the members above, which must be built by
    // then.
    std::thread thread_{[this] { work(); }};
};
}   // namespace

std::optional<nlohmann::json> WebAnswer::json() const {
    // With exceptions off, text that is no JSON gives a discarded value instead of a throw.
    auto value = nlohmann::json::parse(body, nullptr, false);
    if (!ok() || value.is_discarded()) return {};
    return value;
}

WebRequest::WebRequest(WebCall call) : transfer_(std::make_shared<Transfer>()) {
    // Filled before the Exchange gets it, because the thread reads the call without a lock.
    transfer_->call = std::move(call);
    static Exchange exchange;
    if (isOnline) exchange.add(transfer_);
    else transfer_->end("there is no connection");
}

bool WebRequest::over() const {
    if (world.headless) transfer_->over.wait(false);   // so that runs are equal however slow the line is
    return transfer_->over;
}

WebAnswer WebRequest::result() const {
    check(transfer_->over, "the answer was read before it came");
    return transfer_->answer;
}

void WebRequest::online(bool on) { isOnline = on; }

std::string inLink(std::string_view value) {
    constexpr char digits[] = "0123456789ABCDEF";
    std::string out;
    // A space becomes "%20" and a slash "%2F", so this suits one value within a link, not a whole
    // link. The bytes are unsigned so that both halves index 0 to 15.
    for (const unsigned char c : value) {
        const bool plain = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' ||
                           c == '.' || c == '_' || c == '~';
        if (plain) out += char(c);
        else out += {'%', digits[c >> 4], digits[c & 15]};
    }
    return out;
}
