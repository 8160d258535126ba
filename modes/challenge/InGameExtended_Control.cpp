// Each frame of a challenge: the countdown to a pass or to the computer's shot, and the user's aim at a ball at rest.
#include "app/AudioManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/Utiliti.hpp"
#include "engine/render/lens.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/challenge/ChallengeSteps.hpp"

using namespace attempts;

namespace {
// Carries one attempt of a challenge from frame to frame. UpdateExecute first closes a reaction
// whose ball is dead, then offers the way on, then leads up to the kick, and last runs the kick's
// own step. Still balls are led up to by aiming, the others by a countdown; both end by raising
// challengeOnExecution, which shuts the lead-up out and lets ExecuteAttempt in, in that same
// frame. The aim passes between these steps through challengeTargetKita, so it has to be set
// before the run-up begins.
bool AimsByStick(const Challenge& self) {
    return self.FREEKICK_BANANA_CONTROL_MODE != self.FREEKICK_BANANA_CONTROL_MODE_BIASA;
}

/// Not one that lies still, comes back from the goal, rolls past it or is too weak to get there.
bool MayStillGoIn(const Sphere& ball) {
    constexpr float kStillRolls_mps = 0.3f, kPostAndSome_m = 6, kInTheAir_m = 0.4f;
    const Vec3 at = ball.position(), way = ball.RollsOn();
    if (ball.kecepatanBola < kStillRolls_mps) return false;
    // The goal attacked lies at negative z. Behind its line the ball counts only between the posts
    // and under the bar; anywhere else it has gone past.
    if (at.z < -kGoalLine_z) return std::abs(at.x) < kPost_x && at.y < kBar_y;   // the net is about to count it
    // A ball in the air needs only the right direction, while one on the ground must have enough
    // roll left to cross the line. Both cases leave way.z below zero, so the division below never
    // meets a zero.
    const bool arrives = at.y > kInTheAir_m ? way.z < 0 : at.z + way.z < -kGoalLine_z;
    // Where it crosses the line, sideways. With 10 m to go and a way of 3 across and -20 along,
    // the factor is 0.5 and the ball crosses 1.5 m further over.
    return arrives && std::abs(at.x + way.x * (-kGoalLine_z - at.z) / way.z) < kPostAndSome_m;
}

/// By the player's time: near the keeper the game's runs slowly.
void EndAttemptOfDeadBall(Challenge& self, float real_s) {
    if (self.challengeGlobalStep != kReaction) return;
    self.challengeTimeToWaitResult += real_s;
    // The time keeps its value while the ball may still go in, so once the limit is passed the
    // ball is judged anew in each frame and the attempt ends in the first that finds it hopeless.
    if (self.challengeResultDone != 0 || self.challengeTimeToWaitResult <= self.challengeTimeToWaitResultMax) return;
    if (MayStillGoIn(*self.sphere)) {
        // It may trickle in, but not for a quarter of a minute.
        const bool parried = self.challengeGameId == kKeeping && self.inGame->lastTouched == self.inGame->keeper;
        if (parried) self.inGame->keeper_script->SetTimeScale(1);
        return;
    }
    // A result other than 0 also keeps this branch from being entered again for the same attempt.
    self.challengeResultDone = kNoGoal;
    self.challengeTimeToWaitResult = 0;
    self.inGame->keeper_script->ResetSlowMotionKiper();
    AudioManager_Script::instance->PlayAudioApplause_Asynced();
}

// ---- countdowns

void FreeBallFrom(Player_Script& man, Sphere& ball) {
    // The collider goes first, so that the ball does not bump into the man it lies next to once
    // physics moves it again.
    man.EnableCollider(false);
    ball.Free();
    ball.setKinematic(false);
}

void BeginTrailAnew(Challenge& self) {
    self.challengeRendererPrev = {};
    self.challengeRendererIndex = 0;
    self.DisableRendererTrailBola(true);
}

/// One frame of it; true in the one in which it ends.
bool CountDown(Challenge& self, float dt_s) {
    // The text is rewritten only when the rounded-up second changes: from 2.01 to 1.99 turns 3
    // into 2. A count that starts at exactly 3 writes nothing in its first frame, so the first
    // number must already stand there.
    const int before = int(std::ceil(self.challengeCounterTime));
    // Held at zero, so that the comparison at the end can be exact.
    self.challengeCounterTime = std::max(self.challengeCounterTime - dt_s, 0.0f);
    // The number shrinks as it runs down: 2.5 times its size at 3 seconds, 1.5 times at 1 second,
    // its own size at the end.
    const float size = 1 + 0.5f * self.challengeCounterTime;
    self.popupCounterTimer->localScale({size, size, size});
    if (const int now = int(std::ceil(self.challengeCounterTime)); now != before)
        self.popupCounterTimerText->text(text(now));
    self.popupCounterTimer->setActive(self.challengeCounterTime > 0);
    self.challenge_camera_state = kShotBeforeKick;
    return self.challengeCounterTime == 0;
}

void BeginInSlowMotion(Challenge& self, const std::vector<Ref<Object>>& aims) {
    constexpr float kPaceOfLaterLevels = 0.95f;
    const size_t level = size_t(ClassRuntime::instance->level);
    // Levels beyond the table run at the fixed pace and without the indicator.
    Utiliti::SetTimeScale(level < self.arrSlowMo.size() ? self.arrSlowMo[level] : kPaceOfLaterLevels);
    if (level < self.arrSlowMo.size()) self.Klik_SlowMo_Indikator_Show();
    else self.Klik_SlowMo_Indikator_Hide();
    // Both collider flags are made ready for the next attempt, whose first countdown frame frees
    // the ball again.
    self.challengePengumpanDisableCollider = self.challengeExecutorDisableCollider = self.challengeStarted = false;
    // From here LeadUpToKick is no longer called. Without this the countdown would stay at zero
    // and end anew in every frame.
    self.challengeOnExecution = true;
    // There must be at least one aim. With five the bounds are 0 and 3, so the last is not drawn;
    // with one they are both 0.
    self.challengeTargetKita = aims[size_t(chance.whole(0, std::max(int(aims.size()) - 2, 0)))]->position();
}

void CountDownToPass(Challenge& self, float dt_s) {
    Player_Script& passer = *self.challengePengumpan;
    // The exchange lets this happen in the first frame of the countdown only.
    if (!std::exchange(self.challengePengumpanDisableCollider, true)) FreeBallFrom(passer, *self.sphere);
    if (!CountDown(self, dt_s)) return;
    BeginInSlowMotion(self, self.sasaranKickGawangKita);
    Hide({self.bgChallengeWait});
    Show({self.popupControl});
    self.timeToRetry = 0;
    passer.isPlayerTotalOff = true;
    passer.PlayAnimator_Custom(kPassersClip);
}

void CountDownToComputersShot(Challenge& self, float dt_s) {
    // Like the passer's first frame, but here the man with the ball is the shooter himself, so his
    // assistance stops and the trail starts afresh.
    if (!std::exchange(self.challengeExecutorDisableCollider, true)) {
        self.challengeExecutor->StopAssistPenerima();
        self.challengeExecutor->isOnKickOffPosition = false;
        FreeBallFrom(*self.challengeExecutor, *self.sphere);
        BeginTrailAnew(self);
    }
    if (!CountDown(self, dt_s)) return;
    BeginInSlowMotion(self, self.sasaranKickGawangKitaAkurat);
    Show({self.popupChallengeKiperControlAtas});
    self.isOnChallengeKiperShoot = false;
}

// ---- aiming

void BeginRunUp(Challenge& self) {
    self.EnableChallengeSpherePosition(false);
    self.challengeHelpRun.end();
    Hide({self.challengeSomeHelp});
    // The curve is worked out from the target, which both ways of aiming have set by now.
    if (self.challengeGameId == kCurled)
        self.PredictArahBolaLingkar(self.sphere->position(), self.challengeTargetKita, true);
    // Forgotten here, or AimByDragging would take the old point for a new release at the next
    // attempt.
    self.challengeFreeKickHitPositionTemp = {};
    self.challenge_camera_state = kShotAtTheBall;
    self.challengeOnExecution = true;
    BeginTrailAnew(self);
    self.challengeExecutor->EnableCollider(false);
    if (AimsByStick(self) || self.challengeGameId == kCurled) self.DisableRendererArah();
    // Lowers the flag only; the controls are closed by whoever opened them.
    self.setChallengeReady(false);
    self.EnablePlayerNameParent(true);
}

/// A finger points the way. The arrow keys know only eight ways, so they swing him round slowly.
void TurnByStick(Challenge& self, Object& taker, float dt_s) {
    constexpr float kSwing_degps = 14;
    const Joystick& stick = *self.gameControlFreekickBananaDirectionChild->get<Joystick>();
    const Vec2 push = stick.axes();
    if (push == Vec2{}) return;
    // Under any camera setting but 1 the push is turned by half a circle.
    const Vec3 wanted = Vec3{push.x, 0, push.y} * (Camera_Script::instance->settingKamera == 1 ? 1 : -1);
    // The remainder picks the shorter way round: from 170 to -170 degrees the plain difference is
    // -340, and he turns by 20.
    float turn_deg = std::remainder(yawOf(wanted) - yawOf(taker.forward()), 360.0f);
    // In a frame of 0.02 s the keys turn him by at most 0.28 degrees.
    if (!stick.pressed()) turn_deg = std::clamp(turn_deg, -kSwing_degps * dt_s, kSwing_degps * dt_s);
    taker.turn(fromAngles({0, yawOf(taker.forward()) + turn_deg, 0}));
}

void AimByStick(Challenge& self, float dt_s) {
    constexpr float kBehindBall_m = 0.6f, kArrowEndsAt_m = 9.5f;
    Object& taker = *self.challengeExecutorObject;
    const Vec3 spot = self.challengePosisiBolaFreeKick;
    TurnByStick(self, taker, dt_s);
    // Read after the turn, so that the man, the arrow and the target agree within one frame.
    const Vec3 ahead = taker.forward(), stand = spot - ahead * kBehindBall_m;
    taker.position(stand);
    // Measured from the man, not the ball: 17.5 m from him is 16.9 m beyond the ball. The charge
    // replaces this distance when the kick is released.
    self.challengeArahKitaLari = self.challengeTargetKita =
        stand + ahead * (self.challengeGameId == kCurled ? 14.5f : 17.5f);
    self.sphere->SetPosition(spot);
    Face(*self.inGame->keeper, spot);
    self.RenderShootPlanDirection(spot, stand + ahead * kArrowEndsAt_m);
    self.AnimateMatArrowStart();
}

void StandForDrag(Challenge& self) {
    const InGameState_Script& match = *self.inGame;
    match.keeper->position(match.keeper_script->initial_Position);
    self.challengeExecutorObject->position(self.challengeTitikPemainFreekick->position());
    Face(*self.challengeExecutorObject, self.challengeArahKitaLari);
    self.sphere->SetPosition(self.challengePosisiBolaFreeKick);
    Face(*match.keeper, self.sphere->position());
}

void AimByDragging(Challenge& self) {
    const InGameState_Script& match = *self.inGame;
    // A zero vector stands for no point at all, here and in the check for a release.
    if (match.isOnDragging && match.isOnDraggingPosition != Vec3{}) {
        self.sphere->SetPosition(self.challengePosisiBolaFreeKick);
        self.challengeFreeKickHitPositionTemp = self.challengeTargetKita = match.isOnDraggingPosition;
        self.RenderShootPlanDirection(self.sphere->position(), self.challengeTargetKita);
        self.AnimateMatArrowStart();
    } else if (self.challengeFreeKickHitPositionTemp != Vec3{} && match.listDragging.size() > 1) {
        // The finger has let go after at least two points, and the last of them gives the
        // distance. A mere tap does not shoot; it falls through to the branch below.
        self.challengeYDist = distance(self.sphere->position(), match.listDragging.back());
        BeginRunUp(self);
    } else if (self.challenge_camera_state == kShotBeforeKick) {
        StandForDrag(self);
    }
}

void AimStillBall(Challenge& self, float dt_s) {
    if (!self.challengeExecutor) return;
    self.challengeSpherePosition->position(self.sphere->position());
    self.EnableChallengeSpherePosition(true);
    self.EnablePlayerNameParent(false);
    if (AimsByStick(self)) AimByStick(self, dt_s);
    else AimByDragging(self);
}

void LeadUpToKick(Challenge& self, float dt_s) {
    const int game = self.challengeGameId;
    // A still ball can be aimed at without challengeStarted; the countdowns wait for it.
    if (IsStillBall(game)) AimStillBall(self, dt_s);
    else if (self.challengeStarted && IsPassedBall(game)) CountDownToPass(self, dt_s);
    else if (self.challengeStarted && game == kKeeping) CountDownToComputersShot(self, dt_s);
}

void ExecuteAttempt(Challenge& self) {
    // Only the three kicks from a pass break out of the switch and reach the passer's rest below;
    // the others return at once.
    switch (self.challengeGameId) {
    case kVolley:   self.Klik_Challenge_Execute_Volley(); break;
    case kBicycle:  self.Klik_Challenge_Execute_Barvek(); break;
    case kHeader:   self.Klik_Challenge_Execute_Heading(); break;
    case kFreeKick: return self.Klik_Challenge_Execute_FreeKick();
    case kCurled:   return self.Klik_Challenge_Execute_BananaKick();
    case kKeeping:  return self.Klik_Challenge_Execute_FreeKick_Kiper();
    default:        return;
    }
    self.PengumpanAfterKick_Rest();
}
}   // namespace

void InGameExtended::UpdateExecute() {
    if (!challengeReadyToStart || isOnPause || challengePause) return;
    if (!isOnChallengeMoment()) GrowAndShrinkScoreBarvekExec();
    // This and the offer take real time, since slow motion would stretch their waits.
    EndAttemptOfDeadBall(*this, Clock::realDelta);
    OfferToGoOn(*this, Clock::realDelta);
    // Comes before the execution, so that a lead-up which ends now is carried on without an idle
    // frame.
    if (challengeReady && !challengeOnExecution) LeadUpToKick(*this, Clock::delta);
    if (challengeOnExecution) ExecuteAttempt(*this);
    else if (challengeResultDone != 0 && challengeExecutor) challengeExecutor->StabilizePosisiPemain();
}

void InGameExtended::setChallengeReady(bool val) {
    challengeReady = val;
    LogWrite(text("SetChallengeReady ", val));
    if (!val) return;
    Hide({bgChallengeWait});
    if (!IsStillBall(challengeGameId)) return;
    Klik_Challenge_Control_Open(true);
    MainLens().view = float(arrKameraFieldOfView[size_t(kameraFieldOfView)]);
}

void InGameExtended::Klik_Challenge_Control_Open(bool val) {
    if (!AimsByStick(*this)) return;
    // Closing leaves the flag alone, because the release sets it and then closes the controls.
    if (val) challengeControlExecuted = false;
    Show({gameControlFreekickBananaChallenge, gameControlFreekickBananaDirection,
          gameControlFreekickBananaDirectionChild},
         val);
    Show({gameControlFreekickTipe}, val && challengeGameId == kFreeKick);
    Show({gameControlBananaTipe}, val && challengeGameId == kCurled);
}

void InGameExtended::Klik_Challenge_Control_Execute(float skala) {
    // A second release finds the attempt already in execution and changes nothing.
    if (!challengeReady || challengeOnExecution || !challengeExecutor) return;
    challengeControlExecuted = true;
    Klik_Challenge_Control_Open(false);
    if (!IsStillBall(challengeGameId)) return;
    const float atFullCharge = challengeGameId == kCurled ? skalaChallengeMax_v2 : skalaChallengeFreekickMax_v2;
    // Even the lightest touch gives a fifth of the full distance: 0.1 counts as 0.2, and 1.3 as 1.
    challengeYDist = std::clamp(skala, 0.2f, 1.0f) * atFullCharge;
    // Must precede BeginRunUp, which may predict the curve from this target.
    challengeArahKitaLari = challengeTargetKita =
        challengeExecutor->position() + challengeExecutor->forward() * challengeYDist;
    AnimateMatArrowStart();
    BeginRunUp(*this);
}
