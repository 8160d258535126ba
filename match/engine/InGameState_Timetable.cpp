// What is due at a minute of the match, or every few seconds.
#include <algorithm>

#include "app/AudioManager_Script.hpp"
#include "community/chat/Chat.hpp"
#include "community/chat/ChatManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "engine/device/machine.hpp"
#include "engine/ui/ui.hpp"
#include "match/engine/FrameSteps.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/engine/ScorerTimeHUD.hpp"
#include "match/presentation/FoldedParts.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/AdsManager_Script.hpp"

namespace frame {
// The clock stays on one minute for many frames, so a test against it holds frame after frame.
// What must happen once needs a latch of its own.
static int Minute() { return ScorerTimeHUD::instance->minutes; }
static bool IsMinute(std::initializer_list<int> minutes) {
    return std::ranges::find(minutes, Minute()) != minutes.end();
}

// ---- adverts

void AgeSmartBanner(MatchClocks& match, int half, float dt_s) {
    // After hiding, the timer starts again from -99999. It would have to count about 100,000 s,
    // more than 27 hours, to pass 60 again, so the banner is hidden once and then left alone.
    constexpr float kShownFor_s = 60, kNeverAgain = -99999;
    if (half > 1) return;
    // Each half has its own timer, so time spent in the first does not shorten the second.
    float& shown_s = half == 0 ? match.showBannerBabakPertamaTimer : match.showBannerBabakKeduaTimer;
    if ((shown_s += dt_s) <= kShownFor_s) return;
    AdsManager_Script::instance->HideBannerSmart();
    shown_s = kNeverAgain;
}

// Step 0 waits, 1 shows, 2 is done. Both comparisons are strict: with afterMinute 10 the banner
// comes in minute 11 and goes in minute 26, with 50 in minutes 51 and 66. The step belongs to the
// caller and is not set back here, so nothing is shown again until somebody puts it to 0.
static void StepBanner(int& step, int afterMinute, int placement) {
    constexpr int kShownForMinutes = 15;
    AdsManager_Script& adverts = *AdsManager_Script::instance;
    if (step == 0 && Minute() > afterMinute) {
        adverts.ShowBannerStandard(AdsManager_Script::TOP, ClassRuntime::instance->gameId + placement);
        step = 1;
    } else if (step == 1 && Minute() > afterMinute + kShownForMinutes) {
        adverts.HideBannerAll();
        step = 2;
    }
}

// A training may use the first half's slot through its own switch, even when that of the match is
// off. The general switch overrules both.
void ShowHalfBanner(Match& match) {
    if (!match.enableBannerOnGame) return;
    if (match.bFirstHalf == 0 &&
        (match.enableBannerOnGame_Babak1 || (match.onTrainingMode && match.enableBannerOnGame_Training)))
        StepBanner(match.showBannerBabakPertamaStep, 10, AdsManager_Script::ADS_BABAK_1);
    if (match.bFirstHalf == 1 && match.enableBannerOnGame_Babak2)
        StepBanner(match.showBannerBabakKeduaStep, 50, AdsManager_Script::ADS_BABAK_2);
}

// ---- the crowd

void BringInStadiumSound(MatchClocks& match) {
    if (!match.isOpenNormalStadiumAudio) return;
    // Opens as soon as the minute reaches the threshold, or earlier in one of the listed minutes.
    if (Minute() < match.isOpenNormalStadiumAudioNextOff && !IsMinute({5, 6, 50, 51, 52, 53, 54, 55, 56})) return;
    // Puts the threshold out of reach. Should the flag be raised again without a new threshold,
    // only the listed minutes open the sound.
    match.isOpenNormalStadiumAudioNextOff = 1000;
    match.isOpenNormalStadiumAudio = false;
    AudioManager_Script::instance->PlayAudioStadion_Asynced();
}

// The minute is tested first, so the flag is used up only when the anthem is really due. Minutes
// 10 and 65 share one flag, as do 15 and 70: the later one plays only if the flag is still up or
// has been raised again.
void PlayAnthems(MatchClocks& match) {
    if (IsMinute({10, 65}) && std::exchange(match.isPlayYelKita, false))
        AudioManager_Script::instance->PlayPenontonIntro_Asynced(ClassRuntime::instance->teamKitaId);
    if (IsMinute({15, 70}) && std::exchange(match.isPlayYelLawan, false))
        AudioManager_Script::instance->PlayPenontonIntro_Asynced(ClassRuntime::instance->teamLawanId);
}

// Remembers the minute instead of a flag. The first frame of minute 30 finds another minute stored
// and plays; the following ones find 30 and stay silent. Minute 80 then works without anybody
// resetting anything.
void PlayChant(MatchClocks& match) {
    if (IsMinute({30, 80}) && std::exchange(match.yelOnMinutesPrev, Minute()) != Minute())
        AudioManager_Script::instance->PlayPenontonYel2_Asynced(ClassRuntime::instance->teamKitaId, 2);
}

// ---- the display

/// A match begins with minimap and toolbar; the rest follows in its sixth minute. A golden moment has only the map.
void UnfoldDisplay(Match& match) {
    // This flag governs the whole function: once it is down, none of the steps below runs.
    if (!match.isOpenTombol_OnStartup_Penanda) return;
    if (match.inGameExtended->isOnChallengeMoment()) {
        match.Klik_HideAll();
        match.Klik_Legenda_Show();
        match.isOpenTombol_OnStartup_Penanda = false;
        return;
    }
    // The second flag makes this happen in one frame only, although minute 0 lasts for many.
    if (Minute() == 0 && std::exchange(match.isOpenTombol_OnStartup_Legenda, false)) {
        match.Klik_Legenda_Show();
        match.Klik_Toolbar_Show();
        if (store().getInstagram(0) != 1) match.Klik_CameraMode_Show();
        FoldedParts::instance->FoldAgain();
    }
    // Minute 5 raises the flag in each of its frames, and the first frame of minute 6 takes it
    // down and opens the rest. Later frames of minute 6 find it down, so what the user folds by
    // then stays folded.
    if (Minute() == 5) match.isShowAllMenu = true;
    if (Minute() == 6 && std::exchange(match.isShowAllMenu, false)) {
        match.Klik_ShowAll();
        FoldedParts::instance->FoldAgain();
    }
    if (Minute() > 21) match.isOpenTombol_OnStartup_Penanda = false;
}

// Both timers must have run below zero. The pause timer is not refilled here, so whoever sets it
// holds the text still for that long.
void ScrollTicker(FrameKeeping& match, float dt_s) {
    if (!match.isDrawTicker) return;
    match.timeToUpdateTicker -= dt_s;
    match.timeToPauseTicker -= dt_s;
    if (match.timeToUpdateTicker >= 0 || match.timeToPauseTicker >= 0) return;
    match.xOffset += 1;
    // Shorter than a frame, so that the text moves by one unit in each frame rather than by
    // elapsed time.
    match.timeToUpdateTicker = 0.00001f;
}

// Outside the goal state both values are put back in every frame, so each goal starts afresh.
// After 2.3 s the reducer grows per frame, by less on screens under 500 high.
void BurstGoalText(FrameKeeping& match, InGameState state, float dt_s) {
    if (state != InGameState::GOAL) match.timeToShowExplosion = 0, match.goalRectExplodeReducer = 5;
    else if ((match.timeToShowExplosion += dt_s) > 2.3f) match.goalRectExplodeReducer += Ui::size().y < 500 ? 8 : 12;
}

// The first two clocks are merely wound back here. That of the stadium stands still outside open
// play, because the state is tested before the time is added.
void RunSlowClocks(Match& match, float dt_s) {
    if ((match.timeToUpdateWideChat += dt_s) > 10) match.timeToUpdateWideChat = 0;
    if (match.state == InGameState::PLAYING && (match.timeToUpdateStadion += dt_s) > 15) match.timeToUpdateStadion = 0;
    if ((match.timeToUpdatePerDetik += dt_s) <= 1.1f) return;
    match.timeToUpdatePerDetik = 0;
    match.UpdatePerDetik();
}

// ---- how fast the machine is, for the statistics

struct Bracket {
    float below;
    std::string_view name;
};
// The first row whose limit lies above the value wins; the last one takes the rest.
constexpr Bracket kFrameRateBrackets[] = {{10, "CRITICAL"}, {20, "LOW"}, {30, "MEDIUM"}, {40, "HIGH"}, {0, "SUPER"}};
// A value belongs to the first limit above it: 1100 MB is not below 1000 but is below 1200, which
// gives "1000".
constexpr Bracket kMemoryBrackets_MB[] = {
    {1000, "_999"}, {1200, "1000"}, {1700, "1500"}, {2200, "2000"}, {0, "2500an"}};

static std::string_view BracketOf(float value, std::span<const Bracket> rows) {
    // The search stops before the last row, and the iterator it then returns points at that row.
    // Its limit of 0 is therefore never compared. The table must not be empty.
    return std::find_if(rows.begin(), rows.end() - 1, [&](const Bracket& row) { return value < row.below; })->name;
}

void ReportFrameRate(Match& match) {
    if (IsMinute({5, 9})) match.timeToCheckFPSAndRecording = true;
    // Re-arms the report two minutes before each of its minutes: 3 for 5, 53 for 55, 83 for 85.
    if (IsMinute({3, 53, 83})) match.isFpsSentToFirebase = false;
    // The flag goes up only in a reporting minute, and its old value ends the later frames of that
    // minute.
    if (!IsMinute({5, 55, 85}) || std::exchange(match.isFpsSentToFirebase, true)) return;
    match.FirebaseEventLog(text("game_fps_minutes_", Minute(), '_', BracketOf(match.fpsRecent, kFrameRateBrackets)));
    // Under 20 means the two lowest brackets. At 18 frames a second in minute 5 the log gets "LOW"
    // first and then the memory bracket.
    if (match.fpsRecent < 20 && Minute() == 5)
        match.FirebaseEventLog(
            text("game_memory_critical_or_low_", BracketOf(float(Machine::memory_MB()), kMemoryBrackets_MB)));
}
}   // namespace frame

// RunSlowClocks calls this about every 1.1 s, and each fourth counted call draws a line, roughly
// every 4.4 s. While a condition fails the count is kept, not reset.
void InGameState_Script::UpdatePerDetik() {
    if (!OnGameMode || state != PLAYING || !isChatLineEnable || Chat::listChat.empty()) return;
    if (++timeToDisplayChatLinePerDetik <= 3) return;
    timeToDisplayChatLinePerDetik = 0;
    ChatManager_Script::instance->DrawChatLine();
}
