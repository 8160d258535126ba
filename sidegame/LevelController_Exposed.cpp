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

// Fills in the class name, so that a sound is listed in the chain as briefly as a field; it is
// undefined again after the chain. All entries form a single expression, and optional() applies to
// the entry just before it: multiBallListActive may be left unbound because the game fills it. A
// new scene reference or button method of LevelController needs its own entry here, FIELD for a
// member, CLIP for a sound and HANDLER for a method, and an entry has to go when its member does,
// or this no longer compiles.
#define CLIP(name) TABLE_CLIP(LevelController, name)
// clang-format off
static auto levelControllerExposed = Exposed<LevelController>("LevelController")
    .FIELD(popupWizard).FIELD(gridUtama).FIELD(gridContent_Versus).FIELD(gridContent_Winning).FIELD(gridContent_BallNum)
    .FIELD(gridContent_Theme).FIELD(versusGridInfo).FIELD(winningGridInfo).FIELD(ballnumGridInfo).FIELD(themeGridInfo)
    .FIELD(arrVersusChoice).FIELD(arrVersusDisplay).FIELD(arrWinningChoice).FIELD(arrWinningDisplay)
    .FIELD(arrBallNumDisplay).FIELD(arrWinRuleChoice).FIELD(arrBallModeChoice).FIELD(arrWinRuleForm)
    .FIELD(arrBallModeForm).FIELD(arrWinRuleFormText).FIELD(arrBallModeFormText).FIELD(inputTimKita)
    .FIELD(inputTimLawan).FIELD(arrOptionalThemeSprite).FIELD(themeTemplate).FIELD(themeParent).FIELD(ground)
    .FIELD(EfekCoolStadium).FIELD(backgroundArr).FIELD(backgroundSpriteArr).FIELD(iconSelectedArr)
    .FIELD(backgroundMaterial).FIELD(selectedBackground).FIELD(popupBackground).FIELD(BallArr)
    .FIELD(iconSelectedBallArr).FIELD(BallMaterial).FIELD(selectedBall).FIELD(batTextureArr).FIELD(batSpriteArr)
    .FIELD(iconSelectedTextureArr).FIELD(matBatPlayer).FIELD(matBatOponent).FIELD(selectedTextureBatPlayer)
    .FIELD(selectedTextureBatOponent).FIELD(popupBatTexture).FIELD(btnRotateOn).FIELD(btnRotateOff)
    .FIELD(particleBatPlayer).FIELD(particleBatPlayer1).FIELD(particleBatPlayer2).FIELD(particleBatOponent)
    .FIELD(particleBatOponent1).FIELD(particleBatOponent2).FIELD(seragamTextureArr).FIELD(matSeragamPlayer)
    .FIELD(matSeragamOponent).FIELD(gameWorld).FIELD(batsAll).FIELD(CameraMain).FIELD(BatPlayer).FIELD(BatOponent)
    .FIELD(BatPlayer1).FIELD(BatPlayer2).FIELD(BatOponent1).FIELD(BatOponent2).FIELD(StartPlayer).FIELD(StartPlayer1)
    .FIELD(StartPlayer2).FIELD(StartOponent).FIELD(StartOponent1).FIELD(StartOponent2).FIELD(PlayerOneArea)
    .FIELD(PlayerTwoArea).FIELD(BoundDepanObjectOne).FIELD(BoundBelakangObjectOne).FIELD(BoundDepanObjectTwo)
    .FIELD(BoundBelakangObjectTwo).FIELD(aiPojokKananAtas).FIELD(aiKiperTengah).FIELD(halves).FIELD(keyPointers)
    .FIELD(mPuck).FIELD(PuckPrefab).FIELD(multiBallTemplate).FIELD(multiBallParent)
    .FIELD(multiBallListActive).optional()   // the game fills it
    .FIELD(Player1PuckSPawn).FIELD(Player2PuckSPawn).FIELD(NeutralPuckSopawn).FIELD(goals)
    .FIELD(gawangKita).FIELD(gawangLawan).FIELD(particleGolStar).FIELD(particleGolStarPosisiKita)
    .FIELD(particleGolStarPosisiLawan).FIELD(explodeBatu).FIELD(explodeAir).FIELD(explodeFire).FIELD(explodeSimple)
    .FIELD(explodeKartun).FIELD(explodeBatuParticle).FIELD(explodeAirParticle).FIELD(explodeFireParticle)
    .FIELD(explodeSimpleParticle).FIELD(explodeKartunParticle).FIELD(explodeBatuPosisi).FIELD(explodeAirPosisi)
    .FIELD(explodeFirePosisi).FIELD(explodeSimplePosisi).FIELD(explodeKartunPosisi).FIELD(popupSkor).FIELD(popupMenuTop)
    .FIELD(popupModeTimer).FIELD(skorKita).FIELD(skorLawan).FIELD(timKita).FIELD(timLawan).FIELD(popupModeTimerText)
    .FIELD(popupWinAntara).FIELD(popupWinAntaraBtn).FIELD(popupWinAntaraText).FIELD(popupWinner).FIELD(popupWinnerImage)
    .FIELD(popupWinnerText).FIELD(popupWinnerUcapanText).FIELD(playerImage).FIELD(komputerImage).FIELD(particlesPiala)
    .FIELD(popupResultCoin).FIELD(challengeResultSukses).FIELD(challengeResultGagal).FIELD(challengeResultBtnNext)
    .FIELD(placeholderCoinIn).FIELD(challengeStarAnimasi).FIELD(popupChallengeBonusCoinText)
    .FIELD(bonusScoreChallengeInfoTxt).FIELD(BtnMoreCoinsOnChallenge).FIELD(popupRateUs).FIELD(rateFrameStar)
    .FIELD(rateFrameForm).FIELD(rateStarArr).FIELD(rateInputMessage).FIELD(popupGameLain).FIELD(panelListGameLain)
    .FIELD(gameLainTemplate).FIELD(popupSetting).FIELD(settingContentGoalEffect).FIELD(settingContentGoalKeeper)
    .FIELD(settingContentPlayerShape).FIELD(settingContentBallShape).FIELD(settingContentBallEffects)
    .FIELD(settingContentPlayerSize).FIELD(settingFrameGoalEffect).FIELD(settingFrameGoalKeeper)
    .FIELD(settingFramePlayerShape).FIELD(settingFrameBallShape).FIELD(settingFrameBallEffects)
    .FIELD(settingFramePlayerSize).FIELD(textGolEffectArr).FIELD(golEffecsBg).FIELD(playerSizeMarks)
    .FIELD(quickSettingGolKeeperText).FIELD(quickSettingAdditionalBallText).FIELD(bloomScript).FIELD(shakeScript)
    .FIELD(bloomAktif).FIELD(bloomInAktif).FIELD(shakeAktif).FIELD(shakeInAktif).FIELD(popupConfirmation)
    .FIELD(arrExitMessage).FIELD(popupInitial).FIELD(bgUI).FIELD(splashExit).FIELD(progressValue).FIELD(progressBar)
    .FIELD(arrOptionalThemeBackground).FIELD(RespawnDelay).FIELD(pengaliInterpolasi).FIELD(mode).FIELD(Player1Score)
    .FIELD(Player2Score).FIELD(winner).FIELD(timeOnPlay).FIELD(listGolEffect)
    .FIELD(btnLeaveGame).CLIP(GoalSound).CLIP(RespawnSound).CLIP(WinSound).CLIP(explodeSounds)
    .HANDLER(Klik_Tab_Next).HANDLER(Klik_Tab_Play).HANDLER(Klik_WizardStart_Play).HANDLER(Klik_SettingNew_Versus_Open)
    .HANDLER(Klik_SettingNew_Versus_Close).HANDLER(Klik_Versus_Pilih).HANDLER(Klik_Name_Open).HANDLER(Klik_Name_Save)
    .HANDLER(Klik_SettingNew_Winning_Open).HANDLER(Klik_SettingNew_Winning_Close).HANDLER(Klik_Wizard_WinRule_Pilih)
    .HANDLER(Klik_Wizard_WinRule_Score_Tap).HANDLER(Klik_Wizard_WinRule_Time_Tap).HANDLER(Klik_SettingNew_BallNum_Open)
    .HANDLER(Klik_SettingNew_BallNum_Close).HANDLER(Klik_Wizard_BallMode_Pilih).HANDLER(Klik_Wizard_BallMode_Single_Tap)
    .HANDLER(Klik_Wizard_BallMode_Multi_Tap).HANDLER(Klik_SettingNew_Theme_Open).HANDLER(Klik_SettingNew_Theme_Close)
    .HANDLER(Klik_Theme_Select).HANDLER(Klik_Background_Open).HANDLER(Klik_Background_Close).HANDLER(Klik_Background)
    .HANDLER(Klik_Ball_Open).HANDLER(Klik_Ball).HANDLER(Klik_Bat_Texture_Open).HANDLER(Klik_Bat_Texture_Close)
    .HANDLER(Klik_Bat_Texture).HANDLER(Klik_Bat_Rotate).HANDLER(Klik_Game_Setting_Open).HANDLER(Klik_Game_Setting_Close)
    .HANDLER(Klik_Game_Setting_Pilih).HANDLER(Klik_Game_Setting_Gol_Effect).HANDLER(Klik_Game_Setting_PlayerSize)
    .HANDLER(Klik_Quick_Setting_GoalKeeper).HANDLER(Klik_Quick_Setting_AdditionalBall).HANDLER(Klik_ToggleBloom)
    .HANDLER(Klik_ToggleShake).HANDLER(Klik_Game_Exit).HANDLER(Klik_Game_Exit_No).HANDLER(Klik_Game_Exit_Yes)
    .HANDLER(Klik_Game_Winner_Open).HANDLER(Klik_Winner_Next).HANDLER(Klik_Winner_Restart).HANDLER(Klik_ResultCoin_Next)
    .HANDLER(Klik_Rating_Open).HANDLER(Klik_Rating_Execute).HANDLER(Klik_Rating_Close)
    .HANDLER(Click_Rating_ExecuteOnStar).HANDLER(Click_Rating_OpenFrameMessage).HANDLER(Click_Rating_SubmitMessage)
    .HANDLER(Click_Rating_Close).HANDLER(Klik_Game_Lain_Open).HANDLER(Klik_Game_Lain_Exit);
// clang-format on
#undef CLIP
