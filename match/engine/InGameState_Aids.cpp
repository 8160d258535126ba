// Small clocks, marks and counters that the controller keeps in step with the play.
#include <algorithm>

#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/render/effect.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "modes/InGameExtended.hpp"

namespace frame {
constexpr Vec3 kAboveTheGrass{0, 0.1f, 0};   // marks lie so much higher than what they mark

static bool UserHasBall(const MatchFlow& match) { return match.sphereState == Match::SPHERE_STATE_HOLD_KITA; }
static bool ComputerHasBall(const MatchFlow& match) { return match.sphereState == Match::SPHERE_STATE_HOLD_LAWAN; }

// ---- clocks

/// The mark of a released ball lasts until its time is up or the ball is 5 m away.
static void AgeReleaseMark(Match& match, float dt_s) {
    if (match.timeToMatikanSementara <= -1) return;
    match.timeToMatikanSementara -= dt_s;
    if (match.timeToMatikanSementara >= 0 &&
        squaredDistance(match.sphere->position(), match.matikanSementaraPosisi) <= 5_m)
        return;
    match.MatikanSementaraColliderOff();
    match.timeToMatikanSementara = -100;
}

void RunAidClocks(Match& match, float dt_s) {
    if (match.isOnEnableSwitchControl) match.switchControlLastTime -= dt_s;
    AgeReleaseMark(match, dt_s);
    if (match.zoomInfoToClose && (match.zoomInfoToCloseTime += dt_s) > 2) {
        match.DisableArr({match.zoomInfoWindow});
        match.zoomInfoToClose = false;
    }
}

void RunKickOffClock(MatchClocks& match, float dt_s) {
    if (match.isAfterGoalKickerStart && (match.isAfterGoalKickerDelay += dt_s) >= 3)
        match.isAfterGoalKickerStart = false, match.isAfterGoalKickerTriggered = true;
}

void RunTackleClocks(MatchTactics& match, float dt_s) {
    match.timeToAllowTackleKita += dt_s;
    match.timeToAllowTackleLawan += dt_s;
    if (match.timeToAllowTackleKita > Match::MAX) match.timeToAllowTackleKita = match.timeToAllowTackleLawan = 0;
}

void AgeLastShot(MatchClocks& match, Object& mark, float dt_s) {
    constexpr float kJustShot_s = 5, kLongestFlight_s = 20;
    if (match.afterShootingCheckCorner && (match.afterShootingCheckCornerTime += dt_s) > kJustShot_s)
        match.afterShootingCheckCorner = false;
    if (match.isShooting && (match.isShootingTime += dt_s) > kLongestFlight_s)
        match.isShooting = false, match.goalTarget = {};
    if (match.isShooting) mark.position(match.goalTarget + kAboveTheGrass);
    match.timeDelayAfterPassKita = std::max(match.timeDelayAfterPassKita - dt_s, -1.f);
}

// ---- roles

void ChooseSideRunners(Match& match) {
    const Ref<Player_Script> carrier = ComputerHasBall(match) ? match.sphere->getOwnerScript() : nullptr;
    const bool same = carrier == std::exchange(match.sphereOwnerLastChecked, carrier);
    if (!carrier || (same && match.tandemKiri && match.tandemKanan)) return;
    match.UpdateTandemLawan_KananKiri(same && (match.tandemKiri || match.tandemKanan));
}

void EndAssistedShot(MatchAssists& match, const Sphere& ball) {
    if (ball.getOwner() || ball.IsHeldByKeeper() || ball.kecepatanBola < 3.5f) match.isOnAssistShoot = false;
}

void EndAssistsOfOtherTeam(Match& match) {
    const auto lostBall = [&](const Ref<Player_Script>& man) {
        return man && (man->isPlayerKita ? ComputerHasBall(match) : UserHasBall(match));
    };
    if (lostBall(match.assistPenerima)) match.assistPenerima->StopAssistPenerima(), match.assistPenerima = nullptr;
    if (lostBall(match.assistPengumpan)) match.assistPengumpan->StopAssistPengumpan(), match.assistPengumpan = nullptr;
}

/// Every 15 s each man draws anew how long he runs with the ball before he may pass.
void DrawRunsBeforePassing(Match& match, float dt_s) {
    if ((match.timeToUpdateMaxRunBeforePassing += dt_s) <= 15) return;
    match.timeToUpdateMaxRunBeforePassing = 0;
    const bool duel = ClassRuntime::instance->tipe == GlobalClass::SOCCER_TIPE_CLASICO;
    const bool computerDawdles = !duel && match.bFirstHalf == 0 && match.currentLevel < 3;
    for (const auto& man : match.playersScript) man->MAX_RUN_BEFORE_PASSING = chance.real(1, 2) / (duel ? 3 : 1);
    for (const auto& man : match.oponentsScript)
        man->MAX_RUN_BEFORE_PASSING = chance.real(1, 2) + (computerDawdles ? 1 : 0);
}

// ---- aiming

static void HoldBallForDrag(Match& match) {
    match.challengeFreeKickHitPositionTemp = match.challengeTargetKita = match.isOnDraggingPosition;
    match.inGameExtended->RenderShootPlanDirection(match.sphere->position(), match.challengeTargetKita);
    match.inGameExtended->AnimateMatArrowStart();
    match.EnableDragDistanceObject(true);
    match.isOnDraggingStateForHoldSeranganLawanTimer = 0;
    match.isOnDraggingStateForHoldSeranganLawanState = Match::kDragHolds;
    match.sphere->delayHold_OnOwned = 3;
}

static void ShootAlongDrag(Match& match) {
    InGameExtended& signs = *match.inGameExtended;
    signs.EnableChallengeSpherePosition(false);
    match.shootYDist = distance(match.sphere->position(), match.listDragging.back());
    match.challengeFreeKickHitPositionTemp = {};
    match.shootOnExecution = true;
    signs.EnablePlayerNameParent(true);
    signs.DisableRendererTrailBola(true);
    signs.DisableRendererArah();
}

void AimByDrag(Match& match, float dt_s) {
    int& hold = match.isOnDraggingStateForHoldSeranganLawanState;
    if (!match.isOnDragging && hold == Match::kDragHolds &&
        (match.isOnDraggingStateForHoldSeranganLawanTimer += dt_s) > 2.8f) {
        hold = Match::kDragIdle;
        match.sphere->delayHold_OnOwned = 0;
    }
    if (!UserHasBall(match)) match.EnableDragDistanceObject(false);
    else if (match.isOnDragging && match.isOnDraggingPosition != Vec3{}) HoldBallForDrag(match);
    else if (match.challengeFreeKickHitPositionTemp != Vec3{} && match.listDragging.size() > 1) ShootAlongDrag(match);
}

void AwaitCornerTarget(Match& match) {
    if (match.state == InGameState::CORNER_DONE) match.sasaranCornerTouchOn = false;
    if (match.state != InGameState::CORNER_WAITING || match.sphere->position().z <= 0 ||
        match.inGameExtended->isOnChallengeMoment())
        return;
    match.EnablepopupCornerHelp(!match.sasaranCornerTouchOn);
    if (!match.sasaranCornerTouchOn) return;
    match.state = InGameState::CORNER_CHASING;
    match.target_throw_in = match.sasaranCornerPlace->position();
    match.sasaranCornerPlaceTimer = 0;
}

void AgeCornerMark(Match& match, float dt_s) {
    if (match.sasaranCornerPlaceTimer >= 5 || (match.sasaranCornerPlaceTimer += dt_s) <= 4) return;
    match.EnableSasaranCornerPlace(false);
    match.sasaranCornerPlace->place(kNoPoint);
}

// ---- what is shown

static Player_Script* NextReceiver(const Match& match) {
    return UserHasBall(match) && match.prediksiPassingNo >= 0
               ? match.playersScript.at(match.prediksiPassingNo).get()
               : nullptr;
}

/// For a carrier's first moments a bar points to the man whom he would pass to, and that man waves.
void ShowPassPlan(Match& match, float dt_s) {
    constexpr float kShownFor_s = 1.2f, kBeginsAhead_m = 2;
    InGameExtended& signs = *match.inGameExtended;
    if (match.state != InGameState::PLAYING || signs.isOnChallenge()) return;
    if (!UserHasBall(match)) match.isBelumShowSasaranPassing = true, match.isBelumShowSasaranPassingDurasi = 0;

    const Player_Script* carrier = match.sphere->getOwnerScript().get();
    Player_Script* receiver = NextReceiver(match);
    if (!carrier || !receiver || carrier == receiver) return signs.EnableDisableRendererArah_Pass(false);
    if (!match.isBelumShowSasaranPassing) {
        receiver->SetWavingMotion_Off();
        return signs.EnableDisableRendererArah_Pass(false);
    }
    const Vec3 way = normalised(receiver->position() - carrier->position());
    signs.RenderPassPlanDirection(carrier->position() + way * kBeginsAhead_m, receiver->position());
    receiver->SetWavingMotion();
    match.isBelumShowSasaranPassing = (match.isBelumShowSasaranPassingDurasi += dt_s) <= kShownFor_s;
}

void MarkReceiver(Match& match) {
    const Player_Script* receiver = match.state == InGameState::PLAYING ? NextReceiver(match) : nullptr;
    if (!receiver) return;
    Object& mark = *match.shurikenTarget;
    const Vec3 place = receiver->position() + kAboveTheGrass;
    if (squaredDistance(mark.position(), place) > 1_m)
        mark.place(place);   // another man: it must not be seen to slide there
    else mark.position(place);
    mark.turn(turnAbout({0, -1, 0}, 0.033f) * mark.turn());
}

/// The word over the goal stays there: over the men it would hide them. Confetti falls where the scorer dances.
void FollowScorer(Match& match) {
    constexpr int kCameraIsWithHim = 2;
    if (match.state != InGameState::GOAL || !match.particle || match.goalStateCamera < kCameraIsWithHim) return;
    match.particle->object().position(
        match.sphere->goaler ? match.sphere->goaler->position() : match.sphere->position());
}

void ShowCarrierBanner(Match& match) {
    const bool playing = match.state == InGameState::PLAYING;
    if (playing && UserHasBall(match)) {
        match.ShowPopupPerformanceActivePlayer();
        // He claims it himself only once he has gathered the ball, and a lesson may stop the game before that.
        if (const auto carrier = match.sphere->getOwnerScript()) carrier->DrawPlayerName();
    } else {
        match.HidePopupPerformanceActivePlayer();
    }
    if (!playing) match.updatePerformancePlayerPrev = -1;
}

/// Celebrations, scoreboards and popups need its place.
void ShowMinimapInPlay(Object& minimap, InGameState state) {
    using enum InGameState;
    minimap.setActive(state == PLAYING || (state >= THROW_IN && state <= GOAL_KICK_KICKING));
}

void CountPossession(Match& match, float dt_s) {
    const Ref<Object> carrier = match.sphere->getOwner();
    // The man who waits for the kick-off also has the ball, for as long as the user likes.
    if (!carrier || match.sphere->isKinematicState || match.state == InGameState::PREPARE_TO_KICK_OFF) return;
    (carrier->tag == tags::kPlayerKita ? match.possKita : match.possLawan) += 10 * dt_s;
}

static void Write(const Ref<Text>& label, std::string_view words) {
    if (label && label->text() != words) label->text(words);
}

void WriteScoreboards(Match& match) {
    const std::string_view time = match.timeText.empty() ? std::string_view("00:00") : match.timeText;
    Write(match.scoreThin_Time, time);
    Write(match.scoreBig_Time, time);
    Write(match.scoreThin_ScoreKita, text(match.score_kita));
    Write(match.scoreThin_ScoreLawan, text(match.score_lawan));
    const ClassRuntime& runtime = *ClassRuntime::instance;
    if (runtime.teamKita) Write(match.scoreThin_AliasKita, runtime.teamKita->nickname);
    if (runtime.teamLawan) Write(match.scoreThin_AliasLawan, runtime.teamLawan->nickname);
    Write(match.scoreThin_Stadion, runtime.namaStadion);
}
}   // namespace frame
