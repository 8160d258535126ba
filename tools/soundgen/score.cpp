/*
 * Turns a written piece of music into sound. readScore() hands each line to read(), which changes
 * a setting, adds a part or appends notes to one, each part keeping in `end` the beat it has
 * reached. play() makes a copy, lets breathe() loosen its notes and has render() sound them.
 * There, parts with a program number or the drum kit go to the sound font together, while the
 * others are built stroke by stroke; then all are brought to their levels and mixed. Times are in
 * beats until render() and sound() turn them into seconds.
 */
#include "tools/soundgen/score.hpp"

#include <algorithm>
#include <map>
#include <numbers>
#include <sstream>

#include "engine/base/chance.hpp"
#include "engine/base/log.hpp"
#include "tools/soundgen/font.hpp"
#include "tools/soundgen/level.hpp"
#include "tools/soundgen/recipe.hpp"
#include "tools/soundgen/strokes.hpp"

namespace soundgen {

// ---- pitches --------------------------------------------------------------------------------------------------------

struct Scale {
    std::string_view name;
    // Above the first step and within one octave; pitch() adds the octaves.
    std::vector<float> cents;
};
static const Scale kScales[] = {
    {"major", {0, 200, 400, 500, 700, 900, 1100}},
    {"minor", {0, 200, 300, 500, 700, 800, 1100}},
    {"dorian", {0, 200, 300, 500, 700, 900, 1000}},
    {"mixolydian", {0, 200, 400, 500, 700, 900, 1000}},
    {"hijaz", {0, 100, 400, 500, 700, 800, 1000}},
    {"pentatonic", {0, 200, 400, 700, 900}},
    {"in", {0, 100, 500, 700, 800}},
    {"slendro", {0, 231, 474, 717, 955}},
    {"pelog", {0, 120, 258, 675, 785}},
};

void Score::scale(std::string_view name) {
    const auto found = std::ranges::find(kScales, name, &Scale::name);
    check(found != std::end(kScales), "there is no scale \"", name, "\"");
    cents_ = found->cents;
}

// Degrees count from 0 and may be negative, where plain division would round the wrong way. With
// seven steps, degree -1 gives octave -1 and step 6, in major 11 - 12 = one semitone below the
// key. Degree 9 gives octave 1 and step 2, 16 semitones above it.
float Score::pitch(int degree) const {
    const int size = steps(), octave = degree >= 0 ? degree / size : -((size - 1 - degree) / size);
    return key + float(octave) * 12 + cents_[size_t(degree - octave * size)] / 100;
}

// Roots count from 1, as they are written, and degrees from 0. Root 5 gives 4, 6 and 8, in major
// 7, 11 and 14 semitones above the key.
std::vector<int> Score::chord(int root) const {
    if (steps() == 7) return {root - 1, root + 1, root + 3};
    return {root - 1, root + 1};   // scales of five notes: two that stand apart
}

// ---- lines ----------------------------------------------------------------------------------------------------------

Score::Part& Score::part(std::string_view name) {
    // A part must be declared by a `part` line before any line that plays it.
    const auto found = std::ranges::find(parts, name, &Part::name);
    check(found != parts.end(), "there is no part \"", name, "\"");
    return *found;
}

// The remainder is taken to the nearest multiple, so 3.999 counts as beat 4 too. In a bar of four,
// beat 8 gets 0.9, beat 6 gets 0.75 and beat 6.5 gets 0.62.
static float accent(double beat, int bar) {
    if (std::abs(std::remainder(beat, double(bar))) < 0.01) return 0.9f;
    return std::abs(std::remainder(beat, 1)) < 0.01 ? 0.75f : 0.62f;
}

// Each word lasts one beat, which its signs share equally; octave marks and sharps take no time.
// So "1'3" is two notes of half a beat, the first an octave up.
void Score::melody(Part& part, std::string_view words) {
    std::istringstream beats{std::string(words)};
    for (std::string word; beats >> word;) {
        // A bar line takes no time and only checks the count. The tolerance is for lengths such as
        // 1/3, which do not add up exactly.
        if (word == "|") {
            check(std::abs(std::remainder(part.end, double(bar))) < 0.01, "no bar ends at beat ", part.end, " of ",
                  part.name);
            continue;
        }
        const auto marks = std::ranges::count_if(word, [](char c) { return c == '\'' || c == ',' || c == '#'; });
        const double length = 1.0 / double(word.size() - size_t(marks));
        for (size_t i = 0; i < word.size(); ++i, part.end += length) {
            // Reaches back over words and bar lines. `continue` still runs the loop's step, so
            // time passes for dots and rests.
            if (word[i] == '.' && !part.notes.empty()) part.notes.back().length += length;
            if (word[i] == '.' || word[i] == '0') continue;
            // Scales of five steps know only 1 to 5. This also refuses a mark without a note
            // before it.
            check(word[i] > '0' && word[i] <= '0' + steps(), "\"", word, "\" is no note of ", part.name);
            float key = pitch(word[i] - '1');
            // Marks add up, so two quotes are two octaves. Moving `i` here leaves `part.end`
            // alone, which is why marks take no time.
            for (; i + 1 < word.size() && (word[i + 1] == '\'' || word[i + 1] == ',' || word[i + 1] == '#'); ++i)
                key += word[i + 1] == '\'' ? 12.0f : word[i + 1] == ',' ? -12.0f : 1.0f;
            part.notes.push_back({part.end, length, key, accent(part.end, bar)});
        }
    }
}

/// Moved by octaves until it lies within half an octave of the centre: chords follow each other without leaps.
static float near(float key, float centre) { return key - 12 * std::round((key - centre) / 12); }

namespace {
struct BarStroke {
    // Which stroke it is; bass() chooses its note by it.
    char sign;
    double at, length;   ///< from the start of its bar
};
}   // namespace

/// "x-.x": a dot is a rest, a hyphen holds the stroke before it.
static std::vector<BarStroke> strokesOf(std::string_view pattern, double bar) {
    // The signs share the bar equally. In a bar of four, "x-.x" gives a stroke at 0 that lasts 2
    // beats and one at 3 that lasts 1.
    const double step = bar / double(pattern.size());
    std::vector<BarStroke> strokes;
    for (size_t i = 0; i < pattern.size(); ++i) {
        if (pattern[i] == '.' || pattern[i] == '-') continue;
        // When hyphens run to the end nothing is found, and the stroke lasts until the end of the
        // pattern.
        const size_t end = std::min(pattern.find_first_not_of('-', i + 1), pattern.size());
        strokes.push_back({pattern[i], double(i) * step, double(end - i) * step});
    }
    return strokes;
}

// One bar for each chord, with the whole pattern in it.
void Score::strum(Part& part, std::string_view pattern, const std::vector<int>& chords) {
    for (int root : chords) {
        for (const auto& stroke : strokesOf(pattern, bar)) {
            const double at = part.end + stroke.at;
            // The notes of a chord follow each other with exactly the same `at`, by which
            // breathe() knows that they belong together.
            for (int degree : chord(root))
                part.notes.push_back({at, stroke.length * 0.95, near(pitch(degree), 62), accent(at, bar) - 0.1f});
        }
        part.end += bar;
    }
}

void Score::bass(Part& part, std::string_view pattern, const std::vector<int>& chords) {
    for (int root : chords) {
        // Only the root is moved near 41. The fifth ('f') and the octave ('o') are added
        // afterwards, so they always lie above it.
        const float low = near(pitch(root - 1), 41);
        for (const auto& stroke : strokesOf(pattern, bar)) {
            const double at = part.end + stroke.at;
            const float up = stroke.sign == 'f' ? 7.0f : stroke.sign == 'o' ? 12.0f : 0.0f;
            part.notes.push_back({at, stroke.length * 0.9, low + up, accent(at, bar)});
        }
        part.end += bar;
    }
}

// The key of a drum note is the letter itself; kitKey() or stroke() makes a drum of it later. Only
// a dot is silent here, and there are no hyphens to hold a stroke.
void Score::drum(Part& part, std::string_view pattern, int times) {
    const double step = double(bar) / double(pattern.size());
    for (; times > 0; --times, part.end += bar)
        for (size_t i = 0; i < pattern.size(); ++i) {
            const double at = part.end + double(i) * step;
            if (pattern[i] != '.') part.notes.push_back({at, step, float(pattern[i]), accent(at, bar)});
        }
}

// Notes get their keys and accents as they are read, so key, scale and bar must stand above the
// lines they are meant for. Tempo and room are used only when the score is played and hold for all
// of it.
void Score::read(std::string_view line) {
    std::istringstream words{std::string(line)};
    std::string what, name;
    words >> what;
    const auto rest = [&] {
        std::string text;
        std::getline(words, text);
        return text;
    };
    const auto chords = [&] {
        std::vector<int> all;
        for (int root; words >> root;) all.push_back(root);
        return all;
    };
    if (what == "tempo") words >> tempo;
    else if (what == "key") words >> key;
    else if (what == "bar") words >> bar;
    else if (what == "room") words >> room;
    else if (what == "loop") loop = true;
    else if (what == "scale") words >> name, scale(name);
    else if (what == "part") {
        Part& part = parts.emplace_back();
        words >> part.name >> part.instrument >> part.level >> part.place;
        // Written in percent: 50 becomes 0.5.
        part.place /= 100;
        check(bool(words), "\"", line, "\" needs a name, an instrument, a level and a place");
    } else if (what == "strum" || what == "bass") {
        std::string pattern;
        words >> name >> pattern;
        if (what == "strum") strum(part(name), pattern, chords());
        else bass(part(name), pattern, chords());
    } else if (what == "drum") {
        // Keeps "x1" if the line ends after the pattern. Of "x4" only the number behind the x is
        // read.
        std::string pattern, times = "x1";
        words >> name >> pattern >> times;
        drum(part(name), pattern, std::atoi(times.c_str() + 1));
    } else {
        // Any other word is taken for the name of a part, so a misspelt command is reported as a
        // missing part.
        melody(part(what), rest());
    }
}

// ---- sound ----------------------------------------------------------------------------------------------------------

/// Letters of the drum kit.
static int kitKey(char letter) {
    // Small and capital letters are different drums: 's' is 38 and 'S' is 86.
    static const std::map<char, int> keys = {
        {'b', 36}, {'s', 38}, {'h', 42}, {'o', 46}, {'c', 49}, {'t', 45}, {'T', 48}, {'F', 41},
        {'r', 51}, {'m', 54}, {'k', 56}, {'x', 37}, {'g', 64}, {'G', 62}, {'n', 63}, {'a', 67},
        {'A', 68}, {'w', 76}, {'W', 77}, {'v', 82}, {'S', 86}, {'B', 87}, {'i', 81}, {'p', 39}};
    const auto found = keys.find(letter);
    check(found != keys.end(), "the drum kit has no \"", letter, "\"");
    return found->second;
}

// What the key means depends on the instrument: a pitch, for kendang the letter of the stroke, and
// for clap a seed, so that the same letter always claps alike.
static Wave stroke(const std::string& instrument, float key) {
    if (instrument == "saron") return saron(key);
    if (instrument == "bonang") return bonang(key);
    if (instrument == "gong") return gong(key);
    if (instrument == "kendang") return kendang(char(key));
    if (instrument == "clap") return clap(uint32_t(key));
    fail("there is no instrument \"", instrument, "\"");
}

Stage Score::sound(const Part& part, double seconds) const {
    Stage stage(seconds);
    std::map<float, Wave> strokes;   // each is worked out once
    for (const Note& note : part.notes) {
        // A new entry is an empty wave, which shows that it still has to be made. The lengths of
        // notes are not used: these strokes ring as long as they do.
        auto& wave = strokes[note.key];
        if (wave.empty()) wave = stroke(part.instrument, note.key);
        stage.add(wave, note.at * 60 / tempo, note.loud, part.place);
    }
    return stage;
}

static bool fromFont(const std::string& instrument) {
    return instrument == "kit" || std::isdigit(static_cast<unsigned char>(instrument[0]));
}

/// Of one part among others: half the work of measuring both sides.
static float levelOf(const Stage& stage) {
    // Where both sides are x this gives √2 x, whose square is the power of the two together.
    Wave middle(stage.size());
    for (size_t i = 0; i < middle.size(); ++i)
        middle[i] = (stage.left[i] + stage.right[i]) * std::numbers::sqrt2_v<float> / 2;
    return loudness(middle, middle, true, Loudness::Whole);
}

/// Strings that a hand sweeps over: guitars and their kin, harps, kotos.
static bool isStrummed(const std::string& instrument) {
    // A name such as "saron" gives 0, which is in none of the ranges.
    const int program = std::atoi(instrument.c_str());
    return instrument != "kit" &&
           ((program >= 24 && program <= 31) || program == 46 || (program >= 105 && program <= 108));
}

/// From notes on a grid to people who play them: nobody is exactly in time or always equally loud, phrases of four bars
/// rise and sink, and a chord is strummed, down on the beat and up after it.
void Score::breathe() {
    // Seeded by the score itself, so it is played the same way each time.
    Chance chance(uint64_t(tempo * 100) + parts.size());
    // At tempo 120 a second has 2 beats, so 0.011 s become 0.022 beats.
    const double second = tempo / 60;   // in beats
    for (Part& part : parts) {
        const bool drums = part.drums();
        const float loose_s = drums ? 0.005f : 0.011f, uneven = drums ? 0.07f : 0.06f;
        const double late = chance.real(0, drums ? 0.002f : 0.008f) * second;   // everybody has a place in the beat
        // The places as written. Notes are moved in the loop below, and then neighbours of one
        // chord would no longer compare equal.
        std::vector<double> on(part.notes.size());
        for (size_t i = 0; i < part.notes.size(); ++i) on[i] = part.notes[i].at;
        for (size_t i = 0, string = 0; i < part.notes.size(); ++i) {
            Note& note = part.notes[i];
            string = i > 0 && on[i] == on[i - 1] ? string + 1 : 0;
            const double phrase = std::fmod(on[i], 4.0 * bar) / (4.0 * bar);
            // Adds from -0.07 to 0.07, most at 0.4 of the phrase. From 0.8 on it stays at the
            // lowest: in bars of four, the peak is at beat 6.4 and the rise and fall is over at
            // 12.8.
            if (!drums) note.loud += 0.14f * float(std::sin(std::numbers::pi * std::min(phrase * 1.25, 1.0))) - 0.07f;
            note.loud = std::clamp(note.loud + chance.real(-uneven, uneven), 0.15f, 1.0f);
            note.at += late + chance.real(-loose_s, loose_s) * second;
            if (isStrummed(part.instrument)) {
                const bool down = std::abs(std::remainder(on[i], 1)) < 0.01;
                // On the beat the notes of a chord come 0, 16 and 32 ms late, off the beat in the
                // opposite order.
                note.at += (down ? double(string) : 2.0 - double(string)) * 0.016 * second;
            }
            // Looseness could put the first notes before the start.
            note.at = std::max(note.at, 0.0);
        }
    }
}

Stage Score::play(double tail_s) const {
    // A copy, so that the score stays as written and playing it again does not loosen it twice.
    Score played = *this;
    played.breathe();
    return played.render(tail_s);
}

Stage Score::render(double tail_s) const {
    double beats = 0;
    // By where the parts end and not by their last notes, so that closing rests count.
    for (const Part& part : parts) beats = std::max(beats, part.end);
    const double seconds = beats * 60 / tempo;

    std::vector<FontPart> fontParts;
    for (const Part& part : parts) {
        if (!fromFont(part.instrument)) continue;
        const bool kit = part.instrument == "kit";
        FontPart& font =
            fontParts.emplace_back(FontPart{kit ? 0 : std::atoi(part.instrument.c_str()), kit, part.place, {}});
        for (const Note& note : part.notes)
            font.notes.push_back({note.at * 60 / tempo, note.length * 60 / tempo,
                                  kit ? float(kitKey(char(note.key))) : note.key, note.loud});
    }
    // All at once, and one stage comes back for each of these parts, in their order.
    auto fromFontStages = playFont(fontParts, seconds + tail_s);

    // A loop is just as long as its beats, with no tail, or it would come round late.
    Stage all(loop ? seconds : seconds + tail_s, loop);
    size_t font = 0;
    for (const Part& part : parts) {
        // `font` moves on only for parts from the font, as in the loop above; both must choose
        // them alike.
        Stage stage = fromFont(part.instrument) ? std::move(fromFontStages[font++]) : sound(part, seconds + tail_s);
        const float now = levelOf(stage);
        // Measuring first makes a level mean the same for every instrument: a part at level -6
        // that measures -30 gets -23 - 6 + 30 = 1 dB. A part that is practically silent is left
        // out, since it would get an enormous gain.
        if (now > -69) all.add(stage, 0, gainOf(-23 + part.level - now));
    }
    all.room(1.1f, room);
    all.widen(1.8f);
    return all;
}

Score readScore(const std::string& text, const std::string& file) {
    Score score;
    std::istringstream lines(text);
    int number = 0;
    for (std::string whole; std::getline(lines, whole);) {
        // Counts empty lines and comments too, so that the number in a message is that of the
        // file.
        ++number;
        const auto line = meaning(whole);
        if (line.empty()) continue;
        try {
            score.read(line);
        } catch (const std::exception& problem) {
            fail(file, ":", number, ": ", problem.what());
        }
    }
    return score;
}

}   // namespace soundgen
