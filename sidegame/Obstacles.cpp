/*
 * Moves the keeper and the sliding obstacle, and turns hits into light, sound and flashes.
 * Contacts begin a reaction, and a later update or a routine ends it: the slide stops, the wall
 * goes dark, the sound is free again, the colour fades back. The components share no state with
 * one another. The keeper depends on the controller's scene, while the obstacle and the sounds
 * rely on the table's common helpers.
 */
#include "sidegame/Obstacles.hpp"

#include <algorithm>

#include "core/MyLogger.hpp"
#include "engine/physics/flat.hpp"
#include "engine/scene/timer.hpp"
#include "sidegame/LevelController.hpp"

constexpr float kSliderChecksEvery_s = 0.2f, kSliderSlides_s = 0.1f;
constexpr float kWallStaysLit_s = 0.5f;

static auto tableKeeperExposed =
    Exposed<BatKiper_Script>("BatKiper_Script")
        .FIELD(start)
        .FIELD(end)
        .FIELD(model)
        .FIELD(movementSpeed)
        .FIELD(movementAtas);
static auto sliderExposed =
    Exposed<SliceScript>("SliceScript").FIELD(Area).FIELD(speed).FIELD(MaxSpeed).FIELD(MinSpeed);
static auto wallExposed = Exposed<WallScript>("WallScript").FIELD(material).FIELD(textureNormal).FIELD(textureActive);
static auto soundOnHitExposed = Exposed<SoundOnHit>("SoundOnHit").FIELD(Cooldown).TABLE_CLIP(SoundOnHit, Clip);
static auto flashOnHitExposed =
    Exposed<FlashOnHit>("FlashOnHit")
        .FIELD(mRenderer)
        .FIELD(Attack)
        .FIELD(Sustain)
        .FIELD(Drop)
        .FIELD(Echo)
        .text("FlashColour", colourField(&FlashOnHit::FlashColour));

// ---- keeper ---------------------------------------------------------------------------------------------------------

void BatKiper_Script::onStart() {
    // The sway changes only the height of `pos`, so its x and depth stay those of this moment.
    // Sorting the two heights lets `start` lie above or below `end`.
    pos = object().position();
    min = std::min(start->position().y, end->position().y);
    max = std::max(start->position().y, end->position().y);
}

void BatKiper_Script::onUpdate() {
    if (LevelController::scene != LevelController::SCENE_GAME) return;
    if (model == 0) Walk(Clock::delta);
    else Sway(Clock::delta);
}

void BatKiper_Script::Walk(float dt_s) {
    // The turn must come before the step, because the step follows his up. A change of direction
    // at the end of the way takes effect in the next frame.
    const Vec3 here = object().position(), way = (movementAtas ? start : end)->position() - here;
    PointUp(object(), xy(way));   // in the plane, his up is where he looks
    if (squaredLength(way) < 1_m) movementAtas = !movementAtas;
    object().position(here + object().up() * (movementSpeed * dt_s));
}

void BatKiper_Script::Sway(float dt_s) {
    // `yPos` is a target running ahead of him: at speed 2 and a frame of 0.02 s it moves 0.04
    // units, while he closes 2% of the gap to it. Past a limit it is set back to that limit before
    // it turns.
    yPos += (movementAtas ? movementSpeed : -movementSpeed) * dt_s;
    if (movementAtas ? yPos > max : yPos < min) {
        yPos = movementAtas ? max : min;
        movementAtas = !movementAtas;
    }
    pos.y = yPos;
    object().position(mix(object().position(), pos, dt_s));
}

// ---- sliding obstacle -----------------------------------------------------------------------------------------------

void SliceScript::onStart() {
    body = BodyOf(object());
    posisiTerakhir = object().position();
    // Worked out once, so moving or resizing the area later has no effect on the bounds.
    Bounds = RoomWithin(*object().get<FlatSprite>(), *Area);
}

void SliceScript::onUpdate() {
    if ((sinceCheck_s += Clock::delta) > kSliderChecksEvery_s) KeepToArea();
    // The slide's clock runs only while `pushed` is set. That flag needs a body, so the body isn't
    // tested again here.
    if (!pushed || (sincePush_s += Clock::delta) <= kSliderSlides_s) return;
    body->velocity({});
    pushed = false;
}

void SliceScript::KeepToArea() {
    sinceCheck_s = 0;
    posisiTerakhir = object().position();
    if (!Bounds.holds(xy(posisiTerakhir))) object().position(atDepth(Bounds.nearest(xy(posisiTerakhir))));
}

void SliceScript::onContactBegin(Object& other, Vec3, Vec3) {
    if (other.tag != kPuckTag || !body) return;
    pushed = true;
    sincePush_s = 0;
    // The direction is its own shift since the last check, not the puck's. With the defaults the
    // gain is 0.02 * 64 = 1.28, so from rest the speed is raised to 60; a shift of 0.5 units
    // halves that to 30.
    const Vec3 way = object().position() - posisiTerakhir;
    const float gain = kTableStep_s * float(speed * speed);
    body->velocity(
        xy(SteeredVelocity(way, length(body->velocity()), gain, MinSpeed, MaxSpeed)) * std::min(length(way), 1.0f));
}

// ---- what a hit sets off --------------------------------------------------------------------------------------------

void WallScript::LightUp() {
    material->art = textureActive;
    // Each touch restarts the wait, and onStay keeps doing so while the contact lasts.
    timer_s = 0;
    MyLogger::Log("WallScript", object().name());
}

void WallScript::onUpdate() {
    if (hasPassed(timer_s, kWallStaysLit_s)) material->art = textureNormal;
}

void SoundOnHit::onStart() {
    audio = AudioOf(object());
    if (!Clip) logLine("No audio clip selected");
}

void SoundOnHit::onContactBegin(Object&, Vec3, Vec3) {
    if (cooling) return;
    PlayOnTable(audio, Clip);
    start(CoolDown());
}

// Hits are ignored while `cooling` is set. onEnable clears it too, so a wait that never finished
// can't keep the sound mute.
Routine SoundOnHit::CoolDown() {
    cooling = true;
    co_await GameSeconds(Cooldown);
    cooling = false;
}

void FlashOnHit::onEnable() {
    // Only the first enabling reads the base colour. Later ones restore it, so a flash cut off
    // halfway is never taken for the base.
    if (std::exchange(cached, true)) mRenderer->ink = baseColour;
    else baseColour = mRenderer->ink;
}

Routine FlashOnHit::Flash() {
    struct Phase {
        float length_s;
        Colour from, to;
    };
    const Phase phases[] = {
        {Attack, baseColour, FlashColour}, {Sustain, FlashColour, FlashColour}, {Drop, FlashColour, baseColour}};
    // At least 1, so the division is defined and the strength falls. Echo 4 gives rounds at 1,
    // 0.75, 0.5 and 0.25; Echo 1 gives a single round.
    Echo = std::max(Echo, 1.0f);
    for (float strength = 1; strength > 0.2f; strength -= 1 / Echo)
        for (const Phase& phase : phases)
            for (float time_s = 0; time_s < phase.length_s * strength;) {
                co_await PhysicsStep();
                time_s += kTableStep_s;
                // The last step may overrun its phase, hence the cap: 0.05 s takes three steps,
                // and 0.06 / 0.05 counts as 1. Sustain has equal colours and merely waits.
                if (phase.from != phase.to)
                    mRenderer->ink = mix(phase.from, phase.to, std::min(time_s / (phase.length_s * strength), 1.0f));
            }
}
