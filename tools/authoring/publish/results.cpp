/*
 * Shows an operator what a player has sent for the boards, and has it taken away. Listing reads
 * three raw tables and brings their two record layouts into one form. Deleting does not touch
 * those tables itself: it leaves an order for the boards' job and polls until that reports the
 * end.
 */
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

    // The presence of "h" chooses the layout for all fields: with it the game is read from "g",
    // without it from "game_id".
    Result(const Path& table, const Child& sent) : place(table / sent.key), came_ms(sent.at) {
        const Value& is = sent.value;
        const bool isTop = is["h"].exists();   // of a challenge, with short names
        const auto field = [&](const char* name, const char* brief) { return is[isTop ? brief : name].text(); };
        id = field("hash_id", "h"), name = field("nama", "n");
        told = text("competition ", field("game_id", "g"), ", team ", field("tim_kita", "t_k"), " against ",
                    field("tim_lawan", "t_l"), " ", field("score_kita", "s_k"), ":", field("score_lawan", "s_l"));
    }
    // An id must match exactly, a name regardless of case, so a search by name can bring up
    // several players.
    bool isOf(const std::string& who) const {
        // Boards show some names with a great letter.
        return id == who || Utiliti::ToLowerCase(name) == Utiliti::ToLowerCase(who);
    }
};

// No value if any of the tables could not be read to its end, so a gap is not shown as a player
// without results.
std::optional<std::vector<Result>> Of(const std::string& who) {
    const auto& client = *FirebaseManagement::instance;
    if (!runUntil([&] { return client.firebaseReady; })) return {};
    std::vector<Result> found;
    for (const std::string& name :
         {client.TABLE_SOCCER_RUNTIME, client.TABLE_SOCCER_CLASICO_RAW, client.TABLE_SOCCER_CHALLENGE_TOP_RAW}) {
        const Path table(name);
        const bool isWhole = ForEachIn(table, [&](const Child& sent) {
            if (Result result(table, sent); result.isOf(who)) found.push_back(std::move(result));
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
        std::puts(utf8::printable(text(result.place.text(), "  ", Utiliti::GetWaktuFromMilis(result.came_ms), "  ",
                                       result.name, " (", result.id, "): ", result.told))
                      .c_str());
    return true;
}

// The order replaces the whole node, so a "DONE" left there by an earlier order cannot be mistaken
// for this one's.
bool Results::Delete(const std::string& which) {
    if (!runUntil([] { return FirebaseManagement::instance->firebaseReady; })) return false;
    const Path trigger(FirebaseManagement::instance->TABLE_SOCCER_TRIGGER, Jobs::kTakeAway);
    // A slash tells a place from an id: "abc" orders all of a player's results, "table/key" a
    // single one.
    const char* what = which.find('/') == which.npos ? "player" : "record";
    if (!AnswerTo(backend.update({{trigger, Value::Map{{"status", "START"}, {what, which}}}})).ok()) return false;
    // No time limit: the loop ends when the job reports "DONE" or a read fails, so it waits for as
    // long as no job takes the order.
    for (;;) {   // the boards' job does it
        const auto order = AnswerTo(backend.read(trigger));
        if (!order.ok()) return false;
        if ((*order)["status"].text() == "DONE") {
            const int count = int((*order)["taken"].whole());
            if (count) std::printf("%d deleted, from the boards, too\n", count);
            else std::puts("There are no such results; --results tells a player's ID.");
            return count > 0;
        }
        // Frames must go on during the pause, about half a second between two reads.
        runUntil([since = Clock::real] { return Clock::real > since + 0.5; });
    }
}
