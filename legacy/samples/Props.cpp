/*
 * Moves objects by code alone: a body glides by its velocity on each physics step, a walker
 * follows a ring of places frame by frame, and an animator plays clips that are functions from a
 * share of their length, 0 to 1, to a pose. That pose is applied to the rest pose taken at waking,
 * not to the last frame's, so errors do not add up.
 */
#include "legacy/samples/Props.hpp"

#include "engine/animation/animator.hpp"
#include "engine/physics/physics.hpp"

static auto glidingBodyExposed = Exposed<GlidingBody>("GlidingBody");
static auto navigationAgentExposed = Exposed<NavigationAgent>("NavigationAgent").FIELD(places).FIELD(speed);
static auto propAnimatorExposed = Exposed<PropAnimator>("PropAnimator");

struct PropAnimator::Clip {
    std::string_view name;
    float length_s;
    Pose (*at)(float share);
};
constexpr PropAnimator::Clip kPropClips[] = {
    {"cubeBounce", 2, [](float share) { return Pose{{0, 6 * share * (1 - share), 0}, {}}; }},
    {"rootDissapear", 1.5f, [](float share) { return Pose{{}, {}, Vec3{1, 1, 1} * (1 - 0.99f * smooth(share))}; }},
};

void GlidingBody::onStep() { object().position(object().position() + velocity * Physics::kStep_s); }

void NavigationAgent::onUpdate() {
    const Vec3 aim = atHeight(places.at(next)->position(), object().position().y);
    object().position(towards(object().position(), aim, speed * Clock::delta));
    // The index wraps, so after place 2 of three comes place 0. The list must not be empty, or
    // at() above throws.
    if (object().position() == aim) next = (next + 1) % places.size();
    else object().lookAt(aim);
    if (auto* legs = object().get<Animator>()) legs->play("running_lurus");
}

void PropAnimator::Play(std::string_view name) {
    const Clip* found = std::ranges::find(kPropClips, name, &Clip::name);
    check(found != std::end(kPropClips), "props have no clip \"", name, "\"");
    clip = found;
    time_s = 0;
}

void PropAnimator::SetTrigger(std::string_view name) { jumps |= name == "Jump"; }

void PropAnimator::onEnable() {
    clip = nullptr;
    object().placeLocal(rest);
}

void PropAnimator::onUpdate() {
    // While a clip plays, the jump is not consumed, and so it waits for the clip's end.
    if (!clip && (std::exchange(jumps, false) || bounceTrans != 0)) Play();
    if (!clip) return;
    time_s += Clock::delta * speed;
    // The share stops at 1, so a late frame, such as 2.1 s into a 2 s clip, still shows the last
    // pose.
    object().local(rest * clip->at(std::min(time_s / clip->length_s, 1.f)));
    if (time_s >= clip->length_s) clip = nullptr;
}
