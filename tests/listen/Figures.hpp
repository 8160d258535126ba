#pragma once
#include <span>
#include <string>
#include <vector>

/// What can be measured of a sound. Samples from -1 to 1 at 48 kHz; a mix has left and right by turns.
namespace figures {
inline constexpr int kRate = 48000;

/// In LUFS, of each following half second of a mix; -70 is silence.
std::vector<float> loudnessByHalfSeconds(std::span<const float> mix);

/// A roar that begins at that sample of a mix.
struct Roar {
    float delay_s;     ///< until it is 3 dB louder than the half second before
    float lasts_s;     ///< within 8 dB of its loudest 400 ms
    float ripple_dB;   ///< how uneven its spectrum is: 200 to 5000 Hz, against its own mean over two octaves
};
Roar roarAt(std::span<const float> mix, size_t at);

/// The pitch of a whistle: where it swings to and fro, and how often a second.
struct Flutter {
    float lowest_Hz, highest_Hz, swings_Hz;
};
Flutter flutterOf(std::span<const float> whistle);

/// Bends that stand alone: the sound before and after has none like them.
int clicksIn(std::span<const float> mix);

/// How well the second follows the first, at the best delay of up to `latest` places. 1: wholly.
float correlation(const std::vector<float>& cause, const std::vector<float>& effect, const std::vector<bool>& counts,
                  size_t latest);
}   // namespace figures
