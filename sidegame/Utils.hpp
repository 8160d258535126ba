#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core.hpp"

/// Small sums of table soccer.
namespace Utils {

struct ExtensionMethods {
    static float CrossProduct(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }
    static Vec2 Projection(Vec2 a, Vec2 b);   ///< of b onto a, which must have a length
    static float DistanceTo(Vec2 a, Vec2 b) { return distance(a, b); }
    static void ResetTransformation(Object& transform);
};

struct Utilities {
    /// `value`, of which `part` shrinks to nothing as the input goes from the lower bound to the upper one and beyond.
    static float LerpPart(float lowerBound, float upperBound, float part, float value, float input);
    /// The same with a part that grows from nothing.
    static float LerpPartInv(float lowerBound, float upperBound, float part, float value, float input);
    static int RandomSign() { return chance.whole(0, 1) * 2 - 1; }
    static float RandomBinamial() { return chance.real(-1, 1); }
    static std::vector<std::string> CSVLineToList(std::string_view line);
    static std::vector<int> CSVLineToIntList(std::string_view line);   ///< throws for a part that is no number
};

struct VectorHelp {
    static int Sign(Vec2 a, Vec2 b) { return a.y * b.x > a.x * b.y ? -1 : 1; }   ///< -1: b lies clockwise of a
    static Vec2 Rotate(Vec2 a, float angle_rad);                                 ///< against the clock
};

class VectorUtil : public Component {};

}   // namespace Utils
