#pragma once
#include <vector>

#include "engine/core.hpp"

class AppRating;
class Image;
class InputField;
class SlideCheckBox_Script;
class Text;

/// Fields of the match controller: what the player is asked. His rating, his suggestions, his consent.
struct MatchFeedback {
    std::vector<Ref<Image>> rateStarArr;   ///< the five lit stars
    int currentStar = 0;                   ///< the last one chosen, from 0
    Ref<InputField> rateInputMessage;      ///< what he dislikes
    Ref<AppRating> appRating;              ///< leads to the game's page in the store
    Run afterStar;

    Ref<Object> popupSaran;   ///< asks for a suggestion
    Ref<InputField> popupSaranTxt;

    Ref<Object> popupGdpr, popupPrivacy;   ///< asks for consent; shows the policy
    /// He accepts the policy, is old enough, allows personalised adverts.
    Ref<SlideCheckBox_Script> gdprAgree, gdprAge, gdprConsent;
    bool agreeChecked = false, ageChecked = false, consentChecked = false;   ///< how those three stand
};

/// More coins for a video, the page of other games, and the prize coupon.
struct MatchRewards {
    // + date: the videos that were paid on that day
    static constexpr const char* TABLE_MORE_COINS_TRAINING = "TABLE_MORE_COINS_TRAINING_";
    static constexpr const char* TABLE_MORE_COINS_AFTERMATCH = "TABLE_MORE_COINS_AFTERMATCH_";
    int MAX_MORE_COINS_ONTRAINING_FREKUENSI = 5, MAX_MORE_COINS_ONMATCH_FREKUENSI = 5;   ///< offers a day
    Ref<Object> BtnMoreCoinsOnTraining, BtnMoreCoinsOnAfterMatch;
    Ref<Text> coinTrainingBonusText, coinAfterMatchBonusText;   ///< what the video pays

    Ref<Object> popupGameLain, panelListGameLain;   ///< the page of other games, and what holds its rows
    Ref<Object> BtnGameLain, gameLainRowTemplate;
    std::vector<Ref<Object>> listGameLainRow;   ///< one for each game
};
