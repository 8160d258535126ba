#pragma once
#include <optional>
#include <vector>

#include "commentary/GameScore.hpp"
#include "engine/core.hpp"

class Image;
class Text;

/// How far a match has come through its breaks, and what it pays.
struct MatchBreaks {
    static constexpr int kHalfTimeBreak = 1, kFullTimeBreak = 2, kResultBreak = 3;   ///< istirahatBabakUrutan
    int istirahatBabakIklan = 0, intRewardTrialOnBabak = 0;   ///< adverts shown and videos tried in this break
    bool isDisplayQuickSetting_AwalBabak = false;             ///< the quick settings open before the next kick-off

    static constexpr int ADDITIONAL_TIME_OFFERED = 20;   ///< minutes
    bool OfferAdditionalTime = false;                    ///< they have been offered
    float additionalTime = 0;                            ///< minutes that are played after the 90th

    static constexpr int kPointsToLeaveCupGroup = 5;
    bool resultHandedOut = false;
    bool isRoundLost = false;   ///< of a world cup, which he is told after its summary
    // Coins: for each goal, for none against, for an early one, for many, for the round that was won.
    int itemTotalGoalValue = 0, itemCleansheetValue = 0, itemQuickGoalValue = 0, itemTotalGoalHighValue = 0,
        itemSpecialBonusValue = 0;
    int totalBonusValue = 0;
};

/// Coins after a match. The server's settings replace them.
struct MatchBonusRates {
    int GOL_VALUE = 150, CLEANSHEET_VALUE = 150, QUICK_GOL_VALUE = 150;
    float QUICK_GOAL_MINUTES = 5;   ///< the last minute of a quick goal
    int TOTAL_GOL_HIGH_BATAS = 5;   ///< more goals than this are many
    int TOTAL_GOL_HIGH_VALUE = 250;
    // A won round of a cup: group, quarter-final, semi-final, final.
    int SPECIAL_BONUS_TURNAMEN_PENYISIHAN = 550, SPECIAL_BONUS_TURNAMEN_PEREMPAT_FINAL = 1000,
        SPECIAL_BONUS_TURNAMEN_SEMI_FINAL = 1500, SPECIAL_BONUS_TURNAMEN_FINAL = 3000;
    // The world cup: its three rounds of groups, then its knockout.
    int SPECIAL_BONUS_PILDUN_PUTARAN_1 = 3000, SPECIAL_BONUS_PILDUN_PUTARAN_2 = 6000,
        SPECIAL_BONUS_PILDUN_PUTARAN_32 = 10000;
    int SPECIAL_BONUS_PILDUN_PENYISIHAN = 5000, SPECIAL_BONUS_PILDUN_PEREMPAT_FINAL = 10000,
        SPECIAL_BONUS_PILDUN_SEMI_FINAL = 15000, SPECIAL_BONUS_PILDUN_FINAL = 20000;
};

/// The built-in campaign of six levels, which every match moves on.
struct MatchCampaign {
    std::optional<GameScore> currentGameScore;   ///< of the last match that ended
    int levelStatistik = 0;                      ///< its level
    int levelStatistikPoin = 0;                  ///< points in the group
    bool isHitungPoin = false;
    float timeToKomentarSerangan = 17;   ///< s until the commentator speaks of an attack
    float timeToShowStatistikNext = 0;   ///< s
    bool MUST_RESET = false;             ///< the campaign is lost
    bool LOLOS_GROUP = false, LOLOS_PEREMPAT_FINAL = false, LOLOS_SEMI_FINAL = false,
         LOLOS_FINAL = false;   ///< rounds won
};

/// The popups of goals and breaks (screens/match-breaks.xml).
struct MatchBreakPopups {
    Ref<Object> popupGolScore;   ///< names the scorer
    Ref<Text> popupGolScoreText, popupGolScoreTimText;
    Ref<Image> popupGolScoreImage;

    Ref<Object> popupMidhalfIklan;   ///< tells that a half is over, beside an advert
    Ref<Object> popupMidhalfIklanButton, popupMidhalfIklanBanner;
    Ref<Text> popupMidhalfIklanText;

    Ref<Object> popupMidhalf;   ///< the figures at half time
    Ref<Image> midhalf_TimKitaLogo, midhalf_TimLawanLogo;
    Ref<Text> midhalf_HasilSementaraText, midhalf_JudulBabakText, midhalf_TimKitaText, midhalf_TimLawanText,
        midhalf_GolKitaText, midhalf_GolLawanText, midhalf_ShootKitaText, midhalf_ShootLawanText, midhalf_PossKitaText,
        midhalf_PossLawanText;

    Ref<Object> popupEndFull;   ///< the same at full time
    Ref<Image> EndFull_TimKitaLogo, EndFull_TimLawanLogo;
    Ref<Text> EndFull_HasilSementaraText, EndFull_JudulBabakText, EndFull_TimKitaText, EndFull_TimLawanText,
        EndFull_GolKitaText, EndFull_GolLawanText, EndFull_ShootKitaText, EndFull_ShootLawanText, EndFull_PossKitaText,
        EndFull_PossLawanText;

    Ref<Object> popupEndResume;                   ///< what the result means for the competition
    Ref<Object> EndResume_Piala, EndResume_Btn;   ///< the trophy; the button that hands the result out
    Ref<Image> EndResume_Tim_Logo;
    Ref<Text> EndResume_Judul, EndResume_TerimaKasih, EndResume_HasilKesimpulan, EndResume_Tim, EndResume_Tim_Shadow;

    Ref<Object> popupEndBonus, popupEndBonusBtnClaim;
    Ref<Text> itemTotalGoalText, itemCleansheetText, itemQuickGoalText, itemTotalGoalHighText, itemSpecialBonusText,
        totalBonusText;
    Ref<Text> itemTotalGoalConstantText;   ///< "2 x 150 :"

    Ref<Object> popupAdditionalTime;         ///< offers more minutes for a video
    Ref<Object> popupAdditionalTimeBackup;   ///< leads back into the match when no video comes
    Ref<Text> popupAdditionalTimeValue_Text;

    static constexpr const char *RATE_TABLE = "_RATE_TABLE", *RATE_CHALLENGE_TABLE = "_RATE_TABLE_CHALLENGE";
    Ref<Object> popupRating;                    ///< asks what the player thinks of the game
    Ref<Object> rateFrameStar, rateFrameForm;   ///< its page of stars, and that for a message
    std::vector<Ref<Text>> rateTexts;           ///< title, question, and a word for each star

    TimeHold additionalTimePause;   ///< the match stands still under the offer
    Run goalCaption, breakPopup;
};
