#pragma once
#include <vector>

#include "engine/core.hpp"

namespace Replay {

/// A smooth line through values in time; before the first and after the last it keeps theirs.
class KeyframeCurve {
public:
    void AddKey(float time_s, float value);   ///< ignored unless it is later than all others
    float Evaluate(float time_s) const;
    size_t keyCount() const { return keys.size(); }

private:
    struct Key {
        float time_s, value;
    };
    float SlopeAt(size_t key) const;
    std::vector<Key> keys;
};

struct TimelinedVector3 {
    void Add(float time_s, Vec3 value);
    Vec3 Get(float time_s) const { return {x.Evaluate(time_s), y.Evaluate(time_s), z.Evaluate(time_s)}; }
    KeyframeCurve x, y, z;
};

struct TimelinedQuaternion {
    void Add(float time_s, Quat value);
    Quat Get(float time_s) const;
    KeyframeCurve x, y, z, w;
};

/// Where an object has been: place and turn in the world, and its own scale.
struct RecordData {
    void Add(float time_s, const Object& transform);
    void Set(float time_s, Object& transform) const;
    TimelinedVector3 position, scale;
    TimelinedQuaternion rotation;
};

}   // namespace Replay
