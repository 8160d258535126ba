// Goes through the real game to every screen, in all twenty languages and three sizes of the window. Pictures and
// sheets go into "screens" in the build folder, with the texts of each stop; what is cut, overlaps or is untranslated
// is listed, and fails the run.
//
//     screens                           all of it
//     screens --groups home,league      only these ways: the files *.way beside this one (Way.hpp)
//     screens --stops rank,shop         only these of their stops
//     screens --languages de,ar --sizes 1280,3440 --jobs 2
//     screens --sizes 1440x1080         any other size, at most three
//     screens --seed 2                  all matches go otherwise: no way may hang on how its own go
//     screens --no-pictures             only the list, without a window: minutes; for one way, seconds
//     screens --no-pictures --quick     goes each way once and shows all languages at its stops: soon tells what does
//                                       not fit, but for texts that code has composed, which stay in the first one
//     screens --no-pictures --escape    also goes to each stop anew and really presses Escape there: longer
//
// In the first of the languages each stop is tried with the keyboard too (engine/ui/key_trial.cpp).
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <csignal>
#include <iostream>
#include <set>
#include <thread>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"
#include "tests/matches/CommandLine.hpp"
#include "tests/screens/Findings.hpp"
#include "tests/screens/Sheets.hpp"

namespace {

constexpr const char* kHasDisplay = "QUARRIX_SCREENS_DISPLAY";
unsigned jobs = std::max(1u, std::thread::hardware_concurrency() / 2);

std::vector<std::string> AllGroups() {
    std::set<std::string> names;
    for (const auto& file : std::filesystem::directory_iterator(WAYS))
        if (file.path().extension() == ".way") names.insert(file.path().stem());
    return {names.begin(), names.end()};
}

/// A width alone names one of the usual sizes.
std::vector<WindowSize> ReadSizes(const std::vector<std::string>& words) {
    std::vector<WindowSize> sizes;
    for (const std::string& word : words) {
        const auto usual = std::ranges::find(kWindowSizes, word, [](WindowSize size) { return text(size.width); });
        WindowSize size{};
        if (usual != std::end(kWindowSizes)) size = *usual;
        else
            check(std::sscanf(word.c_str(), "%dx%d", &size.width, &size.height) == 2,
                  "the sizes are 1280, 1920, 3440 or such as 1440x1080, not ", word);
        sizes.push_back(size);
    }
    check(sizes.size() <= std::size(kWindowSizes), "at most ", std::size(kWindowSizes), " sizes at once");
    return sizes;
}

Wishes ReadWishes(std::span<char*> words) {
    Wishes wishes;
    wishes.folder = BUILD "/screens";
    for (CommandLine line(words.subspan(1)); !line.Empty();) {
        const std::string_view option = line.NextOption();
        const auto values = [&] { return splitAt(line.Value(), ","); };
        if (option == "--no-pictures") wishes.pictures = false;
        else if (option == "--escape") wishes.escape = true;
        else if (option == "--quick") wishes.quick = true;
        else if (option == "--groups") wishes.groups = values();
        else if (option == "--stops") wishes.stops = values();
        else if (option == "--languages") wishes.languages = values();
        else if (option == "--seed") wishes.seed = line.Value();
        else if (option == "--jobs") jobs = unsigned(std::stoul(values().at(0)));
        else if (option == "--sizes") wishes.sizes = ReadSizes(values());
        else check(false, "there is no option ", option);
    }
    if (wishes.groups.empty()) wishes.groups = AllGroups();
    if (wishes.languages.empty())
        for (const Language& language : kLanguages) wishes.languages.emplace_back(language.code);
    return wishes;
}

/// No desktop need be as wide as the widest window.
[[noreturn]] void StartAnewOnOwnDisplay(std::span<char*> words) {
    std::vector<const char*> command{"xvfb-run", "-a", "-s", "-screen 0 3440x1440x24 +extension GLX -noreset"};
    command.insert(command.end(), words.begin(), words.end());
    command.push_back(nullptr);
    setenv(kHasDisplay, "yes", 1);
    setenv("TMPDIR", "/tmp", 1);   // xvfb-run cannot do with a blank there
    execvp(command[0], const_cast<char**>(command.data()));
    throw std::runtime_error("xvfb-run does not start");
}

template <class List, class Work>
void SideBySide(List& list, Work work) {
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < jobs; ++i)
        workers.emplace_back([&] {
            for (size_t mine; (mine = next++) < list.size();) work(list[mine]);
        });
}

std::vector<std::string> StopsOf(const std::vector<Way>& ways) {
    std::set<std::string> stops;
    for (const Way& way : ways)
        for (const Sight& sight : way.sights) stops.insert(sight.stop);
    return {stops.begin(), stops.end()};
}

/// Escape ends a way, so each stop needs one of its own.
void PressEscapeAtEachStop(const Wishes& wishes, std::vector<Way>& ways) {
    std::vector<Way> escapes;
    for (const std::string& stop : StopsOf(ways))
        escapes.emplace_back(wishes, stop.substr(0, stop.find('.')), wishes.languages.front()).escapeAt = stop;
    SideBySide(escapes, [](Way& way) { way.go(); });
    std::ranges::move(escapes, std::back_inserter(ways));
}

void WriteSheets(const Wishes& wishes, const std::vector<Way>& ways) {
    const auto stops = StopsOf(ways);
    SideBySide(stops, [&](const std::string& stop) { WriteSheetsOfStop(wishes, stop); });
    SideBySide(ways, [&](const Way& way) { WriteSheetsOfWay(wishes, way); });
    std::cout << "The pictures are in " << wishes.folder.string() << "\n";
}

/// What players read at each stop, for whoever compares translations with their places.
void WriteTexts(const Wishes& wishes, const Way& way) {
    std::string words;
    for (const Sight& sight : way.sights) {
        words += text("\n== ", sight.stop, "\n");
        for (const Json& widget : sight.legible)
            words += text(widget.at("path").get<std::string>(), ": ", widget.at("text").get<std::string>(), "\n");
    }
    const auto file = wishes.folder / "texts" / text(way.group, ".", way.language, ".txt");
    check(writeFile(file, words), file.string(), " was not written");
}

/// Returns whether all is well.
bool Report(const Wishes& wishes, const std::vector<Way>& ways) {
    std::set<std::string> broken;
    for (const Way& way : ways)
        if (!way.failure.empty() && broken.insert(way.group).second) std::cout << "LOST THE WAY at " << way.failure;
    const auto faults = Faults(ways);
    for (const std::string& fault : faults) std::cout << fault << "\n";
    if (wishes.groups == AllGroups() && wishes.stops.empty())
        for (const std::string& path : NotReached(ways)) std::cout << path << " is not reached\n";
    std::cout << StopsOf(ways).size() << " stops, " << faults.size() << " faults, " << broken.size() << " ways lost\n";
    return broken.empty() && faults.empty();
}

}   // namespace

int main(int count, char** words) try {
    const Wishes wishes = ReadWishes({words, size_t(count)});
    if (wishes.pictures && !std::getenv(kHasDisplay)) StartAnewOnOwnDisplay({words, size_t(count)});
    std::signal(SIGPIPE, SIG_IGN);   // a game that has crashed is one lost way
    if (wishes.pictures)
        for (const char* kind : {"single", "read", "all", "groups"}) create_directories(wishes.folder / kind);
    create_directories(wishes.folder / "texts");
    check(std::freopen((wishes.folder / "game.log").c_str(), "w", stderr), "the games' log cannot be written");
    std::vector<Way> ways;
    for (const std::string& group : wishes.groups)
        for (const std::string& language : wishes.quick ? std::vector{wishes.languages.front()} : wishes.languages)
            ways.emplace_back(wishes, group, language);
    SideBySide(ways, [](Way& way) { way.go(); });
    if (wishes.pictures) WriteSheets(wishes, ways);
    for (const Way& way : ways) WriteTexts(wishes, way);
    if (wishes.escape) PressEscapeAtEachStop(wishes, ways);
    return Report(wishes, ways) ? 0 : 1;
} catch (const std::exception& problem) {
    std::cout << problem.what() << "\n";
    return 2;
}
