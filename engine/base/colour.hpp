#pragma once

/// Red, green, blue and how much of it covers what is behind: each from 0 to 1.
struct Colour {
    float r = 1, g = 1, b = 1, a = 1;
    constexpr Colour faded(float alpha) const { return {r, g, b, a * alpha}; }
    constexpr bool operator==(const Colour&) const = default;
};
constexpr Colour mix(Colour a, Colour b, float share) {
    return {a.r + (b.r - a.r) * share, a.g + (b.g - a.g) * share, a.b + (b.b - a.b) * share, a.a + (b.a - a.a) * share};
}
/// How different they look: 0 the same, about 45 like red and orange, 116 black and white.
float difference(Colour one, Colour other);
