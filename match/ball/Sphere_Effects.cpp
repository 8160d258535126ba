/*
 * Lights and puts out the fire round the ball and plays the sound that goes with it. UpdateEffects
 * picks the challenge's or the match's rules, which judge speed and height and switch the special
 * effects through enableFireballEffectsHigh, where nothing happens until the answer changes.
 * GatherEffects has to come first, since the switches use the objects it finds. The sound is a
 * debt that KickBola_SoundEffectMetaActivate sets in `isSoundEffectAtas`.
 */
#include <utility>

#include "app/AudioManager_Script.hpp"
#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"

namespace {
/// In the order of their numbers in the shop.
constexpr std::pair<const char*, Ref<Object> BallEffects::*> kSpecialEffects[] = {
    {"efekOrbsMerah", &Sphere::efekOrbsMerah},
    {"efekOrbsPutih", &Sphere::efekOrbsPutih},
    {"efekSuperGaruda", &Sphere::efekSuperGaruda},
    {"efekOrbsBlackFire", &Sphere::efekOrbsBlackFire},
    {"efekSuperRedRasengan", &Sphere::efekSuperRedRasengan},
    {"efekSuperYellowRasengan", &Sphere::efekSuperYellowRasengan},
    {"efekSuperGreenRasengan", &Sphere::efekSuperGreenRasengan},
    {"efekSuperBlueRasengan", &Sphere::efekSuperBlueRasengan},
    {"efekSuperOrangeRasengan", &Sphere::efekSuperOrangeRasengan},
    {"efekWindShuriken", &Sphere::efekWindShuriken},
    {"efekRasenShurikenV2", &Sphere::efekRasenShurikenV2},
    {"efekAnginLisus", &Sphere::efekAnginLisus},
    {"efekSuperTiger", &Sphere::efekSuperTiger},
    {"efekSuperBlackRasengan", &Sphere::efekSuperBlackRasengan},
};

// Clears the debt before it plays, so one kick sounds once however many frames meet the
// conditions.
void PlayOwedFireballSound(Sphere& ball) {
    if (!std::exchange(ball.isSoundEffectAtas, false)) return;
    enum { kPassSound, kShotSound, kStrongShotSound };
    const bool strong = FireballEffectsManager_Script::instance->mapActiveData.size() >= 2;
    AudioManager_Script::instance->PlayAudioFireball_Asynced(
        ball.isOnPassed ? kPassSound
        : strong        ? kStrongShotSound
                        : kShotSound);
}

/// In a challenge every ball that flies burns, passes too.
void BurnInChallenge(Sphere& ball, float speed, float height) {
    // At speed 5 a height of 1.1 is enough to burn; at 0.9 the ball would need a speed above 7.
    const bool rising = speed > 4.5f && height > 1;
    const bool high = height > 1.2f || rising || speed > 7;
    // While the ball is kinematic the fire may go out but is not lit.
    if (!high || !ball.isKinematicState) ball.enableFireballEffectsHigh(high);
    // A ball at speed 8 along the ground burns silently; the sound stays owed until it rises.
    if (!ball.isKinematicState && (height > 1.23f || rising)) PlayOwedFireballSound(ball);
}

void BurnInMatch(Sphere& ball, float speed, float height) {
    if (ball.owner) ball.isThrown = false;
    const bool high = speed > 3.5f && height > 1.2f && !ball.isThrown;
    // A pass may put the fire out but does not light it.
    if (!high || !ball.isOnPassed) ball.enableFireballEffectsHigh(high);
    // Speed 16 along the ground is loud without fire, as the fire also needs height.
    const bool roars = !ball.isThrown && (speed > 15 || (height > 1.23f && speed > 6));
    if (!roars) return;
    // The debt of a loud pass is dropped unheard, so `kPassSound` is reached from the challenge
    // rules alone.
    if (ball.isOnPassed) ball.isSoundEffectAtas = false;
    else PlayOwedFireballSound(ball);
}
}   // namespace

static auto ballEffectsExposed = Exposed<Sphere>("Sphere").FIELD(efekParent);

void Sphere::GatherEffects() {
    efekTrail = efekParent->findObject("efekTrail");
    efekBasicOrbs = efekParent->findObject("efekBasicOrbs");
    trail = efekParent->findObject("trail");
    // The place in the table becomes the number given to IsChosen, so a reordered table would show
    // other effects than the chosen ones. The list is appended to, not cleared: one call is
    // expected.
    for (const auto& [name, effect] : kSpecialEffects)
        arrEffects.push_back(this->*effect = efekParent->findObject(name));
}

void Sphere::UpdateEffects() {
    const bool wanted = inGame->fireEffectEnable;
    // The request is cleared before the work, because ResetSpecialEffects may raise it again for
    // the next call.
    if (std::exchange(inGame->fireEffectChange, false)) {
        enableFireballEffects(wanted);
        // Has to happen here: the return below skips the rules that would put the special fire
        // out.
        if (!wanted) enableFireballEffectsHigh(false);
    }
    if (!wanted) return;
    if (InGameExtended::instance->isOnChallenge()) BurnInChallenge(*this, kecepatanBola, position().y);
    else BurnInMatch(*this, kecepatanBola, position().y);
}

void Sphere::enableFireballEffects(bool on) {
    enableTrail(on);
    efekTrail->setActive(on);
    efekBasicOrbs->setActive(on);
}

void Sphere::enableTrail(bool on) { trail->setActive(on); }

// Acts on a change alone. The choice of effects is therefore read when the fire is lit, and a new
// choice shows at the next lighting.
void Sphere::enableFireballEffectsHigh(bool on) {
    if (std::exchange(fireballOnHighStatePrev, on) == on) return;
    if (on) ApplySpecialEffects();
    else ResetSpecialEffects();
}

void Sphere::ApplySpecialEffects() {
    const FireballEffectsManager_Script& fireballs = *FireballEffectsManager_Script::instance;
    for (int number = 0; number < std::ssize(arrEffects); ++number)
        arrEffects[number]->setActive(fireballs.IsChosen(number));
}

void Sphere::ResetSpecialEffects() {
    for (const auto& effect : arrEffects) effect->setActive(false);
    // Makes the next UpdateEffects set the plain fireball again to what the match wants.
    InGameState_Script::instance->fireEffectChange = true;
}
