/*
 * Composes anthems and chants from seeds and renders them. Composing draws a melody in degrees of
 * a scale and parts of bars; play() later draws the remaining choices from a second generator,
 * seeded with seed + 1, and turns the melody into sound. The seed starts at the fingerprint of the
 * file name and is raised until the melody differs enough from those accepted before. Files are
 * sorted first, so equal lists give equal music, but a new file can change those that sort behind
 * it.
 */
#include "tools/soundgen/tunes.hpp"

#include <algorithm>
#include <numeric>

#include "engine/base/spelling.hpp"
#include "tools/soundgen/level.hpp"
#include "tools/soundgen/strokes.hpp"
#include "tools/soundgen/voices.hpp"

namespace soundgen {

constexpr double kPhrase_s = 6.3;

// Counts the fewest changes, insertions and removals that turn one melody into the other. It
// compares the moves between notes, not the notes, so a melody shifted up or down is at distance
// 0.
int Tune::distance(const Tune& other) const {
    struct Step {
        int up;
        double length;
        // Lengths are sums of fractions, so equal ones can differ in the last digits.
        bool operator==(const Step& o) const { return up == o.up && std::abs(length - o.length) < 0.01; }
    };
    const auto steps = [](const std::vector<Note>& notes) {
        std::vector<Step> all;
        for (size_t i = 1; i < notes.size(); ++i)
            all.push_back({notes[i].degree - notes[i - 1].degree, notes[i - 1].length});
        return all;
    };
    const auto mine = steps(notes), theirs = steps(other.notes);
    std::vector<int> row(theirs.size() + 1);
    // To get from no moves to the first k of the other melody takes k insertions.
    std::iota(row.begin(), row.end(), 0);
    for (size_t i = 0; i < mine.size(); ++i) {
        // One row is enough for the table if the value diagonally behind is saved before it is
        // overwritten.
        int corner = row[0];
        row[0] = int(i) + 1;
        for (size_t k = 0; k < theirs.size(); ++k) {
            const int changed = corner + (mine[i] == theirs[k] ? 0 : 1);
            corner = row[k + 1];
            // The cheapest of a change or match, an insertion and a removal; corner holds the old
            // value of this place by now.
            row[k + 1] = std::min({changed, row[k] + 1, corner + 1});
        }
    }
    return row.back();
}

// ---- melodies -------------------------------------------------------------------------------------------------------

namespace {
struct Beat {
    double at, length;   // parts of a bar
};
/// "x.xx": three notes.
std::vector<Beat> beatsOf(const std::string& rhythm) {
    std::vector<Beat> beats;
    for (size_t i = 0; i < rhythm.size(); ++i) {
        if (rhythm[i] == 'x') beats.push_back({double(i) / double(rhythm.size()), 0});
        // Every sign after the first x lengthens the current note. "x.x.x..." gives notes at 0,
        // 0.25 and 0.5 with lengths 0.25, 0.25 and 0.5; signs before the first x are silence.
        if (!beats.empty()) beats.back().length += 1 / double(rhythm.size());
    }
    return beats;
}

/// Writes phrases. What the first bar does returns from other notes, as people remember tunes by such a turn; between,
/// strong beats stand on notes of the chord, and steps lead from one to the next.
class Melodist {
public:
    Melodist(const Score& scale, Chance& chance, int lowest, int highest)
        : scale_(scale), chance_(chance), lowest_(lowest), highest_(highest) {}

    // One chord is one bar, and the last bar takes the ending for its rhythm. The melody walks on
    // from now_, so each note depends on the one before and on the order of the draws.
    void phrase(Tune& tune, int firstBar, const std::vector<int>& chords, const std::vector<std::string>& rhythms,
                const std::string& ending, int from) {
        now_ = from;
        for (int bar = 0; bar < int(chords.size()); ++bar) {
            // Even bars repeat the turn of the first. Callers give two rhythms, so these bars have
            // the rhythm of the first bar too, and turn_ has a move for each note after their
            // opening one.
            const bool last = bar + 1 == int(chords.size()), returns = !last && bar % 2 == 0 && !turn_.empty();
            const auto beats = beatsOf(last ? ending : rhythms[size_t(bar) % rhythms.size()]);
            for (size_t k = 0; k < beats.size(); ++k) {
                const int before = now_, chord = chords[size_t(bar)];
                // The order of the cases matters: the closing note goes home whatever else holds,
                // and the opening note of a bar finds its chord even where the turn returns.
                if (last && k + 1 == beats.size()) now_ = home();
                else if (k == 0) now_ = onChord(now_ + way() * chance_.whole(1, 2), chord);
                else if (returns) now_ = within(now_ + turn_[k - 1]);
                else if (beats[k].at == 0.5) now_ = onChord(now_ + way() * chance_.whole(1, 3), chord);
                else now_ = within(now_ + way() * (chance_.odds(0.12f) ? 0 : chance_.odds(0.16f) ? 2 : 1));
                // Stores the move after clamping, as it was heard. Notes 2, 3, 5 leave the moves 1
                // and 2, and a returning bar that opens on 4 goes on to 5 and 7 if the range
                // allows.
                if (firstBar + bar == 0 && k > 0) turn_.push_back(now_ - before);
                tune.notes.push_back({firstBar + bar + beats[k].at, beats[k].length, now_});
            }
        }
    }

private:
    int within(int degree) const { return std::clamp(degree, lowest_, highest_); }
    /// Up or down: mostly as before, and sooner or later back to the middle.
    int way() {
        // The pull runs from 0.5 at the lowest note through 0 in the middle to -0.5 at the
        // highest. At the bottom the direction is drawn anew with odds of 0.55 and is then sure to
        // be up; in the middle the odds are 0.3, and up or down is even. The highest note must lie
        // above the lowest.
        const float middle = float(lowest_ + highest_) / 2, pull = (middle - float(now_)) / float(highest_ - lowest_);
        if (chance_.odds(0.3f + std::abs(pull) * 0.5f)) way_ = chance_.odds(0.5f + pull) ? 1 : -1;
        return way_;
    }
    // Tries every degree in the range against the chord's notes in any octave. Of two equally near
    // ones the lower wins, as it is met first.
    int onChord(int near, int root) const {
        int best = within(near), distance = 99;
        for (int degree = lowest_; degree <= highest_; ++degree)
            for (int tone : scale_.chord(root))
                if ((degree - tone) % scale_.steps() == 0 && std::abs(degree - near) < distance)
                    best = degree, distance = std::abs(degree - near);
        return best;
    }
    // The key's note in the nearest octave within reach. With seven steps and 10 as the highest, 5
    // goes up to 7 and 3 down to 0. A chant reaches only to 5, so it ends on 0.
    int home() const {
        const int octave = int(std::lround(double(now_) / scale_.steps()));
        return std::clamp(octave, 0, highest_ / scale_.steps()) * scale_.steps();
    }

    const Score& scale_;
    Chance& chance_;
    int lowest_, highest_, now_ = 0, way_ = 1;
    // Outlives a phrase, so the second phrase returns to the turn of the first.
    std::vector<int> turn_;   // how the first bar moves
};
}   // namespace

constexpr float kHighestSung_dB = -5;   // the murmur and the echo of the stands come on top

// ---- anthems --------------------------------------------------------------------------------------------------------

static Score scoreOf(const Style& style) {
    Score score;
    for (const auto& line : style.head) score.read(line);
    // Comes after the style's lines, as it needs their bar. Four bars of 4 beats in 6.3 s make
    // about 152 beats a minute, so phrases last equally long in all styles.
    score.tempo = double(style.units) * score.bar * 60 / kPhrase_s;
    return score;
}

// Everything is drawn from one generator in a fixed order; a draw added in between changes the
// melody of every seed.
static Anthem compose(const std::string& file, const Style& style, uint64_t seed) {
    Anthem anthem{.file = file, .style = &style, .seed = seed, .firstChords = {}, .secondChords = {}, .tune = {}};
    Chance chance(seed);
    const Score score = scoreOf(style);
    anthem.firstChords = chance.pick(style.chords);
    anthem.secondChords = chance.pick(style.chords);
    auto rhythms = style.rhythms;
    chance.shuffle(rhythms);
    // Two different entries of the shuffled list. With fewer than two, this would add an empty
    // rhythm.
    rhythms.resize(2);
    Melodist melodist(score, chance, -1, score.steps() + 3);
    const int from = chance.whole(1, score.steps() - 2);
    melodist.phrase(anthem.tune, 0, anthem.firstChords, rhythms, chance.pick(style.endings), from);
    // Starts three degrees higher to lift the second phrase, and its bars count on from
    // style.units.
    melodist.phrase(anthem.tune, style.units, anthem.secondChords, rhythms, chance.pick(style.endings), from + 3);
    return anthem;
}

/// "audio_intro/intro_bali.mp3" is called bali.
static std::string teamOf(const std::string& file) {
    // sizeof counts the closing zero of the literal, which makes 7, the length of "/intro_". In
    // the example the slash is at 11, so the name starts at 18 and ends before the dot. Without a
    // slash, the name starts at 0.
    const size_t slash = file.find('/'), start = slash == file.npos ? 0 : slash + sizeof "/intro";
    return file.substr(start, file.find('.') - start);
}

// The first style that lists the team wins. The result refers into styles, and the anthem keeps
// its address, so the vector must stay in place as long as the anthem is used.
static const Style& styleFor(const std::string& file, const std::vector<Style>& styles) {
    for (const Style& style : styles)
        if (std::ranges::find(style.files, teamOf(file)) != style.files.end()) return style;
    return styles[fingerprint(file) % styles.size()];   // a new team: any will do
}

std::vector<Anthem> composeAnthems(std::vector<std::string> files, const std::vector<Style>& styles) {
    constexpr int kUnlike = 6;
    std::ranges::sort(files);
    std::vector<Anthem> all;
    for (const auto& file : files) {
        const Style& style = styleFor(file, styles);
        // Ends only once a melody is at least kUnlike moves from each accepted one.
        for (uint64_t seed = fingerprint(file);; ++seed) {
            Anthem anthem = compose(file, style, seed);
            if (std::ranges::any_of(
                    all, [&](const Anthem& other) { return other.tune.distance(anthem.tune) < kUnlike; }))
                continue;
            all.push_back(std::move(anthem));
            break;
        }
    }
    return all;
}

/// The rhythm of a pattern played on one chord for the final bar: everybody strikes once and lets it ring.
static std::string once(const std::string& pattern) { return "x" + std::string(pattern.size() - 1, '-'); }

Stage Anthem::play() const {
    // A fresh generator for each call, so that playing again makes the same choices.
    Chance chance(seed + 1);
    Score score = scoreOf(*style);
    score.key = chance.pick(style->keys);
    const std::string lead = chance.pick(style->leads);
    float highest = 0;
    for (const auto& note : tune.notes) highest = std::max(highest, score.pitch(note.degree));
    // If one note lies above 84, two octaves over middle C, the whole tune goes down an octave and
    // keeps its shape.
    const float octave = highest > 84 ? -12 : 0;

    // Writes the tune as one part, from the bar `from` on and shifted by `moved` half tones.
    // Skipped notes leave silence, as the times count from the start of the tune.
    const auto sing = [&](const std::string& name, const std::string& instrument, float level, float place, double from,
                          float moved) {
        Score::Part& part = score.parts.emplace_back(Score::Part{name, instrument, level, place, {}, 0});
        for (const auto& note : tune.notes) {
            if (note.at < from) continue;
            // Notes on the start or the middle of a bar are louder. The remainder is compared with
            // a margin because the times are fractions.
            const float loud = std::abs(std::remainder(note.at, 0.5)) < 0.01 ? 0.9f : 0.75f;
            // Bars become beats: 1.5 in bars of 4 is beat 6. The 0.96 leaves a gap, so that
            // repeated notes stay apart.
            part.notes.push_back(
                {note.at * score.bar, note.length * score.bar * 0.96, score.pitch(note.degree) + octave + moved, loud});
        }
        // The final bar, on beat 32 for two phrases of four bars of 4: the last note is struck
        // once more.
        const double end = 2.0 * style->units * score.bar;
        part.notes.push_back({end, 2, score.pitch(tune.notes.back().degree) + octave + moved, 1});
        part.end = end + 2;
    };
    sing("lead", lead, 0, 0.1f, 0, 0);
    // If both drew the same instrument, the second plays an octave lower so that it stays audible
    // beside the lead.
    if (!style->second.empty())
        sing("second", style->second, -5, -0.35f, style->units, lead == style->second ? -12.0f : 0.0f);

    std::vector<int> chords = firstChords;
    chords.insert(chords.end(), secondChords.begin(), secondChords.end());
    for (const auto& how : style->parts) {
        Score::Part& part =
            score.parts.emplace_back(Score::Part{how.name, how.instrument, how.level, how.place / 100, {}, 0});
        const std::string& pattern = how.patterns[size_t(chance.whole(0, int(how.patterns.size()) - 1))];
        std::vector<int> bars = chords;
        // strum, bass and drum go on from part.end, so a late part needs both: its start moved to
        // the second phrase and the chords of the first removed.
        if (how.later)
            part.end = double(style->units) * score.bar, bars.erase(bars.begin(), bars.begin() + style->units);
        // once() keeps the pattern's length, "x..x" becoming "x---", and the closing bar stands on
        // chord 1.
        if (how.how == "strum") score.strum(part, pattern, bars), score.strum(part, once(pattern), {1});
        if (how.how == "bass") score.bass(part, pattern, bars), score.bass(part, once(pattern), {1});
        if (how.how == "pulse") {   // the chord's first note, struck
            // Beats for a sign: a bar of 4 with eight signs gives 0.5.
            const double step = double(score.bar) / double(pattern.size());
            bars.push_back(1);
            for (int root : bars) {
                for (size_t i = 0; i < pattern.size(); ++i) {
                    // Compares addresses, not values, as an earlier bar may also stand on chord 1.
                    // Only the added last bar is cut down to its first sign.
                    if (pattern[i] == '.' || (&root == &bars.back() && i > 0)) continue;
                    // '1' is the root itself and '5' four steps above. Roots count from 1 but
                    // degrees from 0, hence root - 1 below.
                    const int up = pattern[i] - '1';   // in steps from the root
                    part.notes.push_back(
                        {part.end + double(i) * step, step, score.pitch(root - 1 + up), i == 0 ? 0.9f : 0.7f});
                }
                part.end += score.bar;
            }
        }
        if (how.how == "drum") {
            score.drum(part, pattern, int(bars.size()));
            // The pattern needs at least one sign that is not a dot; the first of them is the
            // closing stroke. For drums the key holds the letter.
            const char first = pattern[pattern.find_first_not_of('.')];
            part.notes.push_back({part.end, 1, float(how.instrument == "kit" ? 'c' : first), 1});
        }
    }
    // The closing strokes start where the second phrase ends. With the ends set back to there,
    // they sound in the tail instead of adding a bar.
    for (auto& part : score.parts) part.end = std::min(part.end, 2.0 * style->units * score.bar);
    Stage all = score.play(1.9);
    all.fade(0.7);
    level(all, -16, Loudness::Whole, false, kHighestSung_dB);
    return all;
}

// ---- chants ---------------------------------------------------------------------------------------------------------

static const std::vector<std::string> kChantRhythms = {
    "x.x.x...", "xxx.x...", "x.xxx.x.", "x..xx.x.", "xxxxx.x.", "x.x.xx..", "xx.xx.x."};
static const std::vector<std::string> kChantEndings = {"x.x.x...", "xxx.x...", "x...x...", "xx..x...", "x.xxx..."};
/// Each consonant goes with the vowel behind it.
static const std::vector<std::string> kWords = {
    "ole", "ayo", "garuda", "maju", "juara", "halo", "siap", "satu", "merdeka", "bisa", "menang", "terus"};

// The words are drawn even if the file name then replaces them, so the draws that follow stay the
// same. A name with both "ole" and "ale" ends up with "ale".
static Chant composeChant(const std::string& file, uint64_t seed) {
    Chance chance(seed);
    Chant chant{.file = file,
                .seed = seed,
                .tempo = chance.real(104, 138),
                .key = float(chance.whole(45, 51)),
                .words = chance.pick(kWords),
                .scale = {},
                .call = {}};
    if (file.find("ole") != file.npos) chant.words = "ole";
    if (file.find("ale") != file.npos) chant.words = "ale";
    Score scale;
    scale.scale(chant.scale = chance.odds(0.6f) ? "major" : "dorian");
    Melodist melodist(scale, chance, 0, 5);   // everybody can sing a sixth
    // A chord for each of four bars: the first two become the call, the last two the answer.
    const std::vector<int> chords = {1, chance.odds(0.5f) ? 5 : 4, chance.odds(0.5f) ? 1 : 6, 1};
    melodist.phrase(chant.call, 0, chords, {chance.pick(kChantRhythms), chance.pick(kChantRhythms)},
                    chance.pick(kChantEndings), chance.whole(0, 4));
    return chant;
}

// Chants are compared among themselves, not with anthems, and four different moves are enough.
std::vector<Chant> composeChants(std::vector<std::string> files) {
    constexpr int kUnlike = 4;
    std::ranges::sort(files);
    std::vector<Chant> all;
    for (const auto& file : files)
        for (uint64_t seed = fingerprint(file);; ++seed) {
            Chant chant = composeChant(file, seed);
            if (std::ranges::any_of(all, [&](const Chant& other) { return other.call.distance(chant.call) < kUnlike; }))
                continue;
            all.push_back(std::move(chant));
            break;
        }
    return all;
}

Stage Chant::play() const {
    Chance chance(seed + 1);
    Score scale;
    scale.scale(this->scale);
    // At 120 beats a minute a bar lasts one second.
    const double bar_s = 2 * 60 / double(tempo);   // of two beats
    // One bar of drums, then call (0) and answer (1) of two bars each. Slow ones repeat less: all last 12 to 14 s.
    const std::vector<int> halves = tempo > 118 ? std::vector{0, 1, 0, 1, 0, 1} : std::vector{0, 1, 0, 1, 1};
    const int bars = 1 + int(halves.size()) * 2;
    std::vector<Sung> song;
    // Runs on through the whole song, so the answer continues the words where the call stopped.
    size_t letter = 0;
    for (size_t part = 0; part < halves.size(); ++part)
        for (const auto& note : call.notes) {
            // Bars 0 and 1 give 0, the call; bars 2 and 3 give 1, the answer.
            if (int(note.at) / 2 != halves[part]) continue;
            // The leading 1 is the bar of drums. A note at 2.5, in the answer sung as the second
            // half, lands at 1 + 2 + 2.5 - 2 = 3.5 bars.
            const double at = 1 + double(part) * 2 + note.at - halves[part] * 2;
            // Subtracting the scale's own key leaves the distance in half tones, which is then
            // added to the key of the chant.
            song.push_back({at * bar_s, note.length * bar_s * 0.93, key + scale.pitch(note.degree) - scale.key, 0});
            nextSyllable(words, letter, song.back());
        }
    Stage all(bars * bar_s + 1.2);
    add(all, song, chance);
    all.room(1.5f, 0.2f);

    static const std::vector<std::string> kDrums = {
        "D.D.T.D.", "B..TB.T.", "D..D.DT.", "B.TTB.T.", "D.TKD.T.", "BB..T.T."};
    const std::string& drums = chance.pick(kDrums);
    // The drums get a stage of their own, for a different room and so that their loudness can be
    // measured apart from the voices.
    Stage beat(bars * bar_s + 1.2);
    // Runs one bar past the end, where just the first sign may sound: a closing stroke.
    for (int bar = 0; bar <= bars; ++bar)
        for (size_t i = 0; i < drums.size() && (bar < bars || i == 0); ++i)
            if (drums[i] != '.')
                beat.add(kendang(drums[i]), (bar + double(i) / double(drums.size())) * bar_s, i == 0 ? 1 : 0.8f, -0.2f);
    // Claps join for the second half, bars 7 to 12 of 13 or 6 to 10 of 11. With two beats in a
    // bar, 0.25 and 0.75 fall between the beats.
    for (int bar = 1 + (bars - 1) / 2; bar < bars; ++bar)
        for (double hit : {0.25, 0.75})
            for (uint32_t row = 0; row < 4; ++row)
                beat.add(clap(uint32_t(seed) + row), (bar + hit) * bar_s + chance.real(0, 0.02f), 0.7f,
                         float(row) / 2 - 0.75f);
    beat.room(1.5f, 0.15f);
    const float voices = loudness(all.left, all.right, false, Loudness::Whole),
                under = loudness(beat.left, beat.right, false, Loudness::Whole);
    // Sets the drums 5 LU under the voices: with voices at -20 and drums at -14, the change is
    // -11. Both must be measured before this line mixes them.
    all.add(beat, 0, gainOf(voices - 5 - under));
    all.fade(0.8);
    // Comes last, as the mix and the fade both change the loudness.
    level(all, -16, Loudness::Whole, false, kHighestSung_dB);
    return all;
}

}   // namespace soundgen
