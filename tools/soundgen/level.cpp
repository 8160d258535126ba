/*
 * Measures loudness and peaks with libebur128, brings a sound to a wished loudness below a highest
 * peak, and writes it with libsndfile. Levelling works in place and in turns: scale, limit,
 * measure again, because limiting takes away some of the loudness just gained. Writing comes last
 * and changes nothing in the sound, only packs it as MP3 or Ogg Vorbis.
 */
#include "tools/soundgen/level.hpp"

#include <ebur128.h>
#include <sndfile.h>

#include <algorithm>
#include <deque>
#include <memory>

#include "engine/base/log.hpp"

namespace soundgen {

constexpr size_t kBlock = 1024;   // more at once than this breaks the Vorbis encoder

using Meter = std::unique_ptr<ebur128_state, void (*)(ebur128_state*)>;

// Mono takes the left side alone. The right side must be as long as the left for stereo. With
// empty waves the meter starts blank, and loudestMoment then feeds it bit by bit.
static Meter meter(const Wave& left, const Wave& right, bool mono, int mode) {
    Meter state(ebur128_init(mono ? 1 : 2, kRate, mode), [](ebur128_state* s) { ebur128_destroy(&s); });
    Wave both(left.size() * (mono ? 1 : 2));
    for (size_t i = 0; i < left.size(); ++i) {
        if (mono) both[i] = left[i];
        else both[2 * i] = left[i], both[2 * i + 1] = right[i];
    }
    ebur128_add_frames_float(state.get(), both.data(), left.size());
    return state;
}

static float loudestMoment(const Wave& left, const Wave& right, bool mono) {
    const Meter state = meter({}, {}, mono, EBUR128_MODE_M);
    constexpr size_t step = kRate / 10, window = kRate * 4 / 10;
    Wave part;
    double highest = -70;
    // Goes on for at least 400 ms, the window of the momentary measure, with zeros after the end.
    // A click of 50 ms thus still gets four steps and a full window.
    for (size_t at = 0; at < std::max(left.size(), window); at += step) {
        part.clear();
        for (size_t i = at; i < at + step; ++i) {
            part.push_back(i < left.size() ? left[i] : 0);
            if (!mono) part.push_back(i < right.size() ? right[i] : 0);
        }
        ebur128_add_frames_float(state.get(), part.data(), step);
        double now = 0;
        ebur128_loudness_momentary(state.get(), &now);
        highest = std::max(highest, now);
    }
    return float(highest);
}

float loudness(const Wave& left, const Wave& right, bool mono, Loudness meaning) {
    if (meaning == Loudness::Loudest) return loudestMoment(left, right, mono);
    double value = 0;
    ebur128_loudness_global(meter(left, right, mono, EBUR128_MODE_I).get(), &value);
    // Silence measures as minus infinity; -70 stands for it, which level() recognises.
    return float(std::max(value, -70.0));
}

float truePeak(const Wave& left, const Wave& right) {
    const Meter state = meter(left, right, false, EBUR128_MODE_TRUE_PEAK);
    double first = 0, second = 0;
    ebur128_true_peak(state.get(), 0, &first);
    ebur128_true_peak(state.get(), 1, &second);
    // The floor of 1e-6 keeps the logarithm finite: silence gives -120 dB.
    return 20 * std::log10(float(std::max({first, second, 1e-6})));
}

/// Turns loud moments down, 5 ms before they come, so that nothing is cut off.
static void limit(Stage& sound, float highest_dB) {
    const float most = gainOf(highest_dB);
    const size_t ahead = kRate * 5 / 1000, size = sound.size();
    const auto wish = [&](size_t i) {
        // Between two samples the sound swings a little higher than at either of them.
        const size_t next = std::min(i + 1, size - 1);
        const float peak = std::max(
            {std::abs(sound.left[i]), std::abs(sound.right[i]), std::abs(sound.left[i] + sound.left[next]) * 0.55f,
             std::abs(sound.right[i] + sound.right[next]) * 0.55f});
        // The gain that would bring this sample just down to the limit: a peak of 1.25 with a
        // limit of 0.89 wishes for about 0.71.
        return peak > most ? most / peak : 1.0f;
    };
    // The smallest wish among those just ahead, by a queue that keeps only candidates.
    std::deque<std::pair<size_t, float>> coming;
    Wave gains(size);
    for (size_t i = 0; i < size + ahead; ++i) {
        // The queue rises from front to back, so its front is the smallest wish. An older wish
        // that is not smaller than the new one can never be the smallest again and goes.
        if (i < size) {
            const float now = wish(i);
            while (!coming.empty() && coming.back().second >= now) coming.pop_back();
            coming.emplace_back(i, now);
        }
        if (i < ahead) continue;
        while (coming.front().first + ahead < i) coming.pop_front();
        // Holds the smallest wish from this sample to 5 ms after it. The loop runs on past the end
        // so that the last samples get theirs too.
        gains[i - ahead] = coming.front().second;
    }
    // Down within the look-ahead, up again within 80 ms; a loop goes round twice, so that its ends fit.
    const float up = 1 - std::exp(-1 / (0.08f * kRate));
    float gain = 1;
    Wave smooth(size);
    // In a loop the first round only finds the gain at the end, with which the second begins; its
    // values are overwritten.
    for (int round = sound.loop ? 0 : 1; round < 2; ++round) {
        std::deque<float> last(ahead, gain);
        double sum = double(gain) * double(ahead);
        for (size_t i = 0; i < size; ++i) {
            // Drops at once but rises slowly, so it never exceeds the wish. The mean over the last
            // 5 ms turns the drop into a slope, and is down in time because every gain in it
            // already knew of the peak.
            gain = gains[i] < gain ? gains[i] : gain + (gains[i] - gain) * up;
            sum += gain - last.front();
            last.pop_front();
            last.push_back(gain);
            smooth[i] = float(sum / double(ahead));
        }
    }
    for (size_t i = 0; i < size; ++i) {   // `gains` looks ahead by as much as the mean lies behind
        sound.left[i] *= smooth[i];
        sound.right[i] *= smooth[i];
    }
}

void level(Stage& sound, float lufs, Loudness meaning, bool mono, float highest_dB) {
    // The first pass always scales and limits, even when the loudness is right, so that the peaks
    // are held in any case. After four passes the sound stays as near as it has come.
    for (int pass = 0; pass < 4; ++pass) {
        const float now = loudness(sound.left, sound.right, mono, meaning);
        check(now > -69, "a sound is silent");
        if (pass > 0 && std::abs(now - lufs) < 0.1f) return;
        sound.scale(gainOf(lufs - now));
        limit(sound, highest_dB);
    }
}

void writeSound(const Stage& sound, bool mono, const std::filesystem::path& file) {
    const bool mp3 = file.extension() == ".mp3";
    SF_INFO info{};
    info.samplerate = kRate;
    info.channels = mono ? 1 : 2;
    info.format = mp3 ? SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III : SF_FORMAT_OGG | SF_FORMAT_VORBIS;
    // Written beside the target, as in a.ogg.new.ogg, and renamed only when whole, so a failed run
    // leaves the earlier file as it was.
    const auto unfinished = file.string() + ".new" + file.extension().string();
    SNDFILE* out = sf_open(unfinished.c_str(), SFM_WRITE, &info);
    check(out, unfinished, " cannot be written: ", sf_strerror(nullptr));
    if (mp3) {
        int mode = SF_BITRATE_MODE_VARIABLE;
        sf_command(out, SFC_SET_BITRATE_MODE, &mode, sizeof mode);
    }
    double quality = mp3 ? 0.8 : 0.6;   // both count how much is squeezed: Vorbis quality 0.4
    sf_command(out, SFC_SET_COMPRESSION_LEVEL, &quality, sizeof quality);
    Wave block;
    size_t written = 0;
    for (size_t at = 0; at < sound.size(); at += kBlock) {
        const size_t count = std::min(kBlock, sound.size() - at);
        block.clear();
        for (size_t i = at; i < at + count; ++i) {
            block.push_back(sound.left[i]);
            if (!mono) block.push_back(sound.right[i]);
        }
        written += size_t(sf_writef_float(out, block.data(), sf_count_t(count)));
    }
    // Closing writes out what the encoder still holds, so its result counts as much as the number
    // of frames.
    check(sf_close(out) == 0 && written == sound.size(), unfinished, " could not be written whole");
    std::filesystem::rename(unfinished, file);
}

}   // namespace soundgen
