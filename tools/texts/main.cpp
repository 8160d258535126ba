// check-texts FOLDER [--begun]
//
// Looks at the languages in FOLDER/assets/languages: every text that the game uses is there, with the same places to
// fill, in letters that our fonts have, and is no copy of the English one unless same.txt says that it is right so.
// The result is 1 when something is wrong. With --begun, texts of our own screens may still wait for their translation.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <sstream>
#include <vector>

#include "engine/base/spelling.hpp"
#include "texts.hpp"

namespace fs = std::filesystem;

namespace {
using Texts = std::map<std::string, std::string>;
// Must match the name of lang_english.txt without "lang_" and its ending. The other languages are
// measured against this one.
constexpr const char* kEnglish = "english";
/// Never offered to players: what they lack is shown in English.
const std::set<std::string> kNotOffered{"jawa", "sunda", "betawi", "madura", "minang"};
/// Of the gallery, which only development builds have.
constexpr const char* kNeverSeen = "UI_GALLERY";

// Raised by report alone. The closing line and the exit code in main depend on it.
int problems = 0;
void report(const std::string& problem) {
    std::cout << problem << "\n";
    ++problems;
}

// Returns a copy of its own, since callers pass temporaries whose characters are gone once the
// statement ends.
std::string trimmed(std::string_view line) { return std::string(withoutOuterBlanks(line)); }

// Keys are stored without their "KEY_". A line that breaks a rule is reported and left out, and
// reading goes on, so one run can show many problems. A file that cannot be opened gives an empty
// map.
Texts readLanguage(const fs::path& path) {
    Texts texts;
    std::ifstream file(path);
    int number = 0;
    for (std::string line; std::getline(file, line);) {
        ++number;
        const auto arrow = line.find("==>");
        const std::string place = path.filename().string() + ":" + std::to_string(number);
        // Exactly one arrow may stand in a line; a second would otherwise end up inside the words.
        // Empty lines have none, so they are reported as well.
        if (arrow == line.npos || line.find("==>", arrow + 3) != line.npos) {
            report(place + " is not read: a text stands as KEY_NAME ==> its words");
            continue;
        }
        const std::string key = trimmed(line.substr(0, arrow)), text = trimmed(line.substr(arrow + 3));
        // The chain reports at most one problem for a line, and only its last step stores
        // anything: "KEY_UI_HOME" goes in as "UI_HOME". When a key comes again, emplace keeps the
        // earlier text.
        if (!key.starts_with("KEY_") || key.find("KEY_", 4) != key.npos) report(place + ": \"" + key + "\" is no key");
        else if (text.empty()) report(place + ": the text is empty");
        else if (!texts.emplace(key.substr(4), text).second) report(place + ": " + key + " comes twice");
    }
    return texts;
}

/// "{0}", "_koin_" and line breaks, in alphabetical order: languages may turn them round.
std::vector<std::string> places(const std::string& text) {
    std::vector<std::string> found;
    for (size_t i = 0; i < text.size(); ++i) {
        // The files hold a backslash and an n as two characters, not a real line break.
        if (text.compare(i, 2, "\\n") == 0) found.emplace_back("\\n");
        const char closing = text[i] == '{' ? '}' : text[i] == '_' ? '_' : 0;
        const size_t end = closing ? text.find(closing, i + 1) : text.npos;
        // A space before the closing sign means ordinary writing: "{0} _koin_" gives two places,
        // "_two words_" gives none.
        if (end == text.npos || text.substr(i, end - i).find(' ') != text.npos) continue;
        found.push_back(text.substr(i, end - i + 1));
        // Goes on behind the closing sign; otherwise the last "_" of "_koin_" could open another
        // place.
        i = end;
    }
    // checkTranslation compares these lists directly, so the order in the sentence must not count.
    // Repeats stay: "{0} {0}" does not equal "{0}".
    std::ranges::sort(found);
    return found;
}

std::string joined(const std::vector<std::string>& words) {
    std::string all;
    for (const auto& word : words) all += (all.empty() ? "" : ", ") + word;
    return all;
}

/// Each letter with its number, so that it can be shown.
std::map<char32_t, std::string> lettersOf(const std::string& text) {
    std::map<char32_t, std::string> letters;
    for (size_t i = 0; i < text.size();) {
        const auto first = static_cast<unsigned char>(text[i]);
        const size_t length = first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
        // The first byte of a UTF-8 letter tells its length; the mask removes those length bits.
        // For "é", bytes C3 A9, the length is 2 and the mask 1F, which leaves 3. The next byte
        // adds its lower six bits: 3 << 6 | 0x29 is 0xE9.
        char32_t letter = length == 1 ? first : first & (0xFF >> (length + 1));
        // The second condition keeps a letter that is cut off at the end of the text from reading
        // past it.
        for (size_t k = 1; k < length && i + k < text.size(); ++k) letter = letter << 6 | (text[i + k] & 0x3F);
        letters[letter] = text.substr(i, length);
        i += length;
    }
    return letters;
}
// Blanks, control characters, the no-break space and zero-width marks need no picture in a font.
bool isDrawn(char32_t c) { return c > ' ' && !(c >= 0x200B && c <= 0x200F) && c != 0xA0; }

// Gathers over the whole language first, so that it gets one report with each lacking letter named
// once.
void checkLetters(const std::string& language, const Texts& texts, const std::set<char32_t>& known) {
    std::set<std::string> unknown;
    for (const auto& [key, text] : texts)
        for (const auto& [letter, shown] : lettersOf(text))
            if (isDrawn(letter) && !known.contains(letter)) unknown.insert(shown);
    if (!unknown.empty())
        report("lang_" + language + ".txt: no font of the game has " + joined({unknown.begin(), unknown.end()}));
}

/// "LABEL_ID: belanda jerman" or "LABEL_ID: *": these are right as they stand in English.
class SameWords {
public:
    explicit SameWords(const fs::path& path) {
        std::ifstream file(path);
        for (std::string line; std::getline(file, line);) {
            const auto colon = line.find(':');
            if (line.starts_with('#') || colon == line.npos) continue;
            std::istringstream languages(line.substr(colon + 1));
            // "LABEL_ID: belanda jerman" becomes two pairs. The key has no "KEY_" and is taken up
            // to the colon untrimmed, so a blank before the colon would keep it from matching.
            for (std::string language; languages >> language;) known_.insert({line.substr(0, colon), language});
        }
    }
    bool holds(const std::string& key, const std::string& language) const {
        return known_.contains({key, language}) || known_.contains({key, "*"});
    }

private:
    std::set<std::pair<std::string, std::string>> known_;
};

// A used key ending in "_" stands for a family: "UI_DAY_" names "UI_DAY_1" and "UI_DAY_2", while
// "UI_DAY" names only itself.
bool names(const std::string& used, const std::string& key) {
    return used == key || (used.ends_with('_') && key.starts_with(used));
}

// Looks both ways: used keys need an English text, and English texts need a use. The second way
// covers "UI_" keys only.
void checkUse(const Texts& english, const UsedKeys& used) {
    for (const auto& [name, place] : used)
        if (std::ranges::none_of(english, [&](const auto& text) { return names(name, text.first); }))
            report(place + ": there is no text KEY_" + name);
    for (const auto& [key, text] : english)
        if (key.starts_with("UI_") &&
            std::ranges::none_of(used, [&](const auto& one) { return names(one.first, key); }))
            report("KEY_" + key + " is used nowhere");
}

void checkTranslation(const std::string& language, const Texts& texts, const Texts& english, const SameWords& same) {
    for (const auto& [key, text] : texts) {
        const std::string where = "lang_" + language + ".txt, KEY_" + key + ": ";
        const auto original = english.find(key);
        // Must come before the comparisons below, which read the English text through this
        // iterator.
        if (original == english.end()) {
            report(where + "English has no such text");
            continue;
        }
        const auto wanted = places(original->second), found = places(text);
        if (found != wanted) report(where + "has the places " + joined(found) + ", not " + joined(wanted));
        if (text == original->second && !same.holds(key, language))
            report(where + "is still English; if that is right, name it in tools/texts/same.txt: " + text);
    }
}

/// Texts of our own screens that players of that language never see, or that may still wait.
bool mayLack(const std::string& language, const std::string& key, bool begun) {
    if (key.starts_with("GIVEN_")) return kNotOffered.contains(language);   // config/Wordings.hpp
    // Keys of other kinds may be lacking nowhere, not even in languages that are not offered.
    if (!key.starts_with("UI_")) return false;
    return kNotOffered.contains(language) || key.starts_with(kNeverSeen) || (begun && language != "indonesia");
}

void reportMissing(const std::map<std::string, Texts>& languages, const Texts& english, bool begun) {
    std::map<std::vector<std::string>, std::vector<std::string>> missing;   // keys, by the languages without them
    for (const auto& [key, text] : english) {
        std::vector<std::string> without;
        for (const auto& [language, texts] : languages)
            if (!texts.contains(key) && !mayLack(language, key, begun)) without.push_back(language);
        // The languages come from a sorted map, so the same gap always gives the same list. Ten
        // keys lacking in the same two languages thus make one report, not ten.
        if (!without.empty()) missing[without].push_back(key);
    }
    for (const auto& [where, keys] : missing)
        report(std::to_string(keys.size()) + " texts are missing in " + joined(where) + ":\n    " + joined(keys));
}
}   // namespace

int main(int count, char** words) {
    const std::string root = fs::absolute(count > 1 ? words[1] : ".").string();
    const bool begun = count > 2 && std::string(words[2]) == "--begun";

    std::map<std::string, Texts> languages;
    for (const auto& entry : fs::directory_iterator(root + "/assets/languages")) {
        const std::string name = entry.path().stem().string();
        // "lang_english.txt" has the stem "lang_english" and is kept as "english".
        if (name.starts_with("lang_")) languages[name.substr(5)] = readLanguage(entry.path());
    }
    // Without an English file this makes an empty entry, so the reference is still valid. It also
    // stays valid while the map lives, as nothing is erased.
    const Texts& english = languages[kEnglish];
    const SameWords same(root + "/tools/texts/same.txt");
    const auto letters = lettersOfFonts(root);

    checkUse(english, findUsedKeys(root));
    for (const auto& [language, texts] : languages) {
        if (language != kEnglish) checkTranslation(language, texts, english, same);
        checkLetters(language, texts, letters);
    }
    reportMissing(languages, english, begun);
    std::cout << languages.size() << " languages, " << english.size() << " texts, "
              << (problems ? std::to_string(problems) + " problems" : "all as it should be") << "\n";
    // Not the count itself: systems that keep only eight bits of an exit code would turn 256
    // problems into 0.
    return problems ? 1 : 0;
}
