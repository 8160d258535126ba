// Men, ball and keeper on the places of a level, anew for each attempt; and the start of that attempt.
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/SplashManager_Script.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/render/effect.hpp"
#include "engine/render/lens.hpp"
#include "match/control/PerformanceClass.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/ChallengeModelManager.hpp"
#include "modes/challenge/ChallengeSteps.hpp"
#include "monetisation/AdsManager_Script.hpp"
#include "scenery/figures/figure.hpp"

using namespace attempts;

// The ball must have its place before this runs, since the men are turned towards it. A man's
// number is his index into the list of his team, so both lists need an entry for each number in
// use.
void attempts::SendAllToTheirWaitingPlaces(Challenge& self) {
    self.inGame->ForEachMan([&](Player_Script& man) {
        const auto& places = man.isPlayerKita ? self.challengePosisiInitialKita : self.challengePosisiInitialLawan;
        man.object().setActive(true);
        man.initialPosition = places[size_t(man.no)]->position();
        man.object().place(man.initialPosition);
        Face(man.object(), self.sphere->position());
        man.PlayAnimator_Rest();
    });
}

// The two triggers exclude each other: a golden moment gets the long one, the other kinds the
// short one. Switching both here leaves nothing over from the kind played before.
void attempts::ChooseDiveZones(const Challenge& self) {
    self.inGame->keeper_script->EnableTriggerLong(self.challengeGameId == kMoment);
    self.inGame->keeper_script->EnableTriggerShort(self.challengeGameId != kMoment);
}

// Mirrors the penalty spot over the line z = 0 and moves it one along x: (0, 0.1, 40) becomes (1,
// 0.1, -40).
Vec3 attempts::SpotOfTheFarEnd(const Challenge& self) {
    const Vec3 spot = self.challengeTitikPutih->position();
    return {spot.x + 1, spot.y, -spot.z};
}

// The flag has to fall before the routine starts. Whoever waits for challengeInitDone would
// otherwise go on at once, on the strength of the last loading.
void attempts::BeginLoading(Challenge& self) {
    self.challengeInitDone = false;
    self.challengeLoader.restart(self.Klik_Challenge_Init());
}

namespace {
constexpr float kKeepersView_deg = 56;

// Puts back whatever an attempt may have changed. It has to run before LayOutLevel, which sets
// some of the same things for its kind of challenge: the ball's place, playerLogicOff and the time
// to wait for a result.
void ForgetLastAttempt(Challenge& self) {
    InGameState_Script& match = *self.inGame;
    self.ValidateMoreCoinsOnChallenge_Frekuensi();
    self.EnableChallengeSpherePosition(false);
    self.DisableRendererTrailBola(true);
    self.EnableEfekKakiKanan(false);
    ClassRuntime::instance->SetLevel(self.challengeLevelCurrent);
    Hide({self.popupContinueToPopupResult, self.popupContinueToPopupResultBg, self.chmTimerWindow, match.waterGuyuran,
          self.popupSlowMoIndikator});   // where the countdown appears
    self.populateKameraOptionsDone = Camera_Script::instance->isPaksaShootGoaler = false;
    // A countdown that was broken off has left them set.
    self.challengeExecutorDisableCollider = self.challengePengumpanDisableCollider = false;

    match.ForgetPlay();
    if (match.particle) match.particle->object().setActive(false);   // its "OHNO"
    match.StandKeepers();
    ChooseDiveZones(self);
    self.sphere->setKinematic(false);
    // A place for the meantime, so that the men have something to face in the next line. The
    // layouts for passed, still and kept balls move it to its spot in the level.
    self.sphere->SetPosition({1, 1, 1});
    SendAllToTheirWaitingPlaces(self);
    // Undoes StandByWithoutBody, which took the colliders from the kicker and the passer of the
    // last attempt.
    match.ForEachMan([](Player_Script& man) { man.EnableCollider(true); });
    StandGoalsUp(match);

    self.isChallengeMomentFailedOfTimeout = self.isOnMomenForceKameraShoot = match.playerLogicOff = false;
    // Back to undecided: the reactions to a shot wait until this is no longer 0.
    self.challengeResultDone = 0;
    self.sinceOutcome_s = 0;
    self.lostBecause = nullptr;
    self.challengeBarvekKickAttackPressed = false;
    Hide({self.goOnButton});
    self.Klik_Challenge_ResetProps();
    self.challenge_camera_state = kShotBeforeKick;
    // The usual wait; LayOutMoment replaces it with the time its level allows.
    self.challengeTimeToWaitResultMax = 2;
}

/// The user's man whose turn comes so many after the attempts made.
Player_Script& ManOfTurn(const Challenge& self, int later) {
    // BeginRunAnew fills this list with the indices of the user's men; it must not be empty, as
    // its size is the divisor. With 11 men, a counter of 10 and later = 2, 12 % 11 gives entry 1,
    // so the turns start over.
    const auto& turns = self.listExecutorChallenge;
    return *self.inGame->playersScript[size_t(turns[size_t(self.challengeExecutionCounter + later) % turns.size()])];
}

// Makes this man the one who shoots and puts him in place, facing the given point. With
// isOnChallengeAksi cleared he is passed over by the loop at the end of LayOutLevel, which would
// turn him to the ball.
void MakeExecutor(Challenge& self, Player_Script& man, Vec3 place, Vec3 faced) {
    self.challengeExecutor = man;
    self.challengeExecutorObject = man.object();
    man.object().place(place);
    Face(man.object(), faced);
    man.state = Player_State::CHALLENGE;
    man.isOnChallengeAksi = false;
    man.PlayAnimator_Rest();
}

// Stopping comes last, so that the ball brings no speed along from the attempt before.
void PutBall(Sphere& ball, Vec3 place) {
    ball.Free();
    ball.rgBody->place(place);
    ball.Stop();
}

// For the volley, the overhead kick and the header: one man passes, another shoots. The passer is
// one turn ahead and the shooter two, so when the counter goes up by one, the man who has just
// shot becomes the passer.
void LayOutPassedBall(Challenge& self, const ChallengeLevel_Script& level) {
    const Vec3 ball = level.sphere->position(), owner = level.owner->position();
    // Alternates between the two clips: a count of 0 becomes 1 and takes entry 1, the next becomes
    // 2 and takes entry 0. The count isn't reset between attempts.
    if (self.challengeGameId == kBicycle) self.challengeAnimasi = self.arrScissor[size_t(++self.scissorTypeInc % 2)];
    // Which side the ball is on depends on the end of the pitch. With the ball at x = 3 and its
    // owner at x = 2, z = 20 gives "3D_volley" and z = -20 gives "3D_volley_kiri".
    if (self.challengeGameId == kVolley)
        self.challengeAnimasi = (ball.x > owner.x) == (ball.z >= 0) ? "3D_volley" : "3D_volley_kiri";

    Player_Script& passer = ManOfTurn(self, 1);
    self.challengePengumpan = passer;
    self.challengePengumpanObject = passer.object();
    self.challengeTitikPengumpan->place(level.pengumpan->position());
    self.challengeTitikPemain->place(owner);
    passer.object().place(level.pengumpan->position());
    Face(passer.object(), owner);
    self.PlaceChallengePlayerKitaAndLawan();
    passer.state = Player_State::CHALLENGE;

    self.challengeTitikPassBola->place(ball);
    PutBall(*self.sphere, ball);
    MakeExecutor(self, ManOfTurn(self, 2), owner, ball);
    // Replaces the resting pose that MakeExecutor has just given him, so it has to follow that
    // call.
    self.challengeExecutor->PlayAnimator_RestGuard();
    self.challengeArahKitaLari = SpotOfTheFarEnd(self);
    Hide({self.popupControl});
    Show({self.popupChallengeKiperKita});
}

// Finds the ball's spot from where the taker stands. In the middle the run-up goes along z: a
// taker at x = 2, z = 20 gets a ball at x = 1, z = 16.6. Further out it goes along x towards the
// middle: x = 10, z = 20 gives x = 6.6, z = 19, and x = -10 gives x = -6.6. An x of exactly 7
// counts as further out; the taker's own height is ignored.
Vec3 SpotBefore(Vec3 taker) {
    constexpr float kCentral_m = 7, kRunUp_m = 3.4f;
    if (std::abs(taker.x) < kCentral_m) return {taker.x - 1, kStandingHeight, taker.z - kRunUp_m};
    return {taker.x - std::copysign(kRunUp_m, taker.x), kStandingHeight, taker.z - 1};
}

// For free kicks and curled kicks. The level says where the taker stands, and the ball's spot is
// worked out from that, unlike the other kinds, where the level places the ball itself.
void LayOutStillBall(Challenge& self, const ChallengeLevel_Script& level) {
    const Vec3 owner = level.owner->position(), spot = SpotBefore(owner), goal = self.inGame->gawangKitaPosisi;
    const bool byButton = self.FREEKICK_BANANA_CONTROL_MODE == self.FREEKICK_BANANA_CONTROL_MODE_BUTTON;
    // A curled kick without the button matches neither case and keeps the clip that
    // SetUpKindOfChallenge chose.
    if (byButton) self.challengeAnimasi = "pass";
    else if (self.challengeGameId == kFreeKick)
        self.challengeAnimasi = owner.x < -7 ? "mx_kick_pinalti_kiri" : "mx_kick_pinalti";

    self.PlaceChallengePlayerKitaAndLawan();
    self.challengeTitikPemainFreekick->place(owner);
    self.challengeArahKitaLari = self.challengePosisiBolaFreeKick = spot;
    self.challengeTargetKita = atHeight(goal, spot.y);   // until the user aims
    // The negative distance moves him away from the target, so he stands just behind the ball, in
    // line with the goal. Without the button he starts from the level's own place and faces the
    // ball.
    if (byButton) MakeExecutor(self, ManOfTurn(self, 1), towards(spot, self.challengeTargetKita, -0.6f), goal);
    else MakeExecutor(self, ManOfTurn(self, 1), owner, spot);
    PutBall(*self.sphere, spot);
    // Holds the ball on its spot until Klik_Challenge_Init_Next makes it movable again.
    self.sphere->setKinematic(true);
    self.challengeSpherePosition->place(spot);
    self.Challenge_FreeKick_Init();
    Hide({self.popupChallengeKiperKita, self.popupCounterTimer});
}

// Names no executor, which is why HandOutRoles stops early for a moment. playerLogicOff has just
// been cleared by ForgetLastAttempt and must be set again here.
void LayOutMoment(Challenge& self, ChallengeLevel_Script& level) {
    self.PlaceChallengePlayerKitaAndLawanMoment();
    if (self.isOnChallengeMoment_CornerKick()) self.inGame->InitChallenge_CornerKickEvent(level);
    Hide({self.popupCounterTimer});
    self.challengeTimeToWaitResultMax = float(OfLevel(self.chmMaxTimeArr, self.challengeLevelCurrent));
    self.inGame->playerLogicOff = true;
    ScorerTimeHUD::instance->SetMultiplierEffect_Challenge();
}

// The ball is placed first because the shooter is turned towards it. He is the last man in the
// other team's list, at each attempt the same one, so that list must not be empty.
void LayOutKeeping(Challenge& self, const ChallengeLevel_Script& level) {
    Sphere& ball = *self.sphere;
    ball.ResetSpecialEffects();
    self.challengeTitikPassBola->place(level.sphere->position());
    PutBall(ball, level.sphere->position());
    ball.object().turn({});
    ball.setKinematic(true);

    MakeExecutor(self, *self.inGame->oponentsScript.back(), level.owner->position(), ball.position());
    self.PlaceChallengePlayerKitaAndLawan();
    // Set a second time, since here the other men are placed after MakeExecutor and not before it
    // as in the other layouts.
    self.challengeExecutor->state = Player_State::CHALLENGE;
    self.challengeArahKitaLari = SpotOfTheFarEnd(self);
    Show({self.challengeKiperController, self.popupChallengeKiperControl, self.popupChallengeKiperKita});
    Hide({self.popupChallengeKiperControlAtas});
    // This view lasts through loading: PlaceCamera sets one for passed and still balls only.
    MainLens().view = kKeepersView_deg;
}

void LayOutLevel(Challenge& self) {
    const int game = self.challengeGameId;
    self.challengePosisiFormasi = OfLevel(self.listLevelChallenge, self.challengeLevelCurrent);
    ChallengeLevel_Script& level = *self.challengePosisiFormasi;
    // The user's kit is worn only where he keeps goal himself; in the other kinds this keeper
    // belongs to the opponents.
    self.challengeKiperSeragam->kit =
        game == kKeeping ? self.challengeKiperSeragamKita : self.challengeKiperSeragamLawan;
    self.challengeGiliranText->text(ClassRuntime::instance->teamLawan->getNamaTim());
    if (IsPassedBall(game)) LayOutPassedBall(self, level);
    else if (IsStillBall(game)) LayOutStillBall(self, level);
    else if (game == kMoment) LayOutMoment(self, level);
    else if (game == kKeeping) LayOutKeeping(self, level);
    // Has to wait until the layout has put the ball down. Golden moments are left out, so there
    // the men keep the direction they were given.
    self.inGame->ForEachMan([&](Player_Script& man) {
        if (man.isOnChallengeAksi && game != kMoment) Face(man.object(), self.sphere->position());
    });
}

// Comes before SetStage in the table of steps, because that one takes the clips for success and
// failure from the CelebrationManager loaded here.
void LoadChoicesOfPlayer(Challenge& self) {
    const int game = self.challengeGameId;
    CelebrationManager_Script::instance->Load(game);
    ExpressoManager::instance->Load(game);
    GoalEffectsManager_Script::instance->Load(game);
    DanceManager_Script::instance->Load(game);
    FireballEffectsManager_Script::instance->Load(game);
}

// Gives each man the role of his team first, then overwrites it for the shooter and the passer.
// The other way round, those two would lose their special roles.
void HandOutRoles(const Challenge& self) {
    self.inGame->ForEachMan([](Player_Script& man) {
        man.roleChallenge = man.isPlayerKita ? Role_Challenge::ROLE_KITA : Role_Challenge::ROLE_LAWAN;
    });
    if (self.isOnChallengeMoment()) return;
    self.challengeExecutor->roleChallenge = Role_Challenge::ROLE_EXECUTOR;
    if (self.challengePengumpan) self.challengePengumpan->roleChallenge = Role_Challenge::ROLE_PENGUMPAN;
}

void SetStage(Challenge& self) {
    StadiumManager_Script::instance->ApplyStadium();
    self.challengeAnimasiSukses = CelebrationManager_Script::instance->getAnimasiSukses();
    self.challengeAnimasiGagal = CelebrationManager_Script::instance->challengeAnimasiGagal;
    self.challengeFreeKickHitPositionTemp = {};
    // Levels count from 0 inside and from 1 on the screen: level 0 reads "LEVEL 1".
    self.namaLevel->text(text("LEVEL ", self.challengeLevelCurrent + 1));
    HandOutRoles(self);
    // The flag is set as it is read, so the chant plays at the first loading and not again at each
    // attempt.
    if (!std::exchange(self.isPlayAudioIntroOnceRuntime, true))
        AudioManager_Script::instance->PlayPenontonYel2_Asynced(ClassRuntime::instance->teamKitaId);
}

// The opponents' strength is drawn up from the level of the user's own team, not of theirs.
void DealPowerLevels() {
    const ClassRuntime& runtime = *ClassRuntime::instance;
    PerformanceClass::instance->PerformanceLawanGenerate(true, runtime.teamBundleKita->level);
    PerformanceClass::instance->PerformancePlayerInit(runtime.teamKitaId);
}

void StandByWithoutBody(Player_Script& man) {
    man.isOnChallengeAksi = false;
    man.EnableCollider(false);
    man.PlayAnimator_Rest();
}

// Show with a condition also hides, so controls left from another kind of challenge disappear. For
// the keeper, both sideways moves are ended too, in case a button was still held when the last
// attempt closed.
void ShowControlsOfAttempt(Challenge& self) {
    const int game = self.challengeGameId;
    Show({self.popupChallengeBtnKick}, IsPassedBall(game));
    self.Klik_Challenge_Control_Open(IsStillBall(game));
    if (IsStillBall(game)) self.challengeHelpRun.restart(self.chalengeDisplayHelp());
    if (!self.isOnChallengeKiper()) return;
    Show({self.popupChallengeKiperControl});
    Hide({self.popupChallengeKiperControlAtas});
    ChallengeModelManager::instance->DisableModelAll();
    self.inGame->Klik_Kiper_GeserKananDone();
    self.inGame->Klik_Kiper_GeserKiriDone();
}

// Old banners go in any case. A new one needs three things: the pattern chosen for this run, the
// setting, and a recent frame rate at or above the configured minimum.
void ShowBannerOfAttempt(const Challenge& self) {
    auto& adverts = *AdsManager_Script::instance;
    adverts.HideBannerAll();
    if (self.iklanDisplayPatternStateCurrent && Settingan::getEnableBanner_Challenge() == 1 &&
        self.inGame->GetFpsRecent() >= float(Settingan::getEnableBanner_Challenge_MinimumFps()))
        adverts.ShowBannerStandard(AdsManager_Script::TOP, ClassRuntime::instance->gameId);
}

void LayOutAttempt(Challenge& self) {
    ForgetLastAttempt(self);
    LayOutLevel(self);
}

float ChosenView_deg(const Challenge& self) { return float(self.arrKameraFieldOfView[size_t(self.kameraFieldOfView)]); }

void PlaceCamera(Challenge& self) {
    self.PopulateKameraOptions();
    if (IsPassedBall(self.challengeGameId) || IsStillBall(self.challengeGameId)) MainLens().view = ChosenView_deg(self);
    // Without a name of his own the shooter keeps the one he has.
    if (self.challengeExecutor && !self.challengeBarvekExecutorName.empty())
        self.challengeExecutor->SetPlayerName(self.challengeBarvekExecutorName);
    self.challengeAnimasiResult.clear();
}

void ShowMen(Challenge& self) {
    // Klik_Challenge_StartGame refuses while challengeReadyToStart is set, so clearing it here
    // lets the start button work after loading.
    self.challengeReadyToStart = self.challengeSelebrasiFired = false;
    Show({AppManager_Script::instance->pemain3D});
    frame::Guarded("the power levels of a challenge", DealPowerLevels);
}

struct LoadingStep {
    const char* caption;   // of the loading popup, before it
    int percent;
    void (*work)(Challenge&);
};
// Both ways of loading walk this table, so a step added here serves both. The order counts:
// SetStage needs the men from the first step and the clips from the third. The percentages fit
// between the 20 and the 95 that Klik_Challenge_Tips_Close_Async shows.
constexpr LoadingStep kLoadingSteps[] = {
    {"Loading Challenge Properties", 30, LayOutAttempt},
    {"Loading Challenge Camera", 40, PlaceCamera},
    {"Loading Challenge Element", 50, LoadChoicesOfPlayer},
    {"Loading Challenge Stadium", 80, SetStage},
    {"Loading Challenge Player", 90, ShowMen},
};
constexpr float kBetweenSteps_s = 0.1f;
}   // namespace

// Shows the caption and then waits before each piece of work, so the popup can be drawn before the
// frame is held up. The five waits add up to half a second of game time. The flag rises after the
// last step, since others take it as leave to go on.
Routine InGameExtended::Klik_Challenge_Init() {
    const Ref<MatchManager_Script> hub = MatchManager_Script::instance.get();
    for (const LoadingStep& step : kLoadingSteps) {
        hub->SetProgress(step.caption, step.percent);
        co_await GameSeconds(kBetweenSteps_s);
        step.work(*this);
    }
    challengeInitDone = true;
}

// The same steps in one go, without popup or waits. As no time passes in which poses, flames and
// camera could settle, they are brought to their new state by hand afterwards.
void attempts::LoadAtOnce(Challenge& self) {
    for (const LoadingStep& step : kLoadingSteps) step.work(self);
    self.challengeInitDone = true;
    self.sphere->enableFireballEffectsHigh(false);
    self.sphere->enableFireballEffects(false);   // until the ball's next frame: it would burn on its way here
    self.inGame->fireEffectChange = true;
    self.inGame->ForEachMan([](Player_Script& man) { man.animator->standAnew(); });
    for (const auto& keeper : {self.inGame->keeper_script, self.inGame->keeper_oponent_script})
        keeper->animator->standAnew();
    Camera_Script::instance->CutToNextShot();
}

// Starts an attempt that has been loaded. The ball is set free and movable before it is stopped,
// and both flags go up so that a second press on start is turned away.
void InGameExtended::Klik_Challenge_Init_Next() {
    animGagalTrial = animSuccessTrial = 0;
    animGagalTrial_Next = animSuccessTrial_Next = 0;
    challengeSelebrasiFired = false;
    inGame->Klik_Challenge_Video_Record_Start();

    sphere->Free();
    sphere->setKinematic(false);
    sphere->Stop();
    sphere->ResetSpecialEffects();
    inGame->MakeKeepersSolid();
    if (IsPassedBall(challengeGameId)) MainLens().view = ChosenView_deg(*this);
    Hide({inGame->kerlapKerlipAtasKepala});
    ResetMassalEkspresi();
    ShowControlsOfAttempt(*this);
    // The shooter and the passer lose their colliders for now. Klik_Challenge_StartGame gives the
    // passer's back; the shooter's returns with the next loading at the latest.
    if (IsPassedBall(challengeGameId) || IsStillBall(challengeGameId))
        for (const auto& man : {challengeExecutor, challengePengumpan})
            if (man) StandByWithoutBody(*man);

    challengeStarted = challengeReadyToStart = true;
    challenge_camera_state = kShotBeforeKick;
    Klik_Challenge_ResetProps();
    popupCounterTimerText->text(text(int(kCountdown_s)));
    inGame->fireEffectChange = true;
    ShowBannerOfAttempt(*this);
    // Reading pressedOn also clears it, so skipping the wait holds for one attempt and the next
    // has its countdown announced as usual.
    if (std::exchange(pressedOn, false)) setChallengeReady(true);
    else challengeReadyTimer.restart(ShowAndHideChallengeScoreAntisipasi());
}

void InGameExtended::Klik_Challenge_StartGame() {
    if (!challengeInitDone || challengeReadyToStart) return;   // not loaded yet, or pressed twice
    // pressedOn has to be copied here, because Klik_Challenge_Init_Next clears it further down and
    // the choice of score display still needs it.
    const bool moment = isOnChallengeMoment(), atOnce = pressedOn;
    SplashManager_Script::instance->Hide();
    AudioManager_Script::instance->PlayAudioKlik();
    popupStart->close();
    Hide({bodyKananChallenge, bodyKiriChallenge, bodyBottomChallenge});
    Show({popupMenuPojok}, !moment);
    Klik_Challenge_Init_Next();
    AdsManager_Script::instance->LoadInterstitial(challengeGameId);
    // A golden moment stops at a preview with a start button of its own;
    // Klik_Challenge_StartGame_OnMoment carries on from there.
    if (moment) {
        Show({popupChallengeStartMode_Moment});
        isOnChallengeMomentStartPreview = true;
        return inGame->Klik_ShowAll();
    }
    // Must follow Klik_Challenge_Init_Next, which has just set the view the user chose; still
    // balls open with the first view of the list instead.
    if (IsStillBall(challengeGameId)) MainLens().view = float(arrKameraFieldOfView.front());
    if (atOnce) Show({challengeBarvekScoreGUI});
    else challengeScorePop.restart(ShowAndHideChallengeScore());
    if (challengePengumpan) challengePengumpan->EnableCollider(true);
}

// The second half of starting a golden moment: ends the preview, starts its timer window and marks
// the attempt as ready.
void InGameExtended::Klik_Challenge_StartGame_OnMoment() {
    ResetGameControl();
    sphere->setKinematic(false);
    Hide({popupChallengeStartMode_Moment});
    isOnChallengeMomentStartPreview = false;
    chmMomentStep = CHM_STEP_STARTED;
    Show({chmTimerWindow});
    setChallengeReady(true);
    AudioManager_Script::instance->PlayAudioStadion_Asynced();
    inGame->Klik_CameraMode_Show();
    inGame->Klik_Legenda_Show();
    ScorerTimeHUD::instance->timeMatch = 25;
    ChallengeModelManager::instance->DisableModelAll();
    if (isOnChallengeMoment_CornerKick()) inGame->EnablepopupCornerHelp(true);
}
