#pragma once
#include "engine/animation/animator.hpp"
#include "match/player/Player_Testing.hpp"

/// A figure that goes through the movement test by itself: scenes/movement-test.xml. It moves on the spot.
class MovementTester : public Component, public Player_Testing {
public:
    int sequence = 0;   ///< 0 the usual one, 1 with a pass, 2 with a leap

    void onStart() override;
    void onUpdate() override;

private:
    void AnimateRunningBlend(RUNNING_STATE val) override;
    void PlayAnimator_Custom(std::string_view stateVal) override;
    float GetNormalizedTime_Animator(std::string_view animasi) const override;
    void LookAtCustom(Vec3 target) override;
    void PlaceAt(Vec3 point) override { object().position(point); }
    void WriteLog(std::string_view line) override {
        if (world.development) logLine(line);
    }
    void Ask(std::string_view state);
    Animator& Body() const { return *object().get<Animator>(); }

    std::string asked;     // the animator's parameter that is on
    std::string waiting;   // a clip asked for while another played: it comes through the running blend
    float blend = 0;
};
