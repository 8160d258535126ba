/*
 * Gives the puck its sounds, trail and hit effects, swaps the puck template after goals, and
 * carries a goal through to the controller. Contacts and physics steps drive the puck, comparing
 * speeds with its thresholds. A goal stops the puck and moves it before it tells the controller,
 * whose routines then play the effect and update the score.
 */
#include "sidegame/Puck.hpp"

#include "cosmetics/BallEffectsManager_Script.hpp"
#include "engine/flat/flat_particles.hpp"
#include "engine/physics/flat.hpp"
#include "sidegame/Bat.hpp"
#include "sidegame/LevelController.hpp"

constexpr float kHardStrike = 35;   // units a second
constexpr double kBetweenEffectSounds_s = 0.5;

static auto puckExposed =
    Exposed<Puck>("Puck")
        .FIELD(arrEffectObject)
        .FIELD(HitEffect)
        .FIELD(Trail)
        .FIELD(TrailSpeed)
        .FIELD(HitEffectSpeed)
        .TABLE_CLIP(Puck, HitSound)
        .TABLE_CLIP(Puck, effectSounds);
static auto puckChangerExposed = Exposed<PuckChanger>("PuckChanger").FIELD(controller).FIELD(Pucks);
static auto tableGoalExposed = Exposed<Goal>("Goal").FIELD(BelongsTo);

void Puck::onEnable() {
    audio = AudioOf(object());
    rb2d = BodyOf(object());
    ApplyEffects();
}

float Puck::Speed() const { return rb2d ? length(rb2d->velocity()) : 0; }

void Puck::ApplyEffects() {
    const auto* effects = BallEffectsManager_Script::instance.get();
    // An effect's place in the list is its number. Without a manager they are all switched off.
    for (size_t i = 0; i < arrEffectObject.size(); ++i)
        arrEffectObject[i]->setActive(effects && std::ranges::count(effects->selectedBallEffectsAnimasi, int(i)));
}

void Puck::EnableEmission(bool on) {
    // The trail is touched only when the state changes. onStep has made sure that there is one.
    if (std::exchange(emitting, on) != on) Trail->emits = on;
}

void Puck::onStep() {
    if (Trail) EnableEmission(Speed() > TrailSpeed);
}

void Puck::onContactBegin(Object& other, Vec3 point, Vec3 relativeVelocity) {
    const float impact = length(relativeVelocity);
    PlayOnTable(audio, HitSound);
    if (HitEffect && impact > HitEffectSpeed)
        SpawnHitEffect(*HitEffect, *object().parent(), point, object().position());
    if (impact > kHardStrike && other.get<Bat>() && Clock::now >= quietUntil_s) PlayNextEffectSound();
}

void Puck::PlayNextEffectSound() {
    // The pause begins even if no active effect is found below.
    quietUntil_s = Clock::now + kBetweenEffectSounds_s;
    // Starts after the sound heard last and tries each at most once. With three sounds, 0 heard
    // last and only effect 2 active, it passes over 1 and plays 2. Each sound needs an effect
    // object of the same number, or `at` throws.
    for (size_t tried = 0; tried < effectSounds.size(); ++tried) {
        lastEffectHeard = (lastEffectHeard + 1) % effectSounds.size();
        if (arrEffectObject.at(lastEffectHeard)->active()) return PlayOnTable(audio, effectSounds[lastEffectHeard]);
    }
}

void PuckChanger::onEnable() {
    controller->PlayerScoredEvent.Subscribe(this, [this](Player scorer) { ChangePuck(scorer); });
}

void PuckChanger::ChangePuck(Player) {
    // Three pucks come in the order 0, 1, 2, 0. An empty list throws here, before the remainder
    // would divide by zero.
    controller->PuckPrefab = Pucks.at(size_t(CurrentPuck));
    CurrentPuck = (CurrentPuck + 1) % int(Pucks.size());
}

void Goal::onEnable() {
    // A goal without an owner stays uninitialised and lets pucks pass unnoticed.
    if (BelongsTo == Player::None) logLine("Goal not set, Set player in editor");
    else initialised = true;
}

// The routines are the controller's: one of them hides the goal.
void Goal::onEnter(Object& other) {
    const Puck* puck = other.get<Puck>();
    if (!initialised || !puck) return;
    puck->rb2d->stop();
    other.place({});

    LevelController& level = *LevelController::instance;
    const bool ofPlayerOne = BelongsTo == Player::PlayerOne;
    const int effect = level.listGolEffect.empty() ? 0 : looks.pick(level.listGolEffect);
    // The effect takes the index of the defender's side, the score below that of the opponent: a
    // goal against player one plays effect side 0 and updates score 1.
    level.start(level.PlayGolEffect(effect, ofPlayerOne ? 0 : 1));
    // A listener takes the place of the direct call, so it has to see to the scoring itself.
    if (GoalScoredEvent.IsHeard()) GoalScoredEvent.Raise(BelongsTo);
    else level.PlayerGoal1_GoalScoredEvent(BelongsTo);
    level.start(level.UpdateGolScore(ofPlayerOne ? 1 : 0));
}
