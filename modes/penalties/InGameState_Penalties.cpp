// Penalties, as practice or after a drawn match: how they open, and how each kick is set up.
#include <numeric>

#include "app/AudioManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "community/leaderboards/TopManager_Script.hpp"
#include "community/profiles/RankManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/FireballEffectsManager_Script.hpp"
#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/Sphere.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/ChallengeModelManager.hpp"
#include "modes/InGameExtended.hpp"
#include "modes/penalties/PenaltyRules.hpp"
#include "scenery/figures/figure.hpp"

// Opens the penalty screen and prepares kick after kick. _Click_Pinalti_Open resets the
// shoot-out's state, draws the order of takers, shows the screen and has _Click_Pinalti_Init_Next
// prepare the first kick. That method lines up both teams, picks the taker and puts ball, keeper
// and displays in place. pinaltiTimKita says whose turn it is, and the choice of taker, kit,
// animation and camera views follows from it. One keeper object serves both sides and is dressed
// anew for each kick.
static auto penaltiesExposed =
    Exposed<InGameState_Script>("InGameState_Script")
        .FIELD(pinaltiTitikPutih)
        .FIELD(pinaltiTitikPemain)
        .FIELD(pinaltiPosisiInitialKita)
        .FIELD(pinaltiPosisiInitialLawan)
        .FIELD(parentPosisiPinalti)
        .FIELD(posisiPinaltiEnd_Posisi)
        .FIELD(posisiPinaltiEnd_PosisiLihat_v2)
        .FIELD(sampleIndikator)
        .FIELD(penaltyReferee)
        .FIELD(penaltyRefereePlace)
        .FIELD(pinaltiTimKita)
        .FIELD(pinaltiSkorKita)
        .FIELD(pinaltiSkorLawan)
        .FIELD(pinaltiGlobalStep)
        .FIELD(pinaltiResultDone)
        .FIELD(pinaltiStarted)
        .FIELD(pinaltiExecutionDone)
        .HANDLER(_Click_Pinalti_Kamera);

namespace penalty {
namespace {
constexpr float kFirstCountdown_s = 5.4f;
constexpr int kShootOutLevel = 10, kFirstCameraMarker = 2;
constexpr Vec3 kRunsPastBall{0.17f, 0, 0};   // on its left, so that his right foot meets it
constexpr const char* kComputersJoy = "mx2_atraksi_backflip_v2";

// ---- the opening

void PrepareStadium(Match& match) {
    KoreoManager_Script::instance->ResetLoadState();
    match.goalEffectEnable = true;
    StadiumManager_Script::instance->ApplyStadium();
    Camera_Script::instance->settingKamera = 0;
    Camera_Script::instance->isPaksaShootGoaler = match.isOnPrepareKickOffCamera = false;
    match.setOnSceneKhusus(false);
    CameraManager_Script::instance->Klik_ChangeMode(CameraManager_Script::MODE_MAIN);
    ChallengeModelManager::instance->DisableModelAll();
    match.modeBallSize = 0;
    match.Apply_Toggle_BallSize();
    match.penaltyReferee->place(match.penaltyRefereePlace->position());
}

/// Sticks, marks and bars of open play.
void PutAwayOpenPlay(Match& match) {
    match.ResetControlRequests();
    match.scorebarSlide.end();
    match.DisableAll();
    match.DisableArr({match.contentLegenda});
    match.EnablePopupArahShoot(false);
    match.inGameExtended->EnableDisableRendererArah_Pass(false);
    match.inGameExtended->EnableChallengeSpherePosition(false);
}

void BeginScoreAnew(Match& match) {
    // Assigning through the base resets just the MatchShootOut part of the match to its defaults;
    // the rest of the match keeps its values. The turn, the kick counters and the takers' lists
    // are in that part, so the lists must be filled after this line.
    static_cast<MatchShootOut&>(match) = {};
    match.scoreCoinSementara = 0;
    match.pinaltiCounterTime = kFirstCountdown_s;
    match.listDragging.clear();
    for (auto* takers : {&match.listExecutorKita, &match.listExecutorLawan}) {
        // Both lists take their length from playersScript, so oponentsScript must have at least as
        // many men, because ChooseTaker uses these numbers as indices into it.
        takers->resize(match.playersScript.size());
        // With ten men the list becomes 0 to 9 and is then shuffled, so a man does not come up
        // twice before all the others have kicked.
        std::iota(takers->begin(), takers->end(), 0);
        Match::Shuffle(*takers);
    }
    // Each celebration is drawn on its own, and a number from 0 to 4 turns it on.
    for (bool& on : match.pinaltiSelebrasi) on = chance.whole(0, 9) < 5;
}

void OpenScreen(Match& match) {
    match.pinaltiHelpDone = false;
    match.pinaltiIklanPosisiKamera = match.pinaltiIklanGayaSelebrasi = match.pinaltiIklanEfekGawang = false;
    match.DisableArr({match.pinaltiPopupSelebrasi, match.pinaltiPopupEfekGawang, match.popupPinaltiTanding,
                      match.pinantiInfoGiliran, match.pinaltiHelp});
    // The exit button is offered in practice but not in a shoot-out.
    match.pinaltiBtnExit->setActive(match.pinaltiMode == Match::PINALTI_MODE_LATIHAN);
    // The bottom menu is opened here whoever kicks; ShowTurn, which runs later, hides it again on
    // the computer's turn.
    match.EnableArr({match.popupPinalti, match.pinaltiMenuBottom, match.pinaltiMenuLeft, match.pinaltiMenuRight});
    ShowKicksTaken(match);
    match.ApplyFireEffectButton();
    match.ApplyGoalEffectButton();
    match.ApplyNightMode();
    match.inGameExtended->topGlobalStatPinalti->SetGameId(InGameExtended::CHALLENGE_MODE_PINALTI);
}

void OfferLevels(Match& match) {
    const int stored = RankManager_Script::GetChallengeLevelLatest(InGameExtended::CHALLENGE_MODE_PINALTI);
    // A stored level outside the range is pulled to its nearest end: with a maximum of 10, -1
    // becomes 0 and 12 becomes 9.
    match.challengeLevelLatest = match.challengeLevelCurrent = std::clamp(stored, 0, match.CHALLENGE_LEVEL_MAX - 1);
    match.popupPinaltiSkorAll->setActive(false);   // it would look out behind the list; the first kick brings it
    match.DisplayPinaltiLevels();
    match.Klik_ChallengeLevel_Select(match.challengeLevelLatest);
    match.state = InGameState::PINALTI;
}

// ---- each kick

void LineUp(Match::Outfield team, const std::vector<Ref<Object>>& marks, Vec3 ball) {
    // There must be a mark for each man, as at() throws when the list of marks is shorter than the
    // team.
    for (size_t no = 0; no < team.size(); ++no) {
        Player_Script& man = *team[no];
        man.object().setActive(true);
        man.ForgetLastMatch();   // all his roles, and the last kick's clips
        man.isOnChallengeAksi = man.isPlayerTotalOff = man.isOnKickOffPosition = false;
        // He faces the ball from his mark. The direction is flattened first, so that a difference
        // in height does not tilt him.
        man.object().place(marks.at(no)->position(), lookAlong(flat(ball - marks.at(no)->position())));
        man.PlayAnimator_Rest();
    }
}

// The counter runs through the shuffled order and wraps round: with ten takers, kick 0 uses the
// first entry, kick 9 the last and kick 10 the first again. The order must not be empty, as the
// remainder by zero is undefined. Each call also appends the taker's name to his side's list, so
// it has to run once per kick; the counters are not advanced here.
void ChooseTaker(MatchShootOut& match, Match::Outfield team) {
    const bool ours = match.pinaltiTimKita;
    const auto& order = ours ? match.listExecutorKita : match.listExecutorLawan;
    const size_t kick = size_t(ours ? match.pinaltiExecutionKitaCounter : match.pinaltiExecutionLawanCounter);
    match.pinaltiExecutor = team[size_t(order[kick % order.size()])];
    match.pinaltiExecutorObject = match.pinaltiExecutor->object();
    match.pinaltiExecutor->state = Player_State::PINALTI;
    (ours ? match.pinaltiKickerKitaList : match.pinaltiKickerLawanList).push_back(match.pinaltiExecutor->nama);
}

void ChooseReactions(Match& match) {
    const auto& celebrations = *CelebrationManager_Script::instance;
    // The active celebrations are built here if there are none yet, which covers the first kick,
    // since _Click_Pinalti_Open applies them after that kick has been set up.
    if (match.pinaltiSelebrasiActivated.empty()) match.pinaltiSelebrasiApply();
    match.pinaltiAnimasiResultSukses = match.pinaltiTimKita ? celebrations.getAnimasiSukses() : kComputersJoy;
    match.pinaltiAnimasiResultGagal = celebrations.challengeAnimasiGagal;
    // Emptied so that the last kick's animation does not linger; the two candidates above wait for
    // this kick's outcome.
    match.pinaltiAnimasiResult.clear();
}

void ShowTurn(Match& match) {
    const ClassRuntime& runtime = *ClassRuntime::instance;
    const bool ours = match.pinaltiTimKita;
    match.pinaltiTimKitaText->text(runtime.teamKita->getNamaTim());
    match.pinaltiTimLawanText->text(runtime.teamLawan->getNamaTim());
    match.pinaltiTimKitaImage->picture(runtime.teamKita->getLogo());
    match.pinaltiTimLawanImage->picture(runtime.teamLawan->getLogo());
    match.pinaltiGiliranText->text((ours ? runtime.teamKita : runtime.teamLawan)->getNamaTim());
    match.pinaltiPenandaGiliranKita->setActive(false);
    match.pinaltiPenandaGiliranLawan->setActive(!ours);
    match.pinaltiMenuBottom->setActive(ours);
    match.Klik_Kiper_Control_Hide();
    match.Klik_Challenge_Control_Open(false);
    // Both sides must have kicked at least once: at one kick to none the banner stays away, at one
    // each it appears.
    if (match.pinaltiExecutionKitaCounter > 0 && match.pinaltiExecutionLawanCounter > 0)
        match.turnBanner.restart(match.PinantiDisplayInfoGiliran());
    match.scorePanelShrinks.restart(match.PinantiHideScoreAfter());
}

void PlaceBallAndTaker(Match& match) {
    // The taker's start mark is separate from the place LineUp gave him among his team, so he is
    // moved a second time here.
    const Vec3 spot = match.pinaltiTitikPutih->position(), mark = match.pinaltiTitikPemain->position();
    match.sphere->ResetForMatch();
    match.sphere->setKinematic(false);
    match.sphere->SetPosition(spot);
    match.sphere->Stop();
    // A point beside the ball, not the ball itself: a spot at x 0 gives a run towards x 0.17, with
    // the other coordinates unchanged.
    match.pinaltiArahKitaLari = spot + kRunsPastBall;
    match.pinaltiExecutorObject->place(mark, lookAlong(flat(spot - mark)));
    AimAtMiddle(match);
}

void LoadLooks(const ClassRuntime& runtime) {
    CelebrationManager_Script::instance->Load(runtime.gameId);
    GoalEffectsManager_Script::instance->Load(runtime.gameId);
    DanceManager_Script::instance->Load(runtime.gameId);
    FireballEffectsManager_Script::instance->Load(runtime.gameId);
    ExpressoManager::instance->Load(runtime.gameId);
}

/// The one keeper looks like that one.
void DressKeeperAs(const Object& keeper, const GoalKeeper_Script& model, const char* kit) {
    // The keeper object must carry a Figure, as it is dereferenced unchecked. Kit and name are
    // changed, and the keeper's own script is left alone.
    Figure& figure = *keeper.get<Figure>();
    figure.kit = kit;
    figure.playerName = model.nama;
}
}   // namespace
}   // namespace penalty

void InGameState_Script::_Click_Pinalti_Open() {
    using namespace penalty;
    const bool practice = pinaltiMode == PINALTI_MODE_LATIHAN;
    // Practice starts from nothing, while a shoot-out follows a drawn match and so skips this.
    if (practice) ForgetPlay();
    PrepareStadium(*this);
    PutAwayOpenPlay(*this);
    BeginScoreAnew(*this);
    OpenScreen(*this);
    // Needs the takers' lists from BeginScoreAnew, and comes after OpenScreen so that ShowTurn has
    // the last word on the menus.
    _Click_Pinalti_Init_Next();
    pinaltiSelebrasiApply();
    if (practice) OfferLevels(*this);
    else Klik_PinaltiTanding_Open(), challengeLevelCurrent = kShootOutLevel;
    FirebaseEventLog("pinalti");
    FirebaseEventLog(practice ? "pinalti_latihan" : "pinalti_tanding");
    AudioManager_Script::instance->PlayAudioStadion_Asynced();
    // Five markers give index 2, two markers give 0. The list must not be empty here;
    // Populate_PinaltiPosisi fills it during the setup above when it is the user's turn.
    pinaltiKameraPosisiKita = kFirstCameraMarker % int(listPosisiPinalti.size());
    pinaltiKameraPosisiKiper = 0;
}

// Each position in turn is swapped with a random one from itself to the end. For four entries the
// draws are from 0 to 3, 1 to 3 and 2 to 3, and the last entry needs none. A list with no entry or
// one is left as it is.
void InGameState_Script::Shuffle(std::vector<int>& list) {
    for (int i = 1; i < int(list.size()); ++i)
        std::swap(list[size_t(i - 1)], list[size_t(chance.whole(i - 1, int(list.size()) - 1))]);
}

void InGameState_Script::_Click_Pinalti_Init_Next() {
    using namespace penalty;
    // Lining up comes first because it clears every man's roles and puts him on his team mark; the
    // taker's state and place, set further down, would be lost if it came later.
    LineUp(playersScript, pinaltiPosisiInitialKita, pinaltiTitikPutih->position());
    LineUp(oponentsScript, pinaltiPosisiInitialLawan, pinaltiTitikPutih->position());
    RestoreGoalFrames();
    // The kick is put back to its run-up with the result open before anything of the new kick is
    // chosen.
    pinaltiGlobalStep = kRunUp, pinaltiPlayerStep = 0, pinaltiResultDone = kOpen;
    pinaltyLawanReady = pinaltiKiperRandom = false;
    sinceOutcome_s = 0;
    penaltyGoOn->setActive(false);
    ChooseTaker(*this, pinaltiTimKita ? playersScript : oponentsScript);
    ChooseReactions(*this);
    ShowTurn(*this);
    SetSeragamKiper_OnPinalti(pinaltiTimKita);
    // Must come after the turn is known, since it refreshes the camera views of the kicking side
    // and leaves the other side's list untouched.
    Populate_PinaltiPosisi();
    StandKeepers();
    PlaceBallAndTaker(*this);
    playerLogicOff = false;
    LoadLooks(*ClassRuntime::instance);
    AudioManager_Script::instance->PlayPenontonYel2_Asynced(ClassRuntime::instance->teamKitaId);
    inGameExtended->challengeGlobalStep = 0;
}

void InGameState_Script::Populate_PinaltiPosisi() {
    // On the user's turn the views are the markers found under parentPosisiPinalti; on the
    // computer's turn they are four fixed points.
    if (pinaltiTimKita) listPosisiPinalti = findAll<PosisiKameraItem_Script>(*parentPosisiPinalti);
    else listPosisiPinaltiLawan = {{0, 6, -62.5f}, {0.1f, 1.9f, -52}, {-2.15f, 1.6f, -56.7f}, {2.15f, 1.5f, -57}};
}

void InGameState_Script::_Click_Pinalti_Kamera() {
    // The index is raised and then wrapped in one expression: on the computer's four views, 2
    // becomes 3, and 3 becomes 4 and then 0. The list in use must not be empty.
    if (pinaltiTimKita) ++pinaltiKameraPosisiKita %= int(listPosisiPinalti.size());
    else ++pinaltiKameraPosisiKiper %= int(listPosisiPinaltiLawan.size());
}

// The keeper belongs to the side that is not kicking: on the user's kick he takes the opponent's
// kit and name, otherwise he goes back to the user's own.
void InGameState_Script::SetSeragamKiper_OnPinalti(bool isPinaltiKita) {
    if (isPinaltiKita) penalty::DressKeeperAs(*keeper, *keeper_oponent_script, "LawanKiper");
    else SetSeragamKiper_OnPinaltiReset();
}

void InGameState_Script::SetSeragamKiper_OnPinaltiReset() {
    penalty::DressKeeperAs(*keeper, *keeper_script, "KitaKiper");
}
