/*
 * Holds the placing, steering, turning and sound helpers that the table's components call.
 */
#include "sidegame/Table.hpp"

#include <algorithm>

#include "app/AudioManager_Script.hpp"
#include "engine/physics/flat.hpp"
#include "sidegame/Utils.hpp"

FlatBounds RoomWithin(const FlatSprite& measure, const FlatSprite& area) {
    // Only the width counts: a sprite 2 units wide shrinks the area by 1, whatever its height.
    return area.bounds().shrunk(measure.size.x / 2);
}

Vec3 SteeredVelocity(Vec3 way, float present, float gain, int slowest, int fastest) {
    const float speed = present + gain;
    // With limits 60 and 120, a present speed of 50 and a gain of 1.28 give 60, and 130 gives 120.
    return normalised(way) * (speed > float(fastest) ? float(fastest) : std::max(speed, float(slowest)));
}

// The angle is measured against the clock from the y axis: (0, 1) gives 0, (-1, 0) a quarter turn.
void PointUp(Object& object, Vec2 up) { object.turn(turnAbout({0, 0, 1}, std::atan2(-up.x, up.y) / kDegree)); }

void SpawnHitEffect(const Object& original, Object& parent, Vec3 contact, Vec3 centreOfBody) {
    constexpr float kAcross_rad = 1.5734266f;
    Object& effect = *clone(original, parent);
    PointUp(effect, Utils::VectorHelp::Rotate(xy(centreOfBody - contact), kAcross_rad));
    effect.place(atDepth(xy(contact)));
    // Shown only once it is turned and placed.
    effect.setActive(true);
}

void PlayOnTable(const Ref<Source>& source, const SoundPtr& clip) {
    const auto* audio = AudioManager_Script::instance.get();
    // Without an audio manager the sound counts as switched on.
    if (source && clip && (!audio || audio->enableSound)) source->oneShot(clip);
}

Ref<Source> AudioOf(const Object& object) {
    if (!object.get<Source>()) logLine("Missing audio component");
    return object.get<Source>();
}

Ref<FlatBody> BodyOf(const Object& object) {
    if (!object.get<FlatBody>()) logLine("Missing rigid body component");
    return object.get<FlatBody>();
}
