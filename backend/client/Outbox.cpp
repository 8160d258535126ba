#include "backend/client/Outbox.hpp"

#include "backend/server/backend.hpp"
#include "community/leaderboards/Board.hpp"
#include "core/GlobalClass.hpp"
#include "core/SaveUnderWay.hpp"

constexpr const char* kOutboxKey = "UNSENT_RECORDS_";

/// The records by their places.
static Value::Map ReadOutbox() { return Value::fromJson(store().getData(kOutboxKey, "")).value_or(Value()).map(); }

static void WriteOutbox(Value::Map records) {
    if (records.empty()) store().deleteData(kOutboxKey);
    else store().saveData(kOutboxKey, Value(std::move(records)).json());
}

void Outbox::Send(const Path& place, Value record) {
    if (!instance.get()) return;
    Value::Map records = ReadOutbox();
    records[place.text()] = std::move(record);
    WriteOutbox(std::move(records));
    store().SetAllowedToUpdate();
    instance->SeeToDelivery();
}

void Outbox::SeeToDelivery() {
    if (!delivering.running()) delivering.restart(Deliver());
}

/// A result that had arrived before the game died is refused now, because its place is taken: it counts once.
Routine Outbox::Deliver() {
    for (Value::Map records = ReadOutbox(); !records.empty();) {
        co_await Until([] { return !IsSaveUnderWay(); });   // first asked in the next frame, after the store's update
        std::optional<Request<void>> last;                  // answers come in the order of the calls
        for (const auto& [place, record] : records)
            if (const auto path = Path::fromText(place)) last = backend.update({{*path, record}});
        Board::ResultSent();
        if (last) co_await *last;

        const Value::Map answered = std::exchange(records, ReadOutbox());
        for (const auto& [place, record] : answered) records.erase(place);
        WriteOutbox(records);
    }
}
