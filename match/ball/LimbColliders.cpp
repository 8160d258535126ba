#include "match/ball/LimbColliders.hpp"

#include "engine/animation/animator.hpp"
#include "engine/physics/physics.hpp"
#include "match/ball/GoalKeeper_Script.hpp"

static auto limbsExposed = Exposed<LimbColliders>("LimbColliders");

namespace {
struct Limb {
    bone::Number bone;
    float radius_m;
};
/// The ball is half a metre wide and finds no way between neighbours.
constexpr Limb kLimbs[] = {
    {bone::Head, 0.17f},         {bone::Spine1, 0.24f},   {bone::Hips, 0.23f},      {bone::LeftForeArm, 0.11f},
    {bone::RightForeArm, 0.11f}, {bone::LeftPalm, 0.17f}, {bone::RightPalm, 0.17f}, {bone::LeftLeg, 0.14f},
    {bone::RightLeg, 0.14f},     {bone::LeftFoot, 0.15f}, {bone::RightFoot, 0.15f},
};
/// Gloves and shirt swallow the pace; what he only brushes slips on, often round the post.
constexpr ContactSurface kKeeperSurface{0.2f, 0};
}   // namespace

void LimbColliders::onStart() {
    keeper = object().get<GoalKeeper_Script>();
    animator = object().get<Animator>();
    capsule = object().get<Collider>();
    for (const Limb& limb : kLimbs) {
        Collider& piece = object().add<Collider>();
        piece.solid(false);
        piece.volume.radius = limb.radius_m;
        piece.surface = kKeeperSurface;
        limbs.push_back(piece);
    }
}

void LimbColliders::Solid(bool on) {
    solid = on;
    if (capsule) Switch();
}

void LimbColliders::Switch() {
    const bool hasPlayedBall =
        keeper->isCatchBallSuccessTaken || (keeper->turnsShotAside && keeper->isCatchBallSuccessCollided);
    const bool feels = solid && !(keeper->kiperOnAction && hasPlayedBall);
    capsule->solid(feels && !stretched);
    for (const auto& limb : limbs) limb->solid(feels && stretched);
}

void LimbColliders::onStep() {
    const bool was = stretched;
    stretched = keeper->kiperOnAction || keeper->isJumping || keeper->isOnJumpInplaceAtas;
    if (stretched || was) Switch();
    if (!stretched) return;
    const Joints& joints = animator->joints();
    for (size_t i = 0; i < limbs.size(); ++i)
        limbs[i]->offset = object().toOwn(animator->toWorld(joints.at[kLimbs[i].bone]));
}
