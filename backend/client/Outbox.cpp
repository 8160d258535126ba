#include "backend/client/Outbox.hpp"

#include "backend/client/FirebaseManagement.hpp"
#include "backend/server/backend.hpp"
#include "community/leaderboards/Board.hpp"
#include "core/GlobalClass.hpp"
#include "core/SaveUnderWay.hpp"
#include "engine/base/texts.hpp"

constexpr const char* kOutboxKey = "UNSENT_RECORDS_";
constexpr const char* kOutboxOwnerKey = "UNSENT_RECORDS_OF_";   // the ID under which they were made
constexpr float kFirstPause_s = 5, kLongestPause_s = 600;       // before what was refused is sent again

/// The records by their places.
static Value::Map ReadOutbox() { return Value::fromJson(store().getData(kOutboxKey, "")).value_or(Value()).map(); }

static void WriteOutbox(Value::Map records) {
    if (records.empty()) return store().deleteData(kOutboxKey), store().deleteData(kOutboxOwnerKey);
    store().saveData(kOutboxKey, Value(std::move(records)).json());
}

/// The player may have another ID by now: he has taken an old account back, or somebody else has his. His results and
/// bonuses go along. Changes of the old account do not: the new one has a profile of its own.
static void FollowNewId() {
    const std::string before = store().getData(kOutboxOwnerKey, "");
    if (before.empty() || before == store().getHashAplikasi()) return;
    const std::string id = store().getHashAplikasi();
    Value::Map moved;
    for (auto& [place, record] : ReadOutbox()) {
        const auto path = Path::fromText(place);
        if (!path || path->first() == FirebaseManagement::instance->TABLE_AKUN) continue;
        Path now(path->first());
        for (const std::string& name : splitAt(place.substr(path->first().size() + 1), "/"))
            now = now / (name == before ? id : name);
        Value is = record.text() == before ? Value(id) : record;
        for (const char* field : {"hash_id", "h"})
            if (is[field].text() == before) is.makeMap()[field] = id;
        moved[now.text()] = std::move(is);
    }
    store().saveData(kOutboxOwnerKey, id);
    WriteOutbox(std::move(moved));
}

void Outbox::Send(const Path& place, Value record) {
    FollowNewId();
    Value::Map records = ReadOutbox();
    records[place.text()] = std::move(record);
    store().saveData(kOutboxOwnerKey, store().getHashAplikasi());
    WriteOutbox(std::move(records));
    store().SetAllowedToUpdate();
    if (Outbox* open = instance.get()) open->SeeToDelivery();
}

void Outbox::SeeToDelivery() {
    if (!delivering.running() || pausing) delivering.restart(Deliver());
}

static void DropFromOutbox(const Value::Map& arrived) {
    Value::Map records = ReadOutbox();
    for (const auto& [place, record] : arrived)
        if (records[place] == record) records.erase(place);
    WriteOutbox(std::move(records));
}

Routine Outbox::Deliver() {
    pausing = false;
    for (float pause_s = kFirstPause_s;;) {
        FollowNewId();
        const Value::Map records = ReadOutbox();
        if (records.empty()) co_return;
        co_await Until([] { return !IsSaveUnderWay(); });   // first asked in the next frame, after the store's update
        std::vector<std::pair<Value::Map::value_type, Request<void>>> calls;
        Value::Map arrived;
        for (const auto& entry : records)
            if (const auto path = Path::fromText(entry.first))
                calls.emplace_back(entry, backend.update({{*path, entry.second}}));
            else arrived.insert(entry);   // damaged: nobody could take it
        Board::ResultSent();
        if (!calls.empty()) co_await calls.back().second;   // answers come in the order of the calls
        for (const auto& [entry, call] : calls)
            if (const Outcome outcome = call.result().outcome; outcome == Outcome::Ok || outcome == Outcome::Repeated)
                arrived.insert(entry);
        DropFromOutbox(arrived);
        if (arrived.size() == records.size()) {
            pause_s = kFirstPause_s;
            continue;
        }
        pausing = true;
        co_await RealSeconds(pause_s);
        pausing = false;
        pause_s = std::min(2 * pause_s, kLongestPause_s);
    }
}
