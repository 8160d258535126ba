// The result of a level, and the ways on from it.
#include "app/AppManager_Script.hpp"
#include "modes/InGameExtended.hpp"

static auto challengeResultExposed =
    Exposed<InGameExtended>("InGameExtended")
        .handler("Klik_Challenge_Result_Open", &InGameExtended::Klik_Challenge_Result_Open)
        .handler("Klik_Challenge_Exit_Confirm", &InGameExtended::Klik_Challenge_Exit_Confirm);

void InGameExtended::Klik_Challenge_Result_Open() {
    EndContinueOverlay();
    isShowChallengeResultOpen = true;
}

Routine InGameExtended::Klik_Challenge_Result_Opened() {
    Klik_Challenge_Open();
    co_return;
}

void InGameExtended::Klik_Challenge_Exit_Confirm() {
    ClearPitchOfChallenge();
    AppManager_Script::instance->OptimizeUnusedObjectOnPlaying(true);
    AppManager_Script::instance->LoadAppMenu();
}
