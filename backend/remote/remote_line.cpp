/*
 * Carries calls, files and questions about news to a backend over HTTP, on two threads with a
 * connection each. give() queues an order; sendAll takes orders from the front, sends them through
 * sendCalls or sendFile and repeats a batch until it is answered, which fulfils the futures.
 * hearNews asks again and again what has changed at the places set by watch(). `lock_` guards the
 * queue, the places and the last caller, and is released during every request.
 */
#include "backend/remote/remote_line.hpp"

#include <curl/curl.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/device/web.hpp"

using namespace std::chrono_literals;

// Both limits are tested after a call is added, so the last one may take a batch past 256 KiB, and
// a single large call still goes out.
constexpr int kMostCallsAtOnce = 100;
constexpr size_t kMostBytesAtOnce = 256 << 10;   // the service takes a megabyte
constexpr size_t kLargestReply = 64 << 20;
// The pause doubles after each failure in a row: 0.5, 1, 2, 4, 8 and then 15 seconds, where 16
// would be next.
constexpr auto kFirstPause = 500ms, kLongestPause = 15'000ms;   // before the next try
constexpr auto kSeldom = 30s;

// ---- the address and its secret -------------------------------------------------------------------------------------

/// "games.example" of "https://games.example:8443/quarrix"; empty when there is none.
static std::string hostOf(const std::string& address) {
    const auto start = address.find("://");
    if (start == address.npos) return {};
    const std::string rest = address.substr(start + 3);
    // An IPv6 host keeps its brackets, since its own colons would otherwise end it: "[::1]:8080"
    // gives "[::1]". If the closing bracket is missing, npos + 1 is 0 and the host comes out
    // empty, which problemWith refuses.
    return rest.substr(0, rest.starts_with('[') ? rest.find(']') + 1 : rest.find_first_of(":/?#"));
}

std::string RemoteLine::problemWith(const std::string& address) {
    const std::string host = hostOf(address);
    const bool plain = std::ranges::all_of(address, [](char c) {
        return c > ' ' && c < 127 && std::string_view("?#@\"\\").find(c) == std::string_view::npos;
    });
    if (host.empty() || !plain) return "The address of a backend looks like https://games.example.";
    if (address.starts_with("https://")) return {};
    const bool isHere = host == "localhost" || host == "127.0.0.1" || host == "[::1]";
    if (address.starts_with("http://") && isHere) return {};
    return "Only https:// keeps your secret on the way. http:// works on this computer alone.";
}

/// One for each host: none can pass itself off as its player at another.
static std::string secretFor(const std::string& address, const std::string& folder) {
    // The name has the host without port and path, so two services on one host share a secret.
    const std::string file = pathIn(folder, "secret-" + hostOf(address));
    // 32 random bytes make 64 hex digits. A shorter file, such as one cut off while it was
    // written, is replaced by a new secret.
    if (auto known = readFile(file); known && known->size() >= 64) return *known;
    unsigned char chance[32];
    check(getentropy(chance, sizeof chance) == 0, "the system has no random numbers");
    std::string secret;
    for (const unsigned char byte : chance) secret += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    std::filesystem::create_directories(folder);
    // Readable by its owner alone. Going on without the file would mean another secret at the next
    // start, so this throws.
    if (!writeFile(file, secret, 0600)) throw std::runtime_error(text(file, " cannot be written"));
    return secret;
}

// ---- one connection -------------------------------------------------------------------------------------------------

struct RemoteLine::Wire {
    explicit Wire(std::function<bool()> givesUp) : givesUp(std::move(givesUp)) {}
    Wire(const Wire&) = delete;
    ~Wire() {
        curl_easy_cleanup(curl);
        curl_multi_cleanup(multi);
    }

    Reply ask(const std::string& method, const std::string& link, const std::string& body, const Caller& caller,
              const std::string& secret, long limit_s) {
        Reply reply;
        isOurs = false;
        const auto set = [&](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
        curl_easy_reset(curl);   // the connection stays
        curl_slist* headers = nullptr;
        // The empty "Expect:" takes out the header that curl adds to larger bodies, which would
        // make it wait for the service's consent before sending them.
        for (const std::string& line :
             {text("Authorization: Bearer ", secret), text("Quarrix-Player: ", inLink(caller.id)),
              text("Quarrix-Tools: ", int(caller.tool)), text("Content-Type: application/json"), text("Expect:")})
            headers = curl_slist_append(headers, line.c_str());
        set(CURLOPT_URL, link.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_CONNECTTIMEOUT, 5L);
        set(CURLOPT_TIMEOUT, limit_s);
        set(CURLOPT_TCP_KEEPALIVE, 1L);
        set(CURLOPT_MAXAGE_CONN, 60L);   // seconds; nginx closes what has rested for 75
        set(CURLOPT_ACCEPT_ENCODING, "");
        set(CURLOPT_USERAGENT, "Quarrix");
        set(CURLOPT_HTTPHEADER, headers);
        set(CURLOPT_CUSTOMREQUEST, method.c_str());
        // curl keeps a pointer to the body and makes no copy: `body` has to live until carryOut
        // returns. POSTFIELDS alone would mean POST; the custom request set above makes it a PUT
        // where one is asked for.
        if (method != "GET" && method != "DELETE") {
            set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body.size()));
            set(CURLOPT_POSTFIELDS, body.c_str());
        }
        set(CURLOPT_WRITEDATA, &reply.body);
        set(
            CURLOPT_WRITEFUNCTION, +[](char* data, size_t, size_t bytes, void* to) -> size_t {
                auto& all = *static_cast<std::string*>(to);
                // Any count other than `bytes` is an error to curl. carryOut then returns false
                // and the status stays 0, so the part already in reply.body is not used.
                if (all.size() + bytes > kLargestReply) return 0;   // ends the transfer
                all.append(data, bytes);
                return bytes;
            });
        set(CURLOPT_HEADERDATA, this);
        set(
            CURLOPT_HEADERFUNCTION, +[](char* data, size_t, size_t bytes, void* wire) -> size_t {
                // Whoever else answers, a page that asks for a sign-in to the net for one, is not the backend.
                if (curl_strnequal(data, "quarrix:", 8)) static_cast<Wire*>(wire)->isOurs = true;
                return bytes;
            });
        long status = 0;
        if (carryOut()) curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        curl_slist_free_all(headers);
        // 413 counts even without the "quarrix:" header, as a proxy may send it. Taken for no
        // answer, it would have the same body sent again and again.
        const bool isTooLarge = status == 413;   // so it stays, whoever says it
        if (isOurs || isTooLarge) reply.status = int(status);
        return reply;
    }

    /// Whether there was a whole answer.
    bool carryOut() {
        curl_multi_add_handle(multi, curl);
        int running = 1, left = 0;
        // The poll lasts at most 100 ms, so givesUp is asked about ten times a second even when
        // nothing arrives.
        while (running && !givesUp() && curl_multi_perform(multi, &running) == CURLM_OK)
            if (running) curl_multi_poll(multi, nullptr, 0, 100, nullptr);
        const CURLMsg* end = curl_multi_info_read(multi, &left);
        // Read before the handle is removed, as the message does not survive that. After giving up
        // there is no message, which counts as no answer.
        const bool whole = end && end->msg == CURLMSG_DONE && end->data.result == CURLE_OK;
        curl_multi_remove_handle(multi, curl);
        return whole;
    }

    std::function<bool()> givesUp;
    CURLM* multi = curl_multi_init();   // keeps the connection
    CURL* curl = curl_easy_init();
    bool isOurs = false;
};

// ---- calls ----------------------------------------------------------------------------------------------------------

RemoteLine::RemoteLine(const std::string& address, const std::string& folder, Ends ends)
    : address_(address.substr(0, address.find_last_not_of('/') + 1)),
      secret_(secretFor(address, folder)),
      ends_(std::move(ends)),
      sender_([this] { sendAll(); }),
      listener_([this] { hearNews(); }) {}

RemoteLine::~RemoteLine() {
    {
        std::lock_guard guard(lock_);
        // Set before `closing_`, because over() reads `end_` without the lock as soon as it sees
        // `closing_`.
        end_ = std::chrono::steady_clock::now() + 2s;
        closing_ = true;
    }
    wake_.notify_all();
    newsWake_.notify_all();
    sender_.join();
    listener_.join();
}

bool RemoteLine::over() const { return closing_ && std::chrono::steady_clock::now() > end_; }

std::future<RemoteLine::Delivery> RemoteLine::give(const Caller& caller, RemoteOrder order,
                                                   std::function<Delivery(const RemoteAnswer&)> finish) {
    Waiting waiting{caller, std::move(order), std::move(finish), {}};
    // The future is taken first, since the promise moves into the queue below.
    auto done = waiting.done.get_future();
    {
        std::lock_guard guard(lock_);
        waiting_.push_back(std::move(waiting));
        lastCaller_ = caller;
    }
    wake_.notify_one();
    return done;
}

void RemoteLine::reached(bool yes) {
    const Reach now = yes ? Reach::Yes : Reach::No;
    // Tells changes alone: ten failures in a row make one line in the log. The first result always
    // counts as a change, since the state starts as Unknown.
    if (reach_.exchange(now) == now) return;
    logLine(yes ? "The backend is reached: " : "The backend cannot be reached: ", address_);
    ends_.connection();
}

void RemoteLine::sendAll() {
    Wire wire([this] { return over(); });
    std::deque<Waiting> batch;   // on its way; until it is answered nothing else goes out
    auto pause = kFirstPause;
    for (std::unique_lock guard(lock_);;) {
        if (batch.empty()) {
            wake_.wait(guard, [this] { return closing_ || !waiting_.empty(); });
            if (waiting_.empty()) return;   // closing
            size_t bytes = 0;
            // The first order is taken whatever it is. Others join while they are calls of the
            // same caller and tool, because one request names one caller in its headers; a file
            // goes alone. Calls by A, A, B, A leave as three requests, still in order.
            do {
                bytes += Value(waiting_.front().order.call).json().size();
                batch.push_back(std::move(waiting_.front()));
                waiting_.pop_front();
            } while (!waiting_.empty() && std::ssize(batch) < kMostCallsAtOnce && bytes < kMostBytesAtOnce &&
                     batch.front().order.method.empty() && waiting_.front().order.method.empty() &&
                     waiting_.front().caller.id == batch.front().caller.id &&
                     waiting_.front().caller.tool == batch.front().caller.tool);
        }
        guard.unlock();
        const bool answered =
            batch.front().order.method.empty() ? sendCalls(wire, batch) : sendFile(wire, batch.front());
        // Orders that are left now lose their promises unfulfilled, and get() on their futures
        // throws a std::future_error.
        if (over()) return;
        reached(answered);
        guard.lock();
        if (answered) {
            batch.clear();
            pause = kFirstPause;
        } else {
            // There is no condition here, so the notice from give() ends the pause early. The
            // failed batch still goes first and unchanged; the new call waits behind it. While
            // closing, the short pause leaves room for several tries within the two seconds.
            wake_.wait_for(guard, closing_ ? 100ms : pause);   // a new call tries at once
            pause = std::min(pause * 2, kLongestPause);
        }
    }
}

/// Whether there were answers.
bool RemoteLine::sendCalls(Wire& wire, std::deque<Waiting>& batch) {
    Value::Map calls;
    // The calls are named "0", "1" and so on by their place in the batch, and the answers are
    // looked up under the same names.
    for (const Waiting& waiting : batch) calls[text(calls.size())] = waiting.order.call;
    const Reply reply = wire.ask("POST", address_ + "/calls", Value(Value::Map{{"calls", std::move(calls)}}).json(),
                                 batch.front().caller, secret_, 30);
    // 429: too many calls. All from 500 on: the service, its database or what stands before it is not well.
    if (reply.status == 0 || reply.status == 429 || reply.status >= 500) return false;
    // A status such as 400, or a body that can't be read, leaves no answers: every call of the
    // batch then fails for good instead of being sent again.
    const Value answers = reply.status == 200 ? Value::fromJson(reply.body).value_or(Value()) : Value();
    for (size_t i = 0; i < batch.size(); ++i) {
        const Value& given = answers[text(i)];
        RemoteAnswer answer{.outcome = Outcome::Ok, .problem = given["problem"].text(), .value = given, .bytes = {}};
        if (!given.isMap()) answer.problem = text("the backend refused all calls (", reply.status, ")");
        // Sent again, because an answer was lost: the record is there, as it was meant to be.
        if (given["repeated"].whole() == 1) answer.problem.clear();
        if (!answer.problem.empty()) {
            logLine("The backend refused a call: ", answer.problem);
            answer.outcome = Outcome::Failed;
        }
        // `finish` runs here on the sender's thread, for failed calls too, so no future of an
        // answered batch stays open.
        batch[i].done.set_value(batch[i].finish(answer));
    }
    return true;
}

bool RemoteLine::sendFile(Wire& wire, Waiting& waiting) {
    std::string link = address_ + "/files";
    // Each part is encoded by itself, so the slashes between them remain separators:
    // "profile/ID/PP.jpg" adds three parts to the link. The last part has no slash after it, hence
    // the limits to the size of what is left.
    for (std::string_view way = waiting.order.location; !way.empty();) {
        const auto end = std::min(way.find('/'), way.size());
        link += '/' + inLink(way.substr(0, end));
        way.remove_prefix(std::min(end + 1, way.size()));
    }
    Reply reply = wire.ask(waiting.order.method, link, waiting.order.bytes, waiting.caller, secret_, 120);
    // `waiting` is still untouched, so the same order can go out again.
    if (reply.status == 0 || reply.status == 429 || reply.status >= 500) return false;
    RemoteAnswer answer;
    if (reply.status == 200) answer.bytes = std::move(reply.body);
    else {
        answer.outcome = reply.status == 404 ? Outcome::Missing : Outcome::Failed;
        answer.problem = text("the backend says ", reply.status, ": ", reply.body.substr(0, 200));
    }
    waiting.done.set_value(waiting.finish(answer));
    return true;
}

// ---- news -----------------------------------------------------------------------------------------------------------

void RemoteLine::watch(std::map<std::string, bool> places) {
    {
        std::lock_guard guard(lock_);
        // The same places again must not raise the version, as that would break off the question
        // under way.
        if (places == places_) return;
        places_ = std::move(places);
        ++placesVersion_;
    }
    newsWake_.notify_one();
}

void RemoteLine::hearNews() {
    // Compared with placesVersion_ on each round of the transfer: when watch() raises that, the
    // running question is dropped and asked anew with the new places.
    std::atomic<int> asked = 0;   // for which places the question under way is
    Wire wire([&] { return closing_ || asked != placesVersion_; });
    int64_t heard = -1;   // up to which change
    for (std::unique_lock guard(lock_);;) {
        const auto isLive = [this] { return std::ranges::any_of(places_, [](const auto& p) { return p.second; }); };
        newsWake_.wait(guard, [&] { return closing_ || !places_.empty(); });
        // Without a live place, questions are 30 seconds apart; a live one ends the wait at once.
        // The first question is not held back.
        if (heard >= 0) newsWake_.wait_for(guard, kSeldom, [&] { return closing_ || isLive(); });
        if (closing_) return;
        std::vector<std::string> places;
        Value::Map list;
        for (const auto& [place, live] : places_) {
            // The service is given numbered places and names the changed ones by number. `places`
            // keeps that numbering, since `places_` may change while the question is out.
            list[text(places.size())] = place;
            places.push_back(place);
        }
        Value::Map question{{"places", std::move(list)}, {"wait", int(isLive())}};
        if (heard >= 0) question["after"] = heard;
        // News is asked for in the name of whoever gave the last order.
        const Caller caller = lastCaller_;
        asked = placesVersion_.load();
        guard.unlock();
        const Reply reply =
            wire.ask("POST", address_ + "/news", Value(std::move(question)).json(), caller, secret_, 40);
        const Value news = reply.status == 200 ? Value::fromJson(reply.body).value_or(Value()) : Value();
        std::vector<std::string> changed;
        // A number outside the list is skipped; a negative one becomes huge as size_t and is
        // skipped as well.
        for (const auto& [index, one] : news["changed"].map())
            if (const auto i = size_t(Value(index).whole()); i < places.size()) changed.push_back(places[i]);
        // From here on all is told; what was read before may be out of date already.
        if (heard < 0 && news.isMap()) changed = places;
        // Called without the lock, so the receiver may call watch() or give(), which take it.
        if (!changed.empty()) ends_.changed(std::move(changed));
        guard.lock();
        heard = news["now"].whole(heard);
        // A question dropped because the places changed is no failure and is repeated at once; a
        // real failure rests three seconds first.
        const bool failed = !news.isMap() && asked == placesVersion_;
        if (failed) newsWake_.wait_for(guard, 3s, [this] { return closing_.load(); });
    }
}
