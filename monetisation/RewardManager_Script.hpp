#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/core.hpp"

class KlasemenManager_Script;
class Text;
class TopManager_Script;

/// Videos that are watched for a reward, and the one place where each is paid.
class RewardManager_Script : public Component {
public:
    static inline Instance<RewardManager_Script> instance;
    enum RewardType {
        REWARD_ADD_COIN = 0,
        REWARD_DOUBLE_OPPORTUNITY = 1,   ///< more attempts in a challenge
        REWARD_AUTO_MOVEMENT = 2,
        REWARD_GAME_DURATION = 3,
        REWARD_ADDITIONAL_TIME = 4,
        REWARD_STADIUM = 5,
        REWARD_KLASEMEN_REALTIME = 6,   ///< live standings
        REWARD_PAKET_BANANA = 7,        ///< a pack of match items
        REWARD_CUSTOM_THEME = 8,
        REWARD_TOP_REALTIME = 9,   ///< live best results
    };
    /// What coins are given for.
    static constexpr int CLAIM_COIN_HOURLY = 0, CLAIM_COIN_DAILY = 1, CLAIM_COIN_CHALLENGE = 2, CLAIM_COIN_TRAINING = 3,
                         CLAIM_COIN_AFTERMATCH = 4;
    static constexpr int PENGALI_OPORTUNITY = 2;   ///< times the attempts of a level, with the double opportunity

    // ---- asking for a video (RewardManager_Script.cpp). Nothing happens while another is under way.
    void Klik_Watch_VideoAds();   ///< the hourly one, when its waits allow it
    void Klik_Watch_VideoAds_Daily(), Klik_Watch_VideoAds_Challenge(), Klik_Watch_VideoAds_Training(),
        Klik_Watch_VideoAds_AfterMatch();
    void Klik_Watch_VideoAds_ForOpportunity(), Klik_Watch_VideoAds_ForAutoMovement(),
        Klik_Watch_VideoAds_ForGameDuration(), Klik_Watch_VideoAds_ForAdditionalTime(),
        Klik_Watch_VideoAds_ForStadiumAccess(), Klik_Watch_VideoAds_ForPaketBanana(),
        Klik_Watch_VideoAds_ForCustomTheme();
    void Klik_Watch_VideoAds_ForKlasemenRealtime(KlasemenManager_Script& val);
    void Klik_Watch_VideoAds_ForTopRealtime(TopManager_Script& val);
    void Klik_Watch_VideoMotivational();
    void Klik_Claim_Coin_Daily() { rewardAddCoinType = CLAIM_COIN_DAILY; }

    // ---- paying (RewardManager_Payment.cpp)
    void Klik_Finished_Video_Ads();   ///< pays, once, what the video was asked for
    void Klik_Finished_Video_Motivational();
    void Klik_Finished_Video_CustomAds();
    void Klik_PopupBonusOrReward_Show(int valueCoin);   ///< announces a reward of currentRewardType
    void Klik_PopupBonusOrReward_Close();

    // ---- the ways to earn coins (RewardManager_Script.cpp)
    void Klik_Open();
    void Klik_Close();
    void UpdateRewardOptionsStatus();
    static constexpr const char* TABLE_FREKUENSI_ADS_DAILY = "TABLE_FREKUENSI_ADS_DAILY";
    int GetFrekuensiAdsDaily() const;   ///< hourly videos seen since the last long wait
    void SaveFrekuensiAdsDaily();       ///< one more
    void ResetFrekuensiAdsDaily();

    void onStart() override { start(ShowOptionsWhenLoaded()); }

    RewardType currentRewardType = REWARD_ADD_COIN;   ///< of the last video or bonus
    int rewardAddCoinType = CLAIM_COIN_HOURLY;        ///< of the last video for coins
    static inline int rewardAdsCoin = 1500, rewardMotivationalCoin = 1500, rewardCustomAdsCoin = 1500;
    int64_t watchVideoAdsLast = 0;                        ///< ms: end of the last hourly video of this run
    int MAX_ADS_DAILY_FREKUENSI = 5;                      ///< hourly videos before the long wait
    float DURASI_DELAY_INTER_VIDEO_ADS = 120;             ///< minutes of that wait
    float DURASI_DELAY_INTER_VIDEO_MOTIVATIONAL = 180;    ///< minutes between two of these
    Ref<KlasemenManager_Script> klasemenManagerCurrent;   ///< the board that asked to be live
    Ref<TopManager_Script> topManagerCurrent;

    // ---- of the scene
    Ref<Object> popupRewardCoin, optionWatchAdsVideos, optionWatchMotivationalVideos, optionShareToFacebook;
    Ref<Text> optionWatchAdsVideosText, optionWatchMotivationalVideosText, optionShareToFacebookText;
    Ref<Object> BtnLongerMatches;   ///< the offer among the durations, until it has been taken
    Ref<Object> popupBonusOrRewardGet, placeToAnimateCoinOnBonusWindow;
    Ref<Object> popupBonusOrRewardClaimCoin, popupBonusOrRewardClaimOpportunity, popupBonusOrRewardAutoMovement,
        popupBonusOrRewardGameDuration, popupBonusOrRewardAdditionalTime, popupBonusOrRewardStadium,
        popupBonusOrRewardKlasemenRealtime, popupBonusOrRewardPaketBanana, popupBonusOrRewardCustomTheme;
    Ref<Text> popupBonusOrRewardValueText, popupBonusOrRewardOpportunityValueText, popupBonusOrRewardStadiumValue;

private:
    bool AskForVideo(RewardType kind, std::string_view event);   // false: another is under way
    void AskForCoinVideo(int claim, std::string_view event);
    bool PassHourlyGate();
    void TakeAmountOfClaim();
    void ShowMotivationalOption(), ShowHourlyOption(), ShowShareOption();
    Routine ShowOptionsWhenLoaded();
    void PayReward(), PayCoins();

    struct Promise {
        RewardType kind;
        int claim;
    };
    std::optional<Promise> promised;   // for the video asked for last, until it is paid
    TimeHold announcing;               // a match waits while the popup covers it
};
