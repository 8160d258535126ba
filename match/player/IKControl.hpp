#pragma once
#include "engine/animation/animator.hpp"

/// Aims the head and the right hand of a figure that has no mind of its own.
class IKControl : public Component {
public:
    bool ikActive = true;
    Ref<Object> lookObj, rightHandObj;   ///< either may be none

    void onStart() override { animator = object().get<Animator>(); }
    void onPose() override;

private:
    Ref<Animator> animator;
};
