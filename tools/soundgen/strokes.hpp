#pragma once
#include <cstdint>

#include "tools/soundgen/wave.hpp"

namespace soundgen {

/// White noise, from -1 to 1; equal for equal seeds.
class Noise {
public:
    explicit Noise(uint32_t seed = 1) : state_(seed * 2654435769u | 1) {}
    float operator()() {
        state_ ^= state_ << 13, state_ ^= state_ >> 17, state_ ^= state_ << 5;
        return float(int32_t(state_)) * 0x1p-31f;
    }

private:
    uint32_t state_;
};

/// A sine that dies away. Its pitch goes from one value to the other within the first third of its life.
Wave tone(float from_Hz, float to_Hz, float decay_s);
/// Noise round a pitch that dies away.
Wave burst(float centre_Hz, float q, float decay_s, uint32_t seed);
/// A wooden or metal bar when it is struck.
Wave bar(float pitch_Hz, float decay_s);

/// Instruments of the gamelan and the kendang, its drum; one stroke each. Pitches count as on a keyboard: 69 is 440 Hz.
float frequency(float key);
Wave saron(float key);
Wave bonang(float key);
Wave gong(float key);
/// D: bent up, as dangdut wants it; B: low; T: slap; P: ring; K: soft slap.
Wave kendang(char stroke);
Wave clap(uint32_t seed);   ///< some hands together

}   // namespace soundgen
