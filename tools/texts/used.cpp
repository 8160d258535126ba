/*
 * Collects the text keys that the project's sources, screens and data mention, each with the place
 * where it was met first. findUsedKeys walks the folders line by line and hands C++ lines to
 * readCode and the other formats to readFile. Both cut the key out with keyAt and add it to the
 * same map, where an earlier place is never replaced.
 */
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string_view>

#include "texts.hpp"

namespace fs = std::filesystem;

// Relative to the root. Their order matters: a key found in two folders keeps the place from the
// earlier one.
constexpr const char* kPlaces[] = {
    "core",         "config", "backend",    "content",        "app",           "match",
    "competitions", "modes",  "commentary", "cosmetics",      "monetisation",  "community",
    "sidegame",     "legacy", "engine/ui",  "assets/screens", "assets/scenes", "assets/content"};

// Small letters, braces and bars are not among them, and so end a key.
static bool isOfKeys(char c) { return (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_'; }

// "UI_WEEK|4" gives "UI_WEEK", and "UI_{id}" gives "UI_", whose last "_" marks it as a beginning
// only. Without a leading "KEY_" the names agree with those that readLanguage stores.
static std::string keyAt(std::string_view from) {
    if (from.starts_with("KEY_")) from.remove_prefix(4);
    return std::string(from.begin(), std::find_if_not(from.begin(), from.end(), isOfKeys));
}

/// In C++ a key is a text of its own, given to a function that translates or named like ours: "UI_...".
static void readCode(std::string_view line, const std::string& place, UsedKeys& used) {
    // Closing quotes are tried like opening ones; the tests below sort out what follows them.
    for (size_t at = line.find('"'); at != line.npos; at = line.find('"', at + 1)) {
        const auto before = line.substr(0, at);
        const auto text = line.substr(at + 1);
        // Leaves out the first letter so that both "translate(" and "Translate(" fit.
        const bool isTranslated = before.ends_with("ranslate(") || before.ends_with("ranslated(");
        if (!isTranslated && !text.starts_with("UI_") && !text.starts_with("KEY_UI_")) continue;
        const std::string key = keyAt(text);
        // Drops empty results, as from a translated text in small letters, and single characters.
        if (key.size() > 1) used.emplace(key, place);
    }
}

/// In files it stands behind an "@": text="@UI_WEEK|4". Templates can make a part of it: "@UI_{id}".
static void readFile(std::string_view line, const std::string& place, UsedKeys& used) {
    for (size_t at = line.find('@'); at != line.npos; at = line.find('@', at + 1)) {
        const std::string key = keyAt(line.substr(at + 1));
        if (key.size() > 1) used.emplace(key, place);
    }
}

UsedKeys findUsedKeys(const std::string& root) {
    UsedKeys used;
    for (const char* folder : kPlaces) {
        if (!fs::exists(fs::path(root) / folder)) continue;
        for (const auto& entry : fs::recursive_directory_iterator(fs::path(root) / folder)) {
            const auto ending = entry.path().extension();
            const bool code = ending == ".cpp" || ending == ".hpp";
            if (!code && ending != ".xml" && ending != ".tsv" && ending != ".json") continue;
            std::ifstream file(entry.path());
            int number = 0;
            for (std::string line; std::getline(file, line);) {
                const std::string place = fs::relative(entry.path(), root).string() + ":" + std::to_string(++number);
                (code ? readCode : readFile)(line, place, used);
            }
        }
    }
    return used;
}
