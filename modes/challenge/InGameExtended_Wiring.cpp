// What the scene and the screen of the challenges reach by name.
#include "community/leaderboards/TerbaruManager_Script.hpp"
#include "community/leaderboards/TopManager_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "scenery/figures/figure.hpp"

// clang-format off
static auto challengePlayExposed = Exposed<InGameExtended>("InGameExtended")
    // on the pitch
    .FIELD(parentLevelVolley).FIELD(parentLevelBarvek).FIELD(parentLevelHeading)
    .FIELD(parentLevelFreekick).FIELD(parentLevelBanana).FIELD(parentLevelFreekickKiper)
    .FIELD(parentLevelMoment).FIELD(parentLevelMoment_CornerKick)
    .FIELD(sasaranKickGawangKita).FIELD(sasaranKickGawangKitaAkurat)
    .FIELD(challengeKiperSeragam).FIELD(FREEKICK_BANANA_CONTROL_MODE)
    // before the first attempt
    .FIELD(popupChallenge).FIELD(popupChallengeTitleText).FIELD(namaLevel)
    .FIELD(popupChallengeTips).FIELD(popupChallengeTipsText).FIELD(topGlobalStatChallenge)
    .FIELD(popupStart).FIELD(challengeButtonStart).FIELD(popupChallengeStartMode_Moment)
    .FIELD(labelChallengeMomentStart).FIELD(bodyKananChallenge).FIELD(bodyKiriChallenge)
    .FIELD(bodyBottomChallenge).FIELD(bodyBottomTitleChallenge).FIELD(challengePageTitleBottom)
    .FIELD(popupMenuPojok).FIELD(btnPopupChallengeExit)
    // during the attempts
    .FIELD(challengeBarvekScoreGUI).FIELD(challengeResultLawanText).FIELD(challengeCounterLawan)
    .FIELD(challengeGiliranText).FIELD(challengeScoreDotsPrefab)
    .FIELD(challengeScoreDotsParentLayout).FIELD(challengeScoreDotMaxWidth)
    .FIELD(bgChallengeWait).FIELD(popupCounterTimer).FIELD(popupCounterTimerText)
    .FIELD(popupControl).FIELD(popupChallengeBtnKick).FIELD(labelChallengeButtonKickText)
    .FIELD(gameControlFreekickBananaChallenge).FIELD(gameControlFreekickBananaDirection)
    .FIELD(gameControlFreekickBananaDirectionChild).FIELD(gameControlFreekickTipe)
    .FIELD(gameControlBananaTipe).FIELD(challengeKiperController).FIELD(popupChallengeKiperKita)
    .FIELD(popupChallengeKiperControl).FIELD(popupChallengeKiperControlAtas)
    .FIELD(challengePinaltiPauseIcon).FIELD(challengePinaltiPlayIcon)
    .FIELD(popupOnPause).FIELD(challengeBarvekPauseIcon).FIELD(challengeBarvekPlayIcon)
    .FIELD(goOnButton).FIELD(goOnCaption).FIELD(toResultButton).FIELD(popupChallengeScore).FIELD(popupChallengeScoreScript)
    .FIELD(popupSlowMoIndikator).FIELD(popupSlowMoIndikatorText).FIELD(challengeSomeHelp)
    // after the last
    .FIELD(popupContinueToPopupResult).FIELD(popupContinueToPopupResultBg)
    .FIELD(popupContinueToPopupResultBtn).FIELD(popupContinueToPopupResultInfo)
    .FIELD(popupWaktuHabis).FIELD(popupWaktuHabisText)
    // for the test channel
    .FIELD(challengeLevelCurrent).FIELD(challengeReady).FIELD(challengeOnExecution)
    .FIELD(challengeGlobalStep).FIELD(challengePlayerStep).FIELD(challengeResultDone)
    .FIELD(challengeResultList).FIELD(challengeExecutionCounter).FIELD(challengeExecutionDone).FIELD(challengePause)
    .HANDLER(Klik_Challenge_Tips_Close).HANDLER(Klik_Challenge_StartGame).HANDLER(Klik_Challenge_StartGame_OnMoment).HANDLER(Klik_Challenge_Barvek_Kick).HANDLER(GoOn).HANDLER(GoToResult)
    .HANDLER(Klik_Challenge_Pause).HANDLER(Klik_Challenge_Score_Show).HANDLER(Klik_Challenge_Score_Close);
// clang-format on
