#include "backend/service/calls.hpp"

#include <algorithm>
#include <set>

#include "backend/server/board_jobs.hpp"
#include "backend/server/names.hpp"
#include "backend/service/players.hpp"
#include "engine/base/log.hpp"

constexpr int kMostChanges = 500;                                  // of one call
constexpr size_t kLongestPlace = 400;                              // bytes; rows and their indexes repeat it
constexpr size_t kLongestRecord = 8 << 10;                         // bytes, of what players see of each other
constexpr int64_t kLargestSave = 1 << 20, kUsualSave = 64 << 10;   // bytes, of what is for one player alone

bool isNickname(const Path& place) { return withoutPrefix(place.first()) == "username"; }

Path placeIn(const Value& call) {
    const auto path = Path::fromText(call["at"].text());
    if (!path || path->isRoot() || path->text().size() > kLongestPlace) throw Refused("this is no place");
    if (!isNickname(*path) || path->depth() == 1) return *path;
    const std::string below = path->text().substr(path->first().size() + 1);
    const auto end = std::min(below.find('/'), below.size());
    return *Path::fromText(text(path->first(), '/', asSeen(below.substr(0, end)), below.substr(end)));
}

/// The player's account, cloud save and days of play, of which the game writes each field by itself.
static bool isHisOwn(std::string_view place) {
    const std::string_view table = withoutPrefix(place.substr(0, place.find('/')));
    return table == "akun" || table == "email" || table == "soccer_challenge_lock";
}

// ---- reading --------------------------------------------------------------------------------------------------------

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

// ---- writing --------------------------------------------------------------------------------------------------------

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

std::map<Path, Value> changesOf(const Value& call, const Visitor& caller) {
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

namespace {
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
void dateMessage(Value& record, const Path& place, int64_t now_ms) {
    if (isMessage(place) && record.exists()) record.makeMap()["last_update"] = now_ms;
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

/// What a player sends, as others will see it.
void checkAndSign(std::map<Path, Value>& changes, const Caller& caller, TreeDriver& tree, Postgres& database,
                  int64_t now_ms) {
    Transaction reading(tree, TreeDriver::Access::Read, now_ms);
    std::erase_if(changes, [&](const auto& change) {
        return !change.second.exists() && isHisNickname(change.first, caller, tree);
    });
    for (auto& [place, record] : changes) {
        checkWhole(place);
        checkFields(place, record);
        checkTeams(record, place, database);
        signRecord(record, caller, place, tree);
        dateMessage(record, place, now_ms);
    }
}
}   // namespace

void makeReady(std::map<Path, Value>& changes, const Visitor& caller, TreeDriver& tree, Postgres& database,
               Players& players, int64_t now_ms) {
    checkAndSign(changes, caller, tree, database, now_ms);
    limitSave(changes, caller, database, players);
    freeOlderNickname(changes, caller, database);
}
