/*
 * Answers web questions about a tree in a database, reads and stores its files, and tells waiting
 * visitors when places they follow have changed. Each question borrows a line, a database
 * connection with its own server and players, through withLine, which also turns exceptions into
 * statuses; a line that failed is dropped, not handed back. Two threads run beside the questions:
 * one works through queued jobs, the other looks for changes on behalf of those who wait and
 * tidies old rows. They share the idle lines, the waiting list and the closing flag with the
 * questions under lock_. close() has to end both threads before the members go.
 */
#include "backend/service/service.hpp"

#include <algorithm>
#include <chrono>
#include <map>
#include <set>

#include "backend/server/board_jobs.hpp"
#include "backend/server/jobs.hpp"
#include "backend/server/names.hpp"
#include "backend/server/periods.hpp"
#include "backend/server/repeated.hpp"
#include "backend/server/server.hpp"
#include "backend/service/calls.hpp"
#include "backend/service/postgres_tree.hpp"
#include "engine/base/log.hpp"

constexpr int kMostCalls = 200, kMostPlaces = 100;   // of one question
constexpr size_t kLongestReply = 16 << 20;           // bytes
constexpr int kMostRows = 20'000;                    // of the database, read for one question
constexpr int kTries = 20;                           // of a call that others outrun
constexpr double kLongestEnd_s = 2;                  // for what is under way when it closes
// Doubles as a sign: end_s_ stays at this value until close() lowers it, so "end_s_ < kForEver_s"
// means that the service is closing.
constexpr double kForEver_s = 1e300;
constexpr double kPatience_s = 25;   // of somebody who waits for news
constexpr auto kBetweenLooks = std::chrono::milliseconds(100);
constexpr const char* kTooMuch = R"({"problem":"too much in one minute"})";
constexpr const char* kNotYet = R"({"problem":"the question before is still being answered"})";
constexpr const char* kUnwell = R"({"problem":"the backend is not well; try again"})";

static int64_t now_ms() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}
// Deadlines are measured with this clock because it never jumps; now_ms() is for times that are
// stored or shown and follows the clock of the system.
static double steady_s() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// Of what may happen with every call, the log needs a line now and then. What the database says further down could be
/// a player's data.
static void note(std::string_view what, std::string problem) {
    static std::mutex lock;
    // The keys are views, not copies, so callers must pass text that lives as long as the program,
    // such as literals.
    static std::map<std::string_view, int64_t> last_ms;
    {
        std::lock_guard guard(lock);
        // A new key starts at 0, so its first line gets through. After that, whatever comes within
        // 5000 ms of the last logged line is dropped, not saved up.
        if (now_ms() - last_ms[what] < 5000) return;
        last_ms[what] = now_ms();
    }
    // Keeps the first line, at most 500 bytes of it. Without a line break find() gives npos, the
    // largest number, and the other two decide.
    problem.resize(std::min({problem.size(), problem.find('\n'), size_t(500)}));
    logLine(what, ": ", problem);
}
static void noteRefusal(const Signature& signature, const char* why) {
    note("A player was refused something", text(signature.id, ": ", why));
}

/// Another transaction was quicker: the rules look at what it has left.
template <class Work>
static auto insist(Work work) {
    // Waits 1 ms after the first failure, 2 after the second and so on up to 19, which is 190 ms
    // in all; the twentieth failure goes to the caller. The work may run many times, so it must
    // not keep anything from a failed attempt.
    for (int tries = 1;; ++tries) {
        try {
            return work();
        } catch (const Outrun&) {
            if (tries == kTries) throw;
            std::this_thread::sleep_for(std::chrono::milliseconds(tries));
        }
    }
}

// Used by one thread at a time: whoever takes it from idle_ has it alone until it is put back, so
// its members need no lock.
struct Service::Line {
    Line(const Settings& settings)
        : database(std::make_shared<Postgres>(settings.database)),
          server(openPostgresTree(database)),
          players(database) {
        // Jobs that an update leaves behind are run by makeBoards(), not within the player's
        // question.
        server.leaveJobsToOthers();
    }
    // Has to stay the first member: the server and the players are built from it, and members are
    // built in the order of their declaration.
    std::shared_ptr<Postgres> database;
    Server server;
    Players players;
};

/// An older database has nicknames as they are written. Whatever else lies at one or below it is not read: there may be
/// more than anybody can read at once.
static void placeNicknames(Server& server, Postgres& database) {
    const Caller tool{.tool = true};
    const auto place = [&](const Path& written, const Path& seen, std::string_view owner) {
        std::map<Path, Value> changes{{written, {}}};
        // If somebody already holds the place as seen, that owner stays and only the old spelling
        // is emptied. Both changes go into one update, so a name is not lost between them.
        if (!server.read(tool, seen / "hash_id", now_ms()).exists()) changes[seen / "hash_id"] = owner;
        server.update(tool, changes, now_ms());
    };
    for (const Path& table : {Path("username"), Path("test_username")})
        for (std::string last;;) {
            // Goes on after the last key instead of counting an offset, so names that are moved
            // away meanwhile don't shift the next thousand.
            const Rows names = database.ask("SELECT key, doc->>'hash_id' FROM node WHERE parent = $1 AND key > $2 "
                                            "ORDER BY key LIMIT 1000",
                                            {table.text(), last});
            if (!names.count()) break;
            last = names.text(names.count() - 1, 0);
            // The try stands inside the loop so that one name that is refused leaves the others to
            // be moved. Outrun is not caught here: it reaches insist(), which starts again from
            // the first table; names already moved are no longer in the way then.
            for (int i = 0; i < names.count(); ++i) try {
                    const Path written = table / names.text(i, 0), seen = table / asSeen(names.text(i, 0));
                    if (written != seen && !names.isNull(i, 1)) place(written, seen, names.text(i, 1));
                } catch (const Refused& problem) {
                    logLine("A nickname stays where it is: ", problem.what());
                } catch (const Fault& problem) {
                    logLine("A nickname stays where it is: ", problem.what());
                }
        }
}

Service::Service(Settings settings) : settings_(std::move(settings)) {
    // The tables must be there before the first Line opens a tree on them.
    preparePostgres(settings_.database);
    Line line(settings_);
    preparePlayers(*line.database);
    if (settings_.seeds) insist([&] { line.server.seed(settings_.seeds(), now_ms()); });
    insist([&] { placeNicknames(line.server, *line.database); });
    // Has to be set before the threads start, since openLine() builds the deadline of their lines
    // from it.
    end_s_ = kForEver_s;
    boards_ = std::thread([this] { makeBoards(); });
    news_ = std::thread([this] { spreadNews(); });
}

Service::~Service() { close(); }

// May be called again, as the destructor does: threads that are already joined are skipped. It
// must not be called from a tell callback, which can run on the news thread, as a thread can't
// join itself.
void Service::close() {
    {
        std::lock_guard guard(lock_);
        closing_ = true;
        // Lines already lent out look at end_s_ too, so even work without a limit of its own is
        // given up about two seconds from now.
        end_s_ = steady_s() + kLongestEnd_s;
    }
    wake_.notify_all();
    newsWake_.notify_all();
    // The lock has been released by now; both threads need it once more to see closing_ and leave
    // their loops.
    if (boards_.joinable()) boards_.join();
    if (news_.joinable()) news_.join();
}

// ---- questions ------------------------------------------------------------------------------------------------------

/// For work that has to be done by then.
std::unique_ptr<Service::Line> Service::openLine(double until_s) {
    std::unique_ptr<Line> line;
    {
        std::lock_guard guard(lock_);
        if (!idle_.empty()) {
            line = std::move(idle_.back());
            idle_.pop_back();
        }
    }
    // Connecting happens outside the lock, so a slow database doesn't hold up those who only want
    // an idle line.
    if (!line) line = std::make_unique<Line>(settings_);
    // Set anew at each loan, because an idle line still carries the deadline of its last question.
    // The earlier of the two times counts: with until_s at 130 and a close that ends at 112, it
    // gives up after 112.
    line->database->givesUp = [this, until_s] { return steady_s() > std::min(until_s, end_s_.load()); };
    return line;
}

template <class Work>
WebReply Service::withLine(const Signature& signature, Work work) {
    if (end_s_ < kForEver_s) return {503, kUnwell};
    try {
        auto line = openLine(steady_s() + settings_.longestQuestion_s);
        WebReply reply;
        // Two layers: what is caught here is an answer about the question, and the line can be
        // used again. What gets past it reaches the outer handlers, and the line is destroyed on
        // the way.
        try {
            reply = work(*line);
        } catch (const NoSuchFile& problem) {
            reply = {404, problem.what(), false};
        } catch (const Refused& problem) {
            noteRefusal(signature, problem.what());
            reply = {403, problem.what(), false};
        } catch (const Fault& problem) {
            reply = {400, problem.what(), false};
        }
        // The guard is declared after the line and so goes first: a lost connection is closed only
        // when the lock is free again.
        std::lock_guard guard(lock_);
        if (!line->database->isLost()) idle_.push_back(std::move(line));
        return reply;
    } catch (const TookTooLong& problem) {
        noteRefusal(signature, problem.what());
        // The same exception has two meanings: the question used up its own time, or close() cut
        // it short. Only the first is the asker's doing.
        return {end_s_ < kForEver_s ? 503 : 429, kTooMuch};
    } catch (const std::exception& problem) {
        // The line goes, too: whatever it was, the next one is sound.
        note("A call could not be carried out", problem.what());
        return {503, kUnwell};
    }
}

WebReply Service::answer(const WebQuestion& question) {
    return withLine(question.signature, [&](Line& line) {
        if (question.place.starts_with("/files/")) return file(line, question);
        if (question.method == "POST" && question.place == "/calls") return calls(line, question);
        return WebReply{404, R"({"problem":"there is nothing here"})"};
    });
}

/// Several calls in one question: each is carried out as a whole or not at all, in their order.
WebReply Service::calls(Line& line, const WebQuestion& question) {
    const auto asked = Value::fromJson(question.body);
    if (!asked) throw Refused("this is no JSON");
    Visitor caller = line.players.visitorOf(question.signature);
    // Tools and visitors without an id count as writing nothing, so they skip the turn and the
    // write limit below.
    const int writes = caller.tool || caller.id.empty() ? 0 : writesIn((*asked)["calls"], question.body.size());
    // Lives until the method returns and so spans all calls of the question. It comes before the
    // limits: a question that finds no turn ends before mayWrite() is asked.
    const Turn turn(*line.database, writes ? caller.id : "");
    if (!turn) return {429, kNotYet};
    if (!caller.tool && (!line.players.mayRead(caller) || (writes && !line.players.mayWrite(caller, writes))))
        return {429, kTooMuch};
    // Whoever is not welcome is not turned away but goes on as a visitor without id and mail, and
    // the calls are judged on that. The comma keeps both clears under the if.
    if (writes && !line.players.welcome(caller)) caller.id.clear(), caller.mail.clear();
    // Counting starts here, so what was read to identify the visitor is not part of rowsRead().
    const int64_t received = line.database->received();
    const auto rowsRead = [&] { return line.database->received() - received; };
    std::string all;
    int number = 0;
    forEach((*asked)["calls"], kMostCalls, [&](const Value& call) {
        Value::Map answer;
        try {
            // Both limits are checked before a call, not during it, so the one that crosses a
            // limit is still answered in full. The length binds tools as well; the row limit stops
            // only calls that read rows, and updates after it still go through.
            if (all.size() > kLongestReply || (!caller.tool && readsRows(call) && rowsRead() > kMostRows))
                throw Refused("this is too much at once");
            answer = carryOut(line, caller, question.signature, call);
        } catch (const Repeated& problem) {
            // The flag lets the asker tell a repetition from a refusal without reading the text.
            answer = {{"problem", problem.what()}, {"repeated", 1}};
        } catch (const Refused& problem) {
            noteRefusal(question.signature, problem.what());
            answer = {{"problem", problem.what()}};
        } catch (const Fault& problem) {
            answer = {{"problem", problem.what()}};
        }
        // Answers are keyed by the position of their call: two calls give {"0":{...},"1":{...}.
        // The last brace is added at the return, and without any call the reply is {}.
        all += text(number ? ",\"" : "{\"", number, "\":", Value(std::move(answer)).json());
        ++number;
    });
    constexpr int kRowsOfCall = 20, kBytesOfRow = 1000;   // what the rest of the work is worth
    // Three calls that read 120 rows and fill 5000 bytes cost 120 + 3 * 20 + 5 = 185 rows. The
    // division rounds down, so replies under 1000 bytes add nothing for their length.
    if (!caller.tool)
        line.players.hasRead(caller, rowsRead() + number * kRowsOfCall + int64_t(all.size() / kBytesOfRow));
    return {200, number ? all + '}' : "{}"};
}

Value::Map Service::carryOut(Line& line, const Visitor& caller, const Signature& signature, const Value& call) {
    const std::string what = call["do"].text();
    if (what == "hello")
        return {{"save", caller.mail},
                {"now_ms", now_ms()},
                {"utcOffset_min", BoardPeriod::utcOffset_min ? BoardPeriod::utcOffset_min(now_ms()) : 0}};
    if (what == "read") return {{"is", line.server.read(caller, placeIn(call), now_ms())}};
    if (what == "list") return {{"rows", listed(line.server.list(caller, placeIn(call), queryIn(call), now_ms()))}};
    if (what == "update") {
        update(line, caller, changesOf(call, caller));
        return {};
    }
    if (what == "takeBack") {
        // Everybody can read an install id, so only the secret proves that the nickname was this player's.
        const Path nickname = placeIn(call);
        // This and the ownership check return an empty answer rather than a problem; only a
        // nickname that was really dealt with gets an "is".
        if (!isNickname(nickname) || nickname.depth() != 2) return {};
        // Read with the rights of a tool, whatever the visitor may see. The secret is checked
        // against the owner stored in the tree, not against the id that the call names.
        const std::string id = line.server.read({.tool = true}, nickname / "hash_id", now_ms()).text();
        if (!line.players.owns(signature, id)) return {};
        return {{"is", insist([&] { return line.server.takeBack(nickname, call["id"].text(), now_ms()); })}};
    }
    throw Refused("there is no such call");
}

void Service::update(Line& line, const Visitor& caller, std::map<Path, Value> changes) {
    // Stands outside insist(): it runs once, and each new attempt works with the same prepared
    // changes but a fresh time.
    if (!caller.tool) makeReady(changes, caller, line.server.tree(), *line.database, line.players, now_ms());
    insist([&] { line.server.update(caller, changes, now_ms()); });
    if (std::ranges::any_of(changes, [](const auto& change) { return Jobs::wants(change.first); })) {
        std::lock_guard guard(lock_);
        // Set only after the update went through, and under the lock: makeBoards() tests the flag
        // under the same lock, so a result that comes while it is busy is found before it goes to
        // sleep.
        resultsCame_ = true;
        wake_.notify_one();
    }
}

WebReply Service::file(Line& line, const WebQuestion& question) {
    const std::string location = question.place.substr(std::string_view("/files/").size());
    CloudFiles files(filesInDatabase(line.database, question.signature.address), settings_.shipped);
    // Returns before the visitor is looked up, so reading a file takes no turn and counts against
    // no player's limit.
    if (question.method == "GET") return {200, files.read(location, INT64_MAX), false};
    Visitor caller = line.players.visitorOf(question.signature);
    const Turn turn(*line.database, caller.tool ? "" : caller.id);
    if (!turn) return {429, kNotYet};
    constexpr int kUpload = 10;   // writes: a picture takes time to look through
    if (!caller.tool && !caller.id.empty()) {
        // A file costs 10 writes on top of what its size is worth. A DELETE pays the 10 too.
        if (!line.players.mayWrite(caller, kUpload + writesOf(question.body.size()))) return {429, kTooMuch};
        if (!line.players.welcome(caller)) caller.id.clear();
    }
    // The flag comes from tidy(), about once a minute, so uploads can go past the limit until the
    // next count. DELETE stays open, which is how room can be made.
    if (question.method == "PUT" && !caller.tool && picturesAreMany_) throw Refused("there is no room for pictures");
    if (question.method == "PUT") files.upload(caller, location, question.body);
    else if (question.method == "DELETE") files.remove(caller, location);
    else return {405, "", false};
    return {200, "", false};
}

// ---- boards ---------------------------------------------------------------------------------------------------------

void Service::makeBoards() {
    std::unique_ptr<Line> line;
    // The lock is held only to test closing_ and to sleep, never while jobs run, so questions can
    // come and go meanwhile.
    for (std::unique_lock guard(lock_); !closing_;) {
        guard.unlock();
        bool more = false;
        try {
            if (!line) line = openLine(kForEver_s);
            line->server.runJobs(now_ms());
            more = line->server.hasQueued();
        } catch (const Outrun&) {
            // Being outrun says nothing against the connection: the line is kept and the next
            // round starts at once.
            more = true;
        } catch (const std::exception& problem) {
            note("The boards have to wait", problem.what());
            // The next round opens another line. Until then it waits a second instead of 100 ms,
            // so a database that is down is not asked ten times a second.
            line = nullptr;
        }
        guard.lock();
        // Taking the flag also resets it. wait_for() tests this before it sleeps, so results that
        // came during the run start the next round without a pause.
        const auto something = [&] { return closing_ || std::exchange(resultsCame_, false); };
        if (!more) wake_.wait_for(guard, line ? kBetweenLooks : 10 * kBetweenLooks, something);
    }
}

// ---- news -----------------------------------------------------------------------------------------------------------

using Changes = std::set<std::string>;
// A place that changed several times is listed once, and the order of the set is what touches()
// needs for its search below a place.
static Changes changesIn(TreeDriver& tree, int64_t after) {
    Changes changes;
    for (const Path& path : tree.changesAfter(after)) changes.insert(path.text());
    return changes;
}

/// There, above or below. Thousands may wait, and each look has hundreds of changes.
static bool touches(const Changes& changes, const Path& place) {
    // One lookup for each level up to the root, then one search for everything below, however many
    // changes there are.
    for (Path above = place;; above = above.parent()) {
        if (changes.contains(above.text())) return true;
        if (above.isRoot()) break;
    }
    // The slash keeps neighbours apart: for a/b the search starts at "a/b/" and finds a/b/c, but
    // not a/bc. If the first entry from there on doesn't begin with it, no later one does.
    const std::string below = place.text() + '/';
    const auto next = changes.lower_bound(below);
    return next != changes.end() && next->starts_with(below);
}

static WebReply newsOf(int64_t now, const std::vector<Path>& places, const Changes& changes) {
    Value::Map changed;
    for (size_t i = 0; i < places.size(); ++i)
        if (touches(changes, places[i])) changed[text(i)] = 1;
    const bool nothing = changed.empty();
    return {nothing ? 204 : 200, Value(Value::Map{{"now", now}, {"changed", std::move(changed)}}).json()};
}

// Either returns a reply at once, and then tell is not used, or returns nothing and keeps tell for
// spreadNews(), which calls it later from its own thread.
std::optional<WebReply> Service::news(const WebQuestion& question, std::function<void(WebReply)> tell) {
    Waiting waiting;
    bool waits = false;
    WebReply first = withLine(question.signature, [&](Line& line) {
        const Visitor caller = line.players.visitorOf(question.signature);
        if (!caller.tool && !line.players.mayRead(caller)) return WebReply{429, kTooMuch};
        const auto asked = Value::fromJson(question.body);
        if (!asked) throw Refused("this is no JSON");
        forEach((*asked)["places"], kMostPlaces,
                [&](const Value& place) { waiting.places.push_back(placeIn(Value::Map{{"at", place}})); });
        TreeDriver& tree = line.server.tree();
        const int64_t received = line.database->received();
        constexpr int kRowsOfPlace = 50;   // what looking it up is worth
        {
            Transaction reading(tree, TreeDriver::Access::Read, now_ms());
            // One forbidden place refuses the whole question. This is checked once, on arrival,
            // and not again while the visitor waits.
            for (const Path& place : waiting.places)
                if (!AccessRules::mayRead(caller, place, tree)) throw Refused("players may not follow this");
        }
        // What others have changed meanwhile costs him nothing.
        if (!caller.tool)
            line.players.hasRead(
                caller, line.database->received() - received + kRowsOfPlace * std::ssize(waiting.places));
        // Read before the changes are: one that comes in between may be told now and again next
        // time, but it is not skipped.
        const int64_t now = tree.lastChange();
        waiting.after = (*asked)["after"].whole(now);
        waits = (*asked)["wait"].whole() != 0;
        // A database that was restored counts from lower numbers, and everything may have changed.
        auto reply = newsOf(now, waiting.places, waiting.after > now ? Changes{""} : changesIn(tree, waiting.after));
        // The look just taken covers everything up to now, so waiting starts from here.
        waiting.after = now;
        return reply;
    });
    // 204 is the inner sign for "nothing new". Refusals and failures have other statuses and go
    // out at once, even to somebody who wanted to wait.
    if (first.status != 204 || !waits) {
        if (first.status == 204) first.status = 200;
        return first;
    }
    waiting.tell = std::move(tell);
    waiting.until_s = steady_s() + kPatience_s;
    std::lock_guard guard(lock_);
    // Tested under the same lock as the push: once closing_ is set nobody joins the list, so
    // spreadNews() can empty it for good at its end.
    if (closing_) return WebReply{503, kUnwell};
    waiting_.push_back(std::move(waiting));
    newsWake_.notify_one();
    return {};
}

/// Once a minute.
void Service::tidy(Postgres& database) {
    // Those of a restored database would pass for new ones when its transactions have come that far.
    database.ask("DELETE FROM change WHERE transaction >= pg_snapshot_xmax(pg_current_snapshot())::text::bigint");
    // The last of the old ones stays and tells how far back the rest reaches.
    database.ask("DELETE FROM change WHERE transaction < (SELECT max(transaction) FROM change "
                 "WHERE at < now() - interval '10 minutes')");
    // Minutes are counted from the epoch, so the rows of the current minute stay and the earlier
    // ones go.
    database.ask("DELETE FROM pace WHERE minute < extract(epoch FROM now())::bigint / 60");
    // The sum over an empty table is null; coalesce makes it 0.
    const Rows pictures = database.ask("SELECT coalesce(sum(length(bytes)), 0)::bigint FROM file");
    picturesAreMany_ = pictures.number(0, 0) > settings_.mostPictures;
}

/// One look into the database serves all who wait.
void Service::spreadNews() {
    std::unique_ptr<Line> line;
    double nextTidy_s = 0;
    for (std::unique_lock guard(lock_); !closing_;) {
        // Without anybody waiting the database is left alone until tidying is due. A wake without
        // cause does no harm, as the loop tests everything again.
        if (waiting_.empty() && steady_s() < nextTidy_s) {
            newsWake_.wait_for(guard, std::chrono::seconds(1));
            continue;
        }
        // The oldest number among those waiting decides how far back the one look reaches, so
        // somebody further ahead may be told of a change he already had. With nobody waiting it
        // stays at the maximum and no changes are read.
        int64_t since = INT64_MAX;
        for (const Waiting& one : waiting_) since = std::min(since, one.after);
        guard.unlock();
        int64_t now = 0;
        Changes changes;
        try {
            if (!line) line = openLine(kForEver_s);
            now = line->server.tree().lastChange();
            if (since < now) changes = changesIn(line->server.tree(), since);
            if (steady_s() >= nextTidy_s) {
                tidy(*line->database);
                nextTidy_s = steady_s() + 60;
            }
        } catch (const std::exception& problem) {
            note("The news have to wait", problem.what());
            line = nullptr;
        }
        std::vector<std::pair<std::function<void(WebReply)>, WebReply>> out;
        guard.lock();
        std::erase_if(waiting_, [&](Waiting& one) {
            // After a failed look those with time left keep their number, and the next look covers
            // the same stretch. Those whose time is up are answered all the same.
            if (!line && steady_s() < one.until_s) return false;
            WebReply reply = newsOf(std::max(now, one.after), one.places, changes);
            // Never goes back: if the look failed before it got a number, now is 0 and the
            // visitor's own number stands.
            one.after = std::max(now, one.after);
            if (reply.status == 204 && steady_s() < one.until_s) return false;
            // Patience has run out or there is news; to the asker both are a normal reply, the
            // first with nothing in "changed".
            reply.status = 200;
            out.emplace_back(std::move(one.tell), std::move(reply));
            return true;
        });
        guard.unlock();
        // Called without the lock, so a slow receiver, or one that asks for news again at once,
        // doesn't block the service.
        for (auto& [tell, reply] : out) tell(std::move(reply));
        guard.lock();
        // Only closing ends this pause early, not a new visitor, so there are at most about ten
        // looks a second.
        newsWake_.wait_for(guard, kBetweenLooks, [&] { return closing_; });
    }
    // The lock went with the loop, but closing_ is set by now and news() adds nobody any more.
    // Everyone still waiting gets an answer, so no question stays open.
    for (Waiting& one : std::exchange(waiting_, {})) one.tell({503, kUnwell});
}
