// Volley, bicycle kick and header: the pass, and the one button that must be pressed at the right moment.
#include "app/AudioManager_Script.hpp"
#include "config/Settingan.hpp"
#include "core/Utiliti.hpp"
#include "engine/animation/animator.hpp"
#include "match/ball/BallFlight.hpp"
#include "modes/challenge/ChallengeSteps.hpp"

using namespace attempts;

namespace {
// Carries one attempt at a passed ball, a little further with each call, as challengePlayerStep
// goes from kBegins over kMeetsBall to kFollowsThrough. AwaitPass lets the ball go when the
// passer's clip is far enough, AwaitTouch starts the swing on a press, and ReachForBall weighs the
// swing's clip time against the ball's place to strike or to miss. The press comes in as a flag
// which these steps use up. The reason for a miss is kept in lostBecause, and while it is set a
// swing cannot touch the ball.
constexpr float kPassLeavesFoot = 0.4f, kTooLateToTouch = 0.38f;   // of their clips
// Both limits count from the pass or from the latest press, whichever came last. The count stands
// still while the swing plays.
constexpr float kPressAwaited_s = 1.8f;
constexpr float kPassGivenUp_s = 3;   // should it never reach him

struct TouchWindow {
    float from, until;   // of the clip
};

// No window may end after kTooLateToTouch, for ReachForBall tests that limit first. The bicycle
// kick goes by odd and even: scissorTypeInc 3 gives 0.13 to 0.20, and 4 gives 0.26 to 0.37.
TouchWindow WindowOfTouch(const Challenge& self) {
    if (self.challengeGameId == kVolley) return {0.29f, 0.31f};
    if (self.challengeGameId == kHeader) return {0.25f, 0.38f};
    return self.scissorTypeInc % 2 == 1 ? TouchWindow{0.13f, 0.20f} : TouchWindow{0.26f, 0.37f};
}

/// Where he looks from the pass on.
Vec3 FacedDuringPass(const Challenge& self) {
    // AwaitPass keeps the answer in challengeArahKitaLari, and StrikePassedBall turns him to that
    // same point again.
    if (self.challengeGameId == kVolley) return self.challengePengumpan->position();
    return self.challengeGameId == kHeader ? self.inGame->gawangKitaPosisi : SpotOfTheFarEnd(self);
}

// The time also grows while the clip plays, so a clip found missing after more than 2 s is asked
// for at once, and then again every 2 s or so.
void AskSlowPasserAgain(Challenge& self) {
    self.timeToRetry += Clock::delta;
    if (self.challengePengumpan->GetNormalizedTime_Animator(kPassersClip) >= 0 || self.timeToRetry <= 2) return;
    self.timeToRetry = 0;
    self.challengePengumpan->PlayAnimator_Custom(kPassersClip);
}

void AwaitPass(Challenge& self) {
    constexpr Vec3 kBeforeTheHead{0, 0, -1.25f};
    if (self.challengeGameId == kVolley) AskSlowPasserAgain(self);
    const float time = self.challengePengumpan->GetNormalizedTime_Animator(kPassersClip);
    if (time < kPassLeavesFoot || time >= 1) return;
    InGameState_Script& match = *self.inGame;
    match.keeper->position(match.keeper_script->initial_Position);
    // The ball has to lie on its mark before startKickPass, which reckons the flight from where
    // the ball is at that moment.
    self.sphere->SetPosition(self.challengeTitikPassBola->position());
    self.sphere->Free();
    self.challengeArahKitaLari = FacedDuringPass(self);
    Face(*self.challengeExecutorObject, self.challengeArahKitaLari);
    StandGoalsUp(match);
    self.startKickPass(*self.challengePengumpan, self.challengeExecutor->position() +
                                                     (self.challengeGameId == kHeader ? kBeforeTheHead : Vec3{}));
    self.challengePlayerStep = kMeetsBall;
    // Who pressed before the pass may press again. If he does not, he was early and not late.
    self.lostBecause = std::exchange(self.challengeBarvekKickAttackPressed, false) ? "UI_TOO_EARLY" : nullptr;
    self.challengeBarvekWaitForResponseTime = 0;
}

void StrikePassedBall(Challenge& self) {
    static const std::vector<float> kLifts_mps{1.0f, 1.5f, 2.5f, 2.2f};
    Player_Script& man = *self.challengeExecutor;
    Sphere& ball = *self.sphere;
    Face(man.object(), self.challengeArahKitaLari);
    ball.Stop();
    ball.object().turn({});
    TellKeeperOfShot(self, atHeight(man.foot_bone.position(), ball.position().y));

    self.arrPowerMultiplierDekat = {1.7f, 1.0f, 1.4f, 2.0f};
    const float power =
        chance.pick(self.arrPowerMultiplierDekat) + (self.challengeGameId == kVolley ? self.volleyPowerAdderNew : 0);
    // The limits hold before the multiplier: 20 m gives 24, and with a multiplier of 1.4 the
    // strike gets 33.6. At 5 m the 6 is raised to 7, and at 40 m the 48 is cut to 40.
    const float force = std::clamp(1.2f * distance(ball.position(), self.challengeTargetKita), 7.0f, 40.0f);
    Strike(self, force * power, chance.pick(kLifts_mps));
    Utiliti::SetTimeScale(1);
    self.scoreCoinSementara += Settingan::getBonusChallengeCoinPerTouch();
}

/// It has not reached him yet, seen from the passer.
bool IsStillComing(const Challenge& self) {
    // The sign tells the side. With the passer at z 0 and the man at z 10, a ball at z 8 gives -2
    // * 10 = -20 and is still coming, while one at z 11 gives 10 and is past. Level with him
    // counts as past.
    const Vec3 man = self.challengeExecutor->position();
    return dot(flat(self.sphere->position() - man), flat(man - self.challengePengumpan->position())) < 0;
}

void TellWhyHeMissed(Challenge& self) {
    if (!self.lostBecause) self.lostBecause = IsStillComing(self) ? "UI_TOO_EARLY" : "UI_TOO_LATE";
}

void MissPassedBall(Challenge& self) {
    // A result that is already there stands; only an open one becomes kNoGoal.
    if (self.challengeResultDone == 0) self.challengeResultDone = kNoGoal;
    self.challengePlayerStep = kFollowsThrough;
    TellWhyHeMissed(self);
}

/// He need not hurry before a lob: it has to be past him first.
bool HasWaitedInVain(const Challenge& self) {
    // After 2 s a lob still on its way is waited for, a ball behind him is not. kPassGivenUp_s
    // must stay above the slowest lob of TimeOfPass, 2.8 s, or he would give up before it arrives.
    const float waited_s = self.challengeBarvekWaitForResponseTime;
    return waited_s > kPassGivenUp_s || (waited_s > kPressAwaited_s && !IsStillComing(self));
}

/// He has swung so late that the ball will be past his foot: it meets his shin, and drops.
void BounceOffShin(Challenge& self, float untilTouch_s) {
    constexpr float kAtTheShin_m = 0.45f, kReachBehindHim_m = 1.15f, kShin_m = 0.5f;
    const Player_Script& man = *self.challengeExecutor;
    const Vec3 flight = self.sphere->rgBody->velocity();
    const float speed_mps = length(flat(flight));
    if (self.lostBecause || flatDistance(self.sphere->position(), man.position()) > kAtTheShin_m) return;
    // The way the ball will still go before the window opens: 0.1 s at 15 m/s is 1.5 m, too far
    // behind him, so it hits the shin; at 10 m/s it is 1 m and he may yet touch it. Once the
    // window is open the time is negative and nothing bounces.
    if (untilTouch_s * speed_mps < kReachBehindHim_m) return;
    self.lostBecause = "UI_TOO_LATE";
    self.sphere->SetPosition(atHeight(self.sphere->position(), kShin_m));
    self.sphere->rgBody->velocity(atHeight(flat(flight) * -0.2f, 1.5f));
}

void ReachForBall(Challenge& self) {
    constexpr float kReach_m = 1.19f, kOverheadFrom_m = 1.5f;
    Player_Script& man = *self.challengeExecutor;
    const Vec3 ball = self.sphere->position(), apart = ball - man.position();
    // Height is left out here, so a ball at x 1.0 and z 1.4 is near although it is 1.72 m off.
    // What kReach_m adds is a ball just beyond 1.15 m sideways.
    const bool near = std::abs(apart.x) < 1.15f && std::abs(apart.z) < 1.5f;
    if (near || length(apart) < 2) self.challenge_camera_state = kShotAtTheBall;
    const float time = man.GetNormalizedTime_Animator(self.challengeAnimasi);
    if (time >= kTooLateToTouch) return MissPassedBall(self);
    const TouchWindow window = WindowOfTouch(self);
    // Comes before the touch is tested, because a bounce sets lostBecause and so rules out a
    // strike in the same call.
    BounceOffShin(self, (window.from - time) * man.animator->length_s(self.challengeAnimasi));
    const bool touches = man.animator->passed(self.challengeAnimasi, window.from, window.until);
    // Now: before he has followed through, the ball of an early swing may have flown by.
    if (!touches && time > window.until) TellWhyHeMissed(self);
    if (self.lostBecause || !touches) return;
    if ((near || length(apart) <= kReach_m) && (self.challengeGameId != kBicycle || ball.y > kOverheadFrom_m))
        StrikePassedBall(self);
}

void AwaitTouch(Challenge& self) {
    Player_Script &man = *self.challengeExecutor, &passer = *self.challengePengumpan;
    const float passed = passer.GetNormalizedTime_Animator(kPassersClip);
    if (self.challengeGameId == kVolley && passed > 0.96f && passed < 1) passer.PlayAnimator_Rest();
    man.StabilizePosisiPemain();
    man.EnableCollider(false);
    // A press wipes the reason kept so far, such as that of a press before the pass, so that the
    // new swing is judged by itself.
    if (std::exchange(self.challengeBarvekKickAttackPressed, false)) {
        self.challengeBarvekWaitForResponseTime = 0;
        self.lostBecause = nullptr;
        man.PlayAnimator_Custom(self.challengeAnimasi);
    }
    if (man.IsPlaying_Animator(self.challengeAnimasi)) return ReachForBall(self);
    self.challengeBarvekWaitForResponseTime += Clock::delta;
    if (HasWaitedInVain(self)) {
        if (!self.lostBecause) self.lostBecause = "UI_TOO_LATE";   // he has not pressed at all
        MissPassedBall(self);
    }
}

void ExecutePassedBall(Challenge& self) {
    if (self.challengeGlobalStep != kKick) return ConcludeShot(self);
    if (self.challengePlayerStep == kFollowsThrough) {
        FollowThrough(
            self, self.challengeGameId == kVolley ? self.sphere->position() : self.challengeTitikPutih->position());
        // FollowThrough may have ended the kick. From the next call on ConcludeShot takes over,
        // and it should find time at its normal pace.
        if (self.challengeGlobalStep != kKick) Utiliti::SetTimeScale(1);
        return;
    }
    // The step is read afresh for the second test, so the call that sends the pass also goes on to
    // AwaitTouch.
    if (self.challengePlayerStep == kBegins) AwaitPass(self);
    if (self.challengePlayerStep == kMeetsBall) AwaitTouch(self);
}
}   // namespace

void InGameExtended::Klik_Challenge_Execute_Volley() { ExecutePassedBall(*this); }
void InGameExtended::Klik_Challenge_Execute_Barvek() { ExecutePassedBall(*this); }
void InGameExtended::Klik_Challenge_Execute_Heading() { ExecutePassedBall(*this); }
// Only leaves word; AwaitPass or AwaitTouch takes it up in its own turn. Several presses before
// that count as one.
void InGameExtended::Klik_Challenge_Barvek_Kick() { challengeBarvekKickAttackPressed = true; }

/// Now hard and flat, now a lob: who counts to a fixed number does not meet it. The first two levels teach the stroke.
static float TimeOfPass(int game, int level) {
    constexpr float kSteady_s = 1.05f, kFastest_s = 0.8f, kSlowest_s = 2.5f, kSlowestLob_s = 2.8f;
    constexpr int kSteadyLevels = 2, kWidestFromLevel = 7;
    const bool headed = game == kHeader;
    // Levels count from 0 here: 0 and 1 give no spread, 2 gives 0.2, and from 6 on it is 1. A
    // volley of level 2 thus takes between 1.0 and 1.34 s.
    const float spread =
        std::clamp(float(level + 1 - kSteadyLevels) / float(kWidestFromLevel - kSteadyLevels), 0.f, 1.f);
    const float least_s = mix(kSteady_s, kFastest_s, spread),
                most_s = mix(kSteady_s, game == kVolley ? kSlowest_s : kSlowestLob_s, spread);
    // Headers are drawn evenly. For the others the draw is an exponent: at the widest volley, 0.8
    // to 2.5 s, a draw of 0.5 gives the root of 1.8 * 3.5, less 1, which is 1.51 s and not the
    // middle, 1.65 s.
    if (headed) return chance.real(least_s, most_s);
    // A foot meets a slow ball for longer: so it is rarer.
    return (1 + least_s) * std::pow((1 + most_s) / (1 + least_s), chance.real(0, 1)) - 1;
}

void InGameExtended::startKickPass(Player_Script& kicker, Vec3 target) {
    const float height_m = challengeGameId == kHeader ? 2 : challengeGameId == kBicycle ? 2.1f : 1;
    // Of the target only the place on the ground counts; its height is replaced by that at which
    // the stroke meets the ball.
    const Vec3 way = atHeight(target, kStandingHeight + height_m) - sphere->position();
    const float time_s = TimeOfPass(challengeGameId, challengeLevelCurrent);
    sphere->rgBody->velocity(VelocityFor(way, time_s, sphere->rgBody->drag()));
    AudioManager_Script::instance->PlayAudioKick_Asynced(
        isOnChallengeKiper() ? AudioManager_Script::KICK_TIPE_SHOOT : AudioManager_Script::KICK_TIPE_PASS);
    sphere->KickBola_SoundEffectMetaActivate(kicker, !isOnChallengeKiper());
}

void InGameExtended::PengumpanAfterKick_Rest() {
    if (challengePlayerStep >= 1 && challengePengumpan->GetNormalizedTime_Animator(kPassersClip) >= 1)
        challengePengumpan->PlayAnimator_RestGuard();
}
