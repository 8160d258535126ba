// What a video that was seen whole brings, and the popup that announces it.
#include "app/AudioManager_Script.hpp"
#include "community/leaderboards/KlasemenManager_Script.hpp"
#include "community/leaderboards/TopManager_Script.hpp"
#include "community/profiles/ProfileManager_Script.hpp"
#include "content/ClassRuntime.hpp"
#include "core/EffectsManager_Script.hpp"
#include "core/GlobalClass.hpp"
#include "core/Utiliti.hpp"
#include "cosmetics/StadiumManager_Script.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/BonusManager_Script.hpp"
#include "monetisation/RewardManager_Script.hpp"
#include "monetisation/VideoCustomManager_Script.hpp"
#include "sidegame/LevelController.hpp"

namespace {

// The gameId whose challenge is run by LevelController; other games count their challenge videos
// in InGameExtended.
constexpr int kTableSoccerGame = 1208;

// Spares the callers the class name; the events go out through the match state.
void LogPaid(std::string_view event) { InGameState_Script::FirebaseEventLog(event); }

// The button may be unset, and then there is nothing to hide.
void WithdrawOffer(const Ref<Object>& button) {
    if (button) button->setActive(false);
}

// InGameExtended and LevelController are both passed here, so each needs a counter and a button of
// these names; they need no common base.
template <class Mode>
void CountChallengeVideo(Mode& mode) {
    mode.AddMoreCoinsOnChallenge_Frekuensi();
    WithdrawOffer(mode.BtnMoreCoinsOnChallenge);
}

}   // namespace

// Settles the promise that AskForVideo made before the video started. The kind and the claim are
// restored from it first, because PayReward, TakeAmountOfClaim and the popup read the fields and
// not the promise.
void RewardManager_Script::Klik_Finished_Video_Ads() {
    // Taking the promise out empties it, so a second report of the same video finds none and pays
    // nothing.
    const auto promise = std::exchange(promised, {});
    if (!promise) return;
    // A bonus may have changed both while the video ran.
    currentRewardType = promise->kind;
    rewardAddCoinType = promise->claim;

    // This has to return before PayReward, which would add the coins a second time and open a
    // second popup.
    if (currentRewardType == REWARD_ADD_COIN && rewardAddCoinType == CLAIM_COIN_DAILY) {
        TakeAmountOfClaim();
        BonusManager_Script::instance->Klaim_Bonus_Daily();   // pays and announces by itself
        return LogPaid("klik_rewards_success_daily");
    }
    PayReward();
    // Comes on top of the event of the kind: an hourly video logs "klik_rewards_success_hourly"
    // and then this one. The daily claim logs only its own.
    LogPaid("klik_rewards_success");
    Klik_PopupBonusOrReward_Show(rewardAdsCoin);
    // Has to follow the payment, which for an hourly video changes the count and the time that the
    // label is made from.
    UpdateRewardOptionsStatus();
}

// Grants what currentRewardType names, then logs an event for it. The popup is left to the caller.
void RewardManager_Script::PayReward() {
    InGameState_Script& match = *InGameState_Script::instance;
    switch (currentRewardType) {
    case REWARD_ADD_COIN: return PayCoins();
    case REWARD_DOUBLE_OPPORTUNITY:
        InGameExtended::instance->SetFiturDoubleOpportunity(ClassRuntime::instance->gameId);
        return LogPaid("klik_rewards_success_opportunity");
    case REWARD_AUTO_MOVEMENT:
        // Both flags are set before the update of the controls below, so that it works with the
        // new state.
        match.ControlAutonomouslyActivated = match.ControlAutonomouslyState = true;
        match.Klik_Control_Assist_UI_Update();
        return LogPaid("klik_rewards_success_auto_movement");
    case REWARD_GAME_DURATION:
        match.GameDurationActivated = true;
        WithdrawOffer(BtnLongerMatches);
        match.Klik_Control_Assist_UI_Update();
        return LogPaid("klik_rewards_success_game_duration");
    case REWARD_ADDITIONAL_TIME:
        match.Klik_AdditionalTime_Success();
        return LogPaid("klik_rewards_success_additional_time");
    case REWARD_STADIUM:
        StadiumManager_Script::instance->Klik_UnlockStadium_ViaRewards_Success();
        return LogPaid("klik_rewards_success_stadium");
    case REWARD_KLASEMEN_REALTIME:
        // The page that asked for the video, noted by Klik_Watch_VideoAds_ForKlasemenRealtime.
        // Without one nothing is activated, but the event is still logged.
        if (klasemenManagerCurrent) klasemenManagerCurrent->Klik_KlasemenRealtime_SuccessActivate();
        return LogPaid("klik_rewards_success_klasemen_realtime");
    case REWARD_PAKET_BANANA: match.Klik_PaketBanana_Success(); return LogPaid("klik_rewards_success_paket_banana");
    case REWARD_CUSTOM_THEME:
        ProfileManager_Script::instance->Klik_CustomTheme_Success_ViaRewards();
        return LogPaid("klik_rewards_success_custom_theme");
    case REWARD_TOP_REALTIME:
        if (topManagerCurrent) topManagerCurrent->Klik_KlasemenRealtime_SuccessActivate();
        return LogPaid("klik_rewards_success_top_realtime");
    }
}

// Adds the coins first and then does the bookkeeping of the claim, so a missing button or table
// does not cost the player the coins.
void RewardManager_Script::PayCoins() {
    InGameState_Script& match = *InGameState_Script::instance;
    // Until this runs, rewardAdsCoin may still hold the amount of an earlier claim.
    TakeAmountOfClaim();
    store().AddCoin(rewardAdsCoin);
    switch (rewardAddCoinType) {
    case CLAIM_COIN_HOURLY:
        // This time and the count below are what PassHourlyGate tests. They change only on
        // payment, so a video that was not finished uses up no turn.
        watchVideoAdsLast = Utiliti::GetTimeMillis();
        SaveFrekuensiAdsDaily();
        return LogPaid("klik_rewards_success_hourly");
    case CLAIM_COIN_CHALLENGE:
        if (ClassRuntime::instance->gameId != kTableSoccerGame) CountChallengeVideo(*InGameExtended::instance);
        else if (auto* table = LevelController::instance.get()) CountChallengeVideo(*table);
        return LogPaid("klik_rewards_success_challenge");
    case CLAIM_COIN_TRAINING:
        // The same pattern as after a match: count the video, then hide the button that offered
        // it.
        match.AddMoreCoinsOnTraining_Frekuensi();
        WithdrawOffer(match.BtnMoreCoinsOnTraining);
        return LogPaid("klik_rewards_success_training");
    case CLAIM_COIN_AFTERMATCH:
        match.AddMoreCoinsOnAfterMatch_Frekuensi();
        WithdrawOffer(match.BtnMoreCoinsOnAfterMatch);
        return LogPaid("klik_rewards_success_after_match");
    }
}

// Pays the amount that ShowMotivationalOption last read from the settings. No promise is involved,
// as this video does not go through AskForVideo.
void RewardManager_Script::Klik_Finished_Video_Motivational() {
    VideoCustomManager_Script& video = *VideoCustomManager_Script::instance;
    store().AddCoin(rewardMotivationalCoin);
    // The popup picks its panel by this field, so it has to be set before the call.
    currentRewardType = REWARD_ADD_COIN;
    Klik_PopupBonusOrReward_Show(rewardMotivationalCoin);
    video.Klik_Close_Done_Video();
    // Must come before the update, so that the option counts its waiting time from this video.
    video.SetLastPlay();
    UpdateRewardOptionsStatus();
}

void RewardManager_Script::Klik_Finished_Video_CustomAds() {
    store().AddCoin(rewardCustomAdsCoin);
    currentRewardType = REWARD_ADD_COIN;
    Klik_PopupBonusOrReward_Show(rewardCustomAdsCoin);
    LogPaid("custom_ads_watching_finished");
}

// ---- the popup ------------------------------------------------------------------------------------------------------

void RewardManager_Script::Klik_PopupBonusOrReward_Show(int valueCoin) {
    AudioManager_Script::instance->PlayAudioCoin();
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();

    // Indexed by currentRewardType, so the order has to follow the values of RewardType. The table
    // panel stands here twice, at 6 and at 9, because two kinds share it.
    const Ref<Object> panelOfKind[] = {
        popupBonusOrRewardClaimCoin,        popupBonusOrRewardClaimOpportunity, popupBonusOrRewardAutoMovement,
        popupBonusOrRewardGameDuration,     popupBonusOrRewardAdditionalTime,   popupBonusOrRewardStadium,
        popupBonusOrRewardKlasemenRealtime, popupBonusOrRewardPaketBanana,      popupBonusOrRewardCustomTheme,
        popupBonusOrRewardKlasemenRealtime};
    // All are hidden before one is shown. Doing both in a single pass would show the shared panel
    // at 6 and hide it again at 9.
    for (const auto& panel : panelOfKind) panel->setActive(false);
    panelOfKind[currentRewardType]->setActive(true);
    popupBonusOrRewardValueText->text(text("+", Utiliti::ToThousandDelimited(valueCoin)));
    popupBonusOrRewardOpportunityValueText->text("x3");
    popupBonusOrRewardStadiumValue->text(StadiumManager_Script::instance->selectedStadiumForPurchaseLabel);

    popupBonusOrRewardGet->setActive(true);
    // During a match the game stands still behind the popup; announcing holds that until the popup
    // is closed.
    if (InGameState_Script::instance->OnGameMode) announcing = slowTo(0);
    EffectsManager_Script::instance->PlayEffects(
        placeToAnimateCoinOnBonusWindow, EffectsManager_Script::TIPE_STAR_WHITE);
}

void RewardManager_Script::Klik_PopupBonusOrReward_Close() {
    AudioManager_Script::instance->PlayAudioKlik();
    popupBonusOrRewardGet->setActive(false);
    // Lets the game run again if the popup had stopped it.
    announcing.release();
}
