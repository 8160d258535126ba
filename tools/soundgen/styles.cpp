/*
 * Parses the text of the styles into Style records. A line that begins with "style " opens a block
 * and the lines after it fill the newest one, their first word choosing the field. Lines with an
 * unknown first word are kept as they are for the score. At the end each block is checked for the
 * lists that composing draws from.
 */
#include "tools/soundgen/styles.hpp"

#include <sstream>

#include "engine/base/log.hpp"
#include "tools/soundgen/recipe.hpp"

namespace soundgen {

// Stops at the end or at the first word that does not read as a T.
template <class T>
static std::vector<T> restOf(std::istringstream& words) {
    std::vector<T> all;
    for (T word; words >> word;) all.push_back(word);
    return all;
}

static Style::Accompaniment accompaniment(const std::string& how, std::istringstream& words) {
    Style::Accompaniment part{
        .how = how, .name = {}, .instrument = {}, .level = 0, .place = 0, .patterns = {}, .later = false};
    words >> part.name >> part.instrument >> part.level >> part.place;
    part.patterns = restOf<std::string>(words);
    // "x.x. xx.. later" gives two patterns and the flag. The word is taken off before the check,
    // so that "later" alone does not pass for a pattern.
    if (!part.patterns.empty() && part.patterns.back() == "later") part.later = true, part.patterns.pop_back();
    check(!part.patterns.empty(), how, " ", part.name, " needs a pattern");
    return part;
}

// Lines for teams, chords and accompaniments add up; keys, lead, rhythm and ending replace what an
// earlier line of the block gave.
static void read(Style& style, const std::string& line) {
    std::istringstream words(line);
    std::string what;
    words >> what;
    if (what == "teams")
        for (auto& file : restOf<std::string>(words)) style.files.push_back(file);
    else if (what == "units") words >> style.units;
    else if (what == "keys") style.keys = restOf<float>(words);
    else if (what == "lead") style.leads = restOf<std::string>(words);
    else if (what == "second") words >> style.second;
    else if (what == "chords") style.chords.push_back(restOf<int>(words));
    else if (what == "rhythm") style.rhythms = restOf<std::string>(words);
    else if (what == "ending") style.endings = restOf<std::string>(words);
    else if (what == "strum" || what == "bass" || what == "drum" || what == "pulse")
        style.parts.push_back(accompaniment(what, words));
    else style.head.push_back(line);
}

std::vector<Style> readStyles(const std::string& text, const std::string& file) {
    std::vector<Style> all;
    std::istringstream lines(text);
    for (std::string whole; std::getline(lines, whole);) {
        const std::string line(meaning(whole));
        if (line.empty()) continue;
        if (line.starts_with("style ")) all.emplace_back().name = line.substr(6);
        else check(!all.empty(), file, ": the first line must name a style"), read(all.back(), line);
        // The teams' lines stay out of the text. It goes into the source of an anthem, so adding a
        // team to a style leaves the sources of the others equal.
        if (!line.starts_with("teams ")) all.back().text += line + "\n";
    }
    // compose() shuffles the rhythms and keeps two, and picks from the other lists, so none may be
    // empty.
    for (const Style& style : all)
        check(!style.keys.empty() && !style.leads.empty() && !style.chords.empty() && style.rhythms.size() > 1 &&
                  !style.endings.empty(),
              file, ": \"", style.name, "\" needs keys, lead, chords, two rhythms and an ending");
    return all;
}

}   // namespace soundgen
