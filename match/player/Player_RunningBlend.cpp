/*
 * Drives a player's standing, walking and running through one number, RunningSpeedCurrent, which
 * sets the place in the animator's blend and also how fast he covers ground. AnimateRunningBlend
 * is the entry: it takes over the wanted state, makes sure the animator is in the hub, eases the
 * number towards that state's range, hands it to the animator and moves him along his facing. Men
 * for whom gait::HasWeight holds are mostly eased by the gait functions, the others by linear
 * steps here. Steps and timers grow by Clock::delta at each call, so it must run once a frame.
 */
#include <algorithm>

#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Gait.hpp"
#include "match/player/KickParts.hpp"
#include "match/player/Player_Script.hpp"

using gait::HasWeight, gait::IsAtTheBall;

namespace {
/// Positions of the blend.
namespace blend_at {
constexpr float kGuard = -1, kIdle = 0;
constexpr float kWalkLeast = 0.75f, kWalkMost = 1.05f;
constexpr float kEntryLeast = 1, kEntry = 2, kEntryMost = 2.5f;   // of a run that begins after a clip
constexpr float kJog = 1.5f;                                      // above it he covers much more ground
constexpr float kMarking = 2.8f, kMarkingDeep = 3.3f;             // a defender with a task starts here
constexpr float kRun = 3, kRunMost = 3.5f, kSprint = 4;
}   // namespace blend_at

constexpr SquaredDistance kSlowsDownWithin = rootOf(3), kBallIsElsewhere = rootOf(5);   // 1.7 and 2.2 m
constexpr float kDeepInOwnHalf_m = 33;

/// Beyond a touch line or behind his own goal line.
bool IsBallOutForHim(const Player_Script& man) {
    const Vec3 ball = man.sphere->position();
    return std::fabs(ball.x) >= 35 || (man.isPlayerKita ? ball.z <= -52 : ball.z >= 52);
}

void NoticeLostHub(Player_Script& man) {
    // While a transition runs, the hub may not be current yet, so only a settled animator in
    // another state counts as lost. Clearing the flag lets EnterHub, called next, ask for the hub
    // again.
    if (!man.RunningBlendOn || man.animator->inTransition() || man.animator->current(Animator::kHub)) return;
    man.SetRunningBlendOn(false);
    if (man.paramAnimatorKey_Last == Animator::kHub) man.paramAnimatorVal_Last = false;
    if (man.inGame->isDebugGameplay)
        man.WriteLog(text("Layak Dilaporkan Neeee ", man.nama, " -> lastState ", man.stateLastKnown, " | validate ",
                          man.validateAnimatorParam, " "));
}

void EnterHub(Player_Script& man) {
    if (man.RunningBlendOn && man.stateLastKnown == Animator::kHub) return;
    man.animationStatePrev = man.stateLastKnown = Animator::kHub;
    man.SetParamAnimator(Animator::kHub, true);
    man.SetRunningBlendOn(true);
    if (man.RunningState != RUNNING_STATE::RUNNING) return;
    float& speed = man.RunningSpeedCurrent;
    // When the hub was lost in mid-run, the old speed is still here: without weight, 3.6 comes
    // back as 2.5, 0.4 as 1, and 2.2 stays. After ResetRunningBlend the value is already 2 and
    // passes unchanged.
    if (HasWeight(man)) speed = gait::PlaceAtStart(man);
    else speed = speed >= blend_at::kRun ? blend_at::kEntryMost : std::max(speed, blend_at::kEntryLeast);
}

/// A carrier takes longer to stop.
float BrakingStep(const Player_Script& man) {
    const bool carrying = man.state == Player_State::OPONENT_ATTACK || man.state == Player_State::CONTROLLING;
    return Clock::delta * man.inGame->kecepatanBlendIddle * (carrying ? 0.6f : 1);
}

float EasedToGuard(const Player_Script& man, float speed) {
    if (speed > blend_at::kIdle && HasWeight(man)) return gait::Braked(speed);
    return IsBallOutForHim(man) ? blend_at::kIdle : std::max(speed - BrakingStep(man), blend_at::kGuard);
}

float EasedToIdle(const Player_Script& man, float speed) {
    if (speed <= blend_at::kIdle) return std::min(speed + Clock::delta * man.inGame->kecepatanBlendIddle, 0.0f);
    if (HasWeight(man)) return gait::Braked(speed);
    return IsBallOutForHim(man) ? blend_at::kIdle : std::max(speed - BrakingStep(man), blend_at::kIdle);
}

float FastestRun(const Player_Script& man) {
    const bool sprints =
        man.isOnPenjagaan || man.isOnPeralihanRingan || man.isAfterPassing || man.specialSprintNew > 0 ||
        man.timeToRunningNormalValidSprint || man.state == Player_State::CONTROLLING;
    // EasedToRun cuts to this cap without easing, so when the last reason to sprint ends, 4 falls
    // to 3 in one frame.
    return (sprints ? blend_at::kSprint : blend_at::kRun) + man.speedAdderKonon;
}

float EasedToRun(Player_Script& man, float speed) {
    if (HasWeight(man)) return gait::EasedToPace(man, speed);
    const InGameState_Script& match = *man.inGame;
    const bool carrier = man.HoldsBall();
    const float step = Clock::delta * match.kecepatanBlendRunning;
    if (speed < blend_at::kIdle) return std::min(speed + 4 * step, blend_at::kIdle);   // off guard in no time
    // Slows him at triple rate, but only down to 1.5. The inner min keeps a man who is already
    // slower where he is: at 1 the result stays 1 and is not raised to 1.5.
    if (carrier && man.Stumbles()) return std::max(speed - 3 * step, std::min(speed, blend_at::kJog));
    man.timeToRunningNormal += Clock::delta;
    if (man.timeToRunningNormal > (carrier ? match.TimeToRunningNormal_AsOwner_v2 : match.TimeToRunningNormal_v2))
        man.timeToRunningNormalValidSprint = true;

    if (speed < blend_at::kEntry && kicks::IsRivalWithin(man, 5_m)) speed += 2 * step;
    if ((man.isOnPenjagaan || man.isPemainBlocker) && speed < blend_at::kMarking) {
        const float depth = man.isPlayerKita ? -man.position().z : man.position().z;
        // Set at once, without easing. Depth is counted from the centre towards his own goal: a
        // man of the user's side at z = -40 has depth 40 and gets 3.3. A blocker with no reason to
        // sprint is then held to 3 plus speedAdderKonon by FastestRun.
        speed = depth > kDeepInOwnHalf_m ? blend_at::kMarkingDeep : blend_at::kMarking;
    }
    speed = std::min(speed + step, FastestRun(man));
    if (!carrier || man.state != Player_State::CONTROLLING) return speed;
    const float stick = match.movementSpeedOwner;
    // The stick scales the top speed: at 0.5 he gets at most 2 plus the adder, and at 0 exactly 0,
    // because the adder is dropped.
    return std::clamp(speed, 0.0f, blend_at::kSprint * stick + (stick > 0 ? man.speedAdderKonon : 0));
}

float EasedBetween(const Player_Script& man, float speed, float least, float most) {
    return std::min(std::max(speed, least) + Clock::delta * man.inGame->kecepatanBlendRunning, most);
}

float EasedBlend(Player_Script& man, RUNNING_STATE wanted) {
    constexpr SquaredDistance kStandsReady = 12_m;   // nobody has his hands on his hips where the ball is
    const float speed = man.RunningSpeedCurrent;
    if (wanted == RUNNING_STATE::IDDLE && HasWeight(man) && man.distanceToBola < kStandsReady)
        wanted = RUNNING_STATE::IDDLE_GUARD;
    switch (wanted) {
    case RUNNING_STATE::IDDLE_GUARD:       return EasedToGuard(man, speed);
    case RUNNING_STATE::IDDLE:             return EasedToIdle(man, speed);
    case RUNNING_STATE::RUNNING:           return EasedToRun(man, speed);
    case RUNNING_STATE::RUNNING_ANIM_ONLY: return EasedBetween(man, speed, blend_at::kRun, blend_at::kRunMost);
    case RUNNING_STATE::WALKING_ANIM_ONLY: return EasedBetween(man, speed, blend_at::kWalkLeast, blend_at::kWalkMost);
    case RUNNING_STATE::NONE:              break;
    }
    return speed;
}

/// Fresh he is quickest; nobody sprints for long with the ball at his feet.
float BreathLeft(Player_Script& man) {
    constexpr float kFresh = 1.08f, kFreshFor_s = 1.5f, kLosesPerSecond = 0.2f, kLosesAtMost = 0.4f;
    if (!man.isPlayerKita || !man.HoldsBall()) return 1;
    man.timeOnRunningTerus += Clock::delta;
    // The factor is 1.08 for the first 1.5 s, 0.88 at 2.5 s, and 0.68 from 3.5 s on.
    return kFresh - std::clamp((man.timeOnRunningTerus - kFreshFor_s) * kLosesPerSecond, 0.0f, kLosesAtMost);
}

void CarryWithBlend(Player_Script& man) {
    const float speed = man.RunningSpeedCurrent;
    if (HasWeight(man)) return man.MoveForward(gait::GroundSpeed(speed));
    float pace = std::clamp(speed, 0.2f, blend_at::kSprint + man.speedAdderKonon);
    // At blend 3 without the ball, the pace is 3 + 2 + 0.2 = 5.2; times kStepShare (0.9) that is
    // 4.68 m/s, before the hunter's bonus and the level factor.
    if (speed > blend_at::kJog) pace += 2;
    pace += (man.HoldsBall() ? -0.2f : 0.2f) + gait::HuntersBonus(man);

    const bool arriving = !IsAtTheBall(man) && !man.isOnPeralihanRingan &&
                          man.distanceToRunningBlend <= kSlowsDownWithin && man.distanceToBola >= kBallIsElsewhere;
    if (arriving) {
        // At 1.7 m the squared distance is 3, which gives 0.81; nearer than about 1.36 m the floor
        // of 0.5 holds, so he still arrives at half pace.
        man.pengaliBlendRunning = std::clamp(man.distanceToRunningBlend.m2() * 0.27f, 0.5f, 1.0f);
        pace *= man.pengaliBlendRunning;
    }
    man.MoveForward(pace * BreathLeft(man) * gait::PaceByLevel(man) * Player_Script::kStepShare);
}
}   // namespace

void Player_Script::AnimateRunningBlend(RUNNING_STATE val) {
    // Must come before EnterHub: ResetRunningBlend runs only while RunningBlendOn is still false,
    // and EnterHub reads the RunningState set here.
    if (!RunningBlendOn || val != RunningBlendLastState) {
        SetStateAnimateRunningBlend(val);
        RunningBlendLastState = val;
    }
    StabilizePosisiPemain();
    NoticeLostHub(*this);
    EnterHub(*this);
    RunningSpeedCurrent = EasedBlend(*this, val);
    animator->set("speed_running_blend", RunningSpeedCurrent);

    const bool legsOnly = val == RUNNING_STATE::RUNNING_ANIM_ONLY || val == RUNNING_STATE::WALKING_ANIM_ONLY;
    // Guard and idle end at 0 or below and keep him on the spot. NONE leaves the blend as it was,
    // and still carries him if that was above 0.
    if (!legsOnly && RunningSpeedCurrent > 0) CarryWithBlend(*this);
}

void Player_Script::AnimateRunningBlend_RunningWithDistance(SquaredDistance way) {
    // CarryWithBlend reads this within the same call, so it is set first. A direct call of
    // AnimateRunningBlend works with whatever distance the field still holds.
    distanceToRunningBlend = IsAtTheBall(*this) ? kNoSlowingDown : way;
    AnimateRunningBlend(RUNNING_STATE::RUNNING);
}

void Player_Script::SetStateAnimateRunningBlend(RUNNING_STATE val) {
    if (val != RUNNING_STATE::RUNNING) {
        timeToRunningNormalValidSprint = false;
        timeToRunningNormal = 0;
    }
    if (!RunningBlendOn) ResetRunningBlend(val);
    RunningState = val;
}

// The legs-only states and NONE keep the old value; for the legs-only ones EasedBetween brings it
// into range in the same frame.
void Player_Script::ResetRunningBlend(RUNNING_STATE val) {
    if (val == RUNNING_STATE::IDDLE_GUARD) RunningSpeedCurrent = blend_at::kGuard;
    if (val == RUNNING_STATE::IDDLE) RunningSpeedCurrent = blend_at::kIdle;
    if (val == RUNNING_STATE::RUNNING)
        RunningSpeedCurrent = HasWeight(*this) ? gait::PlaceAtStart(*this) : blend_at::kEntry;
    animator->set("speed_running_blend", RunningSpeedCurrent);
}

void Player_Script::SetRunningBlendOn(bool val) {
    if (inGame->isDebugRunningBlendOnAnomali && no == inGame->isDebugRunningBlendOnAnomaliNo_v2)
        WriteLog(text("SetRunningBlendOn ", RunningBlendOn, " -> ", val));
    RunningBlendOn = val;
}
