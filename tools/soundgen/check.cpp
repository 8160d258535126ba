/// Listens to everything that soundgen has made: `check-sounds ASSETS SHIPPED`. Tells what is missing, silent, too loud
/// or too soft, what is cut off, where a loop clicks, and which teams could be taken for each other.
#include <sndfile.h>

#include <algorithm>
#include <iostream>

#include "engine/base/log.hpp"
#include "tools/soundgen/sounds.hpp"

using namespace soundgen;

namespace {
// Reads the whole file into memory; any failed check ends the work on this sound with an exception
// that says why.
Stage load(const std::string& file) {
    SF_INFO info{};
    SNDFILE* in = sf_open(file.c_str(), SFM_READ, &info);
    check(in, file, " is missing or no sound");
    // All later times are counted in samples of kRate, so another rate would make every length and
    // band wrong.
    check(info.samplerate == kRate, "runs at ", info.samplerate, " Hz");
    Wave both(size_t(info.frames * info.channels));
    const auto read = sf_readf_float(in, both.data(), info.frames);
    sf_close(in);
    check(read == info.frames, "ends after ", read, " of ", info.frames, " samples");
    Stage sound(0);
    // Takes the first and the last channel of each frame. With one channel both are the same
    // sample, so mono sounds arrive with equal sides.
    for (size_t i = 0; i < both.size(); i += size_t(info.channels)) {
        sound.left.push_back(both[i]);
        sound.right.push_back(both[i + size_t(info.channels) - 1]);
    }
    return sound;
}

/// A click is a bend that the rest of the sound does not have.
void checkSeam(const Wave& wave) {
    // The bend is the second difference of three neighbours: 0 on a straight line, 1 for 0, 0, 1.
    // Its indices go round the end, so the last samples are joined to the first as in playing.
    const size_t size = wave.size(), reach = kRate / 500;
    const auto bend = [&](size_t i) {
        return std::abs(wave[i % size] - 2 * wave[(i + 1) % size] + wave[(i + 2) % size]);
    };
    float seam = 0, elsewhere = 0;
    for (size_t i = 0; i < size; ++i) {
        // The first and last 2 ms count as the seam, all between as the rest.
        float& highest = i < reach || i + reach >= size ? seam : elsewhere;
        highest = std::max(highest, bend(i));
    }
    check(seam <= elsewhere, "clicks where it begins again: a bend of ", seam, ", elsewhere at most ", elsewhere);
}

void checkSound(const Sound& sound, const Stage& heard) {
    const float lufs = loudness(heard.left, heard.right, sound.mono, sound.meaning),
                peak = truePeak(heard.left, heard.right);
    // Wider than the 0.1 that level() aims at when the sound is made, since what is measured here
    // has been through a lossy encoder.
    check(std::abs(lufs - sound.lufs) < 0.6f, "has ", lufs, " LUFS in place of ", sound.lufs);
    check(peak <= -1, "reaches ", peak, " dB: encoders and loudspeakers would cut it off");
    const double seconds = double(heard.size()) / kRate;
    if (sound.kind == "anthem")
        check(seconds > 12.6 && seconds < 15, "lasts ", seconds, " s: the menus need more than 12.6");
    if (sound.kind == "chant") check(seconds > 11 && seconds < 15, "lasts ", seconds, " s");
    // Each side is judged against itself, so a loud left cannot hide a click on the right.
    if (sound.loop) checkSeam(heard.left), checkSeam(heard.right);
}

/// What an ear keeps of 12 s of music: 30 bands, ten times a second, without their means.
using Impression = std::vector<float>;
// The levels lie band after band: band * kMoments + moment, 3600 in all. Impressions are compared
// number by number, so all must have this shape.
constexpr size_t kBands = 30, kMoments = 120;
Impression impressionOf(const Stage& sound) {
    constexpr size_t kFewer = 4, kMoment = kRate / 10 / kFewer;   // a quarter of the samples still holds 3.7 kHz
    Wave wave(kMoments * kMoment);
    // Adds four samples and both sides into one. What lies beyond 12 s is left out, and a shorter
    // sound ends in zeros.
    for (size_t i = 0; i < std::min(wave.size() * kFewer, sound.size()); ++i)
        wave[i / kFewer] += sound.left[i] + sound.right[i];
    Impression levels(kBands * kMoments);
    for (size_t band = 0; band < kBands; ++band) {
        // The shortened wave has a quarter of the rate that the filter counts with, so the pitch
        // is given four times too high. Six bands make an octave: band 0 lies at 130 Hz, band 6 at
        // 260, band 29 at about 3.7 kHz.
        Filter filter = Filter::band(kFewer * 130 * std::exp2(float(band) / 6), 9);
        for (size_t moment = 0; moment < kMoments; ++moment) {
            // Not zero, so that the logarithm of silence stays finite.
            float sum = 1e-6f;
            for (size_t i = moment * kMoment; i < (moment + 1) * kMoment; ++i) {
                const float value = filter(wave[i]);
                sum += value * value;
            }
            levels[band * kMoments + moment] = std::log(sum);
        }
    }
    const auto center = [&](size_t groups, size_t size, size_t groupStep, size_t step) {
        for (size_t group = 0; group < groups; ++group) {
            float mean = 0;
            for (size_t k = 0; k < size; ++k) mean += levels[group * groupStep + k * step] / float(size);
            for (size_t k = 0; k < size; ++k) levels[group * groupStep + k * step] -= mean;
        }
    };
    // First each band loses its mean over time, then each moment its mean over the bands. Steady
    // tone colour and overall loudness drop out, and what is left is how the music moves.
    center(kBands, kMoments, kMoments, 1);
    center(kMoments, kBands, 1, kMoments);
    // Brought to length 1, so that the sum of products in compare is a cosine, at most 1.
    float length = 0;
    for (float level : levels) length += level * level;
    for (float& level : levels) level /= std::sqrt(length);
    return levels;
}

/// 1: the same. Above 0.8 people would take one for the other.
void compare(const std::vector<Sound>& sounds, const std::vector<Impression>& impressions, const std::string& kind) {
    constexpr float kMostAlike = 0.8f;
    std::vector<float> nearest;
    // Only sounds of one kind are compared, and main must have filled their impressions. The first
    // pair that is too alike ends the run. Likeness below 0 counts as 0 in the nearest, and at
    // least one sound of the kind must exist for the line printed at the end.
    for (size_t i = 0; i < sounds.size(); ++i) {
        if (sounds[i].kind != kind) continue;
        float highest = 0;
        for (size_t k = 0; k < sounds.size(); ++k) {
            if (k == i || sounds[k].kind != kind) continue;
            float alike = 0;
            for (size_t n = 0; n < impressions[i].size(); ++n) alike += impressions[i][n] * impressions[k][n];
            highest = std::max(highest, alike);
            check(alike < kMostAlike, sounds[i].file, " and ", sounds[k].file, " sound alike: ", alike);
        }
        nearest.push_back(highest);
    }
    std::ranges::sort(nearest);
    std::cout << nearest.size() << ' ' << kind << "s, likeness to the nearest: median " << nearest[nearest.size() / 2]
              << ", highest " << nearest.back() << '\n';
}
}   // namespace

int main(int count, char** arguments) try {
    if (count != 3) return std::cerr << "check-sounds ASSETS SHIPPED\n", 2;
    const auto sounds = allSounds(arguments[1]);
    // Has its full size before the work is spread, so that each job writes only to its own place
    // and needs no lock.
    std::vector<Impression> impressions(sounds.size());
    const std::string problems = onAllProcessors(sounds.size(), [&](size_t i) {
        try {
            const Stage heard = load(text(arguments[2], '/', sounds[i].file));
            checkSound(sounds[i], heard);
            if (sounds[i].kind == "anthem" || sounds[i].kind == "chant") impressions[i] = impressionOf(heard);
        } catch (const std::exception& problem) {
            // Puts the file's name before the problem; the problems are gathered, so one run
            // reports all bad files and not just the first.
            fail(sounds[i].file, ' ', problem.what());
        }
    });
    check(problems.empty(), problems);
    for (const char* kind : {"anthem", "chant"}) compare(sounds, impressions, kind);
    std::cout << sounds.size() << " sounds are in order\n";
} catch (const std::exception& problem) {
    std::cerr << problem.what() << '\n';
    return 1;
}
