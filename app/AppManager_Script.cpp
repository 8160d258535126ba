#include "app/AppManager_Script.hpp"

#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "config/BahasaManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/BundleManager_Script.hpp"
#include "content/BundleTeam.hpp"
#include "content/ClassTeam.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "engine/device/machine.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"

constexpr int64_t kOfflineOffer_ms = 36000;
constexpr float kRestartOffer_s = 55, kCountryPoll_s = 0.25f, kBatteryPoll_s = 15, kBatteryLow = 0.15f;
constexpr size_t kShortestNickname = 3;

/// Runs again when the player starts anew from one of the offers.
void AppManager_Script::onStart() {
    ApplyThemeSiangSore();
    if (applicationVersionText) applicationVersionText->text(text("Version. ", Machine::version));
    if (popupFormOfflineLoading) popupFormOfflineLoading->hide();
    if (penandaOnDevelopment) penandaOnDevelopment->show(GlobalClass::MODE_APP == GlobalClass::MODE_DEVELOPMENT);
    isAlreadyLoadGUI = showFormRankDone = false;
    isReInitTeamDistinct = true;
    if (auto* content = BundleManager_Script::instance.get()) content->templateBundleMatchParent = competitions;
    if (gameUtama) gameUtama->setActive(true);
    if (game2D) game2D->setActive(false);
    if (canvasMain) canvasMain->setActive(true);
    ShowInit();
    SetMenuPace();
    DisableAllExcept(subHomeArr, -1);
    ShowMenu();
    isLoadingDone = false;
    starting.restart(StartAsync());   // a start that still waits at a gate ends here
    preLoadingTime = 0;
    isAlreadyShowPopupRestart = isLoadingOfflineOpened = false;
    openingStep = -1;
    openingStepBahasa = false;
    DisablePropsOnMenu();
    loadingStarted = Clock::millis();
}

void AppManager_Script::onUpdate() {
    const float dt_s = Clock::realDelta;
    PollCountry(dt_s);                                                                                            // 1
    if (const auto* match = InGameState_Script::instance.get(); match && !match->OnGameMode) UpdateGlowState();   // 2
    OfferOfflineStart();                                                                                          // 3
    if (std::exchange(showHomeFlag, false)) ShowHome();                                                           // 4
    if (openingStep == 1) WelcomePlayer();                                                                        // 5
    if (openingStep == 0) {   // 6  nothing below while it is open
        if (std::exchange(openingStepBahasa, false)) BahasaManager_Script::instance->Open();
        return;
    }
    if (revalidatePhoto && !isPlayOffline) {   // 7
        revalidatePhoto = false;
        EditProfile();
    }
    OfferRestart(dt_s);                                           // 8
    WatchBattery(dt_s);                                           // 9
    if (std::exchange(isReinitTimLogo, false)) ReinitTimLogo();   // 10
}

void AppManager_Script::onStep() {
    const auto* content = BundleManager_Script::instance.get();
    if (!content || !content->isLoadedCompletely) UpdateStartProgress();
}

void AppManager_Script::PollCountry(float dt_s) {
    if (!isOnCheckingIpAddress) return;
    isOnCheckingIpAddressDuration += dt_s;
    if (isOnCheckingIpAddressDuration <= kCountryPoll_s) return;
    CheckIsIpAddressExist();
    isOnCheckingIpAddressDuration = 0;
}

void AppManager_Script::OfferOfflineStart() {
    if (isLoadingDone || isLoadingOfflineOpened || loadingStarted < 1) return;
    if (Clock::millis() - loadingStarted < kOfflineOffer_ms) return;
    isLoadingOfflineOpened = true;
    if (!popupFormOfflineLoading) return;
    const auto* client = FirebaseManagement::instance.get();
    const bool unopened = client && client->CouldNotOpen();   // as on a full disk: the connection is not to blame
    popupFormOfflineLoading->find<Text>("message")->translate(unopened ? "UI_OFFLINE_UNOPENED" : "UI_OFFLINE_ASK");
    popupFormOfflineLoading->show();
}

/// The language is chosen: a new player makes a profile first, others see where they stand.
void AppManager_Script::WelcomePlayer() {
    auto& store = *GlobalClass::instance;
    const std::string nickname = store.getProfileNickname().value_or("");
    if (Utiliti::isEmpty(nickname) || Utiliti::length(nickname) < kShortestNickname) {
        InGameState_Script::FirebaseEventLog("login_open");
        EditProfile();
    } else {
        isNicknameAndHashIdReady = true;
        if (Settingan::getEnableSoundMenu() == 1) AudioManager_Script::instance->PlayAudioMenu_Asynced();
        InGameState_Script::FirebaseEventLog("login_revisit");
        Klik_ShowRank();
        showFormRankDone = true;
    }
    if (auto* profile = ProfileManager_Script::instance.get())
        profile->isMustRetrySaveToServer = store.getMustRetrySaveToServer() == GlobalClass::MUST_RETRY_KEEP_TRYING;
    checkingPhoto.restart(ValidatePhoto());
    openingStep = -1;
}

void AppManager_Script::OfferRestart(float dt_s) {
    const auto* client = FirebaseManagement::instance.get();
    if (isAlreadyLoadGUI || !client || client->isConnected || isLoadingOfflineOpened) return;
    preLoadingTime += dt_s;
    if (preLoadingTime <= kRestartOffer_s || isAlreadyShowPopupRestart) return;
    if (popupRestartLoadingContentBottom) popupRestartLoadingContentBottom->setActive(false);
    if (popupRestartLoadingContentFull) popupRestartLoadingContentFull->setActive(true);
    if (popupRestartLoading) popupRestartLoading->show();
    isAlreadyShowPopupRestart = true;
    BahasaManager_Script::instance->Close();
}

void AppManager_Script::WatchBattery(float dt_s) {
    timeToCheckBattery += dt_s;
    if (timeToCheckBattery < kBatteryPoll_s) return;
    timeToCheckBattery = 0;
    const auto* match = InGameState_Script::instance.get();
    if (!match || match->state != InGameState_Script::PLAYING) return;
    const float level = isOnBatteryTest ? isOnBatteryTestVal : Machine::battery();
    if (level >= 0 && level <= kBatteryLow) EnablePopupBattery(true);   // below 0: this machine has none
}

void AppManager_Script::EnablePopupBattery(bool val) {
    if (val == EnablePopupBatteryVal) return;
    EnablePopupBatteryVal = val;
    if (popupBattery) popupBattery->show(val);
}
void AppManager_Script::Klik_PopupBattery_Close() {
    EnablePopupBattery(false);
    timeToCheckBattery = 0;
}

void AppManager_Script::ReinitTimLogo() {
    const auto& records = BundleManager_Script::instance->mapTeam;
    for (auto& [id, team] : ClassTeam::arrTeam)
        if (const auto record = records.find(id); record != records.end() && record->second)
            team->logo = record->second->GetLogoSpriteThumb();
}

static auto shellExposed = [] {
    using App = AppManager_Script;
    Exposed<App> shell("AppManager_Script");
#define PART(name) shell.field(#name, &App::name)
    PART(formInitial);
    PART(formMenu);
    PART(canvasMain);
    PART(gameUtama);
    PART(game2D);
    PART(soccer2D).optional();   // loaded at each entry
    PART(progressValue);
    PART(progressValueDetail);
    PART(progressBar);
    PART(applicationVersionText);
    PART(penandaOnDevelopment);
    PART(popupFormOfflineLoading);
    PART(popupRestartLoading);
    PART(popupBattery);
    PART(popupRestartLoadingContentFull);
    PART(popupRestartLoadingContentBottom);
    PART(subHomeArr);
    PART(subHomeArrText);
    PART(subHomeArrBackground);
    PART(formHome);
    PART(formRank);
    PART(animSubMenu);
    PART(formRankAktif);
    PART(competitions);
    PART(glowMenuUtama);
    PART(glowMenuChallenge);
    PART(BtnAddVirtualCoinTransform);
    PART(popupHome);
    PART(popupMatch);
    PART(popupCustomTheme);
    PART(popupHomeMatch);
    PART(popupHomeChallenge);
    PART(popupPilihTimUmum);
    PART(popupPilihTimManager);
    PART(popupInfoCustomTheme);
    PART(HelpCustomPhoto);
    PART(labelFavoriteTeam);
    PART(labelProfile);
    PART(labelRewards);
    PART(labelVirtualCoins);
    PART(labelDailySuperPoin);
    PART(labelAddCoins);
    PART(labelMatch);
    PART(labelChallenge);
    PART(labelCity);
    PART(labelWelcome);
    PART(labelWelcome_UsernameOnly);
    PART(labelClaim);
    PART(btnClaimWelcome);
    PART(btnClaimDaily);
    PART(btnClaimChallengeDaily);
    PART(claimWelcomeValue);
    PART(claimDailyValue);
    PART(claimChallengeDailyValue);
    PART(rankLabelText);
    PART(rankValueText);
    PART(trophyLigaTxt);
    PART(trophyTurnamenTxt);
    PART(levelChallengeInfoArr);
    PART(formTimChallenge);
    PART(formTimChallengeLogoKita);
    PART(formTimChallengeLogoLawan);
    PART(formTimChallengeNamaKita);
    PART(formTimChallengeNamaLawan);
    PART(formTimChallengeTitle);
    PART(canvasInGame);
    PART(ChVis_ContentMenu);
    PART(ChVis_ContentMenu_Mini);
    PART(ChVis_ContentMenu_Text);
    PART(ChVis_ContentMenu_Mini_Text);
    PART(modelCollection);
    PART(pemain3D);
    PART(ChallengeProps);
    PART(podiumSelebrasi);
    PART(chatLine);
    PART(stadiumBasic);
    PART(profileManagerObj);
    PART(imagePirckerManagerObj);
    PART(pilihTimManagerObj);
    PART(pilihTimUmumManagerObj);
    PART(videoCustomManagerObj);
    PART(BtnSuperPoin);
    PART(SuperPoinInfoTxt);
    PART(textCoin);
    PART(textPotion);
    PART(BtnStat_Challenge);
    PART(BtnStat_Pinalti);
    PART(homeJagoanImage);
    PART(homeJagoanNama);
    PART(homeJagoanInfo);
    PART(themeTitle);
    PART(themeTitleText);
    PART(arrThemeImageAktif);
    PART(bg);
    PART(bgTraining);
    PART(bgBahasa);
    PART(country_code);
    PART(themeShade);
    // for tests and developers
    PART(openingStep);
    PART(isLoadingDone);
    PART(isPlayOffline);
    PART(isAlreadyLoadGUI);
    PART(preLoadingTime);
    PART(subHome);
    PART(isOnBatteryTest);
    PART(isOnBatteryTestVal);
#undef PART
#define TAP(name) shell.handler(#name, &App::name)
    TAP(Klik_Restart);
    TAP(Klik_Restart_Offline);
    TAP(Klik_PopupBattery_Close);
    TAP(Klik_ShowRank);
    TAP(EditProfile);
    TAP(Klik_Choose_Game);
    TAP(_Click_ChallengeVolley);
    TAP(_Click_Pinalti);
    TAP(_Click_ChallengeBarvek);
    TAP(_Click_ChallengeHeading);
    TAP(_Click_ChallengeFreeKick);
    TAP(_Click_ChallengeBananaKick);
    TAP(_Click_ChallengeGoldenMoments);
    TAP(_Click_ChallengeGoldenMoments_CornerKick);
    TAP(_Click_Challenge2DKick);
    TAP(_Click_ChallengeFreeKickAsKiper);
    TAP(_Click_Challenge2D_Back);
    TAP(ShowFormTimChallenge_Next);
    TAP(ShowFormTimChallenge_Switch);
    TAP(ShowFormTimChallenge_Back);
    TAP(Klik_Challenge_Download);
    TAP(Klik_ThemeImage_Pilih);
    TAP(Klik_PlayAudioIntro);
    TAP(Klik_ClearAll);
#undef TAP
    shell.handler("Klik_ShowHome", static_cast<void (App::*)(int)>(&App::Klik_ShowHome));
    return shell;
}();
