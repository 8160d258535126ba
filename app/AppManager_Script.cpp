/*
 * Brings the shell up and watches over it in each frame. onStart resets its state and launches
 * StartAsync; onUpdate then offers ways out of a slow start, leads from the language choice to the
 * welcome and looks at the battery. The steps speak to each other through flags: openingStep is 0
 * while the language is being chosen, 1 when the welcome is due and -1 when neither applies.
 * Requests such as showHomeFlag are cleared as they are read, so each is served once. The table at
 * the end exposes fields and handlers by name.
 */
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

// Held against a time stamp, so it means 36 s after onStart. The restart offer below adds up frame
// times instead, and only while there is no connection, so its 55 s can take longer.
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
    // Both offers can be made once per start. Without this reset, a second start that hangs would
    // give the player no popup to leave by.
    isAlreadyShowPopupRestart = isLoadingOfflineOpened = false;
    openingStep = -1;
    openingStepBahasa = false;
    DisablePropsOnMenu();
    // OfferOfflineStart takes a stamp below 1 as not started yet. Setting it anew gives each
    // restart its full waiting time.
    loadingStarted = Clock::millis();
}

void AppManager_Script::onUpdate() {
    const float dt_s = Clock::realDelta;
    PollCountry(dt_s);
    // Without a match instance the glow is not refreshed either.
    if (const auto* match = InGameState_Script::instance.get(); match && !match->OnGameMode) UpdateGlowState();
    OfferOfflineStart();
    if (std::exchange(showHomeFlag, false)) ShowHome();
    // WelcomePlayer sets openingStep back to -1, so it runs for one frame only, and the steps
    // below go on in that same frame.
    if (openingStep == 1) WelcomePlayer();
    if (openingStep == 0) {   // nothing below while it is open
        // The panel is opened once for each request, not in every frame that step 0 lasts. The
        // country poll and the offline offer above keep running meanwhile.
        if (std::exchange(openingStepBahasa, false)) BahasaManager_Script::instance->Open();
        return;
    }
    // While the player is offline the flag stays set, so the request waits instead of being lost.
    if (revalidatePhoto && !isPlayOffline) {
        revalidatePhoto = false;
        EditProfile();
    }
    OfferRestart(dt_s);
    WatchBattery(dt_s);
    if (std::exchange(isReinitTimLogo, false)) ReinitTimLogo();
}

void AppManager_Script::onStep() {
    // Without a content manager, loading counts as unfinished and the progress is still updated.
    const auto* content = BundleManager_Script::instance.get();
    if (!content || !content->isLoadedCompletely) UpdateStartProgress();
}

void AppManager_Script::PollCountry(float dt_s) {
    if (!isOnCheckingIpAddress) return;
    isOnCheckingIpAddressDuration += dt_s;
    // The comparison is strict and the rest is dropped: with frames of 0.1 s the sum passes 0.25
    // at the third frame, so the check comes every 0.3 s.
    if (isOnCheckingIpAddressDuration <= kCountryPoll_s) return;
    CheckIsIpAddressExist();
    isOnCheckingIpAddressDuration = 0;
}

void AppManager_Script::OfferOfflineStart() {
    // One offer per start, and none once loading is done.
    if (isLoadingDone || isLoadingOfflineOpened || loadingStarted < 1) return;
    const auto* client = FirebaseManagement::instance.get();
    // As on a full disk: waiting would not help. Who plays offline already has nothing more to choose.
    const bool unopened = !isPlayOffline && client && client->CouldNotOpen();
    // A client that could not open makes the offer at once. Otherwise nothing happens at 20 s, and
    // at 36 s the player is asked.
    if (!unopened && Clock::millis() - loadingStarted < kOfflineOffer_ms) return;
    // OfferRestart reads this flag too and stays quiet once it is set, so no restart offer follows
    // on top of this one.
    isLoadingOfflineOpened = true;
    if (!popupFormOfflineLoading) return;
    popupFormOfflineLoading->find<Text>("message")->translate(unopened ? "UI_OFFLINE_UNOPENED" : "UI_OFFLINE_ASK");
    popupFormOfflineLoading->show();
}

/// The language is chosen: a new player makes a profile first, others see where they stand.
void AppManager_Script::WelcomePlayer() {
    auto& store = *GlobalClass::instance;
    const std::string nickname = store.getProfileNickname().value_or("");
    // A stored name that is too short counts as none: "ab" leads to the profile form, "abc" to the
    // standings.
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
    // Done for new and returning players alike: a profile save that is still to be repeated is
    // taken up again from the store.
    if (auto* profile = ProfileManager_Script::instance.get())
        profile->isMustRetrySaveToServer = store.getMustRetrySaveToServer() == GlobalClass::MUST_RETRY_KEEP_TRYING;
    // Restarting the run ends a photo check that is still under way, so two do not work side by
    // side.
    checkingPhoto.restart(ValidatePhoto());
    // Leaves step 1; otherwise the next frame would welcome the player again.
    openingStep = -1;
}

void AppManager_Script::OfferRestart(float dt_s) {
    const auto* client = FirebaseManagement::instance.get();
    // A connection pauses the count and does not clear it: 30 s without one, a spell with one and
    // a little over 25 s without make the offer due.
    if (isAlreadyLoadGUI || !client || client->isConnected || isLoadingOfflineOpened) return;
    preLoadingTime += dt_s;
    if (preLoadingTime <= kRestartOffer_s || isAlreadyShowPopupRestart) return;
    if (popupRestartLoadingContentBottom) popupRestartLoadingContentBottom->setActive(false);
    if (popupRestartLoadingContentFull) popupRestartLoadingContentFull->setActive(true);
    if (popupRestartLoading) popupRestartLoading->show();
    isAlreadyShowPopupRestart = true;
    // The language panel could otherwise stay open together with the offer.
    BahasaManager_Script::instance->Close();
}

void AppManager_Script::WatchBattery(float dt_s) {
    timeToCheckBattery += dt_s;
    if (timeToCheckBattery < kBatteryPoll_s) return;
    // Reset before the match is looked at, so a check that falls outside play is skipped, and the
    // next one comes 15 s later.
    timeToCheckBattery = 0;
    const auto* match = InGameState_Script::instance.get();
    if (!match || match->state != InGameState_Script::PLAYING) return;
    const float level = isOnBatteryTest ? isOnBatteryTestVal : Machine::battery();
    // The limit itself still warns: 0.15 opens the popup, 0.16 does not. A charge that rises again
    // does not close it here.
    if (level >= 0 && level <= kBatteryLow) EnablePopupBattery(true);   // below 0: this machine has none
}

void AppManager_Script::EnablePopupBattery(bool val) {
    // A warning that repeats while the popup is open changes nothing.
    if (val == EnablePopupBatteryVal) return;
    EnablePopupBatteryVal = val;
    if (popupBattery) popupBattery->show(val);
}
void AppManager_Script::Klik_PopupBattery_Close() {
    EnablePopupBattery(false);
    // Gives the player a full 15 s before the next look. If the charge is still low during play,
    // the popup then returns.
    timeToCheckBattery = 0;
}

void AppManager_Script::ReinitTimLogo() {
    // Joins two tables by team id. A team without a record, or with an empty one, keeps the logo
    // it has.
    const auto& records = BundleManager_Script::instance->mapTeam;
    for (auto& [id, team] : ClassTeam::arrTeam)
        if (const auto record = records.find(id); record != records.end() && record->second)
            team->logo = record->second->GetLogoSpriteThumb();
}

// Runs during static initialisation, when the managers need not exist yet, so it may only describe
// members and must not use an instance. A new field or handler that has to be reached by name
// needs its own entry here.
static auto shellExposed = [] {
    using App = AppManager_Script;
    Exposed<App> shell("AppManager_Script");
    shell.FIELD(formInitial);
    shell.FIELD(formMenu);
    shell.FIELD(canvasMain);
    shell.FIELD(gameUtama);
    shell.FIELD(game2D);
    shell.FIELD(soccer2D).optional();   // loaded at each entry
    shell.FIELD(progressValue);
    shell.FIELD(progressValueDetail);
    shell.FIELD(progressBar);
    shell.FIELD(applicationVersionText);
    shell.FIELD(penandaOnDevelopment);
    shell.FIELD(popupFormOfflineLoading);
    shell.FIELD(popupRestartLoading);
    shell.FIELD(popupBattery);
    shell.FIELD(popupRestartLoadingContentFull);
    shell.FIELD(popupRestartLoadingContentBottom);
    shell.FIELD(subHomeArr);
    shell.FIELD(subHomeArrText);
    shell.FIELD(subHomeArrBackground);
    shell.FIELD(formHome);
    shell.FIELD(formRank);
    shell.FIELD(animSubMenu);
    shell.FIELD(formRankAktif);
    shell.FIELD(competitions);
    shell.FIELD(glowMenuUtama);
    shell.FIELD(glowMenuChallenge);
    shell.FIELD(BtnAddVirtualCoinTransform);
    shell.FIELD(popupHome);
    shell.FIELD(popupMatch);
    shell.FIELD(popupCustomTheme);
    shell.FIELD(popupHomeMatch);
    shell.FIELD(popupHomeChallenge);
    shell.FIELD(popupPilihTimUmum);
    shell.FIELD(popupPilihTimManager);
    shell.FIELD(popupInfoCustomTheme);
    shell.FIELD(HelpCustomPhoto);
    shell.FIELD(labelFavoriteTeam);
    shell.FIELD(labelProfile);
    shell.FIELD(labelRewards);
    shell.FIELD(labelVirtualCoins);
    shell.FIELD(labelDailySuperPoin);
    shell.FIELD(labelAddCoins);
    shell.FIELD(labelMatch);
    shell.FIELD(labelChallenge);
    shell.FIELD(labelCity);
    shell.FIELD(labelWelcome);
    shell.FIELD(labelWelcome_UsernameOnly);
    shell.FIELD(labelClaim);
    shell.FIELD(btnClaimWelcome);
    shell.FIELD(btnClaimDaily);
    shell.FIELD(btnClaimChallengeDaily);
    shell.FIELD(claimWelcomeValue);
    shell.FIELD(claimDailyValue);
    shell.FIELD(claimChallengeDailyValue);
    shell.FIELD(rankLabelText);
    shell.FIELD(rankValueText);
    shell.FIELD(trophyLigaTxt);
    shell.FIELD(trophyTurnamenTxt);
    shell.FIELD(levelChallengeInfoArr);
    shell.FIELD(formTimChallenge);
    shell.FIELD(formTimChallengeLogoKita);
    shell.FIELD(formTimChallengeLogoLawan);
    shell.FIELD(formTimChallengeNamaKita);
    shell.FIELD(formTimChallengeNamaLawan);
    shell.FIELD(formTimChallengeTitle);
    shell.FIELD(nextMatchText);
    shell.FIELD(canvasInGame);
    shell.FIELD(ChVis_ContentMenu);
    shell.FIELD(ChVis_ContentMenu_Mini);
    shell.FIELD(ChVis_ContentMenu_Text);
    shell.FIELD(ChVis_ContentMenu_Mini_Text);
    shell.FIELD(modelCollection);
    shell.FIELD(pemain3D);
    shell.FIELD(ChallengeProps);
    shell.FIELD(podiumSelebrasi);
    shell.FIELD(chatLine);
    shell.FIELD(stadiumBasic);
    shell.FIELD(profileManagerObj);
    shell.FIELD(imagePirckerManagerObj);
    shell.FIELD(pilihTimManagerObj);
    shell.FIELD(pilihTimUmumManagerObj);
    shell.FIELD(videoCustomManagerObj);
    shell.FIELD(BtnSuperPoin);
    shell.FIELD(SuperPoinInfoTxt);
    shell.FIELD(textCoin);
    shell.FIELD(textPotion);
    shell.FIELD(BtnStat_Challenge);
    shell.FIELD(BtnStat_Pinalti);
    shell.FIELD(homeJagoanImage);
    shell.FIELD(homeJagoanNama);
    shell.FIELD(homeJagoanInfo);
    shell.FIELD(themeTitle);
    shell.FIELD(themeTitleText);
    shell.FIELD(arrThemeImageAktif);
    shell.FIELD(bg);
    shell.FIELD(bgTraining);
    shell.FIELD(bgBahasa);
    shell.FIELD(country_code);
    shell.FIELD(themeShade);
    // for tests and developers
    shell.FIELD(openingStep);
    shell.FIELD(isLoadingDone);
    shell.FIELD(isPlayOffline);
    shell.FIELD(isAlreadyLoadGUI);
    shell.FIELD(preLoadingTime);
    shell.FIELD(subHome);
    // With this on, WatchBattery takes isOnBatteryTestVal in place of the measured charge. A value
    // of 0.1 brings up the popup at the next look during play, even on a full battery.
    shell.FIELD(isOnBatteryTest);
    shell.FIELD(isOnBatteryTestVal);
    shell.HANDLER(Klik_Restart);
    shell.HANDLER(Klik_Restart_Offline);
    shell.HANDLER(Klik_PopupBattery_Close);
    shell.HANDLER(Klik_ShowRank);
    shell.HANDLER(EditProfile);
    shell.HANDLER(Klik_Play);
    shell.HANDLER(Klik_Choose_Game);
    shell.HANDLER(_Click_ChallengeVolley);
    shell.HANDLER(_Click_Pinalti);
    shell.HANDLER(_Click_ChallengeBarvek);
    shell.HANDLER(_Click_ChallengeHeading);
    shell.HANDLER(_Click_ChallengeFreeKick);
    shell.HANDLER(_Click_ChallengeBananaKick);
    shell.HANDLER(_Click_ChallengeGoldenMoments);
    shell.HANDLER(_Click_ChallengeGoldenMoments_CornerKick);
    shell.HANDLER(_Click_Challenge2DKick);
    shell.HANDLER(_Click_ChallengeFreeKickAsKiper);
    shell.HANDLER(_Click_Challenge2D_Back);
    shell.HANDLER(ShowFormTimChallenge_Next);
    shell.HANDLER(ShowFormTimChallenge_Switch);
    shell.HANDLER(ShowFormTimChallenge_Back);
    shell.HANDLER(Klik_Challenge_Download);
    shell.HANDLER(Klik_ThemeImage_Pilih);
    shell.HANDLER(Klik_PlayAudioIntro);
    shell.HANDLER(Klik_ClearAll);
    // The name has two overloads, so its address alone would be ambiguous. The cast picks the one
    // that takes a tab index.
    shell.handler("Klik_ShowHome", static_cast<void (App::*)(int)>(&App::Klik_ShowHome));
    return shell;
}();
