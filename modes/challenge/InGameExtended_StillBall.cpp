// The free kick and the curled shot, from the shoot button to the ball's leaving.
#include "modes/challenge/ChallengeSteps.hpp"

using namespace attempts;

namespace {
// Takes a ball at rest from the shoot button to the strike. ExecuteStillBall starts the run-up
// clip and frees the ball, RunUpToStillBall waits until half of that clip has played, and
// StrikeStillBall shoots with a force taken from the distance to the target. A curled shot has its
// own factors, and its bend is set just before Strike.
void BendComingShot(Challenge& self) {
    Sphere& ball = *self.sphere;
    self.distanceBanana = squaredDistance(ball.position(), self.inGame->gawangKitaPosisi);
    ball.banana_arah_bawah = ball.isOnSimulasiBanana_bananaArahBawah_v2;
    ball.sudutBelok = self.inGame->banana_sudut_belok_challenge_v3;
}

void StrikeStillBall(Challenge& self) {
    constexpr float kStruckAtHeight_m = 0.5f;
    TellKeeperOfShot(self, atHeight(self.sphere->position(), kStruckAtHeight_m));
    // At 20 m this is 26, so a curled shot gets 4.3 * 26 = 111.8 and a free kick 97.5. From about
    // 34.6 m on the upper limit of 45 holds.
    const float force = std::clamp(1.3f * distance(self.sphere->position(), self.challengeTargetKita), 2.0f, 45.0f);
    if (self.challengeGameId == kCurled) {
        BendComingShot(self);
        Strike(self, 4.3f * force, std::clamp(0.5f * self.challengeYDist, 2.0f, 8.0f));
    } else {
        Strike(self, 3.75f * force, std::clamp(1.5f * self.challengeYDist, 2.0f, 20.0f));
    }
    self.blockerLompatDone = false;
}

void RunUpToStillBall(Challenge& self) {
    constexpr float kFootMeetsBall = 0.5f;   // of the clip
    Player_Script& man = *self.challengeExecutor;
    man.StabilizePosisiPemain();
    if (!man.IsPlaying_Animator(self.challengeAnimasi)) return;
    man.EnableCollider(false);
    Face(man.object(), self.challengeArahKitaLari);
    if (man.GetNormalizedTime_Animator(self.challengeAnimasi) >= kFootMeetsBall) StrikeStillBall(self);
}

void ExecuteStillBall(Challenge& self) {
    LayTrail(self);
    if (self.challengeGlobalStep != kKick) return ConcludeShot(self);
    if (self.challengePlayerStep == kFollowsThrough) return FollowThrough(self, self.inGame->keeper->position());
    self.sphere->setKinematic(false);
    // The exchange leaves kMeetsBall behind, so the clip, the freeing and the goals are seen to in
    // the first call alone.
    if (std::exchange(self.challengePlayerStep, kMeetsBall) == kBegins) {
        self.challengeExecutor->PlayAnimator_Custom(self.challengeAnimasi);
        self.sphere->Free();
        StandGoalsUp(*self.inGame);
    }
    RunUpToStillBall(self);
}
}   // namespace

void InGameExtended::Klik_Challenge_Execute_FreeKick() { ExecuteStillBall(*this); }
void InGameExtended::Klik_Challenge_Execute_BananaKick() { ExecuteStillBall(*this); }
