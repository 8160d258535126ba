/*
 * Gives scene objects their motion or their place in the tree, mostly in one act at the start: a
 * new parent, a random push or a random roll. Two go on longer. The ship sets the velocity of a
 * GlidingBody on its object and only watches for the ends of its way; the roots run as two
 * routines, one starting the other.
 */
#include "legacy/samples/SceneMotions.hpp"

#include "engine/physics/flat.hpp"
#include "engine/physics/physics.hpp"
#include "legacy/samples/Props.hpp"
#include "sidegame/LevelController.hpp"

static auto detachExposed = Exposed<Detach>("Detach");
static auto detachUpwardsExposed = Exposed<DetatchReparentUpwards>("DetatchReparentUpwards");
static auto detachPrefabExposed = Exposed<DetachPrefab>("DetachPrefab");
static auto randomForceExposed = Exposed<RandomForce>("RandomForce").FIELD(ForceMax);
static auto randomRotationExposed = Exposed<RandomRotation>("RandomRotation");
static auto randomDirectionExposed = Exposed<InitRandomDirection>("InitRandomDirection");
static auto rotateExposed = Exposed<Rotate>("Rotate").FIELD(rotation);
static auto shipExposed = Exposed<BackgroundShip>("BackgroundShip").FIELD(TargetLocation).FIELD(Speed);
static auto rootsExposed = Exposed<RootsNature>("RootsNature").FIELD(rootEnable).FIELD(rootDisable).FIELD(roots);
static auto startGameExposed = Exposed<StartGame>("StartGame").FIELD(Controller);
static auto explosionOptionExposed = Exposed<ExplosionOption>("ExplosionOption");

constexpr float kShipTurnsWithin = 3;   // units
// Must match the length of the clip "rootDissapear", or the roots go before they have shrunk or
// linger after it.
constexpr float kRootsVanish_s = 1.5f;

void DetatchReparentUpwards::onStart() {
    // In a tree A, B, C, with C lowest, C moves from B to A. If B is the top, C stays.
    if (Object* above = object().parent()->parent()) object().parent(*above);
}

static float MassOf(const FlatBody& body) {
    const Vec3 scale = body.object().pose().scale;
    // A radius above 0 means a disc, otherwise a box. A box of 2 by 3 with density 1 and scale 2
    // both ways weighs 6 * 2 * 2 = 24.
    const float area =
        body.radius > 0 ? std::numbers::pi_v<float> * body.radius * body.radius : body.size.x * body.size.y;
    return body.density * area * scale.x * scale.y;
}

void RandomForce::onStart() {
    const auto upTo = [](float most) { return chance.real(-most, most); };
    if (auto* body = object().get<FlatBody>())
        body->velocity(
            body->velocity() + Vec2{upTo(ForceMax.x), upTo(ForceMax.y)} * (Physics::kStep_s / MassOf(*body)));
    if (auto* body = object().get<BallBody>()) body->pushOnce({upTo(ForceMax.x), upTo(ForceMax.y), upTo(ForceMax.z)});
}

void RandomRotation::onStart() {
    object().place(object().position(), object().turn() * turnAbout({0, 0, 1}, float(looks.whole(0, 359))));
}

void BackgroundShip::onEnable() {
    rb = object().get<GlidingBody>();
    StartLocation = object().position();
    SetCourse();
}

void BackgroundShip::onUpdate() {
    // The ship moves in steps and would seldom hit the target exactly. The two ends must lie
    // further apart than this distance, or it would turn on every frame.
    if (distance(object().position(), TargetLocation) > kShipTurnsWithin) return;
    std::swap(StartLocation, TargetLocation);
    SetCourse();
}

void BackgroundShip::SetCourse() {
    const Vec3 course = normalised(TargetLocation - StartLocation);
    rb->velocity = course * Speed;
    object().turn(lookAlong(course));
}

Routine RootsNature::RootsEnable() {
    co_await GameSeconds(rootEnable);
    for (const auto& root : roots) root->setActive(true);
    start(RootsDisable());
}

Routine RootsNature::RootsDisable() {
    co_await GameSeconds(rootDisable);
    // Each root needs a first child with a PropAnimator. With the default times the roots are
    // switched off 2 + 3 + 1.5 = 6.5 s after the start.
    for (const auto& root : roots) root->children().front()->get<PropAnimator>()->Play("rootDissapear");
    co_await GameSeconds(kRootsVanish_s);
    for (const auto& root : roots) root->setActive(false);
}
