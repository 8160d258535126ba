/*
 * Moves the referee through the match, one frame at a time. onUpdate finds the play, derives a
 * point beside it, measures his distances to that point and to the ball, and lets ChooseState pick
 * between running and resting. ExecuteAnimation takes up that wish after a shortest time, then
 * turns and moves him and asks for the clip. MakeWay comes last and may push him aside. The steps
 * hand their results on through fields such as lokasiBola, lokasiWasit and stateCalon, so their
 * order matters.
 */
#include "match/engine/Wasit_Script.hpp"

#include <algorithm>

#include "competitions/MatchManager_Script.hpp"
#include "engine/animation/animator.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"

static auto refereeExposed =
    Exposed<Wasit_Script>("Wasit_Script").FIELD(lookObj).FIELD(rightHandObj).FIELD(state).FIELD(debug);

namespace {
constexpr SquaredDistance kRefereeArrived = 3_m;
constexpr float kRefereeShortestRest_s = 2, kRefereeShortestState_s = 1.2f;
// A run of 5 thus becomes 4.5 m/s.
constexpr float kRefereePace = 0.9f;   // of the speeds below, which are a player's
constexpr float kRefereeRun = 5, kRefereeJog = 3.5f, kRefereeWalk = 2, kRefereeBackwards = 4;
constexpr float kHurtingSpeed = 5;
constexpr Vec3 kOffTheScene{-10, kStandingHeight, -5};        // of a skill challenge
constexpr Vec3 kBehindPodiumCamera{33, kStandingHeight, 0};   // also while it circles
}   // namespace

void Wasit_Script::onStart() { animator = object().get<Animator>(); }

void Wasit_Script::onUpdate() {
    // Until both match and ball are known he only looks for them; his work begins a frame later.
    if (!inGame || !sphere) return AdoptMatch();
    if (inGame->state == InGameState::CHALLENGE) object().position(kOffTheScene);   // else where his last match ended
    if (inGame->state == InGameState::PODIUM_SELEBRASI) object().position(kBehindPodiumCamera);
    // In a transition, and in the pause below, he neither decides nor walks, and the clocks for
    // rest and state stand still. The two fixed places above are set before this, so they hold
    // even then.
    if (animator->inTransition()) return;
    if (isOnPeralihanStateAnimator) return WaitBetweenClips(Clock::delta);

    if (isOnRest) isOnRestTime += Clock::delta;
    // GetLokasiWasit runs first and stores lokasiBola, which WayRoundThePlay reads.
    lokasiWasit = WayRoundThePlay(GetLokasiWasit());
    distanceToLokasiWasit = squaredDistance(lokasiWasit, object().position());
    distanceToBola = squaredDistance(sphere->position(), object().position());
    stateCalon = ChooseState();
    ExecuteAnimation();
    if (inGame->state == InGameState::PLAYING) MakeWay(Clock::delta);
}

void Wasit_Script::AdoptMatch() {
    inGame = InGameState_Script::instance.get();
    if (inGame) sphere = inGame->sphere;
}

void Wasit_Script::onPose() {
    if (!animator) return;
    if (lookObj) animator->lookAt(lookObj->position());
    if (rightHandObj) animator->rightHand(rightHandObj->position());
}

void Wasit_Script::onContactBegin(Object& other, Vec3, Vec3) {
    if (other.tag != tags::kBall || !inGame || !sphere || inGame->state != InGameState::PLAYING) return;
    if (sphere->kecepatanBola > kHurtingSpeed) MatchManager_Script::instance->ShowParticleHitEffects(other.position());
}

// The minute picks the side, and the side he ends up on picks the depth. With the play at x 0, z
// 0, minute 10 gives x -10, z -10 (from -5), while minute 30 gives x 10, z -25. Minute 50 counts
// as 5 and is like minute 10. The last clamps keep him within 20 of the middle in x.
Vec3 Wasit_Script::WatchingPoint(Vec3 play, int minute) {
    const float x = std::clamp(play.x, -30.f, 30.f) + (minute % 45 < 20 ? -10 : 10);
    const float z = std::clamp(play.z, -35.f, -15.f) + (x < 0 ? 10 : -10);
    return {std::clamp(x, -20.f, 20.f), kStandingHeight, std::clamp(z, -25.f, -10.f)};
}

Vec3 Wasit_Script::GetLokasiWasit() {
    const auto carrier = sphere->getOwner();
    lokasiBola = carrier ? carrier->position() : sphere->position();
    return WatchingPoint(lokasiBola, ScorerTimeHUD::instance->minutes);
}

/// He doesn't cross the ball's way, and leaves before it comes to him.
Vec3 Wasit_Script::WayRoundThePlay(Vec3 target) const {
    constexpr float kRoom_m = 7, kLooksAhead_m = 10;
    const Vec3 here = object().position(), fromBall = flat(here - lokasiBola);
    // Grows from 0 at 7 m from the ball to 1 at the ball itself. At 3.5 m it is 0.5, so the push
    // away weighs 1.5 against 1 for the way to his target, and he gives way even if the target
    // lies straight behind the ball.
    const float near = 1 - length(fromBall) / kRoom_m;
    if (near <= 0 || inGame->state != InGameState::PLAYING) return target;
    return here + (normalised(flat(target - here)) + normalised(fromBall) * (3 * near)) * kLooksAhead_m;
}

Wasit_Script::StateAnimation Wasit_Script::ChooseState() {
    if (distanceToLokasiWasit < kRefereeArrived) {
        // The clock is zeroed only on arrival, not in each frame that he stays.
        if (!std::exchange(isOnRest, true)) isOnRestTime = 0;
        return StateAnimation::REST;
    }
    // The point may move off at once, yet he rests for 2 s before he follows. This keeps him from
    // starting and stopping at the edge of the 3 m.
    if (isOnRest && isOnRestTime <= kRefereeShortestRest_s) return StateAnimation::REST;
    isOnRest = false;
    const bool follows = inGame->state == InGameState::PLAYING || inGame->state == InGameState::PREPARE_TO_KICK_OFF;
    return follows ? StateAnimation::RUNNING : StateAnimation::REST;
}

void Wasit_Script::ExecuteAnimation() {
    timeStateElapsed += Clock::delta;
    // Changes are at least 1.2 s apart. The time runs on while he wants nothing new, so after a
    // long run he can stop at once.
    if (timeStateElapsed > kRefereeShortestState_s && stateCalon != state) state = stateCalon, timeStateElapsed = 0;

    switch (state) {
    case StateAnimation::RUNNING:      Go(lokasiWasit, kRefereeRun); return PlayAnimator_Running();
    case StateAnimation::RUNNING_SLOW: Go(lokasiWasit, kRefereeJog); return PlayAnimator_Running();
    case StateAnimation::WALKING:      Go(lokasiWasit, kRefereeWalk); return PlayAnimator_Walking();
    case StateAnimation::BACKWARD:
        // He faces 20 m away from his target, and the negative speed carries him towards it back
        // first.
        Go(object().position() - normalised(lokasiWasit - object().position()) * 20, -kRefereeBackwards);
        return PlayAnimator_Backward();
    case StateAnimation::REST: LookAtCustom(object(), lokasiBola); return PlayAnimator_Rest();
    }
}

/// Nobody runs through him: he steps aside for the nearest man who has him in front.
void Wasit_Script::MakeWay(float dt_s) {
    constexpr float kWide_m = 0.8f, kRuns_mps = 2, kSteps_mps = 3;
    const Player_Script* comes = nullptr;
    // Both the reach and the best so far: it shrinks with each man who qualifies, so the nearest
    // is left.
    float nearest_m = 2.5f;
    const auto toHim = [&](const Player_Script& man) { return flat(object().position() - man.position()); };
    inGame->ForEachMan([&](const Player_Script& man) {
        const Vec3 way = toHim(man);
        // Only a man who is moving, has the referee in front and would pass within 0.8 m to either
        // side counts.
        const bool runsAtHim = man.groundSpeed > kRuns_mps && dot(way, man.object().forward()) > 0 &&
                               std::abs(dot(way, man.object().right())) < kWide_m;
        if (runsAtHim && length(way) < nearest_m) nearest_m = length(way), comes = &man;
    });
    if (!comes) return;
    const Vec3 right = comes->object().right();
    const float aside_m = dot(toHim(*comes), right);
    // Goes on to the side where he already is. Standing 0.3 m to the right of the man's line, he
    // needs about 0.17 s at 3 m/s to be 0.8 m clear.
    object().position(object().position() + right * std::copysign(kSteps_mps * dt_s, aside_m));
    PlayAnimator_Running();
}

// Moves along his own forward, not straight at the point. When LookAtCustom refuses to turn him,
// he keeps his old direction.
void Wasit_Script::Go(Vec3 facing, float speed) {
    LookAtCustom(object(), facing);
    object().position(object().position() + object().forward() * (speed * kRefereePace * Clock::delta));
}

void Wasit_Script::LookAtCustom(Object& source, Vec3 target) {
    // Level with the source, so that he turns without tilting.
    target.y = source.position().y;
    const auto gap = squaredDistance(target, object().position());
    // A point this near gives no steady direction. Up to 1 m a small turn is left out as well;
    // beyond that he turns in any case.
    if (gap < 0.2_m || (gap < 1_m && std::abs(GetArah(source, target)) <= 3)) lookAtCustomLastRejected = target;
    else source.lookAt(target);
}

float Wasit_Script::GetArah(const Object& obj, Vec3 arah) {
    const Vec3 place = obj.position(), ahead = place + obj.forward() * 50, wanted = arah - place;
    return std::copysign(angleBetween(ahead, wanted), dot(place, cross(ahead, wanted)));
}

// Corrects the height alone; x and z stay as they are.
void Wasit_Script::StabilizePosisiPemain() {
    const Vec3 place = object().position();
    if (!IsOnTheGrass(place)) object().position({place.x, kStandingHeight, place.z});
}
