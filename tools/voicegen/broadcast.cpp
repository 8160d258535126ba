#include "tools/voicegen/broadcast.hpp"

#include <algorithm>

#include "tools/soundgen/level.hpp"

using namespace soundgen;

namespace voicegen {
namespace {
constexpr double kTail_s = 0.25;   // short, as the next phrase waits for the end of this one

/// At our rate, by a curve through four neighbours. What that adds above the voice, the microphone takes away.
Wave resampled(const Wave& wave, int rate) {
    const auto at = [&](ptrdiff_t i) { return i >= 0 && i < std::ssize(wave) ? wave[size_t(i)] : 0; };
    Wave out(wave.size() * kRate / size_t(rate));
    for (size_t i = 0; i < out.size(); ++i) {
        const double place = double(i) * rate / kRate;
        const auto k = ptrdiff_t(place);
        const float t = float(place - double(k)), a = at(k - 1), b = at(k), c = at(k + 1), d = at(k + 2);
        out[i] = b + t / 2 * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
    }
    return out;
}

/// No rumble, no hiss, and more of the band that carries words through a crowd.
void passMicrophone(Wave& wave) {
    Filter high = Filter::high(110), low = Filter::low(8000), lower = low, presence = Filter::band(2800, 0.9f);
    for (float& value : wave) {
        value = lower(low(high(value)));
        value += 0.7f * presence(value);
    }
}

/// Four to one, from 18 dB below the highest peak on.
void compress(Wave& wave) {
    constexpr float kRatio = 4, kAttack_s = 0.002f, kRelease_s = 0.07f;
    const float threshold = std::ranges::max(wave) * gainOf(-18);
    float envelope = 0;
    for (float& value : wave) {
        const float size = std::abs(value);
        envelope += (size - envelope) / ((size > envelope ? kAttack_s : kRelease_s) * kRate);
        if (envelope > threshold) value *= std::pow(threshold / envelope, 1 - 1 / kRatio);
    }
}

/// The far stand throws the voice back twice, dull.
void addEchoes(Stage& sound, Wave voice) {
    Filter air = Filter::low(2500);
    for (float& value : voice) value = air(value);
    sound.add(voice, 0.11, 0.12f);
    sound.add(voice, 0.19, 0.06f);
    sound.room(0.9f, 0.1f, 3500);
}
}   // namespace

Stage broadcast(const Wave& speech, int rate, float lufs) {
    Wave voice = resampled(speech, rate);
    passMicrophone(voice);
    compress(voice);
    Stage sound(double(voice.size()) / kRate + kTail_s);
    sound.add(voice, 0);
    addEchoes(sound, voice);
    sound.fade(kTail_s * 0.6);
    level(sound, lufs, Loudness::Loudest, true);
    return sound;
}

}   // namespace voicegen
