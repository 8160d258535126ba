#pragma once

/// On a graphics card all that stands in the sun throws a shadow on all: walls on people, goals on grass, men on men.
/// How far the sun reaches is drawn into a map from its side; sunAt() of the shaders reads it. A software driver has
/// only the roof's shade and the men's shadows on the grass (ground_mask.hpp).
namespace sunMap {

constexpr const char* kTexture = "sun map";
/// Whatever has a fragment shader whose name begins with this word throws a shadow.
constexpr const char* kCaster = "caster";

/// Before the first material is made.
void open();

}   // namespace sunMap
