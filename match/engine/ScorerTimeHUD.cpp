/*
 * Runs the match clock and writes it to the controller's time text. StartAsync waits for the
 * controller and then sets the speed; until then StandsStill holds the clock. Each counted frame
 * adds to the seconds of play, from which minutes and seconds are worked out anew.
 */
#include "match/engine/ScorerTimeHUD.hpp"

#include <array>

#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "match/ball/GoalKeeper_Script.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto clockExposed = Exposed<ScorerTimeHUD>("ScorerTimeHUD").FIELD(minutes).FIELD(seconds).FIELD(timeMatch);

// Match seconds in a second of play.
constexpr std::array kClockSpeeds{9.f, 7.5f, 6.5f, 5.5f};   // by the choice of duration
// Each choice of duration needs its speed. At 9, 45 match minutes take 2700 / 9 = 300 s of play;
// at 5.5 about 491 s.
static_assert(kClockSpeeds.size() == GlobalClass::arrPilihanDurasi.size());
constexpr float kTrainingClockSpeed = 11, kMomentClockSpeed = 22.5f;

void ScorerTimeHUD::onStart() { start(StartAsync()); }

Routine ScorerTimeHUD::StartAsync() {
    co_await GameSeconds(2);
    co_await Until([] { return InGameState_Script::initDone; });   // which has waited for store and backend
    inGame = InGameState_Script::instance.get();
    inGameExtended = InGameExtended::instance.get();
    SetMultiplierEffect();
}

void ScorerTimeHUD::Reset() { timeMatch = 0, minutes = seconds = 0; }

int ScorerTimeHUD::ChosenDuration() {
    // Brings any saved number into range: 5 becomes 1, and -1 stays negative after the remainder
    // and becomes 0.
    return std::max(store().getGameDurasi(GAME_DURASI_DEFAULT_INDEX) % int(kClockSpeeds.size()), 0);
}

void ScorerTimeHUD::SetMultiplierEffect() {
    if (InGameState_Script::instance->onTrainingMode) {
        multiplier_effect = kTrainingClockSpeed;
        return;
    }
    pilih = ChosenDuration();
    multiplier_effect = kClockSpeeds[pilih];
}

void ScorerTimeHUD::SetMultiplierEffect_Challenge() { multiplier_effect = kMomentClockSpeed; }

void ScorerTimeHUD::onUpdate() {
    if (StandsStill()) return;
    timeMatch += Clock::delta * TRANSFORM_TIME;
    // The speed applies to all time counted so far, so changing it midway makes the clock jump:
    // 100 s are 15:00 at 9 but 37:30 at 22.5.
    const int all_s = int(timeMatch * multiplier_effect);
    minutes = all_s / 60;
    seconds = all_s % 60;
    inGame->timeText = text(Utiliti::Wrap0(minutes), ':', Utiliti::Wrap0(seconds));
}

// The test for the controller must stay first, as frames pass before StartAsync has found it. Both
// references are set without a wait between them, so one test covers both.
bool ScorerTimeHUD::StandsStill() const {
    // Leaving a match keeps its last state, which may be open play.
    if (!inGame || !inGame->OnGameMode || inGame->state != InGameState::PLAYING || inGame->isOnSceneKhusus())
        return true;
    if (inGame->keeper_script->isOnPassHandPeralihan || inGame->keeper_oponent_script->isOnPassHandPeralihan)
        return true;
    // In a golden moment time runs only while the attempt is being carried out.
    return inGameExtended->isOnChallengeMoment() ? !inGameExtended->challengeOnExecution : inGame->IsUnderStamina();
}
