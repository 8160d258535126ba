/*
 * Plays an effect on a tap and swells the button for a moment, in two steps run by onUpdate:
 * growing towards scaleMelar, then shrinking to scaleOrigin. Another tap starts the growing again
 * from the size reached.
 */
#include "core/CustomButtonAnimate_Script.hpp"

#include <algorithm>

#include "core/EffectsManager_Script.hpp"

constexpr int kPressEffect = 3;
constexpr float kSpeed = 10, kTurnsAt = 1.1f, kRest = 1.001f;

static auto animateExposed =
    Exposed<CustomButtonAnimate_Script>("CustomButtonAnimate_Script")
        .FIELD(scaleOrigin)
        .FIELD(scaleMelar)
        .HANDLER(Klik_Animate);

void CustomButtonAnimate_Script::Klik_Animate() {
    EffectsManager_Script::instance->PlayEffects(object(), kPressEffect);
    zoomInOut = true;
    zoomInOutStep = Growing;
}

void CustomButtonAnimate_Script::onUpdate() {
    if (!zoomInOut) return;
    const auto moveTowards = [this](Vec3 aim) {
        const Vec3 now = object().local().scale;
        // Covers a share of the remaining way: a frame of 0.02 s takes 20 %, so 1 goes to 1.03 on
        // the way to 1.15. The cap at 1 keeps long frames from overshooting.
        object().localScale(now + (aim - now) * std::min(kSpeed * Clock::realDelta, 1.0f));
        return object().local().scale.x;
    };
    // Such steps slow down near the aim, so the turn comes at 1.1 already; scaleMelar.x must lie
    // above that.
    if (zoomInOutStep == Growing && moveTowards(scaleMelar) >= kTurnsAt) zoomInOutStep = Shrinking;
    if (zoomInOutStep == Shrinking && moveTowards(scaleOrigin) <= kRest) {
        zoomInOut = false;
        // Sets the exact size, as the steps merely come close to it.
        object().localScale(scaleOrigin);
    }
}
