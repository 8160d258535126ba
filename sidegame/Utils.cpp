/*
 * Does the small vector, interpolation and list sums behind the table's helpers, without keeping
 * any state.
 */
#include "sidegame/Utils.hpp"

#include "core/Utiliti.hpp"

namespace Utils {

static auto vectorUtilExposed = Exposed<VectorUtil>("VectorUtil");

Vec2 ExtensionMethods::Projection(Vec2 a, Vec2 b) {
    // Scaled to length 1, so a's own length drops out: a = (2, 0) and b = (3, 4) give (3, 0).
    const Vec2 along = a / length(a);
    return along * (along.x * b.x + along.y * b.y);
}

void ExtensionMethods::ResetTransformation(Object& transform) {
    transform.placeLocal({});
    transform.place({});
}

float Utilities::LerpPart(float lowerBound, float upperBound, float part, float value, float input) {
    // Swapping the bounds turns the growth round: bounds 0 and 10, part 0.4, value 100 and input
    // 2.5 give 60 + 40 * 0.75 = 90.
    return LerpPartInv(upperBound, lowerBound, part, value, input);
}

float Utilities::LerpPartInv(float lowerBound, float upperBound, float part, float value, float input) {
    // Not clamped: with the same numbers input 5 gives 80 and input 20 gives 140. The bounds must
    // differ.
    return (1 - part) * value + part * value * (input - lowerBound) / (upperBound - lowerBound);
}

std::vector<std::string> Utilities::CSVLineToList(std::string_view line) { return Utiliti::split(line, ","); }

std::vector<int> Utilities::CSVLineToIntList(std::string_view line) {
    std::vector<int> numbers;
    for (const std::string& part : CSVLineToList(line)) {
        const auto number = Utiliti::wholeNumber(part);
        // One bad part fails the whole line; no shortened list is returned.
        check(number.has_value(), "\"", part, "\" is no whole number");
        numbers.push_back(*number);
    }
    return numbers;
}

Vec2 VectorHelp::Rotate(Vec2 a, float angle_rad) {
    const float cosine = std::cos(angle_rad), sine = std::sin(angle_rad);
    return {a.x * cosine - a.y * sine, a.x * sine + a.y * cosine};
}

}   // namespace Utils
