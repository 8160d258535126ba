/*
 * Carries out players' calls on the tree, each in a transaction and under AccessRules. An update
 * stores its values and queues the paths that jobs want; runJobs later works through that queue in
 * batches, and catchUp does so early when somebody asks for a board. Seeding and taking back a
 * nickname write to the tree without those rules. What is written counts only once commit() is
 * reached, so a refusal thrown on the way leaves none of it.
 */
#include "backend/server/server.hpp"

#include <map>
#include <set>

#include "backend/server/jobs.hpp"

constexpr int kWrongTries = 5;
constexpr int64_t kHour_ms = 3600 * 1000;

/// Who asks for a board right after sending a result finds it there.
void Server::catchUp(const Path& wanted, int64_t now_ms) {
    // This runs before the caller opens its own transaction, because runJobs opens one for
    // writing. `queued_` spares the work when nothing has been queued since the queue was last
    // found empty.
    if (waitsForBoards_ && queued_ && Jobs::fill(wanted)) runJobs(now_ms);
}

Value Server::read(const Caller& caller, const Path& path, int64_t now_ms) {
    catchUp(path, now_ms);
    Transaction reading(*tree_, TreeDriver::Access::Read, now_ms);
    // Asked within the transaction, since the rules themselves read the tree, for example to see
    // who is a moderator.
    if (!AccessRules::mayRead(caller, path, *tree_)) throw Refused(text("players may not read ", path.text()));
    return tree_->get(path);
}

std::vector<Child> Server::list(const Caller& caller, const Path& path, const Query& query, int64_t now_ms) {
    catchUp(path, now_ms);
    Transaction reading(*tree_, TreeDriver::Access::Read, now_ms);
    if (!AccessRules::mayRead(caller, path, *tree_)) throw Refused(text("players may not read ", path.text()));
    return tree_->children(path, query);
}

/// A value below a place that the same update replaces would depend on the order of the two.
static void refuseOverlaps(const std::map<Path, Value>& changes) {
    for (const auto& [path, value] : changes)
        for (Path above = path.parent(); !above.isRoot(); above = above.parent())
            if (changes.contains(above))
                throw Refused(text("one update names both ", path.text(), " and ", above.text()));
}

void Server::update(const Caller& caller, const std::map<Path, Value>& changes, int64_t now_ms) {
    refuseOverlaps(changes);
    Transaction writing(*tree_, TreeDriver::Access::Write, now_ms);
    // Has to be made before the first put: it keeps the records as they were, which lookAgain
    // compares with the outcome.
    const AccessRules::Update rules(caller, changes, *tree_);
    for (const auto& [path, value] : changes) {
        tree_->put(path, value);
        // A removal queues nothing, as there would be no record for a job to work on.
        if (!value.exists() || !Jobs::wants(path)) continue;
        tree_->enqueue(path);
        // If lookAgain refuses the update, this stays true without a queued record; the next
        // runJobs finds the queue empty and resets it.
        queued_ = true;
    }
    rules.lookAgain(*tree_);
    writing.commit();
}

// Gives the account for a nickname when the typed id ends like the owner's. A wrong id gives an
// empty value, too many of them throw.
Value Server::takeBack(const Path& nickname, std::string_view typedId, int64_t now_ms) {
    constexpr size_t kNeeded = 5;
    Transaction writing(*tree_, TreeDriver::Access::Write, now_ms);
    const Path tries = Path("takeback") / Path::name(nickname.text());
    const Value before = tree_->get(tries);
    // `since` is the time of the first wrong try and does not move with later ones. After five
    // wrong tries from 10:00 on, even the right id is refused until 11:00.
    const bool sameHour = now_ms - before["since"].whole() < kHour_ms;
    if (sameHour && before["wrong"].whole() >= kWrongTries) throw Refused("too many wrong tries for this nickname");

    const std::string id = tree_->get(nickname / "hash_id").text();
    // Only the last five characters are compared, so a longer typed text may differ before them.
    // The size tests also keep the subtraction from going below zero, and a nickname without an
    // owner counts as a wrong try.
    const bool known =
        id.size() >= kNeeded && typedId.size() >= kNeeded && id.ends_with(typedId.substr(typedId.size() - kNeeded));
    if (known) tree_->put(tries, {});
    else
        tree_->put(tries, Value::Map{{"wrong", sameHour ? before["wrong"].whole() + 1 : 1},
                                     {"since", sameHour ? before["since"].whole() : now_ms}});
    // Committed for a wrong id as well, or the try would not be counted.
    writing.commit();
    if (!known) return {};
    // The prefix is what withoutPrefix takes away: "test_username" has 13 characters, "username"
    // 8, so the first 5 remain, "test_".
    const std::string_view table = nickname.first(),
                           prefix = table.substr(0, table.size() - withoutPrefix(table).size());
    Value account = Path::isName(id) ? tree_->get(Path(text(prefix, "akun"), id)) : Value();
    // Set even when no account is stored, so that the caller learns the id in any case.
    account.makeMap()["hash_id"] = id;
    return account;
}

namespace {
/// Reads each node once and writes it once, however many of its plain values change: they are stored as one text.
class NodesInHand {
public:
    explicit NodesInHand(TreeDriver& tree) : tree_(tree) {}

    Value get(const Path& path) { return nodeAbove(path)[path.key()]; }
    // Changes the node in hand only. A later get sees the new value, the tree not before
    // writeBack.
    void put(const Path& path, const Value& value) {
        nodeAbove(path).makeMap().insert_or_assign(std::string(path.key()), value);
        changed_.insert(path.parent());
    }
    // Each changed node is replaced whole by the copy in hand, so nothing else may write to it
    // between its first reading and this.
    void writeBack() {
        for (const Path& path : changed_) tree_.put(path, nodes_.at(path));
    }

private:
    Value& nodeAbove(const Path& path) {
        // A node that does not exist is remembered too, and is not looked up a second time.
        const auto [node, isNew] = nodes_.try_emplace(path.parent());
        if (isNew) node->second = tree_.get(path.parent());
        return node->second;
    }
    TreeDriver& tree_;
    std::map<Path, Value> nodes_;
    std::set<Path> changed_;
};
}   // namespace

void Server::seed(const std::vector<Seed>& seeds, int64_t now_ms) {
    Transaction writing(*tree_, TreeDriver::Access::Write, now_ms);
    for (const Seed& seed : seeds) {
        if (seed.when == Seed::Untouched) continue;
        const Value stored = tree_->get(seed.path);
        // With `v` 3 stored, a shipped 4 replaces the whole node and a shipped 3 leaves it alone.
        if (!stored.exists() || (seed.when == Seed::Newer && seed.value["v"].whole() > stored["v"].whole()))
            tree_->put(seed.path, seed.value);
    }
    // Works inside the transaction opened above, so both kinds of seeds are committed together.
    renewUntouched(seeds);
    writing.commit();
}

/// The node "seeded" remembers what was shipped last.
void Server::renewUntouched(const std::vector<Seed>& seeds) {
    NodesInHand nodes(*tree_);
    for (const Seed& seed : seeds) {
        if (seed.when != Seed::Untouched) continue;
        // The whole path becomes one name, its "/" written as "%2F", so every seed has a single
        // value under "seeded".
        const Path sown = Path("seeded") / Path::name(seed.path.text());
        const Value stored = nodes.get(seed.path), before = nodes.get(sown);
        if (before != seed.value) nodes.put(sown, seed.value);
        // If A was shipped before and B is now, a stored A becomes B, while a C that somebody put
        // there stays. `before` was copied earlier, as the line above may already have replaced
        // the remembered value.
        if (!stored.exists() || (stored == before && stored != seed.value)) nodes.put(seed.path, seed.value);
    }
    nodes.writeBack();
}

void Server::runJobs(int64_t now_ms) {
    try {
        // Declared inside the try, so it has ended before a handler runs and runJobsOneByOne can
        // open its own.
        Transaction writing(*tree_, TreeDriver::Access::Derive, now_ms);
        auto records = tree_->takeQueued(Jobs::kBatch);
        // Stays true after a batch with records, even if that was the last one; only a run that
        // takes nothing clears it.
        queued_ = !records.empty();
        if (!queued_) return;
        Jobs::run(*tree_, std::move(records), now_ms);
        writing.commit();
    } catch (const Refused&) {
        runJobsOneByOne(now_ms);
    } catch (const Fault&) {
        runJobsOneByOne(now_ms);
    }
}

/// Something of a batch cannot be stored, and never will be: it falls out alone.
void Server::runJobsOneByOne(int64_t now_ms) {
    // As many rounds as a batch has records, each with its own commit, so a failing record does
    // not undo the work of the others.
    for (int i = 0; i < Jobs::kBatch; ++i) {
        // Lives outside the try, because leaveOut needs to know which record failed.
        std::vector<Queued> one;
        const auto leaveOut = [&](const char* why) {
            Transaction writing(*tree_, TreeDriver::Access::Derive, now_ms);
            // The failed transaction was not committed, so the record is still queued. Taking it
            // again and committing without running the jobs removes it.
            const auto first = tree_->takeQueued(1);
            if (first.empty() || one.empty() || first[0].path != one[0].path) return;   // others were quicker
            writing.commit();
            logLine(one[0].path.text(), " is left out by the jobs: ", why);
        };
        try {
            Transaction writing(*tree_, TreeDriver::Access::Derive, now_ms);
            one = tree_->takeQueued(1);
            if (one.empty()) return;
            // Passed as a copy, unlike in runJobs: leaveOut still compares and logs its path.
            Jobs::run(*tree_, one, now_ms);
            writing.commit();
        } catch (const Refused& problem) {
            leaveOut(problem.what());
        } catch (const Fault& problem) {
            leaveOut(problem.what());
        }
    }
}
