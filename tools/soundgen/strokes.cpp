/*
 * Synthesises single percussion strokes from three building blocks: a gliding sine, noise in a
 * band, and a sum of dying sines. The instruments mix these, mostly a pitched body with a burst of
 * a few milliseconds for the knock of the stroke. Each block starts with the same short rise and
 * gets a length of seven decay times. Randomness comes from seeds alone, so equal arguments give
 * equal strokes.
 */
#include "tools/soundgen/strokes.hpp"

#include <initializer_list>

#include "engine/base/log.hpp"

namespace soundgen {

constexpr float kAttack_s = 0.0015f;   // from nothing, so that it does not click

static float rise(size_t i) { return std::min(1.0f, float(i) / (kAttack_s * kRate)); }
// Falls to 1/e, about 37 %, after decay_s. After seven times that, e^-7 is about 0.0009 or -61 dB,
// so ending the wave there makes no audible step.
static float fall(size_t i, float decay_s) { return std::exp(-float(i) / (decay_s * kRate)); }
/// Until it is 60 dB softer.
static size_t life(float decay_s) { return frames(decay_s * 7); }

Wave tone(float from_Hz, float to_Hz, float decay_s) {
    Wave wave(life(decay_s));
    float phase = 0;
    for (size_t i = 0; i < wave.size(); ++i) {
        // The glide is exponential: after one decay_s, e^-3 or 5 % of the way is left. From 82 to
        // 138 Hz that is about 135 Hz.
        const float Hz = to_Hz + (from_Hz - to_Hz) * fall(i, decay_s / 3);
        // The phase is summed up in turns because the pitch changes; the sine of pitch times time
        // would run wrong during the glide. Dropping whole turns keeps the float precise.
        phase += Hz / kRate;
        phase -= std::floor(phase);
        wave[i] = std::sin(kTurn * phase) * rise(i) * fall(i, decay_s);
    }
    return wave;
}

Wave burst(float centre_Hz, float q, float decay_s, uint32_t seed) {
    Wave wave(life(decay_s));
    Noise noise(seed);
    Filter band = Filter::band(centre_Hz, q);
    // The band is about centre_Hz / q wide and the noise power in it grows with that width, hence
    // the root: four times the q gives twice the gain.
    const float louder = std::sqrt(float(kRate) * q / centre_Hz) / 2;   // narrow bands let little through
    for (size_t i = 0; i < wave.size(); ++i) wave[i] = band(noise()) * louder * rise(i) * fall(i, decay_s);
    return wave;
}

struct Partial {
    float ratio, level, decay_s;
};

static Wave partials(float Hz, std::initializer_list<Partial> all) {
    float longest = 0;
    for (const Partial& partial : all) longest = std::max(longest, partial.decay_s);
    Wave wave(life(longest));
    for (const Partial& partial : all) {
        const float pitch = Hz * partial.ratio;
        // Half of kRate is the highest pitch that samples can hold, and anything above folds back
        // as a false tone. High keys therefore lose their upper partials.
        if (pitch > kRate * 0.4f) continue;
        const size_t end = std::min(wave.size(), life(partial.decay_s));
        // A sine by turning a pointer: far quicker than asking for each.
        const float turnCos = std::cos(kTurn * pitch / kRate), turnSin = std::sin(kTurn * pitch / kRate);
        // Applied once a sample, this comes to the same decay as fall() without an exp for each.
        const float keep = std::exp(-1 / (partial.decay_s * kRate));
        // The pointer starts on the x axis, so that y, which is what is heard, begins at zero like
        // a sine.
        float x = partial.level, y = 0;
        for (size_t i = 0; i < end; ++i) {
            wave[i] += y * rise(i);
            // Kept aside because the next line still needs the old x.
            const float turned = (x * turnCos - y * turnSin) * keep;
            y = (x * turnSin + y * turnCos) * keep;
            x = turned;
        }
    }
    return wave;
}

// Both waves start together, and the first grows if the other is longer.
static void add(Wave& wave, const Wave& other, float gain) {
    if (wave.size() < other.size()) wave.resize(other.size());
    for (size_t i = 0; i < other.size(); ++i) wave[i] += gain * other[i];
}

Wave bar(float pitch_Hz, float decay_s) {
    return partials(pitch_Hz, {{1, 1, decay_s}, {2.76f, 0.45f, decay_s * 0.5f}, {5.4f, 0.2f, decay_s * 0.25f}});
}

float frequency(float key) { return 440 * std::exp2((key - 69) / 12); }

// The second, slightly sharper bar of each pair makes the beating that a gamelan lives from.
Wave saron(float key) {
    // The twin is a fixed 5.5 Hz higher, not a fixed ratio, so it beats 5.5 times a second on any
    // key.
    const float Hz = frequency(key), twin = (Hz + 5.5f) / Hz;
    Wave wave = partials(
        Hz, {{1, 0.6f, 0.55f}, {twin, 0.4f, 0.5f}, {2.76f, 0.42f, 0.24f}, {4.72f, 0.3f, 0.13f}, {5.92f, 0.24f, 0.09f}});
    add(wave, burst(2600, 0.8f, 0.006f, 7), 0.25f);
    return wave;
}
Wave bonang(float key) {
    const float Hz = frequency(key), twin = (Hz + 4) / Hz;
    Wave wave = partials(
        Hz, {{1, 0.7f, 0.4f}, {twin, 0.3f, 0.35f}, {1.52f, 0.38f, 0.18f}, {3.46f, 0.34f, 0.14f}, {3.92f, 0.28f, 0.1f}});
    add(wave, burst(1500, 0.8f, 0.008f, 8), 0.2f);
    return wave;
}
Wave gong(float key) {
    const float Hz = frequency(key), twin = (Hz + 1.6f) / Hz;
    return partials(
        Hz, {{1, 0.8f, 1.3f},
             {twin, 0.7f, 1.25f},
             {2, 0.45f, 0.9f},
             {2.98f, 0.3f, 0.6f},
             {4.1f, 0.16f, 0.4f},
             {5.3f, 0.1f, 0.25f},
             {6.9f, 0.06f, 0.15f}});
}

Wave kendang(char stroke) {
    Wave wave;
    switch (stroke) {
    case 'D':
        wave = tone(82, 138, 0.13f);
        // Twice the pitches of the body at both ends of the glide, and gone sooner.
        add(wave, tone(164, 276, 0.07f), 0.35f);
        add(wave, burst(700, 1, 0.006f, 3), 0.3f);
        return wave;
    case 'B':
        wave = tone(96, 74, 0.16f);
        add(wave, tone(230, 150, 0.05f), 0.4f);
        add(wave, burst(420, 1, 0.008f, 4), 0.35f);
        return wave;
    case 'P':
        wave = partials(262, {{1, 0.8f, 0.12f}, {1.59f, 0.4f, 0.07f}, {2.14f, 0.25f, 0.05f}});
        add(wave, burst(1300, 1, 0.006f, 5), 0.3f);
        return wave;
    case 'T':
        wave = burst(2100, 1.1f, 0.018f, 6);
        add(wave, partials(410, {{1, 0.7f, 0.035f}, {1.8f, 0.4f, 0.025f}}), 0.8f);
        return wave;
    case 'K':
        wave = burst(1500, 1, 0.01f, 9);
        add(wave, tone(330, 300, 0.02f), 0.5f);
        // Scales the finished mix, so the balance between noise and tone stays.
        for (float& value : wave) value *= 0.55f;
        return wave;
    }
    fail("the kendang has no stroke \"", stroke, "\"");
}

Wave clap(uint32_t seed) {
    Wave wave;
    Noise chance(seed);
    // Five hands, each with its own noise: centre 800 to 1700 Hz, decay 4 to 12 ms, up to 24 ms
    // late. The spread keeps them from sounding as one.
    for (uint32_t hand = 0; hand < 5; ++hand) {
        const Wave one = burst(1250 + 450 * chance(), 1.2f, 0.008f + 0.004f * chance(), seed * 31 + hand);
        const size_t late = frames(0.012 * (1 + chance()));
        if (wave.size() < one.size() + late) wave.resize(one.size() + late);
        for (size_t i = 0; i < one.size(); ++i) wave[i + late] += 0.4f * one[i];
    }
    return wave;
}

}   // namespace soundgen
