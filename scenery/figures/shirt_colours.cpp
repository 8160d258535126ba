#include "scenery/figures/shirt_colours.hpp"

#include <algorithm>
#include <functional>
#include <iterator>
#include <vector>

namespace {
constexpr const char* kSpares[] = {"#f060c0", "#38c0e8"};   // pink and sky blue: enough against any two teams

Colour fromPixel(uint32_t pixel) {
    const auto part = [pixel](int shift) { return float(pixel >> shift & 255) / 255; };
    return {part(16), part(8), part(0)};
}

/// Every eighth pixel of every eighth row of its front.
std::vector<Colour> frontOf(const Bitmap& shirt) {
    constexpr int kStep = 8;
    std::vector<Colour> front;
    for (int y = 0; y < shirt.height; y += kStep)
        for (int x = shirt.width * 3 / 10; x < shirt.width * 6 / 10; x += kStep)
            front.push_back(fromPixel(shirt.pixels[size_t(y * shirt.width + x)]));
    return front;
}

/// Whether a good part of the shirt's front has about this colour: a sash or a trim does not count.
bool looksLike(const Bitmap& shirt, const std::string& colour) {
    constexpr float kAlike = 50;   // turquoise is like green, red is not like pink
    const Colour wanted = fromPixel(uint32_t(std::stoul(colour.substr(1), nullptr, 16)));
    const std::vector<Colour> front = frontOf(shirt);
    const auto alike = std::ranges::count_if(front, [&](Colour seen) { return difference(seen, wanted) < kAlike; });
    return size_t(alike) * 10 > front.size() * 3;
}

/// What its front is made of, most of it first. Trims and thin stripes do not count.
std::vector<Colour> coloursOf(const Bitmap& shirt) {
    constexpr float kSame = 20;
    struct Part {
        Colour colour;
        size_t points;
    };
    const std::vector<Colour> front = frontOf(shirt);
    std::vector<Part> parts;
    for (const Colour seen : front) {
        const auto part =
            std::ranges::find_if(parts, [&](const Part& known) { return difference(seen, known.colour) < kSame; });
        if (part == parts.end()) parts.push_back({seen, 1});
        else ++part->points;
    }
    std::erase_if(parts, [&](const Part& part) { return part.points * 5 < front.size(); });
    std::ranges::stable_sort(parts, std::greater(), &Part::points);
    std::vector<Colour> colours;
    for (const Part& part : parts) colours.push_back(part.colour);
    return colours;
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

TeamColours TeamColours::of(const Bitmap& shirtKita, const Bitmap& shirtLawan) {
    constexpr float kClear = 45;
    TeamColours chosen;
    float apart = 0;
    for (const Colour kita : coloursOf(shirtKita))
        for (const Colour lawan : coloursOf(shirtLawan)) {
            const float now = difference(kita, lawan);
            if (apart < kClear && now > apart) chosen = {kita, lawan}, apart = now;
        }
    return chosen;
}
