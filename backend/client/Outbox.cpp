#include "backend/client/Outbox.hpp"

#include "backend/server/backend.hpp"
#include "community/leaderboards/Board.hpp"
#include "core/GlobalClass.hpp"
#include "core/SaveUnderWay.hpp"

constexpr const char* kOutboxKey = "UNSENT_RECORDS_";
constexpr float kFirstPause_s = 5, kLongestPause_s = 600;   // before what was refused is sent again

/// The records by their places.
static Value::Map ReadOutbox() { return Value::fromJson(store().getData(kOutboxKey, "")).value_or(Value()).map(); }

static void WriteOutbox(Value::Map records) {
    if (records.empty()) store().deleteData(kOutboxKey);
    else store().saveData(kOutboxKey, Value(std::move(records)).json());
}

void Outbox::Send(const Path& place, Value record) {
    Value::Map records = ReadOutbox();
    records[place.text()] = std::move(record);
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
