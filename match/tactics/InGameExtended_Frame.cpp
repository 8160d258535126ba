#include "backend/client/FirebaseManagement.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "match/engine/MatchEvents.hpp"
#include "match/tactics/Tactics.hpp"
#include "modes/ChallengeModelManager.hpp"

using namespace tactics;

static auto shapeExposed =
    Exposed<InGameExtended>("InGameExtended").FIELD(inGame).FIELD(sphere).FIELD(initDone).FIELD(seranganState);

void InGameExtended::onStart() {
    initDone = false;
    isPlayAudioIntroOnceRuntime = false;
    start(StartAsync());
}

Routine InGameExtended::StartAsync() {
    co_await GameSeconds(3);
    co_await Until(FirebaseManagement::HasBeenOnLine);
    co_await Until([] { return InGameState_Script::initDone && InGameState_Script::instance; });
    inGame = InGameState_Script::instance.get();
    sphere = inGame->sphere;
    DoPopulateFormasi(0);
    if (modelManager) modelManager->SetInGameExtended(*this);
    ApplyBahasa();
    initDone = true;
}

// ---- what the challenges ask of each frame

static void StartVictoryChant(InGameExtended& self) {
    if (std::exchange(self.isPlayAudioKemenangan, false)) self.start(self.PlayAudioYel_Kemenangan());
}

/// Whatever the button was waiting for has not come: nobody is left without a way on.
static void OfferResultAfterLongWait(InGameExtended& self, float real_s) {
    constexpr float kLongestWait_s = 30;
    if (!self.isWaitingButtonNext) return;
    self.isWaitingButtonNextDuration += real_s;
    if (self.isWaitingButtonNextDuration <= kLongestWait_s) return;
    self.isWaitingButtonNext = false;
    self.isWaitingButtonNextDuration = 0;
    self.popupContinueToPopupResultBtn->setActive(true);
    self.popupContinueToPopupResultInfo->setActive(false);
    self.inGame->kerlapKerlipAtasKepala->setActive(false);
}

static void ServeChallengeRequests(InGameExtended& self) {
    if (std::exchange(self.isShowChallengeResultOpen, false))
        self.resultSequence.restart(self.Klik_Challenge_Result_Opened());
    if (self.challengeSelebrasiFired) self.UpdateEfekChallengeExecutor();
}

static void EndSlowMotionOfDecidedAttempt(const InGameExtended& self) {
    if (Clock::scale < 1 && self.isOnChallenge() && self.challengeGlobalStep == 1 && self.challengeResultDone != 0)
        Utiliti::SetTimeScale(1);
}

static void ApplyRequestedTimeScale(InGameExtended& self) {
    if (std::exchange(self.timeScaleChanged, false)) Utiliti::SetTimeScale(self.timeScaleLocal);
}

// ---- the shape of both teams

static void FollowController(InGameExtended& self, float dt_s) {
    self.state = self.inGame->state;
    self.sphereState = self.inGame->sphereState;
    self.updateFormasiKitaLast -= dt_s;
    self.updateFormasiLawanLast -= dt_s;
}

/// Only a keeper carries the ball in play, and not out of his area.
static void FreeBallCarriedInMidfield(InGameExtended& self, float dt_s) {
    constexpr float kLongestCarry_s = 2;
    Sphere& ball = *self.sphere;
    if (self.state != InGameState::PLAYING || !ball.isKinematicState) {
        self.kinematicStateTime = 0;
        return;
    }
    // It was fixed to a team-mate's foot, who has won it in a slide.
    if (const Player_Script* carrier = ball.owner_script.get();
        carrier && (carrier->state == Player_State::CONTROLLING || carrier->state == Player_State::OPONENT_ATTACK))
        return ball.setKinematic(false);
    if (std::abs(ball.position().x) > 36 || std::abs(ball.position().z) > 35) return;
    self.kinematicStateTime += dt_s;
    if (self.kinematicStateTime <= kLongestCarry_s) return;
    ball.setKinematic(false);
    NoteMatchEvent(MatchEvent::GiveUp, ball.object(), "the ball was left carried in midfield");
}

/// A restart, a keeper's catch or a clearance ends an attack. Were its line kept, a team that wins the long ball in its
/// own half would stand offside to a man.
static void ReleaseLinesOfEndedAttack(InGameExtended& self) {
    if (self.state == InGameState::PAUSE || self.state == InGameState::MENU_GAME) return;
    const bool stopped = self.state != InGameState::PLAYING || self.sphere->IsHeldByKeeper();
    const Object* kicker = self.sphere->owner ? nullptr : self.inGame->lastTouched.get();
    const bool byUser = kicker && (kicker->tag == tags::kPlayerKita || kicker->tag == tags::kKeeperKita);
    if (stopped || (kicker && !byUser)) self.lastSeranganKitaDistance = ExtendedShape::kNoLineKita;
    if (stopped || byUser) self.lastSeranganLawanDistance = ExtendedShape::kNoLineLawan;
}

static void SpreadOutOncePerKeepersHold(InGameExtended& self) {
    const bool held = self.sphere->IsHeldByKeeper();
    if (held && !self.isResetFormasiKiperPegangBola) self.ResetFormasiOnPassHand();
    self.isResetFormasiKiperPegangBola = held;
}

static void ReloadFormationsOnce(InGameExtended& self) {
    if (!std::exchange(self.isRefreshFormasi, false)) return;
    self.PopulateFormasiKita();
    self.PopulateFormasiLawan();
}

static void AgeKickInFlight(InGameExtended& self, float dt_s) {
    self.isBolaOnProcessPassOrShootTime -= dt_s;
    if (self.isBolaOnProcessPassOrShootTime > 0) return;
    self.isBolaOnProcessPassOrShoot = false;
    self.isBolaOnProcessPassOrShootTime = 0;
}

static void JudgeLooseBall(InGameExtended& self) {
    const Sphere& ball = *self.sphere;
    const bool free = self.sphereState == kFree;
    self.freePrevKita = free && self.inGame->sphereStatePrev == kUserHasBall;
    self.freePrevLawan = free && self.inGame->sphereStatePrev == kComputerHasBall;
    self.kitaLebihDekatDariLawan = self.lawanLebihDekatDariKita = false;

    const bool lies = free && ball.kecepatanBola < 3 && ball.position().y < 0.5f;
    if (!lies || !ball.inputPlayerScript || !ball.inputPlayerOponentScript) return;
    const auto user = ball.inputPlayerScript->distanceToBola, computer = ball.inputPlayerOponentScript->distanceToBola;
    // One beside the ball and the other 10 m away, or one 5 m away and the other 11.2.
    if (std::abs(user.m2() - computer.m2()) < 100 || std::min(user, computer) >= 6_m) return;
    self.kitaLebihDekatDariLawan = user < computer;
    self.lawanLebihDekatDariKita = computer < user;
}

/// Number and z of the man whom an attack line follows.
static std::pair<int, float> LineReference(const Player_Script* carrier, const Player_Script* active) {
    const Player_Script* man = carrier ? carrier : active;
    return man ? std::pair{man->no, man->position().z} : std::pair{0, 0.0f};
}

static void ShapeForUserAttack(InGameExtended& self) {
    InGameState_Script& match = *self.inGame;
    const Sphere& ball = *self.sphere;
    const float ballZ = ball.position().z;
    self.lastSeranganLawanDistance = ExtendedShape::kNoLineLawan;
    self.seranganState = State_Serangan::KITA_MENYERANG;

    const auto [no, z] = LineReference(ball.owner_script.get(), ball.inputPlayerScript.get());
    self.UpdateFormasiKitaSerang(no, z + self.formasiDistanceMovementKita);
    if (ballZ < 0) {
        self.ResetFormasiSeranganLawan(ballZ < -40 ? -28 : ballZ < -20 ? -8 : 8);
        self.ChooseComputerBlock();   // or a team that has lost the ball up front would run for its own box
    } else {
        self.UpdateFormasiLawanBertahan();
        match.enablePenjagaanKita = -1;
        match.enablePenjagaanLawan = 1;
    }
    match.enableBlockerLawan = ballZ > 8 && ballZ < 50 ? 1 : -1;
}

static void ShapeForComputerAttack(InGameExtended& self) {
    InGameState_Script& match = *self.inGame;
    const Sphere& ball = *self.sphere;
    const float ballZ = ball.position().z;
    self.lastSeranganKitaDistance = ExtendedShape::kNoLineKita;
    self.seranganState = State_Serangan::KITA_BERTAHAN;

    const Player_Script* carrier = ball.owner_script.get();
    if (carrier && carrier->isPlayerKita) carrier = nullptr;
    const auto [no, z] = LineReference(carrier, ball.inputPlayerOponentScript.get());
    self.UpdateFormasiLawanSerang(no, z - self.formasiDistanceMovementKita);
    if (ballZ > 0) {
        self.ResetFormasiSeranganKita(ballZ > 40 ? 28 : ballZ > 20 ? 8 : -8);
        self.ChooseUserBlock();
    } else {
        self.UpdateFormasiKitaBertahan();
        match.enablePenjagaanKita = 1;
        match.enablePenjagaanLawan = -1;
    }
    match.enableBlockerKita = ballZ > -53 && ballZ < -8 ? 1 : -1;
}

static void ShapeBothTeams(InGameExtended& self) {
    if (self.sphereState == kUserHasBall || self.freePrevKita || self.kitaLebihDekatDariLawan) ShapeForUserAttack(self);
    else if (self.sphereState == kComputerHasBall || self.freePrevLawan || self.lawanLebihDekatDariKita)
        ShapeForComputerAttack(self);
}

static void ShowControlsForPossession(InGameExtended& self) {
    if (self.isOnChallengeMomentStartPreview) return self.ResetGameControl();   // its one button starts it
    const bool attacking = self.sphereState == kUserHasBall;
    self.EnableGameControlKita(attacking);
    self.EnableGameControlLawan(!attacking);
    self.EnableGameControlDirection(true);
}

static void RunShapeFrame(InGameExtended& self, float dt_s) {
    FollowController(self, dt_s);
    FreeBallCarriedInMidfield(self, dt_s);
    EndSlowMotionOfDecidedAttempt(self);
    ReleaseLinesOfEndedAttack(self);
    if (self.state != InGameState::PLAYING) return;
    SpreadOutOncePerKeepersHold(self);
    if (self.sphere->isKinematicState) return ShowControlsForPossession(self);
    ReloadFormationsOnce(self);
    AgeKickInFlight(self, dt_s);
    self.WatchBlockers();
    JudgeLooseBall(self);
    ShapeBothTeams(self);
    ShowControlsForPossession(self);
}

void InGameExtended::onUpdate() {
    StartVictoryChant(*this);
    OfferResultAfterLongWait(*this, Clock::realDelta);
    if (!InGameState_Script::initDone || !initDone) return;
    ServeChallengeRequests(*this);
    if (inGame->OnGameMode) RunShapeFrame(*this, Clock::delta);
    ApplyRequestedTimeScale(*this);
}
