// A golden moment: a few seconds of a real match, in which the user must score first.
#include "app/AudioManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "config/Settingan.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "engine/render/lens.hpp"
#include "match/engine/Corner_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/BubbleExpreso.hpp"
#include "modes/challenge/ChallengeSteps.hpp"

// Plays one golden moment from its layout to its result. UpdateExecuteMoments drives it: it
// decides a due outcome, begins or resumes the attempt, and then hands over to
// Klik_Challenge_Execute_Moment, which acts on challengeGlobalStep. KickOff belongs to kKick,
// React to kReaction and Finish to kNoting, while challengeResultDone stays 0 until an outcome is
// known. PlaceChallengePlayerKitaAndLawanMoment lays out men and ball from the level, and
// InitChallenge_CornerKickEvent rearranges that layout when the moment is a corner. Both can run
// more than once for a moment, so they first clear what the last layout left on the men.
static auto momentTimerExposed = Exposed<InGameExtended>("InGameExtended").FIELD(chmTimerWindow).FIELD(chmTimerText);

namespace {
namespace golden {
using namespace attempts;
using Moment = InGameExtended;

// The limit holds at both ends, since the ball's z is compared as an absolute value: -55.5 is out
// just as 55.5 is. It counts once timeMatch has passed 5, so a ball that starts by the line does
// not end the moment at once.
constexpr float kGoalLine_m = 55.5f, kGoalLineCountsAfter_s = 5;
constexpr float kMansPhrase_s = 10, kKeepersPhrase_s = 12.3f;
constexpr float kClosingView_deg = 45;
constexpr size_t kCarrier = 8, kFirstMate = 7;   // his team-mates take the level's places from that number down to 1
constexpr int kCarriersPower = 5;

// A level score is no goal: 1-0 gives kGoal, while 0-0 and 1-1 give kNoGoal.
int OutcomeByScore(const MatchTally& match) { return match.score_kita > match.score_lawan ? kGoal : kNoGoal; }

// ---- its start

void Begin(Moment& moment) {
    InGameState_Script& match = *moment.inGame;
    moment.chmMomentStep = Moment::CHM_STEP_ONPROGRESS;
    match.state = InGameState::PLAYING;
    moment.challengeOnExecution = true;
    moment.setChallengeReady(false);
    moment.challenge_camera_state = kShotAtTheBall;
    match.keeper_oponent->place(match.keeper_oponent_script->initial_Position);
    ScorerTimeHUD::instance->SetMultiplierEffect_Challenge();
    moment.isOnMomenForceKameraShoot = false;
    // A corner is laid out from challengePosisiFormasi here, and again from listLevelChallenge
    // when KickOff runs.
    if (moment.isOnChallengeMoment_CornerKick()) match.InitChallenge_CornerKickEvent(*moment.challengePosisiFormasi);
}

// Taken when the moment is already in progress but challengeOnExecution has been dropped: the men
// and the score stay as they are, and just the ball is given back to physics.
void Resume(Moment& moment) {
    moment.challengeOnExecution = true;
    moment.setChallengeReady(false);
    moment.sphere->setKinematic(false);
}

void StartMatch(InGameState_Script& match) {
    match.StartGame();
    // Written after StartGame, so that PLAYING and the half below hold whatever StartGame itself
    // leaves there.
    match.state = InGameState::PLAYING;
    match.bFirstHalf = 0;
    match.MoveInArr({match.popupScoreThin});
    match.playerLogicOff = false;
    match.StandKeepers();   // they have been lined up for a ceremony that does not come
    match.MakeKeepersSolid();
    ScorerTimeHUD::instance->Reset();
}

void KickOff(Moment& moment) {
    InGameState_Script& match = *moment.inGame;
    moment.sphere->setKinematic(false);
    // Back to undecided. This also drops a result that chmUpdateTimer may have set earlier in the
    // same call, before the kick.
    moment.challengeResultDone = 0;
    moment.Klik_Challenge_WaitForResultNow();
    StartMatch(match);
    // Noted before the layout below hands the ball to the carrier, so this is whoever holds it at
    // this point. It may be nobody, which WhoseFeelingsCount allows for.
    moment.challengeMomenOwner = moment.sphere->getOwner();
    moment.challengeMomenOwnerScript = moment.sphere->getOwnerScript();
    moment.showBubbleExpresso_Step = 0;
    moment.PlaceChallengePlayerKitaAndLawanMoment();
    if (!moment.isOnChallengeMoment_CornerKick()) return;
    // The corner comes after the general layout because it moves the same men again. That layout
    // has also capped challengeLevelCurrent, which at() relies on, as it throws for an index
    // outside the list.
    match.InitChallenge_CornerKickEvent(*moment.listLevelChallenge.at(size_t(moment.challengeLevelCurrent)));
    match.EnablepopupCornerHelp(true);
    match.ShowHidePenandaCornerKick(true);
}

// ---- its outcome

void DecideWhenDue(Moment& moment) {
    const InGameState_Script& match = *moment.inGame;
    ScorerTimeHUD& clock = *ScorerTimeHUD::instance;
    // Strictly greater: with a maximum of 3 the moment is still open at minute 3 and ends at
    // minute 4.
    const bool timeIsUp = float(clock.minutes) > moment.challengeTimeToWaitResultMax;
    const bool out = clock.timeMatch > kGoalLineCountsAfter_s && std::abs(moment.sphere->position().z) >= kGoalLine_m;
    // A lead for either side ends the moment at once. With a level score it goes on until time is
    // up or the ball is out, and then counts as no goal.
    if (!timeIsUp && !out && match.score_kita == match.score_lawan) return;
    if (timeIsUp) moment.isChallengeMomentFailedOfTimeout = true;
    moment.challengeResultDone = OutcomeByScore(match);
    // The minutes must be stored before the clock is reset on the next line.
    moment.challengeTimeToWaitResult = float(clock.minutes);
    clock.Reset();
    AudioManager_Script::instance->PlayAudioApplause_Asynced();
}

/// The moment's man and the keeper whom he faced say how it went for each of them.
void ExchangePhrases(const Moment& moment, int his, int keepers) {
    ExpressoManager& phrases = *ExpressoManager::instance;
    GoalKeeper_Script& keeper = *moment.inGame->keeper_oponent_script;
    // The owner's script is used without a check, so SetMomenForceKameraShootEkspresi has to run
    // first; both callers see to that.
    moment.challengeMomenOwnerScript->ShowBubbleExpreso(
        phrases.getUngkapan(his), his, BubbleExpreso::TIPE_KIRI, kMansPhrase_s);
    phrases.LetKeeperSpeak(keeper, keepers, phrases.GetUngkapan_Kiper(keeper.object().tag, keepers),
                           BubbleExpreso::TIPE_ATAS, kKeepersPhrase_s);
}

void ShowJoy(Moment& moment) {
    AudioManager_Script::instance->PlayAudioApplause_Asynced();
    // The coins are granted before the check for a scorer, so a win without a known goaler still
    // earns them, though it gets no phrases and no mass reactions.
    moment.scoreCoinSementara = Settingan::getBonusChallengeCoin();
    if (!moment.sphere->goaler) return;
    // The step goes from 0 to 1 here and KickOff sets it back, so the two speak once for each
    // kick-off.
    if (ExpressoManager::instance->aktif && moment.showBubbleExpresso_Step == 0) {
        moment.SetMomenForceKameraShootEkspresi(true);
        ExchangePhrases(moment, ExpressoManager::TIPE_SUKSES, ExpressoManager::TIPE_GAGAL);
        moment.showBubbleExpresso_Step = 1;
    }
    moment.ResetMassalEkspresi();
    for (const auto& man : moment.inGame->oponentsScript) man->SetSedihMassal();
}

// The first reason that fits is taken. At 0-1 with the time run out as well, the result is null
// and not the time label; at 0-0 with the timeout flag set, it is the time label.
const char* WhyItIsLost(const Moment& moment) {
    const InGameState_Script& match = *moment.inGame;
    if (match.score_lawan > match.score_kita) return nullptr;   // the word at their goal says so
    if (moment.isChallengeMomentFailedOfTimeout) return "LABEL_WAKTU_HABIS";
    const bool held =
        match.keeper_oponent_script->isOnPegangBola() || moment.sphere->getOwner() == match.keeper_oponent;
    return held ? "UI_KEEPER_HAS_IT" : "UI_BALL_OUT";
}

void ShowSorrow(Moment& moment) {
    // Asked before the men are moved, because the answer depends on who owns the ball and on the
    // keeper holding it.
    moment.lostBecause = WhyItIsLost(moment);
    moment.scoreCoinSementara = 0;
    // Must precede the use of challengeMomenOwnerScript below, since it replaces the owner by a
    // man who has a Player_Script.
    moment.SetMomenForceKameraShootEkspresi(false);
    moment.PlacePemainIstirahatSemua();
    moment.challengePlayerStep = 1;
    AudioManager_Script::instance->PlayAudioGagalOwhPenonton();
    Player_Script& man = *moment.challengeMomenOwnerScript;
    man.LookAtCustomDirectly(moment.sphere->position());
    man.PlayAnimator_Custom(CelebrationManager_Script::instance->challengeAnimasiGagal);
    if (ExpressoManager::instance->aktif) {
        ExchangePhrases(moment, ExpressoManager::TIPE_GAGAL, ExpressoManager::TIPE_SUKSES);
        man.ShowKerlapKerlipAtasKepala();
    }
    moment.SetMassalEkspresiKekalahan();
}

void React(Moment& moment) {
    if (moment.isOnChallengeMoment_CornerKick()) moment.inGame->EnablepopupCornerHelp(false);
    // Moving the step on first makes this reaction happen once; the next call of
    // Klik_Challenge_Execute_Moment then goes to Finish.
    moment.challengeGlobalStep = kNoting;
    if (moment.challengeResultDone == kGoal) ShowJoy(moment);
    else ShowSorrow(moment);
}

void Finish(Moment& moment) {
    MainLens().view = kClosingView_deg;
    moment.challengeOverlay.restart(moment.Klik_Challenge_Result_Antar_Display_Async());
    moment.challengeExecutionDone = true;
    // No branch of Klik_Challenge_Execute_Moment answers to kCounting, so the closing is not
    // repeated.
    moment.challengeGlobalStep = kCounting;
    moment.challengeOnExecution = false;
    moment.challengeCounterTime = moment.challengeCounterTimeMax;
    // This step matches neither Begin nor Resume, so a later challengeReady does not restart a
    // finished moment.
    moment.chmMomentStep = Moment::CHM_STEP_DONE;
    moment.inGame->StopGame();
    InGameState_Script::DisableArr({moment.chmTimerWindow});
}

// ---- who stands where

void LayBall(Sphere& ball, Vec3 place) {
    ball.delayHold_OnFree = 0;
    ball.Stop();
    ball.object().turn({});
    ball.SetPosition(place);
}

void PutOnPlaces(const MatchPitch& match, const ChallengeLevel_Script& level) {
    // Place 0 goes to man 7, place 1 to man 6, and so on down to man 1; with three places, men 7,
    // 6 and 5 are put. Places beyond the seventh are ignored, and man 0 gets none.
    for (size_t i = 0; i < std::min(level.posisiKitaArr.size(), kFirstMate); ++i)
        level.posisiKitaArr[i]->Put(*match.playersScript[kFirstMate - i]);
    // The computer's men are counted upwards from 0, and the shorter of the two lists sets the
    // end.
    for (size_t i = 0; i < std::min(level.posisiLawanArr.size(), match.oponentsScript.size()); ++i)
        level.posisiLawanArr[i]->Put(*match.oponentsScript[i]);
}

void SendOthersToFormation(const InGameState_Script& match) {
    match.ForEachMan([&](Player_Script& man) {
        man.power = chance.whole(3, 4);
        man.LookAtCustomDirectly(match.sphere->position());
        // DropActions cleared this flag for all before the places were given out, so a man who has
        // it now got it during this layout and stays where he is.
        if (man.isOnChallengeAksi) return;
        man.initialPosition = match.FirstPlaceOf(man);
        man.ChangePlayerState(Player_State::GO_ORIGIN);
    });
}

void HandBallTo(Player_Script& man, Vec3 place) {
    Sphere& ball = *man.sphere;
    man.ChangePlayerState(Player_State::CONTROLLING);
    ball.GiveTo(man);
    man.object().place(place);
    man.LookAtCustomDirectly(ball.position());
    man.temporallyUnselectable = false;
    ball.inputPlayer = man.object();
    ball.inputPlayerScript = man;
    // Replaces the random power that SendOthersToFormation gave him, as it did everyone.
    man.power = kCarriersPower;
    man.timeStateElapsed = 2;
}

// Clears the strokes of the match and the carrier's own, with the pass target, so that nothing
// drawn in an earlier attempt steers this one.
void ForgetDrags(InGameState_Script& match, Player_Script& carrier) {
    match.listDragging.clear();
    match.challengeFreeKickHitPositionTemp = {};
    match.shootOnExecution = false;
    carrier.listDraggingLocal.clear();
    match.sasaranPassingTouch = kNoPoint;
}

void DropActions(const InGameState_Script& match) {
    match.ForEachMan([](Player_Script& man) {
        man.isOnChallengeAksiTarget = nullptr;
        man.isHindariTackle = man.isOnChallengeAksi = man.isPlayerTotalOff = false;
    });
}

Ref<Object> WhoseFeelingsCount(const Moment& moment, bool win) {
    const Sphere& ball = *moment.sphere;
    // A scorer counts here if he is one of the user's men. After an own goal by the computer the
    // search goes on below.
    if (win && ball.goaler && ball.goaler->tag == tags::kPlayerKita) return ball.goaler;
    // Candidates are tried in this order, and one that is null or has no Player_Script is passed
    // over.
    for (const Ref<Object>& man : {moment.challengeMomenOwner, ball.getOwner(), ball.inputPlayer})
        if (man && man->get<Player_Script>()) return man;
    if (Player_Script* nearest = moment.GetPlayerTerdekatBola(tags::kPlayerKita)) return nearest->object();
    // The last resort, so that the caller, which dereferences the result, gets a man even when
    // nobody is near the ball.
    return moment.inGame->players[kCarrier];
}

// ---- the corner

/// The computer's first man has put the ball over his own goal line.
void AwardCorner(InGameState_Script& match) {
    Player_Script& defender = *match.oponentsScript.front();
    defender.EnableCollider(true);
    match.sphere->SetPosition(defender.position());
    match.lastTouched = defender.object();
    match.cornerLawan->SetManualGoalKeeperEvent(false);
}

void SendToFlag(InGameState_Script& match, Player_Script& taker, const ChallengeLevel_Script& level) {
    const Vec3 flag = match.cornerSource->position();
    // One assignment serves both: his body and his initialPosition go to the flag, at the height
    // he already stands at.
    taker.object().place(taker.initialPosition = atHeight(flag, taker.position().y));
    taker.temporallyUnselectable = true;
    taker.timeToBeSelectable = 20;
    // The target is drawn at random from the level's places for the user's men, so repeated
    // layouts may aim at different ones.
    match.target_throw_in = chance.pick(level.posisiKitaArr)->position();
    match.LookAtCustom(taker.object(), match.target_throw_in);
    taker.state = Player_State::CORNER_KICK;
    // Kinematic, the ball is not moved by physics and stays at the flag.
    match.sphere->setKinematic(true);
    match.sphere->SetPosition(flag);
    taker.isOnChallengeAksi = false;
    taker.PlayAnimator_Rest();
}
}   // namespace golden
}   // namespace

void InGameExtended::UpdateExecuteMoments() {
    using namespace golden;
    if (!challengeReadyToStart || isOnPause) return;
    // Decided before the execution call below, so an outcome found in this update is also reacted
    // to in this update.
    if (challengeGlobalStep == kReaction && challengeResultDone == 0) DecideWhenDue(*this);
    if (!challengeOnExecution && challengeReady && challengeGameId == CHALLENGE_MODE_GOLDEN_MOMENT) {
        if (chmMomentStep == CHM_STEP_STARTED) Begin(*this);
        else if (chmMomentStep == CHM_STEP_ONPROGRESS) Resume(*this);
    }
    if (challengeOnExecution) Klik_Challenge_Execute_Moment();
}

void InGameExtended::Klik_Challenge_Execute_Moment() {
    using namespace golden;
    if (challengeGlobalStep <= kReaction) chmUpdateTimer();
    // At most one branch runs per call, so React and Finish fall into separate calls.
    if (challengeGlobalStep == kKick) KickOff(*this);
    else if (challengeGlobalStep == kReaction && challengeResultDone != 0) React(*this);
    else if (challengeGlobalStep == kNoting) Finish(*this);
}

void InGameExtended::chmUpdateTimer() {
    InGameState_Script::MoveInArr({chmTimerWindow});
    const int limit_min = attempts::OfLevel(chmMaxTimeArr, challengeLevelCurrent);
    const int left_min = limit_min - ScorerTimeHUD::instance->minutes;
    // With a limit of 3, minute 3 leaves 0 and play goes on; minute 4 leaves -1 and the score
    // decides. The text below stops at 0.
    if (left_min < 0) challengeResultDone = golden::OutcomeByScore(*inGame);
    chmTimerText->text(text(std::max(left_min, 0)));
}

void InGameExtended::PlaceChallengePlayerKitaAndLawanMoment() {
    using namespace golden;
    if (!challengeOnExecution) chmMomentStep = 0;   // one that was left midway would begin without its button
    inGame->SetSphereState(MatchFlow::SPHERE_STATE_HOLD_KITA);
    DropActions(*inGame);
    ChallengeLevel_Script& level = *challengePosisiFormasi;
    level.Load();
    challengeLevelCurrent = std::min(challengeLevelCurrent, CHALLENGE_LEVEL_MAX - 1);
    PlacePemainTengahLapangan();
    for (const auto& keeper : {inGame->keeper_script, inGame->keeper_oponent_script})
        keeper->SetState(GoalKeeper_State::RESTING);
    // The ball has to lie in its place before the men are sent out, since they are turned towards
    // it.
    LayBall(*sphere, level.sphere->position());
    PutOnPlaces(*inGame, level);
    SendOthersToFormation(*inGame);
    playerControllerMoment = inGame->playersScript[kCarrier];
    // Comes after SendOthersToFormation, which may have sent the carrier to his origin too; this
    // gives him CONTROLLING and his own place instead.
    HandBallTo(*playerControllerMoment, level.owner->position());
    ForgetDrags(*inGame, *playerControllerMoment);
}

// Passing false leaves the scorer out of the choice, so a lost moment falls to the remembered
// owner or those tried after him.
void InGameExtended::SetMomenForceKameraShootEkspresi(bool win) {
    challengeMomenOwner = golden::WhoseFeelingsCount(*this, win);
    challengeMomenOwnerScript = challengeMomenOwner->get<Player_Script>();
    challengeSceneMiddle = sphere->position();   // it is put back before he has seen where it ended
    isOnMomenForceKameraShoot = true;
    isOnMomenForceKameraShootTime = 0;
}

void InGameState_Script::InitChallenge_CornerKickEvent(ChallengeLevel_Script& level) {
    using namespace golden;
    DropActions(*this);
    inGameExtended->PlacePemainTengahLapangan();   // or men without a place would stay on those of others
    AwardCorner(*this);
    // This touches all men, the later taker included, so it must come before SendToFlag gives him
    // CORNER_KICK and makes him unselectable.
    ForEachMan([](Player_Script& man) {
        man.state = Player_State::MOVE_AUTOMATIC;
        man.temporallyUnselectable = false;
        man.StopAssistPenerima();   // it is laid out more than once, each time with another target
    });
    ResetKiper();
    MakeKeepersSolid();
    sphere->Free();
    PlacePlayerCornerKickNewAsDefender(oponentsScript, level);
    // The search goes by where the ball lies now, at the defender from AwardCorner, so it has to
    // be done before SendToFlag moves the ball to the flag.
    candidateToThrowIn = SearchPlayerNearBall(playersScript);
    candidateToThrowInScript = candidateToThrowIn->get<Player_Script>();
    Player_Script& taker = *candidateToThrowInScript;
    InitAssistOnCornerKick(PlacePlayerCornerKickNew(playersScript, taker.no, level), taker);
    SendToFlag(*this, taker, level);
    AudioManager_Script::instance->PlayKomentatorNasihat(1);
    // Replaces the PLAYING that Begin and StartMatch set before they lead here.
    state = CORNER_WAITING;
    timeToSaqueOponent = 3;
}
