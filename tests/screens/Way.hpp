#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "tests/flows/Flow.hpp"

struct WindowSize {
    int width, height;
    std::string name() const { return std::to_string(width) + "x" + std::to_string(height); }
};
constexpr WindowSize kWindowSizes[] = {{1280, 800}, {1920, 1080}, {3440, 1440}};

/// The languages that players are offered: their codes, and the files that have their texts.
struct Language {
    const char *code, *file;
};
constexpr Language kLanguages[] = {
    {"en", "english"},  {"id", "indonesia"}, {"de", "jerman"}, {"ar", "arabic"},   {"hi", "india"},
    {"es", "spanyol"},  {"pt", "portugis"},  {"ja", "jepang"}, {"zh", "china"},    {"ru", "rusia"},
    {"fr", "perancis"}, {"ko", "korea"},     {"tr", "turki"},  {"th", "thai"},     {"fil", "filipina"},
    {"nl", "belanda"},  {"bn", "bengali"},   {"it", "italia"}, {"ms", "malaysia"}, {"vi", "vietnam"}};

/// What is looked at, and where the pictures go.
struct Wishes {
    std::vector<std::string> groups, stops;   ///< none: all
    std::vector<std::string> languages;       ///< none: all
    std::vector<WindowSize> sizes{std::begin(kWindowSizes), std::end(kWindowSizes)};
    std::filesystem::path folder;
    std::string seed = "1";   ///< of the games: others bring other matches
    bool pictures = true;
    bool quick = false;    ///< the ways are gone in the first language only, and the others shown at each stop
    bool escape = false;   ///< each stop is gone to once more, and Escape is pressed there

    std::filesystem::path picture(const std::string& stop, const std::string& language, WindowSize size) const {
        return folder / "single" / (stop + "." + language + "." + size.name() + ".jpg");
    }
};

/// What was seen at one stop in one language.
struct Sight {
    std::string stop;   ///< "home.rank": the group, and the name that its way gives
    std::string language;
    std::map<std::string, Json> misfits;   ///< by the window's size; "keys": what the keyboard cannot do
    Json legible;
};

/// Goes the way to one group of screens in one language. A way is a flow (tests/flows/Flow.hpp) with some more words:
///
///     look rank        a stop: the screen is looked at in every size, half a second after the last command
///     glance loading   the same at once, for what soon goes by itself
///     $language        stands for "en", "ar"...; $repository for that folder, $film for the link of a video
class Way {
public:
    Way(const Wishes& wishes, std::string group, std::string language);
    void go();

    const std::string group, language;
    std::string escapeAt;   ///< "home.rank": the way ends at this stop with Escape, and looks at no other
    std::vector<Sight> sights, inOthers;   ///< in its own language; in the others, when that must be quick
    std::map<std::string, bool> parts;     ///< of the interface: whether a stop has shown them
    std::string failure;                   ///< where it ended early, and why

private:
    void follow(Flow& flow);
    void look(Flow& flow, const std::string& name, const std::string& before);
    void lookInOthers(Flow& flow, const std::string& stop, WindowSize size);
    void escape(Flow& flow);

    const Wishes& wishes_;
    std::string at_;   // the line at hand
};
