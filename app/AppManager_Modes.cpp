/*
 * Moves the game between menus and play by setting the logic rate, the match's running state and
 * the scene objects that are active. LoadAppGame and LoadAppChallenge lead into play; LoadAppMenu
 * stops the match, clears the score and brings the menu back. The switching of objects goes mostly
 * through turn, which passes over empty references, so a scene may lack some of them. The last
 * part keeps a stored list of competitions that still have to be reloaded.
 */
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "app/commentary_phrases.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/control/loop.hpp"
#include "engine/device/preferences.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/presentation/CameraManager_Script.hpp"
#include "monetisation/AdsManager_Script.hpp"

constexpr int kMatchFrames = 35, kMenuFrames = 27;   // logic frames a second

/// The target rate falls with the machine's memory: weak machines draw fewer pictures, and the game keeps its pace.
static void SetPace(int frames, int targetRate) {
    world.rate(frames);
    // Only drawing is limited; the logic keeps its full rate. At 35 logic frames a target of 30
    // sets a limit of 30, while a target of 60 passes 0, which sets none.
    Loop::picturesAtMost(targetRate < frames ? targetRate : 0);
}
void AppManager_Script::SetMenuPace() { SetPace(kMenuFrames, GlobalClass::GetTargetFrameRate_Menu()); }
void AppManager_Script::SetMatchPace() { SetPace(kMatchFrames, GlobalClass::GetTargetFrameRate()); }

static void turn(std::initializer_list<Ref<Object>> parts, bool on) {
    for (const auto& part : parts)
        if (part) part->setActive(on);
}

// ---- into a match and back ------------------------------------------------------------------------------------------

void AppManager_Script::LoadAppGame() {
    SetMatchPace();
    auto& match = *InGameState_Script::instance;
    auto& hub = *MatchManager_Script::instance;
    match.OnGameMode = true;
    hub.SetProgress("Init Player..", 20);
    match.Init3DProps();
    hub.SetProgress("Init Game Props..", 25);
    match.StartGame();
    // The exchange yields the old flag and leaves it true, so the cameras restart on the first
    // match after it was false and not on later ones.
    if (!std::exchange(refreshCameraDone, true))
        if (auto* cameras = CameraManager_Script::instance.get()) cameras->RestartMain();
    EnablePropsOnGameNormal();
}

void AppManager_Script::LoadAppChallenge() {
    // Does not call StartGame as LoadAppGame does: ShowFormTimChallenge_Next opens the challenge
    // or the penalties itself after this returns.
    SetMatchPace();
    HideMenu();
    auto& match = *InGameState_Script::instance;
    match.OnGameMode = true;
    match.Init3DProps();
    MatchManager_Script::instance->UpdateMatLogoKitaLawan();   // else the stadium shows the last match's crests
    EnablePropsOnGameNormal();
    // Has to follow the normal set, which turns modelCollection off; this one turns it on again.
    // In the other order a challenge would be played without it.
    EnablePropsOnChallengeOrPinalti();
}

void AppManager_Script::LoadAppMenu(bool showHomeRank) {
    SetMenuPace();
    SplashManager_Script::instance->Hide();
    ShowMenu();
    auto& match = *InGameState_Script::instance;
    // The frame update reads this flag and refreshes the glow of the home screen only while it is
    // false.
    match.OnGameMode = false;
    match.StopGame();
    SilenceCommentator();
    LoadCoin();
    if (showHomeRank) Klik_ShowRank();
    else Klik_ShowHome();
    if (Settingan::getEnableSoundMenu() == 1) AudioManager_Script::instance->PlayAudioMenu_Asynced(false);
    if (auto* clock = ScorerTimeHUD::instance.get()) clock->Reset();
    // Cleared after StopGame, so no score of the finished match is carried into the next one.
    match.score_kita = match.score_lawan = match.bFirstHalf = 0;
    DisablePropsOnMenu();
    if (auto* adverts = AdsManager_Script::instance.get()) adverts->HideBannerAll();
}

// ---- what is on in each ---------------------------------------------------------------------------------------------

static void EnableStadium(bool on) {
    if (auto* stadium = StadiumManager_Script::instance.get()) stadium->EnableStadiumAktif(on);
}
void AppManager_Script::DisablePropsOnMenu() {
    EnableStadium(false);
    turn({stadiumBasic, pemain3D, ChallengeProps, podiumSelebrasi, chatLine, modelCollection}, false);
}
void AppManager_Script::EnablePropsOnGameNormal() {
    turn({modelCollection}, false);
    turn({pemain3D, stadiumBasic}, true);
    EnableStadium(true);
}
void AppManager_Script::EnablePropsOnChallengeOrPinalti() { turn({pemain3D, modelCollection, ChallengeProps}, true); }
void AppManager_Script::DisableStadiumPropsOnPlayGame() { turn({modelCollection}, false); }

/// Records and managers that only menus need rest while somebody plays.
void AppManager_Script::OptimizeUnusedObjectOnPlaying(bool val) {
    // The exchange stores the new state and yields the old one, so a repeated call returns before
    // the walk over the teams.
    if (val == std::exchange(optimizeUnusedObjectOnPlaying_Val, val)) return;
    const auto* runtime = ClassRuntime::instance.get();
    for (const auto& team : BundleManager_Script::instance->listTeam) {
        const bool plays = runtime && (team->id == runtime->teamKitaId || team->id == runtime->teamLawanId);
        // With teams 5 and 9 in play, false rests each record except these two, which are left as
        // they are. True wakes them all. Without a runtime no team counts as playing, so false
        // rests every record.
        if (val || !plays) team->object().setActive(val);
    }
    turn({profileManagerObj, imagePirckerManagerObj, pilihTimManagerObj, pilihTimUmumManagerObj, videoCustomManagerObj},
         val);
}

void AppManager_Script::ShowMenu() { turn({formMenu}, true); }
void AppManager_Script::HideMenu() { turn({formMenu}, false); }
void AppManager_Script::ShowInit() { turn({formInitial}, true); }
void AppManager_Script::HideInit() { turn({formInitial}, false); }
void AppManager_Script::Klik_CanvasMain_Toggle(bool enable) { turn({canvasMain}, enable); }

void AppManager_Script::DisableAllExcept(const std::vector<Ref<Popup>>& panels, int posisi) {
    // An index outside the list, such as -1, opens nothing and hides every panel. The entries are
    // used without a test, so each must hold a panel.
    for (int i = 0; i < int(panels.size()); ++i) {
        if (i == posisi) panels[i]->open();
        else panels[i]->hide();
    }
}

// ---- competitions that were asked for before they had loaded --------------------------------------------------------

void AppManager_Script::GetStateMustReloading() {
    const std::string stored = GlobalClass::instance->getData(TABLE_MUST_RELOADING, "");
    if (stored.size() <= 1) return;
    // Adds to the map without clearing it, so ids noted since the last read survive. Text that
    // cannot be split gives an empty list and adds nothing.
    for (const int id : Utiliti::splitToIntArr(stored, ";").value_or(std::vector<int>())) mapMustReloading[id] = id;
}

void AppManager_Script::SaveStateMustReloading(int gameId) {
    // The stored ids are read first because the save below replaces the whole entry. With 12 and
    // 15 stored, adding 20 in a fresh session writes all three; without this read it would write
    // 20 alone. An id that is already there stays single, as it is the key of the map.
    GetStateMustReloading();
    mapMustReloading[gameId] = gameId;
    std::vector<int> ids;
    for (const auto& [id, same] : mapMustReloading) ids.push_back(id);
    GlobalClass::instance->saveData(TABLE_MUST_RELOADING, Utiliti::listToString(ids, ";"));
}

// Empties the preference store at once, without asking the player.
void AppManager_Script::Klik_ClearAll() { Preferences::clear(); }
