/*
 * Carries the game's calls to a backend, which is either a store of its own on a worker thread or
 * a shared service behind RemoteLine, and brings the answers back to the frame. Each request
 * becomes a Call that send() puts into calls_; its `give` starts the work and yields a future, and
 * look() runs the finished deliveries from the front of the queue, so answers come in the order of
 * the calls. Listeners are compared with their last known value, by Watches on the worker or by
 * RemoteWatch on the frame. open() must come first, or calls fail; close() cancels what still
 * waits.
 */
#include "backend/server/backend.hpp"

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <filesystem>
#include <future>
#include <mutex>
#include <random>
#include <thread>

#include "backend/remote/remote_line.hpp"
#include "backend/server/cloud_files.hpp"
#include "backend/server/periods.hpp"
#include "backend/server/repeated.hpp"
#include "backend/server/server.hpp"
#include "backend/server/web_functions.hpp"
#include "engine/base/files.hpp"
#include "engine/control/control.hpp"
#include "engine/control/loop.hpp"
#include "engine/device/preferences.hpp"
#include "engine/scene/clock.hpp"
#include "engine/scene/exposed.hpp"
#include "engine/scene/workers.hpp"
#include "engine/scene/world.hpp"

static Backend theBackend;
Backend& backend = theBackend;

// One request on its way. It ends through the delivery in `done` or through `end`: a call with a
// forced outcome is never given to anybody, so its future stays invalid and must not be asked.
struct Backend::Call {
    std::function<std::future<Delivery>()> give;                    // to the worker; empty once it has the call
    std::function<void(Outcome, const std::string& problem)> end;   // for calls without an answer of the store
    bool local = false;                                             // needs no connection
    // In seconds of Clock::real. Never earlier than that of the call before, as send() sees to it.
    double due_s = 0;
    Outcome forced = Outcome::Waiting;   // what the development switch has decided
    std::future<Delivery> done;
};

// ---- listeners, as the worker keeps them ----------------------------------------------------------------------------

namespace {
using Handler = std::shared_ptr<std::function<void(const News&)>>;

/// Compares a place with what its listener has last been told.
struct Watch {
    Path path;
    On what;
    std::weak_ptr<std::function<void(const News&)>> handler;   // gone when the listener has ended
    Value told;

    // Gives the differences between `told` and `now`, then remembers `now`. From {a:1, b:2} to
    // {a:1, b:3, c:4}, Added reports c, Removed nothing, Value the whole, and the remaining kind b
    // with 3. On the first look, Added reports all children that are there.
    std::vector<News> look(const Value& now, bool first) {
        std::vector<News> news;
        if (what == On::Value) {
            // The first look reports even a value that does not exist, so that the listener learns
            // of its absence.
            if (first || now != told) news.push_back({std::string(path.key()), now, ""});
        } else if (what == On::Removed) {
            // The news carries the value the child had before, as the new state no longer has one.
            for (const auto& [key, value] : told.map())
                if (!now[key].exists()) news.push_back({key, value, ""});
        } else {
            for (const auto& [key, value] : now.map())
                if (what == On::Added ? !told[key].exists() : !first && told[key].exists() && told[key] != value)
                    news.push_back({key, value, ""});
        }
        told = now;
        return news;
    }
};

// The listeners of the own store. It has no lock, because only the worker's thread uses it;
// handlers are not run here but packed into `out` for the frame.
class Watches {
public:
    // The first read goes through the server with the caller, so it can be refused. The listener
    // then gets one piece of news with an empty key and the problem, and is not kept.
    void add(Server& server, const Caller& caller, Watch watch, std::vector<std::function<void()>>& out) {
        // look() does not move seen_ on while nobody listens. Taken before the read, the number
        // also covers a change made in between.
        if (all_.empty()) seen_ = server.tree().lastChange();
        try {
            tell(watch, watch.look(server.read(caller, watch.path, 0), true), out);
            all_.push_back(std::move(watch));
        } catch (const std::exception& problem) {
            tell(watch, {{"", {}, problem.what()}}, out);
        }
    }
    /// What has changed since the last time, whoever changed it.
    void look(Server& server, std::vector<std::function<void()>>& out) {
        std::erase_if(all_, [](const Watch& watch) { return watch.handler.expired(); });
        if (all_.empty()) return;
        // The number first: what another game writes between the two reads is then looked at twice, not never.
        const int64_t last = server.tree().lastChange();
        if (last == seen_) return;
        // Hands over the old number while storing the new one: with seen_ 10 and last 12, it asks
        // for the changes after 10 and goes on from 12.
        const auto changes = server.tree().changesAfter(std::exchange(seen_, last));
        for (Watch& watch : all_) {
            // A change matters to the same place, to those above it and to those below. Writing
            // a/b touches watches on a, on a/b and on a/b/c.
            const bool touched = std::ranges::any_of(changes, [&](const Path& changed) {
                return changed == watch.path || changed.isAbove(watch.path) || watch.path.isAbove(changed);
            });
            if (touched) tell(watch, watch.look(server.tree().get(watch.path), false), out);
        }
    }
    bool empty() const { return all_.empty(); }

private:
    // Packs each piece of news with a weak handler, which is looked up only when the frame runs
    // it. A listener that has ended meanwhile hears nothing.
    static void tell(const Watch& watch, std::vector<News> news, std::vector<std::function<void()>>& out) {
        for (News& item : news)
            out.push_back([handler = watch.handler, item = std::move(item)] {
                if (const auto alive = handler.lock(); alive && *alive) (*alive)(item);
            });
    }
    std::vector<Watch> all_;
    int64_t seen_ = 0;
};
}   // namespace

// ---- the worker -----------------------------------------------------------------------------------------------------

using Deliveries = std::vector<std::function<void()>>;
/// One handler's fault must not keep the others from their news.
static void deliver(const Deliveries& all) {
    for (const auto& one : all) {
        try {
            one();
        } catch (const std::exception& problem) {
            logFault("an answer of the backend", problem.what());
        }
    }
}

namespace {
/// Why it is not has been logged once; somebody who plays offline would fill the log with it.
struct StoreNotOpen : std::runtime_error {
    StoreNotOpen() : std::runtime_error("the backend's store is not open") {}
};

// Affects the log alone; the call itself still ends as failed with the message.
bool deservesLogLine(const std::exception& problem) { return !dynamic_cast<const StoreNotOpen*>(&problem); }
}   // namespace

/// The one thread that touches the store: calls first, boards when there is nothing else to do.
class Backend::Worker {
public:
    explicit Worker(Backend& owner) : owner_(owner), thread_([this] { run(); }) {}
    // Tasks still waiting get up to two seconds. One already running is never broken off, as
    // join() waits for it; those left after that are dropped.
    ~Worker() {
        {
            // Changed under the lock, or the worker could test its condition just before, fall
            // asleep and miss the wake-up.
            std::lock_guard guard(lock_);
            closing_ = true;
            end_ = std::chrono::steady_clock::now() + std::chrono::seconds(2);
        }
        wake_.notify_one();
        thread_.join();
    }

    // Called on the game's side. The future becomes ready when the worker has run the task, and
    // its delivery must then be run on the frame.
    std::future<Delivery> give(std::function<Delivery()> task) {
        std::packaged_task<Delivery()> packaged(std::move(task));
        auto done = packaged.get_future();
        {
            std::lock_guard guard(lock_);
            tasks_.push_back(std::move(packaged));
            // The worker's time is that of the latest call given, not the moment at which it
            // works; now() hands it to jobs and seeding.
            now_ms_ = Clock::millis();
        }
        wake_.notify_one();
        return done;
    }

    /// What has happened without a call: boards made, changes by another game on the same file.
    std::vector<Delivery> takeNews() {
        // Empties the list, so when several tellNews() are posted, the first takes everything and
        // the others find nothing.
        std::lock_guard guard(lock_);
        return std::exchange(news_, {});
    }

    // ---- for tasks, on the worker's thread
    /// True when a damaged file had to be set aside, and nothing of it could be kept.
    bool open(const Settings& settings) {
        std::filesystem::create_directories(settings.folder);
        const std::string file = settings.folder + "/backend.db";
        bool lost = false;
        std::unique_ptr<TreeDriver> tree;
        // A damaged file is mended and opened once more. If that fails too, the exception leaves
        // and the call to open ends as failed. With 12 records kept the result is false; with 0 it
        // is true.
        try {
            tree = openSqliteTree(file);
        } catch (const DamagedStore& problem) {
            const int kept = mendSqliteTree(file);
            logLine(file, ": ", problem.what(), "; it now ends in .damaged, and a new one has the ", kept,
                    " records that could be kept.");
            lost = kept == 0;
            tree = openSqliteTree(file);
        }
        keepLastGoodTree(file);
        server_ = std::make_unique<Server>(std::move(tree));
        files_ = std::make_unique<CloudFiles>(filesInFolder(settings.folder + "/files"), settings.shipped);
        if (settings.seeds) server_->seed(settings.seeds(), now());
        return lost;
    }
    Server& server() {
        // Turns a task that comes before a successful opening into a failed call instead of a null
        // access.
        if (!server_) throw StoreNotOpen();
        return *server_;
    }
    CloudFiles& files() {
        // Called for its check only: files_ is set after server_ and is null while the store is
        // not open.
        server();
        return *files_;
    }
    /// After a call: what its listeners hear of it. Headless, the boards are made at once, so that runs are equal.
    void consequences(std::vector<Delivery>& out) {
        if (!server_) return;
        // A fault here is logged and goes no further, since the answer to the call is already in
        // `out` and must still arrive.
        try {
            while (world.headless && server_->hasQueued()) server_->runJobs(now());
            // After the boards, so that listeners hear of them in the same delivery.
            watches.look(*server_, out);
        } catch (const std::exception& problem) {
            logLine("The backend could not make its boards: ", problem.what());
        }
    }
    int64_t now() {
        // The frame writes this number in give() while the worker reads it. Tasks call this, so
        // they must run without the lock.
        std::lock_guard guard(lock_);
        return now_ms_;
    }
    Watches watches;

private:
    void run() {
        // Held at the start of each pass and let go only while a task or idle work runs.
        std::unique_lock guard(lock_);
        while (true) {
            const auto something = [this] { return closing_ || !tasks_.empty(); };
            const bool boards = server_ && server_->hasQueued();
            // With listeners it wakes every 100 ms, because another game's changes to the file
            // send no signal; otherwise a wait of 10 seconds is enough. Queued boards mean no wait
            // at all.
            if (!boards)
                wake_.wait_for(guard, std::chrono::milliseconds(server_ && !watches.empty() ? 100 : 10000), something);
            // When closing, the tasks left are worked off first, but none is begun after the
            // deadline.
            if (closing_ && (tasks_.empty() || std::chrono::steady_clock::now() > end_)) return;
            // One task or one round of boards per pass, so a new call waits for the round under
            // way and not for all queued boards.
            if (!tasks_.empty()) {
                auto task = std::move(tasks_.front());
                tasks_.pop_front();
                // Tasks ask now(), which takes this same lock, and would block themselves forever.
                // The frame, too, could not give a call while the store works.
                guard.unlock();
                task();
            } else if (server_) {
                guard.unlock();
                try {
                    idle();
                } catch (const std::exception& problem) {
                    logLine("The backend could not make its boards: ", problem.what());
                    // A job that failed may still be queued, and the loop would then try it again
                    // without pause.
                    std::this_thread::sleep_for(std::chrono::milliseconds(200));
                }
            } else continue;
            guard.lock();
        }
    }
    void idle() {
        std::vector<Delivery> out;
        if (server_->hasQueued()) server_->runJobs(now());
        watches.look(*server_, out);
        if (out.empty()) return;
        {
            std::lock_guard guard(lock_);
            for (auto& item : out) news_.push_back(std::move(item));
        }
        // Captures the backend and not the worker, which may be gone when the frame comes to it;
        // tellNews() checks for that.
        postToFrame([&owner = owner_] { owner.tellNews(); });
    }

    Backend& owner_;
    std::unique_ptr<Server> server_;
    std::unique_ptr<CloudFiles> files_;
    std::mutex lock_;
    std::condition_variable wake_;
    std::deque<std::packaged_task<Delivery()>> tasks_;
    std::vector<Delivery> news_;
    std::chrono::steady_clock::time_point end_;
    int64_t now_ms_ = 0;
    bool closing_ = false;
    std::thread thread_;   // last: it uses all others
};

// ---- calls ----------------------------------------------------------------------------------------------------------

Backend::Backend() = default;
Backend::~Backend() { close(); }

/// Makes the answer where the work is done; the game gets it with the delivery.
template <class T, class Make, class From>
static std::function<void()> answerOf(const Reply<T>& reply, const Make& make, From& from) {
    // `make` does its work now, on the thread that calls this; only the returned function, which
    // tells the asker, waits for the frame.
    if constexpr (std::is_void_v<T>) {
        make(from);
        return [reply] { reply.ok(); };
    } else {
        // Shared, because a std::function must be copyable and its copies should not copy the
        // value.
        return [reply, value = std::make_shared<const T>(make(from))] { reply.ok(value); };
    }
}

// For calls to the own store. `make` runs on the worker, so it must carry copies of what it needs,
// such as the caller and the time, and not look at the backend's members.
template <class T, class Make>
Request<T> Backend::call(Make make) {
    const Reply<T> reply;
    Call call;
    call.end = [reply](Outcome outcome, const std::string& problem) { reply.end(outcome, problem); };
    call.give =
        forWorker(call.end, [reply, make = std::move(make)](Worker& worker) { return answerOf(reply, make, worker); });
    send(std::move(call));
    return reply.request();
}

void Backend::send(Call call) {
    const int delay_ms = longestDelay_ms_ ? delay_.whole(shortestDelay_ms_, longestDelay_ms_) : 0;
    // A call is never due before the one ahead of it. With delays of 30 to 150 ms, a call at
    // 10.000 may be due at 10.150; one at 10.010 with 30 ms would be due at 10.040 and is moved to
    // 10.150.
    call.due_s = lastDue_s_ = std::max(lastDue_s_, Clock::real + delay_ms / 1000.0);
    // Tested first, since `give` would use a null worker or line. After that, failures asked for
    // are used up before cancellations. A call made while offline keeps its `give` until
    // online(true); a delay holds back the answer, not the work.
    if (!worker_ && !remote_) call.forced = Outcome::Failed;
    else if (fail_ > 0) --fail_, call.forced = Outcome::Failed;
    else if (cancel_ > 0) --cancel_, call.forced = Outcome::Cancelled;
    else if (online_ || call.local) call.done = std::exchange(call.give, nullptr)();
    calls_.push_back(std::move(call));
    lookLater();
}

// Wraps work for the worker so that no exception leaves it: each becomes an outcome told through
// `end`. The problem's text is copied, as the exception is gone by the time the frame runs the
// delivery.
std::function<std::future<Backend::Delivery>()> Backend::forWorker(std::function<void(Outcome, const std::string&)> end,
                                                                   std::function<Delivery(Worker&)> work) {
    return [this, end = std::move(end), work = std::move(work)] {
        return worker_->give([&worker = *worker_, work, end]() -> Delivery {
            std::vector<Delivery> all;
            try {
                all.push_back(work(worker));
            } catch (const Repeated& problem) {
                all.push_back([end, what = std::string(problem.what())] { end(Outcome::Repeated, what); });
            } catch (const NoSuchFile& problem) {
                all.push_back([end, what = std::string(problem.what())] { end(Outcome::Missing, what); });
            } catch (const std::exception& problem) {
                if (deservesLogLine(problem)) logLine("The backend refused a call: ", problem.what());
                all.push_back([end, what = std::string(problem.what())] { end(Outcome::Failed, what); });
            }
            // Done after a refused call as well. The answer is first in the list, so the asker
            // hears it before listeners hear what the call has changed.
            worker.consequences(all);
            return [all = std::move(all)] { deliver(all); };
        });
    };
}

void Backend::lookLater() {
    // At most one look is posted at a time; look() clears the mark and posts the next one while
    // calls are left.
    if (looking_) return;
    looking_ = true;
    postToFrame([this] { look(); });
}

/// Runs that outrun the clock wait for the answer, so that they are equal; but not while a service is out of reach.
bool Backend::isUnderWay(const Call& call) const {
    using namespace std::chrono_literals;
    const auto isLate = [&](auto patience) { return call.done.wait_for(patience) != std::future_status::ready; };
    // A ready answer returns false at once, and a game at normal pace is never made to wait here.
    if (!isLate(0s) || !Loop::outrunsRealTime()) return isLate(0s);
    // Waits in steps of 10 ms until the answer is there or the service is known to be out of
    // reach. For the own store there is no loop: the result is false, and look() then blocks in
    // get() until the worker is done.
    while (remote_ && remote_->reach() != RemoteLine::Reach::No && isLate(10ms)) {}
    return remote_ && isLate(0s);
}

/// Hands over what has been answered, in the order of the calls.
void Backend::look() {
    // Cleared before handlers run, so that a call they send can post the next look.
    looking_ = false;
    // Handles at most as many calls as there were at the start. The queue is tested too, because a
    // handler may close the backend and empty it.
    for (size_t waiting = calls_.size(); waiting > 0 && !calls_.empty(); --waiting) {   // handlers may add calls
        Call& first = calls_.front();
        // Stops instead of passing over: a later call must not be answered before an earlier one.
        // The small margin takes up rounding in the sum of seconds.
        if ((!online_ && !first.local) || Clock::real < first.due_s - 1e-6) break;
        const bool answered = first.forced == Outcome::Waiting;
        if (answered && isUnderWay(first)) break;
        // Taken out of the queue before it runs, since its handlers may add calls or empty the
        // queue, and `first` would then refer to nothing.
        Call call = std::move(first);
        calls_.pop_front();
        if (answered) call.done.get()();
        else call.end(call.forced, "the call did not reach the backend");
    }
    if (!calls_.empty()) lookLater();
}

void Backend::tellNews() {
    // Offline, the news stays with the worker until online(true) calls this again.
    if (!worker_ || !online_) return;
    deliver(worker_->takeNews());
}

// ---- a shared backend -----------------------------------------------------------------------------------------------

struct Backend::RemoteWatch {
    explicit RemoteWatch(Watch watch) : watch(std::move(watch)) {}
    explicit RemoteWatch(Path path, std::weak_ptr<std::function<void()>> changed)
        : watch{std::move(path), On::Value, {}, {}}, changed(std::move(changed)) {}
    // Each entry uses one of the two; the other was never set and counts as expired.
    bool isGone() const { return watch.handler.expired() && changed.expired(); }

    Watch watch;
    std::weak_ptr<std::function<void()>> changed;   // of those who are told at once and read by themselves
    // Stays true until a read has succeeded, so after a failed one the next still counts as the
    // first.
    bool isFirst = true;
};

static void nothingToRead(const RemoteAnswer&) {}

// The counterpart of call() for a shared service. `read` turns a good answer into the value; what
// it throws ends the request as failed, and an outcome other than Ok is passed on as it is.
template <class T, class Read>
Request<T> Backend::ask(RemoteOrder order, Read read) {
    const Reply<T> reply;
    Call call;
    call.end = [reply](Outcome outcome, const std::string& problem) { reply.end(outcome, problem); };
    const auto finish = [reply, read = std::move(read)](const RemoteAnswer& answer) -> Delivery {
        try {
            if (answer.outcome != Outcome::Ok) return [reply, answer] { reply.end(answer.outcome, answer.problem); };
            return answerOf(reply, read, answer);
        } catch (const std::exception& problem) {
            return [reply, what = std::string(problem.what())] { reply.end(Outcome::Failed, what); };
        }
    };
    // The caller is fixed now, so an order held back while offline still goes out in the name of
    // whoever made it.
    call.give = [this, order = std::move(order), finish, caller = caller()] {
        return remote_->give(caller, order, finish);
    };
    send(std::move(call));
    return reply.request();
}

bool Backend::isConnected() const {
    return open_ && online_ && (!remote_ || remote_->reach() == RemoteLine::Reach::Yes);
}

/// Open at once, so that results are kept and sent later; whether it is reached is another question.
Request<void> Backend::openRemote(const Settings& settings) {
    const Reply<void> reply;
    // An address that cannot be used fails at once, and the backend stays closed.
    const std::string problem = RemoteLine::problemWith(settings.service);
    if (!problem.empty()) {
        reply.end(Outcome::Failed, problem);
        return reply.request();
    }
    const auto connection = [this] { postToFrame([this] { tellConnection(); }); };
    const auto changed = [this](std::vector<std::string> places) {
        postToFrame([this, places = std::move(places)] {
            // Goes through a copy, because those who are told may begin or end watches meanwhile.
            // Places must match exactly by their text.
            for (const auto& watch : std::vector(remoteWatches_)) {
                if (!std::ranges::count(places, watch->watch.path.text())) continue;
                if (const auto tell = watch->changed.lock()) (*tell)();
                else readAgain(watch);
            }
        });
    };
    remote_ = std::make_unique<RemoteLine>(settings.service, settings.folder, RemoteLine::Ends{connection, changed});
    keys_.restart(std::random_device()());
    open_ = true;
    reply.ok();
    greet();
    return reply.request();
}

/// Stays the same, unless somebody sets the clock, or the computer has slept.
static int64_t clockBegan_ms() { return Clock::millis() + Clock::utcOffset_min() * 60'000 - Clock::sinceStart_ms(); }

void Backend::watchClock() {
    // One minute. A clock put forward by an hour moves the difference by 3,600,000 ms, and the
    // service is greeted again to measure ahead_ms_ anew.
    constexpr int64_t kInaccuracy_ms = 60'000;
    if (remote_ && std::abs(clockBegan_ms() - clockBegan_ms_) > kInaccuracy_ms) greet();
}

/// The first call; its answer shows that the service is there.
void Backend::greet() {
    clockBegan_ms_ = clockBegan_ms();
    ask<void>({{{"do", "hello"}}}, [this](const RemoteAnswer& answer) {
        postToFrame([this, hello = answer.value] {
            saveName_ = hello["save"].text();
            // How far the service's local time is ahead of the local time here. With equal offsets
            // these cancel out: 1,000,000 there and 990,000 here give 10,000 ms.
            ahead_ms_ = hello["now_ms"].whole() + hello["utcOffset_min"].whole() * 60'000 - Clock::millis() -
                        Clock::utcOffset_min() * 60'000;
        });
    });
}

void Backend::follow(std::shared_ptr<RemoteWatch> watch) {
    remoteWatches_.push_back(watch);
    // Listeners with a handler need a first value. Those with `changed` read by themselves and are
    // left alone.
    if (watch->changed.expired()) readAgain(watch);
    nameWatched();
}

void Backend::nameWatched() {
    std::erase_if(remoteWatches_, [](const auto& watch) { return watch->isGone(); });
    std::map<std::string, bool> places;
    // A place counts as true as soon as one of its watches has a living `changed`, whatever the
    // others are. The whole list is handed over each time, not the difference.
    for (const auto& watch : remoteWatches_) places[watch->watch.path.text()] |= !watch->changed.expired();
    remote_->watch(std::move(places));
}

// Travels through the same queue as other calls, so it waits while offline and its news keeps its
// order among the answers.
void Backend::readAgain(const std::shared_ptr<RemoteWatch>& watch) {
    Call call;
    call.end = [watch](Outcome, const std::string& problem) {
        if (const auto alive = watch->watch.handler.lock()) (*alive)({"", {}, problem});
    };
    const auto finish = [watch, end = call.end](const RemoteAnswer& answer) -> Delivery {
        return [watch, end, answer] {
            if (answer.outcome != Outcome::Ok) return end(answer.outcome, answer.problem);
            // Compared on the frame when delivered, so two reads under way follow each other and
            // an unchanged value tells nothing new.
            for (const News& news : watch->watch.look(answer.value["is"], std::exchange(watch->isFirst, false)))
                if (const auto alive = watch->watch.handler.lock(); alive && *alive) (*alive)(news);
        };
    };
    call.give = [this, watch, finish, caller = caller()] {
        return remote_->give(caller, {{{"do", "read"}, {"at", watch->watch.path.text()}}}, finish);
    };
    send(std::move(call));
}

Subscription Backend::watch(const Path& path, std::function<void()> changed) {
    // With an own store this gives an empty subscription, and `changed` is never called.
    if (!remote_) return {};
    auto entry = std::make_shared<std::function<void()>>(std::move(changed));
    follow(std::make_shared<RemoteWatch>(path, entry));
    return Subscription([this, entry]() mutable {
        // Must be let go before nameWatched(), which drops only watches whose owner is gone.
        entry = nullptr;
        if (remote_) nameWatched();
    });
}

// ---- what the game calls --------------------------------------------------------------------------------------------

constexpr const char* kChosen = "BACKEND";

// Only stores the choice and opens nothing. "own" removes it; an address with a problem is not
// stored, and the text of the problem comes back. An empty text means success.
std::string Backend::choose(const std::string& address) {
    if (address == "own") return Preferences::remove(kChosen), "";
    const std::string problem = RemoteLine::problemWith(address);
    if (problem.empty()) Preferences::set(kChosen, address);
    return problem;
}
std::string Backend::chosen() { return Preferences::get(kChosen); }

// Runs before main() and gives BoardPeriod its source for the offset; the `true` only serves to
// make it an initialiser.
static const bool boardsFollowTheClock = (BoardPeriod::utcOffset_min = Clock::utcOffset_min, true);

Request<void> Backend::open(Settings settings) {
    close();
    if (!settings.service.empty()) return openRemote(settings);
    // Must exist before send(), which fails calls that have neither worker nor line. The opening
    // is its first task, so later calls find its result.
    worker_ = std::make_unique<Worker>(*this);
    const Reply<void> reply;
    Call call;
    // Lets the store open even while the development switch says offline.
    call.local = true;
    call.end = [reply](Outcome outcome, const std::string& problem) { reply.end(outcome, problem); };
    call.give = forWorker(call.end, [this, reply, settings = std::move(settings)](Worker& worker) -> Delivery {
        const bool damaged = worker.open(settings);
        // Headless runs are equal; yet a second one on the same file must not use the names of the first again.
        const uint64_t seed =
            world.headless ? uint64_t(worker.server().tree().lastChange()) + 1 : std::random_device()();
        // The members are set in the delivery, hence on the frame like their other uses. If
        // opening throws, open_ stays false and later calls fail.
        return [this, reply, damaged, seed] {
            damaged_ = damaged;
            keys_.restart(seed);
            open_ = true;
            reply.ok();
            tellConnection();
        };
    });
    send(std::move(call));
    return reply.request();
}

void Backend::close() {
    // Waits for the worker to end, so no task runs any more when the rest is cleared.
    // connectionListeners_ stay and will hear of the next opening.
    worker_ = nullptr;
    remote_ = nullptr;
    remoteWatches_.clear();
    saveName_.clear();
    ahead_ms_ = 0;
    open_ = damaged_ = false;
    // Taken out first, since an `end` may make new calls. With no worker and no line, those are
    // marked as failed and wait in the new queue.
    for (Call& call : std::exchange(calls_, {}))
        if (call.end) call.end(Outcome::Cancelled, "the backend was closed");
}

Caller Backend::caller() const {
    // Without who_ it is an empty caller. tools_ can only add the tool right, never take it away.
    Caller caller = who_ ? who_() : Caller();
    caller.tool |= tools_;
    return caller;
}

Request<Value> Backend::read(const Path& path) {
    if (remote_)
        return ask<Value>({{{"do", "read"}, {"at", path.text()}}}, [](const RemoteAnswer& a) { return a.value["is"]; });
    // Caller and time belong to the moment of the call, not to that of the work, which may be much
    // later when offline.
    return call<Value>([=, caller = caller(), now = Clock::millis()](Worker& worker) {
        return worker.server().read(caller, path, now);
    });
}

Request<std::vector<Child>> Backend::list(const Path& path, Query query) {
    if (remote_)
        return ask<std::vector<Child>>(
            {{{"do", "list"},
              {"at", path.text()},
              {"by", query.orderBy},
              {"first", query.first},
              {"last", query.last},
              {"after", query.after}}},
            [](const RemoteAnswer& answer) {
                // The rows are named "0", "1" and so on. Asking for them by number keeps the
                // service's order, whatever order the map walks in.
                const Value& rows = answer.value["rows"];
                std::vector<Child> all;
                for (size_t i = 0; i < rows.map().size(); ++i) {
                    const Value& row = rows[text(i)];
                    all.push_back({row["key"].text(), row["is"], row["at"].whole()});
                }
                return all;
            });
    return call<std::vector<Child>>([=, caller = caller(), now = Clock::millis()](Worker& worker) {
        return worker.server().list(caller, path, query, now);
    });
}

Request<void> Backend::update(std::map<Path, Value> changes) {
    if (remote_) {
        Value::Map put;
        // Numbers the changes in the same way: two of them become "0" and "1", each with its place
        // and value, in a single order.
        for (auto& [path, value] : changes)
            put[text(put.size())] = Value::Map{{"at", path.text()}, {"is", std::move(value)}};
        return ask<void>({{{"do", "update"}, {"put", std::move(put)}}}, nothingToRead);
    }
    return call<void>([changes = std::move(changes), caller = caller(), now = Clock::millis()](Worker& worker) {
        worker.server().update(caller, changes, now);
    });
}

Request<Value> Backend::takeBack(const Path& nickname, std::string typedId) {
    if (remote_)
        return ask<Value>({{{"do", "takeBack"}, {"at", nickname.text()}, {"id", typedId}}},
                          [](const RemoteAnswer& answer) { return answer.value["is"]; });
    return call<Value>([=, now = Clock::millis()](Worker& worker) {
        return worker.server().takeBack(nickname, typedId, now);
    });
}

Request<std::string> Backend::fileBytes(const std::string& location, int64_t largest) {
    if (remote_)
        return ask<std::string>({{}, "GET", location}, [=](const RemoteAnswer& answer) {
            // Tested once the bytes have arrived. Exactly `largest` is still accepted: with 100, a
            // file of 101 bytes ends as failed.
            if (std::ssize(answer.bytes) > largest) throw Refused(text(location, " has more than ", largest, " bytes"));
            return answer.bytes;
        });
    return call<std::string>([=](Worker& worker) { return worker.files().read(location, largest); });
}

Request<void> Backend::download(const std::string& location, const std::string& toFile) {
    if (remote_)
        return ask<void>({{}, "GET", location}, [=](const RemoteAnswer& answer) {
            if (!writeFile(toFile, answer.bytes)) throw std::runtime_error(text(toFile, " cannot be written"));
        });
    return call<void>([=](Worker& worker) { worker.files().download(location, toFile); });
}

Request<void> Backend::upload(const std::string& location, std::string bytes) {
    if (remote_) return ask<void>({{}, "PUT", location, std::move(bytes)}, nothingToRead);
    return call<void>([location, bytes = std::move(bytes), caller = caller()](Worker& worker) {
        worker.files().upload(caller, location, bytes);
    });
}

Request<void> Backend::removeFile(const std::string& location) {
    if (remote_) return ask<void>({{}, "DELETE", location}, nothingToRead);
    return call<void>([location, caller = caller()](Worker& worker) { worker.files().remove(caller, location); });
}

Request<std::string> Backend::get(const std::string& function) {
    // Country and place are read here on the game's side; the worker or the answer's reader gets
    // copies.
    const std::string country = Preferences::get("COUNTRY");
    const Path competitions = WebFunctions::competitionsHere();
    const auto whoAsks = [=](const Value& found) {
        // Tested when the answer is made, so an unknown function ends as a failed request and does
        // not throw at the one who asked.
        if (function != "/ip_mix") throw Refused(text("there is nothing at ", function));
        return WebFunctions::whoAsks(found.exists(), country);
    };
    if (remote_)
        return ask<std::string>({{{"do", "read"}, {"at", competitions.text()}}}, [=](const RemoteAnswer& answer) {
            return whoAsks(answer.value["is"]);
        });
    return call<std::string>([=](Worker& worker) { return whoAsks(worker.server().tree().get(competitions)); });
}

Request<std::string> Backend::post(const std::string& function) {
    const auto today = [function](const std::string& date) {
        if (function != "/get_date") throw Refused(text("nothing takes a form at ", function));
        return date;
    };
    if (remote_)   // by the service's clock: a player's own may be set to tomorrow
        return ask<std::string>({{{"do", "hello"}}}, [=, offset_min = Clock::utcOffset_min()](const RemoteAnswer& a) {
            // The player's offset still counts: at 20:00 UTC with 420 minutes, 25,200,000 ms are
            // added, and it is 03:00 of the next day.
            return today(WebFunctions::dateAt(a.value["now_ms"].whole() + offset_min * 60'000));
        });
    // Needs nothing from the store, but goes through the worker so that its answer keeps its place
    // in the order.
    return call<std::string>([=, date = Clock::localDate()](Worker&) { return today(date); });
}

void Backend::listen(Component* listener, const Path& path, On what, std::function<void(const News&)> handler) {
    const auto entry = std::make_shared<std::function<void(const News&)>>(std::move(handler));
    listener->keep(Subscription([entry] {}));   // holds the only lasting reference
    // The connection is no place in the store; its state is answered from here and does not go
    // through the queue.
    if (path == Path::connection()) {
        connectionListeners_.push_back(entry);
        // Posted, so the handler never runs inside listen(), and it gets the state as it is by
        // then.
        postToFrame([this, weak = std::weak_ptr(entry)] {
            if (const auto alive = weak.lock()) (*alive)({"connected", isConnected(), ""});
        });
        return;
    }
    if (remote_) return follow(std::make_shared<RemoteWatch>(Watch{path, what, entry, {}}));
    Call call;
    call.end = [weak = std::weak_ptr(entry)](Outcome, const std::string& problem) {
        if (const auto alive = weak.lock()) (*alive)({"", {}, problem});
    };
    // Registration takes its turn among the calls, so a listener's first value includes the
    // updates sent before it.
    call.give =
        forWorker(call.end, [watch = Watch{path, what, entry, {}}, caller = caller()](Worker& worker) -> Delivery {
            Deliveries first;
            worker.watches.add(worker.server(), caller, watch, first);
            return [first = std::move(first)] { deliver(first); };
        });
    send(std::move(call));
}

// A key has 20 signs: 8 for the time and 12 of chance. As the signs are in byte order, later keys
// of this game sort after earlier ones.
std::string Backend::newKey() {
    constexpr std::string_view signs = "-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz";   // by byte
    if (Clock::millis() > lastKey_ms_ || lastKeyChance_.empty()) {
        lastKey_ms_ = std::max(Clock::millis(), lastKey_ms_);
        lastKeyChance_.clear();
        for (int i = 0; i < 12; ++i) lastKeyChance_ += signs[size_t(keys_.whole(0, 63))];
    } else {   // the same millisecond, or the clock went back: count the part of chance up
        // Adds one from the right, with a carry: a last "z" becomes "-" and its left neighbour
        // moves on, so an ending "0z" turns into "1-".
        size_t place = lastKeyChance_.size() - 1;
        while (place > 0 && lastKeyChance_[place] == signs.back()) lastKeyChance_[place--] = signs.front();
        // The limit matters only when all twelve are "z" and there is nothing left to carry into.
        lastKeyChance_[place] = signs[std::min(signs.find(lastKeyChance_[place]) + 1, signs.size() - 1)];
    }
    std::string key(8, ' ');
    int64_t rest = lastKey_ms_;
    // Writes the time in base 64 from the right. 130 is 2 * 64 + 2, and sign 2 is "1", so it gives
    // "------11"; full width keeps the sorting right.
    for (size_t place = 8; place-- > 0; rest /= 64) key[place] = signs[size_t(rest % 64)];
    return key + lastKeyChance_;
}

// ---- the development switch -----------------------------------------------------------------------------------------

void Backend::online(bool on) {
    if (on == online_) return;
    online_ = on;
    if (on) {
        // Given in the order in which they were made. Calls with a forced outcome are skipped, as
        // they must not reach the backend.
        for (Call& call : calls_)
            if (call.give && call.forced == Outcome::Waiting)   // held back until now
                call.done = std::exchange(call.give, nullptr)();
        lookLater();
        tellNews();
    }
    tellConnection();
}

void Backend::delays(int shortest_ms, int longest_ms) {
    shortestDelay_ms_ = shortest_ms;
    longestDelay_ms_ = longest_ms;
}

void Backend::addCommands() {
    // Static, so the commands below can use it without a capture and after this function has
    // returned.
    static const auto numbers = [](std::string_view words, size_t wanted) {
        std::vector<int> list;
        const std::string problem = exposed::assign(list, words);
        check(problem.empty() && list.size() == wanted, "wanted ", wanted, " whole numbers, not \"", words, "\"");
        return list;
    };
    Control::command("delay", "delay 30 150", [](std::string_view words) {
        const auto range_ms = numbers(words, 2);
        backend.delays(range_ms[0], range_ms[1]);
    });
    Control::command("server", "server soccer_setting/401/GDPR_FORM_ENABLED 1", [](std::string_view words) {
        const size_t blank = std::min(words.find(' '), words.size());
        const auto place = Path::fromText(words.substr(0, blank));
        const auto value = Value::fromJson(words.substr(blank));
        check(place && value && backend.isOpen(), "wanted an open backend, a place in it and a value in JSON");
        // Raised only around update(), which copies the caller at once; the store may do the work
        // later, when the mark is already back.
        const bool before = std::exchange(backend.tools_, true);
        backend.update({{*place, *value}});
        backend.tools_ = before;
    });
    Control::command("fail", "fail 2", [](std::string_view words) { backend.failNext(numbers(words, 1)[0]); });
    Control::command("cancel", "cancel 1", [](std::string_view words) { backend.cancelNext(numbers(words, 1)[0]); });
}

void Backend::tellConnection() {
    const News news{"connected", isConnected(), ""};
    std::erase_if(connectionListeners_, [](const auto& weak) { return weak.expired(); });
    // A copy again, since a handler may call listen() and so lengthen the list while it is being
    // walked.
    for (const auto& weak : std::vector(connectionListeners_))
        if (const auto alive = weak.lock()) (*alive)(news);
}
