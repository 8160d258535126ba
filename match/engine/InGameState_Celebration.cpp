// After a goal, and a man's reaction to his shot.
#include <algorithm>

#include "app/AudioManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/InGameExtended.hpp"

// Carries a goal from the celebration to the next kick-off and picks the man who reacts to a shot.
// GolCelebrationStepGlobal holds the stage: 0 gathers the team, 1 lets it dance, 2 keeps the ball
// in front of the scorer while a choice is offered. StepCelebration advances it by the time it is
// given, and Click_Celebration_Skip jumps to 2 and sets up the kick-off itself. Apart from that,
// SetLastTouched notes who touched the ball after a shot, and SetSceneKhususEvent relies on that
// note before it starts a scene.
static auto celebrationExposed =
    Exposed<InGameState_Script>("InGameState_Script").FIELD(GolCelebrationStepGlobal).HANDLER(Click_Celebration_Skip);
static auto celebrationSkipExposed = Exposed<InGameExtended>("InGameExtended").FIELD(btnSkipGoalCelebration);

constexpr float kCelebrationGathered_s = 2.5f, kCelebrationDance_s = 6.1f;
constexpr int64_t kReactionWithin_ms = 3999;

/// Only the user's own celebration can be changed.
static void OfferOtherCelebrations(const GoalCelebration& match) {
    if (!match.goalerScript || !match.ChangeCelebrationMenu_1 || !match.ChangeCelebrationMenu_2) return;
    match.ChangeCelebrationMenu_1->setActive(match.goalerScript->isPlayerKita);
    match.ChangeCelebrationMenu_2->setActive(match.goalerScript->isPlayerKita);
}

namespace frame {
/// All but one are enough: a straggler does not hold the others up, nor do those whom a training leaves out.
static bool HaveGathered(std::span<const Ref<Player_Script>> team) {
    // Counts the men still missing, not those who have arrived: active, celebrating, and either at
    // local step 0 or not yet done waiting. Nobody to count means the team has gathered.
    return std::ranges::count_if(team, [](const Ref<Player_Script>& man) {
               return man->object().active() && man->state == Player_State::GOL_CELEBRATE &&
                      (man->GolCelebrationStepLocal == 0 || man->GolCelebrationWaitDone != 2);
           }) <= 1;
}

static void Gather(Match& match, float dt_s) {
    match.popupToolbar->setActive(false);
    if (!match.inGameExtended->isOnChallengeMoment()) {
        match.inGameExtended->btnSkipGoalCelebration->setActive(true);
        OfferOtherCelebrations(match);
    }
    const bool userConceded = match.startedByKitaKegolan;
    // The exchange lets this run once for each goal, although Gather is called again and again.
    // Click_Celebration_Skip clears the flag for the next one.
    if (!std::exchange(match.looserPositionReset, true))
        for (const auto& man : userConceded ? match.playersScript : match.oponentsScript) {
            man->initialPosition = man->resetPosition;
            man->state = Player_State::MOVE_AUTOMATIC;
        }

    // Measures unbroken time: if two men are missing after 2 s, it starts again from 0.
    match.timeToAntara =
        HaveGathered(userConceded ? match.oponentsScript : match.playersScript) ? match.timeToAntara + dt_s : 0;
    if (match.timeToAntara <= kCelebrationGathered_s) return;
    // Cleared before the step changes, because Dance adds to it from its first call.
    match.timeToGolDance = 0;
    match.GolCelebrationStepGlobal = 1;
    match.start(match.DisplayParticleCelebrationGol(true));
}

static void Dance(Match& match, float dt_s) {
    if ((match.timeToGolDance += dt_s) <= kCelebrationDance_s) return;
    // Physics must not move the ball while step 2 sets its position.
    match.sphere->setKinematic(true);
    match.GolCelebrationStepGlobal = 2;
    // Held in skipOffer so that a skip can end it during its short wait.
    if (!match.inGameExtended->isOnChallengeMoment()) match.skipOffer.restart(match.DisplaySkipOrPlayChoice());
    match.fireEffectChange = true;
}

// One call does the work of one step; a step that Gather or Dance sets takes effect at the next
// call.
void StepCelebration(Match& match, float dt_s) {
    match.ActivateLevelOrRevengeLawan();
    if (match.GolCelebrationStepGlobal == 0) Gather(match, dt_s);
    else if (match.GolCelebrationStepGlobal == 1) Dance(match, dt_s);
    else if (const Ref<Object> scorer = match.sphere->goaler)
        match.sphere->SetPosition(scorer->position() + scorer->forward() * 25);   // all look that way
}
}   // namespace frame

Routine InGameState_Script::DisplaySkipOrPlayChoice() {
    inGameExtended->btnSkipGoalCelebration->setActive(false);
    co_await GameSeconds(0.3f);
    MoveInArr({popupCelebrationSkipNoPlay});
    OfferOtherCelebrations(*this);
}

void InGameState_Script::Click_Celebration_Skip() {
    if (state != GOAL) return;
    // Ended before the popups are hidden, or an offer still waiting would move its popup in
    // afterwards.
    skipOffer.end();
    ResetPenjagaan(false);
    DisableArr(
        {inGameExtended->btnSkipGoalCelebration, popupTenggelamkan, popupCelebrationSkip, popupCelebrationSkipNoPlay});
    sphere->setKinematic(true);   // and free again below: so it comes to rest
    // Leaves gathering and dancing behind, however far they had come.
    GolCelebrationStepGlobal = goalStateCamera = 2;
    ForEachMan([](Player_Script& man) {
        man.SetBahagiaMassalOff();
        man.SetSedihMassalOff();
    });
    SendTeamsHome();
    // Lets Gather send the losers back again at the next goal.
    looserPositionReset = false;
    ActivateLevelOrRevengeLawan();   // an early skip comes before the celebration's first step

    timeToKickOff = 6;
    prepareToKickOffStep = 0;
    StartChain(PREPARE_TO_KICK_OFF, 0);
    sphere->setKinematic(false);
    start(DisplayParticleKembangApiKitaStop());
    start(DisplayParticleKembangApiLawanStop());
    start(ShowScorebarBig());
    DanceManager_Script::instance->Load(ClassRuntime::instance->gameId);
    AudioManager_Script::instance->PlayAudioMenu_FromRuntime_Asynced();
    Camera_Script::instance->isPaksaShootGoaler = false;
    isOnPrepareKickOffCamera = true;
}

// ---- reactions

void InGameState_Script::SetLastTouched(Ref<Object> go) {
    lastTouched = go;
    // Other touches change lastTouched alone, so the shooter and his time stay those of the last
    // touch after a shot.
    if (!GoalKeeper_Script::afterShoot) return;
    lastTouchedShooter = go;
    lastTouchedShooterTime = Clock::sinceStart_ms();
}

// Takes the first man of the wanted side: the scorer, then the ball's previous owner, then the
// side's input player. A scorer from the other side is passed over. If none fits, the man nearest
// the goal is taken; a negative index means there is none.
static Ref<Player_Script> WhoReacts(const InGameState_Script& match, bool users, int peristiwa) {
    const Sphere& ball = *match.sphere;
    const Ref<Player_Script> scorer = peristiwa == match.PERISTIWA_GOL_SUKSES ? match.goalerScript : nullptr;
    for (const auto& man :
         {scorer, ball.owner_script_prev, users ? ball.inputPlayerScript : ball.inputPlayerOponentScript})
        if (man && man->isPlayerKita == users) return man;
    const int nearest = users ? match.GetPlayerTerdekatGawangLawan(-1) : match.GetOponentTerdekatGawangKita(-1);
    return nearest < 0 ? nullptr : (users ? match.playersScript : match.oponentsScript).at(nearest);
}

void InGameState_Script::SetSceneKhususEvent(const Object& kiper, int peristiwa) {
    constexpr int kReactionsToMisses = 4;   // more would tire whoever plays on
    if (peristiwa == PERISTIWA_GOL_GAGAL) {
        if (peristiwaGolGagal >= kReactionsToMisses) return;
        // Counted before the tests below, so a miss that brings no scene uses up one of the four
        // as well. Goals are not limited.
        ++peristiwaGolGagal;
    }
    // The end where the keeper stands decides the side: a z of 0 or more picks the user's men.
    const Ref<Player_Script> man = WhoReacts(*this, kiper.position().z >= 0, peristiwa);
    // The reaction needs a fresh touch by the man's own side: one by an opponent, or one 4000 ms
    // old, brings no scene.
    const Player_Script* shooter = lastTouchedShooter ? lastTouchedShooter->get<Player_Script>() : nullptr;
    if (!man || !shooter || shooter->isPlayerKita != man->isPlayerKita ||
        Clock::sinceStart_ms() - lastTouchedShooterTime > kReactionWithin_ms)
        return;

    sceneKhususPelaku = man;
    sceneKhususPeristiwa = peristiwa;
    // Notes the state the scene interrupts.
    stateBeforeSceneKhusus = state;
    ForEachMan([](Player_Script& other) { other.isOnSceneKhususPlayer = false; });   // a scene cut short
    man->SetSceneKhususEvent(peristiwa);
    // Raised last, when the man, the event and the earlier state are in place.
    isOnSceneKhususState = true;
}
