/*
 * Watches every man of both teams frame by frame in open play and counts fast turns, leaning,
 * touches, statues and flicks. Holds lets Watch feed each frame to Look, which keeps a short
 * history per man and raises the counters; Judge then prints and decides. Look depends on the
 * clock's step and on what it stored a frame earlier, so no watched frame may be given to it
 * twice.
 */
#include "tests/stills/Motion.hpp"

#include <cstdio>
#include <deque>

#include "engine/animation/animator.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

namespace {
constexpr float kTurn_deg = 60, kTurnWithin_s = 0.25f, kFast_mps = 4, kPutThere_mps = 12, kLean_deg = 10;
constexpr float kFlick_deg = 45, kFlickWithin_s = 0.3f;
constexpr float kAfterTouch_s = 0.5f, kStill_mps = 0.12f, kStillFor_s = 0.1f;
constexpr int kLimbs[] = {bone::Head, bone::LeftHand, bone::RightHand, bone::LeftFoot, bone::RightFoot};
}   // namespace

// What is remembered of one man between frames. The clocks start at 9 s, beyond all the waiting
// times, so his first turn or flick can count at once and no statue counts before a touch.
struct Motion::Man {
    const Player_Script* who = nullptr;
    const Animator* body = nullptr;
    struct Seen {
        float yaw_deg, lean_deg, speed_mps;
    };
    std::deque<Seen> seen;   // of the last frames
    Vec3 place;
    std::array<Vec3, std::size(kLimbs)> limbs{};
    bool hadBall = false, counted = false;
    float flicked_s = 9, turned_s = 9, touched_s = 9, still_s = 0;
};

/// Of his body: a clip may turn it where the rules turn him later.
float FacingOf(const Animator::Shown& man, const Joints& joints) {
    // Hips and shoulders each give a flat direction of length one, so both weigh the same however
    // broad they are.
    const auto aside = [&](int left, int right) { return normalised(flat(joints.at[left] - joints.at[right])); };
    const Vec3 left = aside(bone::LeftUpLeg, bone::RightUpLeg) + aside(bone::LeftArm, bone::RightArm);
    return yawOf(man.object.turn * Vec3{left.z, 0, left.x});
}

/// He turns one way and back again before anybody could.
void Motion::CountFlick(Man& man) {
    man.flicked_s += Clock::delta;
    if (man.flicked_s < kFlickWithin_s) return;
    // Adds up the turning since the oldest frame and keeps its extremes to either side. Yaws of 0,
    // 50 and 5 degrees give right 50 and now 5: 50 out and 45 back, a flick. 0, 50, 50 is none, as
    // nothing comes back.
    float now = 0, left = 0, right = 0;
    for (size_t i = 1; i < man.seen.size(); ++i) {
        now += wrapAngle(man.seen[i].yaw_deg - man.seen[i - 1].yaw_deg);
        left = std::min(left, now), right = std::max(right, now);
    }
    if (std::min(right, right - now) < kFlick_deg && std::min(-left, now - left) < kFlick_deg) return;
    man.flicked_s = 0;
    ++flicks_;
}

void Motion::Look(Man& man) {
    const float dt_s = Clock::delta;
    const auto shown = man.body->shown(1);
    const Vec3 up = shown.object.turn * Vec3{0, 1, 0}, place = man.who->position();
    const float speed = flatDistance(place, man.place) / dt_s;
    man.place = place;
    const Joints joints = jointsOf(shown.posture);
    // Faster than 12 m/s means that he was put there. The older frames go, or his facing before
    // and after would be taken for a turn.
    if (speed > kPutThere_mps) man.seen.clear();
    man.seen.push_back({FacingOf(shown, joints), angleBetween(up, {0, 1, 0}), speed});
    // At 0.02 s a frame 12 frames stay, as a thirteenth would make 0.26 s.
    if (float(man.seen.size()) * dt_s > kTurnWithin_s) man.seen.pop_front();
    man.turned_s += dt_s;
    float slowest = 99, leant = 0;
    for (const auto& frame : man.seen)
        slowest = std::min(slowest, frame.speed_mps), leant = std::max(leant, frame.lean_deg);
    const bool hub = man.body->current(Animator::kHub);
    // He has to be fast in the whole window, and half a second must pass after a counted turn, so
    // that one long turn is not counted in each frame. For the lean his best frame is enough.
    if (hub && slowest > kFast_mps && man.turned_s > 2 * kTurnWithin_s &&
        std::fabs(wrapAngle(man.seen.back().yaw_deg - man.seen.front().yaw_deg)) > kTurn_deg) {
        man.turned_s = 0;
        ++turns_, leantTurns_ += leant > kLean_deg;
    }

    CountFlick(man);
    // The way of the body counts once for each limb, and the limbs' own movement in the posture is
    // added. Divided by time and limbs this is a mean speed, still below 0.12 m/s.
    float moved = speed * dt_s * float(std::size(kLimbs));
    for (size_t i = 0; i < std::size(kLimbs); ++i)
        moved += distance(joints.at[size_t(kLimbs[i])], std::exchange(man.limbs[i], joints.at[size_t(kLimbs[i])]));
    const bool hasBall = man.who->HoldsBall();
    man.touched_s += dt_s;
    // Winning and losing the ball are both touches, and each allows one new statue.
    if (std::exchange(man.hadBall, hasBall) != hasBall)
        man.touched_s = 0, man.still_s = 0, man.counted = false, ++touches_;
    man.still_s = moved / dt_s / float(std::size(kLimbs)) < kStill_mps ? man.still_s + dt_s : 0;
    // The exchange stands last because it marks the touch as counted. It is reached only when he
    // stands still in time, so a touch gives one statue at most.
    if (man.touched_s > kAfterTouch_s || man.still_s < kStillFor_s || std::exchange(man.counted, true)) return;
    ++frozen_;
    ++frozenIn_[man.body->stateName()];
}

void Motion::Watch(MatchBench& match, float seconds) {
    std::vector<Man> men;
    const InGameState_Script& game = *InGameState_Script::instance;
    for (const auto& team : {game.playersScript, game.oponentsScript})
        for (const auto& who : team) {
            Man& man = men.emplace_back();
            man.who = who.get(), man.body = who->object().get<Animator>();
        }
    for (float watched_s = 0; watched_s < seconds && !match.IsOver();) {
        match.Run(0.001f);
        if (game.state != InGameState::PLAYING) {   // what a restart takes from one and gives to another is no touch
            for (Man& man : men) man.hadBall = man.who->HoldsBall(), man.touched_s = kAfterTouch_s;
            continue;
        }
        if (Clock::delta <= 0 || Clock::scale < 1) continue;   // no slow motion
        for (Man& man : men) Look(man);
        // Only frames that were looked at count, so the match runs longer than the seconds asked
        // for, unless it ends first.
        watched_s += Clock::delta;
    }
}

bool Motion::Holds(MatchBench& match) {
    Motion seen;
    seen.Watch(match, 240);
    return seen.Judge();
}

bool Motion::Judge() const {
    // Without any turn the divisor is 1 and the share 0, which does not pass. Flicks are printed
    // but not judged.
    const float leant = 100 * float(leantTurns_) / float(std::max(turns_, 1));
    std::printf(
        "fast turns in which the man leans over 10 degrees: %d of %d (wanted: over 95 %%)\n", leantTurns_, turns_);
    std::printf("statues within 0.5 s of a pass or trap: %d of %d (wanted: none)\n", frozen_, touches_);
    std::printf("flicks, turned over 45 degrees and back within a quarter of a second: %d\n", flicks_);
    for (const auto& [clip, times] : frozenIn_) std::printf("  %4d in %s\n", times, clip.c_str());
    return leant > 95 && frozen_ == 0;
}
