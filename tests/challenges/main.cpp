// challenges [--kinds volley,keeper] [--levels 1,8,15] [--attempts 30] [--watched 6] [--seed 1] [--jobs 8] [--log]
// challenges --quick        a rough look, also with the options above: enough to put new levels in their order
// challenges --pictures DIR takes pictures of an attempt at levels 1, 8 and 15, also with the options above
// challenges --waiting      the time between two tries
// challenges --views        what the camera shows of them
// challenges --rhythm       whether one can score without looking, also with the options above
// challenges --table        whether table soccer rewards looking
// challenges --penalties    whether one way to take them always scores
//
// Proves the levels of the skill challenges in the real game, by real presses and without a window. For each level
// somebody first watches it without touching anything, then practises, then makes so many attempts with a person's
// scatter. Prints a line a level, and for each kind the share of attempts won in each third of the levels.
// The result is 1 when a level was never won, was won by doing nothing, is too much easier than the one before it, when
// the last third is no harder than the first, or golden moments are won too seldom or too often.
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <cstdio>
#include <optional>
#include <thread>

#include "engine/base/texts.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "tests/challenges/Feel.hpp"
#include "tests/challenges/PenaltyTakers.hpp"
#include "tests/challenges/Players.hpp"
#include "tests/challenges/TablePlayers.hpp"

namespace {
struct Order {
    std::vector<std::string> kinds;   // none: all
    std::vector<int> levels;          // from 1; none: all
    int attempts = 30, watched = 6;
    uint64_t seed = 1;
    unsigned jobs = std::thread::hardware_concurrency();
    bool log = false, rhythm = false, quick = false;
    std::string pictures;   // their folder
};

Order ReadOrder(std::span<char* const> words) {
    Order order;
    for (size_t i = 0; i < words.size(); ++i) {
        const std::string_view word = words[i];
        if (word == "--log") {
            order.log = true;
            continue;
        }
        if (word == "--rhythm") {
            order.rhythm = true;
            continue;
        }
        if (word == "--quick") {
            order.quick = true;
            order.attempts = 60, order.watched = 1;
            continue;
        }
        check(++i < words.size(), word, " needs a value");
        bool known = true;
        if (word == "--kinds") order.kinds = splitAt(words[i], ",");
        else if (word == "--levels")
            for (const auto& level : splitAt(words[i], ","))
                known &= exposed::parse(level, order.levels.emplace_back());
        else if (word == "--attempts") known = exposed::parse(words[i], order.attempts) && order.attempts > 0;
        else if (word == "--watched") known = exposed::parse(words[i], order.watched) && order.watched > 0;
        else if (word == "--pictures") order.pictures = words[i];
        else if (word == "--seed") known = exposed::parse(words[i], order.seed);
        else known = word == "--jobs" && exposed::parse(words[i], order.jobs) && order.jobs > 0;
        check(known, "there is no option ", word, " ", words[i]);
    }
    if (order.levels.empty() && order.rhythm) order.levels = {8, 9, 10, 11, 12, 13, 14, 15};
    if (order.levels.empty() && !order.pictures.empty()) order.levels = {1, 8, 15};
    return order;
}

/// One person at one level.
class Trial {
public:
    Trial(const Order& order, ChallengeBench& bench, const ChallengePlayer& player, int level)
        : order_(order), bench_(bench), player_(player), level_(level), dice_(order.seed + uint64_t(level)) {}

    int idleWins = 0, wins = 0, made = 0, scatteredWins = 0;
    Plan best;
    int level() const { return level_ + 1; }
    int share() const { return int(std::lround(100.0 * scatteredWins / made)); }   // %, of his attempts after practice

    void Make() {
        std::vector<Plan> plans;
        for (int i = 0; i < order_.watched; ++i) {
            bench_.Start(level_);
            plans = player_.watch(bench_);
            idleWins += ChallengeBench::challenge().challengeResultDone == player_.winningOutcome;
        }
        best = Practise(plans);
        GoOn();
    }
    void GoOn() {
        made += order_.attempts;
        for (int i = 0; i < order_.attempts; ++i) scatteredWins += Attempt(best, 1);
    }

private:
    bool Attempt(Plan plan, float scatter) {
        bench_.Start(level_);
        player_.play(bench_, plan, Scatter(dice_, scatter));
        const int outcome = bench_.AwaitOutcome();
        check(outcome != 0, "an attempt at level ", level_ + 1, " was never decided");
        const InGameExtended& game = ChallengeBench::challenge();
        const Vec3 ball = game.sphere->position();
        if (order_.log)
            std::printf("    %.2f s, aim %4.1f%s: %s, ball at %.1f %.1f %.1f, touches %d, last by %s\n", plan.when_s,
                        plan.aim, scatter > 0 ? " or so" : "", outcome == 1 ? "goal" : "no goal", ball.x, ball.y,
                        ball.z, game.scoreCoinSementara > 0,
                        game.inGame->lastTouched ? game.inGame->lastTouched->name().c_str() : "nobody");
        wins += outcome == player_.winningOutcome;
        return outcome == player_.winningOutcome;
    }

    /// Each plan a few times; then, more and more often, those that have won most or lie beside one that has.
    Plan Practise(const std::vector<Plan>& plans) {
        constexpr int kFirstTries = 3;
        struct Round {
            size_t plans;
            int attempts;
        };
        const std::vector<Round> rounds = order_.quick ? std::vector<Round>{{6, 8}, {2, 15}}
                                                       : std::vector<Round>{{12, 12}, {6, 30}, {3, 60}, {2, 100}};
        std::vector<std::pair<int, size_t>> merits(plans.size());
        for (size_t i = 0; i < plans.size(); ++i) {
            merits[i].second = i;
            int wins = 0;
            for (int attempt = 0; attempt < kFirstTries; ++attempt) wins += Attempt(plans[i], attempt == 0 ? 0 : 1);
            merits[i].first += 2 * wins;
            if (i > 0) merits[i - 1].first += wins;
            if (i + 1 < plans.size()) merits[i + 1].first += wins;
        }
        const auto byMerit = [&] {
            std::ranges::stable_sort(merits, std::greater(), [](auto merit) { return merit.first; });
        };
        std::ranges::rotate(merits, merits.begin() + std::ssize(merits) / 3);   // among equals, not those at the edge
        byMerit();
        for (const auto& [left, attempts] : rounds) {
            merits.resize(std::min(merits.size(), left));
            for (auto& [merit, plan] : merits)
                for (int i = 0; i < attempts; ++i) merit += 2 * Attempt(plans[plan], 1);
            byMerit();
        }
        return plans[merits.front().second];
    }

    const Order& order_;
    ChallengeBench& bench_;
    const ChallengePlayer& player_;
    int level_;
    Chance dice_;
};

/// Chance alone can make a level look too easy after another: then both are played on for a while.
bool IsMuchEasierThan(Trial& before, Trial& level) {
    constexpr int kPointsAllowed = 10, kLooks = 3;
    for (int look = 1; level.share() > before.share() + kPointsAllowed; ++look) {
        if (look == kLooks) return true;
        before.GoOn();
        level.GoOn();
    }
    return false;
}

/// Golden moments that somebody comes back to are neither hopeless nor a present. These levels are always played on
/// for a while: of 200 attempts alone, chance can win 8 points too many or too few.
std::string_view FaultOfShare(const ChallengePlayer& player, Trial& trial) {
    constexpr std::pair<int, int> kWanted[] = {{8, 30}, {15, 20}};   // level, %
    constexpr int kPointsAllowed = 8, kAttemptsThatTell = 200, kFurtherLooks = 2;
    if (player.kind != "moment" || trial.made < kAttemptsThatTell) return {};
    const auto wanted = std::ranges::find(kWanted, trial.level(), &std::pair<int, int>::first);
    if (wanted == std::end(kWanted)) return {};
    for (int look = 0; look < kFurtherLooks; ++look) trial.GoOn();
    const int tooMany = trial.share() - wanted->second;
    return tooMany > kPointsAllowed ? "  WON TOO OFTEN" : tooMany < -kPointsAllowed ? "  WON TOO SELDOM" : "";
}

bool Prove(const Order& order, const ChallengePlayer& player) {
    ChallengeBench bench(order.seed);
    bench.Open(player.button);
    const std::string kind(player.kind);
    bool sound = true;
    int won[3] = {}, made[3] = {};
    std::optional<Trial> before;
    const int count = ChallengeBench::Levels();
    std::vector<int> levels = order.levels;
    for (int level = 1; order.levels.empty() && level <= count; ++level) levels.push_back(level);
    for (const int level : levels) {
        check(level >= 1 && level <= count, "there is no level ", level);
        Trial trial(order, bench, player, level - 1);
        trial.Make();
        std::string faults;
        if (!trial.wins) faults += "  NEVER WON";
        if (trial.idleWins) faults += text("  WON BY DOING NOTHING, ", trial.idleWins, " of ", order.watched, " times");
        if (before && before->level() == level - 1 && IsMuchEasierThan(*before, trial))
            faults += text("  MUCH EASIER THAN ", level - 1, ", WON BY ", before->share(), " %");
        faults += FaultOfShare(player, trial);
        won[(level - 1) * 3 / count] += trial.scatteredWins;
        made[(level - 1) * 3 / count] += trial.made;
        sound = sound && faults.empty();
        std::printf(
            "%-9s %2d  %3d %% won (%.2f s, aim %4.1f)  %s%s\n", kind.c_str(), level, trial.share(), trial.best.when_s,
            trial.best.aim, ChallengeBench::challenge().challengePosisiFormasi->about.c_str(), faults.c_str());
        before.emplace(std::move(trial));
    }
    const bool grows = !made[0] || !made[2] || won[2] * made[0] < won[0] * made[2];
    const auto share = [&](int third) { return made[third] ? text(100 * won[third] / made[third], " %") : "-"; };
    std::printf("%-9s by thirds: %s, %s, %s%s\n", kind.c_str(), share(0).c_str(), share(1).c_str(), share(2).c_str(),
                grows ? "" : "  NO HARDER");
    return sound && grows && faultsLogged() == 0;
}

bool ProveRhythm(const Order& order, const ChallengePlayer& player) {
    constexpr int kLess = 20;   // %
    ChallengeBench bench(order.seed);
    bench.Open(player.button);
    bool sound = true;
    for (const int level : order.levels) {
        const Rhythm best = BestRhythm(bench, player, level - 1);
        const bool rare = 100 * best.goals < kLess;
        std::printf("%-9s %2d  %4.1f %% by a press always after %.1f s%s\n", std::string(player.kind).c_str(), level,
                    100 * best.goals, best.after_s, rare ? "" : "  TOO OFTEN");
        sound = sound && rare;
    }
    return sound;
}

[[noreturn]] void ProveAndEnd(const Order& order, const ChallengePlayer& player) {
    std::setvbuf(stdout, nullptr, _IOLBF, 0);
    logTo([&order](std::string_view line) {
        if (order.log || line.starts_with("Fault")) std::puts(std::string(line).c_str());
    });
    bool sound = false;
    try {
        if (!order.pictures.empty()) TakePictures(player, order.levels, order.pictures), sound = true;
        else sound = order.rhythm ? ProveRhythm(order, player) : Prove(order, player);
    } catch (const std::exception& problem) {
        std::puts(text(player.kind, ": ", problem.what()).c_str());
    }
    std::exit(sound ? 0 : 1);
}

/// Each kind in a process of its own.
bool ProveAll(const Order& order) {
    bool sound = true;
    unsigned running = 0;
    const auto awaitOne = [&] {
        int status = 0;
        sound = wait(&status) > 0 && status == 0 && sound;
        --running;
    };
    for (const auto& kind : order.kinds)
        check(std::ranges::count(ChallengePlayers(), kind, &ChallengePlayer::kind) == 1, "there is no kind ", kind);
    for (const ChallengePlayer& player : ChallengePlayers()) {
        if (!order.kinds.empty() && std::ranges::count(order.kinds, player.kind) == 0) continue;
        if (order.rhythm && !player.playBlindly) continue;
        if (running == order.jobs) awaitOne();
        if (fork() == 0) ProveAndEnd(order, player);
        ++running;
    }
    while (running > 0) awaitOne();
    return sound;
}
}   // namespace

int main(int count, char** words) {
    try {
        if (count == 2 && words[1] == std::string_view("--waiting")) return MeasureWaiting() ? 0 : 1;
        if (count == 2 && words[1] == std::string_view("--views")) return MeasureViews() ? 0 : 1;
        if (count == 2 && words[1] == std::string_view("--table")) return MeasureTableSoccer(200) ? 0 : 1;
        if (count == 2 && words[1] == std::string_view("--penalties")) return MeasurePenalties(15, 100) ? 0 : 1;
        return ProveAll(ReadOrder({words + 1, words + count})) ? 0 : 1;
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "%s\n", problem.what());
        return 2;
    }
}
