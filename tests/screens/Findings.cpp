/*
 * Turns what the ways have gathered into sorted lines for a report. Faults hands each sight to
 * NoteAll, which takes the misfits as they are and checks the legible words against the vocabulary
 * of the sight's language. Note then drops what meant.txt allows and merges equal findings from
 * several stops, languages and sizes into one. The patterns, stadiums and vocabularies are read at
 * first use and kept in static variables, so later changes to those files are not seen in the same
 * run. NotReached works apart from this, on the parts that the ways have listed.
 */
#include "tests/screens/Findings.hpp"

#include <fnmatch.h>
#include <unicode/dtfmtsym.h>
#include <unicode/locdspnm.h>
#include <unicode/locid.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <algorithm>
#include <memory>
#include <set>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"

namespace {

// Counted in bytes and not in letters. Texts that differ only after this length give the same
// line, and so a single finding.
constexpr size_t kQuoted_bytes = 120;

/// "hub/head/title is cut "Regional League"", and where it was seen first.
struct Finding {
    // The finding's line is the key of the map, so only what varies between its sightings is kept
    // here.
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

void Note(Findings& findings, const Json& widget, const std::string& fault, const Sight& sight,
          const std::string& size) {
    std::string words = widget.at("text");
    // A finding must stay on one line, both for the report and for the patterns, which are lines
    // themselves.
    std::ranges::replace(words, '\n', ' ');
    const auto line =
        text(widget.at("path").get<std::string>(), " ", fault, " \"", utf8::firstBytes(words, kQuoted_bytes), "\"");
    // Tried bare and with the language in front, so a pattern can allow something everywhere or,
    // as "de: ...", in German alone.
    if (IsMeant(line) || IsMeant(text(sight.language, ": ", line))) return;
    // An entry that exists is left as it is, so the stop remains the one where the finding was
    // seen first.
    Finding& finding = findings.try_emplace(line, Finding{sight.stop, {}, {}}).first->second;
    finding.languages.insert(sight.language);
    if (!size.empty()) finding.sizes.insert(size);
}

/// The words in Latin letters, small. Shorter ones than three letters are units, codes and keys.
std::set<std::string> LatinWords(const std::string& line) {
    std::set<std::string> found;
    icu::UnicodeString word;
    // Closes the word at hand. It runs at each character that is no Latin letter, so several in a
    // row merely close empty words.
    const auto end = [&] {
        std::string small;
        if (word.countChar32() >= 3) found.insert(word.foldCase().toUTF8String(small));
        word.remove();
    };
    const auto all = icu::UnicodeString::fromUTF8(line);
    for (int32_t i = 0; i < all.length(); i = all.moveIndex32(i, 1)) {
        UChar32 c = all.char32At(i);
        // Both Turkish letters become a plain i, since case folding would keep them apart: "KIZ"
        // folds to "kiz", but "kız" would keep its dotless letter.
        if (c == U'İ' || c == U'ı') c = 'i';
        // The upper range has the Vietnamese letters. Without it "tiếng" would fall into "ti" and
        // "ng", both too short to be checked.
        if (u_isalpha(c) && c < 0x2000 && (c < 0x250 || c >= 0x1E00)) word.append(c);
        else end();
    }
    // The last word has no character after it that would close it.
    end();
    return found;
}

// Column numbers in teams.tsv, counted from 0; Alias and Code follow Name as 4 and 5.
enum { Writer, Name = 3, Alias, Code, Stadium = 14, Players = 19 };
std::vector<std::vector<std::string>> Teams() {
    std::vector<std::vector<std::string>> teams;
    for (const std::string& line : splitAt(requireFile(WAYS "/../../assets/content/teams.tsv"), "\n"))
        if (auto fields = splitAt(line, "\t"); fields.size() > Players && fields[Writer].starts_with("Save"))
            teams.push_back(std::move(fields));
    return teams;
}

/// People, clubs, towns. Countries only as the language calls them.
std::string NamesOfContent(bool english) {
    std::string names;
    for (const auto& team : Teams()) {
        names += text(team[Code], " ", team[Players], " ");
        // An English country name is thus unknown to the other languages, and is reported where it
        // is shown in one of them.
        if (english || team[Writer].find("Country") == std::string::npos)
            names += text(team[Name], " ", team[Alias], " ");
    }
    return names;
}

/// A stadium's name counts as a whole: "Seoul World Cup Stadium" has words that need their translation elsewhere.
std::string WithoutStadiums(const std::string& words) {
    static const auto stadiums = [] {
        std::vector<icu::UnicodeString> all;
        for (const auto& team : Teams()) all.push_back(icu::UnicodeString::fromUTF8(team[Stadium]).foldCase());
        // The longest go first: if "Park" were taken out before "Park Arena", "Arena" would be
        // left over as an untranslated word.
        std::ranges::sort(all, std::greater(), &icu::UnicodeString::length);   // some are a part of others
        return all;
    }();
    // Folding turns İ into an i and a combining dot, at which LatinWords would break "İstanbul"
    // into "i" and "stanbul".
    auto rest = icu::UnicodeString::fromUTF8(words).findAndReplace(u"İ", u"i").foldCase();
    // A space and not nothing, or the words on both sides would grow together.
    for (const auto& stadium : stadiums) rest.findAndReplace(stadium, " ");
    std::string left;
    return rest.toUTF8String(left);
}

/// Countries and months, which come from ICU.
std::string NamesOfWorld(const icu::Locale& locale) {
    icu::UnicodeString names, name;
    // A screen may show either form of a country's name, so both belong to the vocabulary.
    for (UDisplayContext length : {UDISPCTX_LENGTH_FULL, UDISPCTX_LENGTH_SHORT}) {
        const std::unique_ptr<icu::LocaleDisplayNames> countries(
            icu::LocaleDisplayNames::createInstance(locale, &length, 1));
        for (const char* const* code = icu::Locale::getISOCountries(); *code; ++code)
            names.append(countries->regionDisplayName(*code, name)).append(' ');
    }
    UErrorCode problem = U_ZERO_ERROR;
    int32_t count = 0;
    const icu::DateFormatSymbols symbols(locale, problem);
    const icu::UnicodeString* months =
        symbols.getMonths(count, icu::DateFormatSymbols::FORMAT, icu::DateFormatSymbols::ABBREVIATED);
    for (int32_t i = 0; i < count; ++i) names.append(months[i]).append(' ');
    std::string all;
    return names.toUTF8String(all);
}

const std::set<std::string>& WordsOf(const std::string& language) {
    // Built for every language at the first call, whichever one is asked for.
    static const auto vocabularies = [] {
        std::map<std::string, std::set<std::string>> all;
        for (const auto& [code, file] : kLanguages) {
            all[code] = LatinWords(text(NamesOfContent(code == std::string("en")), NamesOfWorld(icu::Locale(code))));
            const auto lines = requireFile(text(WAYS "/../../assets/languages/lang_", file, ".txt"));
            // Only what follows the arrow counts. A line without one gives an empty text, as npos
            // is cut down to the line's length. The files write a line break as a backslash and an
            // n, so "Los\nJetzt" must be split there, or its second word would be "njetzt".
            for (const std::string& line : splitAt(lines, "\n"))
                for (const std::string& part : splitAt(line.substr(std::min(line.find(" ==> "), line.size())), "\\n"))
                    all[code].merge(LatinWords(part));
        }
        return all;
    }();
    return vocabularies.at(language);
}

/// A word that the language's file does not have comes from elsewhere, where nobody translates it.
bool IsUntranslated(const std::string& words, const std::string& language) {
    // Both sets are sorted, as includes requires. Words are compared singly, not as sentences, and
    // a text without Latin words is never reported, since the empty set is part of any other.
    return !std::ranges::includes(WordsOf(language), LatinWords(WithoutStadiums(words)));
}

void NoteAll(Findings& findings, const Sight& sight) {
    for (const auto& [size, misfits] : sight.misfits)
        for (const Json& misfit : misfits) Note(findings, misfit, misfit.at("fault"), sight, size);
    for (const Json& widget : sight.legible)
        if (IsUntranslated(widget.at("text"), sight.language)) Note(findings, widget, "is untranslated", sight, "");
}

}   // namespace

std::vector<std::string> Faults(std::span<const Way> ways) {
    Findings findings;
    for (const Way& way : ways)
        for (const auto* sights : {&way.sights, &way.inOthers})
            for (const Sight& sight : *sights) NoteAll(findings, sight);
    std::vector<std::string> lines;
    for (const auto& [line, finding] : findings) {
        // The stop goes in front, so that sorting puts the findings of one stop together, as in:
        // home.rank: hub/title is cut "League" de fr 1280x800.
        lines.push_back(finding.stop + ": " + line);
        for (const auto* where : {&finding.languages, &finding.sizes})
            for (const std::string& name : *where) lines.back() += " " + name;
    }
    std::ranges::sort(lines);
    return lines;
}

std::vector<std::string> NotReached(std::span<const Way> ways) {
    std::map<std::string, bool> parts;
    // It is enough that one way has shown a part, even if the others only know of it.
    for (const Way& way : ways)
        for (const auto& [path, shown] : way.parts) parts[path] |= shown;
    std::vector<std::string> missing;
    for (const auto& [path, shown] : parts) {
        // The map is sorted, so "hub" comes before "hub/rank" and is already in the list. The
        // slash keeps "hub2" from counting as a part of "hub".
        const auto holdsIt = [&](const std::string& outer) { return path.starts_with(outer + "/"); };
        if (!shown && std::ranges::none_of(missing, holdsIt)) missing.push_back(path);
    }
    // Done last, so that a part which is meant to be missing still keeps those within it out of
    // the list.
    std::erase_if(missing, [](const std::string& path) { return IsMeant(path + " is not reached"); });
    return missing;
}
