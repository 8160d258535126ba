// Into a match and out of it.
#include "app/AudioManager_Script.hpp"
#include "community/chat/ExpressoManager.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/GolTextureManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/ball/GoalKeeper_Steps.hpp"
#include "match/ball/Sphere.hpp"
#include "match/control/PowerManager_Script.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/player/Player_Script.hpp"
#include "match/presentation/Camera_Script.hpp"
#include "modes/ChallengeModelManager.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/AdsManager_Script.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "scenery/figures/figure.hpp"

// Readies teams, players and screen for a match, starts it, clears its play midway and shuts it
// down. Init3DProps dresses both teams and names the men; StartGame then ends what is still
// running, puts the match's fields back to their defaults and sets up men, clock, cosmetics and
// controls in turn, ending in the opening ceremony state. ForgetPlay reuses the same helpers for a
// smaller reset, and StopGame ends the sequences and hides the match's displays. The shared state
// is the InGameState_Script object, whose bases are reset one by one. Resets have to come before
// the steps that fill in fields, or they would wipe them.
constexpr int kMatchesWithHelp = 200;

// The size is made an int before 1 is taken off, so an empty list gives the bound -1 and not a
// huge unsigned number. The list still needs at least one entry for the range to hold an index.
static int AnyWarmUpCelebration() {
    return chance.whole(0, int(GoalCelebration::GolCelebStyleCelebrationPreArr.size()) - 1);
}

// StartGame has no call of its own to LoadTeams or ApplyNameToPlayer, so a change of teams reaches
// the shirts and names through here.
void InGameState_Script::Init3DProps() {
    SetTimeScale(1);
    RestoreGoalFrames();
    isStartOptionsShow = isPopupOpeningShow = false;
    // The count is read before it is raised: a stored 199 still shows the help and becomes 200.
    // From then on the test fails and the count no longer grows.
    isDisplayHelp = GetDisplayHelp() < kMatchesWithHelp;
    if (isDisplayHelp) SetDisplayHelp(GetDisplayHelp() + 1);

    stateChanging = true;
    bFirstHalf = istirahatBabakUrutan = 0;
    GolCelebrationGoalerPre = AnyWarmUpCelebration();
    ResetGoalCamera();
    gawangKitaInitialPosition = gawangKitaPosisi;
    gawangLawanInitialPosition = gawangLawanPosisi;
    LoadTeams();
    currentLevel = ClassRuntime::instance->level;
    timeToInit = 0;
    start(DisplayParticleKameraStart());
    StadiumManager_Script::instance->Stop_Placement();
    ApplyNameToPlayer();
}

// ---- kits and names

/// Numbers are painted onto the shirt, so they need no surfaces of their own. Gives that shirt back.
static Bitmap DressTeam(const std::string& kit, const BundleTeam& team, bool away) {
    // The one flag picks all four pieces and the number colours below, so a kit is never mixed
    // from home and away.
    const std::string shirt = away ? team.getBajuTandangTexture() : team.getBajuTexture();
    Figure::surface("matBaju" + kit, shirt);
    Figure::surface("matCelana" + kit, away ? team.getCelanaTandangTexture() : team.getCelanaTexture());
    Figure::surface("matKaosKaki" + kit, away ? team.getKaoskakiTandangTexture() : team.getKaoskakiTexture());
    Figure::surface("matSepatu" + kit, away ? team.getSepatuTandangTexture() : team.getSepatuTexture());
    // The colours are worked out from the same shirt choice as above; taking the other one would
    // put numbers on the shirt that were meant for a different background.
    const auto [fill, edge] = BundleTeam::ColoursOfNumbers(away ? team.seragam_baju_tandang : team.seragam_baju);
    Figure::ink(kit, fill, edge);
    // A team without a shirt path gives back an empty Bitmap and no file is read. LoadTeams hands
    // that on as it is, so both users of the shirts have to cope with it.
    return shirt.empty() ? Bitmap() : readImage(shirt);
}

// Needs both bundles. If either is absent it returns before touching anything, and the surfaces,
// keeper shirts and team colours stay as they were.
void InGameState_Script::LoadTeams() {
    const ClassRuntime& runtime = *ClassRuntime::instance;
    if (!runtime.teamBundleKita || !runtime.teamBundleLawan) return;
    const BundleTeam &kita = *runtime.teamBundleKita, &lawan = *runtime.teamBundleLawan;
    // The first team wears its home kit in every case; the second changes to its away kit when
    // both have the same warna.
    const Bitmap shirtKita = DressTeam("Kita", kita, false),
                 shirtLawan = DressTeam("Lawan", lawan, kita.warna == lawan.warna);
    // Both choices below go by the shirts really worn, after the away kit has been decided, so
    // they must follow the two DressTeam calls.
    keeperShirts = KeeperShirts::against(shirtKita, shirtLawan);
    teamColours = TeamColours::of(shirtKita, shirtLawan);
    Figure::keepers(keeperShirts);
}

// The keeper takes name 0 and man i takes name i + 1. A short roster starts over: with 8 names,
// the man at i = 7 gets 8 % 8 = 0, the keeper's name again.
static void NameTeam(const ClassTeam::Names& roster, GoalKeeper_Script& keeper,
                     std::span<const Ref<Player_Script>> men) {
    // The test for an empty roster also keeps the remainder from dividing by zero; everyone then
    // gets an empty name.
    const auto name = [&](size_t i) { return roster.empty() ? std::string() : roster[i % roster.size()]; };
    keeper.object().get<Figure>()->playerName = keeper.nama = name(0);
    for (size_t i = 0; i < men.size(); ++i) {
        Player_Script& man = *men[i];
        man.object().get<Figure>()->playerName = man.nama = name(i + 1);
        // Attack types alternate by place in the list: 0, 2, 4 get HAJAR and 1, 3, 5 get TAHAN,
        // whatever the man's name or number.
        man.tipeSerangan = i % 2 == 0 ? Player_Script::TIPE_SERANGAN_HAJAR : Player_Script::TIPE_SERANGAN_TAHAN;
        man.ResetPlayerName();
    }
}

void InGameState_Script::ApplyNameToPlayer() {
    const auto* runtime = ClassRuntime::instance.get();
    if (!runtime || !runtime->teamKita || !runtime->teamLawan || !AreTeamsReady()) return;
    NameTeam(runtime->teamKita->arrPemain, *keeper_script, playersScript);
    NameTeam(runtime->teamLawan->arrPemain, *keeper_oponent_script, oponentsScript);
}

// ---- a match begins

template <class Theme>
static void BeginAnew(InGameState_Script& match) {
    // The cast to a base makes this assign that part alone, so each of its fields returns to its
    // initialiser: in MatchSetPiece, timeToSaqueOponent is 3 again, the references are null and
    // the marks are empty. A field added to such a struct is reset without further work.
    // References to scene objects that must last, like those in MatchSetPieceProps, therefore
    // belong in a struct that is not passed here.
    static_cast<Theme&>(match) = {};
}

/// Nothing that the last match has begun may come due in the menus or in the next one.
static void EndSequences(InGameState_Script& match) {
    // The list holds pointers so that the match's own runs are ended and not copies. StartGame,
    // ForgetPlay and StopGame all rely on it, so a new run that must not outlive a match has to be
    // added.
    for (Run* run :
         {&match.kickOffCountdown, &match.skipOffer, &match.scorebarSlide, &match.goalCaption, &match.breakPopup})
        run->end();
    match.additionalTimePause.release();
    match.EndControlGuide();
    match.ResetControlRequests();
    match.RestoreGoalFrames();
    match.DisableArr({match.popupKickOff, match.popupCelebrationSkip, match.popupCelebrationSkipNoPlay,
                      match.inGameExtended->btnSkipGoalCelebration, match.popupPowerTooLow,
                      match.popupContinueToPopupResult, match.popupGolScore, match.popupAdditionalTime,
                      match.popupAdditionalTimeBackup, match.sasaranPassingKita, match.sasaranPassingLawan});
}

// Shared by a new match and by ForgetPlay. MatchDifficulty is left out on purpose of that second
// use: it is reset in ForgetLastMatch alone, so ForgetPlay keeps it.
static void BeginPlayAnew(InGameState_Script& match) {
    BeginAnew<MatchTally>(match);
    BeginAnew<MatchClocks>(match);
    BeginAnew<MatchBall>(match);
    BeginAnew<MatchTactics>(match);
    BeginAnew<MatchPasses>(match);
    BeginAnew<MatchShots>(match);
    BeginAnew<MatchAssists>(match);
    BeginAnew<MatchSetPiece>(match);
    BeginAnew<MatchShootOut>(match);
    BeginAnew<MatchSpare>(match);
    // During a challenge moment the breaks keep their values, while the other parts are still
    // reset.
    if (!match.inGameExtended->isOnChallengeMoment()) BeginAnew<MatchBreaks>(match);
    // These single fields are set after the parts above, since assigning a whole part would
    // overwrite any of them that lives in it.
    match.timeText.clear();
    match.timeToChangeState = 0;
    match.prediksiPassingNo = -1;
    match.startedByKitaKegolan = true, match.startedByOponentKegolan = false;
    match.looserPositionReset = match.isOnSceneKhususState = match.validateTuneUpDone = false;
    match.sceneKhususPelaku = match.goalerScript = nullptr;
    match.SetOnEndGameState_Off();
    match.sphere->ResetForMatch();
}

// Adds what ForgetPlay leaves alone: the difficulty and the ExtendedShape part of inGameExtended.
// The rest of that object is untouched by the assignment.
static void ForgetLastMatch(InGameState_Script& match) {
    BeginAnew<MatchDifficulty>(match);
    static_cast<ExtendedShape&>(*match.inGameExtended) = {};
    BeginPlayAnew(match);
}

void InGameState_Script::StandKeepers() {
    for (const auto& keeper : {keeper_script, keeper_oponent_script}) {
        keeper->ResetForMatch();
        keeper->kiperOnAction = keeper->isOnPassHandPeralihan = false;
        // The start position is stored first and the keeper is then placed from it, so the two
        // agree. The height comes from the constant and not from the marker.
        keeper->initial_Position = atHeight(keeper->posisiBerdiriNetral->position(), keeping::kKeeperHeight);
        keeper->object().place(keeper->initial_Position);
    }
    // Comes after the loop, when both keepers already have their new start positions.
    ResetKiperDanBola();
}

static void ResetProps(InGameState_Script& match) {
    ExpressoManager::instance->Klik_Reset();
    match.SetTimeScale(1);
    PowerManager_Script::instance->ApplyToTimPemain();
    match.ApplySetting();
    match.ResetPenjagaan(false);
    // True once at most: with done 0 and a frequency of 0 it is false and nothing is stored; at
    // frequency 1 it is true and done is saved at once, so the next match finds 1 and gets false.
    match.isShowStadiumOptionsOnce = match.GetOpenStadiumAwal_Done() == 0 && match.GetOpeningGameFrekuensi() > 0;
    if (match.isShowStadiumOptionsOnce) match.SetOpenStadiumAwal_Done();
    SplashManager_Script::instance->Hide();
    match.StandKeepers();
    match.DisableArr({match.popupSplashInGame});
    match.MoveInArr({match.BtnExitOnGame});
    match.UpdateControlRebutInfo();
}

static void ReadyMan(Player_Script& man, InGameState_Script& match) {
    // In a challenge moment the men keep what they carry from before; the steps after this block
    // apply in both cases.
    if (!match.inGameExtended->isOnChallengeMoment()) {
        man.ForgetLastMatch();
        man.isPlayerTotalOff = false;
        man.ResetTriggerContent();
        man.ResetTriggerArahMataAngin();
    }
    man.inGame = match;
    man.isBekUtama = man.no == 0;
    man.shootLawanIterator = man.no;   // else the first shot of each would be alike
    man.isOnKickOffPosition = man.isOnSceneKhususPlayer = false;
    man.HideKerlapKerlipAtasKepala();
    man.object().setActive(true);
    man.InitPemanasan();
    man.ResetPlayerName();
    man.DropRoles();
}

// Smaller than StartGame: it neither enters the opening state nor stands the keepers, and it keeps
// the difficulty. The sequences end first, so that none goes on working with fields that have just
// been cleared.
void InGameState_Script::ForgetPlay() {
    EndSequences(*this);
    BeginPlayAnew(*this);
    ResetPenjagaan(false);
    ResetGoalCamera();
    isDisplayQuickSetting_AwalBabak = false;
    ForEachMan([&](Player_Script& man) { ReadyMan(man, *this); });
    inGameExtended->ResetMassalEkspresi();
}

// Called after ForgetLastMatch, which would otherwise put back those of these fields that belong
// to a reset part.
static void EnterOpening(InGameState_Script& match) {
    match.ControlAutonomouslyState = true;
    match.state = InGameState::OPENING_CEREMONY;
    match.stateChanging = match.openingCeremonyInit = true;
    match.prepareToKickOffStep = 0;
    match.GolCelebrationGoalerPre = AnyWarmUpCelebration();
    match.ResetGoalCamera();
}

static void ResetClock(const InGameState_Script& match) {
    ScorerTimeHUD& clock = *ScorerTimeHUD::instance;
    clock.Reset();
    // An ordinary match leaves here with its own multiplier; the lines after this are for a
    // challenge moment.
    if (!match.inGameExtended->isOnChallengeMoment()) return clock.SetMultiplierEffect();
    clock.SetMultiplierEffect_Challenge();
    match.DisableArr({match.popupTrainingModePenanda});
}

// These flags live in MatchClocks, so they have to be read after BeginAnew has reset that part. A
// stored value other than 1 counts as off.
static void ReadBannerSettings(MatchClocks& match) {
    match.enableBannerOnGame = Settingan::getBannerGameEnable() == 1;
    match.enableBannerOnGame_Training = Settingan::getBannerGameEnable_Training() == 1;
    match.enableBannerOnGame_Babak1 = Settingan::getBannerGameEnable_Babak1() == 1;
    match.enableBannerOnGame_Babak2 = Settingan::getBannerGameEnable_Babak2() == 1;
}

static void EndAllPauses(InGameState_Script& match) {
    match.inGameExtended->challengePause = false;
    match.EndPauses();
    match.DisableArr({match.inGameExtended->popupOnPause});
}

static void ResetControlMode(InGameState_Script& match) {
    match.SetTrainingGUIEnable(false);
    // The mode is written before its Apply call, which takes no argument and has only the field to
    // go by. The same holds for the ball size.
    match.modeControlMode = 1;
    match.Apply_Toggle_ControlMode();
    match.modeBallSize = 0;
    match.Apply_Toggle_BallSize();
    match.EnablePopupArahShoot_Val = true;   // so that it is really switched off
    match.EnablePopupArahShoot(false);
    match.inGameExtended->EnableDisableRendererArah_Pass(false);
}

// The percentages are set by hand and climb from 35 to 80 over StartGame, with LoadCosmetics
// filling 66 to 68 between its 65 and 70. A new step needs a number between its neighbours, or the
// bar would jump back.
static void ShowProgress(std::string_view step, int percent) {
    MatchManager_Script::instance->SetProgress(step, percent);
}

static void LoadCosmetics(int gameId) {
    ShowProgress("Init Game Props - Loading Celebration", 66);
    CelebrationManager_Script::instance->Load(gameId);
    ShowProgress("Init Game Props - Loading Dance", 67);
    DanceManager_Script::instance->Load(gameId);
    ShowProgress("Init Game Props - Loading Gol Texture", 68);
    // The remainder turns the draw into 0, 1 or 2; a 7 gives 1. The field is static, so all men
    // share the one result.
    Player_Script::GolCelebStyleCelebrationWaitTipe = chance.whole(0, 9) % 3;
    GolTextureManager_Script::instance->Load(true);
}

void InGameState_Script::StartGame() {
    const int gameId = ClassRuntime::instance->gameId;
    EndSequences(*this);
    // Everything below that sets a field of the match relies on this having run already.
    ForgetLastMatch(*this);
    inGameExtended->ResetGameControl();
    Camera_Script::instance->settingKamera = 0;

    ShowProgress("Init Game Props - Reset Player", 35);
    frame::Guarded("the reset before a match", [&] { ResetProps(*this); });
    AdsManager_Script::instance->HideBannerAll();
    ResetReloadVisibility_All();
    ShowProgress("Init Game Props - Reset Control", 40);
    ControlAutonomouslyState = true;
    Klik_Control_Assist_UI_Update();
    ShowProgress("Init Game Props - Update Coins", 45);
    store().UpdateCoinDkkValues();
    ShowProgress("Init Game Props - Retrieve Modals", 50);
    RefillMatchStock();
    isDisplayQuickSetting_AwalBabak = false;

    ShowProgress("Init Game Props - Reset Player State", 55);
    ForEachMan([&](Player_Script& man) { ReadyMan(man, *this); });
    EnterOpening(*this);
    ShowProgress("Init Game Props - Reset Timer", 60);
    ResetClock(*this);
    ShowProgress("Init Game Props - Reset Formation", 65);
    // The men are placed once ReadyMan has switched each of them on and dropped his roles, and
    // once the opening state is set.
    PlacePlayerToOpeningCeremony(OPENING_CEREMONY_STEP_WALKING);

    LoadCosmetics(gameId);
    ShowProgress("Init Game Props - Loading Inters", 70);
    AdsManager_Script::instance->LoadInterstitial(0);
    sphere->ResetSpecialEffects();
    DisableArr({popupMidhalfIklan});
    frame::Guarded("the pictures for goals", [&] { ApplyParticleGol(); });

    ShowProgress("Init Game Props - Save State", 75);
    if (!inGameExtended->isOnChallengeMoment()) store().setOpenStartGame(1);
    inGameExtended->EnableRendererCube(false);
    inGameExtended->ResetMassalEkspresi();
    ShowProgress("Init Game Props - Banner Stadium", 76);
    InitIklanStadium();
    ShowProgress("Init Game Props - Loading Koreo", 77);
    frame::Guarded("stands and speech bubbles", [&] {
        KoreoManager_Script::instance->ResetLoadState();
        KoreoManager_Script::instance->LoadOnStartGame();
        ExpressoManager::instance->Load(gameId);
    });

    EndAllPauses(*this);
    ShowProgress("Init Game Props - Loading Control Mode", 78);
    ChallengeModelManager::instance->EnablePlayerName(false);
    MatchManager_Script::instance->EnableNamaStadium(true);
    StadiumManager_Script::instance->Stop_Placement();
    ReadBannerSettings(*this);
    ResetControlMode(*this);
    ShowProgress("Init Game Props - Done", 80);
    FirebaseEventLog("match_or_training_open");
    ApplyFireEffectButton();
    ApplyGoalEffectButton();
}

void InGameState_Script::StopGame() {
    if (!AreTeamsReady()) return;   // the menus also open before there can have been a match
    EndSequences(*this);
    Klik_Training_Close();
    onTrainingMode = false;
    // After a challenge moment the flag is left as it was.
    if (!inGameExtended->isOnChallengeMoment()) playerLogicOff = true;
    EnablepopupCornerHelp(false);
    EnableSasaranCornerPlace(false);
    HidePopupPerformanceActivePlayer();
    DisableArr({popupScoreThin, popupToolbar, contentLegenda, kerlapKerlipAtasKepala});
    inGameExtended->EnablePlayerNameParent(false);
    ApplySettingGamepadOff();
    AudioManager_Script::instance->StopAudioYel2();
    inGameExtended->EnableRendererCube(false);
    ForEachMan([](Player_Script& man) { man.HideKerlapKerlipAtasKepala(); });
    inGameExtended->ResetMassalEkspresi();
}

// ---- what is remembered of a player's first matches

void InGameState_Script::SetOpenStadiumAwal_Done() { store().saveDataInt(TABLE_OPEN_STADIUM_AWAL, 1); }
int InGameState_Script::GetOpenStadiumAwal_Done() const { return store().getDataInt(TABLE_OPEN_STADIUM_AWAL, 0); }
// Takes no value but adds one to the stored count. ResetProps asks only whether it is above 0.
void InGameState_Script::SetOpeningGameFrekuensi() {
    store().saveDataInt(TABLE_OPENING_GAME_FREKUENSI, GetOpeningGameFrekuensi() + 1);
}
int InGameState_Script::GetOpeningGameFrekuensi() const { return store().getDataInt(TABLE_OPENING_GAME_FREKUENSI, 0); }
// Reader and writer must use the same key, or the count would stay at 0 and the help would never
// stop.
void InGameState_Script::SetDisplayHelp(int count) { store().saveDataInt("HELP", count); }
int InGameState_Script::GetDisplayHelp() const { return store().getDataInt("HELP", 0); }
