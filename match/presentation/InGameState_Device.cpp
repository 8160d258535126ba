/*
 * Measures how fast the machine draws and leaves out stadium detail on a weak one.
 * UpdateFPSAndDebug turns pictures and real time into fpsRecent; ValidateTuneUpNecessity weighs
 * that and the memory and, on Android, either opens the question or applies a yes given earlier.
 * Both answers pass through Optimize_Stadium_Dll, which sets the wish against the state of play,
 * to EnableStadiumDll, which does the switching. The open question holds game time until it is
 * closed.
 */
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/control/loop.hpp"
#include "engine/device/machine.hpp"
#include "engine/scene/loader.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "modes/InGameExtended.hpp"

namespace {

constexpr float kRateEvery_s = 3, kRateSmoothing = 0.1f;
constexpr float kTestLowFps = 11, kTuneUpBelowFps = 17;
constexpr int kTuneUpBelow_MB = 2000;
constexpr int kJudgedFromMinute = 5, kJudgedMinutes = 2;   // weak machines and beginners: from minute 0

/// The first row whose limit lies above the figure rates it.
struct DeviceRating {
    float below;
    const char *comment, *colour;
};
// The limits rise, and the last one lies above any real figure, so the search in ShowRating finds
// a row. Exactly 2000 MB is not below 2000 and rates as GOOD.
constexpr DeviceRating kMemoryRatings[] = {{2000, "LOW", "red"}, {3000, "GOOD", "gold2"}, {1e9f, "VERY GOOD", "green"}};
constexpr DeviceRating kFpsRatings[] = {
    {15, "VERY LOW", "red"}, {20, "LOW", "gold2"}, {25, "GOOD", "green"}, {1e9f, "VERY GOOD", "green"}};

void ShowRating(std::span<const DeviceRating> ratings, float figure, std::string_view unit, Text& value,
                Text& comment) {
    const DeviceRating& rating =
        *std::ranges::find_if(ratings, [&](const DeviceRating& row) { return figure < row.below; });
    value.text(text(int(figure), unit));
    comment.text(rating.comment);
    for (Text* label : {&value, &comment}) label->set("ink", rating.colour);
}

void ShowFpsRating(const MatchDevice& device) {
    ShowRating(kFpsRatings, device.fpsRecent, "", *device.popupOptimizationOnGame_FPS,
               *device.popupOptimizationOnGame_FPS_Comment);
}

void AnswerOptimisation(InGameState_Script& match, bool wanted) {
    // Both fields are set before the stadium is touched: Optimize_Stadium_Dll reads the wish,
    // EnableStadiumDll the mode.
    match.OptimizationNeedModeActive = wanted;
    match.OptimizationMode = MatchDevice::OPTIMIZATION_MODE_MANUAL;
    match.Optimize_Stadium_Dll();
    match.Klik_Optimization_Close();
}

}   // namespace

// ---- how many pictures a second ----

void InGameState_Script::UpdateFPSAndDebug() {
    timeSinceLastPicture += Clock::realDelta;
    // Time gathers until pictures arrive, then the average moves a tenth of the way: two pictures
    // in 0.1 s make 0.05, which takes 0.03 to 0.032.
    if (const int pictures = Loop::picturesSinceLastFrame())
        deltaTime = mix(deltaTime, std::exchange(timeSinceLastPicture, 0) / float(pictures), kRateSmoothing);
    CountPictures();
    // Until the first picture deltaTime is 0, and its inverse would be infinite.
    if ((timeToPrint += Clock::realDelta) <= kRateEvery_s || deltaTime <= 0) return;
    timeToPrint = 0;
    // The higher of the smoothed and the last counted rate is rounded up: 35.2 becomes 36.
    fpsRecent = std::ceil(std::max(1 / deltaTime, m_lastFramerate) - 0.01f);   // 35.000004 is 35
    if (isDisplayFpsDebug) fpsDebugText->text(text("FPS ", fpsRecent));
    if (isOpenOptimizationWindow) ShowFpsRating(*this);
    if (!isOnOptimize) return;
    popupOptimizeFpsText->text(text("FPS ", fpsRecent));
    fpsText->text(text(std::lround(1 / deltaTime)));
    fpsText2->text(text(std::lround(m_lastFramerate)));
}

bool MatchDevice::CountPictures() {
    m_timeCounter += Clock::realDelta;
    m_frameCounter += Loop::picturesSinceLastFrame();
    if (m_timeCounter < m_refreshTime) return false;
    // Divided by the real length, which may overshoot: 31 pictures in 1.04 s make 29.8.
    m_lastFramerate = float(m_frameCounter) / m_timeCounter;
    m_frameCounter = 0, m_timeCounter = 0;
    return true;
}

float InGameState_Script::GetFpsRecent() const { return IsOnTestLowFps ? kTestLowFps : fpsRecent; }

// ---- the offer of a plainer stadium ----

void InGameState_Script::ValidateTuneUpNecessity() {
    const bool littleMemory = Machine::memory_MB() < kTuneUpBelow_MB;
    const int from = littleMemory || (onTrainingMode && isOnTrainingGuideBeforeMatch_Started) ? 0 : kJudgedFromMinute;
    const int minute = ScorerTimeHUD::instance->minutes;
    // Little memory or the training guide is judged in minutes 0 and 1, the rest in 5 and 6.
    // Outside these validateTuneUpDone is left alone, so a later call can still judge.
    if (minute < from || minute >= from + kJudgedMinutes || Machine::platform() != "Android") return;
    validateTuneUpDone = true;
    if (!IsOnTestLowFps && fpsRecent >= kTuneUpBelowFps && !littleMemory) return;
    if (OptimizationNeedModeActive) Klik_Optimization_Manual_Yes();
    else Klik_Optimization_Show();
}

void InGameState_Script::Klik_Optimization_Show() {
    ShowRating(kMemoryRatings, float(Machine::memory_MB()), " MB", *popupOptimizationOnGame_MemSize,
               *popupOptimizationOnGame_MemSize_Comment);
    ShowFpsRating(*this);
    popupOptimizationOnGame_Info->translate("INFO_OPTIMIZATION_NEED");
    popupOptimizationOnGame->setActive(true);
    // Lets UpdateFPSAndDebug renew the figure in the window; it counts real time, so the hold does
    // not stop it.
    isOpenOptimizationWindow = true;
    optimizationHold = slowTo(0);   // the question covers the pitch: nobody is to concede behind it
}

void InGameState_Script::Klik_Optimization_Close() {
    DisableArr({popupOptimizationOnGame, HelpPenandaLingkaranMerah});
    isOpenOptimizationWindow = false;
    optimizationHold.release();
}

void InGameState_Script::Klik_Optimization_Manual_Yes() { AnswerOptimisation(*this, true); }
void InGameState_Script::Klik_Optimization_Manual_No() { AnswerOptimisation(*this, false); }

void InGameState_Script::Optimize_Stadium_Dll() {
    // The plain stadium needs the wish for it and either the state PLAYING or a challenge;
    // otherwise the detail comes back.
    const bool playRests = state != PLAYING && !InGameExtended::instance->isOnChallenge();
    EnableStadiumDll(!OptimizationNeedModeActive || playRests);
}

void InGameState_Script::EnableStadiumDll(bool val) {
    // A value already in force ends here, so repeated calls do not run the whole switch again. The
    // field starts as true, so a first call with true changes nothing.
    if (std::exchange(EnableStadiumDll_Val, val) == val) return;
    auto& stadium = *StadiumManager_Script::instance;
    optimize_Eksterior->setActive(val);
    optimize_StadiumBanner->setActive(val);
    if (val) {
        HideStadiumPagar();
        stadium.ShowPenontonSelected();
        stadium.RestoreStadium();
        if (OptimizationMode == OPTIMIZATION_MODE_MANUAL) stadium.Test_SkinNormal();
    } else {
        stadium.Test_SkinLite();
        stadium.Test_SkinUniform(1);
        stadium.HidePenontonAll();
        stadium.ForceBloomOff();
        ShowStadiumPagar();
    }
}

void InGameState_Script::HideStadiumPagar() {
    if (PAGAR_ENABLED) DisableArr({stadiumPagarCurrent});
}

void InGameState_Script::ShowStadiumPagar() {
    if (!PAGAR_ENABLED) return StadiumManager_Script::instance->LoadStadiumMini();
    // Loaded on first use and kept; later calls just switch it on.
    if (!stadiumPagarCurrent) stadiumPagarCurrent = SceneFile::load("scenes/StadiumPagar.xml", *stadiumPagarParent);
    stadiumPagarCurrent->setActive(true);
}
