// Volley, bicycle kick and header: the pass, and the one button that must be pressed at the right moment.
#include "app/AudioManager_Script.hpp"
#include "config/Settingan.hpp"
#include "core/Utiliti.hpp"
#include "engine/animation/animator.hpp"
#include "modes/challenge/ChallengeSteps.hpp"

using namespace attempts;

namespace {
constexpr float kPassLeavesFoot = 0.4f, kTooLateToTouch = 0.38f;   // of their clips
constexpr float kPressAwaited_s = 1.8f;

struct TouchWindow {
    float from, until;   // of the clip
};

TouchWindow WindowOfTouch(const Challenge& self) {
    if (self.challengeGameId == kVolley) return {0.29f, 0.31f};
    if (self.challengeGameId == kHeader) return {0.25f, 0.38f};
    return self.scissorTypeInc % 2 == 1 ? TouchWindow{0.13f, 0.20f} : TouchWindow{0.26f, 0.37f};
}

/// Where he looks from the pass on.
Vec3 FacedDuringPass(const Challenge& self) {
    if (self.challengeGameId == kVolley) return self.challengePengumpan->position();
    return self.challengeGameId == kHeader ? self.inGame->gawangKitaPosisi : SpotOfTheFarEnd(self);
}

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
    self.sphere->SetPosition(self.challengeTitikPassBola->position());
    self.sphere->Free();
    self.challengeArahKitaLari = FacedDuringPass(self);
    Face(*self.challengeExecutorObject, self.challengeArahKitaLari);
    StandGoalsUp(match);
    self.startKickPass(*self.challengePengumpan, self.challengeExecutor->position() +
                                                     (self.challengeGameId == kHeader ? kBeforeTheHead : Vec3{}));
    self.challengePlayerStep = kMeetsBall;
    self.challengeBarvekKickAttackPressed = false;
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
    const float force = std::clamp(1.2f * distance(ball.position(), self.challengeTargetKita), 7.0f, 40.0f);
    Strike(self, force * power, chance.pick(kLifts_mps));
    Utiliti::SetTimeScale(1);
    self.scoreCoinSementara += Settingan::getBonusChallengeCoinPerTouch();
}

void MissPassedBall(Challenge& self) {
    if (self.challengeResultDone == 0) self.challengeResultDone = kNoGoal;
    self.challengePlayerStep = kFollowsThrough;
}

void ReachForBall(Challenge& self) {
    constexpr float kReach_m = 1.19f, kOverheadFrom_m = 1.5f;
    Player_Script& man = *self.challengeExecutor;
    const Vec3 ball = self.sphere->position(), apart = ball - man.position();
    const bool near = std::abs(apart.x) < 1.15f && std::abs(apart.z) < 1.5f;
    if (near || length(apart) < 2) self.challenge_camera_state = kShotAtTheBall;
    if (man.GetNormalizedTime_Animator(self.challengeAnimasi) >= kTooLateToTouch) return MissPassedBall(self);
    const TouchWindow window = WindowOfTouch(self);
    if (!man.animator->passed(self.challengeAnimasi, window.from, window.until)) return;
    if ((near || length(apart) <= kReach_m) && (self.challengeGameId != kBicycle || ball.y > kOverheadFrom_m))
        StrikePassedBall(self);
}

void AwaitTouch(Challenge& self) {
    Player_Script &man = *self.challengeExecutor, &passer = *self.challengePengumpan;
    const float passed = passer.GetNormalizedTime_Animator(kPassersClip);
    if (self.challengeGameId == kVolley && passed > 0.96f && passed < 1) passer.PlayAnimator_Rest();
    man.StabilizePosisiPemain();
    man.EnableCollider(false);
    if (std::exchange(self.challengeBarvekKickAttackPressed, false)) {
        self.challengeBarvekWaitForResponseTime = 0;
        man.PlayAnimator_Custom(self.challengeAnimasi);
    }
    if (man.IsPlaying_Animator(self.challengeAnimasi)) ReachForBall(self);
    else if ((self.challengeBarvekWaitForResponseTime += Clock::delta) > kPressAwaited_s) MissPassedBall(self);
}

void ExecutePassedBall(Challenge& self) {
    if (self.challengeGlobalStep != kKick) return ConcludeShot(self);
    if (self.challengePlayerStep == kFollowsThrough) {
        FollowThrough(
            self, self.challengeGameId == kVolley ? self.sphere->position() : self.challengeTitikPutih->position());
        if (self.challengeGlobalStep != kKick) Utiliti::SetTimeScale(1);
        return;
    }
    if (self.challengePlayerStep == kBegins) AwaitPass(self);
    if (self.challengePlayerStep == kMeetsBall) AwaitTouch(self);
}
}   // namespace

void InGameExtended::Klik_Challenge_Execute_Volley() { ExecutePassedBall(*this); }
void InGameExtended::Klik_Challenge_Execute_Barvek() { ExecutePassedBall(*this); }
void InGameExtended::Klik_Challenge_Execute_Heading() { ExecutePassedBall(*this); }
void InGameExtended::Klik_Challenge_Barvek_Kick() { challengeBarvekKickAttackPressed = true; }

void InGameExtended::startKickPass(Player_Script& kicker, Vec3 target) {
    const bool header = challengeGameId == kHeader, bicycle = challengeGameId == kBicycle;
    const Vec3 way = atHeight(target, header ? 6 : bicycle ? 5.5f : 4) - sphere->position();
    const float speed_mps = std::clamp(1.2f * length(way), 5.0f, 40.0f);
    const float lift_mps = header ? 8 : bicycle ? 7.5f : speed_mps <= 20 ? 6.1f : speed_mps <= 30 ? 6.5f : 7.6f;
    sphere->rgBody->velocity(atHeight(normalised(way) * speed_mps, lift_mps));
    AudioManager_Script::instance->PlayAudioKick_Asynced(
        isOnChallengeKiper() ? AudioManager_Script::KICK_TIPE_SHOOT : AudioManager_Script::KICK_TIPE_PASS);
    sphere->KickBola_SoundEffectMetaActivate(kicker, !isOnChallengeKiper());
}

void InGameExtended::PengumpanAfterKick_Rest() {
    if (challengePlayerStep >= 1 && challengePengumpan->GetNormalizedTime_Animator(kPassersClip) >= 1)
        challengePengumpan->PlayAnimator_RestGuard();
}
