/*
 * Carries table soccer from start-up through its scenes. StartAsync prepares looks, goals and
 * extra pucks and asks for the loading scene; from then on ChangeScene sets scene and
 * sceneChanged, and the next onUpdate lets LoadScene call the matching Enter method. Stretches
 * that take time run as coroutines beside the frame loop. The rest serves other steps: the advert
 * pattern, pausing, computer players, switching objects and windows, and delayed event logging.
 */
#include "sidegame/LevelController.hpp"

#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "config/Settingan.hpp"
#include "core/GlobalClass.hpp"
#include "core/MyLogger.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/widgets.hpp"
#include "monetisation/AdsManager_Script.hpp"
#include "sidegame/Bat.hpp"
#include "sidegame/Puck.hpp"

void LevelController::onStart() {
    splashExit->setActive(false);
    isApplyThemeOnceAtFirstAuto = true;
    start(StartAsync());
}

Routine LevelController::StartAsync() {
    co_await GameSeconds(0.5f);
    // Not for a connection that has dropped: there would be nothing to press meanwhile.
    co_await Until(FirebaseManagement::HasBeenOnLine);
    // There is no wait from here to the end, so the goals, puck pool, ball effects and theme are
    // all handled before a later onUpdate enters the loading scene.
    RestoreLooks();
    mode = MODE_HUMAN_VS_COMPUTER;
    SelectGolEffect(GetGolEffectsSelected());
    ListenToGoals();
    myAudio = object().get<Source>();
    ChangeScene(SCENE_LOADING);
    BuildPuckPool();
    ApplyEffectsBola();
    ThemeLoad();
}

// One handler serves all goals, since the event brings the owner along. The components are kept in
// Goals so that onDisable can unsubscribe them.
void LevelController::ListenToGoals() {
    if (goals.empty()) logLine("No goals present, create a goal for each player");
    for (const auto& goal : goals)
        Goals.emplace_back(goal->get<Goal>())->GoalScoredEvent.Subscribe(this, [this](Player owner) {
            PlayerGoal1_GoalScoredEvent(owner);
        });
}

// The handlers capture this, so they must go before the controller does. A goal may already be
// gone by then, hence the test.
void LevelController::onDisable() {
    for (const auto& goal : Goals)
        if (goal) goal->GoalScoredEvent.Unsubscribe(this);
}

void LevelController::BuildPuckPool() {
    // Eleven pucks, from the middle row outwards. Each has a row of its own, so no two start at
    // the same place even when their random columns agree.
    for (const float y : {0.f, 1.f, -1.f, 2.f, -2.f, 3.f, -3.f, 4.f, -4.f, 5.f, -5.f}) {
        Puck& puck = *multiBallAvailable.emplace_back(clone(multiBallTemplate, *multiBallParent));
        // The puck is already in the list, so the names run from extra-1 to extra-11.
        puck.object().name(text("extra-", multiBallAvailable.size()));
        puck.InitialPosition = {float(chance.whole(-1, 1)), y, puck.object().position().z};
        puck.ResetPosition();
    }
}

void LevelController::onUpdate() {
    // Entering comes first, so a game that starts in this frame also gets its first RunGame in it.
    if (sceneChanged) LoadScene();
    if (scene == SCENE_GAME) RunGame(Clock::delta);
    // If RunGame has just asked for this scene, sceneChanged is still set and the notice waits
    // until LoadScene has entered it. The exchange comes last in the condition, so the flag is
    // touched only in this scene and LeadToWinner starts once until the flag is cleared.
    if (scene == SCENE_WIN_ANTARA && !sceneChanged && !std::exchange(isWinAntaraDone, true))
        notice.restart(LeadToWinner());
}

// ---- scenes ---------------------------------------------------------------------------------------------------------

void LevelController::ChangeScene(int sceneVal) {
    // Only a request: when two come before the next frame, the later one wins and the earlier
    // scene is never entered. Without a controller the number is set but nothing is flagged.
    scene = sceneVal;
    if (instance) instance->sceneChanged = true;
}

void LevelController::LoadScene() {
    Click();
    // Cleared before the scene is entered, so that a ChangeScene called from an Enter method is
    // kept for the next frame.
    sceneChanged = false;
    switch (scene) {
    case SCENE_LOADING:     return void(start(SimulateLoading()));
    case SCENE_MODE:        return EnterWizard();
    case SCENE_GAME:        return EnterGame();
    case SCENE_WIN_ANTARA:  return EnterNotice();
    case SCENE_WINNER:      return EnterWinner();
    case SCENE_RESULT_COIN: return EnterCoins();
    }
}

// Runs the bar by time alone: 25 steps of 0.05 s make 1.25 s. The percentage goes 0, 4, 8 up to
// 96, and the wizard follows instead of 100.
Routine LevelController::SimulateLoading() {
    constexpr int kSteps = 25;
    constexpr double kStep_s = 0.05;
    popupInitial->setActive(true);
    const double began_s = Clock::now;
    for (int step = 0; step < kSteps; ++step) {
        progressTimLoad = float(step * 100 / kSteps);
        // Each wait aims at a fixed moment counted from the beginning. If the first step ends at
        // 0.06 s instead of 0.05, the second waits 0.04 s and still aims at 0.10.
        co_await GameSeconds(float(began_s + (step + 1) * kStep_s - Clock::now));   // frames do not add to the time
    }
    ChangeScene(SCENE_MODE);
}

void LevelController::onLate() {
    if (!popupInitial->active()) return;
    progressValue->text(text(" ", int(std::ceil(progressTimLoad)), " %"));
    // The bar covers 80 % of the remaining way in each frame: from 0 towards 0.04 it first goes to
    // 0.032.
    progressBar->value(mix(progressBar->value(), progressTimLoad / 100, 0.8f));
}

void LevelController::EnterWizard() {
    bgUI->setActive(true);
    popupInitial->setActive(false);
    currentIndex = TAB_VS;
    PrepareWizard();
    MoveInArr({popupWizard});
    // Must come before the test below, which reads the state that this call sets for the current
    // visit.
    AdvanceAdvertPattern();
    // Old banners go first; hiding them after the block below would also take away the new one.
    HideBanners();
    if (Settingan::getEnableBanner_Challenge() == 1 && iklanDisplayPatternStateCurrent) {
        AdsManager_Script::instance->ShowBannerSmart(AdsManager_Script::BOTTOM, GlobalClass::GAME_ID_CHALLENGE_2D);
        AdsManager_Script::instance->LoadInterstitial(GlobalClass::GAME_ID_CHALLENGE_2D);
    }
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
}

// Decides whether this visit to the wizard has adverts. With the pattern 1-0-0 the visits give
// yes, no, no, yes and so on. If patterns are switched off or the list is empty, the answer stays
// yes and the visit is not counted.
void LevelController::AdvanceAdvertPattern() {
    iklanDisplayPatternStateCurrent = true;
    if (Settingan::getIklanPatternEnable() != 1) return;
    auto& pattern = skemaIklanDisplayPatternPatternChallengeArr;
    // A setting that gives no numbers leaves the pattern already held in force.
    if (const auto given = Utiliti::splitToIntArr(Settingan::getIklanPatternNumEnable(), "-"); given && !given->empty())
        pattern = *given;
    if (pattern.empty()) return;
    iklanDisplayPatternStateCurrent = pattern[size_t(iklanDisplayPatternCounterCurrent++) % pattern.size()] == 1;
}

// ---- for menus other than the wizard --------------------------------------------------------------------------------

void LevelController::PauseGame() {
    MyLogger2D::LogDev("Pauseing game");
    // Time is held at 0 before the event goes out, so listeners already find the game stopped.
    // ResumeGame likewise lets go before it tells them.
    paused = slowTo(0);
    GamePausedEvent.Raise(*this);
}

void LevelController::ResumeGame() {
    MyLogger2D::LogDev("Resuming game");
    paused.release();
    GameResumedEvent.Raise(*this);
}

bool LevelController::SetAIDifficulty(std::string_view _name) {
    // Without a table of difficulties or with an unknown name nothing changes, neither the
    // settings nor the computers at play.
    const auto* setting = AIDifficulty::Instance ? AIDifficulty::Instance->GetDifficultySetting(_name) : nullptr;
    if (!setting) return false;
    CurrentSettings.Player1AISetting = CurrentSettings.Player2AISetting = _name;
    for (const auto& computer : AIBats) computer->CurrentDifficulty = *setting;
    return true;
}

void LevelController::MakeAIPlayer(Bat& _bat, std::string_view _AISettingName) {
    BatAI& computer = _bat.object().add<BatAI>();
    _bat.IsAI = computer.AIEnabled = true;
    computer.mController = this;
    // Switched off before the check, so that a component without difficulty settings stays idle if
    // the check stops the setup here.
    computer.setEnabled(bool(AIDifficulty::Instance));   // it cannot play before it is set up
    check(bool(AIDifficulty::Instance), "AIDifficulty settings is not available, add one in the editor");
    // An unknown name is passed over: the component then keeps the difficulty it was created with.
    // Init follows only after controller and difficulty are in place.
    if (const auto* setting = AIDifficulty::Instance->GetDifficultySetting(_AISettingName))
        computer.CurrentDifficulty = *setting;
    AIBats.emplace_back(computer);
    computer.Init();
    MyLogger2D::LogDev("AI Player Set");
}

// ---- small things that all steps use --------------------------------------------------------------------------------

void LevelController::Click() { AudioManager_Script::instance->PlayAudioKlik(); }
void LevelController::HideBanners() { AdsManager_Script::instance->HideBannerAll(); }

// Switches on the one at posisi and all others off. With three objects and posisi 1 only the
// middle one stays on; an index outside the list switches all off.
void LevelController::ActivateAt(Objects arr, int posisi) {
    for (size_t i = 0; i < arr.size(); ++i) arr[i]->setActive(int(i) == posisi);
}

void LevelController::MoveInArr(std::initializer_list<Ref<Popup>> arrKomponen) {
    for (const auto& window : arrKomponen) window->open();
}

void LevelController::MoveOutArr(std::initializer_list<Ref<Popup>> arrKomponen) {
    for (const auto& window : arrKomponen) window->close();
}

void LevelController::FirebaseEventLog(std::string_view nama) {
    // Sent only in production. The empty parameter makes SendEvent choose the plain event, and the
    // 0 is then not used.
    if (GlobalClass::MODE_APP == GlobalClass::MODE_PRODUCTION) FirebaseEventLog(nama, "", 0);
}

// This overload does not look at the mode. It drops the event when the controller's object is
// inactive.
void LevelController::FirebaseEventLog(std::string_view nama, std::string_view param, int value) {
    if (object().active()) start(SendEvent(text("mss_", nama), std::string(param), value));
}

// The texts are taken by value because the routine goes on after its caller has returned; views
// could point to text that is gone after the wait.
Routine LevelController::SendEvent(std::string nama, std::string param, int value) {
    co_await GameSeconds(1.2f);
    if (param.empty()) FirebaseManagement::LogEvent(nama);
    else FirebaseManagement::LogEventWithValue(nama, param, value);
}
