// What the scene and the screen of the challenges reach by name.
#include "community/leaderboards/TerbaruManager_Script.hpp"
#include "community/leaderboards/TopManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "modes/InGameExtended.hpp"
#include "scenery/figures/figure.hpp"

#define CHALLENGE_PART(name) field(#name, &InGameExtended::name)
#define CHALLENGE_TAP(name) handler(#name, &InGameExtended::name)
// clang-format off
static auto challengePlayExposed = Exposed<InGameExtended>("InGameExtended")
    // on the pitch
    .CHALLENGE_PART(parentLevelVolley).CHALLENGE_PART(parentLevelBarvek).CHALLENGE_PART(parentLevelHeading)
    .CHALLENGE_PART(parentLevelFreekick).CHALLENGE_PART(parentLevelBanana).CHALLENGE_PART(parentLevelFreekickKiper)
    .CHALLENGE_PART(parentLevelMoment).CHALLENGE_PART(parentLevelMoment_CornerKick)
    .CHALLENGE_PART(sasaranKickGawangKita).CHALLENGE_PART(sasaranKickGawangKitaAkurat)
    .CHALLENGE_PART(challengeKiperSeragam).CHALLENGE_PART(FREEKICK_BANANA_CONTROL_MODE)
    // before the first attempt
    .CHALLENGE_PART(popupChallenge).CHALLENGE_PART(popupChallengeTitleText).CHALLENGE_PART(namaLevel)
    .CHALLENGE_PART(popupChallengeTips).CHALLENGE_PART(popupChallengeTipsText).CHALLENGE_PART(topGlobalStatChallenge)
    .CHALLENGE_PART(popupStart).CHALLENGE_PART(challengeButtonStart).CHALLENGE_PART(popupChallengeStartMode_Moment)
    .CHALLENGE_PART(labelChallengeMomentStart).CHALLENGE_PART(bodyKananChallenge).CHALLENGE_PART(bodyKiriChallenge)
    .CHALLENGE_PART(bodyBottomChallenge).CHALLENGE_PART(bodyBottomTitleChallenge).CHALLENGE_PART(challengePageTitleBottom)
    .CHALLENGE_PART(popupMenuPojok).CHALLENGE_PART(btnPopupChallengeExit)
    // during the attempts
    .CHALLENGE_PART(challengeBarvekScoreGUI).CHALLENGE_PART(challengeResultLawanText).CHALLENGE_PART(challengeCounterLawan)
    .CHALLENGE_PART(challengeGiliranText).CHALLENGE_PART(challengeScoreDotsPrefab).CHALLENGE_PART(challengeScoreDotsParent)
    .CHALLENGE_PART(challengeScoreDotsParentLayout).CHALLENGE_PART(challengeScoreDotMaxWidth)
    .CHALLENGE_PART(bgChallengeWait).CHALLENGE_PART(popupCounterTimer).CHALLENGE_PART(popupCounterTimerText)
    .CHALLENGE_PART(popupControl).CHALLENGE_PART(popupChallengeBtnKick).CHALLENGE_PART(labelChallengeButtonKickText)
    .CHALLENGE_PART(gameControlFreekickBananaChallenge).CHALLENGE_PART(gameControlFreekickBananaDirection)
    .CHALLENGE_PART(gameControlFreekickBananaDirectionChild).CHALLENGE_PART(gameControlFreekickTipe)
    .CHALLENGE_PART(gameControlBananaTipe).CHALLENGE_PART(challengeKiperController).CHALLENGE_PART(popupChallengeKiperKita)
    .CHALLENGE_PART(popupChallengeKiperControl).CHALLENGE_PART(popupChallengeKiperControlAtas)
    .CHALLENGE_PART(challengePinaltiPauseIcon).CHALLENGE_PART(challengePinaltiPlayIcon)
    .CHALLENGE_PART(popupOnPause).CHALLENGE_PART(challengeBarvekPauseIcon).CHALLENGE_PART(challengeBarvekPlayIcon)
    .CHALLENGE_PART(popupChallengeScore).CHALLENGE_PART(popupChallengeScoreScript)
    .CHALLENGE_PART(popupSlowMoIndikator).CHALLENGE_PART(popupSlowMoIndikatorText).CHALLENGE_PART(challengeSomeHelp)
    // after the last
    .CHALLENGE_PART(popupContinueToPopupResult).CHALLENGE_PART(popupContinueToPopupResultBg)
    .CHALLENGE_PART(popupContinueToPopupResultBtn).CHALLENGE_PART(popupContinueToPopupResultInfo)
    .CHALLENGE_PART(popupWaktuHabis).CHALLENGE_PART(popupWaktuHabisText)
    // for the test channel
    .CHALLENGE_PART(challengeLevelCurrent).CHALLENGE_PART(challengeReady).CHALLENGE_PART(challengeOnExecution)
    .CHALLENGE_PART(challengeGlobalStep).CHALLENGE_PART(challengePlayerStep).CHALLENGE_PART(challengeResultDone)
    .CHALLENGE_PART(challengeResultList).CHALLENGE_PART(challengeExecutionDone).CHALLENGE_PART(challengePause)
    .CHALLENGE_TAP(Klik_Challenge_Latihan).CHALLENGE_TAP(Klik_Challenge_Tips_Close).CHALLENGE_TAP(Klik_Challenge_StartGame)
    .CHALLENGE_TAP(Klik_Challenge_StartGame_OnMoment).CHALLENGE_TAP(Klik_Challenge_Barvek_Kick)
    .CHALLENGE_TAP(Klik_Challenge_Pause).CHALLENGE_TAP(Klik_Challenge_Score_Show).CHALLENGE_TAP(Klik_Challenge_Score_Close)
    .CHALLENGE_TAP(Klik_Challenge_Video_Replay).CHALLENGE_TAP(testDotsInit);
// clang-format on
#undef CHALLENGE_PART
#undef CHALLENGE_TAP
