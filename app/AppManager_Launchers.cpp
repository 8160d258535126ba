/*
 * Leads from the menus into competitions, challenges and table soccer. A competition goes through
 * SelectMatch to the team choice or to the match hub. A challenge goes through StartChallenge to a
 * form with both teams, and ShowFormTimChallenge_Next then starts play. InGameExtended's
 * challengeGameId carries the chosen challenge between these steps, so it is written before the
 * form opens. Table soccer passes by form and hub: it loads a scene of its own, and its back
 * handler undoes what the entry switched off.
 */
#include "app/AppManager_Script.hpp"
#include "app/AudioManager_Script.hpp"
#include "competitions/MatchManager_Script.hpp"
#include "competitions/OnFromHere.hpp"
#include "config/Bahasa.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleMatch.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassRuntime.hpp"
#include "content/PilihTimManager_Script.hpp"
#include "core/AppRating.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/CelebrationManager_Script.hpp"
#include "cosmetics/DanceManager_Script.hpp"
#include "cosmetics/GoalEffectsManager_Script.hpp"
#include "cosmetics/KoreoManager_Script.hpp"
#include "engine/device/machine.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/BonusManager_Script.hpp"

// A manager without an instance is passed over, and the others still load their choices for this
// game.
static void LoadOptions(int gameId) {
    if (auto* options = CelebrationManager_Script::instance.get()) options->Load(gameId);
    if (auto* options = GoalEffectsManager_Script::instance.get()) options->Load(gameId);
    if (auto* options = DanceManager_Script::instance.get()) options->Load(gameId);
}

// ---- one key goes on ------------------------------------------------------------------------------------------------

void AppManager_Script::Klik_Play() {
    Klik_ShowHome(SHOW_HOME_MATCH);   // where the way back leads
    OnFromHere::Open();
}

// The test for a current match comes before HideHome, so a call without one leaves the home screen
// standing instead of hiding it with nothing to follow.
void AppManager_Script::ShowNextMatch() {
    const ClassRuntime& match = *ClassRuntime::instance;
    if (!match.currentMatch) return;
    HideHome();
    auto& hub = *MatchManager_Script::instance;
    hub.Show();
    // The assignment inside the call keeps hub.step equal to the page that is shown. It follows
    // Show(), so page 2 is what the player ends up with.
    if (match.tipe == GlobalClass::SOCCER_TIPE_CLASICO) hub.ShowUI(hub.step = 2);   // where both teams stand
}

void AppManager_Script::NameNextMatch() {
    if (nextMatchText) nextMatchText->text(OnFromHere::NextMatch());
}

// ---- competitions ---------------------------------------------------------------------------------------------------

/// A league takes the player's favourite without asking, where that one plays.
static bool HasTeam(int gameId) {
    // -1 is the fallback handed to the store, so another value means that this game has its team
    // already, and that choice is kept.
    auto& store = *GlobalClass::instance;
    if (store.getTimJagoan(gameId, -1) != -1) return true;
    const auto& league = ClassRuntime::instance->currentMatch;
    const int favourite = store.getTimJagoanHome(-1);
    // The league pointer is tested before it is asked for the team. Outside a league the answer is
    // false, and the player has to choose.
    if (ClassRuntime::instance->tipe != GlobalClass::SOCCER_TIPE_LIGA || !league || !league->isContainsTeam(favourite))
        return false;
    // Stored under this game's id, so the next visit ends at the first test above.
    store.setTimJagoan(gameId, favourite);
    return true;
}

void AppManager_Script::Klik_Choose_Game(int gameId) {
    AudioManager_Script::instance->PlayAudioKlik();
    SelectMatch(gameId);
}

void AppManager_Script::SelectMatch(int gameId) {
    HideHome();
    // HasTeam reads tipe and currentMatch from ClassRuntime, so the new id has to be set before it
    // is called.
    ClassRuntime::instance->SetGameId(gameId);
    LoadOptions(gameId);
    // HasTeam can store a team as a side effect. Say that a league has no team yet and the home
    // favourite 7 plays in it: 7 is stored, HasTeam returns true and the team choice is skipped.
    // If 7 does not play there, the flag is true and the choice opens.
    isEarlyOpeningMatch = !HasTeam(gameId) && ClassRuntime::instance->tipe != GlobalClass::SOCCER_TIPE_CLASICO;
    // Counts only when no team has to be chosen: the team choice comes first in the chain below.
    const bool goesOn = OnFromHere::HasOpened();
    if (isEarlyOpeningMatch) PilihTimManager_Script::instance->Show();
    else if (goesOn) ShowNextMatch();
    else MatchManager_Script::instance->Show();
    if (canvasInGame) canvasInGame->setActive(true);
}

// ---- challenges -----------------------------------------------------------------------------------------------------

void AppManager_Script::StartChallenge(int gameId) {
    // The form and ShowFormTimChallenge_Next both take the id from here.
    InGameExtended::instance->challengeGameId = gameId;
    ShowFormTimChallenge();
}
void AppManager_Script::_Click_ChallengeVolley() { StartChallenge(GlobalClass::GAME_ID_CHALLENGE_VOLLEY); }
void AppManager_Script::_Click_Pinalti() {
    // Set before StartChallenge, because with the hub open that call can run right through the
    // form to _Click_Pinalti_Open.
    InGameState_Script::instance->pinaltiMode = InGameState_Script::PINALTI_MODE_LATIHAN;
    StartChallenge(GlobalClass::GAME_ID_CHALLENGE_PINALTI);
}
void AppManager_Script::_Click_ChallengeBarvek() { StartChallenge(GlobalClass::GAME_ID_CHALLENGE_BICYCLE); }
void AppManager_Script::_Click_ChallengeHeading() { StartChallenge(GlobalClass::GAME_ID_CHALLENGE_HEADING); }
void AppManager_Script::_Click_ChallengeFreeKick() { StartChallenge(GlobalClass::GAME_ID_CHALLENGE_FREEKICK); }
void AppManager_Script::_Click_ChallengeBananaKick() { StartChallenge(GlobalClass::GAME_ID_CHALLENGE_BANANA); }
void AppManager_Script::_Click_ChallengeGoldenMoments() {
    momenType = MOMEN_DEFAULT;
    StartChallenge(GlobalClass::GAME_ID_CHALLENGE_MOMENTS);
    ScorerTimeHUD::instance->Reset();
}
// Shares its game id with the key above; momenType alone tells them apart. Both keys therefore
// write it, or the choice of the last visit would remain.
void AppManager_Script::_Click_ChallengeGoldenMoments_CornerKick() {
    momenType = MOMEN_CORNER_KICK;
    StartChallenge(GlobalClass::GAME_ID_CHALLENGE_MOMENTS);
    ScorerTimeHUD::instance->Reset();
}
void AppManager_Script::_Click_ChallengeFreeKickAsKiper() {
    StartChallenge(GlobalClass::GAME_ID_CHALLENGE_FREEKICK_KIPER);
}

/// Who plays whom, before a challenge begins.
void AppManager_Script::ShowFormTimChallenge() {
    auto& runtime = *ClassRuntime::instance;
    auto& extended = *InGameExtended::instance;
    // Read once and used twice: here for what has to be remembered, and at the end to decide
    // whether the form waits for the player.
    const bool fromHub = MatchManager_Script::instance->isOnGameSquare;
    // Has to come before SetGameId, which replaces the hub's game with the challenge.
    if (fromHub) gameIdOnGameSquare = runtime.gameId;
    else InGameState_Script::instance->isOnChallengeBeforeRealMatch = false;   // due before a match that he has left
    runtime.SetGameId(extended.challengeGameId);
    OnFromHere::FillTeams();

    // A missing team is passed over, since the form may open before both are chosen.
    // ShowFormTimChallenge_Next is the step that insists on both.
    const auto showTeam = [](const Ref<BundleTeam>& team, const Ref<Widget>& name, const Ref<Widget>& logo) {
        if (!team) return;
        name->text(team->getNamaTim());
        if (const auto picture = BundleManager_Script::instance->GetLogoTeam(team->logo)) logo->picture(picture);
    };
    showTeam(runtime.teamBundleKita, formTimChallengeNamaKita, formTimChallengeLogoKita);
    showTeam(runtime.teamBundleLawan, formTimChallengeNamaLawan, formTimChallengeLogoLawan);
    formTimChallengeTitle->text(text(extended.GetChallengeNameFull(), " Challenge", extended.KindOfMoment()));
    formTimChallenge->show();
    if (canvasInGame) canvasInGame->setActive(true);
    extended.EnablePlayerNameParent(true, 0);
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
    // From the home screen the form now waits for a key. From the hub it goes on at once; should
    // Next refuse, the form stays open under the splash message.
    if (!fromHub) return;
    ShowFormTimChallenge_Next();
    InGameState_Script::instance->Klik_Training_Close();
}

void AppManager_Script::ShowFormTimChallenge_Next() {
    auto& runtime = *ClassRuntime::instance;
    // Both tests come before anything is changed, so a refused start leaves the form open for
    // another try.
    if (!runtime.teamBundleKita || !runtime.teamBundleLawan)
        return SplashManager_Script::instance->Show(Bahasa::Translate("PILIH_TIM_WAJIB"), 3);
    if (!InGameExtended::instance->initDone || !InGameState_Script::instance->AreTeamsReady())   // in the first seconds
        return SplashManager_Script::instance->Show(Bahasa::Translate("PLEASE_WAIT"), 2);
    formTimChallenge->hide();
    OnFromHere::NoteTeams();
    LoadAppChallenge();
    const int gameId = InGameExtended::instance->challengeGameId;
    // Taken from challengeGameId once more, so the challenge that opens is the one whose key was
    // pressed, whatever id the runtime held while the form was open.
    runtime.SetGameId(gameId);
    LoadOptions(gameId);
    if (gameId == GlobalClass::GAME_ID_CHALLENGE_PINALTI) InGameState_Script::instance->_Click_Pinalti_Open();
    else InGameExtended::instance->Klik_Challenge_Open();
    if (auto* stands = KoreoManager_Script::instance.get())
        frame::Guarded("the choreography", [&] {
            stands->ResetLoadState();
            stands->LoadOnStartGame();
        });
}

void AppManager_Script::ShowFormTimChallenge_Switch() {
    auto& runtime = *ClassRuntime::instance;
    if (!runtime.teamBundleKita || !runtime.teamBundleLawan)   // one team alone would end up on both sides
        return SplashManager_Script::instance->Show(Bahasa::Translate("PILIH_TIM_WAJIB"), 3);
    // Both ids are read before either side is written; otherwise the second call could get the
    // team that the first has just set. With 5 against 9, ours is 5 and theirs is 9, and the
    // result is 9 against 5.
    const int ours = runtime.teamKitaId, theirs = runtime.teamLawanId;
    runtime.SetPropsKita(theirs);
    runtime.SetPropsLawan(ours);
    // Opening the form again brings the names and crests in line with the swapped sides.
    ShowFormTimChallenge();
}
void AppManager_Script::ShowFormTimChallenge_Back() { formTimChallenge->close(); }

// ---- table soccer ---------------------------------------------------------------------------------------------------

void AppManager_Script::_Click_Challenge2DKick() {
    InGameExtended::instance->challengeGameId = GlobalClass::GAME_ID_CHALLENGE_2D;
    ClassRuntime::instance->SetGameId(GlobalClass::GAME_ID_CHALLENGE_2D);
    // False stands for playing: the menu managers and the team records not in use are switched
    // off. The way back passes true.
    OptimizeUnusedObjectOnPlaying(false);
    if (gameUtama) gameUtama->setActive(false);
    HideMenu();
    SetMatchPace();
    // The test keeps a second press from loading another copy while the first scene is still
    // there.
    if (!soccer2D) soccer2D = SceneFile::load("scenes/table-soccer.xml", *game2D);   // afresh at each entry
    game2D->setActive(true);
    AudioManager_Script::instance->PauseAudioBackground();
}

void AppManager_Script::_Click_Challenge2D_Back() {
    // The scene is destroyed rather than hidden, so the state of a finished game does not reach
    // the next entry. Main game, menu pace and menu then return, while the music also needs its
    // setting to be 1.
    if (soccer2D) destroy(soccer2D);
    if (gameUtama) gameUtama->setActive(true);
    if (game2D) game2D->setActive(false);
    OptimizeUnusedObjectOnPlaying(true);
    SetMenuPace();
    ShowMenu();
    UpdateChallengeAchievementLevel();
    if (Settingan::getEnableSoundMenu() == 1) AudioManager_Script::instance->PlayAudioMenu_Asynced(false);
}

// ---- the first day --------------------------------------------------------------------------------------------------

void AppManager_Script::ApplyPengaturanChallengeLock() {
    // Three conditions have to meet: the setting is 1, a bonus manager exists and its day number
    // is below 2. Day 1 is covered and day 2 is open; without a bonus manager the covers stay off.
    auto* bonus = BonusManager_Script::instance.get();
    const bool covered = Settingan::getChallengeDownload_Enable() == 1 && bonus && bonus->GetDayNumOfBonus() < 2;
    for (const auto& label : {ChVis_ContentMenu_Text, ChVis_ContentMenu_Mini_Text})
        if (label) label->text(Bahasa::Translate("INFO_UNLOCK_CHALLENGE_TOMORROW"));
    // Sets the covers both ways, so a later call also takes them away once the day or the setting
    // has changed.
    for (const auto& cover : {ChVis_ContentMenu, ChVis_ContentMenu_Mini})
        if (cover) cover->setActive(covered);
}

void AppManager_Script::Klik_Challenge_Download() {
    // The package name fills the {0} of the store address. An empty name is caught before the link
    // is tried, and either failure ends in the log, with no message to the player.
    const std::string package = Settingan::getChallengeDownload_Android();
    if (package.empty() || !Machine::openLink(Utiliti::replace(AppRating::AndroidRatingURI, "{0}", package)))
        logLine("The store page of the challenges (\"", package, "\") could not be opened");
}
