/*
 * Offers videos for rewards, decides whether one may start, and keeps the labels of the options up
 * to date. A button handler goes through AskForVideo, which notes a promise and starts the advert;
 * when the video has been seen, Klik_Finished_Video_Ads takes that promise and pays. Hourly videos
 * pass a gate first, made of a count in the store and the time of the last paid video.
 * UpdateRewardOptionsStatus reads the delays from the settings into fields that the gates use as
 * well, so it should have run before a gate is asked.
 */
#include "monetisation/RewardManager_Script.hpp"

#include <cmath>
#include <limits>

#include "app/AudioManager_Script.hpp"
#include "backend/client/FirebaseManagement.hpp"
#include "community/leaderboards/KlasemenManager_Script.hpp"
#include "community/leaderboards/TopManager_Script.hpp"
#include "config/Settingan.hpp"
#include "content/ClassRuntime.hpp"
#include "core/GlobalClass.hpp"
#include "core/SplashManager_Script.hpp"
#include "core/Utiliti.hpp"
#include "engine/ui/theme.hpp"
#include "engine/ui/ui.hpp"
#include "engine/ui/widgets.hpp"
#include "match/engine/InGameState_Script.hpp"
#include "modes/InGameExtended.hpp"
#include "monetisation/AdsManager_Script.hpp"
#include "monetisation/VideoCustomManager_Script.hpp"

// clang-format off
static auto rewardsExposed = Exposed<RewardManager_Script>("RewardManager_Script")
    .FIELD(currentRewardType).FIELD(rewardAddCoinType).FIELD(popupRewardCoin)
    .FIELD(optionWatchAdsVideos).FIELD(optionWatchAdsVideosText)
    .FIELD(optionWatchMotivationalVideos).FIELD(optionWatchMotivationalVideosText)
    .FIELD(optionShareToFacebook).FIELD(optionShareToFacebookText)
    .FIELD(BtnLongerMatches).FIELD(popupBonusOrRewardGet).FIELD(placeToAnimateCoinOnBonusWindow)
    .FIELD(popupBonusOrRewardClaimCoin).FIELD(popupBonusOrRewardValueText)
    .FIELD(popupBonusOrRewardClaimOpportunity).FIELD(popupBonusOrRewardOpportunityValueText)
    .FIELD(popupBonusOrRewardAutoMovement).FIELD(popupBonusOrRewardGameDuration)
    .FIELD(popupBonusOrRewardAdditionalTime).FIELD(popupBonusOrRewardKlasemenRealtime)
    .FIELD(popupBonusOrRewardStadium).FIELD(popupBonusOrRewardStadiumValue)
    .FIELD(popupBonusOrRewardPaketBanana).FIELD(popupBonusOrRewardCustomTheme)
    .HANDLER(Klik_Open).HANDLER(Klik_Close).HANDLER(Klik_PopupBonusOrReward_Close)
    .HANDLER(Klik_Watch_VideoAds).HANDLER(Klik_Watch_VideoAds_Daily).HANDLER(Klik_Claim_Coin_Daily)
    .HANDLER(Klik_Watch_VideoAds_Challenge).HANDLER(Klik_Watch_VideoAds_Training)
    .HANDLER(Klik_Watch_VideoAds_AfterMatch).HANDLER(Klik_Watch_VideoAds_ForOpportunity)
    .HANDLER(Klik_Watch_VideoAds_ForAutoMovement).HANDLER(Klik_Watch_VideoAds_ForGameDuration)
    .HANDLER(Klik_Watch_VideoAds_ForAdditionalTime).HANDLER(Klik_Watch_VideoAds_ForPaketBanana)
    .HANDLER(Klik_Watch_VideoAds_ForCustomTheme).HANDLER(Klik_Watch_VideoAds_ForStadiumAccess)
    .HANDLER(Klik_Watch_VideoMotivational).HANDLER(Klik_Finished_Video_Motivational);
// clang-format on

namespace {

// The short pause between hourly videos while the cap is not yet reached.
constexpr float kBetweenHourlyVideos_min = 2;

/// Whole minutes since a time; endless when none is recorded, or when it was by a clock that has been put back since.
float MinutesSince(int64_t time_ms) {
    const int64_t now_ms = Utiliti::GetTimeMillis();
    // Infinity makes "delay minus elapsed" negative for any delay, so a first video never has to
    // wait.
    if (time_ms <= 0 || time_ms > now_ms) return std::numeric_limits<float>::infinity();
    // The division is between integers and drops the rest: 119999 ms count as 1 minute, so a delay
    // of 2 lasts two full minutes.
    return float((now_ms - time_ms) / 60000);
}

void TellToComeBackIn(float minutes, float shown_s) {
    const std::string words = Ui::translated("AVAILABLE_IN_FEW_MINUTES", {text(std::lrint(minutes))});
    SplashManager_Script::instance->Show(Utiliti::Retranslate(words), shown_s);
}

// Sets the ink along with the words, as ShowAsWaiting does, because the same label switches
// between the two states and would keep the other's colour.
void ShowAsOpen(Text& label, std::string_view words) {
    label.text(words);
    label.ink(colour("gold1"));
}

void ShowAsWaiting(Text& label, float minutes) {
    label.translate("UI_VIDEO_AGAIN_IN", std::lrint(minutes));
    label.ink(colour("ember"));
}

}   // namespace

// ---- asking for a video ---------------------------------------------------------------------------------------------

bool RewardManager_Script::AskForVideo(RewardType kind, std::string_view event) {
    // The common way in for every promised reward. It returns false when nothing was started, so
    // that callers leave their popups and fields alone.
    AdsManager_Script& adverts = *AdsManager_Script::instance;
    // A second request would overwrite the promise of the video that is running, and that video
    // would then pay the wrong reward.
    if (adverts.IsRewardUnderWay()) return false;
    currentRewardType = kind;
    // Noted before ShowReward, so that it is there whenever the advert reports its end. The claim
    // goes in for every kind but matters only for REWARD_ADD_COIN.
    promised = Promise{kind, rewardAddCoinType};
    adverts.ShowReward(ClassRuntime::instance->gameId);
    // Hourly videos pass an empty name and so log nothing when they are asked for, only when they
    // pay.
    if (!event.empty()) InGameState_Script::FirebaseEventLog(event);
    return true;
}

void RewardManager_Script::AskForCoinVideo(int claim, std::string_view event) {
    // AskForVideo tests this too, but by then the line below would have changed the claim while
    // another video runs.
    if (AdsManager_Script::instance->IsRewardUnderWay()) return;
    // Has to be set before AskForVideo, which copies it into the promise.
    rewardAddCoinType = claim;
    AskForVideo(REWARD_ADD_COIN, event);
}

// The only coin claim with a gate here; the other claims go straight to AskForCoinVideo.
void RewardManager_Script::Klik_Watch_VideoAds() {
    if (PassHourlyGate()) AskForCoinVideo(CLAIM_COIN_HOURLY, {});
}

// Below the cap a short pause applies, at the cap the long delay. With a cap of 5 and a delay of
// 60, a fifth video paid 20 minutes ago leaves 60 - 20 = 40 minutes to wait. With 3 videos counted
// and the last 1 minute ago, 2 - 1 = 1 minute is left. The player is told the rest of the wait,
// and the method returns false.
bool RewardManager_Script::PassHourlyGate() {
    // Read anew at each click, so a changed setting counts at once.
    MAX_ADS_DAILY_FREKUENSI = Settingan::getMaxAdsDailyFrekuensi();
    const bool capped = GetFrekuensiAdsDaily() >= MAX_ADS_DAILY_FREKUENSI;
    const float left_min =
        (capped ? DURASI_DELAY_INTER_VIDEO_ADS : kBetweenHourlyVideos_min) - MinutesSince(watchVideoAdsLast);
    if (left_min > 0) {
        TellToComeBackIn(left_min, capped ? 5 : 3);
        return false;
    }
    // Reached only when the long delay is over: the count starts again from 0 and a new round of
    // videos opens.
    if (capped) ResetFrekuensiAdsDaily();
    return true;
}

// These claims differ only in the number that later selects the amount and the bookkeeping in
// PayCoins.
void RewardManager_Script::Klik_Watch_VideoAds_Daily() { AskForCoinVideo(CLAIM_COIN_DAILY, "klik_rewards_daily"); }
void RewardManager_Script::Klik_Watch_VideoAds_Challenge() {
    AskForCoinVideo(CLAIM_COIN_CHALLENGE, "klik_rewards_challenge");
}
void RewardManager_Script::Klik_Watch_VideoAds_Training() {
    AskForCoinVideo(CLAIM_COIN_TRAINING, "klik_rewards_training");
}
void RewardManager_Script::Klik_Watch_VideoAds_AfterMatch() {
    AskForCoinVideo(CLAIM_COIN_AFTERMATCH, "klik_rewards_after_match");
}

void RewardManager_Script::Klik_Watch_VideoAds_ForOpportunity() {
    // The popup closes only when the request was accepted; if another video is under way it stays
    // open and the player can try again.
    if (AskForVideo(REWARD_DOUBLE_OPPORTUNITY, "klik_rewards_opportunity"))
        InGameExtended::instance->Klik_PopupDoubleOpportunity_Close();
}
void RewardManager_Script::Klik_Watch_VideoAds_ForAutoMovement() {
    if (AskForVideo(REWARD_AUTO_MOVEMENT, "klik_rewards_auto_movement"))
        InGameState_Script::instance->Klik_Control_Autonomous_Close();
}
void RewardManager_Script::Klik_Watch_VideoAds_ForGameDuration() {
    // Nothing is closed here: the button goes away in PayReward, once the video has been paid.
    AskForVideo(REWARD_GAME_DURATION, "klik_rewards_game_duration");
}
void RewardManager_Script::Klik_Watch_VideoAds_ForAdditionalTime() {
    if (AskForVideo(REWARD_ADDITIONAL_TIME, "klik_rewards_additional_time"))
        InGameState_Script::instance->Klik_Popup_AddtionalTime_Close_Sementara();
}
void RewardManager_Script::Klik_Watch_VideoAds_ForStadiumAccess() {
    AskForVideo(REWARD_STADIUM, "klik_rewards_stadium_access");
}
void RewardManager_Script::Klik_Watch_VideoAds_ForPaketBanana() {
    AskForVideo(REWARD_PAKET_BANANA, "klik_rewards_paket_banana");
}
void RewardManager_Script::Klik_Watch_VideoAds_ForCustomTheme() {
    AskForVideo(REWARD_CUSTOM_THEME, "klik_rewards_custom_theme");
}
void RewardManager_Script::Klik_Watch_VideoAds_ForKlasemenRealtime(KlasemenManager_Script& val) {
    // Remembered only after the request was accepted, so a refused click cannot turn the reward of
    // a running video to another page. PayReward activates the page through this field.
    if (AskForVideo(REWARD_KLASEMEN_REALTIME, "klik_rewards_klasemen_realtime")) klasemenManagerCurrent = &val;
}
void RewardManager_Script::Klik_Watch_VideoAds_ForTopRealtime(TopManager_Script& val) {
    if (AskForVideo(REWARD_TOP_REALTIME, "klik_rewards_top_realtime")) topManagerCurrent = &val;
}

// Has its own delay and no cap. The video is played by VideoCustomManager_Script, so there is no
// promise and AdsManager_Script is not asked.
void RewardManager_Script::Klik_Watch_VideoMotivational() {
    VideoCustomManager_Script& video = *VideoCustomManager_Script::instance;
    const float left_min = DURASI_DELAY_INTER_VIDEO_MOTIVATIONAL - MinutesSince(video.GetLastPlay());
    // At exactly 0 the wait is over and the video plays.
    if (left_min > 0) return TellToComeBackIn(left_min, 5);
    currentRewardType = REWARD_ADD_COIN;
    video.Klik_Play_Video();
}

// A store without this entry counts as no videos seen.
int RewardManager_Script::GetFrekuensiAdsDaily() const { return store().getDataInt(TABLE_FREKUENSI_ADS_DAILY, 0); }
void RewardManager_Script::SaveFrekuensiAdsDaily() {
    // Reads the count and writes it back one higher; PayCoins calls this once for each paid hourly
    // video.
    store().saveDataInt(TABLE_FREKUENSI_ADS_DAILY, GetFrekuensiAdsDaily() + 1);
}
void RewardManager_Script::ResetFrekuensiAdsDaily() { store().saveDataInt(TABLE_FREKUENSI_ADS_DAILY, 0); }

// ---- the ways to earn coins -----------------------------------------------------------------------------------------

void RewardManager_Script::Klik_Open() {
    // The labels are brought up to date before the popup appears, so it does not open with old
    // waiting times.
    UpdateRewardOptionsStatus();
    popupRewardCoin->setActive(true);
    AudioManager_Script::instance->PlayAudioOpenPage_Asynced();
}

void RewardManager_Script::Klik_Close() { popupRewardCoin->setActive(false); }

// A routine that fills the options once after the start. It waits 2 seconds and then for the
// backend to be ready before it reads the settings.
Routine RewardManager_Script::ShowOptionsWhenLoaded() {
    co_await RealSeconds(2);
    co_await Until(FirebaseManagement::IsReady);
    UpdateRewardOptionsStatus();
}

void RewardManager_Script::UpdateRewardOptionsStatus() {
    ShowMotivationalOption();
    // Must stand before ShowHourlyOption, which subtracts the elapsed minutes from it.
    // PassHourlyGate uses the same field when the cap is reached.
    DURASI_DELAY_INTER_VIDEO_ADS = float(Settingan::getVideoAdsRewardDelayInterMinutes());
    ShowHourlyOption();
    ShowShareOption();
}

void RewardManager_Script::ShowMotivationalOption() {
    const bool offered = Settingan::getVideoMotivationalCustomEnable();
    optionWatchMotivationalVideos->setActive(offered);
    // With the option off, the delay and the amount keep their earlier values.
    if (!offered) return;
    DURASI_DELAY_INTER_VIDEO_MOTIVATIONAL = float(Settingan::getVideoMotivationalCustomDelayInterMinutes());
    // Klik_Finished_Video_Motivational pays this field, so the player gets the amount that the
    // terms announced.
    rewardMotivationalCoin = Settingan::getRewardMotivationalCoin();
    const float left_min =
        DURASI_DELAY_INTER_VIDEO_MOTIVATIONAL - MinutesSince(VideoCustomManager_Script::instance->GetLastPlay());
    if (left_min >= 0) return ShowAsWaiting(*optionWatchMotivationalVideosText, left_min);
    ShowAsOpen(*optionWatchMotivationalVideosText,
               Ui::translated("UI_VIDEO_MOTIVATIONAL_TERMS", {text(DURASI_DELAY_INTER_VIDEO_MOTIVATIONAL),
                                                              Utiliti::ToThousandDelimited(rewardMotivationalCoin)}));
}

void RewardManager_Script::ShowHourlyOption() {
    const bool offered = Settingan::getVideoAdsRewardEnable();
    optionWatchAdsVideos->setActive(offered);
    if (!offered) return;
    // The gate reads the same setting again at the click, so the label need not be drawn first.
    MAX_ADS_DAILY_FREKUENSI = Settingan::getMaxAdsDailyFrekuensi();
    const int available = MAX_ADS_DAILY_FREKUENSI - GetFrekuensiAdsDaily();
    const float left_min = DURASI_DELAY_INTER_VIDEO_ADS - MinutesSince(watchVideoAdsLast);
    if (available < 0 && left_min > 0) return ShowAsWaiting(*optionWatchAdsVideosText, left_min);
    ShowAsOpen(*optionWatchAdsVideosText,
               Ui::translated("UI_VIDEO_HOURLY_TERMS",
                              {text(MAX_ADS_DAILY_FREKUENSI), text(DURASI_DELAY_INTER_VIDEO_ADS),
                               Utiliti::ToThousandDelimited(Settingan::getRewardAdsCoin_Hourly()), text(available)}));
}

void RewardManager_Script::ShowShareOption() {
    const bool offered = Settingan::getShareToFacebookEnable() == 1;
    // Hidden when the setting is off, and also when the store has status 1 for this player.
    optionShareToFacebook->setActive(offered && store().getShareToFacebookStatus(0) != 1);
    if (offered)
        optionShareToFacebookText->translate(
            "UI_SHARE_TERMS", Utiliti::ToThousandDelimited(Settingan::getShareLinkBonusEach()));   // what a share pays
}

// Turns the claim into rewardAdsCoin but pays nothing. The setting is read when the video ends, so
// a change made while it ran counts. A claim outside these five leaves the earlier amount in
// place.
void RewardManager_Script::TakeAmountOfClaim() {
    switch (rewardAddCoinType) {
    case CLAIM_COIN_HOURLY:     rewardAdsCoin = Settingan::getRewardAdsCoin_Hourly(); break;
    case CLAIM_COIN_DAILY:      rewardAdsCoin = Settingan::getRewardAdsCoin_Daily(); break;
    case CLAIM_COIN_CHALLENGE:  rewardAdsCoin = Settingan::getRewardAdsCoin_Challenge(); break;
    case CLAIM_COIN_TRAINING:   rewardAdsCoin = Settingan::getRewardAdsCoin_Training(); break;
    case CLAIM_COIN_AFTERMATCH: rewardAdsCoin = Settingan::getRewardAdsCoin_AfterMatch(); break;
    }
}
