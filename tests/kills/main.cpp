// kills [--rounds 30] [--deeds league,item] [--seed 1] [--jobs 8]
//
// Kills the real game with SIGKILL at a random moment of a deed (a match's end, a purchase, a claim; see Deeds.cpp), so
// many rounds for each, and starts it again on what it has left. That must load without a fault and hold the player's
// possessions wholly as before the deed or wholly as after it, in the store and in the backend. He then does what is
// left to do, and must own what he would without the kill. Some games are killed once more while they start again.
// Prints for each deed how many kills fell before and after it counted. The result is 1 when a round went wrong.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "backend/server/backend.hpp"
#include "engine/base/files.hpp"
#include "engine/base/texts.hpp"
#include "engine/device/preferences.hpp"
#include "engine/scene/workers.hpp"
#include "tests/kills/Deeds.hpp"
#include "tests/kills/Signs.hpp"

namespace fs = std::filesystem;

namespace {
constexpr int kLongestDelay_us = 2000, kWritesOfAStart = 20;
constexpr size_t kLongestShown = 40;
constexpr float kShareKilledTwice = 0.25f;

struct Order {
    int rounds = 30;
    std::vector<Deed> deeds{Deeds().begin(), Deeds().end()};
    uint64_t seed = 1;
    unsigned jobs = std::thread::hardware_concurrency();
};

Order ReadOrder(std::span<char* const> words) {
    Order order;
    const auto read = [&](std::string_view option, std::string_view value) {
        if (option == "--rounds") return exposed::parse(value, order.rounds) && order.rounds > 0;
        if (option == "--seed") return exposed::parse(value, order.seed);
        if (option == "--jobs") return exposed::parse(value, order.jobs) && order.jobs > 0;
        const auto names = splitAt(value, ",");
        std::erase_if(order.deeds, [&](const Deed& deed) { return !std::ranges::count(names, deed.name); });
        return option == "--deeds" && order.deeds.size() == names.size();
    };
    for (size_t i = 0; i < words.size(); i += 2)
        check(i + 1 < words.size() && read(words[i], words[i + 1]), words[i],
              " is not understood: --rounds 30, --deeds league,item, --seed 1, --jobs 8");
    return order;
}

// ---- processes: every game needs one of its own ---------------------------------------------------------------------

enum Ending { Well, Wrong, FoundUndone, FoundDone, Killed, kEndings };

pid_t Begin(const std::function<Ending()>& work) {
    std::fflush(nullptr);
    if (const pid_t process = fork()) return process;
    Ending ending = Wrong;
    try {
        ending = work();
    } catch (const std::exception& problem) {
        std::puts(problem.what());
    }
    std::fflush(nullptr);
    _exit(ending);
}

Ending Await(pid_t process) {
    int status = 0;
    waitpid(process, &status, 0);
    if (WIFEXITED(status)) return WEXITSTATUS(status) < kEndings ? Ending(WEXITSTATUS(status)) : Wrong;
    if (WTERMSIG(status) == SIGKILL) return Killed;
    std::printf("The game crashed with signal %d.\n", WTERMSIG(status));
    return Wrong;
}

/// So many at once. Gives how each has ended.
std::vector<Ending> RunAll(size_t count, unsigned jobs, const std::function<Ending(size_t)>& work) {
    std::vector<pid_t> processes;
    std::vector<Ending> endings;
    while (endings.size() < count) {
        while (processes.size() < std::min(count, endings.size() + jobs))
            processes.push_back(Begin([&] { return work(processes.size()); }));
        endings.push_back(Await(processes[endings.size()]));
    }
    return endings;
}

// ---- one game -------------------------------------------------------------------------------------------------------

std::string Differences(const Value& found, const Value& wanted) {
    Value::Map names = found.map();
    names.merge(Value::Map(wanted.map()));
    const auto shown = [](const Value& value) { return value.json().substr(0, kLongestShown); };
    std::string lines;
    for (const auto& [name, any] : names)
        if (found[name] != wanted[name])
            lines += text("\n    ", name, " is ", shown(found[name]), ", not ", shown(wanted[name]));
    return lines;
}

/// Keeps the game's log, and shows it when there was a fault or a saved game did not load.
class Complaints {
public:
    Complaints() {
        logTo([this](std::string_view line) {
            const std::lock_guard one(lock_);
            all_ += text("\n    ", line);
        });
    }
    ~Complaints() { logTo({}); }
    void ExpectNone() {
        const std::lock_guard one(lock_);
        const bool loaded =
            !Preferences::wereDamaged() && !backend.wasDamaged() && all_.find("The saved game") == all_.npos;
        check(loaded && faultsLogged() == 0, "The game complains:", all_);
    }

private:
    std::mutex lock_;
    std::string all_;
};

/// The deed without a kill: the possessions "before" and "after" it, and how many signs of each kind it gives.
Value Rehearse(const Deed& deed, const std::string& folder) {
    Complaints complaints;
    Owner owner(folder);
    Value::Map seen{{"before", owner.Possessions()}};
    deed.approach(owner);
    static std::array<std::atomic<int>, kSigns> signs;
    for (int sign = 0; sign < kSigns; ++sign) OnEach(Sign(sign), folder, [sign] { ++signs[size_t(sign)]; });
    owner.Do(deed);
    for (int sign = 0; sign < kSigns; ++sign) seen[text(sign)] = signs[size_t(sign)].load();
    seen["after"] = owner.Possessions();
    check(seen["after"] != seen["before"], deed.name, " changes nothing");
    std::puts(text("After ", deed.name, ":", Differences(seen["after"], seen["before"])).c_str());
    complaints.ExpectNone();
    return seen;
}

// ---- one round ------------------------------------------------------------------------------------------------------

class Round {
public:
    Round(const Deed& deed, Value rehearsal, std::string folder, uint64_t seed)
        : deed_(deed), rehearsal_(std::move(rehearsal)), folder_(std::move(folder)), dice_(seed) {}

    /// FoundUndone, FoundDone or Wrong. A late kill comes after the decisive tap: then the deed must have counted.
    Ending Play(bool late) {
        const Moment moment = late ? Moment{Frame, 0, {}} : AnyMomentOfDeed();
        const bool writesLag = dice_.odds(0.5f);
        if (Await(Begin([&]() -> Ending { DoAndDie(moment, writesLag, late); })) != Killed) return Wrong;
        if (dice_.odds(kShareKilledTwice)) {
            const Moment again{dice_.odds(0.5f) ? WriteOfSave : WriteOfBackend, dice_.whole(1, kWritesOfAStart), {}};
            if (Await(Begin([&]() -> Ending { StartAndDie(again); })) != Killed) return Wrong;
        }
        return Await(Begin([this] { return StartAndFinish(); }));
    }

private:
    int SignsOfDeed(Sign sign) const { return int(rehearsal_[text(int(sign))].whole()); }
    std::string MarkOfLateKill() const { return folder_ + "/was-over"; }

    Moment AnyMomentOfDeed() {
        std::vector<Sign> signs{Frame, WriteOfSave, WriteOfSave, WriteOfBackend};
        std::erase_if(signs, [this](Sign sign) { return SignsOfDeed(sign) == 0; });
        const Sign sign = dice_.pick(signs);
        // The sooner, the likelier: the first write is the one that decides.
        const int count = dice_.whole(1, sign == Frame ? SignsOfDeed(sign) : dice_.whole(1, SignsOfDeed(sign)));
        return {sign, count, std::chrono::microseconds(dice_.odds(0.5f) ? dice_.whole(1, kLongestDelay_us) : 0)};
    }

    [[noreturn]] void DoAndDie(Moment moment, bool writesLag, bool late) const {
        Complaints complaints;
        Owner owner(folder_);
        deed_.approach(owner);
        if (writesLag) world.headless = false;   // as before a window: frames do not wait for saves and the backend
        DieAt(moment, folder_);
        Deed done = deed_;
        if (late) done.taps.resize(deed_.decisiveTaps);
        owner.Do(done);
        finishWorkers();
        complaints.ExpectNone();
        check(writeFile(MarkOfLateKill(), ""), "the disk is full");
        Die();
    }

    [[noreturn]] void StartAndDie(Moment moment) const {
        Complaints complaints;
        DieAt(moment, folder_);
        Owner owner(folder_);
        complaints.ExpectNone();
        Die();
    }

    Ending StartAndFinish() const {
        Complaints complaints;
        Owner owner(folder_);
        const Value found = owner.Possessions(), &before = rehearsal_["before"], &after = rehearsal_["after"];
        complaints.ExpectNone();
        check(found == before || found == after, "It is half done. Unlike before:", Differences(found, before),
              "\n  Unlike after:", Differences(found, after));
        check(
            found == after || !fs::exists(MarkOfLateKill()), "It had counted, and is lost:", Differences(found, after));

        if (found == before || deed_.kind == Deed::Once) {
            deed_.approach(owner);
            if (found == before) owner.Do(deed_);
            else owner.TryAgain(deed_);
        }
        const Value atLast = owner.Possessions();
        check(atLast == after, "In the end it has not counted once:", Differences(atLast, after));
        complaints.ExpectNone();
        return found == before ? FoundUndone : FoundDone;
    }

    const Deed& deed_;
    const Value rehearsal_;
    const std::string folder_;
    Chance dice_;
};

// ---- all of them ----------------------------------------------------------------------------------------------------

class Trial {
public:
    explicit Trial(Order order) : order_(std::move(order)) { check(mkdtemp(top_.data()), "no folder for the games"); }
    ~Trial() { fs::remove_all(top_); }

    bool Run() const {
        check(Await(Begin([this] { return Prepare(); })) == Well, "The saved game could not be prepared.");
        const size_t deeds = order_.deeds.size();
        const auto rehearsed = RunAll(deeds, order_.jobs, [this](size_t deed) { return KeepRehearsal(deed); });
        check(std::ranges::count(rehearsed, Well) == ssize_t(deeds), "A deed fails even without a kill.");
        const auto endings =
            RunAll(deeds * size_t(order_.rounds), order_.jobs, [this](size_t round) { return PlayRound(round); });
        for (size_t deed = 0; deed < deeds; ++deed)
            Tell(order_.deeds[deed].name,
                 std::span(endings).subspan(deed * size_t(order_.rounds), size_t(order_.rounds)));
        return Tell("all", endings);
    }

private:
    std::string Prepared() const { return top_ + "/prepared"; }
    std::string RehearsalFile(size_t deed) const { return text(top_, "/rehearsal-", deed, ".json"); }
    std::string CopyOfPrepared(std::string_view name) const {
        const std::string folder = text(top_, "/", name);
        fs::copy(Prepared(), folder, fs::copy_options::recursive);
        return folder;
    }

    Ending Prepare() const {
        Complaints complaints;
        Owner(Prepared()).Prepare();
        complaints.ExpectNone();
        return Well;
    }

    Ending KeepRehearsal(size_t deed) const {
        const Value seen = Rehearse(order_.deeds[deed], CopyOfPrepared(order_.deeds[deed].name));
        return writeFile(RehearsalFile(deed), seen.json()) ? Well : Wrong;
    }

    /// Of several rounds of a deed, the last is killed late.
    Ending PlayRound(size_t round) const {
        const size_t rounds = size_t(order_.rounds), deed = round / rounds;
        const std::string folder = CopyOfPrepared(text(round));
        const Value rehearsal = Value::fromJson(readFile(RehearsalFile(deed)).value()).value();
        const bool late = rounds > 1 && round % rounds == rounds - 1;
        const Ending ending = Round(order_.deeds[deed], rehearsal, folder, order_.seed << 32 | round).Play(late);
        if (ending == Wrong)
            std::puts(text("That was round ", round % rounds + 1, " of ", order_.deeds[deed].name, ".\n").c_str());
        fs::remove_all(folder);
        return ending;
    }

    /// True when none went wrong.
    static bool Tell(std::string_view name, std::span<const Ending> endings) {
        const auto before = std::ranges::count(endings, FoundUndone), after = std::ranges::count(endings, FoundDone);
        const auto wrong = std::ssize(endings) - before - after;
        std::printf("%-10s %4zd killed before it counted, %4zd after, %4zd wrong\n", std::string(name).c_str(), before,
                    after, wrong);
        return wrong == 0;
    }

    const Order order_;
    std::string top_ = fs::temp_directory_path() / "quarrix-kills-XXXXXX";
};
}   // namespace

int main(int count, char** words) try {
    const Trial trial(ReadOrder({words + 1, words + count}));
    return trial.Run() ? 0 : 1;
} catch (const std::exception& problem) {
    std::fflush(stdout);
    std::fprintf(stderr, "%s\n", problem.what());
    return 2;
}
