// random-player [--seeds 1-20] [--minutes 30] [--places match,table-soccer] [--jobs 8] [--unreached] [--log]
//
// A random player at the real game, without a window, for so many minutes of game time a seed. Sittings.hpp says who he
// is, RandomPlayer.hpp what he does, Watchman.cpp what he must never see. Prints where the time went and what was
// wrong; --unreached adds the windows and buttons that no seed got to. Equal seeds give equal runs: --log retraces a
// find. The result is 1 when there was one.
#include <cstdio>

#include "engine/base/texts.hpp"
#include "tests/matches/CommandLine.hpp"
#include "tests/matches/OwnProcess.hpp"
#include "tests/random/RandomPlayer.hpp"
#include "tests/random/Sittings.hpp"

namespace {
struct Order {
    SeedRange seeds;
    Sittings sittings;
    bool listsUnreached = false;
};

Order ReadOrder(std::span<char* const> words) {
    Order order;
    for (CommandLine line(words); !line.Empty();) {
        const std::string_view word = line.NextOption();
        if (word == "--seeds" || word == "--jobs") order.seeds.Read(word, line.Value());
        else if (word == "--minutes")
            check(exposed::parse(line.Value(), order.sittings.minutes), word, " needs a number");
        else if (word == "--places") order.sittings.places = splitAt(line.Value(), ",");
        else if (word == "--unreached") order.listsUnreached = true;
        else if (word == "--log") order.sittings.tells = true;
        else
            fail("there is no option ", word,
                 ": --seeds 1-20, --minutes 30, --places match, --jobs 8, --unreached, --log");
    }
    for (const std::string& place : order.sittings.places)
        check(std::ranges::count(Outing::All(), place, &Outing::place) > 0, "there is no place ", place);
    return order;
}
}   // namespace

int main(int count, char** words) try {
    Order order = ReadOrder({words + 1, words + count});
    Experience all;
    order.seeds.PlayEach(
        [&](uint64_t seed) {
            order.sittings.seed = seed;
            return order.sittings.Play().ToJson();
        },
        [&](uint64_t seed, const nlohmann::ordered_json& result) {
            check(!result.is_null(), "seed ", seed, " gave no result");
            const Experience one = Experience::FromJson(result);
            std::puts(
                text("seed ", seed, ": ", std::lround(one.Total_s() / 60), " minutes, ", one.finds.size(), " finds")
                    .c_str());
            all.Add(one);
        });
    if (order.listsUnreached) std::printf("Never reached:\n%s", all.Unreached().c_str());
    for (const std::string& find : all.finds) std::puts(find.c_str());
    std::fputs(all.Summary().c_str(), stdout);
    return all.finds.empty() ? 0 : 1;
} catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 2;
}
