/*
 * Reads the text that describes sounds and makes each sound from it. readRecipes() cuts the text
 * at its `sound` lines, and make() then goes through a recipe's lines in order on one Stage: a
 * word from kStrikes gives a Wave that is added to it, a word from kTreatments works on the Stage
 * itself. Both take their settings out of a Values, which must be empty afterwards. All chance in
 * a take comes from one generator seeded by name and take, so the order of lines and of draws is
 * part of how a sound comes out.
 */
#include "tools/soundgen/recipe.hpp"

#include <algorithm>
#include <sstream>

#include "engine/base/log.hpp"
#include "engine/base/spelling.hpp"
#include "tools/soundgen/strokes.hpp"
#include "tools/soundgen/voices.hpp"

namespace soundgen {

// ---- reading --------------------------------------------------------------------------------------------------------

std::string_view meaning(std::string_view line) {
    // Cutting the line also shortens the loop, which therefore ends at the first such sign: "tone
    // from=440 # high" becomes "tone from=440".
    for (size_t i = 0; i < line.size(); ++i)   // "5#" is a note
        if (line[i] == '#' && (i == 0 || line[i - 1] == ' ')) line = line.substr(0, i);
    return withoutOuterBlanks(line);
}

// The first word names the layer, the others are its settings. One without "=" becomes "yes", so
// `stereo` means `stereo=yes`. Of a name given twice the last one counts.
Values::Values(std::string_view line, std::string where) : where_(std::move(where)) {
    std::istringstream words{std::string(line)};
    words >> word_;
    for (std::string pair; words >> pair;) {
        const auto sign = pair.find('=');
        values_[pair.substr(0, sign)] = sign == pair.npos ? "yes" : pair.substr(sign + 1);
    }
}
// Takes the value out of the map, which is how allRead() finds what nobody asked for. Asking again
// for the same name gives `missing`, so callers keep what they need twice.
std::string Values::text(std::string_view name, std::string missing) {
    const auto found = values_.find(name);
    if (found == values_.end()) return missing;
    std::string value = std::move(found->second);
    values_.erase(found);
    return value;
}
// Multiplies by 0.91 to 1.09: decay=0.1 ends up between 0.091 and 0.109. The draws follow the
// order of the map, which is by name, so the order of settings in the line does not matter. What
// is no number is left for number() to complain about. It must run before anything is read, since
// reading removes the values.
void Values::vary(Chance& chance) {
    constexpr std::string_view kVary[] = {"from", "to", "centre", "pitch", "decay", "gain", "length"};
    constexpr float kBy = 0.09f;
    for (auto& [name, value] : values_)
        if (std::ranges::count(kVary, name))
            if (const auto number = numberIn<float>(value)) value = ::text(*number * chance.real(1 - kBy, 1 + kBy));
}
bool Values::flag(std::string_view name) { return text(name, "no") == "yes"; }
float Values::number(std::string_view name, float missing) {
    const std::string value = text(name, "");
    if (value.empty()) return missing;
    const auto number = numberIn<float>(value);
    check(number.has_value(), where_, ": ", name, "=", value, " is no number");
    return *number;
}
float Values::number(std::string_view name) {
    // Without this check a forgotten setting would silently be 0.
    check(values_.contains(name), where_, ": \"", word_, "\" needs ", name, "=");
    return number(name, 0);
}
void Values::allRead() const {
    // The message is put together even if all is well, and an empty map has no first entry to
    // name.
    check(values_.empty(), where_, ": \"", word_, "\" knows no ", values_.empty() ? "" : values_.begin()->first);
}

/// "sound audioCoin length=1 lufs=-24 stereo"
static Recipe readHead(std::string_view line, const std::string& where) {
    // Starts behind "sound", so that the name becomes the word of these Values. The caller has
    // made sure that there is a blank.
    Values values(line.substr(line.find(' ')), where);
    Recipe recipe;
    recipe.name = values.word();
    recipe.length_s = values.number("length");
    recipe.lufs = values.number("lufs");
    recipe.meaning = values.flag("whole") ? Loudness::Whole : Loudness::Loudest;
    recipe.mono = !values.flag("stereo");
    recipe.loop = values.flag("loop");
    recipe.takes = int(values.number("takes", 1));
    values.allRead();
    return recipe;
}

std::vector<Recipe> readRecipes(const std::string& text, const std::string& file) {
    std::vector<Recipe> all;
    std::istringstream lines(text);
    for (std::string whole; std::getline(lines, whole);) {
        const auto line = meaning(whole);
        if (line.empty()) continue;
        if (line.starts_with("sound ")) all.push_back(readHead(line, file));
        // Also keeps back() below from being called on an empty list.
        check(!all.empty(), file, ": the first line must name a sound");
        // The head goes into the text too; make() skips it.
        all.back().text += std::string(line) + "\n";
    }
    return all;
}

// ---- layers ---------------------------------------------------------------------------------------------------------

namespace {
/// A band of noise that moves, loudest after `peak` of its length. Grains make paper, sparks or bubbles of it.
Wave sweep(Values& values, Chance& chance) {
    const float from = values.number("from"), to = values.number("to"), q = values.number("q", 1.2f);
    const float peak = values.number("peak", 0.5f), grains = values.number("grains", 0),
                rough = values.number("rough", 0);
    // `grain` holds how loud the grains are at each moment; the noise itself comes later.
    Wave wave(frames(values.number("length"))), grain(wave.size());
    for (int left = int(grains); left > 0; --left) {
        const float loud = chance.real(0.3f, 1), decay = chance.real(0.001f, 0.004f) * kRate;
        const size_t at = size_t(chance.real(0, 1) * float(wave.size()));
        // Seven decays are enough, as e^-7 is below a thousandth. A grain that starts near the end
        // is cut off there.
        for (size_t i = at; i < wave.size() && i < at + size_t(decay * 7); ++i)
            grain[i] += loud * std::exp(-float(i - at) / decay);
    }
    Noise noise(uint32_t(chance.next()));
    Filter band = Filter::band(from, q);
    float flame = 1, wish = 1;
    for (size_t i = 0; i < wave.size(); ++i) {
        const float share = float(i) / float(wave.size());
        // Moves by equal ratios, as the ear hears pitch: from 200 to 3200 Hz it is at 800 Hz
        // halfway. Every 64 frames is often enough and saves working out the filter each time.
        if (i % 64 == 0) band.become(Filter::band(from * std::pow(to / from, share), q));
        // A new aim between 1 - rough and 1 every 700 frames. The line below goes 0.4 % of the
        // remaining way per frame, so the loudness flickers without clicks.
        if (i % 700 == 0) wish = 1 - rough * chance.real(0, 1);
        flame += (wish - flame) * 0.004f;
        // With peak=0 the first branch is never taken, and with peak=1 the second is not, because
        // `share` stays below 1. So neither divides by zero.
        const float loud = share < peak ? std::pow(share / peak, 1.5f) : std::pow((1 - share) / (1 - peak), 2.0f);
        // Between grains a quarter of the noise remains. Without grains this factor is 1.
        wave[i] = band(noise()) * loud * flame * (grains > 0 ? 0.25f + 3 * grain[i] : 1);
    }
    return wave;
}

/// The referee's: one tone, thrown about by the pea, which covers the hole and leaves it, and breath.
Wave whistle(Values& values, Chance& chance) {
    Wave wave(frames(values.number("length")));
    Noise noise(uint32_t(chance.next()));
    Filter breath = Filter::band(3100, 2);
    constexpr float kLevels[] = {1, 0.1f, 0.05f};   // the tone and those above it
    constexpr float kPea_Hz = 73, kTone_Hz = 2705;
    float phase = 0, pea = 0, pea_Hz = kPea_Hz;
    for (size_t i = 0; i < wave.size(); ++i) {
        const float at_s = float(i) / kRate, left_s = float(wave.size() - i) / kRate;
        pea += pea_Hz / kRate;
        if (pea >= 1) pea -= 1, pea_Hz = kPea_Hz * chance.real(0.95f, 1.05f);   // it never runs round evenly
        // The tanh flattens the sine, so the tone stays longer at its two ends than between them.
        // It reaches about 0.96 either way, which moves the tone between about 2510 and 2900 Hz.
        const float covers = std::tanh(2 * std::sin(kTurn * pea));
        // Pitch follows the breath: it rises from 90 % within the first 25 ms and sinks by up to 6
        // % in the last 60 ms.
        const float blown = (0.9f + 0.1f * std::min(1.0f, at_s / 0.025f)) * std::min(1.0f, 0.94f + left_s);
        phase += kTone_Hz * (1 + 0.075f * covers) * blown / kRate;
        // Only the fraction is kept, since a growing float would lose precision. The overtones are
        // whole multiples, so they do not jump here either.
        phase -= std::floor(phase);
        float value = 0;
        for (int k = 0; k < 3; ++k) value += kLevels[k] * std::sin(kTurn * phase * float(k + 1));
        value = value * (0.7f + 0.3f * covers) + 0.9f * breath(noise());
        wave[i] = value * std::min({1.0f, at_s / 0.008f, left_s / 0.03f});
    }
    return wave;
}

/// Five notes an octave, upwards from D.
float slendro(int note) {
    // Counted from 0: note 6 is the second one an octave up, 74 + 12 + 2.31 = 88.31.
    constexpr float kCents[] = {0, 231, 474, 717, 955};
    return 74 + float(note / 5) * 12 + kCents[note % 5] / 100;
}

using Strike = Wave (*)(Values&, Chance&);
// Each entry asks only for its own settings; make() has already read at, gain and place. The
// functions that take a seed get it from the take's chance, so they differ from take to take.
const std::map<std::string_view, Strike> kStrikes = {
    {"tone",
     [](Values& v, Chance&) {
         // Kept in a variable, because reading removes it and `to` falls back on it.
         const float from = v.number("from");
         return tone(from, v.number("to", from), v.number("decay"));
     }},
    {"burst",
     [](Values& v, Chance& c) {
         return burst(v.number("centre"), v.number("q", 1), v.number("decay"), uint32_t(c.next()));
     }},
    {"bar", [](Values& v, Chance&) { return bar(v.number("pitch"), v.number("decay")); }},
    {"saron", [](Values& v, Chance&) { return saron(slendro(int(v.number("note")))); }},
    {"bonang", [](Values& v, Chance&) { return bonang(slendro(int(v.number("note")))); }},
    {"gong", [](Values& v, Chance&) { return gong(v.number("key")); }},
    {"kendang", [](Values& v, Chance&) { return kendang(v.text("stroke", "D")[0]); }},
    {"clap", [](Values&, Chance& c) { return clap(uint32_t(c.next())); }},
    {"sweep", sweep},
    {"whistle", whistle},
};

/// "1.3.5...0.": degrees of the major scale, two signs a beat; a dot holds the note, 0 is a rest.
std::vector<Sung> songOf(Values& values) {
    constexpr int kMajor[] = {0, 2, 4, 5, 7, 9, 11};
    const std::string notes = values.text("notes", ""), words = values.text("words", "ole");
    // Half a beat in seconds: at tempo 120 a sign lasts 30 / 120 = 0.25 s.
    const double sign_s = 30 / double(values.number("tempo"));
    const float key = values.number("key");
    double at_s = values.number("at", 0);
    size_t letter = 0;
    std::vector<Sung> song;
    for (int round = int(values.number("times", 1)); round > 0; --round)
        for (const char sign : notes) {
            // Time passes for every sign, while only the digits 1 to 7 start a note.
            if (sign == '.' && !song.empty()) song.back().length_s += sign_s;
            else if (sign >= '1' && sign <= '7') {
                song.push_back({at_s, sign_s, key + float(kMajor[sign - '1']), 0});
                nextSyllable(words, letter, song.back());
            }
            at_s += sign_s;
        }
    return song;
}

using Treat = void (*)(Stage&, Values&, Chance&);
// These get the whole stage as the lines above have left it. A filter or an echo therefore does
// not touch layers that are added further down.
const std::map<std::string_view, Treat> kTreatments = {
    {"crowd",
     [](Stage& stage, Values& v, Chance& chance) {
         // Settings that are not given keep the defaults of the struct; only the number of people
         // is required.
         Crowd c;
         c.people = int(v.number("people"));
         c.vowels = v.text("vowels", c.vowels);
         c.pitch = v.number("pitch", c.pitch), c.glide = v.number("glide", c.glide),
         c.breath = v.number("breath", c.breath);
         c.start_s = v.number("start", c.start_s), c.hold_s = v.number("hold", c.hold_s),
         c.fade_s = v.number("fade", c.fade_s);
         c.again = v.number("again", c.again);
         c.at_s = v.number("at", c.at_s), c.gain = v.number("gain", c.gain);
         c.place = v.number("place", c.place), c.width = v.number("width", c.width);
         add(stage, c, chance);
     }},
    {"murmur",
     [](Stage& stage, Values& v, Chance& chance) {
         Murmur m;
         m.talkers = int(v.number("talkers")), m.shouts = int(v.number("shouts")),
         m.whistles = int(v.number("whistles"));
         m.drums = v.number("drums", m.drums);
         add(stage, m, chance);
     }},
    {"song",
     [](Stage& stage, Values& v, Chance& chance) {
         const int singers = int(v.number("singers", 54));
         add(stage, songOf(v), chance, singers);
     }},
    {"applause",
     [](Stage& stage, Values& v, Chance& chance) {
         Applause a;
         a.people = int(v.number("people")), a.beats = v.number("beats", 0), a.fade_s = v.number("fade", a.fade_s);
         add(stage, a, chance);
     }},
    {"room", [](Stage& stage, Values& v,
                Chance&) { stage.room(v.number("length"), v.number("share"), v.number("damping", 5000)); }},
    {"echo",
     [](Stage& stage, Values& v, Chance&) {
         // A copy, so that the sound as it was is added and not one that is changing meanwhile.
         const Stage dry = stage;
         stage.add(dry, v.number("after"), v.number("share"));
     }},
    {"saturate", [](Stage& stage, Values& v, Chance&) { stage.saturate(v.number("drive")); }},
    {"fade", [](Stage& stage, Values& v, Chance&) { stage.fade(v.number("length")); }},
    {"low", [](Stage& stage, Values& v, Chance&) { stage.filter(Filter::low(v.number("edge"))); }},
    {"high", [](Stage& stage, Values& v, Chance&) { stage.filter(Filter::high(v.number("edge"))); }},
};
}   // namespace

Stage Recipe::make(int take) const {
    std::istringstream lines(text);
    std::string line;
    std::getline(lines, line);   // the head
    Stage stage(length_s, loop);
    uint64_t seed = 0;
    // The same name and take give the same seed in every run. The name "ab" gives 97 * 131 + 98 =
    // 12805, and its second take 12806.
    for (char letter : name) seed = seed * 131 + uint8_t(letter);
    Chance chance(seed + uint64_t(take - 1));
    while (std::getline(lines, line)) {
        Values values(line, name);
        if (const auto strike = kStrikes.find(values.word()); strike != kStrikes.end()) {
            // The first take is exactly as written.
            if (take > 1) values.vary(chance);
            const float at = values.number("at", 0), gain = values.number("gain", 1), place = values.number("place", 0);
            const Wave wave = strike->second(values, chance);
            // Bars and gongs ring beyond the end; what names its length is meant to be heard to its own.
            const float ends_s = at + float(wave.size()) / kRate;
            // Later takes are let off because vary() may have stretched their length. A layer
            // at=0.5 that lasts 0.8 s ends at 1.3 s and is refused in a sound of 1 s.
            check(loop || take > 1 || line.find(" length=") == line.npos || ends_s <= length_s, name, ": its ",
                  values.word(), " goes on until ", ends_s, " s, so it needs length=", ends_s, " or more");
            stage.add(wave, at, gain, place);
        } else {
            const auto treatment = kTreatments.find(values.word());
            check(treatment != kTreatments.end(), name, ": there is no layer \"", values.word(), "\"");
            treatment->second(stage, values, chance);
        }
        // Reports a misspelt setting, which would otherwise just have no effect.
        values.allRead();
    }
    if (!loop && takes == 1) stage.cut();   // all takes of a sound are equally long
    // A loop is not faded, or a gap would be heard each time it comes round.
    if (!loop) stage.fade(0.01);
    // Last, because the steps before it can change how loud the sound is.
    level(stage, lufs, meaning, mono);
    return stage;
}

}   // namespace soundgen
