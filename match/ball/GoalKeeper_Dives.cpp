/*
 * Plays a keeper's save from take-off until he is up again. SetArahGerakanBasedOnTrigger arms it
 * with a side and a height; KiperAction_Animator, meant to be called frame by frame, turns these
 * into a state and a clip and passes them to KiperActionAfter_Animator. There kiperOnActionStep
 * leads from the start through the catch window and the landing to getting up, though some saves
 * skip the last. A touch in the catch window makes him hold the ball or push it aside, on a way
 * tested against his own moving body.
 */
#include <algorithm>
#include <cmath>
#include <vector>

#include "app/AudioManager_Script.hpp"
#include "engine/animation/animator.hpp"
#include "match/ball/BallFlight.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "modes/InGameExtended.hpp"

namespace keeping {
namespace {
constexpr float kDiveReplayAfter_s = 2, kLongestWaitForBall_s = 2;
constexpr SquaredDistance kOutOfReach = 3_m;
constexpr int kMostWakeUpTries = 4;

struct Dive {
    GoalKeeper_State state;
    std::string_view clip, shown;   ///< in pictures; empty: the clip itself
};
/// By height (low, middle, upper) and side (his left, straight, his right).
constexpr Dive kDives[3][3] = {
    {{Keeper::JUMP_LEFT_DOWN, "3D_GK_sidecatch_down_kiri", "dive.low.left"},
     {Keeper::JUMP_INPLACE_LOW, "3D_GK_down_catch", ""},
     {Keeper::JUMP_RIGHT_DOWN, "3D_GK_sidecatch_down_kanan", "dive.low.right"}},
    {{Keeper::JUMP_LEFT, "3D_GK_sidecatch_mid_kiri", "dive.left"},
     {Keeper::JUMP_INPLACE_MIDDLE, "3D_GK_front_catch", ""},
     {Keeper::JUMP_RIGHT, "3D_GK_sidecatch_mid_kanan", "dive.right"}},
    {{Keeper::JUMP_LEFT_ATAS, "3D_GK_sidecatch_up_kiri", "dive.high.left"},
     {Keeper::JUMP_INPLACE_ATAS, "3D_GK_punch_up", ""},
     {Keeper::JUMP_RIGHT_ATAS, "3D_GK_sidecatch_up_kanan", "dive.high.right"}},
};

/// What he turns aside just over his head, pictures show him meet flat in the air, or standing: he leaps high for high
/// balls only. A ball that he holds goes by the hands of the clip that was asked for.
std::string_view ShownFor(const Keeper& keeper, std::string_view clip) {
    // When he turns a ball aside from an upper left dive, one arriving at 2.0 m is shown as
    // "dive.left", one at 2.2 m as "dive.high.left". Straight above him the border is 2.4 m: at
    // 2.3 m a standing parry is shown, at 2.5 m the clip itself.
    constexpr float kHighAside = 2.1f, kHighAbove = 2.4f;
    const Vec3 comes = keeper.sphere->ComesTo(keeper.position().z, 1);
    for (int height = kLow; height <= kUpper; ++height)
        for (int side = 0; side < 3; ++side) {
            if (kDives[height][side].clip != clip) continue;
            const bool straight = side == 1, high = comes.y > (straight ? kHighAbove : kHighAside);
            if (height != kUpper || high || !keeper.turnsShotAside) return kDives[height][side].shown;
            if (!straight) return kDives[kMiddle][side].shown;
            return comes.x * EndOf(keeper) < 0 ? "3D_GK_parry_kanan" : "3D_GK_parry_kiri";
        }
    return {};
}

void StartDiveClip(Keeper& keeper, std::string_view clip) {
    // Arming sets this to 0, so the first frame takes it below 0 and starts the clip at once.
    // After that he gets 2 s before the clip is started again.
    keeper.AnimRunTrialRetry -= Clock::delta;
    // On the first frame the clip may still be running from his last dive.
    if (keeper.AnimRunTrialRetry < 0) {
        keeper.sphere->Free();
        keeper.animator->showAs(clip, ShownFor(keeper, clip));
        keeper.PlayAnimator_Custom_DirectFast(clip);
        keeper.AnimRunTrialRetry = kDiveReplayAfter_s;
    }
    // Covers both a clip that isn't running (-1) and one still at 0; the catch window opens only
    // once it moves.
    if (keeper.GetNormalizedTime_Animator(clip) <= 0) return;
    // From here the clock measures how long he lies waiting for the ball, without the time lost in
    // starting the clip.
    keeper.kiperOnActionTimeElapsed = 0;
    keeper.SetKiperOnActionStep(kCatchWindow);
}

Vec3 PushOverBar(const Keeper& keeper) {
    constexpr float kClearOfBar = 3.5f, kQuickest_s = 0.25f, kFastest_mps = 9;
    const Sphere& ball = *keeper.sphere;
    const Vec3 here = ball.position();
    // The lower bounds keep some push outwards and upwards when the ball is already at the line or
    // near 3.5 m: from 2 m it has 1.5 m to rise, from 3.4 m it still gets 0.3 m.
    const float toBar_m = std::max(kGoalLine_z - std::abs(here.z), 0.4f), up_m = std::max(kClearOfBar - here.y, 0.3f);
    // 4.5 m to the bar take 0.5 s at 9 m/s; 0.9 m would take 0.1 s and are stretched to 0.25 s.
    const float rises_s = std::max(toBar_m / kFastest_mps, kQuickest_s);
    return VelocityFor({0, up_m, EndOf(keeper) * toBar_m}, rises_s, ball.rgBody->drag());
}

Vec3 PushRoundPost(const Keeper& keeper, float rises_mps) {
    constexpr float kBehindTheLine = 55.5f, kClearOfPost = 7, kPushes_mps = 9;
    const Vec3 here = keeper.sphere->position();
    const float toLine_m = std::max(kBehindTheLine - std::abs(here.z), 0.3f);
    // Aims 7 m from the middle, on the side where the ball already is. From x = 2 and 1 m short of
    // 55.5 the way is 5 m sideways and 1 m outwards, scaled to 9 m/s; the rise is set separately.
    const Vec3 way{std::copysign(kClearOfPost, here.x) - here.x, 0, EndOf(keeper) * toLine_m};
    return atHeight(normalised(way) * kPushes_mps, rises_mps);
}

/// The ball's middle passes his skin by so much, while his clip goes on. All that is clear of him is equally good.
float MissesHimBy_m(const Keeper& keeper, Vec3 push) {
    struct Part {
        bone::Number bone;
        float radius_m;
    };
    constexpr Part kBody[] = {
        {bone::Head, 0.12f},    {bone::Neck, 0.12f},     {bone::Spine1, 0.15f},   {bone::Hips, 0.15f},
        {bone::LeftLeg, 0.08f}, {bone::RightLeg, 0.08f}, {bone::LeftFoot, 0.08f}, {bone::RightFoot, 0.08f},
    };
    constexpr float kClear_m = 0.25f, kPastHim_s = 0.3f;
    const Animator& figure = *keeper.animator;
    const Clip* clip = Clips::find(figure.figure, figure.stateName());
    // Without a clip there is no body to test against, so the pushes rate equal and the first in
    // the caller's list wins.
    if (!clip) return kClear_m;
    const float time = figure.time(clip->name());
    BallFlight ball{keeper.sphere->position(), push, keeper.sphere->rgBody->drag()};
    float gap_m = kClear_m;
    for (float flown_s = 0; flown_s < kPastHim_s; flown_s += BallFlight::kStep_s) {
        // His pose moves on along with the ball: flown seconds are divided by the clip's length,
        // since its time runs as a fraction. A ball whose middle is 0.1 m from his hips gives 0.1
        // - 0.15 = -0.05, which is inside him.
        const Joints joints = jointsOf(clip->at(time + flown_s / clip->length_s()));
        for (const auto [bone, radius_m] : kBody)
            gap_m = std::min(gap_m, distance(ball.at, figure.toWorld(joints.at[bone])) - radius_m);
        ball.Step(Physics::kGravity);
    }
    return gap_m;
}

/// What came at his body he turns aside with both hands, to where the ball goes.
void Parry(Keeper& keeper) {
    constexpr float kHisWaist = 0.95f;
    const Vec3 ball = keeper.sphere->position();
    // The side is taken from the middle of the pitch, not from his body, which matches the post
    // that PushRoundPost aims at.
    const bool low = ball.y < kHisWaist, toHisRight = ball.x * EndOf(keeper) < 0;
    // While parryClip is set, KiperAction_Animator passes it on in place of the dive's clip, so
    // the steps that follow time the parry.
    keeper.parryClip = low ? (toHisRight ? "3D_GK_parry_down_kanan" : "3D_GK_parry_down_kiri")
                           : (toHisRight ? "3D_GK_parry_kanan" : "3D_GK_parry_kiri");
    keeper.PlayAnimator_Custom_DirectFast(keeper.parryClip);
}

/// Round the post or over the bar, but not through himself: where he is in the way, it goes over him, or under him
/// while he flies.
void TurnAside(Keeper& keeper) {
    constexpr float kPastHim_mps = 2, kOverHim_mps = 6.5f, kUnderHim_mps = -3;
    const int height = keeper.kiperOnActionBolaBawah;
    const bool dives = keeper.kiperOnActionArah != 0;
    if (height != kUpper && !dives) Parry(keeper);
    // The order is the preference, because gaps stop at 0.25 m and clear ways tie. An upper ball
    // tries the bar first, then the post at 2 and at 6.5 m/s; a dive at middle height tries the
    // post at 2, 6.5 and -3 m/s, then the bar.
    std::vector pushes{PushRoundPost(keeper, kPastHim_mps), PushRoundPost(keeper, kOverHim_mps)};
    // On the grass before his goal a low ball's spin could take it in, and over the bar it would go up like a rocket.
    if (height == kMiddle && dives) pushes.push_back(PushRoundPost(keeper, kUnderHim_mps));
    if (height != kLow) pushes.insert(height == kUpper ? pushes.begin() : pushes.end(), PushOverBar(keeper));
    const auto missesHimBy_m = [&](Vec3 push) { return MissesHimBy_m(keeper, push); };
    keeper.sphere->rgBody->velocity(std::ranges::max(pushes, {}, missesHimBy_m));   // the first of the best
}

/// That bounces off him.
bool MetOnlyHisLegs(const Keeper& keeper) {
    constexpr float kArm_m = 1.2f;
    return IsInOpenPlay(keeper) && !keeper.turnsShotAside && !keeper.isCatchBallSuccessCollided &&
           keeper.touchedFromHands_m > kArm_m;
}

void Catch(Keeper& keeper, bool holdsOn) {
    // One collision is handled once. A touch by the legs returns before the save is marked as
    // touched, so his hands can still make the first touch later.
    keeper.isOnCollisionNow = false;
    if (MetOnlyHisLegs(keeper)) return keeper.SetTimeScale(1);   // isOnSlowMotion stays: once a save is enough
    // The old value tells the first touch apart: the ball is pushed aside once, and later touches
    // in the same save don't push it again.
    const bool firstTouch = !std::exchange(keeper.isCatchBallSuccessCollided, true);
    keeper.ResetSlowMotionKiper();
    if (keeper.turnsShotAside) return firstTouch ? TurnAside(keeper) : void();
    // Once he has the ball this returns early, so the crowd is heard once. With holdsOn false he
    // never takes it here.
    if (!holdsOn || std::exchange(keeper.isCatchBallSuccessTaken, true)) return;
    if (InGameExtended::instance->isOnChallenge()) return;
    if (EndOf(keeper) < 0) AudioManager_Script::instance->PlayAudioApplause_Asynced();
    else AudioManager_Script::instance->PlayAudioGagalOwhPenonton();
}

bool IsShotSpent(const Keeper& keeper) {
    const Sphere& ball = *keeper.sphere;
    // At a speed of 0.5 the shot is over only when it is more than 3 m away; nearer, he may still
    // get hold of it.
    return ball.owner || ball.kecepatanBola <= 0.1f || (ball.kecepatanBola < 1 && keeper.distanceToBola > kOutOfReach);
}

bool IsInTheAirOf(const Keeper& keeper, std::string_view clip) {
    return keeper.IsPlaying_Animator(clip) && keeper.GetNormalizedTime_Animator(clip) < 0.99f;
}

void WatchForTouch(Keeper& keeper, std::string_view clip, bool holdsOn, bool waitsForBall) {
    if (IsShotSpent(keeper)) {
        keeper.ResetSlowMotionKiper();
        return keeper.SetKiperOnActionStep(kDiveEnds);
    }
    // Keeps the window open after the clip has ended, for a ball still on its way to him, up to 2
    // s from the clip's start. Upper dives don't wait: KiperAction_Animator passes false for them.
    const bool liesInWait =
        waitsForBall && !keeper.isCatchBallSuccessCollided && IsStillBefore(*keeper.sphere, keeper) &&
        keeper.kiperOnActionTimeElapsed <= kLongestWaitForBall_s;
    if (!IsInTheAirOf(keeper, clip) && !liesInWait) keeper.SetKiperOnActionStep(kDiveEnds);
    else if (keeper.isOnCollisionNow) Catch(keeper, holdsOn);
}

// "3D_GK_sidecatch_mid_kanan" leads to "3D_GK_wakeup_kanan" with the ball and
// "3D_GK_wakeup_noball_kanan" without. Both are direct chains, so he gets up without passing
// through the hub.
std::string_view WakeUpClipAfter(std::string_view dive, bool withBall) {
    if (Has(dive, "kanan")) return withBall ? "3D_GK_wakeup_kanan" : "3D_GK_wakeup_noball_kanan";
    if (Has(dive, "kiri")) return withBall ? "3D_GK_wakeup_kiri" : "3D_GK_wakeup_noball_kiri";
    return withBall ? "3D_GK_genggam_bola" : "iddle_guard_3d";
}

void Land(Keeper& keeper, std::string_view clip, bool waitsForBall) {
    if (IsInTheAirOf(keeper, clip)) return;
    // After these he is on his feet, so there is no getting up to play.
    if (clip == "3D_GK_punch_up" || clip == "3D_GK_front_catch" || !keeper.parryClip.empty())
        return keeper.SetKiperOnActionStep(kSaveOver);
    // After a goal he gets up without the ball, even if he had taken it.
    const bool beaten = waitsForBall && keeper.inGame->state == InGameState::GOAL;
    keeper.standupAnimasi = WakeUpClipAfter(clip, keeper.isCatchBallSuccessTaken && !beaten);
    // Where this is skipped, GetUp starts the clip itself when it finds that it isn't running.
    if (waitsForBall) keeper.PlayAnimator_Custom(keeper.standupAnimasi);
    keeper.trialAnim = 0;
    keeper.SetKiperOnActionStep(kGettingUp);
}

void GetUp(Keeper& keeper) {
    const Sphere& ball = *keeper.sphere;
    const float time = keeper.GetNormalizedTime_Animator(keeper.standupAnimasi);
    Trace(keeper, "Kiper Check Norm ", keeper.standupAnimasi, " -> ", time);
    if (time == -1) {
        keeper.PlayAnimator_Custom(keeper.standupAnimasi);
        // trialAnim starts at 0 in Land, so the fourth request without a running clip ends the
        // save instead of holding him on the ground.
        if (++keeper.trialAnim >= kMostWakeUpTries) keeper.SetKiperOnActionStep(kSaveOver);
        return;
    }
    // The product is positive when the ball lies nearer his goal line than he does, at either end.
    const bool passed = (ball.position().z - keeper.position().z) * EndOf(keeper) > 0;
    const bool nothingToWaitFor = (passed || ball.kecepatanBola < 3) && keeper.distanceToBola > kOutOfReach;
    // He leaves the clip early when the ball is out of reach and either past him or slower than 3;
    // otherwise he plays it nearly to its end.
    if (time >= 0.96f || nothingToWaitFor) keeper.SetKiperOnActionStep(kSaveOver);
}
}   // namespace
}   // namespace keeping

void GoalKeeper_Script::SetArahGerakanBasedOnTrigger(int arah, int bolaBawah) {
    // A save under way isn't restarted, or its step and timers would jump back to the beginning.
    if (kiperOnAction)
        return keeping::Trace(
            *this, "KIPER SetArahGerakanBasedOnTrigger BATALKAN krn sudah on action :: ", object().name());
    kiperOnAction = isAfterAction = true;
    kiperOnActionArah = arah;
    kiperOnActionBolaBawah = bolaBawah;
    kiperOnActionMinutes = ScorerTimeHUD::instance->minutes;
    kiperOnActionStep = keeping::kDiveStarts;
    kiperOnActionTimeElapsed = timeAfterAction = AnimRunTrialRetry = 0;
    // isCatchBallSuccessTaken is not among these: a ball already held stays marked as held.
    isOnPreCatchBall = isCatchBallSuccessCollided = isOnJumpInplaceAtas = turnsShotAside = false;
    parryClip = {};
    // The shot's mark is used up by this save, so a later save doesn't count as an answer to the
    // same shot.
    isSaveOfShot = std::exchange(afterShoot, false);
}

void GoalKeeper_Script::KiperAction_Animator(int bolaBawah, int arah) {
    using namespace keeping;
    arahCurrent = arah;
    // Anything but -1 and 1 means straight, and an unknown height means upper, so the table is
    // never read outside its bounds. Side 1 with kLow picks column 2 of the low row,
    // JUMP_RIGHT_DOWN.
    const int side = std::abs(arah) == 1 ? arah : 0;
    const int height = bolaBawah == kLow || bolaBawah == kMiddle ? bolaBawah : kUpper;
    // Only a low, straight save without the ball in hand turns him to the ball, and only while it
    // heads for him and hasn't passed. The condition also stores bolaKeArahKiper, but just in that
    // case.
    if (height != kLow || side != 0 || isCatchBallSuccessTaken) FaceUpThePitch(*this);
    else if ((bolaKeArahKiper = bolaMengarahKeKiper()) && IsStillBefore(*sphere, *this))
        Face(*this, sphere->position());
    StabilizePosisiPemain();
    const Dive& dive = kDives[height][side + 1];
    state = dive.state;
    KiperActionAfter_Animator(parryClip.empty() ? dive.clip : parryClip, true, height != kUpper);
}

void GoalKeeper_Script::KiperActionAfter_Animator(std::string_view anim, bool animToCatchTheBall,
                                                  bool waitForBolaLewatKiperOrElapsedTime) {
    using namespace keeping;
    kiperOnActionTimeElapsed += Clock::delta;
    switch (kiperOnActionStep) {
    case kDiveStarts:  StartDiveClip(*this, anim); break;
    case kCatchWindow: WatchForTouch(*this, anim, animToCatchTheBall, waitForBolaLewatKiperOrElapsedTime); break;
    case kDiveEnds:    Land(*this, anim, waitForBolaLewatKiperOrElapsedTime); break;
    case kGettingUp:   animToCatchTheBall ? GetUp(*this) : SetKiperOnActionStep(kSaveOver); break;
    }
    // Comes after the steps, so a ball taken in this frame is in his hands in the same frame.
    if (isCatchBallSuccessTaken) PutBallInHands(*this);
}

void GoalKeeper_Script::SetKiperOnActionStep(int step) {
    // kSaveOver has no case in KiperActionAfter_Animator, so from then on only the held ball is
    // still looked after.
    kiperOnActionStep = step;
    if (step == keeping::kSaveOver)
        keeping::Trace(*this, "KiperOnAction step ", step, " | distanceToBola ", distanceToBola.m2());
}

// The trigger is touched only when the value changes. triggerLong_Val must therefore match its
// real state; switch it elsewhere and the next call may do nothing.
void GoalKeeper_Script::EnableTriggerLong(bool val) {
    if (std::exchange(triggerLong_Val, val) != val) triggerLong->setActive(val);
}

void GoalKeeper_Script::EnableTriggerShort(bool val) {
    if (std::exchange(triggerShort_Val, val) != val) triggerShort->setActive(val);
}

bool GoalKeeper_Script::isOnJumpActions() const { return keeping::IsIn(*this, JUMP_LEFT, JUMP_RIGHT_ATAS); }

// Unlike SetTimeScale(1), this also clears isOnSlowMotion.
void GoalKeeper_Script::ResetSlowMotionKiper() {
    slowMotion.release();
    isOnSlowMotion = false;
}

void GoalKeeper_Script::SetTimeScale(float val) {
    // A scale of 1 gives up his own hold on the time instead of asking for normal speed.
    if (val == 1) slowMotion.release();
    else slowMotion = slowTo(val);
}
