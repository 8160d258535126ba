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
#include "backend/service/postgres_tree.hpp"
#include "engine/base/log.hpp"

constexpr int kMostCalls = 200, kMostChanges = 500, kMostPlaces = 100;   // of one question
constexpr size_t kLongestPlace = 400;                                    // bytes; rows and their indexes repeat it
constexpr size_t kLongestRecord = 8 << 10;                               // bytes, of what players see of each other
constexpr size_t kLongestReply = 16 << 20;                               // bytes
constexpr int kMostRows = 20'000;                                        // of the database, read for one question
constexpr int64_t kLargestSave = 1 << 20, kUsualSave = 64 << 10;         // bytes, of what is for one player alone
constexpr int kTries = 20;                                               // of a call that others outrun
constexpr double kLongestEnd_s = 2;                                      // for what is under way when it closes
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
static double steady_s() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

/// Of what may happen with every call, the log needs a line now and then. What the database says further down could be
/// a player's data.
static void note(std::string_view what, std::string problem) {
    static std::mutex lock;
    static std::map<std::string_view, int64_t> last_ms;
    {
        std::lock_guard guard(lock);
        if (now_ms() - last_ms[what] < 5000) return;
        last_ms[what] = now_ms();
    }
    problem.resize(std::min({problem.size(), problem.find('\n'), size_t(500)}));
    logLine(what, ": ", problem);
}
static void noteRefusal(const Signature& signature, const char* why) {
    note("A player was refused something", text(signature.id, ": ", why));
}

/// Another transaction was quicker: the rules look at what it has left.
template <class Work>
static auto insist(Work work) {
    for (int tries = 1;; ++tries) {
        try {
            return work();
        } catch (const Outrun&) {
            if (tries == kTries) throw;
            std::this_thread::sleep_for(std::chrono::milliseconds(tries));
        }
    }
}

struct Service::Line {
    Line(const Settings& settings)
        : database(std::make_shared<Postgres>(settings.database)),
          server(openPostgresTree(database)),
          players(database) {
        server.leaveJobsToOthers();
    }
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
        if (!server.read(tool, seen / "hash_id", now_ms()).exists()) changes[seen / "hash_id"] = owner;
        server.update(tool, changes, now_ms());
    };
    for (const Path& table : {Path("username"), Path("test_username")})
        for (std::string last;;) {
            const Rows names = database.ask("SELECT key, doc->>'hash_id' FROM node WHERE parent = $1 AND key > $2 "
                                            "ORDER BY key LIMIT 1000",
                                            {table.text(), last});
            if (!names.count()) break;
            last = names.text(names.count() - 1, 0);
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
    preparePostgres(settings_.database);
    Line line(settings_);
    preparePlayers(*line.database);
    if (settings_.seeds) insist([&] { line.server.seed(settings_.seeds(), now_ms()); });
    insist([&] { placeNicknames(line.server, *line.database); });
    end_s_ = kForEver_s;
    boards_ = std::thread([this] { makeBoards(); });
    news_ = std::thread([this] { spreadNews(); });
}

Service::~Service() { close(); }

void Service::close() {
    {
        std::lock_guard guard(lock_);
        closing_ = true;
        end_s_ = steady_s() + kLongestEnd_s;
    }
    wake_.notify_all();
    newsWake_.notify_all();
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
    if (!line) line = std::make_unique<Line>(settings_);
    line->database->givesUp = [this, until_s] { return steady_s() > std::min(until_s, end_s_.load()); };
    return line;
}

template <class Work>
WebReply Service::withLine(const Signature& signature, Work work) {
    if (end_s_ < kForEver_s) return {503, kUnwell};
    try {
        auto line = openLine(steady_s() + settings_.longestQuestion_s);
        WebReply reply;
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
        std::lock_guard guard(lock_);
        if (!line->database->isLost()) idle_.push_back(std::move(line));
        return reply;
    } catch (const TookTooLong& problem) {
        noteRefusal(signature, problem.what());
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

namespace {
bool isNickname(const Path& place) { return withoutPrefix(place.first()) == "username"; }

/// Nicknames that look alike have one place: so whoever asks for one that looks like another's finds it taken.
Path placeIn(const Value& call) {
    const auto path = Path::fromText(call["at"].text());
    if (!path || path->isRoot() || path->text().size() > kLongestPlace) throw Refused("this is no place");
    if (!isNickname(*path) || path->depth() == 1) return *path;
    const std::string below = path->text().substr(path->first().size() + 1);
    const auto end = std::min(below.find('/'), below.size());
    return *Path::fromText(text(path->first(), '/', asSeen(below.substr(0, end)), below.substr(end)));
}

/// Lists are maps from "0" on.
template <class Take>
void forEach(const Value& list, int most, Take take) {
    if (std::ssize(list.map()) > most) throw Refused("this is too much at once");
    for (int i = 0; i < std::ssize(list.map()); ++i) take(list[text(i)]);
}

/// The player's account, cloud save and days of play, of which the game writes each field by itself.
bool isHisOwn(std::string_view place) {
    const std::string_view table = withoutPrefix(place.substr(0, place.find('/')));
    return table == "akun" || table == "email" || table == "soccer_challenge_lock";
}

/// How much a question counts among what a player may write in a minute. Nobody speaks ten times in that, and nobody
/// fills the disk or the boards.
int writesOf(size_t bytes) { return int(bytes / (4 << 10)); }
int writesIn(const Value& calls, size_t bytes) {
    constexpr int kMessage = 60, kResult = 5;   // which moves some thirty rows of boards
    constexpr int kFieldsOfWrite = 8;           // of what is his own
    int amount = 0;
    for (const auto& [number, call] : calls.map()) {
        if (call["do"].text() != "update") continue;
        int records = 0, fields = 0;
        for (const auto& [number, change] : call["put"].map()) {
            const std::string place = change["at"].text();
            const auto path = Path::fromText(place);
            if (isHisOwn(place)) ++fields;
            else records += path && isResult(*path) ? kResult : 1;
            if (place.find("soccer_chat_v2") != std::string::npos) amount += kMessage;
        }
        amount += std::max(records + fields / kFieldsOfWrite, 1);
    }
    return amount ? amount + writesOf(bytes) : 0;
}

/// Results and messages carry their sender's name, and nobody appears under another player's. Whoever does, perhaps
/// because he gave his nickname up before an old result was sent, is shown by his install id. He chooses that, too: one
/// that looks like another's name is not shown either. Nor does a town stand in the place of a name, or another's photo
/// in that of an avatar.
void signRecord(Value& record, const Caller& caller, const Path& place, TreeDriver& tree) {
    if (isHisOwn(place.text()) || !record.isMap()) return;   // nobody else sees it
    Value::Map& fields = record.makeMap();
    // The game leaves it out, yet the operator has to find whose it is.
    if (withoutPrefix(place.first()) == "soccer_clasico_raw") fields.try_emplace("hash_id", caller.id);
    for (const auto& [name, town] : {std::pair("nama", "asal"), std::pair("n", "a")}) {
        const std::string claimed = record[name].text();
        if (record[name].exists() && (claimed.empty() || !mayBear(caller, claimed, place, tree)))
            fields[name] = mayBear(caller, caller.id, place, tree) ? caller.id : "";
        if (record[town].exists()) fields[town] = record[name].text().empty() ? "" : withoutBars(record[town].text());
    }
    for (const char* avatar : {"avt_img", "avatar_img", "a_i"})   // those come with the game
        if (record[avatar].exists() && !record[avatar].text().starts_with("avatar")) fields[avatar] = "";
}

/// Each competition and each pair of teams has boards of its own: nobody makes them up by the thousand, and a league's
/// table has none but its own teams. What a newer game knows already comes again when this backend knows it, too.
void checkTeams(const Value& record, const Path& place, Postgres& database) {
    if (!isResult(place)) return;
    const RawResult result(std::string(place.key()), record, 0);
    const auto ask = [&](const char* table, int id) {
        database.tell("SELECT count(*) FROM node WHERE parent = $1 AND key = $2", {table, id});
    };
    if (result.game < 1200 || result.game >= 1300) {   // challenges come with the game
        database.tell("SELECT count(*) FROM node WHERE parent = 'soccer_bundle_match' AND key = $1 AND "
                      "($2::int = 0 OR doc->>'tim' IS NULL OR $3 = ANY(string_to_array(doc->>'tim', ';')))",
                      {result.game, int(result.kind == RawResult::League), result.team});
        ask("soccer_bundle_team", result.team), ask("soccer_bundle_team", result.opponent);
    }
    if (record["ap"].exists()) ask("soccer_setting", result.number("ap"));
    for (const Rows& found : database.settle())
        if (!found.number(0, 0)) throw Refused("there is no such competition or team here");
}

bool isMessage(const Path& place) { return withoutPrefix(place.first()).starts_with("soccer_chat_v2"); }

/// By this clock alone. The newest messages are shown, and moderators read first what has waited longest: nobody puts
/// his own there.
void dateMessage(Value& record, const Path& place) {
    if (isMessage(place) && record.exists()) record.makeMap()["last_update"] = now_ms();
}

/// What others see is looked through before it is stored.
void checkWhole(const Path& place) {
    if (place.depth() != (isResult(place) ? 2 : isMessage(place) ? 3 : place.depth()))
        throw Refused("results and messages come as a whole");
}

/// Each change is about a few fields of one row, and costs no more than it says.
void checkFields(const Path& place, const Value& value) {
    constexpr int kDeepestOwn = 4;   // "email/ADDRESS/GAME/coin"
    if (std::ranges::any_of(value.map(), [](const auto& field) { return field.second.isMap(); }) ||
        (isHisOwn(place.text()) && place.depth() > kDeepestOwn))
        throw Refused("this holds more than a record's fields");
}

/// It goes with his next one. A game takes its former one back afterwards: that may be the same in other letters.
bool isHisNickname(const Path& place, const Caller& caller, TreeDriver& tree) {
    return isNickname(place) && place.depth() == 2 && tree.get(place / "hash_id").text() == caller.id;
}

/// A player has one nickname: with a new one the older is free for others.
void freeOlderNickname(std::map<Path, Value>& changes, const Caller& caller, Postgres& database) {
    std::set<Path> chosen;
    for (const auto& [place, value] : changes)
        if (isNickname(place) && value.exists()) chosen.insert(place.depth() > 2 ? place.parent() : place);
    if (chosen.empty()) return;
    if (chosen.size() > 1) throw Refused("a player has one nickname");
    const Rows own = database.ask("SELECT parent, key FROM node WHERE parent IN ('username', 'test_username') "
                                  "AND doc->>'hash_id' = $1",
                                  {caller.id});
    for (int i = 0; i < own.count(); ++i)
        if (const Path entry(own.text(i, 0), own.text(i, 1)); entry.first() == chosen.begin()->first())
            if (entry != *chosen.begin()) changes.try_emplace(entry);
}

/// What a player alone writes and reads would else grow until reading it takes the service down. Whatever he changes of
/// a large one, it is looked through and written anew, and counts as if he had sent it.
void limitSave(const std::map<Path, Value>& changes, const Visitor& caller, Postgres& database, Players& players) {
    constexpr size_t kIndexes = 3, kRow = 100;   // that repeat a row's place; bytes besides
    std::map<Path, int64_t> sizes;
    for (const auto& [place, value] : changes) {
        if (!isHisOwn(place.text())) continue;
        Path save = place;
        while (save.depth() > 2) save = save.parent();
        sizes[save] += value.exists() ? int64_t((1 + kIndexes) * place.text().size() + kRow + value.json().size()) : 0;
    }
    for (const auto& [save, added] : sizes) {
        const Rows stored = database.ask(
            "SELECT coalesce(sum((octet_length(parent) + octet_length(key)) * (1 + $4::int) + $5::int + "
            "octet_length(doc::text)), 0)::bigint FROM (SELECT parent, key, doc FROM node WHERE parent = $1 AND key = "
            "$2 UNION ALL "
            "SELECT parent, key, doc FROM node WHERE parent = $3 UNION ALL "
            "SELECT parent, key, doc FROM node WHERE parent > $3 || '/' AND parent < $3 || '0') AS save",
            {save.parent().text(), save.key(), save.text(), kIndexes, kRow});
        const int64_t size = stored.number(0, 0);
        if (added && size + added > kLargestSave) throw Refused("this save is too large");
        if (size > kUsualSave && !players.mayWrite(caller, writesOf(size_t(size))))
            throw Refused("this is too much in one minute");
    }
}

std::map<Path, Value> changesIn(const Value& call, const Visitor& caller) {
    if (caller.id.empty() && !caller.tool) throw Refused("this player's secret is another one");
    std::map<Path, Value> changes;
    forEach(call["put"], caller.tool ? INT32_MAX : kMostChanges, [&](const Value& change) {
        const Path place = placeIn(change);
        // Others' games will read it; only the cloud save is for its player alone.
        const bool isShared = withoutPrefix(place.first()) != "email";
        if (isShared && !caller.tool && change["is"].json().size() > kLongestRecord)
            throw Refused("this record is too long");
        changes[place] = change["is"];
    });
    return changes;
}

/// What a player sends, as others will see it.
void checkAndSign(std::map<Path, Value>& changes, const Caller& caller, TreeDriver& tree, Postgres& database) {
    Transaction reading(tree, TreeDriver::Access::Read, now_ms());
    std::erase_if(changes, [&](const auto& change) {
        return !change.second.exists() && isHisNickname(change.first, caller, tree);
    });
    for (auto& [place, record] : changes) {
        checkWhole(place);
        checkFields(place, record);
        checkTeams(record, place, database);
        signRecord(record, caller, place, tree);
        dateMessage(record, place);
    }
}

bool readsRows(const Value& call) {
    const std::string what = call["do"].text();
    return what == "read" || what == "list" || what == "takeBack";
}

Query queryIn(const Value& call) {
    const auto count = [&](const char* end) { return int(std::clamp<int64_t>(call[end].whole(), 0, 10'000)); };
    const std::string by = call["by"].text();
    // Those have an index. Any other would cost the database a search of the whole list, and a statement to keep.
    if (!by.empty() && by != "urutan" && by != "last_update") throw Refused("nothing is ordered by this");
    return {by, count("first"), count("last"), call["after"].text()};
}

Value listed(const std::vector<Child>& children) {
    Value::Map rows;
    for (const Child& child : children)
        rows[text(rows.size())] = Value::Map{{"key", child.key}, {"is", child.value}, {"at", child.at}};
    return rows;
}
}   // namespace

/// Several calls in one question: each is carried out as a whole or not at all, in their order.
WebReply Service::calls(Line& line, const WebQuestion& question) {
    const auto asked = Value::fromJson(question.body);
    if (!asked) throw Refused("this is no JSON");
    Visitor caller = line.players.visitorOf(question.signature);
    const int writes = caller.tool || caller.id.empty() ? 0 : writesIn((*asked)["calls"], question.body.size());
    const Turn turn(*line.database, writes ? caller.id : "");
    if (!turn) return {429, kNotYet};
    if (!caller.tool && (!line.players.mayRead(caller) || (writes && !line.players.mayWrite(caller, writes))))
        return {429, kTooMuch};
    if (writes && !line.players.welcome(caller)) caller.id.clear(), caller.mail.clear();
    const int64_t received = line.database->received();
    const auto rowsRead = [&] { return line.database->received() - received; };
    std::string all;
    int number = 0;
    forEach((*asked)["calls"], kMostCalls, [&](const Value& call) {
        Value::Map answer;
        try {
            if (all.size() > kLongestReply || (!caller.tool && readsRows(call) && rowsRead() > kMostRows))
                throw Refused("this is too much at once");
            answer = carryOut(line, caller, question.signature, call);
        } catch (const Repeated& problem) {
            answer = {{"problem", problem.what()}, {"repeated", 1}};
        } catch (const Refused& problem) {
            noteRefusal(question.signature, problem.what());
            answer = {{"problem", problem.what()}};
        } catch (const Fault& problem) {
            answer = {{"problem", problem.what()}};
        }
        all += text(number ? ",\"" : "{\"", number, "\":", Value(std::move(answer)).json());
        ++number;
    });
    constexpr int kRowsOfCall = 20, kBytesOfRow = 1000;   // what the rest of the work is worth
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
        update(line, caller, changesIn(call, caller));
        return {};
    }
    if (what == "takeBack") {
        // Everybody can read an install id, so only the secret proves that the nickname was this player's.
        const Path nickname = placeIn(call);
        if (!isNickname(nickname) || nickname.depth() != 2) return {};
        const std::string id = line.server.read({.tool = true}, nickname / "hash_id", now_ms()).text();
        if (!line.players.owns(signature, id)) return {};
        return {{"is", insist([&] { return line.server.takeBack(nickname, call["id"].text(), now_ms()); })}};
    }
    throw Refused("there is no such call");
}

void Service::update(Line& line, const Visitor& caller, std::map<Path, Value> changes) {
    if (!caller.tool) {
        checkAndSign(changes, caller, line.server.tree(), *line.database);
        limitSave(changes, caller, *line.database, line.players);
        freeOlderNickname(changes, caller, *line.database);
    }
    insist([&] { line.server.update(caller, changes, now_ms()); });
    if (std::ranges::any_of(changes, [](const auto& change) { return Jobs::wants(change.first); })) {
        std::lock_guard guard(lock_);
        resultsCame_ = true;
        wake_.notify_one();
    }
}

WebReply Service::file(Line& line, const WebQuestion& question) {
    const std::string location = question.place.substr(std::string_view("/files/").size());
    CloudFiles files(filesInDatabase(line.database, question.signature.address), settings_.shipped);
    if (question.method == "GET") return {200, files.read(location, INT64_MAX), false};
    Visitor caller = line.players.visitorOf(question.signature);
    const Turn turn(*line.database, caller.tool ? "" : caller.id);
    if (!turn) return {429, kNotYet};
    constexpr int kUpload = 10;   // writes: a picture takes time to look through
    if (!caller.tool && !caller.id.empty()) {
        if (!line.players.mayWrite(caller, kUpload + writesOf(question.body.size()))) return {429, kTooMuch};
        if (!line.players.welcome(caller)) caller.id.clear();
    }
    if (question.method == "PUT" && !caller.tool && picturesAreMany_) throw Refused("there is no room for pictures");
    if (question.method == "PUT") files.upload(caller, location, question.body);
    else if (question.method == "DELETE") files.remove(caller, location);
    else return {405, "", false};
    return {200, "", false};
}

// ---- boards ---------------------------------------------------------------------------------------------------------

void Service::makeBoards() {
    std::unique_ptr<Line> line;
    for (std::unique_lock guard(lock_); !closing_;) {
        guard.unlock();
        bool more = false;
        try {
            if (!line) line = openLine(kForEver_s);
            line->server.runJobs(now_ms());
            more = line->server.hasQueued();
        } catch (const Outrun&) {
            more = true;
        } catch (const std::exception& problem) {
            note("The boards have to wait", problem.what());
            line = nullptr;
        }
        guard.lock();
        const auto something = [&] { return closing_ || std::exchange(resultsCame_, false); };
        if (!more) wake_.wait_for(guard, line ? kBetweenLooks : 10 * kBetweenLooks, something);
    }
}

// ---- news -----------------------------------------------------------------------------------------------------------

using Changes = std::set<std::string>;
static Changes changesIn(TreeDriver& tree, int64_t after) {
    Changes changes;
    for (const Path& path : tree.changesAfter(after)) changes.insert(path.text());
    return changes;
}

/// There, above or below. Thousands may wait, and each look has hundreds of changes.
static bool touches(const Changes& changes, const Path& place) {
    for (Path above = place;; above = above.parent()) {
        if (changes.contains(above.text())) return true;
        if (above.isRoot()) break;
    }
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
            for (const Path& place : waiting.places)
                if (!AccessRules::mayRead(caller, place, tree)) throw Refused("players may not follow this");
        }
        // What others have changed meanwhile costs him nothing.
        if (!caller.tool)
            line.players.hasRead(
                caller, line.database->received() - received + kRowsOfPlace * std::ssize(waiting.places));
        const int64_t now = tree.lastChange();
        waiting.after = (*asked)["after"].whole(now);
        waits = (*asked)["wait"].whole() != 0;
        // A database that was restored counts from lower numbers, and everything may have changed.
        auto reply = newsOf(now, waiting.places, waiting.after > now ? Changes{""} : changesIn(tree, waiting.after));
        waiting.after = now;
        return reply;
    });
    if (first.status != 204 || !waits) {
        if (first.status == 204) first.status = 200;
        return first;
    }
    waiting.tell = std::move(tell);
    waiting.until_s = steady_s() + kPatience_s;
    std::lock_guard guard(lock_);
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
    database.ask("DELETE FROM pace WHERE minute < extract(epoch FROM now())::bigint / 60");
    const Rows pictures = database.ask("SELECT coalesce(sum(length(bytes)), 0)::bigint FROM file");
    picturesAreMany_ = pictures.number(0, 0) > settings_.mostPictures;
}

/// One look into the database serves all who wait.
void Service::spreadNews() {
    std::unique_ptr<Line> line;
    double nextTidy_s = 0;
    for (std::unique_lock guard(lock_); !closing_;) {
        if (waiting_.empty() && steady_s() < nextTidy_s) {
            newsWake_.wait_for(guard, std::chrono::seconds(1));
            continue;
        }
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
            if (!line && steady_s() < one.until_s) return false;
            WebReply reply = newsOf(std::max(now, one.after), one.places, changes);
            one.after = std::max(now, one.after);
            if (reply.status == 204 && steady_s() < one.until_s) return false;
            reply.status = 200;
            out.emplace_back(std::move(one.tell), std::move(reply));
            return true;
        });
        guard.unlock();
        for (auto& [tell, reply] : out) tell(std::move(reply));
        guard.lock();
        newsWake_.wait_for(guard, kBetweenLooks, [&] { return closing_; });
    }
    for (Waiting& one : std::exchange(waiting_, {})) one.tell({503, kUnwell});
}
