#pragma once
#include <array>
#include <string_view>
#include <vector>

#include "engine/core.hpp"

class CustomButtonUI_Script;
class Widget;

/// Under which keys and numbers the player's progress is kept.
struct RankKeys {
    static constexpr int RANK_SCORE_TIPE_LIGA = 0, RANK_SCORE_TIPE_TURNAMEN = 1, RANK_SCORE_TIPE_CLASICO = 3;
    static constexpr int RANK_SCORE_TIPE_CHALLENGE_VOLLEY = 1201, RANK_SCORE_TIPE_CHALLENGE_PINALTI = 1202,
                         RANK_SCORE_TIPE_CHALLENGE_BICYCLE = 1203, RANK_SCORE_TIPE_CHALLENGE_HEADING = 1204,
                         RANK_SCORE_TIPE_CHALLENGE_FREEKICK = 1205, RANK_SCORE_TIPE_CHALLENGE_BANANA = 1206,
                         RANK_SCORE_TIPE_CHALLENGE_GOLDEN = 1207, RANK_SCORE_TIPE_CHALLENGE_2D = 1208,
                         RANK_SCORE_TIPE_CHALLENGE_KIPER = 1209;
    /// Those that count for the rank: all but table soccer.
    static constexpr std::array challengeIdArr{1206, 1203, 1205, 1204, 1207, 1202, 1201, 1209};

    static constexpr std::string_view DATA_RANK = "DATA_RANK_", DELIM_ROW = "xRNxNRx", DELIM_COLUMN = "xRNiNRx";
    static constexpr std::string_view RANK_HIGHEST = "RANK_HIGHEST";   ///< up to which the tens have been paid
    // Each with the game id behind it.
    static constexpr std::string_view CHALLENGE_LEVEL = "CHALLENGE_LEVEL_", SOCCER_WIN_DRAW = "SOCCER_WIN_DRAW_",
                                      SOCCER_PUTARAN_LIGA = "SOCCER_PUTARAN_LIGA_",
                                      SOCCER_PUTARAN_LIGA_SESSION = "SOCCER_PUTARAN_LIGA_SESSION_";
    static constexpr std::string_view DELIMITER_PUTARAN_ROW = "_xPUTARAN_ACHIEVEMENTx_";
};

/// One of the nine levels in the list of ranks.
class RankItem_Script : public Component {
public:
    void SetSelected(bool val) { aktif->setActive(val); }
    void Klik();

    Ref<Widget> icon, label;
    Ref<Object> aktif;   ///< marks the chosen one
    int index = 0;
};

/// Where the rank is shown.
struct RankWidgets {
    // ---- the rank view of the home screen
    Ref<Widget> rankLabel, rankImage;
    std::string rankLevelDefault = "rankLevelDefault";   ///< a drawing
    Ref<Widget> achievementLigaTxt, achievementChampionshipTxt, achievementClasicoTxt;
    Ref<Widget> achievementChallengeFreekickTxt, achievementChallengeBananaTxt, achievementChallengeVolleyTxt,
        achievementChallengeBicycleTxt, achievementChallengeHeadingTxt, achievementChallengePinaltiTxt,
        achievementChallengeMomentTxt, achievementChallenge2DTxt, achievementChallengeKiperTxt;

    // ---- the list of ranks, with what each asks for and gives
    Ref<Object> popupRankInfo;
    Ref<Widget> rankParent, rankInfoSelectedImage, rankInfoSelectedLabel;
    Ref<RankItem_Script> rankItemTemplate;
    std::vector<Ref<RankItem_Script>> listRankOptions;
    int selectedRank = 0;   ///< when the list opens
    Ref<Widget> reqLiga, reqTurnamen, reqClasico, reqChallenge;
    Ref<Widget> rankInfoAwardGoalCelebration, rankInfoAwardDanceCelebration, rankInfoAwardGoalsEffect,
        rankInfoAwardFireballType;
    std::vector<Ref<CustomButtonUI_Script>> arrTabMenu;
    std::vector<Ref<Object>> rankInfoTabs;
    int selectedTabs = 0;

    // ---- a new rank
    Ref<Object> popupRankIncrement, popupRankIncrementBonus;
    Ref<Widget> popupRankIncrementValue, popupRankIncrementBonusValue;
};
