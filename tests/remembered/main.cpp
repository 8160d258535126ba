// remembered [--games "match average 3,volley"] [--jobs 8]
//
// Plays the games of games.txt anew, a process each, and says what goes otherwise than remembered. The result is
// then 1.
//
// remembered --briefly: a game ends as soon as it parts from the remembered one.
// remembered --dawdle 3: stays so many seconds longer in the menus, which must change nothing.
// remembered --accept [...]: a change is meant to change play: it writes down how the games go now.
// remembered --tell "match average 3" --from 370: each value that this game's sum is made of, frame by frame, for a
// quarter of a minute. Where a game parts from the remembered one, compare what two builds tell.
#include <algorithm>
#include <cstdio>

#include "engine/base/files.hpp"
#include "engine/base/texts.hpp"
#include "tests/matches/CommandLine.hpp"
#include "tests/matches/MatchBench.hpp"
#include "tests/remembered/CourseOfPlay.hpp"
#include "tests/remembered/Games.hpp"

namespace {
struct Order {
    std::vector<RememberedGame> games;
    SeedRange processes;
    bool accept = false, tell = false, briefly = false;
};

std::vector<RememberedGame> GamesNamed(std::string_view names) {
    std::vector<RememberedGame> games;
    for (const std::string& name : splitAt(names, ",")) {
        const auto game = std::ranges::find(RememberedGames(), name, &RememberedGame::name);
        check(game != RememberedGames().end(), "there is no game \"", name, "\"; see ", REMEMBERED);
        games.push_back(*game);
    }
    return games;
}

Order ReadOrder(std::span<char* const> words) {
    Order order;
    order.games.assign(RememberedGames().begin(), RememberedGames().end());
    for (CommandLine line(words); !line.Empty();) {
        const std::string_view word = line.NextOption();
        if (word == "--accept") order.accept = true;
        else if (word == "--briefly") order.briefly = true;
        else if (word == "--jobs") order.processes.Read(word, line.Value());
        else if (word == "--games" || word == "--tell")
            order.games = GamesNamed(line.Value()), order.tell = word == "--tell";
        else if (word == "--dawdle")
            check(exposed::parse(line.Value(), MatchBench::dawdles_s), "--dawdle needs seconds");
        else if (word == "--from")
            check(exposed::parse(line.Value(), CourseOfPlay::toldFrom_s), "--from needs a second of the game");
        else
            fail("there is no option ", word,
                 ": --games \"match average 3,volley\", --accept, --tell \"match average 3\" --from 370, --briefly, "
                 "--dawdle 3, --jobs 8");
    }
    order.processes.first = 0, order.processes.last = order.games.size() - 1;
    return order;
}

// ---- a line a game: "volley | outcomes=level 1: goal | coins=20 | sum=... | course=..."

std::string Line(std::string_view name, const Record& record) {
    std::string line(name);
    for (const auto& [figure, value] : record.items()) line += text(" | ", figure, "=", value.get<std::string>());
    return line;
}

std::string_view NameOf(std::string_view line) { return line.substr(0, line.find(" | ")); }

std::string Remembered(const std::vector<std::string>& lines, std::string_view game, std::string_view figure) {
    const auto line = std::ranges::find(lines, game, NameOf);
    if (line == lines.end()) return "";
    for (const std::string& part : splitAt(*line, " | "))
        if (part.starts_with(text(figure, "="))) return part.substr(figure.size() + 1);
    return "";
}

std::vector<std::string> ReadLines() {
    const auto content = readFile(REMEMBERED);
    return content ? splitAt(*content, "\n") : std::vector<std::string>();
}

/// Lines of games that were not played stay.
void Accept(const std::vector<std::string>& before, const std::vector<std::string>& played) {
    std::string content;
    for (const RememberedGame& game : RememberedGames()) {
        auto line = std::ranges::find(played, game.name, NameOf);
        if (line == played.end() && (line = std::ranges::find(before, game.name, NameOf)) == before.end()) continue;
        content += *line + "\n";
    }
    check(writeFile(REMEMBERED, content), REMEMBERED, " cannot be written");
}

// ---- what has changed, in words

int SecondsAlike(std::string_view before, std::string_view now) {
    return CourseOfPlay::kSecondsALetter * int(std::ranges::mismatch(before, now).in1 - before.begin());
}

std::string WhereItParts(std::string_view before, std::string_view now) {
    const int alike_s = SecondsAlike(before, now);
    return text("it parts from the remembered game ", alike_s, " to ", alike_s + CourseOfPlay::kSecondsALetter,
                " s after its start");
}

/// Shows what went otherwise first. Two letters earlier, because one in 26 is the same by chance.
std::string HowToCompare(std::string_view game, int alike_s) {
    const std::string telling = text("build/play/tests/remembered --tell \"", game, "\" --from ",
                                     std::max(alike_s - 2 * CourseOfPlay::kSecondsALetter, 0));
    return text("diff <(ELSEWHERE/", telling, ") <(", telling, ") | head");
}

/// Empty: it goes as remembered.
std::string Difference(const std::vector<std::string>& lines, std::string_view game, const Record& now) {
    if (std::ranges::find(lines, game, NameOf) == lines.end()) return "\n    it is not remembered yet";
    std::string difference;
    for (const auto& [figure, value] : now.items()) {
        const std::string before = Remembered(lines, game, figure), after = value.get<std::string>();
        if (before == after || figure == "sum") continue;
        difference += figure == "course" ? text("\n    ", WhereItParts(before, after))
                                         : text("\n    ", figure, ": ", after, ", not ", before);
    }
    if (difference.empty() && Remembered(lines, game, "sum") != now["sum"].get<std::string>())
        difference = "\n    its last seconds go another way";
    return difference;
}

bool PlayAll(const Order& order) {
    const std::vector<std::string> before = ReadLines();
    std::vector<std::string> played;
    std::string comparison;   // of the first that differs
    bool sound = true;
    order.processes.PlayEach(
        [&](uint64_t no) {
            const RememberedGame& game = order.games[no];
            if (order.briefly) CourseOfPlay::endsUnlike = Remembered(before, game.name, "course");
            return game.play(game);
        },
        [&](uint64_t no, const Record& record) {
            const std::string_view name = order.games[no].name;
            if (!record.is_object()) {
                sound = false;
                return void(std::printf(
                    "%s: %s\n", std::string(name).c_str(),
                    order.briefly ? "DIFFERENT, or it crashed" : "it crashed, logged a fault or did not end"));
            }
            played.push_back(Line(name, record));
            const std::string difference = Difference(before, name, record);
            if (!difference.empty() && comparison.empty())
                comparison = HowToCompare(
                    name, SecondsAlike(Remembered(before, name, "course"), record["course"].get<std::string>()));
            std::printf("%s: %s%s\n", std::string(name).c_str(), difference.empty() ? "as remembered" : "DIFFERENT",
                        difference.c_str());
        });
    if (order.accept) return Accept(before, played), sound;
    if (!comparison.empty())
        std::printf(
            "\nPlay has changed. If that is meant, run build/play/tests/remembered --accept and say so in the commit."
            "\nIf not, this shows what went otherwise first; ELSEWHERE is a checkout without the change:\n"
            "  %s\n",
            comparison.c_str());
    return sound && comparison.empty();
}
}   // namespace

int main(int count, char** words) try {
    const Order order = ReadOrder({words + 1, words + count});
    logTo([](std::string_view line) {
        if (line.starts_with("Fault")) std::puts(std::string(line).c_str());
    });
    if (!order.tell) return PlayAll(order) ? 0 : 1;
    CourseOfPlay::told = [](float second, std::string_view what, const std::string& value) {
        std::printf("%.2f s: %.*s %s\n", double(second), int(what.size()), what.data(), value.c_str());
    };
    order.games.front().play(order.games.front());
} catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 2;
}
