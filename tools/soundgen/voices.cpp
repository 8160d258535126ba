/*
 * Builds voices from a source and a filter: a saw tone mixed with noise goes through seven
 * resonances, which are set anew every 64 frames. Single calls are made one by one and added up to
 * crowds and murmurs, while singers are first summed in groups, each of which then passes through
 * one common throat. The results land on a Stage, whose size sets how long they may last. Random
 * values, noise seeds included, come from the Chance handed in, so one more draw anywhere changes
 * what the later ones give.
 */
#include "tools/soundgen/voices.hpp"

#include <algorithm>
#include <array>

#include "engine/base/log.hpp"
#include "tools/soundgen/strokes.hpp"

namespace soundgen {

// ---- throats --------------------------------------------------------------------------------------------------------

/// Resonances that make a vowel, with their strength. The last two are the same for all: air.
struct Vowel {
    // The first resonance has level 1, the others are in parts of it.
    std::array<float, 7> Hz, level;
};
static const Vowel& vowel(char letter) {
    static const Vowel a = {{800, 1250, 2600, 3500, 4700, 6300, 8800}, {1, 0.8f, 0.45f, 0.35f, 0.2f, 0.12f, 0.1f}},
                       e = {{520, 1850, 2550, 3500, 4700, 6300, 8800}, {1, 0.6f, 0.5f, 0.35f, 0.2f, 0.12f, 0.1f}},
                       i = {{320, 2250, 3000, 3600, 4700, 6300, 8800}, {1, 0.45f, 0.45f, 0.35f, 0.2f, 0.12f, 0.1f}},
                       o = {{520, 900, 2500, 3400, 4600, 6300, 8800}, {1, 0.7f, 0.25f, 0.18f, 0.1f, 0.06f, 0.05f}},
                       u = {{350, 720, 2300, 3300, 4500, 6300, 8800}, {1, 0.45f, 0.16f, 0.12f, 0.06f, 0.04f, 0.03f}};
    switch (letter) {
    case 'a': return a;
    case 'e': return e;
    case 'i': return i;
    case 'o': return o;
    case 'u': return u;
    }
    // Control must not come back from here, as no value is returned after it.
    fail("\"", letter, "\" is no vowel");
}

/// The resonances side by side. They stand in rows of eight, which the processor works out at once.
class Throat {
public:
    // One factor for all resonances: the throat that a whole group of singers shares.
    explicit Throat(float size) { own_.fill(size); }
    /// No two people have the same. Were all throats equal, a thousand of them would still sound like one.
    Throat(float size, Chance& chance) {
        // The lower three, which tell the vowels apart, stray less than the upper four.
        for (size_t k = 0; k < 7; ++k) own_[k] = size * (k < 3 ? chance.real(0.85f, 1.17f) : chance.real(0.75f, 1.3f));
    }
    // Sets only the coefficients and leaves the state alone, so the vowel can change while sound
    // runs through. Until the first call all gains are 0 and the throat is silent. There must be
    // at least one vowel.
    void form(std::string_view vowels, float share) {   // share: how far in the word, 0 to 1
        // With "aeo" and share 0.75, place is 0.75 * 2 = 1.5: first is e, second is o, part is
        // 0.5, half way between them.
        const float place = share * float(vowels.size() - 1);
        // Both stop at the last letter: a single vowel, or share 1, blends a letter with itself.
        const size_t first = std::min(size_t(place), vowels.size() - 1),
                     second = std::min(first + 1, vowels.size() - 1);
        const Vowel &from = vowel(vowels[first]), &to = vowel(vowels[second]);
        const float part = place - float(first);
        for (size_t k = 0; k < 7; ++k) {
            const float Hz = (from.Hz[k] + (to.Hz[k] - from.Hz[k]) * part) * own_[k];
            // Higher resonances are wider. At 800 Hz the width is 106 Hz and the radius about
            // 0.993; it must stay below 1, or the resonance would grow without end.
            const float width = 70 + Hz * 0.045f, radius = 1 - std::numbers::pi_v<float> * width / kRate;
            b1_[k] = -2 * radius * std::cos(kTurn * Hz / kRate);
            b2_[k] = radius * radius;
            // The factor 1 - radius brings each peak close to its level, however narrow it is.
            // Between two peaks the lower resonance lags and the upper one leads, so with equal
            // signs they would cancel there; alternating signs make them add up.
            a_[k] = (1 - radius) * (from.level[k] + (to.level[k] - from.level[k]) * part) * (k % 2 ? -1.0f : 1.0f);
        }
    }
    float operator()(float sound) {
        // The difference between neighbouring samples grows with the pitch: at 1.5 kHz it is about
        // 0.2 of the sound, times 5 as much as the sound itself.
        const float in = sound + kBright * (sound - before_);
        before_ = sound;
        float sum = 0;
        std::array<float, 8> out;
        // No resonance waits for another here, so all can be worked out together. The eighth has
        // gain 0, since form() sets seven, and only fills the row.
        for (size_t k = 0; k < 8; ++k) {
            out[k] = a_[k] * in + s1_[k];
            s1_[k] = s2_[k] - b1_[k] * out[k];
            s2_[k] = -a_[k] * in - b2_[k] * out[k];
        }
        // Kept out of the loop above because a sum of floats has to be made in order.
        for (size_t k = 0; k < 8; ++k) sum += out[k];
        return sum;
    }

private:
    static constexpr float kBright = 5;   // who calls out loud presses: the tones above 1.5 kHz grow
    // Eight floats of four bytes fill the 32 bytes of the alignment.
    alignas(32) std::array<float, 8> a_{}, b1_{}, b2_{}, s1_{}, s2_{};
    std::array<float, 7> own_;
    float before_ = 0;
};

/// A saw without the tones above half the sampling rate, which would come back as wrong ones.
class Saw {
public:
    explicit Saw(float phase) : phase_(phase) {}
    // The step is the pitch in parts of the sampling rate. It must lie between 0 and 1, because
    // only one turn is taken off.
    float operator()(float step) {
        phase_ += step;
        if (phase_ >= 1) phase_ -= 1;
        float value = 2 * phase_ - 1;
        // Rounds off the jump over one sample on each side. Right after it, phase 0 gives -1 + 1 =
        // 0; right before it, phase 1 gives 1 - 1 = 0, so both sides meet in the middle.
        if (phase_ < step) {
            const float t = phase_ / step - 1;
            value += t * t;
        } else if (phase_ > 1 - step) {
            const float t = (phase_ - 1) / step + 1;
            value -= t * t;
        }
        return value;
    }

private:
    float phase_;
};

/// Goes from one random value to the next.
class Wander {
public:
    // Keeps a reference to the Chance and draws from it again later, so that must live longer.
    Wander(Chance& chance, float perSecond, float width) : chance_(chance), step_(perSecond / kRate), width_(width) {
        from_ = chance_.real(-width_, width_), to_ = chance_.real(-width_, width_);
    }
    float after(size_t frames) {
        // At 5 values a second, 64 frames move the share by 0.0067: a new goal after 150 calls.
        share_ += step_ * float(frames);
        while (share_ >= 1) share_ -= 1, from_ = to_, to_ = chance_.real(-width_, width_);
        // This curve is level at both ends, so there is no kink where one goal gives way to the
        // next.
        return from_ + (to_ - from_) * share_ * share_ * (3 - 2 * share_);
    }

private:
    Chance& chance_;
    float step_, width_, from_, to_, share_ = 0;
};

// That is 1.3 ms. Form and loudness are too costly to work out for each sample.
constexpr size_t kTurnEvery = 64;   // frames between two looks at pitch, vowel and loudness

/// How loud a call is at this moment: in, out, and between its syllables.
static float loudnessOf(const Call& call, float at_s) {
    // The smallest of full loudness, rise and fall counts. After the end the fall turns negative,
    // which the last line makes 0.
    float loud = std::min({1.0f, at_s / call.attack_s, (call.length_s - at_s) / call.release_s});
    // The sine is half a turn per syllable: with 4 a second the voice sinks to nothing every 0.25
    // s. The power below 1 broadens the loud parts, 0.5 becomes 0.62.
    if (call.syllables > 0) loud *= std::pow(std::abs(std::sin(at_s * call.syllables * kTurn / 2)), 0.7f);
    return std::max(0.0f, loud);
}

// Works in blocks of kTurnEvery frames: vowel and pitch are fixed within a block, loudness runs in
// a straight line. Saw and noise both pass through the throat, so the breath takes on the colour
// of the vowel too.
Wave voice(const Call& call, Chance& chance) {
    Wave wave(frames(call.length_s));
    Throat throat(call.throat, chance);
    Saw saw(chance.real(0, 1));
    Noise noise(uint32_t(chance.next()));
    Wander pitch(chance, 5, 0.03f), strength(chance, 7, 0.3f);
    float loud = 0;
    for (size_t at = 0; at < wave.size(); at += kTurnEvery) {
        const size_t end = std::min(wave.size(), at + kTurnEvery);
        const float share = float(at) / float(wave.size()), at_s = float(at) / kRate;
        throat.form(call.vowels, share);
        // Glides by equal ratios: 140 Hz with glide 0.8 is at 125 Hz half way and nears 112 Hz at
        // the end.
        const float Hz = call.pitch_Hz * std::pow(call.glide, share) * (1 + pitch.after(kTurnEvery));
        // Looks one block ahead, because the line from the present loudness arrives there only at
        // the end of this block. Jumps between blocks would crackle.
        const float next = loudnessOf(call, at_s + float(kTurnEvery) / kRate) * (1 + strength.after(kTurnEvery));
        const float step = (next - loud) / float(kTurnEvery);
        for (size_t i = at; i < end; ++i) {
            loud += step;
            wave[i] = throat(saw(Hz / kRate) + call.breath * noise()) * loud;
        }
    }
    return wave;
}

/// Man or woman, with a pitch of their own.
static Call somebody(Chance& chance) {
    // Sets only pitch and throat: men get 105 to 165 Hz, women 178 to 280 Hz with higher
    // resonances. Callers multiply the pitch further and fill in the rest.
    Call call;
    const bool woman = chance.odds(0.22f);
    call.pitch_Hz = chance.real(105, 165) * (woman ? 1.7f : 1);
    call.throat = chance.real(0.94f, 1.06f) * (woman ? 1.16f : 1);
    return call;
}

// ---- crowds ---------------------------------------------------------------------------------------------------------

void add(Stage& stage, const Crowd& crowd, Chance& chance) {
    // The draw below goes up to 11, the last index here; change both together.
    static constexpr std::string_view kShouts[] = {
        "a", "ea", "oe", "ae", "ie", "e", "uea", "eae", "ei", "e", "oea", "ae"};
    const double whole_s = double(stage.size()) / kRate;
    const bool mixed = crowd.vowels == "mixed";
    for (int person = 0; person < crowd.people; ++person) {
        Call call = somebody(chance);
        // Only a view: it points into the static table or into crowd.vowels, which outlives the
        // call.
        call.vowels = mixed ? kShouts[chance.whole(0, 11)] : std::string_view(crowd.vowels);
        // With mixed shouts the pitch spreads evenly in octaves, by factors from 0.71 to 1.68.
        call.pitch_Hz *= crowd.pitch * (mixed ? std::exp2(chance.real(-0.5f, 0.75f)) : chance.real(0.85f, 1.2f));
        call.glide = crowd.glide * chance.real(0.93f, 1.07f);
        call.breath = crowd.breath * chance.real(0.5f, 1.5f);
        const float near = chance.real(0.35f, 1);
        double at = crowd.at_s + chance.real(0, crowd.start_s);
        // With again at 0.5 a person calls about twice on average. Even at 1 this ends, since each
        // call moves on until less than 0.3 s of the stage is left.
        do {
            call.length_s = crowd.hold_s * chance.real(0.6f, 1.2f) + crowd.fade_s * chance.real(0.1f, 1);
            call.attack_s = chance.real(0.05f, 0.16f);
            call.release_s = std::min(call.length_s * 0.7f, crowd.fade_s * chance.real(0.5f, 1));
            // The release keeps its length, so a call cut short by the end of the stage still
            // fades to nothing, if need be from less than full loudness.
            if (at + call.length_s > whole_s) call.length_s = float(whole_s - at);
            if (call.length_s < 0.3f) break;
            stage.add(voice(call, chance), at, near * crowd.gain, crowd.place + crowd.width * chance.real(-1, 1));
            at += call.length_s + chance.real(0.05f, 0.4f);
        } while (chance.odds(crowd.again));
    }
}

/// Bands of noise that swell and sink on their own: thousands who are too far away to be made one by one.
static void addDistance(Stage& stage, Chance& chance, float gain) {
    // Each band is made separately for each side from its own noise, so left and right never swell
    // together by design of one source.
    constexpr std::array<float, 9> kBands_Hz = {180, 270, 400, 580, 850, 1220, 1750, 2500, 3600};
    const float seconds = float(stage.size()) / kRate;
    for (float centre : kBands_Hz) {
        for (float place : {-0.8f, 0.8f}) {
            Noise noise(uint32_t(chance.next()));
            Filter first = Filter::band(centre, 1.6f), second = first;
            // Whole swings in the loop, so that its end meets its start.
            const float fast = std::round(chance.real(2, 6.5f) * seconds) / seconds,
                        slow = std::round(0.35f * seconds) / seconds;
            // Higher bands are weaker: the level factor is 1.75 at 180 Hz and 0.34 at 3600 Hz.
            const float phase = chance.real(0, 1), level = gain * std::pow(500 / centre, 0.55f);
            Wave wave(stage.size());
            Wave heard(stage.size());
            for (float& value : heard) value = noise();
            // The filters keep their state between the rounds, so the second begins as the end of
            // the loop left them, and overwrites the first. The noise is stored because both
            // rounds need the same.
            for (int round = 0; round < 2; ++round)
                for (size_t i = 0; i < wave.size(); ++i) wave[i] = second(first(heard[i]));
            for (size_t i = 0; i < wave.size(); ++i) {
                const float t = float(i) / kRate;
                wave[i] *= level * (1 + 0.45f * std::sin(kTurn * (fast * t + phase))) *
                           (1 + 0.25f * std::sin(kTurn * slow * t + phase * 9));
            }
            stage.add(wave, 0, 1, place);
        }
    }
}

/// Drums on the other side of the ground: only their depth comes over.
static void addFarDrums(Stage& stage, Chance& chance, float gain) {
    // A ring of its own, so that strokes near the end ring on at the start and the filter below
    // touches nothing but drums.
    Stage drums(double(stage.size()) / kRate, true);
    const double beat_s = 0.5;
    const int beats = int(double(stage.size()) / kRate / beat_s);
    const Wave low = kendang('B'), high = kendang('P');
    for (int beat = 0; beat < beats; ++beat) {
        // Groups of 16 beats, 8 s each: two are played, the third is silent. Beat 40 gives 40 / 16
        // = 2, a rest.
        if (beat / 16 % 3 == 2) continue;   // they rest
        const double at = beat * beat_s + chance.real(0, 0.012f);
        drums.add(low, at, 1, -0.5f);
        if (beat % 4 != 3) drums.add(high, at + beat_s / 2, 0.5f, -0.45f);
        else drums.add(low, at + beat_s * 0.75, 0.7f, -0.5f);
    }
    drums.filter(Filter::low(650));
    stage.add(drums, 0, gain);
}

// Adds talkers, shouts, whistles, distance and drums, then puts the room over the whole stage.
// Whatever the caller added before gets the echo too; what should stay dry has to come afterwards.
void add(Stage& stage, const Murmur& murmur, Chance& chance) {
    const float seconds = float(stage.size()) / kRate;
    constexpr std::string_view kWords[] = {"aeo", "oai", "eia", "aou", "iae", "uoa", "eae", "ao"};
    for (int talker = 0; talker < murmur.talkers; ++talker) {
        Call call = somebody(chance);
        call.length_s = chance.real(0.7f, 2.4f);
        call.syllables = chance.real(3, 6);
        call.vowels = kWords[chance.whole(0, 7)];
        call.pitch_Hz *= chance.real(1, 1.35f);
        call.glide = chance.real(0.8f, 1.1f);
        stage.add(voice(call, chance), chance.real(0, seconds), chance.real(0.25f, 0.6f), chance.real(-1, 1));
    }
    for (int shout = 0; shout < murmur.shouts; ++shout) {
        Call call = somebody(chance);
        call.length_s = chance.real(0.35f, 1.1f);
        call.vowels = kWords[chance.whole(0, 7)].substr(0, 2);
        call.pitch_Hz *= chance.real(1.5f, 2.1f);
        call.glide = chance.real(0.8f, 1.25f);
        call.breath = 0.35f;
        stage.add(voice(call, chance), chance.real(0, seconds), chance.real(0.3f, 0.7f), chance.real(-1, 1));
    }
    for (int whistle = 0; whistle < murmur.whistles; ++whistle) {   // on two fingers
        Wave wave(frames(chance.real(0.3f, 0.7f)));
        const float from = chance.real(1700, 2300), to = from * chance.real(1.1f, 1.45f);
        float phase = 0;
        for (size_t i = 0; i < wave.size(); ++i) {
            const float share = float(i) / float(wave.size());
            // The phase is summed up instead of computed from the time, so a changing pitch makes
            // no jumps. The quarter sine rises quickly at first and settles at the upper pitch.
            phase += (from + (to - from) * std::sin(kTurn / 4 * share)) / kRate;
            wave[i] = std::sin(kTurn * phase) * std::sin(kTurn / 2 * share);
        }
        stage.add(wave, chance.real(0, seconds), 0.012f, chance.real(-1, 1));
    }
    addDistance(stage, chance, 0.1f);
    if (murmur.drums > 0) addFarDrums(stage, chance, murmur.drums);
    stage.room(1.9f, 0.35f);
}

void add(Stage& stage, const Applause& applause, Chance& chance) {
    const float seconds = float(stage.size()) / kRate;
    for (int person = 0; person < applause.people; ++person) {
        // Made once per person: the same hands sound alike at each clap, only their loudness
        // changes.
        const Wave hands = burst(
            chance.real(750, 2300), chance.real(0.8f, 1.8f), chance.real(0.003f, 0.009f), uint32_t(chance.next()));
        const float place = chance.real(-1, 1), near = chance.real(0.3f, 1);
        const float until = seconds - applause.fade_s * chance.real(0, 1);
        const float every = applause.beats > 0 ? 60 / applause.beats : 1 / chance.real(3.1f, 4.7f);
        const float loose = applause.beats > 0 ? 0.016f : every * 0.08f;
        // The looseness is added only where a clap is placed, never to at itself, so nobody drifts
        // away from the beat.
        for (float at = chance.real(0, applause.beats > 0 ? 0 : 0.5f); at < until; at += every) {
            // Claps weaken over a person's last 1.2 s, down to a quarter, and grow from 0.4 to
            // full over the first 0.5 s.
            const float tired = std::clamp((until - at) / 1.2f, 0.25f, 1.0f), begun = std::clamp(at / 0.5f, 0.4f, 1.0f);
            stage.add(hands, at + chance.real(0, loose), near * tired * begun * chance.real(0.7f, 1), place);
        }
    }
}

// ---- singing --------------------------------------------------------------------------------------------------------

void nextSyllable(std::string_view words, size_t& letter, Sung& note) {
    // The words must contain at least one of these small letters, or the search below would not
    // end.
    constexpr std::string_view kVowels = "aeiou";
    // The letter counts on without being set back; the remainder wraps it. "ole" gives o alone,
    // then l with e, then o alone again.
    const auto next = [&] { return words[letter++ % words.size()]; };
    note.consonant = 0;
    // The last letter before the vowel wins: "stra" is sung with r.
    for (note.vowel = next(); kVowels.find(note.vowel) == kVowels.npos; note.vowel = next())
        note.consonant = note.vowel;
}

/// How a syllable begins: so long only breath is heard, after so long a silence; or the voice, but softly.
struct Onset {
    float silence_s, breath_s, soft_s;
};
static Onset onsetOf(char consonant) {
    switch (consonant) {
    case 's': return {0, 0.09f, 0};
    case 'h': return {0, 0.05f, 0};
    case 'p':
    case 't':
    // The mouth is closed for 30 ms, then 20 ms of breath follow, and the voice starts at 50 ms.
    case 'k': return {0.03f, 0.02f, 0};
    case 0:   return {0, 0, 0};
    default:  return {0, 0, 0.08f};   // l, m, n, r, y and the like
    }
}

/// One group: many voices, one throat. Each comes in when he likes, from a little below, a little out of tune. They
/// stand all over a stand: the last are heard 0.3 s after the first, most of them much earlier.
static Wave group(const std::vector<Sung>& song, size_t size, int singers, float throat, Chance& chance) {
    Wave source(size);
    for (int singer = 0; singer < singers; ++singer) {
        // Every eighth singer may be off by up to 0.9 of a half tone, the others by 0.4.
        const float off = chance.real(-1, 1) * (singer % 8 == 7 ? 0.9f : 0.4f);   // parts of a half tone
        // The cube crowds most singers near the front: a way of 0.5 gives only 0.04 s of delay. It
        // is fixed per singer, so the rhythm of each stays whole.
        const float octave = chance.odds(0.2f) ? 12.0f : 0.0f, way = chance.real(0, 1), late = 0.3f * way * way * way,
                    loud = chance.real(0.5f, 1);
        Saw saw(chance.real(0, 1));
        Noise breath(uint32_t(chance.next()));
        for (const Sung& note : song) {
            const size_t start = frames(note.at_s + late + chance.real(0, 0.012f)), length = frames(note.length_s);
            const float Hz = frequency(note.key + octave + off + chance.real(-0.15f, 0.15f));
            // Rises within 30 ms and falls within 100 ms, or within half the note if that is
            // shorter.
            const float in = 1 / (0.03f * kRate), out = 1 / std::min(0.1f * kRate, float(length) / 2);
            // Starts 3.5 % flat, about 0.6 of a half tone. The gap shrinks to 37 % every 50 ms.
            float below = 0.035f * Hz / kRate;
            const Onset onset = onsetOf(note.consonant);
            const size_t breathFrom = frames(onset.silence_s), voiceFrom = breathFrom + frames(onset.breath_s),
                         fullFrom = frames(onset.soft_s);
            for (size_t i = 0; i < length && start + i < size; ++i) {
                const float swell = std::min({1.0f, float(i) * in, float(length - i) * out});
                // Runs during silence and breath as well, so the slide up to the pitch goes on
                // underneath.
                const float voice = saw(Hz / kRate - below);
                source[start + i] +=
                    loud * (i < breathFrom  ? 0
                            : i < voiceFrom ? 0.3f * breath()
                            : i < fullFrom  ? 0.35f * swell * voice
                                            : swell * voice);
                below *= 1 - 1 / (0.05f * kRate);
            }
        }
    }
    Throat mouth(throat);
    Noise noise(uint32_t(chance.next()));
    size_t next = 0;
    // An empty song has no first note to look at; any vowel will do for silence.
    char letter = song.empty() ? 'a' : song[0].vowel;
    // Takes the vowel of the latest note that has begun, so the notes must be in order of time. It
    // is held through rests.
    for (size_t at = 0; at < size; at += kTurnEvery) {
        while (next < song.size() && frames(song[next].at_s) <= at) letter = song[next++].vowel;
        mouth.form({&letter, 1}, 0);
        for (size_t i = at; i < std::min(size, at + kTurnEvery); ++i)
            source[i] = mouth(source[i] * (1 + 0.5f * noise()));   // hoarse where it is loud
    }
    return source;
}

// The number of singers is divided in whole numbers: 54 makes six groups of 9, while 56 makes the
// same and fewer than 6 nobody. The groups stand evenly from -0.8 to 0.8.
void add(Stage& stage, const std::vector<Sung>& song, Chance& chance, int singers) {
    constexpr int kGroups = 6;
    for (int g = 0; g < kGroups; ++g) {
        const float throat = g == 5 ? 1.16f : chance.real(0.93f, 1.07f);   // the last are women and children
        stage.add(group(song, stage.size(), singers / kGroups, throat, chance), 0, 0.1f, float(g) / 2.5f * 0.8f - 0.8f);
    }
}

}   // namespace soundgen
