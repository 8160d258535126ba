/*
 * Turns the words of the command line into the fields of Options, guided by one table. Each row
 * holds a name, an example value, an explanation and a function that stores the value and tells
 * whether it was acceptable. read() looks words up in this table and help() prints it, so a new
 * row is enough to make an option both known and listed.
 */
#include "engine/control/options.hpp"

#include <string_view>

#include "engine/scene/exposed.hpp"

namespace {
// For "1920x1080" the cross is at 4, giving 1920 and 1080. Both must parse and be above zero
// before `sized` is set, as the last link of the chain; a refused size may already have changed
// width or height.
bool readSize(std::string_view from, Options& to) {
    const auto cross = from.find('x');
    return cross != from.npos && exposed::parse(from.substr(0, cross), to.width) &&
           exposed::parse(from.substr(cross + 1), to.height) && to.width > 0 && to.height > 0 && (to.sized = true);
}

// Splits at the first "=", so the value may contain more of them or be empty, while an empty name
// is refused. A name given twice keeps its last value.
bool readSetting(std::string_view from, Options& to) {
    const auto end = from.find('=');
    if (end == from.npos || end == 0) return false;
    to.settings[std::string(from.substr(0, end))] = from.substr(end + 1);
    return true;
}

struct Option {
    std::string_view name, value, meaning;   ///< an option without a value is a switch
    bool (*take)(Options&, std::string_view value);
};
// The value column is more than an example for the help: where it is empty, read() takes no
// further word. An assignment inside a return hands back the stored value, hence true for the
// switches; text options refuse an empty word.
constexpr Option kOptions[] = {
    {"--help", "", "this list", [](Options& o, std::string_view) { return o.wantsHelp = true; }},
    {"--size", "1920x1080", "size of the window", [](Options& o, std::string_view v) { return readSize(v, o); }},
    {"--data", "FOLDER", "where saved games and settings lie",
     [](Options& o, std::string_view v) { return !(o.data = v).empty(); }},
    {"--headless", "", "no window, no sound, as fast as the machine can; saves nothing without --data",
     [](Options& o, std::string_view) { return o.headless = true; }},
    {"--shots", "", "like --headless, with a window in which only the command \"shot\" draws",
     [](Options& o, std::string_view) { return o.shots = o.headless = true; }},
    {"--seed", "7", "equal seeds give equal runs",
     [](Options& o, std::string_view v) { return exposed::parse(v, o.seed.emplace()); }},
    {"--for", "600", "ends after so many seconds",
     [](Options& o, std::string_view v) { return exposed::parse(v, o.for_s) && o.for_s > 0; }},
    {"--dev", "", "a development build, with the tools for testing and saved games of its own",
     [](Options& o, std::string_view) { return o.development = true; }},
    {"--screen", "content", "with --dev: opens this one of assets/screens",
     [](Options& o, std::string_view v) { return !(o.screen = v).empty(); }},
    {"--package", "203", "plays other competitions: 203 has those of Indonesian clubs",
     [](Options& o, std::string_view v) { return exposed::parse(v, o.package) && o.package > 0; }},
    {"--scene", "clip-actors", "one of assets/scenes alone, in place of the game",
     [](Options& o, std::string_view v) { return !(o.scene = v).empty(); }},
    {"--backend", "ADDRESS", "shares boards and chat with others: https://games.example; own: not. Kept until changed",
     [](Options& o, std::string_view v) { return !(o.backend = v).empty(); }},
    {"--set", "COUNTRY=BR", "a setting of this computer, kept until it is set again",
     [](Options& o, std::string_view v) { return readSetting(v, o); }},
    {"--control", "SOCKET", "takes commands there, one a line; - is the standard input",
     [](Options& o, std::string_view v) { return !(o.control = v).empty(); }},
    {"--step", "", "with --control: time moves only while a command needs it",
     [](Options& o, std::string_view) { return o.step = true; }},
};
}   // namespace

// Stops at the first problem, and what earlier words have set stays set. Names must match in full,
// so a value has to be a word of its own.
std::string Options::read(std::span<char* const> words) {
    for (size_t i = 0; i < words.size(); ++i) {
        const std::string_view word = words[i];
        const Option* known = nullptr;
        for (const Option& option : kOptions)
            if (option.name == word) known = &option;
        if (!known) return text("There is no option \"", word, "\".");
        // A switch cannot fail, so its result is not looked at. Otherwise the index moves on to
        // the value first, and the end is tested before that word is touched; the next word is
        // taken as the value even if it looks like an option.
        if (known->value.empty()) {
            known->take(*this, {});
        } else if (++i == words.size() || !known->take(*this, words[i])) {
            return text(word, " needs a value like ", known->value, ".");
        }
    }
    // Checked after all words, so that the two may come in either order.
    return step && control.empty() ? "--step needs --control: nobody else could move the time." : std::string();
}

std::string Options::help() {
    std::string all = "Options:\n";
    for (const Option& option : kOptions) {
        const auto start = text("  ", option.name, " ", option.value);
        // Pads to column 24: "  --seed 7" has 10 characters and gets 14 spaces. Name and example
        // together may have at most 21 characters, since the unsigned difference would wrap round
        // beyond that.
        all += text(start, std::string(24 - start.size(), ' '), option.meaning, "\n");
    }
    return all;
}
