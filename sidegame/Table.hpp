#pragma once
#include <string_view>
#include <vector>

#include "engine/core.hpp"
#include "engine/flat/flat_sprite.hpp"
#include "engine/sound/sound_field.hpp"

// What all things on the table share. It lies in the x-y plane: player one defends the left goal.

enum class Player { None, PlayerOne, PlayerTwo };

constexpr float kTableStep_s = 0.02f;   ///< of the physics
constexpr std::string_view kPuckTag = "Puck";

/// Where something as wide as the first sprite can stand within the second.
FlatBounds RoomWithin(const FlatSprite& measure, const FlatSprite& area);
/// A speed along `way` that gains on the present one, kept between two limits.
Vec3 SteeredVelocity(Vec3 way, float present, float gain, int slowest, int fastest);
/// Turns the object in the plane until its up is this direction.
void PointUp(Object& object, Vec2 up);
/// A copy of the template below `parent`, lying across the hit. It ends by itself.
void SpawnHitEffect(const Object& original, Object& parent, Vec3 contact, Vec3 centreOfBody);
/// Unless there is no such clip, or the player has switched the sound off.
void PlayOnTable(const Ref<Source>& source, const SoundPtr& clip);
/// Each logs it when the object has none.
Ref<Source> AudioOf(const Object& object);
Ref<class FlatBody> BodyOf(const Object& object);

// ---- for scene files
#define TABLE_CLIP(Class, name) text(#name, soundField(&Class::name))
