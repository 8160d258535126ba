/*
 * Measures how far apart two colours look, as the distance between their places in a space shaped
 * after the eye.
 */
#include "engine/base/colour.hpp"

#include <cmath>

#include "engine/base/math.hpp"

/// Lightness, red against green, yellow against blue (about CIELAB).
static Vec3 seenAs(Colour colour) {
    // Squaring stands in for the exact sRGB curve. CIELAB's constant -16 is left out below, as it
    // cancels in a difference.
    const float r = colour.r * colour.r, g = colour.g * colour.g, b = colour.b * colour.b;
    const float x = std::cbrt(0.434f * r + 0.376f * g + 0.190f * b),
                y = std::cbrt(0.213f * r + 0.715f * g + 0.072f * b),
                z = std::cbrt(0.018f * r + 0.109f * g + 0.873f * b);
    return {116 * y, 500 * (x - y), 200 * (y - z)};
}

float difference(Colour one, Colour other) { return distance(seenAs(one), seenAs(other)); }
