#pragma once
#include <cstdint>
#include <string>

struct SoundFormat {
    int64_t frames = 0;   ///< 0: no sound that can be read
    int channels = 0, rate = 0;
    bool operator==(const SoundFormat&) const = default;
};

/// Without decoding anything: a scene names hundreds of sounds before it plays one.
SoundFormat formatOfSound(const std::string& path);
