#pragma once
#include <deque>

#include "engine/core.hpp"
#include "engine/input/input.hpp"

/// Touches the pitch now and then: a tap on a team-mate passes to him, a drag sends a man sliding that way.
class Fingers : public Component {
public:
    explicit Fingers(uint64_t seed) : dice_(seed) {}
    void onUpdate() override;

private:
    void Touch(Vec3 from, Vec3 to);

    Chance dice_;
    std::deque<PointerEvent> touch_;   // what is left of it: a frame each
    double next_s_ = 0;
};
