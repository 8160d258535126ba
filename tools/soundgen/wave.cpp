/*
 * Works out the coefficients of two-pole filters and all that is done to a stereo Stage. Sounds
 * come in through one mixing function, which on a loop carries what runs past the end on to the
 * start. Filter and room go round a loop twice, so that its start already holds what rings over
 * from its end. Each step changes only what the stage holds at that moment, so the order of adding
 * and shaping matters.
 */
#include "tools/soundgen/wave.hpp"

#include <algorithm>
#include <array>

namespace soundgen {

// ---- filters: the usual formulas for digital ones with two poles ---------------------------------------------------

static float sineOf(float Hz) { return std::sin(kTurn * std::min(Hz, kRate * 0.48f) / kRate); }
// Stops at 23040 Hz, just under half the sampling rate, as the sine does; both must use the same
// limit to describe one filter.
static float cosineOf(float Hz) { return std::cos(kTurn * std::min(Hz, kRate * 0.48f) / kRate); }

// All coefficients are divided by whole because the filter takes the first one of its feedback as
// 1.
Filter Filter::band(float centre_Hz, float q) {
    const float alpha = sineOf(centre_Hz) / (2 * q), whole = 1 + alpha;
    Filter f;
    f.a0_ = alpha / whole, f.a1_ = 0, f.a2_ = -alpha / whole;
    f.b1_ = -2 * cosineOf(centre_Hz) / whole, f.b2_ = (1 - alpha) / whole;
    return f;
}
Filter Filter::low(float edge_Hz, float q) {
    const float alpha = sineOf(edge_Hz) / (2 * q), whole = 1 + alpha, cosine = cosineOf(edge_Hz);
    Filter f;
    f.a0_ = f.a2_ = (1 - cosine) / 2 / whole, f.a1_ = (1 - cosine) / whole;
    f.b1_ = -2 * cosine / whole, f.b2_ = (1 - alpha) / whole;
    return f;
}
// The a values add up to 0, so a constant offset is blocked.
Filter Filter::high(float edge_Hz, float q) {
    const float alpha = sineOf(edge_Hz) / (2 * q), whole = 1 + alpha, cosine = cosineOf(edge_Hz);
    Filter f;
    f.a0_ = f.a2_ = (1 + cosine) / 2 / whole, f.a1_ = -(1 + cosine) / whole;
    f.b1_ = -2 * cosine / whole, f.b2_ = (1 - alpha) / whole;
    return f;
}

// ---- stage ----------------------------------------------------------------------------------------------------------

static void mix(Wave& into, const Wave& wave, size_t at, float gain, bool ring) {
    // The test for empty also keeps the remainder below from dividing by 0.
    if (into.empty() || gain == 0) return;
    if (ring) at %= into.size();
    // In a ring of 10 frames, 6 frames at 8 fill 8 and 9, then 0 to 3. A longer wave goes round
    // several times; without a ring the rest is dropped.
    for (size_t from = 0; from < wave.size() && at < into.size(); at = 0) {
        const size_t count = std::min(wave.size() - from, into.size() - at);
        for (size_t i = 0; i < count; ++i) into[at + i] += gain * wave[from + i];
        from += count;
        if (!ring) return;
    }
}

void Stage::add(const Wave& wave, double at_s, float gain, float place) {
    // Keeps the power equal everywhere: in the middle both sides get 1, at the far left 1.41 and
    // 0.
    const float angle = (std::clamp(place, -1.0f, 1.0f) + 1) * kTurn / 8;
    mix(left, wave, frames(at_s), gain * std::cos(angle) * std::numbers::sqrt2_v<float>, loop);
    mix(right, wave, frames(at_s), gain * std::sin(angle) * std::numbers::sqrt2_v<float>, loop);
}
// The loop flag of this stage decides, not that of the other.
void Stage::add(const Stage& other, double at_s, float gain) {
    mix(left, other.left, frames(at_s), gain, loop);
    mix(right, other.right, frames(at_s), gain, loop);
}
void Stage::scale(float gain) {
    for (Wave* side : {&left, &right})
        for (float& value : *side) value *= gain;
}
void Stage::filter(const Filter& filter) {
    for (Wave* side : {&left, &right}) {
        // Each side needs its own copy, since a filter remembers its last samples.
        Filter own = filter;
        if (loop)   // the first round only fills the filter with what comes before the start
            for (float value : *side) own(value);
        for (float& value : *side) value = own(value);
    }
}
// Quiet sounds keep their level; nothing gets beyond 1 / drive.
void Stage::saturate(float drive) {
    for (Wave* side : {&left, &right})
        for (float& value : *side) value = std::tanh(value * drive) / drive;
}
void Stage::widen(float factor) {
    for (size_t i = 0; i < size(); ++i) {
        const float middle = (left[i] + right[i]) / 2, side = (left[i] - right[i]) / 2 * factor;
        left[i] = middle + side;
        right[i] = middle - side;
    }
}
void Stage::fade(double last_s) {
    const size_t count = std::min(frames(last_s), size());
    for (size_t i = 0; i < count; ++i) {
        const float share = float(i) / float(count);   // from the end
        left[size() - 1 - i] *= share;
        right[size() - 1 - i] *= share;
    }
}
// Both sides must be quiet. A wholly silent stage ends up empty.
void Stage::cut(float quieterThan) {
    size_t end = size();
    while (end > 0 && std::abs(left[end - 1]) < quieterThan && std::abs(right[end - 1]) < quieterThan) --end;
    left.resize(end), right.resize(end);
}

/// Eight echoes that feed each other: a network without any single one to be heard.
void Stage::room(float seconds, float share, float damping_Hz) {
    // Delays of 30 to 91 ms without a common divisor, so their echoes seldom coincide.
    constexpr std::array<size_t, 8> kDelays = {1423, 1777, 2137, 2543, 2999, 3433, 3889, 4391};
    std::array<Wave, 8> lines;
    std::array<float, 8> keeps{}, damped{};
    for (size_t k = 0; k < 8; ++k) {
        lines[k].assign(kDelays[k], 0);
        // Each line loses 60 dB in the given seconds, whatever its length: 91 ms at 1.9 s keeps
        // 0.72 per pass.
        keeps[k] = std::pow(0.001f, float(kDelays[k]) / kRate / seconds);
    }
    const float soft = std::exp(-kTurn * damping_Hz / kRate);
    std::array<size_t, 8> place{};
    Wave wetLeft(size()), wetRight(size());
    for (int round = loop ? 0 : 1; round < 2; ++round) {
        for (size_t i = 0; i < size(); ++i) {
            std::array<float, 8> out;
            float sum = 0;
            for (size_t k = 0; k < 8; ++k) {
                damped[k] += (1 - soft) * (lines[k][place[k]] - damped[k]);
                sum += out[k] = damped[k] * keeps[k];
            }
            for (size_t k = 0; k < 8; ++k) {
                // Taking off a quarter of the sum, 2 / 8 for eight lines, mixes them without gain
                // or loss. Another number of lines needs another divisor.
                lines[k][place[k]] = (k % 2 ? right[i] : left[i]) + out[k] - sum / 4;
                if (++place[k] == kDelays[k]) place[k] = 0;
            }
            wetLeft[i] = (out[0] - out[2] + out[4] - out[6]) / 2;
            wetRight[i] = (out[1] - out[3] + out[5] - out[7]) / 2;
        }
    }
    // Added only now, because the second round still reads the dry sound.
    for (size_t i = 0; i < size(); ++i) left[i] += share * wetLeft[i], right[i] += share * wetRight[i];
}

}   // namespace soundgen
