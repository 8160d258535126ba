#pragma once
#include <optional>
#include <span>
#include <vector>

/// What can be measured of a sound. Samples from -1 to 1 at 48 kHz; a mix has left and right by turns.
namespace figures {
inline constexpr int kRate = 48000;

/// In LUFS, of each following half second of a mix; -70 is silence.
std::vector<float> loudnessByHalfSeconds(std::span<const float> mix);

/// A roar that begins about that sample of a mix.
struct Roar {
    float delay_s;     ///< until it is heard, whatever else sounds meanwhile; 99: it is not in the mix
    float lasts_s;     ///< within 8 dB of its loudest 400 ms
    float ripple_dB;   ///< how uneven its spectrum is: 200 to 5000 Hz, against its own mean over two octaves
};
/// The take is the roar as it lies in its file, with two channels.
Roar roarAt(std::span<const float> mix, size_t at, std::span<const float> take);

/// How much more the right side gains than the left when a sound begins there, in dB; nothing if it is drowned.
std::optional<float> sideOf(std::span<const float> mix, size_t at);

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
