#include "tools/authoring/publish/results.hpp"

#include <cstdio>

#include "backend/client/FirebaseManagement.hpp"
#include "backend/server/jobs.hpp"
#include "core/Utiliti.hpp"
#include "engine/base/texts.hpp"
#include "tools/authoring/publish/run.hpp"

namespace {
struct Result {
    Path place;
    int64_t came_ms;
    std::string id, name, told;

    Result(const Path& table, const Child& sent) : place(table / sent.key), came_ms(sent.at) {
        const Value& is = sent.value;
        const bool isTop = is["h"].exists();   // of a challenge, with short names
        const auto field = [&](const char* name, const char* brief) { return is[isTop ? brief : name].text(); };
        id = field("hash_id", "h"), name = field("nama", "n");
        told = text("competition ", field("game_id", "g"), ", team ", field("tim_kita", "t_k"), " against ",
                    field("tim_lawan", "t_l"), " ", field("score_kita", "s_k"), ":", field("score_lawan", "s_l"));
    }
    bool is(const std::string& which) const {
        // Boards show some names with a great letter.
        return place.key() == which || id == which || Utiliti::ToLowerCase(name) == Utiliti::ToLowerCase(which);
    }
};

std::optional<std::vector<Result>> Of(const std::string& which) {
    const auto& client = *FirebaseManagement::instance;
    if (!runUntil([&] { return client.firebaseReady; })) return {};
    std::vector<Result> found;
    for (const std::string& name : {client.TABLE_SOCCER_RUNTIME, client.TABLE_SOCCER_CHALLENGE_TOP_RAW}) {
        const Path table(name);
        const bool isWhole = ForEachIn(table, [&](const Child& sent) {
            if (Result result(table, sent); result.is(which)) found.push_back(std::move(result));
        });
        if (!isWhole) return {};
    }
    return found;
}
}   // namespace

bool Results::List(const std::string& who) {
    const auto all = Of(who);
    if (!all) return false;
    if (all->empty()) std::puts("There are no results of that player.");
    for (const Result& result : *all)
        std::puts(utf8::printable(text(result.place.key(), "  ", Utiliti::GetWaktuFromMilis(result.came_ms), "  ",
                                       result.name, " (", result.id, "): ", result.told))
                      .c_str());
    return true;
}

bool Results::Delete(const std::string& which) {
    const auto all = Of(which);
    if (!all) return false;
    if (all->empty()) return std::puts("There are no such results."), false;
    Value::Map records;
    for (const Result& result : *all)
        records[text(records.size())] = Value::Map{{"at", result.place.text()}, {"came", result.came_ms}};
    const Path trigger(FirebaseManagement::instance->TABLE_SOCCER_TRIGGER, Jobs::kTakeAway);
    const Value order = Value::Map{{"status", "START"}, {"records", std::move(records)}};
    if (!AnswerTo(backend.update({{trigger, order}})).ok()) return false;
    std::printf("%zu deleted, and gone from the boards in a moment\n", all->size());
    return true;
}
