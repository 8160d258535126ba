/*
 * Reads the game's C++ files as bare words and concludes from neighbouring words what is declared,
 * set, called or added. The text is first cut into words, then small checks look a few words to
 * either side of a position, and the constructor gathers their answers over the whole tree.
 * References are judged only after the last file, since one file may set what another declares.
 */
#include "tests/wiring/Sources.hpp"

#include <algorithm>
#include <filesystem>
#include <span>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"

namespace {
using Words = std::span<const std::string>;

bool IsLetter(char sign) { return std::isalnum(static_cast<unsigned char>(sign)) || sign == '_'; }
bool IsAny(const std::string& word, std::initializer_list<std::string_view> these) {
    return std::ranges::find(these, word) != these.end();
}

/// Names and signs, without comments and quoted texts. Empty words at both ends allow a look to either side.
std::vector<std::string> WordsOf(std::string_view code) {
    // The checks look up to six words back, so the margin must stay wider than that.
    constexpr size_t kMargin = 8;
    std::vector<std::string> words(kMargin);
    for (size_t at = 0, end = 0; at < code.size(); at = end) {
        end = at + 1;
        if (code.substr(at, 2) == "//") {
            // Without a further line break this is npos, which also ends the loop.
            end = code.find('\n', at);
        } else if (code[at] == '"' || code[at] == '\'') {
            while (end < code.size() && code[end] != code[at] && code[end] != '\n') end += code[end] == '\\' ? 2 : 1;
            ++end;
        } else if (code[at] != ' ' && code[at] != '\n') {
            while (IsLetter(code[at]) && end < code.size() && IsLetter(code[end])) ++end;
            // Kept whole so that `a == b` does not look like the assignment `a =`.
            if (IsAny(std::string(code.substr(at, 2)), {"==", "::", "->"})) ++end;
            words.emplace_back(code.substr(at, end - at));
        }
    }
    words.resize(words.size() + kMargin);
    return words;
}

/// `Ref<Widget> a, b;` and `std::vector<Ref<Widget>> a, b;` give a and b. `at` is the word "Ref".
std::vector<std::string> NamesDeclared(Words words, size_t at) {
    if (words[at + 2] == "Player_Script") return {};   // men are chosen in play, never by a scene
    const bool isList = words[at - 2] == "vector";
    // Only the start of a declaration counts; after `(` or `,` it would be a parameter. In `;
    // std::vector<Ref<` the `;` stands five words before Ref.
    if (!IsAny(words[at - (isList ? 5 : 1)], {";", "{", "}", ":"})) return {};
    std::vector<std::string> names;
    // A name followed by anything but a comma or semicolon ends the list, so a function that
    // returns a Ref gives none.
    for (at += isList ? 5 : 4; IsLetter(words[at][0]) && IsAny(words[at + 1], {",", ";"}); at += 2) {
        names.push_back(words[at]);
        if (words[at + 1] == ";") break;
    }
    return names;
}

/// It is assigned, filled, given in a constructor's list, or named as a member: `&Class::name`, `PART(name)`.
bool IsSetAt(Words words, size_t at) {
    const std::string &before = words[at - 1], &after = words[at + 1];
    if (after == "=" || (after == "(" && IsAny(before, {":", ","}))) return true;
    if (after == "." && IsAny(words[at + 2], {"push_back", "emplace_back", "insert", "assign", "resize"})) return true;
    if (before == "::" && words[at - 3] == "&") return true;
    if (before == "." && words[at - 3] == "&") return true;   // its address is taken
    // `exchange(name, other)` fills it, whereas `exchange(name, {})` merely empties it.
    if (before == "(" && words[at - 2] == "exchange") return after == "," && words[at + 2] != "{";
    // The macro stands two words back in `PART(name)`, four in `PART(Class, name)`.
    const std::string& macro = words[at - (before == "," ? 4 : 2)];
    return after == ")" && (macro.ends_with("PART") || macro.ends_with("FIELD") || macro == "LESSON");
}

/// It is called or handed on, not just declared, defined or exposed.
bool IsCalledAt(Words words, size_t at, bool inHeader) {
    const std::string& before = words[at - 1];
    // Exposing is no call: quoted texts leave no word, so in `handler("Go", &Class::Go)` the word
    // handler stands six before the last Go.
    if (before == "::" && words[at - 3] == "&") return words[at - 6] != "handler";
    if (words[at + 1] != "(") return false;
    if (before == "::") return !IsAny(words[at - 3], {"void", "Routine"});
    return !IsAny(before, {"void", "Routine"}) && !(inHeader && before == ",");
}
}   // namespace

Sources::Sources(const std::string& top) {
    namespace fs = std::filesystem;
    std::set<std::string> set, used;
    std::set<std::pair<std::string, std::string>> declared;
    for (auto entry = fs::recursive_directory_iterator(top); entry != end(entry); ++entry) {
        const std::string file = entry->path().lexically_relative(top);
        // Paths are relative to the top, so only folders directly below it are passed over, not an
        // `assets` deeper down.
        if (IsAny(file, {"assets", "build", "tests", ".git"})) entry.disable_recursion_pending();
        if (!file.ends_with(".hpp") && !file.ends_with(".cpp")) continue;
        const auto words = WordsOf(requireFile(entry->path()));
        const bool inHeader = file.ends_with(".hpp");
        for (size_t at = 0; at < words.size(); ++at) {
            // This also skips the empty margin words, so the looks to either side stay within the
            // list.
            if (!IsLetter(words[at][0])) continue;
            if (IsSetAt(words, at)) set.insert(words[at]);
            if (IsCalledAt(words, at, inHeader)) called.insert(words[at]);
            if (!inHeader) used.insert(words[at]);
            if (words[at + 1] != "<") continue;
            if (words[at] == "Instance") singletons[words[at + 2]] = file;
            if (words[at] == "add") added.insert(words[at + 2]);
            if (words[at] == "Ref" && inHeader)
                for (const std::string& name : NamesDeclared(words, at)) declared.emplace(file, name);
        }
    }
    // A name set in any class clears the same name in all others. The set is sorted, so findings
    // come by file, then by name.
    for (const auto& [file, name] : declared)
        if (used.contains(name) && !set.contains(name)) referencesNeverSet.push_back(text(name, " of ", file));
}
