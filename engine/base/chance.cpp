/*
 * Draws repeatable random numbers: the seed fills four words of state, and every draw moves them
 * on, so the order of calls decides the results.
 */
#include "engine/base/chance.hpp"

#include <algorithm>
#include <bit>

// splitmix64 spreads the seed, xoshiro256** draws: both are public domain algorithms with known good streams.
void Chance::restart(uint64_t seed) {
    for (uint64_t& word : state_) {
        seed += 0x9e3779b97f4a7c15;
        uint64_t z = seed;
        z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9;
        z = (z ^ (z >> 27)) * 0x94d049bb133111eb;
        word = z ^ (z >> 31);
    }
}

uint64_t Chance::next() {
    const uint64_t result = std::rotl(state_[1] * 5, 7) * 9, shifted = state_[1] << 17;
    state_[2] ^= state_[0];
    state_[3] ^= state_[1];
    state_[1] ^= state_[2];
    state_[0] ^= state_[3];
    state_[2] ^= shifted;
    state_[3] = std::rotl(state_[3], 45);
    return result;
}

int Chance::whole(int lowest, int highest) {
    // Takes no draw from the stream.
    if (highest <= lowest) return lowest;
    // Scales 32 random bits to the range without division: for 1 to 6, a draw of exactly half
    // gives 6 / 2 = 3, so 4.
    const uint64_t count = uint64_t(int64_t(highest) - lowest) + 1;
    return int(lowest + int64_t((next() >> 32) * count >> 32));
}

float Chance::real(float lowest, float highest) {
    // 24 bits fit a float exactly, and dividing by the largest makes 1 reachable.
    const float share = float(next() >> 40) / float((1 << 24) - 1);
    return std::clamp(lowest + (highest - lowest) * share, std::min(lowest, highest), std::max(lowest, highest));
}
