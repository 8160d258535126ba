/*
 * Turns the commentator's script into a list of sound files and the words to be spoken in each.
 * readScript goes through the rows, remembers the latest heading and lets addRow choose how a row
 * is read; one row can give one, two or three lines. Each line is made of passages with a mood,
 * from which Line::lufs later takes the loudness.
 */
#include "tools/voicegen/script.hpp"

#include <algorithm>
#include <map>
#include <set>

#include "engine/base/files.hpp"
#include "engine/base/log.hpp"
#include "engine/base/texts.hpp"
#include "tools/soundgen/recipe.hpp"

namespace voicegen {
namespace {
/// In LUFS. The stands murmur at -23 and roar at -14.
const std::map<std::string, float> kLoudnessOfMood{
    {"calm", -18}, {"sigh", -17}, {"excited", -16}, {"shout", -14}, {"held", -14}};

/// Cuts the first word off.
std::string takeWord(std::string_view& words) {
    // With no space left, the whole rest is the word and words becomes empty.
    const std::string word(words.substr(0, words.find(' ')));
    words = soundgen::meaning(words.substr(word.size()));
    return word;
}

// "calm Halo / shout Gol" gives two passages, "Halo" in calm and "Gol" in shout.
std::vector<Passage> readPassages(std::string_view words) {
    std::vector<Passage> passages;
    for (const std::string& part : splitAt(words, " / ")) {
        std::string_view rest = part;
        const std::string mood = takeWord(rest);
        // Line::lufs looks moods up with at(), which throws for an unknown one, so they are
        // checked here.
        check(kLoudnessOfMood.contains(mood) && !rest.empty(), "\"", part, "\" is not a mood and some words");
        passages.push_back({mood, std::string(rest)});
    }
    return passages;
}

// "Gol Indah" becomes "Audio_gol_indah.ogg".
std::string phraseFile(std::string key) {
    for (char& letter : key) letter = letter == ' ' ? '_' : char(std::tolower(static_cast<unsigned char>(letter)));
    return text("Audio_", key, ".ogg");
}

// The first line must be added before the moods change, as both come from the same copy.
void addTwice(std::vector<Line>& lines, const std::string& key, std::vector<Passage> passages) {
    lines.push_back({phraseFile(key), passages});
    for (Passage& passage : passages) passage.mood = "excited";
    lines.push_back({phraseFile(key + "_hi"), passages});
}

// Makes three files: the bare name, and "pemain_" with the name, calm and excited.
void addPlayer(std::vector<Line>& lines, std::string_view name) {
    const std::vector<Passage> passages{{"calm", text(name, ',')}};
    lines.push_back({phraseFile(std::string(name)), passages});
    addTwice(lines, text("pemain_", name), passages);
}

void addRow(std::vector<Line>& lines, std::string_view heading, std::string_view row) {
    // Comes before takeWord, which would cut a name of several words apart.
    if (heading == "[players]") return addPlayer(lines, row);
    const std::string name = takeWord(row);
    if (heading == "[slots]") lines.push_back({name + ".ogg", readPassages(row)});
    else if (heading == "[phrases]") lines.push_back({phraseFile(name), readPassages(row)});
    else if (heading == "[phrases twice]") addTwice(lines, name, readPassages(row));
    else fail(name, " stands under the unknown heading \"", heading, '"');
}
}   // namespace

float Line::lufs() const {
    // Lies below every mood. Levels are negative, so the greater is the louder: calm and shout
    // together give -14.
    float loudest = -70;
    for (const Passage& passage : passages) loudest = std::max(loudest, kLoudnessOfMood.at(passage.mood));
    return loudest;
}

std::vector<Line> readScript(const std::string& file) {
    std::vector<Line> lines;
    std::string heading;
    for (const std::string& whole : splitAt(requireFile(file), "\n")) {
        const std::string_view row = soundgen::meaning(whole);
        if (row.starts_with('[')) heading = row;
        else if (!row.empty()) addRow(lines, heading, row);
    }
    // Names can meet across headings, or after phraseFile makes letters small: "Gol" and "gol"
    // would write the same file.
    std::set<std::string> files;
    for (const Line& line : lines) check(files.insert(line.file).second, file, " makes ", line.file, " twice");
    return lines;
}

}   // namespace voicegen
