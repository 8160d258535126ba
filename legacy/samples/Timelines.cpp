/*
 * Stores an object's movement as one curve per number and reads it back at any time. RecordData
 * adds place, turn and scale together, so their curves have keys at the same times; setting a pose
 * evaluates each curve alone and puts the numbers together again.
 */
#include "legacy/samples/Timelines.hpp"

namespace Replay {

void KeyframeCurve::AddKey(float time_s, float value) {
    // Strictly rising times keep the search in Evaluate valid and its spans above zero.
    if (keys.empty() || time_s > keys.back().time_s) keys.push_back({time_s, value});
}

float KeyframeCurve::SlopeAt(size_t key) const {
    // At either end the key itself stands in for the missing neighbour. This needs two keys, which
    // Evaluate makes sure of by returning early.
    const Key &before = keys[key > 0 ? key - 1 : 0], &after = keys[std::min(key + 1, keys.size() - 1)];
    return (after.value - before.value) / (after.time_s - before.time_s);
}

float KeyframeCurve::Evaluate(float time_s) const {
    if (keys.empty()) return 0;
    const size_t next = size_t(std::ranges::upper_bound(keys, time_s, {}, &Key::time_s) - keys.begin());
    if (next == 0) return keys.front().value;
    if (next == keys.size()) return keys.back().value;
    const Key &from = keys[next - 1], &to = keys[next];
    const float span_s = to.time_s - from.time_s, t = (time_s - from.time_s) / span_s;
    // With keys (0, 0), (1, 1) and (2, 0), time 0.5 has slopes 1 and 0, so the bend is 0.125 and
    // the result 0.625.
    const float bend = t * (1 - t) * ((1 - t) * SlopeAt(next - 1) - t * SlopeAt(next));   // a cubic with those slopes
    return mix(from.value, to.value, smooth(t)) + bend * span_s;
}

void TimelinedVector3::Add(float time_s, Vec3 value) {
    x.AddKey(time_s, value.x), y.AddKey(time_s, value.y), z.AddKey(time_s, value.z);
}

void TimelinedQuaternion::Add(float time_s, Quat value) {
    // A turn and its negative are the same; the way between them is not.
    const Quat last = Get(time_s);
    // A last w of 1 and a new one of -0.9 give a negative side, so 0.9 is stored.
    const float side = sideOf(last.x * value.x + last.y * value.y + last.z * value.z + last.w * value.w);
    x.AddKey(time_s, value.x * side), y.AddKey(time_s, value.y * side);
    z.AddKey(time_s, value.z * side), w.AddKey(time_s, value.w * side);
}

Quat TimelinedQuaternion::Get(float time_s) const {
    // Four curves read separately do not keep unit length.
    return normalised(Quat{x.Evaluate(time_s), y.Evaluate(time_s), z.Evaluate(time_s), w.Evaluate(time_s)});
}

void RecordData::Add(float time_s, const Object& transform) {
    position.Add(time_s, transform.position());
    rotation.Add(time_s, transform.turn());
    scale.Add(time_s, transform.local().scale);
}

void RecordData::Set(float time_s, Object& transform) const {
    // One curve speaks for all, since Add fills them together.
    if (position.x.keyCount() == 0) return;
    transform.position(position.Get(time_s));
    transform.turn(rotation.Get(time_s));
    transform.localScale(scale.Get(time_s));
}

}   // namespace Replay
