// matches [--seeds 1-20] [--user idle|average|strong] [--log] [--jobs 8]
//
// Whole matches of the real game without a window, a process each, on all cores. Prints a line of JSON a match, and the
// medians of all on standard error. Pairs are [user, computer]. --log tells each match line by line.
// The result is 1 when a match did not come to its end, or logged a fault.
//
// matches --seeds 7 --watch [options of the game]: that match in a window, or under the test channel.
// matches --seeds 7 --pictures [options of the game]: that match in a window; prints what its pictures cost.
// matches --seeds 7 --in-a-row 10 [options of the game]: ten matches in one process; prints the memory after each.
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <nlohmann/json.hpp>

#include "tests/matches/CommandLine.hpp"
#include "tests/matches/Costs.hpp"
#include "tests/matches/MatchBench.hpp"
#include "tests/matches/OwnProcess.hpp"

using Json = nlohmann::ordered_json;

namespace {
constexpr float kLongestMatch_s = 2400;

struct Order {
    SeedRange seeds;
    std::string user = "average";
    bool log = false;
    enum class Kind { Figures, Watch, Pictures, InARow } kind = Kind::Figures;   // all but the first: one process
    int inARow = 0;
    Options game;
};

Order ReadOrder(std::span<char* const> words) {
    Order order;
    for (CommandLine line(words); !line.Empty();) {
        const std::string_view word = line.NextOption();
        const auto restIsForTheGame = [&](Order::Kind kind) {
            order.kind = kind;
            const std::string problem = order.game.read(line.Rest());
            check(problem.empty(), problem);
        };
        if (word == "--seeds" || word == "--jobs") order.seeds.Read(word, line.Value());
        else if (word == "--user") order.user = line.Value();
        else if (word == "--log") order.log = true;
        else if (word == "--watch") restIsForTheGame(Order::Kind::Watch);
        else if (word == "--pictures") restIsForTheGame(Order::Kind::Pictures);
        else if (word == "--in-a-row") {
            check(exposed::parse(line.Value(), order.inARow) && order.inARow > 1, "--in-a-row needs 2 or more");
            restIsForTheGame(Order::Kind::InARow);
        } else
            fail("there is no option ", word,
                 ": --seeds 1-20, --user idle|average|strong, --log, --jobs 8, --watch, --pictures, --in-a-row 10");
    }
    return order;
}

double Rounded(double value) { return std::round(value * 100) / 100; }
Json Shares(MatchFigures::Pair parts, MatchFigures::Pair of) {
    return {Rounded(double(parts[0]) / std::max(of[0], 1)), Rounded(double(parts[1]) / std::max(of[1], 1))};
}

Json PlayMatch(const Order& order, uint64_t seed) {
    logTo([&order](std::string_view line) {
        if (order.log) std::printf("%7.2f s  %.*s\n", Clock::real, int(line.size()), line.data());
    });
    MatchBench match(order.user, seed);
    match.notes->tells = order.log;
    const bool finished = match.RunUntil([&] { return match.IsOver(); }, kLongestMatch_s);
    const MatchFigures& counted = match.notes->figures;
    const int ballFrames = counted.ballFrames[0] + counted.ballFrames[1];
    return {
        {"seed", seed},
        {"finished", finished},
        {"goals", counted.goals},
        {"shots", counted.shots},
        {"on_target", counted.onTarget},
        {"passes", counted.passes},
        {"passes_arrived", counted.passesArrived},
        {"tackles_won", counted.tacklesWon},
        {"saves", counted.saves},
        {"possession", Shares(counted.ballFrames, {ballFrames, ballFrames})},
        {"supported", Shares(counted.supportedFrames, counted.carriedFrames)},
        {"crowded_pairs", Shares(counted.crowdedPairs, {counted.shapeFrames, counted.shapeFrames})},
        {"throw_ins", counted.throwIns},
        {"corners", counted.corners},
        {"goal_kicks", counted.goalKicks},
        {"longest_dead_ball_s", Rounded(counted.longestDeadBall_s)},
        {"longest_stuck_s", Rounded(counted.longestStuck_s)},
        {"give_ups", counted.giveUps},
        {"errors", faultsLogged()},
        {"game_s", Rounded(Clock::real)},
        {"cpu_s", Rounded(double(std::clock()) / CLOCKS_PER_SEC)},
        {"hash", match.course->Sum()}};
}

Json Median(const std::vector<Json>& matches, const Json::json_pointer& figure) {
    std::vector<double> values;
    for (const Json& match : matches) values.push_back(match[figure]);
    std::ranges::sort(values);
    return Rounded((values[values.size() / 2] + values[(values.size() - 1) / 2]) / 2);
}

void PrintMedians(const std::vector<Json>& matches) {
    Json medians;
    for (const auto& [name, value] : matches.front().items()) {
        const Json::json_pointer figure("/" + name);
        if (value.is_array()) medians[name] = {Median(matches, figure / 0), Median(matches, figure / 1)};
        else if (value.is_number() && name != "seed") medians[name] = Median(matches, figure);
    }
    const auto won = std::ranges::count_if(matches, [](const Json& m) { return m["goals"][0] > m["goals"][1]; });
    const auto lost = std::ranges::count_if(matches, [](const Json& m) { return m["goals"][0] < m["goals"][1]; });
    std::fflush(stdout);
    std::fputs(
        text("won ", won, ", lost ", lost, " of ", matches.size(), "; medians ", medians.dump(), "\n").c_str(), stderr);
}

bool PlayAll(const Order& order) {
    std::vector<Json> matches;
    bool sound = true;
    const auto take = [&](uint64_t seed, const Json& figures) {
        sound = sound && figures.is_object() && figures["finished"] == true && figures["errors"] == 0;
        if (figures.is_object()) std::puts(matches.emplace_back(figures).dump().c_str());
        else std::fprintf(stderr, "The match of seed %s crashed.\n", text(seed).c_str());
    };
    order.seeds.PlayEach([&](uint64_t seed) { return PlayMatch(order, seed); }, take);
    if (matches.size() > 1) PrintMedians(matches);
    return sound;
}

void PlayHere(Order order) {
    order.game.seed = order.seeds.first;
    order.game.throwaway = true;
    MatchBench match(order.user, order.game);
    match.notes->tells = order.log;
    if (order.kind == Order::Kind::Pictures) TimePictures(match, order.game.for_s);
    else if (order.kind == Order::Kind::InARow) WeighMemory(match, order.inARow);
    else match.game.Run();
}
}   // namespace

int main(int count, char** words) try {
    const Order order = ReadOrder({words + 1, words + count});
    if (order.kind == Order::Kind::Figures) return PlayAll(order) ? 0 : 1;
    PlayHere(order);
} catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 2;
}
