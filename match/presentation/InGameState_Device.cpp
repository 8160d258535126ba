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
constexpr float kNoAdvertsAbove_percent = 60;

/// The first row whose limit lies above the figure rates it.
struct DeviceRating {
    float below;
    const char *comment, *colour;
};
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

/// True when an interval is full: its rate then stands in m_lastFramerate.
bool CountPictures(MatchDevice& device) {
    device.m_timeCounter += Clock::realDelta;
    device.m_frameCounter += Loop::picturesSinceLastFrame();
    if (device.m_timeCounter < device.m_refreshTime) return false;
    device.m_lastFramerate = float(device.m_frameCounter) / device.m_timeCounter;
    device.m_frameCounter = 0, device.m_timeCounter = 0;
    return true;
}

void AnswerOptimisation(InGameState_Script& match, bool wanted) {
    match.OptimizationNeedModeActive = wanted;
    match.OptimizationMode = MatchDevice::OPTIMIZATION_MODE_MANUAL;
    match.Optimize_Stadium_Dll();
    match.Klik_Optimization_Close();
}

}   // namespace

// ---- how many pictures a second ----

void InGameState_Script::UpdateFPSAndDebug() {
    timeSinceLastPicture += Clock::realDelta;
    if (const int pictures = Loop::picturesSinceLastFrame())
        deltaTime = mix(deltaTime, std::exchange(timeSinceLastPicture, 0) / float(pictures), kRateSmoothing);
    CountPictures(*this);
    if ((timeToPrint += Clock::realDelta) <= kRateEvery_s || deltaTime <= 0) return;
    timeToPrint = 0;
    fpsRecent = std::ceil(std::max(1 / deltaTime, m_lastFramerate) - 0.01f);   // 35.000004 is 35
    if (isDisplayFpsDebug) fpsDebugText->text(text("FPS ", fpsRecent));
    if (isOpenOptimizationWindow) ShowFpsRating(*this);
    if (!isOnOptimize) return;
    popupOptimizeFpsText->text(text("FPS ", fpsRecent));
    fpsText->text(text(std::lround(1 / deltaTime)));
    fpsText2->text(text(std::lround(m_lastFramerate)));
}

float InGameState_Script::GetFpsRecent() const { return IsOnTestLowFps ? kTestLowFps : fpsRecent; }

void InGameState_Script::CekAdsFps(int minutTarget) {
    const int minute = ScorerTimeHUD::instance->minutes;
    if (minute < minutTarget - 2 || minute > minutTarget) return;
    if (std::exchange(adsCheckStart, false)) {
        adsDecided = false;
        m_frameCounter = 0;
        m_timeCounter = totalFpsCounter = totalFpsUnder = totalFpsUnderProsentase = 0;
    }
    if (state != PLAYING || adsDecided) return;
    if (minute < minutTarget) {
        if (CountPictures(*this)) ++totalFpsCounter, totalFpsUnder += m_lastFramerate < batasFps;
        return;
    }
    adsDecided = adsCheckStart = true;
    if (totalFpsCounter > 0) totalFpsUnderProsentase = 100 * totalFpsUnder / totalFpsCounter;
    if (totalFpsUnderProsentase > kNoAdvertsAbove_percent) adsDisable = true;
}

// ---- the offer of a plainer stadium ----

void InGameState_Script::ValidateTuneUpNecessity() {
    const bool littleMemory = Machine::memory_MB() < kTuneUpBelow_MB;
    const int from = littleMemory || (onTrainingMode && isOnTrainingGuideBeforeMatch_Started) ? 0 : kJudgedFromMinute;
    const int minute = ScorerTimeHUD::instance->minutes;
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
    const bool playRests = state != PLAYING && !InGameExtended::instance->isOnChallenge();
    EnableStadiumDll(!OptimizationNeedModeActive || playRests);
}

void InGameState_Script::EnableStadiumDll(bool val) {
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
    if (!stadiumPagarCurrent) stadiumPagarCurrent = SceneFile::load("scenes/StadiumPagar.xml", *stadiumPagarParent);
    stadiumPagarCurrent->setActive(true);
}
