/*
 * Paints two pictures in code, a sheet of cloud noise and a lawn of blades, and hands each painter
 * with its name to textures::Painting at the end. Both work on flat arrays of floats, row after
 * row, and turn them into pixels only once they are complete. Whatever runs over an edge comes
 * back in at the opposite one, by masking with a size that is a power of two.
 */
#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/chance.hpp"
#include "engine/base/math.hpp"
#include "engine/render/textures.hpp"

/// Textures of ground and sky: they repeat without a seam.
namespace {

constexpr int kNoise = 256;

/// Clouds of several sizes, 0 to 1, most of it round a half. The largest are a part of 1 / `first` of the picture.
std::vector<float> clouds(uint64_t seed, int first) {
    // `first` must be a power of two up to 128: it has to divide 256, and `last` serves as a mask.
    // From 4 the weights 1/2 to 1/64 add up to 63/64, so the sum stays below 1.
    std::vector<float> sum(kNoise * kNoise);
    float weight = 0.5f;
    Chance random(seed);
    for (int cells = first; cells <= 128; cells *= 2, weight /= 2) {
        std::vector<float> grid(size_t(cells * cells));
        for (float& value : grid) value = random.real(0, 1);
        const int step = kNoise / cells, last = cells - 1;
        std::vector<float> ease(static_cast<size_t>(step));
        for (int i = 0; i < step; ++i) {
            const float f = float(i) / float(step);
            ease[size_t(i)] = f * f * (3 - 2 * f);
        }
        float* out = sum.data();
        for (int y = 0; y < kNoise; ++y) {
            // The row below the last is the first again: with 4 cells a step is 64, so y = 200
            // lies between row 3 and row 4 & 3 = 0.
            const float *row = &grid[size_t(y / step * cells)], *next = &grid[size_t((y / step + 1 & last) * cells)];
            const float down = ease[size_t(y % step)];
            for (int column = 0; column < cells; ++column) {
                const int right = column + 1 & last;
                const float from = mix(row[column], next[column], down), to = mix(row[right], next[right], down);
                for (int i = 0; i < step; ++i) *out++ += weight * mix(from, to, ease[size_t(i)]);
            }
        }
    }
    return sum;
}

uint32_t bgra(float r, float g, float b, float a = 1) {
    const auto byte = [](float v) { return uint32_t(std::clamp(v, 0.f, 1.f) * 255 + 0.5f); };
    return byte(a) << 24 | byte(r) << 16 | byte(g) << 8 | byte(b);
}

Pixels paintNoise(const std::string&) {
    const std::array layers{clouds(3, 4), clouds(5, 4), clouds(7, 32)};
    Pixels out(kNoise, kNoise);
    for (size_t i = 0; i < out.bgra.size(); ++i) out.bgra[i] = bgra(layers[0][i], layers[1][i], layers[2][i]);
    return out;
}

/// Thousands of blades of grass seen from above, dark at the root and light at the tip.
Pixels paintBlades(const std::string&) {
    constexpr int kSize = 512, kBlades = 26000;
    std::vector<float> tone(kSize * kSize, 0.34f);
    Chance random(11);
    for (int blade = 0; blade < kBlades; ++blade) {
        const float angle = random.real(0, 360) * kDegree, length = random.real(7, 20),
                    light = random.real(0.25f, 0.8f);
        float x = random.real(0, kSize), y = random.real(0, kSize);
        for (float way = 0; way < length; ++way, x += std::cos(angle), y += std::sin(angle)) {
            float& here = tone[size_t((int(y) & (kSize - 1)) * kSize + (int(x) & (kSize - 1)))];
            // A blade covers three quarters of what is beneath it, so later ones lie on top.
            here = mix(here, light * (0.55f + 0.6f * way / length), 0.75f);
        }
    }
    Pixels out(kSize, kSize);
    for (size_t i = 0; i < tone.size(); ++i) out.bgra[i] = bgra(tone[i], tone[i], tone[i]);
    return out;
}

const textures::Painting noise("noise", paintNoise), grass("grass", paintBlades);

}   // namespace
