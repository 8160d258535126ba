/*
 * Runs the animated splash during a match and shows single lines of text. Show_Splash only decides
 * whether one is due and raises splashInGameOn; ShowSplash_Async does the drawing and reports its
 * end through splashInGameOnDone. Text messages use a popup of their own and either stay until
 * closed or close after a delay.
 */
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "match/player/Player_Script.hpp"

namespace {

constexpr int64_t kSplashEvery_ms = 6000;
constexpr float kSplashBreath_s = 0.5f;                       // before it, and between emblem and ball
constexpr float kSplashHolds_s[] = {2.35f, 1.35f, 1, 0.5f};   // by how often it has been seen
constexpr float kSplashOffScreen = 1024;                      // units beside the middle
constexpr int kSplashStepsAFrame = 10, kFireballStepsAFrame = 20;
constexpr float kSplashSmallest = 0.1f;

void ScaleSplash(Object& part, float size) { part.localScale({size, size, size}); }

}   // namespace

void InGameState_Script::Show_Splash() {
    const int64_t now_ms = Clock::sinceStart_ms();
    if (now_ms - splashInGameLatest < kSplashEvery_ms) return;
    // Only every second accepted call shows the splash, but both kinds restart the 6 s. From fresh
    // counters, calls at 10, 13, 17 and 24 s give a splash, a refusal, a counted call without one,
    // and a splash.
    if (splashCounter % 2 == 0) splashInGameOn = true, splashInGameOnDone = false;
    splashInGameLatest = now_ms;
    ++splashCounter;
}

Routine InGameState_Script::ShowSplash_Async() {
    co_await GameSeconds(kSplashBreath_s);
    splashFireball->setActive(false);
    splashUtama->placeLocal({{}, {}, Vec3{1, 1, 1} * zoomStarted});
    splashFireball->placeLocal({{-kSplashOffScreen, 0, 0}, {}});
    ForEachMan([](Player_Script& man) { man.DropBubble(); });   // it would cover half of what one says
    EnableArr({popupSplashInGame, splashUtama});

    int step = 0;
    for (float size = zoomStarted; size < 1;) {
        size = std::min(size + Clock::delta * (0.5f + splashSpeedInc * float(step)), 1.f);
        ScaleSplash(*splashUtama, size);
        // Ten steps share one frame's delta before the routine yields; without the wait the whole
        // growth would pass within a single frame.
        if (++step % kSplashStepsAFrame == 0) co_await GameSeconds(0.01f);
    }
    co_await GameSeconds(kSplashBreath_s);

    splashFireball->setActive(true);
    step = 0;
    for (float x = -kSplashOffScreen; x < 0;) {
        x = std::min(x + Clock::delta * (kSplashOffScreen / 3 + splashFireballSpeedInc * float(step)), 0.f);
        splashFireball->localPosition({x, 0, 0});
        if (++step % kFireballStepsAFrame == 0) co_await GameSeconds(0.01f);
    }
    constexpr size_t kShortest = std::size(kSplashHolds_s) - 1;
    const bool playIsDue =   // and would go on behind it
        state == PREPARE_TO_KICK_OFF || (state >= GOAL_KICK && state <= GOAL_KICK_KICKING);
    // The first splash holds 2.35 s, the second 1.35 s, the third 1 s and later ones 0.5 s, the
    // index being capped at the last entry. When play is due it is 0.5 s at once.
    co_await GameSeconds(kSplashHolds_s[playIsDue ? kShortest : std::min<size_t>(splashLogoCounter, kShortest)]);

    for (float size = 1; size > kSplashSmallest; size -= 0.5f * Clock::delta) {
        ScaleSplash(*splashUtama, size);
        ScaleSplash(*splashFireball, size);
        if (++step % kSplashStepsAFrame == 0) co_await GameSeconds(0.01f);
    }
    ++splashLogoCounter;
    DisableArr({splashFireball, splashUtama, popupSplashInGame});
    splashInGameOnDone = true;
}

// ---- a line of text ----

void InGameState_Script::DisplaySplashMessageDirect(std::string_view message) {
    popupSplashMessageText->text(message);
    popupSplashMessage->setActive(true);
}

void InGameState_Script::Klik_CloseSplashMessage() { popupSplashMessage->setActive(false); }

Routine InGameState_Script::DisplaySplashMessage(std::string message, float delay) {
    DisplaySplashMessageDirect(message);
    co_await GameSeconds(delay);
    Klik_CloseSplashMessage();
}

Routine InGameState_Script::DisplaySplashMessageFaster(std::string message) {
    return DisplaySplashMessage(std::move(message), 1.5f);
}
