/*
 * Moves and animates a figure beside the pitch that stands, lies, dances, runs to and fro or
 * follows the ball, until something frightens it away. StartAction and StopAction only set the
 * wanted state in stateCalon; onUpdate adopts it into state and then runs Act or Flee. Act chooses
 * one behaviour each frame, and Flee goes through its steps until Enable(false) takes the figure
 * off. onPose turns the look and the right hand separately. Movement goes through RunTowards and
 * clips through Play, which remembers the last one.
 */
#include "cosmetics/Baby_Script.hpp"

#include <span>

#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/animation/animator.hpp"
#include "engine/physics/physics.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/MatchBasics.hpp"
#include "match/engine/ScorerTimeHUD.hpp"

static auto spookExposed =
    Exposed<Baby_Script>("Baby_Script")
        .FIELD(model)
        .FIELD(isKiriOwner)
        .FIELD(isDepanOwner)
        .FIELD(rightHandObj)
        .optional()   // it may hold nothing
        .FIELD(animator)
        .FIELD(collider)
        .optional();   // only the big ones have a body

namespace {

constexpr std::string_view kSpookStanding[] = {"baby_iddle", "baby_sitting"},
                           kSpookLying[] = {"baby_laying_male", "baby_laying_2", "baby_laying_3"},
                           kSpookDancing[] = {"baby_dance_chicken", "baby_dance_twist", "baby_dance_twerk"},
                           kSpookRunning[] = {"baby_running_2", "baby_running_basic_uniform",
                                              "baby_running_buka_tangan", "baby_running_goofy"},
                           kSpookFright = "baby_running_scared";
// StartAction uses the type as an index, so the order here must follow that of the enum.
constexpr std::span<const std::string_view> kSpookClips[] = {
    kSpookStanding, kSpookLying, kSpookDancing, kSpookRunning};   // by AnimationType

constexpr float kSpookRuns_mps = 4 * 0.9f, kSpookFlees_mps = 5 * 0.9f, kLongestFlight_s = 5;
constexpr float kSpookRidesAbove_mps = 5, kSpookKeepsOff_m = 5;

/// Who lies, lies in the goal: x and z, at the opponent's end and at the user's.
struct SpookBed {
    // Compared with the drawn clip by its text. A lying clip without a row here would be played
    // wherever the figure happens to be.
    std::string_view clip;
    Vec2 faces[2], lies[2];
};
constexpr SpookBed kSpookBeds[] = {
    {"baby_laying_male", {{20, 40}, {-10, -50}}, {{2.4f, 55.7f}, {1.0f, -56.4f}}},
    {"baby_laying_2", {{7, 40}, {-7, -40}}, {{0.69f, 56.0f}, {-0.45f, -56.3f}}},
    {"baby_laying_3", {{-50, 50}, {50, -54}}, {{0.01f, 56.1f}, {0.02f, -56.01f}}},
};

Vec3 OnSpookGround(Vec2 place) { return {place.x, kStandingHeight, place.y}; }
std::string_view AnySpookClip(std::span<const std::string_view> clips) {
    // The remainder keeps the index within the list, which must not be empty.
    return clips[size_t(chance.whole(0, 99)) % clips.size()];
}
bool IsFastForSpooks(const Sphere& ball) { return distance(ball.rgBody->velocity(), Vec3{}) > kSpookRidesAbove_mps; }
// The owner's place is steadier to follow than the ball at his feet; a free ball is followed
// itself.
Vec3 FollowedBySpooks(const Sphere& ball) { return ball.owner ? ball.owner->position() : ball.position(); }

}   // namespace

// ---- what the stadium asks for

void Baby_Script::Enable(bool val) {
    // Asking for the present state does nothing, so the stadium is not told twice.
    if (std::exchange(enabled_state, val) == val) return;
    object().setActive(val);
    // Forgotten so that Play starts the clip again after the figure returns, even if it is the
    // same one.
    animationStatePrev = {};
    if (!val && InGameState_Script::instance->state == InGameState::PLAYING)
        StadiumManager_Script::instance->possibleReplacementBaby = true;
}

void Baby_Script::StartAction(AnimationType type) {
    const bool ourEnd = IsAtOurEnd();
    // Starting an action ends running to and fro, so that flag has to be set after this call.
    bolakBalik = false;
    tipeCurrent = type;
    animasi = AnySpookClip(kSpookClips[int(type)]);
    stateCalon = ON_ACTION;
    // The user's end has negative z, so from there it looks towards +100, and from the other end
    // towards -100.
    actionLookAtTarget = OnSpookGround({0, ourEnd ? 100.f : -100.f});
    posisiOnAction = object().position();
    for (const SpookBed& bed : kSpookBeds) {
        if (bed.clip != animasi) continue;
        // The flag serves as index, 1 for the user's end: "baby_laying_2" there lies at x -0.45, z
        // -56.3.
        actionLookAtTarget = OnSpookGround(bed.faces[ourEnd]);
        posisiOnAction = OnSpookGround(bed.lies[ourEnd]);
    }
    animasiRunning = AnySpookClip(kSpookRunning);
}

void Baby_Script::StopAction() {
    stateCalon = ON_LEAVE;
    leaveTarget = OnSpookGround({0, IsAtOurEnd() ? 80.f : -80.f});
    // The point at the opposite z. At the user's end it first faces z 80 in fright, and Flee then
    // runs it to -80.
    leaveTarget_2 = OnSpookGround({0, -leaveTarget.z});
    Face(leaveTarget);
    Play(kSpookFright);
    timeOnLeaveProcess = 0;
    leaveStep = 1;
}

// Sets just the two ends and heads for the target first. Act uses them only while bolakBalik is
// true.
void Baby_Script::SetBolakBalikPosition(Vec3 source, Vec3 target) {
    bolakBalik_Sumber = source;
    bolakBalik_Tujuan = target;
    bolakBalik_State = 0;
}

void Baby_Script::SetCollider(bool val) {
    // Remembered even for a figure that has no body.
    collideState = val;
    if (collider) collider->solid(val);
}

// ---- the frame

void Baby_Script::onUpdate() {
    constexpr float kShortestState_s = 1;
    const auto* match = InGameState_Script::instance.get();
    if (!match) return;
    // The stadium's screen shows them also while the match stands still under it.
    const bool ownClock = match->isOnStadiumCustom && Clock::delta == 0;
    const float dt_s = ownClock ? Clock::realDelta : Clock::delta;
    // Time in a clip counts in shares of its length, hence the division: 0.5 s of a clip of 2 s
    // adds 0.25.
    if (ownClock && !animationStatePrev.empty())
        animator->seek(animator->time(animationStatePrev) + dt_s / animator->length_s(animationStatePrev));

    // StopAction changes stateCalon, which makes IsFrightened false from then on, so one fright
    // starts one flight.
    if (IsFrightened(*match)) {
        StopAction();
        if (match->state == InGameState::GOAL) StadiumManager_Script::instance->isTimeToPlacement = true;
    }
    // A state lasts more than 1 s before the next may replace it, so quick changes of mind do not
    // flicker.
    if ((timeStateElapsed += dt_s) > kShortestState_s && state != stateCalon) state = stateCalon, timeStateElapsed = 0;
    // Must come before the action: FollowAcross may lift the figure onto the ball, which this
    // would undo.
    KeepOnGround();
    if (state == ON_ACTION) Act(*match->sphere, dt_s);
    else if (state == ON_LEAVE) Flee(dt_s);
}

void Baby_Script::onPose() {
    constexpr float kRidesFrom_y = 2;
    const auto* match = InGameState_Script::instance.get();
    if (!match || !match->sphere) return;
    // Both are needed: high up and with a fast ball it looks at the keeper of its end, otherwise
    // at the ball.
    const bool rides = object().position().y >= kRidesFrom_y && IsFastForSpooks(*match->sphere);
    animator->lookAt(
        rides ? (IsAtOurEnd() ? match->keeper : match->keeper_oponent)->position() : match->sphere->position());
    if (rightHandObj) animator->rightHand(rightHandObj->position());
}

bool Baby_Script::IsFrightened(const InGameState_Script& match) const {
    if (match.isOnStadiumCustomPreview || model == TINY || stateCalon != ON_ACTION) return false;
    // Only the keeper in the half where the ball is can frighten it.
    const auto keeper = (match.sphere->position().z < 0 ? match.keeper_script : match.keeper_oponent_script)->state;
    return match.state == InGameState::GOAL || keeper == GoalKeeper_State::PASS_HAND ||
           keeper == GoalKeeper_State::GOAL_KICK;
}

// ---- its action

void Baby_Script::Act(const Sphere& ball, float dt_s) {
    // The first that applies wins: to and fro, then following across, then following along the
    // pitch, then staying in place.
    if (bolakBalik) return RunToAndFro(dt_s);
    if (isKiriOwner) return FollowAcross(ball, dt_s);
    if (isDepanOwner) {
        const Vec3 play = FollowedBySpooks(ball);
        // Keeps 5 m further from the halfway line than the play: z -20 gives -25, and z 20 gives
        // 25.
        return Approach(play + Vec3{0, 0, play.z < 0 ? -kSpookKeepsOff_m : kSpookKeepsOff_m}, dt_s);
    }
    if (squaredDistance(object().position(), posisiOnAction) > 0_m) object().place(posisiOnAction);
    Face(actionLookAtTarget);
    Play(animasi);
}

void Baby_Script::RunToAndFro(float dt_s) {
    const Vec3 aim = bolakBalik_State == 0 ? bolakBalik_Tujuan : bolakBalik_Sumber;
    // On arrival only the direction changes; the way back begins in the next frame.
    if (squaredDistance(object().position(), aim) < 1_m) bolakBalik_State = 1 - bolakBalik_State;
    else RunTowards(aim, kSpookRuns_mps * dt_s);
}

void Baby_Script::FollowAcross(const Sphere& ball, float dt_s) {
    constexpr float kRidesAbove_y = 1.2f, kChangesSide_x = 25;
    constexpr int kRidesLowBallsUntil_min = 15;
    if (IsFastForSpooks(ball) &&
        (ball.position().y > kRidesAbove_y || ScorerTimeHUD::instance->minutes % 45 < kRidesLowBallsUntil_min)) {
        Play(animasi);
        object().position(ball.position() + Vec3{0, 1, 0});
        return Face(ball.position() + ball.rgBody->velocity());
    }
    const Vec3 play = FollowedBySpooks(ball);
    // Stays on the positive side of the play until x passes 25, then changes over: x 20 and x 30
    // both lead to 25.
    Approach(play + Vec3{play.x > kChangesSide_x ? -kSpookKeepsOff_m : kSpookKeepsOff_m, 0, 0}, dt_s);
}

void Baby_Script::Approach(Vec3 spot, float dt_s) {
    constexpr SquaredDistance kArrived = 1_m, kLeftBehind = 3_m;
    const auto gap = squaredDistance(object().position(), spot);
    // Two limits keep it from switching between running and standing at one border: it stops
    // within 1 m and starts again beyond 3 m. In between it goes on as before.
    if (gap < kArrived) isOnPlaceStay = true;
    if (gap > kLeftBehind) isOnPlaceStay = false;
    if (!isOnPlaceStay) return RunTowards(spot, kSpookRuns_mps * dt_s);
    Face(spot);
    Play(animasi);
}

void Baby_Script::Flee(float dt_s) {
    constexpr float kFrightOver = 0.9f;
    constexpr SquaredDistance kSafe = 5_m;
    timeOnLeaveProcess += dt_s;
    if (leaveStep == 1) {
        // Another clip may have taken over since StopAction. Play lets this one through again
        // although it was the last.
        if (!animator->playing(kSpookFright)) Play(kSpookFright);
        else if (animator->time(kSpookFright) > kFrightOver) leaveStep = 2;
    } else if (leaveStep == 2) {
        RunTowards(leaveTarget_2, kSpookFlees_mps * dt_s);
        // The time limit also counts the fright itself and ends the flight if the target is never
        // reached.
        if (squaredDistance(object().position(), leaveTarget_2) < kSafe || timeOnLeaveProcess > kLongestFlight_s)
            leaveStep = 3;
    } else {
        Enable(false);
    }
}

// ---- its body

void Baby_Script::RunTowards(Vec3 point, float way_m) {
    Face(point);
    // Moves along its own heading, so it has to face the point first.
    object().position(object().position() + object().forward() * way_m);
    Play(animasiRunning);
}

void Baby_Script::Face(Vec3 point) {
    // Heights are levelled, since straight above or below the point there is no direction to turn
    // to.
    if (squaredDistance(atHeight(point, 0), atHeight(object().position(), 0)) > 0_m)
        InGameState_Script::LookAtCustom(object(), point);
}

void Baby_Script::KeepOnGround() {
    const Vec3 place = object().position();
    if (!IsOnTheGrass(place)) object().position(atHeight(place, kStandingHeight));
}

void Baby_Script::Play(std::string_view clip) {
    // Playing the same clip each frame would start it over, so repeats are ignored. The fright is
    // exempt because Flee may need to restart it.
    if (!active() || (clip == animationStatePrev && clip != kSpookFright)) return;
    animationStatePrev = clip;
    animator->play(clip);
}
