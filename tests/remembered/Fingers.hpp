#pragma once
#include <optional>

#include "engine/core.hpp"

/// Touches the pitch now and then: a tap near a team-mate passes there, a drag sends a man sliding that way. He touches
/// places of the pitch, not of the picture, so that what stands on the screen makes no difference.
class Fingers : public Component {
public:
    explicit Fingers(uint64_t seed) : dice_(seed) {}
    void onUpdate() override;

private:
    Chance dice_;
    std::optional<Vec3> dragsTo_;
    double next_s_ = 0;
};
