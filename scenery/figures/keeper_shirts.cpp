#include "scenery/figures/keeper_shirts.hpp"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/base/math.hpp"

namespace {
constexpr const char* kSpares[] = {"#f060c0", "#38c0e8"};   // pink and sky blue: enough against any two teams

/// Lightness, red against green, yellow against blue (about CIELAB): equal distances look equally different.
Vec3 seenAs(uint32_t colour) {
    const auto light = [colour](int shift) { return std::pow(float(colour >> shift & 255) / 255, 2.0f); };
    const float r = light(16), g = light(8), b = light(0);
    const float x = std::cbrt(0.434f * r + 0.376f * g + 0.190f * b),
                y = std::cbrt(0.213f * r + 0.715f * g + 0.072f * b),
                z = std::cbrt(0.018f * r + 0.109f * g + 0.873f * b);
    return {116 * y, 500 * (x - y), 200 * (y - z)};
}

/// Whether a good part of the shirt's front has about this colour: a sash or a trim does not count.
bool looksLike(const Bitmap& shirt, const std::string& colour) {
    constexpr int kStep = 8;
    constexpr float kAlike = 50;   // turquoise is like green, red is not like pink
    const Vec3 wanted = seenAs(uint32_t(std::stoul(colour.substr(1), nullptr, 16)));
    int alike = 0, seen = 0;
    for (int y = 0; y < shirt.height; y += kStep)
        for (int x = shirt.width * 3 / 10; x < shirt.width * 6 / 10; x += kStep, ++seen)
            alike += distance(seenAs(shirt.pixels[size_t(y * shirt.width + x)]), wanted) < kAlike;
    return alike * 10 > seen * 3;
}
}   // namespace

KeeperShirts KeeperShirts::against(const Bitmap& shirtKita, const Bitmap& shirtLawan) {
    const auto choose = [&](const std::string& usual, const std::string& otherKeepers) -> std::string {
        const auto isFree = [&](const std::string& colour) {
            return colour != otherKeepers && !looksLike(shirtKita, colour) && !looksLike(shirtLawan, colour);
        };
        if (isFree(usual)) return usual;
        const auto spare = std::ranges::find_if(kSpares, isFree);
        return spare != std::end(kSpares) ? *spare : usual;
    };
    KeeperShirts worn;
    worn.kita = choose(worn.kita, worn.lawan);
    worn.lawan = choose(worn.lawan, worn.kita);
    return worn;
}
