// Wherever the ball gets stuck, play goes on.
#include "app/AudioManager_Script.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/presentation/Camera_Script.hpp"

namespace frame {
constexpr float kKinematicRescue_s = 5, kLostBallRescue_s = 25, kFarOutRescue_s = 30, kRestingRescue_s = 30.5f;

/// Counts the time for which something has been wrong without a break.
static bool HasLasted(float& clock_s, bool wrong, float dt_s, float limit_s) {
    // A single frame in which all is well sets the clock back to 0. A caller that passes 0 for
    // dt_s while things are wrong holds the clock instead.
    clock_s = wrong ? clock_s + dt_s : 0;
    if (clock_s <= limit_s) return false;
    // Starts over after the alarm, so a rescue that did not help is tried again after another full
    // limit.
    clock_s = 0;
    return true;
}

// One axis is enough, and the limit itself already counts as beyond.
static bool IsBeyond(Vec3 ball, float x, float z) { return std::abs(ball.x) >= x || std::abs(ball.z) >= z; }

static void NoteRescue(const Sphere& ball, std::string_view why) {
    NoteMatchEvent(MatchEvent::GiveUp, ball.object(), why);
}

void WatchKinematicBall(Match& match, float dt_s) {
    // A keeper who throws the ball out has it out of the physics for good reason; that must not
    // count as stuck.
    const bool thrown = match.keeper_script->state == GoalKeeper_State::PASS_HAND ||
                        match.keeper_oponent_script->state == GoalKeeper_State::PASS_HAND;
    const bool frozen = match.state == InGameState::PLAYING && match.sphere->isKinematicState && !thrown;
    if (!HasLasted(match.timeToCheckKinematicInvalid, frozen, dt_s, kKinematicRescue_s)) return;
    NoteRescue(*match.sphere, "the ball was left out of the physics");
    match.sphere->setKinematic(false);
}

void WatchLostBall(Match& match, float dt_s) {
    const bool lost = match.state == InGameState::PLAYING && !match.sphere->getOwner() &&
                      IsBeyond(match.sphere->position(), 38, 55.5f);
    if (!HasLasted(match.timeToResetBola, lost, dt_s, kLostBallRescue_s)) return;
    NoteRescue(*match.sphere, "the free ball lay beyond a line");
    // The user's team attacks towards +z, so its keeper stands at the negative end: a ball at z
    // -58 goes to him, one at +58 to the computer's keeper.
    match.sphere->SetPosition((match.sphere->position().z < 0 ? match.keeper : match.keeper_oponent)->position());
    // Without this the ball would keep its old speed and could run off again from its new place.
    match.sphere->Stop();
}

void WatchFarOutBall(Match& match, float dt_s) {
    // Unlike the other watchdogs this one does not ask for open play; it counts in whatever state
    // the match is.
    if (!HasLasted(match.timeOnAnomaliSuper, IsBeyond(match.sphere->position(), 45, 65), dt_s, kFarOutRescue_s)) return;
    NoteRescue(*match.sphere, "the ball was far outside");
    match.state = InGameState::GOAL_KICK;   // its first step takes spot and keeper of the ball's end
    match.ResetButtonDirection();
}

// The clock advances only while the ball is kinematic and not flying. Otherwise it pauses, and it
// falls back to 0 only when the ball is inside or play stops.
Frame WatchRestingBall(Match& match, float dt_s) {
    Sphere& ball = *match.sphere;
    const Vec3 place = ball.position();
    const bool inside = std::abs(place.x) <= 38 && std::abs(place.z) <= 57;
    const bool flies = ball.kecepatanBola > 0.2f && place.y > 0.4f;
    const float counted_s = ball.isKinematicState && !flies ? dt_s : 0;
    if (!HasLasted(
            match.timeBolaDiLuarAnomali, match.state == InGameState::PLAYING && !inside, counted_s, kRestingRescue_s))
        return Frame::GoesOn;

    NoteRescue(ball, "the ball rested outside");
    // The side line is asked first, so a ball out at a corner gives a throw-in: x 40, z 60 is a
    // throw-in, x 20, z 58 a goal kick.
    if (std::abs(place.x) > 37.5f) {
        match.AwardThrowIn();
    } else {
        ball.Free();
        AudioManager_Script::instance->PlayAudioPrit_Asynced(AudioManager_Script::PRIT_PENDEK);
        match.state = InGameState::GOAL_KICK;
        Camera_Script::instance->isTimeToPredictCameraFast = true;
    }
    // The match has just been given another situation, so the caller must not go on with this
    // frame as open play.
    return Frame::Ends;
}
}   // namespace frame
