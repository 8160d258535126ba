#pragma once
#include <string>

/// On a graphics card all that stands in the sun throws a shadow on all: walls on people, goals on grass, men on men.
/// How far the sun reaches is drawn into a map from its side; sunAt() of the shaders reads it. A software driver has
/// only the roof's shade and the men's shadows on the grass (ground_mask.hpp).
namespace sunMap {

constexpr const char* kTexture = "sun map";

/// Before the first material is made.
void open();
/// Whatever wears that look throws a shadow.
void casts(const std::string& look);

}   // namespace sunMap
