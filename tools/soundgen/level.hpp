#pragma once
#include <filesystem>

#include "tools/soundgen/wave.hpp"

namespace soundgen {

/// How loudness is meant: of the whole sound, or of its loudest 400 ms.
enum class Loudness { Whole, Loudest };

/// In LUFS; shorter sounds than 400 ms count as if silence followed.
float loudness(const Wave& left, const Wave& right, bool mono, Loudness meaning);
float truePeak(const Wave& left, const Wave& right);   ///< in dBTP

constexpr float kHighest_dB = -2;   ///< encoders add some tenths

/// Makes it exactly so loud, with no peak above that.
void level(Stage& sound, float lufs, Loudness meaning, bool mono, float highest_dB = kHighest_dB);

/// Ogg Vorbis or MP3, by the name's ending. Throws when the file cannot be written.
void writeSound(const Stage& sound, bool mono, const std::filesystem::path& file);

}   // namespace soundgen
