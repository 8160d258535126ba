#include "tests/screens/Findings.hpp"

#include <fnmatch.h>

#include <algorithm>
#include <regex>
#include <set>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"

namespace {

constexpr size_t kQuoted_bytes = 60;

/// "hub/head/title is cut "Regional League"", and where it was seen first.
struct Finding {
    std::string stop;
    std::set<std::string> languages, sizes;
};
using Findings = std::map<std::string, Finding>;

bool IsMeant(const std::string& finding) {
    static const auto patterns = splitAt(requireFile(WAYS "/meant.txt"), "\n");
    return std::ranges::any_of(patterns, [&](const std::string& pattern) {
        return !pattern.starts_with('#') && fnmatch(pattern.c_str(), finding.c_str(), FNM_EXTMATCH) == 0;
    });
}

void Note(Findings& findings, const Json& widget, const std::string& fault, const Way& way, const Sight& sight,
          const std::string& size) {
    std::string words = widget.at("text");
    std::ranges::replace(words, '\n', ' ');
    const auto line =
        text(widget.at("path").get<std::string>(), " ", fault, " \"", utf8::firstBytes(words, kQuoted_bytes), "\"");
    if (IsMeant(line)) return;
    Finding& finding = findings.try_emplace(line, Finding{sight.stop, {}, {}}).first->second;
    finding.languages.insert(way.language);
    if (!size.empty()) finding.sizes.insert(size);
}

/// Arabic and Hindi have letters of their own: a text with Latin words and none of those has not been translated.
bool IsUntranslated(const std::string& words, const std::string& language) {
    static const std::regex kLatinWord("[A-Za-z]{3}");
    static const std::map<std::string, std::regex> kOwnLetters{
        {"ar", std::regex("\xD8|\xD9")}, {"hi", std::regex("\xE0\xA4")}};   // how UTF-8 begins them
    const auto own = kOwnLetters.find(language);
    return own != kOwnLetters.end() && std::regex_search(words, kLatinWord) && !std::regex_search(words, own->second);
}

void NoteAll(Findings& findings, const Way& way, const Sight& sight) {
    for (const auto& [size, misfits] : sight.misfits)
        for (const Json& misfit : misfits) Note(findings, misfit, misfit.at("fault"), way, sight, size);
    for (const Json& widget : sight.legible)
        if (IsUntranslated(widget.at("text"), way.language)) Note(findings, widget, "is untranslated", way, sight, "");
}

}   // namespace

std::vector<std::string> Faults(std::span<const Way> ways) {
    Findings findings;
    for (const Way& way : ways)
        for (const Sight& sight : way.sights) NoteAll(findings, way, sight);
    std::vector<std::string> lines;
    for (const auto& [line, finding] : findings) {
        lines.push_back(finding.stop + ": " + line);
        for (const auto* where : {&finding.languages, &finding.sizes})
            for (const std::string& name : *where) lines.back() += " " + name;
    }
    std::ranges::sort(lines);
    return lines;
}

std::vector<std::string> NotReached(std::span<const Way> ways) {
    std::map<std::string, bool> parts;
    for (const Way& way : ways)
        for (const auto& [path, shown] : way.parts) parts[path] |= shown;
    std::vector<std::string> missing;
    for (const auto& [path, shown] : parts) {
        const auto holdsIt = [&](const std::string& outer) { return path.starts_with(outer + "/"); };
        if (!shown && std::ranges::none_of(missing, holdsIt)) missing.push_back(path);
    }
    std::erase_if(missing, [](const std::string& path) { return IsMeant(path + " is not reached"); });
    return missing;
}
