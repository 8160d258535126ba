// What the scene and screens of table soccer bind and call.
#include "community/profiles/GameLain.hpp"
#include "engine/flat/flat_particles.hpp"
#include "engine/flat/flat_touch.hpp"
#include "engine/ui/widgets.hpp"
#include "match/control/CustomButton.hpp"
#include "sidegame/Bat.hpp"
#include "sidegame/CameraFollow.hpp"
#include "sidegame/LevelController.hpp"
#include "sidegame/Puck.hpp"
#include "sidegame/TableHud.hpp"

#define PART(name) TABLE_FIELD(LevelController, name)
#define CLIP(name) TABLE_CLIP(LevelController, name)
#define TAP(name) TABLE_TAP(LevelController, name)
// clang-format off
static auto levelControllerExposed = Exposed<LevelController>("LevelController")
    .PART(popupWizard).PART(gridUtama).PART(gridContent_Versus).PART(gridContent_Winning).PART(gridContent_BallNum)
    .PART(gridContent_Theme).PART(versusGridInfo).PART(winningGridInfo).PART(ballnumGridInfo).PART(themeGridInfo)
    .PART(arrVersusChoice).PART(arrVersusDisplay).PART(arrWinningChoice).PART(arrWinningDisplay)
    .PART(arrBallNumDisplay).PART(arrWinRuleChoice).PART(arrBallModeChoice).PART(arrWinRuleForm).PART(arrBallModeForm)
    .PART(arrWinRuleFormText).PART(arrBallModeFormText).PART(inputTimKita).PART(inputTimLawan)
    .PART(arrOptionalThemeSprite).PART(themeTemplate).PART(themeParent).PART(ground).PART(EfekCoolStadium)
    .PART(backgroundArr).PART(backgroundSpriteArr).PART(iconSelectedArr).PART(backgroundMaterial)
    .PART(selectedBackground).PART(popupBackground).PART(BallArr).PART(iconSelectedBallArr).PART(BallMaterial)
    .PART(selectedBall).PART(batTextureArr).PART(batSpriteArr).PART(iconSelectedTextureArr).PART(matBatPlayer)
    .PART(matBatOponent).PART(selectedTextureBatPlayer).PART(selectedTextureBatOponent).PART(popupBatTexture)
    .PART(btnRotateOn).PART(btnRotateOff).PART(particleBatPlayer).PART(particleBatPlayer1).PART(particleBatPlayer2)
    .PART(particleBatOponent).PART(particleBatOponent1).PART(particleBatOponent2).PART(seragamTextureArr)
    .PART(matSeragamPlayer).PART(matSeragamOponent).PART(gameWorld).PART(batsAll).PART(CameraMain).PART(BatPlayer)
    .PART(BatOponent).PART(BatPlayer1).PART(BatPlayer2).PART(BatOponent1).PART(BatOponent2).PART(StartPlayer)
    .PART(StartPlayer1).PART(StartPlayer2).PART(StartOponent).PART(StartOponent1).PART(StartOponent2)
    .PART(PlayerOneArea).PART(PlayerTwoArea).PART(BoundDepanObjectOne).PART(BoundBelakangObjectOne)
    .PART(BoundDepanObjectTwo).PART(BoundBelakangObjectTwo).PART(aiPojokKananAtas).PART(aiKiperTengah).PART(halves)
    .PART(keyPointers).PART(mPuck).PART(PuckPrefab).PART(multiBallTemplate).PART(multiBallParent)
    .PART(multiBallListActive).optional()   // the game fills it
    .PART(Player1PuckSPawn).PART(Player2PuckSPawn).PART(NeutralPuckSopawn).PART(goals)
    .PART(gawangKita).PART(gawangLawan).PART(particleGolStar).PART(particleGolStarPosisiKita)
    .PART(particleGolStarPosisiLawan).PART(explodeBatu).PART(explodeAir).PART(explodeFire).PART(explodeSimple)
    .PART(explodeKartun).PART(explodeBatuParticle).PART(explodeAirParticle).PART(explodeFireParticle)
    .PART(explodeSimpleParticle).PART(explodeKartunParticle).PART(explodeBatuPosisi).PART(explodeAirPosisi)
    .PART(explodeFirePosisi).PART(explodeSimplePosisi).PART(explodeKartunPosisi).PART(popupSkor).PART(popupMenuTop)
    .PART(popupModeTimer).PART(skorKita).PART(skorLawan).PART(timKita).PART(timLawan).PART(popupModeTimerText)
    .PART(popupWinAntara).PART(popupWinAntaraBtn).PART(popupWinAntaraText).PART(popupWinner).PART(popupWinnerImage)
    .PART(popupWinnerText).PART(popupWinnerUcapanText).PART(playerImage).PART(komputerImage).PART(particlesPiala)
    .PART(popupResultCoin).PART(challengeResultSukses).PART(challengeResultGagal).PART(challengeResultBtnNext)
    .PART(placeholderCoinIn).PART(challengeStarAnimasi).PART(popupChallengeBonusCoinText)
    .PART(bonusScoreChallengeInfoTxt).PART(BtnMoreCoinsOnChallenge).PART(popupRateUs).PART(rateFrameStar)
    .PART(rateFrameForm).PART(rateStarArr).PART(rateInputMessage).PART(popupGameLain).PART(panelListGameLain)
    .PART(gameLainTemplate).PART(popupSetting).PART(settingContentGoalEffect).PART(settingContentGoalKeeper)
    .PART(settingContentPlayerShape).PART(settingContentBallShape).PART(settingContentBallEffects)
    .PART(settingContentPlayerSize).PART(settingFrameGoalEffect).PART(settingFrameGoalKeeper)
    .PART(settingFramePlayerShape).PART(settingFrameBallShape).PART(settingFrameBallEffects)
    .PART(settingFramePlayerSize).PART(textGolEffectArr).PART(golEffecsBg).PART(playerSizeMarks)
    .PART(quickSettingGolKeeperText).PART(quickSettingAdditionalBallText).PART(bloomScript).PART(shakeScript)
    .PART(bloomAktif).PART(bloomInAktif).PART(shakeAktif).PART(shakeInAktif).PART(popupConfirmation)
    .PART(arrExitMessage).PART(popupInitial).PART(bgUI).PART(splashExit).PART(progressValue).PART(progressBar)
    .PART(arrOptionalThemeBackground).PART(RespawnDelay).PART(pengaliInterpolasi).PART(mode).PART(Player1Score)
    .PART(Player2Score).PART(winner).PART(timeOnPlay).PART(listGolEffect)
    .PART(btnLeaveGame).CLIP(GoalSound).CLIP(RespawnSound).CLIP(WinSound).CLIP(explodeSounds)
    .TAP(Klik_Tab_Next).TAP(Klik_Tab_Play).TAP(Klik_WizardStart_Play).TAP(Klik_SettingNew_Versus_Open)
    .TAP(Klik_SettingNew_Versus_Close).TAP(Klik_Versus_Pilih).TAP(Klik_Name_Open).TAP(Klik_Name_Save)
    .TAP(Klik_SettingNew_Winning_Open).TAP(Klik_SettingNew_Winning_Close).TAP(Klik_Wizard_WinRule_Pilih)
    .TAP(Klik_Wizard_WinRule_Score_Tap).TAP(Klik_Wizard_WinRule_Time_Tap).TAP(Klik_SettingNew_BallNum_Open)
    .TAP(Klik_SettingNew_BallNum_Close).TAP(Klik_Wizard_BallMode_Pilih).TAP(Klik_Wizard_BallMode_Single_Tap)
    .TAP(Klik_Wizard_BallMode_Multi_Tap).TAP(Klik_SettingNew_Theme_Open).TAP(Klik_SettingNew_Theme_Close)
    .TAP(Klik_Theme_Select).TAP(Klik_Background_Open).TAP(Klik_Background_Close).TAP(Klik_Background)
    .TAP(Klik_Ball_Open).TAP(Klik_Ball).TAP(Klik_Bat_Texture_Open).TAP(Klik_Bat_Texture_Close).TAP(Klik_Bat_Texture)
    .TAP(Klik_Bat_Rotate).TAP(Klik_Game_Setting_Open).TAP(Klik_Game_Setting_Close).TAP(Klik_Game_Setting_Pilih)
    .TAP(Klik_Game_Setting_Gol_Effect).TAP(Klik_Game_Setting_PlayerSize).TAP(Klik_Quick_Setting_GoalKeeper)
    .TAP(Klik_Quick_Setting_AdditionalBall).TAP(Klik_ToggleBloom).TAP(Klik_ToggleShake).TAP(Klik_Game_Exit)
    .TAP(Klik_Game_Exit_No).TAP(Klik_Game_Exit_Yes).TAP(Klik_Game_Winner_Open).TAP(Klik_Winner_Next)
    .TAP(Klik_Winner_Restart).TAP(Klik_ResultCoin_Next).TAP(Klik_Rating_Open).TAP(Klik_Rating_Execute)
    .TAP(Klik_Rating_Close).TAP(Click_Rating_ExecuteOnStar).TAP(Click_Rating_OpenFrameMessage)
    .TAP(Click_Rating_SubmitMessage).TAP(Click_Rating_Close).TAP(Klik_Game_Lain_Open).TAP(Klik_Game_Lain_Exit);
// clang-format on
#undef PART
#undef CLIP
#undef TAP
