#pragma once
#include "tools/soundgen/wave.hpp"

namespace voicegen {

/// Dry speech as it goes on the air: through a microphone and a compressor, with the stadium's echo behind it.
soundgen::Stage broadcast(const soundgen::Wave& speech, int rate, float lufs);

}   // namespace voicegen
