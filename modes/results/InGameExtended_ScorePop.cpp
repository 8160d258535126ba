// The score, the sign of slow motion and the help during the attempts.
#include "modes/InGameExtended.hpp"

// Two timed routines make the challenge ready: one shows the score and then sets the flag, the
// other waits a second longer and sets it if that has not happened. The remaining methods do
// nothing.
Routine InGameExtended::ShowAndHideChallengeScore() {
    setChallengeReady(false);
    challengeBarvekScoreGUI->setActive(true);
    co_await GameSeconds(growShrinkIddleDuration);
    setChallengeReady(true);
}

Routine InGameExtended::ShowAndHideChallengeScoreAntisipasi() {
    bgChallengeWait->setActive(true);
    co_await GameSeconds(growShrinkIddleDuration + 1);
    // Steps in only if no attempt has begun meanwhile, so a late call cannot disturb one.
    if (!challengeReady && challengeGlobalStep == 0 && !challengeOnExecution) setChallengeReady(true);
    bgChallengeWait->setActive(false);
}

void InGameExtended::GrowAndShrinkScoreBarvekExec() {}
void InGameExtended::Shrink(Object&) {}
void InGameExtended::Klik_SlowMo_Indikator_Show() {}
void InGameExtended::Klik_SlowMo_Indikator_Hide() {}
Routine InGameExtended::chalengeDisplayHelp() { co_return; }
void InGameExtended::PlaySelebrasiDance() {}
