/*
 * Reduces recorded sound to a few numbers that can be compared with limits: loudness, evenness of
 * a noise, delay, side, flutter, clicks and correlation. A mix or take is interleaved stereo, two
 * floats to a frame, while positions such as `at` count frames; a whistle or wave has one float to
 * a frame. The functions keep no state between calls. roarAt draws on most of the helpers: the
 * loudness meter for rise and length, findIn for the start and rippleOf for the evenness. The
 * other measures work straight on the samples.
 */
#include "tests/listen/Figures.hpp"

#include <ebur128.h>

#include <algorithm>
#include <cmath>
#include <complex>
#include <memory>
#include <numbers>

namespace figures {
namespace {
using Meter = std::unique_ptr<ebur128_state, void (*)(ebur128_state*)>;
Meter meter() {
    // Mode S keeps three seconds of sound, which is the longest window that can be asked for.
    // ebur128_destroy wants the address of the pointer, hence the lambda.
    return {ebur128_init(2, kRate, EBUR128_MODE_S), [](ebur128_state* state) { ebur128_destroy(&state); }};
}

/// The loudness of each window, the first one ending after `step` frames.
std::vector<float> loudness(std::span<const float> mix, size_t step, unsigned long window_ms) {
    const Meter state = meter();
    std::vector<float> all;
    // Goes by whole steps and drops the rest. A window longer than a step overlaps the one before.
    for (size_t at = 0; at + step * 2 <= mix.size(); at += step * 2) {
        ebur128_add_frames_float(state.get(), &mix[at], step);
        double now = 0;
        ebur128_loudness_window(state.get(), window_ms, &now);
        // Silence has a loudness of minus infinity, which would spoil later differences; -70 is
        // the floor.
        all.push_back(float(std::max(now, -70.0)));
    }
    return all;
}

using Spectrum = std::vector<std::complex<float>>;
void transform(Spectrum& values) {   // the usual halving; the size is a power of two
    const size_t size = values.size();
    if (size < 2) return;
    Spectrum even(size / 2), odd(size / 2);
    for (size_t i = 0; i < size / 2; ++i) even[i] = values[2 * i], odd[i] = values[2 * i + 1];
    transform(even), transform(odd);
    for (size_t i = 0; i < size / 2; ++i) {
        // The upper half needs the same product with its sign turned, so one multiplication serves
        // two results.
        const auto turned = std::polar(1.0f, -2 * std::numbers::pi_v<float> * float(i) / float(size)) * odd[i];
        values[i] = even[i] + turned;
        values[i + size / 2] = even[i] - turned;
    }
}

/// Mean power at each multiple of kRate / size.
std::vector<float> meanSpectrum(const std::vector<float>& wave, size_t size) {
    std::vector<float> power(size / 2);
    // Windows overlap by half, and their powers are added up. A common factor is a mere offset in
    // dB, which rippleOf removes. A wave shorter than size leaves zeros.
    for (size_t at = 0; at + size <= wave.size(); at += size / 2) {
        Spectrum part(size);
        for (size_t i = 0; i < size; ++i) {
            const float turn = 2 * std::numbers::pi_v<float> * float(i) / float(size);
            // Fades each window in and out, or its cut edges would spread strong tones over the
            // whole spectrum.
            part[i] = wave[at + i] * (0.5f - 0.5f * std::cos(turn));
        }
        transform(part);
        for (size_t i = 0; i < power.size(); ++i) power[i] += std::norm(part[i]);
    }
    return power;
}

float rippleOf(const std::vector<float>& wave) {
    constexpr size_t kSize = 32768;   // white noise has a ripple of 1.75 dB then, applause of 1.9
    constexpr float kStep_Hz = float(kRate) / kSize;
    std::vector<float> levels;
    // sums[k] is the total of the first k levels, so the mean of a range takes one subtraction.
    std::vector<double> sums{0};
    for (const float power : meanSpectrum(wave, kSize)) {
        levels.push_back(10 * std::log10(power + 1e-12f));
        sums.push_back(sums.back() + levels.back());
    }
    double sum = 0, squares = 0;
    int count = 0;
    // The octave above 5,000 Hz reaches 10,000, so kRate has to be about 20,000 or more for sums
    // to go that far.
    for (size_t i = size_t(200 / kStep_Hz); i < size_t(5000 / kStep_Hz); ++i, ++count) {
        const size_t low = i / 2, high = i * 2;   // an octave each way
        // Distance in dB from the mean of the surroundings: bin 1000 is held against bins 500 to
        // 2000. A slope over the spectrum thus hardly counts, but peaks and gaps do.
        const double off = levels[i] - (sums[high + 1] - sums[low]) / double(high + 1 - low);
        sum += off, squares += off * off;
    }
    return float(std::sqrt(squares / count - sum / count * sum / count));
}
}   // namespace

std::vector<float> loudnessByHalfSeconds(std::span<const float> mix) { return loudness(mix, kRate / 2, 500); }

/// Both sides together, at an eighth of the rate: enough to find a sound again.
static std::vector<float> sketchOf(std::span<const float> stereo) {
    constexpr size_t kEvery = 8;
    // Each value adds up 8 frames of both sides, 16 floats; a remainder is dropped.
    std::vector<float> sketch(stereo.size() / 2 / kEvery);
    for (size_t i = 0; i < sketch.size(); ++i)
        for (size_t k = 0; k < 2 * kEvery; ++k) sketch[i] += stereo[i * 2 * kEvery + k];
    return sketch;
}

/// s from the mix's start to the take's; less than 0: it is not there.
static float findIn(std::span<const float> mix, std::span<const float> take) {
    constexpr float kAlike = 0.15f;   // chance makes 0.05
    // One second of the take is sought, so the take must be at least that long.
    const auto all = sketchOf(mix), sought = sketchOf(take.first(size_t(kRate) * 2));
    double own = 0;
    for (const float value : sought) own += double(value) * value;
    float best = kAlike, found_s = -1;
    for (size_t at = 0; at + sought.size() <= all.size(); ++at) {
        // The tiny start value keeps a silent stretch of the mix from dividing by zero.
        float common = 0, there = 1e-9f;
        for (size_t i = 0; i < sought.size(); ++i)
            common += all[at + i] * sought[i], there += all[at + i] * all[at + i];
        // Dividing by both energies makes loudness irrelevant: a take mixed in at half its level
        // scores the same. A silent take gives NaN, which is never greater, so the result stays
        // -1.
        if (const float alike = common / float(std::sqrt(own * there)); alike > best)
            best = alike, found_s = float(at) * 8 / kRate;
    }
    return found_s;
}

Roar roarAt(std::span<const float> mix, size_t at, std::span<const float> take) {
    constexpr size_t kStep = kRate / 100, kBefore = kRate / 2, kHeard = kRate * 25;
    // Starts half a second early, so that a roar that comes before its cause is found as well,
    // with a negative delay.
    const size_t begin = at > kBefore ? at - kBefore : 0, end = std::min(mix.size() / 2, at + kHeard);
    const auto part = mix.subspan(begin * 2, (end - begin) * 2);
    Roar roar{};
    // Needs a take of at least three seconds.
    const auto rise = loudness(take.first(size_t(kRate) * 2 * 3), kStep, 50);
    // The take's own swelling: the first step within 8 dB of its loudest.
    const auto there = std::ranges::find_if(rise, [&](float l) { return l > std::ranges::max(rise) - 8; });
    // Looks through four seconds, the last of which must hold the whole sought second. The take
    // can thus start up to 2.5 s after `at`.
    const float begins_s = findIn(part.first(std::min(part.size(), size_t(kRate) * 2 * 4)), take);
    // Found at 0.7 s in a part that begins 0.5 s early, with a take that swells for 0.3 s, the
    // delay is 0.7 - 0.5 + 0.3 = 0.5 s. 99 means not found.
    roar.delay_s =
        begins_s < 0 ? 99 : begins_s - float(at - begin) / kRate + float(there - rise.begin()) * kStep / kRate;

    const auto slow = loudness(part, kRate / 10, 400);
    // The five skipped steps are the half second before `at`, where other sounds could be louder.
    // The part must hold more than five steps.
    const float peak = *std::max_element(slow.begin() + 5, slow.end());
    const auto first = std::find_if(slow.begin() + 5, slow.end(), [&](float l) { return l > peak - 8; });
    // Ends at the first fall below the limit; a later swell is not added.
    const auto last = std::find_if(first, slow.end(), [&](float l) { return l <= peak - 8; });
    roar.lasts_s = float(last - first) / 10;

    std::vector<float> middle;
    // From one to four seconds after `at`, both sides added together.
    for (size_t i = at + kRate; i < std::min(end, at + kRate * 4); ++i) middle.push_back(mix[2 * i] + mix[2 * i + 1]);
    roar.ripple_dB = rippleOf(middle);
    return roar;
}

std::optional<float> sideOf(std::span<const float> mix, size_t at) {
    constexpr size_t kWindow = kRate / 20;
    // A full window is needed on either side of `at`.
    if (at < kWindow || (at + kWindow) * 2 > mix.size()) return {};
    double gained[2] = {}, before = 0;
    for (size_t i = 0; i < kWindow; ++i)
        for (size_t side : {0, 1}) {
            const float now = mix[2 * (at + i) + side], then = mix[2 * (at - kWindow + i) + side];
            // Taking off the energy of the window before leaves what the new sound brought,
            // without the steady background.
            gained[side] += double(now) * now - double(then) * then, before += double(then) * then;
        }
    // Each side has to gain at least a quarter of the earlier energy of both, or the balance would
    // be chance.
    if (std::min(gained[0], gained[1]) < before / 4) return {};
    // Above 0 the second channel gained more: twice the energy of the first gives 3 dB.
    return float(10 * std::log10(gained[1] / gained[0]));
}

/// The tone's own turning, measured against a steady one of 2,750 Hz.
Flutter flutterOf(std::span<const float> whistle) {
    constexpr float kCentre_Hz = 2750;
    constexpr size_t kSmooth = kRate / 500;   // 2 ms
    std::vector<std::complex<double>> turned(whistle.size()), sums(whistle.size() + 1);
    for (size_t i = 0; i < whistle.size(); ++i) {
        // Turning back at the centre frequency makes a tone of 2,750 Hz stand still, while one of
        // 2,800 turns 50 times a second.
        turned[i] = double(whistle[i]) * std::polar(1.0, -2 * std::numbers::pi * kCentre_Hz * double(i) / kRate);
        sums[i + 1] = sums[i] + turned[i];
    }
    constexpr size_t kStep = kRate / 2000;
    std::vector<float> Hz;
    std::complex<double> before;
    double loudest = 0;
    for (size_t i = 0; i + kSmooth < whistle.size(); i += kStep)
        loudest = std::max(loudest, std::abs(sums[i + kSmooth] - sums[i]));
    for (size_t i = 0; i + kSmooth < whistle.size(); i += kStep) {
        // The turn from one reading to the next, half a millisecond later, gives the pitch: a
        // quarter turn is 500 Hz, so 3,250. Beyond 1,000 Hz from the centre the direction would be
        // ambiguous.
        const auto now = sums[i + kSmooth] - sums[i];
        // The angle of a faint reading is mere noise, so both have to reach 15% of the loudest. As
        // before starts at zero, the first reading is passed over.
        if (std::abs(now) > loudest * 0.15 && std::abs(before) > loudest * 0.15)
            Hz.push_back(kCentre_Hz + float(std::arg(now / before) / (2 * std::numbers::pi) * kRate / kStep));
        before = now;
    }
    // The next line cuts 80 readings off, so at least 20 remain.
    if (Hz.size() < 100) return {};
    const std::vector<float> tone(Hz.begin() + 60, Hz.end() - 20);   // without the attack
    float mean = 0;
    for (const float value : tone) mean += value / float(tone.size());
    Flutter flutter{};
    double strongest = 0;
    // Tries each whole rate from 20 to 299 Hz and keeps the one that the pitch follows most
    // strongly. The mean is taken off first, as it would leak into the low rates.
    for (float rate = 20; rate < 300; rate += 1) {
        std::complex<double> sum;
        for (size_t i = 0; i < tone.size(); ++i)
            sum += double(tone[i] - mean) * std::polar(1.0, -2 * std::numbers::pi * rate * double(i) * kStep / kRate);
        if (std::abs(sum) > strongest) strongest = std::abs(sum), flutter.swings_Hz = rate;
    }
    std::vector<float> sorted = tone;
    std::ranges::sort(sorted);
    // The outer twentieths are left out, so that a few stray readings do not set the range.
    flutter.lowest_Hz = sorted[sorted.size() / 20], flutter.highest_Hz = sorted[sorted.size() * 19 / 20];
    return flutter;
}

int clicksIn(std::span<const float> mix) {
    constexpr size_t kAround = kRate / 1000, kLongestWave = kRate / 200;
    constexpr float kLeast = 0.05f, kTimesAround = 12;
    const size_t size = mix.size() / 2;
    int clicks = 0;
    // Sides are counted apart, so a click on both counts twice.
    for (size_t side : {0, 1}) {
        // The change of slope over three frames: 0 on a straight line, while a lone sample of 0.1
        // in silence gives 0.1, 0.2 and 0.1.
        const auto bend = [&](size_t i) {
            return std::abs(mix[2 * i + side] - 2 * mix[2 * i + 2 + side] + mix[2 * i + 4 + side]);
        };
        // A trumpet's waves are as sharp, but each of them is.
        const auto recurs = [&](size_t at) {
            // Searches 5 ms each way, enough for a wave of 200 Hz or more to come round again. The
            // limit of size - 2 is there because bend reads two frames ahead.
            const size_t from = at > kLongestWave ? at - kLongestWave : 0, to = std::min(at + kLongestWave, size - 2);
            for (size_t i = from; i < to; ++i)
                if ((i + kAround < at || i > at + kAround) && bend(i) > bend(at) / 2) return true;
            return false;
        };
        double around = 0;   // mean bend of the millisecond before
        for (size_t i = 0; i + 2 + kAround < size; ++i) {
            const float now = bend(i);
            if (now > kLeast && now > kTimesAround * around) {
                double after = 0;
                // Starts four frames on, past the bends that the click itself makes.
                for (size_t k = i + 4; k < i + 4 + kAround && k + 2 < size; ++k) after += bend(k) / double(kAround);
                // A click stands out from what follows too, and has no like nearby. Skipping a
                // millisecond keeps it from being counted again.
                if (now > kTimesAround * after && !recurs(i)) ++clicks, i += kAround;
            }
            around += (now - around) / double(kAround);
        }
    }
    return clicks;
}

float correlation(const std::vector<float>& cause, const std::vector<float>& effect, const std::vector<bool>& counts,
                  size_t latest) {
    float best = -1;
    // Tries each delay from 0 to latest and keeps the best match. cause and counts must be at
    // least as long as effect.
    for (size_t late = 0; late <= latest; ++late) {
        double n = 0, x = 0, y = 0, xx = 0, yy = 0, xy = 0;
        for (size_t i = late; i < effect.size(); ++i) {
            // Both moments have to count, the cause's and the effect's.
            if (!counts[i] || !counts[i - late]) continue;
            const double a = cause[i - late], b = effect[i];
            ++n, x += a, y += b, xx += a * a, yy += b * b, xy += a * b;
        }
        const double spread = std::sqrt((xx - x * x / n) * (yy - y * y / n));
        // A constant series has a spread of 0 and no pairs at all give NaN; both fail this test.
        // If no delay passes, the result is -1.
        if (spread > 0) best = std::max(best, float((xy - x * y / n) / spread));
    }
    return best;
}
}   // namespace figures
